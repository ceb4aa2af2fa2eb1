/*
 * Tells for each red dot type whether it is lit, and remembers the answer. IsOn finds the type's
 * row in Questions, calls the MarkQuestions method that it points to, and keeps the result until
 * the account, the settings or, for some types, the second changes. MarkQuestions holds the
 * questions about the account as a whole; those about one hero, class, stage, weapon or offer are
 * the IsRedDot methods of Marks, which the former call in loops. The only state written here is
 * the stored answers and the special package flag.
 */
#include "game/player/Marks.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/AcademyTables.h"
#include "game/data/GachaTables.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/PricesAndLimits.h"
#include "game/data/ShopTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/player/ContentLocks.h"
#include "game/player/GameEvents.h"
#include "game/player/GrowthEnds.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/SpecialShelf.h"

namespace {

template <class Table>
bool AnyRow(auto test) {
    return std::ranges::any_of(Service<Table>(), test);
}

}  // namespace

// The questions without an object. Those of one screen stand together.
struct MarkQuestions {
    // IsOn builds this for a single call from the Marks alone. Player takes its value from Dots,
    // so Dots has to be declared first.
    const Marks& Dots;
    const PlayerDataManager& Player = Dots._player;

    bool IsOpen(eContentsType content) const { return !Dots._locks.IsLockContents(content); }
    int64_t Now() const { return Player.GetCurrentServerUTCTimeMilliseconds(); }
    bool IsHeld(int32_t item) const { return Player.Items->GetItemCount(item) > 0; }

    // --- Achievements ---

    bool IsAnyGetable(auto test) const {
        return AnyRow<AchievementTable>(
            [&](const AchievementData& row) { return test(row) && Player.Missions->IsGetableAchievement(row); });
    }
    bool IsAnyGetable(eAchievementType type, eAchievementResetType reset) const {
        return IsAnyGetable(
            [&](const auto& row) { return row.AchievementType == type && row.ResetType == reset; });
    }
    bool IsAnyGetable(int32_t group) const {
        return std::ranges::any_of(Service<AchievementTable>().OfGroup(group),
                                   [&](const auto* row) { return Player.Missions->IsGetableAchievement(*row); });
    }
    bool AchievementDaily() const { return IsAnyGetable(eAchievementType::Normal, eAchievementResetType::Daily); }
    bool AchievementWeekly() const {
        return IsAnyGetable(eAchievementType::Normal, eAchievementResetType::Weekly);
    }
    bool AchievementAggregate() const {
        return IsAnyGetable([](const AchievementData& row) { return row.IsAccumulate; });
    }
    bool AcademyRankupReward() const {
        return IsAnyGetable([](const AchievementData& row) {
            return row.AchievementType == eAchievementType::Normal &&
                   row.MissionType == eAchievementMissionType::AcademyLevel;
        });
    }
    bool CoordiHouse() const {
        return IsAnyGetable(CostumeMissions) ||
               (Player.Shop->IsActiveStudentIDPackage() && IsAnyGetable(StudentCostumeMissions));
    }

    // --- Stages ---

    bool StageStoryFixReward() const {
        return std::ranges::any_of(Player.Data.StageInfos,
                                   [&](const auto& it) { return Dots.IsRedDotStageFixReward(*it.second->Data); });
    }
    bool StageAbilityTest() const {
        const AbilityTestData* season = Player.Data.AbilityTestInfo.Data;
        if (!season || !IsOpen(eContentsType::AbilityTest)) return false;
        for (const int32_t index : season->StageIndexList) {
            const auto* stage = Service<AbilityTestStageTable>().Find(index);
            if (!stage) return false;
            // Reaching ReqScore exactly is enough. A stage whose reward is already taken drops
            // out, and the search goes on to the next.
            if (int64_t(Player.Progress->GetStageAbilityTestBestScore(index)) >= stage->ReqScore &&
                !Player.Progress->IsGetedStageAbilityTestReward(index))
                return true;
        }
        return false;
    }
    bool StageAbilityTestLastSeasonReward() const {
        return IsOpen(eContentsType::AbilityTest) && !Player.Data.AbilityTestInfo.IsLastSeasonGeted;
    }
    bool StageAbilityTestCheckFieldSkill() const {
        // Lit while the season stored on the device is below the present one. With nothing stored
        // the value is 0, so season 1 lights it, and it goes out once the setting catches up.
        return Dots._settings.GetValue(eLocalSettingType::StageAbilityTestCheckSeason, 0) <
                   Player.Data.AbilityTestInfo.Season &&
               IsOpen(eContentsType::AbilityTest);
    }
    // The daily boss, until it is beaten and its reward is taken.
    bool StageOlympiadDailyClear() const {
        // Closed content is treated as having no season. The null then passes on to clear, and the
        // answer is false without a further check.
        const OlympiadData* season =
            IsOpen(eContentsType::Olympiad) ? Player.Progress->GetActiveOlympiadData() : nullptr;
        const auto* clear =
            season ? Service<AchievementTable>().FirstOfGroup(season->DailyClearAchievementGroup) : nullptr;
        return clear && (!Player.Missions->IsCompleteAchievement(*clear) ||
                         int64_t(Player.Missions->GetAchievementCurrentValue(*clear)) < clear->GoalValue);
    }
    bool StageOlympiad() const {
        const OlympiadData* season =
            IsOpen(eContentsType::Olympiad) ? Player.Progress->GetActiveOlympiadData() : nullptr;
        return season &&
               (StageOlympiadDailyClear() || IsAnyGetable(season->DailyClearAchievementGroup) ||
                IsAnyGetable(season->DailyScoreAchievementGroup) || IsAnyGetable(season->WeeklyAchievementGroup));
    }

