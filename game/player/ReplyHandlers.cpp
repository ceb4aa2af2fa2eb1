/*
 * Turns the text of a server reply into changes of the player's data. Take finds the packet type
 * in Kinds, parses and reads the reply, and applies it only if it was read without fault and
 * carries no error. Replies are composed of parts, and an Apply overload says what each part does;
 * a reply that needs more has its own overload, which may run the parts through ApplyParts or
 * ApplyAndCount. The PID keeps an older reply from overwriting newer data. A whole account goes
 * through PlayerDataManager::Setup, which ends in ApplyAll.
 */
#include <numeric>

#include "engine/base/Services.h"
#include "game/data/GachaTables.h"
#include "game/data/ProgressTables.h"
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
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"

namespace {

// --- What each part does ---

template <class Map>
void Merge(Map& all, const Map& named) {
    // Replaces or adds the named keys and keeps the others: {1:2, 2:3} merged with {2:5} gives
    // {1:2, 2:5}. An entry is therefore never removed this way.
    for (const auto& [key, value] : named) all[key] = value;
}

// Nothing is left to do here, since the function that KindOf builds has compared and stored the
// PID before the parts run.
void Apply(PlayerDataManager&, const WithPID&) {}
// Taken over without a comparison, so the number may also go down, unlike that of a WithPID reply.
void Apply(PlayerDataManager& player, const WithLastPID& it) { player.Data.PID = it.PID; }
void Apply(PlayerDataManager& player, const WithRewards& it) { player.Items->SetupItemInfo(it.RewardInfos); }
void Apply(PlayerDataManager& player, const WithItems& it) { player.Items->SetupItemInfo(it.ItemInfos); }
void Apply(PlayerDataManager& player, const WithEquips& it) { player.Items->SetupEquipInfo(it.EquipInfos); }
void Apply(PlayerDataManager& player, const WithGems& it) { player.Items->SetupGemInfo(it.GemInfos); }
void Apply(PlayerDataManager& player, const WithCards& it) { player.Items->SetupCardInfo(it.CardInfos); }
void Apply(PlayerDataManager& player, const WithCostumes& it) { player.Items->SetupCostumeInfo(it.CostumeInfos); }
void Apply(PlayerDataManager& player, const WithCharacters& it) {
    player.Heroes->SetupCharacterInfos(it.CharacterInfos);
}
void Apply(PlayerDataManager& player, const WithDecks& it) { player.Heroes->SetupDeckInfo(it.DeckInfos); }
void Apply(PlayerDataManager& player, const WithClasses& it) { player.Progress->SetupClassInfo(it.ClassInfos); }
void Apply(PlayerDataManager& player, const WithStages& it) { player.Progress->SetupStageInfo(it.StageInfos); }
void Apply(PlayerDataManager& player, const WithCurriculums& it) {
    player.Progress->SetupCurriculumInfos(it.CurriculumInfos);
}
// Merge writes straight into the map, so the change has to be announced here.
void Apply(PlayerDataManager& player, const WithSkillLevels& it) {
    Merge(player.Data.SkillLevels, it.SkillLevels);
    player.Changed(player.WhenChangeSkillInfo);
}
void Apply(PlayerDataManager& player, const WithCollections& it) {
    for (const int32_t entry : it.Collections) ListOnce(player.Data.CollectionInfos, entry);
}
void Apply(PlayerDataManager& player, const WithStamina& it) {
    player.SetupStamina(it.Stamina, it.StaminaRecoveryStartTime);
}
// A reply without Stamina leaves both values alone, even if it names a start time. A Stamina of 0
// is a value like others and is set.
void Apply(PlayerDataManager& player, const WithMailedStamina& it) {
    if (it.Stamina) player.SetupStamina(*it.Stamina, it.StaminaRecoveryStartTime);
}
// Missions that the reply doesn't name keep their counts, and one Changed call covers all three
// maps.
void Apply(PlayerDataManager& player, const WithCounters& it) {
    Merge(player.Data.Achievement.DailyMissionInfos, it.AchievementDailyInfos);
    Merge(player.Data.Achievement.WeeklyMissionInfos, it.AchievementWeeklyInfos);
    Merge(player.Data.Achievement.AggregateMissionInfos, it.AchievementAggregateInfos);
    player.Changed();
}
void Apply(PlayerDataManager& player, const WithAchievements& it) {
    player.Missions->SetupAchievementComplete(it.AchievementInfos);
}
void Apply(PlayerDataManager& player, const WithAttendance28& it) {
    player.Missions->SetupAttendance28(it.Attendance28);
}
void Apply(PlayerDataManager& player, const WithAttendance7& it) {
    player.Missions->SetupAttendance7(it.Attendance7);
}
void Apply(PlayerDataManager& player, const WithAttendance5& it) {
    player.Missions->SetupAttendance5(it.Attendance5);
}
void Apply(PlayerDataManager& player, const WithBattlePass& it) {
    player.Missions->SetupBattlePass(it.BattlePassInfos);
}
// When told, the passes replace the old ones as a whole instead of being merged, so an entry
// missing from the reply is gone afterwards. When not told, they stay.
void Apply(PlayerDataManager& player, const WithStoryPasses& it) {
    if (it.StoryStagePassInfos) player.Data.StoryStagePassInfos = *it.StoryStagePassInfos;
}
void Apply(PlayerDataManager& player, const WithAcademyPasses& it) {
    if (it.AcademyPassInfos) player.Data.AcademyPasInfos = *it.AcademyPassInfos;
}
void Apply(PlayerDataManager& player, const WithAbilityTestStages& it) {
    player.Progress->SetupAbilityTestStageInfos(it.AbilityTestStageInfos);
}
void Apply(PlayerDataManager& player, const WithStageResult& it) {
    // A hero's story counts for no lesson.
    if (it.StageIndex) player.Progress->SetupStageInfo(it.StageIndex, it.BestScore, it.ClearCount);
}
void Apply(PlayerDataManager& player, const WithIntensiveMajor& it) {
    player.Progress->SetupIntensiveMajorInfo(it.IntensiveMajorInfo);
}
void Apply(PlayerDataManager& player, const WithTutorial& it) {
    player.Progress->SetupTutorial(it.Tutorial);
    player.Progress->SetupTutorial2(it.Tutorial2);
}
// The banner's number is the map key and is also kept in the record as its Index. The record is
// replaced, not added up, so ApplyDraws has to read the old total before this runs.
void Apply(PlayerDataManager& player, const WithGachas& it) {
    for (const auto& [banner, drawn] : it.GachaInfos) player.Data.Gachas[banner] = {drawn, banner};
}
void Apply(PlayerDataManager& player, const WithPurchases& it) {
    player.Shop->SetupIAPShopPurchaseInfos(it.IAPShopPurchaseInfos);
}
void Apply(PlayerDataManager& player, const WithTreasures& it) {
    player.Shop->SetupShopTreasureInfos(it.ShopTreasureInfos);
}
// Only values from 2 up count as taken; 0 and 1 both give false.
void Apply(PlayerDataManager& player, const WithFirstBonus& it) {
    player.Data.IsGetedFirstIAPBonus = it.IAPFirstBonus > 1;
}
void Apply(PlayerDataManager& player, const WithPointShop& it) { player.Data.PointShop = {it.PointShopInfo}; }
void Apply(PlayerDataManager& player, const WithRollingOffers& it) {
    player.Shop->SetupRollingOfferInfos(it.RollingOfferInfos);
}
void Apply(PlayerDataManager& player, const WithComics& it) { Merge(player.Data.ComicsInfos, it.ComicsInfos); }
void Apply(PlayerDataManager& player, const WithMails& it) { player.Shop->SetupMailInfo(it.MailInfos); }
void Apply(PlayerDataManager& player, const WithDormitoryShop& it) {
    Merge(player.Data.DormitoryShopInfos, it.DormitoryShopInfos);
}
void Apply(PlayerDataManager& player, const WithDormitoryMain& it) {
    // Not every server tells it with the account, and once it runs it is never 0.
    if (it.DormitoryMainInfos.StartTime != 0) player.Data.DormitoryMainInfo = it.DormitoryMainInfos;
}
void Apply(PlayerDataManager& player, const WithDavudu& it) { player.Data.GameEventDavudu.Setup(it.EventDavudu); }
void Apply(PlayerDataManager& player, const WithVavi& it) { player.Data.GameEventVavi.Setup(it.EventVavi); }
void Apply(PlayerDataManager& player, const WithZozovu& it) { player.Data.GameEventZozovu.Setup(it.EventZozovu); }
void Apply(PlayerDataManager& player, const WithEvent7& it) { player.Data.GameEvent7.Setup(it.Event7); }
void Apply(PlayerDataManager& player, const WithFarmingBonus& it) {
    player.Data.GameEventFarmingBonus.Setup(it.EventFarmingBonus);
}
void Apply(PlayerDataManager& player, const WithOnBoarding& it) {
    player.SetupEventOnBoardingInfo(it.EventOnBoarding);
}
void Apply(PlayerDataManager& player, const WithRoullet& it) {
    player.Data.GameEventRoullet.Setup(it.EventRoullet);
}
void Apply(PlayerDataManager& player, const WithGachaBoard& it) {
    player.Data.GameEventGachaBoard = it.EventGachaBoard;
}
void Apply(PlayerDataManager& player, const WithMarble& it) { player.Data.GameEventMarble = it.EventMarble; }
void Apply(PlayerDataManager& player, const WithEventSkin& it) { player.Data.GameEventSkin.Setup(it.EventSkin); }
// Each event stands for itself: those the reply brings are set up, the others stay as they are.
void Apply(PlayerDataManager& player, const WithMovedEvents& it) {
    if (it.EventDavudu) player.Data.GameEventDavudu.Setup(*it.EventDavudu);
    if (it.EventVavi) player.Data.GameEventVavi.Setup(*it.EventVavi);
    if (it.EventZozovu) player.Data.GameEventZozovu.Setup(*it.EventZozovu);
}
void Apply(PlayerDataManager& player, const WithMovedFarmingBonus& it) {
    if (it.EventFarmingBonus) player.Data.GameEventFarmingBonus.Setup(*it.EventFarmingBonus);
}

// Applies the parts of an account from left to right, in the order in which SnapshotOf lists them.
// The cast to each part picks its overload. The overloads must be declared above this point, as
// functions of an unnamed namespace are not found later through their arguments.
template <class... Parts>
void ApplyAll(PlayerDataManager& player, const SnapshotOf<Parts...>& account) {
    (Apply(player, static_cast<const Parts&>(account)), ...);
}
// An account inside a reply goes the same way as one set up directly: Setup does its own fields
// and then comes back to ApplyAll for the parts.
void Apply(PlayerDataManager& player, const AccountSnapshot& it) { player.Setup(it); }

// --- What a reply does: its parts in their order, unless more is said here ---

template <ePacketType Type, class... Parts>
void Apply(PlayerDataManager& player, const Reply<Type, Parts...>& reply) {
    (Apply(player, static_cast<const Parts&>(reply)), ...);
}
// For use inside a reply's own overload. Seen as a plain Reply, the argument selects the general
// Apply above; a direct call of Apply with the reply's own type would select that same overload
// again and never end.
template <ePacketType Type, class... Parts>
void ApplyParts(PlayerDataManager& player, const Reply<Type, Parts...>& reply) {
    Apply(player, reply);
}
// Applies the parts and then adds amount to a mission that the client counts itself.
template <ePacketType Type, class... Parts>
void ApplyAndCount(PlayerDataManager& player, const Reply<Type, Parts...>& reply, eAchievementMissionType mission,
                   int64_t amount = 1) {
    Apply(player, reply);
    // An amount of 0 or less counts nothing, though the parts have been applied. The test must
    // come before the cast, which would turn -1 into 4294967295.
    if (amount > 0) player.Missions->AddAchievementValueByClientSide(mission, uint32_t(amount));
}

void Apply(PlayerDataManager& player, const SC_AccountCreate&) { player.SetupDefault(); }
void Apply(PlayerDataManager& player, const SC_Login& it) {
    player.SetupDefault();  // it may be another player
    ApplyParts(player, it);
    // Comes last, so that the session begins with the data of the account that has just logged in.
    player.BeginSession();
}
void Apply(PlayerDataManager& player, const SC_GetTime& it) {
    player.SetupServerTime(double(it.Time));
    player.Shop->SetGetMailListTime();
}
void Apply(PlayerDataManager& player, const SC_ChangePortrait& it) { player.Progress->SetupPortrait(it.Portrait); }
void Apply(PlayerDataManager& player, const SC_ChangeAccountType& it) {
    player.Data.Guest = false;
    ApplyParts(player, it);
}

void Apply(PlayerDataManager& player, const SC_CharacterRemove& it) {
    player.Heroes->RemoveCharacterInfo(it.Group);
}
// If CharacterExpUp returns false, the parts of the reply are not applied either. The grade-up
// below follows the same rule.
void Apply(PlayerDataManager& player, const SC_CharacterExpUp& it) {
    if (player.Heroes->CharacterExpUp(it.Group, it.Exp)) ApplyParts(player, it);
}
void Apply(PlayerDataManager& player, const SC_CharacterChangeTitle& it) {
    player.Heroes->CharacterChangeTitle(it.Group, it.Title);
}
void Apply(PlayerDataManager& player, const SC_CharacterGradeUp& it) {
    if (player.Heroes->CharacterGradeUp(it.Group, it.DataIndex, it.Count)) ApplyParts(player, it);
}
void Apply(PlayerDataManager& player, const SC_CharacterSetSkin& it) {
    player.Heroes->SetCharacterSkin(it.Group, it.Skin);
}
// The costume in Remove goes after the parts have been applied, so that nothing they set up can
// follow its removal.
void Apply(PlayerDataManager& player, const SC_CharacterMergeCostume& it) {
    ApplyAndCount(player, it, eAchievementMissionType::CostumeMergeCount);
    player.Items->RemoveCostumeInfos({it.Remove});
}
void Apply(PlayerDataManager& player, const SC_CharacterChangeOptionCostume& it) {
    ApplyAndCount(player, it, eAchievementMissionType::CostumeChangeOptionCount);
}
void Apply(PlayerDataManager& player, const SC_CharacterGradeUpCostume& it) {
    ApplyAndCount(player, it, eAchievementMissionType::CostumeGradeUpCount);
}

void Apply(PlayerDataManager& player, const SC_EquipRemove& it) { player.Items->RemoveEquipInfos(it.Removes); }
void Apply(PlayerDataManager& player, const SC_EquipLevelUp& it) {
    // Must be read before SetupEquipLevel overwrites it, because the mission counts levels, not
    // requests: from level 3 to 5 adds 2. If the level can't be set, neither parts nor mission
    // follow.
    const int32_t before = player.Items->GetEquipLevel(it.UId);
    if (player.Items->SetupEquipLevel(it.UId, it.Level))
        ApplyAndCount(player, it, eAchievementMissionType::WeaponLevelUpCount, it.Level - before);
}
void Apply(PlayerDataManager& player, const SC_EquipGradeUp& it) {
    // A refused grade-up ends here, before the parts, the mission and the removal of the equipment
    // in Removes.
    if (!player.Items->EquipGradeUp(it.UId, it.DataIndex)) return;
    ApplyAndCount(player, it, eAchievementMissionType::WeaponGradeUpCount);
    player.Items->RemoveEquipInfos(it.Removes);
}
void Apply(PlayerDataManager& player, const SC_Equip& it) { player.Items->EquipItem(it.ActorGroup, it.UId); }
void Apply(PlayerDataManager& player, const SC_Unequip& it) { player.Items->UnequipItem(it.UId); }
void Apply(PlayerDataManager& player, const SC_EquipLock& it) { player.Items->SetupEquipLock(it.UId, it.IsLock); }
// The disassembled equipment is removed first, and then the parts are applied.
void Apply(PlayerDataManager& player, const SC_EquipDisassemble& it) {
    player.Items->RemoveEquipInfos(it.Deletes);
    ApplyParts(player, it);
}

void Apply(PlayerDataManager& player, const SC_GemRemove& it) { player.Items->RemoveGemInfo(it.Removes); }
// Failed tries count as well: 2 successes and 3 failures add 5 to the mission. The same holds for
// SC_GemLevelUpMax.
void Apply(PlayerDataManager& player, const SC_GemLevelUp& it) {
    ApplyAndCount(player, it, eAchievementMissionType::GemLevelUp, it.Success + it.Fail);
}
void Apply(PlayerDataManager& player, const SC_GemLevelUpMax& it) {
    ApplyAndCount(player, it, eAchievementMissionType::GemLevelUp, it.Success + it.Fail);
}
void Apply(PlayerDataManager& player, const SC_CardRemove& it) { player.Items->RemoveCardInfo(it.Removes); }
void Apply(PlayerDataManager& player, const SC_CardGradeUp& it) {
    ApplyAndCount(player, it, eAchievementMissionType::CardGradeUpCount);
}
// Sums the levels gained over all cards in the reply. This has to happen before ApplyAndCount,
// which puts the new levels in place of those compared here. A card whose earlier level is 0 adds
// nothing: one going from 2 to 5 and a new one at level 1 give a gain of 3.
void Apply(PlayerDataManager& player, const SC_CardLevelUp& it) {
    int64_t gain = 0;  // of the cards that were there before
    for (const auto& [group, card] : it.CardInfos)
        if (const int32_t before = player.Items->GetCardLevel(int32_t(group))) gain += card.Level - before;
    ApplyAndCount(player, it, eAchievementMissionType::CardLevelUpCount, gain);
}

void Apply(PlayerDataManager& player, const SC_TitleAdd& it) { player.Heroes->AddTitle(it.Add); }
void Apply(PlayerDataManager& player, const SC_TitleRemove& it) { player.Heroes->RemoveTitle(it.Remove); }

void Apply(PlayerDataManager& player, const SC_StageFinish& it) {
    ApplyParts(player, it);
    // Set only after the parts have been applied; without MissionInfos the stage's missions stay
    // as they were.
    if (it.MissionInfos) player.Progress->SetupStageMissionInfo(it.StageIndex, it.MissionInfos->Mission);
}
void Apply(PlayerDataManager& player, const SC_StageGetFix& it) {
    player.Progress->SetupStageInfo(it.StageIndex, it.Fixed);
    ApplyParts(player, it);
}
void Apply(PlayerDataManager& player, const SC_StageAbilityTestLastSeasonReward& it) {
    // Set because the reply has arrived, not from a field in it. A reply with an error never gets
    // here, as Take returns before applying it.
    player.Data.AbilityTestInfo.IsLastSeasonGeted = true;
    ApplyParts(player, it);
}

void Apply(PlayerDataManager& player, const SC_CurriculumLevelUp& it) {
    ApplyAndCount(player, it, eAchievementMissionType::CurriculumLevelUpCount);
}
void Apply(PlayerDataManager& player, const SC_GetLeaderBoard& it) {
    player.Progress->SetupLeaderboard(it.Index, it.Infos);
}
void Apply(PlayerDataManager& player, const SC_GetLeaderBoardOlympiad& it) {
    player.Progress->SetupLeaderboardOlympiad(it.Index, it.Infos, it.Owner);
}
void Apply(PlayerDataManager& player, const SC_PointShopBuyItem& it) {
    ApplyAndCount(player, it, eAchievementMissionType::BuyPointShopItem);
}

// By what has been added to the banner, as a reply names no other number of draws.
template <ePacketType Type, class... Parts>
void ApplyDraws(PlayerDataManager& player, const Reply<Type, Parts...>& reply) {
    for (const auto& [banner, drawn] : static_cast<const WithGachas&>(reply).GachaInfos) {
        // TotalCounter is a running total, so the draws are its difference from the stored one:
        // 130 told and 120 stored make 10.
        const int32_t draws = drawn.TotalCounter - player.Shop->GetDrawCount(banner);
        const GachaMainData* row = Service<GachaMainTable>().Find(banner);
        const GachaKind* kind = row ? GachaKind::Of(row->GachaType) : nullptr;
        // Nothing is counted if the total hasn't grown, or if the banner has no row or no known
        // kind. Its new total is still stored by the Apply call after the loop.
        if (draws <= 0 || !kind) continue;
        // Every counted draw goes to two missions, the general one and that of the banner's kind.
        player.Missions->AddAchievementValueByClientSide(eAchievementMissionType::GachaCount, uint32_t(draws));
        player.Missions->AddAchievementValueByClientSide(kind->Mission, uint32_t(draws));
    }
    // Has to follow the loop. It overwrites the stored totals, after which each difference would
    // be 0 and no draw would count.
    Apply(player, reply);
}
void Apply(PlayerDataManager& player, const SC_Gacha& it) { ApplyDraws(player, it); }
void Apply(PlayerDataManager& player, const SC_AdGacha& it) { ApplyDraws(player, it); }
void Apply(PlayerDataManager& player, const SC_SpecialActorGacha& it) { ApplyDraws(player, it); }

void Apply(PlayerDataManager& player, const SC_IntensiveMajorGetReward& it) {
    player.Data.IntensiveMajor.StartTime = double(it.StartTime);
    ApplyAndCount(player, it, eAchievementMissionType::IntensiveMajorGetRewardCount);
}
void Apply(PlayerDataManager& player, const SC_IntensiveMajorChangeTeacher& it) {
    // With a StartTime below 1 the stored time stays, no reward is counted and the parts are not
    // applied; only the teacher changes. From 1 on, the change also counts as a collected reward.
    if (it.StartTime >= 1) {
        player.Data.IntensiveMajor.StartTime = double(it.StartTime);
        ApplyAndCount(player, it, eAchievementMissionType::IntensiveMajorGetRewardCount);
    }
    player.Data.IntensiveMajor.Teacher = it.Teacher;
}
// The mission counts tries, whatever came of them: a Try of 3 and 2 adds 5. The int64_t start
// value makes the sum run in 64 bits, and an empty Try gives 0, which counts nothing.
void Apply(PlayerDataManager& player, const SC_IntensiveMajorEnchant& it) {
    player.Progress->SetupIntensiveMajorEnchant(it.Weapon, it.Success);
    ApplyAndCount(player, it, eAchievementMissionType::IntensiveMajorEnchantTryCount,
                  std::accumulate(it.Try.begin(), it.Try.end(), int64_t()));
}

void Apply(PlayerDataManager& player, const SC_MailOpen& it) {
    ApplyParts(player, it);
    // Opened mails are named by their number and erased after the parts have been applied. Erasing
    // a number that is not in the map does nothing.
    player.Data.MailInfos.erase(it.DeleteMailIndex);
}
void Apply(PlayerDataManager& player, const SC_MailOpens& it) {
    ApplyParts(player, it);
    for (const int32_t mail : it.DeleteMailIndexs) player.Data.MailInfos.erase(mail);
}
void Apply(PlayerDataManager& player, const SC_MailGetList& it) {
    // The reply brings the list anew. Without this, mails that the server no longer names could
    // stay.
    player.Data.MailInfos.clear();
    ApplyParts(player, it);
}
void Apply(PlayerDataManager& player, const SC_DormitoryGet& it) {
    player.Items->SetupDormitoryItemInfos(it.DormitoryItemInfos);
    // A reply without DormitoryBatchInfos leaves the present placement alone, while the items are
    // set up in either case.
    if (it.DormitoryBatchInfos) player.Items->SetupDormitoryBatchInfos(*it.DormitoryBatchInfos);
    ApplyParts(player, it);
}
// Reached only by an SC_Error whose Error is 0, as Take hands back others without applying them.
void Apply(PlayerDataManager&, const SC_Error&) {}

// --- All of them ---

struct ReplyKind {
    ePacketType Type;
    // Makes the reply of its concrete type and fills it from the JSON. It returns an object even
    // if fields were wrong; what went wrong is in the reader, which the caller must ask.
    std::unique_ptr<ISC_Common> (*Read)(const Json& json, FieldReader& reader);
    // Expects a reply made by Read of the same kind, since it casts down to the concrete type
    // without a check.
    void (*Apply)(PlayerDataManager& player, ISC_Common& reply);
};

// Hides one reply type behind two plain function pointers, so that replies of different types fit
// into one map. The lambdas must not capture anything, or they would no longer convert to such
// pointers.
template <class SC>
ReplyKind KindOf() {
    return {SC::Type,
            [](const Json& json, FieldReader& reader) -> std::unique_ptr<ISC_Common> {
                auto reply = std::make_unique<SC>();
                ReadJson(*reply, json, reader);
                return reply;
            },
            [](PlayerDataManager& player, ISC_Common& reply) {
                const auto& it = static_cast<const SC&>(reply);
                // Replies without a PID have no order to keep and are applied whenever they come.
                if constexpr (std::is_base_of_v<WithPID, SC>) {
                    // An equal number is outdated too, so the same reply is not applied twice: at
                    // PID 7, a 7 is dropped and a 9 is taken, gap or not. The caller still gets
                    // the reply and can tell by IsOutdated that it changed nothing.
                    reply.IsOutdated = it.PID <= player.PID();
                    if (reply.IsOutdated) return;
                    player.Data.PID = it.PID;
                }
                // Picks the reply's own overload, or the general one if there is none. An overload
                // declared below this template would not be seen, and the general one would
                // silently be taken in its place.
                Apply(player, it);
            }};
}

// Takes the key from the reply type itself, so key and functions can't differ. A type that is
// listed twice still has one entry.
template <class... SC>
std::map<ePacketType, ReplyKind> KindsOf() {
    return {{SC::Type, KindOf<SC>()}...};
}
const std::map<ePacketType, ReplyKind>& Kinds() {
    // Built on the first call and kept from then on. A new reply type has to be added to this
    // list; otherwise Take reports that there is no such reply, even if an Apply overload exists.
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

// A whole account takes the place of what there is, part by part.
void PlayerDataManager::Setup(const AccountSnapshot& account) {
    // Held to the end of the method. When the account comes in a reply, Take already holds a guard
    // of its own, so the two are nested.
    const Guard change = Changing();
    MakeRoomFor(account);
    SetupServerTime(double(account.ServerTime));
    // None of the part overloads sets the fields from here to the ability test info, so ApplyAll
    // would leave them out.
    Progress->SetupPortrait(account.Portrait);
    Progress->SetupNickName(account.NickName);
    Progress->SetupBirthDay(account.BirthDay);
    Data.Guest = account.Guest;
    Data.Ban = account.Ban;
    Heroes->SetupTitle(account.TitleInfos);
    Heroes->SetupSkin(account.SkinInfos);
    Progress->SetupAbilityTestInfo(account.AbilityTestInfo);
    // Has to come before ApplyAll, where the WithClasses part fills the classes again; after it,
    // the new ones would be lost.
    Progress->ResetClassInfos();
    // A part that skips missing values leaves the old ones even here: an account without a
    // dormitory StartTime keeps the stored one. A login avoids this by calling SetupDefault first.
    ApplyAll(*this, account);
    // The server's own moment: one that was made just before midnight and came after it is yesterday's.
    LastGetPlayerInfoKrTime = DateTime{account.ServerTime}.ToGameClock();
}

// Returns null and sets fault if the type is unknown, the text is no JSON or a field can't be
// read. Otherwise it returns the reply, also when the server reported an error or the reply is
// outdated, so callers must look at Error and IsOutdated to know whether it took effect. On these
// returns fault is not cleared.
std::unique_ptr<ISC_Common> PlayerDataManager::Take(ePacketType type, std::string_view text, double requestTime,
                                                    std::string& fault) {
    const auto kind = Kinds().find(type);
    if (kind == Kinds().end()) {
        fault = "there is no reply " + EnumName(type);
        return nullptr;
    }
    const auto json = Json::Parse(text, &fault);
    // Parse has been given fault to describe the trouble, so nothing is added here.
    if (!json) return nullptr;
    FieldReader reader("SC_" + EnumName(type));
    // Only notes the fault. Read still runs on the value, and the check after it refuses the
    // reply.
    if (!json->IsObject()) reader.Fault("no object");
    auto reply = kind->second.Read(*json, reader);
    // The whole reply is read before the player is touched, so one bad field refuses all of it
    // instead of leaving half applied. Only the first fault is passed on.
    if (!reader.Ok()) {
        fault = reader.Faults().front();
        return nullptr;
    }
    // Returned before the guard is taken: an error changes neither data nor PID nor server time,
    // whatever else the reply carries.
    if (reply->Error != 0) return reply;
    const Guard change = Changing();
    // Done before Apply, and so also for a reply that then proves to be outdated.
    if (TellsServerTime(type)) SetupRequestServerTime(requestTime);
    kind->second.Apply(*this, *reply);
    return reply;
}
