/*
 * Checks over all pairs of the season's speed changes that applying a second one doesn't leave a
 * unit with a smaller change than the first gave it. The candidates are collected from the skill
 * table, with a note of whether they slow and whether heroes are hit by them. Pairs are compared
 * only within the same direction and side, on a plain hero or a plain enemy. The records point
 * into the data tables and so rely on these staying loaded.
 */
#include <set>

#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/data/EffectTypes.h"
#include "game/data/GearTables.h"
#include "game/data/StageTables.h"
#include "game/testing/TestBattleRows.h"

// What the season's skills do to speed.
namespace {

struct SpeedChange {
    const SkillData* Skill;
    const EffectData* Row;
    bool IsSlow;
    bool IsOnHeroes;
};

std::set<int32_t> SkillsAgainstHeroes() {
    // Holds skill indices. Stages name their skills by group, so these are looked up and stored by
    // index as well.
    std::set<int32_t> skills;
    for (const EnemyRegenData& spawner : Service<EnemyRegenTable>())
        if (const ActorData* monster = Service<ActorTable>().Find(spawner.ActorIndex))
            skills.insert(monster->Skills.begin(), monster->Skills.end());
    for (const StageData& stage : Service<StageTable>())
        for (const int32_t group : stage.StageSkillGroups)
            if (const SkillData* weather = Service<SkillTable>().Find(group)) skills.insert(weather->Index);
    return skills;
}

std::vector<SpeedChange> SpeedChanges() {
    const std::set<int32_t> againstHeroes = SkillsAgainstHeroes();
    std::vector<SpeedChange> all;
    for (const SkillData& skill : Service<SkillTable>()) {
        std::vector<int32_t> effects = skill.Effects;
        effects.insert(effects.end(), skill.ExtraEffects.begin(), skill.ExtraEffects.end());
        for (const int32_t index : effects) {
            const EffectData* row = Service<EffectTable>().Find(index);
            if (!row || !EnumName(row->EffectType).starts_with("CorrectAbilityRate") ||
                row->EffectFactor != int32_t(eAbilityType::MovePower))
                continue;
            const bool isSlow = row->EffectFactor2 < 0;
            // A quickening is taken to be for heroes; a slowing reaches them only when a spawned
            // monster or a stage brings the skill.
            all.push_back({&skill, row, isSlow, !isSlow || againstHeroes.contains(skill.Index)});
        }
    }
    return all;
}

TEST(SeasonSpeeds, AWeakerChangeNeverEndsAStrongerOne) {
    TestBattle field;
    BattleHeroInfo& hero = field.Hero(PlainActor());
    BattleUnitInfo& enemy = field.Enemy(PlainActor(), {3, 0});
    const auto change = [](const BattleUnitInfo& unit) {
        const Decimal speed = unit.GetAbilityValue(eAbilityType::MovePower);
        // Distance from the base speed in either direction, so one comparison serves slowing and
        // quickening: 0.7 and 1.3 of the base both give 0.3.
        return std::abs((speed / unit.Data->MovePower).ToFloat() - 1);
    };
    const std::vector<SpeedChange> all = SpeedChanges();
    // Without this, tables with no matching rows would let the test pass with nothing compared.
    EXPECT_GT(all.size(), 10u);
    // Both orders of a pair come up, so the stronger change is also the first one in turn.
    for (const SpeedChange& first : all)
        for (const SpeedChange& then : all) {
            if (first.Skill->Group == then.Skill->Group || first.IsSlow != then.IsSlow ||
                first.IsOnHeroes != then.IsOnHeroes)
                continue;
            BattleUnitInfo& unit = first.IsOnHeroes ? static_cast<BattleUnitInfo&>(hero) : enemy;
            field.Apply(hero, unit, *first.Row, first.Skill);
            const float before = change(unit);
            field.Apply(hero, unit, *then.Row, then.Skill);
            // The small margin absorbs rounding in the float division.
            EXPECT_GE(change(unit), before - 1e-4f) << then.Skill->Name << " after " << first.Skill->Name;
            // Clears the unit, so that the next pair starts from its base speed.
            unit.RemoveUpkeepEffects([](const UpkeepEffect&) { return true; });
        }
}

}  // namespace
