#pragma once

#include <string_view>
#include <vector>

#include "platform/engine/render/picture.h"
#include "platform/engine/render/vertex.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {

class RenderTexture;
struct Placement;

/// What a camera wipes from its viewport before it draws.
enum class CameraClear { Color, Depth, Nothing };

/// For a running component beside a camera: changes the picture after the camera's post-render step.
class ImageFilter {
public:
    /// `source` is a copy of the camera's whole target, and `target` the target itself, which this may draw over.
    virtual void FilterImage(const Ref<RenderTexture>& source, const Ref<RenderTexture>& target) = 0;

protected:
    ~ImageFilter() = default;
};

/// Draws the scene as seen along its entity's forward axis; the entity's scale does not matter.
///
/// Running cameras draw every frame, the lowest Order first. Screen points are pixels from the bottom left corner,
/// viewport points run from 0 to 1 across the camera's own picture, and the z of both is the distance ahead.
class Camera : public Component {
public:
    static constexpr std::string_view kMainTag = "Main";

    static void Describe();
    /// The running camera whose entity has the tag kMainTag; null if there is none.
    static Camera* Main();
    /// The main camera's RayThrough, if there is a main camera.
    static std::optional<Ray> MainRayThrough(Vec2 screenPoint);
    /// The running cameras in drawing order.
    static std::vector<Camera*> All();
    static void RenderAll();

    int Order = 0;
    /// A bit for each layer that it sees.
    int LayerMask = -1;
    CameraClear Clear = CameraClear::Color;
    Color Background{0, 0, 0, 1};
    /// As shares of the target.
    Rect Viewport;
    /// Empty means the screen.
    Ref<RenderTexture> Target;

    bool Orthographic = false;
    /// Half the height that an orthographic camera sees.
    float OrthographicSize = 5;
    /// From bottom to top.
    float FieldOfView = 60;
    float Near = 0.3f;
    float Far = 1000;
    /// Width over height of what it sees; with 0, that of the viewport.
    float FixedAspect = 0;

    float Aspect() const;
    PixelRect PixelViewport() const;
    /// Takes the other's settings, and its entity's place and layer.
    void CopyFrom(const Camera& other);

    /// Draws now, running or not, also in the middle of other drawing. Does nothing while there is no window.
    /// From inside its own post-render step or image filters, it draws without either.
    void Render();

    Mat4 ViewMatrix() const;
    Mat4 ProjectionMatrix() const;

    Vec3 WorldToViewport(Vec3 point) const;
    Vec3 ViewportToWorld(Vec3 point) const;
    Vec3 ScreenToViewport(Vec3 point) const;
    Vec3 ViewportToScreen(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const { return ViewportToScreen(WorldToViewport(point)); }
    Vec3 ScreenToWorld(Vec3 point) const { return ViewportToWorld(ScreenToViewport(point)); }
    /// From the near plane into the scene.
    Ray RayThrough(Vec2 screenPoint) const;

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    /// Half the width and height of what it sees at that distance.
    Vec2 HalfExtentAt(float distance) const;
    void RunPostRender(const Placement& placement);
    void RunImageFilters();

    bool inLastSteps_ = false;
    /// What the image filters read; kept for the next frame.
    Ref<RenderTexture> filterSource_;
};

}  // namespace tarvex::engine
