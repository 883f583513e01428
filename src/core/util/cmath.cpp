/*
 * Works out integer steps, angles, hit tests and random points for the plane. The tests for
 * sectors and segments are built from smaller ones: a distance check that rules out far shapes,
 * then a direction or ray check. Directions pass through Normalize first, so that they can be
 * compared as plain numbers. The functions keep no state; the random ones advance the generator
 * they are given, so the order of draws is part of the result.
 */
#include "core/util/cmath.h"

#include <algorithm>
#include <cmath>

#include "core/util/numbers.h"
#include "core/util/random.h"

namespace tarvex::CMath {
namespace {

// The cap takes hold from 2048 squared, 4194304, upwards.
constexpr int kLargestRoot = 2047;
constexpr float kDegreesPerTurn = 360;
/// Up to here angles are reduced turn by turn, whose rounding recordings depend on.
constexpr float kMostTurnsToSubtract = 4096;

float Square(float value) {
    return value * value;
}
float DistanceSquared(float x1, float y1, float x2, float y2) {
    return Square(x1 - x2) + Square(y1 - y2);
}
float Direction(float x, float y) {
    return OpitimizeRadians(Atan2(y, x));
}

float Normalize(float angle, float turn) {
    // Infinity has to leave here, because no number of turns would bring it into range.
    if (std::isinf(angle)) return 0;
    // A large float may not change when a turn is taken off: near 1e10 neighbouring values lie
    // 1024 apart, so subtracting 360 would loop forever. The remainder keeps its sign, and the
    // loops below still lift a negative one: -90 degrees becomes 270.
    if (std::fabs(angle) > kMostTurnsToSubtract * turn) angle = std::fmod(angle, turn);
    while (angle > turn) angle -= turn;
    while (angle < 0) angle += turn;
    return angle;
}

/// The angles of a sector, with the end moved on by a turn when it crosses direction 0.
struct Sweep {
    // In degrees, 350 to 10 becomes 350 to 370, with 10 kept as pastZero. A sweep from 0 to a
    // whole turn stays as it is and covers the full circle, because Normalize does not fold a
    // whole turn to 0.
    Sweep(float startAngle, float endAngle) : start(OpitimizeRadians(startAngle)), end(OpitimizeRadians(endAngle)) {
        if (end < start) {
            pastZero = end;
            end += PI_MUL_2;
        }
    }

    // In that sweep an angle of 5 lies before pastZero and is tested as 365. Without a crossing,
    // pastZero is minus infinity and no angle is moved.
    bool Includes(float angle) const { return isIncludeEqual(angle < pastZero ? angle + PI_MUL_2 : angle, start, end); }

