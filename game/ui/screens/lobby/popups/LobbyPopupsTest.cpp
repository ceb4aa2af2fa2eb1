/*
 * Checks the bag of currencies and the choice of a title, each opened over a splash picture by a
 * freshly logged-in account. The tests press real buttons in the view and compare rows, requests
 * and open screens. For the title the server's replies are held back, so that a test can act
 * between request and answer.
 */
#include "engine/base/Text.h"
#include "game/data/TextTable.h"
#include "game/net/PacketTypes.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/lobby/popups/UIChangeTitleModel.h"
#include "game/ui/screens/lobby/popups/UICurrencyListModel.h"
#include "game/ui/screens/lobby/popups/UICurrencyListView.h"

namespace {

// Five items, of which the bag lists three: 301 is used up, and one of the others is hidden.
// TitleInfos is empty, yet the hero still has the title worn from the start.
constexpr auto Account = R"({"PID":5,"NickName":"Mina","ServerTime":1000000,"Stamina":40,
    "CharacterInfos":{"10001":{"DataIndex":10001,"Exp":120}},"TitleInfos":[],
    "ItemInfos":{"1":{"Count":1250},"2":{"Count":48300},"102":{"Count":7},"5":{"Count":9},"301":{"Count":0}}})";

constexpr auto ChangeTitle = "Character/ChangeTitle";

struct LobbyPopups : GameTest {
    LobbyPopups() {
        Game->ShowBehind("Title/Splash");
        Game->Reply(ePacketType::Login, Account);
    }
};

}  // namespace

TEST_F(LobbyPopups, TheBagFollowsTheAccount) {
    const auto it = std::static_pointer_cast<UICurrencyListModel::Showing>(Game->Ui().Open("UICurrencyList"));
    const UIView& view = Game->Seen(*it);
    Game->ExpectReadable(view);
    Game->Picture("bag");
    ASSERT_EQ(it->Currencies.size(), 3u);  // what is hidden or used up isn't listed
    EXPECT_TRUE(view.Part("Tabs")->GetBelow<Toggle>()->On);
    SceneObject& cell = *view.Part("ScrollView")->Get<ScrollList>()->CellOf(1);
    // The second row is item 2 with 48300, shortened to thousands with one decimal.
    EXPECT_EQ(cell.GetBelow<UIText>()->Shown(), "48.3K");

    cell.Get<Button>()->Press();
    ASSERT_TRUE(Game->Ui().IsOpen("UITooltip"));
    Game->Ui().Close("UITooltip");

    // Nothing in this account belongs under the second tab, so the empty slot takes the place of
    // the list.
    it->Tabs.Tap(it->Tabs[1]);
    EXPECT_TRUE(it->Currencies.empty() && view.Part("EmptySlotCell")->ActiveSelf());
    Game->Picture("bag-empty");
    it->Tabs.Tap(it->Tabs[0]);
    // The change comes while the bag is open: the row of item 2 must go without opening it again.
    Game->Player().Items->SetupItemInfo({{2, {.Count = 0}}});
    Game->Run();
    EXPECT_EQ(it->Currencies.size(), 2u);
}

TEST_F(LobbyPopups, ATitleIsSentOnceAndOnlyWhenItIsAnother) {
    const auto open = [this] { return Game->Ui().Open<UIChangeTitleModel>(10001); };
    auto it = open();
    const UIView* view = &Game->Seen(*it);
    Game->ExpectReadable(*view);
    Game->Picture("titles");
    ASSERT_EQ(it->Titles.size(), 2u);
    // The first title is owned and worn, the second is neither.
    EXPECT_TRUE(it->Titles[0].IsSelect && it->Titles[0].IsHave && !it->Titles[1].IsHave);
    EXPECT_EQ(it->Titles[1].EffectValue, "+ 2%");
    // The worn title is still selected, so confirming closes the page without a request.
    Game->Press(*view, "ButtonConfirm");
    EXPECT_TRUE(it->Closed() && Game->Server.Asked().empty());

    it = open();
    view = &Game->Seen(*it);
    it->Titles.Tap(it->Titles[1]);
    // Holds the reply back, so that the second press falls into the time of waiting. The blocker
    // is up then, and only one request may be found below.
    Game->Server.Holds = true;
    Game->Press(*view, "ButtonConfirm");
    Game->Press(*view, "ButtonConfirm");
    EXPECT_TRUE(view->Part("Blocker")->ActiveSelf());
    // The refusal is prepared before the hold is lifted, so the waiting request gets this answer.
    Game->Server.Answer(ChangeTitle, "Error",
                        Format(R"({{"result":{0}}})", int32_t(eErrorCode::FailCharacterChangeTitle)));
    Game->Server.Holds = false;
    ASSERT_TRUE(Game->WaitUntil([&] { return Game->Ui().IsOpen("UIMessageBox"); }));
    EXPECT_EQ(Game->Server.Bodies(ChangeTitle), std::vector<std::string>{R"({"PID":1,"Group":10001,"Title":7})"});
    EXPECT_EQ(Game->Ui().Find<UIMessageBoxModel>()->Box.Text, TextTable::Get("Title_Explain_Lesson15"));
    // A refusal leaves the page open and usable, so that the player can choose again.
    EXPECT_FALSE(it->Closed() || it->BlockReasons.Any());
    Game->Confirm();
    Game->Run();
    ASSERT_TRUE(Game->WaitUntil([&] { return !it->BlockReasons.Any(); }));

    // The reply comes to a closed screen: it counts, and nothing else happens.
    Game->Server.Holds = true;
    Game->Press(*view, "ButtonConfirm");
    it->Close();
    Game->Server.Answer(ChangeTitle, "CharacterChangeTitle", R"({"PID":6,"Group":10001,"Title":7})");
    Game->Server.Holds = false;
    // The page is closed, so the arrival of the reply can only be seen in the hero's record.
    ASSERT_TRUE(
        Game->WaitUntil([&] { return Game->Player().Heroes->GetCharacterInfoByGroup(10001)->Title == 7; }));
    Game->Run(0.1);
    // Neither the page nor a message may have opened after the late reply.
    EXPECT_TRUE(Game->Ui().AllEvents().empty());
}

// The second argument asks for the preview: no row counts as owned or worn, and the button is off,
// so pressing it neither closes the page nor sends anything.
TEST_F(LobbyPopups, APreviewOfTitlesHasNoneToWear) {
    const auto it = Game->Ui().Open<UIChangeTitleModel>(10001, true);
    const UIView& view = Game->Seen(*it);
    EXPECT_TRUE(std::ranges::none_of(it->Titles, [](const auto& row) { return row.IsHave || row.IsSelect; }));
    EXPECT_TRUE(view.Part("ButtonConfirm")->Get<Button>()->Off);
    Game->Press(view, "ButtonConfirm");
    EXPECT_TRUE(!it->Closed() && Game->Server.Asked().empty());
}
