/*
 * Evaluates easing curves chosen by number. GetTransitionValue uses the number as an index into
 * kCurves, so the order of that table has to match the constants in Transitions. Apart from
 * rounding, each curve takes 0 to 0 and 1 to 1, which lets Joined put two of them end to end.
 */
#include "ui/core/actions/transitions.h"

#include <cmath>
#include <iterator>
#include <numbers>

namespace tarvex::ui {
namespace {

using Curve = float (*)(float);

float Linear(float r) {
    return r;
}
float EaseIn(float r) {
    return r * r * r;
}
float EaseOut(float r) {
    return EaseIn(r - 1) + 1;
}

// The bracket is negative until r is about 0.63, so the curve first backs away below 0: at 0.5 it
// gives 0.25 * -0.35, about -0.09.
float EaseInBack(float r) {
    const double d = r;
    return static_cast<float>(d * d * (2.70158 * d - 1.70158));
}

float EaseOutBack(float r) {
    const float b = r - 1;
    return b * b * (2.70158f * b + 1.70158f) + 1;
}

/// A sine at `phase` whose amplitude is 2 to the power `exponent`.
float Swing(float exponent, float phase) {
    constexpr float kPeriod = 0.3f;
    constexpr float kOffset = 0.075f;
    const double angle = (phase - kOffset) * (2 * std::numbers::pi) / kPeriod;
    return static_cast<float>(std::pow(2.0, exponent) * std::sin(angle));
}

// The ends bypass the formula because the sine has not quite died out at 0, where it would give
// about -0.0005.
float EaseInElastic(float r) {
    return r == 0 || r == 1 ? r : -Swing(10 * (r - 1), r - 1);
}
float EaseOutElastic(float r) {
    return r == 0 || r == 1 ? r : Swing(-10 * r, r) + 1;
}

// Four parabolas that meet at height 1. At 0.5 the second applies and gives about 0.0156 + 0.75 =
// 0.766.
float EaseOutBounce(float r) {
    const auto bounce = [r](float centre, double floor) {
        const double d = r - centre;
        return static_cast<float>(7.5625 * d * d + floor);
    };
    if (r < 1 / 2.75) return bounce(0, 0);
    if (r < 2 / 2.75) return bounce(1.5f / 2.75f, 0.75);
    if (r < 2.5f / 2.75f) return bounce(2.25f / 2.75f, 0.9375);
    return bounce(2.625f / 2.75f, 0.984375);
}

float EaseInBounce(float r) {
    return 1 - EaseOutBounce(1 - r);
}

// Both halves come to 0.5 in the middle, so there is no jump.
template <Curve First, Curve Second>
float Joined(float r) {
    return r < 0.5f ? 0.5f * First(r * 2) : 0.5f * Second((r - 0.5f) * 2) + 0.5f;
}

// The two joined cubics repeat one curve in both halves: the screens' animations are timed to that.
// clang-format off
constexpr Curve kCurves[] = {
    Linear,
    EaseIn,        EaseOut,        Joined<EaseIn, EaseIn>,                Joined<EaseOut, EaseOut>,
    EaseInBack,    EaseOutBack,    Joined<EaseInBack, EaseOutBack>,       Joined<EaseOutBack, EaseInBack>,
    EaseInElastic, EaseOutElastic, Joined<EaseInElastic, EaseOutElastic>, Joined<EaseOutElastic, EaseInElastic>,
    EaseInBounce,  EaseOutBounce,  Joined<EaseInBounce, EaseOutBounce>,   Joined<EaseOutBounce, EaseInBounce>,
};
// clang-format on

}  // namespace

float Transitions::GetTransitionValue(int type, float value) {
    return type >= 0 && type < std::ssize(kCurves) ? kCurves[type](value) : value;
}

}  // namespace tarvex::ui
