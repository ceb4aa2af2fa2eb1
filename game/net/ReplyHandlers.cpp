/*
 * Turns the text of a server reply into a typed object and writes what it holds into the account.
 * HandleReply looks the reply up in a static table, reads the JSON into an object and, if nothing
 * was at fault and it carries no error, applies it. By default a reply is applied part by part,
 * each part through its own Apply overload; a reply that needs other steps has an overload of its
 * own, which overload resolution prefers. Some overloads also add achievement progress worked out
 * from the account's old state, which has to be read before the new state goes in.
 */
#include "game/net/ReplyHandlers.h"

#include <numeric>

#include "engine/base/Services.h"
#include "game/data/GachaTables.h"
#include "game/data/ProgressTables.h"
#include "game/net/IAccount.h"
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

namespace {

// --- What each part does ---

void Apply(IAccount&, const WithPID&) {}
// A part reaches the account through an overload like this one, chosen by the part's static type.
// A new part needs one too, placed above the generic reply template, or the walk there has no
// function to call.
void Apply(IAccount& account, const WithRewards& it) { account.SetupItemInfo(it.RewardInfos); }
void Apply(IAccount& account, const WithItems& it) { account.SetupItemInfo(it.ItemInfos); }
void Apply(IAccount& account, const WithEquips& it) { account.SetupEquipInfo(it.EquipInfos); }
void Apply(IAccount& account, const WithGems& it) { account.SetupGemInfo(it.GemInfos); }
void Apply(IAccount& account, const WithCards& it) { account.SetupCardInfo(it.CardInfos); }
void Apply(IAccount& account, const WithCostumes& it) { account.SetupCostumeInfo(it.CostumeInfos); }
void Apply(IAccount& account, const WithCharacters& it) { account.SetupCharacterInfos(it.CharacterInfos); }
void Apply(IAccount& account, const WithDecks& it) { account.SetupDeckInfo(it.DeckInfos); }
void Apply(IAccount& account, const WithClasses& it) { account.SetupClassInfo(it.ClassInfos); }
void Apply(IAccount& account, const WithCurriculums& it) { account.SetupCurriculumInfos(it.CurriculumInfos); }
void Apply(IAccount& account, const WithSkillLevels& it) { account.SetupSkillLevelInfos(it.SkillLevels); }
void Apply(IAccount& account, const WithCollections& it) { account.SetupCollection(it.Collections); }
void Apply(IAccount& account, const WithStamina& it) {
    account.SetupStamina(it.Stamina, double(it.StaminaRecoveryStartTime));
}
void Apply(IAccount& account, const WithCounters& it) {
    account.SetupAchievementDaily(it.AchievementDailyInfos);
    account.SetupAchievementWeekly(it.AchievementWeeklyInfos);
    account.SetupAchievementAggregate(it.AchievementAggregateInfos);
}
void Apply(IAccount& account, const WithAchievements& it) {
    account.SetupAchievementComplete(it.AchievementInfos);
}
void Apply(IAccount& account, const WithAttendance28& it) { account.SetupAttendance28(it.Attendance28); }
void Apply(IAccount& account, const WithAttendance7& it) { account.SetupAttendance7(it.Attendance7); }
void Apply(IAccount& account, const WithAttendance5& it) { account.SetupAttendance5(it.Attendance5); }
void Apply(IAccount& account, const WithBattlePass& it) { account.SetupBattlePass(it.BattlePassInfos); }
void Apply(IAccount& account, const WithStoryPasses& it) {
    // A reply may leave these infos out. The setter is then not called, so the absence is not
    // passed on as an empty list.
    if (it.StoryStagePassInfos) account.SetupStoryStagePassInfo(*it.StoryStagePassInfos);
}
void Apply(IAccount& account, const WithAcademyPasses& it) {
    if (it.AcademyPassInfos) account.SetupAcademyPassInfo(*it.AcademyPassInfos);
}
void Apply(IAccount& account, const WithAbilityTestStages& it) {
    account.SetupAbilityTestStageInfos(it.AbilityTestStageInfos);
}
// A StageIndex of 0 means there is no stage to record, and the score and clear count that came
// with it are dropped.
void Apply(IAccount& account, const WithStageResult& it) {
    // A hero's story counts for no lesson.
    if (it.StageIndex) account.SetupStageInfo(it.StageIndex, it.BestScore, it.ClearCount);
}
void Apply(IAccount& account, const WithIntensiveMajor& it) {
    account.SetupIntensiveMajorInfo(it.IntensiveMajorInfo);
}
void Apply(IAccount& account, const WithTutorial& it) {
    account.SetupTutorial(it.Tutorial);
    account.SetupTutorial2(it.Tutorial2);
}
void Apply(IAccount& account, const WithGachas& it) { account.SetupGachaInfos(it.GachaInfos); }
void Apply(IAccount& account, const WithPurchases& it) {
    account.SetupIAPShopPurchaseInfos(it.IAPShopPurchaseInfos);
}
void Apply(IAccount& account, const WithTreasures& it) { account.SetupShopTreasureInfos(it.ShopTreasureInfos); }
void Apply(IAccount& account, const WithFirstBonus& it) { account.SetupIAPFirstBonus(it.IAPFirstBonus); }
void Apply(IAccount& account, const WithPointShop& it) { account.SetupPointShopInfo(it.PointShopInfo); }
void Apply(IAccount& account, const WithRollingOffers& it) {
    account.SetupRollingOfferInfos(it.RollingOfferInfos);
}
void Apply(IAccount& account, const WithComics& it) { account.SetupComicsInfo(it.ComicsInfos); }
void Apply(IAccount& account, const WithDormitoryShop& it) {
    account.SetupDormitoryShopInfos(it.DormitoryShopInfos);
}
void Apply(IAccount& account, const WithDormitoryMain& it) {
    account.SetupDormitoryMainInfo(it.DormitoryMainInfos);
}
void Apply(IAccount& account, const WithDavudu& it) { account.SetupEventDavuduInfo(it.EventDavudu); }
void Apply(IAccount& account, const WithVavi& it) { account.SetupEventVaviInfo(it.EventVavi); }
void Apply(IAccount& account, const WithZozovu& it) { account.SetupEventZozovuInfo(it.EventZozovu); }
void Apply(IAccount& account, const WithEvent7& it) { account.SetupEvent7Info(it.Event7); }
void Apply(IAccount& account, const WithOnBoarding& it) { account.SetupEventOnBoardingInfo(it.EventOnBoarding); }
void Apply(IAccount& account, const WithRoullet& it) { account.SetupEventRoulletInfo(it.EventRoullet); }
void Apply(IAccount& account, const WithGachaBoard& it) { account.SetupEventGachaBoard(it.EventGachaBoard); }
void Apply(IAccount& account, const WithMarble& it) { account.SetupEventMarble(it.EventMarble); }
void Apply(IAccount& account, const WithEventSkin& it) { account.SetupEventSkinInfo(it.EventSkin); }
// The three events are independent of each other: a reply may bring one of them and leave out the
// others, and just those present are handed on.
void Apply(IAccount& account, const WithMovedEvents& it) {
    if (it.EventDavudu) account.SetupEventDavuduInfo(*it.EventDavudu);
    if (it.EventVavi) account.SetupEventVaviInfo(*it.EventVavi);
    if (it.EventZozovu) account.SetupEventZozovuInfo(*it.EventZozovu);
}
void Apply(IAccount& account, const WithMovedFarmingBonus& it) {
    if (it.EventFarmingBonus) account.SetupEventFarmingBonusInfo(*it.EventFarmingBonus);
}

// --- What a reply does: its parts in their order, unless more is said here ---

template <ePacketType Type, class... Parts>
void Apply(IAccount& account, const Reply<Type, Parts...>& reply) {
    (Apply(account, static_cast<const Parts&>(reply)), ...);
}
// For use inside a reply's own overload. The parameter is typed as the Reply base, so the call
// below picks the generic walk over the parts; calling Apply there with the SC_ type itself would
// pick the same overload again and recurse without end.
template <ePacketType Type, class... Parts>
void ApplyParts(IAccount& account, const Reply<Type, Parts...>& reply) {
    Apply(account, reply);
}
// Applies the parts, then adds the amount to one mission's counter. The parts go in whatever the
// amount is; only the counting depends on it.
template <ePacketType Type, class... Parts>
void ApplyAndCount(IAccount& account, const Reply<Type, Parts...>& reply, eAchievementMissionType mission,
                   int64_t amount = 1) {
    Apply(account, reply);
    // The check also protects the cast: an amount of -3 would become 4294967293 as uint32_t. Zero
    // or less therefore adds nothing.
    if (amount > 0) account.AddAchievementValueByClientSide(mission, uint32_t(amount));
}

// An overload for a reply replaces the walk over its parts completely. Where neither ApplyParts
// nor one of the counting helpers is called, as here, the reply's parts are not applied.
void Apply(IAccount& account, const SC_AccountCreate&) { account.SetupDefault(); }
void Apply(IAccount& account, const SC_AccountGet& it) { account.Setup(it); }
void Apply(IAccount& account, const SC_Login& it) { account.Setup(it); }
void Apply(IAccount& account, const SC_GetTime& it) {
    account.SetupServerTime(double(it.Time));
    account.SetGetMailListTime();
}
void Apply(IAccount& account, const SC_ChangePortrait& it) { account.SetupPortrait(it.Portrait); }
// The guest mark is cleared before the parts are applied, and does not depend on what they hold.
void Apply(IAccount& account, const SC_ChangeAccountType& it) {
    account.SetupGuest(false);
    ApplyParts(account, it);
}

void Apply(IAccount& account, const SC_CharacterRemove& it) { account.RemoveCharacterInfo(it.Group); }
// The parts follow only if the account accepts the experience. On false the rest of the reply is
// left unapplied, so the account doesn't take half of the change.
void Apply(IAccount& account, const SC_CharacterExpUp& it) {
    if (account.CharacterExpUp(it.Group, it.Exp)) ApplyParts(account, it);
}
void Apply(IAccount& account, const SC_CharacterChangeTitle& it) {
    account.CharacterChangeTitle(it.Group, it.Title);
}
// The same condition as for experience: if the account reports that the grade-up did not take
// place, the parts are skipped.
void Apply(IAccount& account, const SC_CharacterGradeUp& it) {
    if (account.CharacterGradeUp(it.Group, it.DataIndex, it.Count)) ApplyParts(account, it);
}
void Apply(IAccount& account, const SC_CharacterSetSkin& it) { account.SetCharacterSkin(it.Group, it.Skin); }
// The merged result and the count go in first, and the costume named by Remove is taken out last.
// The braces wrap that one id into the list the call takes.
void Apply(IAccount& account, const SC_CharacterMergeCostume& it) {
    ApplyAndCount(account, it, eAchievementMissionType::CostumeMergeCount);
    account.RemoveCostumeInfos({it.Remove});
}
void Apply(IAccount& account, const SC_CharacterChangeOptionCostume& it) {
    ApplyAndCount(account, it, eAchievementMissionType::CostumeChangeOptionCount);
}
void Apply(IAccount& account, const SC_CharacterGradeUpCostume& it) {
    ApplyAndCount(account, it, eAchievementMissionType::CostumeGradeUpCount);
}

void Apply(IAccount& account, const SC_EquipRemove& it) { account.RemoveEquipInfos(it.Removes); }
void Apply(IAccount& account, const SC_EquipLevelUp& it) {
    // Has to be read before SetupEquipLevel below overwrites it. The mission counts levels gained,
    // not requests: going from 12 to 15 adds 3. If the setter returns false, neither the parts nor
    // the count are applied.
    const int32_t before = account.GetEquipLevel(it.UId);
    if (account.SetupEquipLevel(it.UId, it.Level))
        ApplyAndCount(account, it, eAchievementMissionType::WeaponLevelUpCount, it.Level - before);
}
void Apply(IAccount& account, const SC_EquipGradeUp& it) {
    // Leaving here also keeps the items in Removes: if the grade-up fails on the account, nothing
    // is counted and no equipment is taken away.
    if (!account.EquipGradeUp(it.UId, it.DataIndex)) return;
    ApplyAndCount(account, it, eAchievementMissionType::WeaponGradeUpCount);
    account.RemoveEquipInfos(it.Removes);
}
void Apply(IAccount& account, const SC_Equip& it) { account.EquipItem(it.ActorGroup, it.UId); }
void Apply(IAccount& account, const SC_Unequip& it) { account.UnequipItem(it.UId); }
void Apply(IAccount& account, const SC_EquipLock& it) { account.SetupEquipLock(it.UId, it.IsLock); }
// The dismantled equipment leaves the account before the parts of the reply are applied.
void Apply(IAccount& account, const SC_EquipDisassemble& it) {
    account.RemoveEquipInfos(it.Deletes);
    ApplyParts(account, it);
}

void Apply(IAccount& account, const SC_GemRemove& it) { account.RemoveGemInfo(it.Removes); }
// Counts attempts, not gains: 2 successes and 3 failures add 5 to the mission.
void Apply(IAccount& account, const SC_GemLevelUp& it) {
    ApplyAndCount(account, it, eAchievementMissionType::GemLevelUp, it.Success + it.Fail);
}
void Apply(IAccount& account, const SC_GemLevelUpMax& it) {
    ApplyAndCount(account, it, eAchievementMissionType::GemLevelUp, it.Success + it.Fail);
}
void Apply(IAccount& account, const SC_CardRemove& it) { account.RemoveCardInfo(it.Removes); }
void Apply(IAccount& account, const SC_CardGradeUp& it) {
    ApplyAndCount(account, it, eAchievementMissionType::CardGradeUpCount);
}
// The gain has to be summed before ApplyAndCount, which hands the new CardInfos to the account;
// afterwards old and new levels could no longer be compared.
void Apply(IAccount& account, const SC_CardLevelUp& it) {
    int64_t gain = 0;  // of the cards that were there before
    // A card whose old level is 0 is taken as new and adds nothing. With one card going from 3 to
    // 5 and another appearing at level 1, the gain is 2.
    for (const auto& [group, card] : it.CardInfos)
        if (const int32_t before = account.GetCardLevel(int32_t(group))) gain += card.Level - before;
    ApplyAndCount(account, it, eAchievementMissionType::CardLevelUpCount, gain);
}

void Apply(IAccount& account, const SC_TitleAdd& it) { account.AddTitle(it.Add); }
void Apply(IAccount& account, const SC_TitleRemove& it) { account.RemoveTitle(it.Remove); }

// The mission record is optional and goes in after the parts, under the same StageIndex that the
// reply names.
void Apply(IAccount& account, const SC_StageFinish& it) {
    ApplyParts(account, it);
    if (it.MissionInfos) account.SetupStageMissionInfo(it.StageIndex, it.MissionInfos->Mission);
}
// The corrected stage data goes in ahead of the parts, so a part that also touches the stage has
// the last word.
void Apply(IAccount& account, const SC_StageGetFix& it) {
    account.SetupStageInfo(it.StageIndex, it.Fixed);
    ApplyParts(account, it);
}
void Apply(IAccount& account, const SC_StageAbilityTestLastSeasonReward& it) {
    account.SetupAbilityTestLastSeasonReward();
    ApplyParts(account, it);
}

void Apply(IAccount& account, const SC_CurriculumLevelUp& it) {
    ApplyAndCount(account, it, eAchievementMissionType::CurriculumLevelUpCount);
}
void Apply(IAccount& account, const SC_GetLeaderBoard& it) { account.SetupLeaderboard(it.Index, it.Infos); }
void Apply(IAccount& account, const SC_GetLeaderBoardOlympiad& it) {
    account.SetupLeaderboardOlympiad(it.Index, it.Infos, it.Owner);
}
void Apply(IAccount& account, const SC_PointShopBuyItem& it) {
    ApplyAndCount(account, it, eAchievementMissionType::BuyPointShopItem);
}

// By what has been added to the banner, as a reply names no other number of draws.
template <ePacketType Type, class... Parts>
void ApplyDraws(IAccount& account, const Reply<Type, Parts...>& reply) {
    // The cast compiles only for replies that have the WithGachas part, so this helper can't be
    // used for others by mistake.
    for (const auto& [banner, drawn] : static_cast<const WithGachas&>(reply).GachaInfos) {
        // The old count must be read here, before Apply at the end passes the new GachaInfos to
        // the account. With 40 draws known and a TotalCounter of 50, 10 draws are counted.
        const int32_t draws = drawn.TotalCounter - account.GetDrawCount(banner);
        const GachaMainData* row = Service<GachaMainTable>().Find(banner);
        // A banner missing from the table has no row and so no kind; a row whose GachaType has no
        // kind ends up the same way.
        const GachaKind* kind = row ? GachaKind::Of(row->GachaType) : nullptr;
        // Skips the counting for this banner alone. A count that has not risen must not reach the
        // unsigned casts below, and without a kind there is no mission to name, so the general
        // GachaCount is left alone as well.
        if (draws <= 0 || !kind) continue;
        account.AddAchievementValueByClientSide(eAchievementMissionType::GachaCount, uint32_t(draws));
        // The same draws count twice, once for draws of whatever kind and once for the mission of
        // this banner's kind.
        account.AddAchievementValueByClientSide(kind->Mission, uint32_t(draws));
    }
    // Outside the loop, so the reply's data is stored even when no draws were counted.
    Apply(account, reply);
}
void Apply(IAccount& account, const SC_Gacha& it) { ApplyDraws(account, it); }
void Apply(IAccount& account, const SC_AdGacha& it) { ApplyDraws(account, it); }
void Apply(IAccount& account, const SC_SpecialActorGacha& it) { ApplyDraws(account, it); }

void Apply(IAccount& account, const SC_IntensiveMajorGetReward& it) {
    account.SetupIntensiveMajorStartTime(it.StartTime);
    ApplyAndCount(account, it, eAchievementMissionType::IntensiveMajorGetRewardCount);
}
void Apply(IAccount& account, const SC_IntensiveMajorChangeTeacher& it) {
    // A StartTime below 1 means that nothing but the teacher changes: the parts are not applied,
    // no reward is counted and the stored start time stays.
    if (it.StartTime >= 1) {
        account.SetupIntensiveMajorStartTime(it.StartTime);
        ApplyAndCount(account, it, eAchievementMissionType::IntensiveMajorGetRewardCount);
    }
    // Done in both cases, and after the parts, so that they can't overwrite the new teacher.
    account.SetupIntensiveMajorTeacher(it.Teacher);
}
void Apply(IAccount& account, const SC_IntensiveMajorEnchant& it) {
    account.SetupIntensiveMajorEnchant(it.Weapon, it.Success);
    // Counts the sum of the tries, whatever their success. The int64_t start value makes the
    // addition run in 64 bits; tries of 1, 2 and 0 add 3.
    ApplyAndCount(account, it, eAchievementMissionType::IntensiveMajorEnchantTryCount,
                  std::accumulate(it.Try.begin(), it.Try.end(), int64_t()));
}

// The contents of the mail go in before the mail itself is deleted.
void Apply(IAccount& account, const SC_MailOpen& it) {
    ApplyParts(account, it);
    account.DeleteMail(it.DeleteMailIndex);
}
void Apply(IAccount& account, const SC_MailOpens& it) {
    ApplyParts(account, it);
    for (const int32_t mail : it.DeleteMailIndexs) account.DeleteMail(mail);
}
// The reset has to come first. In the other order it would run on the list just handed over.
void Apply(IAccount& account, const SC_MailGetList& it) {
    account.ResetMailInfo();
    account.SetupMailInfo(it.MailInfos);
}
// The items go in before the batches. The batches are optional, and the setter is not called when
// they are missing.
void Apply(IAccount& account, const SC_DormitoryGet& it) {
    account.SetupDormitoryItemInfos(it.DormitoryItemInfos);
    if (it.DormitoryBatchInfos) account.SetupDormitoryBatchInfos(*it.DormitoryBatchInfos);
    ApplyParts(account, it);
}
// Nothing to do: HandleReply returns a reply with a non-zero Error before it gets to applying. The
// overload still lets the type stand in the table like the others.
void Apply(IAccount&, const SC_Error&) {}

// --- All of them ---

struct ReplyKind {
    ePacketType Type;
    // Creates the concrete reply and fills it from the JSON. Problems are gathered in the reader,
    // so the caller has to ask it before using the result.
    std::unique_ptr<ISC_Common> (*Read)(const Json& json, FieldReader& reader);
    // The reply is not const because applying may mark it as outdated. It must be one made by the
    // Read of the same entry.
    void (*Apply)(IAccount& account, ISC_Common& reply);
};

// Hides the concrete reply type behind two plain function pointers, which works because the
// lambdas capture nothing. It has to stand below the Apply overloads: a call in a template finds
// functions of this unnamed namespace only if they were declared before it, so an overload added
// further down would be silently passed over for the generic one.
template <class SC>
ReplyKind KindOf() {
    return {SC::Type,
            [](const Json& json, FieldReader& reader) -> std::unique_ptr<ISC_Common> {
                auto reply = std::make_unique<SC>();
                ReadJson(*reply, json, reader);
                return reply;
            },
            [](IAccount& account, ISC_Common& reply) {
                // An unchecked cast, right only because Read and Apply of one entry are built for
                // the same SC.
                const auto& it = static_cast<const SC&>(reply);
                if constexpr (std::is_base_of_v<WithPID, SC>) {
                    // Equal counts as outdated too, so a repeated reply is not applied twice. With
                    // the account at 7, replies 6 and 7 are dropped and 8 is applied. Gaps are
                    // allowed: after 10 has been applied, a late 9 is dropped.
                    reply.IsOutdated = it.PID <= account.PID();
                    if (reply.IsOutdated) return;
                    // Set before applying, so the overloads already see the account at the new
                    // PID. The part's own Apply does nothing, as its work is done here.
                    account.SetupPID(it.PID);
                }
                Apply(account, it);
            }};
}

// Takes each key from the type itself, so key and functions can't drift apart. If two replies
// shared a Type, the map would keep just one of them without a word.
template <class... SC>
std::map<ePacketType, ReplyKind> KindsOf() {
    return {{SC::Type, KindOf<SC>()}...};
}
const std::map<ePacketType, ReplyKind>& Kinds() {
    // Built once, on the first call, and kept for the rest of the run. A reply type has to be
    // listed here to be handled; having an Apply overload is not enough, and HandleReply would
    // report it as unknown.
    static const auto kinds = KindsOf<
        SC_Error, SC_AccountCreate, SC_AccountGet, SC_Login, SC_GetTime, SC_ChangeNickName, SC_AccountDelete,
        SC_ChangePortrait, SC_AccountBirthDay, SC_GetRemoteConfig, SC_AcademyPassGetAllReward,
        SC_ChangeAccountType, SC_CharacterAdd, SC_CharacterRemove, SC_CharacterExpUp, SC_CharacterChangeTitle,
        SC_CharacterGradeUp, SC_CharacterConvert, SC_CharacterSetSkin, SC_CharacterPassGetAllReward,
        SC_CharacterBuySkin, SC_CharacterStoryFinish, SC_CharacterEquipCostume, SC_CharacterUnequipCostume,
        SC_CharacterMergeCostume, SC_CharacterChangeOptionCostume, SC_CharacterGradeUpCostume,
        SC_CharacterAddCostume, SC_ItemAdd, SC_Item2Stamina, SC_ItemRandomCardSelect, SC_ItemConsume, SC_EquipAdd,
        SC_EquipRemove, SC_EquipLevelUp, SC_EquipGradeUp, SC_Equip, SC_Unequip, SC_EquipLock, SC_EquipGem,
        SC_UnequipGem, SC_EquipDisassemble, SC_EquipGemSlotOpen, SC_EquipInventorySize, SC_GemAdd, SC_GemRemove,
        SC_GemLevelUp, SC_GemConvert, SC_GemLevelUpMax, SC_CardAdd, SC_CardRemove, SC_CardGradeUp, SC_CardEquip,
        SC_CardLevelUp, SC_CardConvert, SC_CardUnequip, SC_CardExceed, SC_CardConvertAll, SC_DeckSet,
        SC_DeckSetMulti, SC_ClassLevelUp, SC_TitleAdd, SC_TitleRemove, SC_StageFinish, SC_StageGetFix,
        SC_StageFarmingFinish, SC_StageFarmingSkip, SC_StageOlympiadFinish, SC_StageAbilityTestFinish,
        SC_StageAbilityTestGetReward, SC_StageAbilityTestLastSeasonReward, SC_StageBattleRebirthItem,
        SC_StageStoryPassGetAllReward, SC_StageCostumeFinish, SC_Attendance28Get, SC_Attendance7Get,
        SC_Attendance5Select, SC_Attendance5Get, SC_BattlePassGetAllReward, SC_BattlePassGetAllMission,
        SC_BattlePassBuyLevel, SC_BattlePassBuy1, SC_AchievementGetAll, SC_AchievementGet, SC_CurriculumOpen,
        SC_CurriculumLevelUp, SC_CollectionGet, SC_LeaderboardBuildStageAll, SC_GetLeaderBoard,
        SC_GetLeaderBoardOlympiad, SC_SkillLevelUp, SC_SetStartSkill, SC_Gacha, SC_AdGacha, SC_SpecialActorGacha,
        SC_GachaBonusReward, SC_GachaBuyTicket, SC_IAPPurchase, SC_IAPShowPackage, SC_IAPStudentPackage,
        SC_IAPFirstBonus, SC_BuyShopTreasure, SC_PointShopRefresh, SC_PointShopBuyItem, SC_RollingOfferShow,
        SC_RollingOfferBuy, SC_IntensiveMajorStart, SC_IntensiveMajorGetReward, SC_IntensiveMajorChangeTeacher,
        SC_IntensiveMajorEnchant, SC_TutorialClear, SC_EventDavuduAddMaterial, SC_EventDavuduGetReward,
        SC_EventDavuduGetAllEventAchievement, SC_EventDavuduReset, SC_EventVaviGetSlotReward,
        SC_EventVaviGetAllEventAchievement, SC_EventVaviReset, SC_EventZozovuAddMaterial,
        SC_EventZozovuGetAllEventAchievement, SC_EventZozovuReset, SC_EventSevenMissionGetReward,
        SC_EventSevenMissionGetReward2, SC_EventOnBoardingGetReward, SC_EventRoulletSpin, SC_EventGachaBoard,
        SC_EventMarbleRoll, SC_EventSkinGetReward, SC_EventSkinGetFinalReward, SC_MailOpen, SC_MailOpens,
        SC_MailGetList, SC_ComicsBuy, SC_DormitoryBatch, SC_DormitoryGet, SC_DormitoryShopBuy,
        SC_DormitoryGetReward>();
    return kinds;
}

}  // namespace

