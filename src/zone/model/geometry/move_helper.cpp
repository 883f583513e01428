/*
 * Packs directions and positions into small integers, and steps steering and jumps forward one
 * interval at a time. GetDistance supplies the change per interval for turning, rising and falling
 * alike, while the step along the plane goes through MathVector.
 */
#include "zone/model/geometry/move_helper.h"

#include <cmath>
#include <limits>

#include "core/util/cmath.h"
#include "core/util/numbers.h"
#include "zone/model/geometry/math_vector.h"

namespace tarvex::zone::MoveHelper {

namespace {
constexpr float kPackingScale = 255.0f;
constexpr float kFullTurn = CMath::PI_MUL_2;
}  // namespace

uint8_t ToDirectionD8(float d) {
    // Half a turn gives 0.5 * 255 = 127.5 and is stored as 127, so it unpacks slightly short of
    // half a turn.
    return static_cast<uint8_t>(ToInt(CMath::OpitimizeRadians(d) / kFullTurn * kPackingScale));
}

float ToDirectionF32(uint8_t d8) {
    return d8 * kFullTurn / kPackingScale;
}

uint16_t ToPos16(float x) {
    // 1.5 becomes 382.5 and is stored as 382, which unpacks to about 1.498.
    return static_cast<uint16_t>(ToInt(x * kPackingScale));
}

float ToPosF32(uint16_t x) {
    return x / kPackingScale;
}

float GetDistance(int intervalMS, float speedSEC) {
    return static_cast<float>(intervalMS) * speedSEC / 1000.0f;
}

float DirectionChange(float dstD, float curD, float turnSpeedSEC, int intervalMS) {
    const float maxTurn = GetDistance(intervalMS, turnSpeedSEC);
    const float wanted = CMath::OpitimizeRadians(dstD) + kFullTurn;
    const float current = CMath::OpitimizeRadians(curD) + kFullTurn;
    const float direct = std::abs(wanted - current);
    const float around = kFullTurn - direct;
    // For normalised directions 6.2 (current) and 0.1 (wanted), direct is 6.1 and around about
    // 0.18, so the turn goes through zero and the angle grows although the wanted value is
    // smaller.
    const bool throughZero = direct > around;
    if ((throughZero ? around : direct) <= maxTurn) return dstD;
    return (wanted > current) != throughZero ? curD + maxTurn : curD - maxTurn;
}

void MoveToTargetTunning(float& sx, float& sy, float& direction, float targetX, float targetY, float speedSEC,
                         float turnSpeedSEC, int intervalMS) {
    const float toTarget = MathVector::getDegree(targetX - sx, targetY - sy);
    // Turning comes first, so the step below already uses the new direction.
    direction = DirectionChange(toTarget, direction, turnSpeedSEC, intervalMS);
    MathVector::movePolar(sx, sy, direction, speedSEC, intervalMS);
}

int CalculateFlyTimeMS(float z, float z_speed, float z_limit, float gravity, int intervalMS) {
    if (!(gravity > 0) || intervalMS <= 0) return intervalMS;
    const float speedLoss = GetDistance(intervalMS, gravity);
    // Keeps the last addition to timeMS within int.
    const int longestMS = std::numeric_limits<int>::max() - intervalMS;
    int timeMS = intervalMS;
    for (; timeMS <= longestMS; timeMS += intervalMS) {
        z += GetDistance(intervalMS, z_speed);
        // Written as a negation so that a height that is not a number also ends the loop.
        if (!(z > 0)) break;
        // The rise is cut before gravity is taken off, so the fall starts with the next interval.
        if (z > z_limit && z_speed > 0 && z_limit != 0) z_speed = 0;
        z_speed -= speedLoss;
    }
    return timeMS;
}

}  // namespace tarvex::zone::MoveHelper
