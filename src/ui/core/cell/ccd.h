#pragma once

#include <algorithm>
#include <cstdint>

namespace tarvex::ui {

/// A box of a sprite: the two corners of a rectangle, or the two ends of a line.
struct CCD {
    enum class CDType : uint8_t { CD_TYPE_RECT = 1, CD_TYPE_LINE = 2, CD_TYPE_POINT = 3 };

    CDType Type = CDType::CD_TYPE_RECT;
    int Mask = 0;
    float X1 = 0;
    float Y1 = 0;
    float X2 = 0;
    float Y2 = 0;

    float Width() const { return X2 - X1; }
    /// One more than the difference, unlike the width. Rich text is laid out with this height.
    float Height() const { return Y2 - Y1 + 1; }
    float MedianX() const { return X1 + Width() / 2; }
    float MedianY() const { return Y1 + Height() / 2; }

    static CCD CreateCDRect(int mask, float x, float y, float w, float h) {
        return {CDType::CD_TYPE_RECT, mask, x, y, x + w, y + h};
    }
    /// From two opposite corners in any order.
    static CCD CreateCDRect_2Point(int mask, float sx, float sy, float dx, float dy) {
        return {CDType::CD_TYPE_RECT, mask, std::min(sx, dx), std::min(sy, dy), std::max(sx, dx), std::max(sy, dy)};
    }
    static CCD CreateCDLine(int mask, float px, float py, float qx, float qy) {
        return {CDType::CD_TYPE_LINE, mask, px, py, qx, qy};
    }

    bool operator==(const CCD&) const = default;
};

}  // namespace tarvex::ui
