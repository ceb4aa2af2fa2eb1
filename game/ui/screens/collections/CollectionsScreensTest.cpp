/*
 * Tests the collection screens by feeding the game a login reply, opening a model with Seen and
 * then looking at its rows, its view and the requests that were asked of the server. Other tests
 * need no login: they check that tables refer to one another, or that StudyTimeOf and Research
 * reckon correctly at their limits. Tests that log in again within a loop close the screen at the
 * end of each turn, so that the next account starts with a new one.
 */
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TeacherTables.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerDataManager.h"
#include "game/testing/TestScreens.h"
#include "game/ui/screens/collections/book/UICharacterBookModel.h"
#include "game/ui/screens/collections/comics/ComicsModels.h"
#include "game/ui/screens/collections/comics/UI4CutControlModel.h"
#include "game/ui/screens/collections/major/UIIntensiveMajorEnchantResultModel.h"
#include "game/ui/screens/collections/major/UIIntensiveMajorModel.h"
#include "game/ui/screens/collections/major/UIIntensiveMajorSelectTeacherModel.h"

namespace {

struct Collections : ScreenTest {
    // The account text is a bare run of JSON members without outer braces, since it is put in
    // after CharacterInfos inside the same object. Doubled braces are how Format writes a single
    // one. The fixed ServerTime gives the study tests a known clock to count from.
    void LogIn(std::string_view account) {
        Game->Reply(ePacketType::Login, Format(R"({{"PID":0,"ServerTime":1781060400000,
            "CharacterInfos":{{"10001":{{"DataIndex":10001}}}},{0}}})",
                                               account));
    }
};

}  // namespace

TEST_F(Collections, TheAlbumListsWhatCanBeClaimedFirstAndWhatHasBeenLast) {
    // Entry 1 is already claimed and hero 10001 alone completes no set, so an open row comes first
    // and entry 1 last. The size check keeps first and last from being the same row.
    LogIn(R"("Collections":[1])");
    const auto it = Seen<UICharacterBookModel>(eCharacterBookType::Student);
    ASSERT_GE(it->CellInfos.size(), 2u);
    EXPECT_EQ(it->CellInfos[0].Claim, eClaim::Open);
    EXPECT_EQ(it->CellInfos[it->CellInfos.size() - 1].Data->Index, 1);

    // A tap on a row that cannot be claimed yet shows its reward and must send nothing.
    it->CellInfos.Tap(it->CellInfos[0]);
    EXPECT_TRUE(Game->Ui().IsOpen("UITooltip"));
    EXPECT_TRUE(Game->Server.Asked().empty());
}

TEST_F(Collections, EveryCardHasItsPageAndItsEntry) {
    // Cards are matched by group, so several cards of one group are satisfied by the same page and
    // the same entry. The entry must also link to a skill, as a row without one opens no tooltip.
    for (const CardData& card : Service<CardTable>()) {
        EXPECT_TRUE(std::ranges::any_of(Service<CharacterBookTable>(), [&](const CharacterBookData& page) {
            return std::ranges::count(page.CardGroups, card.Group) > 0;
        })) << card.Group;
        EXPECT_TRUE(std::ranges::any_of(
            Service<CharacterCollectionTable>(),
            [&](const CharacterCollectionData& row) { return row.Card == card.Group && row.LinkSkillData; }))
            << card.Group;
    }
}

TEST_F(Collections, TheYearbookShowsTheSkillOfEveryTeacher) {
    for (const TeacherData& teacher : Service<TeacherTable>())
        EXPECT_TRUE(std::ranges::any_of(Service<CharacterCollectionTable>(), [&](const auto& row) {
            return row.LinkSkillData && row.LinkSkillData->Group == teacher.CombineSkillGroup;
        })) << teacher.Name;
}

TEST_F(Collections, ComicsAreBoughtInOrderAndThePriceIsLookedAtFirst) {
    // Both turns press the second comic while the first is still unbought. It costs 2 tokens: with
    // 1 the price check answers, with 2 that check passes and the one for order answers. This
    // proves which is looked at first.
    for (const auto& [tokens, told] : {std::pair(1, "You need more"), std::pair(2, "Borrow the previous one")}) {
        LogIn(Format(R"("ItemInfos":{{"801":{{"Count":{0}}}}})", tokens));
        const auto it = Seen<UIComicsActorStoryListModel>(Service<ActorTable>().Find(10001));
        EXPECT_TRUE(it->CellInfos[1].IsBlockPre && !it->CellInfos[0].IsBlockPre);
        it->CellInfos.WhenPressed(it->CellInfos[1], "Open");
        EXPECT_TRUE(Answer().starts_with(told)) << tokens;
        it->Close();
    }
    // Both refusals are decided on the client.
    EXPECT_TRUE(Game->Server.Asked().empty());
}

