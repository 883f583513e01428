#pragma once

#include <string>

// Stage coordinates are floats with the origin at the top left and y growing downwards.
// These are plain values; where several owners must see one change (a node's bounds) they are held in a Ref.
namespace tarvex::ui {

struct Point2D {
    float x = 0;
    float y = 0;

    constexpr Point2D() = default;
    constexpr Point2D(float x, float y) : x(x), y(y) {}

    static float Distance(const Point2D& p1, const Point2D& p2);
    float Length() const { return Distance(*this, {}); }
    /// Exchanges x and y.
    void swap() { *this = {y, x}; }
    /// Negates both coordinates.
    void flip() { *this = {-x, -y}; }

    bool operator==(const Point2D&) const = default;
};

struct Size2D {
    float width = 0;
    float height = 0;

    constexpr Size2D() = default;
    constexpr Size2D(float width, float height) : width(width), height(height) {}

    void swap() { *this = {height, width}; }

    bool operator==(const Size2D&) const = default;
};

/// A top-left corner and an extent. The left and top edges are inside, the right and bottom edges are not.
struct Rectangle2D {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    constexpr Rectangle2D() = default;
    constexpr Rectangle2D(float width, float height) : width(width), height(height) {}
    constexpr Rectangle2D(float x, float y, float width, float height) : x(x), y(y), width(width), height(height) {}

    float Right() const { return x + width; }
    float Bottom() const { return y + height; }
    Size2D Size() const { return {width, height}; }
    bool isEmpty() const { return width <= 0 || height <= 0; }

    /// A negative extent leaves that side open.
    bool contains(float px, float py) const;
    /// A rectangle without area is never contained.
    bool contains(const Rectangle2D& r) const;
    /// Rectangles that only share an edge do not intersect.
    bool floatersects(const Rectangle2D& r) const;
    /// The common part; its extent is negative where the two do not overlap.
    Rectangle2D floatersection(const Rectangle2D& r) const;
    /// The smallest rectangle around both; empty ones count like any other.
    Rectangle2D createUnion(const Rectangle2D& r) const;

    std::string ToString() const;

    /// Overlap and point tests in which all four edges count as inside.
    static bool IntersectRectWH(float sx1, float sy1, float sw, float sh, float dx1, float dy1, float dw, float dh);
    static bool IncludeRectPointWH(float sx1, float sy1, float sw, float sh, float dx, float dy);

    bool operator==(const Rectangle2D&) const = default;
};

}  // namespace tarvex::ui
