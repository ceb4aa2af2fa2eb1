#pragma once

#include <memory>
#include <optional>

#include "engine/base/Dates.h"
#include "game/net/IAccount.h"
#include "game/player/AccountEvent.h"

class Device;
class LocalSettingsController;
class PlayerHeroes;
class PlayerItems;
class PlayerMissions;
class PlayerProgress;
class PlayerShop;
enum class eEventAchievementType : int32_t;
struct AccountSnapshot;
struct EventDavuduInfo;
struct EventFarmingBonusInfo;
struct EventGachaBoardInfo;
struct EventMarbleInfo;
struct EventOnBoardingInfo;
struct EventRoulletInfo;
struct EventServerInfo;
struct EventSevenMissionInfo;
struct EventSkinInfo;
struct EventVaviInfo;
struct EventZozovuInfo;
struct PlayerData;

struct AlarmInfo {
    std::string Text;
};

// The player's account as the client knows it. The server's replies change it, everybody else asks:
//
//     if (player.Items->GetItemCount(ItemTable::GOLD_INDEX) >= price) ...
//
// Its members know an area each. They and the records are only named here: whoever uses one includes its header,
// so that a change there compiles nobody else anew. Beside the account stand Marks (red dots), ContentLocks (what
// isn't open yet) and EventOnBoardingObserver.
class PlayerDataManager : public IAccount {
    const std::unique_ptr<PlayerData> _data;  // first, as all that follows refers to it

public:
    PlayerDataManager(Device& device, LocalSettingsController& settings);
    ~PlayerDataManager() override;

    PlayerData& Data;  // the records
    LocalSettingsController& Settings;
    // Heroes and previews of them, skins, portraits, titles, skill levels, hero stories, decks.
    const std::unique_ptr<PlayerHeroes> Heroes;
    // Counted items, equipment, gems, cards, costumes, the book, furniture, rewards as they are shown.
    const std::unique_ptr<PlayerItems> Items;
    // Purchases, packages, the student card, treasure shop, rolling offers, draws, mail.
    const std::unique_ptr<PlayerShop> Shop;
    // Name, academy rank, tutorials, stages, classes, curriculum, ability test, olympiad, rankings, intensive
    // majors, comics.
    const std::unique_ptr<PlayerProgress> Progress;
    // Achievements, attendance, passes.
    const std::unique_ptr<PlayerMissions> Missions;

    // --- Changes, for whoever is no screen: those have ShowAccount ---

    AccountEvent WhenLogin;
    RecordEvent<int32_t> WhenChangeItemInfo;  // rows
    // Groups. A hero also changes with the equipment that it wears.
    RecordEvent<int32_t> WhenChangeCharacterInfo, WhenAddCharacterInfo;
    RecordEvent<uint32_t> WhenChangeEquipInfo;  // unique indexes
    RecordEvent<int32_t> WhenChangeGemInfo;     // rows
    RecordEvent<int32_t> WhenChangeCardInfo;    // groups; also when a hero takes one or puts it away
    AccountEvent WhenChangeSkinInfo, WhenChangeTitleInfo;
    ReactiveCommand<AlarmInfo> WhenAlarm;  // a line for the banner over all screens
    AccountEvent WhenChangeSkillInfo;  // levels of skills, and of the classes, courses and majors that give some
    RecordEvent<uint32_t> WhenChangeCostumeInfo;  // unique indexes, as above for cards

    // What Data says, for who wants to follow it. They are brought up to date right before the events.
    ReactiveProperty<int32_t> Stamina{0};
    ReactiveProperty<int64_t> StaminaRecoveryRemainTime{0};  // milliseconds to the next point, -1 when none comes

    // For who changes Data: notes what has changed. While a guard is held, events wait. Without one they come at
    // once.
    Guard Changing();
    void Changed();
    void Changed(AccountEvent& event) { Due(event); }
    template <class Key>
    void Changed(RecordEvent<Key>& event, std::type_identity_t<Key> key) {
        event.Add(key);
        Due(event);
    }
    // A higher one after every change, for who keeps answers.
    uint64_t Revision() const { return _revision; }

    // --- The clock ---

    // Now, by the server. The device's clock plays no part, so that changing it changes nothing.
    DateTime GetCurrentServerUTCTime() const { return {GetCurrentServerUTCTimeMilliseconds()}; }
    DateTime GetCurrentServerKrTime() const { return GetCurrentServerUTCTime().ToGameClock(); }
    int64_t GetCurrentServerUTCTimeMilliseconds() const;

    DateTime LastGetPlayerInfoKrTime;  // of the last whole account
    // A new day of the server needs a new account.
    bool IsOfToday() const { return LastGetPlayerInfoKrTime.Date() == GetCurrentServerKrTime().Date(); }

    // --- Timed events: the running season; nothing when there is none ---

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

    // --- Replies ---

    int32_t PID() const override;
    // Of the whole game, not of an account: its version is newer than the published one.
    bool IsDeveloper() const override { return IsDevAccount; }
    bool IsDevAccount = false;

    std::unique_ptr<ISC_Common> Take(ePacketType type, std::string_view text, double requestTime,
                                     std::string& fault) override;

    // What they call.
    void SetupDefault();  // that of a new player
    void Setup(const AccountSnapshot& account);
    void BeginSession();  // once the account of who has signed in is there
    void SetupRequestServerTime(double seconds) { _requestTime = seconds; }
    void SetupServerTime(double milliseconds);
    void SetupStamina(int32_t stamina, int64_t recoveryStartTime);
    void SetupEventOnBoardingInfo(const EventServerInfo& info);

protected:
    // Stamina comes back while nobody asks.
    virtual void RecoverByItself();

private:
    void Due(AccountEventBase& event);
    void TellChanges();
    void UpdateStamina();
    void MakeRoomFor(const AccountSnapshot& account);

    Device& _device;
    std::vector<AccountEventBase*> _due;
    int _changing = 0;
    uint64_t _revision = 1;
    double _requestTime = 0;  // of the device, when the server's time was asked for
    double _anchor = 0;       // the device's time that belongs to _serverTime
    int64_t _serverTime = 0;
    ScopeSlot _staminaTimer;
};
