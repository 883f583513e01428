/*
 * Turns both kinds of anchor into an offset from a box's top-left corner.
 */
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {
namespace {

float Along(float extent, Anchor anchor, Anchor centre, Anchor farEdge) {
    // OR-ing in a flag leaves `anchor` unchanged only if the flag was already set.
    if ((anchor | centre) == anchor) return extent * 0.5f;
    return (anchor | farEdge) == anchor ? extent : 0;
}

}  // namespace

Point2D AnchorPoint(Anchor anchor, float width, float height) {
    return {Along(width, anchor, Anchor::ANCHOR_HCENTER, Anchor::ANCHOR_RIGHT),
            Along(height, anchor, Anchor::ANCHOR_VCENTER, Anchor::ANCHOR_BOTTOM)};
}

Point2D AnchorPoint(ImageAnchor anchor, float width, float height) {
    // Larger values would index past the end of the table.
    if (anchor > ImageAnchor::R_B) return {};
    constexpr float kShare[] = {0, 0.5f, 1};
    // R_C is 5: column 2 and row 1, hence (width, height / 2).
    const int index = static_cast<int>(anchor);
    return {width * kShare[index % 3], height * kShare[index / 3]};
}

}  // namespace tarvex::ui
