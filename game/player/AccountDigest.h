#pragma once

#include <string>

#include "engine/base/Dates.h"

struct PlayerData;

// What the player owns and has reached, a line each: tests compare two states of an account by it. Mail that has
// expired by then (in server time) is none.
std::string DigestOf(const PlayerData& data, DateTime now);
