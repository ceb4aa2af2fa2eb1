/*
 * Collects changes to the account and tells of them once no guard is held. Stamina and the
 * followed properties are brought up to date before the events, so a subscriber reads current
 * values. Time runs from the server's last answer by the device's seconds.
 */
#include "game/player/PlayerState.h"

#include "engine/platform/Device.h"
#include "game/data/ItemTable.h"
#include "game/player/Stamina.h"

namespace {

template <class Record>
void Show(ReactiveProperty<Record>& property, const Record& record) {
    // Replacing nothing with nothing would wake subscribers for no reason.
    if (record || property.HasValue()) property = record;
}

}  // namespace

Guard PlayerState::Changing() {
    _changing++;
    // Guards can nest; the last one to go tells.
    return Guard([this] {
        if (--_changing == 0) TellChanges();
    });
}

void PlayerState::Changed() {
    if (_changing == 0) TellChanges();
}

void PlayerState::Due(AccountEventBase& event) {
    // An event waits in the list once, however often it is noted.
    if (!std::exchange(event.IsDue, true)) _due.push_back(&event);
    Changed();
}

void PlayerState::TellChanges() {
    _revision++;
    UpdateStamina();
    Show(Attendance28, Data.Attendance28);
    Show(Attendance7, Data.Attendance7);
    Show(Attendance5, Data.Attendance5);
    Show(BattlePass, Data.BattlePass);
    // A subscriber may change the account again, which tells at once.
    for (AccountEventBase* event : std::exchange(_due, {}))
        if (std::exchange(event->IsDue, false)) event->Tell();
}

int64_t PlayerState::GetCurrentServerUTCTimeMilliseconds() const {
    return _serverTime + int64_t((_device.Seconds() - _anchor) * 1000);
}

void PlayerState::SetupServerTime(double milliseconds) {
    // Counts from the request, not the reply: asked at 10 s and answered with 5000, the time at 12
    // s is 7000.
    _anchor = _requestTime;
    _serverTime = int64_t(milliseconds);
    Changed();
}

void PlayerState::SetupStamina(int32_t stamina, int64_t recoveryStartTime) {
    Data.Stamina = stamina;
    Data.StaminaRecoveryStartTime = recoveryStartTime;
    Changed(WhenChangeItemInfo, ItemTable::STAMINA_INDEX);
}

void PlayerState::UpdateStamina() {
    const int64_t now = GetCurrentServerUTCTimeMilliseconds();
    RecoverStamina(Data.Stamina, Data.StaminaRecoveryStartTime, now);
    const bool comes = Data.StaminaRecoveryStartTime > 0 && Data.Stamina < MAXSTAMINA;
    // Read after the recovery, which may have moved the start time.
    StaminaRecoveryRemainTime = comes ? Data.StaminaRecoveryStartTime + STAMINA_RECOVERY_MILLISECONDS - now : -1;
    Stamina = Data.Stamina;
}
