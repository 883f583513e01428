/*
 * Computes the area a design surface takes on a screen and its pixels per unit. ScreenFitRange
 * divides the screen by the density, lets the aspect and the size limits choose a scale, and
 * multiplies the density back in at the end.
 */
#include "ui/render/stage/screen_fit.h"

#include <algorithm>
#include <cmath>

namespace tarvex::ui {
namespace {

Rectangle2D Centred(float width, float height, const Rectangle2D& into) {
    return {into.x + (into.width - width) * 0.5f, into.y + (into.height - height) * 0.5f, width, height};
}

}  // namespace

FittedSurface ScreenFit(const Rectangle2D& rect, const Rectangle2D& into, std::string_view scallMode) {
    // A 400 by 300 surface in 800 by 900 gets min(3, 2) = 2 and so covers 800 by 600.
    const float scale =
        scallMode == SCALEMODE_SHOWALL ? std::min(into.height / rect.height, into.width / rect.width) : 1;
    return {Centred(rect.width * scale, rect.height * scale, into), scale};
}

FittedSurface ScreenFitRange(const Size2D& minSize, const Size2D& maxSize, const Rectangle2D& screen, float screenDpi,
                             float maxDpi) {
    const float density = maxDpi > 0 && screenDpi > maxDpi ? screenDpi / maxDpi : 1;
    const float aspect = screen.width / screen.height;
    float width = screen.width / density;
    float height = screen.height / density;
    float scale = 1;
    // Too narrow for the range: with a minimum of 960 by 640, a maximum of 1136 by 720 and density
    // 1, a 1024 by 1024 screen gets a height of 768 and bars of 128 above and below.
    if (aspect < minSize.width / maxSize.height) {
        scale = width / minSize.width;
        height = scale * maxSize.height;
    } else if (aspect > maxSize.width / minSize.height) {
        scale = height / minSize.height;
        width = scale * maxSize.width;
    } else if (width < minSize.width || height < minSize.height) {
        // The smaller ratio keeps both design sides at or above the minimum.
        scale = std::min(width / minSize.width, height / minSize.height);
    } else if (screen.width > maxSize.width || screen.height > maxSize.height) {
        scale = std::max(width / maxSize.width, height / maxSize.height);
    }
    // The scale gives way a little, so that the surface is a whole number of units wide.
    const float units = std::nearbyint(width / scale);
    return {Centred(density * width, density * height, screen), density * width / units};
}

}  // namespace tarvex::ui
