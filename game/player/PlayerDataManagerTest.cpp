/*
 * Plays server replies, as JSON, into a test player and checks what the account holds and what its
 * events tell afterwards. The tests fall into three groups: that one reply is told once and
 * complete, that a refresh or another login leaves nothing behind that it shouldn't while kept
 * records stay the same objects, and that stamina and the date follow the server's clock. Time
 * stands still unless a test moves Clock.Now or sets the server's time with At, and the frame
 * check runs when Loop.Frame is called.
 */
#include "game/player/PlayerDataManager.h"

#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/player/Stamina.h"
#include "game/player/TestPlayer.h"

namespace {

// Holds some things on purpose that must not arrive: item 999, which has no row, the deck with key
// -1, and one of the two stages. The hero is worn in on all sides, with equipment, a card and a
// gem, so that later tests can see these links go.
constexpr auto Account = R"({"PID":5,"NickName":"Mina","ServerTime":1000000,"Stamina":40,
    "CharacterInfos":{"100":{"DataIndex":101,"Exp":120,"EquipInfos":[7],"Cards":[50,0,0]}},
    "ItemInfos":{"1":{"Count":300},"999":{"Count":1}},
    "EquipInfos":{"7":{"DataIndex":1,"Level":3,"EquipActorGroup":100,"Gems":[70,0,0,0,9]},
                  "8":{"DataIndex":2,"Level":1}},
    "CardInfos":{"50":{"DataIndex":501,"Level":2}},
    "DeckInfos":{"0":[100,0,0,55],"-1":[1,2,3]},"TitleInfos":[],"IAPFirstBonus":2,
    "StageInfos":{"4":{"ClearCount":1},"5":{"ClearCount":1}}})";

class PlayerDataManagerTest : public TestPlayer {};

}  // namespace

TEST_F(PlayerDataManagerTest, TellsOfAReplyOnceWhenAllOfItIsThere) {
    // The order of the words in this string is checked along with the words: the stamina property
    // comes before the events, and the login after the items.
    std::string told;
    Player.WhenChangeItemInfo.Subscribe(
        [&](const auto& items) { told += " items" + std::to_string(items.size()); }, Life);
    Player.Stamina.Subscribe([&](int stamina) { told += " stamina" + std::to_string(stamina); }, Life);
    Player.WhenLogin.Subscribe(
        [&] {
            // Checks from inside the event that the records are complete when it is told, not just
            // when Reply returns.
            told += " login";
            EXPECT_EQ(Player.Items->GetItemCount(1), 300);
            EXPECT_EQ(Player.Heroes->GetCharacterInfoByGroup(100)->GetLevel(), 2);
            EXPECT_EQ(Player.Items->GetEquipInfo(100, eEquipPart::Weapon)->UniqueIndex, 7u);
            EXPECT_TRUE(Player.Shop->IsGetedFirstIAPBonus());
        },
        Life);
    // Subscribing to Stamina already tells its present value, which is not part of the reply.
    told.clear();
    Reply(ePacketType::Login, Account);
    EXPECT_EQ(told, " stamina40 items2 login");  // gold and stamina; no table knows item 999
    // The login doesn't take over the 5 of the account, while a refresh does take its number, as
    // the next test shows with 6.
    EXPECT_EQ(Player.PID(), 0);
    EXPECT_EQ(Player.Heroes->GetDeckInfo(0)->ActorGroups[0], 100);
    // Deck 0 alone: a negative key is skipped by SetupDeckInfo.
    EXPECT_EQ(Player.Data.DeckInfos.size(), 1u);
    EXPECT_EQ(Player.Data.StageInfos.size(), 1u);

    told.clear();
    Reply(ePacketType::ItemConsume, R"({"PID":1,"ItemInfos":{"1":{"Count":200}},
        "RewardInfos":[{"DataIndex":1,"Count":5},{"DataIndex":1,"Count":6},{"DataIndex":14,"Count":2}]})");
    // Gold is named three times in the reply, yet counts as one changed row, and the whole reply
    // is told once.
    EXPECT_EQ(told, " items2");
    // The count of 200 is set first and the rewards come on top: 200 + 5 + 6 = 211.
    EXPECT_EQ(Player.Items->GetItemCount(1), 211);
    EXPECT_EQ(Player.Items->GetItemCount(15), 2);  // a gem that was there already
}

