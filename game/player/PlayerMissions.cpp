/*
 * Works out how far the player is with achievements and hero passes, and stores what replies say
 * of them, of attendance and of the battle pass. GetAchievementCurrentValue() picks its source by
 * mission type: the account's records, dates marked in the local settings, or the counters in
 * _data.Achievement. GetAchievementProgress() sets that value against the goal, and
 * IsGetableAchievement() also asks whether the achievement is completed already. A hero's pass
 * builds on this, as its experience is the score of completed achievements. The Setup methods for
 * achievements and attendance write into _data first and then call _player.Changed().
 */
#include "game/player/PlayerMissions.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/StageTables.h"
#include "game/data/base/DateWindow.h"
#include "game/net/ServerRecords.h"
#include "game/player/GrowthEnds.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ProgressRecords.h"

namespace {

// The settings that the client's own missions look at stand in the same order as these.
static_assert(int(eAchievementMissionType::Client_OnTimeClearLastAchievementDaily) -
                  int(eAchievementMissionType::Client_OnTimeOpenStageRankingView) ==
              int(eLocalSettingType::Client_OnTimeClearLastAchievementDaily) -
                  int(eLocalSettingType::Client_OnTimeOpenStageRankingView));

// Achievements of these kinds, made for one hero, raise that hero's pass. One without a score is of another list.
bool RaisesCharacterPass(const AchievementData& row, const CharacterInfo& hero) {
    using enum eAchievementMissionType;
    // A hero without a row raises nothing. This check comes first because the group is read
    // through Data.
    if (!hero.Data || row.TypeValue != hero.Data->Group || row.Score <= 0) return false;
    switch (row.MissionType) {
    case CharacterLevel:
    case CharacterEnchant:
    case CharacterBattleCount:
    case CharacterSkillLevelUp:
    case CharacterSpecialWeaponLv: return true;
    default: return false;
    }
}

// For the kinds that give false, GetAchievementProgress() returns an empty progress without asking
// for the value. IsGetableAchievement() goes through the same method, so adding a kind here
// changes more than what is displayed.
bool ShowsProgress(eAchievementMissionType mission) {
    using enum eAchievementMissionType;
    switch (mission) {
    case None:
    case CharacterAllLevel:
    case NormalCharacterGachaCount:
    case PickupCharacterGachaCount:
    case NormalEquipGachaCount:
    case PickupEquipGachaCount:
    case IsClearTutorial:
    case IsCheckNickName:
    case IsCheckStoryStagePassGeted:
    case Client_OnTimeOpenNoticeView: return false;
    default: return true;
    }
}

// Takes maps of pointers and hands the test the record itself, so no entry may be null. With no
// records the answer is false.
bool AnyOf(const auto& records, auto test) {
    return std::ranges::any_of(records, [&](const auto& it) { return test(*it.second); });
}

// Levels beyond the first, of all open courses.
int32_t Raised(const std::vector<std::shared_ptr<CurriculumInfo>>& curriculums) {
    // Courses at levels 1, 3 and 4 give 0 + 2 + 3 = 5, so opening a course adds nothing by itself.
    int32_t raised = 0;
    for (const auto& curriculum : curriculums) raised += curriculum->Level - 1;
    return raised;
}

// Makes a new record each time instead of changing the present one, so whoever still holds the old
// pointer keeps the old marks. Only the fields that the boards share are copied.
template <class Info>
std::shared_ptr<Info> ToAttendanceInfo(const auto& info) {
    auto attendance = std::make_shared<Info>();
    attendance->DataIndex = info.DataIndex;
    attendance->Geted = info.Geted;
    attendance->GetableTime = info.GetableTime;
    attendance->Data = Service<AttendanceTable>().Find(info.DataIndex);
    return attendance;
}

PassClaims ToClaims(const StoryStagePassServerData& marks) { return {marks.Geted1, marks.Geted2}; }

}  // namespace

const AchievementData* PlayerMissions::GetAchievementData(int32_t achievement) {
    return Service<AchievementTable>().Find(achievement);
}

