/*
 * Drives the triggers through a small battle in which Test.Run moves the time, while events,
 * deaths and requests are sent by hand. Some tests attach whole launchers from JSON and count
 * their firings; others start a trigger directly on the context of an idle launcher and record its
 * callbacks. The seconds in the tests are worked out from the delays in SlowLauncher and Slow, so
 * they have to change together.
 */
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/launcher/shapes/EventLauncher.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"
#include "game/battle/launcher/shapes/WithCooldown.h"
#include "game/data/EffectTypes.h"
#include "game/data/LauncherTypes.h"
#include "game/testing/TestBattle.h"

namespace {

// Each firing takes half a second.
struct SlowLauncher final : TimedLauncher {
    bool Throws = false;
    FIELDS_OF(TimedLauncher, Throws)
    int Firings = 0;

    Task<> FireAsync(SkillContext, Scope& firing) override {
        Firings++;
        co_await Delay(0.5, Clock::Game, firing);
        if (Throws) throw std::runtime_error("misfire");
    }
};

struct RestingLauncher final : WithCooldown<EventLauncher> {
    int Firings = 0;
    void Fire(const SkillContext& it, const BattleEvent&) override {
        Firings++;
        CoolTimeUnit.Restart(it);
    }
};

struct Triggers : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Hero = Test.Hero();

    SlowLauncher& Slow(std::string_view fields = "") {
        static constexpr LauncherKind kinds[] = {OnBody<SlowLauncher>("SlowLauncher")};
        if (!FindComponentKind("SlowLauncher")) AddLauncherKinds(kinds);
        // The extra fields follow CoolTimeUnit inside the same object, so they have to begin with
        // a comma.
        const auto json =
            R"({"SlowLauncher": {"CoolTimeUnit": {"DueTime": 1, "PeriodTime": 2})" + std::string(fields);
        return static_cast<SlowLauncher&>(Test.Attach(Hero, json + "}}"));
    }
    // One that only lends its context to the trigger under test.
    SkillLauncher& Idle() { return Test.Attach(Hero, R"({"AttachSkillLauncher": {}})"); }
};

}  // namespace

TEST_F(Triggers, AnEventCanBeHeldToACooldownThatIsNotShown) {
    static constexpr LauncherKind kinds[] = {OnBody<RestingLauncher>("RestingLauncher")};
    AddLauncherKinds(kinds);
    auto& it = static_cast<RestingLauncher&>(Test.Attach(Hero, R"({"RestingLauncher": {
        "CoolTimeUnit": {"PeriodTime": 2}, "TriggerBattleEventUnit": {"BattleEvent": "UseSpecialSkill",
        "ExtraUnits": [{"is": "TriggerBattleEventExtraUnit_CoolTimeUnitIsValidTime"}]}}})"));
    // Events come at 0, 1.1 and 2.2 seconds. The first fires and starts 2 seconds of rest, the
    // second falls into them, the third comes after.
    for (const int firings : {1, 1, 2}) {
        Test->PublishBattleEvent({.Kind = eBattleEvent::UseSpecialSkill, .Owner = &Hero});
        EXPECT_EQ(it.Firings, firings);
        Test.Run(1.1);
    }
}

TEST_F(Triggers, ATimedLauncherCoolsDownFromTheEndOfEachFiring) {
    SlowLauncher& it = Slow();
    Test.Run(0.98);
    EXPECT_EQ(it.Firings, 0);
    Test.Run(0.02);
    EXPECT_EQ(it.Firings, 1);
    // The firing from 1.0 ends at 1.5 and the period of 2 starts there, so at 2.5 half of it has
    // passed.
    Test.Run(1.5);
    EXPECT_NEAR(*it.Cooldown(), 0.5f, 0.01f);
    // Moves the end far into the past: progress stops at 1 and the launcher fires again at once.
    it.CorrectCooltime(-10000);
    EXPECT_EQ(it.Cooldown(), 1.f);
    Test.Run(0.02);
    EXPECT_EQ(it.Firings, 2);
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 2);

    // With the period of 2, 1 - 0.3 - 0.2 leaves half of it, while 1 - 2 - 0.5 is below 0 and
    // counts as 0.
    for (const auto [all, own, period] : {std::tuple{-0.3f, -0.2f, 1.f}, {-2.f, -0.5f, 0.f}}) {
        static_cast<HeroStatus&>(Hero) = {};
        Hero.CorrectAllSkillPeriodTimeRate = all;
        Hero.AddCorrectSkillPeriodTimeRate(it.Context.Skill->Group, own);
        EXPECT_FLOAT_EQ(it.CoolTimeUnit.GetPeriodTime(it.Context), period);
    }
}

