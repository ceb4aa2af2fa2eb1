#pragma once

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/UpkeepKind.h"
#include "game/testing/TestBattle.h"

// For tests of numbers: rows that are easy to calculate with, and an effect that gives what the test says.

inline void PrintTo(const Decimal& value, std::ostream* to) { *to << value.Text(); }

// Always rolls 100 and is never critical, so that it takes 206 HP of its like.
inline ActorData PlainActor(const std::function<void(ActorData&)>& change = [](ActorData&) {}) {
    ActorData row = TestBattle::HeroRow();
    row.MaxHp = 10000;
    row.CriticalDamage = 2;
    row.ElementLevel = 1;
    change(row);
    return row;
}

inline EffectData Effect(eSkillEffectType type, Decimal factor = 0, Decimal factor2 = 0, Decimal factor3 = 0,
                         float upkeepTime = -1) {
    return {.EffectType = type,
            .EffectFactor = factor,
            .EffectFactor2 = factor2,
            .EffectFactor3 = factor3,
            .UpkeepTime = upkeepTime};
}

using TestGift = std::function<void(UpkeepEffect& it, AbilityBuild& to)>;

// It takes the type None, which no row of the game has.
inline UpkeepEffect& Give(BattleUnitInfo& unit, TestGift gift, const EffectData& row = Effect({})) {
    struct Giving final : UpkeepEffect {
        TestGift Gift = [](UpkeepEffect&, AbilityBuild&) {};
        void Give(AbilityBuild& to) override { Gift(*this, to); }
    };
    static constexpr UpkeepKind kinds[] = {{.Name = "None", .Make = New<Giving>}};
    AddUpkeepKinds(kinds);
    auto& effect = static_cast<Giving&>(*unit.Battle.ApplyUpkeepEffect({&unit.Battle, &unit}, unit, row));
    effect.Gift = std::move(gift);
    unit.RebuildAbility();
    return effect;
}

// The same share of one term, at every hit.
inline UpkeepEffect& Give(BattleUnitInfo& unit, Factors HitFactors::* term, Decimal share) {
    const auto gift = [term](UpkeepEffect& it, AbilityBuild& to) {
        (to.*term).Add(it, [](const UpkeepEffect& effect, const Hit&) { return effect.Data().EffectFactor; });
    };
    return Give(unit, gift, Effect({}, share));
}
