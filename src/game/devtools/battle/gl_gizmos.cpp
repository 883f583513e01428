/*
 * Collects debug shapes during a frame and draws them as lines once the camera has rendered. The
 * static calls find or create the component beside the main camera and queue a shape in one of
 * three lists. `OnPostRender` turns the lists into pairs of vertices and then empties them.
 * `ClearOld` runs both before queueing and before drawing, so shapes that were never drawn don't
 * pile up.
 */
#include "game/devtools/battle/gl_gizmos.h"

#include <algorithm>

#include "core/reflection/describe_members.h"
#include "core/util/singleton.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/immediate.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/time.h"

namespace tarvex::game {
namespace {

using engine::Color;
using engine::Entity;
using engine::Immediate;
using engine::Vec3;

// A full circle takes 360 / 12 = 30 segments.
constexpr float kStepDegrees = 12;
constexpr float kFullTurn = 360;
constexpr float kArrowHead = 0.5f;
constexpr int kArrowHeadDegrees = 14;

// Set by `GLGizmos::OnCreate` and read by `GetInstance`.
struct Shared {
    engine::Handle<GLGizmos> instance;
};

/// About the vertical.
Vec3 Turned(Vec3 arm, float degrees) {
    return engine::FromEuler({0, degrees, 0}) * arm;
}

void AddLine(Vec3 from, Vec3 to, Color color) {
    Immediate::Instance().Add(from, {}, color);
    Immediate::Instance().Add(to, {}, color);
}

void AddArc(const Entity& trans, float radios, float degree, Color color) {
    const Vec3 centre = trans.Position();
    // Beyond a full turn the rim would only be traced again. Halving puts the sector evenly on
    // both sides of the forward axis.
    const float half = std::clamp(degree, -kFullTurn, kFullTurn) / 2;
    const auto rim = [&](float angle) { return centre + Turned(trans.Forward() * radios, angle); };
    AddLine(centre, rim(-half), color);
    AddLine(centre, rim(half), color);
    // Whole steps run from the left edge, and the line after the loop closes the rest exactly at
    // the right edge. For 90 degrees `half` is 45: the steps start at -45, -33 and so on up to 27
    // and reach 39, then the last line spans 33 to 45. The two may overlap, but leave no gap.
    for (float angle = -half; angle < half - kStepDegrees + 1; angle += kStepDegrees) {
        AddLine(rim(angle), rim(angle + kStepDegrees), color);
    }
    AddLine(rim(half - kStepDegrees), rim(half), color);
}

void AddCube(const Entity& trans, Vec3 size, Color color) {
    // `size.y` is the depth and goes to the z axis; the height is `size.z`, used below.
    const float x = size.x / 2, z = size.y / 2;
    const Vec3 base[] = {{-x, 0, z}, {-x, 0, -z}, {x, 0, -z}, {x, 0, z}};
    const auto corner = [&](int i, float height) {
        // The modulo makes corner 4 corner 0 again, which closes both rings. Rotation comes after
        // the height is added, so the box tilts with its entity.
        return trans.Position() + trans.Rotation() * (base[i % std::ssize(base)] + height * engine::kUp);
    };
    for (int i = 0; i < std::ssize(base); ++i) {
        AddLine(corner(i, 0), corner(i + 1, 0), color);
        AddLine(corner(i, size.z), corner(i + 1, size.z), color);
        AddLine(corner(i, 0), corner(i, size.z), color);
    }
}

}  // namespace

void GLGizmos::Describe() {
    using T = GLGizmos;
    Class<T, Component>("GLGizmos")
        .StaticMethod("GetInstance", &T::GetInstance)
        .StaticMethod("DrawLine", &T::DrawLine)
        .StaticMethod("DrawDirectLine", &T::DrawDirectLine)
        .StaticMethod("DrawSphere", &T::DrawSphere)
        .StaticMethod("DrawArc", &T::DrawArc)
        .StaticMethod("DrawCube", &T::DrawCube);
}

// Adding the component is enough to set `shared.instance`, because `OnCreate` stores itself there.
// The camera is looked up only while no instance is known.
GLGizmos* GLGizmos::GetInstance() {
    Shared& shared = Singleton<Shared>::Get();
    const engine::Camera* camera = shared.instance ? nullptr : engine::Camera::Main();
    if (camera) camera->GetEntity().Add<GLGizmos>();
    return shared.instance.Get();
}

void GLGizmos::OnCreate() {
    Singleton<Shared>::Get().instance = this;
    material_ = MakeRef<engine::Material>(engine::shaders::kBlended);
}

template <class Shape>
void GLGizmos::Queue(std::vector<Shape> GLGizmos::* shapes, Shape shape) {
    GLGizmos* gizmos = GetInstance();
    if (!gizmos) return;
    // Has to come before the push: it drops stale shapes and, if the lists are then empty, dates
    // them to this frame.
    gizmos->ClearOld();
    (gizmos->*shapes).push_back(std::move(shape));
}

void GLGizmos::DrawLine(Vec3 startPos, Vec3 endPos, Color color) {
    Queue(&GLGizmos::lines_, {startPos, endPos, color});
}

void GLGizmos::DrawDirectLine(Vec3 begin, Vec3 end, Color lineColor, Color arrowColor) {
    // A zero vector can't be normalized, so an arrow without length gets no head. From (0, 0, 0)
    // to (0, 0, 10) `back` is (0, 0, -0.5), and the shaft ends at 9.5, where the head begins.
    const Vec3 back = begin == end ? Vec3(0) : glm::normalize(begin - end) * kArrowHead;
    // 29 lines, one degree apart, make the head look like a filled fan.
    for (int degrees = -kArrowHeadDegrees; degrees <= kArrowHeadDegrees; ++degrees) {
        DrawLine(end + Turned(back, static_cast<float>(degrees)), end, arrowColor);
    }
    DrawLine(begin, end + back, lineColor);
}

// Queued as separate lines around a fixed point, so unlike an arc or a cube it doesn't follow an
// entity.
void GLGizmos::DrawSphere(Vec3 pos, float radios, Color color) {
    const auto rim = [&](float angle) { return pos + Turned(engine::kRight * radios, angle); };
    for (float angle = 0; angle < kFullTurn; angle += kStepDegrees) {
        DrawLine(rim(angle), rim(angle + kStepDegrees), color);
    }
}

void GLGizmos::DrawArc(Entity* trans, float radios, float degree, Color color) {
    Queue(&GLGizmos::arcs_, {trans, radios, degree, color});
}

void GLGizmos::DrawCube(Entity* trans, Vec3 size, Color color) {
    Queue(&GLGizmos::cubes_, {trans, size, color});
}

void GLGizmos::OnPostRender() {
    ClearOld();
    Immediate& pen = Immediate::Instance();
    pen.Apply(*material_);
    pen.Begin(engine::Topology::Lines);
    for (const auto& [startPos, endPos, color] : lines_) AddLine(startPos, endPos, color);
    for (const auto& [trans, radios, degree, color] : arcs_) {
        // The handle is checked at drawing time because the entity may have gone since the shape
        // was queued.
        if (trans) AddArc(*trans, radios, degree, color);
    }
    for (const auto& [trans, size, color] : cubes_) {
        if (trans) AddCube(*trans, size, color);
    }
    pen.End();
    Clear();
}

void GLGizmos::Clear() {
    lines_.clear();
    arcs_.clear();
    cubes_.clear();
}

// Shapes survive into the frame after the oldest one was queued, then all go together. With
// `oldest_` at 10 they are kept in frame 11 and cleared in frame 12, even those added in 11.
void GLGizmos::ClearOld() {
    const int64_t frame = engine::Time::FrameCount();
    if (frame > oldest_ + 1) Clear();
    if (lines_.empty() && arcs_.empty() && cubes_.empty()) oldest_ = frame;
}

}  // namespace tarvex::game
