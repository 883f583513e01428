#pragma once

#include <algorithm>

#include "platform/engine/math.h"

namespace tarvex::engine {

/// How the screen lies in the window: in the middle, and as large as fits without distortion.
/// Points of the window count from its top left corner, and those of the screen from its bottom left one.
struct ScreenPlacement {
    Vec2 windowSize;
    Vec2 screenSize;

    float Scale() const { return std::min(windowSize.x / screenSize.x, windowSize.y / screenSize.y); }
    /// The width of a side bar, and the height of the top or bottom one.
    Vec2 Bars() const { return (windowSize - screenSize * Scale()) / 2.0f; }

    Vec2 ToScreen(Vec2 point) const { return (Flipped(point) - Bars()) / Scale(); }
    Vec2 ToWindow(Vec2 point) const { return Flipped(point * Scale() + Bars()); }

private:
    Vec2 Flipped(Vec2 point) const { return {point.x, windowSize.y - point.y}; }
};

}  // namespace tarvex::engine
