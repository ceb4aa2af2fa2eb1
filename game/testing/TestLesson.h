/*
 * Lets a test write a stage out of waves and spawners, play it with plain heroes and wait for its
 * end. Play turns the waves into table rows, adds a squad and starts the battle; the Await methods
 * then run it until enemies or a result are there, for 20 seconds at most.
 */
#pragma once

#include "game/testing/TestBattle.h"

// Lessons that a test writes, with heroes and enemies who have no skills.
struct LessonTest : testing::Test, TestBattle {
    struct Wave {
        BattleWaveData Row;
        std::vector<EnemyRegenData> Spawners;
    };

    using TestBattle::Run;

    EnemyRegenData Spawner(eEnemyRegenType type, SpotRegenData how) {
        EnemyRegenData row{how, 0, 0, type};
        // Index 0 stands for no choice, and such a spawner gets an enemy row of its own.
        if (row.ActorIndex == 0) row.ActorIndex = Add(EnemyRow()).Index;
        return row;
    }
    // So many at once, half a second into the wave.
    EnemyRegenData Ring(int32_t count) {
        return Spawner(eEnemyRegenType::HeroCircle, {.TotalRegenCount = count,
                                                     .DueTime = 0.5f,
                                                     .PeriodTime = 9,
                                                     .RangeMin = 3,
                                                     .RangeMax = 3,
                                                     .RegenCount = count});
    }
    Wave Crowd(int32_t count) {
        return {{.BattleWaveWinCondition = eBattleWaveWinCondition::AllDie}, {Ring(count)}};
    }

    StageData StageOf(std::vector<Wave> waves) {
        StageData stage;
        stage.Address = PlainField;
        for (Wave& wave : waves) {
            // The wave and its spawners find each other by this number. Heroes draw from the same
            // counter, so no group is given out twice.
            wave.Row.EnemyRegenGroup = ++_lastGroup;
            for (EnemyRegenData& spawner : wave.Spawners) {
                spawner.Group = _lastGroup;
                Add(spawner);
            }
            stage.BattleWaves.push_back(Add(wave.Row).Index);
        }
        return stage;
    }
    std::vector<int32_t> Squad(int count = 1) {
        std::vector<int32_t> groups;
        // Each hero is the same row under a new group: Squad(2) in a fresh test returns 8000001
        // and 8000002.
        for (ActorData row = HeroRow(); count > 0; count--) {
            row.Group = groups.emplace_back(++_lastGroup);
            row.Level = 1;
            Add(row);
        }
        return groups;
    }
    void Play(std::vector<Wave> waves, int heroes = 1) { Start(Add(StageOf(std::move(waves))), Squad(heroes)); }

    BattleHeroInfo& Leader() { return *Battle().HeroInfo.Value(); }
    // Strikes for exactly the HP that are left.
    void Kill(BattleUnitInfo& unit) { Battle().Attack(&Leader(), unit, {unit.Hp}); }
    bool AwaitEnemies(size_t count) {
        return RunUntil([&] { return Battle().EnemyInfos.size() >= count; }, 20);
    }
    void KillAll() {
        // Walks over a copy, because kills may change the list meanwhile.
        for (BattleUnitInfo* enemy : Battle().EnemyInfos.Copy()) Kill(*enemy);
    }
    bool AwaitResult() {
        // The battle finishes first and the result reaches the screens later, so there are two
        // waits; only the second decides what is returned.
        RunUntil([this] { return Battle().State == eBattleState::Finished; }, 20);
        return Game.WaitUntil([this] { return Screens.Result.has_value(); }, 20);
    }

private:
    int32_t _lastGroup = 8000000;
};
