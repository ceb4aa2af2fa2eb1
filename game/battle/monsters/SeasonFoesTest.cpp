/*
 * Checks the season's foes and lessons by playing battles against a durable dummy hero, with
 * painting turned off. Foes gathers the actors to test from the actor table and the lessons'
 * waves; BringIn reduces one of them to a chosen attack; IsHitWalking and IsHitInLane then run a
 * single trial and compare the hero's hit points before and after. Trials share the battle, so
 * both begin with ClearField. The lesson tests compare stage data with what the waves spawn, and
 * play lessons with a boss to the end.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "engine/base/Text.h"
#include "engine/base/math/Directions.h"
#include "engine/world/SceneView.h"
#include "game/battle/view/fx/Indicators.h"
#include "game/core/CRandom.h"
#include "game/data/LauncherTypes.h"
#include "game/testing/TestBattle.h"

namespace {

// Follows each wave to its regeneration group and adds one actor per row. Wave order and repeats
// are kept, on which the comparison of a lesson's bosses relies.
std::vector<const ActorData*> SpawnedIn(const StageData& lesson) {
    std::vector<const ActorData*> foes;
    for (const int32_t wave : lesson.BattleWaves)
        for (const EnemyRegenData* row :
             Service<EnemyRegenTable>().OfGroup(Service<BattleWaveTable>().Find(wave)->EnemyRegenGroup))
            foes.push_back(Service<ActorTable>().Find(row->ActorIndex));
    return foes;
}

// The season's monsters against a hero who is as quick and as broad as Zozovu, but never strikes or falls.
struct SeasonFoes : testing::Test, TestBattle {
    using TestBattle::Run;
    // Initialized after the TestBattle base and before the constructor's body. One hero serves all
    // trials of a test that share its battle, so its hit points only have meaning as a difference.
    BattleHeroInfo& Leader = Hero(DummyRow());

    // The checks read battle state and scene objects, never a picture, so painting would only cost
    // time.
    SeasonFoes() { SceneView::Current().Paints = false; }

    static ActorData DummyRow() {
        const ActorData& zozovu = *Service<ActorTable>().Find(10001);
        ActorData row = HeroRow();
        row.Address = zozovu.Address;
        row.Height = zozovu.Height;
        row.MovePower = zozovu.MovePower;
        row.Drag = zozovu.Drag;
        // Enough to take the hits of all trials in a test; a hero who died midway would spoil
        // those that follow.
        row.MaxHp = 1'000'000'000;
        return row;
    }
    // All elites and bosses, and the crowds of the lessons.
    static std::set<const ActorData*> Foes() {
        // A set of row pointers, so a boss found both in the table and in a lesson is tested once.
        // Its order follows addresses and means nothing.
        std::set<const ActorData*> foes;
        for (const ActorData& row : Service<ActorTable>())
            if (row.ActorGrade != eActorGrade::None) foes.insert(&row);
        // Counts up from 1 and stops at the first index without a stage: with 1, 2 and 4 in the
        // table, 4 would not be reached.
        for (int32_t index = 1; const StageData* lesson = Service<StageTable>().Find(index); index++)
            for (const ActorData* foe : SpawnedIn(*lesson)) foes.insert(foe);
        return foes;
    }
    void ClearField() {
        // The copy keeps the loop valid while Remove takes units out of the battle.
        for (BattleUnitInfo* enemy : Battle().EnemyInfos.Copy()) Battle().Deaths.Remove(nullptr, *enemy);
        for (IndicatorBase* mark : Battle().Root().GetAllBelow<IndicatorBase>()) mark->Object().Destroy();
        // Gives what is left of the last trial time to end before the hero is put back at the
        // origin.
        Run(0.6);
        Leader.WhenTeleport({});
    }

    // With this attack alone, which the test uses. Its touch stays, which is what makes a dash hurt.
    SkillLauncher& BringIn(ActorData foe, const SkillData& attack, Vec2 at) {
        // Works on the caller's row by value, so the table keeps its skills. A foe with skills A,
        // B and a touch, brought in for B, ends up with B and the touch.
        std::erase_if(foe.Skills, [](int32_t index) {
            return Service<SkillTable>().Find(index)->LauncherType != eSkillLauncherType::CrashAttackLauncher;
        });
        // Its place at the front is what makes Launchers()[0] the launcher of this attack.
        foe.Skills.insert(foe.Skills.begin(), attack.Index);
        return *Enemy(foe, at).Launchers()[0];
    }

    // The hero sees the first warning, takes a moment, and then walks straight on. Where there is no mark, the
    // first shot is the warning. Nothing for other skills.
    std::optional<bool> IsHitWalking(const ActorData& foe, const SkillData& skill, Vec2 way, uint64_t seed) {
        constexpr double reaction = 0.4;
        ClearField();
        // Comes after ClearField, which runs the battle, and before the foe is made. A seed found
        // with a standing hero can thus be used again for walking ones.
        CRandom.Seed(seed);
        SkillLauncher& launcher = BringIn(foe, skill, {0, 4});
        // Empty stands for an attack that cannot be tried or gave no warning; false stands for one
        // that was tried and missed.
        if (!launcher.IsManualUsable()) return {};
        const int64_t hp = Leader.Hp;
        Scope trial;
        trial.Start(launcher.ManualUseAsync(trial));
        // Shots of earlier trials may still be counted, so a warning is growth beyond this number:
        // after 12 old shots, the 13th is the warning.
        const size_t shots = Shots.size();
        const bool hasNoMark = skill.LauncherType == eSkillLauncherType::BossRotateMissileLauncher ||
                               skill.LauncherType == eSkillLauncherType::BossRockSpinLauncher;
        const auto isWarned = [&] {
            return hasNoMark ? Shots.size() > shots : Battle().Root().GetBelow<IndicatorBase>() != nullptr;
        };
        if (!RunUntil(isWarned, 3)) return {};
        Run(reaction);
        // Moves the hero by 0.02 seconds of walking per physics step until the trial's scope ends.
        // A zero way makes it stand.
        EachFrame(Phase::PhysicsStep, [&] { Leader.WhenMovePosition(way, 0.02f); }, trial);
        RunUntil([&] { return !launcher.IsLaunching(); }, 20);
        // Leaves time for shots that are still under way when the launcher has finished.
        Run(2);
        return Leader.Hp < hp;
    }

    // A dash towards the hero, who then steps to a place in its lane, given from the lane's length and width.
    bool IsHitInLane(const ActorData& foe, const SkillData& skill, float angle,
                     const std::function<Vec2(Vec2)>& placeIn) {
        ClearField();
        // The foe comes to the origin, so the hero's place four units out decides the direction of
        // the dash.
        Leader.WhenTeleport(DirectionOf(angle) * 4);
        SkillLauncher& dash = BringIn(foe, skill, {});
        Scope trial;
        trial.Start(dash.ManualUseAsync(trial));
        Run(0.8);  // it has stopped turning
        // Read after the turning, as the lane's angle is not settled before. Its scale holds the
        // length in X and the width in Y.
        const auto& lane = *Battle().Root().GetBelow<IndicatorRect>();
        const Vec2 place = placeIn(lane.ScaleObject->LocalScale().XY());
        // Aside is ahead turned a quarter to the left: {1, 0} gives {0, 1}. A place of {5, 1} then
        // lies five units along the lane and one to the left of its middle line.
        const Vec2 ahead = DirectionOf(lane.Object().LocalEuler().Z), aside{-ahead.Y, ahead.X};
        Leader.WhenTeleport(lane.Object().Position().XY() + ahead * place.X + aside * place.Y);
        // Taken once the hero stands in its place, so that only what happens from there on counts
        // as a hit.
        const int64_t hp = Leader.Hp;
        RunUntil([&] { return !dash.IsLaunching(); }, 5);
        Run(0.5);
        return Leader.Hp < hp;
    }
};

TEST_F(SeasonFoes, EachUsesAllItsAttacks) {
    for (const ActorData* row : Foes()) {
        ClearField();
        // As attack skills they tell the battle of each use, also of one that takes no time.
        for (const int32_t index : row->Skills) {
            SkillData told = *Service<SkillTable>().Find(index);
            told.IsAttackSkill = true;
            // The altered copies have to be in place before Enemy makes the foe below, or its uses
            // might go unreported.
            Add(told);
        }
        std::set<const SkillLauncher*> unused;
        for (const SkillLauncher* launcher : Enemy(*row, {0, 4}).Launchers()) {
            const SkillData& skill = *launcher->Context.Skill;
            // A launcher that cannot be used by hand is not waited for. For a LauncherExpress that
            // alone is a failure, as the message says; other kinds pass.
            if (launcher->IsManualUsable())
                unused.insert(launcher);
            else
                EXPECT_NE(skill.LauncherType, eSkillLauncherType::LauncherExpress)
                    << skill.Index << " never begins: it needs the trigger LNTManualSkill";
        }

        // Both test and bookkeeping: each poll removes launchers whose skill has turned up in an
        // event or which have become unusable. Skills are matched by pointer, so the event must
        // carry the very skill of the launcher.
        const auto hasUsedAll = [&] {
            std::erase_if(unused, [this](const SkillLauncher* it) {
                const auto isItsUse = [it](const BattleEvent& event) { return event.Skill == it->Context.Skill; };
                return !it->IsManualUsable() || std::ranges::any_of(Events, isItsUse);
            });
            return unused.empty();
        };
        // The stream is evaluated only if the wait fails, and then unused is not empty, so reading
        // its first element is valid.
        EXPECT_TRUE(RunUntil(hasUsedAll, 40)) << row->Name << " lacks " << (*unused.begin())->Context.Skill->Index;
    }
}

TEST_F(SeasonFoes, WalkingEscapesEveryWarnedAttackAndStandingDoesNot) {
    for (const ActorData* foe : Foes()) {
        int warned = 0;
        for (const int32_t index : foe->Skills) {
            const SkillData& skill = *Service<SkillTable>().Find(index);
            uint64_t seed = 1;  // one with which scattered shots find who stands
            // Up to nine seeds are tried for a hit on a standing hero. An attack without a result
            // leaves the loop at once, because an empty optional is not equal to false, and is
            // then skipped.
            std::optional<bool> isHitStanding = IsHitWalking(*foe, skill, {}, seed);
            while (isHitStanding == false && seed < 9) isHitStanding = IsHitWalking(*foe, skill, {}, ++seed);
            if (!isHitStanding) continue;
            warned++;
            EXPECT_TRUE(*isHitStanding) << index;
            // Counts the directions, out of eight, in which walking avoids the hit. The seed that
            // hit the standing hero is kept, so that luck in the draws does not pass for an
            // escape.
            int escapes = 0;
            for (float angle = 0; angle < 360; angle += 45)
                escapes += !*IsHitWalking(*foe, skill, DirectionOf(angle), seed);
            EXPECT_GE(escapes, 4) << index;
        }
        // Only bosses must have two warned attacks; other foes may have none.
        if (foe->ActorGrade == eActorGrade::Boss) EXPECT_GE(warned, 2) << foe->Name;
    }
}

TEST_F(SeasonFoes, DashesHitWhoStandsInTheirLaneAndNobodyBesideIt) {
    // Distances from the edge, negative towards the inside. In a lane 10 long and 2 wide, the end
    // is tried at 9.8 and 10.1, and the sides at 0.8 and 1.1 from the middle line.
    constexpr float inside = -0.2f, outside = 0.1f;
    int dashes = 0;
    for (const ActorData* foe : Foes())
        for (const int32_t index : foe->Skills) {
            const SkillData& skill = *Service<SkillTable>().Find(index);
            if (skill.LauncherType != eSkillLauncherType::VartaDashLauncher) continue;
            dashes++;
            // 200 degrees lies off the axes, so a lane whose length and width were mixed up in
            // turning would show.
            for (const float angle : {0.f, 90.f, 200.f, 270.f})
                for (const float beyond : {inside, outside}) {
                    SCOPED_TRACE(Format("{0} at {1} degrees, {2} beyond the edge", index, angle, beyond));
                    const auto isHit = [&](auto placeIn) { return IsHitInLane(*foe, skill, angle, placeIn); };
                    // A hit is expected inside the edge and none outside it, so the same three
                    // checks serve both cases.
                    const bool isDue = beyond < 0;
                    EXPECT_EQ(isHit([&](Vec2 lane) { return Vec2{lane.X + beyond, 0}; }), isDue) << "end";
                    EXPECT_EQ(isHit([&](Vec2 lane) { return Vec2{lane.X / 2, lane.Y / 2 + beyond}; }), isDue)
                        << "left";
                    EXPECT_EQ(isHit([&](Vec2 lane) { return Vec2{lane.X / 2, -lane.Y / 2 - beyond}; }), isDue)
                        << "right";
                }
        }
    // Keeps the test from passing on an empty loop. A skill shared by two foes counts twice.
    EXPECT_GE(dashes, 3);
}

TEST_F(SeasonFoes, OrdinaryOnesHurtWhoStandsStill) {
    const auto goesForTheBell = [](int32_t skill) {
        return Service<SkillTable>().Find(skill)->LauncherType ==
               eSkillLauncherType::AILauncherV2DefenseEnemyNormal;
    };
    for (const ActorData* foe : Foes()) {
        // Leaves out elites, bosses and foes with the launcher named above, of whom this test does
        // not expect that they hurt the hero.
        if (foe->ActorGrade != eActorGrade::None || std::ranges::any_of(foe->Skills, goesForTheBell)) continue;
        ClearField();
        const int64_t hp = Leader.Hp;
        Enemy(*foe, {0, 4});
        EXPECT_TRUE(RunUntil([&] { return Leader.Hp < hp; }, 10)) << foe->Name;
    }
}

TEST_F(SeasonFoes, BoolimpSlowsBeforeItTouches) {
    const int64_t hp = Leader.Hp;
    const Decimal speed = Leader.GetAbilityValue(eAbilityType::MovePower);
    Enemy(*Service<ActorTable>().Find(20006), {0, 4});
    // Stops as soon as the hero is slower, so the hit points checked next are those of that
    // moment. Had the touch come first, they would already be lower.
    ASSERT_TRUE(RunUntil([&] { return Leader.GetAbilityValue(eAbilityType::MovePower) < speed; }, 10));
    EXPECT_EQ(Leader.Hp.Value(), hp);
}

TEST_F(SeasonFoes, LessonsShowWhomTheySpawnAndEverySecondBringsSomebodyNew) {
    // Portraits seen in the lessons so far, with lastNews as the index of the latest lesson that
    // added one.
    std::set<std::string> met;
    int32_t lastNews = 0;
    for (int32_t index = 1; const StageData* lesson = Service<StageTable>().Find(index); index++) {
        SCOPED_TRACE(lesson->Name);
        std::set<std::string> spawned;
        std::vector<std::string> bosses;
        std::string lastBoss;
        for (const ActorData* foe : SpawnedIn(*lesson)) {
            spawned.insert(foe->Portrait);
            if (met.insert(foe->Portrait).second) lastNews = index;
            if (foe->ActorGrade != eActorGrade::Boss) continue;
            // A list and not a set, since the figures below must match in order and number.
            bosses.push_back(foe->Portrait);
            lastBoss = foe->Name;
        }
        // Compared as sets: how often a foe comes and in which order the lesson names it do not
        // matter.
        EXPECT_EQ(std::set(lesson->Monsters.begin(), lesson->Monsters.end()), spawned);
        // If several bosses come, the last one gives the name; if none does, both must be empty.
        EXPECT_EQ(lesson->BossName, lastBoss);
        // One lesson without a new foe is allowed, two in a row are not: with news last in lesson
        // 3, lesson 4 gives 1 and passes, lesson 5 gives 2 and fails.
        EXPECT_LT(index - lastNews, 2);

        std::vector<std::string> figures;
        // Keeps what follows the first underscore, so "a_b_c" gives "b_c". Without one, npos + 1
        // wraps to 0 and the whole address stays.
        for (const std::string& address : lesson->BossUIAddresses)
            figures.push_back(address.substr(address.find('_') + 1));
        if (!bosses.empty()) EXPECT_EQ(figures, bosses);
        for (const std::string& figure : figures) EXPECT_TRUE(spawned.contains(figure)) << figure;
    }
}

// Whoever comes falls at once, a boss after its first attacks.
TEST_F(SeasonFoes, LessonsWithABossCanBeWonAndNameIt) {
    std::vector<const StageData*> lessons;
    for (const StageData& stage : Service<StageTable>())
        if (stage.StageType == eStageType::Normal && !stage.BossName.empty()) lessons.push_back(&stage);
    // An empty list would otherwise make the test pass without a fight.
    ASSERT_FALSE(lessons.empty());

    for (const StageData* lesson : lessons) {
        SCOPED_TRACE(lesson->Name);
        Start(*lesson, {10001});
        std::string lastBoss;
        // Called once a second. It refills the hero far beyond its maximum, strikes ordinary
        // enemies for all their hit points, and spares a boss except when the count divides by
        // ten.
        const auto fight = [&](int second) {
            BattleHeroInfo& hero = *Battle().HeroInfo.Value();
            hero.Hp = hero.MaxHp.Value() * 100;
            for (BattleUnitInfo* enemy : Battle().EnemyInfos.Copy()) {
                const bool isBoss = enemy->UnitType == eUnitType::EnemyBoss;
                // Noted before the blow, while the enemy is still there to be read.
                if (isBoss) lastBoss = enemy->Data->Name;
                if (!isBoss || second % 10 == 0) Battle().Attack(&hero, *enemy, {enemy->Hp});
            }
        };
        // Bound to the battle's own Fight scope, so it belongs to this lesson and not to the whole
        // loop.
        Every(1, Clock::Game, fight, Battle().Fight);
        // Up to 600 seconds per lesson; a failure ends the test, as the result below would mean
        // nothing.
        ASSERT_TRUE(RunUntil([this] { return Battle().State == eBattleState::Finished; }, 600));
        EXPECT_TRUE(Battle().Result.IsBattleResult);
        EXPECT_EQ(lastBoss, lesson->BossName);
    }
}

}  // namespace
