/*
 * Builds the two confirm dialogs and registers them for scripts. `Popup` constructs a dialog from
 * its wording, message and handler and shows it at once; `OnInit` prepares the buttons, and
 * `OnShow` renders the message. `ComfirmPop` adds centring, tips and its own `Deliver`, while
 * `ComfirmPopSpecial` adds a message colour. `KeyWindows` holds the newest dialog of each class,
 * and the static calls that scripts make act on that one.
 */
#include "game/toolkit/forms/comfirm_pop.h"

#include "app/lua/lua_support.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "core/util/restart.h"
#include "game/toolkit/forms/key_windows.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::ui {
namespace {

using Text = const std::string&;
using Handler = ConfirmDialog::ComfirmAction;

constexpr int kMostLinesMoved = 3;
constexpr int kMessageSize = 24;
/// A message of so many characters is centred, and so is a line that is no wider than so many Chinese ones.
constexpr size_t kLongestCentredMessage = 17;
constexpr int kTipSize = 20;
// Colours are AARRGGBB, so the leading ff means fully opaque.
constexpr const char* kInk = "ff5f3a31";
constexpr const char* kSoftInk = "ff855434";

// The markup goes in unescaped, so a message may carry tags of its own.
std::string Styled(int size, Text color, Text markup) {
    return FormatText("<font size='{0}' face='Helvetica' color='{1}'>{2}</font>", size, color, markup);
}

// Returns the dialog it was given, so whatever a caller changes afterwards, such as the title or
// the tips, is changed on a dialog already shown.
template <class T>
Ref<T> Shown(Ref<T> dialog) {
    dialog->Show();
    return dialog;
}

// Registers what both dialogs have in common. The slot for the newest dialog is chosen by `T`, so
// "isSelfOpening" of one class says nothing about the other. The reference returned is to a
// temporary of the caller, and is valid only within the chain of calls that continues it.
template <class T>
Class<T, VxUIFormBase>& DescribeDialog(Class<T, VxUIFormBase>&& dialog) {
    return dialog.StaticProperty("selfVxUI", &KeyWindows::Newest<T>, &KeyWindows::SetNewest<T>)
        .StaticMethod("isSelfOpening", [] { return KeyWindows::Newest<T>() != nullptr; })
        .StaticMethod("OnSelfKeyUp",
                      [](int keyNum) {
                          // The key is dropped if no dialog of this class is open. `open` holds a
                          // reference, so the dialog survives a key that closes it.
                          if (const auto open = KeyWindows::Newest<T>()) open->OnKeyUp(engine::Key(keyNum));
                      })
        .Method("refeshSelect", &T::refeshSelect);
}

// The scripts' ways in, which take their arguments in another order.

Ref<ComfirmPop> PopupLuaCustom(Text title, Text tips, Text left, Text right, Handler callback, bool nocancel,
                               bool isShowcross) {
    // Scripts pass the two captions before the handler, whereas `Popup` takes them last.
    return ComfirmPop::Popup(title, tips, std::move(callback), nocancel, isShowcross, left, right);
}

Ref<ComfirmPop> PopupLuaCustomwenzi(Text title, Text tips, Text left, Text right, Handler callback, bool nocancel,
                                    bool isShowcross) {
    auto dialog = PopupLuaCustom(title, tips, left, right, std::move(callback), nocancel, isShowcross);
    dialog->wenzi();
    return dialog;
}

Ref<ComfirmPop> PopupLuaCustomWithTips(Text title, Text tips, Text left, Text right, Handler callback, bool nocancel,
                                       bool isShowcross, Text tip1, Text tip2) {
    auto dialog = PopupLuaCustom(title, tips, left, right, std::move(callback), nocancel, isShowcross);
    // One tip is enough to show the tips, and the other line then gets an empty text.
    if (!tip1.empty() || !tip2.empty()) dialog->ShowTips(tip1, tip2);
    return dialog;
}

Ref<ComfirmPopSpecial> PopupSpecial(Text title, Text tips, Text left, Text right, Handler callback, bool isShowcross,
                                    Text color) {
    return ComfirmPopSpecial::Popup(title, tips, std::move(callback), isShowcross, left, right, color);
}

Ref<ComfirmPopSpecial> PopupSpecialForGuide(Text title, Text tips, Text left, Text right, Handler callback,
                                            bool isShowcross, Text color) {
    auto dialog = PopupSpecial(title, tips, left, right, std::move(callback), isShowcross, color);
    // The dialog works without the tutorial's hint.
    CatchAndLog("GuideUtil.guide_comfirmpop", [&] {
        app::LuaSupport::CallLuaModuleMethod("GuideUtil", "guide_comfirmpop", {dialog->root, dialog->root});
    });
    return dialog;
}

}  // namespace

