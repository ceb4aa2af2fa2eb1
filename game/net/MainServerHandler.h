#pragma once

#include <vector>

#include "game/data/ActorTypes.h"
#include "game/net/Replies.h"
#include "game/net/WebServerHandler.h"

class App;
class IAccount;
class IConfirmBox;
class ITokenSource;
class MainServerHandler;

ENUM(eMainServerType, int32_t, Local = 0, Localtunnel, Real)

// Where this build of the game finds its server. The addresses end in "/".
struct ServerSettings {
    eMainServerType MainServerType = eMainServerType::Local;
    std::string LocalTunnelURL;
    std::string RealURL;

    std::string BaseURL() const;
};

// What a failure of the network means for a request.
enum class eSend {
    Resend,  // the player is told and sends it again: whoever asked hears only of a reply
    Once,    // whoever asked is told
    Get,     // the same; nobody has to be signed in
};

// What all requests share: where they go and what stands in their body. PID is the number of the next change and
// DUID the device; the other keys take the arguments in their order. Without keys the one argument is the body.
struct RequestBase {
    MainServerHandler& Server;
    const char* Path;
    const char* Keys = "";
    eSend How = eSend::Resend;

    Task<std::unique_ptr<ISC_Common>> SendAsync(ePacketType expected, std::vector<Json> values) const;
};

// One request of the game. Calling it sends it:
//
//     const auto reply = co_await server.Send_CS_ChangeTitle(group, title);
//
// There is always a reply, and the account has changed when it comes. Whatever went wrong stands in its Error,
// which ErrorHandling shows.
template <class SC, class... Values>
struct Request : RequestBase {
    Task<SC> operator()(Values... values) const { return Expect(SendAsync(SC::Type, {ToJson(values)...})); }

private:
    static Task<SC> Expect(Task<std::unique_ptr<ISC_Common>> sending) {
        const auto reply = co_await std::move(sending);
        if (auto* expected = dynamic_cast<SC*>(reply.get())) co_return std::move(*expected);
        SC failed;
        failed.Error = reply->Error ? reply->Error : int32_t(eErrorCode::FailPacketIsNull);
        co_return failed;
    }
};

// A deck and the hero group in each of its slots.
struct DeckChange {
    int32_t Key = 0;
    std::vector<int32_t> Value;
    FIELDS(Key, Value)
};

// The game server, as everybody in the game talks to it.
class MainServerHandler : public WebServerHandler {
public:
    MainServerHandler(const ServerSettings& settings, Device& device, App& app, IAccount& account,
                      ITokenSource& tokens, IConfirmBox& box);

    // Tells every reply that succeeded, after the account has changed and before whoever asked goes on.
    ReactiveCommand<ISC_Common> WhenReply;

    // Tells the player what went wrong and ends when that was confirmed. After some errors the game ends as well.
    Task<> ErrorHandling(int32_t error);

    // The server may have made a change that the account lacks: nobody knows what became of a request, or a reply
    // has skipped a number. It lasts until the whole account has come.
    bool IsAccountInDoubt() const { return _isInDoubt; }
    // Fetches the account then. A failure is not shown: the player has heard of the request that caused it. Only
    // when there is no account any more, as it was deleted, is he told, and the game ends.
    Task<> SettleDoubtAsync();

    // clang-format off: a table, one line a request

    // Account
    Request<SC_Login, int> Send_CS_Login{*this, "Account/Login", "DUID, AccountType", eSend::Once};
    Request<SC_AccountCreate, std::string> Send_AccountCreate{*this, "Account/Create", "UserId", eSend::Once};
    Request<SC_AccountGet> Send_AccountGet{*this, "Account/Get", "", eSend::Once};
    Request<SC_AccountDelete> Send_AccountDelete{*this, "Account/Delete", "", eSend::Once};
    Request<SC_AccountBirthDay, std::string> SendAccountBirthDay{*this, "Account/BirthDay", "Day"};
    Request<SC_ChangeNickName, std::string> Send_CS_ChangeNickName{*this, "Account/ChangeNickName", "NickName", eSend::Once};
    Request<SC_ChangePortrait, int> Send_CS_ChangePortrait{*this, "Account/ChangePortrait", "ItemIndex", eSend::Once};
    Request<SC_ChangeAccountType> Send_CS_ChangeAccountType{*this, "Account/ChangeAccountType", "PID", eSend::Once};
    Request<SC_GetTime> Send_CS_GetTime{*this, "Account/GetTime", "", eSend::Once};
    Request<SC_AcademyPassGetAllReward, int> Send_CS_AcademyPassGetAllReward{*this, "Account/AcademyPassGetAllReward", "PID, Index", eSend::Once};

