#pragma once

#include "engine/base/Task.h"

class Assets;

// Fetches everything that the game is made of, as far as the device lacks it. On failure an AssetError; the next
// call goes on from there. How far it is: Assets::DownloadShare.
Task<> DownloadContentAsync(Assets& assets, Scope& scope);
