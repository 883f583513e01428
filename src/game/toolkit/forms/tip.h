#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "ui/core/geometry/geometry.h"

namespace tarvex::ui {

/// Short notices that need no answer. Frame thread only.
class Tip {
public:
    static constexpr float DELAY_SECS = 2;

    static void Describe();

    /// Replaces the notice on the screen at once. At (0, 0) it is centred; any other point is in pixels. An empty text
    /// does nothing, and a failure is only logged.
    static void Toast(const std::string& msg, float delay = DELAY_SECS, float x = 0, float y = 0);
    /// Forgets the notice, which then runs out by itself.
    static void Dispose();

    // The scripts draw these, and choose the place where none is given.
    static void BubbleTips(const std::string& msg, int fontsize, std::optional<Point2D> pos, uint32_t color);
    static void BubbleTipsSpecial(const std::string& msg, int fontsize, std::optional<Point2D> pos, uint32_t color);
};

}  // namespace tarvex::ui
