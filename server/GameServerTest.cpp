#include "server/GameServer.h"

#include <chrono>
#include <regex>
#include <set>
#include <sstream>
#include <thread>

#include <gtest/gtest.h>
#include <httplib.h>

#include "engine/base/TestFolder.h"
#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Files.h"
#include "engine/platform/Http.h"
#include "engine/platform/TestDevice.h"
#include "game/core/IConfirmBox.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ProgressTables.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/AcademyRequests.h"
#include "game/net/requests/AccountRequests.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/net/requests/EventRequests.h"
#include "game/net/requests/GachaRequests.h"
#include "game/net/requests/GearRequests.h"
#include "game/net/requests/PassRequests.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/net/requests/ShopRequests.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/AccountDigest.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/services/ITokenSource.h"
#include "game/services/local/LocalServices.h"
#include "game/services/local/LocalUserId.h"
#include "server/TestSeason.h"

namespace {

// Somebody with a phone, and whatever keeps the account on it.
struct Player : ITokenSource, IConfirmBox {
    Player(const std::filesystem::path& folder, char name, int port)
        : Phone(std::make_unique<TestDevice>(folder / std::string(1, name))),
          Server({eMainServerType::Localtunnel, Format("http://127.0.0.1:{0}/", port), ""}, *Phone, Program, Mine,
                 *this, *this),
          Token(std::string(40, name)) {}

    Task<std::optional<std::string>> GetUserToken() override { co_return Token; }
    Task<> OpenConfirm(std::string title, std::string) override {
        Boxes.push_back(std::move(title));
        if (WhenBoxOpens) WhenBoxOpens();
        co_return;
    }
    Task<> OpenConfirmOverlay(std::string title, std::string text) override { return OpenConfirm(title, text); }

    auto Login(int accountType = 1) {
        return Server.Send(CS_Login{.DUID = Phone->Id, .AccountType = accountType});
    }