    // Remote
    Request<SC_GetRemoteConfig> Send_CS_GetRemoteConfig{*this, "Remote/GetRemoteConfig", "", eSend::Get};

    // Character
    Request<SC_CharacterChangeTitle, int, int> Send_CS_ChangeTitle{*this, "Character/ChangeTitle", "PID, Group, Title"};
    Request<SC_CharacterExpUp, int, int, int, int> Send_CS_CharacterExpUp{*this, "Character/ExpUp", "PID, Group, ItemCount1, ItemCount2, ItemCount3"};
    Request<SC_CharacterGradeUp, int> Send_CS_CharacterGradeUp{*this, "Character/GradeUp", "PID, Group"};
    Request<SC_CharacterConvert, int, int> Send_CS_CharacterConvert{*this, "Character/Convert", "PID, Group, Count"};
    Request<SC_CharacterSetSkin, int, int> Send_CS_CharacterSetSkin{*this, "Character/SetSkin", "PID, Group, Skin"};
    Request<SC_CharacterPassGetAllReward, int> Send_CS_CharacterPassGetAllReward{*this, "Character/PassGetAllReward", "PID, Group"};
    Request<SC_CharacterBuySkin, int> Send_CS_CharacterBuySkin{*this, "Character/BuySkin", "PID, Skin"};
    Request<SC_CharacterStoryFinish, int, int, int> Send_CS_CharacterStoryFinish{*this, "Character/StoryFinish", "PID, Group, Node, Score"};
    Request<SC_CharacterEquipCostume, int, unsigned> Send_CS_EquipCostume{*this, "Character/EquipCostume", "PID, Group, Uid"};
    Request<SC_CharacterUnequipCostume, int, unsigned> Send_CS_UnequipCostume{*this, "Character/UnequipCostume", "PID, Group, Uid"};
    Request<SC_CharacterMergeCostume, unsigned, unsigned> Send_CS_MergeCostume{*this, "Character/MergeCostume", "PID, Uid, Material"};
    Request<SC_CharacterChangeOptionCostume, unsigned> Send_CS_ChangeOptionCostume{*this, "Character/ChangeOptionCostume", "PID, Uid"};
    Request<SC_CharacterGradeUpCostume, unsigned> Send_CS_GradeUpCostume{*this, "Character/GradeUpCostume", "PID, Uid"};
    Request<SC_CharacterAddCostume, int, int> Send_CS_AddCostume{*this, "Character/AddCostume", "PID, Index, Value1"};

    // Item
    Request<SC_ItemAdd, int, int> Send_CS_ItemAdd{*this, "Item/Add", "DataIndex, Count", eSend::Once};
    Request<SC_Item2Stamina, int> Send_CS_Item2Stamina{*this, "Item/Item2Stamina", "PID, DataIndex"};
    Request<SC_ItemRandomCardSelect, int, int> Send_CS_ItemRandomCardSelect{*this, "Item/ItemRandomCardSelect", "PID, Group, Count"};
    Request<SC_ItemConsume, int, int> Send_CS_ItemConsume{*this, "Item/ItemConsume", "PID, DataIndex, Count"};

