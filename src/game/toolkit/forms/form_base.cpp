/*
 * Runs the life of a modal window, from loading its layout through showing, hiding and closing to
 * disposal, and offers it to scripts. `Show` fills an empty form through `Init`, hands it to the
 * `VxUIFormManager` and calls the hooks. `Close` takes it off the manager's lists, runs the
 * closing hooks, then shrinks or removes it. A hook may close, dispose or show the form again, so
 * the methods hold a reference to it and test `closed_` and `IsDispose()` afterwards. `state_`
 * tells which closing hooks are still due, so a disposal after a close does not repeat them.
 */
#include "game/toolkit/forms/form_base.h"

#include <utility>

#include "app/lua/lua_event.h"
#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "core/util/scope_exit.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/forms/script_windows.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "game/toolkit/player/red_dot_manager.h"
#include "game/toolkit/toolkit_events.h"
#include "platform/engine/render/screen.h"
#include "platform/lua/lua_values.h"
#include "ui/core/actions/timed_actions.h"
#include "ui/core/editor/elements.h"
#include "ui/render/stage/tarvex_ui_editor.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::ui {
namespace {

using engine::Key;
using enum VxUIFormBase::State;

constexpr float kShrunkScale = 0.1f;
constexpr float kScaleInSeconds = 0.4f;
constexpr float kScaleOutSeconds = 0.3f;
// Black at an alpha of 115: the lowest byte is the alpha, as in `kDimColor`.
constexpr uint32_t kDialogDimColor = 115;
/// From the screen's right edge to the close button.
constexpr float kCloseMargin = 120;
/// What scripts pass to `clearVxUI` for the battle's result.
constexpr int kBattleResultForm = 1;
/// A form closes whatever its hooks do: one that stayed would take every touch.
constexpr const char* kClosing = "Closing a form";

/// Dims the screen behind a form. It is not drawn while a form above dims the screen as well, since both together would
/// make it nearly black.
class FormShade final : public UECanvas {
    void Draw(Graphics& g) override {
        // The shade finds its form through its parent, so it must be a direct child of the form.
        // Under any other parent it draws like a plain canvas.
        const auto* form = dynamic_cast<VxUIFormBase*>(Parent().get());
        if (!form || !VxUIFormManager::Instance().IsDimmedFromAbove(*form)) UECanvas::Draw(g);
    }
};

/// Covers the screen, and `overhang` more above and below it.
Ref<UECanvas> DimmingCanvas(uint32_t color, float overhang, const Ref<UECanvas>& canvas = MakeRef<UECanvas>()) {
    const float marginX = UIStage::Instance().StageOffsetX();
    const float marginY = UIStage::Instance().StageOffsetY() + overhang;
    canvas->SetEnable(false);
    canvas->SetLocation(-marginX, -marginY);
    // With a vertical stage offset of 20 and an overhang of 1, the canvas starts at -21 and is 42
    // taller than the stage, so it ends 21 below it.
    canvas->setSize(static_cast<float>(UIStage::SCREEN_WIDTH) + 4 * marginX,
                    static_cast<float>(UIStage::SCREEN_HEIGHT) + 2 * marginY);
    canvas->Layout()->SetStyle(SkinStyle::COLOR);
    canvas->Layout()->SetColor(color);
    return canvas;
}

}  // namespace

