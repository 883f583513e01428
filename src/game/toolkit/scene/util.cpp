/*
 * Offers one set of static helpers for cameras, conversions between world, screen and widget
 * positions, named roots, entity trees, images and battle events. What outlasts a call sits in
 * singletons: `State()` holds the effects' camera and the battle values, `Known` the roots found
 * by name. The conversions go through the main camera or the widgets' root and require them, while
 * the tree and image helpers log a missing target and return. Battle roots are cleared through
 * `ReleaseDestroy`, which gives pooled data back before it destroys anything.
 */
#include "game/toolkit/scene/util.h"

#include <fmt/format.h>

#include "app/app_host.h"
#include "app/assets/object_pool_data.h"
#include "app/project_system.h"
#include "app/util/scene_roots.h"
#include "core/log/debuger.h"
#include "core/log/file_log.h"
#include "core/text/strings.h"
#include "game/data/player/game_data_manager.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/scene/backgrounds.h"
#include "game/toolkit/scene/light_maps.h"
#include "game/toolkit/scene/script_choices.h"
#include "game/toolkit/toolkit_events.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/screen.h"
#include "platform/widgets/sprite.h"
#include "platform/widgets/text_controls.h"
#include "platform/widgets/widget_camera.h"
#include "ui/render/graphics/kiln_text_layer.h"
#include "ui/widgets/manager.h"

