/*
 * Plays the revival offer against a test server and checks when it counts as accepted. Covered are
 * the first moments in which the back key is ignored, a refused and a delayed payment, a damaged
 * answer, and the ways that need no payment. Each test follows the task that the battle would wait
 * for.
 */
#include "game/data/ItemTable.h"
#include "game/net/PacketTypes.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerShop.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/TestTasks.h"
#include "game/ui/screens/battle/result/UIBattleRebirthModel.h"

namespace {

constexpr auto RebirthPath = "Stage/BattleRebirthItem";

struct RebirthOffer : GameTest {
    RebirthOffer() {
        // The player starts with 2 of item 815, so one revival must leave 1.
        Game->Reply(ePacketType::Login, R"({"PID":5,"ServerTime":1000000,"ItemInfos":{"815":{"Count":2}}})");
    }
    Task<bool> Offer(eBattleRebirthType type, Scope& scope) {
        // The offer opens the screen, so it has to start before the view can be looked up.
        Task<bool> offer = Service<IBattleScreens>().OfferRebirthAsync(type, scope);
        View = &Game->Seen(*Game->Ui().Find("UIBattleRebirth"));
        return offer;
    }
    bool AnswerTo(Task<bool>& offer) {
        // The result may be taken only from a finished task.
        EXPECT_TRUE(Game->WaitUntil([&] { return offer.Done(); }));
        return ResultOf(std::move(offer));
    }
    const UIView* View = nullptr;
};

}  // namespace

TEST_F(RebirthOffer, TheKeyThatWasMeantForABreakDoesNotDeclineIt) {
    Task<bool> offer =
        Service<IBattleScreens>().OfferRebirthAsync(eBattleRebirthType::BattleRebirthItem, Game->Life);
    const CallUIEvent& it = *Game->Ui().Find("UIBattleRebirth");
    ASSERT_TRUE(Game->WaitUntil([&it] { return bool(it.View); }));
    // Falls within the 0.5 seconds in which the screen is deaf. The same key after the run below
    // declines.
    Game->Ui().Escape();
    EXPECT_FALSE(offer.Done());
    Game->Run(0.5);
    Game->Ui().Escape();
    EXPECT_FALSE(AnswerTo(offer));
}

TEST_F(RebirthOffer, AnItemRevivesOnlyOnceTheServerHasTakenIt) {
    Task<bool> offer = Offer(eBattleRebirthType::BattleRebirthItem, Game->Life);
    Game->Server.Answer(RebirthPath, "Error", R"({"result":17})");
    Game->Press(*View, "Button1");
    ASSERT_TRUE(Game->WaitUntil([&] { return Game->Ui().IsOpen("UIMessageBox"); }));
    Game->Confirm();
    Game->Run(0.5);
    // The refusal made PayAsync return false, so the screen is still open for another try.
    EXPECT_FALSE(offer.Done());

    // Holding the answer back keeps the payment under way while the back key is pressed.
    Game->Server.Holds = true;
    Game->Server.Answer(RebirthPath, "StageBattleRebirthItem", R"({"PID":6,"ItemInfos":{"815":{"Count":1}}})");
    Game->Press(*View, "Button1");
    Game->Ui().Escape();
    Game->Run(0.1);
    EXPECT_FALSE(offer.Done()) << "the back key can't throw away what is being paid";
    Game->Server.Holds = false;
    EXPECT_TRUE(AnswerTo(offer));
    EXPECT_EQ(Game->Player().Items->GetItemCount(ItemTable::BATTLEREBIRTH_INDEX), 1u);
}

// The chance would be lost for good: the account says only that the item has gone.
TEST_F(RebirthOffer, AnItemThatWasTakenRevivesThoughItsAnswerIsDamaged) {
    Task<bool> offer = Offer(eBattleRebirthType::BattleRebirthItem, Game->Life);
    // This can't be read as JSON, so a message box comes up instead of a result.
    Game->Server.Answer(RebirthPath, "StageBattleRebirthItem", "<html>");
    Game->Press(*View, "Button1");
    ASSERT_TRUE(Game->WaitUntil([&] { return Game->Ui().IsOpen("UIMessageBox"); }));
    // The readable answer has to be in place before the box is confirmed.
    Game->Server.Answer(RebirthPath, "StageBattleRebirthItem", R"({"PID":1,"ItemInfos":{"815":{"Count":1}}})");
    Game->Confirm();
    EXPECT_TRUE(AnswerTo(offer));
}

TEST_F(RebirthOffer, TheStudentCardPaysWithoutAskingAnybodyAndAnyOtherCloseDeclines) {
    // The package expires at 9,000,000 and the login set the server time to 1,000,000, so it is
    // still active.
    Game->Player().Shop->SetupIAPShopPurchaseInfos({{401, {.Count = 1, .ExpireTime = 9'000'000}}});
    // The card needs no payment by its type, and the ad is skipped because the package is active.
    for (const auto type : {eBattleRebirthType::StudentID, eBattleRebirthType::Ad}) {
        Task<bool> offer = Offer(type, Game->Life);
        Game->Press(*View, "Button1");
        EXPECT_TRUE(AnswerTo(offer));
    }
    // Two revivals were granted and the server was never asked.
    EXPECT_TRUE(Game->Server.Bodies(RebirthPath).empty());

    Task<bool> offer = Offer(eBattleRebirthType::StudentID, Game->Life);
    // Closed without the button, so IsConfirmed stays false even for an offer that costs nothing.
    Game->Ui().Close("UIBattleRebirth");
    EXPECT_FALSE(AnswerTo(offer));
}
