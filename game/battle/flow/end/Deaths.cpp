/*
 * Carries a hit from the hooks that may change its damage, through shield and Hp, to the death it
 * may cause. Attack lowers the Hp and calls the controller's Die; Die here hands a hero's fall to
 * Defeat, removes a summon, or puts an enemy through mana, credit, drops and removal. Events go
 * out along the way, and their listeners can change the same units, so Attack checks the target
 * again after them.
 */
#include "game/battle/flow/end/Deaths.h"

#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/core/units/BattleHeroSummonInfo.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/battle/flow/BattleController.h"
#include "game/data/BattleScores.h"

namespace {

bool CanBeHit(const BattleUnitInfo& unit) { return !unit.IsDisposed() && unit.Hp > 0; }

// A summon's damage counts for its master.
void CountDamage(BattleUnitInfo* owner, const BattleUnitInfo& target, int64_t damage) {
    if (!owner || target.AsHero()) return;
    BattleHeroInfo* dealer = owner->AsSummon() ? owner->AsSummon()->Master : owner->AsHero();
    if (dealer) dealer->Damage += damage;
}

}  // namespace

void Deaths::Attack(BattleUnitInfo* owner, BattleUnitInfo& target, DamageInfo hit) {
    if (_battle.IsCloseBattle() || !CanBeHit(target) || target.IsSuperArmor) return;
    // Remembered so that a hit which the hooks bring below 1 is dropped without an event, while
    // one that came with no damage still publishes AttackStart and wakes a sleeper.
    const bool hadDamage = hit.Damage > 0;
    hit.Damage = _battle.RunProcAttackDamages(owner, target, hit);
    if (hadDamage && hit.Damage < 1) return;

    _battle.PublishBattleEvent({.Kind = eBattleEvent::AttackStart, .Owner = owner, .Target = &target});
    if (!hit.IsIgnoreShield) hit.Damage = target.Absorb(hit.Damage);
    if (UpkeepEffect* sleep = target.IsSleeping) sleep->Dispose();
    if (hit.Damage < 1 || !CanBeHit(target)) return;  // a listener may have been quicker

    target.Hp = std::max(target.Hp - hit.Damage, _battle.LeastHp(target));
    _battle.ShowDamageUI(target.HitPosition(), hit, target.AsHero() != nullptr);
    // The whole hit counts, even the part beyond the Hp that was left.
    CountDamage(owner, target, hit.Damage);

    const bool kills = target.Hp < 1;
    // A hit of at least a quarter of the maximum is overkill: of 1000 Hp, 250 gives 1000 and is
    // enough, 249 gives 996 and isn't.
    if (kills)
        _battle.Die(owner, target, {.IsOverKill = Decimal(hit.Damage) * 4 >= Decimal(target.MaxHp.Value())});
    else if (&target == _battle.HeroInfo.Value())
        _battle.ShakeCamera(0.2f, 3, 5);
    // Comes after the Kill that Remove publishes, so listeners may get a target that is disposed
    // already.
    _battle.PublishBattleEvent({.Kind = eBattleEvent::Damaged, .Owner = owner, .Target = &target, .Damage = hit});
    if (!kills) target.WhenAttacked();
}

void Deaths::Die(BattleUnitInfo* attacker, BattleUnitInfo& unit, Death how) {
    if (_battle.IsCloseBattle() || unit.IsDisposed()) return;
    // An effect that takes the death on ends it here: no removal, no credit and no Kill event.
    if (UpkeepEffect* delay = unit.DelayDie(); delay && delay->SetupDelayDie()) return;

    if (unit.UnitType == eUnitType::Hero)
        _battle.Defeat.WhenHeroDies(*unit.AsHero());
    else if (unit.UnitType == eUnitType::HeroSummon)
        Remove(attacker, unit);
    else
        DieAsEnemy(attacker, unit, how);
}

void Deaths::DieAsEnemy(BattleUnitInfo* attacker, BattleUnitInfo& enemy, Death how) {
    if (IsLastBoss(enemy) && _battle.Bosses.TakeLastBossDie(attacker, enemy, how.IsOverKill)) return;
    if (how.IsGetMana) GrantMana(enemy);
    CreditKill(attacker, enemy, how.IsOverKill);
    _battle.PlayFx(BattleController::DeathFx, enemy.Position(), Clock::Real);  // also while time stands
    if (how.IsDropItem) _battle.DropItemByDie(enemy);
    Remove(attacker, enemy);
}

bool Deaths::IsLastBoss(const BattleUnitInfo& enemy) const {
    // The dying boss is still on the list, so it has to be left out of the search.
    const auto isOtherBoss = [&enemy](const BattleUnitInfo* it) {
        return it != &enemy && it->Data->ActorGrade == eActorGrade::Boss;
    };
    return enemy.Data->ActorGrade == eActorGrade::Boss && std::ranges::none_of(_battle.EnemyInfos, isOtherBoss);
}

void Deaths::GrantMana(const BattleUnitInfo& enemy) {
    BattleHeroInfo* hero = _battle.HeroInfo;
    if (!hero || hero->IsBlockGetMana) return;
    // A reduction of 0.2 and a bonus of 0.5 make a rate of 0.3, so a gain of 10 becomes 13.
    Decimal rate = -_battle.LevelControl.Rate(eStageLevelControlType::DecreaseGetManaRate);
    if (enemy.AsEnemy()) rate += enemy.AsEnemy()->AttackerGetManaBonusRate;
    const Decimal gain = hero->GetAbilityValue(eAbilityType::GetMana);
    hero->GainMana(gain + gain * rate);
}

void Deaths::CreditKill(BattleUnitInfo* attacker, const BattleUnitInfo& enemy, bool isOverKill) {
    BattleHeroInfo* hero = attacker ? attacker->AsHero() : nullptr;
    if (!hero) return;
    hero->KillCount++;
    const int32_t score = ScoreOfKill(enemy.Data->ActorGrade);
    KillScore += float(isOverKill ? score + score / 10 : score);
}

void Deaths::Remove(BattleUnitInfo* attacker, BattleUnitInfo& unit) {
    (unit.UnitType == eUnitType::HeroSummon ? _battle.HeroSummonInfos : _battle.EnemyInfos).Remove(&unit);
    // The unit has left its list but isn't disposed yet, so whoever is told can still read it.
    _battle.WhenDie.Execute(attacker, &unit);
    _battle.PublishBattleEvent({.Kind = eBattleEvent::Kill, .Owner = attacker, .Target = &unit});
    unit.Dispose();
}
