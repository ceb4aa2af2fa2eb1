/*
 * Plays the dormitory through its real model and view against a scripted server. The fixture logs
 * in with seven heroes, and Open prepares the room's answer and waits until the room is shown.
 * Tests then press buttons with Send, tap list entries with Choose, drag with Grip and answer
 * questions with Answer, and these let the game settle, except Grip, after which a test runs the
 * game itself where time matters. Results are read from the room, from the stored layout and from
 * the bodies of the requests.
 */
#include <algorithm>
#include <map>
#include <ranges>
#include <set>

#include "engine/base/Text.h"
#include "engine/platform/Device.h"
#include "game/core/CRandom.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/dormitory/UIDormitoryView.h"

namespace {

using Numbers = std::vector<int32_t>;
using Contents = UIDormitoryModel::eContents;

// Row indexes, as they lead a layout number: row * 1'000'000 + (x + 500) * 1'000 + (y + 500). A
// bed at (-120, 35) is 11'380'535. Floors, walls and students are stored with zeros for the place.
constexpr int32_t Bed = 11, Plush = 19;
// The server's time at login in milliseconds, from which the charging times are counted back.
constexpr int64_t Noon = 1'781'060'400'000;

// A finger that has taken hold of something.
class Grip {
public:
    // The touch starts at the zero point of the held rectangle. A disabled Draggable never hears
    // of the beginning, so later moves and the drop come without one, as with a finger that was
    // put down too early.
    explicit Grip(Component& cell) : _held(*cell.Get<Draggable>()), _room(*_held.Rectangle().Above()) {
        _touch.Start = _touch.Position = _held.Rectangle().ToPixels({});
        if (_held.Enabled()) _held.WhenDragBegins(_touch);
    }
    void MoveTo(Vec2 place) {
        // Places are given in units of the rectangle above the held one, the same in which
        // UIRect::At is checked afterwards.
        _touch.Position = _room.ToPixels(place);
        _held.WhenDragged(_touch);
    }
    void DropAt(Vec2 place) {
        MoveTo(place);
        _held.WhenDragEnds(_touch);
    }

private:
    Draggable& _held;
    UIRect& _room;
    Touch _touch;
};

struct DormitoryTest : testing::Test {
    // Seven heroes are one more than fit into the room, which the limit test needs. The clock is
    // set before the login reply brings the server's time. Saving succeeds unless a test replaces
    // the answer.
    DormitoryTest() {
        std::string heroes;
        for (const int32_t group : {10001, 10501, 12501, 14501, 14001, 12001, 13001})
            heroes += Format(R"({0}"{1}":{{"DataIndex":{1}}})", heroes.empty() ? "" : ",", group);
        Game.Player().SetupRequestServerTime(Service<Device>().Seconds());
        Game.Reply(ePacketType::Login, Format(R"({{"ServerTime":{0},"CharacterInfos":{{{1}}}}})", Noon, heroes));
        Game.Server.Answer("Dormitory/Batch", "DormitoryBatch", R"({"PID":1})");
    }
    // Takes the layout as JSON text and the charging time in milliseconds; a negative one puts the
    // start into the future. The player owns one wall of row 4, two beds and one plush. The answer
    // is used only if the room is really fetched, which a second Open in the same game doesn't do
    // by itself.
    void Open(std::string_view layout = "[]", int64_t charged = 0) {
        Game.Server.Answer("Dormitory/Get", "DormitoryGet",
                           Format(R"({{"DormitoryItemInfos":{{"4":1,"11":2,"19":1}},"DormitoryBatchInfos":{0},)"
                                  R"("DormitoryMainInfos":{{"StartTime":{1}}}}})",
                                  layout, Noon - charged));
        It = Game.Ui().Open<UIDormitoryModel>();
        ASSERT_TRUE(Game.WaitUntil([this] { return It->Contents == Contents::Normal; }));
        View = static_cast<UIDormitoryView*>(&Game.Seen(*It));
    }
    // Runs once so that a press can take effect, then waits until nothing blocks the screen, such
    // as a request under way.
    void Settle() {
        Game.Run();
        Game.WaitUntil([this] { return !It->BlockReasons.Any(); });
    }
    void Send(std::initializer_list<std::string_view> events) {
        for (const std::string_view event : events) {
            View->OnClickEvent(event);
            Settle();
        }
    }
    // Entries belong to the tab that is open, so the same place means another thing after a change
    // of tab.
    auto& Entry(size_t place) { return It->DecorationInfo.ItemCellInfos[place]; }
    void Choose(size_t place) {
        It->DecorationInfo.ItemCellInfos.Tap(Entry(place));
        Settle();
    }
    // Answers the box that is open, and gives its text.
    std::string Answer(std::string_view button = "Button1") {
        // Without a box the text is empty, which lets a test check that nothing was asked. The
        // text is copied before the press, because the press may close the box and take it along.
        const auto* box = Game.Ui().Find<UIMessageBoxModel>();
        if (!box) return "";
        const std::string text = box->Box.Text;
        Game.Seen(*box).OnClickEvent(button);
        Settle();
        return text;
    }
    bool StepBack() { return Service<UIDormitoryModel>().OnEscape(*It); }
    // Finds the cell by the item it shows, so that a test can count in the order of the room's
    // items, whatever the order of the cells.
    UIDormitoryItemSlotCell& Piece(size_t place) {
        for (auto* cell : View->ContainerItems->GetAllBelow<UIDormitoryItemSlotCell>())
            if (cell->CellInfo == It->Room.ItemInfos->at(place)) return *cell;
        throw std::logic_error("the piece has no cell");
    }
    // The layout in the player's data, which changes only after the server has accepted a save.
    // The room's own state is read with GetServerInfos instead.
    Numbers Stored() {
        Numbers layout;
        for (const auto& entry : Game.Player().Data.DormitoryBatchInfos) layout.push_back(entry.GetServerData());
        return layout;
    }
    size_t Saves() const { return Game.Server.Bodies("Dormitory/Batch").size(); }

