/*
 * Registers the effects that change what a hit does to the unit that takes it. Defends puts a
 * share into DecreaseAttack, Exposes puts one into IncreaseReceiveDamage, and both let it count
 * only when the bearer is the target. A resistance to a weapon or an element also goes through
 * Exposes, as a negative amount, and so lands in the same term as the weaknesses. Petrification
 * and the lock-on mark do more than one thing, so they have code of their own.
 */
#include <bitset>

#include "game/battle/upkeep/UpkeepKinds.h"
#include "game/battle/upkeep/damage/HitShares.h"

// Less or more damage from the hits that the bearer takes. Where the first factor names something, the second is
// the amount.
namespace {

// --- More defence, for heroes ---

template <eAttackType Type>
bool AttackerHasType(const UpkeepEffect&, const Hit& hit) {
    // The type is fixed in the template, so the first factor remains free for the amount.
    return hit.Attacker.Data->AttackType == Type;
}

bool AttackerHasRoundedElement(const UpkeepEffect& it, const Hit& hit) {
    return HasRoundedElement(it, hit.Attacker);
}

Decimal ByLostHp(const UpkeepEffect& it, const Hit& hit) {
    // Grows as HP falls: at 250 of 1000 HP a factor of 0.4 gives 0.75 * 0.4 = 0.3, and at full HP
    // nothing.
    return (1 - HpShareOf(hit.Target)) * it.Data().EffectFactor;
}

Decimal ForEachElementOfParty(const UpkeepEffect& it, const Hit&) {
    // One bit for each element, so heroes who share one count once: elements 1, 1 and 2 make two
    // steps. Values must stay below 8, as set() throws beyond the size.
    std::bitset<8> elements;
    for (const BattleUnitInfo* hero : it.Context.Battle->HeroInfos) elements.set(size_t(hero->Data->Element));
    return elements.count() * it.Data().EffectFactor;
}

Decimal ForEachOtherOfItsElement(const UpkeepEffect& it, const Hit&) {
    // Leaves the bearer out by address, so a hero alone in its element gets 0, and one of three
    // alike gets twice the factor.
    const auto isAlike = [&bearer = it.Bearer()](const BattleUnitInfo* hero) {
        return hero != &bearer && hero->Data->Element == bearer.Data->Element;
    };
    return std::ranges::count_if(it.Context.Battle->HeroInfos, isAlike) * it.Data().EffectFactor;
}

template <Factors::Share Share>
constexpr auto Defends = Shares<&HitFactors::DecreaseAttack, If<BearerIsHit, Share>>;

// --- Weaknesses and resistances ---

bool AttackerHasWeapon(const UpkeepEffect& it, const Hit& hit) {
    return int32_t(hit.Attacker.Data->WeaponType) == it.Data().EffectFactor.To();
}

// What lies outside of 0 to 1 counts as the whole.
Decimal Resistance(const UpkeepEffect& it, const Hit&) {
    // 0.3 becomes -0.3, while 1.5 and -0.2 both become -1. The sign is turned because the term it
    // goes into raises damage.
    const Decimal share = it.Data().EffectFactor2;
    return share < 0 || share > 1 ? -1 : -share;
}

// Keeps one effect for each element: a row for element 2 meets the running one for 2, while a row
// for 3 gets its own.
bool SameElement(const UpkeepEffect& it, const EffectData& row) {
    return it.Data().EffectFactor.To() == row.EffectFactor.Round().To();
}

// The formula adds up both units, so 0.2 is a tenth more; without the test a weakened enemy would also hit harder.
template <Factors::Share Share>
constexpr auto Exposes = Shares<&HitFactors::IncreaseReceiveDamage, If<BearerIsHit, Share>>;

void Petrifies(const UpkeepEffect& it, AbilityBuild& to) {
    // Called by hand because a row has a single Gives, and this kind must also set a flag.
    Exposes<FirstFactor>(it, to);
    to.IsCantMove = true;
}

// All others hit the marked unit harder, by the first factor; the second is its caster's chance of the highest
// roll.
class LockOnUpkeepEffect final : public UpkeepEffect {
    // The exact opposite of CasterHits, so a hit on the bearer takes one of the two shares in Give
    // and never both. Without a caster, everyone is another.
    static bool OthersHit(const UpkeepEffect& it, const Hit& hit) { return !CasterHits(it, hit); }

