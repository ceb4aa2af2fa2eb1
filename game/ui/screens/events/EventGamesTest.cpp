/*
 * Checks the played events by sending made-up server replies through a test game, tapping rows or
 * buttons, and reading back the showing, its view or the requests sent. A test first logs in with
 * the event's state and then opens the screen, as the screen is built from the account. Replies to
 * a request must be queued before the tap that sends it. The last test is about how a season's end
 * waits its turn.
 */
#include <algorithm>
#include <ranges>

#include "engine/base/Text.h"
#include "game/core/LocalSettingsController.h"
#include "game/net/PacketTypes.h"
#include "game/testing/TestScreens.h"
#include "game/ui/screens/events/board/UIEventGachaBoardModel.h"
#include "game/ui/screens/events/characters/UIEventDavuduModel.h"
#include "game/ui/screens/events/characters/UIEventVaviModel.h"
#include "game/ui/screens/events/characters/UIEventZozovuModel.h"
#include "game/ui/screens/events/marble/UIEventMarbleView.h"

namespace {

struct EventGameScreens : ScreenTest {
    // The account text is spliced into the login reply before its closing brace, so it must be one
    // or more JSON members without a comma at the end. The login comes before the opening, so the
    // screen finds the event's state there.
    template <class Model>
    auto SeenWith(const std::string& account) {
        Game->Reply(ePacketType::Login, R"({"PID":5,"ServerTime":1780000000000,)" + account + "}");
        return Seen<Model>();
    }
};

// The one that stands nearest to the middle.
int32_t FaceInFront(UIDie& die) {
    // A hidden face counts as infinitely far, so it can't win over a visible one.
    const auto offset = [&die](int index) {
        const SceneObject& face = *die.Object().Child(index);
        return face.ActiveSelf() ? face.Get<UIRect>()->At.Length() : INFINITY;
    };
    // Children are numbered from 0 and faces from 1, hence the added one.
    return std::ranges::min(std::views::iota(0, UIDie::Faces), {}, offset) + 1;
}

}  // namespace

TEST_F(EventGameScreens, TheDieAndThePieceShowWhatTheServerDrew) {
    const auto it = SeenWith<UIEventMarbleModel>(
        R"("ItemInfos":{"606":{"Count":9}},"EventMarble":{"Season":8001,"Current":20})");
    auto& view = static_cast<UIEventMarbleView&>(*it->View);
    // Each roll starts where the one before it ended, the first at 20. A bonus counts from the
    // roll after the one that won it: 24 to 26 is two pips, but 26 to 30 is three pips and the
    // extra square.
    const struct {
        int32_t To, Bonus, Pips;
    } rolls[] = {{23, 0, 3}, {24, 0, 1}, {26, 4, 2}, {30, 4, 3}, {32, 4, 1}};  // bonus 4 adds a square
    for (const auto& roll : rolls) {
        Game->Server.Answer(
            "Event/MarbleRoll", "EventMarbleRoll",
            Format(R"({{"EventMarble":{{"Season":8001,"Current":{0},"Bonus":{1}}}}})", roll.To, roll.Bonus));
        view.OnClickEvent("Button_Roll");
        WaitUntilFree(*it);
        // Two faces share a number of pips: 1 and 2 give one, 3 and 4 give two, 5 and 6 give
        // three.
        EXPECT_EQ((FaceInFront(*view.Cube) + 1) / 2, roll.Pips) << roll.To;
        // Positions keep growing over the laps while the board has 22 squares, so 23 stands on
        // child 1 and 32 on child 10.
        EXPECT_EQ(view.CharacterRoot->At, view.SlotCells->Child(roll.To % 22)->Get<UIRect>()->At);
        // The popup belongs to the roll that brings the bonus, 0 to 4 at square 26, and not to the
        // later ones that merely still have it.
        EXPECT_EQ(view.BonusPopupRoot->ActiveSelf(), roll.To == 26);
        view.OnClickEvent("Button_CloseBonus");
    }
}

TEST_F(EventGameScreens, ARefusedPickLeavesTheBoardAsItWas) {
    const auto it = SeenWith<UIEventGachaBoardModel>(
        R"("ItemInfos":{"605":{"Count":1}},"EventGachaBoard":{"Season":7001,"Geted":[1],"Slots":[0,6,12,24]})");
    // Four slots carry a code, and the two with the same prize are merged into one row.
    ASSERT_EQ(it->BottomInfos.size(), 3);               // two of them are gold
    EXPECT_EQ(it->BottomInfos[0].Info.DataIndex, 403);  // the rare one
    Game->Server.Answer("Event/GachaBoard", "EventGachaBoard", R"({"Error":721})");
    it->CellInfos.Tap(it->CellInfos[20]);  // which the server has left without a code
    // Slot 1 is already taken, so the tap opens a tooltip and sends nothing. It's dismissed before
    // the next taps.
    it->CellInfos.Tap(it->CellInfos[1]);
    Dismiss("UITooltip");
    it->CellInfos.Tap(it->CellInfos[0]);
    // The pick of slot 0 is still running, so this tap is turned away, which is why just one
    // request is counted below.
    it->CellInfos.Tap(it->CellInfos[2]);
    Answer();
    WaitUntilFree(*it);
    EXPECT_EQ(Game->Server.Bodies("Event/GachaBoard").size(), 1);
    EXPECT_FALSE(it->CellInfos[0].IsGeted);
}

