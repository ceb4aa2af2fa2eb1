/*
 * Tests the cut scene as a battle would open it, with game time stopped and the waiting coroutine
 * owned by a scope. They cover its normal end, the end of that scope, and a hero without a skin.
 */
#include "game/core/TimeController.h"
#include "game/testing/TestBattle.h"
#include "game/ui/screens/battle/BattlePopups.h"
#include "game/ui/screens/battle/hud/UIBattleHeroCutSceneModel.h"

namespace {

struct HeroCutIn : testing::Test {
    TestBattle Test;
    BattlePopups Popups{Test.Game.Ui()};
    // A copy, so a test may change the hero without touching the table.
    ActorData Hero = *Service<ActorTable>().Find(10001);
    const Guard Frozen = Test->Game.Time.AddScale(0);
    bool IsOver = false;
    Scope Firing;

    void SetUp() override {  // as a battle does
        Test.Hold("UIBattleHeroCutSceneView");
        Test.Hold("Illust_Zozovu");
    }
    Task<> ShowAsync() {
        co_await Popups.ShowHeroCutSceneAsync(Hero, *Service<SkillTable>().FirstOfGroup(10421), Firing);
        IsOver = true;
    }
    bool IsOpen() { return Test.Game.Ui().IsOpen("UIBattleHeroCutScene"); }
};

}  // namespace

TEST_F(HeroCutIn, PlaysOverAStoppedBattleAndClosesByItself) {
    Firing.Start(ShowAsync());
    Test.Run(1);
    EXPECT_TRUE(IsOpen() && !IsOver);
    // After 1.6 seconds it is closed, far below the limit of 5, so the animation's own end closed
    // it.
    Test.Run(0.6);
    EXPECT_TRUE(!IsOpen() && IsOver);
}

TEST_F(HeroCutIn, GoesWithTheFiring) {
    Firing.Start(ShowAsync());
    Test.Run(0.7);  // in its shake
    // Ends ShowAsync midway, so IsOver stays false here and just the screen is checked.
    Firing.End();
    Test.Run(0.1);
    EXPECT_FALSE(IsOpen());
}

TEST_F(HeroCutIn, ClosesAtOnceForAHeroWithoutASkin) {
    Hero.Group = 99;
    Hero.DefaultSkinData = nullptr;
    Firing.Start(ShowAsync());
    Test.Run(0.1);
    EXPECT_TRUE(!IsOpen() && IsOver);
    EXPECT_EQ(std::exchange(Test.Errors, {}),
              std::vector<std::string>{"UIBattleHeroCutSceneModel No Skin Data. ActorIndex: 10001"});
}