    // --- Passes and attendance ---

    bool BattlePassMission() const {
        return Player.Data.BattlePass &&
               (IsAnyGetable(eAchievementType::BattlePass, eAchievementResetType::Daily) ||
                IsAnyGetable(eAchievementType::BattlePass, eAchievementResetType::Weekly));
    }
    bool BattlePass() const {
        const auto pass = Player.Data.BattlePass;
        if (!pass || !pass->Data) return false;
        const int32_t level = pass->GetLevel();
        // A level beyond the last reward brings nothing more, so the count is capped. With 30
        // rewards, level 35 gives 30, and once Getd1 is 30 the first track has nothing left.
        const int32_t rewards = std::min(level, int32_t(pass->Data->Reward1Infos.size()));
        // Each track has its own number of rewards taken, and the second and third count only when
        // open. At the highest level missions no longer light this dot, though BattlePassMission
        // itself still can.
        return rewards > pass->Getd1 || (pass->IsOpen2 && rewards > pass->Getd2) ||
               (pass->IsOpen3 && rewards > pass->Getd3) ||
               (level < BattlePassData::MAX_LEVEL && BattlePassMission());
    }
    // Rewards and claims share their index. A taken reward is skipped before isReached is asked,
    // so that test runs only for what is left.
    static bool IsAnyLeft(const auto& rewards, const PassClaims& claims, auto isReached) {
        for (size_t i = 0; i < rewards.size(); i++)
            if (claims.IsLeft(int32_t(i)) && isReached(rewards[i])) return true;
        return false;
    }
    bool StoryStagePass() const {
        return AnyRow<StoryStagePassTable>([&](const StoryStagePassData& pass) {
            return IsAnyLeft(pass.Rewards, Player.Missions->GetStoryStagePassInfo(pass.Index),
                             [&](const auto& reward) { return Player.Progress->IsClearStage(reward.StageIndex); });
        });
    }
    bool AcademyPass() const {
        const int32_t rank = Player.Progress->GetAcademyRank();
        return AnyRow<AcademyPassTable>([&](const AcademyPassData& pass) {
            return IsAnyLeft(pass.Rewards, Player.Missions->GetAcademyPassInfo(pass.Index),
                             [&](const auto& reward) { return rank >= reward.AcademyIndex; });
        });
    }
    bool Attendance28() const {
        return Player.Data.Attendance28 && Player.Data.Attendance28->GetableTime <= Now();
    }
    bool Attendance7() const {
        const auto attendance = Player.Data.Attendance7;
        return attendance && attendance->Geted < 7 && attendance->GetableTime <= Now() &&
               IsOpen(eContentsType::Attendance7);
    }
    bool Attendance5() const {
        const auto attendance = Player.Data.Attendance5;
        if (!attendance) return false;
        if (attendance->DataIndex == 0) return true;  // still to be chosen
        if (!attendance->Data) return false;
        const auto days = int32_t(attendance->Data->RewardInfos.size());
        // The second track follows the first: with Geted at 3 and Geted2 at 2, a reward is due
        // without regard to GetableTime, provided the student package is active. The cap at days
        // keeps a larger Geted from promising rewards that don't exist.
        return (attendance->Geted < days && attendance->GetableTime <= Now()) ||
               (attendance->Geted2 < std::min(attendance->Geted, days) && Player.Shop->IsActiveStudentIDPackage());
    }

