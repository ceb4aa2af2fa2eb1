/*
 * Speaks the guides that belong inside a battle. A script first takes the battle or popup it
 * explains out of the run's context, which also ties its life to that object. If there is nothing
 * to explain it throws Stopped with Refused; otherwise it awaits one step after another and
 * reports itself with SendTutorialClear. The defence and destroy guides also stop the game's time
 * for as long as the run lives.
 */
#include "game/tutorial/scripts/BattleGuides.h"

#include "engine/world/Camera.h"
#include "game/battle/core/units/BattleDropItemInfo.h"
#include "game/battle/modes/BossRushBattleController.h"
#include "game/battle/modes/DefenseBattleController.h"
#include "game/core/TimeController.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/tutorial/TutorialRun.h"
#include "game/ui/screens/battle/picks/UIBattleAttachSkillModel.h"
#include "game/ui/screens/battle/picks/UIBattleCombineTeacherSkillResultModel.h"

namespace {

// What is explained. When it goes, so does the guide.
template <class T>
T& Explained(TutorialRun& run) {
    // The pointer form of any_cast gives null instead of throwing, and it matches the stored type
    // exactly. Whoever starts the guide must therefore store a T* of just this T: a pointer to a
    // derived battle is not found as BattleController*.
    T* const* thing = std::any_cast<T*>(&run.Context);
    if (!thing) throw TutorialRun::Stopped{eTutorialEnd::Refused};
    run.Life.EndWith((*thing)->Life);
    return **thing;
}

// Before the first wave of a lesson that the player knows.
Task<> TutorialBattleAutoMode(TutorialRun& run) {
    const auto& battle = Explained<BattleController>(run);
    const StageData* lesson = battle.GetStageData();
    // Asked before the first co_await, so a refused run has opened nothing. The null test comes
    // first because the last one reads lesson->Index.
    if (!lesson || !battle.Control.IsEnableAutoMode() || !battle.Game.Player.Progress->IsClearStage(lesson->Index))
        throw TutorialRun::Stopped{eTutorialEnd::Refused};
    co_await run.WaitForOpenUI("UIBattleControl");
    co_await run.OpenMent("Auto_Tutorial_Ment_01");
    co_await run.OpenCircleFullScreenRaycast({"UIBattleControl", "ToggleAutoMode"}, 70);
    co_await run.OpenMent("Auto_Tutorial_Ment", {2, 3, 4, 5, 6, 7});
    co_await run.SendTutorialClear();
}

Task<> TutorialBattleTeacherCombineStack(TutorialRun& run) {
    auto& pick = Explained<UIBattleAttachSkillModel::Showing>(run);
    const auto hasTeacher = [](const SkillCard& card) { return card.Choice.Teacher != nullptr; };
    if (std::ranges::none_of(pick.Cards, hasTeacher)) throw TutorialRun::Stopped{eTutorialEnd::Refused};
    // Half a second by the real clock, since the battle's own time may stand still around the
    // popup. The cards can change meanwhile, so the same test is applied again below.
    co_await run.LookAt("UIBattleAttachSkill", 0.5, Clock::Real);
    const SceneObject* card = pick.View->Cell("Container", pick.Cards, hasTeacher);
    if (!card) throw TutorialRun::Stopped{eTutorialEnd::Refused};  // the player was quicker, and has others now
    const auto& teacher = card->Get<UIBattleAttachSkillSlotCell>()->ImageTeacherPortrait;
    co_await run.OpenCircleFullScreenRaycast(&teacher->Object(), 100);
    co_await run.OpenMent("TeacherHelp_Tutorial_Ment", {1, 2, 3, 4});
    co_await run.SendTutorialClear();
}

Task<> TutorialBattleTeacherCombineActive(TutorialRun& run) {
    // Also called for its side effect: the run now ends with the popup, though the reference is
    // not kept.
    if (!Explained<UIBattleCombineTeacherSkillResultModel::Showing>(run).Skill)
        throw TutorialRun::Stopped{eTutorialEnd::Refused};
    co_await run.LookAt("UIBattleCombineTeacherSkillResult", 1, Clock::Real);
    co_await run.OpenBoxFullScreenRaycast({"UIBattleCombineTeacherSkillResult", "RectTTutorialFocusArea"});
    // Sent before the last lines, unlike in the other four guides, so a player who leaves during
    // them has cleared it already.
    co_await run.SendTutorialClear();
    co_await run.OpenMent("TeacherHelp_Tutorial_Ment", {5, 6, 7, 8, 9});
}

Task<> TutorialBattleDefense(TutorialRun& run) {
    auto& battle = Explained<DefenseBattleController>(run);
    // The run's life holds the guard, so time goes on again whether the guide is finished or cut
    // off.
    run.Life.Hold(battle.Game.Time.AddScale(0));
    // May be null. Then nothing is lifted or circled, but both lines are still spoken and the
    // guide is cleared.
    const BattleDropItemInfo* clapper = battle.DropTutorialItem();
    // Nobody and nothing stands before it while it is spoken of.
    const Guard inSight = battle.HideControls(), onTop = clapper ? clapper->View->LiftToTop() : Guard();
    if (clapper) {
        battle.ReleaseAllDamageUI();
        // The clapper lies in the world and the circle on the screen. One conversion is enough, as
        // time stands still.
        const Vec2 place = Camera::Find(eCameraLayers::World)->ToScreen(clapper->PositionCenter());
        co_await run.OpenCircleFullScreenRaycast(place, 200);
    }
    co_await run.OpenMent("Tutorial_Defense_Guide01");
    co_await run.OpenMent("Tutorial_Defense_Guide02");
    co_await run.SendTutorialClear();
}

Task<> TutorialBattleDestroy(TutorialRun& run) {
    auto& battle = Explained<BossRushBattleController>(run);
    run.Life.Hold(battle.Game.Time.AddScale(0));
    // The battle plays one part before the three lines and one after them. Both get run.Life, so
    // neither outlasts the guide.
    co_await battle.StartTutorialBattleDestroy1Async(run.Life);
    co_await run.OpenMent("Tutorial_Destroy_Guide01");
    co_await run.OpenMent("Tutorial_Destroy_Guide02");
    co_await run.OpenMent("Tutorial_Destroy_Guide03");
    run.CloseMent();
    co_await battle.StartTutorialBattleDestroy2Async(run.Life);
    co_await run.SendTutorialClear();
}

}  // namespace

std::vector<TutorialScript> BattleGuideScripts() {
    using enum eTutorialType;
    // None of these has a condition as third member; whether a guide fits is decided inside the
    // script, by refusing.
    return {
        {BattleAutoMode, TutorialBattleAutoMode},
        {BattleTeacherCombineStack, TutorialBattleTeacherCombineStack},
        {BattleTeacherCombineActive, TutorialBattleTeacherCombineActive},
        {BattleDefense, TutorialBattleDefense},
        {BattleDestroy, TutorialBattleDestroy},
    };
}
