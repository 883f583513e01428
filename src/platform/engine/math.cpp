/*
 * Converts between angles, rotations, directions and matrices, without shared state. FromEuler
 * fixes the order of the turns, and ToEuler reads its matrix elements by that same order, so the
 * two must change together.
 */
#include "platform/engine/math.h"

#include <cmath>

namespace tarvex::engine {
namespace {

constexpr float kFullTurn = 360;
constexpr float kTiny = 1e-6f;

// For example, -90 degrees becomes 270, while -0.00005 becomes 0.
float ToPositiveDegrees(float radians) {
    // Rounding noise just below zero must not read as a nearly full turn.
    constexpr float kNoise = 1e-4f;
    const float degrees = glm::degrees(radians);
    return degrees < -kNoise ? degrees + kFullTurn : std::fmax(degrees, 0.0f);
}

}  // namespace

Color Mix(Color from, Color to, float t) {
    return {glm::mix(from.r, to.r, t), glm::mix(from.g, to.g, t), glm::mix(from.b, to.b, t), glm::mix(from.a, to.a, t)};
}

Quat FromEuler(Vec3 degrees) {
    const Vec3 angles = glm::radians(degrees);
    // The rightmost factor acts first.
    return glm::angleAxis(angles.y, kUp) * glm::angleAxis(angles.x, kRight) * glm::angleAxis(angles.z, kForward);
}

Vec3 ToEuler(Quat rotation) {
    const glm::mat3 m = glm::mat3_cast(rotation);
    // The third column is the turned forward axis: (sin yaw * cos pitch, -sin pitch, cos yaw * cos
    // pitch). The length of its horizontal part is never negative, which keeps pitch between -90
    // and 90 before the wrap.
    const float cosPitch = std::hypot(m[2].x, m[2].z);
    const float pitch = std::atan2(-m[2].y, cosPitch);
    // Looking straight up or down, yaw and roll turn about the same axis; yaw takes all of it.
    constexpr float kPole = 1e-4f;
    const bool atPole = cosPitch < kPole;
    // At pitch 90 only yaw minus roll can be told: yaw 30 with roll 10 comes back as yaw 20, roll
    // 0.
    const float yaw = atPole ? std::atan2(-m[0].z, m[0].x) : std::atan2(m[2].x, m[2].z);
    const float roll = atPole ? 0.0f : std::atan2(m[0].y, m[1].y);
    return {ToPositiveDegrees(pitch), ToPositiveDegrees(yaw), ToPositiveDegrees(roll)};
}

Quat LookRotation(Vec3 forward, Vec3 up) {
    if (glm::length(forward) < kTiny) return kNoRotation;
    const Vec3 z = glm::normalize(forward);
    Vec3 x = glm::cross(up, z);
    // `up` is parallel to the view or zero. kRight less its share along z serves, unless z itself
    // lies near kRight; then kUp cannot be parallel to it.
    if (glm::length(x) < kTiny) x = std::fabs(z.x) < 0.5f ? kRight - z * z.x : glm::cross(kUp, z);
    x = glm::normalize(x);
    return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

Quat Slerp(Quat from, Quat to, float t) {
    return glm::normalize(glm::slerp(from, to, t));
}

Mat4 Compose(Vec3 position, Quat rotation, Vec3 scale) {
    const glm::mat3 axes = glm::mat3_cast(rotation);
    return {Vec4(axes[0] * scale.x, 0), Vec4(axes[1] * scale.y, 0), Vec4(axes[2] * scale.z, 0), Vec4(position, 1)};
}

float AngleBetween(float fromDegrees, float toDegrees) {
    // From 350 to 10 the difference is -340, which the remainder turns into 20.
    return std::remainder(toDegrees - fromDegrees, kFullTurn);
}

std::optional<float> IntersectPlane(const Ray& ray, Vec3 point, Vec3 normal) {
    const float approach = glm::dot(ray.direction, normal);
    if (std::fabs(approach) < kTiny) return std::nullopt;
    const float distance = glm::dot(point - ray.origin, normal) / approach;
    // The plane lies behind the ray's origin.
    if (distance < 0) return std::nullopt;
    return distance;
}

}  // namespace tarvex::engine