    float start;
    float end;
    float pastZero = -INFINITY;
};

}  // namespace

float Sin(float radians) {
    return static_cast<float>(std::sin(double{radians}));
}
float Cos(float radians) {
    return static_cast<float>(std::cos(double{radians}));
}
float Atan2(float y, float x) {
    return static_cast<float>(std::atan2(double{y}, double{x}));
}

int sqrt(int i) {
    return i <= 0 ? 0 : std::min(ToInt(std::sqrt(static_cast<double>(i))), kLargestRoot);
}

int Remainder(int dividend, int divisor) {
    return divisor == 0 ? dividend : RemainderOrZero(dividend, divisor);
}

int cycNum(int value, int d, int max) {
    const int sum = value + d;
    // For value 1, d -3 and max 5 the sum -2 becomes 3. A sum of -5 has remainder 0 and becomes 5,
    // which the outer remainder brings back to 0.
    return Remainder(sum < 0 ? Remainder(sum, max) + max : sum, max);
}

int cycMod(int value, int div) {
    return DivideOrZero(value, div) - (value < 0 ? 1 : 0);
}

int roundMod(int value, int div) {
    // 7 by 5 gives 1 and a rest, hence 2; -7 gives -2; 10 divides evenly and stays 2.
    return DivideOrZero(value, div) + (Remainder(value, div) != 0 ? getDirect(value) : 0);
}

int roundMod(float value, float div) {
    // 7.5 by 2 gives 3 and a rest, hence 4. The sign is taken from the whole part of the value,
    // which is 0 for 0.5, so nothing is added there.
    return ToInt(value / div) + (std::fmod(value, div) != 0 ? getDirect(ToInt(value)) : 0);
}

std::int64_t ccNextPOT(std::int64_t x) {
    // Taking 1 off first keeps a power of two as it is. The shifts then fill every bit below the
    // highest: 5 becomes 4, then 7, and the final 1 makes 8. For 0 all bits are set, and adding 1
    // gives 0.
    std::int64_t bits = x - 1;
    for (const int shift : {1, 2, 4, 8, 16}) bits |= bits >> shift;
    return bits + 1;
}

float getDistance(float x1, float y1, float x2, float y2) {
    return std::sqrt(DistanceSquared(x1, y1, x2, y2));
}

// The inputs are copies, so the results may go into the same variables they came from.
void vectorAdd(float px, float py, float qx, float qy, float& x, float& y) {
    x = px + qx;
    y = py + qy;
}

void vectorSub(float px, float py, float qx, float qy, float& x, float& y) {
    x = px - qx;
    y = py - qy;
}

float OpitimizeRadians(float radians) {
    return Normalize(radians, PI_MUL_2);
}
float OpitimizeDegrees(float degrees) {
    return Normalize(degrees, kDegreesPerTurn);
}

float GetMinRadians(float src_angle, float dst_angle) {
    const float between = std::fabs(OpitimizeRadians(src_angle) - OpitimizeRadians(dst_angle));
    // 350 and 10 degrees lie 340 apart one way, so the answer is the other way round, 20.
    return between > PI_F ? PI_MUL_2 - between : between;
}

bool RadiansInRange(float angle, float startAngle, float endAngle) {
    return Sweep(startAngle, endAngle).Includes(angle);
}

bool includeRoundPoint(float sx, float sy, float sr, float px, float py) {
    return DistanceSquared(sx, sy, px, py) <= Square(sr);
}

bool intersectRound(float sx, float sy, float sr, float dx, float dy, float dr) {
    // Two circles meet when one centre lies within the sum of the radii of the other: radii 2 and
    // 3 still touch at distance 5.
    return includeRoundPoint(sx, sy, sr + dr, dx, dy);
}

bool includeFanPoint(float sx, float sy, float sr, float dx, float dy, float startAngle, float endAngle) {
    if (DistanceSquared(dx, dy, sx, sy) > Square(sr)) return false;
    return RadiansInRange(Direction(dx - sx, dy - sy), startAngle, endAngle);
}

bool intersectFanRound(float sx, float sy, float sr, float dx, float dy, float dr, float startAngle, float endAngle) {
    // Needed before the edge tests, which follow each edge as an endless ray and would hit circles
    // far beyond the radius.
    if (DistanceSquared(dx, dy, sx, sy) > Square(sr + dr)) return false;
    const Sweep sweep(startAngle, endAngle);
    const auto edgeMeetsCircle = [&](float angle) {
        return LineInterCircle(sx, sy, sx + Cos(angle) * sr, sy + Sin(angle) * sr, dx, dy, dr);
    };
    // The circle meets the sector if its centre lies in the sweep or if it reaches over one of the
    // two straight edges.
    return sweep.Includes(Direction(dx - sx, dy - sy)) || edgeMeetsCircle(sweep.start) || edgeMeetsCircle(sweep.end);
}

bool LineInterCircle(float lx1, float ly1, float lx2, float ly2, float cx, float cy, float Radius) {
    const float rayX = lx2 - lx1, rayY = ly2 - ly1;
    const float centreX = cx - lx1, centreY = cy - ly1;
    // How far along the ray the point nearest to the centre lies; negative if it is behind the
    // start.
    const float projection = (centreX * rayX + centreY * rayY) / getDistance(lx2, ly2, lx1, ly1);
    // By Pythagoras, the squared distance from centre to line is the squared distance to the start
    // less the squared projection. A ray along +x from the origin, centre (3, 4) and radius 4 give
    // 16 - 25 + 9 = 0, which just touches.
    if (Square(Radius) - DistanceSquared(cx, cy, lx1, ly1) + Square(projection) < 0) return false;
    // Squaring lost the sign of the projection, so a circle behind the start gets this far. It is
    // dropped here for lying a quarter turn or more off the ray.
    return std::fabs(Direction(rayX, rayY) - Direction(centreX, centreY)) < PI_DIV_2;
}

bool intersectRoundLine(float rx, float ry, float r, float px, float py, float qx, float qy) {
    // Bounds the endless ray by the segment's length: for length 10 and radius 2, a centre more
    // than 12 from p is out.
    if (DistanceSquared(rx, ry, px, py) > Square(getDistance(px, py, qx, qy) + r)) return false;
    return LineInterCircle(px, py, qx, qy, rx, ry, r);
}

bool intersectRect(float sx1, float sy1, float sx2, float sy2, float dx1, float dy1, float dx2, float dy2) {
    return IsIntersect(sx1, sx2, dx1, dx2) && IsIntersect(sy1, sy2, dy1, dy2);
}

bool intersectRect2(float sx1, float sy1, float sw, float sh, float dx1, float dy1, float dw, float dh) {
    return IsIntersect2(sx1, sw, dx1, dw) && IsIntersect2(sy1, sh, dy1, dh);
}

bool includeRectPoint(float sx1, float sy1, float sx2, float sy2, float dx, float dy) {
    return isIncludeEqual(dx, sx1, sx2) && isIncludeEqual(dy, sy1, sy2);
}

bool includeRectPoint2(float sx1, float sy1, float sw, float sh, float dx, float dy) {
    return includeRectPoint(sx1, sy1, sx1 + sw, sy1 + sh, dx, dy);
}

bool IsIntersect(float sx1, float sx2, float dx1, float dx2) {
    // Spans are apart only if one ends before the other begins, so 0 to 2 and 2 to 5 meet. The
    // ends of each span must come in ascending order.
    return !(sx2 < dx1 || sx1 > dx2);
}

bool IsIntersect2(float sx1, float sw, float dx1, float dw) {
    return IsIntersect(sx1, sx1 + sw, dx1, dx1 + dw);
}

bool intersectLine(float p1_x, float p1_y, float p2_x, float p2_y, float q1_x, float q1_y, float q2_x, float q2_y) {
    // Each pair has one sign when the ends of one segment lie on both sides of the other's line.
    const float a = vectorCrossProduct(q2_x - q1_x, q2_y - q1_y, p1_x - q1_x, p1_y - q1_y);
    // The factors stand in the opposite order to those of a, which flips the sign. Ends on
    // opposite sides therefore give a product above 0: for p from (0, 0) to (2, 2) and q from (0,
    // 2) to (2, 0), both a and b are -4.
    const float b = vectorCrossProduct(p2_x - q1_x, p2_y - q1_y, q2_x - q1_x, q2_y - q1_y);
    const float c = vectorCrossProduct(p2_x - p1_x, p2_y - p1_y, q1_x - p1_x, q1_y - p1_y);
    const float d = vectorCrossProduct(q2_x - p1_x, q2_y - p1_y, p2_x - p1_x, p2_y - p1_y);
    // A product of 0 means that an end lies on the other's line, which passes this half of the
    // test.
    return a * b >= 0 && c * d >= 0;
}

bool intersectRectLine(float sx1, float sy1, float sx2, float sy2, float lpx, float lpy, float lqx, float lqy) {
    const auto crosses = [&](float x1, float y1, float x2, float y2) {
        return intersectLine(x1, y1, x2, y2, lpx, lpy, lqx, lqy);
    };
    // Goes round the rectangle edge by edge and stops at the first one met.
    return crosses(sx1, sy1, sx2, sy1) || crosses(sx2, sy1, sx2, sy2) || crosses(sx2, sy2, sx1, sy2) ||
           crosses(sx1, sy2, sx1, sy1);
}

float RandomAngle(Random& rand) {
    return static_cast<float>(rand.NextDouble()) * PI_MUL_2;
}

void RandomPosInCycle(Random& rand, float x, float y, float r, float& px, float& py) {
    const float angle = RandomAngle(rand);
    px = x + Cos(angle) * r;
    py = y + Sin(angle) * r;
}

void RandomPosInRound(Random& rand, float x, float y, float r, float& px, float& py) {
    const float angle = RandomAngle(rand);
    // The distance grows in step with the draw: 0.5 gives half the radius, though the disc within
    // that holds just a quarter of the area. Drawing it before the angle would give other points
    // for the same seed.
    const float distance = static_cast<float>(rand.NextDouble()) * r;
    px = x + distance * Cos(angle);
    py = y + distance * Sin(angle);
}

}  // namespace tarvex::CMath
