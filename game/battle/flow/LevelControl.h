#pragma once

#include <array>
#include <vector>

#include "engine/base/math/Decimal.h"
#include "game/data/StageTables.h"

class LocalSettingsController;
class PlayerDataManager;

// What the player has made harder in a lesson, for a better score. Made without arguments: nothing.
class LevelControl {
public:
    LevelControl() = default;
    // A level, 0 to 2, for each control of the stage; -1 leaves it off.
    LevelControl(const StageData& stage, std::span<const int32_t> levels, const StageLevelControlTable& controls);

    // The levels that were chosen last, if that was for this stage. The choice comes with the first win: until
    // then, what is saved is somebody else's who played on the device.
    static std::vector<int32_t> SavedLevels(const StageData& stage, const PlayerDataManager& player,
                                            const LocalSettingsController& settings);

    // A fraction: 0.1 is a tenth more, or of the mana a tenth less.
    Decimal Rate(eStageLevelControlType type) const { return _chosen[size_t(type)].Value; }
    // With it on top of what a wave gives its enemies, so that a tenth more is that also of a strong wave.
    Decimal RaisedRate(Decimal ofWave, eStageLevelControlType type) const {
        return (1 + ofWave) * (1 + Rate(type)) - 1;
    }
    int32_t LimitSupporter() const { return Rate(eStageLevelControlType::LimitSupporter).To(); }
    const StageLevelControlData* Row(eStageLevelControlType type) const { return _chosen[size_t(type)].Row; }
    float ScoreFactor() const { return _scoreFactor; }

private:
    struct Chosen {
        const StageLevelControlData* Row = nullptr;
        Decimal Value;
    };
    std::array<Chosen, EnumCount<eStageLevelControlType>> _chosen;
    float _scoreFactor = 0;
};
