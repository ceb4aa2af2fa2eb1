/*
 * Binds a launcher to its unit and skill, and turns requests to start or pause into calls of the
 * virtual hooks, leaving out repeated ones. Attach comes first, as the other steps read the
 * Context that it fills.
 */
#include "game/battle/core/bases/SkillLauncher.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/battle/core/CommonBattleController.h"

void SkillLauncher::Attach(BattleUnitInfo& owner, const SkillData& skill) {
    Context = {&owner.Battle, &owner, &skill, this};
    Life().EndWith(owner.Life);
    Setup(Context);
    // Comes after Setup, so that a launcher attached during a pause has been set up when
    // PauseLauncher is called.
    SetPaused(owner.AreLaunchersPaused());
}

void SkillLauncher::Start() {
    // The flag is set before StartLauncher runs, so a nested call returns here.
    if (Object().Destroyed() || std::exchange(_isStarted, true)) return;
    StartLauncher(Context);
}

void SkillLauncher::SetPaused(bool isPaused) {
    if (Object().Destroyed() || std::exchange(_isPaused, isPaused) == isPaused) return;
    if (isPaused)
        PauseLauncher(Context);
    else
        RestartLauncher(Context);
}

void SkillLauncher::SetSkillData(const SkillData& skill) {
    // Must come before the next line, while Context.Skill is still the old key.
    Context.Owner->SkillLaunchers.Rekey(Context.Skill, &skill);
    Context.Skill = &skill;
}

Guard SkillLauncher::BeginLaunch() {
    _launches++;
    // Launches may overlap, so they are counted; the Ref lets a guard outlive its launcher.
    Guard launch([launcher = Ref(*this)] {
        if (launcher) launcher->_launches--;
    });
    TellLaunch();
    return launch;
}

void SkillLauncher::TellLaunch() const {
    const auto& [battle, owner, skill, launcher] = Context;
    if (owner->IsFieldOwner()) return;
    if (skill->IsAttackSkill)
        battle->PublishBattleEvent({.Kind = eBattleEvent::AttackSkillFire, .Owner = owner, .Skill = skill});
    else if (skill->Group != 0 && skill->Group == owner->Data->OnFieldSkillGroup)
        battle->PublishBattleEvent({.Kind = eBattleEvent::OnFieldSkillFire, .Owner = owner, .Skill = skill});
}

void SkillLauncher::ProcessEvent(const std::string& name, MissileBase&, std::span<const BattleTarget>) {
    LogError(Format("{0} takes no events of missiles, but was told {1}", Object().Path(), name));
}

void SkillLauncher::RemoveUpkeepEffectsAtEnd() {
    Life().WhenEnds([this] {
        if (!Context.Owner->IsDisposed()) Context.Owner->RemoveUpkeepEffectsOfGroup(Context.Skill->Group);
    });
}

bool SkillLauncher::Surround(DrawPass& pass) {
    return !Context.Battle || Context.Battle->SurroundEffect(Context, Object(), pass);
}
