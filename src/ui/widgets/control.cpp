/*
 * Passes input messages on to the callback lists of one control. A message arrives at its On
 * method, is checked there by canHandleEvent(), tooltips excepted, and goes to Raise(), which for
 * each handler first tells the manager and then calls the handler. A slider on the same entity
 * feeds OnValueChanged() through a subscription that initialize() makes and terminate() takes
 * back. terminate() also empties the callback lists, so handlers have to be added again if the
 * control is to be used after it.
 */
#include "ui/widgets/control.h"

#include "platform/widgets/slider.h"
#include "platform/widgets/text_controls.h"
#include "ui/widgets/manager.h"

namespace tarvex::ui {

void WgtExtraControl::SetEnable(bool enable) {
    // Repeated calls with the same value come through here too; an override can compare its
    // argument with Enable() to tell a real change.
    onEnable(enable);
    enable_ = enable;
}

void WgtExtraControl::onEnable(bool enable) {
    if (auto* collider = GetEntity().Get<engine::Collider>()) collider->SetEnabled(enable);
}

bool WgtExtraControl::canHandleEvent() const {
    // Asked once per event, before the first handler runs, so a handler that switches the control
    // off does not by this check stop the handlers after it.
    return enable_ && WgtExtraMan::Instance().isEnable;
}

void WgtExtraControl::initialize() {
    WgtExtraComponent::initialize();
    if (auto* slider = GetEntity().Get<widgets::Slider>()) {
        slider->Changed.Add(this, [this](float value) { OnValueChanged(value); });
    }
}

void WgtExtraControl::terminate() {
    if (auto* slider = GetEntity().Get<widgets::Slider>()) slider->Changed.RemoveAll(this);
    // A script's callback often holds its own control, and the two would keep each other alive.
    for (MulticastBase* callbacks : std::initializer_list<MulticastBase*>{
             &hoverCallbacks, &pressCallbacks, &selectCallbacks, &tooltipCallbacks, &clickCallbacks,
             &doubleClickCallbacks, &dragCallbacks, &dropCallbacks, &dropToCallbacks, &inputCallbacks,
             &inputChangeCallbacks, &scrollCallbacks, &valueChangeCallbacks, &keyCallbacks}) {
        callbacks->Clear();
    }
    UserData = {};
    WgtExtraComponent::terminate();
}

// Args are deduced from the callback list alone, because type_identity_t keeps the event's own
// arguments out of deduction. For inputCallbacks they become const std::string&, so the temporary
// string made in OnInputChanged() binds to it and lives until the last handler has returned.
template <class... Args>
void WgtExtraControl::Raise(const Callbacks<Args...>& callbacks, const char* event,
                            std::type_identity_t<Args>... args) {
    callbacks.ForEach([&](const auto& handler) {
        // Finds the attribute only if the stored callable is exactly an Attributed with these
        // argument types. One wrapped in another lambda still runs, but is reported with nullopt.
        const auto* attributed = handler.template target<Attributed<Args...>>();
        WgtExtraMan::Instance().onCallbackWithAttribute(
            this, event, attributed ? std::optional(attributed->attribute) : std::nullopt);
        handler(this, args...);
    });
}

void WgtExtraControl::OnHover(bool isOver) {
    if (canHandleEvent()) Raise(hoverCallbacks, "hover", isOver);
}

void WgtExtraControl::OnPress(bool isDown) {
    if (canHandleEvent()) Raise(pressCallbacks, "press", isDown);
}

void WgtExtraControl::OnSelect(bool selected) {
    if (canHandleEvent()) Raise(selectCallbacks, "select", selected);
}

void WgtExtraControl::OnClick() {
    if (canHandleEvent()) Raise(clickCallbacks, "click");
}

void WgtExtraControl::OnDoubleClick() {
    if (canHandleEvent()) Raise(doubleClickCallbacks, "double_click");
}

void WgtExtraControl::OnDrag(Vec2 delta) {
    if (canHandleEvent()) Raise(dragCallbacks, "drag", delta);
}

void WgtExtraControl::OnDrop(Entity* dropped) {
    if (canHandleEvent()) Raise(dropCallbacks, "drop", dropped);
}

void WgtExtraControl::OnDropTo(Entity* target) {
    if (canHandleEvent()) Raise(dropToCallbacks, "dropTo", target);
}

void WgtExtraControl::OnInput(const std::string& text) {
    if (canHandleEvent()) Raise(inputCallbacks, "input", text);
}

void WgtExtraControl::OnTooltip(bool show) {
    // Without the check, a show of false that comes after the control was switched off still
    // reaches the handlers, which can then take down a tooltip shown earlier.
    Raise(tooltipCallbacks, "tooltip", show);
}

void WgtExtraControl::OnScroll(float delta) {
    if (canHandleEvent()) Raise(scrollCallbacks, "scroll", delta);
}

void WgtExtraControl::OnKey(engine::Key key) {
    if (canHandleEvent()) Raise(keyCallbacks, "key", key);
}

void WgtExtraControl::OnValueChanged(float value) {
    if (canHandleEvent()) Raise(valueChangeCallbacks, "state_changed", value);
}

void WgtExtraControl::OnInputChanged(const widgets::TextField& input) {
    // The handlers share one copy of the text, so a handler that edits the field does not change
    // what the next one receives.
    if (canHandleEvent()) Raise(inputChangeCallbacks, "input_changed", std::string(input.Text()));
}

}  // namespace tarvex::ui