void VxUIFormBase::Describe() {
    using T = VxUIFormBase;
    using Table = const Ref<lua::LuaTable>&;
    using Name = const std::string&;
    Enum<State>("VxUIFormBase+State", {{"FORM_STATE_START", FORM_STATE_START},
                                       {"FORM_STATE_STOPED", FORM_STATE_STOPED},
                                       {"FORM_STATE_PAUSED", FORM_STATE_PAUSED},
                                       {"FORM_STATE_RUNNING", FORM_STATE_RUNNING}});
    Class<T, UICompment>("VxUIFormBase")
        .Field("eventClose", &T::eventClose)
        .Field("ShowCompleteEvents", &T::ShowCompleteEvents)
        .Field("root", &T::root)
        .Field("maskLayer", &T::maskLayer)
        .Field("layer", &T::layer)
        .Property("formState", &T::formState)
        .Property("IsFullScreen", &T::IsFullScreen, &T::SetIsFullScreen)
        .Property("RedDotMenu", &T::RedDotMenu, &T::SetRedDotMenu)
        .Property("IsClickClose", &T::IsClickClose, &T::SetIsClickClose)
        .Property("IsDynamic", &T::IsDynamic, &T::SetIsDynamic)
        .Method("SetLuaListener", &T::SetLuaListener)
        .Method("Init", &T::Init)
        .Method("LoadFromFile", &T::LoadFromFile)
        .Method("LoadFromXml", &T::LoadFromXml)
        .Method("AddOpacity", &T::AddOpacity)
        .Defaults(kDimColor)
        .StaticMethod("AddOpacityCanvas", &T::AddOpacityCanvas)
        .StaticMethod("AddDialogCanvas", &T::AddDialogCanvas)
        .Method("Show", Overload<>(&T::Show))
        .Method("Show", Overload<bool>(&T::Show))
        .Method("Hide", &T::Hide)
        .Method("Close", Overload<>(&T::Close))
        .Method("Close", Overload<bool>(&T::Close))
        .Method("FadeIn", &T::FadeIn)
        .Method("Fadeout", &T::Fadeout)
        .Method("OnFadeoutEnd", &T::OnFadeoutEnd)
        .Method("OnKeyUp", [](T& self, int keyNum) { self.OnKeyUp(Key(keyNum)); })
        .Method("OnKeyDown", [](T& self, int keyNum) { self.OnKeyDown(Key(keyNum)); })
        .Method("OnKeyUpLua", [](T& self, int keyNum) { self.OnKeyUpLua(Key(keyNum)); })
        .Method("OnKeyDownLua", [](T& self, int keyNum) { self.OnKeyDownLua(Key(keyNum)); })
        .Method("setGlobalUITarget",
                [](T&, Table window, Name key) {
                    if (!window) throw ArgumentException("A window is registered by its table");
                    KeyWindows::Add(Value(window), KeyWindows::Rank::Global, key);
                })
        .Method("closeGlobalUITarget", [](T&, Name key) { KeyWindows::Close(key); })
        .Method("setMainUITarget", [](T&, Table form, Name key) { SetMainForm(key, form); })
        .Method("removeMainUITarget", [](T&, Name key) { RemoveMainForm(key); })
        .Method("clearVxUI",
                [](T&, int type) {
                    if (type == kBattleResultForm) ToolkitEvents::Instance().BattleResultClosed();
                })
        // Scripts call it, though `LoadFromFile` has done the work.
        .Method("fixUIPos", [](T&, const Value&) {});
}

VxUIFormBase::VxUIFormBase() : ShowCompleteEvents(MakeRef<app::LuaEvent>()) {
    SetTouchStopHere(true);
    // The flag is read at the click, so `SetIsClickClose` may be called at any time.
    OnTouchClick.Add([this](const Ref<DisplayNode>&) {
        if (clickCloses_) Close();
    });
}

void VxUIFormBase::SetIsFullScreen(bool fullScreen) {
    // Acts only on a change: false turns layer 0 into 1 but leaves an alert at 2, while true turns
    // either into 0.
    if (fullScreen != IsFullScreen()) layer = fullScreen ? kPageLayer : kPopupLayer;
}

// ---- The listener ----

void VxUIFormBase::SetLuaListener(const Ref<lua::LuaTable>& listener) {
    // Replaces the whole listener, so no function of an earlier table stays behind.
    listener_ = {.table = listener,
                 .init = listener->GetFunction("Init"),
                 .onKeyUp = listener->GetFunction("OnKeyUp"),
                 .onKeyDown = listener->GetFunction("OnKeyDown"),
                 .onInit = listener->GetFunction("OnInit"),
                 .onShow = listener->GetFunction("OnShow"),
                 .onResume = listener->GetFunction("OnResume"),
                 .onPause = listener->GetFunction("OnPause"),
                 .onClose = listener->GetFunction("OnClose"),
                 .onDispose = listener->GetFunction("OnDispose")};
}

// Takes the function by value, because the call may dispose the form, which empties `listener_`
// while the function still runs.
void VxUIFormBase::Tell(Ref<lua::LuaFunction> function) const {
    if (function) function->CallOrLog({listener_.table});
}

void VxUIFormBase::Init() {
    Tell(listener_.init);
}

