/*
 * Checks laid items from the ring that draws them in, through their flight, to the effect on
 * arrival. The fixture lays season items at chosen places, and the tests run game time on in small
 * steps to catch an item before, during and after its flight. Most places are picked to lie just
 * inside or just outside a radius.
 */
#include "game/battle/core/units/BattleDropItemInfo.h"
#include "game/core/TimeController.h"
#include "game/data/EffectTypes.h"
#include "game/data/ItemTable.h"
#include "game/testing/TestBattle.h"

namespace {

struct DropsTest : testing::Test, TestBattle {
    using TestBattle::Run;
    // Unnumbered names count on from the last: Snack is 8002, Magnet 8003, and after LunchBox come
    // 8007 to 8009.
    enum eItem { Spark = 8001, Snack, Magnet, LunchBox = 8006, Die, CribSheet, GoldStar };

    // DropItem gives nothing for an address without a template, so the addresses are held before a
    // test lays anything.
    DropsTest() {
        for (const ItemData& item : Service<ItemTable>())
            if (item.Address.starts_with("Drop_")) Hold(item.Address);
    }
    BattleHeroInfo& Collector(Vec2 at = {}) {
        ActorData row = HeroRow();
        row.Skills = {90001};  // a ring of 1.5
        return Hero(row, at);
    }
    // Dereferences the result at once, so it suits only items that DropItem will accept.
    BattleDropItemInfo& Lay(eItem item, Vec2 at, float seconds = -1) {
        return *Battle().Drops.DropItem(*Service<ItemTable>().Find(item), at, seconds);
    }
};

TEST_F(DropsTest, TheRingDrawsInWhatLiesInsideItAndGrowsWithTheBonus) {
    Collector();
    const BattleDropItemInfo &near = Lay(Spark, {1, 0}), &far = Lay(Spark, {2.1f, 0});
    // Long enough to be caught and to move, too short to arrive.
    Run(0.2);
    EXPECT_TRUE(near.IsGeted);
    EXPECT_NEAR(near.Position().X, 0.4f, 0.15f);
    EXPECT_EQ(Battle().LevelUps.Exp, 0) << "it acts when it has arrived";
    Run(0.2);
    EXPECT_EQ(Battle().LevelUps.Exp, 80);
    EXPECT_TRUE(near.IsDisposed());
    EXPECT_FALSE(far.IsGeted);

    // Half as much again makes the ring 2.25, which now takes in the item at 2.1. The other bonus
    // turns 80 into 88.8, of which 88 count.
    Battle().IncreaseItemReactorArea = 0.5f;
    Battle().LevelUps.IncreaseBattleExpRate = 0.11f;
    Run(0.4);
    EXPECT_EQ(Battle().LevelUps.Exp, 80 + 88);
    EXPECT_TRUE(Battle().DropItemInfos.empty());
}

TEST_F(DropsTest, OneOfTwoPickersGetsItForTheTeamOrForTheMainHero) {
    BattleHeroInfo &leader = Collector({-1, 0}), &follower = Collector({1, 0});
    leader.Hp = 100;
    follower.Hp = 100;
    // Both rings reach this one. The team effect gives 80 for each of the two heroes; a second
    // pickup would make it 320.
    Lay(Spark, {});
    // Only the follower's ring reaches it, yet the main hero is the one who is healed.
    Lay(Snack, {2, 0});
    Run(0.5);
    EXPECT_EQ(Battle().LevelUps.Exp, 2 * 80);
    EXPECT_EQ(leader.Hp.Value(), 250);
    EXPECT_EQ(follower.Hp.Value(), 100);
}

TEST_F(DropsTest, FlightsAndLivesFollowGameTime) {
    BattleHeroInfo& hero = Hero();
    BattleDropItemInfo &flying = Lay(Spark, {5, 0}, 0.2f), &brief = Lay(Spark, {6, 0}, 5);
    const BattleDropItemInfo& lasting = Lay(Spark, {7, 0});
    Battle().Drops.Attract(hero, 6);
    EXPECT_FALSE(brief.IsGeted) << "exactly at the rim";
    // The first pickup has claimed it, so a second one is refused.
    EXPECT_FALSE(Battle().Drops.PickUp(hero, flying));
    {
        const Guard frozen = Service<TimeController>().AddScale(0);
        Run(10);
        EXPECT_EQ(Battle().DropItemInfos.size(), 3u);
    }
    // Outlasts the 5 seconds of the brief item, and by far the 0.2 of the flying one.
    Run(5.1);
    EXPECT_EQ(Battle().LevelUps.Exp, 80) << "what is under way does not expire";
    EXPECT_TRUE(brief.IsDisposed());
    EXPECT_FALSE(lasting.IsDisposed());

    Battle().Bosses.IsLastBossDie = true;
    EXPECT_FALSE(Battle().Drops.DropItem(*lasting.DropItemData, {}));
}

TEST_F(DropsTest, AFlightEndsWhenItsPickerIsGone) {
    Hero();
    BattleHeroInfo& picker = Hero({3, 0});
    BattleDropItemInfo& item = Lay(Die, {5, 0});
    Battle().Drops.PickUp(picker, item);
    picker.Dispose();
    Run(0.04);
    EXPECT_TRUE(item.IsDisposed());
}

TEST_F(DropsTest, TheSeasonsItemsDoWhatTheySay) {
    Collector();
    // Out of reach of the ring, so only the magnet can fetch it.
    const BattleDropItemInfo& far = Lay(Spark, {30, 30});
    for (const eItem item : {Magnet, Die, CribSheet, GoldStar}) Lay(item, {1, 0});
    Run(1);
    EXPECT_TRUE(far.IsDisposed());
    EXPECT_EQ(Battle().LevelUps.SkillAttachRerollCount.Value(), 1);
    EXPECT_EQ(Battle().LevelUps.SkillAttachExtra, 1);
    EXPECT_EQ(Screens.Bonuses.size(), 1u);

    const BattleDropItemInfo& box = Lay(LunchBox, {1, 0});
    // Stops as soon as the box is gone, while its contents are still listed.
    ASSERT_TRUE(RunUntil([&] { return box.IsDisposed(); }, 1));
    EXPECT_EQ(Battle().DropItemInfos.size(), 1u) << "what was in it";
}

TEST_F(DropsTest, OnlyARunningWaitForTheLeadIsShortened) {
    BattleHeroInfo& hero = Hero();
    const EffectData sooner{.EffectType = eSkillEffectType::CorrectBattleChangeCooltimeRate,
                            .EffectFactor = Decimal(-1) / 5};
    hero.ChangeOnOffCoolTimeMax = 15;
    Apply(hero, hero, sooner);
    EXPECT_EQ(hero.ChangeOnOffCoolTime.Value(), 0);

    const double end = FrameLoop::Current().Now(Clock::Game) + 10;
    // The cut is a fifth of the whole 15, which is 3, not a fifth of the 10 still to wait.
    hero.ChangeOnOffCoolTime = end;
    Apply(hero, hero, sooner);
    EXPECT_NEAR(hero.ChangeOnOffCoolTime.Value(), end - 3, 1e-4);
}

}  // namespace
