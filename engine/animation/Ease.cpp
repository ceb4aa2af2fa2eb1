/*
 * Turns a share of the time into the way covered. Each family is written once, as its "in" form,
 * and Out and InOut are derived from it. Eased finds family and form by arithmetic on the number
 * of the ease, so Families and eEase must keep the same order, with three forms to a family.
 */
#include "engine/animation/Ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

using Shape = double (*)(double);

double Linear(double t) { return t; }
template <int N>
double Power(double t) {
    double result = t;
    for (int i = 1; i < N; i++) result *= t;
    return result;
}
double Sine(double t) { return 1 - std::cos(t * std::numbers::pi / 2); }
double Expo(double t) { return std::exp2(10 * (t - 1)); }
double Circ(double t) { return 1 - std::sqrt(1 - t * t); }
// At t = 1 the sine is taken of minus a quarter turn, which makes the result exactly 1.
double Elastic(double t) { return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075) * 2 * std::numbers::pi / 0.3); }
double Back(double t) { return t * t * (2.70158 * t - 1.70158); }
// Four arcs of one parabola, each moved to its own middle and height. For t = 0.5 the rest is 0.5,
// moved to about -0.045, which gives 1 - (0.0156 + 0.75), about 0.234.
double Bounce(double t) {
    double rest = 1 - t, height = 0;  // seen from the end, where the ball comes to rest
    if (rest >= 2.5 / 2.75) {
        rest -= 2.625 / 2.75;
        height = 0.984375;
    } else if (rest >= 2 / 2.75) {
        rest -= 2.25 / 2.75;
        height = 0.9375;
    } else if (rest >= 1 / 2.75) {
        rest -= 1.5 / 2.75;
        height = 0.75;
    }
    return 1 - (7.5625 * rest * rest + height);
}

// Each family's "in" form, in the order of eEase; "out" is the same seen from the end, "in-out" one half of each.
constexpr Shape Families[] = {Sine, Power<2>, Power<3>, Power<4>, Power<5>, Expo, Circ, Elastic, Back, Bounce};

double In(Shape shape, double t) { return shape(t); }
double Out(Shape shape, double t) { return 1 - shape(1 - t); }
double InOut(Shape shape, double t) { return t < 0.5 ? In(shape, 2 * t) / 2 : (1 + Out(shape, 2 * t - 1)) / 2; }

}  // namespace

double Eased(eEase ease, double share) {
    // Both ends are settled before a shape is asked, since not all of them meet 0: Expo gives
    // about 0.001 there.
    if (ease == eEase::AtOnce || share >= 1) return 1;
    if (share <= 0) return 0;
    switch (ease) {
    case eEase::Default: return Out(Power<2>, share);
    case eEase::Linear:
    case eEase::Curve:
    case eEase::Flash: return Linear(share);
    case eEase::InFlash: return In(Power<2>, share);
    case eEase::OutFlash: return Out(Power<2>, share);
    case eEase::InOutFlash: return InOut(Power<2>, share);
    default: break;
    }
    const int number = int(ease) - int(eEase::InSine);
    // Stored numbers may lie outside the families; they go linearly.
    if (number < 0 || number >= 3 * int(std::size(Families))) return share;
    constexpr double (*Forms[])(Shape, double) = {In, Out, InOut};
    // OutCubic is 7 behind InSine: 7 % 3 picks Out, 7 / 3 picks the third family, Power<3>.
    return Forms[number % 3](Families[number / 3], share);
}