uint32_t PlayerMissions::GetAchievementCurrentValue(int32_t achievement) const {
    const AchievementData* row = GetAchievementData(achievement);
    return row ? GetAchievementCurrentValue(*row) : 0;
}

// What TypeValue means depends on the mission: a hero's group, a stage, a weapon, a date or a
// level to reach. Cases that ask a question compare with it themselves and return only 0 or 1,
// while the others return an amount to be set against GoalValue.
uint32_t PlayerMissions::GetAchievementCurrentValue(const AchievementData& row) const {
    using enum eAchievementMissionType;
    const int32_t value = row.TypeValue, value2 = row.TypeValue2;
    // Looked up only when a case calls it, since for other missions the value is no hero's group.
    // A hero that isn't owned gives null, and the cases below then answer as for a new one.
    const auto hero = [&] { return _player.Heroes->GetCharacterInfoByGroup(value); };
    const auto isLevel = [&](const auto& gear) { return gear.Level >= value; };
    switch (row.MissionType) {
    case CharacterAllLevel: return 0;  // only the week of missions counts it, in its own way
    case CharacterLevel: return hero() ? uint32_t(hero()->GetLevel()) : 1;
    case CharacterEnchant: return hero() ? uint32_t(hero()->Data->Level) : 1;
    case CharacterBattleCount: return hero() ? hero()->BattleCount : 0;
    // The 9 for a missing hero must match the start value in SkillLevelsOf(), or the count would
    // jump when the hero is gained.
    case CharacterSkillLevelUp: return hero() ? SkillLevelsOf(*hero()) : 9;
    case IsCheckCharacterStoryNode: return hero() && hero()->Story >= value2;
    case IsCheckAnyCharacterLevel:
        return AnyOf(_data.CharacterInfos, [&](const CharacterInfo& it) { return it.GetLevel() >= value; });
    // Each hero asked makes GetCharacterPassExp() go through the whole achievement table, so this
    // is among the costlier cases.
    case IsCheckAnyCharacterPassLevel:
        return AnyOf(_data.CharacterInfos,
                     [&](const CharacterInfo& it) { return GetCharacterPassLevel(it) >= value; });

    case CharacterSpecialWeaponLv: {
        // Of several pieces made for this hero the highest level counts, not the sum: levels 3 and
        // 7 give 7. Without any it stays 0, unlike the missing hero's level, which is 1.
        int32_t level = 0;
        for (const auto& [index, equip] : _data.EquipInfos)
            if (equip->Data->SpecialActorGroup == value) level = std::max(level, equip->Level);
        return uint32_t(level);
    }
    case IsCheckAnyWeaponLevel: return AnyOf(_data.EquipInfos, isLevel);
    case IsCheckAnyCardLevel: return AnyOf(_data.CardInfos, isLevel);

    case AchievementDailyPoint:
        return uint32_t(_player.Items->GetItemCount(ItemTable::ACHIEVEMENT_DAILYPOINT_INDEX));
    case AchievementWeeklyPoint:
        return uint32_t(_player.Items->GetItemCount(ItemTable::ACHIEVEMENT_WEEKLYPOINT_INDEX));
    case AcademyLevel: return uint32_t(_player.Progress->GetAcademyRank());
    case ClassLevel:
        return _player.Progress->GetClassInfo(value) ? uint32_t(_player.Progress->GetClassInfo(value)->Level) : 1;

    case IntensiveMajorLevel: return uint32_t(_data.IntensiveMajor.GetLevel(eWeaponType(value)));
    case IsCheckAnyIntensiveMajorLevel:
        return std::ranges::any_of(IntensiveMajorInfo::Weapons, [&](eWeaponType weapon) {
            return _data.IntensiveMajor.GetLevel(weapon) >= value;
        });

    // Counts whole levels, the first included, unlike Raised(): courses at levels 3 and 1 give 4
    // here and would give 2 there.
    case CurriculumLevelUpCount: {
        int32_t levels = 0;
        for (const auto& [index, curriculum] : _data.CurriculumDataInfos) levels += curriculum->Level;
        return uint32_t(levels);
    }
    case IsCheckCurriculumBattleLevelUpCount: return Raised(_player.Progress->GetBattleCurriculumInfos()) >= value;
    case IsCheckCurriculumSupportLevelUpCount:
        return Raised(_player.Progress->GetSupportCurriculumInfos()) >= value;
    case IsCheckCurriculumBattleOpenCount:
        return int32_t(_player.Progress->GetBattleCurriculumInfos().size()) >= value;
    case IsCheckCurriculumSupportOpenCount:
        return int32_t(_player.Progress->GetSupportCurriculumInfos().size()) >= value;

    case IsClearSpecificStoryStage: return _player.Progress->IsClearStage(value);
    // A stage without a record gives 0, even when the score asked for is 0.
    case IsCheckStoryStageBestScore: {
        const auto stage = _player.Progress->GetStageInfo(value);
        return stage && int64_t(stage->BestScore) >= value2;
    }
    case IsCheckStoryStagePassGeted:
        // The row has to exist, because a value2 of 0 is met even by a pass from which nothing was
        // taken.
        return Service<StoryStagePassTable>().ContainsKey(value) &&
               GetStoryStagePassInfo(value).Taken1() >= value2;
    case IsCheckGradeAbilityTest: return int32_t(_data.AbilityTestInfo.CurrentGrade) >= value;
    case IsCheckBuyShopItemCount: return _player.Shop->GetIAPShopPurchaseCount(value) > 0;
    case eAchievementMissionType::IsClearTutorial:
        // The second tutorial is optional: a value2 below 1 asks for the first alone.
        return _player.Progress->IsClearTutorial(eTutorialType(value)) &&
               (value2 < 1 || _player.Progress->IsClearTutorial(eTutorialType(value2)));
    case IsCheckNickName: return !_data.NickName.empty();

    case Client_OnTimeOpenNoticeView: return IsMarkedSince(eLocalSettingType::Client_OnTimeOpenNoticeView, value);
    case Client_OnTimeClearOlympiadPhase: {
        const auto first = int32_t(eLocalSettingType::Client_OnTimeClearOlympiadPhase1);
        // Any phase from value2 on will do, as a later one counts for an earlier. With 3 the marks
        // of phases 3 and 4 are looked at, with 0 all four. The four settings must therefore
        // follow one another in their enum.
        for (int32_t phase = std::max(value2, 1); phase <= 4; phase++)
            if (IsMarkedSince(eLocalSettingType(first + phase - 1), value)) return 1;
        return 0;
    }
    case Client_OnTimeOpenStageRankingView:
    case Client_OnTimeClearAllAbilityTest:
    case Client_OnTimeChangeDeckInfo:
    case Client_OnTimeChangeProfile:
    case Client_OnTimeAnyEquip:
    case Client_OnTimeChangeLobbyCharacter:
    case Client_OnTimeClearLastAchievementDaily: {
        // The setting is found by its distance from the first one. A mission added in between
        // needs its setting at the same place in the other enum. The static_assert above compares
        // only the distance between the two ends, so a different order inside would pass it and
        // read another mission's date.
        const auto first = int32_t(eLocalSettingType::Client_OnTimeOpenStageRankingView);
        const int32_t place = int32_t(row.MissionType) - int32_t(Client_OnTimeOpenStageRankingView);
        return IsMarkedSince(eLocalSettingType(first + place), value);
    }
    // Kinds without a case of their own live on the counters. Where HasEnded() is true the counter
    // is left aside for MoreThanAnyGoal, so that a goal which can't be worked towards any more
    // doesn't stay open.
    default: return HasEnded(_player, row.MissionType) ? MoreThanAnyGoal : _data.Achievement.GetCounter(row);
    }
}

