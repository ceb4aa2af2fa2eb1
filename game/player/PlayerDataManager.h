#pragma once

#include "game/player/GameEvents.h"

struct AccountSnapshot;
struct CharacterStoryStageData;

// The player's account as the client knows it. The server's replies change it, everybody else asks and listens:
//
//     if (player.GetItemCount(ItemTable::GOLD_INDEX) >= price) ...
//     player.WhenChangeItemInfo.Follow(ItemTable::GOLD_INDEX, [this] { ShowGold(); }, scope);
//
// It stands on layers, each written with the help of those before it. Where to look for what:
//
//     PlayerState.h     the records (Data), change events, the server's clock, stamina
//     PlayerHeroes.h    heroes and previews of them, skins, portraits, titles, skill levels, hero stories, decks
//     PlayerItems.h     counted items, equipment, gems, cards, costumes, the book, furniture, rewards as shown
//     PlayerShop.h      purchases, packages, the student card, treasure shop, rolling offers, draws, mail
//     PlayerProgress.h  name, academy rank, tutorials, stages, classes, curriculum, ability test, olympiad,
//                       rankings, intensive majors, comics
//     PlayerMissions.h  achievements, attendance, passes
//     here              timed events (their views: GameEvents.h), and the replies that bring a whole account
//
// Beside it stand Marks (red dots), ContentLocks (what isn't open yet) and EventOnBoardingObserver.
class PlayerDataManager : public PlayerMissions {
public:
    using PlayerMissions::PlayerMissions;

    // The running season; nothing when there is none.
    std::optional<EventDavuduInfo> GetEventDavuduInfo() const;
    std::optional<EventVaviInfo> GetEventVaviInfo() const;
    std::optional<EventZozovuInfo> GetEventZozovuInfo() const;
    std::optional<EventSevenMissionInfo> GetEventSevenMissionInfo() const;
    std::optional<EventFarmingBonusInfo> GetEventFarmingBonusInfo() const;
    std::optional<EventRoulletInfo> GetEventRoulletInfo() const;
    std::optional<EventGachaBoardInfo> GetEventGachaBoardInfo() const;
    std::optional<EventMarbleInfo> GetEventMarbleInfo() const;
    std::optional<EventSkinInfo> GetEventSkinInfo() const;
    std::optional<EventOnBoardingInfo> GetEventOnBoardingInfo() const;

    // Counts for an event's missions of the day as the server has counted it.
    void AddEventAchievementValueByClientSide(eEventAchievementType mission, int32_t value);

    // Whether the condition of a node in the hero's story is met.
    bool IsStoryNodeUnlocked(const CharacterStoryStageData& node, const CharacterInfo& hero,
                             int32_t battlePoint) const;

    DateTime LastGetPlayerInfoKrTime;  // of the last whole account
    // A new day of the server needs a new account.
    bool IsOfToday() const { return LastGetPlayerInfoKrTime.Date() == GetCurrentServerKrTime().Date(); }

    // Changes the account as a reply says.
    std::unique_ptr<ISC_Common> Take(ePacketType type, std::string_view text, double requestTime,
                                     std::string& fault) override;

    // What replies call.
    void SetupServerTime(double milliseconds) override;
    void SetupDefault();  // that of a new player
    void Setup(const AccountSnapshot& account);
    void BeginSession();  // once the account of who has signed in is there
    void SetupEventOnBoardingInfo(const EventServerInfo& info);

private:
    void MakeRoomFor(const AccountSnapshot& account);

    ScopeSlot _staminaTimer;
};
