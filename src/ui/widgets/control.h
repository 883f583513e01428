#pragma once

#include <string>

#include "core/util/multicast.h"
#include "platform/engine/input/key.h"
#include "ui/widgets/component.h"

namespace tarvex::widgets {
class TextField;
}

namespace tarvex::ui {

class WgtExtraControl;

/// What the manager's listeners are told about a callback before it runs.
struct WgtExtraCallbackAttribute {
    Value UserData;
};

/// A callback together with its attribute: `control.clickCallbacks.Add(Attributed<>{handler, {"buy"}})`.
template <class... Args>
struct Attributed {
    std::function<void(WgtExtraControl*, Args...)> handler;
    WgtExtraCallbackAttribute attribute;

    void operator()(WgtExtraControl* sender, Args... args) const { handler(sender, args...); }
};

/// Turns the widget camera's messages into callbacks, whose first argument is the control. While the control or the
/// manager is switched off only tooltips get through. Each callback is reported to the manager just before it runs.
class WgtExtraControl : public WgtExtraComponent {
public:
    template <class... Args>
    using Callbacks = Multicast<WgtExtraControl*, Args...>;

    Callbacks<bool> hoverCallbacks, pressCallbacks, selectCallbacks, tooltipCallbacks;
    Callbacks<> clickCallbacks, doubleClickCallbacks;
    Callbacks<Vec2> dragCallbacks;
    Callbacks<Entity*> dropCallbacks, dropToCallbacks;
    Callbacks<const std::string&> inputCallbacks, inputChangeCallbacks;
    Callbacks<float> scrollCallbacks, valueChangeCallbacks;
    Callbacks<engine::Key> keyCallbacks;

    Value UserData;

    /// Whether it takes events; also switches its collider. The component's own `Enabled` is another matter.
    bool Enable() const { return enable_; }
    void SetEnable(bool enable);
    bool canHandleEvent() const;

    void initialize() override;
    void terminate() override;

    virtual void OnHover(bool isOver);
    virtual void OnPress(bool isDown);
    virtual void OnSelect(bool selected);
    virtual void OnClick();
    virtual void OnDoubleClick();
    virtual void OnDrag(Vec2 delta);
    virtual void OnDrop(Entity* dropped);
    virtual void OnInput(const std::string& text);
    virtual void OnTooltip(bool show);
    virtual void OnScroll(float delta);
    virtual void OnKey(engine::Key key);
    /// Called by the slider beside it.
    virtual void OnValueChanged(float value);
    // These two are for the control's owner to call.
    virtual void OnDropTo(Entity* target = nullptr);
    void OnInputChanged(const widgets::TextField& input);

protected:
    /// Runs while `Enable` still has the old value.
    virtual void onEnable(bool enable);

private:
    template <class... Args>
    void Raise(const Callbacks<Args...>& callbacks, const char* event, std::type_identity_t<Args>... args);

    bool enable_ = true;
};

}  // namespace tarvex::ui