    // --- The academy ---

    bool Character() const {
        return std::ranges::any_of(Player.Data.CharacterInfos,
                                   [&](const auto& it) { return Dots.IsRedDotCharacter(*it.second); });
    }
    bool ClassLevelUp() const {
        return std::ranges::any_of(Player.Data.ClassInfos,
                                   [&](const auto& it) { return Dots.IsRedDotClassLevelUp(*it.second); });
    }
    bool IsCurriculumGetable(eCurriculumType type) const {
        return AnyRow<CurriculumTable>([&](const CurriculumData& row) {
            // A course whose forerunner is closed is out of reach and lights nothing, even with
            // the items at hand.
            if (row.CurriculumType != type || !Player.Progress->IsOpenCurriculum(row.ReqUnlockCurriculumIndex))
                return false;
            // A closed course is lit by holding the item that opens it; an open one by having the
            // full level-up cost, until its highest level.
            if (!Player.Progress->IsOpenCurriculum(row.Index)) return IsHeld(row.ReqOpenItem.DataIndex);
            return !Player.Progress->IsCurriculumMaxLevel(row) && Player.Items->IsEnough(row.ReqLevelUpItem);
        });
    }
    bool CurriculumBattle() const { return IsCurriculumGetable(eCurriculumType::Battle); }
    bool CurriculumSupport() const { return IsCurriculumGetable(eCurriculumType::Support); }
    bool IntensiveMajorTime() const {
        // No end means no dot. HasEnded keeps the dot out once all weapons are at their highest
        // level, even if an end lies in the past.
        const auto end = Player.Progress->IntensiveMajorEnd();
        return end && *end <= Player.GetCurrentServerUTCTime() &&
               !HasEnded(Player, eAchievementMissionType::IntensiveMajorEnchantTryCount);
    }
    bool IntensiveMajorTeacherOpen() const { return Player.Progress->IsIntensiveMajorTeacherNew(); }
    bool IntensiveMajor() const {
        // The first two parts also have dots of their own; this one joins them with the weapons
        // whose next step can be paid.
        return IntensiveMajorTime() || IntensiveMajorTeacherOpen() ||
               std::ranges::any_of(IntensiveMajorInfo::Weapons,
                                   [&](eWeaponType it) { return Dots.IsRedDotIntensiveMajorEnchant(it); });
    }
    bool Collection() const {
        return AnyRow<CharacterBookTable>(
            [&](const auto& entry) { return Player.Items->IsGetableCollection(entry); });
    }
    bool DormitoryReward() const {
        // A start of 0 counts as none. Without that test the whole present time would pass for
        // time elapsed and light the dot at once.
        const double start = Player.Items->GetDormitoryRewardStartTime();
        return start != 0 && Now() - int64_t(start) >= LongestDormitoryCharge;
    }

    // --- Shops, draws, mail ---

