#pragma once

#include <string>

// A player's public id is the beginning of the hash of the secret token. So the local sign-in and the local game
// server know a player by the same id without asking each other, and nobody can claim that of another.
inline std::string UserIdOfHash(const std::string& hashOfToken) { return hashOfToken.substr(0, 28); }
