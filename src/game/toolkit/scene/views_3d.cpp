/*
 * Shows 3D models and effects inside the 2D interface. A view gets a camera from
 * EffectCameraManager, loads its content through the object pool, hangs it below that camera and
 * renders the camera in DrawAfter. EffectView holds the common part: the camera, loads that may
 * end after the view has closed, and the way from a point of the view to one of the world. On top
 * of it UEHero3D shows a figure that can be turned and clicked, and UEImageBox3dEffect a timed or
 * looping effect. Content handles stay empty until a load succeeds, and Dispose discards the
 * content before it gives the camera back.
 */
#include "game/toolkit/scene/views_3d.h"

#include <array>
#include <functional>

#include "app/assets/object_pool_mgr.h"
#include "app/util/transform_extensions.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/scene/effect_camera_manager.h"
#include "game/toolkit/toolkit_events.h"
#include "platform/engine/animation/clip_player.h"
#include "platform/engine/input/input.h"
#include "platform/engine/render/screen.h"
#include "platform/skeleton/skeleton.h"
#include "ui/core/actions/timed_actions.h"
#include "ui/render/graphics/kiln_graphics.h"

namespace tarvex::ui {
namespace {

using engine::Entity;
using engine::Vec3;

/// How far in front of its camera content stands.
constexpr float kContentDepth = 100;
// Content stands at 100 and the view reaches to 200, which leaves as much room behind the content
// as in front of it.
constexpr float kEffectViewDepth = 2 * kContentDepth;
constexpr float kHeroViewSize = 2.15f;
constexpr float kHeroViewDepth = 1003;
constexpr float kHeroLift = 0.1f;
constexpr Vec3 kFacingCamera{0, 180, 0};
// A drag of 100 pixels turns the figure by 90 degrees, and one of 400 pixels all the way round.
constexpr float kDegreesPerPixel = 0.9f;
/// Pixels; a touch that moves further is no click.
constexpr float kClickSlack = 5;
constexpr float kShortestPlay = 0.001f;
constexpr const char* kIdleClip = "f_idle";
constexpr std::array kAttackClips = {"f_attack01", "f_attack02", "f_win"};

bool IsArtifact(std::string_view path) {
    return Contains(path, "shenqi_");
}

/// Only the figures of battle units have more than one clip.
const char* FigureClipOf(std::string_view path) {
    // The folder must not open the path: "model/newUnit/a" gives "idle", but "newUnit/a" gives
    // "animation", and so does "model/newUnit/a_cardshow".
    const size_t unit = path.find("newUnit");
    const bool isUnit = unit != std::string_view::npos && unit > 0 && !Contains(path, "_cardshow") && !IsArtifact(path);
    return isUnit ? "idle" : "animation";
}

/// While it lives, the camera's picture grows and shrinks with the windows around a view.
class InWindow {
public:
    InWindow(engine::Camera& camera, const DisplayNode& view) : camera_(camera), usual_(camera.Viewport) {
        float scale = 1;
        // The scales of all windows above the view multiply: one at 0.5 inside another at 0.8
        // gives 0.4.
        for (Ref<DisplayNode> node = view.Parent(); node; node = node->Parent()) {
            if (const auto* window = dynamic_cast<const VxUIFormBase*>(node.get())) scale *= window->ContentScale();
        }
        constexpr float kMiddle = 0.5f;
        // Scales about the middle of the screen. At scale 0.5, x 0.2 with width 0.6 becomes x 0.35
        // with width 0.3, and the centre stays at 0.5.
        camera.Viewport = {kMiddle + (usual_.x - kMiddle) * scale, kMiddle + (usual_.y - kMiddle) * scale,
                           usual_.width * scale, usual_.height * scale};
    }
    // A copy would restore the viewport at its own end, while the first object still relies on the
    // changed one.
    InWindow(const InWindow&) = delete;
    ~InWindow() { camera_.Viewport = usual_; }

private:
    engine::Camera& camera_;
    const engine::Rect usual_;
};

void Discard(engine::Handle<Entity>& content) {
    // The handle is emptied before anything else, so a second call finds nothing and returns.
    Entity* entity = std::exchange(content, nullptr).Get();
    if (!entity) return;
    // Hiding comes first, so that the content is out of the picture even if its destruction takes
    // effect later.
    entity->SetActive(false);
    entity->Destroy();
}

/// `camera` may be null, which is logged with that severity.
Entity* HangBelow(engine::Camera* camera, const app::LoadError& error, const Ref<Object>& target,
                  LogSeverity severity) {
    // A failed load and a target that is not an entity end the same way; only the logged text
    // differs.
    const Ref<Entity> content = As<Entity>(target);
    if (error || !content) {
        EngineLog::Error(error.value_or("The bundle holds no model"));
        return nullptr;
    }
    if (!camera) {
        EngineLog::Write(severity, " camera is null !");
        // The content exists by now and nobody else here holds it, so it must be destroyed or it
        // would stay in the scene.
        content->Destroy();
        return nullptr;
    }
    content->SetParent(&camera->GetEntity());
    content->SetLayerOfTree(EffectCameraManager::VxUI_EFFECT_LAYER);
    return content.get();
}

void DescribeHero() {
    using T = UEHero3D;
    // ShowCustomNew may be called without its two callbacks. StartFigure then asks for a looping
    // clip and reports nothing.
    Class<T, EffectView>("CommonUI.Editor.UI.UEHero3D")
        .Field("heroObject", &T::heroObject)
        .Field("actorObject", &T::actorObject)
        .Method("Show", &T::Show)
        .Method("ShowNew", &T::ShowNew)
        .Method("ShowCustom", &T::ShowCustom)
        .Method("ShowWithCallBack", &T::ShowWithCallBack)
        .Method("ShowCustomNew", &T::ShowCustomNew)
        .Defaults(Value(), Value())
        .Method("AppendEvents", &T::AppendEvents)
        .Method("ReleaseHero", &T::ReleaseHero)
        .Method("changeLayer",
                [](T&, Entity* target, int layer) { app::TransformExtensions::ChangeLayer(target, layer); })
        .Method("setPosition", &T::setPosition)
        .Method("setViewPosition", &T::setViewPosition);
}

void DescribeEffect() {
    using T = UEImageBox3dEffect;
    // Scripts should set rotation, scaleRatio and isHero before the content arrives, since the
    // load callbacks read them at that moment.
    Class<T, EffectView>("CommonUI.Editor.UI.UEImageBox3dEffect")
        .Field("autoPlay", &T::autoPlay)
        .Field("duration", &T::duration)
        .Field("playFinishCallback", &T::playFinishCallback)
        .Field("effectObject", &T::effectObject)
        .Field("rotation", &T::rotation)
        .Field("scaleRatio", &T::scaleRatio)
        .Field("isHero", &T::isHero)
        // Scripts set it, but it has never been called.
        .WriteOnly("loadedCallback", [](T&, const Value&) {})
        .Method("loadEffect", &T::loadEffect)
        .Method("playEffect", &T::playEffect)
        .Method("playEffectLoop", &T::playEffectLoop)
        .Method("onAbLoadCallback", &T::onAbLoadCallback)
        .Method("onAbLoadCallbackLoop", &T::onAbLoadCallbackLoop)
        .Method("play", &T::play)
        .Method("AdjustPosition", &T::AdjustPosition);
}

}  // namespace

void DescribeViews3D() {
    Class<EffectCameraManager, engine::Component>("EffectCameraManager")
        .Field("referceneCamera", &EffectCameraManager::referceneCamera);
    Class<CameraView, UEImageBoxEx>("CommonUI.Editor.UI.CameraView").Abstract().Field("camera", &CameraView::camera);
    Class<UEImageCrossBattle3d, CameraView>("CommonUI.Editor.UI.UEImageCrossBattle3d")
        .Method("SetCamera", &UEImageCrossBattle3d::SetCamera);
    Class<EffectView, CameraView>("CommonUI.Editor.UI.EffectView").Abstract();
    DescribeHero();
    DescribeEffect();
}

// ---- CameraView ----

void CameraView::DrawAfter(Graphics& g) {
    if (!camera) return;
    // The quads gathered so far must be drawn before the camera renders; left in the batch, they
    // would come out later and cover the model.
    if (auto* screen = dynamic_cast<KilnGraphics*>(&g)) screen->FlushQuadsBath();
    camera->Render();
}

void CameraView::Dispose() {
    camera = nullptr;
    UEImageBoxEx::Dispose();
}

// ---- EffectView ----

EffectView::EffectView() {
    camera = EffectCameraManager::Instance().NewCamera();
    // The camera that it is modelled on need not see as far as the content stands.
    if (camera) camera->Far = std::max(camera->Far, kEffectViewDepth);
}

void EffectView::ReturnCamera() {
    if (camera) EffectCameraManager::Instance().ReleaseCamera(camera.Get());
}

void EffectView::setSize(float w, float h) {
    // Runs before the base sets the size, so that it sees a view without bounds. A first size of
    // 200 by 100 puts the anchor, where content will stand, at (100, 50); an anchor set earlier is
    // kept.
    if (!Bounds() && *AnchorPoint() == Point2D()) SetAnchorPoint(w / 2, h / 2);
    CameraView::setSize(w, h);
}

void EffectView::DrawAfter(Graphics& g) {
    if (!camera) return;
    // Must follow the null check, as it keeps a reference to the camera, and must live until the
    // render is over.
    const InWindow inWindow(*camera, *this);
    CameraView::DrawAfter(g);
}

void EffectView::Dispose() {
    // Comes before the base call, which empties the camera handle; a second Dispose then has no
    // camera to return.
    ReturnCamera();
    CameraView::Dispose();
}

void EffectView::Load(const std::string& path, app::ObjectPoolLoadCallBack onLoaded) {
    // The weak reference lets the view close during a load. Callers may therefore capture a bare
    // `this` in onLoaded: it runs only while the view is locked and not disposed.
    app::ObjectPoolMgr::Instance().Load(path, [weak = WeakTo(this), onLoaded = std::move(onLoaded)](
                                                  const app::LoadError& error, const Ref<Object>& target) {
        if (const Ref<EffectView> view = weak.Lock(); view && !view->IsDispose()) return onLoaded(error, target);
        // Nothing is amiss: the player has been quicker than the load.
        HangBelow(nullptr, error, target, LogSeverity::Warning);
    });
}

// After a null result the caller has nothing to clean up and should just return.
Entity* EffectView::Adopt(const app::LoadError& error, const Ref<Object>& target) const {
    return HangBelow(camera.Get(), error, target, LogSeverity::Error);
}

Vec3 EffectView::WorldPointAt(const Point2D& point) const {
    // Needs a camera; the load callbacks make sure of it by calling Adopt first. The viewport is
    // scaled as in DrawAfter, so that the content lands where the window shows the point.
    const InWindow inWindow(*camera, *this);
    const Point2D global = LocalToGlobal(point).value_or(point);
    // The view counts y from the top and the camera from the bottom: on a screen 720 high, y 100
    // becomes 620.
    return camera->ScreenToWorld({global.x, engine::Screen::Size().y - global.y, kContentDepth});
}

// ---- UEHero3D ----

UEHero3D::UEHero3D() {
    SetEnable(true);
    if (!camera) return;
    // All bits set, so the camera draws every layer.
    camera->LayerMask = -1;
    camera->Orthographic = true;
    camera->OrthographicSize = EffectCameraManager::SizeForScreen(kHeroViewSize);
    // Replaces the far plane that EffectView has chosen.
    camera->Far = kHeroViewDepth;
}

void UEHero3D::ShowCustomNew(Path path, float y, float size, bool flipX, Vec3 localPos, Callback onComplete,
                             Callback onLoad) {
    assetBundlePath_ = path;
    // The path and callbacks are captured by copy because the load may end after this call has
    // returned.
    Load(path, [=, this](const app::LoadError& error, const Ref<Object>& target) {
        Entity* model = Adopt(error, target);
        if (!model) return;
        heroObject = model;
        // A negative x mirrors the model: size 2 with flipX gives (-2, 2, 2).
        Stand(*model, path, y, {flipX ? -size : size, size, size});
        // onLoad runs inside StartFigure and may release the hero, so the handle is tested again
        // before the model is touched.
        if (!StartFigure(*model, path, onComplete, onLoad) || !heroObject) return;
        model->SetActive(true);
        // A zero localPos means that the place chosen by Stand is kept; any other replaces it.
        if (localPos != Vec3(0)) model->SetLocalPosition(localPos);
    });
}

void UEHero3D::Stand(Entity& model, Path path, float y, Vec3 scale) {
    const Vec3 anchor = WorldPointAt(*AnchorPoint());
    const float floor = EffectCameraManager::Instance().RegionOffset(*camera).y;
    // Only x and z follow the anchor. The height is measured from the camera's region: with a
    // floor of 20 and y 1.5 the model stands at 21.6.
    model.SetPosition({anchor.x, floor + y + kHeroLift, anchor.z});
    model.SetLocalScale(scale);
    model.SetLocalAngles(IsArtifact(path) ? Vec3(0) : kFacingCamera);
    anglesAtTouch_ = model.LocalAngles();
}

bool UEHero3D::StartFigure(Entity& model, Path path, const Callback& onComplete, const Callback& onLoad) {
    auto* figure = model.Get<skeleton::Skeleton>();
    // A model without a skeleton has no clip to start, so it counts as started, but neither
    // callback is called.
    if (!figure) return true;
    if (!figure->IsReady()) return false;
    figure->Play(FigureClipOf(path), !onComplete);
    if (onComplete) {
        figure->Completed.Add(this, [figure, onComplete, weak = WeakTo(this)](const std::string&) {
            const Ref<UEHero3D> view = weak.Lock();
            if (!view) return;
            // Removing the handler makes onComplete run for the first completion only.
            figure->Completed.RemoveAll(view.get());
            onComplete(view);
        });
    }
    if (onLoad) onLoad(RefTo(this));
    return true;
}

// The handlers work together through rotated_: BeginTurn clears it, Turn sets it and
// PlayNextAttack reads it, so that the end of a drag does not also start an attack.
void UEHero3D::AppendEvents() {
    nextAttack_ = 0;
    OnTouchBegin.Set([this](const Ref<DisplayNode>&) { BeginTurn(); });
    OnTouchMove.Set([this](const Ref<DisplayNode>&) { Turn(); });
    OnTouchClick.Set([this](const Ref<DisplayNode>&) { PlayNextAttack(); });
}

void UEHero3D::BeginTurn() {
    if (!heroObject) return;
    pointerAtTouch_ = engine::Input::PointerPosition().x;
    anglesAtTouch_ = heroObject->LocalAngles();
    rotated_ = false;
}

void UEHero3D::Turn() {
    if (!heroObject) return;
    const float dragged = engine::Input::PointerPosition().x - pointerAtTouch_;
    // Once set, this stays until the next touch: a drag of 10 pixels that returns to its start is
    // still no click.
    rotated_ = rotated_ || std::abs(dragged) > kClickSlack;
    // Counted from the angles at the start of the touch, so repeated moves do not add up. 50
    // pixels to the right take a figure from 180 to 135 degrees.
    heroObject->SetLocalAngles(anglesAtTouch_ - Vec3(0, kDegreesPerPixel * dragged, 0));
}

void UEHero3D::PlayNextAttack() {
    auto* player = heroObject ? heroObject->Get<engine::ClipPlayer>() : nullptr;
    // Attacks start only from the idle clip, so a click during an attack is ignored.
    if (rotated_ || !player || !player->IsPlaying(kIdleClip)) return;
    for (size_t tries = 0; tries < kAttackClips.size(); ++tries) {
        // A clip that cannot be started is passed over, and the counter moves on all the same.
        // Without "f_attack02", clicks play "f_attack01", "f_win", "f_attack01" and so on, and the
        // loop gives up after one round.
        if (!player->CrossFade(kAttackClips[nextAttack_++ % kAttackClips.size()])) continue;
        // Returning to the idle clip is also what lets the next click through.
        player->Queue(kIdleClip, engine::ClipPlayer::kDefaultFade);
        return;
    }
}

void UEHero3D::ReleaseHero() {
    Discard(heroObject);
}

void UEHero3D::setPosition(Vec3 position) {
    if (heroObject) heroObject->SetLocalPosition(position);
}

void UEHero3D::setViewPosition(float x, float y) {
    // Takes a point of the view, whereas setPosition takes one relative to the model's parent.
    if (heroObject) heroObject->SetPosition(WorldPointAt({x, y}));
}

void UEHero3D::Dispose() {
    // Must precede ReleaseHero, which empties the handle that is tested here.
    if (heroObject) app::ObjectPoolMgr::Instance().Remove(assetBundlePath_);
    ReleaseHero();
    EffectView::Dispose();
}

// ---- UEImageBox3dEffect ----

void UEImageBox3dEffect::loadEffect(const std::string& path) {
    // The effect stays hidden after loading until play is called.
    autoPlay = false;
    Load(path, std::bind_front(&UEImageBox3dEffect::onAbLoadCallback, this));
}

void UEImageBox3dEffect::playEffect(const std::string& path, float seconds) {
    // Both values are set before Load, since the callback reads them when the content arrives.
    duration = seconds;
    autoPlay = true;
    Load(path, std::bind_front(&UEImageBox3dEffect::onAbLoadCallback, this));
}

void UEImageBox3dEffect::playEffectLoop(const std::string& path, float scale) {
    scaleRatio = scale;
    Load(path, std::bind_front(&UEImageBox3dEffect::onAbLoadCallbackLoop, this));
}

void UEImageBox3dEffect::onAbLoadCallback(const app::LoadError& error, const Ref<Object>& target) {
    Entity* effect = Adopt(error, target);
    if (!effect) return;
    effectObject = effect;
    if (isHero) ToolkitEvents::Instance().UnitModelLoaded(*effect);
    AdjustPosition();
    // Hidden until play shows it again, which happens at once with autoPlay.
    effect->SetActive(false);
    if (autoPlay) play();
}

void UEImageBox3dEffect::onAbLoadCallbackLoop(const app::LoadError& error, const Ref<Object>& target) {
    Entity* effect = Adopt(error, target);
    if (!effect) return;
    effectObject = effect;
    effect->SetLocalScale(Vec3(scaleRatio));
    AdjustPosition();
    // A looping effect is neither hidden nor timed here; it runs until something discards it, such
    // as Dispose.
    UIUtils::PlayAnimation(*effect, "animation", true);
}

void UEImageBox3dEffect::AdjustPosition() {
    // Needs effectObject, so both load callbacks store it before they call this.
    effectObject->SetPosition(WorldPointAt(*AnchorPoint()));
    effectObject->Rotate(rotation);
}

void UEImageBox3dEffect::play() {
    effectObject->SetActive(true);
    // With a duration of 0 the effect just stays visible: no timer is set and playFinishCallback
    // is not called.
    if (duration <= kShortestPlay) return;
    // The effect's own timer ends it, since playing another one replaces the action below.
    effectObject->Destroy(duration);
    const auto wait = MakeRef<DelayAction>();
    wait->SetDuration(duration);
    wait->ActionFinishCallBack.Add([this](const Ref<ActionNode>&) {
        // The callback is called through a copy, because it may dispose of this view, which clears
        // the field while the call is still running.
        if (const auto callback = playFinishCallback) callback();
    });
    AddAction(wait);
}

void UEImageBox3dEffect::Dispose() {
    // Clearing the callback can free script objects that hold the last reference to this view, so
    // it is kept alive until the end of this method.
    const auto keepAlive = Self();
    playFinishCallback = {};
    // The content hangs below the camera, so it goes before EffectView::Dispose returns that
    // camera to the manager.
    Discard(effectObject);
    EffectView::Dispose();
}

}  // namespace tarvex::ui
