#pragma once

#include <deque>
#include <vector>

#include "platform/engine/render/renderer.h"
#include "platform/engine/render/vertex.h"

namespace tarvex::engine {

/// A ribbon that faces the camera and marks the way that its entity has lately come. The material's texture runs from
/// the entity (u = 0) to the tail. It ages by scaled time, and starts afresh whenever it begins to run.
class Trail : public Renderer {
public:
    static void Describe();

    Trail();

    /// Seconds until a piece of the ribbon has gone.
    float Lifetime = 0.3f;
    /// The entity must move this far before the ribbon gets another joint.
    float MinDistance = 0.1f;
    // At the entity and at the end of life. Widths are in the world's units.
    float StartWidth = 0.3f;
    float EndWidth = 0;
    Color StartColor{1, 1, 1, 1};
    Color EndColor{1, 1, 1, 0};

    void Clear() { joints_.clear(); }
    int Count() const { return static_cast<int>(joints_.size()); }

    void Draw(const SceneView& view, Pass pass) override;

private:
    struct Joint {
        Vec3 position;
        float age;
    };

    void OnDisable() override;
    void OnLateUpdate() override;

    /// Newest first.
    std::deque<Joint> joints_;
    std::vector<Vertex> corners_;
};

}  // namespace tarvex::engine
