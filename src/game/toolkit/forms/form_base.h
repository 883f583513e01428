#pragma once

#include <optional>
#include <string>

#include "game/toolkit/scene/backdrop.h"
#include "platform/engine/input/key.h"
#include "ui/core/components/ui_compment.h"

namespace tarvex::app {
class LuaEvent;
}
namespace tarvex::lua {
class LuaFunction;
class LuaTable;
}  // namespace tarvex::lua

namespace tarvex::ui {

class LayoutElement;
class UECanvas;

/// The base of every window: a page of a screen, a popup or a dialog. It owns the tree of a layout file, has the
/// `VxUIFormManager` put it on the stage, and takes every touch that its children leave, so it is modal.
///
/// Native forms derive from `Form`. A script makes a plain form and gives it a listener table, whose errors are logged.
/// Form and listener keep each other alive until `Dispose`. Any hook or handler may close or dispose the form. Make
/// forms with `MakeRef`. Frame thread only.
class VxUIFormBase : public UICompment {
public:
    enum class State { FORM_STATE_START, FORM_STATE_STOPED, FORM_STATE_PAUSED, FORM_STATE_RUNNING };

    /// Values of `layer`; any but the first two means the alert layer.
    static constexpr int kPageLayer = 0, kPopupLayer = 1, kAlertLayer = 2;
    /// Black, at an alpha of 200.
    static constexpr uint32_t kDimColor = 200;

    /// Raised when the form closes. `Hide` of a running form raises it twice.
    Multicast<const Ref<VxUIFormBase>&> eventClose;
    /// Raised at the end of the scale-in.
    Ref<app::LuaEvent> ShowCompleteEvents;
    Ref<UICompment> root;
    Ref<UECanvas> maskLayer;
    /// Leave it alone while the form is shown.
    int layer = kPageLayer;
    /// Most forms leave it to what lies below them.
    std::optional<Backdrop> backdrop;

    static void Describe();

    VxUIFormBase();

    /// From `Show` to `Close` or `Dispose`. A hidden form is still open; one that is scaling out is not.
    bool IsOpen() const { return wasShown_ && !closed_; }
    /// Differs from `!IsOpen()` only before the first `Show`.
    bool IsClosed() const { return closed_; }
    /// Which hooks have run, for scripts.
    State formState() const { return state_; }
    bool IsFullScreen() const { return layer == kPageLayer; }
    /// False turns a page into a popup and leaves any other form as it is.
    void SetIsFullScreen(bool fullScreen);
    /// The menu whose badge hears that the form shows; negative for none.
    int RedDotMenu() const { return redDotMenu_; }
    void SetRedDotMenu(int menu) { redDotMenu_ = menu; }
    /// Whether a click that no control takes closes the form.
    bool IsClickClose() const { return clickCloses_; }
    void SetIsClickClose(bool closes) { clickCloses_ = closes; }
    /// Whether closing also disposes it.
    bool IsDynamic() const { return dynamic_; }
    void SetIsDynamic(bool dynamic) { dynamic_ = dynamic; }

    // Content

    /// Looks the listener's functions up now; they have the names of the hooks.
    void SetLuaListener(const Ref<lua::LuaTable>& listener);
    /// Run by `Show` while there is no root.
    virtual void Init();
    /// Also wires the help button and stretches the wide-screen elements. Throws when there is no such layout.
    void LoadFromFile(const std::string& res, bool center);
    void LoadFromXml(const LayoutElement& xml, bool center);
    /// Dims what lies behind, once. Call it before the first `Show` has added the root.
    void AddOpacity(uint32_t colorRGBA = kDimColor);
    void SetBackdrop(Backdrop wanted);
    /// Dimming canvases that belong to no form; the second is lighter.
    static Ref<UECanvas> AddOpacityCanvas();
    static Ref<UECanvas> AddDialogCanvas();

    // Life. Only a centred form is ever animated, and without an argument no page is.

    virtual void Show() { Show(!IsFullScreen()); }
    virtual void Show(bool smooth);
    /// `Show` for a form whose content is in place.
    void ShowInternal(bool smooth);
    /// Stops the form, but leaves it on the stage and in the manager's lists.
    virtual void Hide();
    virtual void Close() { Close(!IsFullScreen()); }
    /// A form that is not on the stage is disposed, dynamic or not.
    virtual void Close(bool smooth);
    /// The tree is gone before the hooks run.
    void Dispose() override;

    virtual void FadeIn();
    virtual void Fadeout(bool dispose);
    virtual void OnFadeoutEnd() {}
    /// 1, but for a centred form that grows or shrinks: it does so about the middle of the screen.
    float ContentScale() const { return anchorNode_ ? anchorNode_->ScaleX() : 1; }

    // Keys, as screens and parent forms pass them on. These take a `Key`, and are not the node's hooks of the same
    // names, which take an `int`: a form ignores those.

    virtual void OnKeyUp(engine::Key /*keyNum*/) {}
    virtual void OnKeyDown(engine::Key /*keyNum*/) {}
    virtual void OnKeyUpLua(engine::Key keyNum);
    virtual void OnKeyDownLua(engine::Key keyNum);

protected:
    // Each of these calls the listener's function.
    virtual void OnInit();
    /// Runs before the state turns to running. Also tells the menu's badge.
    virtual void OnShow();
    /// For a subclass to call; the form never does.
    virtual void OnResume();
    virtual void OnPause();
    /// Raises `eventClose` first.
    virtual void OnClose();
    virtual void OnDispose();

    void AssignRoot(const Ref<UICompment>& value, bool center);

    /// For `Form`. `OnShow` runs between the first two, and the closing hooks after the next two. The last ends them.
    enum class Phase { Showing, Shown, Hidden, Closed, Over };
    virtual void OnPhase(Phase /*phase*/) {}

private:
    struct Listener {
        Ref<lua::LuaTable> table;
        Ref<lua::LuaFunction> init, onKeyUp, onKeyDown, onInit, onShow, onResume, onPause, onClose, onDispose;
    };

    void Tell(Ref<lua::LuaFunction> function) const;
    void RunClosingHooks();
    void Stop();
    void CancelFadeout();
    void WireHelpButton(const std::string& res);
    void FitWideScreen();
    void ScaleContent(float from, float to, float seconds, int curve, std::function<void(VxUIFormBase&)> onEnd);
    const Ref<UICompment>& Content() const { return anchorNode_ ? anchorNode_ : root; }

    /// Lies at the stage's centre and holds a centred root, so that scaling zooms about the middle.
    Ref<UICompment> anchorNode_;
    Listener listener_;
    State state_ = State::FORM_STATE_START;
    int redDotMenu_ = 0;
    bool clickCloses_ = false;
    bool dynamic_ = true;
    bool wasShown_ = false;
    bool closed_ = false;
    bool shrunk_ = false;
    bool inClosingHooks_ = false;
    bool lacksLayout_ = false;  ///< It asked for one that could not be made.
};

}  // namespace tarvex::ui
