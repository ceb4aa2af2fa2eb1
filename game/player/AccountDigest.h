#pragma once

#include <string>

#include "engine/base/Dates.h"

struct PlayerData;

// What the player owns and has reached, a line each: tests compare two states of an account by it. Both as
// they are at the same moment of the server's time: by then stamina has come back, and mail has expired.
std::string DigestOf(const PlayerData& data, DateTime at);
