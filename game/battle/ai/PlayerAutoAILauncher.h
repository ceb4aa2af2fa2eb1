#pragma once

#include "game/battle/core/bases/SkillLauncher.h"

class BattleHeroInfo;

// Auto play, which the field owner carries. It does what the player's hands would: it walks, swaps the main hero
// and calls for the ultimate. A finger on the stick has the right of way.
class PlayerAutoAILauncher final : public SkillLauncher {
public:
    // How bad it is in each eighth around the hero, counter-clockwise from +x.
    using Weights = std::array<int32_t, 8>;
    // The edge of the map, and the enemies within the distance by their grade.
    static Weights GetAvoidDirectionWeights(const BattleUnitInfo& hero, float distance);
    // Each with half of its neighbours', a quarter of the next and an eighth of those beyond.
    static Weights GetSpreadWeights(const Weights& input);

private:
    void StartLauncher(const SkillContext& it) override;
    void PauseLauncher(const SkillContext&) override { RunOrStop(); }
    void RestartLauncher(const SkillContext&) override { RunOrStop(); }

    void RunOrStop();
    Task<> PlayAsync(Scope& scope);
    bool YieldsToPlayer();
    Task<> DecideAsync(BattleHeroInfo& hero, Scope& scope);
    size_t SafestSector(const BattleHeroInfo& hero);
    Task<> MoveToAsync(BattleHeroInfo& hero, Vec2 target, float distance, Scope& scope);

    ScopeSlot _playing;
    double _yieldsUntil = 0;
    std::optional<size_t> _lastSector;
};