TEST_F(PlayerDataManagerTest, KeepsObjectsOnARefreshAndNothingOfAnotherPlayer) {
    Reply(ePacketType::Login, Account);
    Reply(ePacketType::ComicsBuy, R"({"PID":1,"ComicsInfos":{"3":9}})");
    Reply(ePacketType::DormitoryGet, R"({"DormitoryItemInfos":{"4":1}})");
    // Held as an open screen would hold them, to compare the objects and not just their values.
    const auto hero = Player.Heroes->GetCharacterInfoByGroup(100);
    const auto equip = Player.Items->GetEquipInfo(8);

    // Screens go on with the objects that they hold.
    Reply(ePacketType::AccountGet, R"({"PID":6,"CharacterInfos":{"100":{"DataIndex":106}},
        "EquipInfos":{"8":{"DataIndex":2,"Level":9}}})");
    EXPECT_EQ(Player.Heroes->GetCharacterInfoByGroup(100), hero);
    // Row 106 belongs to the same group as 101, so the hero is kept and changed in place.
    EXPECT_EQ(hero->Data->Level, 6);
    EXPECT_EQ(equip->Level, 9);
    // The refresh names equipment 8 only, so 7 is gone although the hero wore it.
    EXPECT_EQ(Player.Items->GetEquipInfo(7), nullptr);
    EXPECT_EQ(Player.PID(), 6);
    EXPECT_FALSE(Player.Data.IsGetedDormitoryInfos) << "the dormitory may have changed as well";

    Reply(ePacketType::Login, "{}");
    EXPECT_TRUE(Player.Heroes->GetAllCharacterInfos().empty());
}

TEST_F(PlayerDataManagerTest, ARefreshLeavesNothingOldAndTellsWhatHasGone) {
    Table("Class", "Index\n1");
    Table("Curriculum", "Index\n1");
    Login(Account);
    Player.Progress->SetupClassInfo({{1, {4}}});
    Player.Progress->SetupCurriculumInfos({{1, {2}}});
    const auto card = Player.Items->GetCardInfo(50);
    // Starts with the 300 of the login. The item added below is another row, so the next entry can
    // only come from the refresh.
    std::vector gold{Player.Items->GetItemCount(1)};
    const auto count = [&](const ChangedKeys<int32_t>& items) {
        if (items.Has(1)) gold.push_back(Player.Items->GetItemCount(1));
    };
    Player.WhenChangeItemInfo.Subscribe(count, Life);
    Player.Items->AddItemInfo(30, 1);

    // The keys of hero and card are 1 here instead of 100 and 50. The records must still be found
    // by the group of their rows, and the slots, gems and deck places that are left out must end
    // up empty.
    Reply(ePacketType::AccountGet, R"({"CharacterInfos":{"1":{"DataIndex":101}},"EquipInfos":{"7":{"DataIndex":1}},
        "CardInfos":{"1":{"DataIndex":501}},"DeckInfos":{"0":[]}})");
    // The refresh names no items, so gold has gone: its key is told and its count then reads 0.
    EXPECT_EQ(gold, (std::vector{300, 0}));
    EXPECT_EQ(Player.Items->GetCardInfo(50), card);  // whatever its key
    EXPECT_EQ(Player.Heroes->GetCardEquipCharacterInfo(*card), nullptr);
    EXPECT_EQ(Player.Items->GetEquipInfo(100, eEquipPart::Weapon), nullptr);
    EXPECT_FALSE(Player.Items->GetEquipInfo(7)->IsGemEquipped());
    EXPECT_EQ(Player.Heroes->GetDeckInfo(0)->ActorGroups[0], 0);
    // The class was at level 4 and is back at 1, unlike the curriculum, which keeps its 2 until
    // the next login.
    EXPECT_EQ(Player.Progress->GetClassInfo(1)->Level, 1);
    EXPECT_EQ(Player.Progress->GetCurriculumLevel(1), 2);  // these are only added to
    Login("{}");
    EXPECT_EQ(Player.Progress->GetCurriculumLevel(1), 0);
}

// As when a merge has used it up in a reply that never came.
TEST_F(PlayerDataManagerTest, ACostumeThatTheAccountNoLongerNamesIsGone) {
    Table("Costume", "Index\n1");
    Table("Effect", "Index\n9");
    Login(R"({"CostumeInfos":{"1":{"DataIndex":1,"Option":9},"2":{"DataIndex":1,"Option":9}}})");
    const auto kept = Player.Items->GetCostumeInfo(1);
    Reply(ePacketType::AccountGet, R"({"CostumeInfos":{"1":{"DataIndex":1,"Option":9}}})");
    // The first half matters: without it two null pointers would pass as the same costume.
    EXPECT_TRUE(kept && Player.Items->GetCostumeInfo(1) == kept);
    EXPECT_FALSE(Player.Items->GetCostumeInfo(2));
}

TEST_F(PlayerDataManagerTest, BoardsAndPassAreThoseOfWhoIsLoggedIn) {
    Table("Common", "Index|BattlePassExp\n1|100");
    Table("BattlePass", "Index|Season\n1|1");
    // A reference to the field, not a copy of the pointer, so it shows the pass of each login in
    // turn. It holds because a new account is assigned into the same Data.
    const std::shared_ptr<BattlePassInfo>& pass = Player.Data.BattlePass;
    Login("{}");
    EXPECT_EQ(pass, nullptr);
    Login(R"({"BattlePassInfos":{"Season":1,"Exp":250,"IsOpen1":true},"Attendance7":{"DataIndex":2}})");
    // At 100 a level, 250 points make level 2 with 50 left over, which is the rate of 0.5 below.
    EXPECT_EQ(pass->GetLevel(), 2);
    EXPECT_TRUE(pass->IsOpen2);
    EXPECT_FLOAT_EQ(pass->GetExpRate(), 0.5f);
    EXPECT_NE(Player.Data.Attendance7, nullptr);
    Reply(ePacketType::AccountGet, R"({"BattlePassInfos":{"Season":9}})");  // no such season
    EXPECT_EQ(Player.Data.Attendance7, nullptr);
    Login("{}");
    EXPECT_EQ(pass, nullptr);
}