void VxUIFormBase::OnInit() {
    Tell(listener_.onInit);
}

void VxUIFormBase::OnShow() {
    Tell(listener_.onShow);
    // Read after the script's hook, which may still choose the menu. Zero counts as a menu and is
    // the default.
    if (redDotMenu_ >= 0) RedDotManager::Instance().UpdateStateWhenUIOpen(redDotMenu_);
}

void VxUIFormBase::OnResume() {
    Tell(listener_.onResume);
}

void VxUIFormBase::OnPause() {
    Tell(listener_.onPause);
}

void VxUIFormBase::OnClose() {
    eventClose(RefTo(this));
    Tell(listener_.onClose);
}

void VxUIFormBase::OnDispose() {
    Tell(listener_.onDispose);
}

void VxUIFormBase::OnKeyUpLua(Key keyNum) {
    if (const auto function = listener_.onKeyUp) function->CallOrLog({listener_.table, static_cast<int>(keyNum)});
}

void VxUIFormBase::OnKeyDownLua(Key keyNum) {
    if (const auto function = listener_.onKeyDown) function->CallOrLog({listener_.table, static_cast<int>(keyNum)});
}

// ---- Content ----

void VxUIFormBase::LoadFromFile(const std::string& res, bool center) {
    const auto keepAlive = Self();
    // Stays true if the loading throws, because only `AssignRoot` resets it. `Show` then disposes
    // the form.
    lacksLayout_ = true;
    AssignRoot(VxUIExt::LoadLayout(res), center);
    OnInit();
    if (IsDispose()) return;
    // These two come after `OnInit`, so a horizontal position that the hook gave to a wide-screen
    // element is overwritten.
    WireHelpButton(res);
    FitWideScreen();
}

void VxUIFormBase::LoadFromXml(const LayoutElement& xml, bool center) {
    lacksLayout_ = true;
    AssignRoot(TarvexUIEditor::Instance().CreateFromXml(xml), center);
    OnInit();
}

// Only stores the tree. `Show` makes it a child of the form later, and so puts it above a mask
// that was added before.
void VxUIFormBase::AssignRoot(const Ref<UICompment>& value, bool center) {
    root = value;
    lacksLayout_ = false;
    if (!center) return root->SetLocation(0, 0);
    anchorNode_ = MakeRef<UICompment>();
    anchorNode_->SetLocation(static_cast<float>(UIStage::SCREEN_WIDTH / 2),
                             static_cast<float>(UIStage::SCREEN_HEIGHT / 2));
    // Puts the middle of the root on the anchor's origin: a root of 400 by 300 lies at -200, -150.
    root->SetLocation(-root->Width() / 2, -root->Height() / 2);
    anchorNode_->AddChild(root);
}

void VxUIFormBase::WireHelpButton(const std::string& res) {
    const auto button = FindUI<UETextButton>(*root, "btn_bangzhu");
    if (!button) return;
    button->OnTouchClick.Set([res](const Ref<DisplayNode>&) { ToolkitEvents::Instance().HelpOpened(showHelpUI(res)); });
}

void VxUIFormBase::FitWideScreen() {
    // The screen's width in stage units, at the stage's full height. Were the stage 960 by 640 and
    // the screen 1920 by 1080, this would give 1137; a root 960 wide then has `left` at -88.5, the
    // close button at 928.5 and a background scale of about 1.18. Narrower screens, and a screen
    // height of zero, fall back to the stage's width.
    const int screenWidth = DivideOrZero(UIStage::SCREEN_HEIGHT * engine::Screen::Width(), engine::Screen::Height());
    const auto width = static_cast<float>(std::max(screenWidth, UIStage::SCREEN_WIDTH));
    const float left = (root->Width() - width) / 2;
    if (const auto title = FindUI<UECanvas>(*root, "cav_title_fix")) title->SetX(left);
    if (const auto close = FindUI<UECanvas>(*root, "cav_close_fix")) close->SetX(left + width - kCloseMargin);
    for (const char* name : {"img_bg_fix", "img_bg2_fix", "skipback_fix"}) {
        if (const auto background = FindUI<UEImageBox>(*root, name)) {
            background->SetX(left);
            background->SetScaleX(width / static_cast<float>(UIStage::SCREEN_WIDTH));
        }
    }
}

