#pragma once

#include <cstdint>

#include "ui/core/geometry/geometry.h"

namespace tarvex::ui {

enum class Blend : uint8_t { BLEND_MODE_NORMAL = 0, BLEND_MODE_SCREEN = 3, BLEND_MODE_GRAY = 240 };

/// Bit flags naming one point of a box. On each axis the centre flag wins over the far edge.
enum class Anchor : uint8_t {
    NONE = 0,
    ANCHOR_LEFT = 1,
    ANCHOR_HCENTER = 2,
    ANCHOR_RIGHT = 4,
    ANCHOR_TOP = 8,
    ANCHOR_VCENTER = 16,
    ANCHOR_BOTTOM = 32,
};

constexpr Anchor operator|(Anchor a, Anchor b) {
    return static_cast<Anchor>(static_cast<uint8_t>(a) | static_cast<uint8_t>(b));
}

/// Left, centre or right, then top, centre or bottom.
enum class ImageAnchor : uint8_t { L_T, C_T, R_T, L_C, C_C, R_C, L_B, C_B, R_B };

/// The point that `anchor` names in a box of the given size, measured from the box's top-left corner.
Point2D AnchorPoint(Anchor anchor, float width, float height);
Point2D AnchorPoint(ImageAnchor anchor, float width, float height);

/// The orientation of a drawn region. A driver is free to ignore it.
enum class Trans : uint8_t {
    TRANS_NONE,
    TRANS_ROT90,
    TRANS_ROT180,
    TRANS_ROT270,
    TRANS_MIRROR,
    TRANS_MIRROR_ROT90,
    TRANS_MIRROR_ROT180,
    TRANS_MIRROR_ROT270,
};

/// The orientation of an image placed in a cell project's world.
enum class ImageTrans : uint8_t { NONE, R_90, R_180, R_270, MIRROR, MR_90, MR_180, MR_270 };

/// Not bit flags: bold italic is 7.
enum class FontStyle : uint8_t {
    STYLE_PLAIN = 0,
    STYLE_BOLD = 1,
    STYLE_ITALIC = 2,
    STYLE_UNDERLINED = 4,
    STYLE_BOLD_UNDERLINED = 5,
    STYLE_ITALIC_UNDERLINED = 6,
    STYLE_BOLD_ITALIC = 7,
    STYLE_BOLD_ITALIC_UNDERLINED = 8,
};

enum class VertexTopology : uint8_t { LINES = 1, TRIANGLES = 4, TRIANGLE_STRIP = 5, QUADS = 7 };

struct VertexPoint {
    float X = 0;
    float Y = 0;
    uint32_t Color = 0;  ///< RGBA
    float U = 0;
    float V = 0;
};

}  // namespace tarvex::ui
