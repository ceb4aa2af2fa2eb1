/*
 * Leads the player through three lessons: the academy rank with its pass and achievements, a
 * hero's total test, and a hero's title. Each lesson is a coroutine over one TutorialRun that
 * alternates numbered lines of speech with circles and boxes on the screen's controls. Its steps
 * are awaited one by one, so their order in the code is the order on the screen. The two hero
 * lessons share the walk from Walks.h and take a short way out when that walk finds no hero.
 * RecordScripts pairs each coroutine with its tutorial type.
 */
#include "game/tutorial/scripts/Growth.h"
#include "game/tutorial/scripts/Walks.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

Task<> TutorialAcademyRank(TutorialRun& run) {
    const std::string lines = "Orientation_Tutorial_AcademyRank_Ment";
    co_await run.OpenMent(lines, {1});
    co_await LeaveOrientation(run);
    co_await run.OpenCircle({"UILobbyHUD", "ButtonChangeProfile"}, 100);
    co_await run.WaitForOpenUI("UIProfile");
    co_await run.OpenMent(lines, {2});
    co_await run.OpenCircle({"UIProfile", "TutorialFocusArea1"}, 0, TutorialRun::NoClick);
    co_await run.OpenMent(lines, {3});
    co_await run.OpenCircle({"UIProfile", "TutorialFocusArea2"}, 0, TutorialRun::NoClick);

    // Press isn't awaited, so the wait after it is what holds the script back until the pass is
    // there to be looked at.
    run.Press({"UIProfile", "ButtonAcademyPass"});
    co_await run.WaitForOpenUI("UIAcademyRankPass");
    co_await run.OpenMent(lines, {4});
    co_await run.LookAt("UIAcademyRankPass", 0.5);
    co_await run.OpenBox({"UIAcademyRankPass", "TutorialFocusArea1"});
    co_await run.OpenMent(lines, {5});
    // The pass was opened from the profile, so it closes first. Both have to go before the next
    // circle, whose button belongs to the lobby.
    for (const ScreenId screen : {ScreenId("UIAcademyRankPass"), ScreenId("UIProfile")})
        Service<UIController>().Close(screen);

    co_await run.OpenCircle({"UILobby", "ButtonAchievement"}, 100);
    co_await run.LookAt("UIAchievementMain", 0.5, Clock::Real);
    co_await run.OpenMent(lines, {6});
    co_await run.OpenBox({"UIAchievementMain", "RewardRoot"});
    co_await run.OpenMent(lines, {7, 8});
    co_await run.Finish();
}

Task<> TutorialCharacterTotalTest(TutorialRun& run) {
    const std::string lines = "Orientation_Tutorial_Evaluation_Ment";
    co_await run.OpenMent(lines, {1});
    co_await LeaveOrientation(run);
    // Without the hero there is no character screen for the next steps to point at, so the script
    // says its last line and finishes there.
    if (!co_await WalkToHero(run)) co_return co_await FinishWith(run, NoFirstHero);
    co_await run.OpenCircle({"UICharacterInfo", "ButtonTotalTest"}, 100);
    // The view is kept because the box further down takes one of its tab cells rather than a named
    // target.
    const Ref<UIView> report = co_await run.WaitForOpenUI("UICharacterTotalTest");
    co_await run.OpenMent(lines, {2, 3, 4, 5, 6});
    co_await run.OpenBox(report->Cell("ContainerTab", 1), TutorialRun::Click);
    co_await run.OpenMent(lines, {7, 8, 9});
    co_await run.Finish();
}

Task<> TutorialCharacterTitle(TutorialRun& run) {
    const std::string lines = "Orientation_Tutorial_Title_Ment";
    co_await run.OpenMent(lines, {1});
    co_await LeaveOrientation(run);
    if (!co_await WalkToHero(run)) co_return co_await FinishWith(run, NoFirstHero);
    co_await run.OpenBox({"UICharacterInfo", "TitleRoot"}, TutorialRun::Click);
    co_await run.OpenMent(lines, {2, 3, 4, 5, 6});
    co_await run.Finish();
}

}  // namespace

std::vector<TutorialScript> RecordScripts() {
    using enum eTutorialType;
    return {
        {AcademyRank, TutorialAcademyRank},
        {CharacterTotalTest, TutorialCharacterTotalTest},
        {CharacterTitle, TutorialCharacterTitle},
    };
}
