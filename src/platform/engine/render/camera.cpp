/*
 * Draws the scene through each running camera and converts points between world, viewport and
 * screen. RenderAll takes the cameras by Order; Render draws the scene into the target, then runs
 * the entity's post-render step, then its image filters. The point conversions and the projection
 * both get their size from PixelViewport, Aspect and HalfExtentAt, so a change to one of those
 * moves the picture and the rays through it together.
 */
#include "platform/engine/render/camera.h"

#include <algorithm>

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "core/util/scope_exit.h"
#include "platform/engine/render/immediate.h"
#include "platform/engine/render/light.h"
#include "platform/engine/render/render_texture.h"
#include "platform/engine/render/running.h"
#include "platform/engine/render/scene_drawing.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/guarded.h"
#include "platform/engine/time.h"

namespace tarvex::engine {

void Camera::Describe() {
    using T = Camera;
    Enum<CameraClear>(
        "Engine.CameraClear",
        {{"Color", CameraClear::Color}, {"Depth", CameraClear::Depth}, {"Nothing", CameraClear::Nothing}});
    Class<T, Component>("Engine.Camera")
        .StaticProperty("Main", &T::Main)
        .Field("Order", &T::Order)
        .Field("LayerMask", &T::LayerMask)
        .Field("Clear", &T::Clear)
        .Field("Background", &T::Background)
        .Field("Viewport", &T::Viewport)
        .Field("Target", &T::Target)
        .Field("Orthographic", &T::Orthographic)
        .Field("OrthographicSize", &T::OrthographicSize)
        .Field("FieldOfView", &T::FieldOfView)
        .Field("Near", &T::Near)
        .Field("Far", &T::Far)
        .Field("FixedAspect", &T::FixedAspect)
        .Property("Aspect", &T::Aspect)
        .Method("CopyFrom", &T::CopyFrom)
        .Method("Render", &T::Render)
        .Method("WorldToViewport", &T::WorldToViewport)
        .Method("ViewportToWorld", &T::ViewportToWorld)
        .Method("ScreenToViewport", &T::ScreenToViewport)
        .Method("ViewportToScreen", &T::ViewportToScreen)
        .Method("WorldToScreen", &T::WorldToScreen)
        .Method("ScreenToWorld", &T::ScreenToWorld)
        .Method("RayThrough", &T::RayThrough);
}

// Order plays no part: of several cameras with the tag, the first in the running list wins.
Camera* Camera::Main() {
    for (Camera* camera : Running<Camera>::All())
        if (camera->GetEntity().Tag() == kMainTag) return camera;
    return nullptr;
}

std::optional<Ray> Camera::MainRayThrough(Vec2 screenPoint) {
    const Camera* camera = Main();
    return camera ? std::optional(camera->RayThrough(screenPoint)) : std::nullopt;
}

std::vector<Camera*> Camera::All() {
    std::vector<Camera*> cameras = Running<Camera>::All();
    // Stable, so cameras with equal Order keep their places from the running list and do not swap
    // from frame to frame.
    std::ranges::stable_sort(cameras, {}, &Camera::Order);
    return cameras;
}

void Camera::RenderAll() {
    // One camera's post-render step may switch off or destroy the next.
    for (Camera* camera : All())
        if (camera->IsRunning()) Guarded(*camera, [&] { camera->Render(); });
}

// Enter here and Leave in OnDisable keep the list that Main and All read.
void Camera::OnEnable() {
    Running<Camera>::Enter(this);
}

void Camera::OnDisable() {
    Running<Camera>::Leave(this);
}

void Camera::OnDestroy() {
    // Runs from right to left: filterSource_ is emptied, then Target takes the empty reference, so
    // the camera holds on to neither texture.
    Target = filterSource_ = nullptr;
}

void Camera::CopyFrom(const Camera& other) {
    // Gives a tuple of references, so that one assignment copies every listed field. A new setting
    // has to be added here, or CopyFrom leaves it behind. Both cameras then share one Target.
    const auto settings = [](auto& c) {
        return std::tie(c.Order, c.LayerMask, c.Clear, c.Background, c.Viewport, c.Target, c.Orthographic,
                        c.OrthographicSize, c.FieldOfView, c.Near, c.Far, c.FixedAspect);
    };
    settings(*this) = settings(other);
    GetEntity().SetPosition(other.GetEntity().Position());
    GetEntity().SetRotation(other.GetEntity().Rotation());
    GetEntity().SetLayer(other.GetEntity().Layer());
}

void Camera::Render() {
    Gpu* gpu = Gpu::Find();
    if (!gpu) return;
    // Lives until the method returns, so the post-render step and the filters run inside it too.
    const Gpu::TargetScope target(Target);
    gpu->SetViewport(PixelViewport());
    // Depth passes no colour, which leaves the picture in place under what this camera draws.
    if (Clear != CameraClear::Nothing)
        gpu->Clear(Clear == CameraClear::Color ? std::optional(Background) : std::nullopt);

    const SceneView view{.placement = {.viewProjection = ProjectionMatrix() * ViewMatrix(),
                                       .eye = GetEntity().Position(),
                                       .seconds = static_cast<float>(Time::Now()),
                                       .lighting = Light::Current()},
                         .rotation = GetEntity().Rotation(),
                         .layerMask = LayerMask};
    DrawScene(view);

    // A Render from inside the last steps finds the flag set and leaves here, before `done`
    // exists, so that only the outer call clears it. Without this, a filter that renders its own
    // camera would recurse without end.
    if (std::exchange(inLastSteps_, true)) return;
    const ScopeExit done([this] { inLastSteps_ = false; });
    RunPostRender(view.placement);
    // The post-render step may have destroyed this camera.
    if (!IsGone()) RunImageFilters();
}

void Camera::RunPostRender(const Placement& placement) {
    const Immediate::Scope immediate;
    // The same placement as the scene's, so what the step draws lines up with it.
    Immediate::Instance().SetPlacement(placement);
    GetEntity().SendPostRender();
}

void Camera::RunImageFilters() {
    const Ref<RenderTexture> target = Target ? Target : Gpu::Current().ScreenTexture();
    for (ImageFilter* filter : GetEntity().GetAll<ImageFilter>()) {
        // ImageFilter is no Component itself, so this casts across to the other base; a filter
        // that is not also a component throws std::bad_cast.
        const auto& component = dynamic_cast<Component&>(*filter);
        if (!component.IsRunning()) continue;
        // Made anew only when the target's size changes. It takes a copied picture, so it needs no
        // depth.
        if (!filterSource_ || filterSource_->Width() != target->Width() || filterSource_->Height() != target->Height())
            filterSource_ =
                MakeRef<RenderTexture>(target->Width(), target->Height(), RenderTexture::Layout{.depth = false});
        // Holds the texture while the filter runs, even if filterSource_ is emptied meanwhile.
        const Ref<RenderTexture> source = filterSource_;
        // Copied anew for each filter, so that each one starts from the result of the one before.
        Gpu::Current().Blit(target, source);
        Guarded(component, [&] { filter->FilterImage(source, target); });
    }
}

PixelRect Camera::PixelViewport() const {
    const Vec2 size = Target ? Vec2(Target->Width(), Target->Height()) : Screen::Size();
    // Rounds the edges and not the sizes, so that neighbouring viewports meet without gap or
    // overlap. Three thirds of 100 pixels have edges at 0, 33, 67 and 100, thus widths of 33, 34
    // and 33.
    const int left = RoundToInt(Viewport.x * size.x);
    const int bottom = RoundToInt(Viewport.y * size.y);
    return {left, bottom, RoundToInt((Viewport.x + Viewport.width) * size.x) - left,
            RoundToInt((Viewport.y + Viewport.height) * size.y) - bottom};
}

float Camera::Aspect() const {
    if (FixedAspect > 0) return FixedAspect;
    const PixelRect pixels = PixelViewport();
    // An empty viewport counts as square, which avoids a division by zero.
    return pixels.width > 0 && pixels.height > 0 ? static_cast<float>(pixels.width) / static_cast<float>(pixels.height)
                                                 : 1;
}

Vec2 Camera::HalfExtentAt(float distance) const {
    // With a FieldOfView of 60, half the height at distance 10 is 10 * tan(30°), about 5.77. An
    // orthographic camera sees the same at any distance.
    const float halfHeight = Orthographic ? OrthographicSize : distance * std::tan(glm::radians(FieldOfView) / 2);
    return {halfHeight * Aspect(), halfHeight};
}

Mat4 Camera::ViewMatrix() const {
    // Composed with a scale of 1, so that a scaled entity does not distort the view.
    return glm::inverse(Compose(GetEntity().Position(), GetEntity().Rotation(), Vec3(1)));
}

Mat4 Camera::ProjectionMatrix() const {
    // The frustum is given by its extents on the near plane. The glm functions are left-handed,
    // with depth from -1 to 1.
    const Vec2 half = HalfExtentAt(Near);
    return Orthographic ? glm::orthoLH_NO(-half.x, half.x, -half.y, half.y, Near, Far)
                        : glm::frustumLH_NO(-half.x, half.x, -half.y, half.y, Near, Far);
}

Vec3 Camera::WorldToViewport(Vec3 point) const {
    const Vec3 local = ViewMatrix() * Vec4(point, 1);
    // Behind a perspective camera the half extents are negative, which mirrors x and y; callers
    // can tell by the negative z.
    const Vec2 half = HalfExtentAt(local.z);
    return {DivideOrZero(local.x, half.x) / 2 + 0.5f, DivideOrZero(local.y, half.y) / 2 + 0.5f, local.z};
}

Vec3 Camera::ViewportToWorld(Vec3 point) const {
    // Undoes WorldToViewport: 0.75 becomes 0.5, half way from the centre to the edge at that
    // distance.
    const Vec3 local((Vec2(point) * 2.0f - 1.0f) * HalfExtentAt(point.z), point.z);
    return GetEntity().Position() + GetEntity().Rotation() * local;
}

Vec3 Camera::ScreenToViewport(Vec3 point) const {
    const PixelRect pixels = PixelViewport();
    // Counted from the viewport's corner: with a viewport 200 wide that starts at 100, x = 150
    // gives 0.25. Points outside it fall below 0 or above 1.
    const Vec2 inside = Vec2(point) - Vec2(pixels.x, pixels.y);
    return {DivideOrZero(inside.x, pixels.width), DivideOrZero(inside.y, pixels.height), point.z};
}

Vec3 Camera::ViewportToScreen(Vec3 point) const {
    const PixelRect pixels = PixelViewport();
    return {Vec2(pixels.x, pixels.y) + Vec2(point) * Vec2(pixels.width, pixels.height), point.z};
}

Ray Camera::RayThrough(Vec2 screenPoint) const {
    // Two points on the same pixel, at Near and Far, give the direction for both kinds of
    // projection. Near and Far must differ.
    const Vec3 origin = ScreenToWorld({screenPoint, Near});
    return {origin, glm::normalize(ScreenToWorld({screenPoint, Far}) - origin)};
}

}  // namespace tarvex::engine
