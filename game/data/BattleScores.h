#pragma once

#include <cstdint>
#include <optional>

#include "game/data/ActorTypes.h"

struct EnemyRegenData;
struct OlympiadData;
struct StageData;

// What battles score. The game counts it, the server measures the rivals of a ranking by it.

int32_t ScoreOfKill(eActorGrade grade);
constexpr int32_t ScoreOfSecondLeft = 50;

// How many of a spawner's enemies have come when its wave is so old.
int32_t EnemiesWithin(float seconds, const EnemyRegenData& spawner);

// What the best rival of a ranking has scored: a first win leaves somebody to pass, and who comes back stronger,
// for a harder lesson, passes all. Nothing where there is no ranking.
std::optional<int32_t> BestRivalScoreOf(const StageData& stage);
int32_t BestRivalScoreOf(const OlympiadData& olympiad);