void VxUIFormBase::AddOpacity(uint32_t colorRGBA) {
    if (maskLayer) return;
    maskLayer = DimmingCanvas(colorRGBA, 1, MakeRef<FormShade>());
    AddChild(maskLayer);
}

void VxUIFormBase::SetBackdrop(Backdrop wanted) {
    backdrop = wanted;
    UpdateBackdrop();
}

Ref<UECanvas> VxUIFormBase::AddOpacityCanvas() {
    return DimmingCanvas(kDimColor, 0);
}

Ref<UECanvas> VxUIFormBase::AddDialogCanvas() {
    return DimmingCanvas(kDialogDimColor, 0);
}

// ---- Life ----

void VxUIFormBase::Show(bool smooth) {
    if (IsDispose()) throw InvalidOperationException("A disposed form cannot be shown");
    const auto keepAlive = Self();
    if (!root) Init();
    if (IsDispose()) return;
    // Its error has been logged. Shown all the same, the form would lie over everything and not be seen.
    if (!root && lacksLayout_) return Dispose();
    // No failed layout is behind this, so the form is reported but still shown.
    if (!root) EngineLog::Error(WithScriptLine("not initialized"));
    // Adds the tree on the first showing; later ones find it in place.
    if (Content() && !Content()->Parent()) AddChild(Content());
    ShowInternal(smooth);
}

void VxUIFormBase::ShowInternal(bool smooth) {
    const Ref<VxUIFormBase> self = RefTo(this);
    // Cleared before anything can call back, so that a `Close` from a hook sets it anew and the
    // test after `OnShow` notices.
    const bool wasClosed = std::exchange(closed_, false);
    // Has to come before the form is shown again, or the end of the old animation would take it
    // off the stage.
    if (shrunk_) CancelFadeout();
    // A form that is still scaling out has a parent, but has left the manager's lists.
    if (!Parent() || wasClosed) VxUIFormManager::Instance().AddUIToStage(self);
    if (IsDispose()) return;
    SetVisible(true);
    wasShown_ = true;
    {
        OnPhase(Phase::Showing);
        // Runs as the block ends, so `OnShow` still sees the old state. If `OnShow` closed the
        // form, the state left by the closing is kept.
        const ScopeExit shown([this] {
            OnPhase(Phase::Shown);
            // Also after an error: the player sees the form, and whoever waits for its end is to hear of it.
            if (!closed_) state_ = FORM_STATE_RUNNING;
        });
        OnShow();
    }
    // `Dispose` sets `closed_` as well, so this covers both ways of ending inside `OnShow`.
    if (closed_) return;
    if (anchorNode_ && smooth) FadeIn();
}

void VxUIFormBase::RunClosingHooks() {
    // One of them may close the form again.
    if (std::exchange(inClosingHooks_, true)) return;
    const ScopeExit done([this] { inClosingHooks_ = false; });
    // Relies on the order of `State`: a running form gets both hooks, one that has not started or
    // has stopped gets neither. Each is caught on its own, so an error in `OnPause` does not cost
    // the form its `OnClose`.
    if (state_ == FORM_STATE_RUNNING) CatchAndLog(kClosing, [this] { OnPause(); });
    if (state_ > FORM_STATE_STOPED) CatchAndLog(kClosing, [this] { OnClose(); });
}

void VxUIFormBase::Stop() {
    const bool wasClosed = closed_;
    RunClosingHooks();
    // A closing hook may call `Show`, which clears `closed_` and sets the state to running; that
    // must not be overwritten. A disposed form likewise keeps the start state that `Dispose` gave
    // it.
    const bool shownAgain = wasClosed && !closed_;
    if (!IsDispose() && !shownAgain) state_ = FORM_STATE_STOPED;
}

void VxUIFormBase::Hide() {
    const Ref<VxUIFormBase> self = RefTo(this);
    OnPhase(Phase::Hidden);
    // Without the test, a handler that hides the form while `OnClose` raises the event would raise
    // it again from within.
    if (!inClosingHooks_) CatchAndLog(kClosing, [&] { eventClose(self); });
    Stop();
    SetVisible(false);
}

