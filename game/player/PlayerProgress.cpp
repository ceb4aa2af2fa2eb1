/*
 * Answers questions about the account's progress, from profile and stages to rankings and
 * intensive majors, and writes server replies into the same PlayerData. Replies enter through the
 * Setup methods, several of which look up the table row first and skip entries without one, so
 * that the records they make carry a usable Data pointer. The getters work their answers out from
 * those records and the tables at each call, and mostly turn a missing record into false, 0 or
 * null. ResetClassInfos has to run before class levels arrive, because SetupClassInfo fills
 * existing records only.
 */
#include "game/player/PlayerProgress.h"

#include <ranges>

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/AcademyExpTable.h"
#include "game/data/AcademyTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/base/DateWindow.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/ProgressRecords.h"
#include "game/services/AuthService.h"

namespace {

// Compared with differences between millisecond clock readings, so it has to be in milliseconds. A
// board that is exactly this old already counts as stale.
constexpr int64_t LeaderboardLifeTime = OneHour;

// Serves both kinds of ranking. The deck is copied only when the target type has a field for it,
// so a server type without a deck still compiles with a target that has none.
template <class Info, class ServerInfo>
Info ToLeaderboardInfo(const ServerInfo& info) {
    Info row;
    row.UserId = info.UserId;
    row.NickName = info.NickName;
    row.Score = info.Score;
    row.Portrait = info.Portrait;
    if constexpr (requires { row.DeckCharacterInfos; })
        for (const auto& [slot, hero] : info.DeckCharacterInfos)
            row.DeckCharacterInfos[slot] = {hero.DataIndex, hero.Skin};
    return row;
}

}  // namespace

std::string PlayerProgress::GetNickName() const { return _data.NickName; }

// The player's own name wins. Until there is one, the overload that takes a user id supplies a
// name, which is returned but not stored.
std::string PlayerProgress::GetNickName(const AuthService& auth) const {
    if (!_data.NickName.empty()) return _data.NickName;
    const AuthUser* user = auth.GetUserInfo();
    return GetNickName(user ? user->Id : "");
}
std::pair<int32_t, int32_t> PlayerProgress::GetPortrait() const { return GetPortrait(_data.Portrait); }

// A portrait is an item whose two values form the pair. An unknown item falls back to the first
// teacher with 0 as the second value, and an empty teacher table gives 0 and 0.
std::pair<int32_t, int32_t> PlayerProgress::GetPortrait(int32_t portrait) {
    if (const ItemData* item = Service<ItemTable>().Find(portrait))
        return {ToWhole(item->Value1), ToWhole(item->Value2)};
    const auto teachers = Service<TeacherTable>().Values();
    return {teachers.empty() ? 0 : teachers.front().Index, 0};
}

// Academy points are held as an item, so the rank follows from its count and is not stored here.
// The result can be null, which the callers below turn into 0 or "F".
const AcademyExpData* PlayerProgress::GetCurrentAcadamyRankData() const {
    return Service<AcademyExpTable>().GetData(_player.Items->GetItemCount(ItemTable::ACADEMYPOINT_INDEX));
}
int32_t PlayerProgress::GetAcademyRank() const {
    const auto* rank = GetCurrentAcadamyRankData();
    return rank ? rank->Index : 0;
}
std::string PlayerProgress::GetAcademyRankText() const {
    const auto* rank = GetCurrentAcadamyRankData();
    return rank ? rank->GradeText : "F";
}
float PlayerProgress::GetCurrentAcadamyRankRate() const {
    return Service<AcademyExpTable>().GetExpRate(_player.Items->GetItemCount(ItemTable::ACADEMYPOINT_INDEX));
}

// A tutorial's state lives in one of three places, chosen by its row: a setting on the device, the
// running number, or a bit in Tutorial2. A tutorial without a row is not cleared.
bool PlayerProgress::IsClearTutorial(eTutorialType tutorial) const {
    const TutorialData* row = Service<TutorialTable>().Find(int32_t(tutorial));
    if (!row) return false;
    if (row->IsKeptOnDevice())
        return _player.Settings.GetValue({eLocalSettingType::ClientTutorial, int32_t(tutorial)}, false);
    // The running number clears everything up to itself: a saved 2 clears rows 2 and below, but
    // not 3.
    if (row->SaveSlot == TutorialData::SlotProgress) return _data.Tutorial >= row->Index;
    // Slots count from 1, so slot 2 reads Tutorial2[1]. A slot of 0 or less wraps to a huge
    // unsigned number and fails the size check below, as does a slot the server has not sent.
    const auto slot = size_t(row->SaveSlot) - 1;
    return slot < _data.Tutorial2.size() && CheckBit(_data.Tutorial2[slot], row->SaveIndex);
}

