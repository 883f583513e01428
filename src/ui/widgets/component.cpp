/*
 * Carries creation, visibility and the enable flag through nested widget components. Visibility
 * goes from one component to the nearest ones below, which pass it on themselves, while the enable
 * flag is pushed through the whole subtree in one walk. Lookups by name log what is missing and
 * return null.
 */
#include "ui/widgets/component.h"

#include <fmt/format.h>

#include "core/log/engine_log.h"
#include "platform/engine/waits.h"
#include "ui/widgets/control.h"

namespace tarvex::ui {

void WgtExtraComponent::SetVisible(bool visible) {
    // The first call always goes through, because `isVisible` starts as true even if the
    // template's entity is inactive.
    if (!std::exchange(firstSetVisible_, false) && visible == isVisible) return;
    // Flag and entity are set before `onVisible`, which reads both through `IsVisible`.
    isVisible = visible;
    GetEntity().SetActive(visible);
    onVisible(visible);
}

void WgtExtraComponent::starting() {
    // Also reports an `initialize` override that leaves out the base step, since only that sets
    // the flag.
    if (!isInitialized) EngineLog::Error(fmt::format("\"{}\" is starting but not initialized.", GetEntity().Name()));
}

void WgtExtraComponent::onVisible(bool) {
    WalkByLevel(GetEntity(), [this](Entity& entity) {
        // Never to a neighbour on its own entity, which would hand the change back for ever.
        auto* nested = &entity == &GetEntity() ? nullptr : entity.Get<WgtExtraComponent>();
        if (nested) nested->onVisible(IsVisible());
        return !nested;
    });
}

void WgtExtraComponent::OnCreate() {
    if (!isInitialized) initialize();
}

void WgtExtraComponent::OnDestroy() {
    if (isInitialized) terminate();
}

void WgtExtraSubWidget::SetEnable(bool enable) {
    enable_ = enable;
    WalkByLevel(GetEntity(), [&](Entity& entity) {
        if (auto* control = entity.Get<WgtExtraControl>()) control->SetEnable(enable);
        // Nested parts get just the flag, as this walk reaches their controls anyway.
        for (WgtExtraSubWidget* nested : entity.GetAll<WgtExtraSubWidget>()) nested->enable_ = enable;
        return true;
    });
}

Entity* WgtExtraSubWidget::getChild(std::string_view name, MatchPattern mode, Entity* root) const {
    Entity* found = getChildBone(root ? *root : GetEntity(), name, mode);
    if (!found) EngineLog::Error(fmt::format("Can't find \"{}\".", name));
    return found;
}

engine::Component* WgtExtraSubWidget::getChildControl(const Type& type, std::string_view name, MatchPattern mode,
                                                      Entity* root) const {
    const Entity* child = getChild(name, mode, root);
    engine::Component* found = child ? child->Get(type) : nullptr;
    // Logged only if the entity exists; `getChild` has already reported a missing one.
    if (child && !found) EngineLog::Error(fmt::format("Can't find \"{}\" as {}.", name, type.Name()));
    return found;
}

Routine WgtExtraSubWidget::delayVisible(bool show, float time) {
    co_await engine::WaitSeconds(time);
    SetVisible(show);
}

}  // namespace tarvex::ui
