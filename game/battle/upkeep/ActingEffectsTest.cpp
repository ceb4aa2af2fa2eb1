/*
 * Plays short battles to check upkeep effects that act by themselves, such as shields, parries,
 * ticks, zones, pulls and revivals. The tests share one fixture with a leading hero, a follower
 * and an enemy; they apply hand-made rows, let time pass with Field.Run and then read HP, mana,
 * positions or logged events. Run calls add up within a test, and many expectations sit just
 * before and just after the moment in question. Units start with 1000 HP, which the shares in the
 * rows refer to.
 */
#include "game/battle/core/bases/FXPlayer.h"
#include "game/battle/upkeep/states/BlockDamageMainHeroOneShotUpkeepEffect.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct ActingEffects : testing::Test {
    using enum eSkillEffectType;

    // Ticks fall at 0.5, 1.5, 2.5 seconds and so on, away from the whole seconds at which most
    // rows end, so rounding of frames can't change their number.
    static EffectData Ticking(eSkillEffectType type, Decimal factor, float upkeepTime) {
        EffectData row = Effect(type, factor, 0, 0, upkeepTime);
        row.DueTime = 0.5f;
        row.PeriodTime = 1;
        return row;
    }
    EffectData Zone(eSkillEffectType type, Decimal factor, float upkeepTime) {
        EffectData row = Ticking(type, factor, upkeepTime);
        // The assignment also hands the name to Hold, so the row's address and the held prefab
        // agree. IsZone later finds the spawned object by the same name.
        Field.Hold(row.Address = "TestZone", R"({"name": "TestZone", "CircleCollider": {"Radius": 3}})");
        return row;
    }
    int Zones() const { return int(std::ranges::count_if(Field->Root().GetAllBelow<Collider>(), IsZone)); }
    static bool IsZone(const Collider* it) { return it->Object().Name() == "TestZone"; }

    // What the hero loses by it.
    int64_t Strike(int64_t damage, bool isIgnoreShield = false) {
        const int64_t before = Hero.Hp;
        Field->Attack(&Enemy, Hero, {.Damage = damage, .IsIgnoreShield = isIgnoreShield});
        return before - Hero.Hp;
    }
    // Deals exactly the HP that is left, so shields or a delayed death on the unit still have
    // their say.
    void Kill(BattleUnitInfo& unit) { Field->Attack(&Hero, unit, {unit.Hp}); }
    void ChangeHero() {
        // The ring has to stand before the lead can pass to the follower.
        Field->Party.BuildFollowRing();
        ASSERT_TRUE(Field->ChangeMainHero(Mate));
    }

    // Declared first, because the references below are initialized from it.
    TestBattle Field;
    BattleHeroInfo& Hero = Field.Hero();
    BattleHeroInfo& Mate = Field.HeroAt({-1.2f, 0});
    BattleSubUnitInfo& Enemy = Field.Enemy({2, 0});
};

}  // namespace

TEST_F(ActingEffects, ShieldsAreUsedUpInOrderAndHaveNoTime) {
    const Ref first = Field.Apply(Hero, Hero, Effect(ShieldUpkeepEffect, 100, 0, 0, 1));
    const Ref second = Field.Apply(Hero, Hero, Effect(ShieldHPRateUpkeepEffect, 0.05, 0, 0, 0));
    Field.Run(2);
    // A hit that ignores shields costs HP and leaves both shields as they were, two seconds on,
    // although their rows give 1 and 0 seconds.
    EXPECT_EQ(Strike(7, true), 7);
    // The shields hold 100 and 0.05 x 1000 = 50. A hit of 120 empties the first and takes 20 from
    // the second, which leaves 30; the next hit of 40 gets 10 through.
    EXPECT_EQ(Strike(120), 0);
    EXPECT_FALSE(first);
    EXPECT_EQ(second->Shield(), 30);
    EXPECT_EQ(Strike(40), 10);
    EXPECT_FALSE(second);
    // 0.9 is cut to a shield of 0, and such an effect is refused.
    EXPECT_FALSE(Field.Apply(Hero, Hero, Effect(ShieldUpkeepEffect, 0.9)));
}