// --- Stages ---

std::shared_ptr<StageInfo> PlayerProgress::GetStageInfo(int32_t stage) const {
    return ValueOf(_data.StageInfos, stage);
}
// A record alone is not enough, since NeedStageInfo also makes one when just a reward mark
// arrives.
bool PlayerProgress::IsClearStage(int32_t stage) const {
    const auto info = GetStageInfo(stage);
    return info && info->IsClear();
}
bool PlayerProgress::IsClearStageMission(int32_t stage, int32_t mission) const {
    const auto info = GetStageInfo(stage);
    return info && info->IsClearMission(mission);
}
// The battles of heroes' stories have records, too, with higher numbers than any lesson.
std::shared_ptr<StageInfo> PlayerProgress::GetLastClearStageInfo() const {
    // Walks from the highest stage number down, so "last" is the highest cleared lesson and not
    // the most recent one. Data is read without a check because NeedStageInfo sets it on the
    // records it makes.
    for (const auto& [stage, info] : _data.StageInfos | std::views::reverse)
        if (info->IsClear() && !info->Data->IsCharacterStory) return info;
    return nullptr;
}
// The level changes at stages 11 and 21: a last clear of 10 gives 1, 11 to 20 give 2, and 21 or
// more gives 3. With nothing cleared it is 1.
int32_t PlayerProgress::GetFarmingStageMaxLevel() const {
    const auto last = GetLastClearStageInfo();
    if (!last || last->Index < 11) return 1;
    return last->Index < 21 ? 2 : 3;
}

// Finds the record or makes an empty one. The table is asked before the map is touched, because
// operator[] would otherwise leave a null entry for an unknown stage, and loops over the records
// would dereference it. The map keeps ownership of what is returned.
StageInfo* PlayerProgress::NeedStageInfo(int32_t stage) {
    const StageData* row = Service<StageTable>().Find(stage);
    if (!row) return nullptr;
    auto& info = _data.StageInfos[stage];
    if (!info) info = std::make_shared<StageInfo>(StageInfo{.Index = stage, .Data = row});
    return info.get();
}

// Merges the reply: stages it does not name keep their records. Values are replaced and not added,
// so the counts must be totals.
void PlayerProgress::SetupStageInfo(const std::map<int32_t, StageServerInfo>& infos) {
    for (const auto& [stage, info] : infos) {
        StageInfo* played = NeedStageInfo(stage);
        if (!played) continue;
        played->ClearCount = info.ClearCount;
        played->BestScore = info.BestScore;
        played->Fixed = info.Fixed;
        played->Mission = info.Mission;
    }
}
// Updates the score and the clear count and leaves the reward mark and missions alone. Mind the
// order of the two numbers, as both have the same type.
void PlayerProgress::SetupStageInfo(int32_t stage, uint32_t bestScore, uint32_t clearCount) {
    if (StageInfo* played = NeedStageInfo(stage)) {
        played->BestScore = bestScore;
        played->ClearCount = clearCount;
    }
}
void PlayerProgress::SetupStageInfo(int32_t stage, uint8_t fixReward) {
    if (StageInfo* played = NeedStageInfo(stage)) played->Fixed = fixReward;
}
// Unlike the methods above, this makes no record: a stage without one is ignored. The mission
// value replaces the old one as a whole, so it must include what was done before.
void PlayerProgress::SetupStageMissionInfo(int32_t stage, int32_t mission) {
    if (const auto played = GetStageInfo(stage)) played->Mission = mission;
}

// --- Classes and curriculum ---

std::shared_ptr<ClassInfo> PlayerProgress::GetClassInfo(int32_t index) const {
    return ValueOf(_data.ClassInfos, index);
}
std::shared_ptr<CurriculumInfo> PlayerProgress::GetCurriculumInfo(int32_t curriculum) const {
    return ValueOf(_data.CurriculumDataInfos, curriculum);
}

// Gives each class of the table a record with the default level. Existing objects are overwritten
// in place, so whoever holds a shared pointer to one sees the reset, too.
void PlayerProgress::ResetClassInfos() {
    for (const ClassData& row : Service<ClassTable>()) {
        auto& attended = _data.ClassInfos[row.Index];
        if (!attended) attended = std::make_shared<ClassInfo>();
        *attended = {.Index = row.Index, .Data = &row};
    }
}

void PlayerProgress::SetupClassInfo(const std::map<int32_t, ClassServerInfo>& infos) {
    for (const auto& [index, info] : infos)
        if (const auto attended = GetClassInfo(index)) attended->Level = info.Level;
    // Announced once after the loop, so that listeners do not see half of the levels changed.
    _player.Changed(_player.WhenChangeSkillInfo);
}

