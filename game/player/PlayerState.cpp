#include "game/player/PlayerState.h"

#include "engine/platform/Device.h"
#include "game/data/ItemTable.h"
#include "game/player/Stamina.h"

Guard PlayerState::Changing() {
    _changing++;
    return Guard([this] {
        if (--_changing == 0) TellChanges();
    });
}

void PlayerState::Changed() {
    if (_changing == 0) TellChanges();
}

void PlayerState::Due(AccountEventBase& event) {
    if (!std::exchange(event.IsDue, true)) _due.push_back(&event);
    Changed();
}

void PlayerState::TellChanges() {
    _revision++;
    UpdateStamina();
    if (Data.Attendance28) Attendance28 = Data.Attendance28;
    if (Data.Attendance7) Attendance7 = Data.Attendance7;
    if (Data.Attendance5) Attendance5 = Data.Attendance5;
    if (Data.BattlePass) BattlePass = Data.BattlePass;
    // A subscriber may change the account again, which tells at once.
    for (AccountEventBase* event : std::exchange(_due, {}))
        if (std::exchange(event->IsDue, false)) event->Tell();
}

int64_t PlayerState::GetCurrentServerUTCTimeMilliseconds() const {
    return _serverTime + int64_t((_device.Seconds() - _anchor) * 1000);
}

void PlayerState::SetupServerTime(double milliseconds) {
    _anchor = _requestTime;
    _serverTime = int64_t(milliseconds);
    Changed();
}

void PlayerState::SetupStamina(int32_t stamina, double recoveryStartTime) {
    Data.Stamina = stamina;
    Data.StaminaRecoveryStartTime = int64_t(recoveryStartTime);
    Changed(WhenChangeItemInfo, ItemTable::STAMINA_INDEX);
}

void PlayerState::UpdateStamina() {
    const int64_t now = GetCurrentServerUTCTimeMilliseconds();
    RecoverStamina(Data.Stamina, Data.StaminaRecoveryStartTime, now);
    const bool comes = Data.StaminaRecoveryStartTime > 0 && Data.Stamina < MAXSTAMINA;
    StaminaRecoveryRemainTime = comes ? Data.StaminaRecoveryStartTime + STAMINA_RECOVERY_MILLISECONDS - now : -1;
    Stamina = Data.Stamina;
}