    // Equip
    Request<SC_EquipInventorySize> Send_CS_PlusEquipInvenSize{*this, "Equip/PlusEquipInvenSize", "PID"};
    Request<SC_EquipAdd, int> Send_CS_EquipAdd{*this, "Equip/Add", "DataIndex", eSend::Once};
    Request<SC_EquipRemove, unsigned> Send_CS_EquipRemove{*this, "Equip/Remove", "UId", eSend::Once};
    Request<SC_EquipLevelUp, unsigned, int> Send_CS_EquipLevelUp{*this, "Equip/LevelUp", "PID, UId, Count"};
    Request<SC_EquipGradeUp, unsigned, std::vector<unsigned>> Send_CS_EquipGradeUp{*this, "Equip/GradeUp", "PID, UId, Materials"};
    Request<SC_Equip, int, unsigned> Send_CS_Equip{*this, "Equip/Equip", "PID, Group, Uid"};
    Request<SC_Unequip, int, unsigned> Send_CS_Unequip{*this, "Equip/Unequip", "PID, Group, Uid"};
    Request<SC_EquipLock, unsigned, bool> Send_CS_EquipLock{*this, "Equip/EquipLock", "PID, Uid, State"};
    Request<SC_EquipGem, unsigned, int, int> Send_CS_EquipGem{*this, "Equip/EquipGem", "PID, UId, GemDataIndex, Slot"};
    Request<SC_UnequipGem, unsigned, int, int> Send_CS_UnequipGem{*this, "Equip/UnequipGem", "PID, UId, GemDataIndex, Slot"};
    Request<SC_EquipDisassemble, std::vector<unsigned>> Send_CS_EquipDisassemble{*this, "Equip/Disassemble", "PID, UIds"};
    Request<SC_EquipGemSlotOpen, unsigned> Send_CS_EquipGemSlotOpen{*this, "Equip/EquipGemSlotOpen", "PID, UId"};

    // Gem
    Request<SC_GemAdd, int> Send_CS_GemAdd{*this, "Gem/Add", "DataIndex", eSend::Once};
    Request<SC_GemRemove, int> Send_CS_GemRemove{*this, "Gem/Remove", "DataIndex", eSend::Once};
    Request<SC_GemLevelUp, int, int> Send_CS_GemLevelUp{*this, "Gem/LevelUp", "PID, DataIndex, Count"};
    Request<SC_GemLevelUpMax, int> Send_CS_GemLevelUpMax{*this, "Gem/LevelUpMax", "PID, DataIndex"};
    Request<SC_GemConvert, int, int> Send_CS_GemConvert{*this, "Gem/Convert", "PID, DataIndex, Count"};

    // Card
    Request<SC_CardAdd, int, int> Send_CS_CardAdd{*this, "Card/Add", "Group, Count", eSend::Once};
    Request<SC_CardRemove, int> Send_CS_CardRemove{*this, "Card/Remove", "CardGroup", eSend::Once};
    Request<SC_CardGradeUp, int> Send_CS_CardGradeUp{*this, "Card/GradeUp", "PID, CardGroup"};
    Request<SC_CardLevelUp, int, int> Send_CS_CardLevelUp{*this, "Card/LevelUp", "PID, CardGroup, Count"};
    Request<SC_CardConvert, int, int> Send_CS_CardConvert{*this, "Card/Convert", "PID, CardGroup, Count"};
    Request<SC_CardConvertAll, std::vector<int>> Send_CS_CardConvertAll{*this, "Card/ConvertAll", "PID, CardGroups"};
    Request<SC_CardEquip, int, int, int> Send_CS_CardEquip{*this, "Card/Equip", "PID, CardGroup, ActorGroup, SlotIndex"};
    Request<SC_CardUnequip, int, int, int> Send_CS_CardUnequip{*this, "Card/Unequip", "PID, CardGroup, ActorGroup, SlotIndex"};
    Request<SC_CardExceed, int> Send_CS_CardExceed{*this, "Card/Exceed", "PID, CardGroup"};

    // Deck
    Request<SC_DeckSet, int, int, int, int> Send_CS_DeckSet{*this, "Deck/Set", "Index, Actor1, Actor2, Actor3", eSend::Once};
    Request<SC_DeckSetMulti, std::vector<DeckChange>> Send_CS_DeckSetMulti{*this, "Deck/SetMulti", "", eSend::Once};

    // Class
    Request<SC_ClassLevelUp, int> Send_CS_ClassLevelUp{*this, "Class/LevelUp", "PID, Index"};

    // Title
    Request<SC_TitleAdd, int> Send_CS_TitleAdd{*this, "Title/Add", "DataIndex", eSend::Once};
    Request<SC_TitleRemove, int> Send_CS_TitleRemove{*this, "Title/Remove", "DataIndex", eSend::Once};