// ---- ComfirmPop ----

void ComfirmPop::Describe() {
    using T = ComfirmPop;
    // The flag is static and would otherwise carry its value over a restart of the game.
    ResetAtRestart<beforeGuide>();
    DescribeDialog(Class<T, VxUIFormBase>("ComfirmPop"))
        .StaticField("beforeGuide", &T::beforeGuide)
        .StaticMethod("PopupLua", [](Text title, Text tips, Handler callback,
                                     bool nocancel) { return Popup(title, tips, std::move(callback), nocancel); })
        .Defaults(false)
        .StaticMethod("PopupLuaCustom", &PopupLuaCustom)
        .StaticMethod("PopupLuaCustomwenzi", &PopupLuaCustomwenzi)
        .StaticMethod("PopupLuaCustomWithTips", &PopupLuaCustomWithTips)
        .StaticMethod("setTextCenter", &T::setTextCenter)
        .Method("ChangeSelect", &T::ChangeSelect)
        .Method("setButtonTextSize", &T::setButtonTextSize)
        .Method("wenzi", &T::wenzi);
}

Ref<ComfirmPop> ComfirmPop::Popup(Text title, Text tips, ComfirmAction comfirmHandler, bool nocancel, bool isShowcross,
                                  Text leftBtnTxt, Text rightBtnTxt) {
    // `Wording` takes the cancel button as wanted, not as unwanted, hence the negation.
    return Shown(MakeRef<ComfirmPop>(Wording{title, leftBtnTxt, rightBtnTxt, isShowcross, !nocancel}, tips,
                                     std::move(comfirmHandler)));
}

Ref<ComfirmPop> ComfirmPop::Popup(Text tips, ComfirmAction comfirmHandler, bool nocancel) {
    return Popup({}, tips, std::move(comfirmHandler), nocancel, false);
}

void ComfirmPop::setTextCenter() {
    // A static call has no dialog of its own, so it takes the newest, and does nothing if there is
    // none.
    if (const auto dialog = KeyWindows::Newest<ComfirmPop>()) dialog->CenterMessage();
}

ComfirmPop::ComfirmPop(Wording wording, std::string tips, ComfirmAction handler)
    : ConfirmDialog(std::move(wording), kAlert | kGlobal), tips_(std::move(tips)) {
    comfirmHandler = std::move(handler);
}

void ComfirmPop::OnInit() {
    ConfirmDialog::OnInit();
    refeshSelect();
    // Overwritten by each new `ComfirmPop` and not reset when one closes, so it describes the
    // latest dialog even after that has gone.
    beforeGuide = UETutoialSystem::GetInstance().isBegin();
    if (beforeGuide) EngineLog::Error("beforeGuide Comfirm");
}

void ComfirmPop::OnShow() {
    // The message has to be laid out first, since the line count and the width below are read from
    // the result.
    ShowMessage(Styled(kMessageSize, kInk, tips_), kMostLinesMoved);
    const RichTextLayer& message = *Get<UETextBoxHtml>("tbx_wenben")->RichTextLayer();
    // The limit is 17 × 24 = 408. Measuring the width lets marked-up messages pass: 10 Chinese
    // characters inside 30 characters of tags are too long by count, but only about 240 wide.
    const bool isShortLine =
        message.LineCount() <= 1 && message.ContentWidth() <= kLongestCentredMessage * kMessageSize;
    // Either test is enough, so a short message is centred even when it breaks into two lines. The
    // length is in UTF-16 units because 17 Chinese characters, which count as 17 here, would be 51
    // bytes in UTF-8.
    if (isShortLine || Utf16Length(tips_) <= kLongestCentredMessage) CenterMessage();
}

