/*
 * Tracks a stage's side missions by reading counters and unit lists off the battle instead of
 * collecting events. SetMissionInfos builds the list once and asks for an update at the end of
 * each frame. UpdateMissionInfos then handles two groups: missions with a running count, and those
 * that only the end of the battle settles, which until then are just marked as missed or not.
 * WonBits and WonNames report whatever is getable when they are called.
 */
#include "game/battle/flow/growth/Missions.h"

#include "engine/base/Services.h"
#include "engine/base/math/Numbers.h"
#include "game/battle/flow/BattleController.h"
#include "game/data/AcademyTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"

namespace {

// The goal has to be in the unit that ProgressOf counts in. Yes-or-no missions have a goal of 1,
// because true is passed on as progress 1.
int32_t GoalOf(const StageMissionData& mission) {
    using enum eStageMissionType;
    switch (mission.MissionType) {
    case FillAllSkillSlot: return DeckInfo::MAX_ACTOR * 2 * Choices::MaxSkillsOfAKind;
    case NoDie:
    case BossKillTime:
    case JoinBattleHero:
    case SoloBattle:
    case DefenseBattleRemainHPRate: return 1;
    case JoinBattleHeroElementCount:
    case JoinBattleHeroWeaponTypeCount:
    // Here Value1 says what a hero must match, and Value2 how many such heroes are needed.
    case JoinBattleHeroClassCount: return mission.Value2;
    default: return mission.Value1;
    }
}

// A unit that is absent or disposed counts as 0 percent, and negative Hp is raised to 0 first.
int64_t PercentLeftOf(const BattleUnitInfo* unit) {
    return unit && !unit->IsDisposed() ? Percent(std::max<int64_t>(unit->Hp, 0), unit->MaxHp) : 0;
}

}  // namespace

std::string StageMissionInfo::GetName() const {
    return Data->GetName(Service<ActorTable>(), Service<ClassTable>());
}

// What goes beyond the goal is no news.
void StageMissionInfo::SetProgress(int32_t progress) {
    // With a goal of 5, going from 5 to 7 is still 5 and refreshes nothing. Falling back to 4
    // takes IsGetable away again.
    progress = std::min(progress, ProgressGoal);
    IsGetable = progress >= ProgressGoal;
    if (std::exchange(ProgressCurrent, progress) != progress) WhenRefresh.Execute();
}

void StageMissionInfo::SetMissed(bool isMissed) {
    if (std::exchange(IsMissed, isMissed) != isMissed) WhenRefresh.Execute();
}

void Missions::SetMissionInfos() {
    const StageData* stage = _battle.GetStageData();
    if (!stage) return;
    for (const StageMissionData& row : stage->MissionDatas) {
        // Empty rows take no slot: a mission, an empty row and a mission get slots 0 and 1. Saved
        // results are looked up by these numbers, so skipping other rows would shift them.
        if (row.MissionType == eStageMissionType::None) continue;
        const auto slot = int32_t(StageMissionInfos.size());
        StageMissionInfo& mission = StageMissionInfos.emplace_back();
        mission.Data = &row;
        mission.DataSlotIndex = slot;
        mission.IsGeted = _battle.Game.Player.Progress->IsClearStageMission(stage->Index, slot);
        mission.ProgressGoal = GoalOf(row);
    }
    EachFrame(Phase::End, [this] { _battle.UpdateMissionInfos(false); }, _battle.Fight);
}

void Missions::UpdateMissionInfos(bool isBattleClearUpdate) {
    for (StageMissionInfo& mission : StageMissionInfos) {
        // A mission won earlier is left untouched, so IsGetable stays false and WonBits leaves it
        // out.
        if (mission.IsGeted) continue;
        if (const auto progress = ProgressOf(*mission.Data)) mission.SetProgress(*progress);
        const auto isMet = IsMetAtTheEnd(*mission.Data);
        if (!isMet) continue;
        mission.SetMissed(!*isMet);
        // Before the battle is cleared only the missed mark moves. Otherwise a mission such as
        // NoDie would be getable from the first frame.
        if (isBattleClearUpdate) mission.SetProgress(*isMet);
    }
}

int32_t Missions::WonBits() const {
    int32_t bits = 0;
    for (const StageMissionInfo& mission : StageMissionInfos)
        if (mission.IsGetable) bits |= 1 << mission.DataSlotIndex;
    return bits;
}

std::vector<std::string> Missions::WonNames() const {
    std::vector<std::string> names;
    for (const StageMissionInfo& mission : StageMissionInfos)
        if (mission.IsGetable) names.push_back(mission.GetName());
    return names;
}

std::optional<int32_t> Missions::ProgressOf(const StageMissionData& mission) const {
    const auto heroesWith = [&](auto field) {
        const auto has = [&](const BattleUnitInfo* hero) { return int32_t(hero->Data->*field) == mission.Value1; };
        return int32_t(std::ranges::count_if(_battle.HeroInfos, has));
    };
    const HeroControl& control = _battle.Control;
    using enum eStageMissionType;
    switch (mission.MissionType) {
    case UseSpecialSkillCount: return control.UseSpecialSkillCount;
    case CombineTeacherCount: return int32_t(_battle.TeacherInfos.size());
    case FillAllSkillSlot: return CountSkills(1);
    // ExpCurrentLevel counts from 0, while the goal counts from 1.
    case SquadLevel: return _battle.LevelUps.ExpCurrentLevel + 1;
    // ChangeMainHero raises just one of the two counters per change, so the sum counts no change
    // twice.
    case ChangeMainHeroCount: return control.ChangeMainHeroCount + control.ChangeMainHeroQTECount;
    case ChangeMainHeroQTECount: return control.ChangeMainHeroQTECount;
    case MaxLvSkillSlotCount: return CountSkills(BattleController::MaxBattleSkillLevel);
    case JoinBattleHero: return heroesWith(&ActorData::Group) > 0;
    case JoinBattleHeroElementCount: return heroesWith(&ActorData::Element);
    case JoinBattleHeroWeaponTypeCount: return heroesWith(&ActorData::WeaponType);
    case JoinBattleHeroClassCount: return heroesWith(&ActorData::ClassIndex);
    default: return {};
    }
}

std::optional<bool> Missions::IsMetAtTheEnd(const StageMissionData& mission) const {
    switch (mission.MissionType) {
    case eStageMissionType::NoDie: return _battle.Defeat.DieCount == 0;
    case eStageMissionType::BossKillTime:
        // Until the last wave has come this counts as met, so the mission isn't marked as missed,
        // however long the earlier waves take.
        return !_battle.Waves.IsLastWave() || _battle.Waves.SecondsInPlay <= mission.Value1;
    case eStageMissionType::SoloBattle: return _battle.HeroInfos.size() == 1;
    case eStageMissionType::DefenseBattleRemainHPRate:
        return PercentLeftOf(_battle.GetDefenseObject()) >= mission.Value1;
    default: return {};
    }
}

// Adds one for each skill at or above the given level, over all heroes in the party; 1 gives the
// filled slots.
int32_t Missions::CountSkills(int32_t fromBattleLevel) const {
    int32_t count = 0;
    for (const BattleUnitInfo* hero : _battle.HeroInfos)
        for (const SkillData* skill : LevelUpSkillsOf(*hero->AsHero()))
            count += skill->BattleLevel >= fromBattleLevel;
    return count;
}
