#include "game/player/PlayerState.h"

#include "engine/platform/Device.h"
#include "game/data/ItemTable.h"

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
    RecoverStamina();
    Stamina = Data.Stamina;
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
    const auto tick = [this](int) {
        RecoverStamina();
        Stamina = Data.Stamina;
    };
    Every(1, Clock::Real, tick, _staminaTimer.Renew());
    Changed();
}

void PlayerState::SetupStamina(int32_t stamina, double recoveryStartTime) {
    Data.Stamina = stamina;
    Data.StaminaRecoveryStartTime = recoveryStartTime;
    Changed(WhenChangeItemInfo, ItemTable::STAMINA_INDEX);
}

void PlayerState::RecoverStamina() {
    if (Data.StaminaRecoveryStartTime <= 0) {
        StaminaRecoveryRemainTime = -1;
        return;
    }
    const int64_t elapsed = GetCurrentServerUTCTimeMilliseconds() - int64_t(Data.StaminaRecoveryStartTime);
    const int64_t points = std::max<int64_t>(elapsed / STAMINA_RECOVERY_MILLISECONDS, 0);
    const int64_t room = std::max(MAXSTAMINA - Data.Stamina, 0);
    Data.Stamina += int32_t(std::min(room, points));
    // Also when the points did not fit.
    Data.StaminaRecoveryStartTime += double(points * STAMINA_RECOVERY_MILLISECONDS);
    StaminaRecoveryRemainTime =
        Data.Stamina < MAXSTAMINA ? (points + 1) * STAMINA_RECOVERY_MILLISECONDS - elapsed : -1;
}