    TestGame Game;
    std::shared_ptr<UIDormitoryModel::Showing> It;
    UIDormitoryView* View = nullptr;
};

TEST_F(DormitoryTest, ANewRoomHasNothingToSaveAndIsFetchedOnce) {
    Open();
    // An empty layout is filled up with the base floor and wall, and that alone doesn't count as a
    // change: finishing, going back and closing neither ask nor send anything.
    EXPECT_EQ(It->Room.GetServerInfos(), (Numbers{1'000'000, 2'000'000}));
    Send({"Button_Decoration", "Button_Decoration_EditFinish", "Button_Decoration_Back", "Close"});
    EXPECT_TRUE(It->Closed());
    EXPECT_EQ(Saves(), 0u);
    Open();
    // The second Open finds the player's data already there, so the count of requests stays at
    // one.
    EXPECT_EQ(Game.Server.Bodies("Dormitory/Get").size(), 1u);
}

TEST_F(DormitoryTest, ARoomThatCannotBeFetchedClosesBehindItsError) {
    Game.Server.Answer("Dormitory/Get", "DormitoryGet", R"({"Error":642})");
    It = Game.Ui().Open<UIDormitoryModel>();
    ASSERT_TRUE(Game.WaitUntil([this] { return Game.Ui().IsOpen("UIMessageBox"); }));
    Answer();
    EXPECT_TRUE(Game.WaitUntil([this] { return It->Closed(); }));
}

TEST_F(DormitoryTest, SavesWhatWasConfirmedInTheOrderOfTheLayout) {
    Open();
    // The student is chosen first and the bed last, yet the layout lists floor and wall, then
    // furniture, then students.
    Send({"Button_Decoration", "Button_Decoration_Tab_Actor"});
    Choose(1);
    Send({"Button_Decoration_Tab_Wall"});
    Choose(1);
    Send({"Button_Decoration_Tab_Item"});
    Choose(0);
    // A piece that is still being placed isn't taken from the stock. Only the confirmation brings
    // the count from 2 to 1.
    EXPECT_EQ(Entry(0).RemainCount, 2);
    Grip(Piece(0)).DropAt({-120.4f, 34.6f});
    // The drop snaps to whole units, -120.4 to -120 and 34.6 to 35, which gives the 380 and 535 in
    // the stored number.
    EXPECT_EQ(Piece(0).Get<UIRect>()->At, Vec2(-120, 35));
    Send({"Button_EditInfo_Confirm"});
    EXPECT_EQ(Entry(0).RemainCount, 1);

    Choose(1);  // in the way of the bed, and never moved
    // The plush overlaps the bed and is left out of the save. The second press finds nothing new,
    // so a single request is sent.
    Send({"Button_Decoration_EditFinish", "Button_Decoration_EditFinish"});
    EXPECT_EQ(Stored(), (Numbers{1'000'000, 4'000'000, 11'380'535, 102'000'000}));
    ASSERT_EQ(Saves(), 1u);
    EXPECT_TRUE(Game.Server.Bodies("Dormitory/Batch")[0].contains("[1000000,4000000,11380535,102000000]"));

    Game.Server.Answer("Dormitory/Batch", "DormitoryBatch", R"({"PID":2})");
    Choose(1);
    // Once it has been moved to a free place, the same press saves the plush without a
    // confirmation, as 19'700'700 for (200, 200).
    Grip(Piece(1)).DropAt({200, 200});
    Send({"Button_Decoration_EditFinish"});
    EXPECT_EQ(Stored(), (Numbers{1'000'000, 4'000'000, 11'380'535, 19'700'700, 102'000'000}));
}

TEST_F(DormitoryTest, APieceThatIsBeingMovedIsSavedWhereItHasBeenPut) {
    Open("[1000000,2000000,11300500]");
    Send({"Button_Decoration"});
    // A tap on a placed piece while decorating starts its edit. The bed comes from (-200, 0) and
    // goes to (100, 0), so 300 becomes 600 in its number, though the edit is never confirmed.
    Piece(0).WhenTapped({});
    Grip(Piece(0)).DropAt({100, 0});
    EXPECT_FALSE(View->Part("ButtonEditFinish")->Get<Button>()->Off);
    Send({"Button_Decoration_EditFinish"});
    EXPECT_EQ(Stored().back(), 11'600'500);
    // The finish button is on only while there is something to save, and goes off again after a
    // save that succeeded.
    EXPECT_TRUE(View->Part("ButtonEditFinish")->Get<Button>()->Off);
}

TEST_F(DormitoryTest, ARefusedSaveChangesNothing) {
    Game.Server.Answer("Dormitory/Batch", "DormitoryBatch", R"({"Error":641})");
    Open("[1000000,2000000]");
    Send({"Button_Decoration", "Button_Decoration_Tab_Wall"});
    Choose(1);
    Send({"Button_Decoration_EditFinish"});
    ASSERT_TRUE(Game.WaitUntil([this] { return Game.Ui().IsOpen("UIMessageBox"); }));
    Answer();
    // The player's data keeps the old wall, while the room keeps the new one and stays marked as
    // changed, so that the save can be tried again.
    EXPECT_EQ(Stored(), (Numbers{1'000'000, 2'000'000}));
    EXPECT_TRUE(It->Room.IsChanged);
}

TEST_F(DormitoryTest, KeepsWhatItCanReadAndAsksBeforeItOverwritesTheRest) {
    // An unknown row, a hero who isn't owned, and furniture in the farthest corners that can be stored.
    const Numbers stored{4'000'000, 777'500'500, 11'000'000, 111'000'000, 19'999'999, 101'000'000};
    // The missing floor is filled in with row 1, and rows 777 and 111 are dropped. 11'000'000
    // stands for (-500, -500) and 19'999'999 for (499, 499), the ends of what three digits can
    // hold; both stay as they are.
    const Numbers read{1'000'000, 4'000'000, 11'000'000, 19'999'999, 101'000'000};
    Open("[4000000,777500500,11000000,111000000,19999999,101000000]");
    EXPECT_EQ(It->Room.GetServerInfos(), read);

    // Finishing asks although the player has changed nothing, since saving would lose the two
    // entries that were dropped. Button2 declines and leaves the stored layout whole.
    Send({"Button_Decoration", "Button_Decoration_EditFinish"});
    EXPECT_EQ(Answer("Button2"), TextTable::Get("UI_Dormitory_Save_Loses"));
    EXPECT_EQ(Stored(), stored);
    Send({"Button_Decoration_EditFinish"});
    Answer();
    EXPECT_EQ(Stored(), read);
    EXPECT_FALSE(It->Room.IsChanged);
}

TEST_F(DormitoryTest, APieceIsConfirmedOnlyWhereItHasRoom) {
    // The bed counts from -120 to 120 and from -72 to 4, the plush 31 to each side, 30 down and 22 up.
    Open("[11500500]");
    Send({"Button_Decoration", "Button_Decoration_Tab_Item"});
    Choose(1);
    // Touching edges don't count: at x = 151 the plush begins at 120, where the bed ends, and at
    // 150 it begins at 119. At y = 34 its lower edge is at 4, the bed's upper one. Below, -260 is
    // free and -261 isn't, although the bed ends at -72. The last case has to overlap, because the
    // refused confirmation builds on it.
    const std::pair<Vec2, bool> cases[] = {{{151, 0}, false}, {{150, 0}, true},   {{0, 34}, false},
                                           {{0, 33}, true},   {{0, -260}, false}, {{0, -261}, true}};
    for (const auto& [place, overlaps] : cases) {
        Grip(Piece(1)).DropAt(place);
        EXPECT_EQ(Piece(1).CellInfo->IsOverlap.Value(), overlaps) << place.X << ", " << place.Y;
    }
    Send({"Button_EditInfo_Confirm"});
    // A refused confirmation leaves the edit open, so the piece can still be moved.
    EXPECT_TRUE(It->Room.EditInfo.Value());

    Grip(Piece(1)).DropAt({4000, 4000});
    Game.Run();
    EXPECT_LT(View->RectTItemEditView->At.Y, 200) << "the buttons must not cover the piece";
    Send({"Button_EditInfo_Confirm"});
    // Far outside, the piece is held back at (310, 340), stored as 810 and 840. It is free there,
    // so the confirmation is accepted.
    EXPECT_EQ(It->Room.GetServerInfos().back(), Plush * 1'000'000 + 810'840);
    // The only plush is now placed, and choosing it again gives a message instead of a second
    // piece.
    Choose(1);
    EXPECT_EQ(Answer(), TextTable::Get("UI_Dormitory_Button_Custom_None"));
}

TEST_F(DormitoryTest, AnEditThatIsBrokenOffLeavesNoTrace) {
    Open("[11300500]");
    Piece(0).WhenTapped({});
    EXPECT_FALSE(It->Room.EditInfo.Value()) << "only while decorating";

    Send({"Button_Decoration", "Button_Decoration_Tab_Item"});
    Choose(0);
    EXPECT_EQ(It->Room.ComportLevel, eDormitoryComportLevel::Shabby);
    // Taking hold of the first bed ends the edit of the second, which was never confirmed and so
    // disappears: one piece remains.
    Piece(0).WhenTapped({});
    EXPECT_EQ(It->Room.ItemInfos->size(), 1u);
    Grip(Piece(0)).DropAt({100, 200});
    // Each step back undoes one layer: first the edit, which returns the bed to (-200, 0), then
    // decorating. In the normal room there is nothing left to undo, and the false leaves the
    // escape to the caller.
    EXPECT_TRUE(StepBack());
    EXPECT_EQ(Piece(0).Get<UIRect>()->At, Vec2(-200, 0));
    EXPECT_EQ(It->Contents, Contents::Decoration);
    EXPECT_TRUE(StepBack());
    EXPECT_EQ(It->Contents, Contents::Normal);
    EXPECT_FALSE(StepBack());
}

TEST_F(DormitoryTest, ChangesAreDroppedOnlyAfterAQuestion) {
    const Numbers stored{1'000'000, 4'000'000, Bed * 1'000'000 + 300'500, 11'700'500, 101'000'000};
    Open("[1000000,4000000,11300500,11700500,101000000]");
    EXPECT_EQ(It->Room.ComportLevel, eDormitoryComportLevel::NotBad);
    // Undo goes back to the bare base room, not to the last save. The wall, both beds and the
    // student go, and the comfort level falls with them.
    Send({"Button_Decoration", "Button_Decoration_Tab_Actor", "Button_Decoration_Undo"});
    Answer();
    EXPECT_EQ(It->Room.GetServerInfos(), (Numbers{1'000'000, 2'000'000}));
    EXPECT_EQ(It->Room.ComportLevel, eDormitoryComportLevel::Shabby);
    EXPECT_EQ(It->DecorationInfo.ExtraInfo.Value(), "0/6");

    Send({"Button_Decoration_Back"});
    Answer("Button2");
    EXPECT_EQ(It->Contents, Contents::Decoration);
    // Leaving after a yes restores the stored layout, and the student's entry, still in the open
    // tab, is selected again. No request is needed for that.
    Send({"Button_Decoration_Back"});
    Answer();
    EXPECT_EQ(It->Room.GetServerInfos(), stored);
    EXPECT_TRUE(Entry(0).IsSelect);
    EXPECT_EQ(Saves(), 0u);
}

TEST_F(DormitoryTest, SixStudentsFitIn) {
    Open();
    Send({"Button_Decoration", "Button_Decoration_Tab_Actor"});
    ASSERT_EQ(It->DecorationInfo.ItemCellInfos.size(), 7u);
    // Six are taken in, and the seventh choice only brings the message. Choosing a student who is
    // already in sends her out, which makes it five.
    for (size_t place = 0; place < 7; place++) Choose(place);
    EXPECT_EQ(Answer(), TextTable::Get("UI_Dormitory_Student_Limit_Content"));
    Choose(2);
    EXPECT_EQ(It->DecorationInfo.ExtraInfo.Value(), "5/6");
    EXPECT_FALSE(Entry(2).IsSelect);
    EXPECT_EQ(View->ContainerActors->ChildCount(), 1 + 5);  // behind the pattern
}

TEST_F(DormitoryTest, AStudentStrollsIsCarriedFallsAndRecovers) {
    CRandom.Seed(1);
    Open("[101000000]");
    auto& student = *View->ContainerActors->Child(1)->Get<UIDormitoryActorSlotCell>();
    // A reference, so each later check sees where she is by then.
    const Vec2& at = student.Get<UIRect>()->At;
    float farthest = 0;
    const auto fastestStep = [&](int seconds) {
        float fastest = 0;
        for (int i = 0; i < seconds; i++) {
            const float from = at.X;
            // One second in frames of 0.1, and then the distance from its start. At 0.05 seconds
            // per unit this gives 20 at a steady walk, and less when she turns or rests in
            // between.
            Game.Run(1, 0.1);
            fastest = std::max(fastest, std::abs(at.X - from));
            farthest = std::max(farthest, std::abs(at.X));
        }
        return fastest;
    };
    EXPECT_NEAR(fastestStep(90), 20, 2.1);
    // The way reaches 300 to each side, so she has to come near its ends but may not pass them.
    EXPECT_NEAR(farthest, 250, 50);

    Grip(student).DropAt({4000, 200});
    Game.Run(0.3);
    // Only 0.3 seconds after the drop she still ignores fingers. This grip never begins, and its
    // drop at 0.7 seconds later has no effect even though she can be held again by then.
    Grip tooEarly(student);
    Game.Run(0.7);
    tooEarly.DropAt({0, 300});
    // The drop at 4000 was held back at the end of the way, and she fell straight down from there.
    EXPECT_NEAR(at.X, 300, 0.01);
    EXPECT_EQ(at.Y, 0);

    Grip(student).DropAt({-100, 200});
    // Ignoring fingers and recovering take 0.7 + 1.3 = 2 seconds, so after 1.9 she still stands
    // where she was dropped. In the next 20 seconds she must move again.
    Game.Run(1.9);
    EXPECT_NEAR(at.X, -100, 0.01);
    EXPECT_GT(fastestStep(20), 0);

    Grip lost(student);
    lost.MoveTo({0, 300});
    // The shop hides her while she is held, and no drop ever comes. Her return to view lets her
    // fall instead.
    Send({"Button_Shop", "Button_Shop_Back"});
    Game.Run(1);
    EXPECT_EQ(at.Y, 0) << "another finger has been in the shop";
}

TEST_F(DormitoryTest, StudentsKeepApartAndSpeakOneAtATime) {
    CRandom.Seed(1);
    Open("[101000000,101050000,101250000,101200000,101300000]");
    const auto students = View->ContainerActors->GetAllBelow<UIDormitoryActorSlotCell>();
    ASSERT_EQ(students.size(), 1u + 5);  // behind the pattern
    int lines = 0;
    // Starts at the whole width of the way, so that any real gap is smaller.
    float nearest = 600, strolled = 0;
    std::map<const void*, float> before;
    for (int second = 0; second < 120; second++) {
        std::vector<float> places;
        int speaking = 0;
        for (const auto* it : students | std::views::drop(1)) {
            const float place = it->Get<UIRect>()->At.X;
            // The first round has no earlier place to compare with. Turns within a second are
            // lost, so the sum is a lower bound of the way walked.
            if (second > 0) strolled += std::abs(place - before[it]);
            before[it] = place;
            places.push_back(place);
            speaking += it->RectTSpeechBoxRoot->Object().ActiveSelf();
        }
        EXPECT_LE(speaking, 1) << second;
        // Counts seconds with a bubble, not lines: a line of two seconds is usually seen twice.
        lines += speaking;
        std::ranges::sort(places);
        for (size_t i = 1; i < places.size(); i++) nearest = std::min(nearest, places[i] - places[i - 1]);
        Game.Run(1, 0.1);
    }
    EXPECT_GT(lines, 20);
    EXPECT_GT(nearest, 60) << "one hides another";
    EXPECT_GT(strolled, 2000);
}

TEST_F(DormitoryTest, EveryLineFitsItsBubbleAndOutlastsTheOneBefore) {
    Open("[101000000]");
    auto& student = *View->ContainerActors->Child(1)->Get<UIDormitoryActorSlotCell>();
    // Being held ends her own loop, the only other source of lines here.
    Grip held(student);  // and so says nothing more by herself
    held.MoveTo({300, 0});
    for (int line = 1; line <= 110; line++) {
        student.ShowSpeechBox(line <= 100 ? Format("UI_Dormitory_Student_Ment_{0:000}", line)
                                          : Format("UI_Dormitory_Student_Drag_Ment_{0:00}", line - 100));
        Game.Run(0.3, 0.1);
        Game.ExpectReadable(*View);
    }
    // The last line has been up for 0.3 + 1.5 = 1.8 of its 2 seconds. After another 0.4 it must be
    // gone.
    Game.Run(1.5);
    EXPECT_TRUE(student.RectTSpeechBoxRoot->Object().ActiveSelf());
    Game.Run(0.4);
    EXPECT_FALSE(student.RectTSpeechBoxRoot->Object().ActiveSelf());
}

TEST_F(DormitoryTest, TheJarFillsInADayAndOpensAfterTenMinutes) {
    // Charging time, percent shown, and whether the button asks. Percents are rounded down: ten
    // minutes of a day are 0.69 and show 0, but already open the jar. A start in the future counts
    // as 0, and 25 hours stop at 100.
    const std::tuple<int64_t, int32_t, bool> cases[] = {{-OneHour, 0, false},
                                                        {9 * OneMinute, 0, false},
                                                        {10 * OneMinute, 0, true},
                                                        {12 * OneHour, 50, true},
                                                        {25 * OneHour, 100, true}};
    for (const auto& [charged, percent, asks] : cases) {
        // Makes the next Open fetch the room again, with the new start time. The question is
        // declined, so no reward changes the next case.
        Game.Player().Data.IsGetedDormitoryInfos = false;
        Open("[]", charged);
        EXPECT_EQ(It->RewardCharge.Value(), percent) << charged;
        Send({"Button_Reward"});
        EXPECT_EQ(Answer("Button2") != "", asks) << charged;
        It->Close();
    }
}

TEST_F(DormitoryTest, TheShopCountsWhatIsLeftAndLetsTheServerDecide) {
    Game.Server.Answer("Dormitory/ShopBuy", "DormitoryShopBuy", R"({"Error":643})");
    Open();
    // The decoration list is shown once before the purchase, so that the last check proves it is
    // brought up to date.
    Send({"Button_Decoration", "Button_Decoration_Back", "Button_Shop"});
    auto& offers = It->ShopInfo.ItemCellInfos;
    EXPECT_FALSE(offers[0].IsCanBuy);
    EXPECT_EQ(offers[0].RemainCount, 1);
    for (const size_t offer : {0, 1}) {  // for dorm coins, and for diamonds
        // The press is sent even though the offer is marked as one that can't be bought. The same
        // error gives a different text depending on the currency.
        offers.WhenPressed(offers[offer], "Buy");
        ASSERT_TRUE(Game.WaitUntil([this] { return Game.Ui().IsOpen("UIMessageBox"); }));
        EXPECT_EQ(Answer(offer == 0 ? "Button1" : "Button2"),
                  TextTable::Get(offer == 0 ? "UI_Dormitory_Shop_TooDear" : "UI_Gacha_Shortage_Dia_Content"));
    }
    EXPECT_EQ(offers[0].RemainCount, 1);

    Game.Server.Answer("Dormitory/ShopBuy", "DormitoryShopBuy",
                       R"({"PID":1,"DormitoryShopInfos":{"21":1},
                           "RewardInfos":[{"DataIndex":17,"Value1":3,"Count":1}]})");
    // Both presses come before the answer. With the two refused ones this makes three requests,
    // not four.
    offers.WhenPressed(offers[0], "Buy");
    offers.WhenPressed(offers[0], "Buy");
    Settle();
    EXPECT_EQ(offers[0].RemainCount, 0);
    EXPECT_EQ(Game.Server.Bodies("Dormitory/ShopBuy").size(), 3u) << "the second tap sends nothing";

    Send({"Button_Shop_Back", "Button_Decoration"});
    EXPECT_EQ(It->DecorationInfo.ItemCellInfos.size(), 2u) << "the new floor is there at once";
}

TEST_F(DormitoryTest, WhatHasNoLimitNeverSellsOut) {
    // Enough coins for the coins not to decide. After 99 purchases each, only offers whose
    // BuyCount is 0, which means no limit, can still be bought.
    Game.Player().Items->SetupItemInfo({{ItemTable::DORMITORYCOIN_INDEX, {.Count = 1000}}});
    Open();
    Send({"Button_Shop", "Button_Shop_Tab_Item"});
    for (const auto& offer : It->ShopInfo.ItemCellInfos)
        Game.Player().Data.DormitoryShopInfos[offer.Data->Index] = 99;
    It->ShopInfo.Refresh(Game.Player());
    for (const auto& offer : It->ShopInfo.ItemCellInfos)
        EXPECT_EQ(offer.IsCanBuy, offer.Data->BuyCount == 0) << offer.Data->Index;
}

// Something may have been bought whose answer got lost.
TEST_F(DormitoryTest, WithTheAccountTheRoomIsFetchedBeforeTheNextPress) {
    Game.Server.Answer("Dormitory/ShopBuy", "DormitoryShopBuy", R"({"Error":643})");
    Open();
    Send({"Button_Shop"});
    auto& offers = It->ShopInfo.ItemCellInfos;
    ASSERT_EQ(offers[0].RemainCount, 1);
    // The answer tells that row 21 was bought once already, while the open shop still shows one
    // left.
    Game.Server.Answer("Dormitory/Get", "DormitoryGet", R"({"DormitoryShopInfos":{"21":1}})");
    Game.Server.Holds = true;  // or the room may be there before the press
    Game.Reply(ePacketType::AccountGet, Format(R"({{"PID":1,"ServerTime":{0}}})", Noon));
    // The press has to wait for the room that the account's reply made outdated. With the fresh
    // numbers nothing is left to buy, and so no purchase is sent.
    offers.WhenPressed(offers[0], "Buy");
    Game.Server.Holds = false;
    Settle();
    EXPECT_EQ(offers[0].RemainCount, 0);
    EXPECT_TRUE(Game.Server.Bodies("Dormitory/ShopBuy").empty());
}

TEST_F(DormitoryTest, TheSeasonHousesEveryHeroAndSellsAllThatIsNotGiven) {
    std::set<int32_t> students;
    std::set<ItemExtraData> sold;
    for (const DormitoryShopData& row : Service<DormitoryShopTable>()) sold.insert(row.ShopItemInfo.ExtraData);
    for (const DormitoryItemData& row : Service<DormitoryItemTable>()) {
        // Three digits at most: with six more for the place, a layout number stays below
        // 1'000'000'000 and fits into 32 bits.
        EXPECT_LT(row.Index, 1000);
        if (row.DormitoryItemType == eDormitoryItemType::Actor)
            students.insert(row.DormitoryItemTypeValue);
        else
            EXPECT_TRUE(row.IsBase || sold.contains(&row)) << row.Index;
    }
    // Heroes are matched by group, the value that student rows carry. Those without a class need
    // no row.
    for (const ActorData& hero : Service<ActorTable>())
        if (hero.ClassIndex) EXPECT_TRUE(students.contains(hero.Group)) << hero.Name;
}

}  // namespace