TEST_F(EventGameScreens, TeachersOpenInTurnAndTheBackKeyLeavesTheirPageFirst) {
    const auto it = SeenWith<UIEventDavuduModel>(R"("EventDavudu":{"Season":1001,"Params":[49,7]})");
    EXPECT_TRUE(it->MainInfos[0].IsComplete && !it->MainInfos[0].IsRedDot);
    EXPECT_TRUE(it->MainInfos[1].IsOpen && !it->MainInfos[1].IsComplete && it->MainInfos[1].IsRedDot);
    EXPECT_FALSE(it->MainInfos[2].IsOpen);

    it->MainInfos.Tap(it->MainInfos[1]);
    std::string claims;
    // The claim's number picks the sign: 0 is open, 1 waiting, 2 taken.
    for (const auto& cell : it->TeacherMissionCellInfos) claims += ".!x"[int(cell.Claim)];
    EXPECT_EQ(claims, "xx!!.");
    EXPECT_EQ(it->TeacherMissionWrapInfo.Value().ProgessValue, 96);
    EXPECT_FALSE(it->TeacherMissionWrapInfo.Value().IsEnableInsertMaterial);
    // The first press is used up by leaving the teacher's page. The second finds no page to leave
    // and returns false, so it's left to the caller.
    EXPECT_TRUE(Service<UIEventDavuduModel>().OnEscape(*it));
    EXPECT_FALSE(Service<UIEventDavuduModel>().OnEscape(*it));
}

TEST_F(EventGameScreens, AFullBasketPassesApplesOnUntilAllAreFull) {
    // In neither case can more be put in, though the account holds three of item 601. What differs
    // is whether the basket can be saved: with 25 it can, with 150 it can't.
    for (const auto& [saved, isSaveable] : {std::pair("25", true), {"150", false}}) {
        const auto it = SeenWith<UIEventDavuduModel>(
            std::string(R"("ItemInfos":{"601":{"Count":3}},"EventDavudu":{"Season":1001,"Params":[)") + saved +
            ",0]}");
        it->MainInfos.Tap(it->MainInfos[0]);
        EXPECT_FALSE(it->TeacherMissionWrapInfo.Value().IsEnableInsertMaterial);
        EXPECT_EQ(it->TeacherMissionWrapInfo.Value().IsSaveable, isSaveable);
        // Closed so that the next case opens a new showing from its own login.
        it->Close();
    }
}

TEST_F(EventGameScreens, WhatIsTooDearSendsNothing) {
    // The saved number is the season of the EventVavi account below, and it's stored before either
    // screen opens.
    Service<LocalSettingsController>().Save(eLocalSettingType::LastEventVaviTalk, 2001);
    const auto thesis = SeenWith<UIEventZozovuModel>(R"("ItemInfos":{"602":{"Count":5},"603":{"Count":4}},
        "EventZozovu":{"Season":3001,"Params":[0]},"EventVavi":{"Season":2001,"Params":[0]})");
    thesis->CellInfos.Tap(thesis->CellInfos[1]);
    thesis->View->OnClickEvent("ButtonGetAllEventAchievement");
    // A running request would hold a block reason, so having none right after the taps shows that
    // nothing was sent.
    EXPECT_FALSE(thesis->BlockReasons.Any());

    const auto trays = Ui.Open<UIEventVaviModel>();
    Game->Seen(*trays);
    trays->CellInfos.Tap(trays->CellInfos[4]);
    EXPECT_FALSE(trays->BlockReasons.Any());
    EXPECT_TRUE(Ui.IsOpen("UITooltip"));
}

TEST_F(EventGameScreens, ANewDayBeginsTheMissionsThatAreShown) {
    const auto it = SeenWith<UIEventZozovuModel>(R"("EventZozovu":{"Season":3001,"Params":[1,1,30,0]})");
    // Reads the rows anew at each call, so the same showing can be compared before and after the
    // account changes.
    const auto daily = [&] {
        std::string claims;
        for (const MissionRow& row : it->MissionDailyCellInfos) claims += ".!x"[int(row.Claim())];
        return claims;
    };
    EXPECT_EQ(daily(), "x!");
    // The server's clock moves on by 99,000,000 ms, or 27.5 hours, so the day has changed. The
    // screen isn't opened again: its rows must follow the account.
    Game->Reply(ePacketType::AccountGet,
                R"({"PID":5,"ServerTime":1780099000000,"EventZozovu":{"Season":3001,"Params":[1,0,0,0]}})");
    EXPECT_EQ(daily(), "!.");
}

TEST_F(EventGameScreens, ASeasonThatEndsWaitsForTheTurnThatIsRunningAndForWhatLiesOverIt) {
    Game->Reply(ePacketType::Login, Format(R"({{"PID":5,"ServerTime":{0},"EventMarble":{{"Season":8001}}}})",
                                           DateTime::Of(2041, 1, 1).Milliseconds));
    const auto it = Ui.Open<UIEventMarbleModel>();
    // Held before the screen is seen, so the ended season finds a turn running from the start.
    Guard turn = it->Busy("Roll");
    Game->Seen(*it);
    // Three seconds outlast the one-second delay before the notice, so from here only the block
    // reason holds it back.
    Game->Run(3, 0.1);
    EXPECT_FALSE(Ui.IsOpen("UIMessageBox"));
    const auto popup = Ui.Open<UIEventZozovuHelpModel>();
    turn.Drop();
    Game->Run(1.5, 0.1);
    // The turn is over, but the popup is now the topmost event and the screen isn't at rest yet.
    EXPECT_FALSE(Ui.IsOpen("UIMessageBox"));
    popup->Close();
    // The delay has long passed, so a few frames are enough once the popup is gone.
    Game->Run(0.2, 0.1);
    EXPECT_TRUE(Ui.IsOpen("UIMessageBox"));
}
