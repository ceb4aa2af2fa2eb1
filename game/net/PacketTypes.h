/*
 * Numbers what a reply is, why the server refused a request, and why no usable reply came. Codes
 * of both kinds of failure end up in ISC_Common::Error, where only 0 is success; those made on
 * this side are negative, so a check for "above 0" would miss them. A name without a number is one
 * above the name before it: StageFinish is 181, which makes StageCostumeFinish 191. A name put
 * into the middle of a run therefore moves all later ones of that run off the server's numbers.
 * Replies and errors don't run in step: AccountBirthDay is 12, its failure 14.
 */
#pragma once

#include <cstdint>

#include "game/net/Packets.h"

// What a reply is. The class that carries it is called like it, after "SC_".
ENUM(ePacketType, int32_t, None = 0, Error, AccountCreate, AccountGet, Login, GetTime, ChangeNickName,
     AccountDelete, ChangePortrait, AccountBirthDay = 12, GetRemoteConfig, AcademyPassGetAllReward,
     ChangeAccountType, CharacterAdd = 21, CharacterRemove, CharacterExpUp, CharacterChangeTitle, CharacterGradeUp,
     CharacterConvert, CharacterSetSkin, CharacterPassGetAllReward, CharacterBuySkin, CharacterStoryFinish,
     ItemAdd = 41, Item2Stamina, ItemRandomCardSelect, ItemConsume, EquipAdd = 61, EquipRemove, EquipLevelUp,
     EquipGradeUp, Equip, Unequip, EquipLock, EquipGem, UnequipGem, EquipDisassemble, EquipForgeNormal,
     EquipForgeAdvanced, EquipGemSlotOpen, EquipInventorySize, GemAdd = 81, GemRemove, GemLevelUp, GemConvert,
     GemLevelUpMax, CardAdd = 101, CardRemove, CardGradeUp, CardEquip, CardLevelUp, CardConvert, CardUnequip,
     CardExceed, CardConvertAll, DeckSet = 121, DeckSetMulti, ClassLevelUp = 141, TitleAdd = 161, TitleRemove,
     StageFinish = 181, StageGetFix, StageFarmingFinish, StageOlympiadFinish, StageAbilityTestFinish,
     StageAbilityTestGetReward, StageAbilityTestLastSeasonReward, StageBattleRebirthItem,
     StageStoryPassGetAllReward, StageFarmingSkip, StageCostumeFinish, Attendance28Get = 201, Attendance7Get = 221,
     BattlePassGetAllReward = 241, BattlePassGetAllMission, BattlePassBuyLevel, BattlePassBuy1,
     AchievementGetAll = 261, AchievementGet, CurriculumOpen = 281, CurriculumLevelUp, CollectionGet = 301,
     LeaderboardBuildStageAll = 321, GetLeaderBoard, GetLeaderBoardOlympiad, SkillLevelUp = 341, SetStartSkill,
     Gacha = 361, AdGacha, SpecialActorGacha, GachaBonusReward = 381, GachaBuyTicket, IAPPurchase = 401,
     IAPShowPackage, IAPStudentPackage, IAPFirstBonus, BuyShopTreasure, IntensiveMajorStart = 421,
     IntensiveMajorGetReward, IntensiveMajorChangeTeacher, IntensiveMajorEnchant, PointShopRefresh = 441,
     PointShopBuyItem, TutorialClear = 461, EventDavuduAddMaterial = 481, EventDavuduGetReward,
     EventDavuduGetAllEventAchievement, EventDavuduReset, EventVaviGetSlotReward = 501,
     EventVaviGetAllEventAchievement, EventVaviReset, EventZozovuAddMaterial = 521,
     EventZozovuGetAllEventAchievement, EventZozovuReset, EventSevenMissionGetReward = 541,
     EventSevenMissionGetReward2, MailOpen = 602, MailGetList, MailOpens, ComicsBuy = 621, DormitoryBatch = 641,
     DormitoryGet, DormitoryShopBuy, DormitoryGetReward, RollingOfferShow = 661, RollingOfferBuy,
     EventOnBoardingGetReward = 681, EventRoulletSpin = 701, EventGachaBoard = 721, EventMarbleRoll = 741,
     Attendance5Select = 761, Attendance5Get, CharacterEquipCostume = 781, CharacterUnequipCostume,
     CharacterMergeCostume, CharacterChangeOptionCostume, CharacterGradeUpCostume, CharacterAddCostume,
     EventSkinGetReward = 801, EventSkinGetFinalReward)

