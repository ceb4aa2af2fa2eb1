/*
 * Opens the end screen over a started battle and checks its three courses: missions first and
 * rewards later, a retry by way of the talk, and a story with its hero's picture. The fixture
 * keeps the showing, so that each test can end by closing it.
 */
#include "engine/ui/UIImage.h"
#include "game/data/SpecialStageTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/testing/TestBattle.h"
#include "game/ui/screens/battle/result/UIBattleFinishView.h"

namespace {

struct BattleFinish : testing::Test {
    TestBattle Test;
    std::shared_ptr<UIBattleFinishModel::Showing> Shown;

    UIBattleFinishView& Open(BattleResult result) {
        Test.Start(*Service<StageTable>().Find(1), {10001});
        Shown = Test.Game.Ui().Open<UIBattleFinishModel>(Test->shared_from_this(), std::move(result));
        return static_cast<UIBattleFinishView&>(Test.Game.Seen(*Shown));
    }
    void TearDown() override { Shown->Close(); }
};

}  // namespace

TEST_F(BattleFinish, MissionsStayForAMomentWithNoWayOn) {
    UIBattleFinishView& view = Open({.IsBattleResult = true, .Missions = {"One", "Two"}, .IsEnableRetry = true});
    const auto shown = [&view] {
        return std::array{view.RectTMissionGroup->ActiveSelf(), view.RectTRewardGroup->ActiveSelf(),
                          view.ButtonClose->ActiveSelf(), view.ButtonRetry->ActiveSelf(),
                          view.ReqItemSlotCellRetry->Object().ActiveSelf()};
    };
    // In order: missions, rewards, close, retry and the retry's cost.
    EXPECT_EQ(shown(), (std::array{true, false, false, false, false}));
    Test.Game.Picture("result-missions");
    // The same 2 seconds as MissionDelayTime, after which every flag has turned over.
    Test.Run(2);
    EXPECT_EQ(shown(), (std::array{false, true, true, true, true}));
}

TEST_F(BattleFinish, WhoPlaysALessonAgainIsToldItsLastSceneFirst) {
    // Without missions there is no delay, so the retry button can be pressed at once.
    const UIBattleFinishView& view = Open({.IsBattleResult = true, .IsEnableRetry = true});
    // The retry tells the talk from the battle's own result, not from the copy given to the
    // screen, so both have to be a victory.
    Test->Result.IsBattleResult = true;
    Test.Game.Player().Data.Stamina = 10;
    Test.Game.Press(view, "ButtonRetry");
    EXPECT_EQ(Test.Screens.Talks, std::vector{Service<StageTable>().Find(1)->AfterTalk});
    EXPECT_TRUE(Test.Game.Ui().IsOpen("UIDeckSelect"));
}

TEST_F(BattleFinish, AStoryShowsItsHeroInPlaceOfTheTeacherAndTheShares) {
    UIBattleFinishView& view = Open({.Story = &*Service<CharacterStoryStageTable>().begin()});
    // The figure may take some frames to appear, so the test waits for it before it looks at what
    // should be hidden.
    EXPECT_TRUE(Test.Game.WaitUntil([&view] { return view.SetIllustData->SkeletonActorRoot->ActiveSelf(); }));
    EXPECT_FALSE(view.ImageTeacherPortrait->ActiveSelf() || view.DamageShares->Object().ActiveSelf());
    Test.Run(0.1);
    Test.Game.Picture("result-story");
}
