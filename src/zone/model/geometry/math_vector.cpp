/*
 * Moves, turns and measures points held as float pairs. Polar turns an angle and a length into an
 * offset, and the polar moves, rotations and polar additions build on it. The variants that take a
 * speed first convert it to a distance and then call the plain ones.
 */
#include "zone/model/geometry/math_vector.h"

#include <cmath>

#include "core/util/cmath.h"

namespace tarvex::zone::MathVector {

namespace {

/// (cos, sin) of `degree` times `length`, computed in double.
Vector2 Polar(float degree, float length) {
    // Widening first selects the double overloads of cos and sin; the product is narrowed to float
    // just once, at the end.
    const double angle = degree;
    return {static_cast<float>(std::cos(angle) * length), static_cast<float>(std::sin(angle) * length)};
}

bool MoveOnAxis(float& position, float target, float distance) {
    const float gap = target - position;
    // The comparison is strict. From 0 toward 3 with distance 3, the position becomes 3 but the
    // result is false; the next call sees a gap of 0 and returns true.
    if (distance > std::abs(gap)) {
        position = target;
        return true;
    }
    position += gap > 0 ? distance : -distance;
    return false;
}

}  // namespace

void move(Vector2& v, float dx, float dy) {
    v = v + Vector2(dx, dy);
}

void movePolar(Vector2& v, float degree, float distance) {
    movePolar(v.x, v.y, degree, distance);
}

void movePolar(float& x, float& y, float degree, float distance) {
    const Vector2 step = Polar(degree, distance);
    x += step.x;
    y += step.y;
}

void movePolar(Vector2& v, float degree, float speed, int interval_ms) {
    movePolar(v, degree, getDistance(speed, interval_ms));
}

void movePolar(float& x, float& y, float degree, float speed, int interval_ms) {
    movePolar(x, y, degree, getDistance(speed, interval_ms));
}

bool moveTo(Vector2& v, float x, float y, float distance) {
    const Vector2 gap = Vector2(x, y) - v;
    // When this test fails, the distance is at most the larger axis gap and so at most the
    // straight gap; apart from rounding, the polar step cannot overshoot.
    if (distance > std::abs(gap.x) && distance > std::abs(gap.y)) {
        v = {x, y};
        return true;
    }
    movePolar(v, getDegree(gap), distance);
    return false;
}

bool moveToX(Vector2& v, float x, float distance) {
    return MoveOnAxis(v.x, x, distance);
}

bool moveToY(Vector2& v, float y, float distance) {
    return MoveOnAxis(v.y, y, distance);
}

void scale(Vector2& v, float scale) {
    v = v * scale;
}

void scale(Vector2& v, float scale_x, float scale_y) {
    v = {v.x * scale_x, v.y * scale_y};
}

void rotate(Vector2& v, float degree) {
    const auto [c, s] = Polar(degree, 1);
    // Both new coordinates are computed from the old ones before the assignment. A quarter turn
    // takes (1, 0) to about (0, 1).
    v = {c * v.x - s * v.y, s * v.x + c * v.y};
}

void rotate(Vector2& v, Vector2 p0, float degree) {
    const auto [c, s] = Polar(degree, 1);
    const Vector2 arm = v - p0;
    // The order of the additions decides the float rounding, so adding the pivot in another place
    // can change the last bits.
    v = {arm.x * c + p0.x - arm.y * s, arm.x * s + arm.y * c + p0.y};
}

void rotate(Vector2& v, float px, float py, float degree) {
    rotate(v, {px, py}, degree);
}

int getDirection(float d) {
    return (d > 0) - (d < 0);
}

float getDistance(float speed, int interval_ms) {
    return CMath::getDistance(speed, interval_ms);
}

float getDistance(Vector2 v) {
    return v.Magnitude();
}

float getDistance(float x1, float y1, float x2, float y2) {
    return CMath::getDistance(x1, y1, x2, y2);
}

float getDistance(Vector2 v1, Vector2 v2) {
    return getDistance(v1.x, v1.y, v2.x, v2.y);
}

float getDegree(float dx, float dy) {
    // The result lies between minus pi and pi, and a zero vector gives 0 rather than an error.
    return static_cast<float>(std::atan2(static_cast<double>(dy), static_cast<double>(dx)));
}

float getDegree(Vector2 v) {
    return getDegree(v.x, v.y);
}

Vector2 vectorAdd(Vector2 a, Vector2 b) {
    return a + b;
}

Vector2 vectorSub(Vector2 a, Vector2 b) {
    return a - b;
}

Vector2 vectorAdd(Vector2 a, float degree, float distance) {
    return a + Polar(degree, distance);
}

Vector2 vectorAdd(Vector2 a, float distance) {
    // The origin has no direction of its own and getDegree gives 0 for it, so (0, 0) with distance
    // 5 becomes (5, 0).
    return vectorAdd(a, getDegree(a), distance);
}

Vector2 vectorScale(Vector2 a, float scale) {
    return a * scale;
}

}  // namespace tarvex::zone::MathVector
