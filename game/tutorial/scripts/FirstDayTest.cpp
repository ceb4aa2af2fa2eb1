/*
 * Plays the squad's first battle from the lobby to its clear, including the ways in which it can
 * go wrong. The fixture stands in for a player: PlayUntil alternates Tap with a slice of game time
 * until a condition holds. The server's answers are replaced between visits to the lobby, so one
 * test can see a battle abandoned, then a clear refused, then a clear accepted.
 */
#include "game/battle/flow/Battles.h"
#include "game/net/MainServerHandler.h"
#include "game/net/PacketTypes.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/records/DeckInfo.h"
#include "game/testing/TestPupil.h"
#include "game/ui/framework/cells/SlotCell.h"

namespace {

// Also taps through stories, and takes the first card of each pick.
struct FirstDay : TestPupil {
    FirstDay() {
        // A fixed seed keeps the battles the same from run to run.
        Service<Battles>().Seed = 3;
        const std::string account = R"({"Tutorial":1,"CharacterInfos":{"10001":{"DataIndex":10001}}})";
        Game->Reply(ePacketType::Login, account);
        Game->Server.Answer("Account/Get", "AccountGet", account);
    }
    static BattleController* Battle() { return Service<Battles>().Current().get(); }
    static bool IsFighting() { return Battle() && Battle()->State == eBattleState::Playing; }

    // The guide goes first, and a tap it takes ends the turn. A skill pick is touched only while
    // UIGuide is closed, so that a tap doesn't slip past the guide.
    void Tap() {
        if (TapGuide()) return;
        if (const CallUIEvent* scene = Game->Ui().Find("UITalk2"); scene && scene->View)
            scene->View->OnClickEvent("Next");
        const CallUIEvent* pick = Game->Ui().Find("UIBattleAttachSkill");
        if (pick && pick->View && pick->View->TakesTaps() && !Game->Ui().IsOpen("UIGuide"))
            pick->View->Cell("Container", 0)->Get<SlotCellBase>()->OnClickSlotCell();
    }
    // False when it hasn't come to that within ten minutes.
    bool PlayUntil(const std::function<bool()>& test) {
        // 6000 rounds of 0.1 seconds make 600 seconds, the ten minutes. The test is asked once
        // more after the loop, so a condition met in the last round still counts.
        for (int i = 0; i < 6000 && !test(); i++) {
            Tap();
            Game->Run(0.1, 0.05);
        }
        return test();
    }
};

}  // namespace

TEST_F(FirstDay, ALostWayIsOfferedAgainAndAWonBattleIsNotFoughtTwice) {
    EnterLobby();
    ASSERT_TRUE(PlayUntil(IsFighting));
    for (int32_t slot = 0; slot < DeckInfo::MAX_ACTOR; slot++)  // who is missing is lent
        EXPECT_TRUE(Battle()->GetDeckInfo()->GetCharacterInfo(slot)) << slot;
    // Leaving before the end must not send a clear, hence the count of 0 below.
    Service<Battles>().Leave();
    ASSERT_TRUE(PlayUntil([this] { return !Tutorial.IsPlaying(); }));
    EXPECT_EQ(Clears(), 0u);

    // Now the battle is won but the clear is refused: one request goes out and the error box
    // appears.
    Game->Server.Answer("Tutorial/Clear", "Error", R"({"Error":461})");
    EnterLobby();
    ASSERT_TRUE(PlayUntil(IsFighting));
    ASSERT_TRUE(PlayUntil([this] { return Game->Ui().IsOpen("UIMessageBox"); }));
    EXPECT_EQ(Clears(), 1u);
    Game->Seen(*Game->Ui().Find("UIMessageBox")).OnClickEvent("Button1");
    ASSERT_TRUE(PlayUntil([this] { return !Tutorial.IsPlaying(); }));

    Game->Server.Answer("Tutorial/Clear", "TutorialClear", R"({"PID":1,"Tutorial":3})");
    EnterLobby();
    // Also stops at a new battle, so that a wrong second fight shows up at once and not after ten
    // minutes.
    ASSERT_TRUE(PlayUntil([this] { return IsFighting() || Tutorial.Current == eTutorialType::StartOnBoarding; }));
    EXPECT_FALSE(Battle());
}

// The answer to what he did before got lost.
TEST_F(FirstDay, TheTrialBeginsAlsoWhenTheAccountIsInDoubt) {
    EnterLobby();
    ASSERT_TRUE(PlayUntil([this] { return Game->Ui().IsOpen("UIDeckSelect"); }));
    Game->Server.Answer("Stage/StageFinish", "StageFinish", R"({"PID":8})");
    // This answer, with PID 8, leaves the account in doubt, as the assertion below confirms. The
    // fight can then begin only once Account/Get has been answered.
    Game->Wait(
        [](auto& server) -> Task<> { co_await server.Send(CS_StageFinish{}); }(Service<MainServerHandler>()));
    ASSERT_TRUE(Service<MainServerHandler>().IsAccountInDoubt());
    Game->Server.Answer("Account/Get", "AccountGet",
                        R"({"PID":8,"Tutorial":1,"CharacterInfos":{"10001":{"DataIndex":10001}}})");
    EXPECT_TRUE(PlayUntil([this] { return IsFighting() || !Tutorial.IsPlaying(); }));
    EXPECT_TRUE(IsFighting());
}