TEST_F(ActingEffects, SomeEndWithTheLead) {
    const EffectData shield = Effect(ShieldCasterHPRateOnlyOneResetUpkeepEffect, 0.1, 0, 0, 9);
    // Refused on the follower; the same row from the follower to the leader is taken.
    EXPECT_FALSE(Field.Apply(Hero, Mate, shield));
    Field.Apply(Mate, Hero, shield);
    Field.Apply(Enemy, Hero, Effect(ConfusionUpkeepEffect, 0, 0, 0, 9));
    Field.Run(1);
    EXPECT_EQ(Hero.UpkeepEffects().size(), 2u);
    ChangeHero();
    EXPECT_TRUE(Hero.UpkeepEffects().empty());
}

TEST_F(ActingEffects, ABlockCatchesOneHeavyHitOnAnyHero) {
    const Ref block = Field.Apply(Mate, Mate, Effect(BlockDamageMainHeroOneShotUpkeepEffect, 0.3));
    bool hasBlocked = false;
    // The flag is read as the effect ends, while the object still exists. The word class is needed
    // because the fixture's using enum brings in an enumerator of the same name, which hides the
    // type.
    block->Life().WhenEnds([&, &it = static_cast<class BlockDamageMainHeroOneShotUpkeepEffect&>(*block)] {
        hasBlocked = it.IsApplyEffect;
    });
    // The threshold is 0.3 x 1000 = 300: a hit of 299 passes and leaves the block waiting, 300 is
    // swallowed and uses it up. The block lies on the follower, yet the leader is hit.
    EXPECT_EQ(Strike(299), 299);
    EXPECT_EQ(Strike(300), 0);
    EXPECT_TRUE(hasBlocked);
    EXPECT_EQ(Strike(300), 300);
}

TEST_F(ActingEffects, AParryCostsItsOwnHeroManaUnlessItIsHyper) {
    Field.Apply(Mate, Mate, Effect(BelethParryingUpkeepEffect, 20.9));
    // The cost of 20.9 is cut to 20. The first parry takes 39 to 19, which is too little for a
    // second one, so the next hit lands in full.
    Mate.Mana = 39;
    EXPECT_EQ(Strike(50), 0);
    EXPECT_EQ(Mate.Mana, 19);
    EXPECT_EQ(Strike(50), 50);

    Field.Apply(Mate, Mate, Effect(BelethHyperParryingUpkeepEffect));
    EXPECT_EQ(Strike(60), 0);
    EXPECT_EQ(Mate.Mana, 19);
    const BattleEvent& parry = Field.Events.back();
    // The event's owner is the attacker, not the hero who parried.
    EXPECT_TRUE(parry.Kind == eBattleEvent::BelethParrying && parry.IsHyper && parry.Owner == &Enemy);
    EXPECT_EQ(parry.OriginDamage, 60);
}

TEST_F(ActingEffects, TheManaFloorRisesWithTheMaximum) {
    Field.Apply(Hero, Hero, Effect(MinManaByMaxUpkeepEffect, 0.15));
    const Ref more =
        Field.Apply(Hero, Hero, Effect(CorrectAbilityRateUpkeepEffect, int32_t(eAbilityType::MaxMana), 1));
    // The maximum doubles from 100 to 200, so the floor of 0.15 goes from 15 to 30 and back once
    // the other effect is disposed.
    EXPECT_EQ(Hero.MinMana, 30);
    more->Dispose();
    EXPECT_EQ(Hero.MinMana, 15);
}

TEST_F(ActingEffects, ADelayedDeathComesWithTheEffectsEndOrSoonAfter) {
    // A row of 1 second delays death by that second; one with a time of -1 delays it by 3 seconds.
    for (const auto& [upkeepTime, seconds] : {std::pair{1.f, 1.0}, {-1.f, 3.0}}) {
        BattleUnitInfo& enemy = Field.Enemy({5, 0});
        Field.Apply(enemy, enemy, Effect(DelayDieUpkeepEffect, 0, 0, 0, upkeepTime));
        Field.Events.clear();
        Kill(enemy);
        Field.Run(seconds - 0.1);
        EXPECT_EQ(Field.Count(eBattleEvent::DelayDie), 1);
        // In between, the unit is hidden but not yet disposed, and the kill is logged once, at the
        // end.
        EXPECT_FALSE(enemy.IsDisposed() || enemy.View->Object().ActiveSelf());
        Field.Run(0.2);
        EXPECT_TRUE(enemy.IsDisposed());
        EXPECT_EQ(Field.Count(eBattleEvent::Kill), 1);
    }
}

