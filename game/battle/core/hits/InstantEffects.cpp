/*
 * Carries out the effects that act at once, and ties each to the name by which rows ask for it. A
 * row comes in through one of two gates, Strikes for what is done to an opponent and Helps for
 * what only needs a unit that is still there, or through neither when it shakes the camera. Damage
 * is priced first, by GetDamage or by a simpler rule, and then dealt by the battle's Attack;
 * ordinary and freezing hits go on to the caster's additional damage and the embers on the target.
 * Marks deal nothing themselves, but build another row and apply it to the same target.
 */
#include "game/battle/core/hits/InstantEffects.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/InstantKind.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/core/hits/Damage.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/core/CRandom.h"
#include "game/data/EffectTypes.h"

namespace {

constexpr float FreezingSeconds = 3;
constexpr float ReadyAtOnce = -10000;  // seconds off any cooldown

// --- Hits ---

void ProcessAddDamage(const SkillContext& it, BattleUnitInfo& target, DamageInfo first) {
    const BattleHeroInfo* hero = it.Owner->AsHero();
    // Asks again whether the target can be fought, since the first hit may have ended it.
    if (!hero || hero->AdditionalDamage <= 0 || !it.Battle->IsValidBattleTarget(target)) return;
    // A share of the first hit's price, cut: 206 x 0.3 = 61.8 deals 61. It is not priced anew, so
    // it has no roll and is never critical itself, though it grows with a critical first hit.
    it.Battle->Attack(it.Owner, target, {(first.Damage * hero->AdditionalDamage).To<int64_t>()});
}

// Each ember on the target goes off, all at one price.
void ProcessEmberBomb(BattleUnitInfo& target) {
    CommonBattleController& battle = target.Battle;
    const BattleSubUnitInfo* enemy = target.AsEnemy();
    if (!enemy || enemy->Ember <= 0 || !enemy->EmberSkillData || !battle.IsValidBattleTarget(target)) return;
    // The bombs are priced for the one kept as EmberCaster, who need not be the one whose hit sets
    // them off.
    BattleHeroInfo* caster = enemy->EmberCaster ? enemy->EmberCaster->AsHero() : nullptr;
    if (!caster || caster->EmberBombFactor <= 0) return;

    // A rate of 1 on top of the caster's own chance makes the critical certain. With a bomb factor
    // of 0.5, a plain 206.25 becomes 206.25 x 1.5 x 2 = 618.
    const DamageInfo bomb = GetDamage({*caster, target, enemy->EmberSkillData},
                                      {.CorrectCriticalRate = caster->IsEmberBombAllCritical ? 1.f : 0.f,
                                       .ExtraFactor = 1 + caster->EmberBombFactor});
    // The count is copied first, so what happens during the bombs does not change how many go off.
    for (int32_t left = enemy->Ember; left > 0; left--) {
        battle.Attack(caster, target, bomb);
        battle.PublishBattleEvent({.Kind = eBattleEvent::EmberBomb, .Owner = caster, .Target = &target});
    }
    // A target without health is left as it is; only a living one has its ember effects removed.
    if (target.Hp.Value() < 1) return;
    target.RemoveUpkeepEffects([](const UpkeepEffect& effect) {
        return effect.Data().EffectType == eSkillEffectType::EmberUpkeepEffect;
    });
}

// The roll times the row's factor and nothing more: no element, defence or critical. Only a hero's
// roll can be pushed to the highest by effects; others pass a chance of 0.
void ProcessShockDamage(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    const float maximize = it.Owner->AsHero() ? GetMaximizeAttackFactor({*it.Owner, target, it.Skill}) : 0;
    int64_t damage = (RollAttack(*it.Owner, maximize) * row.EffectFactor).To<int64_t>();
    // The part taken off is cut before it is subtracted: 100 at a rate of 0.255 loses 25 and
    // leaves 75. A rate above 1 would make the damage negative, hence the floor of 0.
    if (const BattleHeroInfo* hero = target.AsHero(); hero && hero->DecreaseShockDamageRate > 0)
        damage = std::max<int64_t>(0, damage - (damage * hero->DecreaseShockDamageRate).To<int64_t>());
    it.Battle->Attack(it.Owner, target, {damage});
}

void ProcessTargetMaxHPRateDamage(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    const Decimal damage = target.GetAbilityValue(eAbilityType::MaxHp) * row.EffectFactor;
    it.Battle->Attack(it.Owner, target, {.Damage = damage.To<int64_t>(), .IsIgnoreShield = true});
}

// Here the factor is the damage itself, not a share of anything: 12.9 deals 12.
void ProcessAdditionalDamage(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    it.Battle->Attack(it.Owner, target, {row.EffectFactor.To<int64_t>()});
}

// The hit that freezes is priced before the freeze, and dealt after it.
void HitAndFreeze(const SkillContext& it, BattleUnitInfo& target, const DamageTerms& terms, float chance) {
    const DamageInfo damage = GetDamage({*it.Owner, target, it.Skill}, terms);
    const BattleHeroInfo* hero = it.Owner->AsHero();
    // The chance is tested last, so nothing is drawn for a caster that is no hero or a target
    // already frozen. Moving it forward would shift the random numbers that follow.
    if (hero && !target.IsFreezing.Value() && CRandom.Chance(chance)) {
        // A rate of 0.5 gives 1.5 x 3 = 4.5 seconds. A rate below -1 would give a negative time,
        // which is raised to 0.
        const float seconds = (1 + hero->CorrectFreezingTimeRate).ToFloat() * FreezingSeconds;
        it.Battle->ApplySkillEffect(it, target, EffectData::GetFreezingData(std::max(seconds, 0.f)));
    }
    it.Battle->Attack(it.Owner, target, damage);
    // Told before the additional damage and the embers, so their events come after this one.
    TellApplied(it, target);
    ProcessAddDamage(it, target, damage);
    ProcessEmberBomb(target);
}

// By the hero's own chance. Against the frozen, its critical chance counts twice.
void ProcessFreezingDamage(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    // The frozen state is read here, before HitAndFreeze can change it, so a freeze helps only the
    // hits after it. A chance of 0.5 against the frozen becomes 0.5 + 0.5 = 1.
    DamageTerms terms{row.EffectFactor};
    if (target.IsFreezing.Value())
        terms.CorrectCriticalRate = it.Owner->GetAbilityValue(eAbilityType::CriticalChance).ToFloat();
    const BattleHeroInfo* hero = it.Owner->AsHero();
    const BattleSubUnitInfo* enemy = target.AsEnemy();
    // The hero's trigger and the enemy's correction are added, not multiplied, so either alone can
    // make a freeze possible.
    HitAndFreeze(it, target, terms, (hero ? hero->FreezingTrigger : 0) + (enemy ? enemy->CorrectStatusChance : 0));
}

// By the row's chance. Against the frozen, critical hits are stronger.
void ProcessFreezingDamageFixTrigger(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    DamageTerms terms{row.EffectFactor};
    if (const BattleHeroInfo* hero = it.Owner->AsHero(); hero && target.IsFreezing.Value())
        terms.CorrectCriticalFactor = hero->FreezingCriticalDamage;
    // The second factor is the chance to freeze; the first has gone into the damage.
    HitAndFreeze(it, target, terms, row.EffectFactor2.ToFloat());
}

// --- Marks ---

void ProcessLockOnTrigger(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    const BattleHeroInfo* hero = it.Owner->AsHero();
    // The hero's bonus is added to the row's factor: 0.3 and 0.1 make 0.4.
    const Decimal factor = hero ? row.EffectFactor + hero->LockOnDamage : row.EffectFactor;
    it.Battle->ApplySkillEffect(it, target,
                                EffectData::GetLockOnData(factor, row.EffectFactor2, row.UpkeepTime, row));
}

void ProcessEmberTrigger(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    const BattleHeroInfo* hero = it.Owner->AsHero();
    // For embers the factor is how long they last, not how strong they are.
    const float seconds = row.EffectFactor.ToFloat();
    it.Battle->ApplySkillEffect(it, target, EffectData::GetEmberData(hero ? hero->EmberEnchant : 0, seconds, row));
}

// --- Help ---

void ProcessDecreaseOnFieldSkillCooltime(const SkillContext&, BattleUnitInfo& target, const EffectData& row) {
    SkillLauncher* launcher = target.AsHero() ? target.LauncherOfGroup(target.Data->OnFieldSkillGroup) : nullptr;
    if (launcher) launcher->CorrectCooltime(-row.EffectFactor.ToFloat());
}

void ProcessResetPeriodTimeAttackSkill1(const SkillContext&, BattleUnitInfo& target, const EffectData&) {
    // Of all the attack skills, one drawn at random becomes ready, not the whole list.
    LauncherList attacks;
    for (SkillLauncher* launcher : target.Launchers())
        if (launcher->Context.Skill->IsAttackSkill) attacks.push_back(launcher);
    if (SkillLauncher* launcher = CRandom.GetRandom(attacks)) launcher->CorrectCooltime(ReadyAtOnce);
}

// Shows what it has gained.
void ProcessGetMana(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    BattleHeroInfo* hero = target.AsHero();
    if (!hero) return;
    // CorrectMana returns what was really added within the bounds, so the share shown can be
    // smaller than the row promised: at 90 of 100, a gain of 30 counts as 10.
    const Decimal gained =
        hero->CorrectMana((hero->GetAbilityValue(eAbilityType::GetMana) * row.EffectFactor).To());
    const Decimal most = hero->GetAbilityValue(eAbilityType::MaxMana);
    if (most != 0) it.Battle->ShowManaUI(hero->HitPosition(), (gained / most * 100).To());
}

// Shows the row's share, whatever it has gained.
void ProcessGetManaByMaxManaRate(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    BattleHeroInfo* hero = target.AsHero();
    if (!hero) return;
    // A negative factor gains nothing instead of taking mana away.
    hero->GainMana(std::max<Decimal>(hero->GetAbilityValue(eAbilityType::MaxMana) * row.EffectFactor, 0));
    it.Battle->ShowManaUI(hero->HitPosition(), (row.EffectFactor * 100).To());
}

void ProcessAttachSkill(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    // The factor holds the index of a skill. When no such skill exists, nothing is attached and no
    // event is told.
    const SkillData* skill = it.Battle->Game.Skills.Find(row.EffectFactor.To());
    if (!skill) return;
    it.Battle->AttachSkill(target, *skill);
    TellApplied(it, target);
}

void ProcessShakeCamera(const SkillContext& it, const BattleTarget&, const EffectData& row) {
    it.Battle->ShakeCamera(row.UpkeepTime, row.EffectFactor.ToFloat(), row.EffectFactor2.ToFloat());
}

// --- Which of them, and on whom ---

using OnUnit = void(const SkillContext&, BattleUnitInfo&, const EffectData&);

// On a unit that can still be fought.
template <OnUnit Process>
void Strikes(const SkillContext& it, const BattleTarget& target, const EffectData& row) {
    // The functions behind this gate use the owner without asking, so a row without one stops
    // here. So does a place with no unit on it, which keeps the next line from following null.
    if (!it.Owner || !it.Battle->IsValidBattleTarget(target)) return;
    BattleUnitInfo& unit = *target.Unit();
    // The hit is shown only if health was really lost; a mark leaves it as it was and shows
    // nothing.
    const int64_t hp = unit.Hp.Value();
    Process(it, unit, row);
    if (unit.Hp.Value() < hp) it.Battle->ShowHitFx(*it.Owner, unit, row);
}

// On any that is still there.
template <OnUnit Process>
void Helps(const SkillContext& it, const BattleTarget& target, const EffectData& row) {
    // The owner may be null here, so a function used with this gate must check before it uses one.
    if (target.Unit() && !target.Unit()->IsDisposed()) Process(it, *target.Unit(), row);
}

// Whatever its name says, a share of the target's own maximum. It only asks for a caster.
void ProcessHPRecoveryOwnerMaxHpRate(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    if (it.Owner) ProcessHPRecoveryRate(it, target, row);
}

}  // namespace

