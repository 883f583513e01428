#pragma once

#include <string_view>

#include "ui/core/geometry/geometry.h"

namespace tarvex::ui {

inline constexpr std::string_view SCALEMODE_SHOWALL = "showAll";
inline constexpr std::string_view SCALEMODE_NONE = "none";

/// Where a design surface lies on the screen, and how many pixels each of its units takes.
struct FittedSurface {
    Rectangle2D area;
    float scaleValue = 1;
};

/// Centres `rect` in `into`: as large as fits for "showAll", unscaled for any other mode.
FittedSurface ScreenFit(const Rectangle2D& rect, const Rectangle2D& into, std::string_view scallMode);

/// Centres a surface whose design size may be anything between two sizes. On a screen denser than `maxDpi`, if that is
/// above 0, the surface is laid out as for one of that density.
FittedSurface ScreenFitRange(const Size2D& minSize, const Size2D& maxSize, const Rectangle2D& screen, float screenDpi,
                             float maxDpi);

}  // namespace tarvex::ui
