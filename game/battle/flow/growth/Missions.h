#pragma once

#include <deque>
#include <optional>

#include "engine/base/Reactive.h"
#include "game/data/StageTables.h"

class BattleController;

// One side mission of a lesson, while it is played.
struct StageMissionInfo {
    const StageMissionData* Data = nullptr;
    int32_t DataSlotIndex = 0;  // among the missions that the lesson has; its bit in the result
    bool IsGeted = false;       // won on an earlier visit, and not counted again
    bool IsGetable = false;     // won in this battle, as it stands now
    bool IsMissed = false;      // decided by the battle's end, and lost as it stands now
    int32_t ProgressGoal = 0, ProgressCurrent = 0;
    ReactiveCommand<> WhenRefresh;  // any of these has changed

    std::string GetName() const;  // as the player reads it
    void SetProgress(int32_t progress);
    void SetMissed(bool isMissed);
};

// Counts how far the missions have come. Progress is read off the battle, so it can fall too.
class Missions {
public:
    explicit Missions(BattleController& battle) : _battle(battle) {}

    void SetMissionInfos();  // only lessons have some
    // Some are only won when the battle is over.
    void UpdateMissionInfos(bool isBattleClearUpdate);
    int32_t WonBits() const;
    std::vector<std::string> WonNames() const;

    std::deque<StageMissionInfo> StageMissionInfos;

private:
    std::optional<int32_t> ProgressOf(const StageMissionData& mission) const;
    std::optional<bool> IsMetAtTheEnd(const StageMissionData& mission) const;
    int32_t CountSkills(int32_t fromBattleLevel) const;

    BattleController& _battle;
};