    bool StudentIDPackageDailyReward() const {
        return Player.Shop->TryGetedStudentIDPackageDailyReward() == false;
    }
    // An advert of the shop pays with this item, its pause is over, and its limit is not reached.
    bool IsAdReady(int32_t item) const {
        return std::ranges::any_of(Service<ShopTable>().GetValues(), [&](const ShopData* row) {
            if (row->CurrencyType != eCurrencyType::Ad || row->ItemInfos.empty()) return false;
            if (row->ItemInfos.front().DataIndex != item) return false;
            const auto ready = Player.Shop->TryGetValidCoolTimeShopData(*row);
            if (ready && *ready > Player.GetCurrentServerUTCTime()) return false;
            // A limit of 0 or less means no limit; with a limit of 3 the advert stays ready until
            // the third purchase.
            return row->LimitCount <= 0 || Player.Shop->GetIAPShopPurchaseCount(row->ShopIndex) < row->LimitCount;
        });
    }
    bool NormalShopAdDia() const { return IsAdReady(ItemTable::DIA_INDEX); }
    bool NormalShopAdGold() const { return IsAdReady(ItemTable::GOLD_INDEX); }
    bool NormalPackageShopFree() const {
        return std::ranges::any_of(Service<ShopTable>().GetValues(), [&](const ShopData* row) {
            return row->PackageType == ePackageType::Normal && row->CurrencyType == eCurrencyType::Free &&
                   Player.Shop->IsRunning(*row) &&
                   Player.Shop->GetIAPShopPurchaseCount(row->ShopIndex) < row->LimitCount;
        });
    }
    bool SpecialPackageVisit() const {
        // The visit flag is tested first, so after a visit the shop isn't searched. It is kept in
        // Marks and set through SetRedDotSpecialPackageVisit, not in the settings like that of
        // FirstPurchaseVisit.
        return !Dots._areSpecialPackagesVisited &&
               std::ranges::any_of(Service<ShopTable>().GetValues(),
                                   [&](const auto* row) { return IsOnSpecialShelf(*row, *Player.Shop); });
    }
    bool FirstPurchaseVisit() const {
        return !Dots._settings.GetValue(eLocalSettingType::FirstPurchaseVisit, false);
    }
    bool FirstPurchase() const {
        return !Player.Shop->IsGetedFirstIAPBonus() && Player.Shop->GetRealCashPurchaseCount() > 0;
    }
    bool RollingOffer() const {
        return std::ranges::any_of(Player.Shop->GetValidRollingOfferInfos(),
                                   [&](const auto& offer) { return Dots.IsRedDotRollingOffer(offer); });
    }
    bool PointShop() const {
        // The dot lights from the renewal time on and goes out when a later ExpireTime comes in; 0
        // counts as no time set.
        const double renewal = Player.Data.PointShop.ExpireTime;
        return renewal != 0 && renewal <= double(Now());
    }
    // A draw that an advertisement pays.
    bool Gacha() const {
        return AnyRow<GachaMainTable>([&](const GachaMainData& row) {
            return Player.Shop->IsRunning(row) && Player.Shop->HasAdDrawLeft(row);
        });
    }
    bool Mail() const {
        // Any mail not yet expired counts. Expiry alone can put the dot out with no change to the
        // account, so this has to follow the clock.
        return std::ranges::any_of(Player.Data.MailInfos,
                                   [&](const auto& it) { return it.second.ExpireTime > double(Now()); });
    }
    bool CurrencyList() const {
        return std::ranges::any_of(Player.Items->GetItemInfos(), [](const auto& it) {
            return it.second->Data->IsUsable() && it.second->Count > 0;
        });
    }

    // --- Timed events ---

    bool EventDavuduMission() const {
        const auto event = Player.GetEventDavuduInfo();
        // The null test comes before any call on the event, here and in the questions below;
        // without an event there is no dot.
        return event && event->IsMissionGetable();
    }
    bool EventDavuduInsertMaterial() const {
        const auto event = Player.GetEventDavuduInfo();
        return event && event->GetCurrentStep() < EventDavuduInfo::LastStep && event->GetMaterialCount() > 0;
    }
    bool EventDavuduTeacherMission() const {
        const auto event = Player.GetEventDavuduInfo();
        for (size_t teacher = 0; event && teacher < event->EventData.Teachers.size(); teacher++)
            if (event->IsTeacherRewardGetable(teacher)) return true;
        return false;
    }
    bool EventVaviMission() const {
        const auto event = Player.GetEventVaviInfo();
        return event && event->IsMissionGetable();
    }
    bool EventVaviSlotReward() const {
        const auto event = Player.GetEventVaviInfo();
        for (int32_t slot = 0; event && slot < EventVaviInfo::SlotCount; slot++)
            if (event->IsSlotGetable(slot)) return true;
        return false;
    }
    bool EventZozovuMission() const {
        const auto event = Player.GetEventZozovuInfo();
        return event && event->IsMissionGetable();
    }
    bool EventZozovuChapterSlot() const {
        const auto event = Player.GetEventZozovuInfo();
        return event && event->IsChapterGetable();
    }
    bool EventSevenMission() const {
        const auto event = Player.GetEventSevenMissionInfo();
        // Days are asked from 0 up to and including the active one, so an active day of 2 makes
        // three days. Later days stay out even if something in them is complete.
        for (int32_t day = 0; event && day <= event->GetActiveDay(); day++) {
            if (event->IsGetableFinal(day)) return true;
            for (int32_t slot = 0; slot < EventSevenMissionData::MISSION_COUNT; slot++)
                if (event->IsGetable(day, slot)) return true;
        }
        return false;
    }
    bool EventFarmingBonus() const {
        const auto event = Player.GetEventFarmingBonusInfo();
        return event && event->GetRemainCount(0) + event->GetRemainCount(1) + event->GetRemainCount(2) > 0;
    }
    bool EventRoullet() const {
        const auto event = Player.GetEventRoulletInfo();
        return event && event->GetRemainCount() > 0;
    }
    bool EventGachaBoard() const {
        const auto event = Player.GetEventGachaBoardInfo();
        // Tries left over light nothing once all rounds of the board are cleared.
        return event && event->GetRemainCount() > 0 && !event->IsClearAllRound();
    }
    bool EventMarble() const {
        const auto event = Player.GetEventMarbleInfo();
        return event && event->GetRemainCount() > 0;
    }
    bool EventSkin() const {
        const auto event = Player.GetEventSkinInfo();
        for (size_t slot = 0; event && slot < event->EventData.Achievements.size(); slot++)
            if (event->IsGetable(slot)) return true;
        // This is reached without an event too, as the loop then doesn't run, so event is tested
        // again before the final reward.
        return event && event->IsGetableFinal();
    }
};

