#pragma once

#include "engine/base/Reactive.h"

class Assets;

// Fetches everything that the game is made of, as far as the device lacks it or has damaged it. Fails as
// `Assets` does; the next call goes on from there.
Task<> DownloadContentAsync(Assets& assets, Scope& scope);
// The same for the player's eyes: `share` goes from 0 to 1 while something is fetched, and is -1 otherwise.
Task<> DownloadContentAsync(Assets& assets, ReactiveProperty<float>& share, Scope& scope);

// What the system has taken from the cache in play, but for the fonts: those that are written with are in memory.
// Asks nobody when all is there.
Task<> RestoreContentAsync(Assets& assets, Scope& scope);

// A build that is newer than the published one downloads the content that is prepared for the next release.
void UseNextUpdate(Assets& assets, bool isDevAccount);
