#pragma once

#include "engine/base/Task.h"

class UIController;

// True when the player wants to skip the talk. The box closes with the scope: what is over can't be skipped.
Task<bool> AskToSkipAsync(UIController& ui, Scope& scope);
