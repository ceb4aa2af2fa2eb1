#pragma once

#include "engine/base/Dates.h"
#include "game/net/IAccount.h"
#include "game/player/AccountEvent.h"
#include "game/player/PlayerData.h"

class Device;
class LocalSettingsController;

struct AlarmInfo {
    std::string Text;
};

// The first layer of PlayerDataManager: the records, the events that tell of them, and the server's clock with the
// stamina that comes back by it.
class PlayerState : public IAccount {
public:
    PlayerState(Device& device, LocalSettingsController& settings) : _device(device), _settings(settings) {}

    PlayerData Data;

    AccountEvent WhenLogin;
    RecordEvent<int32_t> WhenChangeItemInfo;  // rows
    // Groups. A hero also changes with the equipment that it wears.
    RecordEvent<int32_t> WhenChangeCharacterInfo, WhenAddCharacterInfo;
    AccountEvent WhenChangeAchievementInfo, WhenChangeNickName, WhenChangePortrait;
    RecordEvent<uint32_t> WhenChangeEquipInfo;  // unique indexes
    RecordEvent<int32_t> WhenChangeGemInfo;     // rows
    RecordEvent<int32_t> WhenChangeCardInfo;    // groups; also when a hero takes one or puts it away
    AccountEvent WhenChangeSkinInfo, WhenChangeTutorial, WhenChangeShopPurchaseInfos, WhenChangeTitleInfo;
    ReactiveCommand<AlarmInfo> WhenAlarm;  // a line for the banner over all screens
    AccountEvent WhenChangeEventOnBoardingInfo, WhenChangeSkillInfo;
    RecordEvent<uint32_t> WhenChangeCostumeInfo;  // unique indexes, as above for cards

    // What Data says, for who wants to follow it. They are brought up to date right before the events. Boards and
    // pass are silent until the first one comes; they hold nothing again when an account has none.
    ReactiveProperty<int32_t> Stamina{0};
    ReactiveProperty<std::shared_ptr<Attendance28Info>> Attendance28;
    ReactiveProperty<std::shared_ptr<Attendance7Info>> Attendance7;
    ReactiveProperty<std::shared_ptr<Attendance5Info>> Attendance5;
    ReactiveProperty<std::shared_ptr<BattlePassInfo>> BattlePass;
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

    int32_t PID() const override { return Data.PID; }
    // Of the whole game, not of an account: its version is newer than the published one.
    bool IsDeveloper() const override { return IsDevAccount; }
    bool IsDevAccount = false;

    // Now, by the server. The device's clock plays no part, so that changing it changes nothing.
    DateTime GetCurrentServerUTCTime() const { return {GetCurrentServerUTCTimeMilliseconds()}; }
    DateTime GetCurrentServerKrTime() const { return GetCurrentServerUTCTime().ToGameClock(); }
    int64_t GetCurrentServerUTCTimeMilliseconds() const;

    // What replies call.
    void SetupRequestServerTime(double seconds) { _requestTime = seconds; }
    virtual void SetupServerTime(double milliseconds);
    void SetupStamina(int32_t stamina, int64_t recoveryStartTime);

protected:
    void UpdateStamina();

    Device& _device;
    LocalSettingsController& _settings;

private:
    void Due(AccountEventBase& event);
    void TellChanges();

    std::vector<AccountEventBase*> _due;
    int _changing = 0;
    uint64_t _revision = 1;
    double _requestTime = 0;  // of the device, when the server's time was asked for
    double _anchor = 0;       // the device's time that belongs to _serverTime
    int64_t _serverTime = 0;
};
