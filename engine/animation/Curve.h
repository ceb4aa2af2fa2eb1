#pragma once

#include <vector>

#include "engine/animation/Ease.h"
#include "engine/base/fields/Fields.h"
#include "engine/base/math/Math.h"

// An ease that a template draws: pairs of a share of the time and the way covered then, in the order of time, and
// straight between them. Without any it is linear.
struct Curve {
    std::vector<Vec2> Points;
    FIELDS(Points)

    double At(double share) const;
};

// By the curve where the ease says so.
inline double Eased(eEase ease, const Curve& curve, double share) {
    return ease == eEase::Curve ? curve.At(share) : Eased(ease, share);
}