// A record with level 0 is known but not open, so it is left out.
std::vector<std::shared_ptr<CurriculumInfo>> PlayerProgress::OpenCurriculums(eCurriculumType type) const {
    std::vector<std::shared_ptr<CurriculumInfo>> open;
    for (const auto& [index, info] : _data.CurriculumDataInfos)
        if (info->Level > 0 && info->Data->CurriculumType == type) open.push_back(info);
    return open;
}
std::vector<std::shared_ptr<CurriculumInfo>> PlayerProgress::GetBattleCurriculumInfos() const {
    return OpenCurriculums(eCurriculumType::Battle);
}
std::vector<std::shared_ptr<CurriculumInfo>> PlayerProgress::GetSupportCurriculumInfos() const {
    return OpenCurriculums(eCurriculumType::Support);
}
int32_t PlayerProgress::GetCurriculumLevel(int32_t curriculum) const {
    const auto info = GetCurriculumInfo(curriculum);
    return info ? info->Level : 0;
}
// Index 0 counts as open without a record; other curriculums need at least level 1.
bool PlayerProgress::IsOpenCurriculum(int32_t curriculum) const {
    return curriculum == 0 || GetCurriculumLevel(curriculum) > 0;
}
bool PlayerProgress::IsCurriculumMaxLevel(const CurriculumData& row) const {
    const auto info = GetCurriculumInfo(row.Index);
    return info && info->Level == row.MaxLevel;
}

// Makes missing records itself, unlike the class setup. Entries without a row are dropped, because
// OpenCurriculums reads Data without checking it.
void PlayerProgress::SetupCurriculumInfos(const std::map<int32_t, CurriculumServerInfo>& infos) {
    for (const auto& [index, info] : infos) {
        const CurriculumData* row = Service<CurriculumTable>().Find(index);
        if (!row) continue;
        auto& curriculum = _data.CurriculumDataInfos[index];
        if (!curriculum) curriculum = std::make_shared<CurriculumInfo>(index, 0, row);
        curriculum->Level = info.Level;
    }
    _player.Changed(_player.WhenChangeSkillInfo);
}

// --- Ability test, olympiad, rankings ---

std::shared_ptr<AbilityTestStageInfo> PlayerProgress::GetStageAbilityTestInfo(int32_t stage) const {
    return ValueOf(_data.AbilityTestInfo.StageInfos, stage);
}
// Here the record itself means cleared, unlike a lesson's, which also has to pass IsClear.
bool PlayerProgress::IsClearStageAbilityTest(int32_t stage) const {
    return GetStageAbilityTestInfo(stage) != nullptr;
}
// True when each stage on the season's list has a record, which includes an empty list. Before a
// season is set it is false.
bool PlayerProgress::IsClearAbilityTest() const {
    const AbilityTestData* season = _data.AbilityTestInfo.Data;
    const auto isCleared = [this](int32_t stage) { return IsClearStageAbilityTest(stage); };
    return season && std::ranges::all_of(season->StageIndexList, isCleared);
}
bool PlayerProgress::IsGetedStageAbilityTestReward(int32_t stage) const {
    const auto info = GetStageAbilityTestInfo(stage);
    return info && info->Geted;
}
uint32_t PlayerProgress::GetStageAbilityTestBestScore(int32_t stage) const {
    const auto info = GetStageAbilityTestInfo(stage);
    return info ? info->BestScore : 0;
}
void PlayerProgress::SetupAbilityTestInfo(const AbilityTestServerInfo& info) {
    const AbilityTestData* row = Service<AbilityTestTable>().Find(info.Season);
    if (!row) return;
    // StageInfos is not named here, so it becomes empty and the stages of the previous season do
    // not count for this one. The stages of the reply must therefore be set afterwards. For an
    // unknown season the return above keeps the old state untouched.
    _data.AbilityTestInfo = {
        .Season = info.Season,
        .CurrentGrade = eAbilityTestGrade(info.CurrentGrade),
        .LastSeasonGrade = eAbilityTestGrade(info.LastSeasonGrade),
        .IsLastSeasonGeted = info.IsLastSeasonGeted,
        .Data = row,
    };
    SetupAbilityTestStageInfos(info.StageInfos);
}
// Adds and updates but removes nothing, so it can also take a reply that names just some of the
// stages.
void PlayerProgress::SetupAbilityTestStageInfos(const std::map<int32_t, AbilityTestStageServerInfo>& infos) {
    for (const auto& [index, info] : infos) {
        const AbilityTestStageData* row = Service<AbilityTestStageTable>().Find(index);
        if (!row) continue;
        auto& stage = _data.AbilityTestInfo.StageInfos[index];
        if (!stage)
            stage = std::make_shared<AbilityTestStageInfo>(AbilityTestStageInfo{.Index = index, .Data = row});
        stage->BestScore = info.BestScore;
        stage->Geted = info.Geted;
    }
}

