#pragma once

#include <functional>
#include <string>

#include "app/assets/object_pool_data.h"
#include "game/toolkit/controls/layout_extensions.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/scene/entity.h"

// Image boxes that show 3D content inside the interface. Each renders a camera over the whole screen right after it has
// drawn itself, so a hidden one costs nothing.
namespace tarvex::ui {

void DescribeViews3D();

class CameraView : public UEImageBoxEx {
public:
    /// Without one it is a plain image box.
    engine::Handle<engine::Camera> camera;

    void DrawAfter(Graphics& g) override;
    void Dispose() override;
};

/// Shows what a camera of the caller's sees.
class UEImageCrossBattle3d final : public CameraView {
public:
    void SetCamera(engine::Camera* view) { camera = view; }
};

/// Shows content at its anchor point, through a camera of the `EffectCameraManager`. When that has none left, it is a
/// plain image box.
class EffectView : public CameraView {
public:
    EffectView();
    ~EffectView() override { ReturnCamera(); }

    /// The first size also centres the anchor, unless that has been set.
    void setSize(float w, float h) override;
    void DrawAfter(Graphics& g) override;
    /// Destroys the content with the camera.
    void Dispose() override;

protected:
    /// Asks the pool for an object. If the view is gone by the time it comes, it is destroyed and `onLoaded` not
    /// called.
    void Load(const std::string& path, app::ObjectPoolLoadCallBack onLoaded);
    /// Hangs what the pool has delivered below the camera. Null, with an error logged, after a failed load or without
    /// a camera.
    engine::Entity* Adopt(const app::LoadError& error, const Ref<Object>& target) const;
    /// The point in front of the camera that is seen at a point of this element.
    engine::Vec3 WorldPointAt(const Point2D& point) const;

private:
    void ReturnCamera();
};

/// A hero's model, which the player may turn and poke.
class UEHero3D final : public EffectView {
public:
    using Callback = PlayAnimationCallBack;
    using Path = const std::string&;

    /// The model that was loaded last. Earlier ones stay until they are released.
    engine::Handle<engine::Entity> heroObject;
    /// A backdrop that a script has put behind it.
    engine::Handle<engine::Entity> actorObject;

    UEHero3D();

    /// Stands the model at the anchor's x and the height `y` of the camera's region, or at `localPos` from the camera
    /// unless that is zero. A figure's clip loops, or plays once if there is an `onComplete`.
    void ShowCustomNew(Path path, float y, float size, bool flipX, engine::Vec3 localPos = engine::Vec3(0),
                       Callback onComplete = {}, Callback onLoad = {});
    void Show(Path path, float y, float size) { ShowNew(path, y, size, false); }
    void ShowNew(Path path, float y, float size, bool flipX) { ShowCustomNew(path, y, size, flipX); }
    /// Mirrored.
    void ShowCustom(Path path, float y, float size, engine::Vec3 localPos) {
        ShowCustomNew(path, y, size, true, localPos);
    }
    void ShowWithCallBack(Path path, float y, float size, Callback onComplete, Callback onLoad) {
        ShowCustomNew(path, y, size, false, engine::Vec3(0), std::move(onComplete), std::move(onLoad));
    }

    /// From now on a drag turns the model and a click plays its next attack.
    void AppendEvents();
    void ReleaseHero();
    // Both do nothing without a model.
    void setPosition(engine::Vec3 position);
    void setViewPosition(float x, float y);

    void Dispose() override;

private:
    void Stand(engine::Entity& model, Path path, float y, engine::Vec3 scale);
    bool StartFigure(engine::Entity& model, Path path, const Callback& onComplete, const Callback& onLoad);
    void BeginTurn();
    void Turn();
    void PlayNextAttack();

    std::string assetBundlePath_;
    engine::Vec3 anglesAtTouch_{0};
    float pointerAtTouch_ = 0;
    bool rotated_ = false;
    size_t nextAttack_ = 0;
};

/// An effect that plays for a time, or in a loop.
class UEImageBox3dEffect final : public EffectView {
public:
    /// Whether it plays as soon as it has been loaded.
    bool autoPlay = false;
    /// Seconds; next to none means without end.
    float duration = 0;
    std::function<void()> playFinishCallback;
    engine::Handle<engine::Entity> effectObject;
    /// Degrees by which the effect is turned after it has been placed.
    engine::Vec3 rotation{0};
    /// Of a looping effect.
    float scaleRatio = 1;
    /// What it loads is the model of a unit.
    bool isHero = false;

    /// Loads it hidden, for `play`.
    void loadEffect(const std::string& path);
    void playEffect(const std::string& path, float seconds);
    void playEffectLoop(const std::string& path, float scale);
    /// Shows the effect, and destroys it after `duration`.
    void play();
    void AdjustPosition();
    // The ends of the two kinds of load, for scripts that do their own loading.
    void onAbLoadCallback(const app::LoadError& error, const Ref<Object>& target);
    void onAbLoadCallbackLoop(const app::LoadError& error, const Ref<Object>& target);

    void Dispose() override;
};

}  // namespace tarvex::ui
