#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "game/data/BattleScores.h"
#include "game/testing/AutoPlay.h"
#include "game/testing/TestSeasonHeroes.h"

// The curve of the season from the fifth lesson on, as auto play meets it.
namespace {

struct Playthrough {
    bool IsWon = false;
    double Seconds = 0, BossSeconds = 0;
    double SecondsUltimateWaits = 0;  // the longest time for which auto play keeps one
    int32_t Picks = 0, Score = 0;
    size_t Crowd = 0;  // the most enemies that are seen at once
    std::set<int32_t> BossSkills, UsedSkills;
};

struct LaterLessons : testing::Test, AutoPlay {
    Playthrough Play(const StageData& lesson, std::shared_ptr<DeckInfo> squad, uint64_t seed) {
        Begin({&lesson, std::move(squad)}, seed);
        Playthrough it;
        const auto hear = [&it](const BattleEvent& event) { it.UsedSkills.insert(event.Skill->Index); };
        Scope playing;
        Battle().When(eBattleEvent::AttackSkillFire).Subscribe(hear, playing);
        double waits = 0;
        const auto watch = [&] {
            const double delta = FrameLoop::Current().Delta(Clock::Game);
            it.Seconds += delta;
            it.Crowd = std::max(it.Crowd, SeenEnemies());
            waits = Battle().IsUsableSpecialSkill(*Battle().HeroInfo.Value()) ? waits + delta : 0;
            it.SecondsUltimateWaits = std::max(it.SecondsUltimateWaits, waits);
            if (!Battle().Bosses.BossInfos.empty()) it.BossSeconds += delta;
            for (const BattleUnitInfo* boss : Battle().Bosses.BossInfos)
                for (const SkillLauncher* launcher : boss->Launchers())
                    if (launcher->IsManualUsable()) it.BossSkills.insert(launcher->Context.Skill->Index);
        };
        it.IsWon = PlayOut(watch);
        it.Picks = Battle().LevelUps.ExpLevel;
        it.Score = Battle().CalcBattleScore();
        return it;
    }

    size_t SeenEnemies() const {
        const Rect seen = Battle().Seen();
        return size_t(std::ranges::count_if(Battle().EnemyInfos, [&seen](const BattleUnitInfo* enemy) {
            return seen.Contains(enemy->Position());
        }));
    }

    // As attack skills they tell the battle of each use, also of one that takes no time.
    void LetBossesTellTheirSkills() {
        for (const ActorData& actor : Service<ActorTable>()) {
            if (actor.ActorGrade != eActorGrade::Boss) continue;
            for (const int32_t index : actor.Skills) {
                SkillData told = *Service<SkillTable>().Find(index);
                told.IsAttackSkill = true;
                Add(told);
            }
        }
    }
};

// Whatever was played before it. Beleth's squad shoots, summons and is hit.
TEST_F(LaterLessons, TakeTheSameCourseOnceMoreWithTheSameSeed) {
    const StageData& lesson = *Service<StageTable>().Find(7);
    const auto squad = SquadOfPower(lesson.RecommendBattlePoint, SquadLedBy(14501));
    std::vector<std::string> courses[2];
    for (auto& course : courses) {
        Begin({&lesson, squad}, 5);
        PlayOut([this, &course] {
            std::string& line = course.emplace_back();
            for (const BattleUnitInfo* unit : ListView(Battle().HeroInfos, Battle().EnemyInfos))
                line += Format(" {0}:{1}", unit->UniqueIndex, unit->Hp.Value());
        });
    }
    EXPECT_TRUE(std::ranges::equal(courses[0], courses[1]))
        << "up to second "
        << 0.06 * double(std::ranges::mismatch(courses[0], courses[1]).in1 - courses[0].begin());
}

struct LongLaterLessons : LaterLessons {};

TEST_F(LongLaterLessons, ASquadThatNeverGrewLosesTheTenth) {
    const StageData& lesson = *Service<StageTable>().Find(10);
    int wins = 0;
    for (uint64_t seed = 1; seed <= 3; seed++) wins += Play(lesson, SquadOfPower(1), seed).IsWon;
    EXPECT_LE(wins, 1);
}

TEST_F(LongLaterLessons, WhoStandsStillLosesTheFifth) {
    const StageData& lesson = *Service<StageTable>().Find(5);
    int wins = 0;
    for (uint64_t seed = 1; seed <= 20; seed++) {
        Begin({&lesson, SquadFor(lesson)}, seed);
        Battle().Control.SetAutoMode(false);
        wins += PlayOut();
    }
    EXPECT_LE(wins, 4) << "with much luck";
}

struct LaterLesson : LaterLessons, testing::WithParamInterface<int32_t> {};

// Auto play alone isn't meant to win each time, so the squad has five tries. The bounds leave room for luck.
TEST_P(LaterLesson, IsWonWithTheRecommendedPowerInAFewMinutes) {
    LetBossesTellTheirSkills();
    const StageData& lesson = *Service<StageTable>().Find(GetParam());
    Playthrough it;
    for (uint64_t seed = 1; seed <= 5 && !it.IsWon; seed++) it = Play(lesson, SquadFor(lesson), seed);
    ASSERT_TRUE(it.IsWon);
    EXPECT_NEAR(it.Seconds, 200, 90);
    EXPECT_GE(it.Picks, 8);
    const float luck = lesson.StageType == eStageType::Destroy ? 1.2f : 1;  // its crowd never ends
    EXPECT_LT(float(it.Score), luck * float(lesson.StageFixRewards.back().Score)) << "is for who makes it harder";
    EXPECT_LT(it.Score, *BestRivalScoreOf(lesson)) << "leaves somebody to pass";
    if (lesson.StageType != eStageType::Normal) return;
    EXPECT_GE(it.Crowd, 25u);
    EXPECT_LT(it.SecondsUltimateWaits, 100);
    if (lesson.BossName.empty()) return;
    // A boss whom a summon fells scores nothing.
    const auto clearing = std::ranges::find_if(lesson.StageFixRewards, &StageFixRewardInfo::IsClear);
    EXPECT_GE(it.Score - 1.1 * ScoreOfKill(eActorGrade::Boss), clearing->Score);
    EXPECT_NEAR(it.BossSeconds, 55, 40);
    for (const int32_t skill : it.BossSkills) EXPECT_TRUE(it.UsedSkills.contains(skill)) << skill;
}

// With a bell, with a boss, with a heart of ice, with all bosses.
constexpr int32_t OneOfEachKind[] = {7, 10, 13, 17};
std::vector<int32_t> AllOthers() {
    std::vector<int32_t> lessons = LessonsOfTheSeason();
    std::erase_if(lessons, [](int32_t it) { return it < 5 || std::ranges::count(OneOfEachKind, it) > 0; });
    return lessons;
}
INSTANTIATE_TEST_SUITE_P(Season, LaterLesson, testing::ValuesIn(OneOfEachKind), testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(Long, LaterLesson, testing::ValuesIn(AllOthers()), testing::PrintToStringParamName());

}  // namespace
