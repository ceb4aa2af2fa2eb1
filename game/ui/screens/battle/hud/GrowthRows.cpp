/*
 * Shows the party's level, a teacher and a mission in the HUD. The level row is called in every
 * frame and rewrites its texts only when a figure differs. The other two cells are set up with a
 * scope, which bounds the callbacks that keep them current.
 */
#include "game/ui/screens/battle/hud/GrowthRows.h"

#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/flow/BattleController.h"
#include "game/data/TeacherTables.h"

namespace {

// The first launcher that reports a cooldown decides: a readiness of 0.25 leaves 0.75 of the
// portrait covered. Without one nothing is covered.
float WaitOf(const BattleUnitInfo& teacher) {
    for (const SkillLauncher* launcher : teacher.Launchers())
        if (const auto readiness = launcher->Cooldown()) return 1 - *readiness;
    return 0;
}

}  // namespace

bool IsShowRunning(const BattleController& battle) {
    return battle.IsMoveBlocked() || battle.Bosses.IsSpawningBoss();
}

void UIBattleControlLevelRow::Show(const BattleController& battle, bool isCompact) {
    const bool isOver = battle.Bosses.IsLastBossDie;
    RectTPlayerInfoRoot->SetActive(!isOver && !isCompact);
    RectTPlayerMiniInfoRoot->SetActive(!isOver && isCompact && !IsShowRunning(battle));
    SliderPlayerExp->Fill = std::min(battle.LevelUps.GetBattleLevelExpRate(), 1.f);

    // Rounds up, so any progress shows at least 1%, and 41.2 becomes 42. The cap above keeps it to
    // 100.
    const std::pair now(battle.LevelUps.ExpCurrentLevel + 1, int32_t(std::ceil(SliderPlayerExp->Fill * 100)));
    if (now == std::exchange(_shown, now)) return;
    TextPlayerLevel->Set(Format("Lv.{0}", now.first));
    TextPlayerMiniLevel->Set(Format("Lv.{0}<size=20>({1}%)</size>", now.first, now.second));
}

void UIBattleControlTeacherSlotCell::Setup(const CombineTeacherSkillInfo& teacher, Scope& scope) {
    // The frame callback and the tween below live in this renewed scope, not in the caller's, so
    // that repeated setups don't leave several of them writing to the same images.
    Scope& shown = _shown.Renew(scope);
    ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", teacher.Data->GetPortrait(0));
    ImageTeacherPortrait->Grey = teacher.IsActive ? 0 : 1;
    RectTActiveGageRoot->SetActive(!teacher.IsActive);
    ImageCoolTime->Fill = 0;
    if (const BattleUnitInfo* unit = teacher.UnitInfo)
        EachFrame(Phase::End, [this, unit] { ImageCoolTime->Fill = WaitOf(*unit); }, shown);

    const auto fill = [this](float share) {
        ImageActiveGage->Fill = share;
        TextActiveGage->Set(Format("{0}%", int(share * 100)));
    };
    // Runs from the last target to the new one, the first time from 0. Real time keeps it moving
    // while the game stands.
    const float from = std::exchange(_oldActiveGage, teacher.Gauge());
    TweenValue(from, teacher.Gauge(), 0.3f, fill).Play(Clock::Real, shown);
}

void UIBattleControlMissionSlotCell::Setup(const StageMissionInfo& mission, Scope& scope) {
    // Holds the mission by reference, so the mission must outlive the scope. Getable wins over
    // missed in the text's colour.
    const auto show = [this, &mission] {
        TextName->Set(Format("{0} ({1}/{2})", mission.GetName(), mission.ProgressCurrent, mission.ProgressGoal));
        TextName->Tint = mission.IsGetable  ? TextGetableColor
                         : mission.IsMissed ? TextMissedColor
                                            : TextNormalColor;
        ImageBg->Tint = mission.IsGetable ? BgGetableColor : BgNormalColor;
        Won->SetActive(mission.IsGetable);
        Missed->SetActive(mission.IsMissed);
    };
    show();
    mission.WhenRefresh.Subscribe(show, scope);
}
