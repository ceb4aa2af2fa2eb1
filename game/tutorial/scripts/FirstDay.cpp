/*
 * Leads a new player from the lobby through the squad's first battle and then to the orientation.
 * TutorialSecondBattle picks the lesson, fights it, sends the clear and goes on as
 * StartOnBoarding, which in turn hands over to CharacterLevelUp where that is still to be done.
 * Whether the battle was won is read from BattleControlUIStep, a value that outlives a single run.
 * Steps that can't go on throw Stopped, which ends the whole script from inside nested coroutines.
 */
#include "game/tutorial/scripts/FirstDay.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/modes/tutorial/TutorialBattleController2.h"
#include "game/data/StageTables.h"
#include "game/net/MainServerHandler.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerDataManager.h"
#include "game/tutorial/TutorialRun.h"
#include "game/ui/framework/stack/CloseWith.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/events/orientation/OnBoardingPopups.h"
#include "game/ui/screens/events/orientation/UIEventOnBoardingModel.h"
#include "game/ui/screens/stages/hub/UIStageMainModel.h"
#include "game/ui/screens/talk/UITalk2Model.h"

namespace {

// --- The squad's first battle ---

const StageData* TrialLesson() {
    // Takes the first stage flagged as a tutorial and gives null when the table has none.
    // ChooseTheLesson dereferences the result unchecked and relies on HasTrialLesson having kept
    // the script from starting in that case.
    const auto& stages = Service<StageTable>();
    const auto lesson = std::ranges::find_if(stages, &StageData::IsTutorial);
    return lesson != stages.end() ? &*lesson : nullptr;
}

Task<> ChooseTheLesson(TutorialRun& run) {
    co_await run.WaitForOpenUI("UILobby");
    co_await run.WaitForScene();
    co_await run.OpenMent("Tutorial_SecondBattle_Ment", {1, 2});
    co_await run.OpenCircle({"UILobby", "ButtonAcademy"}, 220, TutorialRun::NoClick);
    // Opened by the script and not by the player's tap, so that the hub comes up on the story tab
    // with the lesson's index.
    Service<UIController>().Open<UIStageMainModel>(UIStageMainModel::eEventType::Tab_Story, TrialLesson()->Index);
    co_await run.WaitForOpenUI("UIStoryStage");
    run.CloseMent();
    co_await UITalk2Model::OpenAsync(1401, run.Life);
    co_await run.OpenMent("Tutorial_SecondBattle_Ment", {3, 4});
    co_await run.OpenCircle({"UIStoryStage", "ButtonBattleStart"}, 220);
}

// The scene leads over into the battle: its cover stays until that is there, or doesn't come.
Task<> TellAndFight(TutorialRun& run) {
    constexpr double patience = 15;
    const auto scene = Service<UIController>().Open<UITalk2Model>(
        1601, co_await Service<UITransitionModel>().CoverAsync(run.Life));
    scene->IsCoverKept = true;
    run.CloseMent();
    co_await WhileOpenAsync(scene, run.Life);
    // Moved out of the scene, the cover belongs to this coroutine and goes with it, on the normal
    // return as well as when Stopped is thrown below.
    const Guard cover = std::move(scene->Cover);
    // Else the button would ask him to look at his account once more, below the cover.
    co_await Service<MainServerHandler>().SettleDoubtAsync(eSend::Resend);
    run.Press({"UIDeckSelect", "ButtonBattleStart"});
    const auto hasBegun = [] { return Service<Battles>().Current() != nullptr; };
    // The press may lead to no battle at all, so the wait is bounded; without the limit the player
    // would stay behind the cover.
    if (!co_await Until(hasBegun, patience, run.Life)) throw TutorialRun::Stopped{eTutorialEnd::Failed};
}

Task<> FightWithTheSquad(TutorialRun& run) {
    // A reference and not a copy, because the value is read again after the battle, when it has
    // changed.
    auto& step = Service<ITutorial>().BattleControlUIStep;
    co_await run.WaitForOpenUI("UIDeckSelect");
    co_await run.OpenMent("Tutorial_SecondBattle_Ment", {7, 8, 9});
    co_await run.OpenCircle({"UIDeckSelect", "ButtonBattleStart"}, 220, TutorialRun::NoClick);
    // Has to happen before the fight: a value left at Over would make a battle that was abandoned
    // count as won.
    step = 0;
    co_await TellAndFight(run);
    co_await run.WaitForPlayerToOpen("UILobby");
    if (step < TutorialBattleController2::Over)
        throw TutorialRun::Stopped{eTutorialEnd::Failed};  // it was left early
}

// One who has won, but whose clear was refused, need not fight again.
Task<> TutorialSecondBattle(TutorialRun& run) {
    if (Service<ITutorial>().BattleControlUIStep < TutorialBattleController2::Over) {
        co_await ChooseTheLesson(run);
        co_await FightWithTheSquad(run);
    }
    co_await run.WaitForOpenUI("UILobbyHUD");
    co_await run.WaitForOpenUI("UILobby");
    co_await run.WaitForScene();
    // Goes before the reset below. If the clear doesn't get through, the step stays at Over and
    // the next attempt skips the battle and comes straight back here.
    co_await run.SendTutorialClear();
    Service<ITutorial>().BattleControlUIStep = 0;  // the next player on this device has to fight
    co_await run.GoOnAs(eTutorialType::StartOnBoarding);
}

// --- The orientation ---

// Its first step asks for this one. Who has looked around by himself may be further already.
bool NeedsFirstGuide() { return !Service<ITutorial>().IsCleared(eTutorialType::CharacterLevelUp); }

Task<> ShowOrientation(TutorialRun& run) {
    auto& ui = Service<UIController>();
    co_await run.OpenMent("Orientation_Tutorial_Ment", {1, 2, 3});
    co_await run.OpenBox({"UILobby", "QuestFocusArea"});
    run.CloseMent();
    co_await ui.OpenAsync<UIEventOnBoardingFirstDayModel>(run.Life);
    co_await UITalk2Model::OpenAsync(5001, run.Life);
    ui.Open<UIEventOnBoardingModel>();
    co_await run.WaitForOpenUI("UIEventOnBoarding");
    co_await run.OpenMent("Orientation_Tutorial_Ment", {4, 5});
    if (!NeedsFirstGuide()) co_return;
    co_await run.OpenMent("Orientation_Tutorial_Ment", {6});
    co_await run.OpenCircle({"UIEventOnBoarding", "CurrentMissionTutorial"}, 180, TutorialRun::NoClick);
}

Task<> TutorialStartOnBoarding(TutorialRun& run) {
    co_await run.WaitForOpenUI("UILobby");
    co_await run.WaitForScene();
    // Without orientation info there is nothing to show, but the script still runs on to its end
    // and is cleared.
    if (Service<PlayerDataManager>().GetEventOnBoardingInfo()) co_await ShowOrientation(run);
    if (NeedsFirstGuide())
        co_await run.ClearAndGoOnAs(eTutorialType::CharacterLevelUp);
    else
        co_await run.Finish();
}

bool HasTrialLesson() { return TrialLesson() != nullptr; }

}  // namespace

std::vector<TutorialScript> FirstDayScripts() {
    using enum eTutorialType;
    // The battle is offered only where a lesson exists. StartOnBoarding carries no condition of
    // its own, and the battle's script also goes on to it directly.
    return {{TutorialBattle2, TutorialSecondBattle, HasTrialLesson}, {StartOnBoarding, TutorialStartOnBoarding}};
}
