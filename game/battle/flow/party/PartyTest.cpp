#include "game/core/TimeController.h"
#include "game/player/PlayerDataManager.h"
#include "game/testing/TestLesson.h"

using PartyTest = LessonTest;

TEST_F(PartyTest, TheStickMovesTheMainHeroUnlessItIsBlockedAndTheCameraFollows) {
    BattleHeroInfo& hero = Hero();
    Screens.Stick = Vec2{0.1f, 0};
    Run(2);
    EXPECT_GT(hero.Position().X, 3);

    const Guard blocked = Battle().Control.BlockMove();
    Run(1);
    const Vec2 stands = hero.Position();
    Run(1);
    EXPECT_LT((hero.Position() - stands).Length(), 0.01f);
    EXPECT_LT((Battle().Seen().Center() - stands).Length(), 0.05f);
}

TEST_F(PartyTest, TheLeadGoesRoundWithACoolTimeThatAQuickChangeSkips) {
    BattleHeroInfo &first = Hero(), &second = HeroAt({1, 0}), &third = HeroAt({2, 0});
    EXPECT_FALSE(Battle().ChangeMainHero(first));
    ASSERT_TRUE(Battle().ChangeMainHero(third));
    EXPECT_TRUE(third.IsMainHero && !first.IsMainHero && !third.FollowHeroInfo);
    EXPECT_TRUE(first.FollowHeroInfo == &third && second.FollowHeroInfo == &first);

    Run(14.9);
    EXPECT_FALSE(Battle().ChangeMainHero(first));
    Run(0.1);
    ASSERT_TRUE(Battle().ChangeMainHero(first));

    Battle().Control.ActiveQTE(2);
    EXPECT_FALSE(Battle().IsValidQTE());
    ASSERT_TRUE(Battle().ChangeMainHero(third));
    EXPECT_TRUE(third.IsSuperArmor && third.ChangeOnOffCoolTime == 0 && !third.IsQTEOpen());
    EXPECT_EQ(Count(eBattleEvent::ChangeMainHero), 2);
    EXPECT_EQ(Count(eBattleEvent::ChangeMainHeroByQTE), 1);

    second.Hp = 0;
    EXPECT_FALSE(Battle().ChangeMainHero(second));
}

TEST_F(PartyTest, AWaitingHeroJoinsOverAStoppedBattleAndSharesItsPause) {
    Play({{{.CameraOrthoSize = 8}}}, 3);
    EXPECT_EQ(Battle().HeroInfos.size(), 1u);
    Leader().WhenTeleport({0, 49.5f});
    Run(1);

    Guard paused = Battle().Party.PauseHeroesSkillLaunchers();
    const Guard frozen = Service<TimeController>().AddScale(0);
    Task<> joins =
        Battle().Party.PlayJoinBattleHeroFxAsync(Battle().GetDeckInfo()->GetCharacterInfo(2), Battle().Fight);
    Run(0.5);
    EXPECT_TRUE(Battle().IsMoveBlocked());
    EXPECT_FLOAT_EQ(Battle().GetCameraOrthoSize(), 5);
    Game.Wait(std::move(joins));
    Run(0.4);
    EXPECT_FALSE(Battle().IsMoveBlocked());
    EXPECT_FLOAT_EQ(Battle().GetCameraOrthoSize(), 8);

    ASSERT_EQ(Battle().HeroInfos.size(), 2u);
    const BattleHeroInfo& newcomer = *Battle().HeroInfos[1]->AsHero();
    EXPECT_EQ(newcomer.UniqueIndex, 4);  // the one that has waited
    EXPECT_NEAR(newcomer.Position().Y, 48, 0.01);
    EXPECT_EQ(newcomer.FollowHeroInfo, &Leader());
    EXPECT_TRUE(newcomer.AreLaunchersPaused());
    paused.Drop();
    EXPECT_FALSE(newcomer.AreLaunchersPaused());
}
