/*
 * Plays whole lessons under a seeded random source that throws stick moves, kills, hero swaps,
 * QTEs, experience and pauses at the battle. One test asks that the result agrees with whether the
 * leader lives, the other that the same seed gives the same events after other lessons were cut
 * short.
 */
#include "engine/base/math/Directions.h"
#include "engine/base/math/Random.h"
#include "engine/world/SceneView.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestLesson.h"

namespace {

constexpr int32_t LessonWithBoss = 5;
constexpr uint64_t Lessons = 6;
constexpr double FrameSeconds = 0.05;

// A lesson of the season in which anything happens at any moment, also several things in one frame.
struct AnyOrder : LessonTest {
    AnyOrder() { SceneView::Current().FeedsDriver = false; }

    Random Whim;

    BattleHeroInfo& AnyHero() { return *Whim.GetRandom(Battle().HeroInfos.Copy())->AsHero(); }

    void UseSpecialSkill() {
        // Mana is topped up first, so that a lack of it can't be what stops the skill.
        Leader().CorrectMana(Leader().MaxMana());
        Battle().UseSpecialSkill(Leader());
    }

    void GainExperience() {
        const EffectData row{.EffectType = eSkillEffectType::GetBattleExp, .EffectFactor = 30};
        Battle().ApplySkillEffect({&Battle(), &Leader()}, Leader(), row);
    }

    void PlayOneFrame() {
        // Each entry is rolled on its own, in this order, so a frame may bring several or none. At
        // 0.05 seconds a frame, a chance of 0.02 comes about once in 50 frames, or 2.5 seconds.
        const std::pair<float, std::function<void()>> happenings[] = {
            {0.05f, [this] { Screens.Stick = DirectionOf(Whim.Range(0.f, 360.f)); }},
            {0.02f, [this] { KillAll(); }},
            {0.02f, [this] { Battle().ChangeMainHero(AnyHero()); }},
            {0.01f, [this] { Battle().Control.ActiveQTE(Whim.Range(0, 3)); }},
            {0.01f, [this] { UseSpecialSkill(); }},
            {0.02f, [this] { GainExperience(); }},
            {0.01f, [this] { Battle().PauseBattle(); }},
            {0.001f, [this] { Kill(AnyHero()); }},
        };
        for (const auto& [chance, happen] : happenings)
            if (Whim.Chance(chance)) happen();
        Screens.StaysPaused = Whim.Chance(0.8f);
        Screens.TakesRebirth = Whim.Chance(0.8f);
        Run(FrameSeconds, FrameSeconds);
    }

    // Until it is decided, or for so many seconds. Gives its events.
    std::vector<std::string> PlayLesson(uint64_t seed, double seconds) {
        // Both random sources start from the seed and the stick is let go, or the lesson before
        // would colour this one.
        Whim.Seed(seed);
        Screens.Stick = Vec2{};
        Service<Battles>().Seed = seed;
        Start(*Service<StageTable>().Find(LessonWithBoss), {10001, 10501, 12501});
        // At most 6000 frames for 300 seconds. Defeat, Victory and Rebirth still count as
        // undecided here.
        for (; seconds > 0 && Battle().State < eBattleState::Finished; seconds -= FrameSeconds) PlayOneFrame();

        std::vector<std::string> course;
        for (const BattleEvent& it : Events)
            course.push_back(Format("{0} {1} {2}", EnumName(it.Kind), it.Target ? it.Target->UniqueIndex : 0,
                                    it.Damage.Damage));
        return course;
    }
};

}  // namespace

TEST_F(AnyOrder, ALessonComesToItsResult) {
    for (uint64_t seed = 1; seed <= Lessons; seed++) {
        PlayLesson(seed, 300);
        ASSERT_TRUE(AwaitResult()) << "seed " << seed;
        EXPECT_EQ(Screens.Result->IsBattleResult, Leader().IsAlive()) << "seed " << seed;
    }
}

// The next start sees to it that nothing is left of the one that was cut short.
TEST_F(AnyOrder, ALessonIsTheSameAgainAfterOthersWereCutShort) {
    const auto first = PlayLesson(1, 300);
    // These are cut after 4, 41, 8, 45 and 12 seconds, unless they are decided sooner.
    for (uint64_t seed = 2; seed <= Lessons; seed++) PlayLesson(seed, double(seed * 37 % 70));
    const auto again = PlayLesson(1, 300);
    // Both ends must be reached: a course that merely begins like the other differs too.
    const auto [one, other] = std::ranges::mismatch(first, again);
    EXPECT_TRUE(one == first.end() && other == again.end()) << "they part at event " << one - first.begin();
}
