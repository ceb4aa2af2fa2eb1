/*
 * Turns time, kills, requests for an ultimate and changes of the leading hero into callbacks, and
 * moves gauges frame by frame. Each Start hangs a check on the frames or on a stream of the battle
 * until its scope ends, and the check looks at the launcher's state anew each time. What a launch
 * does is up to the callback; only the mana for an ultimate is taken here.
 */
#include "game/battle/launcher/triggers/Triggers.h"

#include "engine/base/Streams.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/bases/WeaponView.h"

void SkillLauncherTriggerTimeUnit::Start(const SkillContext& it, const SkillLauncherCooltimeUnit& cooltime,
                                         std::function<void()> onTrigger, Scope& scope) const {
    const auto check = [this, &launcher = *it.Launcher, &cooltime, onTrigger = std::move(onTrigger)] {
        if (launcher.IsIdle() && cooltime.IsValidTime() && AreWeaponsFree(*launcher.Context.Owner)) onTrigger();
    };
    EachFrame(Phase::Update, check, scope);
}

bool SkillLauncherTriggerTimeUnit::AreWeaponsFree(const BattleUnitInfo& owner) const {
    if (IsCheckWeaponStatus && owner.GetUseWeaponStatus()) return false;
    if (!IsCheckExtraWeaponStatus) return true;
    const WeaponView* extra = owner.GetWeapon(ExtraWeaponAddress);
    return extra && !extra->IsUse;
}

void SkillLauncherTriggerKillEnemy::Start(const SkillContext& it, std::function<void()> onTrigger,
                                          Scope& scope) const {
    const auto check = [this, it, onTrigger = std::move(onTrigger)](BattleUnitInfo* attacker,
                                                                    BattleUnitInfo* dead) {
        if (attacker != it.Owner || !dead || dead->UnitType == eUnitType::Hero) return;
        if ((!IsCheckFreeze || dead->IsFreezing.Value()) && it.Launcher->IsIdle()) onTrigger();
    };
    it.Battle->WhenDie.Subscribe(check, scope);
}

void SkillLauncherTriggerSpecial::Start(const SkillContext& it, std::function<void()> onTrigger,
                                        Scope& scope) const {
    const auto check = [this, it, onTrigger = std::move(onTrigger)](BattleUnitInfo* asker) {
        if (asker != it.Owner || !IsUsableSpecialSkill(it)) return;
        BattleHeroInfo& hero = *asker->AsHero();
        // Paid before the callback, which may begin a launch: afterwards IsLaunching would hold
        // and the mana would stay. A second shot during a launch skips the payment.
        if (!it.Launcher->IsLaunching()) hero.Mana = hero.MinMana;
        onTrigger();
    };
    it.Battle->WhenUseSpecialSkill.Subscribe(check, scope);
}

bool SkillLauncherTriggerSpecial::IsUsableSpecialSkill(const SkillContext& it) const {
    const BattleHeroInfo* hero = it.Owner->AsHero();
    if (!hero || !it.Launcher->IsStartLauncher() || it.Launcher->IsStopLauncher()) return false;
    // During a launch IsAllowSecondShot alone decides; weapon, lead and mana are not asked again.
    if (it.Launcher->IsLaunching()) return IsAllowSecondShot;
    if (IsCheckWeaponStatus && hero->GetUseWeaponStatus()) return false;
    return hero->IsMainHero.Value() && hero->Mana.Value() >= hero->MaxMana();
}

void FollowOnOffField(const SkillContext& it, std::function<void(bool)> tell, Scope& scope) {
    // For an owner who is no hero, tell is never called.
    if (const BattleHeroInfo* hero = it.Owner->AsHero())
        Stream(hero->IsMainHero).FramesLate(1).Subscribe(std::move(tell), scope);
}

void SkillLauncherTriggerGaugeTimeUnit::Play(const SkillContext& it, float goal, std::function<void()> arrived) {
    const auto step = [this, &launcher = *it.Launcher, goal, arrived = std::move(arrived)] {
        if (launcher.IsStopLauncher()) return;
        const auto seconds = float(FrameLoop::Current().Delta(Clock::Game));
        // With MaxGauge 100 and FullGaugeTime 5, a frame of 0.02 seconds moves 0.4. A time of 0 or
        // less covers the whole gauge in one frame.
        const float way = FullGaugeTime > 0 ? MaxGauge * seconds / FullGaugeTime : MaxGauge;
        // The clamp lands on goal itself once it is within reach, which lets the exact comparison
        // below succeed.
        CurrentGauge = std::clamp(goal, CurrentGauge - way, CurrentGauge + way);
        if (CurrentGauge != goal) return;
        // Ended first, as arrived may start the next play in the same slot, which a later End
        // would stop.
        _plays.End();
        if (arrived) arrived();
    };
    EachFrame(Phase::Update, step, _plays.Renew(it.Launcher->Life()));
}
