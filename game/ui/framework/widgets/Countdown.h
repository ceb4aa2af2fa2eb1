#pragma once

#include "engine/base/Dates.h"
#include "engine/ui/UIText.h"

class PlayerDataManager;

// Replies give their moments in UTC, tables their days on the game's own clock.
enum class eDeadline { Utc, GameClock };

// Tells the whole seconds that are left until a moment of the server's clock: at once, then each time that they
// change. It ends with 0, which is told once.
void Countdown(const PlayerDataManager& clock, DateTime deadline, std::function<void(int64_t seconds)> tell,
               Scope& scope, eDeadline on = eDeadline::Utc);

// Clock: always that. Offer, for draws too: days, on the last one the clock, and nothing once it is over. Season,
// for events too: days, on the last one hours and minutes. Mail: as an offer, in its own words.
ENUM(eCountdownForm, int32_t, Clock = 0, Offer, Season, Mail)
std::string CountdownText(int64_t seconds, eCountdownForm form);

// Shows the time that is left. The template "Countdown" is one.
class UICountdown final : public Component {
public:
    Ref<UIText> TextRemainTime;
    eCountdownForm Form = eCountdownForm::Offer;
    std::optional<Color> ColorDays, ColorLastDay;
    FIELDS(TextRemainTime, Form, ColorDays, ColorLastDay)

    // In place of the one before. Hidden without a real deadline, and while there is nothing to say.
    void Setup(DateTime deadline, eDeadline on = eDeadline::Utc, std::function<void()> whenOver = {});

private:
    ScopeSlot _counts;
};
