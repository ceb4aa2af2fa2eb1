#pragma once

#include "game/net/ServerRecords.h"

// The games of the events, in which the server draws. README.md has their rules.

EventServerInfo NewZozovuRecord();
EventGachaBoardServerInfo NewGachaBoard(int32_t round);
