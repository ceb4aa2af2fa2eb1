#pragma once

#include <span>

#include "game/battle/core/CommonBattleController.h"

// What the kinds of AI have in common. They differ in when they wait, fail or give up, which their states say.

// --- Groups ---

// Plays one state in a life of its own, so that all it has begun ends with it. An error is logged and is a
// failure.
Task<bool> PlayStateAsync(std::function<Task<bool>(Scope& play)> state, Scope& life);
// One for each state: what is missing weighs 1, what is too much goes, and the log is told.
void FitWeights(const SkillContext& it, std::vector<int32_t>& weights, size_t states);
void SayEnterMent(const SkillContext& it, const std::string& key);  // nothing for an empty one

// --- Targets ---

bool HasMainHero(const SkillContext& it);
// Whom an enemy goes for. Nothing for other units.
BattleUnitInfo* BattleTargetOf(const BattleUnitInfo& unit);
// An enemy settles on who has drawn it on itself, or else on the main hero.
void ChooseBattleTarget(const SkillContext& it);
// An enemy goes for the main hero; an ordinary one that has strayed far off the screen asks to be brought back.
void TrackMainHero(BattleUnitInfo& unit);

// --- Moves: they go on until the scope ends ---

// Asks for the direction in every frame, and stands at the end.
void Walk(BattleUnitInfo& unit, std::function<Vec2()> direction, Scope& scope);
Task<> WanderAsync(BattleUnitInfo& unit, float seconds, Scope& scope);
// To a free place of the map at such a distance from its target. Without one it stays.
void TeleportNearTarget(const SkillContext& it, float minDistance, float maxDistance);
// Until no more than so many other enemies are left, which it counts once a second.
Task<> UntilFewEnemiesAsync(SkillContext it, int32_t count, Scope& scope);

// How a state uses one of its owner's skills.
struct SkillUse {
    bool SkillIndexAutoDetect = false;  // the first that is ready, whichever it is
    bool TargetTrace = true;            // it keeps facing its target meanwhile
    bool IsStartAnimation = false;
    std::string StartAnimationName;
    FIELDS(SkillIndexAutoDetect, TargetTrace, IsStartAnimation, StartAnimationName)

    // Until the skill is through, with its answer. A skill that isn't ready is no failure.
    Task<bool> UseAsync(SkillContext it, int32_t skillIndex, Scope& scope) const;
};
