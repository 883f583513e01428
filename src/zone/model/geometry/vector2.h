#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

namespace tarvex {
class IInputStream;
class IOutputStream;
}  // namespace tarvex

namespace tarvex::zone {

/// A point or vector of the zone's plane, in zone units. A plain value: a point that may be missing is a
/// `std::optional<Vector2>`, and one that several owners move together is a `Ref<Vector2>`. Equality is exact.
struct Vector2 {
    float x = 0;
    float y = 0;

    static void Describe();

    constexpr Vector2() = default;
    constexpr Vector2(float _x, float _y) : x(_x), y(_y) {}

    float Magnitude() const;
    /// A zero vector turns into not-a-number coordinates.
    void Normalize() { *this = GetNormalized(); }
    Vector2 GetNormalized() const;
    float DotProduct(Vector2 vector) const { return x * vector.x + y * vector.y; }
    float DistanceTo(Vector2 vector) const;

    bool operator==(const Vector2&) const = default;
    Vector2 operator-() const { return {-x, -y}; }
    Vector2 operator+(Vector2 b) const { return {x + b.x, y + b.y}; }
    Vector2 operator-(Vector2 b) const { return {x - b.x, y - b.y}; }
    Vector2 operator*(float b) const { return {x * b, y * b}; }
    Vector2 operator*(int b) const { return *this * static_cast<float>(b); }
    Vector2 operator*(double b) const { return {static_cast<float>(x * b), static_cast<float>(y * b)}; }

    int32_t GetHashCode() const;
    /// "x, y"; `rounded` prints whole numbers, halves going to the even neighbour.
    std::string ToString(bool rounded = false) const;

    void WriteExternal(IOutputStream& output) const;
    void ReadExternal(IInputStream& input);
};

/// The segment from `p` to `q`.
struct Line2 {
    Vector2 p;
    Vector2 q;

    constexpr Line2() = default;
    constexpr Line2(float x0, float y0, float x1, float y1) : p(x0, y0), q(x1, y1) {}

    float getMinX() const { return std::min(p.x, q.x); }
    float getMaxX() const { return std::max(p.x, q.x); }
    float getMinY() const { return std::min(p.y, q.y); }
    float getMaxY() const { return std::max(p.y, q.y); }

    void WriteExternal(IOutputStream& output) const;
    void ReadExternal(IInputStream& input);
};

/// An offset given as a direction in radians and a distance.
struct Polar2 {
    float direction = 0;
    float distance = 0;

    bool operator==(const Polar2&) const = default;

    void WriteExternal(IOutputStream& output) const;
    void ReadExternal(IInputStream& input);
};

}  // namespace tarvex::zone