    std::unique_ptr<TestDevice> Phone;
    App Program{*Phone};
    SettingsStore Store{Phone->DataFolder / "settings.json", Program};
    LocalSettingsController Settings{Store};
    PlayerDataManager Mine{*Phone, Settings};
    MainServerHandler Server;
    std::optional<std::string> Token;
    std::vector<std::string> Boxes;  // that were shown, and confirmed at once
    std::function<void()> WhenBoxOpens;
};

using enum eAchievementMissionType;
// What whoever asked counts itself. Battles are counted by each of their heroes.
using Counts = std::map<eAchievementMissionType, uint32_t>;

// One request after the other, of a new player who is given what they cost. Each has to succeed. Those that only
// hand something out are told as claims, with a way to send them again.
void SendEverything(MainServerHandler& server, GameServer& host, auto setDeveloper, auto does, auto claims) {
    setDeveloper(true);
    for (const int item :
         {1, 2, 6, 7, 8, 16, 19, 24, 25, 43, 47, 70, 83, 92, 94, 101, 102, 103, 105, 108, 109, 301, 302, 303})
        does("Item/Add", server.Send(CS_ItemAdd{.DataIndex = item, .Count = 100'000}));
    does("Item/Add", server.Send(CS_ItemAdd{.DataIndex = 74, .Count = 1}));  // a token for the wheel
    for (int i = 0; i < 5; i++) does("Equip/Add", server.Send(CS_EquipAdd{.DataIndex = 500}));
    does("Card/Add", server.Send(CS_CardAdd{.Group = 80, .Count = 3}));
    does("Card/Add", server.Send(CS_CardAdd{.Group = 81, .Count = 9}));
    does("Gem/Add", server.Send(CS_GemAdd{.DataIndex = 600}));
    does("Gem/Add", server.Send(CS_GemAdd{.DataIndex = 600}));  // becomes material
    for (int i = 0; i < 3; i++)
        does("Character/AddCostume", server.Send(CS_CharacterAddCostume{.Index = 800, .Value1 = 0}));
    for (const int token : {75, 76, 77})
        does("Item/Add", server.Send(CS_ItemAdd{.DataIndex = token, .Count = 1}));  // for the games
    does("Title/Add", server.Send(CS_TitleAdd{.DataIndex = 60}));
    does("Title/Add", server.Send(CS_TitleAdd{.DataIndex = 61}));
    does("Title/Remove", server.Send(CS_TitleRemove{.DataIndex = 61}));
    does("Equip/Remove", server.Send(CS_EquipRemove{.UId = 5}));
    does("Gem/Add", server.Send(CS_GemAdd{.DataIndex = 601}));
    does("Gem/Remove", server.Send(CS_GemRemove{.DataIndex = 601}));
    does("Card/Remove", server.Send(CS_CardRemove{.CardGroup = 81}));
    does("Card/Add", server.Send(CS_CardAdd{.Group = 81, .Count = 9}));
    does("Deck/Set", server.Send(CS_DeckSet{.Index = 1, .Actor1 = 1}));
    setDeveloper(false);

    does("Character/ExpUp", server.Send(CS_CharacterExpUp{.Group = 1, .ItemCount1 = 10}));
    does("Character/ChangeTitle", server.Send(CS_CharacterChangeTitle{.Group = 1, .Title = 60}));
    does("Character/ChangeTitle, back to its own", server.Send(CS_CharacterChangeTitle{.Group = 1, .Title = 0}));
    does("Character/BuySkin", server.Send(CS_CharacterBuySkin{.Skin = 21}));
    does("Character/SetSkin", server.Send(CS_CharacterSetSkin{.Group = 1, .Skin = 21}));
    does("Skill/LevelUp", server.Send(CS_SkillLevelUp{.Group = 900, .Count = 1}));
    does("Skill/SetStartSkill", server.Send(CS_SetStartSkill{.Actor = 1, .Group = 900}));
    does("Class/LevelUp", server.Send(CS_ClassLevelUp{.Index = 1}));
    does("Deck/SetMulti", server.Send(CS_DeckSetMulti{.Decks = {{1, {3, 0, 1}}, {2, {2, 0, 0}}}}));

    does("Equip/Equip", server.Send(CS_Equip{.Group = 1, .Uid = 1}));
    does("Equip/Equip, in place of the first", server.Send(CS_Equip{.Group = 1, .Uid = 2}));
    does("Equip/Equip, from another hero", server.Send(CS_Equip{.Group = 2, .Uid = 2}));
    does("Equip/Unequip", server.Send(CS_Unequip{.Group = 2, .Uid = 2}));
    does("Equip/LevelUp", server.Send(CS_EquipLevelUp{.UId = 1, .Count = 2}));
    does("Equip/EquipLock", server.Send(CS_EquipLock{.Uid = 1, .State = true}));
    does("Equip/EquipGemSlotOpen", server.Send(CS_EquipGemSlotOpen{.UId = 1}));
    does("Equip/EquipGem", server.Send(CS_EquipGem{.UId = 1, .GemDataIndex = 600, .Slot = 1}));
    does("Equip/UnequipGem", server.Send(CS_UnequipGem{.UId = 1, .GemDataIndex = 600, .Slot = 1}));
    does("Equip/GradeUp", server.Send(CS_EquipGradeUp{.UId = 1, .Materials = {2}}));
    does("Equip/Disassemble", server.Send(CS_EquipDisassemble{.UIds = {3, 4}}));
    does("Equip/PlusEquipInvenSize", server.Send(CS_EquipInventorySize()));
    does("Gem/LevelUp", server.Send(CS_GemLevelUp{.DataIndex = 600, .Count = 3}));
    does("Gem/LevelUpMax", server.Send(CS_GemLevelUpMax{.DataIndex = 600}));
    does("Gem/Convert", server.Send(CS_GemConvert{.DataIndex = 600, .Count = 1}));

    does("Card/LevelUp", server.Send(CS_CardLevelUp{.CardGroup = 80, .Count = 2}));
    does("Card/GradeUp", server.Send(CS_CardGradeUp{.CardGroup = 80}));
    does("Card/Equip", server.Send(CS_CardEquip{.CardGroup = 80, .ActorGroup = 1, .SlotIndex = 2}));
    does("Card/Equip, from another hero",
         server.Send(CS_CardEquip{.CardGroup = 80, .ActorGroup = 2, .SlotIndex = 0}));
    does("Card/Unequip", server.Send(CS_CardUnequip{.CardGroup = 80, .ActorGroup = 2, .SlotIndex = 0}));
    does("Card/Convert", server.Send(CS_CardConvert{.CardGroup = 81, .Count = 2}));
    does("Card/ConvertAll", server.Send(CS_CardConvertAll{.CardGroups = {81}}));
    setDeveloper(true);
    does("Item/Add, for a card's last level", server.Send(CS_ItemAdd{.DataIndex = 2, .Count = 100'000}));
    setDeveloper(false);
    does("Card/LevelUp", server.Send(CS_CardLevelUp{.CardGroup = 81, .Count = 99}));
    does("Card/Exceed", server.Send(CS_CardExceed{.CardGroup = 81}));

    does("Character/EquipCostume", server.Send(CS_CharacterEquipCostume{.Group = 1, .Uid = 6}));
    does("Character/EquipCostume, from another hero", server.Send(CS_CharacterEquipCostume{.Group = 2, .Uid = 6}));
    does("Character/UnequipCostume", server.Send(CS_CharacterUnequipCostume{.Group = 2, .Uid = 6}));
    does("Character/MergeCostume", server.Send(CS_CharacterMergeCostume{.Uid = 6, .Material = 7}));
    does("Character/GradeUpCostume", server.Send(CS_CharacterGradeUpCostume{.Uid = 8}));
    does("Character/ChangeOptionCostume", server.Send(CS_CharacterChangeOptionCostume{.Uid = 6}));

    does("Item/Item2Stamina", server.Send(CS_Item2Stamina{.DataIndex = 1}));
    does("Item/ItemRandomCardSelect", server.Send(CS_ItemRandomCardSelect{.Group = 80, .Count = 4}));
    does("Item/ItemConsume", server.Send(CS_ItemConsume{.DataIndex = 105, .Count = 2}));

    const Counts battle{{CharacterBattleCount, 1}};
    does("Stage/StageFinish",
         server.Send(
             CS_StageFinish{.StageIndex = 1, .Score = 950, .ClearWaveCount = 3, .IsClear = true, .Mission = 1}),
         battle);
    claims("Stage/StageGetFix", [&] { return server.Send(CS_StageGetFix{.StageIndex = 1}); });
    for (int lesson = 2; lesson <= 10; lesson++)
        does("Stage/StageFinish, to open the modes",
             server.Send(CS_StageFinish{.StageIndex = lesson, .Score = 1, .ClearWaveCount = 3, .IsClear = true}),
             battle);
    does("Stage/StageFarmingFinish",
         server.Send(CS_StageFarmingFinish{.StageIndex = 1, .ClearWaveCount = 1, .IsClear = false}));
    does("Stage/StageFarmingSkip",
         server.Send(CS_StageFarmingSkip{.StageIndex = 1, .ClearWaveCount = 2, .Skip = 3}));
    does("Stage/BattleRebirthItem", server.Send(CS_StageBattleRebirthItem{.Ad = false}));
    claims("Stage/PassGetAllReward", [&] { return server.Send(CS_StageStoryPassGetAllReward{.Index = 1}); });
    does("Stage/StageAbilityTestFinish",
         server.Send(CS_StageAbilityTestFinish{.Season = 1, .StageIndex = 1, .Score = 600, .IsClear = true}),
         Counts{{ClearAbilityTest, 1}, {CharacterBattleCount, 1}});
    claims("Stage/StageAbilityTestGetReward",
           [&] { return server.Send(CS_StageAbilityTestGetReward{.Season = 1, .StageIndex = 1}); });
    does("Stage/StageOlympiadFinish",
         server.Send(CS_StageOlympiadFinish{.StageIndex = 1, .Score = 70, .IsClear = true}), battle);
    does("Stage/StageCostumeFinish", server.Send(CS_StageCostumeFinish{.StageIndex = 40, .ClearWaveCount = 2}),
         battle);
    does("Character/StoryFinish", server.Send(CS_CharacterStoryFinish{.Group = 1, .Node = 1, .Score = 300}));
    does("Leaderboard/BuildStageAll", server.Send(CS_LeaderboardBuildStageAll()));
    does("Leaderboard/GetLeaderBoard", server.Send(CS_GetLeaderBoard{.Index = 1}));
    does("Leaderboard/GetLeaderBoardOlympiad", server.Send(CS_GetLeaderBoardOlympiad{.Index = 1}));

    claims("Attendance/Attendance28Get", [&] { return server.Send(CS_Attendance28Get()); });
    claims("Attendance/Attendance7Get", [&] { return server.Send(CS_Attendance7Get()); });
    does("Attendance/Attendance5Select", server.Send(CS_Attendance5Select{.DataIndex = 3}));
    claims("Attendance/Attendance5Get", [&] { return server.Send(CS_Attendance5Get()); });
    claims("Achievement/GetAll", [&] { return server.Send(CS_AchievementGetAll{.Groups = {1}}); });
    claims("Tutorial/Clear", [&] { return server.Send(CS_TutorialClear{.DataIndex = 3}); });
    claims("Tutorial/Clear, kept as a bit", [&] { return server.Send(CS_TutorialClear{.DataIndex = 104}); });
    does("Curriculum/Open", server.Send(CS_CurriculumOpen{.DataIndex = 1}));
    does("Curriculum/LevelUp", server.Send(CS_CurriculumLevelUp{.DataIndex = 1}));
    claims("Collection/Get", [&] { return server.Send(CS_CollectionGet{.DataIndex = 1}); });
    claims("Achievement/Get", [&] { return server.Send(CS_AchievementGet{.Group = 2}); });
    does("Comics/Buy", server.Send(CS_ComicsBuy{.Index = 1}));
    does("Dormitory/Get", server.Send(CS_DormitoryGet()));
    does("Dormitory/ShopBuy", server.Send(CS_DormitoryShopBuy{.Index = 1}));
    does("Dormitory/Batch", server.Send(CS_DormitoryBatch{.Infos = {4'500'500, 5'000'000}}));
    does("IntensiveMajor/Start", server.Send(CS_IntensiveMajorStart()));
    host.PassTime(30 * OneMinute);
    does("Account/Get", server.Send(CS_AccountGet()));
    claims("Dormitory/GetReward", [&] { return server.Send(CS_DormitoryGetReward()); });
    claims("IntensiveMajor/GetReward", [&] { return server.Send(CS_IntensiveMajorGetReward()); });
    does("IntensiveMajor/Enchant", server.Send(CS_IntensiveMajorEnchant{.Weapon = eWeaponType::Sword}));
    does("IntensiveMajor/ChangeTeacher", server.Send(CS_IntensiveMajorChangeTeacher{.Index = 2}));

    does("IAPPurchase/BuyShopTreasure", server.Send(CS_BuyShopTreasure{.Index = 1}));
    does("IAPPurchase/Purchase", server.Send(CS_IAPPurchase{.Index = 1, .Receipts = "receipt 1", .Price = 1200}));
    does("IAPPurchase/Purchase, student ID",
         server.Send(CS_IAPPurchase{.Index = 2, .Receipts = "receipt 2", .Price = 9900}));
    claims("IAPPurchase/StudentPackage", [&] { return server.Send(CS_IAPStudentPackage{.Index = 401}); });
    does("IAPPurchase/ShowPackage", server.Send(CS_IAPShowPackage{.Indexes = {400, 421, 431}}));
    does("IAPPurchase/Purchase, offer",
         server.Send(CS_IAPPurchase{.Index = 3, .Receipts = "receipt 3", .Price = 5900}));
    claims("IAPPurchase/IAPFirstBonus", [&] { return server.Send(CS_IAPFirstBonus()); });
    does("Character/GradeUp", server.Send(CS_CharacterGradeUp{.Group = 1}));
    does("Character/Convert", server.Send(CS_CharacterConvert{.Group = 1, .Count = 1}));
    does("PointShop/Refresh", server.Send(CS_PointShopRefresh{.ByCurrency = false}));
    does("PointShop/BuyItem", server.Send(CS_PointShopBuyItem{.SlotIndex = 1}));
    does("RollingOffer/Show", server.Send(CS_RollingOfferShow{.Indexes = {1}}));
    does("RollingOffer/Buy", server.Send(CS_RollingOfferBuy{.DataIndex = 1, .RewardIndex = 1}));
    does("RollingOffer/Buy, paid",
         server.Send(CS_RollingOfferBuy{
             .DataIndex = 1, .RewardIndex = 2, .ShopIndex = 5, .Receipts = "receipt 4", .Price = 1200}));
    does("IAPPurchase/Purchase, a step",
         server.Send(CS_IAPPurchase{.Index = 5, .Receipts = "receipt 4b", .Price = 1200}));

    does("Gacha/BuyTicket", server.Send(CS_GachaBuyTicket{.Index = 87, .Count = 10}));
    does("Gacha/Gacha", server.Send(CS_Gacha{.Index = 1, .Count = 10}));
    claims("Gacha/BonusReward", [&] { return server.Send(CS_GachaBonusReward{.Index = 1}); });
    does("Gacha/AdGacha", server.Send(CS_AdGacha{.Index = 1}), Counts{{AdViewCount, 1}});
    does("Gacha/SpecialActorGacha",
         server.Send(CS_SpecialActorGacha{
             .Index = 2, .ChoiceGroup = 3, .ShopIndex = 4, .Receipts = "receipt 5", .Price = 9900}));

    claims("Event/DavuduGetAllEventAchievement",
           [&] { return server.Send(CS_EventDavuduGetAllEventAchievement{.Season = 1}); });
    does("Event/DavuduAddMaterial", server.Send(CS_EventDavuduAddMaterial{.Season = 1}));
    claims("Event/DavuduGetReward", [&] { return server.Send(CS_EventDavuduGetReward{.Season = 1}); });
    claims("Event/VaviGetSlotReward",
           [&] { return server.Send(CS_EventVaviGetSlotReward{.Season = 2, .SlotIndex = 0}); });
    claims("Event/VaviGetAllEventAchievement",
           [&] { return server.Send(CS_EventVaviGetAllEventAchievement{.Season = 2}); });
    does("Event/ZozovuAddMaterial", server.Send(CS_EventZozovuAddMaterial{.Season = 3, .Slot = 0}));
    does("Event/GachaBoard", server.Send(CS_EventGachaBoard{.Season = 7, .Slot = 0}));
    does("Event/MarbleRoll", server.Send(CS_EventMarbleRoll{.Season = 8}));
    claims("Event/ZozovuGetAllEventAchievement",
           [&] { return server.Send(CS_EventZozovuGetAllEventAchievement{.Season = 3}); });
    claims("Event/SevenMissionGetReward",
           [&] { return server.Send(CS_EventSevenMissionGetReward{.Season = 4, .Day = 0}); });
    claims("Event/SevenMissionGetReward2",
           [&] { return server.Send(CS_EventSevenMissionGetReward2{.Season = 4, .Day = 0}); });
    does("Event/RoulletSpin", server.Send(CS_EventRoulletSpin{.Season = 16}));
    claims("Event/SkinGetReward", [&] { return server.Send(CS_EventSkinGetReward{.Season = 5, .Slot = 0}); });
    claims("Event/SkinGetFinalReward", [&] { return server.Send(CS_EventSkinGetFinalReward{.Season = 5}); });
    claims("Event/OnBoardingGetReward",
           [&] { return server.Send(CS_EventOnBoardingGetReward{.Season = 1, .RewardIndex = 0}); });

    claims("Account/AcademyPassGetAllReward", [&] { return server.Send(CS_AcademyPassGetAllReward{.Index = 1}); });
    claims("Achievement/Get, for a hero's pass", [&] { return server.Send(CS_AchievementGet{.Group = 6}); });
    claims("Character/PassGetAllReward", [&] { return server.Send(CS_CharacterPassGetAllReward{.Group = 1}); });
    claims("BattlePass/GetAllMission", [&] { return server.Send(CS_BattlePassGetAllMission{.Season = 4}); });
    does("BattlePass/Buy1", server.Send(CS_BattlePassBuy1{.Season = 4}));
    does("BattlePass/BuyLevel", server.Send(CS_BattlePassBuyLevel{.Season = 4, .BuyLevel = 1}));
    claims("BattlePass/GetAllReward", [&] { return server.Send(CS_BattlePassGetAllReward{.Season = 4}); });

    does("Mail/GetList", server.Send(CS_MailGetList()));
    claims("Mail/Opens", [&] { return server.Send(CS_MailOpens{.MailIndexs = {1, 99}}); });
    does("Account/ChangePortrait", server.Send(CS_ChangePortrait{.ItemIndex = 19}));
    does("Account/ChangeAccountType", server.Send(CS_ChangeAccountType()));
    does("Account/GetTime", server.Send(CS_GetTime()));
    does("Remote/GetRemoteConfig", server.Send(CS_GetRemoteConfig()));

    host.PassTime(DateTime::Of(2099, 6, 1) - DateTime::UtcNow());
    does("Account/Get, in the next season", server.Send(CS_AccountGet()));
    claims("Stage/StageAbilityTestLastSeasonReward",
           [&] { return server.Send(CS_StageAbilityTestLastSeasonReward{.Season = 2}); });
}

struct Protocol : testing::Test {
    const std::filesystem::path Folder = TestFolder();
    FrameLoop Loop;
    Scope Life;
    Services Tables;
    std::unique_ptr<GameServer> Server;
    std::unique_ptr<Player> A;

    void SetUp() override {
        std::filesystem::remove_all(Folder);
        LoadTestSeason(Tables);
        Start();
        A = std::make_unique<Player>(Folder, 'a', Server->Port());
        ASSERT_EQ(Await(A->Login()).Error, 0);
    }
    void Start(bool quiet = true, int port = 0) {
        Server.reset();
        Server = std::make_unique<GameServer>(GameServer::Options{.Port = port,
                                                                  .Content = "",
                                                                  .Accounts = Folder / "accounts.db",
                                                                  .TakesTestRequests = true,
                                                                  .Quiet = quiet});
        // The coming noon of the game's clock, so that no day ends during a test.
        const DateTime now = DateTime::UtcNow().ToGameClock();
        Server->PassTime(now.Date() + OneDay + 12 * OneHour - now);
    }

    template <class T>
    T Await(Task<T> task) {
        std::optional<T> result;
        Life.Start(Into(std::move(task), result));
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
        while (!result && std::chrono::steady_clock::now() < end) {
            Loop.Frame(0.01);
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        if (!result) throw std::runtime_error("a request got no answer");
        return std::move(*result);
    }
    template <class T>
    static Task<> Into(Task<T> task, std::optional<T>& result) {
        result = co_await std::move(task);
    }

    // What the player sees after a reply is what a fresh look at the server shows, and also who has just begun,
    // with nothing left over from before.
    void ExpectSame(const char* after) {
        const DateTime now = A->Mine.GetCurrentServerUTCTime();
        const std::string before = DigestOf(A->Mine.Data, now);
        const bool knowsDormitory = before.contains("furniture");  // which doesn't come with the account
        Player fresh(Folder, 'a', Server->Port());
        for (Player* player : {A.get(), &fresh}) {
            ASSERT_EQ(Await(player->Server.Send(CS_AccountGet())).Error, 0);
            if (knowsDormitory) ASSERT_EQ(Await(player->Server.Send(CS_DormitoryGet())).Error, 0);
            EXPECT_EQ(before, DigestOf(player->Mine.Data, now)) << after;
        }
        ExpectNothingIsWornTwice(after);
    }
    // Every weapon, card and costume is with one hero at most, and the weapon says so, too.
    void ExpectNothingIsWornTwice(const char* after) const {
        std::map<uint32_t, int32_t> weapons, cards, costumes;  // who has it
        for (const auto& [group, hero] : A->Mine.Data.CharacterInfos) {
            const auto wears = [&](auto& all, uint32_t it) {
                if (it) EXPECT_TRUE(all.emplace(it, group).second) << after << ": " << it << " is worn twice";
            };
            for (const auto& [part, it] : hero->EquipInfos) wears(weapons, it);
            for (const int32_t it : hero->Cards) wears(cards, uint32_t(it));
            for (const uint32_t it : {hero->Cos1, hero->Cos2}) wears(costumes, it);
        }
        std::map<uint32_t, int32_t> said;
        for (const auto& [index, it] : A->Mine.Data.EquipInfos)
            if (it->EquipActorGroup) said[index] = it->EquipActorGroup;
        EXPECT_EQ(said, weapons) << after;
    }
    int32_t Count(int32_t item) const { return A->Mine.Items->GetItemCount(item); }
};

}  // namespace

TEST_F(Protocol, EachRequestChangesTheAccountAsItsReplyTells) {
    const PlayerData& mine = A->Mine.Data;
    int32_t gold = 0;
    const std::map<std::string_view, std::function<void()>> told = {
        {"Character/ExpUp",
         [&] {
             EXPECT_EQ(mine.CharacterInfos.at(1)->Exp, 1000u);
             EXPECT_EQ(Count(301), 100'000 - 10);
             EXPECT_EQ(Count(2), 150'000 - 2000);
         }},
        {"Skill/LevelUp", [&] { EXPECT_EQ(Count(43), 100'000 - 3); }},
        {"Equip/Equip, in place of the first", [&] { EXPECT_EQ(mine.EquipInfos.at(1)->EquipActorGroup, 0); }},
        {"Equip/LevelUp", [&] { EXPECT_EQ(Count(7), 100'000 - 3 - 4); }},
        {"Equip/GradeUp", [&] { EXPECT_EQ(mine.EquipInfos.at(1)->DataIndex, 501); }},
        {"Item/Item2Stamina", [&] { EXPECT_EQ(mine.Stamina, 200); }},
        {"Item/ItemRandomCardSelect", [&] { gold = Count(2); }},
        {"Item/ItemConsume", [&] { EXPECT_EQ(Count(2), gold + 2 * 77); }},
        {"Stage/StageFinish",
         [&] {
             EXPECT_EQ(mine.Stamina, 194);
             EXPECT_EQ(Count(2), gold + 2 * 77 + 100);
         }},
        {"Stage/StageGetFix", [&] { EXPECT_EQ(mine.StageInfos.at(1)->Fixed, 2); }},
        {"Achievement/GetAll", [&] { EXPECT_EQ(mine.Achievement.Completed.at(1), 1); }},
        {"Tutorial/Clear, kept as a bit", [&] { EXPECT_EQ(mine.Tutorial2.at(0), 16); }},
        {"Dormitory/Batch",  // the room keeps what it has sent
         [&] { A->Mine.Items->SetupDormitoryBatchInfos({4'500'500, 5'000'000}); }},
        {"Dormitory/GetReward", [&] { EXPECT_EQ(Count(82), 144); }},  // a whole day, as a welcome
        {"IntensiveMajor/GetReward", [&] { EXPECT_EQ(Count(47), 100'000 + 3); }},
        {"IntensiveMajor/Enchant",
         [&] {
             EXPECT_EQ(mine.IntensiveMajor.Levels.at(eWeaponType::Sword), (std::vector{2, 2, 0, 0, 0, 0, 0, 0}));
         }},
        {"IAPPurchase/ShowPackage",
         [&] {
             EXPECT_FALSE(mine.IAPShopPurchaseInfos.contains(400));
             EXPECT_NEAR(double(mine.IAPShopPurchaseInfos.at(421).ExpireTime),
                         double(A->Mine.GetCurrentServerUTCTimeMilliseconds()) + OneHour, OneMinute);
         }},
        {"RollingOffer/Show",
         [&] {
             EXPECT_NEAR(mine.RollingOfferInfos.at(1).EndTime,
                         double(A->Mine.GetCurrentServerUTCTimeMilliseconds()) + (9 + 1) * OneHour, OneMinute);
         }},
        {"IAPPurchase/Purchase, a step", [&] { EXPECT_EQ(mine.RollingOfferInfos.at(1).Geted, 3); }},
        {"Gacha/Gacha", [&] { EXPECT_EQ(mine.CharacterInfos.at(3)->Count, 1) << "the tenth is certain"; }},
        {"Event/DavuduGetReward", [&] { EXPECT_EQ(mine.GameEventDavudu.Param.at(1), 2); }},
        {"Event/SkinGetFinalReward", [&] { EXPECT_EQ(mine.SkinInfos.back(), 22); }},
        {"Event/OnBoardingGetReward", [&] { EXPECT_EQ(mine.BaseEventOnBoarding.Param, (std::vector{1, 0})); }},
        {"BattlePass/GetAllMission", [&] { EXPECT_EQ(mine.BattlePass->Exp, 20); }},
        {"Leaderboard/GetLeaderBoard",
         [&] {
             const auto board = *Await(A->Server.Send(CS_GetLeaderBoard{.Index = 1})).Infos;
             EXPECT_EQ(std::ranges::count(board, 950u, &LeaderboardServerInfo::Score), 1);
             EXPECT_EQ(
                 Await(A->Server.Send(CS_GetLeaderBoardOlympiad{.Index = 1})).Owner.DeckCharacterInfos.at(0).Skin,
                 21);
         }},
        {"Mail/Opens", [&] { EXPECT_FALSE(mine.MailInfos.contains(1)); }},
        {"Account/ChangeAccountType", [&] { EXPECT_FALSE(mine.Guest); }},
    };
    size_t looked = 0;
    std::set<std::string> answered;
    const auto does = [&](const char* what, auto task, const Counts& counts = {}) {
        const auto reply = Await(std::move(task));
        EXPECT_EQ(reply.Error, 0) << what;
        answered.insert(EnumName(reply.Type));
        for (const auto& [mission, count] : counts)
            if (mission == eAchievementMissionType::CharacterBattleCount)
                A->Mine.Heroes->IncreaseBattleCount(*A->Mine.Heroes->GetDeckInfo(0));
            else
                A->Mine.Missions->AddAchievementValueByClientSide(mission, count);
        SCOPED_TRACE(what);
        if (const auto look = told.find(what); look != told.end()) {
            look->second();
            looked++;
        }
        ExpectSame(what);
        EXPECT_TRUE(A->Boxes.empty());
    };
    const auto givesOnce = [&](const char* what, auto claim) {
        does(what, claim());
        const DateTime now = A->Mine.GetCurrentServerUTCTime();
        const std::string before = DigestOf(A->Mine.Data, now);
        Await(claim());
        Await(A->Server.Send(CS_AccountGet()));
        EXPECT_EQ(before, DigestOf(A->Mine.Data, now)) << what << ", again";
        A->Boxes.clear();  // it may say why
    };
    SendEverything(A->Server, *Server, [&](bool is) { A->Mine.IsDevAccount = is; }, does, givesOnce);
    EXPECT_EQ(looked, told.size());

    // Nothing of all that is left when a poor account comes, but what a whole account only ever adds to.
    const auto replaced = [](const std::string& digest) {
        static const std::regex added(
            "\n(collections|curriculum|.* pass|draw \\d|furniture|in the dormitory|dormitory)[^\n]*");
        return std::regex_replace(digest, added, "");
    };
    Player poor(Folder, 'a', Server->Port());
    A->Token = poor.Token = std::string(40, 'b');
    ASSERT_EQ(Await(poor.Login()).Error, 0);
    ASSERT_EQ(Await(A->Server.Send(CS_AccountGet())).Error, 0);
    const DateTime now = A->Mine.GetCurrentServerUTCTime();
    EXPECT_EQ(replaced(DigestOf(mine, now)), replaced(DigestOf(poor.Mine.Data, now)));

    std::set<std::string> all;
    for (const auto& [name, value] : EnumOf<ePacketType>().Entries()) all.emplace(name);
    // In the test of an account's life.
    answered.insert({"AccountCreate", "Login", "ChangeNickName", "AccountBirthDay", "MailOpen", "AccountDelete"});
    // No request has these replies.
    answered.insert({"None", "Error", "CharacterAdd", "CharacterRemove", "EquipForgeNormal", "EquipForgeAdvanced",
                     "EventDavuduReset", "EventVaviReset", "EventZozovuReset"});
    std::erase_if(all, [&](const std::string& name) { return answered.contains(name); });
    EXPECT_EQ(all, std::set<std::string>()) << "these requests were not sent";
}

TEST_F(Protocol, RefusesWhatMayNotBeDone) {
    auto& server = A->Server;
    const auto refuses = [&](eErrorCode code, auto task) {
        const auto reply = Await(std::move(task));
        EXPECT_EQ(EnumName(eErrorCode(reply.Error)), EnumName(code));
        ExpectSame(EnumName(code).c_str());
    };
    refuses(eErrorCode::FailItemAdd, server.Send(CS_ItemAdd{.DataIndex = 1, .Count = 5}));  // for developers
    refuses(eErrorCode::FailCharacterGradeUp, server.Send(CS_CharacterGradeUp{.Group = 1}));
    refuses(eErrorCode::FailCharacterExpUp, server.Send(CS_CharacterExpUp{.Group = 1, .ItemCount1 = 1}));
    refuses(eErrorCode::FailCharacterExpUp, server.Send(CS_CharacterExpUp{.Group = 1, .ItemCount1 = -1}));
    refuses(eErrorCode::FailEquipLevelUp, server.Send(CS_EquipLevelUp{.UId = 77, .Count = 1}));
    refuses(eErrorCode::FailEquipDisassemble, server.Send(CS_EquipDisassemble{.UIds = {}}));
    refuses(eErrorCode::FailCardLevelUp, server.Send(CS_CardLevelUp{.CardGroup = 80, .Count = 1}));
    refuses(eErrorCode::FailDeckSetMulti, server.Send(CS_DeckSetMulti{.Decks = {{0, {1, 1, 0}}}}));
    refuses(eErrorCode::FailStageFinish,
            server.Send(CS_StageFinish{.StageIndex = 3, .Score = 100, .ClearWaveCount = 1, .IsClear = true}));
    refuses(eErrorCode::FailStageGetFix, server.Send(CS_StageGetFix{.StageIndex = 1}));
    refuses(eErrorCode::FailMailOpen, server.Send(CS_MailOpen{.MailIndex = 99}));
    refuses(eErrorCode::FailAchievementGet, server.Send(CS_AchievementGet{.Group = 7}));
    refuses(eErrorCode::FailAchievementGet,
            server.Send(CS_AchievementGet{.Group = 3}));  // the battle pass hands it out
    refuses(eErrorCode::FailAchievementGet, server.Send(CS_AchievementGet{.Group = 4}));      // an event does
    refuses(eErrorCode::FailChangePortrait, server.Send(CS_ChangePortrait{.ItemIndex = 1}));  // diamonds
    refuses(eErrorCode::FailDormitoryBatch, server.Send(CS_DormitoryBatch{.Infos = {4'500'500}}));
    refuses(eErrorCode::FailDormitoryBatch,
            server.Send(CS_DormitoryBatch{.Infos = {5'000'000, 5'000'000}}));  // twins
    refuses(eErrorCode::FailGacha, server.Send(CS_Gacha{.Index = 1, .Count = 1}));
    refuses(eErrorCode::FailGachaBuyTicket, server.Send(CS_GachaBuyTicket{.Index = 2, .Count = 1}));  // gold
    refuses(eErrorCode::FailGachaBonusReward, server.Send(CS_GachaBonusReward{.Index = 1}));
    refuses(eErrorCode::FailIAPStudentPackage, server.Send(CS_IAPStudentPackage{.Index = 401}));
    refuses(eErrorCode::FailRollingOfferBuy,
            server.Send(CS_RollingOfferBuy{.DataIndex = 1, .RewardIndex = 1}));  // never shown
    Await(server.Send(CS_RollingOfferShow{.Indexes = {1}}));
    refuses(
        eErrorCode::FailRollingOfferBuy,
        server.Send(CS_RollingOfferBuy{
            .DataIndex = 1, .RewardIndex = 2, .ShopIndex = 5, .Receipts = "receipt", .Price = 1}));  // out of turn
    refuses(eErrorCode::FailEventVaviGetSlotReward,
            server.Send(CS_EventVaviGetSlotReward{.Season = 2, .SlotIndex = 0}));
    refuses(eErrorCode::FailEventRoulletSpin, server.Send(CS_EventRoulletSpin{.Season = 16}));
    refuses(eErrorCode::FailEventSkinGetFinalReward, server.Send(CS_EventSkinGetFinalReward{.Season = 5}));
    refuses(eErrorCode::FailEventSevenMissionGetReward,
            server.Send(CS_EventSevenMissionGetReward{.Season = 4, .Day = 0}));
    refuses(eErrorCode::FailEventDavuduGetAllEventAchievement,
            server.Send(CS_EventDavuduGetAllEventAchievement{.Season = 2}));
    refuses(eErrorCode::FailEventZozovuAddMaterial,
            server.Send(CS_EventZozovuAddMaterial{.Season = 3, .Slot = 0}));
    refuses(eErrorCode::FailEventGachaBoard, server.Send(CS_EventGachaBoard{.Season = 7, .Slot = 0}));
    refuses(eErrorCode::FailEventMarbleRoll, server.Send(CS_EventMarbleRoll{.Season = 8}));

    refuses(eErrorCode::FailIAPInvalidReceipts,
            server.Send(CS_IAPPurchase{.Index = 1, .Receipts = "", .Price = 1200}));
    refuses(eErrorCode::FailIAPPurchase,
            server.Send(CS_IAPPurchase{.Index = 3, .Receipts = "receipt 1", .Price = 1200}));  // never shown
    Await(server.Send(CS_IAPShowPackage{.Indexes = {421}}));
    Await(server.Send(CS_IAPPurchase{.Index = 3, .Receipts = "receipt 1", .Price = 1200}));
    // Sold out as well, but the store has to hear that this purchase has arrived.
    refuses(eErrorCode::FailIAPExistsReceipts,
            server.Send(CS_IAPPurchase{.Index = 3, .Receipts = "receipt 1", .Price = 1200}));
    refuses(eErrorCode::FailIAPPurchaseLimitCount,
            server.Send(CS_IAPPurchase{.Index = 3, .Receipts = "receipt 2", .Price = 1200}));

    // A stage that costs more stamina than there is: its cost is the first of many steps.
    for (int i = 0; i < 16; i++)
        Await(server.Send(CS_StageFinish{.StageIndex = 1, .Score = 100, .ClearWaveCount = 1, .IsClear = true}));
    Await(server.Send(CS_AccountGet()));  // the game counts the battles of its heroes itself
    refuses(eErrorCode::FailStageFinish,
            server.Send(CS_StageFinish{
                .StageIndex = 1, .Score = 999, .ClearWaveCount = 1, .IsClear = true, .Mission = 1}));
    for (int lesson = 2; lesson <= 6; lesson++)
        Await(server.Send(CS_StageFinish{.StageIndex = lesson, .Score = 1, .ClearWaveCount = 1, .IsClear = true}));
    Server->PassTime(OneHour);
    Await(server.Send(CS_AccountGet()));
    refuses(eErrorCode::FailStageCostumeFinish,
            server.Send(CS_StageCostumeFinish{.StageIndex = 40, .ClearWaveCount = INT32_MAX}));
}

TEST_F(Protocol, KnowsWhoAsks) {
    const auto gold = [](Player& player) { return player.Mine.Items->GetItemCount(2); };
    Player b(Folder, 'b', Server->Port());
    EXPECT_EQ(Await(b.Server.Send(CS_MailGetList())).Error, int32_t(eErrorCode::FailAuthenticatedInvalidUser));
    EXPECT_EQ(Await(b.Login()).Error, 0);
    EXPECT_EQ(Await(b.Server.Send(CS_TutorialClear{.DataIndex = 3})).Error, 0);
    EXPECT_EQ(gold(b), gold(*A) + 9);

    // All of it is there after a restart, and each has their own.
    Start();
    Player again(Folder, 'a', Server->Port()), bAgain(Folder, 'b', Server->Port());
    EXPECT_EQ(Await(again.Server.Send(CS_AccountGet())).Error, 0);
    EXPECT_EQ(Await(bAgain.Server.Send(CS_AccountGet())).Error, 0);
    EXPECT_EQ(gold(bAgain), gold(again) + 9);

    // The same account on another device ends the game on the first one.
    again.Token = bAgain.Token;
    EXPECT_EQ(Await(again.Login()).Error, 0);
    const int32_t error = Await(bAgain.Server.Send(CS_MailGetList())).Error;
    EXPECT_EQ(error, int32_t(eErrorCode::FailDUID_Different));

    // An older game names no session, and is known by its device.
    httplib::Client server("127.0.0.1", Server->Port());
    const auto typeFor = [&](const Player& player) {
        const httplib::Headers headers{{"authorization", *again.Token}, {"duid", player.Phone->Id}};
        return server.Post("/api/Mail/GetList", headers, "", "application/json")->body.substr(0, 12);
    };
    EXPECT_EQ(typeFor(again), R"({"ptype":603)");
    EXPECT_EQ(typeFor(bAgain), R"({"ptype":1,")");

    again.Token = "short";
    EXPECT_EQ(Await(again.Login()).Error, int32_t(eErrorCode::FailAuthenticated));
    again.Token = std::nullopt;
    EXPECT_EQ(Await(again.Login()).Error, int32_t(eSendError::NoToken));
}

TEST_F(Protocol, TakesNoRequestThatCouldUseUpItsMemory) {
    const auto statusOf = [&](std::string body, const char* header, const char* value = "gzip") {
        HttpRequest request{.Url = Format("http://127.0.0.1:{0}/api/Account/Get", Server->Port()),
                            .Headers = {{"Content-Type", "application/json"}, {header, value}},
                            .Body = std::move(body)};
        Scope life;
        return Await(SendAsync(std::move(request), life)).Status;
    };
    EXPECT_EQ(statusOf("{}", "Accept-Encoding"), 200);
    EXPECT_EQ(statusOf(Gzip("{}"), "Content-Encoding"), 415);
    EXPECT_EQ(statusOf(std::string(2 << 20, ' '), "Accept-Encoding"), 413);
    EXPECT_EQ(statusOf("{}", "Transfer-Encoding", "chunked"), 411);
}

TEST_F(Protocol, RanksAPlayersBestAmongTheRivalsWithTheSquadThatMadeIt) {
    MainServerHandler& server = A->Server;
    const std::string me = UserIdOfHash(Sha256::Of(*A->Token));
    const auto placeIn = [&](int32_t stage) {
        const auto board = *Await(server.Send(CS_GetLeaderBoard{.Index = stage})).Infos;
        EXPECT_TRUE(std::ranges::is_sorted(board, std::greater(), &LeaderboardServerInfo::Score));
        const auto own = std::ranges::find(board, me, &LeaderboardServerInfo::UserId);
        return own == board.end() ? 0 : own - board.begin() + 1;
    };
    EXPECT_EQ(placeIn(1), 0);
    EXPECT_EQ(Await(server.Send(CS_StageFinish{.StageIndex = 1, .Score = 5, .ClearWaveCount = 3, .IsClear = true}))
                  .Error,
              0);
    EXPECT_EQ(placeIn(1), 31);
    EXPECT_EQ(
        Await(server.Send(CS_StageFinish{.StageIndex = 1, .Score = 5000, .ClearWaveCount = 3, .IsClear = true}))
            .Error,
        0);
    EXPECT_EQ(placeIn(1), 1);
    EXPECT_EQ(Await(server.Send(CS_CharacterStoryFinish{.Group = 1, .Node = 1, .Score = 300})).Error, 0);
    EXPECT_NE(placeIn(2), 0);

    for (int lesson = 2; lesson <= 10; lesson++)
        Await(server.Send(CS_StageFinish{.StageIndex = lesson, .Score = 1, .ClearWaveCount = 3, .IsClear = true}));
    const auto squadAfter = [&](int32_t deck, int32_t score) {
        EXPECT_EQ(Await(server.Send(CS_StageOlympiadFinish{
                            .StageIndex = 1, .DeckIndex = deck, .Score = score, .IsClear = false}))
                      .Error,
                  0);
        return Await(server.Send(CS_GetLeaderBoardOlympiad{.Index = 1})).Owner.DeckCharacterInfos.size();
    };
    const size_t full = squadAfter(0, 70);
    EXPECT_GT(full, 0u);
    EXPECT_EQ(squadAfter(1, 60), full);
    EXPECT_EQ(squadAfter(1, 80), 0u) << "the second deck is empty";
}

TEST_F(Protocol, KeepsAnAccountFromItsMakingToItsEnd) {
    Player b(Folder, 'b', Server->Port());
    const PlayerData& mine = b.Mine.Data;
    EXPECT_EQ(Await(b.Server.Send(CS_AccountCreate{.UserId = "b"})).Error, 0);
    EXPECT_EQ(Await(b.Login(2)).Error, 0);
    EXPECT_FALSE(mine.Guest);
    EXPECT_EQ(Await(b.Server.Send(CS_AccountCreate{.UserId = "b"})).Error, int32_t(eErrorCode::FailAccountCreate));
    EXPECT_EQ(Await(b.Server.Send(CS_ChangeNickName{.NickName = " "})).Error,
              int32_t(eErrorCode::FailChangeNickName));
    EXPECT_EQ(Await(b.Server.Send(CS_ChangeNickName{.NickName = "바비'); --"})).Error, 0);
    EXPECT_EQ(Await(b.Server.Send(CS_AccountBirthDay{.Day = "20010230"})).Error,
              int32_t(eErrorCode::FailAccountBirthDay));
    EXPECT_EQ(Await(b.Server.Send(CS_AccountBirthDay{.Day = "20010228"})).Error, 0);
    EXPECT_EQ(Await(b.Server.Send(CS_MailOpen{.MailIndex = 1})).Error, 0);
    EXPECT_EQ(Await(b.Server.Send(CS_AccountGet())).Error, 0);
    EXPECT_EQ(mine.NickName + mine.BirthDay, "바비'); --20010228");
    EXPECT_EQ(b.Mine.Items->GetItemCount(1), Count(1) + 300);

    EXPECT_EQ(Await(b.Server.Send(CS_AccountDelete())).Error, 0);
    EXPECT_EQ(Await(b.Server.Send(CS_AccountDelete())).Error, 0) << "the first answer may have got lost";
    EXPECT_EQ(Await(b.Server.Send(CS_AccountGet())).Error, int32_t(eErrorCode::FailAuthenticatedInvalidUser));
    EXPECT_EQ(Await(b.Login(2)).Error, 0);
    EXPECT_EQ(mine.NickName, "");
}

TEST_F(Protocol, MailBringsWhateverAnAccountCanHave) {
    Await(A->Server.Send(CS_DormitoryGet()));
    httplib::Client server("127.0.0.1", Server->Port());
    const auto receive = [&](const char* gift) {
        const std::string mail = Format(R"({{"Message":"Sorry!","Gives":["{0}"]}})", gift);
        EXPECT_TRUE(server.Post("/test/mail", mail, "application/json"));
        Await(A->Server.Send(CS_MailGetList()));
        return A->Mine.Data.MailInfos.rbegin()->first;
    };
    for (const char* gift : {"2:5", "4:1:3", "5:1:80", "9:1:500", "11:30", "12:2:600", "19:1", "31:1:61",
                             "69:1:21", "81:1:4", "106:1:800", "107:1"}) {
        EXPECT_EQ(Await(A->Server.Send(CS_MailOpen{.MailIndex = receive(gift)})).RewardInfos.size(),
                  gift == std::string("12:2:600") ? 2u : 1u);
        ExpectSame(gift);
        const int32_t first = receive(gift), second = receive(gift);
        EXPECT_EQ(Await(A->Server.Send(CS_MailOpens{.MailIndexs = {first, second}})).RewardInfos.size(), 2u);
        ExpectSame(gift);
    }
}

TEST_F(Protocol, LeavesNoSecretInAFileOrALog) {
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    Start(false);
    Player b(Folder, 'b', Server->Port());
    const std::string receipt = "what the store has signed";
    EXPECT_EQ(Await(b.Login()).Error, 0);
    for (const eFault fault : {eFault::Cut, eFault::NotJson, eFault::Status, eFault::None}) {
        Server->Break(fault);
        Await(b.Server.Send(CS_IAPPurchase{.Index = 1, .Receipts = receipt, .Price = 1200}));
    }
    Server.reset();
    std::string written = testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();
    EXPECT_TRUE(written.contains("IAPPurchase/Purchase"));
    for (const auto& file : std::filesystem::directory_iterator(Folder))
        if (file.is_regular_file()) written += ReadFile(file).value();
    EXPECT_TRUE(written.contains("Receipts"));
    for (const std::string& secret : {*b.Token, b.Phone->Id, receipt})
        EXPECT_FALSE(written.contains(secret)) << secret;
}

// Whatever happens on the way: the player gets the answer, the change is made once, and the next request works.
TEST_F(Protocol, EndsEveryRequestWhateverTheNetworkDoes) {
    const struct {
        eFault Fault;
        int Times;
        size_t Boxes;  // that offered to send again
    } cases[] = {
        {eFault::None, 0, 0},      {eFault::Delay, 1, 0},      {eFault::Lose, 2, 2},    {eFault::Cut, 2, 2},
        {eFault::Status, 2, 2},    {eFault::BrokenGzip, 2, 0}, {eFault::NotJson, 2, 0}, {eFault::NotJson, 9, 2},
        {eFault::OldNumber, 3, 0}, {eFault::Twice, 1, 0},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(EnumName(it.Fault));
        Await(A->Server.Send(CS_Item2Stamina{.DataIndex = 1}));
        const int32_t before = A->Mine.Data.Stamina, diamonds = Count(1);
        A->Boxes.clear();
        Server->Break(it.Fault, it.Times, 0.2);
        for (int times = 1; times <= 2; times++) {
            EXPECT_EQ(Await(A->Server.Send(CS_Item2Stamina{.DataIndex = 1})).Error, 0);
            EXPECT_EQ(A->Boxes.size(), it.Boxes);
            EXPECT_EQ(A->Mine.Data.Stamina, before + 100 * times);
            EXPECT_EQ(Count(1), diamonds - 80 * times);
            EXPECT_FALSE(A->Server.IsReq() || A->Server.IsAccountInDoubt());
        }
        ExpectSame("the next one");
        Await(A->Server.Send(CS_AccountGet()));
        A->Mine.IsDevAccount = true;
        Await(A->Server.Send(CS_ItemAdd{.DataIndex = 1, .Count = 240}));
        A->Mine.IsDevAccount = false;
    }

    // Numbers begin anew with each sign-in, so the same number and body are another request then.
    const int32_t before = A->Mine.Data.Stamina;
    for (int i = 0; i < 2; i++) {
        EXPECT_EQ(Await(A->Login()).Error, 0);
        EXPECT_EQ(Await(A->Server.Send(CS_Item2Stamina{.DataIndex = 1})).Error, 0);
    }
    EXPECT_EQ(A->Mine.Data.Stamina, before + 200);

    // An old account in place of the reply would take back all that came after it.
    EXPECT_EQ(Await(A->Server.Send(CS_AccountGet())).Error, 0);
    A->Mine.Data.NickName = "changed since";
    Server->Break(eFault::Twice);
    EXPECT_EQ(Await(A->Server.Send(CS_MailGetList())).Error, 0);
    EXPECT_EQ(std::exchange(A->Mine.Data.NickName, ""), "changed since");

    // A request that doesn't offer to try again tells whoever asked.
    Server->Break(eFault::Cut);
    EXPECT_EQ(Await(A->Server.Send(CS_AccountGet())).Error, int32_t(eSendError::NetworkFailure));
    ExpectSame("after all");
}

// Its answer broke off. By the time the player sends it again, the server was started anew, has closed or fails.
TEST_F(Protocol, GivesItsFirstAnswerWhateverHasHappenedSince) {
    const int port = Server->Port();
    const auto set = [port](const char* what, const char* values) {
        EXPECT_TRUE(httplib::Client("127.0.0.1", port).Post(what, values, "application/json"));
    };
    const std::function<void()> happens[] = {[&] { Start(true, port); },
                                             [&] { set("/test/config", R"({"Live":false})"); },
                                             [&] { set("/test/condition", R"({"Is":"Refusing"})"); }};
    for (const auto& it : happens) {
        const int32_t before = A->Mine.Data.Stamina;
        A->WhenBoxOpens = it;
        Server->Break(eFault::Cut);
        EXPECT_EQ(Await(A->Server.Send(CS_Item2Stamina{.DataIndex = 1})).Error, 0);
        EXPECT_EQ(A->Mine.Data.Stamina, before + 100);
        set("/test/config", R"({"Live":true})");
        set("/test/condition", "{}");
        ExpectSame("an answer that was given again");
    }
}

// "Connection lost" has stood open for a while.
TEST_F(Protocol, KeepsTheServersTimeHoweverLongThePlayerWaits) {
    const int64_t time = Await(A->Server.Send(CS_GetTime())).Time;  // where the server's clock stands
    for (const bool isFetch : {true, false}) {
        A->WhenBoxOpens = [this] { A->Phone->Now += 600; };
        Server->Break(eFault::Cut);
        const int32_t error = isFetch ? Await(A->Server.Send(CS_AccountGet(), eSend::Resend)).Error
                                      : Await(A->Server.Send(CS_GetTime(), eSend::Resend)).Error;
        EXPECT_EQ(error, 0);
        EXPECT_NEAR(double(A->Mine.GetCurrentServerUTCTimeMilliseconds()), double(time), 5 * OneSecond);
    }
}

// It goes on from fewer changes than the game knows, or from more, and the game with the account as it is there.
TEST_F(Protocol, GoesOnWithAnAccountThatHasAnotherPast) {
    const std::filesystem::path accounts = Folder / "accounts.db", backup = Folder / "backup";
    const auto copy = [](const std::filesystem::path& from, const std::filesystem::path& to) {
        std::filesystem::remove(to);
        std::filesystem::copy_file(from, to);
    };
    const int port = Server->Port();
    const auto press = [this](Player& player) {
        EXPECT_EQ(Await(player.Server.Send(CS_Item2Stamina{.DataIndex = 1})).Error, 0);
        EXPECT_EQ(player.Boxes, std::vector<std::string>());
        Await(player.Server.SettleDoubtAsync());
        EXPECT_FALSE(player.Server.IsAccountInDoubt());
    };
    const auto goOn = [&press](Player& player, int times) {
        const int32_t before = player.Mine.Data.Stamina;
        for (int i = 0; i < times; i++) press(player);
        EXPECT_EQ(player.Mine.Data.Stamina, before + times * 100);
    };
    A->Mine.IsDevAccount = true;
    Await(A->Server.Send(CS_ItemAdd{.DataIndex = 1, .Count = 10'000}));
    A->Mine.IsDevAccount = false;

    Server.reset();
    copy(accounts, backup);
    Start(true, port);
    goOn(*A, 3);
    Server.reset();
    copy(backup, accounts);
    Start(true, port);
    press(*A);
    ExpectSame("a backup");
    goOn(*A, 5);

    Player twin(Folder, 'a', port);  // a copy of the game's data
    ASSERT_EQ(Await(twin.Login()).Error, 0);
    press(*A);
    ExpectSame("another sign-in, with fewer changes");
    press(twin);
    goOn(twin, 12);
    press(*A);
    ExpectSame("another sign-in, with more changes");
    goOn(*A, 3);
}

// It was held up somewhere, while the second try was answered at once.
TEST_F(Protocol, CarriesOutNoRequestThatArrivesOnceMoreMuchLater) {
    const int32_t before = A->Mine.Data.PID;
    for (int i = 0; i < 10; i++) EXPECT_EQ(Await(A->Server.Send(CS_Item2Stamina{.DataIndex = 1})).Error, 0);
    const int32_t stamina = A->Mine.Data.Stamina;
    A->Mine.Data.PID = before;
    EXPECT_NE(Await(A->Server.Send(CS_Item2Stamina{.DataIndex = 1})).Error, 0);
    EXPECT_EQ(Await(A->Server.Send(CS_AccountGet())).Error, 0);
    EXPECT_EQ(A->Mine.Data.Stamina, stamina);
}

// In a tunnel. Its second try was answered, or the player has given up; then the game has started again.
TEST_F(Protocol, CarriesOutNothingThatArrivesBehindALaterSignIn) {
    const auto asks = [this](auto request, eSend how) {
        return [this, request, how] { return Await(A->Server.Send(request, how)).Error == 0; };
    };
    const struct {
        const char* What;
        std::function<bool()> Succeeds;
        bool IsAnswered;
    } cases[] = {
        {"answered", asks(CS_Item2Stamina{.DataIndex = 1}, eSend::Resend), true},
        {"given up", asks(CS_Item2Stamina{.DataIndex = 1}, eSend::Once), false},
        {"without a number", asks(CS_DeckSetMulti{.Decks = {{1, {1, 0, 0}}}}, eSend::Once), false},
        {"the end of this account", asks(CS_AccountDelete(), eSend::Once), false},
        {"the end of the last one", asks(CS_AccountDelete(), eSend::Resend), true},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.What);
        EXPECT_EQ(Await(A->Server.Send(CS_Item2Stamina{.DataIndex = 1})).Error, 0);
        Server->Break(eFault::HoldUp);
        EXPECT_EQ(it.Succeeds(), it.IsAnswered);
        A = std::make_unique<Player>(Folder, 'a', Server->Port());
        ASSERT_EQ(Await(A->Login()).Error, 0);
        ExpectSame("the sign-in");
        const int32_t stamina = A->Mine.Data.Stamina;
        EXPECT_EQ(Await(A->Server.Send(CS_Item2Stamina{.DataIndex = 1})).Error, 0);
        EXPECT_EQ(A->Mine.Data.Stamina, stamina + 100);
        EXPECT_FALSE(A->Server.IsAccountInDoubt());
    }
}

// He was told that the connection is lost, and has played on. Until then it ends what he wanted to be gone.
TEST_F(Protocol, EndsNoAccountThatHasChangedSince) {
    const auto press = [this] { return Await(A->Server.Send(CS_Item2Stamina{.DataIndex = 1})).Error; };
    const auto isGone = [this] {
        const int32_t error = Await(A->Server.Send(CS_AccountGet())).Error;
        return error == int32_t(eErrorCode::FailAuthenticatedInvalidUser);
    };
    EXPECT_EQ(press(), 0);
    Server->Break(eFault::HoldUp);
    EXPECT_EQ(Await(A->Server.Send(CS_AccountDelete())).Error, int32_t(eSendError::NetworkFailure));
    EXPECT_FALSE(A->Server.IsAccountInDoubt()) << "who asked has to look, not the lobby";
    EXPECT_FALSE(isGone());
    EXPECT_EQ(press(), 0);
    EXPECT_FALSE(A->Server.IsAccountInDoubt()) << "no number is missing";
    Server->Break(eFault::None);  // now it arrives
    EXPECT_EQ(press(), 0);
    ExpectSame("a deletion that came too late");

    Server->Break(eFault::HoldUp);
    EXPECT_NE(Await(A->Server.Send(CS_AccountDelete())).Error, 0);
    Server->Break(eFault::None);
    EXPECT_TRUE(isGone());
}

// Nor does it end the game of who has signed in since, on this device or on another one.
TEST_F(Protocol, GoesOnWhenAnEarlierSignInArrives) {
    for (const char phone : {'a', 'b'}) {
        SCOPED_TRACE(phone);
        Player second(Folder, phone, Server->Port());
        second.Token = A->Token;
        Server->Break(eFault::HoldUp);
        EXPECT_EQ(Await(A->Login()).Error, int32_t(eSendError::NetworkFailure));
        ASSERT_EQ(Await(second.Login()).Error, 0);
        for (int times = 0; times < 2; times++) {
            const int32_t stamina = second.Mine.Data.Stamina;
            EXPECT_EQ(Await(second.Server.Send(CS_Item2Stamina{.DataIndex = 1})).Error, 0);
            EXPECT_EQ(second.Mine.Data.Stamina, stamina + 100);
            Await(second.Server.SettleDoubtAsync());
        }
        EXPECT_EQ(second.Boxes, std::vector<std::string>());

        // Only who really plays there now ends it.
        ASSERT_EQ(Await(A->Login()).Error, 0);
        EXPECT_EQ(Await(A->Server.Send(CS_MailGetList())).Error, 0);
        const int32_t error = Await(second.Server.Send(CS_MailGetList())).Error;
        EXPECT_EQ(error, phone == 'a' ? 0 : int32_t(eErrorCode::FailDUID_Different));
    }
}

// What only reads has nothing to doubt, whatever becomes of it.
TEST_F(Protocol, DoubtsTheAccountOnlyAfterAChange) {
    Server->Break(eFault::Cut, 3);
    EXPECT_NE(Await(A->Server.Send(CS_MailGetList())).Error, 0);
    EXPECT_NE(Await(A->Server.Send(CS_GetLeaderBoard{.Index = 1})).Error, 0);
    EXPECT_FALSE(A->Server.IsAccountInDoubt());
    EXPECT_NE(Await(A->Server.Send(CS_DeckSetMulti{.Decks = {{1, {1, 0, 0}}}})).Error, 0);
    EXPECT_TRUE(A->Server.IsAccountInDoubt());
    EXPECT_FALSE(Await(A->Server.SettleDoubtAsync())) << "a squad is no numbered change";
    EXPECT_FALSE(A->Server.IsAccountInDoubt());
}

// The first answer got lost, and the second try finds the player signed out: the change was made all the same.
TEST_F(Protocol, DoubtsWhatIsRefusedTheSecondTime) {
    const auto token = A->Token;
    for (const auto& later : {std::optional<std::string>(), std::optional<std::string>("expired")}) {
        A->WhenBoxOpens = [&] { A->Token = later; };
        Server->Break(eFault::Cut);
        EXPECT_NE(Await(A->Server.Send(CS_Item2Stamina{.DataIndex = 1})).Error, 0);
        EXPECT_TRUE(A->Server.IsAccountInDoubt());

        A->Token = token;
        const int32_t before = A->Mine.Data.Stamina;
        Await(A->Server.Send(CS_AccountGet()));
        EXPECT_EQ(A->Mine.Data.Stamina, before + 100);
        EXPECT_FALSE(A->Server.IsAccountInDoubt());
    }
}

// A version that nobody has named would keep every player out.
TEST_F(Protocol, TakesNoOtherAnswerForTheConfiguration) {
    LocalRemoteConfig config(Format("http://127.0.0.1:{0}/", Server->Port()));
    EXPECT_TRUE(Await(config.FetchAsync()));
    Await(A->Server.Send(CS_AccountGet()));
    Server->Break(eFault::Twice);
    EXPECT_FALSE(Await(config.FetchAsync()));
    EXPECT_EQ(config.Get("AOS_Version"), Device::Make(Folder)->AppVersion) << "the server's is that of its build";
}

TEST_F(Protocol, BreaksEveryConnectionWhileItIsDown) {
    httplib::Client("127.0.0.1", Server->Port()).Post("/test/condition", R"({"Is":"Down"})", "application/json");
    for (const char* range : {"", "bytes=1000-"}) {  // a download from its start, and one that goes on
        Scope life;
        const HttpReply reply = Await(SendAsync(
            {.Url = Format("http://127.0.0.1:{0}/", Server->Port()), .Headers = {{"Range", range}}}, life));
        EXPECT_EQ(reply.Outcome, eHttp::NoConnection) << range << ": " << reply.Reason;
    }
}

TEST_F(Protocol, SaysWhereItCanNotListen) {
    for (const char* host : {"127.0.0.1", "192.0.2.1"}) {  // taken, and nobody's
        std::string told;
        try {
            GameServer({.Host = host, .Port = Server->Port(), .Accounts = Folder / "more.db", .Quiet = true});
        } catch (const std::runtime_error& error) {
            told = error.what();
        }
        EXPECT_NE(told.find(Format("{0}:{1}", host, Server->Port())), told.npos) << told;
    }
}