void AddInstantKinds() {
    // Those with true at the end are the ones that call TellApplied themselves or pass another row
    // to ApplySkillEffect. A new kind that does either belongs with them.
    static constexpr InstantKind kinds[] = {
        {"NormalDamage", Strikes<ProcessNormalDamage>},
        {"FreezingDamage", Strikes<ProcessFreezingDamage>, true},
        {"FreezingDamageFixTrigger", Strikes<ProcessFreezingDamageFixTrigger>, true},
        {"ShockDamage", Strikes<ProcessShockDamage>},
        {"TargetMaxHPRateDamage", Strikes<ProcessTargetMaxHPRateDamage>},
        {"AdditionalDamage", Strikes<ProcessAdditionalDamage>},
        {"LockOnTrigger", Strikes<ProcessLockOnTrigger>, true},
        {"EmberTrigger", Strikes<ProcessEmberTrigger>, true},
        {"HPRecoveryRate", Helps<ProcessHPRecoveryRate>},
        {"HPRecoveryOwnerMaxHpRate", Helps<ProcessHPRecoveryOwnerMaxHpRate>},
        {"DecreaseOnFieldSkillCooltime", Helps<ProcessDecreaseOnFieldSkillCooltime>},
        {"ResetPeriodTimeAttackSkill1", Helps<ProcessResetPeriodTimeAttackSkill1>},
        {"GetMana", Helps<ProcessGetMana>},
        {"GetManaByMaxManaRate", Helps<ProcessGetManaByMaxManaRate>},
        {"AttachSkill", Helps<ProcessAttachSkill>, true},
        {"ShakeCamera", ProcessShakeCamera}};
    // Another overload, which takes the table; this is not a call to itself.
    AddInstantKinds(kinds);
}

