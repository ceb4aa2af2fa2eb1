/*
 * Lets a slime, built from effect, skill and actor rows that are linked by index, walk through a
 * running battle, and judges it by the recorded Damaged events and by its direction.
 */
#include "game/data/EffectTypes.h"
#include "game/data/LauncherTypes.h"
#include "game/testing/TestBattle.h"

namespace {

struct Herd : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Hero = Test.Hero();

    // It walks at the hero and hurts for 1 by touch.
    BattleSubUnitInfo& Slime(Vec2 at) {
        const auto skill = [this](eSkillLauncherType type, std::vector<int32_t> effects) {
            SkillData row = Test.Skill(std::move(effects), false);
            row.LauncherType = type;
            row.LauncherValue1 = 0.5f;
            return Test.Add(row).Index;
        };
        const EffectData& bump = Test.Add(
            EffectData{.EffectType = eSkillEffectType::NormalDamage, .EffectFactor = *Decimal::Parse("0.01")});
        ActorData row = TestBattle::EnemyRow();
        row.MovePower = 14;
        // The touch launcher comes first, so Launchers()[0] is the one that a test destroys to get
        // a slime that walks and pushes but does not hurt.
        row.Skills = {skill(eSkillLauncherType::CrashAttackLauncher, {bump.Index}),
                      skill(eSkillLauncherType::AILauncherV2EnemyNormal, {})};
        return Test.Enemy(row, at);
    }
};

}  // namespace

TEST_F(Herd, AnEnemyWalksUpAndHurtsAtItsPaceButNotItsOwnKind) {
    Slime({3, 0});
    Slime({3.9f, 0}).Launchers()[0]->Object().Destroy();  // only pushes from behind
    ASSERT_TRUE(Test.RunUntil([&] { return Test.Count(eBattleEvent::Damaged) > 0; }));
    // At a pace of 0.5 s the hits after the first fall at 0.5, 1 and 1.5 s, so 1.6 s make four in
    // all.
    Test.Run(1.6);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 4);
    for (const BattleEvent& event : Test.Events)
        if (event.Kind == eBattleEvent::Damaged) EXPECT_EQ(event.Target, &Hero);
}

TEST_F(Herd, AnEnemyTurnsToWhoDrawsItAndKeepsItsWayWithoutATarget) {
    BattleHeroInfo& lure = Test.HeroAt({6, 6});
    BattleSubUnitInfo& slime = Slime({6, 0});
    EXPECT_EQ(slime.Direction, Vec2(-1, 0)) << "from its first moment";
    slime.Aggro = &lure;
    Test.Run(0.22);
    EXPECT_GT(slime.Direction.Y, 0.9f);

    // Without HP the lure no longer counts as a target, and the slime must still gain height
    // rather than stop.
    lure.Hp = 0;
    const Vec2 before = slime.Position();
    Test.Run(1);
    EXPECT_GT(slime.Position().Y, before.Y + 0.3f);
}