// Returns null, with the reason in fault, if the type is unknown or the text can't be read; the
// account is then untouched. A returned reply has not necessarily been applied: the caller has to
// look at Error and IsOutdated.
std::unique_ptr<ISC_Common> HandleReply(ePacketType type, std::string_view text, double requestTime,
                                        IAccount& account, std::string& fault) {
    const auto kind = Kinds().find(type);
    if (kind == Kinds().end()) {
        fault = "there is no reply " + EnumName(type);
        return nullptr;
    }
    const auto json = Json::Parse(text, &fault);
    if (!json) return nullptr;
    FieldReader reader("SC_" + EnumName(type));
    // Noted as a fault rather than returned at once. Read still runs, but its result is thrown
    // away below, and since this fault comes first, it is the one reported.
    if (!json->IsObject()) reader.Fault("no object");
    auto reply = kind->second.Read(*json, reader);
    // Stands before anything that touches the account, so a reply with a bad field is refused
    // whole instead of being half applied. Of several faults only the first is passed on.
    if (!reader.Ok()) {
        fault = reader.Faults().front();
        return nullptr;
    }
    // An error reply is a valid result for the caller, but it changes nothing here: neither the
    // PID nor the server time nor the parts are taken over.
    if (reply->Error != 0) return reply;
    // Held until the function returns, so the time, the PID and the parts all go in during its
    // lifetime. It needs its name: an unnamed temporary would end on this very line.
    const Guard change = account.Changing();
    // Runs before Apply, so the request time is in place when the reply's own time is set. It also
    // happens for a reply that Apply then finds outdated.
    if (TellsServerTime(type)) account.SetupRequestServerTime(requestTime);
    kind->second.Apply(account, *reply);
    return reply;
}