TEST_F(ActingEffects, EachRevivalIsTriedOnce) {
    Field.Apply(Hero, Hero, Effect(RelifeUpkeepEffect, 1, 0.2));
    Field.Apply(Hero, Hero, Effect(RelifeUpkeepEffect, 1, 0.5));
    // The revival to 0.5 answers the first death although it was applied second, then the one to
    // 0.2, and the third death is final.
    for (const int hp : {500, 200, 0}) {
        Strike(Hero.Hp);
        EXPECT_EQ(Hero.Hp, hp);
    }
}

TEST_F(ActingEffects, TicksComeAtTheirTimes) {
    Hero.Hp = 100;
    Field.Apply(Hero, Hero, Effect(HPRecoveryBonusRateUpkeepEffect, 0.5));
    const Ref heal = Field.Apply(Mate, Hero, Ticking(HPRecoveryRateUpkeepEffect, 0.1, 3.2f));
    const Ref poison = Field.Apply(Hero, Enemy, Ticking(NormalDamageUpkeepEffect, 0.1, 3.2f));
    // Rows with a time of -1 add no ticks here: the sums below come out of the 3.2 second rows
    // alone.
    Field.Apply(Hero, Hero, Ticking(HPRecoveryRateUpkeepEffect, 0.1, -1));
    Field.Apply(Hero, Enemy, Ticking(NormalDamageUpkeepEffect, 0.1, -1));
    Field.Run(0.4);
    EXPECT_EQ(Hero.Hp, 100);
    Field.Run(3.2);
    // At 3.6 seconds the heal is over after three ticks, while the poison has outlived its 3.2
    // seconds and made a fourth at 3.5.
    EXPECT_TRUE(!heal && poison);
    Field.Run(2);
    EXPECT_FALSE(poison);
    // Each heal is 0.1 x 1000, raised by half to 150, so 100 + 3 x 150 = 550.
    EXPECT_EQ(Hero.Hp, 550);
    EXPECT_EQ(Field.Count(eBattleEvent::Damaged), 4);

    Field.Apply(Hero, Enemy, Ticking(NormalDamageUpkeepEffect, 100, 3));
    Field.Run(2);
    EXPECT_TRUE(Enemy.IsDisposed());
}

TEST_F(ActingEffects, BitterPralineHitsOnceForEachOfItsSeconds) {
    const EffectData& row = *Service<EffectTable>().Find(600111);
    Field.Apply(Hero, Enemy, row);
    Field.Run(5);
    EXPECT_EQ(Field.Count(eBattleEvent::Damaged), row.UpkeepTime);
}

TEST_F(ActingEffects, AFloorHitsEnemiesInsideUntilItsTimeOrItsUnitEnds) {
    const BattleUnitInfo& outside = Field.Enemy({9, 0});
    Field.Apply(Hero, BattleTarget::At({1, 0}), Zone(DarkBoltFloorUpkeepEffect, 0.1, 3));
    Field.Run(2.9);
    EXPECT_EQ(Field.Count(eBattleEvent::Damaged), 3);
    // The hero and the far enemy keep their HP: the zone hurts neither its caster's side nor units
    // outside its radius of 3.
    EXPECT_TRUE(Hero.Hp == 1000 && outside.Hp == 1000 && Zones() == 1);
    Field.Run(0.2);
    EXPECT_EQ(Zones(), 0);

    // This zone is tied to the enemy, whom its first tick at 0.5 seconds kills, so it goes long
    // before its 3 seconds are up.
    Field.Apply(Hero, Enemy, Zone(DarkBoltFloorUpkeepEffect, 100, 3));
    Field.Run(0.6);
    EXPECT_TRUE(Enemy.IsDisposed());
    EXPECT_EQ(Zones(), 0);
}

TEST_F(ActingEffects, AGatheringPullsWhileItsCasterStands) {
    const BattleUnitInfo& outside = Field.Enemy({9, 0});
    Field.Apply(Mate, BattleTarget::At({4, 0}), Zone(GatherUpkeepEffect, 30, -1));
    Field.Run(2);
    EXPECT_NEAR(Enemy.Position().X, 4, 0.3);
    EXPECT_EQ(outside.Position().X, 9);
    // The row has no end of its own, so the caster's death is what removes the zone.
    Mate.Hp = 0;
    Field.Run(0.1);
    EXPECT_EQ(Zones(), 0);
}