    // Stage
    Request<SC_StageFinish, int, int, int, int, bool, int> Send_CS_StageFinish{*this, "Stage/StageFinish", "PID, StageIndex, DeckIndex, Score, ClearWaveCount, IsClear, Mission"};
    Request<SC_StageGetFix, int> Send_CS_StageGetFix{*this, "Stage/StageGetFix", "PID, StageIndex"};
    Request<SC_StageFarmingFinish, int, int, int, bool> Send_CS_StageFarmingFinish{*this, "Stage/StageFarmingFinish", "PID, StageIndex, DeckIndex, ClearWaveCount, IsClear"};
    Request<SC_StageFarmingSkip, int, int, int> Send_CS_StageFarmingSkip{*this, "Stage/StageFarmingSkip", "PID, StageIndex, ClearWaveCount, Skip"};
    Request<SC_StageOlympiadFinish, int, int, int, bool> Send_CS_StageOlympiadFinish{*this, "Stage/StageOlympiadFinish", "PID, StageIndex, DeckIndex, Score, IsClear"};
    Request<SC_StageAbilityTestFinish, int, int, int, int, bool> Send_CS_StageAbilityTestFinish{*this, "Stage/StageAbilityTestFinish", "PID, Season, StageIndex, DeckIndex, Score, IsClear"};
    Request<SC_StageAbilityTestGetReward, int, int> Send_CS_StageAbilityTestGetReward{*this, "Stage/StageAbilityTestGetReward", "PID, Season, StageIndex"};
    Request<SC_StageAbilityTestLastSeasonReward, int> Send_CS_StageAbilityTestLastSeasonReward{*this, "Stage/StageAbilityTestLastSeasonReward", "PID, Season"};
    Request<SC_StageStoryPassGetAllReward, int> Send_CS_StoryStagePassGetAllReward{*this, "Stage/PassGetAllReward", "PID, Index"};
    Request<SC_StageCostumeFinish, int, int, int> Send_CS_StageCostumeFinish{*this, "Stage/StageCostumeFinish", "PID, StageIndex, DeckIndex, ClearWaveCount"};
    Request<SC_StageBattleRebirthItem, int> Send_CS_BattleRebirthItem{*this, "Stage/BattleRebirthItem", "PID, Ad"};  // Ad: true, sent as 1

    // Attendance
    Request<SC_Attendance28Get> Send_CS_Attendance28Get{*this, "Attendance/Attendance28Get", "PID"};
    Request<SC_Attendance7Get> Send_CS_Attendance7Get{*this, "Attendance/Attendance7Get", "PID"};
    Request<SC_Attendance5Select, int> Send_CS_Attendance5Select{*this, "Attendance/Attendance5Select", "PID, DataIndex"};
    Request<SC_Attendance5Get> Send_CS_Attendance5Get{*this, "Attendance/Attendance5Get", "PID"};

    // BattlePass
    Request<SC_BattlePassGetAllReward, int> Send_CS_BattlePassGetAllReward{*this, "BattlePass/GetAllReward", "PID, Season"};
    Request<SC_BattlePassGetAllMission, int> Send_CS_BattlePassGetAllMission{*this, "BattlePass/GetAllMission", "PID, Season"};
    Request<SC_BattlePassBuy1, int> Send_CS_BattlePassBuy1{*this, "BattlePass/Buy1", "PID, Season"};
    Request<SC_BattlePassBuyLevel, int, int> Send_CS_BattlePassBuyLevel{*this, "BattlePass/BuyLevel", "PID, Season, BuyLevel"};

    // Achievement
    Request<SC_AchievementGetAll, std::vector<int>> Send_CS_AchievementGetAll{*this, "Achievement/GetAll", "PID, Groups"};
    Request<SC_AchievementGet, int> Send_CS_AchievementGet{*this, "Achievement/Get", "PID, Group"};

    // Curriculum
    Request<SC_CurriculumOpen, int> Send_CS_CurriculumOpen{*this, "Curriculum/Open", "PID, DataIndex"};
    Request<SC_CurriculumLevelUp, int> Send_CS_CurriculumLevelUp{*this, "Curriculum/LevelUp", "PID, DataIndex"};

    // Collection
    Request<SC_CollectionGet, int> Send_CS_CollectionGet{*this, "Collection/Get", "PID, DataIndex"};

    // Skill
    Request<SC_SkillLevelUp, int, int> Send_CS_SkillLevelUp{*this, "Skill/LevelUp", "PID, Group, Count"};
    Request<SC_SetStartSkill, int, int> Send_CS_SetStartSkill{*this, "Skill/SetStartSkill", "PID, Actor, Group"};

