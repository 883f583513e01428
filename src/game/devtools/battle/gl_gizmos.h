#pragma once

#include <cstdint>
#include <vector>

#include "core/util/ref.h"
#include "platform/engine/math.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {
class Material;
}

namespace tarvex::game {

/// Coloured lines over the running scene. A shape is drawn once, after the main camera: ask again in every frame. One
/// that stands at an entity is drawn where that is by then. Without a main camera the calls do nothing. Frame thread
/// only.
class GLGizmos final : public engine::Component {
public:
    using Color = engine::Color;
    using Entity = engine::Entity;
    using Vec3 = engine::Vec3;

    static void Describe();
    /// Beside the main camera; null if there is none.
    static GLGizmos* GetInstance();

    static void DrawLine(Vec3 startPos, Vec3 endPos, Color color);
    /// An arrow.
    static void DrawDirectLine(Vec3 begin, Vec3 end, Color lineColor, Color arrowColor);
    /// A level circle.
    static void DrawSphere(Vec3 pos, float radios, Color color);
    /// A sector that is `degree` wide, around the entity's forward axis.
    static void DrawArc(Entity* trans, float radios, float degree, Color color);
    /// A box that stands on the entity. `size` is its width, its depth and its height.
    static void DrawCube(Entity* trans, Vec3 size, Color color);

private:
    struct LineStruct {
        Vec3 startPos, endPos;
        Color color;
    };
    struct ArcStruct {
        engine::Handle<Entity> trans;
        float radios, degree;
        Color color;
    };
    struct CubeStruct {
        engine::Handle<Entity> trans;
        Vec3 size;
        Color color;
    };

    void OnCreate() override;
    void OnPostRender() override;
    template <class Shape>
    static void Queue(std::vector<Shape> GLGizmos::* shapes, Shape shape);
    void Clear();
    /// While its camera is off, nothing else takes the shapes away.
    void ClearOld();

    std::vector<LineStruct> lines_;
    std::vector<ArcStruct> arcs_;
    std::vector<CubeStruct> cubes_;
    /// The frame in which the oldest of them was asked for.
    int64_t oldest_ = 0;
    Ref<engine::Material> material_;
};

}  // namespace tarvex::game
