/*
 * Checks that a second notice reuses the open screen, replaces its text and restarts its two
 * seconds.
 */
#include "game/core/TimeController.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/battle/hud/UIBattleMonsterLimiterModel.h"

TEST(CrowdNotice, TheNextTakesThePlaceOfTheFirstAndStaysTwoSecondsOfGameTime) {
    TestGame game;
    const auto it = game.Ui().Open<UIBattleMonsterLimiterModel>(1, "Begins");
    const auto& view = static_cast<UIBattleMonsterLimiterView&>(game.Seen(*it));
    game.Run(1);
    game.Ui().Open<UIBattleMonsterLimiterModel>(2, "Ends");
    EXPECT_EQ(view.Text2->Text, "Ends");
    EXPECT_FALSE(view.LayoutGroup1->ActiveSelf());
    {
        // With game time stopped, three seconds of running must not use up the notice.
        const Guard stands = Service<TimeController>().AddScale(0);
        game.Run(3);
    }
    // Game time is now 2.9 since the first notice but 1.9 since the second, so the screen is open
    // only if the timer was restarted.
    game.Run(1.9);
    EXPECT_FALSE(it->Closed());
    game.Run(0.2);
    EXPECT_FALSE(game.Ui().IsOpen("UIBattleMonsterLimiter"));
}
