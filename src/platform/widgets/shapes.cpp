/*
 * Collects textured triangles in batches and trims them with straight cuts. A rectangle is four
 * such cuts and a sector is one or two for each half turn, all made by Keep, which hands each
 * triangle to CutTriangle. Cuts change the stored triangles for good, so quads added later are not
 * affected by them.
 */
#include "platform/widgets/shapes.h"

#include <algorithm>
#include <numbers>

namespace tarvex::widgets {
namespace {

using engine::Vertex;

float Distance(HalfPlane side, const Vertex& vertex) {
    return glm::dot(side, Vec3(Vec2(vertex.position), 1));
}

/// Appends what is left of a triangle: nothing, a triangle, or two that make a quadrangle.
void CutTriangle(const Vertex* corners, HalfPlane side, std::vector<Vertex>& kept) {
    // One line through a triangle leaves at most four corners.
    Vertex outline[4];
    int count = 0;
    for (int i = 0; i < 3; ++i) {
        const Vertex& from = corners[i];
        const Vertex& to = corners[(i + 1) % 3];
        const float a = Distance(side, from);
        const float b = Distance(side, to);
        if (a >= 0) outline[count++] = from;
        if ((a >= 0) != (b >= 0)) {
            // The distances lie on different sides of zero, so the divisor cannot be 0. With a = 3
            // and b = -1 the crossing is at 0.75 of the edge.
            const float t = a / (a - b);
            outline[count++] = {glm::mix(from.position, to.position, t), glm::mix(from.uv, to.uv, t), from.color};
        }
    }
    // A fan from the first corner: four corners give two triangles, fewer than three give none.
    for (int i = 2; i < count; ++i) kept.insert(kept.end(), {outline[0], outline[i - 1], outline[i]});
}

/// The half turn that follows the hand of a clock which has gone `share` of the way round `centre`.
HalfPlane HalfTurnAfter(Vec2 centre, float share) {
    const float angle = share * 2 * std::numbers::pi_v<float>;
    // With y upwards, share 0 gives (1, 0), the right half, and share 0.25 gives (0, -1), the
    // lower half.
    const Vec2 normal(std::cos(angle), -std::sin(angle));
    return {normal, -glm::dot(normal, centre)};
}

}  // namespace

void Shapes::AddQuad(const Ref<engine::Texture>& texture, const Rect& area, const Rect& uv, Color color) {
    if (area.width <= 0 || area.height <= 0) return;
    // Only the last batch is extended, since joining an earlier one with the same texture would
    // change the drawing order.
    if (batches_.empty() || batches_.back().texture != texture) batches_.push_back({texture, {}});
    const auto corner = [&](float x, float y) {
        return Vertex{
            {area.x + x * area.width, area.y + y * area.height, 0}, {uv.x + x * uv.width, uv.y + y * uv.height}, color};
    };
    const Vertex a = corner(0, 0), b = corner(1, 0), c = corner(1, 1), d = corner(0, 1);
    std::vector<Vertex>& corners = batches_.back().corners;
    corners.insert(corners.end(), {a, b, c, a, c, d});
}

void Shapes::Append(const Shapes& other) {
    batches_.insert(batches_.end(), other.batches_.begin(), other.batches_.end());
}

void Shapes::Keep(HalfPlane side) {
    for (Batch& batch : batches_) {
        // A batch wholly on the kept side, or empty, is left as it is without a new allocation.
        if (std::ranges::all_of(batch.corners, [&](const Vertex& each) { return Distance(side, each) >= 0; })) continue;
        std::vector<Vertex> kept;
        kept.reserve(batch.corners.size());
        for (size_t i = 0; i < batch.corners.size(); i += 3) CutTriangle(&batch.corners[i], side, kept);
        batch.corners = std::move(kept);
    }
}

void Shapes::KeepInside(const Rect& rect, const engine::Mat4& transform) {
    // These are the rows of the transform written as half planes: their distance for a point is
    // its transformed x or y. Subtracting an edge of the rectangle makes that edge the zero line.
    // Column 2 is left out because the quads lie at z 0.
    const HalfPlane x(transform[0].x, transform[1].x, transform[3].x);
    const HalfPlane y(transform[0].y, transform[1].y, transform[3].y);
    const HalfPlane one(0, 0, 1);
    Keep(x - one * rect.x);
    Keep(one * (rect.x + rect.width) - x);
    Keep(y - one * rect.y);
    Keep(one * (rect.y + rect.height) - y);
}

void Shapes::KeepSector(Vec2 centre, float share) {
    // More than half a turn is not convex, so the two halves are cut apart.
    constexpr float kHalf = 0.5f;
    // The copy must be taken before this object is cut. For share 0.75, this object keeps the
    // right half and the copy keeps the lower left quarter.
    Shapes secondHalf = share > kHalf ? *this : Shapes();
    secondHalf.Keep(-HalfTurnAfter(centre, 0));
    secondHalf.Keep(-HalfTurnAfter(centre, share));
    Keep(HalfTurnAfter(centre, 0));
    if (share < kHalf) Keep(-HalfTurnAfter(centre, share));
    Append(secondHalf);
}

}  // namespace tarvex::widgets
