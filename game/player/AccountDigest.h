#pragma once

#include <string>

struct PlayerData;

// What the player owns and has reached, a line each: tests compare two states of an account by it.
std::string DigestOf(const PlayerData& data);
