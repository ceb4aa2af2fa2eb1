#pragma once

#include "engine/base/Task.h"

class CallUIEvent;

// Says that the diamonds don't reach, and leads who wants more to the shop.
Task<> OfferDiamondsAsync(CallUIEvent& it);
