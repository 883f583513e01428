/*
 * Moves, scales, rotates and measures 2D points. The move, scale and rotate functions change the
 * point passed in, while the vector functions leave their arguments alone and return a new point.
 * Overloads funnel into one form each: a polar step becomes a plain offset, and every rotation
 * ends in the one about (px, py).
 */
#include "ui/core/geometry/math_vector.h"

#include <cmath>

namespace tarvex::ui::MathVector {
namespace {

float Cos(float angle) {
    return static_cast<float>(std::cos(static_cast<double>(angle)));
}
float Sin(float angle) {
    return static_cast<float>(std::sin(static_cast<double>(angle)));
}

// Steps one coordinate without overshooting. From 0 towards 10 with distance 4 it gives 4, then 8,
// then snaps to 10 because 4 exceeds the remaining 2. The comparison is strict, so a step exactly
// as long as the gap still returns false.
bool Approach(float& value, float target, float distance) {
    const float gap = target - value;
    if (distance > std::abs(gap)) {
        value = target;
        return true;
    }
    value += gap > 0 ? distance : -distance;
    return false;
}

}  // namespace

void move(Point2D& v, float dx, float dy) {
    v = {v.x + dx, v.y + dy};
}

void movePolar(Point2D& v, float angle, float distance) {
    move(v, Cos(angle) * distance, Sin(angle) * distance);
}

void movePolar(Point2D& v, float angle, float speed, float intervalMS) {
    movePolar(v, angle, getDistance(speed, intervalMS));
}

bool moveTo(Point2D& v, float x, float y, float distance) {
    const float dx = x - v.x;
    const float dy = y - v.y;
    // Compares each axis separately instead of the straight-line distance: an offset of (3, 4)
    // snaps with distance 4.5, although the target is 5 away.
    if (distance > std::abs(dx) && distance > std::abs(dy)) {
        v = {x, y};
        return true;
    }
    movePolar(v, getDegree(dx, dy), distance);
    return false;
}

bool moveToX(Point2D& v, float x, float distance) {
    return Approach(v.x, x, distance);
}
bool moveToY(Point2D& v, float y, float distance) {
    return Approach(v.y, y, distance);
}

void scale(Point2D& v, float s) {
    scale(v, s, s);
}
void scale(Point2D& v, float sx, float sy) {
    v = {v.x * sx, v.y * sy};
}

void rotate(Point2D& v, float angle) {
    rotate(v, 0, 0, angle);
}
void rotate(Point2D& v, const Point2D& pivot, float angle) {
    // The pivot's coordinates are passed by value, so `pivot` may be `v` itself.
    rotate(v, pivot.x, pivot.y, angle);
}

void rotate(Point2D& v, float px, float py, float angle) {
    const float cos = Cos(angle);
    const float sin = Sin(angle);
    const float dx = v.x - px;
    const float dy = v.y - py;
    v = {dx * cos + px - dy * sin, dx * sin + dy * cos + py};
}

float getDistance(float speed, float intervalMS) {
    // Milliseconds become seconds first: 500 ms at speed 60 gives 30.
    return intervalMS / 1000 * speed;
}
float getDistance(const Point2D& v) {
    return std::sqrt(v.x * v.x + v.y * v.y);
}
float getDistance(float x1, float y1, float x2, float y2) {
    return getDistance(Point2D{x1 - x2, y1 - y2});
}

float getDegree(float dx, float dy) {
    return static_cast<float>(std::atan2(static_cast<double>(dy), static_cast<double>(dx)));
}
float getDegree(const Point2D& v) {
    return getDegree(v.x, v.y);
}

Point2D vectorAdd(const Point2D& a, const Point2D& b) {
    return {a.x + b.x, a.y + b.y};
}

Point2D vectorAdd(const Point2D& a, float angle, float distance) {
    Point2D moved = a;
    movePolar(moved, angle, distance);
    return moved;
}

Point2D vectorAdd(const Point2D& a, float distance) {
    // (3, 4) lengthened by 5 becomes (6, 8). The point (0, 0) has angle 0, so it moves along
    // positive x.
    return vectorAdd(a, getDegree(a), distance);
}
Point2D vectorSub(const Point2D& a, const Point2D& b) {
    return {a.x - b.x, a.y - b.y};
}
Point2D vectorScale(const Point2D& a, float s) {
    return {a.x * s, a.y * s};
}

}  // namespace tarvex::ui::MathVector
