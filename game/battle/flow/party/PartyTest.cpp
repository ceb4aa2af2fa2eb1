/*
 * Plays short scenes in a real battle to check who leads the player's side, who follows and who
 * joins, and then what support courses and the student card add to it. A test sets its heroes or
 * waves, scripts the player's answers through Screens, lets time pass with Run and reads the
 * battle's state. Joining is a task on real time, so Game.Wait has to finish it before the
 * newcomer's final place can be read.
 */
#include "game/battle/view/labels/WUIOnFieldMentView.h"
#include "game/core/TimeController.h"
#include "game/data/AcademyTables.h"
#include "game/data/ShopTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerShop.h"
#include "game/testing/TestLesson.h"

using PartyTest = LessonTest;

TEST_F(PartyTest, TheStickMovesTheMainHeroUnlessItIsBlockedAndTheCameraFollows) {
    BattleHeroInfo& hero = Hero();
    Screens.Stick = Vec2{0.1f, 0};
    Run(2);
    EXPECT_GT(hero.Position().X, 3);

    const Guard blocked = Battle().Control.BlockMove();
    // This first second lets the hero come to rest and the camera catch up. The second one then
    // measures drift alone, with the stick still tilted and the guard still held.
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
    // The ring follows the slots and wraps around: with slot 2 in the lead, slot 0 follows it and
    // slot 1 follows slot 0.
    EXPECT_TRUE(first.FollowHeroInfo == &third && second.FollowHeroInfo == &first);

    // The first hero gave up the lead at the change above. After 14.9 seconds it is still refused,
    // and the next 0.1 completes the 15 seconds it has to wait.
    Run(14.9);
    EXPECT_FALSE(Battle().ChangeMainHero(first));
    Run(0.1);
    ASSERT_TRUE(Battle().ChangeMainHero(first));

    Battle().Control.ActiveQTE(2);
    EXPECT_FALSE(Battle().IsValidQTE());
    // The third hero has only just stepped down, so its cool time would refuse an ordinary change.
    // The quick change goes through, leaves no cool time and counts under its own event: two
    // ordinary changes and one quick one.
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

    Battle().ShowMentUI(Leader(), "On we go!", 2, Clock::Game);
    // The pause is taken before the newcomer exists, and it must still reach that hero's launchers
    // once it has joined. Dropping this same guard at the end has to release them.
    Guard paused = Battle().Party.PauseHeroesSkillLaunchers();
    const Guard frozen = Service<TimeController>().AddScale(0);
    Task<> joins =
        Battle().Party.PlayJoinBattleHeroFxAsync(Battle().GetDeckInfo()->GetCharacterInfo(2), Battle().Fight);
    // Half a second in, the arrival is under way although game time stands still: moving is
    // blocked and the camera has closed in from the wave's 8 to 5.
    Run(0.5);
    EXPECT_TRUE(Battle().IsMoveBlocked());
    EXPECT_FLOAT_EQ(Battle().GetCameraOrthoSize(), 5);
    EXPECT_EQ(Battle().Root().GetAllBelow<WUIOnFieldMentView>().size(), 1u) << "only the newcomer has the word";
    Game.Wait(std::move(joins));
    // The task may end before the camera is back, so this leaves it time to return to 8.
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

TEST_F(PartyTest, WhoJoinsInACornerArrivesOnTheField) {
    Play({{}}, 3);
    Leader().WhenTeleport({50.1f, -50.1f});  // as a wall lets her
    Game.Wait(
        Battle().Party.PlayJoinBattleHeroFxAsync(Battle().GetDeckInfo()->GetCharacterInfo(1), Battle().Fight));
    // The leader stands 0.1 outside the map on both axes. A place taken at a fixed offset from her
    // could lie outside too, and one merely pulled back to the edge could end up on top of her.
    const Vec2 place = Battle().HeroInfos[1]->Position();
    EXPECT_TRUE(Battle().IsMapInsidePos(place)) << place.X << " " << place.Y;
    EXPECT_GT((place - Leader().Position()).Length(), 1);
}

TEST_F(PartyTest, WhoeverJoinsStandsInNobody) {
    // The middle, an edge and a corner leave less and less room around the leader, so the two
    // newcomers must find different free places in each.
    for (const Vec2 stands : {Vec2{}, Vec2{0, 49.5f}, Vec2{50, -50}}) {
        Play({{}}, 3);
        Leader().WhenTeleport(stands);
        const auto join = [&](int32_t slot) {
            const auto character = Battle().GetDeckInfo()->GetCharacterInfo(slot);
            Game.Wait(Battle().Party.PlayJoinBattleHeroFxAsync(character, Battle().Fight));
        };
        join(1);
        join(2);
        const auto place = [&](size_t hero) { return Battle().HeroInfos[hero]->Position(); };
        for (const auto& [one, other] : {std::pair(0, 1), {0, 2}, {1, 2}})
            EXPECT_GT((place(one) - place(other)).Length(), 0.8f) << one << " and " << other << " at " << stands.Y;
        EXPECT_TRUE(Battle().IsMapInsidePos(place(1)));
    }
}

// Screens grow one effect by the course's factor, while a battle takes the skill row of the level.
TEST_F(PartyTest, TheSeasonsSupportCoursesGiveAtEveryLevelWhatTheirDescriptionSays) {
    const BattleServices& game = Battle().Game;
    for (const CurriculumData& course : Service<CurriculumTable>()) {
        if (course.CurriculumType != eCurriculumType::Support) continue;
        const EffectData& described = *game.Effects.Find(game.Skills.Find(course.Index)->Effects.at(0));
        for (int32_t level = 1; level <= course.MaxLevel; level++) {
            // The player's record is replaced with this one course at this one level, so nothing
            // from another course can add to the sum below.
            game.Player.Data.CurriculumDataInfos = {
                {course.Index, std::make_shared<CurriculumInfo>(course.Index, level, &course)}};
            // The assignment yields the party's own field, so bonus sees what
            // ApplySupportCurriculumSkill writes afterwards. Resetting it, and the reactor area,
            // keeps the previous level out of the sum.
            SupportBonus& bonus = Battle().Party.Support = {};
            Battle().IncreaseItemReactorArea = 0;
            Battle().Party.ApplySupportCurriculumSkill();
            // A course may feed any of these four values. With all of them zero beforehand, their
            // sum is what this course gave, wherever it went.
            const float given = bonus.IncreaseBattleExpRate + float(bonus.SkillAttachRerollCount) +
                                bonus.IncreaseCombineTeacherStackRate + Battle().IncreaseItemReactorArea;
            EXPECT_NEAR(given, EffectData::ToBuildEffectData(described, course, level).EffectFactor.ToFloat(),
                        1e-4)
                << course.Index << " at level " << level;
        }
    }
}

TEST_F(PartyTest, TheStudentCardStrengthensAHeroAndRaisesItOnceMore) {
    auto& card = Game.Player().Data.IAPShopPurchaseInfos[PlayerShop::GetStudentIDPackageData()->ShopIndex];
    card.Count = 1;
    card.ExpireTime = INT64_MAX;
    Play({Crowd(1)});
    EXPECT_GT(Leader().GetHitFactors().FixedAttack, 0);

    Screens.TakesRebirth = true;
    // Three deaths walk through the whole chain: the card raises her first, an ad second, and the
    // third finds nothing left and ends in defeat.
    for (int death = 0; death < 3; death++) {
        Kill(Leader());
        Run(3.1);
    }
    EXPECT_EQ(Screens.Rebirths, (std::vector{eBattleRebirthType::StudentID, eBattleRebirthType::Ad}));
    EXPECT_GE(Battle().State.Value(), eBattleState::Defeat);
}
