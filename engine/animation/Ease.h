#pragma once

#include "engine/base/fields/Enum.h"

// How a value goes from its start to its end. Templates store them by name or number.
ENUM(eEase, int32_t, Default = 0, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic,
     OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo,
     InOutExpo, InCirc, OutCirc, InOutCirc, InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack,
     InBounce, OutBounce, InOutBounce, Flash, InFlash, OutFlash, InOutFlash, AtOnce, Curve)

// The way covered after a share of the time, both 0 to 1; elastic and back eases swing beyond.
double Eased(eEase ease, double share);