// 1 for each of the hero's nine skills, and each level beyond it.
uint32_t PlayerMissions::SkillLevelsOf(const CharacterInfo& hero) const {
    int32_t levels = 9;
    // With skills at levels 3 and 2 and the rest at 1 this gives 9 + 2 + 1 = 12.
    for (const int32_t skill : PlayerHeroes::GetSkillGroups(*hero.Data))
        levels += _player.Heroes->GetSkillLevel(skill) - 1;
    return uint32_t(levels);
}

AchievementProgress PlayerMissions::GetAchievementProgress(const AchievementData& row) const {
    if (!ShowsProgress(row.MissionType)) return {};
    // A negative goal is raised to 0 before the cast, as -1 would otherwise become 4294967295 and
    // be out of reach.
    return {GetAchievementCurrentValue(row), uint32_t(std::max(row.GoalValue, 0))};
}
AchievementProgress PlayerMissions::GetAchievementProgress(int32_t group) const {
    // The first row speaks for its whole group, whichever of its steps the player has come to. An
    // unknown group gives an empty progress.
    const AchievementData* row = Service<AchievementTable>().FirstOfGroup(group);
    return row ? GetAchievementProgress(*row) : AchievementProgress();
}
bool PlayerMissions::IsCompleteAchievement(const AchievementData& row) const {
    return _data.Achievement.IsCompleted(row);
}
bool PlayerMissions::IsGetableAchievement(const AchievementData& row) const {
    return !IsCompleteAchievement(row) && GetAchievementProgress(row).IsReached();
}

