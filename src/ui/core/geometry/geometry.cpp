/*
 * Computes distances, containment, overlap and unions on float coordinates. Both contains methods
 * run the same span test once per axis and need both to pass. Intersection and union first find
 * the resulting edges, then turn them back into a corner and an extent held within the float
 * range.
 */
#include "ui/core/geometry/geometry.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/text/format.h"

namespace tarvex::ui {
namespace {

constexpr float kLargest = std::numeric_limits<float>::max();

// Each test is the same on both axes. A span that ends before it starts is open at its far end.

bool SpanHolds(float start, float end, float point) {
    // A span from 10 to 5 is open, so it holds 100 but not 9; one from 10 to 10 holds nothing.
    return point >= start && (end < start || point < end);
}

bool SpanHolds(float start, float end, float innerStart, float innerEnd) {
    if (innerStart < start) return false;
    const bool open = end < start;
    // An inner span that does not run forwards fits only in an open one, and only if it ends no
    // later: 10 to 5 holds 12 to 4, but not 12 to 8.
    return innerEnd <= innerStart ? open && innerEnd <= end : open || innerEnd <= end;
}

}  // namespace

float Point2D::Distance(const Point2D& p1, const Point2D& p2) {
    // The squares are summed as doubles, since those of large floats would overflow a float.
    const double dx = p1.x - p2.x;
    const double dy = p1.y - p2.y;
    return static_cast<float>(std::sqrt(dx * dx + dy * dy));
}

bool Rectangle2D::contains(float px, float py) const {
    return SpanHolds(x, Right(), px) && SpanHolds(y, Bottom(), py);
}

bool Rectangle2D::contains(const Rectangle2D& r) const {
    return SpanHolds(x, Right(), r.x, r.Right()) && SpanHolds(y, Bottom(), r.y, r.Bottom());
}

bool Rectangle2D::floatersects(const Rectangle2D& r) const {
    return !isEmpty() && !r.isEmpty() && r.Right() > x && r.Bottom() > y && Right() > r.x && Bottom() > r.y;
}

Rectangle2D Rectangle2D::floatersection(const Rectangle2D& r) const {
    const float left = std::max(x, r.x);
    const float top = std::max(y, r.y);
    // Spans 0 to 10 and 20 to 30 give left 20 and width 10 - 20 = -10, which isEmpty reports as
    // empty.
    return {left, top, std::max(std::min(Right(), r.Right()) - left, -kLargest),
            std::max(std::min(Bottom(), r.Bottom()) - top, -kLargest)};
}

Rectangle2D Rectangle2D::createUnion(const Rectangle2D& r) const {
    const float left = std::min(x, r.x);
    const float top = std::min(y, r.y);
    return {left, top, std::min(std::max(Right(), r.Right()) - left, kLargest),
            std::min(std::max(Bottom(), r.Bottom()) - top, kLargest)};
}

std::string Rectangle2D::ToString() const {
    return FormatText("Rectangle[x={0},y={1},width={2},height={3}]", x, y, width, height);
}

bool Rectangle2D::IntersectRectWH(float sx1, float sy1, float sw, float sh, float dx1, float dy1, float dw, float dh) {
    // Spans 0 to 10 and 10 to 20 pass here because 10 >= 10, whereas floatersects compares
    // strictly and rejects them.
    return sx1 + sw >= dx1 && sy1 + sh >= dy1 && dx1 + dw >= sx1 && dy1 + dh >= sy1;
}

bool Rectangle2D::IncludeRectPointWH(float sx1, float sy1, float sw, float sh, float dx, float dy) {
    return IntersectRectWH(sx1, sy1, sw, sh, dx, dy, 0, 0);
}

}  // namespace tarvex::ui
