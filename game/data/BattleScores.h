#pragma once

#include <cstdint>
#include <vector>

#include "game/data/ActorTypes.h"

// What battles score. The game counts it, the server measures the rivals of a ranking by it.

int32_t ScoreOfKill(eActorGrade grade);
constexpr int32_t ScoreOfSecondLeft = 50;

// What nobody wins these waves without.
int32_t SureScoreOf(const std::vector<int32_t>& battleWaves);
