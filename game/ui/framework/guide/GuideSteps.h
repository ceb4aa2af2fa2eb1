#pragma once

#include <stdexcept>

#include "game/ui/framework/guide/UIGuideModel.h"

// What scripts are made of: steps that speak and point through the guide. A step ends when the player has done
// what it asks. One that can't be done any more throws, which ends the script.
class GuideSteps {
public:
    // Something that the script has set going didn't come, or the button that it presses isn't there.
    struct Failed : std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    GuideSteps();
    explicit GuideSteps(Scope& parent) : GuideSteps() { Life.EndWith(parent); }

    // --- Speaking ---

    Task<> OpenMent(std::string key);  // a line that the table leaves without words is passed over
    // One after the other: "Tutorial_Gacha_Ment", {1, 2} says Tutorial_Gacha_Ment_01 and _02.
    Task<> OpenMent(std::string family, std::vector<int> numbers);
    void KeepHandsOff();  // it shows nothing, and no tap and no back key reach the screens
    void CloseMent();     // the guide, unless it shows somebody else's step

    // --- Pointing ---
    // A part is waited for until its screen is open. A step whose target is missing or hidden counts as done.

    enum eClick { Click, NoClick };
    // With Click the tap also presses the button or tab in it. A radius of 0 is the target's longer side.
    Task<> OpenCircle(GuideTarget target, float radius = 0, eClick click = Click);
    // A tap anywhere will do. In a battle the finger is still busy with something else: for the first InBattle
    // seconds only the circle counts.
    static constexpr float InBattle = 0.3f;
    Task<> OpenCircleFullScreenRaycast(GuideTarget target, float radius, float raycastTime = 0);
    Task<> OpenCircleFullScreenRaycast(Vec2 screenPosition, float radius);
    void OpenCircleNoRaycast(GuideTarget target, float radius);  // only a hint: taps reach what lies below
    Task<> OpenBox(GuideTarget target, eClick click = NoClick);
    Task<> OpenBoxFullScreenRaycast(GuideTarget target);
    void Mark(GuideTarget target, float radius);  // a circle that nobody waits for
    void Press(GuideTarget target);               // for the player

    // --- Waiting ---

    // For what the script has set going. The guide keeps hands off for a moment, then the player may find his way.
    // When it doesn't come, or closes again, the script fails.
    Task<> WaitUntil(std::function<bool()> test);
    Task<Ref<UIView>> WaitForOpenUI(ScreenId screen);
    // The same, and then some seconds in which the player only looks at it.
    Task<Ref<UIView>> LookAt(ScreenId screen, double seconds, Clock clock = Clock::Game);
    // For what the player does in his own time. Meanwhile the guide is closed.
    Task<Ref<UIView>> WaitForPlayerToOpen(ScreenId screen);
    // That it was open is enough. Fails when he leaves the other one instead.
    Task<> WaitForPlayerToOpen(ScreenId screen, ScreenId from);
    Task<> WaitForCloseUI(ScreenId screen);

protected:
    UIController& _ui;

private:
    Task<bool> IsThereAsync(const GuideTarget& target);
    Task<> PointAsync(GuideTarget target, GuideRequest request, bool clearsGuide);
    Task<> StepAsync(GuideRequest request);
    void Show(GuideRequest request);
    void Tap(const std::function<void()>& tap);
    Task<Ref<UIView>> WaitForViewAsync(ScreenId screen, bool isPatient);
    Task<> WaitAsync(std::function<bool()> test, bool isPatient);

    UIGuideModel& _guide;
    std::shared_ptr<UIGuideModel::Step> _step;  // its latest
    ScreenId _standsOn;                         // the last that has come, until the script presses something

public:
    Scope Life;  // also for what a script holds to its end, such as a stop of time
};