TEST_F(Triggers, APauseTellsNothingAndLeavesARunningFiringItsMark) {
    SlowLauncher& it = Slow();
    Test.Run(1.1);
    // At 1.1 the firing that began at 1.0 is still under way; a pause that ends at once must not
    // clear its launching state.
    Hero.PauseLaunchers().Drop();
    EXPECT_TRUE(it.IsLaunching());

    Guard paused = Hero.PauseLaunchers();
    // The firing ends at 1.5 and its cooldown at 3.5, both within the pause, so the next launch
    // waits only for the pause to end.
    Test.Run(5);
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 1);
    paused.Drop();
    Test.Run(0.02);
    EXPECT_EQ(it.Firings, 2) << "the cooldown has run meanwhile";
}

TEST_F(Triggers, AnErrorEndsOneFiringAndTheOwnersEndAll) {
    SlowLauncher& it = Slow(R"(, "Throws": true)");
    // The first firing throws at 1.5; the second begins at 3.5 and would throw at 4.0. At 3.6
    // there are thus two firings but one error, and the owner's end below comes in the middle of
    // the second.
    Test.Run(3.6);
    EXPECT_EQ(it.Firings, 2);
    EXPECT_EQ(std::exchange(Test.Errors, {}).size(), 1u);
    Hero.Dispose();
    Test.Run(1);
}

TEST_F(Triggers, AnEventFiresOnlyWhenItsFiltersAgree) {
    ActorData other = TestBattle::HeroRow(), big = TestBattle::EnemyRow();
    other.Group = Hero.Data->Group + 1;
    big.ActorGrade = eActorGrade::Boss;
    BattleUnitInfo *me = &Hero, *ally = &Test.Hero(other, {-3, 0}), *slime = &Test.Enemy({9, 0}),
                   *boss = &Test.Enemy(big, {9, 5});
    const SkillData *attack = &Test.Skill(), *support = &Test.Skill({}, false);
    using enum eBattleEvent;
    // The short events give kind, owner, target, skill and damage in that order. Damage flags of 3
    // need both marks, and the failing hit has one. Owner flags of 5 ask that the one attacked is
    // the skill's owner and that this owner leads. The hit from me on me is refused as self-dealt
    // before its values are read.
    const struct {
        std::string Fields;
        BattleEvent Passes, Fails;
    } cases[] = {
        {R"("ExtraValues": [4, 12, 1, 0])", {Kill, me, boss}, {Kill, me, slime}},
        {R"("ExtraValues": [0, 0, 1])", {Kill, me, slime}, {Kill, ally, slime}},
        {R"("ExtraValues": [0, 0, 2])", {Kill, ally, slime}, {Kill, nullptr, slime}},
        {R"("ExtraValues": [0, 0, 0, 3])",
         {Damaged, me, slime, {}, {1, true, true}},
         {Damaged, me, slime, {}, {1, true}}},
        {R"("ExtraValues": [1, 0, 5])", {AttackStart, slime, me}, {AttackStart, slime, ally}},
        {R"("ExtraValues": [1, 0, 1])", {Damaged, slime, me}, {Damaged, me, me}},
        {R"("ExtraValues": [])", {EmberBomb, me, slime}, {EmberBomb, ally, slime}},
        {R"("ExtraValues": [1])",
         {.Kind = ChangeMainHero, .Old = ally, .Current = me},
         {.Kind = ChangeMainHero, .Old = me, .Current = ally}},
        {R"("ExtraValues": [0])",
         {.Kind = ChangeMainHeroByQTE, .Old = me, .Current = ally},
         {.Kind = ChangeMainHeroByQTE, .Old = ally, .Current = me}},
        {Format(R"("ExtraValues": [{0}])", other.Group), {OnFieldSkillFire, ally}, {OnFieldSkillFire, me}},
        {R"("ExtraUnits": [{"is": "TriggerBattleEventExtraUnit_CheckSkillData", "IsAttackSkill": true}])",
         {UseSpecialSkill, me, nullptr, attack},
         {UseSpecialSkill, me, nullptr, support}},
    };
    for (const auto& it : cases) {
        SkillLauncher& launcher =
            Test.Attach(Hero, R"({"AttachSkillLauncher": {"TriggerBattleEventUnit": {"BattleEvent": ")" +
                                  EnumName(it.Passes.Kind) + "\", " + it.Fields + "}}}");
        const auto firesOn = [&](const BattleEvent& event) {
            Test.Events.clear();
            Test->PublishBattleEvent(event);
            return Test.Count(AttackSkillFire);
        };
        EXPECT_EQ(firesOn(it.Passes), 1) << it.Fields;
        EXPECT_EQ(firesOn(it.Fails), 0) << it.Fields;
        // Shows that a pause silences the trigger, and keeps this launcher, which stays on the
        // hero, from firing in later cases of the same kind.
        launcher.SetPaused(true);
        EXPECT_EQ(firesOn(it.Passes), 0) << it.Fields;
    }
}