void VxUIFormBase::Close(bool smooth) {
    if (!Parent()) return Dispose();
    const Ref<VxUIFormBase> self = RefTo(this);
    // Set before the hooks, which thus find the form closed and can undo that with `Show`.
    closed_ = true;
    OnPhase(Phase::Closed);
    // Only the manager's lists lose the form here. The node keeps its parent until the end of this
    // method or of the scale-out, so the shrinking can be seen.
    VxUIFormManager::Instance().RemoveUIFromStage(self);
    Stop();
    if (closed_) OnPhase(Phase::Over);
    if (IsDispose() || !closed_) return;
    if (anchorNode_ && smooth) return Fadeout(dynamic_);
    // A dynamic form is disposed with its removal; another is only detached and can be shown
    // again.
    RemoveFromParent(dynamic_);
}

void VxUIFormBase::Dispose() {
    if (IsDispose()) return;
    const auto keepAlive = Self();
    closed_ = true;
    OnPhase(Phase::Closed);
    // False only detaches. True would lead back into this method, since `IsDispose()` does not
    // hold yet.
    RemoveFromParent(false);
    // A script's mistake, which would keep the form for ever.
    if (root.get() == this) root = nullptr;
    // The tree of a form that was never shown is not its child yet.
    if (Content() && !Content()->Parent()) Content()->Dispose();
    UICompment::Dispose();

    // Released last, because the hooks below still need the listener and the events. Dropping the
    // table breaks the cycle between form and script. `ShowCompleteEvents` gets a fresh object, so
    // later users do not find null.
    const ScopeExit release([this] {
        state_ = FORM_STATE_START;
        listener_ = {};
        eventClose.Clear();
        ShowCompleteEvents = MakeRef<app::LuaEvent>();
    });
    if (backdrop) UpdateBackdrop();
    RunClosingHooks();
    OnPhase(Phase::Over);
    // A form still in its start state gets no `OnDispose`.
    if (state_ > FORM_STATE_START) CatchAndLog(kClosing, [this] { OnDispose(); });
}

// ---- Animation ----

void VxUIFormBase::ScaleContent(float from, float to, float seconds, int curve,
                                std::function<void(VxUIFormBase&)> onEnd) {
    const auto action = MakeRef<ScaleAction>();
    action->SetScaleX(to);
    action->SetScaleY(to);
    action->SetDuration(seconds);
    action->SetTransitionsType(curve);
    // Holds the form weakly, so a running animation does not keep it alive. If the form has gone,
    // the end is ignored.
    action->ActionFinishCallBack.Add([weak = WeakTo(this), onEnd = std::move(onEnd)](const Ref<ActionNode>&) {
        if (const Ref<VxUIFormBase> form = weak.Lock()) onEnd(*form);
    });
    // The action is given only its target, so the starting scale is set on the node.
    ScaleEvenly(*Content(), from);
    Content()->AddAction(action);
}

void VxUIFormBase::FadeIn() {
    // The event is copied first, because a handler may dispose the form, which replaces the field.
    // A form shown without this animation does not raise it.
    ScaleContent(kShrunkScale, 1, kScaleInSeconds, Transitions::EASE_OUT_BACK,
                 [](VxUIFormBase& form) { Ref(form.ShowCompleteEvents)->Raise(); });
}

void VxUIFormBase::Fadeout(bool dispose) {
    // Enabled before the removal, so that a form that is kept can be used at its next showing.
    // `OnFadeoutEnd` comes last and may find the form disposed.
    ScaleContent(1, kShrunkScale, kScaleOutSeconds, Transitions::EASE_IN_BACK, [dispose](VxUIFormBase& form) {
        form.SetEnable(true);
        form.RemoveFromParent(dispose);
        form.OnFadeoutEnd();
    });
    SetEnable(false);
    // Not reset when the animation ends: the content stays at a scale of 0.1, and the next showing
    // restores it through `CancelFadeout`.
    shrunk_ = true;
}

void VxUIFormBase::CancelFadeout() {
    shrunk_ = false;
    // Stops an animation that still runs, and with it the callback that would remove the form.
    // That callback would also have enabled the form, so it is done here instead.
    Content()->RemoveAction(ScaleAction::ACTIONTYPE, false);
    ScaleEvenly(*Content(), 1);
    SetEnable(true);
}

}  // namespace tarvex::ui