void ProcessNormalDamage(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    // Strikes has asked this already, but lasting effects call this function without that gate.
    // The owner is not checked here, so callers must bring one.
    if (!it.Battle->IsValidBattleTarget(target)) return;
    const DamageInfo damage = GetDamage({*it.Owner, target, it.Skill}, {row.EffectFactor});
    it.Battle->Attack(it.Owner, target, damage);
    ProcessAddDamage(it, target, damage);
    ProcessEmberBomb(target);
}

void ProcessHPRecoveryRate(const SkillContext& it, BattleUnitInfo& target, const EffectData& row) {
    Decimal heal = target.MaxHp.Value() * row.EffectFactor;
    // The bonus is the caster's, not the target's: 10000 x 0.1 = 1000, and 1500 from a hero with
    // 0.5. Without a caster, or with one that is no hero, it stays 1000.
    if (const BattleHeroInfo* healer = it.Owner ? it.Owner->AsHero() : nullptr)
        heal += heal * healer->HPRecoveryBonusRate;
    const int64_t recovery = std::max<int64_t>(heal.To<int64_t>(), 0);
    target.Hp = std::min(target.Hp.Value() + recovery, target.MaxHp.Value());
    // The number shown is the whole heal, even where the maximum let less of it through.
    it.Battle->ShowRecoveryUI(target.HitPosition(), recovery);
}

void TellApplied(const SkillContext& it, const BattleTarget& target) {
    it.Battle->PublishBattleEvent(
        {.Kind = eBattleEvent::ApplyUpkeepEffect, .Owner = it.Owner, .Target = target.Unit(), .Skill = it.Skill});
}
