#include "server/GameServer.h"

#include <chrono>
#include <sstream>
#include <thread>

#include <gtest/gtest.h>

#include "engine/base/TestFolder.h"
#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "game/core/CRandom.h"
#include "game/core/IConfirmBox.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/TableExtension.h"
#include "game/net/MainServerHandler.h"
#include "game/net/MirrorAccount.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/ITokenSource.h"

namespace {

// A small season, as table sources with single quotes for double ones. Kinds of items keep their numbers, so that
// they can be told apart below.
constexpr std::pair<std::string_view, std::string_view> Season[] = {
    {"Item",
     "Index\tItemType\tValue1\n1\tDia\n2\tGold\n4\tActor\n5\tCard\n6\tMagicStone\n7\tEquipExpUp\n8\tEquipGemSlotOpen\n"
     "9\tEquip\n10\tEquipLinker\n11\tStamina\n12\tGem\n16\tClassLevelUpMaterial\n18\tChargeStamina\n25\tAsmodeusSeal\n"
     "31\tActorTitle\n40\tActorConvert\n41\tCardConvert\n43\tSkillLevelUp\n45\tStudentIDDailyDia\n67\tInventorySize\n69\tActorSkin\n"
     "81\tDormitoryItemReward\n83\tGemLevelUp\n91\tGemDuplication\n92\tBattleRebirth\n94\tSkinPointDefine\n"
     "101\tFarmingStageSkipDefine\n102\tRandomCardSelectDefine\n103\tCardExceedDefine\n105\tRandomBox\t7\n"
     "106\tCostumeDefine\n107\tCostumeLinker\n108\tCostumeChangeOptionDefine\n109\tCostumeGradeUpDefine\n"
     "301\tActorExpUp\t100\n302\tActorExpUp\t1000\n303\tActorExpUp\t5000\n"},
    {"Common",
     "Index\tCharacterExpGoldFactor\tBattlePassExp\tBattlePass1Dia\tBattlePassBuyLevelCost\tIAPFirstBonusItemInfos\n"
     "1\t2\t100\t5\t2\t[{'DataIndex':2,'Count':6}]\n"},
    {"BattlePass",
     "Index\tSeason\tStartTime\tEndTime\tReward1Infos\tReward2Infos\n"
     "1\t4\t20200101\t20990101\t[{'DataIndex':2,'Count':3}]\t[{'DataIndex':1,'Count':3}]\n"},
    {"Shop",
     "Index\tShopIndex\tStoreType\tCurrencyType\tPackageType\tDuration\tLimitCount\tItemInfos\n"
     "1\t201\tGoogle\tRealCash\tNone\t0\t0\t[{'DataIndex':1,'Count':60}]\n"
     "2\t401\tGoogle\tRealCash\tStudentID\t30\t0\t[{'DataIndex':45,'Count':60}]\n"
     "3\t421\tGoogle\tRealCash\tSpecial\t60\t1\t[{'DataIndex':4,'Value1':1,'Count':1}]\n"},
    {"Actor",
     "Index\tGroup\tLevel\tDefaultSkin\tTitle\tConvertCount\tAllSkillGroups\n"
     "1001\t1\t1\t11\t50\t5\t900\n1002\t1\t2\t11\t50\t5\t900\n2001\t2\t1\t12\t51\t5\t901\n3001\t3\t1\t13\t52\t5\t902\n"},
    {"ActorSkin", "Index\tGroup\tSkinGetType\tGetTypeValue\n11\t1\n12\t2\n13\t3\n21\t1\tSkinPoint\t30\n"},
    {"ActorExp", "Index\tPreExp\tExp\n1\t0\t0\n2\t0\t1000\n3\t1000\t3000\n"},
    {"Title", "Index\tTargetActorGroup\n50\t1\n60\t1\n61\t2\n"},
    {"Skill",
     "Index\tGroup\tLevel\tIsAttackSkill\tLevelUpMaterialCount\n1\t900\t1\ttrue\t3\n2\t900\t2\ttrue\t4\n"},
    {"Class", "Index\tLevelUpItemIndex\tLevelUpCurrencyFactor\tLevelUpGoldFactor\n1\t16\t2\t100\n"},
    {"Equip",
     "Index\tGroup\tGrade\tEquipPart\tLevelUpGoldFactor\tLevelUpMaterialFactor\tGradeUpGoldCount\n"
     "500\t70\tNormal\tWeapon\t10\t1\t500\n501\t70\tMagic\tWeapon\t10\t1\t900\n"},
    {"Gem", "Index\tLevelUpGoldFactor\n600\t10\n601\t10\n"},
    {"Card",
     "Index\tGroup\tGrade\tGradeUpGold\tLevelUpGoldFactor\tLevelUpMagicStoneFactor\tConvertCount\n"
     "700\t80\tNormal\t100\t10\t1\t3\n701\t80\tMagic\t100\t10\t1\t3\n710\t81\tEpic\t100\t10\t1\t3\n"
     "711\t81\tLegendary\t0\t10\t1\t3\n"},
    {"Costume", "Index\tGroup\tGrade\tPosition\tChance\n800\t90\tNormal\tHead\t1\n801\t90\tRare\tHead\t1\n"},
    {"CostumeOption", "Index\tEffect\tGroup\tChance\n1\t31\t1\t1\n2\t32\t2\t1\n"},
    {"RandomBox", "Index\tGroup\tChance\tBoxItemInfo\n1\t7\t1\t{'DataIndex':2,'Count':77}\n"},
    {"Stage",
     "Index\tReqItemInfo\tReward1\tStageFixReward1\tStageFixReward2\tMission1Reward\tIsRanking\tStageType\n"
     "1\t{'DataIndex':11,'Count':6}\t{'DataIndex':2,'Count':100}\t"
     "{'Score':500,'Rewards':[{'DataIndex':1,'Count':10}]}\t{'Score':900,'Rewards':[{'DataIndex':1,'Count':20}]}\t"
     "{'DataIndex':9,'Value1':500,'Count':1}\ttrue\n2\n3\n"
     "40\t{'DataIndex':11,'Count':5}\t{'DataIndex':106,'Value1':800,'Count':1}\t\t\t\t\tCostume\n"},
    {"StoryStagePass",
     "Index\tRewards1\tRewards2\n1\t{'StageIndex':1,'ItemInfo1':{'DataIndex':1,'Count':3}}\t"
     "{'StageIndex':2,'ItemInfo1':{'DataIndex':1,'Count':4}}\n"},
    {"AbilityTest",
     "Index\tStartTime\tEndTime\tGradeMaxScoreList\tStageIndexList\n1\t20200101\t20990101\t0,1000\t1\n"},
    {"AbilityTestStage", "Index\tRewardInfo\tReqScore\n1\t{'DataIndex':1,'Count':8}\t500\n"},
    {"Olympiad", "Index\tStartTime\tEndTime\n1\t20200101\t20990101\n"},
    {"StageFarming",
     "Index\tStageFarmingType\tBattleWaves\tReqItemInfo\tReward\n"
     "1\tType1\t1,2\t{'DataIndex':11,'Count':10}\t[{'DataIndex':12,'Value1':600,'Count':2}]\n"},
    {"Attendance",
     "Index\tAttendanceType\tRewardInfos\n1\tDay14\t[{'DataIndex':5,'Value1':80,'Count':2}]\n"
     "2\tDay7Newbie\t[{'DataIndex':69,'Value1':21,'Count':1}]\n3\tDay5_1\t[{'DataIndex':2,'Count':5}]\n"},
    {"Achievement",
     "Index\tGroup\tGroupIndex\tMissionType\tGoalValue\tResetType\tRewardInfos\n"
     "1\t1\t1\tWeaponLevelUpCount\t2\tDaily\t[{'DataIndex':1,'Count':5}]\n"
     "2\t1\t2\tWeaponLevelUpCount\t90\tDaily\t[{'DataIndex':1,'Count':5}]\n"},
    {"Tutorial",
     "Index\tSaveSlot\tSaveIndex\tRewardInfos\n3\t0\t-1\t[{'DataIndex':2,'Count':9}]\n104\t1\t4\t[]\n"},
    {"Curriculum",
     "Index\tMaxLevel\tReqOpenItem\tReqLevelUpItem\n1\t2\t{'DataIndex':25,'Count':1}\t{'DataIndex':25,'Count':3}\n"},
    {"CharacterBook", "Index\tCardGroups\tRewardInfo\n1\t80\t{'DataIndex':1,'Count':7}\n"},
    {"DormitoryShop",
     "Index\tBuyCount\tShopItemInfo\tReqItemInfo\n1\t1\t{'DataIndex':81,'Value1':4,'Count':1}\t{'DataIndex':2,'Count':5}\n"},
    {"ShopTreasure",
     "Index\tItemInfo\tReqItemInfo\tLimitCount\n1\t{'DataIndex':1,'Count':1}\t{'DataIndex':2,'Count':5}\t1\n"},
};

// Somebody with a phone, and whatever keeps the account on it.
template <class Account>
struct PlayerWith : ITokenSource, IConfirmBox {
    template <class... Needs>
    PlayerWith(const std::filesystem::path& folder, char name, int port, Needs&... needs)
        : Phone(Device::Make(folder / std::string(1, name))),
          Program(*Phone),
          Mine(needs...),
          Server({eMainServerType::Localtunnel, Format("http://127.0.0.1:{0}/", port), ""}, *Phone, Program, Mine,
                 *this, *this),
          Token(std::string(40, name)) {}

