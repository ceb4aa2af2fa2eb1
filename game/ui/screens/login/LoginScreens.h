#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The way from the start to the account: terms, sign-in, downloads.
ScreenFamily LoginScreens();