TEST_F(Triggers, AnUltimateTakesFullManaAndASecondShotNone) {
    SkillLauncher& launcher = Idle();
    const SkillLauncherTriggerSpecial trigger{.IsAllowSecondShot = true};
    // Keeping the guards holds each launch open, so the third request meets a launcher that is
    // still launching.
    std::vector<Guard> shots;
    trigger.Start(launcher.Context, [&] { shots.push_back(launcher.BeginLaunch()); }, launcher.Life());
    // 99 is one short and stays; 100 is paid down to 0 and fires; 40 would be too little, but
    // passes as a free second shot.
    for (const auto [mana, left, fired] : {std::tuple{99, 99, 0u}, {100, 0, 1u}, {40, 40, 2u}}) {
        Hero.Mana = mana;
        Test->WhenUseSpecialSkill.Execute(&Hero);
        EXPECT_EQ(Hero.Mana.Value(), left);
        EXPECT_EQ(shots.size(), fired);
    }
    // The subscription refers to trigger and shots, so the launcher goes before these locals do.
    launcher.Object().Destroy();
}

TEST_F(Triggers, KillsLeadsAndGaugesAreToldOnce) {
    SkillLauncher& launcher = Idle();
    std::string told;
    const SkillLauncherTriggerKillEnemy kills;
    kills.Start(launcher.Context, [&] { told += "kill "; }, launcher.Life());
    FollowOnOffField(launcher.Context, [&](bool isOn) { told += isOn ? "on " : "off "; }, launcher.Life());
    SkillLauncherTriggerGaugeTimeUnit gauge;
    gauge.FullGaugeTime = 5;
    gauge.PlayForward(launcher.Context, [&] { told += "full "; });

    // The hero's kill is told at once, ahead of the "on" that comes a frame later; the death
    // without a killer is not told.
    Test->Die(&Hero, Test.Enemy({5, 0}), {});
    Test->Die(nullptr, Test.Enemy({5, 0}), {});
    // Half of the 5 seconds fills the gauge to 50. The 9 paused seconds add nothing, and of the
    // last 4 it needs 2.5.
    Test.Run(2.5);
    launcher.SetPaused(true);
    Hero.IsMainHero = false;
    Test.Run(9);
    EXPECT_NEAR(gauge.CurrentGauge, 50, 0.5);
    launcher.SetPaused(false);
    Test.Run(4);
    EXPECT_EQ(told, "kill on off full ");
    launcher.Object().Destroy();
}

TEST_F(Triggers, APassiveLastsAsLongAsItsLauncherAndAChangeOfLeadReachesBothHeroes) {
    // A factor of 1 adds the full MaxHp once more, from 1000 to 2000.
    const EffectData& stronger =
        Test.Add(EffectData{.EffectType = eSkillEffectType::CorrectAbilityRateUpkeepEffect,
                            .EffectFactor = int32_t(eAbilityType::MaxHp),
                            .EffectFactor2 = 1,
                            .UpkeepTime = -1});
    SkillData row = Test.Skill({stronger.Index}, false);
    row.LauncherType = eSkillLauncherType::PassiveSkillLauncer;
    const SkillData& passive = Test.Add(row);
    Test.Attach(Hero, passive);
    EXPECT_EQ(Hero.MaxHp.Value(), 2000);
    Test->DetachSkill(Hero, passive);
    EXPECT_EQ(Hero.MaxHp.Value(), 1000);

    // One effect for whoever comes in and two for whoever leaves, so the number of effects shows
    // which launcher reached which hero.
    Test.Attach(Hero, R"({"ChangeHeroLeaderLauncher": {}})", Test.Skill({stronger.Index}));
    Test.Attach(Hero, R"({"ChangeHeroFollowerLauncher": {}})", Test.Skill({stronger.Index, stronger.Index}));
    BattleHeroInfo& next = Test.HeroAt({2, 0});  // who joins later counts too
    ASSERT_TRUE(Test->ChangeMainHero(next));
    EXPECT_EQ(next.UpkeepEffects().size(), 1u);
    EXPECT_EQ(Hero.UpkeepEffects().size(), 2u);
    // The first hero returns with 2 and gains 1. The next one has 1, gains 2 on leaving, and its
    // second entry adds no further copy.
    for (BattleHeroInfo* leader : {&Hero, &next}) {
        leader->ChangeOnOffCoolTime = 0;
        ASSERT_TRUE(Test->ChangeMainHero(*leader));
        EXPECT_EQ(leader->UpkeepEffects().size(), 3u) << "each counts once for who is soon back";
    }
}