namespace tarvex::ui {
namespace {

using engine::Camera;
using engine::Screen;

constexpr float kUsualFieldOfView = 10.03f;
constexpr float kNotchedFieldOfView = 8.8f;
constexpr Vec3 kFormationPosition{14.5f, 50, -38.5f};
constexpr Vec3 kFormationAngles{45.1f, 0, 0};
constexpr Vec3 kBattleAngles{30, 0, 0};
/// The height of the widgets' root for which fields of view are given.
constexpr float kReferenceHeight = 575;

struct Known {
    Handle<Entity> wgtRoot, systems, spellEffectRoot;
};

/// Remembered, so that it is also found while it is inactive.
Entity* Remembered(Handle<Entity> Known::*slot, std::string_view name) {
    // `slot` picks the handle to fill. A failed search leaves it empty, so an entity that appears
    // later is found by a later call.
    Handle<Entity>& entity = Singleton<Known>::Get().*slot;
    if (!entity) entity = Entity::Find(name);
    return entity.Get();
}

Camera& MainCamera() {
    return Require(Camera::Main());
}

bool IsShowLog() {
    return app::AppHost::Instance().IsShowLog();
}

/// Warns, and gives false, when either is missing.
bool PrepareClone(Entity* clone, const Entity* original, bool isSameParent) {
    if (!clone || !original) {
        Debuger::LogWarning("NormalizeClonePosition clone or cloneParent is null .");
        return false;
    }
    // The new parent comes first, so that the local values set afterwards count from it.
    if (isSameParent) clone->SetParent(original->Parent());
    return true;
}

}  // namespace

Util::Shared& Util::State() {
    return Singleton<Shared>::Get();
}

// ---- Widgets and cameras ----

Entity* Util::WgtRoot() {
    return Remembered(&Known::wgtRoot, "UI Root");
}

widgets::Root* Util::UIRoot() {
    return WgtRoot() ? WgtRoot()->Get<widgets::Root>() : nullptr;
}

widgets::WidgetCamera* Util::UICamera() {
    // A camera chosen by scripts goes before the manager's own.
    if (widgets::WidgetCamera* chosen = ScriptChoices::Instance().uiCamera.Get()) return chosen;
    return WgtExtraMan::Instance().UICamera();
}

Camera* Util::UIEffectCamera() {
    Handle<Camera>& camera = State().uIEffectCamera;
    // The search runs only while the shared handle is empty, and `camera` refers to that handle,
    // so what is found is kept for `SetUIEffectCamera` to replace.
    if (const Entity* entity = camera ? nullptr : Entity::Find("UiEffectCamera")) camera = entity->Get<Camera>();
    return camera.Get();
}

void Util::SetUIEffectCamera(Camera* camera) {
    State().uIEffectCamera = camera;
}

void Util::ShowUIEffectCamera(bool show) {
    Require(UIEffectCamera()).GetEntity().SetActive(show);
}

int Util::GetUIEffectCameraLayer() {
    return Require(UIEffectCamera()).GetEntity().Layer();
}

Vec3 Util::ConvertToUIEffectCameraPos(Vec3 pos) {
    return Require(UIEffectCamera()).ScreenToWorld(pos);
}

void Util::SetUICameraSize(float size) {
    Require(UICamera()).View().OrthographicSize = size;
}

bool Util::isInputGUI() {
    const Entity* selected = widgets::WidgetCamera::Selected();
    return selected && selected->Get<widgets::TypingTarget>();
}

void Util::EnableBlur(bool enable) {
    // The component is added at the first call, even if that call turns the blur off.
    MainCamera().GetEntity().GetOrAdd<BlurBackground>().SetEnabled(enable);
}

// ---- Conversions ----

Vec3 Util::GetScrenPos(Vec3 pos) {
    return Require(UICamera()).View().WorldToScreen(pos);
}

Vec3 Util::GetWgtPositionScale(Vec3 screenPos) {
    const engine::Vec2 middle(Screen::Width() / 2, Screen::Height() / 2);
    // Widget positions count from the middle of the screen. On one of 1000 by 600 with 0.5 units
    // per pixel, the pixel (700, 400) becomes (100, 50). The depth in z passes through unchanged.
    return {(engine::Vec2(screenPos) - middle) * Require(UIRoot()).UnitsPerPixel(), screenPos.z};
}

Vec3 Util::GetWgtPosition(Vec3 position) {
    // The result is in units of the widgets' root, so this needs both the main camera and that
    // root.
    return GetWgtPositionScale(MainCamera().WorldToScreen(position));
}

Vec3 Util::GetScrFromWgtScale(Vec3 posOffset) {
    return posOffset * Require(UIRoot()).UnitsPerPixel();
}

Vec3 Util::GetWorldPosition(float x, float y, float z) {
    // `y` counts from the top but the camera counts from the bottom: 200 of 1000 becomes 800.
    return MainCamera().ScreenToWorld({x, Screen::Size().y - y, z});
}

Vec3 Util::GetWorldPositionFromWgt(const Entity& widget, float z) {
    // The widget gives only x and y; `z` is the depth at which the main camera looks for the
    // point.
    return MainCamera().ScreenToWorld({engine::Vec2(GetWgtScreen(widget)), z});
}

float Util::getCameraFOV(float currentFOV) {
    // With a design height of 690 the factor is 1.2, so a field of view of 10 becomes 12.
    return currentFOV * (static_cast<float>(Require(UIRoot()).DesignHeight()) / kReferenceHeight);
}

Vec3 Util::GetK3DPosByUnitCell(float x, float y) {
    // Cells count y against the world's z. With a `zoneheight` of 100, the cell (3, 20) lies at
    // (3, 0, 80).
    return {x, 0, static_cast<float>(State().zoneheight) - y};
}

engine::Vec2 Util::GetUnitPosByK3DPos(Vec3 V3Pos) {
    // This undoes `GetK3DPosByUnitCell`: (3, 0, 80) gives (3, 20) again, as long as `zoneheight`
    // has not changed in between. The height in y is dropped.
    return {V3Pos.x, static_cast<float>(State().zoneheight) - V3Pos.z};
}

// ---- The main camera ----

float Util::ajustDpi() {
    constexpr struct { float widestAspect, fieldOfView; } kSteps[] = {{1.8f, 10.3f}, {1.9f, 9.8f}, {2.0f, 9.0f}};
    constexpr float kBeyondSteps = 8.7f;
    // The first step wide enough counts, so the table must rise in aspect. An aspect of 1.85
    // passes 1.8 and gets 9.8, and one of 2.1 passes them all and gets 8.7.
    for (const auto& step : kSteps) {
        if (Screen::Size().x / Screen::Size().y <= step.widestAspect) return step.fieldOfView;
    }
    return kBeyondSteps;
}

float Util::battlefieldOfView() {
    return data::GameDataManager::Instance().isIphoneX() ? kNotchedFieldOfView : kUsualFieldOfView;
}

void Util::ChangeCamera(bool isMainCity, bool isFormation) {
    // In the city only the formation has a view to set; otherwise the camera is left as it is.
    if (isMainCity && !isFormation) return;
    Camera& camera = MainCamera();
    camera.Orthographic = false;
    camera.GetEntity().SetAngles(isFormation ? kFormationAngles : kBattleAngles);
    // Projection and angles are set by now, and `SetBattleCamera` adds only the field of view and
    // the position.
    if (!isFormation) return SetBattleCamera();
    camera.FieldOfView = kUsualFieldOfView;
    camera.GetEntity().SetPosition(kFormationPosition);
}

void Util::SetBattleCamera() {
    MainCamera().FieldOfView = ajustDpi();
    MainCamera().GetEntity().SetPosition(State().battleCameraPiosition);
}

// ---- Named roots ----

Entity& Util::GetRoot(const std::string& name) {
    return app::SceneRoots::GetRoot(name);
}

void Util::clearBattle() {
    for (const std::string& name : app::SceneRoots::RootDic().Keys()) {
        // Roots whose names begin so outlast the battle.
        if (name.starts_with("Const")) continue;
        // The entity of a root cleared earlier may be null, which `ReleaseDestroy` ignores.
        ReleaseDestroy(app::SceneRoots::RootDic().Get(name).Get());
        // It lives until the frame ends, and must not be handed out meanwhile.
        app::SceneRoots::RootDic().Put(name, nullptr);
    }
}

void Util::ReleaseDestroy(Entity* target) {
    if (!target) return;
    // Pooled objects must give up their data while the tree still stands, so this comes before
    // `Destroy`.
    for (auto* pooled : target->GetAllInTree<app::ObjectPoolMono>(engine::Search::All)) pooled->ReleaseObjectData();
    target->Destroy();
}

void Util::clearRoot(const std::string& rootName) {
    const Handle<Entity> root = app::SceneRoots::RootDic().Get(rootName);
    // With no living root nothing else happens either: the entry stays, and so do the city's light
    // maps.
    if (!root) return;
    root->Destroy();
    app::SceneRoots::RootDic().Remove(rootName);
    // The city's light maps go with its root. The text may stand anywhere in the name, so variants
    // of that root count too.
    if (rootName.find("ConstMainCity") != rootName.npos) LightMaps::ClearMainCityLightMap();
}

void Util::AutoColectLootItem() {
    GetRoot("LootItem").Broadcast("AutoColect");
}

Entity& Util::SpellEffectRoot() {
    Handle<Entity>& root = Singleton<Known>::Get().spellEffectRoot;
    // A root that was destroyed is made anew, so callers get a living one and should not keep the
    // reference across scenes.
    if (!root) root = Entity::Create("spellEffect");
    return *root;
}

Entity* Util::Systems() {
    return Remembered(&Known::systems, "Systems");
}

// ---- Trees ----

engine::Component* Util::getChildControl(const Type& type, const std::string& name, Entity* root, MatchPattern mode) {
    if (!root) {
        if (IsShowLog()) Debuger::Log("父节点不能为 null.");
        return nullptr;
    }
    // The component has to be on the entity that the search returns; no other match is tried. The
    // warning adds the type's name only if an entity was found, which tells the two failures
    // apart.
    const Entity* found = getChildBone(*root, name, mode);
    engine::Component* component = found ? found->Get(type) : nullptr;
    if (!component) Debuger::LogWarning(fmt::format("Can't find \"{}\"{}.", name, found ? " as " + type.Name() : ""));
    return component;
}

void Util::NormalizeClonePosition(Entity* clone, Entity* cloneParent, bool isSameParent) {
    if (!PrepareClone(clone, cloneParent, isSameParent)) return;
    // The position is set in the world, so it holds under any parent, while rotation and scale are
    // reset relative to the parent.
    clone->SetPosition(cloneParent->Position());
    clone->SetLocalRotation(engine::kNoRotation);
    clone->SetLocalScale(Vec3(1));
}

void Util::NormalizeClone(Entity* clone, Entity* cloneParent, bool isSameParent) {
    if (!PrepareClone(clone, cloneParent, isSameParent)) return;
    clone->SetLocalPosition(cloneParent->Position());
    clone->SetLocalRotation(cloneParent->LocalRotation());
    clone->SetLocalScale(cloneParent->LocalScale());
}

void Util::Normalize(Entity* target, Vec3 position, Vec3 euler, bool isGlobal) {
    if (!target) return Debuger::LogWarning("NormalizPosition target is null .");
    if (isGlobal) {
        target->SetPosition(position);
        target->SetAngles(euler);
    } else {
        target->SetLocalPosition(position);
        target->SetLocalAngles(euler);
    }
    // The scale is local in both cases, so a scaled parent still affects the target's size.
    target->SetLocalScale(Vec3(1));
}

void Util::Normalize(Entity* target, Entity* parent, bool isGlobal) {
    // With no parent given, the target keeps the one it has and is only reset.
    if (target && parent) target->SetParent(parent);
    Normalize(target, Vec3(0), Vec3(0), isGlobal);
}

void Util::NormalizeScale(Entity* target) {
    if (!target) return Debuger::LogWarning("NormalizeScale target is null .");
    const Vec3 scale = target->LocalScale();
    // Only the size of x is divided out, so mirroring survives: (-4, 4, 2) becomes (-1, 1, 0.5).
    // An x of 0 cannot be a divisor and leaves the scale as it is.
    if (scale.x != 0) target->SetLocalScale(scale / std::abs(scale.x));
}

void Util::setLayer(Entity* target, int layer, bool isForce) {
    if (!target) return Debuger::LogError("setLayer target is null .");
    WalkByLevel(*target, [&](Entity& entity) {
        // The old layer has to be read before it is overwritten. Without `isForce`, an entity
        // already on the layer ends the walk for its branch, so children on other layers below it
        // keep theirs.
        const bool changes = isForce || entity.Layer() != layer;
        entity.SetLayer(layer);
        return changes;
    });
}

// ---- The interface's images on widgets and models ----

void Util::SetWgtTextureForString(widgets::ImageBox* widget, const std::string& text, float size, uint32_t fontcolor,
                                  uint32_t borderColor) {
    KilnTextLayer layer(text, FontStyle::STYLE_BOLD, size);
    layer.SetFontColor(fontcolor);
    layer.SetBorderColor(borderColor);
    // Colours have to be set before this, and the image is fetched after it.
    layer.Refresh();
    const Ref<KilnImage> image = layer.Rendered();
    if (!widget || !image) return Debuger::Log("SetWgtTextureForString has no widget or no text");
    // This sets a region for images that lie at the top of their texture, so the change to
    // `Region.y` must follow it.
    SetWgtTexture(widget, image);
    // Rendered text lies at the bottom of its texture.
    widget->Region.y = 0;
    widget->Width = static_cast<float>(image->Width());
    widget->Height = static_cast<float>(image->Height());
}

void Util::SetWgtTexture(widgets::ImageBox* widget, const Ref<Image>& image) {
    if (!widget) return Debuger::Log("SetWgtTexture has no widget");
    const Ref<KilnImage> picture = As<KilnImage>(image);
    // An image of another kind counts as none. The widget then loses its old texture and mask
    // instead of showing them further.
    widget->Image = picture ? picture->Texture() : nullptr;
    widget->Mask = picture ? picture->TextureMask() : nullptr;
    if (!picture) return Debuger::Log("image is null .");
    // The picture fills the top left part of its texture, and y counts from the bottom. A `MaxV`
    // of 0.75 gives a region that starts at 0.25 and is 0.75 high.
    widget->Region = {0, 1 - picture->MaxV(), picture->MaxU(), picture->MaxV()};
}

void Util::SetMainTexture(Entity* target, const Ref<Image>& image) {
    auto* renderer = target ? target->Get<engine::Renderer>() : nullptr;
    const Ref<KilnImage> picture = As<KilnImage>(image);
    if (!renderer || !picture)
        return Debuger::LogError("SetWgtTexture target is null, target.renderer is null or Image is null .");
    // Only the texture is passed on; the mask and the used part, `MaxU` by `MaxV`, are not.
    renderer->OwnMaterial()->SetMainTexture(picture->Texture());
}

// ---- Battles ----

void Util::ExcBattlePauseEvent(bool isPause, bool isPauseFrame) {
    // What a listener throws is logged, and the caller goes on.
    CatchAndLog("BattlePauseEvent", [&] { State().BattlePauseEvent(isPause, isPauseFrame); });
}

void Util::isLoadedAll() {
    int& count = State().LoadingCount;
    if (IsShowLog()) Debuger::Log("LoadingCount=" + std::to_string(count));
    // Each call counts one unit as loaded. From 2, the first call leaves 1 and the second reaches
    // 0 and raises the event. Calls at 0 do nothing, so the event comes once for each count.
    if (count > 0 && --count == 0) ToolkitEvents::Instance().AllUnitsLoaded();
}

void Util::PopDebugError(const std::string& msg) {
    // Escaping makes markup in the message show as plain text. The popup appears in any case,
    // while the log entries below depend on the host's setting.
    ComfirmPop::Popup(EscapeMarkup(msg), nullptr);
    if (!IsShowLog()) return;
    FileLog::Log(FileLog::Level::I, "PopDebugError", msg);
    app::ProjectSystem::ShowLogError(msg);
}

}  // namespace tarvex::ui