namespace {

// What an answer depends on, and so when it is asked again. The settings count as part of the account: locks and
// missions look at them, and so nearly every question may.
enum class Follows { Account, AccountAndClock };

// Ask is a pointer to a member, so a question must be a const method without parameters that
// returns bool; helpers that take arguments can't stand here.
struct Question {
    eReddotType Type;
    Follows What;
    bool (MarkQuestions::*Ask)() const;
};

// One name serves as enumerator and as method, so a new type needs a method of exactly that name.
#define QUESTION(Name, What) {eReddotType::Name, Follows::What, &MarkQuestions::Name}
// A question that looks at the time, even through another method, has to be AccountAndClock. As
// Account its answer would stay until the next revision: IntensiveMajor asks IntensiveMajorTime,
// so it follows the clock as well.
constexpr Question Questions[] = {
    QUESTION(StudentIDPackageDailyReward, AccountAndClock),
    QUESTION(AchievementDaily, Account),
    QUESTION(AchievementWeekly, Account),
    QUESTION(AchievementAggregate, Account),
    QUESTION(NormalShopAdDia, AccountAndClock),
    QUESTION(NormalShopAdGold, AccountAndClock),
    QUESTION(StageAbilityTest, Account),
    QUESTION(StageAbilityTestLastSeasonReward, Account),
    QUESTION(StageStoryFixReward, Account),
    QUESTION(SpecialPackageVisit, AccountAndClock),
    QUESTION(BattlePass, Account),
    QUESTION(StageOlympiad, AccountAndClock),
    QUESTION(ClassLevelUp, Account),
    QUESTION(IntensiveMajorTime, AccountAndClock),
    QUESTION(IntensiveMajorTeacherOpen, Account),
    QUESTION(EventDavuduMission, Account),
    QUESTION(EventDavuduInsertMaterial, Account),
    QUESTION(EventDavuduTeacherMission, Account),
    QUESTION(EventVaviMission, Account),
    QUESTION(EventVaviSlotReward, Account),
    QUESTION(CurriculumBattle, Account),
    QUESTION(CurriculumSupport, Account),
    QUESTION(EventZozovuMission, Account),
    QUESTION(EventZozovuChapterSlot, Account),
    QUESTION(EventSevenMission, Account),
    QUESTION(Gacha, AccountAndClock),
    QUESTION(EventFarmingBonus, Account),
    QUESTION(NormalPackageShopFree, AccountAndClock),
    QUESTION(AcademyPass, Account),
    QUESTION(StoryStagePass, Account),
    QUESTION(StageAbilityTestCheckFieldSkill, Account),
    QUESTION(FirstPurchaseVisit, Account),
    QUESTION(FirstPurchase, Account),
    QUESTION(RollingOffer, AccountAndClock),
    QUESTION(EventGachaBoard, Account),
    QUESTION(EventRoullet, Account),
    QUESTION(CurrencyList, Account),
    QUESTION(EventMarble, Account),
    QUESTION(Attendance5, AccountAndClock),
    QUESTION(Attendance28, AccountAndClock),
    QUESTION(Attendance7, AccountAndClock),
    QUESTION(CoordiHouse, AccountAndClock),
    QUESTION(EventSkin, Account),
    QUESTION(Character, Account),
    QUESTION(IntensiveMajor, AccountAndClock),
    QUESTION(Collection, Account),
    QUESTION(PointShop, AccountAndClock),
    QUESTION(Mail, AccountAndClock),
    QUESTION(DormitoryReward, AccountAndClock),
    QUESTION(BattlePassMission, Account),
    QUESTION(StageOlympiadDailyClear, AccountAndClock),
    QUESTION(AcademyRankupReward, Account),
};
#undef QUESTION

// Each stands at the place of its type, behind None.
static_assert(std::size(Questions) == size_t(eReddotType::Last) - 1);
// The count alone would let two swapped rows through, and IsOn would then put one type's question
// for the other. This loop stops the build instead: the row at 0 must have type 1, the next type
// 2, and so on.
static_assert([] {
    for (size_t i = 0; i < std::size(Questions); i++)
        if (size_t(Questions[i].Type) != i + 1) return false;
    return true;
}());

}  // namespace