TEST_F(Collections, AComicWaitsForEachCutAndBeginsAnewTheNextTime) {
    // Comic 1 comes twice in a row, so its second turn shows that the cuts are counted from the
    // start again.
    for (const int32_t comic : {1, 1, 11, 12}) {
        const auto it = Seen<UI4CutControlModel>(Service<ComicsTable>().Find(comic));
        ASSERT_TRUE(Game->WaitUntil([&it] { return it->View->Part("ButtonNext") != nullptr; }, 20));
        int cuts = 0;
        // Three quick presses in a turn must move on by one cut only, so four turns of half a
        // second close the comic. The limit of nine ends the loop if the screen never closes.
        for (; cuts < 9 && !it->Closed(); cuts++) {
            for (int hasty = 0; hasty < 3; hasty++) it->View->Press("ButtonNext");
            Game->Run(0.5);
        }
        EXPECT_EQ(cuts, 4) << comic;
    }
}

TEST_F(Collections, AStudyPaysAfterTenMinutesAndStopsWhenItIsFull) {
    // Each case gives the elapsed milliseconds, the text, whether a reward can be had and whether
    // the study is full at 48 hours. A negative time reads as zero, one millisecond short of ten
    // minutes pays nothing yet, and 90 hours is held at 48:00:00.
    const std::tuple<int64_t, const char*, bool, bool> cases[] = {
        {-5000, "00:00:00", false, false},         {10 * OneMinute - 1, "00:09:59", false, false},
        {10 * OneMinute, "00:10:00", true, false}, {25 * OneHour + 1000, "25:00:01", true, false},
        {48 * OneHour, "48:00:00", true, true},    {90 * OneHour, "48:00:00", true, true}};
    for (const auto& [elapsed, text, pays, isFull] : cases) {
        const StudyTime time = StudyTimeOf(elapsed, 48);
        EXPECT_TRUE(time.Text.ends_with(text)) << time.Text;
        EXPECT_EQ(std::pair(time.IsCanGetReward, time.Rate == 1), std::pair(pays, isFull)) << text;
    }
}

TEST_F(Collections, AStudyLeavesNoSecondOut) {
    // The study began 900 ms before the login's ServerTime, so its seconds turn over out of step
    // with the clock.
    LogIn(R"("IntensiveMajorInfo":{"Teacher":1,"StartTime":1781060399100})");
    const auto it = Seen<UIIntensiveMajorModel>();
    std::vector<std::string> told, all;
    const auto hear = [&told](const StudyTime& time) { told.push_back(time.Text.substr(time.Text.size() - 2)); };
    it->Time.Subscribe(hear, Game->Life);
    Game->Run(30, 0.09);  // of which no number makes a second
    // Builds the expected texts by counting up from the first one heard, as many as were heard:
    // 00, 01, 02 and so on. A second skipped or told twice makes the lists differ. The run stays
    // below a minute, so the count need not wrap at 60.
    for (const std::string& first = told.front(); all.size() < told.size();)
        all.push_back(Format("{0:00}", std::stoi(first) + int(all.size())));
    EXPECT_EQ(told, all);
}

TEST_F(Collections, AFullStudyCallsForThePlayerAsLongAsItIsOfUse) {
    const std::string complete = "[999,999,999,999,999,999,999,999]";
    for (const std::string& levels : {std::string("[]"), complete}) {
        // A start at 1 ms makes the study long since full in both turns, so the levels alone
        // decide whether the red dot is lit. With the highest levels for all five weapon types
        // there is nothing left to gain from a reward.
        LogIn(Format(R"("IntensiveMajorInfo":{{"Teacher":1,"StartTime":1,
            "Levels":{{"1":{0},"2":{0},"3":{0},"4":{0},"5":{0}}}}})",
                     levels));
        const auto it = Seen<UIIntensiveMajorModel>();
        EXPECT_EQ(it->View->Part("RedDotButtonReward")->ActiveInTree(), levels != complete);
        it->Close();
    }
}

