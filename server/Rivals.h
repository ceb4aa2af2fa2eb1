#pragma once

#include "server/Change.h"

// The other students, so that nobody is alone in a ranking. They have no accounts: their scores go down from the
// best, in an order that differs from board to board and is the same at every request.
std::vector<Change::Ranked> RivalsOn(int32_t board, int32_t bestScore);