TEST_F(ActingEffects, AKnockbackDrivesFromTheCasterOrFromAPoint) {
    Field.Apply(Hero, Enemy, Effect(KnockbackUpkeepEffect, -10, 0, 0, 0.5f));
    Field.Run(2);
    const Vec2 rest = Enemy.Position();
    EXPECT_NEAR(rest.X, 3, 0.1);  // 2 x 10 x 0.5 s, against a drag of 10
    // Driven from a point one unit below, it moves up by 10 x 0.5 s over the drag of 10, which is
    // 0.5: half the way of the shove from the caster.
    Field.Apply(Hero, BattleTarget::At(rest - Vec2{0, 1}, &Enemy), Effect(KnockbackUpkeepEffect, 10, 0, 0, 0.5f));
    Field.Run(2);
    EXPECT_NEAR(Enemy.Position().Y, 0.5, 0.1);
    EXPECT_TRUE(Enemy.UpkeepEffects().empty());
}

TEST_F(ActingEffects, AHitEndsOnlyTheOldestSleep) {
    const Ref older = Field.Apply(Hero, Enemy, Effect(SleepUpkeepEffect, 0, 1));
    const Ref younger = Field.Apply(Hero, Enemy, Effect(SleepUpkeepEffect, 0, 1));
    Field->Attack(&Hero, Enemy, {1});
    EXPECT_FALSE(older);
    EXPECT_EQ(Enemy.IsSleeping.Value(), younger.Get());
}

TEST_F(ActingEffects, TheLastTauntCountsUntilItsCasterIsGone) {
    Field.Apply(Hero, Enemy, Effect(AggroOnlyOneUpkeepEffect, 0, 0, 0, 1));
    BattleUnitInfo& decoy = Field.Enemy({9, 0});
    Field.Apply(decoy, Enemy, Effect(AggroOnlyOneUpkeepEffect, 0, 0, 0, 5));
    Field.Run(2);
    // The hero's taunt of 1 second is over and the decoy's of 5 still holds; killing the decoy
    // then ends it early.
    EXPECT_EQ(Enemy.GetBattleTarget(), &decoy);
    Kill(decoy);
    Field.Run(0.1);
    EXPECT_TRUE(Enemy.UpkeepEffects().empty());
}

TEST_F(ActingEffects, KillsProlongAnAngelizationUpToTheirCap) {
    Field.Apply(Hero, Hero, Effect(AngelizationUpkeepEffect, 0, 0, 0, 2));
    Field.Apply(Hero, Hero, Effect(AngelizationEnchantUpkeepEffect, 2, 3));
    for (int kill = 0; kill < 3; kill++) Kill(Field.Enemy({5, 0}));
    // Three kills carry the transformation from its row's 2 seconds to about 6, which the two
    // checks bracket.
    Field.Run(5.9);
    EXPECT_TRUE(Hero.IsTransformation);
    Field.Run(0.2);
    EXPECT_FALSE(Hero.IsTransformation);
}

TEST_F(ActingEffects, AFollowerSharesWhatTheLeaderGains) {
    Field.Apply(Mate, Mate, Effect(OnFieldGetManaToOffFieldUpkeepEffect, 0.5));
    // Half of each gain is passed on and fractions are kept: 7 gives 3.5, the fall to 0 takes
    // nothing back, 10 makes 8.5 and 1 more makes 9.
    for (const auto& [leaders, own] : {std::pair{7, 3}, {0, 3}, {10, 8}, {11, 9}}) {
        Hero.Mana = leaders;
        Field.Run(0.1);
        EXPECT_EQ(Mate.Mana, own);
    }
    ChangeHero();
    Hero.Mana = 50;
    Mate.Mana = 20;
    Field.Run(0.1);
    EXPECT_EQ(Mate.Mana, 20);
}

TEST_F(ActingEffects, AHundredVisualsOfOneAddressShowAtOnce) {
    EffectData row = Effect(EmberUpkeepEffect);
    row.FXAddress = "FX_SuperArmor";
    const size_t before = Field->Root().GetAllBelow<FXPlayer>().size();
    // 103 effects are applied, but just 100 visuals of this address exist at once; removing the
    // effects clears them all.
    for (int count = 0; count < 103; count++) Field.Apply(Hero, Enemy, row);
    EXPECT_EQ(Field->Root().GetAllBelow<FXPlayer>().size(), before + 100);
    Enemy.RemoveUpkeepEffects([](const UpkeepEffect&) { return true; });
    EXPECT_EQ(Field->Root().GetAllBelow<FXPlayer>().size(), before);
}