TEST_F(Collections, AResearchSpendsAllThatIsHeldUpToAHundredTries) {
    // The cases give the amount held, then the tries, the cost and whether it can be paid. A try
    // costs 30, so 95 gives 3 tries for 90. Holding 29 still offers one try, marked as too dear,
    // and 3500 would give 116 tries but is cut to 100.
    const std::tuple<int32_t, int32_t, int32_t, bool> cases[] = {
        {29, 1, 30, false}, {30, 1, 30, true}, {95, 3, 90, true}, {3500, 100, 3000, true}};
    for (const auto& [held, tries, cost, isAffordable] : cases) {
        const Research research(held);
        EXPECT_EQ(std::tuple(research.Tries, research.Cost, research.IsAffordable),
                  std::tuple(tries, cost, isAffordable));
    }
}

TEST_F(Collections, AResultBearsWithAReplyThatTellsOfFewerSlots) {
    LogIn(R"("IntensiveMajorInfo":{"Teacher":1,"StartTime":1,"Levels":{"1":[5,0,0,0,0,0,0,0]}})");
    // The reply's lists name one slot, yet all eight must get a row. The last is in neither list
    // and shows the level the account holds, 0.
    const auto it = Seen<UIIntensiveMajorEnchantResultModel>(eWeaponType::Sword, std::vector{3}, std::vector{2});
    ASSERT_EQ(it->CellInfos.size(), 8u);
    EXPECT_EQ(it->CellInfos[0].TextName, "Min. physical attack +1.2% → 2%");
    EXPECT_EQ(it->CellInfos[7].TextLevel, "Lv.0");
}

TEST_F(Collections, AStudyThatCannotBeStartedClosesItsScreen) {
    // An account without a study makes the screen ask for a start as it opens. Once the error has
    // been told, the screen must close without a press of its own.
    LogIn(R"("ItemInfos":{})");
    Game->Server.Answer("IntensiveMajor/Start", "IntensiveMajorStart", R"({"Error":1})");
    const auto it = Game->Ui().Open<UIIntensiveMajorModel>();
    Answer();
    EXPECT_TRUE(Game->WaitUntil([&it] { return it->Closed(); }, 20));
}

TEST_F(Collections, OnlyAnotherTeacherWhoIsOpenIsAskedFor) {
    LogIn(R"("IntensiveMajorInfo":{"Teacher":1,"StartTime":1})");
    const auto it = Seen<UIIntensiveMajorSelectTeacherModel>();
    // The second teacher is not open to this account, so the tap leaves the choice on the first,
    // with whom the study is under way.
    it->CellInfos.Tap(it->CellInfos[1]);
    EXPECT_EQ(it->CellInfos.Selected(), &it->CellInfos[0]);
    // A tap on the chosen row takes the choice back. Confirm must then do nothing, even when its
    // event is sent straight to the view.
    it->CellInfos.Tap(it->CellInfos[0]);
    EXPECT_TRUE(it->View->Part("ButtonConfirm")->Get<Button>()->Off) << "nobody is chosen";
    it->View->OnClickEvent("Confirm");
    EXPECT_FALSE(it->Closed());
    // Confirming the teacher who already leads the study closes the screen without a request.
    it->CellInfos.Tap(it->CellInfos[0]);
    it->View->OnClickEvent("Confirm");
    EXPECT_TRUE(it->Closed() && Game->Server.Asked().empty());
}

TEST_F(Collections, TheChoiceOfATeacherFollowsTheStudy) {
    LogIn(R"("IntensiveMajorInfo":{"Teacher":1,"StartTime":1})");
    const auto it = Seen<UIIntensiveMajorSelectTeacherModel>();
    // Copied out before the reply arrives, since the rows may be made anew when the account
    // changes.
    const int32_t other = it->CellInfos[1].Data->Index;
    Game->Reply(ePacketType::AccountGet, Format(R"({{"PID":1,"ServerTime":1781060400000,
        "IntensiveMajorInfo":{{"Teacher":{0},"StartTime":1}}}})",
                                                other));
    Game->Run();
    EXPECT_TRUE(it->CellInfos[1].IsStudying && !it->CellInfos[0].IsStudying);
    EXPECT_EQ(it->CellInfos.Selected(), &it->CellInfos[0]) << "the player's choice";
}