    Task<std::optional<std::string>> GetUserToken() override { co_return Token; }
    Task<> OpenConfirm(std::string title, std::string) override {
        Boxes.push_back(std::move(title));
        co_return;
    }
    Task<> OpenConfirmOverlay(std::string title, std::string text) override { return OpenConfirm(title, text); }

    std::unique_ptr<Device> Phone;
    App Program;
    Account Mine;
    MainServerHandler Server;
    std::optional<std::string> Token;
    std::vector<std::string> Boxes;  // that were shown, and confirmed at once
};
using Player = PlayerWith<MirrorAccount>;

// One request after the other, of a new player who is given what they cost. Each has to succeed.
void SendEverything(MainServerHandler& server, auto setDeveloper, auto does) {
    setDeveloper(true);
    for (const int item : {1, 2, 6, 7, 8, 16, 25, 43, 83, 92, 94, 101, 102, 103, 105, 108, 109, 301, 302, 303})
        does("Item/Add", server.Send_CS_ItemAdd(item, 100'000));
    for (int i = 0; i < 5; i++) does("Equip/Add", server.Send_CS_EquipAdd(500));
    does("Card/Add", server.Send_CS_CardAdd(80, 3));
    does("Card/Add", server.Send_CS_CardAdd(81, 9));
    does("Gem/Add", server.Send_CS_GemAdd(600));
    does("Gem/Add", server.Send_CS_GemAdd(600));  // becomes material
    for (int i = 0; i < 2; i++) does("Character/AddCostume", server.Send_CS_AddCostume(800, 0));
    does("Title/Add", server.Send_CS_TitleAdd(60));
    setDeveloper(false);

    does("Character/ExpUp", server.Send_CS_CharacterExpUp(1, 10, 0, 0));
    does("Character/ChangeTitle", server.Send_CS_ChangeTitle(1, 60));
    does("Character/BuySkin", server.Send_CS_CharacterBuySkin(21));
    does("Character/SetSkin", server.Send_CS_CharacterSetSkin(1, 21));
    does("Skill/LevelUp", server.Send_CS_SkillLevelUp(900, 1));
    does("Skill/SetStartSkill", server.Send_CS_SetStartSkill(1, 900));
    does("Class/LevelUp", server.Send_CS_ClassLevelUp(1));
    does("Deck/SetMulti", server.Send_CS_DeckSetMulti({{1, {3, 0, 1}}, {2, {2, 0, 0}}}));

    does("Equip/Equip", server.Send_CS_Equip(1, 1));
    does("Equip/Equip, in place of the first", server.Send_CS_Equip(1, 2));
    does("Equip/Unequip", server.Send_CS_Unequip(1, 2));
    does("Equip/LevelUp", server.Send_CS_EquipLevelUp(1, 2));
    does("Equip/EquipLock", server.Send_CS_EquipLock(1, true));
    does("Equip/EquipGemSlotOpen", server.Send_CS_EquipGemSlotOpen(1));
    does("Equip/EquipGem", server.Send_CS_EquipGem(1, 600, 1));
    does("Equip/UnequipGem", server.Send_CS_UnequipGem(1, 600, 1));
    does("Equip/GradeUp", server.Send_CS_EquipGradeUp(1, {2}));
    does("Equip/Disassemble", server.Send_CS_EquipDisassemble({3, 4}));
    does("Equip/PlusEquipInvenSize", server.Send_CS_PlusEquipInvenSize());
    does("Gem/LevelUp", server.Send_CS_GemLevelUp(600, 3));
    does("Gem/LevelUpMax", server.Send_CS_GemLevelUpMax(600));

    does("Card/LevelUp", server.Send_CS_CardLevelUp(80, 2));
    does("Card/GradeUp", server.Send_CS_CardGradeUp(80));
    does("Card/Equip", server.Send_CS_CardEquip(80, 1, 2));
    does("Card/Unequip", server.Send_CS_CardUnequip(80, 1, 2));
    does("Card/Convert", server.Send_CS_CardConvert(81, 2));
    does("Card/ConvertAll", server.Send_CS_CardConvertAll({81}));
    does("Card/Exceed", server.Send_CS_CardExceed(81));

    does("Character/EquipCostume", server.Send_CS_EquipCostume(1, 6));
    does("Character/UnequipCostume", server.Send_CS_UnequipCostume(1, 6));
    does("Character/MergeCostume", server.Send_CS_MergeCostume(6, 7));
    does("Character/ChangeOptionCostume", server.Send_CS_ChangeOptionCostume(6));

    does("Item/Item2Stamina", server.Send_CS_Item2Stamina(1));
    does("Item/ItemRandomCardSelect", server.Send_CS_ItemRandomCardSelect(80, 4));
    does("Item/ItemConsume", server.Send_CS_ItemConsume(105, 2));

    does("Stage/StageFinish", server.Send_CS_StageFinish(1, 0, 950, 3, true, 1));
    does("Stage/StageGetFix", server.Send_CS_StageGetFix(1));
    does("Stage/StageFarmingFinish", server.Send_CS_StageFarmingFinish(1, 0, 1, false));
    does("Stage/StageFarmingSkip", server.Send_CS_StageFarmingSkip(1, 2, 3));
    does("Stage/BattleRebirthItem", server.Send_CS_BattleRebirthItem(false));
    does("Stage/PassGetAllReward", server.Send_CS_StoryStagePassGetAllReward(1));
    does("Stage/StageAbilityTestFinish", server.Send_CS_StageAbilityTestFinish(1, 1, 0, 600, false));
    does("Stage/StageAbilityTestGetReward", server.Send_CS_StageAbilityTestGetReward(1, 1));
    does("Stage/StageOlympiadFinish", server.Send_CS_StageOlympiadFinish(1, 0, 70, true));
    does("Stage/StageCostumeFinish", server.Send_CS_StageCostumeFinish(40, 0, 2));
    does("Leaderboard/GetLeaderBoard", server.Send_CS_GetLeaderBoard(1));
    does("Leaderboard/GetLeaderBoardOlympiad", server.Send_CS_GetLeaderBoardOlympiad(1));

    does("Attendance/Attendance28Get", server.Send_CS_Attendance28Get());
    does("Attendance/Attendance7Get", server.Send_CS_Attendance7Get());
    does("Attendance/Attendance5Select", server.Send_CS_Attendance5Select(3));
    does("Attendance/Attendance5Get", server.Send_CS_Attendance5Get());
    does("Achievement/GetAll", server.Send_CS_AchievementGetAll({1}));
    does("Tutorial/Clear", server.Send_CS_TutorialClear(3));
    does("Tutorial/Clear, kept as a bit", server.Send_CS_TutorialClear(104));
    does("Curriculum/Open", server.Send_CS_CurriculumOpen(1));
    does("Curriculum/LevelUp", server.Send_CS_CurriculumLevelUp(1));
    does("Collection/Get", server.Send_CS_CollectionGet(1));
    does("Dormitory/ShopBuy", server.Send_CS_DormitoryShopBuy(1));
    does("IAPPurchase/BuyShopTreasure", server.Send_CS_BuyShopTreasure(1));
    does("IAPPurchase/Purchase", server.Send_CS_IAPPurchase(201, "receipt 1", 1200));
    does("IAPPurchase/Purchase, student ID", server.Send_CS_IAPPurchase(401, "receipt 2", 9900));
    does("IAPPurchase/StudentPackage", server.Send_CS_IAPStudentPackage(401));
    does("IAPPurchase/ShowPackage", server.Send_CS_IAPShowPackage({421}));
    does("IAPPurchase/Purchase, offer", server.Send_CS_IAPPurchase(421, "receipt 3", 5900));
    does("IAPPurchase/IAPFirstBonus", server.Send_CS_IAPFirstBonus());
    does("BattlePass/Buy1", server.Send_CS_BattlePassBuy1(4));
    does("BattlePass/BuyLevel", server.Send_CS_BattlePassBuyLevel(4, 1));
    does("BattlePass/GetAllReward", server.Send_CS_BattlePassGetAllReward(4));

    does("Mail/GetList", server.Send_CS_MailGetList());
    does("Mail/Opens", server.Send_CS_MailOpens({1, 99}));
    does("Account/ChangePortrait", server.Send_CS_ChangePortrait(1));
    does("Account/ChangeAccountType", server.Send_CS_ChangeAccountType());
}

// The game's own account, in one text.
std::string Digest(const PlayerDataManager& player) {
    const PlayerData& data = player.Data;
    std::ostringstream text;
    for (const auto& [index, it] : data.ItemInfos)
        if (it->Count) text << "item " << index << " x" << it->Count << "\n";
    for (const auto& [index, it] : data.EquipInfos)
        text << "equip " << index << " " << it->DataIndex << " lv" << it->Level << " on " << it->EquipActorGroup
             << " gems " << it->Gems[0] << " " << it->Gems[1] << "\n";
    for (const auto& [index, it] : data.GemInfos)
        text << "gem " << index << " lv" << it->Level << " in " << it->EquipUniqueIndex << "\n";
    for (const auto& [group, it] : data.CardInfos)
        text << "card " << it->DataIndex << " lv" << it->Level << " x" << it->Count << "\n";
    for (const auto& [index, it] : data.CostumeInfos)
        text << "costume " << index << " " << it->DataIndex << " " << it->Option << "\n";
    for (const auto& [group, it] : data.CharacterInfos) {
        text << "hero " << it->DataIndex << " exp " << it->Exp << " title " << it->Title << " skin " << it->Skin
             << " x" << it->Count << " cards " << it->Cards[2] << " costume " << it->Cos1 << " wears";
        for (const auto& [part, piece] : it->EquipInfos)
            if (piece) text << " " << piece;
        text << "\n";
    }
    for (const auto& [key, it] : data.DeckInfos)
        text << "deck " << it->ActorGroups[0] << it->ActorGroups[2] << "\n";
    for (const auto& [index, it] : data.StageInfos)
        text << "stage " << it->ClearCount << " " << it->BestScore << " " << int(it->Fixed) << it->Mission << "\n";
    for (const auto& [mission, count] : data.Achievement.DailyMissionInfos)
        if (count) text << "mission " << mission << " " << count << "\n";
    text << "stamina " << data.Stamina << " skins " << data.SkinInfos.size() << " titles "
         << data.TitleInfos.size() << " tutorial " << data.Tutorial << " mails " << data.MailInfos.size()
         << " guest " << data.Guest;
    return text.str();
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
        CRandom.Seed(1);
        for (const TableEntry& entry : AllTables()) entry.AddTo(Tables);
        for (const auto& [name, source] : Season) {
            const auto entry = std::ranges::find(AllTables(), name, &TableEntry::Name);
            const std::string text = ReplaceText(std::string(source), "'", "\"");
            for (const std::string& fault : entry->In(Tables).LoadSource(name, text)) ADD_FAILURE() << fault;
        }
        BuildTableDatas();
        Start();
        A = std::make_unique<Player>(Folder, 'a', Server->Port());
        ASSERT_EQ(Await(A->Server.Send_CS_Login(1)).Error, 0);
    }
    void Start() {
        Server.reset();
        Server = std::make_unique<GameServer>(
            GameServer::Options{.Port = 0, .Content = "", .Accounts = Folder / "accounts.db", .Quiet = true});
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

    // What the server has, fetched anew, against what the player's side has made of the replies.
    void ExpectSame(const char* after) {
        AccountSnapshot mine = A->Mine.It;
        ASSERT_EQ(Await(A->Server.Send_AccountGet()).Error, 0);
        AccountSnapshot theirs = A->Mine.It;
        for (auto* it : {&mine, &theirs}) {
            it->ServerTime = 0;
            for (auto& [group, hero] : it->CharacterInfos) hero.BattleCount = 0;  // both sides count it themselves
        }
        const Json a = ToJson(mine), b = ToJson(theirs);
        for (size_t i = 0; i < a.Items().size(); i++)
            EXPECT_EQ(a.Items()[i].Write(), b.Items()[i].Write()) << after << " " << a.Items()[i].Name();
    }
    int32_t Count(int32_t item) const {
        const auto found = A->Mine.It.ItemInfos.find(item);
        return found == A->Mine.It.ItemInfos.end() ? 0 : found->second.Count;
    }
};

}  // namespace

TEST_F(Protocol, EachRequestChangesTheAccountAsItsReplyTells) {
    const auto& mine = A->Mine.It;
    int32_t gold = 0;
    const std::map<std::string_view, std::function<void()>> told = {
        {"Character/ExpUp",
         [&] {
             EXPECT_EQ(mine.CharacterInfos.at(1).Exp, 1000u);
             EXPECT_EQ(Count(301), 100'000 - 10);
             EXPECT_EQ(Count(2), 150'000 - 2000);
         }},
        {"Skill/LevelUp", [&] { EXPECT_EQ(Count(43), 100'000 - 3); }},
        {"Equip/Equip, in place of the first", [&] { EXPECT_EQ(mine.EquipInfos.at(1).EquipActorGroup, 0); }},
        {"Equip/LevelUp", [&] { EXPECT_EQ(Count(7), 100'000 - 3 - 4); }},
        {"Equip/GradeUp", [&] { EXPECT_EQ(mine.EquipInfos.at(1).DataIndex, 501); }},
        {"Item/Item2Stamina", [&] { EXPECT_EQ(mine.Stamina, 200); }},
        {"Item/ItemRandomCardSelect", [&] { gold = Count(2); }},
        {"Item/ItemConsume", [&] { EXPECT_EQ(Count(2), gold + 2 * 77); }},
        {"Stage/StageFinish",
         [&] {
             EXPECT_EQ(mine.Stamina, 194);
             EXPECT_EQ(Count(2), gold + 2 * 77 + 100);
         }},
        {"Stage/StageGetFix", [&] { EXPECT_EQ(mine.StageInfos.at(1).Fixed, 2); }},
        {"Achievement/GetAll", [&] { EXPECT_EQ(mine.AchievementInfos.at(1), 1); }},
        {"Tutorial/Clear, kept as a bit", [&] { EXPECT_EQ(mine.Tutorial2.at(0), 16); }},
        {"Mail/Opens", [&] { EXPECT_TRUE(mine.MailInfos.empty()); }},
        {"Account/ChangeAccountType", [&] { EXPECT_FALSE(mine.Guest); }},
    };
    size_t looked = 0;
    SendEverything(
        A->Server, [&](bool is) { A->Mine.Developer = is; },
        [&](const char* what, auto task) {
            EXPECT_EQ(Await(std::move(task)).Error, 0) << what;
            SCOPED_TRACE(what);
            if (const auto look = told.find(what); look != told.end()) look->second(), looked++;
            ExpectSame(what);
        });
    EXPECT_EQ(looked, told.size());
    EXPECT_EQ(Await(A->Server.Send_CS_GetLeaderBoard(1)).Infos.at(0).Score, 950u);
    EXPECT_EQ(Await(A->Server.Send_CS_GetLeaderBoardOlympiad(1)).Owner.DeckCharacterInfos.at(0).Skin, 21);
    EXPECT_TRUE(A->Boxes.empty());
}

// What the player sees after each reply is what a fresh look at the server shows.
TEST_F(Protocol, TheGamesAccountStaysTrue) {
    SettingsStore store(Folder / "settings.json", A->Program);
    LocalSettingsController settings(store);
    PlayerWith<PlayerDataManager> player(Folder, 'c', Server->Port(), *A->Phone, settings);
    ASSERT_EQ(Await(player.Server.Send_CS_Login(1)).Error, 0);
    SendEverything(
        player.Server, [&](bool is) { player.Mine.IsDevAccount = is; },
        [&](const char* what, auto task) {
            EXPECT_EQ(Await(std::move(task)).Error, 0) << what;
            const std::string before = Digest(player.Mine);
            ASSERT_EQ(Await(player.Server.Send_AccountGet()).Error, 0);
            EXPECT_EQ(before, Digest(player.Mine)) << what;
        });
}

TEST_F(Protocol, RefusesWhatMayNotBeDone) {
    auto& server = A->Server;
    const auto refuses = [&](eErrorCode code, auto task) {
        const auto reply = Await(std::move(task));
        EXPECT_EQ(EnumName(eErrorCode(reply.Error)), EnumName(code));
        ExpectSame(EnumName(code).c_str());
    };
    refuses(eErrorCode::FailItemAdd, server.Send_CS_ItemAdd(1, 5));  // for developers
    refuses(eErrorCode::FailCharacterGradeUp, server.Send_CS_CharacterGradeUp(1));
    refuses(eErrorCode::FailCharacterExpUp, server.Send_CS_CharacterExpUp(1, 1, 0, 0));
    refuses(eErrorCode::FailCharacterExpUp, server.Send_CS_CharacterExpUp(1, -1, 0, 0));
    refuses(eErrorCode::FailEquipLevelUp, server.Send_CS_EquipLevelUp(77, 1));
    refuses(eErrorCode::FailEquipDisassemble, server.Send_CS_EquipDisassemble({}));
    refuses(eErrorCode::FailCardLevelUp, server.Send_CS_CardLevelUp(80, 1));
    refuses(eErrorCode::FailDeckSetMulti, server.Send_CS_DeckSetMulti({{0, {1, 1, 0}}}));
    refuses(eErrorCode::FailStageFinish, server.Send_CS_StageFinish(3, 0, 100, 1, true, 0));
    refuses(eErrorCode::FailStageGetFix, server.Send_CS_StageGetFix(1));
    refuses(eErrorCode::FailMailOpen, server.Send_CS_MailOpen(99));
    refuses(eErrorCode::FailAchievementGet, server.Send_CS_AchievementGet(7));
    refuses(eErrorCode::DevError, server.Send_CS_Gacha(1, 1));  // not there yet
    refuses(eErrorCode::FailIAPInvalidReceipts, server.Send_CS_IAPPurchase(201, "", 1200));
    refuses(eErrorCode::FailIAPPurchase, server.Send_CS_IAPPurchase(421, "receipt 1", 1200));  // never shown
    Await(server.Send_CS_IAPPurchase(201, "receipt 1", 1200));
    refuses(eErrorCode::FailIAPExistsReceipts, server.Send_CS_IAPPurchase(201, "receipt 1", 1200));

    // A stage that costs more stamina than there is: its cost is the first of many steps.
    for (int i = 0; i < 16; i++) Await(server.Send_CS_StageFinish(1, 0, 100, 1, true, 0));
    refuses(eErrorCode::FailStageFinish, server.Send_CS_StageFinish(1, 0, 999, 1, true, 1));
}

TEST_F(Protocol, KnowsWhoAsks) {
    const auto gold = [](Player& player) { return player.Mine.It.ItemInfos.at(2).Count; };
    Player b(Folder, 'b', Server->Port());
    EXPECT_EQ(Await(b.Server.Send_CS_MailGetList()).Error, int32_t(eErrorCode::FailAuthenticatedInvalidUser));
    EXPECT_EQ(Await(b.Server.Send_CS_Login(1)).Error, 0);
    EXPECT_EQ(Await(b.Server.Send_CS_TutorialClear(3)).Error, 0);
    EXPECT_EQ(gold(b), gold(*A) + 9);

    // All of it is there after a restart, and each has their own.
    Start();
    Player again(Folder, 'a', Server->Port()), bAgain(Folder, 'b', Server->Port());
    EXPECT_EQ(Await(again.Server.Send_AccountGet()).Error, 0);
    EXPECT_EQ(Await(bAgain.Server.Send_AccountGet()).Error, 0);
    EXPECT_EQ(gold(bAgain), gold(again) + 9);

    // The same account on another device ends the game on the first one.
    again.Token = bAgain.Token;
    EXPECT_EQ(Await(again.Server.Send_CS_Login(1)).Error, 0);
    const int32_t error = Await(bAgain.Server.Send_CS_MailGetList()).Error;
    EXPECT_EQ(error, int32_t(eErrorCode::FailDUID_Different));

    again.Token = "short";
    EXPECT_EQ(Await(again.Server.Send_CS_Login(1)).Error, int32_t(eErrorCode::FailAuthenticated));
    again.Token = std::nullopt;
    EXPECT_EQ(Await(again.Server.Send_CS_Login(1)).Error, int32_t(eSendError::NoToken));
}

// Whatever happens on the way: the player gets an answer, the change is made once, and the next request works.
TEST_F(Protocol, EndsEveryRequestWhateverTheNetworkDoes) {
    constexpr int32_t unreadable = int32_t(eSendError::UnreadableReply);
    const struct {
        eFault Fault;
        int32_t Error;
        size_t Boxes;  // that offered to send again
        bool Arrives;  // the change reaches the player with this reply
    } cases[] = {
        {eFault::None, 0, 0, true},
        {eFault::Delay, 0, 0, true},
        {eFault::Lose, 0, 2, true},
        {eFault::Cut, 0, 2, true},
        {eFault::Status, 0, 2, true},
        {eFault::BrokenGzip, unreadable, 0, false},
        {eFault::NotJson, unreadable, 0, false},
        {eFault::OldNumber, 0, 0, false},
        {eFault::Twice, 0, 0, false},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(EnumName(it.Fault));
        Await(A->Server.Send_CS_Item2Stamina(1));
        const int32_t before = A->Mine.It.Stamina, diamonds = Count(1);
        A->Boxes.clear();
        Server->Break(it.Fault, it.Boxes ? 2 : 1, 0.2);

        EXPECT_EQ(Await(A->Server.Send_CS_Item2Stamina(1)).Error, it.Error);
        EXPECT_EQ(A->Boxes.size(), it.Boxes);
        EXPECT_EQ(A->Mine.It.Stamina, before + (it.Arrives ? 100 : 0));
        EXPECT_EQ(Count(1), diamonds - (it.Arrives ? 80 : 0));
        EXPECT_FALSE(A->Server.IsReq());

        // The player presses again. What was done without a word now arrives instead of being done twice.
        EXPECT_EQ(Await(A->Server.Send_CS_Item2Stamina(1)).Error, 0);
        const int times = it.Arrives ? 2 : 1;
        EXPECT_EQ(A->Mine.It.Stamina, before + 100 * times);
        EXPECT_EQ(Count(1), diamonds - 80 * times);
        ExpectSame("the next one");
        A->Mine.Developer = true;
        Await(A->Server.Send_CS_ItemAdd(1, 240));
        A->Mine.Developer = false;
    }

    // Numbers begin anew with each sign-in, so the same number and body are another request then.
    const int32_t before = A->Mine.It.Stamina;
    for (int i = 0; i < 2; i++) {
        EXPECT_EQ(Await(A->Server.Send_CS_Login(1)).Error, 0);
        EXPECT_EQ(Await(A->Server.Send_CS_Item2Stamina(1)).Error, 0);
    }
    EXPECT_EQ(A->Mine.It.Stamina, before + 200);

    // A request that doesn't offer to try again tells whoever asked.
    Server->Break(eFault::Cut);
    EXPECT_EQ(Await(A->Server.Send_AccountGet()).Error, int32_t(eSendError::NetworkFailure));
    ExpectSame("after all");
}