void ComfirmPop::wenzi() {
    SetTitle("购买特权礼包");
}

void ComfirmPop::ShowTips(Text txt1, Text txt2) {
    // Without the canvas for them, neither tip is written.
    if (!ShowTipCanvas()) return;
    SetMarkup("tbh_ky002", Styled(kTipSize, kSoftInk, txt1));
    SetMarkup("tbh_jl002", Styled(kTipSize, kSoftInk, txt2));
}

void ComfirmPop::Deliver(bool ok) {
    // Copied because closing may release the dialog and the handler with it. Nothing after `Close`
    // touches a member.
    const ComfirmAction handler = comfirmHandler;
    Close();
    if (handler) handler(ok);
}

// ---- ComfirmPopSpecial ----

void ComfirmPopSpecial::Describe() {
    using T = ComfirmPopSpecial;
    // `Popup` has two overloads, and its bare name would be ambiguous here, so `Overload` picks
    // each one by its parameters.
    DescribeDialog(Class<T, VxUIFormBase>("ComfirmPopSpecial"))
        .Constructor<Text, Handler>()
        .Constructor<Text, Text, Handler, bool, Text, Text, Text>()
        .StaticMethod("Popup", Overload<Text, Handler>(&T::Popup))
        .StaticMethod("Popup", Overload<Text, Text, Handler, bool, Text, Text, Text>(&T::Popup))
        .Defaults("")
        .StaticMethod("PopupLua",
                      [](Text title, Text tips, Handler callback) { return Popup(title, tips, std::move(callback)); })
        .StaticMethod("PopupLuaCustom", &PopupSpecial)
        .StaticMethod("PopupLuaCustom4Guide", &PopupSpecialForGuide);
}

Ref<ComfirmPopSpecial> ComfirmPopSpecial::Popup(Text title, Text tips, ComfirmAction comfirmHandler, bool isShowcross,
                                                Text leftBtnTxt, Text rightBtnTxt, Text color) {
    return Shown(MakeRef<ComfirmPopSpecial>(title, tips, std::move(comfirmHandler), isShowcross, leftBtnTxt,
                                            rightBtnTxt, color));
}

Ref<ComfirmPopSpecial> ComfirmPopSpecial::Popup(Text tips, ComfirmAction comfirmHandler) {
    return Shown(MakeRef<ComfirmPopSpecial>(tips, std::move(comfirmHandler)));
}

// Hands on empty texts and no cross, unlike the long `Popup`, which shows a cross unless told
// otherwise.
ComfirmPopSpecial::ComfirmPopSpecial(Text tips, ComfirmAction handler)
    : ComfirmPopSpecial({}, tips, std::move(handler), false, {}, {}, {}) {}

// An empty colour is replaced here, so `OnShow` can use `color_` without a test. `Wording` gets no
// value for the cancel button and keeps its default.
ComfirmPopSpecial::ComfirmPopSpecial(Text title, Text tips, ComfirmAction handler, bool isShowcross, Text leftBtnTxt,
                                     Text rightBtnTxt, Text color)
    : ConfirmDialog({title, leftBtnTxt, rightBtnTxt, isShowcross}, kAlert | kGlobal),
      tips_(tips),
      color_(color.empty() ? kSoftInk : color) {
    comfirmHandler = std::move(handler);
}

void ComfirmPopSpecial::OnInit() {
    ConfirmDialog::OnInit();
    refeshSelect();
}

// Short messages aren't centred here, and `ComfirmPop::setTextCenter` doesn't reach this dialog
// either, since it looks up only a `ComfirmPop`.
void ComfirmPopSpecial::OnShow() {
    ShowMessage(Styled(kMessageSize, color_, tips_), kMostLinesMoved);
}

}  // namespace tarvex::ui
