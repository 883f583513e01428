#pragma once

#include <optional>

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// Scene space is left-handed: x points right, y up and z forward. Angles are degrees.
// Screen points are pixels from the bottom-left corner.
namespace tarvex::engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

inline constexpr Vec3 kRight{1, 0, 0};
inline constexpr Vec3 kUp{0, 1, 0};
inline constexpr Vec3 kForward{0, 0, 1};
inline constexpr Quat kNoRotation{1, 0, 0, 0};

/// A colour with straight (not premultiplied) alpha; channels run from 0 to 1.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    bool operator==(const Color&) const = default;
};

/// A half-line. `direction` has length 1.
struct Ray {
    Vec3 origin{0};
    Vec3 direction = kForward;

    Vec3 PointAt(float distance) const { return origin + direction * distance; }
};

Color Mix(Color from, Color to, float t);

/// The rotation that turns about z, then about x, then about y.
Quat FromEuler(Vec3 degrees);
/// The inverse of FromEuler, each angle in [0, 360).
Vec3 ToEuler(Quat rotation);
/// The rotation that turns kForward to `forward` and keeps kUp as near to `up` as it can.
Quat LookRotation(Vec3 forward, Vec3 up = kUp);
/// Interpolates along the shorter arc.
Quat Slerp(Quat from, Quat to, float t);
/// Scales, then rotates, then moves.
Mat4 Compose(Vec3 position, Quat rotation, Vec3 scale);
/// The turn from one angle to another by the shorter way, in [-180, 180].
float AngleBetween(float fromDegrees, float toDegrees);
/// How far along `ray` it meets the plane through `point`; nothing when it never does.
std::optional<float> IntersectPlane(const Ray& ray, Vec3 point, Vec3 normal);

}  // namespace tarvex::engine
