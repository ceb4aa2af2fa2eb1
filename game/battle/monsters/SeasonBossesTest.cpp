/*
 * Sets elites, bosses and some smaller foes against a durable dummy hero and judges them by
 * reported skill events and lost hit points. The trials of a test share one battle and one hero,
 * so ClearField has to run between them, and damage is measured against hit points read at the
 * start of a trial. IsHitWalking is the core trial: it seeds the random numbers, brings in a foe
 * with a chosen attack, and tells whether the hero was hit. The last test instead starts real
 * lessons and plays them to their end.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "engine/base/Directions.h"
#include "game/battle/view/fx/Indicators.h"
#include "game/core/CRandom.h"
#include "game/testing/TestBattle.h"

namespace {

// The season's elites and bosses against a hero who is as quick and as broad as Zozovu, but never strikes or
// falls.
struct SeasonFoes : testing::Test, TestBattle {
    using TestBattle::Run;
    // Made after the TestBattle base, which Hero needs. Its lost hit points are not given back
    // between trials.
    BattleHeroInfo& Leader = Hero(DummyRow());

    // Takes only body and movement values from actor 10001; the rest stays as in HeroRow. The
    // billion hit points let losses add up over many trials without a death.
    static ActorData DummyRow() {
        const ActorData& zozovu = *Service<ActorTable>().Find(10001);
        ActorData row = HeroRow();
        row.Address = zozovu.Address;
        row.Height = zozovu.Height;
        row.MovePower = zozovu.MovePower;
        row.Drag = zozovu.Drag;
        row.MaxHp = 1'000'000'000;
        return row;
    }
    static std::vector<const ActorData*> Foes(eActorGrade grade) {
        std::vector<const ActorData*> foes;
        for (const ActorData& row : Service<ActorTable>())
            if (row.ActorGrade == grade) foes.push_back(&row);
        return foes;
    }
    void ClearField() {
        // Loops over a copy, because removing units changes the list itself.
        for (BattleUnitInfo* enemy : Battle().EnemyInfos.Copy()) Battle().Deaths.Remove(nullptr, *enemy);
        for (IndicatorBase* mark : Battle().Root().GetAllBelow<IndicatorBase>()) mark->Object().Destroy();
        Run(0.6);
        // The hero returns to the origin after the wait, so that a trial starts with it there and
        // the foe four units away.
        Leader.WhenTeleport({});
    }

    // The hero sees the first warning, takes a moment, and then walks straight on. Nothing for a skill without
    // one.
    std::optional<bool> IsHitWalking(ActorData foe, const SkillData& skill, Vec2 way, uint64_t seed) {
        constexpr double reaction = 0.4;
        ClearField();
        // Seeded after the field has run empty and before the foe comes, so that trials with the
        // same seed start from the same draws.
        CRandom.Seed(seed);
        // Its touch stays, which is what makes a dash hurt.
        std::erase_if(foe.Skills, [](int32_t index) {
            return Service<SkillTable>().Find(index)->LauncherType != eSkillLauncherType::CrashAttackLauncher;
        });
        // The skill goes to the front because the next line takes the foe's first launcher as the
        // one to test.
        foe.Skills.insert(foe.Skills.begin(), skill.Index);
        SkillLauncher& launcher = *Enemy(foe, {0, 4}).Launchers()[0];
        // An empty result means that there was no trial to judge, which differs from false, a
        // trial without a hit.
        if (!launcher.IsManualUsable()) return {};
        const int64_t hp = Leader.Hp;
        Scope trial;
        trial.Start(launcher.ManualUseAsync(trial));
        if (!RunUntil([this] { return Battle().Root().GetBelow<IndicatorBase>(); }, 3)) return {};
        Run(reaction);
        // Standing uses the same path with a zero way, so both kinds of trial differ in nothing
        // but the movement.
        EachFrame(Phase::PhysicsStep, [&] { Leader.WhenMovePosition(way, 0.02f); }, trial);
        RunUntil([&] { return !launcher.IsLaunching(); }, 20);
        // Shots still in flight when the launcher ends get two more seconds to land.
        Run(2);
        return Leader.Hp < hp;
    }
};

TEST_F(SeasonFoes, EachUsesAllItsAttacks) {
    for (const eActorGrade grade : {eActorGrade::Elite, eActorGrade::Boss})
        for (const ActorData* row : Foes(grade)) {
            ClearField();
            // As attack skills they tell the battle of each use, also of one that takes no time.
            for (const int32_t index : row->Skills) {
                SkillData told = *Service<SkillTable>().Find(index);
                told.IsAttackSkill = true;
                // Has to happen before Enemy creates the foe, whose launchers are to use these
                // copies.
                Add(told);
            }
            std::set<const SkillLauncher*> unused;
            for (const SkillLauncher* launcher : Enemy(*row, {0, 4}).Launchers())
                if (launcher->IsManualUsable()) unused.insert(launcher);

            // Crosses off launchers as it is polled: those whose skill appears in an event, and
            // those that can no longer be used by hand. It holds once none is left.
            const auto hasUsedAll = [&] {
                std::erase_if(unused, [this](const SkillLauncher* it) {
                    const auto isItsUse = [it](const BattleEvent& event) {
                        return event.Skill == it->Context.Skill;
                    };
                    return !it->IsManualUsable() || std::ranges::any_of(Events, isItsUse);
                });
                return unused.empty();
            };
            // The message is built only on failure, when unused still has an element for begin()
            // to give.
            EXPECT_TRUE(RunUntil(hasUsedAll, 40))
                << row->Name << " lacks " << (*unused.begin())->Context.Skill->Index;
        }
}

TEST_F(SeasonFoes, WalkingEscapesEveryWarnedAttackAndStandingDoesNot) {
    for (const ActorData* boss : Foes(eActorGrade::Boss)) {
        int warned = 0;
        for (const int32_t index : boss->Skills) {
            const SkillData& skill = *Service<SkillTable>().Find(index);
            uint64_t seed = 1;  // one with which scattered shots find who stands
            // Tries seeds 1 to 5 until a standing hero is hit. An empty result also ends the loop,
            // since an empty optional does not equal false.
            std::optional<bool> isHitStanding = IsHitWalking(*boss, skill, {}, seed);
            while (isHitStanding == false && seed < 5) isHitStanding = IsHitWalking(*boss, skill, {}, ++seed);
            if (!isHitStanding) continue;
            warned++;
            EXPECT_TRUE(*isHitStanding) << index;
            int escapes = 0;
            // Eight directions, 0 to 315 degrees, with the seed that was just used for standing.
            // At least half of them must lead out of the attack.
            for (float angle = 0; angle < 360; angle += 45)
                escapes += !*IsHitWalking(*boss, skill, DirectionOf(angle), seed);
            EXPECT_GE(escapes, 4) << index;
        }
        EXPECT_GE(warned, 2) << boss->Name;
    }
}

TEST_F(SeasonFoes, SlimpAndItsKinHurtWhoStandsStill) {
    for (const int32_t index : {20001, 20003, 20004, 20006, 20007}) {
        ClearField();
        // Read after the field is cleared, so that damage from the foe before does not count.
        const int64_t hp = Leader.Hp;
        Enemy(*Service<ActorTable>().Find(index), {0, 4});
        EXPECT_TRUE(RunUntil([&] { return Leader.Hp < hp; }, 10)) << index;
    }
}

// Whoever comes falls at once, a boss after its first attacks.
TEST_F(SeasonFoes, LessonsWithABossCanBeWonAndNameIt) {
    std::vector<const StageData*> lessons;
    for (const StageData& stage : Service<StageTable>())
        if (stage.StageType == eStageType::Normal && !stage.BossName.empty()) lessons.push_back(&stage);
    // Without this, a table with no such lesson would let the loop below pass unrun.
    ASSERT_FALSE(lessons.empty());

    for (const StageData* lesson : lessons) {
        SCOPED_TRACE(lesson->Name);
        Start(*lesson, {10001});
        std::string lastBoss;
        const auto fight = [&](int second) {
            // Asks the battle for its hero, since the lesson was started with actor 10001 and not
            // with Leader.
            BattleHeroInfo& hero = *Battle().HeroInfo.Value();
            hero.Hp = hero.MaxHp.Value() * 100;
            for (BattleUnitInfo* enemy : Battle().EnemyInfos.Copy()) {
                const bool isBoss = enemy->UnitType == eUnitType::EnemyBoss;
                if (isBoss) lastBoss = enemy->Data->Name;
                // The blow equals the enemy's remaining hit points. Bosses take it only when the
                // count of seconds divides by ten, which leaves them time to attack.
                if (!isBoss || second % 10 == 0) Battle().Attack(&hero, *enemy, {enemy->Hp});
            }
        };
        Every(1, Clock::Game, fight, Battle().Fight);
        ASSERT_TRUE(RunUntil([this] { return Battle().State == eBattleState::Finished; }, 600));
        EXPECT_TRUE(Battle().Result.IsBattleResult);
        EXPECT_EQ(lastBoss, lesson->BossName);
    }
}

}  // namespace
