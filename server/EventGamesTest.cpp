#include "server/EventGames.h"

#include "engine/base/Text.h"
#include "game/core/CRandom.h"
#include "game/data/ItemTable.h"
#include "game/net/PacketTypes.h"
#include "game/player/ZozovuActions.h"
#include "server/Events.h"
#include "server/PlayerView.h"
#include "server/Requests.h"
#include "server/TestServedSeason.h"

namespace {

constexpr int32_t Samples = 603, Chalk = 605, Dice = 606;
using Prizes = std::map<int32_t, int64_t>;  // by item

struct EventGames : TestServedSeason {
    int64_t Now = DateTime::Of(2026, 6, 8).Milliseconds;
    Account Mine;
    Prizes Won;  // by the last request

    void SetUp() override {
        TestServedSeason::SetUp();
        CRandom.Seed(1);
        Mine = NewAccount(Now);
        ASSERT_TRUE(Ask("Account/Get", ""));
    }
    bool Ask(const char* path, const std::string& fields) {
        Change change(Mine, Now);
        const bool isDone = Carry(path, *Json::Parse("{" + fields + "}"), change).Error == eErrorCode::None;
        Won.clear();
        for (const auto& reward : change.Rewards) Won[reward.DataIndex] += reward.Count;
        return isDone;
    }
    bool Work(int32_t slot) { return Ask("Event/ZozovuAddMaterial", Format(R"("Season":3001,"Slot":{0})", slot)); }
    bool Pick(int32_t slot) { return Ask("Event/GachaBoard", Format(R"("Season":7001,"Slot":{0})", slot)); }
    bool Roll() { return Ask("Event/MarbleRoll", R"("Season":8001)"); }
    int32_t& Held(int32_t item) { return Mine.ItemInfos[item].Count; }

    // The last of the set, its main prize, lies on the last slot.
    void LayBoard(int32_t slot, eEventGachaBoardSpecialType kind) {
        auto& board = Mine.EventGachaBoard;
        board.Round = 0;
        board.Geted.clear();
        for (int32_t i = 0; i < 25; i++) board.Slots.at(size_t(i)) = i + (i == slot ? int32_t(kind) : 0);
    }
};

}  // namespace

TEST_F(EventGames, RefuseWhatIsNotPaidForOrNotThere) {
    EXPECT_FALSE(Work(0) || Pick(0) || Roll());
    for (const int32_t item : {Samples, Chalk, Dice}) Held(item) = 100;
    EXPECT_FALSE(Work(-1) || Work(3) || Pick(-1) || Pick(25));
    EXPECT_FALSE(Ask("Event/MarbleRoll", R"("Season":7001)"));
    LayBoard(0, eEventGachaBoardSpecialType::Normal);
    EXPECT_TRUE(Work(0) && Pick(0) && Roll());
    EXPECT_FALSE(Pick(0));

    Now = DateTime::Of(2041, 1, 1).Milliseconds;
    EXPECT_FALSE(Work(0) || Pick(1) || Roll());
}

TEST_F(EventGames, TheThesisPaysEachLevelOnceWhicheverSlotIsTaken) {
    const Account fresh = Mine;
    for (const int32_t slot : {0, 1, 2}) {
        Mine = fresh;
        Held(Samples) = 200;
        Prizes all;
        while (Work(slot))
            for (const auto& [item, count] : Won) all[item] += count;
        EXPECT_EQ(PlayerView(Mine, Now).GetEventZozovuInfo()->GetCurrentStep(), 4) << slot;
        EXPECT_EQ(all[1], 100) << slot;  // diamonds come with levels only
        EXPECT_EQ(all[403], 2) << slot;
    }
}