    void Give(AbilityBuild& to) override {
        Exposes<If<OthersHit, FirstFactor>>(*this, to);
        // With factors 0.2 and 0.5, the caster's hits get 0.5 here and no extra damage from the
        // mark; all other attackers get the 0.2 above.
        to.MaximizeAttack.Add(*this, If<BearerIsHit, If<CasterHits, SecondFactor>>);
    }

    void WhenApplied(const SkillContext& it, Scope&) override {
        // Published on application and not in Give, which runs again whenever abilities are
        // rebuilt and would repeat the event.
        it.Battle->PublishBattleEvent(
            {.Kind = eBattleEvent::LockOnUpkeepEffect, .Owner = it.Owner, .Target = &Bearer(), .Skill = it.Skill});
    }
};

}  // namespace

void AddDefenseKinds() {
    using enum eAttackType;
    // The two OnlyOne rows cut the attacker's element factor to a whole number, while the row
    // against enemy elements rounds it; swapping the tests would change what a fractional factor
    // matches.
    static constexpr UpkeepKind kinds[] = {
        {.Name = "DecreaseAttackPhysicsRateUpkeepEffect",
         .Gives = Defends<If<AttackerHasType<Physics>, FirstFactor>>},
        {.Name = "DecreaseAttackMagicalRateUpkeepEffect",
         .Gives = Defends<If<AttackerHasType<Magical>, FirstFactor>>},
        {.Name = "DecreaseAttackRateByEnemyElementUpkeepEffect",
         .Gives = Defends<If<AttackerHasRoundedElement, SecondFactor>>},
        {.Name = "DecreaseAttackRateByLowHpUpkeepEffect", .Gives = Defends<ByLostHp>},
        {.Name = "DecreaseAttackRateByElementalHarmonyUpkeepEffect", .Gives = Defends<ForEachElementOfParty>},
        {.Name = "DecreaseAttackRateByEqualElementalUpkeepEffect", .Gives = Defends<ForEachOtherOfItsElement>},
        {.Name = "DecreaseShockDamageRateUpkeepEffect", .Gives = Adds<&AbilityBuild::DecreaseShockDamageRate>},

        {.Name = "IncreaseReceiveDamageRateUpkeepEffect", .Gives = Exposes<FirstFactor>},
        {.Name = "PetrificationUpkeepEffect", .Gives = Petrifies},
        {.Name = "IncreaseRecieveDamageWeaponTypeRateUpkeepEffect",
         .Gives = Exposes<If<AttackerHasWeapon, SecondFactor>>},
        {.Name = "DecreaseRecieveDamageWeaponTypeRateUpkeepEffect",
         .Gives = Exposes<If<AttackerHasWeapon, Resistance>>},
        {.Name = "IncreaseRecieveDamageActorElementRateOnlyOneUpkeepEffect",
         .Gives = Exposes<If<AttackerHasElement, SecondFactor>>,
         .OnlyOne = SameElement},
        {.Name = "DecreaseRecieveDamageActorElementRateOnlyOneUpkeepEffect",
         .Gives = Exposes<If<AttackerHasElement, Resistance>>,
         .OnlyOne = SameElement},
        {.Name = "LockOnUpkeepEffect", .Make = New<LockOnUpkeepEffect>},
        {.Name = "LockOnDamageUpkeepEffect", .Gives = Adds<&AbilityBuild::LockOnDamage>}};
    AddUpkeepKinds(kinds);
}
