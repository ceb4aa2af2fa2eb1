/*
 * Turns the account's state and the player's consent into reminders on the device. Each builder
 * cancels its own ids before it schedules anything, so it can run again at any moment and leaves
 * no outdated reminder behind. Hours are counted by the device's clock, while the account gives
 * UTC.
 */
#include "game/services/PushMessageService.h"

#include "engine/base/Text.h"
#include "engine/platform/Device.h"
#include "game/data/TextTable.h"

namespace {

// Also the width of an id range: noon reminders take 1 to 7, the major has 8, on-boarding takes 9
// to 15. A larger number would make them overwrite each other.
constexpr int DaysAhead = 7;

// Only who agrees to it is reminded at night.
bool IsNight(DateTime local) {
    const int64_t sinceMidnight = local - local.Date();
    // From 22:00 until just before 8:00: 23:00 and 7:59 are night, 8:00 is not.
    return sinceMidnight < 8 * OneHour || sinceMidnight >= 22 * OneHour;
}

}  // namespace

void ToastConsent(Device& device, std::string_view textKey) {
    const std::string now = device.UtcNow().ToDeviceClock().Text("yyyy.MM.dd HH:mm");
    device.ShowToast(Format(TextTable::Get(textKey), now), eToast::Short);
}

void PushMessageService::BuildAllLocalNotifications() {
    _reminders.CancelAll();
    BuildLocalNotificationAfterDay();
    BuildLocalNotificationIntensiveMajor();
    BuildLocalNotificationEventOnBoardingAfterDay();
}

void PushMessageService::BuildLocalNotificationAfterDay() {
    BuildDaily(eLocalNotificationType::After1DayHour12, 12, true, "Push_Local_Login");
}

void PushMessageService::BuildLocalNotificationEventOnBoardingAfterDay() {
    BuildDaily(eLocalNotificationType::EventOnBoarding1DayHour18, 18, _account.IsOnBoardingRunning(),
               "Push_Local_Onboarding");
}

void PushMessageService::BuildDaily(eLocalNotificationType first, int hour, bool isWanted,
                                    const std::string& text) {
    const DateTime now = Now();
    for (int day = 0; day < DaysAhead; day++) {
        const int32_t id = int32_t(first) + day;
        _reminders.Cancel(id);
        const DateTime time = now.Date() + day * OneDay + hour * OneHour;
        // At 13:00 today's noon is over, so day 0 stays cancelled and the first reminder is
        // tomorrow's, with id 2.
        if (isWanted && time >= now && Accepts(eLocalSettingType::AcceptPush))
            _reminders.Schedule({id, time, TextTable::Get(text + "_Title"), TextTable::Get(text + "_Content")});
    }
}

void PushMessageService::BuildLocalNotificationIntensiveMajor() {
    const auto id = int32_t(eLocalNotificationType::IntensiveMajorGetable);
    _reminders.Cancel(id);
    const auto end = _account.IntensiveMajorEnd();
    if (!end || *end < _account.GetCurrentServerUTCTime() || !Accepts(eLocalSettingType::AcceptPush)) return;
    const DateTime local = end->ToDeviceClock();
    // A reminder that falls into the night is dropped, not moved to the morning.
    if (IsNight(local) && !Accepts(eLocalSettingType::AcceptPushNight)) return;
    _reminders.Schedule(
        {id, local, TextTable::Get("Push_Local_Major_Title"), TextTable::Get("Push_Local_Major_Content")});
}
