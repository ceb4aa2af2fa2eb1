#pragma once

#include "game/net/requests/AccountRequests.h"
#include "game/player/GameEvents.h"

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

    // What replies call.
    void SetupServerTime(double milliseconds) override;
    void SetupDefault() override;
    void Setup(const SC_Login& reply) override;
    void Setup(const SC_AccountGet& reply) override;

    void SetupEventDavuduInfo(const EventServerInfo& info) override { Setup(Data.GameEventDavudu, info); }
    void SetupEventVaviInfo(const EventServerInfo& info) override { Setup(Data.GameEventVavi, info); }
    void SetupEventZozovuInfo(const EventServerInfo& info) override { Setup(Data.GameEventZozovu, info); }
    void SetupEvent7Info(const EventServerInfo& info) override { Setup(Data.GameEvent7, info); }
    void SetupEventFarmingBonusInfo(const EventServerInfo& info) override {
        Setup(Data.GameEventFarmingBonus, info);
    }
    void SetupEventOnBoardingInfo(const EventServerInfo& info) override;
    void SetupEventRoulletInfo(const EventServerInfo& info) override { Setup(Data.GameEventRoullet, info); }
    void SetupEventGachaBoard(const EventGachaBoardServerInfo& info) override { Data.GameEventGachaBoard = info; }
    void SetupEventMarble(const EventMarbleServerInfo& info) override { Data.GameEventMarble = info; }
    void SetupEventSkinInfo(const EventServerInfo& info) override { Setup(Data.GameEventSkin, info); }

private:
    static void Setup(EventInfo& event, const EventServerInfo& info) { event.Setup(info.Season, info.Params); }
    void MakeRoomFor(const AccountSnapshot& account);
    void SetupAll(const AccountSnapshot& account);

    ScopeSlot _staminaTimer;
};
