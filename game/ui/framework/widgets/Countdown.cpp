/*
 * Counts down to a deadline on the server's clock and puts the rest into words. Countdown starts a
 * coroutine in the caller's scope that tells each new number of whole seconds and ends after 0.
 * UICountdown::Setup turns those numbers into its text, color and visibility, and a new Setup ends
 * the count before it.
 */
#include "game/ui/framework/widgets/Countdown.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"

namespace {

constexpr int64_t SecondsOfADay = OneDay / OneSecond;

Task<> CountAsync(const PlayerDataManager& clock, DateTime deadline, std::function<void(int64_t)> tell,
                  Scope& scope, eDeadline on) {
    int64_t told = -1;
    while (true) {
        // Asked anew in each frame: the app may have slept, and a second ends between two frames.
        const DateTime now =
            on == eDeadline::Utc ? clock.GetCurrentServerUTCTime() : clock.GetCurrentServerKrTime();
        // Rounded down: 2.7 seconds left tell 2, and 0 comes within the last second before the
        // deadline. A deadline in the past gives 0 at once.
        const int64_t left = deadline > now ? (deadline - now) / OneSecond : 0;
        if (std::exchange(told, left) != left) tell(left);
        if (left == 0) co_return;
        co_await NextFrame(scope);
    }
}

// 49:05:09, with all hours.
std::string ClockText(int64_t seconds) {
    return Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

}  // namespace

void Countdown(const PlayerDataManager& clock, DateTime deadline, std::function<void(int64_t)> tell, Scope& scope,
               eDeadline on) {
    // The clock is held by reference and read in each frame, so it has to outlive the count.
    scope.Start(CountAsync(clock, deadline, std::move(tell), scope, on));
}

std::string CountdownText(int64_t seconds, eCountdownForm form) {
    const int64_t days = seconds / SecondsOfADay;
    if (form == eCountdownForm::Season)
        return days > 0
                   ? Format(TextTable::Get("UI_BattlePass_EndNotice_Day"), days)
                   : Format(TextTable::Get("UI_BattlePass_EndNotice_Time"), seconds / 3600, seconds / 60 % 60);
    if (form == eCountdownForm::Offer && days > 0)
        return Format(TextTable::Get("UI_Shop_Package_Countdown_Daily"), days);
    if (form == eCountdownForm::Mail && days > 0) return Format(TextTable::Get("UI_Mail_Expire_Day"), days);
    // For Offer and Mail 86399 gives 23:59:59 and 0 an empty text, which hides the widget. Clock
    // shows 00:00:00.
    return form != eCountdownForm::Clock && seconds == 0 ? "" : ClockText(seconds);
}

void UICountdown::Setup(DateTime deadline, eDeadline on, std::function<void()> whenOver) {
    _counts.End();
    if (!deadline.IsReal()) return Object().SetActive(false);
    const auto show = [this, whenOver = std::move(whenOver)](int64_t seconds) {
        TextRemainTime->Set(CountdownText(seconds, Form));
        if (const auto color = seconds < SecondsOfADay ? ColorLastDay : ColorDays) TextRemainTime->Tint = *color;
        Object().SetActive(!TextRemainTime->Text.empty());
        // Last, so that what the callback changes on this object is not overwritten.
        if (seconds == 0 && whenOver) whenOver();
    };
    Countdown(Service<PlayerDataManager>(), deadline, show, _counts.Renew(Life()), on);
}