bool Marks::IsOn(eReddotType type) {
    // None, Last and whatever lies outside them get false, which keeps the index into Questions in
    // range.
    if (type <= eReddotType::None || type >= eReddotType::Last) return false;
    // Questions has no row for None, hence the 1 taken off; _answers is indexed by the type as it
    // is.
    const Question& question = Questions[size_t(type) - 1];
    Answer& answer = _answers[size_t(type)];
    // Account questions keep a constant 0, so time alone doesn't make their answer stale. For the
    // others the division lets calls within the same second share an answer: with OneSecond at
    // 1000, 5200 and 5900 both give 5, and 6000 asks anew.
    const int64_t second =
        question.What == Follows::Account ? 0 : _player.GetCurrentServerUTCTimeMilliseconds() / OneSecond;
    // The sum shows a change in either part as long as both revisions only rise.
    const uint64_t revision = _player.Revision() + _settings.Revision();
    if (answer.Revision != revision || answer.Second != second)
        answer = {revision, second, (MarkQuestions{*this}.*question.Ask)()};
    return answer.IsOn;
}

bool Marks::IsRedDotCharacter(const CharacterInfo& hero) const {
    // These two light the dot even at the highest level; experience items do so only below it.
    if (hero.Count > 0 || _player.Missions->IsCharacterTotalTestGetable(hero)) return true;
    return hero.GetLevel() < CharacterInfo::GetMaxLevel() &&
           std::ranges::any_of(ActorExpItems, [&](int32_t item) { return _player.Items->GetItemCount(item) > 0; });
}

bool Marks::IsRedDotClassLevelUp(const ClassInfo& attended) const {
    // Has to come before the costs: Data is read below, and at the highest level there is no next
    // step to price.
    if (!attended.Data || attended.Level >= ClassInfo::MaxLevel) return false;
    const LevelUpCost cost = attended.GetLevelUpRequirements();
    return _player.Items->GetItemCount(attended.Data->LevelUpItemIndex) >= cost.Material &&
           _player.Items->GetItemCount(ItemTable::GOLD_INDEX) >= cost.Gold;
}

bool Marks::IsRedDotStageFixReward(const StageData& stage) const {
    const auto played = _player.Progress->GetStageInfo(stage.Index);
    for (int32_t reward = 0; played && reward < int32_t(stage.StageFixRewards.size()); reward++)
        if (played->IsFixRewardGetable(reward)) return true;
    return false;
}

bool Marks::IsRedDotIntensiveMajorEnchant(eWeaponType weapon) const {
    const int32_t material = PlayerProgress::GetIntensiveMajorEnchantMaterialItemIndex(weapon);
    // IsOfUse keeps the dot out once no weapon that takes this material can go higher. Otherwise a
    // leftover stock of ResearchCost or more would go on lighting it.
    return _player.Items->GetItemCount(material) >= ResearchCost && IsOfUse(_player, material);
}

// The next step costs nothing.
bool Marks::IsRedDotRollingOffer(const RollingOfferInfo& offer) const {
    // Geted is the number of steps taken and so the index of the next: of three steps, 2 points at
    // the last and 3 means done. A negative or too large value gives no dot.
    if (!offer.Data || offer.Geted < 0 || size_t(offer.Geted) >= offer.Data->RewardInfos.size()) return false;
    return std::ranges::all_of(offer.Data->RewardInfos[size_t(offer.Geted)],
                               [](const ItemInfoRollingOffer& item) { return item.ShopIndex == 0; });
}

void Marks::SetRedDotSpecialPackageVisit(bool isVisited) {
    _areSpecialPackagesVisited = isVisited;
    // The flag is part of neither revision, so the old answer could otherwise be given until the
    // key changes. Emptying it makes the next IsOn ask anew.
    _answers[size_t(eReddotType::SpecialPackageVisit)] = {};
}