void PlayerMissions::SetClientAchievementTime(eLocalSettingType key) {
    // Saves the day by the server's Korean time, not the device's. The format is the one that
    // IsMarkedSince() parses, so both have to change together. A later mark replaces the earlier
    // one.
    _player.Settings.Save(key, _player.GetCurrentServerKrTime().Text("yyyyMMdd"));
    _player.Changed();
}
bool PlayerMissions::IsMarkedSince(eLocalSettingType key, int32_t date) const {
    const std::string marked = _player.Settings.GetValue(key, std::string());
    // The day itself counts too. Both sides go through the same parser, so they are compared as
    // dates and not as text.
    return GetDateFromyyyyMMdd(marked) >= GetDateFromyyyyMMdd(std::to_string(date));
}

// --- A hero's pass ---

int32_t PlayerMissions::GetCharacterPassExp(const CharacterInfo& hero) const {
    // Added up anew on each call and stored nowhere, so a completed achievement raises the pass
    // without any further step.
    int32_t exp = 0;
    for (const AchievementData& row : Service<AchievementTable>())
        if (RaisesCharacterPass(row, hero) && IsCompleteAchievement(row)) exp += row.Score;
    return exp;
}
int32_t PlayerMissions::GetCharacterPassMaxLevel() { return ActorPassData::MAX_LEVEL; }
int32_t PlayerMissions::GetCharacterPassLevel(const CharacterInfo& hero) const {
    return ActorPassTable::GetLevel(GetCharacterPassExp(hero));
}
int32_t PlayerMissions::GetCharacterTotalTestGrade(const CharacterInfo& hero) const {
    // Five pass levels make one grade, with the remainder dropped, and 6 is the highest: level 4
    // gives 0, level 14 gives 2, and level 35 gives 6 instead of 7.
    return std::min(GetCharacterPassLevel(hero) / 5, 6);
}
bool PlayerMissions::IsCharacterTotalTestGetable(const CharacterInfo& hero) const {
    if (!hero.Data) return false;
    if (const ActorPassData* pass = Service<ActorPassTable>().Find(hero.Data->Group)) {
        // A level may lie beyond the list of rewards, so the shorter of the two counts. IsLeft()
        // takes an index from 0: at level 3 it is asked with 2, and at level 0 it isn't asked at
        // all.
        const int32_t rewards = std::min(GetCharacterPassLevel(hero), int32_t(pass->Reward1Infos.size()));
        if (rewards > 0 && PassClaims{hero.Pass1Geted, hero.Pass2Geted}.IsLeft(rewards - 1)) return true;
    }
    // Reached when no pass reward is left or the hero has no pass row. An achievement that would
    // raise the pass is then enough to answer true.
    return std::ranges::any_of(Service<AchievementTable>(), [&](const AchievementData& row) {
        return RaisesCharacterPass(row, hero) && IsGetableAchievement(row);
    });
}