    // Leaderboard
    Request<SC_LeaderboardBuildStageAll> Send_Leaderboard{*this, "Leaderboard/BuildStageAll", "", eSend::Once};
    Request<SC_GetLeaderBoard, int> Send_CS_GetLeaderBoard{*this, "Leaderboard/GetLeaderBoard", "Index", eSend::Once};
    Request<SC_GetLeaderBoardOlympiad, int> Send_CS_GetLeaderBoardOlympiad{*this, "Leaderboard/GetLeaderBoardOlympiad", "Index", eSend::Once};

    // Gacha
    Request<SC_Gacha, int, int> Send_CS_Gacha{*this, "Gacha/Gacha", "PID, Index, Count"};
    Request<SC_AdGacha, int> Send_CS_AdGacha{*this, "Gacha/AdGacha", "PID, Index"};
    Request<SC_SpecialActorGacha, int, int, int, std::string, Decimal> Send_CS_SpecialActorGacha{*this, "Gacha/SpecialActorGacha", "PID, Index, ChoiceGroup, ShopIndex, Receipts, Price"};
    Request<SC_GachaBonusReward, int> Send_CS_BonusReward{*this, "Gacha/BonusReward", "PID, Index"};
    Request<SC_GachaBuyTicket, int, int> Send_CS_GachaBuyTicket{*this, "Gacha/BuyTicket", "PID, Index, Count"};

    // IAPPurchase
    Request<SC_IAPPurchase, int, std::string, Decimal> Send_CS_IAPPurchase{*this, "IAPPurchase/Purchase", "PID, Index, Receipts, Price"};
    Request<SC_IAPShowPackage, std::vector<int>> Send_CS_IAPShowPackage{*this, "IAPPurchase/ShowPackage", "PID, Indexes"};
    Request<SC_IAPStudentPackage, int> Send_CS_IAPStudentPackage{*this, "IAPPurchase/StudentPackage", "PID, Index"};
    Request<SC_BuyShopTreasure, int> Send_CS_BuyShopTreasure{*this, "IAPPurchase/BuyShopTreasure", "PID, Index"};
    Request<SC_IAPFirstBonus> Send_CS_IAPFirstBonus{*this, "IAPPurchase/IAPFirstBonus", "PID"};

    // IntensiveMajor
    Request<SC_IntensiveMajorStart> Send_CS_IntensiveMajorStart{*this, "IntensiveMajor/Start", "PID"};
    Request<SC_IntensiveMajorGetReward> Send_CS_IntensiveMajorGetReward{*this, "IntensiveMajor/GetReward", "PID"};
    Request<SC_IntensiveMajorChangeTeacher, int> Send_CS_IntensiveMajorChangeTeacher{*this, "IntensiveMajor/ChangeTeacher", "PID, Index"};
    Request<SC_IntensiveMajorEnchant, eWeaponType> Send_CS_IntensiveMajorEnchant{*this, "IntensiveMajor/Enchant", "PID, Weapon"};

    // PointShop
    Request<SC_PointShopRefresh, bool> Send_CS_PointShopRefresh{*this, "PointShop/Refresh", "PID, ByCurrency"};
    Request<SC_PointShopBuyItem, int> Send_CS_PointShopBuyItem{*this, "PointShop/BuyItem", "PID, SlotIndex"};

    // Tutorial
    Request<SC_TutorialClear, int> Send_CS_TutorialClear{*this, "Tutorial/Clear", "PID, DataIndex"};

