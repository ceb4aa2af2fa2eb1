/*
 * Introduces the farming, ability test and olympiad tabs of the stage hub once each is unlocked.
 * The three scripts differ in their tab, target screen and spoken lines; UnlockHubTab does the
 * shared part up to the opened mode, after which each explains its mode and calls FinishUnlock.
 * The conditions in the list tie each script to UIStageMain.
 */
#include <string>

#include "game/tutorial/scripts/UnlockSteps.h"
#include "game/tutorial/scripts/Unlocks.h"

namespace {

// The greeting serves as the stem of the numbered lines, and the tab also tells which screen to
// look at.
Task<> UnlockHubTab(TutorialRun& run, std::string greeting, GuideTarget tab, ScreenId mode) {
    co_await run.WaitForScene();
    co_await run.OpenMent(greeting, {1});
    co_await run.LookAt(tab.Screen(), 0.5);
    co_await PlayUnlockFx(run, tab, 100);
    co_await run.OpenMent(greeting, {2});
    co_await run.OpenCircle(tab, 100, TutorialRun::NoClick);
    // Sent before the mode is opened, so a player who breaks off during the explanation already
    // has the tab's tutorial cleared.
    co_await run.SendTutorialClear();
    co_await LeadInto(run, tab, mode);
}

Task<> TutorialUnlockFarming(TutorialRun& run) {
    co_await UnlockHubTab(run, "FarmingMode_Tutorial_Ment", {"UIStageMain", "TabFarming"}, "UIFarmingStage");
    co_await run.OpenMent("Tutorial_Contents_FarmingMode_Ment", {1, 2, 3, 4});
    co_await FinishUnlock(run);
}

Task<> TutorialUnlockAbilityTest(TutorialRun& run) {
    co_await UnlockHubTab(run, "ChallengeMode_Tutorial_Ment", {"UIStageMain", "TabAbilityTest"}, "UIAbilityTest");
    co_await run.OpenMent("Tutorial_Contents_ChallengeMode_Ment", {1, 2, 4, 5, 6, 7, 8});
    co_await FinishUnlock(run);
}

Task<> TutorialUnlockOlympiad(TutorialRun& run) {
    co_await UnlockHubTab(run, "RaidMode_Tutorial_Ment", {"UIStageMain", "TabOlympiad"}, "UIOlympiad");
    co_await run.OpenMent("Tutorial_Contents_Olymipad_Ment", {1, 3, 4, 5, 6, 7, 8});
    co_await FinishUnlock(run);
}

// The content is a template argument because the script list takes a condition that is called
// without arguments.
template <eContentsType Content>
bool IsDueInHub() {
    return CanUnlock(Content, "UIStageMain");
}

}  // namespace

std::vector<TutorialScript> HubUnlockScripts() {
    using enum eTutorialType;
    return {
        {UnlockFarming, TutorialUnlockFarming, IsDueInHub<eContentsType::Farming>},
        {UnlockAbilityTest, TutorialUnlockAbilityTest, IsDueInHub<eContentsType::AbilityTest>},
        {UnlockOlympiad, TutorialUnlockOlympiad, IsDueInHub<eContentsType::Olympiad>},
    };
}