PassClaims PlayerMissions::GetStoryStagePassInfo(int32_t pass) const {
    return ToClaims(ValueOf(_data.StoryStagePassInfos, pass));
}
PassClaims PlayerMissions::GetAcademyPassInfo(int32_t pass) const {
    return ToClaims(ValueOf(_data.AcademyPasInfos, pass));
}

// --- From replies ---

bool PlayerMissions::SetupCompleteAchievement(const AchievementData& row) {
    // The mark is set before Changed(), so whoever reacts to the change already sees the
    // achievement as completed.
    const bool isLast = _data.Achievement.SetCompleted(row);
    _player.Changed();
    return isLast;
}
void PlayerMissions::SetupAchievementComplete(const std::map<int32_t, int32_t>& infos) {
    // The reply names a row by its GroupIndex within the group, which is neither its place in the
    // list nor its own index. A number that no row has is skipped, and the other groups are still
    // handled.
    for (const auto& [group, last] : infos) {
        const auto rows = Service<AchievementTable>().OfGroup(group);
        const auto row = std::ranges::find(rows, last, &AchievementData::GroupIndex);
        if (row != rows.end()) SetupCompleteAchievement(**row);
    }
}
// Raises the local counter without waiting for a reply. It shows only in missions that reach the
// default case of GetAchievementCurrentValue(), as the others never read the counters.
void PlayerMissions::AddAchievementValueByClientSide(eAchievementMissionType mission, uint32_t amount) {
    _data.Achievement.Add(mission, amount);
    _player.Changed();
}

// Row 0 is no board, except for the five days, whose board is then still to be chosen.
void PlayerMissions::SetupAttendance28(const Attendance28ServerInfo& info) {
    if (info.DataIndex != 0) _data.Attendance28 = ToAttendanceInfo<Attendance28Info>(info);
    _player.Changed();
}
void PlayerMissions::SetupAttendance7(const Attendance7ServerInfo& info) {
    if (info.DataIndex != 0) _data.Attendance7 = ToAttendanceInfo<Attendance7Info>(info);
    _player.Changed();
}
void PlayerMissions::SetupAttendance5(const Attendance5ServerInfo& info) {
    _data.Attendance5 = ToAttendanceInfo<Attendance5Info>(info);
    // Only this board has a second mark, so the shared helper leaves it out. It has to be set
    // before Changed() tells of the new record.
    _data.Attendance5->Geted2 = info.Geted2;
    _player.Changed();
}

bool PlayerMissions::IsBattlePassRunning(const BattlePassInfo& pass) const {
    const auto& present = _data.BattlePass;
    // The conditions stand in this order because each guards the next: there must be a present
    // pass before its season is compared, and a row before its times are read. A record kept from
    // an earlier season is therefore not running.
    return present && present->Season == pass.Season && pass.Data &&
           DateWindow{pass.Data->StartTime, pass.Data->EndTime}.Contains(_player.GetCurrentServerKrTime());
}
void PlayerMissions::SetupBattlePass(const BattlePassServerInfo& info) {
    // Has to stay a reference: the new record keeps a pointer to the row found here, which would
    // dangle if the table were copied.
    const auto& seasons = Service<BattlePassTable>();
    const auto row = std::ranges::find(seasons, info.Season, &BattlePassData::Season);
    // A season without a row leaves the present battle pass as it was.
    if (row == seasons.end()) return;
    // The server counts the bought tracks from 1, here they are the second and the third.
    _data.BattlePass = std::make_shared<BattlePassInfo>(BattlePassInfo{
        info.Season, info.Exp, info.IsOpen1, info.IsOpen2, info.Getd1, info.Getd2, info.Getd3, &*row});
}
