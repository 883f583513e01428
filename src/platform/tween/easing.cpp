/*
 * Turns a share of the time into a share of the way. One table ties each Ease to its script name
 * and its function; Eased searches it by value and EaseNamed by name, so a new curve needs a row
 * there as well as an enum value. Only the "in" shapes are written out, and Out and InOut derive
 * the others from them.
 */
#include "platform/tween/easing.h"

#include <cmath>
#include <string>

#include "core/util/error.h"

namespace tarvex::tween {
namespace {

using Curve = float (*)(float);

float Straight(float t) {
    return t;
}
float Quad(float t) {
    return t * t;
}
float Circ(float t) {
    return 1 - std::sqrt(1 - t * t);
}
float Expo(float t) {
    return std::exp2(10 * (t - 1));
}

template <Curve In>
float Out(float t) {
    return 1 - In(1 - t);
}

template <Curve In>
float InOut(float t) {
    // Two half-size copies of In, the second turned round: with Quad, 0.25 gives 0.125 and 0.75
    // gives 0.875.
    return t < 0.5f ? In(2 * t) / 2 : 1 - In(2 - 2 * t) / 2;
}

constexpr struct {
    Ease ease;
    std::string_view name;
    Curve curve;
} kCurves[] = {
    {Ease::Linear, "linear", Straight},
    {Ease::InQuad, "easeInQuad", Quad},
    {Ease::OutQuad, "easeOutQuad", Out<Quad>},
    {Ease::InOutQuad, "easeInOutQuad", InOut<Quad>},
    {Ease::InCirc, "easeInCirc", Circ},
    {Ease::OutCirc, "easeOutCirc", Out<Circ>},
    {Ease::InOutCirc, "easeInOutCirc", InOut<Circ>},
    {Ease::InExpo, "easeInExpo", Expo},
    {Ease::OutExpo, "easeOutExpo", Out<Expo>},
    {Ease::InOutExpo, "easeInOutExpo", InOut<Expo>},
};

}  // namespace

float Eased(Ease ease, float t) {
    // The ends are fixed here because Expo gives about 0.001 at 0, and Circ would take the root of
    // a negative number beyond 1.
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    for (const auto& entry : kCurves) {
        if (entry.ease == ease) return entry.curve(t);
    }
    return t;
}

Ease EaseNamed(std::string_view name) {
    for (const auto& entry : kCurves) {
        if (entry.name == name) return entry.ease;
    }
    throw ArgumentException("Unknown easing curve: " + std::string(name));
}

}  // namespace tarvex::tween
