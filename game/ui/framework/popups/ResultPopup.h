#pragma once

#include <optional>

#include "game/core/SoundController.h"

class CallUIEvent;

// Makes a popup the result of something: one sound, over music that stays softer until it closes. It calls this as
// it opens, or after its reveal; whoever opened it waits with OpenAsync.
void PlayAsResult(CallUIEvent& it, const char* sound = SFX::Gacha2, std::optional<double> closesAfter = {});