// Seasons are compared in Korean server time, and the last moment of a season still belongs to it.
// If two overlap, the earlier row wins; between seasons the result is null.
const OlympiadData* PlayerProgress::GetActiveOlympiadData() const {
    const DateTime now = _player.GetCurrentServerKrTime();
    for (const OlympiadData& season : Service<OlympiadTable>())
        if (DateWindow{season.StartTime, season.EndTime, DateWindow::LastMoment::Included}.Contains(now))
            return &season;
    return nullptr;
}

// Null means that the board was not fetched or is an hour old, so it has to be asked for again. An
// empty list is a different answer: it was fetched and has no rows.
const std::vector<LeaderboardInfo>* PlayerProgress::GetLeaderboardInfo(int32_t stage) const {
    const int64_t* fetched = FindIn(_data.LeaderboardRecTimes, stage);
    if (!fetched || _player.GetCurrentServerUTCTimeMilliseconds() - *fetched >= LeaderboardLifeTime)
        return nullptr;
    return FindIn(_data.LeaderboardInfos, stage);
}
const OlympiadLeaderboardWrapInfo* PlayerProgress::GetLeaderboardOlympiadInfo(int32_t stage) const {
    const auto* board = FindIn(_data.LeaderboardOlympiadInfos, stage);
    return board && _player.GetCurrentServerUTCTimeMilliseconds() - board->RecTime < LeaderboardLifeTime ? board
                                                                                                         : nullptr;
}
void PlayerProgress::SetupLeaderboard(int32_t stage,
                                      const std::optional<std::vector<LeaderboardServerInfo>>& infos) {
    // The time is stamped even when the reply has no list. The old rows then stay and count as
    // fresh for another hour, while a list that is present but empty clears them.
    _data.LeaderboardRecTimes[stage] = _player.GetCurrentServerUTCTimeMilliseconds();
    auto& rows = _data.LeaderboardInfos[stage];
    if (!infos) return;
    rows.clear();
    for (const auto& info : *infos) rows.push_back(ToLeaderboardInfo<LeaderboardInfo>(info));
}
void PlayerProgress::SetupLeaderboardOlympiad(
    int32_t stage, const std::optional<std::vector<LeaderboardOlympiadServerInfo>>& infos,
    const LeaderboardOlympiadServerInfo& owner) {
    auto& board = _data.LeaderboardOlympiadInfos[stage];
    board.RecTime = _player.GetCurrentServerUTCTimeMilliseconds();
    if (!infos) return;
    board.Infos.clear();
    for (const auto& info : *infos) board.Infos.push_back(ToLeaderboardInfo<OlympiadLeaderboardInfo>(info));
    // The player's own row changes together with the list, so a reply without a list keeps both. A
    // new object is made, and holders of the earlier one keep the old values.
    board.OwnerInfo = std::make_shared<OlympiadLeaderboardInfo>(ToLeaderboardInfo<OlympiadLeaderboardInfo>(owner));
}

// --- Intensive majors ---

std::vector<const IntensiveMajorData*> PlayerProgress::GetIntensiveMajorDatas(eWeaponType weapon) {
    std::vector<const IntensiveMajorData*> rows;
    for (const IntensiveMajorData& row : Service<IntensiveMajorTable>())
        if (row.WeaponType == weapon) rows.push_back(&row);
    return rows;
}
// The weapon types are listed without a default, so that a compiler can warn when a new one is
// missing. None, or a number outside the enum, gives 0.
int32_t PlayerProgress::GetIntensiveMajorEnchantMaterialItemIndex(eWeaponType weapon) {
    switch (weapon) {
    case eWeaponType::Sword: return ItemTable::SWORDMASTERYMATERIAL_INDEX;
    case eWeaponType::Spear: return ItemTable::SPEARMASTERYMATERIAL_INDEX;
    case eWeaponType::Bow: return ItemTable::BOWMASTERYMATERIAL_INDEX;
    case eWeaponType::Gun: return ItemTable::GUNMASTERYMATERIAL_INDEX;
    case eWeaponType::Staff: return ItemTable::STAFFMASTERYMATERIAL_INDEX;
    case eWeaponType::None: break;
    }
    return 0;
}