inline bool TellsServerTime(ePacketType type) {
    // Goes by the type alone, so it can be asked before the reply itself has been read. Login and
    // AccountGet bring the time within the snapshot of the account, as ServerTime; GetTime brings
    // it as Time. Other replies hold times as well, such as the start of the stamina recovery, but
    // those are moments in the life of the account and not the server's present. A new reply that
    // brings the present time has to be added here, or it passes for one without.
    return type == ePacketType::Login || type == ePacketType::AccountGet || type == ePacketType::GetTime;
}

// Why the server refused a request.
ENUM(eErrorCode, int32_t, FailPacketIsNull = -3000, FailPacketAlreadySend = -2000, None = 0, DevError,
     FailAuthenticated, FailAuthenticatedInvalidUser, FailAccountCreate, FailAccountGet, FailLogin, FailGetTime,
     FailChangeNickName, AccountDelete, FailChangePortrait, FailAccountBirthDay = 14, FailGetRemoteConfig,
     FailAcademyPassGetAllReward, FailChangeAccountType, FailCharacterAdd = 21, FailCharacterAdd_NoActorData,
     FailCharacterRemove, FailCharacterRemove_NoActorData, FailCharacterExpUp, FailCharacterExpUp_NoItem,
     FailCharacterChangeTitle, FailCharacterGradeUp, FailCharacterConvert, FailCharacterSetSkin,
     FailCharacterPassGetAllReward, FailCharacterBuySkin, FailCharacterStoryFinish, FailItemAdd = 41,
     FailItemAdd_NoItemData, FailItem2Stamina, FailItemRandomCardSelect, FailItemConsume, FailEquipAdd = 61,
     FailEquipAdd_NoEquipData, FailEquipRemove, FailEquipLevelUp, FailEquipExpUp_NoEquipInfo, FailEquipGradeUp,
     FailEquipGradeUp_NoEquipInfo, FailEquipGradeUp_NoEquipData, FailEquip, FailUnequip, FailEquipLock,
     FailEquipGem, FailUnequipGem, FailEquipDisassemble, FailEquipForgeNormal, FailEquipForgeAdvanced,
     FailEquipGemSlotOpen, FailEquipInventorySize, FailGemAdd = 81, FailGemRemove, FailGemLevelUp, FailGemConvert,
     FailGemLevelUpMax, FailCardAdd = 101, FailCardRemove, FailCardGradeUp, FailCardEquip, FailCardLevelUp,
     FailCardConvert, FailCardUnequip, FailCardExceed, FailCardConvertAll, FailDeckSet = 121, FailDeckSetMulti,
     FailClassLevelUp = 141, FailTitleAdd = 161, FailTitleRemove, FailStageFinish = 181, FailStageGetFix,
     FailStageFarmingFinish, FailStageOlympiadFinish, FailStageAbilityTestFinish, FailStageAbilityTestGetReward,
     FailStageAbilityTestLastSeasonReward, FailStageBattleRebirthItem, FailStageStoryPassGetAllReward,
     FailStageFarmingSkip, FailStageCostumeFinish, FailAttendance28Get = 201, FailAttendance7Get = 221,
     FailBattlePassGetAllReward = 241, FailBattlePassGetAllMission, FailBattlePassBuyLevel, FailBattlePassBuy1,
     FailAchievementGetAll = 261, FailAchievementGet, FailCurriculumOpen = 281, FailCurriculumLevelUp,
     FailCollectionGet = 301, FailLeaderboardBuildStageAll = 321, FailGetLeaderBoard, FailGetLeaderBoardOlympiad,
     FailSkillLevelUp = 341, FailSetStartSkill, FailGacha = 361, FailGachaEndTime, FailAdGacha,
     FailSpecialActorGacha, FailGachaBonusReward = 381, FailGachaBuyTicket, FailIAPPurchase = 401,
     FailIAPPurchaseLimitCount, FailIAPPurchaseProcessItem, FailIAPShowPackage, FailIAPInvalidReceipts,
     FailIAPExistsReceipts, FailIAPStudentIdPackage, FailIAPStudentPackage, FailIAPFirstBonus,
     FailIAPPurchaseMonthLimit, FailBuyShopTreasure, FailIntensiveMajorStart = 421, FailIntensiveMajorGetReward,
     FailIntensiveMajorChangeTeacher, FailIntensiveMajorEnchant, FailPointShopRefresh = 441, FailPointShopBuyItem,
     FailPointShopBuyItemExpireTime, FailFailTutorialClear = 461, FailEventDavuduAddMaterial = 481,
     FailEventDavuduGetReward, FailEventDavuduGetAllEventAchievement, FailEventDavuduReset,
     FailEventVaviGetSlotReward = 501, FailEventVaviGetAllEventAchievement, FailEventVaviReset,
     FailEventZozovuAddMaterial = 521, FailEventZozovuGetAllEventAchievement, FailEventZozovuReset,
     FailEventSevenMissionGetReward = 541, FailEventSevenMissionGetReward2, FailMailAdd = 601, FailMailOpen,
     FailMailGetList, FailMailOpens, FailComicsBuy = 621, FailDormitoryBatch = 641, FailDormitoryGet,
     FailDormitoryShopBuy, FailDormitoryGetReward, FailRollingOfferShow = 661, FailRollingOfferBuy,
     FailEventOnBoardingGetReward = 681, FailEventRoulletSpin = 701, FailEventGachaBoard = 721,
     FailEventMarbleRoll = 741, FailAttendance5Select = 761, FailAttendance5Get, FailCharacterEquipCostume = 781,
     FailCharacterUnequipCostume, FailCharacterMergeCostume, FailCharacterChangeOptionCostume,
     FailCharacterGradeUpCostume, FailCharacterAddCostume, FailEventSkinGetReward = 801,
     FailEventSkinGetFinalReward, FailDUID_Different = 10000, FailSetAchievementValue = 100010,
     FailRemoteConfig = 100020, FailRemoteConfigValueEmpty, FailRemoteConfigShutdownServer)

// Why a request got no reply that can be used. Together with the two negative codes above these never come from a
// server.
ENUM(eSendError, int32_t, NetworkFailure = -1000, UnreadableReply = -2, NoToken = -1)

// In place of any reply, when the request was refused.
struct SC_Error : ISC_Common {
    // Given by hand, as this struct isn't built from Reply, which would look for the code under
    // the key "Error". When it comes in place of the awaited class, the cast in
    // MainServerHandler::Expect fails, and whoever asked gets a fresh reply of the awaited class
    // with only the code filled in. Message and Detail don't reach him that way.
    static constexpr ePacketType Type = ePacketType::Error;
    std::string Message, Detail;

    // The visitor decides what happens to the members: ReadJson with a FieldReader fills them from
    // JSON. There is no base whose fields would have to be visited first, as there is for a Reply
    // with fields of its own.
    template <class FieldVisitor>
    void VisitFields(FieldVisitor& visitor) {
        // The names belong to the members by position: "result" goes to Error, "message" to
        // Message and "error" to Detail. So the key "error" is not the code, and a change of order
        // on one side alone would fill the wrong members. From {"result":77} Error becomes 77 and
        // both texts stay empty.
        visitor.Visit("result, message, error", Error, Message, Detail);
    }
};