TEST_F(PlayerDataManagerTest, ANewAccountHasThreeEmptyDecks) {
    Table("Class", "Index\n1");
    // Begins with a filled account, so that the empty decks and the missing hero prove that the
    // old one has gone.
    Login(Account);
    Reply(ePacketType::AccountCreate, "{}");
    EXPECT_EQ(Player.Data.DeckInfos.size(), 3u);
    EXPECT_EQ(Player.Heroes->GetDeckInfo(0)->ActorGroups[0], 0);
    EXPECT_EQ(Player.Heroes->GetFirstCharacterInfo(), nullptr);
    EXPECT_EQ(Player.Progress->GetClassInfo(1)->Level, 1);
}

TEST_F(PlayerDataManagerTest, StaminaComesBackByTheServersClock) {
    // In the first case three periods have passed but two points fill 98 to 100. The start still
    // moves on by three periods, and with the stamina full nothing more comes, hence -1. In the
    // last one the clock stands a second before the start, so the wait is a period and that
    // second.
    const int64_t period = STAMINA_RECOVERY_MILLISECONDS;
    struct {
        int32_t Stamina;
        int64_t Elapsed;
        int32_t Then;
        int64_t Start, Remain;  // of the running period, and what is left of it
    } cases[] = {
        {98, 3 * period + 1000, 100, 3 * period, -1},
        {100, 2 * period, 100, 2 * period, -1},
        {120, 10, 120, 0, -1},
        {50, period, 51, period, period},
        {50, period - 1, 50, 0, 1},
        {50, -1000, 50, 0, period + 1000},
    };
    for (const auto& it : cases) {
        At({1'000'000'000 + it.Elapsed});
        // No guard is held, so the telling brings the stamina up to date before the call returns.
        Player.SetupStamina(it.Stamina, 1'000'000'000);
        EXPECT_EQ(Player.Stamina, it.Then) << it.Stamina;
        EXPECT_EQ(int64_t(Player.Data.StaminaRecoveryStartTime) - 1'000'000'000, it.Start) << it.Stamina;
        EXPECT_EQ(Player.StaminaRecoveryRemainTime, it.Remain) << it.Stamina;
    }
    // Nobody has to ask.
    Player.SetupStamina(10, 1'000'000'000);
    At({1'000'000'000});
    // 601 seconds are two periods of 300 and one second more, so 10 becomes 12 by the frames
    // alone.
    Clock.Now += 2 * 300 + 1;
    for (int frame = 0; frame < 11; frame++) Loop.Frame(0.1);
    EXPECT_EQ(Player.Stamina, 12);
    EXPECT_EQ(Player.Items->GetItemCount(2), 12);
}

TEST_F(PlayerDataManagerTest, TheWaitForStaminaLeavesNoSecondOut) {
    // 990 ms of the 300 seconds have passed at the start, which leaves 299010 ms and tells 299.
    // The 300 frames take 9 seconds and end at 290010 ms, so each second from 299 down to 290 must
    // come exactly once.
    std::vector<int64_t> told;
    At({1'000'000'000});
    Player.SetupStamina(10, 1'000'000'000 - 990);
    Player.StaminaRecoveryRemainTime.Subscribe([&](int64_t left) { told.push_back(left / OneSecond); }, Life);
    for (int frame = 0; frame < 300; frame++) {
        Clock.Now += 0.03;  // no number of these makes a second
        Loop.Frame(0.03);
    }
    EXPECT_EQ(told, std::vector<int64_t>({299, 298, 297, 296, 295, 294, 293, 292, 291, 290}));
}

// The lobby would keep it for the whole day.
TEST_F(PlayerDataManagerTest, AnAccountThatCrossesMidnightOnItsWayIsYesterdays) {
    // One second before midnight in Korea, which is nine hours ahead of UTC.
    const DateTime beforeMidnight = DateTime::Of(2026, 6, 10, 14, 59, 59);
    std::string fault;
    const std::string account = R"({"ServerTime":)" + std::to_string(beforeMidnight.Milliseconds) + "}";
    // The request was sent two seconds ago, so by now it is 00:00:01 of the next day there, while
    // the account keeps the date of the server's answer.
    ASSERT_TRUE(Player.Take(ePacketType::AccountGet, account, Clock.Now - 2, fault)) << fault;
    EXPECT_NE(Player.LastGetPlayerInfoKrTime.Date(), Player.GetCurrentServerKrTime().Date());
}
