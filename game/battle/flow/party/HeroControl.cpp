/*
 * Carries the player's input into the battle: steering, changing the leader and special skills.
 * Blocks on movement and reasons to hide the controls are counted, so several holders can overlap
 * and the last one to let go frees them. Steering goes straight to the current hero, while leader
 * changes and special skills check the battle's state, then publish an event and raise the
 * counters that missions read.
 */
#include "game/battle/flow/party/HeroControl.h"

#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/flow/BattleController.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/LauncherTypes.h"
#include "game/data/TextTable.h"

HeroControl::HeroControl(BattleController& battle) : _battle(battle) {
    const auto block = [this](int reasons) {
        IsBlockMoveController = reasons > 0;
        // From here on Steer returns early and would no longer tell the hero to stop, so a running
        // hero is halted now.
        if (BattleHeroInfo* hero = _battle.HeroInfo; hero && reasons > 0) hero->WhenMoveStop();
    };
    _blocks.Count().Subscribe(block, battle.Life);
    _hiders.Count().Subscribe([this](int reasons) { IsHideControls = reasons > 0; }, battle.Life);
}

void HeroControl::AssignHeroController(const ReactiveProperty<Vec2>& dir, const ReactiveProperty<bool>& isTouch,
                                       Scope& scope) {
    // The handlers below use this object, so they must not outlast the battle. They also keep a
    // reference to dir, which has to live as long as the scope.
    scope.EndWith(_battle.Life);
    isTouch.Subscribe([this](bool touches) { _battle.IsTouch = touches; }, scope);
    EachFrame(Phase::PhysicsStep, [this, &dir] { Steer(dir, FrameLoop::Current().PhysicsStep); }, scope);
    // Not every frame has a step, but in every one the hero turns and starts to run.
    const auto turn = [this](Vec2 to) {
        // Zero seconds pass on the direction without any distance, so the physics step isn't
        // counted twice. While time stands still the stick doesn't turn the hero.
        if (FrameLoop::Current().TimeScale > 0) Steer(to, 0);
    };
    dir.Subscribe(turn, scope);
}

void HeroControl::Steer(Vec2 dir, double seconds) {
    BattleHeroInfo* hero = _battle.HeroInfo;
    if (IsBlockMoveController || !hero || !hero->IsAlive()) return;
    hero->WhenMovePosition(dir.Normalized(), float(seconds));
}

bool HeroControl::IsEnableAutoMode() const {
    const auto playsByItself = [](const SkillLauncher* launcher) {
        return launcher->Context.Skill->LauncherType == eSkillLauncherType::PlayerAutoAILauncher;
    };
    return _battle.FieldOwner && std::ranges::any_of(_battle.FieldOwner->Launchers(), playsByItself);
}

void HeroControl::SetAutoMode(bool isActive) {
    _battle.IsActiveAuto = isActive;
    _battle.Game.Settings.Save(_battle.AutoModeSetting(), isActive);
}

bool HeroControl::ChangeMainHero(BattleHeroInfo& next) {
    const double now = FrameLoop::Current().Now(Clock::Game);
    const bool byQTE = next.IsQTEOpen();
    BattleHeroInfo* old = _battle.HeroInfo;
    if (_battle.State != eBattleState::Playing || &next == old) return false;
    if (!next.IsAlive() || !_battle.HeroInfos.Contains(&next)) return false;
    // An open QTE lets the hero take the lead before the cool time is over.
    if (!byQTE && !HasCome(next.ChangeOnOffCoolTime, Clock::Game)) return false;

    // The leader is named here because HeroInfo still points to the old one.
    _battle.Party.BuildFollowRing(&next);
    _battle.Camera.AttachVCam(next);
    // A correction of -0.2 makes it 15 * 0.8 = 12 seconds.
    const float coolTime = ChangeCoolTime * (1 + old->CorrectBattleChangeCooltimeRate);
    old->ChangeOnOffCoolTimeMax = coolTime;
    old->ChangeOnOffCoolTime = now + coolTime;
    _battle.HeroInfo = &next;

    const eBattleEvent kind = byQTE ? eBattleEvent::ChangeMainHeroByQTE : eBattleEvent::ChangeMainHero;
    _battle.PublishBattleEvent({.Kind = kind, .Old = old, .Current = &next});
    _battle.ShowMentUI(next, TextTable::Get(byQTE ? next.Data->OnFieldMent2 : next.Data->OnFieldMent),
                       Clock::Game);
    (byQTE ? ChangeMainHeroQTECount : ChangeMainHeroCount)++;
    if (!byQTE) return true;

    // Closes the QTE so that it can't be used again, and clears what was left of the hero's own
    // cool time.
    next.QTEActiveTime = 0;
    next.ChangeOnOffCoolTimeMax = coolTime;
    next.ChangeOnOffCoolTime = 0;
    _battle.ApplyUpkeepEffect({&_battle, &next}, &next, EffectData::GetSuperArmorData(3));
    return true;
}

void HeroControl::ActiveQTE(int32_t slot) {
    // A slot without a hero is ignored.
    if (slot < 0 || size_t(slot) >= _battle.HeroInfos.size()) return;
    _battle.HeroInfos[size_t(slot)]->AsHero()->OpenQTE();
}

bool HeroControl::UseSpecialSkill(BattleHeroInfo& hero) {
    if (_battle.State != eBattleState::Playing || !_battle.IsUsableSpecialSkill(hero)) return false;
    const SkillLauncher& launcher = *hero.LauncherOfGroup(hero.Data->SpecialSkillGroup);
    const SkillData* skill = launcher.Context.Skill;
    // Using the skill again while its launcher is still at work sends the signals but isn't
    // counted.
    if (!launcher.IsLaunching()) UseSpecialSkillCount++;
    _battle.WhenUseSpecialSkill.Execute(&hero);
    _battle.PublishBattleEvent({.Kind = eBattleEvent::UseSpecialSkill, .Owner = &hero, .Skill = skill});
    return true;
}
