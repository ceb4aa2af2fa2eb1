#pragma once

#include <any>

#include "game/ui/framework/guide/GuideSteps.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/stack/ITutorial.h"

class TutorialController;

// One playing of a tutorial: the steps of its script, and its end. README.md has a whole script.
class TutorialRun : public GuideSteps {
public:
    // Ends the script, and is its answer.
    struct Stopped {
        eTutorialEnd How;
    };

    TutorialRun(TutorialController& controller, ReactiveProperty<eTutorialType>& playing, eTutorialType type,
                std::any context);
    ~TutorialRun() { Life.End(); }

    eTutorialType Type() const { return _type; }
    const std::any Context;  // what the starter has given it to point at

    Task<> OpenTalk(int32_t talkGroup);  // in the half box
    Task<> WaitForScene();               // until a change of scene no longer covers it
    // Until he has found it nothing counts as playing: another tutorial may begin, which ends this one.
    Task<> LetPlayerFind(ScreenId screen);

    // --- Ending ---

    // Adds what it grants to Rewards. When it fails, so does the run, once the player has read why.
    Task<> SendTutorialClear();
    Task<> OpenRewardUI();
    // The usual end: both of these unless it was cleared before, and after the run a look for new offers.
    Task<> Finish();
    // An opener: is cleared without showing its rewards, and goes on as its walk, which alone can be left undone.
    Task<> ClearAndGoOnAs(eTutorialType next);
    Task<> GoOnAs(eTutorialType next);

    RewardInfos Rewards;  // granted, and not shown yet
    bool ChecksOffers = false;

private:
    TutorialController& _controller;
    ReactiveProperty<eTutorialType>& _playing;
    eTutorialType _type;
};
