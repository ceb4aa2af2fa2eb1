#pragma once

#include <any>

#include "game/ui/framework/guide/UIGuideModel.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/stack/ITutorial.h"

class TutorialController;

// One playing of a tutorial, and the steps that its script is made of. A step ends when the player has done what
// it asks; one that can't be done any more throws, which ends the run. README.md has a whole script.
class TutorialRun {
public:
    // Ends the script, and is its answer.
    struct Stopped {
        eTutorialEnd How;
    };

    TutorialRun(TutorialController& controller, ReactiveProperty<eTutorialType>& playing, eTutorialType type,
                std::any context);

    eTutorialType Type() const { return _type; }
    const std::any Context;  // what the starter has given it to point at

    // --- Speaking ---

    Task<> OpenMent(std::string key);
    // One after the other: "Tutorial_Gacha_Ment", {1, 2} says Tutorial_Gacha_Ment_01 and _02.
    Task<> OpenMent(std::string family, std::vector<int> numbers);
    Task<> OpenTalk(int32_t talkGroup);  // in the half box
    void CloseMent();                    // the guide, unless it shows a step of the other family

    // --- Pointing ---
    // A part is waited for until its screen is open. A step whose target is missing counts as done.

    enum eClick { Click, NoClick };
    // With Click the tap also presses the button in it. A radius of 0 is the target's longer side.
    Task<> OpenCircle(GuideTarget target, float radius = 0, eClick click = Click);
    Task<> OpenCircleFullScreenRaycast(GuideTarget target, float radius);  // a tap anywhere will do
    Task<> OpenCircleFullScreenRaycast(Vec2 screenPosition, float radius);
    Task<> OpenBox(GuideTarget target, eClick click = NoClick);
    Task<> OpenBoxFullScreenRaycast(GuideTarget target);
    void Mark(GuideTarget target, float radius);  // a circle that nobody waits for
    void Press(GuideTarget target);               // for the player; the run fails when there is no button

    // --- Waiting ---
    // Meanwhile the guide shows nothing, so that the player can answer an error or find his way.

    // For what the script has set going. When that doesn't come, the run fails.
    Task<> WaitUntil(std::function<bool()> test);
    Task<Ref<UIView>> WaitForOpenUI(ScreenId screen);
    Task<> WaitForScene();  // until a change of scene no longer covers it
    // For what the player does in his own time.
    Task<Ref<UIView>> WaitForPlayerToOpen(ScreenId screen);
    Task<> WaitForCloseUI(ScreenId screen);

    // --- Ending ---

    // Adds what it grants to Rewards. When it fails, so does the run, once the player has read why.
    Task<> SendTutorialClear();
    Task<> OpenRewardUI();
    // The usual end: both of these, and after the run a look for the offers that the clear has opened.
    Task<> Finish();
    // An opener: is cleared without showing its rewards, and goes on as its walk, which alone can be left undone.
    Task<> ClearAndGoOnAs(eTutorialType next);
    Task<> GoOnAs(eTutorialType next);

    RewardInfos Rewards;  // granted, and not shown yet
    bool ChecksOffers = false;

private:
    Task<bool> IsThereAsync(const GuideTarget& target);
    Task<> PointAsync(GuideTarget target, GuideRequest request, bool clearsGuide);
    Task<> StepAsync(GuideRequest request);
    void Show(GuideRequest request);
    void ClearGuide();
    Task<Ref<UIView>> WaitForViewAsync(ScreenId screen, bool isPatient);
    Task<> WaitAsync(std::function<bool()> test, bool isPatient);

    TutorialController& _controller;
    UIController& _ui;
    UIGuideModel& _guide;
    ReactiveProperty<eTutorialType>& _playing;
    eTutorialType _type;
    std::shared_ptr<UIGuideModel::Step> _step;  // its latest

public:
    Scope Life;  // also for what a script holds to its end, such as a stop of time
};
