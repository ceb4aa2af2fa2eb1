/*
 * A fixture that puts one hero of the season into a battle and lets a test teach it single skills,
 * fire them and count what they do. Enter fetches the hero's row and strips it of chance and
 * skills, Learn attaches the first skill of a group, and the launcher it returns can be handed to
 * RunWhileItFires. Hits and ShotsOf then read what the battle has recorded.
 */
#pragma once

#include <algorithm>

#include "game/testing/TestBattleRows.h"
#include "game/testing/TestSeasonHeroes.h"

// For what is one hero's own: that hero of the season leads, with its weapon and without any skill.
template <int32_t ActorIndex>
struct HeroSkillsTest : testing::Test {
    // Has to stay above the heroes, whose initializers already use it.
    TestBattle Test;
    BattleHeroInfo& Hero = Enter(ActorIndex);
    BattleHeroInfo& Other = Test.HeroAt({-1, -1});

    BattleHeroInfo& Enter(int32_t actorIndex) {
        ActorData row = *Service<ActorTable>().Find(actorIndex);
        row.CriticalChance = 0;
        return UntaughtHero(Test, row);
    }
    BattleUnitInfo& Dummy(Vec2 at) {
        // The change runs after PlainActor has set 10000 HP and replaces that number.
        return Test.Enemy(PlainActor([](ActorData& it) { it.MaxHp = 100'000'000; }), at);
    }

    SkillLauncher& Learn(int32_t group) { return Learn(Hero, group); }
    SkillLauncher& Learn(BattleHeroInfo& hero, int32_t group) {
        return *Test.Attach(hero, *Service<SkillTable>().FirstOfGroup(group));
    }
    void Lead(BattleHeroInfo& hero) {
        hero.ChangeOnOffCoolTime = 0;
        ASSERT_TRUE(Test->ChangeMainHero(hero));
    }
    void UseUltimate(BattleHeroInfo& hero) {
        hero.Mana = hero.MaxMana();
        ASSERT_TRUE(Test->UseSpecialSkill(hero));
    }
    void RunWhileItFires(const SkillLauncher& launcher) {
        ASSERT_TRUE(Test.RunUntil([&] { return !launcher.IsLaunching(); }));
    }

    static double Now() { return FrameLoop::Current().Now(Clock::Game); }
    int Hits() const { return Test.Count(eBattleEvent::Damaged); }
    static int EffectsOn(const BattleUnitInfo& unit, int32_t group) {
        // Effects that come from no skill are passed over.
        return int(std::ranges::count_if(unit.UpkeepEffects(), [group](const auto& effect) {
            return effect->Context.Skill && effect->Context.Skill->Group == group;
        }));
    }
    std::vector<TestBattle::Shot> ShotsOf(std::string_view name) const {
        auto shots = Test.Shots;
        std::erase_if(shots, [name](const TestBattle::Shot& shot) { return shot.Name != name; });
        return shots;
    }
};
