#pragma once

#include <optional>
#include <string>

#include "core/util/multicast.h"
#include "core/util/singleton.h"
#include "ui/widgets/control.h"

namespace tarvex::widgets {
class WidgetCamera;
}

namespace tarvex::ui {

/// Shows widgets from their templates, the built-in prefabs "Wgt/<name>", and gates the events of all controls.
/// Frame thread only.
class WgtExtraMan final : public Object {
public:
    static constexpr engine::Color TextLightColor{1, 247 / 255.0f, 153 / 255.0f, 1};
    static constexpr engine::Color TextGrayColor{0.5f, 0.5f, 0.5f, 1};

    static WgtExtraMan& Instance() { return Singleton<WgtExtraMan>::Get(); }

    /// Cleared while a story dialogue is shown.
    bool isEnable = true;
    /// Hears of each callback of a control: the control, the event's name, and the callback's attribute, if any.
    Multicast<WgtExtraControl*, const std::string&, const std::optional<WgtExtraCallbackAttribute>&>
        callbackAttributeCallbacks;

    /// That of "/UI Root/Camera"; null if there is none.
    widgets::WidgetCamera* UICamera();
    /// Half the width that it sees, in the world's units.
    float UISceneWidth();

    /// Logs why, and gives null, when there is no such widget. A group is the entity's tag; an empty name is none.
    /// With `isUI` the widget goes beside the widget camera. There is no loading screen, whatever is asked for.
    WgtExtraWidget* showWidget(const std::string& objName, const std::string& groupName, bool needUILoading, bool isUI);
    void destroyWidget(WgtExtraWidget* widget, float delay);
    void closeAllWidgetsByGroup(const std::string& groupName);

    // These look below "/UI Root (2D)", which is not where `showWidget` puts a widget.
    WgtExtraWidget* getWidget(const std::string& objName) const;
    void destroyWidget(const std::string& objName, float delay) { destroyWidget(getWidget(objName), delay); }
    WgtExtraWidget* toggleWidget(const std::string& objName, float delay, const std::string& groupName,
                                 bool needUILoading);
    /// Whether there is an entity at that path.
    bool checkWidgetDisplay(const std::string& objName) const { return Entity::Find(objName) != nullptr; }

    /// Turns the label texts marked as `_("...")` into plain ones, but for those inside nested widget extensions.
    void updateI18nString(Entity& top) const;

    void onCallbackWithAttribute(WgtExtraControl* sender, const std::string& evt,
                                 const std::optional<WgtExtraCallbackAttribute>& attr) {
        callbackAttributeCallbacks(sender, evt, attr);
    }

private:
    Handle<widgets::WidgetCamera> uiCamera_;
};

/// Base of a panel class `T`, which remembers at most one shown instance. With `model` set, the calls below give or
/// make that one; without it they make another, which is the caller's to destroy. A `T` that has a `kTemplateName`
/// needs no `CreateSetup`.
template <class T>
class WgtExtraPanel : public WgtExtraWidget {
public:
    static void CreateSetup(const std::string& name, const std::string& wgroup = {}, bool uiloading = false) {
        Setup& setup = Shared();
        setup.name = name;
        setup.group = wgroup;
        setup.showLoading = uiloading;
    }

    static T* CreateShow(bool model, const std::string& name, bool isUI = true, const std::string& wgroup = {},
                         bool uiloading = false, bool /*dontDisabled*/ = false) {
        if (!model || !IsInstance()) CreateSetup(name, wgroup, uiloading);
        return Show(model, isUI);
    }

    /// Null when the template is missing or of another class.
    static T* Show(bool model, bool isUI) {
        if (model && IsInstance()) return Get();
        const Setup setup = Shared();
        T* panel =
            dynamic_cast<T*>(WgtExtraMan::Instance().showWidget(setup.name, setup.group, setup.showLoading, isUI));
        if (model) Shared().instance = panel;
        return panel;
    }

    static T* Get() { return Shared().instance.Get(); }
    static bool IsInstance() { return Get() != nullptr; }

    /// Forgets the instance at once, and destroys it after the delay.
    static void Hide(float delay = 0) {
        WgtExtraMan::Instance().destroyWidget(std::exchange(Shared().instance, nullptr).Get(), delay);
    }

    static void Toggle(bool isShow) {
        if (T* panel = Get()) panel->SetVisible(isShow);
    }

    /// From `T`'s description.
    static std::string GetClassName() { return TypeOf<T>().Name(); }

private:
    struct Setup {
        Setup() {
            if constexpr (requires { T::kTemplateName; }) name = T::kTemplateName;
        }

        std::string name;
        std::string group;
        bool showLoading = false;
        Handle<T> instance;
    };

    static Setup& Shared() { return Singleton<Setup>::Get(); }
};

}  // namespace tarvex::ui
