#pragma once

#include "game/core/LocalSettingsController.h"
#include "game/services/Providers.h"

class Device;

// Which notification of the device is which. A daily one has seven numbers, one for each day ahead.
ENUM(eLocalNotificationType, int32_t, None = 0, After1DayHour12 = 1, IntensiveMajorGetable = 8,
     EventOnBoarding1DayHour18 = 9)

// What there is to be reminded of.
class IReminderAccount {
public:
    virtual ~IReminderAccount() = default;
    virtual DateTime GetCurrentServerUTCTime() const = 0;
    virtual std::optional<DateTime> IntensiveMajorEnd() const = 0;  // UTC; nothing when nobody trains
    virtual bool IsOnBoardingRunning() const = 0;
};

// Confirms to the player, with the date, that reminders are wanted or no longer are: a key of the text table.
void ToastConsent(Device& device, std::string_view textKey);

// Reminds players who want it: of the game, of a finished training, of the missions of their first days. The
// reminders are made anew whenever something about them has changed, and end with the settings that allow them.
class PushMessageService {
public:
    PushMessageService(IReminders& reminders, IReminderAccount& account, LocalSettingsController& settings)
        : _reminders(reminders),
          _account(account),
          _settings(settings) {
        settings.WhenDeletedAll.Subscribe([this] { _reminders.CancelAll(); }, _life);
    }

    void BuildAllLocalNotifications();
    void BuildLocalNotificationIntensiveMajor();
    void BuildLocalNotificationEventOnBoardingAfterDay();

private:
    void BuildLocalNotificationAfterDay();
    void BuildDaily(eLocalNotificationType first, int hour, bool isWanted, const std::string& text);
    bool Accepts(eLocalSettingType consent) const { return _settings.GetValue(consent, false); }
    DateTime Now() const { return _account.GetCurrentServerUTCTime().ToDeviceClock(); }

    IReminders& _reminders;
    IReminderAccount& _account;
    LocalSettingsController& _settings;
    Scope _life;
};