    // Event
    Request<SC_EventDavuduAddMaterial, int> Send_CS_EventDavuduAddMaterial{*this, "Event/DavuduAddMaterial", "PID, Season"};
    Request<SC_EventDavuduGetReward, int> Send_CS_EventDavuduGetReward{*this, "Event/DavuduGetReward", "PID, Season"};
    Request<SC_EventDavuduGetAllEventAchievement, int> Send_CS_EventDavuduGetAllEventAchievement{*this, "Event/DavuduGetAllEventAchievement", "PID, Season"};
    Request<SC_EventVaviGetSlotReward, int, int> Send_CS_EventVaviGetSlotReward{*this, "Event/VaviGetSlotReward", "PID, Season, SlotIndex"};
    Request<SC_EventVaviGetAllEventAchievement, int> Send_CS_EventVaviGetAllEventAchievement{*this, "Event/VaviGetAllEventAchievement", "PID, Season"};
    Request<SC_EventZozovuAddMaterial, int, int> Send_CS_EventZozovuAddMaterial{*this, "Event/ZozovuAddMaterial", "PID, Season, Slot"};
    Request<SC_EventZozovuGetAllEventAchievement, int> Send_CS_EventZozovuGetAllEventAchievement{*this, "Event/ZozovuGetAllEventAchievement", "PID, Season"};
    Request<SC_EventSevenMissionGetReward, int, int> Send_CS_EventSevenMissionGetReward{*this, "Event/SevenMissionGetReward", "PID, Season, Day"};
    Request<SC_EventSevenMissionGetReward2, int, int> Send_CS_EventSevenMissionGetReward2{*this, "Event/SevenMissionGetReward2", "PID, Season, Day"};
    Request<SC_EventOnBoardingGetReward, int, int> Send_CS_EventOnBoardingGetReward{*this, "Event/OnBoardingGetReward", "PID, Season, RewardIndex"};
    Request<SC_EventRoulletSpin, int> Send_CS_EventRoulletSpin{*this, "Event/RoulletSpin", "PID, Season"};
    Request<SC_EventGachaBoard, int, int> Send_CS_EventGachaBoard{*this, "Event/GachaBoard", "PID, Season, Slot"};
    Request<SC_EventMarbleRoll, int> Send_CS_EventMarbleRoll{*this, "Event/MarbleRoll", "PID, Season"};
    Request<SC_EventSkinGetReward, int, int> Send_CS_EventSkinGetReward{*this, "Event/SkinGetReward", "PID, Season, Slot"};
    Request<SC_EventSkinGetFinalReward, int> Send_CS_EventSkinGetFinalReward{*this, "Event/SkinGetFinalReward", "PID, Season"};

    // Mail
    Request<SC_MailOpen, int> Send_CS_MailOpen{*this, "Mail/Open", "PID, MailIndex"};
    Request<SC_MailOpens, std::vector<int>> Send_CS_MailOpens{*this, "Mail/Opens", "PID, MailIndexs"};
    Request<SC_MailGetList> Send_CS_MailGetList{*this, "Mail/GetList", "", eSend::Once};

    // Comics
    Request<SC_ComicsBuy, int> Send_CS_ComicsBuy{*this, "Comics/Buy", "PID, Index"};

    // Dormitory
    Request<SC_DormitoryBatch, std::vector<int>> Send_CS_DormitoryBatch{*this, "Dormitory/Batch", "PID, Infos"};
    Request<SC_DormitoryGet> Send_CS_DormitoryGet{*this, "Dormitory/Get"};
    Request<SC_DormitoryShopBuy, int> Send_CS_DormitoryShopBuy{*this, "Dormitory/ShopBuy", "PID, Index"};
    Request<SC_DormitoryGetReward> Send_CS_DormitoryGetReward{*this, "Dormitory/GetReward", "PID"};

    // RollingOffer
    Request<SC_RollingOfferShow, std::vector<int>> Send_CS_RollingOfferShow{*this, "RollingOffer/Show", "PID, Indexes"};
    Request<SC_RollingOfferBuy, int, int, int, std::string, Decimal> Send_CS_RollingOfferBuy{*this, "RollingOffer/Buy", "PID, DataIndex, RewardIndex, ShopIndex, Receipts, Price"};

    // clang-format on

private:
    friend RequestBase;
    struct Call;

    Task<std::unique_ptr<ISC_Common>> SendAsync(Call call);
    Task<std::unique_ptr<ISC_Common>> SignAndExchangeAsync(const Call& call);
    Task<std::unique_ptr<ISC_Common>> ExchangeAsync(const Call& call, std::string token);
    std::unique_ptr<ISC_Common> PacketHandling(const Call& call, const WebReply& reply);
    void NoteDoubt(const Call& call, const ISC_Common& reply, int32_t numberBefore);

    const std::string _baseURL;
    App& _app;
    IAccount& _account;
    ITokenSource& _tokens;
    IConfirmBox& _box;
    bool _isInDoubt = false;
};
