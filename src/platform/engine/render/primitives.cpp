/*
 * Builds the simple shapes in code and hands out one shared mesh for each. PrimitiveMesh looks in
 * a table and calls Build only the first time a shape is asked for. Flat faces come from
 * AddSquare; round shapes come from AddBand, which turns a piece of an outline about the y axis.
 * All shapes are centred on the origin and measure 1 along the directions in which they extend.
 */
#include "platform/engine/render/primitives.h"

#include <array>
#include <cmath>
#include <numbers>

#include "core/util/singleton.h"
#include "platform/engine/render/mesh.h"

namespace tarvex::engine {
namespace {

constexpr int kSegments = 24;
constexpr int kSphereRings = 12;
constexpr float kRadius = 0.5f;
constexpr float kPi = std::numbers::pi_v<float>;

struct SharedMeshes {
    // Indexed by the value of the shape, so Cone must remain the highest. The slot of None stays
    // empty.
    std::array<Ref<Mesh>, static_cast<size_t>(Primitive::Cone) + 1> byShape;
};

/// A point of the outline that is turned about the y axis, as distance from the axis and height.
struct OutlinePoint {
    Vec2 position;
    Vec2 normal;
    float v;
};

void AddSquare(Geometry& geometry, Vec3 normal, Vec3 up, float distance) {
    // The normal and `up` must be unit vectors at right angles. Swapping the factors would reverse
    // the order of the corners, and the square would face the other way.
    const Vec3 right = glm::cross(normal, up);
    const auto corner = [&](float u, float v) {
        return Vertex{normal * distance + right * (u - 0.5f) + up * (v - 0.5f), {u, v}, {}, normal};
    };
    geometry.AddQuad(corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1));
}

void AddBand(Geometry& geometry, const OutlinePoint& lower, const OutlinePoint& upper) {
    const auto turned = [](const OutlinePoint& point, int segment) {
        // The last segment ends at u = 24 / 24 = 1 and not back at 0, so a texture closes at the
        // seam instead of running backwards across one quad.
        const float u = static_cast<float>(segment) / kSegments;
        const Vec3 outward(std::cos(u * 2 * kPi), 0, std::sin(u * 2 * kPi));
        return Vertex{outward * point.position.x + kUp * point.position.y,
                      {u, point.v},
                      {},
                      outward * point.normal.x + kUp * point.normal.y};
    };
    for (int i = 0; i < kSegments; ++i)
        geometry.AddQuad(turned(lower, i), turned(lower, i + 1), turned(upper, i + 1), turned(upper, i));
}

/// A band that is straight from `from` to `to`, with sharp edges.
void AddStraightBand(Geometry& geometry, Vec2 from, Vec2 to) {
    // The normal points to the right of the way from `from` to `to`, so outlines must run from the
    // bottom of the axis outwards and up. From (0, -0.5) to (0.5, -0.5) it is (0, -1), which faces
    // down.
    const Vec2 normal = glm::normalize(Vec2(to.y - from.y, from.x - to.x));
    AddBand(geometry, {from, normal, 0}, {to, normal, 1});
}

void AddSphere(Geometry& geometry) {
    const auto ring = [](int index) {
        const float v = static_cast<float>(index) / kSphereRings;
        // Runs from the bottom pole at v 0 over the equator at 0.5 to the top at 1. Neighbouring
        // bands get the same normals where they meet, which makes the shading smooth.
        const Vec2 normal(std::sin(v * kPi), -std::cos(v * kPi));
        return OutlinePoint{normal * kRadius, normal, v};
    };
    for (int i = 0; i < kSphereRings; ++i) AddBand(geometry, ring(i), ring(i + 1));
}

Geometry Build(Primitive shape) {
    Geometry geometry;
    switch (shape) {
        case Primitive::None: break;
        case Primitive::Quad: AddSquare(geometry, -kForward, kUp, 0); break;
        case Primitive::Plane: AddSquare(geometry, kUp, kForward, 0); break;
        case Primitive::Cube:
            for (const Vec3 side : {kForward, -kForward, kRight, -kRight}) AddSquare(geometry, side, kUp, kRadius);
            // The lids need another `up`, since kUp is parallel to their normal and the cross
            // product would be zero.
            for (const Vec3 lid : {kUp, -kUp}) AddSquare(geometry, lid, kForward, kRadius);
            break;
        case Primitive::Sphere: AddSphere(geometry); break;
        case Primitive::Cylinder:
            AddStraightBand(geometry, {0, -kRadius}, {kRadius, -kRadius});
            AddStraightBand(geometry, {kRadius, -kRadius}, {kRadius, kRadius});
            AddStraightBand(geometry, {kRadius, kRadius}, {0, kRadius});
            break;
        case Primitive::Cone:
            AddStraightBand(geometry, {0, -kRadius}, {kRadius, -kRadius});
            AddStraightBand(geometry, {kRadius, -kRadius}, {0, kRadius});
            break;
    }
    return geometry;
}

}  // namespace

Ref<Mesh> PrimitiveMesh(Primitive shape) {
    if (shape == Primitive::None) return nullptr;
    // A reference to the slot, so that the assignment below fills the table. Callers share the
    // mesh, and a change to its geometry shows wherever the shape is used.
    Ref<Mesh>& mesh = At(Singleton<SharedMeshes>::Get().byShape, static_cast<int>(shape));
    if (!mesh) mesh = MakeRef<Mesh>(Build(shape));
    return mesh;
}

}  // namespace tarvex::engine
