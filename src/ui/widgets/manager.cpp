/*
 * Creates widgets from prefabs, finds and removes them by name or group, and turns marked label
 * texts into plain ones. `showWidget` loads and instantiates a template, checks that it carries a
 * `WgtExtraWidget`, and only then gives it its tag, name, scale and layer. The widget camera is
 * looked up on first use and remembered; it supplies both the parent of new widgets and the scene
 * width.
 */
#include "ui/widgets/manager.h"

#include "app/app_host.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/render/camera.h"
#include "platform/widgets/label.h"
#include "platform/widgets/tweens.h"
#include "platform/widgets/widget_camera.h"

namespace tarvex::ui {
namespace {

const std::string kTemplateFolder = "Wgt/";
const std::string kNamedWidgetsRoot = "/UI Root (2D)/";

/// What a template leaves on the default layer goes to that of the widgets, so that their camera sees it.
void AdoptScaleAndLayer(Entity& widget, const Entity* root) {
    widget.SetLocalScale(Vec3(1));
    if (!root) return;
    widget.Walk(engine::Search::All, [&](Entity& entity) {
        if (entity.Layer() == 0) entity.SetLayer(root->Layer());
    });
}

/// Otherwise a panel that opens by growing would be seen at full size for one frame.
void RewindOpening(Entity& widget) {
    Entity* panel = getChildBone(widget, "panel");
    if (const auto* opening = panel ? panel->Get<widgets::ScaleTween>() : nullptr) panel->SetLocalScale(opening->From);
}

// Strips the marker and resolves what was escaped inside it: `_("Hi@_you@nthere")` becomes "Hi
// you", a line break and "there". Text without a complete marker comes back as it is.
std::string WithoutLanguageMarker(const std::string& text) {
    constexpr size_t kOpening = 3, kClosing = 2;
    const bool marked =
        (text.starts_with("_(\"") && text.ends_with("\")")) || (text.starts_with("_('") && text.ends_with("')"));
    // The opening and closing may share a quote: `_(")` passes both tests above with 4 characters,
    // and without the size check `text.size() - kClosing` would fall before the start index.
    if (!marked || text.size() < kOpening + kClosing) return text;
    std::string plain;
    for (size_t i = kOpening, end = text.size() - kClosing; i < end; ++i) {
        // A backslash is dropped and the character after it kept, so an escaped quote becomes a
        // plain one. Before a real line break, or as the last character, the backslash itself
        // stays.
        if (text[i] == '\\' && i + 1 < end && text[i + 1] != '\n') ++i;
        plain += text[i];
    }
    return ReplaceAll(ReplaceAll(plain, "@_", " "), "@n", "\n");
}

}  // namespace

widgets::WidgetCamera* WgtExtraMan::UICamera() {
    // The handle is tested on each call, so the camera is looked up again if the remembered one is
    // gone.
    if (uiCamera_) return uiCamera_.Get();
    if (const Entity* entity = Entity::Find("/UI Root/Camera")) uiCamera_ = entity->Get<widgets::WidgetCamera>();
    return uiCamera_.Get();
}

float WgtExtraMan::UISceneWidth() {
    const engine::Camera& camera = Require(UICamera()).View();
    // The orthographic size is half the visible height, so this gives half the width: aspect 1.5
    // and size 2 make 3.
    const float width = camera.Aspect() * camera.OrthographicSize;
    if (app::AppHost::Instance().IsShowLog()) Debuger::Log("camera look sceneWidth=" + NumberText(width));
    return width;
}

WgtExtraWidget* WgtExtraMan::showWidget(const std::string& objName, const std::string& groupName, bool, bool isUI) {
    const std::string path = kTemplateFolder + objName;
    Ref<engine::Prefab> prefab;
    // A load that throws leaves `prefab` null, so the check below covers that case too.
    CatchAndLog("A widget", [&] { prefab = engine::Resources::Instance().Load<engine::Prefab>(path); });
    if (!prefab) {
        EngineLog::Error("Can't load resource \"" + path + "\".");
        return nullptr;
    }
    Entity* root = isUI ? Require(UICamera()).GetEntity().Parent() : nullptr;
    Entity& entity = prefab->Instantiate(root);
    auto* widget = entity.Get<WgtExtraWidget>();
    if (!widget) {
        entity.DestroyNow();
        EngineLog::Error("The template isn't \"WgtExtraWidget\".");
        return nullptr;
    }
    if (!groupName.empty()) entity.SetTag(groupName);
    entity.SetName(objName);
    if (isUI) AdoptScaleAndLayer(entity, root);
    RewindOpening(entity);
    return widget;
}

// Accepts null, which `getWidget` gives when it finds nothing, and leaves a widget that is already
// gone alone.
void WgtExtraMan::destroyWidget(WgtExtraWidget* widget, float delay) {
    if (widget && !widget->IsGone()) widget->GetEntity().Destroy(delay);
}

void WgtExtraMan::closeAllWidgetsByGroup(const std::string& groupName) {
    // An empty name means no group, so it must not close anything.
    if (groupName.empty()) return;
    for (const Entity* entity : Entity::FindTagged(groupName)) destroyWidget(entity->Get<WgtExtraWidget>(), 0);
}

WgtExtraWidget* WgtExtraMan::getWidget(const std::string& objName) const {
    const Entity* entity = Entity::Find(kNamedWidgetsRoot + objName);
    return entity ? entity->Get<WgtExtraWidget>() : nullptr;
}

// Null is the normal result of closing a widget, but it also comes back when showing one fails.
WgtExtraWidget* WgtExtraMan::toggleWidget(const std::string& objName, float delay, const std::string& groupName, bool) {
    if (!checkWidgetDisplay(kNamedWidgetsRoot + objName)) return showWidget(objName, groupName, false, true);
    destroyWidget(objName, delay);
    return nullptr;
}

void WgtExtraMan::updateI18nString(Entity& top) const {
    WalkByLevel(top, [&](Entity& entity) {
        // Returning false keeps the walk out of a nested extension, whose own label is skipped as
        // well. `top` is exempt because it may be an extension itself.
        if (&entity != &top && entity.Get<WgtExtraComponent>()) return false;
        if (auto* label = entity.Get<widgets::Label>()) label->Text = WithoutLanguageMarker(label->Text);
        return true;
    });
}

}  // namespace tarvex::ui
