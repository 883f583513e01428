#pragma once

#include <string_view>

namespace tarvex::tween {

/// How a tween spreads its way over its time.
enum class Ease { Linear, InQuad, OutQuad, InOutQuad, InCirc, OutCirc, InOutCirc, InExpo, OutExpo, InOutExpo };

/// The share of the way covered after share `t` (0..1) of the time. Exact at both ends.
float Eased(Ease ease, float t);

/// The curve called "linear", "easeOutQuad" and so on. Throws for an unknown name.
Ease EaseNamed(std::string_view name);

}  // namespace tarvex::tween