TEST_F(EventGames, ASpecialSlotUncoversItsShapeOrMultiplies) {
    using enum eEventGachaBoardSpecialType;
    const struct {
        eEventGachaBoardSpecialType Kind;
        int32_t Slot;
        std::vector<int32_t> Uncovered;
        int64_t Diamonds;  // ten lie on slot 0, twenty on slot 9
    } cases[] = {
        {Normal, 0, {0}, 10},
        {Double, 0, {0}, 20},
        {Triple, 9, {9}, 60},
        {WLine, 6, {5, 6, 7, 8, 9}, 20},
        {HLine, 6, {1, 6, 11, 16, 21}, 0},
        {WHLine, 5, {0, 5, 6, 7, 8, 9, 10, 15, 20}, 30},
        {AroundLine, 5, {0, 1, 5, 6, 10, 11}, 10},
    };
    for (const auto& it : cases) {
        LayBoard(it.Slot, it.Kind);
        Held(Chalk) = 1;
        ASSERT_TRUE(Pick(it.Slot));
        EXPECT_EQ(Mine.EventGachaBoard.Geted, it.Uncovered) << EnumName(it.Kind);
        EXPECT_EQ(Won[1], it.Diamonds) << EnumName(it.Kind);
        EXPECT_EQ(Held(Chalk), 0);
    }
}

TEST_F(EventGames, TheMainPrizeWinsTheRestAndTheLastRoundIsTheEnd) {
    Held(Chalk) = 100;
    LayBoard(0, eEventGachaBoardSpecialType::Normal);
    ASSERT_TRUE(Pick(0) && Pick(24));
    EXPECT_EQ(Won[1], 20);
    EXPECT_EQ(Mine.EventGachaBoard.Round, 1);
    EXPECT_TRUE(Mine.EventGachaBoard.Geted.empty());

    for (int32_t pick = 0; pick < 75; pick++) Pick(pick % 25);
    EXPECT_TRUE(PlayerView(Mine, Now).GetEventGachaBoardInfo()->IsClearAllRound());
    EXPECT_FALSE(Pick(0));
}

TEST_F(EventGames, ARollPaysByTheBonusThatItBeganWith) {
    using enum eEventMarbleBonusType;
    const auto& squares = Service<EventMarbleTable>().Find(1)->ItemInfos;
    const auto last = int32_t(squares.size()) - 1;
    const struct {
        eEventMarbleBonusType Bonus;
        int32_t Home, Passed, Landed, Least, DiceLeft;
    } cases[] = {{None, 1, 0, 1, 1, 0},       {Double, 2, 0, 2, 1, 0}, {NoConsumeMaterial, 1, 0, 1, 1, 1},
                 {AllReward, 1, 1, 1, 1, 0},  {Plus1, 1, 0, 1, 2, 0},  {HomeReward1, 2, 0, 1, 1, 0},
                 {HomeReward2, 3, 0, 1, 1, 0}};
    for (const auto& it : cases) {
        std::set<int32_t> moves;
        for (int roll = 0; roll < 30; roll++) {
            Mine.EventMarble = {8001, last, int32_t(it.Bonus)};
            Held(Dice) = 1;
            ASSERT_TRUE(Roll());
            const int32_t move = Mine.EventMarble.Current - last;
            moves.insert(move);
            Prizes due;
            for (int32_t square = 0; square < move; square++)
                if (const int32_t times = square == 0 ? it.Home : square == move - 1 ? it.Landed : it.Passed)
                    due[squares[size_t(square)].DataIndex] += times * squares[size_t(square)].Count;
            EXPECT_EQ(Won, due) << EnumName(it.Bonus);
            EXPECT_EQ(Held(Dice), it.DiceLeft);
            EXPECT_NE(Mine.EventMarble.Bonus, int32_t(it.Bonus));
        }
        EXPECT_EQ(moves, (std::set{it.Least, it.Least + 1, it.Least + 2})) << EnumName(it.Bonus);
    }
}

// With what 21 won lessons bring, and nothing else.
TEST_F(EventGames, TheEveningPaysForTenTurnsOfEach) {
    Change lessons(Mine, Now);
    for (int lesson = 0; lesson < 21; lesson++) GrantEventMaterials(lessons);
    for (int32_t slot = 0; slot < 10; slot++)
        ASSERT_TRUE(Ask("Event/VaviGetSlotReward", Format(R"("Season":2001,"SlotIndex":{0})", slot)));
    ASSERT_TRUE(Ask("Event/DavuduAddMaterial", R"("Season":1001)"));
    while (Ask("Event/DavuduGetReward", R"("Season":1001)")) continue;
    EXPECT_GE(PlayerView(Mine, Now).GetEventDavuduInfo()->GetCurrentRewardSlotIndex(), 10);
    for (int turn = 0; turn < 10; turn++) ASSERT_TRUE(Work(1));
    EXPECT_GE(Held(Chalk), 10);
    EXPECT_GE(Held(Dice), 10);
}