// Every slot of the weapon has to reach its own MaxLevel. A weapon without slots in the table
// counts as complete, since there is nothing left to raise.
bool PlayerProgress::IsIntensiveMajorMaxLevel(eWeaponType weapon) const {
    return std::ranges::all_of(GetIntensiveMajorDatas(weapon), [&](const IntensiveMajorData* slot) {
        return _data.IntensiveMajor.GetLevel(weapon, slot->SaveIndex) >= slot->MaxLevel;
    });
}

// Empty when no start time is set or the teacher is unknown. Otherwise the teacher's limit is
// counted in hours: with a limit of 8, the end is eight hours after the start.
std::optional<DateTime> PlayerProgress::IntensiveMajorEnd() const {
    const IntensiveMajorInfo& major = _data.IntensiveMajor;
    const TeacherData* teacher = Service<TeacherTable>().Find(major.Teacher);
    if (major.StartTime == 0 || !teacher) return {};
    return DateTime{int64_t(major.StartTime)} + teacher->MaxIntensiveMajorTime * OneHour;
}

// Picks the teacher with the highest requirement that the total level meets. With requirements of
// 0, 5 and 10 and a total of 6, it is the one with 5. On a tie the later row wins, and 0 means
// that none is open.
int32_t PlayerProgress::LastOpenTeacher() const {
    const int32_t level = _data.IntensiveMajor.GetTotalLevel();
    const TeacherData* last = nullptr;
    for (const TeacherData& teacher : Service<TeacherTable>()) {
        if (!teacher.IsIntensiveMajorTeacher || teacher.RequiredIntensiveMajorLevel > level) continue;
        if (!last || teacher.RequiredIntensiveMajorLevel >= last->RequiredIntensiveMajorLevel) last = &teacher;
    }
    return last ? last->Index : 0;
}
// New means that the teacher differs from the one remembered below, so the mark stays until
// SetLastIntensiveMajorTeacherOpenLevel is called.
bool PlayerProgress::IsIntensiveMajorTeacherNew() const { return LastOpenTeacher() != _lastIntensiveMajorTeacher; }
void PlayerProgress::SetLastIntensiveMajorTeacherOpenLevel() {
    _lastIntensiveMajorTeacher = LastOpenTeacher();
    _player.Changed();
}

void PlayerProgress::SetupIntensiveMajorInfo(const IntensiveMajorServerInfo& info) {
    // Replaces the whole record, so levels of weapons that the reply does not name are gone
    // afterwards.
    _data.IntensiveMajor = {.StartTime = info.StartTime, .Teacher = info.Teacher};
    for (const auto& [weapon, levels] : info.Levels) _data.IntensiveMajor.Levels[eWeaponType(weapon)] = levels;
    _player.Changed(_player.WhenChangeSkillInfo);
}
void PlayerProgress::SetupIntensiveMajorEnchant(int32_t weapon, const std::vector<int32_t>& success) {
    _data.IntensiveMajor.SetEnchant(eWeaponType(weapon), success);
    _player.Changed(_player.WhenChangeSkillInfo);
}

// --- Comics, profile, tutorials ---

bool PlayerProgress::IsActiveComicsData(const ComicsData& comic) const {
    switch (comic.ComicsType) {
    case eComicsType::MainStory: return IsClearStage(comic.ComicsOpenValue);
    case eComicsType::ActorStory: {
        // The map holds the last opened comic for each ComicsTypeValue, and earlier ones count as
        // open with it: a stored 12 opens 11 and 12, but not 13. Without an entry none is open.
        const int32_t* last = FindIn(_data.ComicsInfos, comic.ComicsTypeValue);
        return last && *last >= comic.Index;
    }
    default: return false;
    }
}

void PlayerProgress::SetupNickName(const std::string& nickName) {
    _data.NickName = nickName;
    _player.Changed();
}
void PlayerProgress::SetupBirthDay(const std::string& day) { _data.BirthDay = day; }
void PlayerProgress::SetupPortrait(int32_t portrait) {
    _data.Portrait = portrait;
    _player.Changed();
}
// A negative number leaves the stored progress as it is, while 0 is a real value and is written. A
// lower number also replaces a higher one.
void PlayerProgress::SetupTutorial(int32_t tutorial) {
    if (tutorial < 0) return;
    _data.Tutorial = tutorial;
    _player.Changed();
}
// An empty list changes nothing. Any other list replaces all slots, so it has to be complete: a
// slot left off the end reads as not cleared in IsClearTutorial.
void PlayerProgress::SetupTutorial2(const std::vector<int32_t>& bits) {
    if (bits.empty()) return;
    _data.Tutorial2 = bits;
    _player.Changed();
}
