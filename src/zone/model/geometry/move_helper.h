#pragma once

#include <cstdint>

/// Packing of positions for messages, and the steering formulas that the zone and its clients share.
/// Distances are zone units, speeds are per second, directions are radians.
namespace tarvex::zone::MoveHelper {

// Both packings scale by 255, not 256, and truncate: peers and stored records depend on it.

/// A full turn is 255.
uint8_t ToDirectionD8(float d);
float ToDirectionF32(uint8_t d8);

/// Covers coordinates from 0 to 257; others wrap around.
uint16_t ToPos16(float x);
float ToPosF32(uint16_t x);

/// Rounds differently from MathVector::getDistance, so the two cannot stand in for each other.
float GetDistance(int intervalMS, float speedSEC);

/// The direction after turning from `curD` toward `dstD`, the shorter way round, for one interval. Not normalised.
float DirectionChange(float dstD, float curD, float turnSpeedSEC, int intervalMS);

/// Turns `direction` toward the target for one interval, then advances (sx, sy) along it.
void MoveToTargetTunning(float& sx, float& sy, float& direction, float targetX, float targetY, float speedSEC,
                         float turnSpeedSEC, int intervalMS);

/// How long a jump from height `z` lasts, in whole intervals and at least one. The rise stops above `z_limit` unless
/// that is 0. Without gravity nothing would ever land, so the answer is then one interval.
int CalculateFlyTimeMS(float z, float z_speed, float z_limit, float gravity, int intervalMS);

}  // namespace tarvex::zone::MoveHelper
