#include "game/battle/upkeep/Rows.h"
#include "game/battle/upkeep/UpkeepKinds.h"

// Effects on the terms of the damage formula.
namespace {

// All others hit the marked unit harder, by the first factor; the second is its caster's chance of the highest
// roll.
class LockOnUpkeepEffect final : public UpkeepEffect {
    static bool IsOnMark(const UpkeepEffect& it, const Hit& hit) { return &hit.Target == &it.Bearer(); }
    static bool IsByCaster(const UpkeepEffect& it, const Hit& hit) { return &hit.Attacker == it.Context.Owner; }

    void Give(AbilityBuild& to) override {
        to.IncreaseReceiveDamage.Add(*this, [](const UpkeepEffect& it, const Hit& hit) {
            return IsOnMark(it, hit) && !IsByCaster(it, hit) ? it.Data().EffectFactor : 0;
        });
        to.MaximizeAttack.Add(*this, [](const UpkeepEffect& it, const Hit& hit) {
            return IsOnMark(it, hit) && IsByCaster(it, hit) ? it.Data().EffectFactor2 : 0;
        });
    }

    void WhenApplied(const SkillContext& it, Scope&) override {
        it.Battle->PublishBattleEvent(
            {.Kind = eBattleEvent::LockOnUpkeepEffect, .Owner = it.Owner, .Target = &Bearer(), .Skill = it.Skill});
    }
};

}  // namespace

void AddDamageKinds() {
    static constexpr UpkeepKind kinds[] = {
        {.Name = "IncreaseAttackFactorUpkeepEffect", .Gives = Adds<&AbilityBuild::FixedAttack>},
        {.Name = "LockOnUpkeepEffect", .Make = New<LockOnUpkeepEffect>}};
    AddUpkeepKinds(kinds);
}
