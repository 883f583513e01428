#pragma once

#include <cstdint>

namespace tarvex {
class Random;
}

/// Plane geometry for the battle zone and the UI, in single precision, with angles in radians from +x towards +y.
/// Boundaries count as inside. Recorded battles replay through these tests, so even their oddities must not change.
namespace tarvex::CMath {

inline constexpr float PI_F = 3.1415927f;
inline constexpr float PI_FLOAT = PI_F;
inline constexpr float PI_DIV_180 = 0.017453292f;
inline constexpr float PI_DIV_2 = 1.5707964f;
inline constexpr float PI_MUL_2 = 6.2831855f;

// Evaluated in double precision and rounded once, which gives the same result with any maths library.
float Sin(float radians);
float Cos(float radians);
float Atan2(float y, float x);

// Integers. Dividing by 0 gives the quotient 0 and leaves the dividend as remainder.

int Remainder(int dividend, int divisor);
/// The floor of the root, at most 2047; 0 for a negative number.
int sqrt(int i);
/// `value + d`, wrapped into [0, max).
int cycNum(int value, int d, int max);
/// The truncated quotient, less 1 for a negative value.
int cycMod(int value, int div);
/// The sign: -1, 0 or 1.
constexpr int getDirect(int value) {
    return (value > 0) - (value < 0);
}
constexpr int getDirect(float value) {
    return (value > 0) - (value < 0);
}
/// The quotient rounded away from zero. The real form does not round a value between -1 and 1.
int roundMod(int value, int div);
int roundMod(float value, float div);
/// The smallest power of two not below `x`, for up to 2^32; 0 for 0.
std::int64_t ccNextPOT(std::int64_t x);

// Ranges

template <class T>
constexpr bool isIncludeEqual(T value, T min, T max) {
    return min <= value && value <= max;
}
template <class T>
constexpr bool isInclude(T value, T min, T max) {
    return min < value && value < max;
}
/// Clamps; `min` wins when the bounds are crossed.
template <class T>
constexpr T getInRange(T value, T min, T max) {
    const T capped = value > max ? max : value;
    return capped < min ? min : capped;
}
constexpr float getRate(float value, float min_v, float max_v) {
    return (value - min_v) / (max_v - min_v);
}
constexpr float getMiddleValue(float rate, float min, float max) {
    return (max - min) * rate + min;
}

// Distances and vectors

/// The way covered in `interval_ms` at `speed` units a second.
constexpr float getDistance(float speed, int interval_ms) {
    return static_cast<float>(interval_ms) / 1000.0f * speed;
}
float getDistance(float x1, float y1, float x2, float y2);
void vectorAdd(float px, float py, float qx, float qy, float& x, float& y);
void vectorSub(float px, float py, float qx, float qy, float& x, float& y);
constexpr float vectorCrossProduct(float px, float py, float qx, float qy) {
    return px * qy - py * qx;
}

// Angles

constexpr float DegreesToRadians(float degrees) {
    return degrees * PI_DIV_180;
}
constexpr float RadiansToDegrees(float radians) {
    return radians / PI_DIV_180;
}
/// Into [0, 2π]: a whole turn stays a whole turn. Infinity gives 0.
float OpitimizeRadians(float radians);
float OpitimizeDegrees(float degrees);
/// The smaller angle between two directions, in [0, π].
float GetMinRadians(float src_angle, float dst_angle);
/// Whether `angle`, taken as it is, lies in the sweep from `startAngle` up to `endAngle`, which may cross 0.
bool RadiansInRange(float angle, float startAngle, float endAngle);

// Circles and sectors: (x, y, radius), and for a sector its two angles

bool includeRoundPoint(float sx, float sy, float sr, float px, float py);
bool intersectRound(float sx, float sy, float sr, float dx, float dy, float dr);
bool includeFanPoint(float sx, float sy, float sr, float dx, float dy, float startAngle, float endAngle);
bool intersectFanRound(float sx, float sy, float sr, float dx, float dy, float dr, float startAngle, float endAngle);
/// Tests the whole ray from the first point through the second. It misses a centre on the other side of direction 0.
bool LineInterCircle(float lx1, float ly1, float lx2, float ly2, float cx, float cy, float Radius);
bool intersectRoundLine(float rx, float ry, float r, float px, float py, float qx, float qy);

// Rectangles, spans and segments: by their corners or, where the name ends in 2, by origin and size

bool intersectRect(float sx1, float sy1, float sx2, float sy2, float dx1, float dy1, float dx2, float dy2);
bool intersectRect2(float sx1, float sy1, float sw, float sh, float dx1, float dy1, float dw, float dh);
bool includeRectPoint(float sx1, float sy1, float sx2, float sy2, float dx, float dy);
bool includeRectPoint2(float sx1, float sy1, float sw, float sh, float dx, float dy);
bool IsIntersect(float sx1, float sx2, float dx1, float dx2);
bool IsIntersect2(float sx1, float sw, float dx1, float dw);
/// Segments on one line count as touching even when they lie apart.
bool intersectLine(float p1_x, float p1_y, float p2_x, float p2_y, float q1_x, float q1_y, float q2_x, float q2_y);
/// Tests the four edges only: a segment wholly inside does not count.
bool intersectRectLine(float sx1, float sy1, float sx2, float sy2, float lpx, float lpy, float lqx, float lqy);

// Random points

/// One draw.
float RandomAngle(Random& rand);
/// A point on the circle. One draw.
void RandomPosInCycle(Random& rand, float x, float y, float r, float& px, float& py);
/// A point in the disc, more likely near the centre. Two draws: angle, then distance.
void RandomPosInRound(Random& rand, float x, float y, float r, float& px, float& py);

}  // namespace tarvex::CMath
