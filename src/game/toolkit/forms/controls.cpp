/*
 * Finds the controls of a layout by name and sets their text, colour, picture, state and touch
 * handlers, choosing the call by the kind of control found. Tap handlers pass through Protected,
 * which an owner can override, and are stored on the control itself. TabBar builds on this: a tap
 * on a toggle leads to Select, which marks the chosen one and reports a change.
 */
#include "game/toolkit/forms/controls.h"

#include "app/assets/loader_utils.h"
#include "core/util/numbers.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/resting_button.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "ui/core/text/attributed_string_decoder.h"

namespace tarvex::ui {
namespace {

/// Pictures and texts ignore touches until they are given a handler.
void MakeTouchable(const Ref<DisplayNode>& node) {
    if (As<UIImageBox>(node) || As<UILabel>(node) || As<UITextBoxBase>(node)) node->SetEnable(true);
}

// Toggles act when the finger comes down, other controls on a click. Press makes the same
// distinction, and the two must agree for it to reach the handler.
DisplayNode::TouchHandler& TapEvent(const Ref<DisplayNode>& node) {
    return As<UIToggleButton>(node) ? node->OnTouchBegin : node->OnTouchClick;
}

}  // namespace

std::string LayoutPath(std::string_view layout) {
    return layout.starts_with('/') ? std::string(layout) : "/ui_edit/xml/tarvex/" + std::string(layout) + ".gui.xml";
}

Controls Controls::Load(std::string_view layout) {
    return Controls(LoadRoot(LayoutPath(layout)));
}

// ---- Texts ----

void Controls::SetText(Name name, const FormatArg& text) const {
    const Ref<UICompment> control = Get(name);
    const std::string shown = text.Text();
    if (const auto label = As<UILabel>(control)) return label->SetText(shown);
    // A button ignores an empty text.
    if (const auto button = As<UITextButton>(control)) return button->SetButtonText(shown.empty() ? " " : shown);
    if (const auto box = As<UITextBox>(control)) return box->SetText(shown);
    if (const auto input = As<UITextInput>(control)) return input->SetText(shown);
    if (const auto gauge = As<UIGauge>(control)) return gauge->SetText(shown);
    // What is left must be another kind of text box, or Get throws. The text is wrapped as it is,
    // without the FormatHtmlText step of SetMarkup.
    Get<UITextBoxBase>(name)->RichTextLayer()->SetString(
        MakeRef<AttributedString>(shown, AttributedStringDecoder::RootAttribute()));
}

void Controls::SetText(Name name, const FormatArg& text, uint32_t rgba) const {
    SetText(name, text);
    SetColor(name, rgba);
}

void Controls::SetMarkup(Name name, const std::string& markup, std::optional<RichTextAnchor> anchor) const {
    const auto box = Get<UITextBoxBase>(name);
    if (anchor) box->RichTextLayer()->SetAnchor(*anchor);
    if (const auto plainBox = As<UITextBox>(box)) return plainBox->SetHTMLText(markup);
    box->RichTextLayer()->SetString(UIUtils::FormatHtmlText(markup));
}

void Controls::SetColor(Name name, uint32_t rgba) const {
    const Ref<UICompment> control = Get(name);
    if (const auto button = As<UITextButton>(control)) return button->SetFontColor(rgba);
    if (const auto box = As<UITextBox>(control)) return box->SetTextColor(rgba);
    Get<UILabel>(name)->SetTextColor(rgba);
}

void Controls::MarkLacking(Name label, bool lacking, std::optional<uint32_t> plain) const {
    // The layout's XML is asked and not the label, whose present colour may be the red of an
    // earlier call.
    if (!plain)
        plain = UIUtils::ParseColorARGBFromHtml(std::string(Get<UELabel>(label)->Xml().GetAttribute("textColor")));
    SetColor(label, lacking ? kLackingColor : *plain);
}

void Controls::SetCost(Name label, int64_t cost, int64_t held, std::optional<uint32_t> plain) const {
    SetText(label, cost);
    MarkLacking(label, held < cost, plain);
}

// ---- Looks ----

void Controls::SetGauge(Name name, int64_t value, int64_t most) const {
    const auto gauge = Get<UIGauge>(name);
    // Converted to float first, as 3 / 4 in whole numbers would be 0 and not 0.75. A value above
    // the maximum, such as 5 of 4, is held at 1, though the text still says 5/4.
    gauge->SetPercent(std::clamp(DivideOrZero(static_cast<float>(value), static_cast<float>(most)), 0.0f, 1.0f));
    if (gauge->ShowText()) gauge->SetText(FormatText("{0}/{1}", value, most));
}

bool Controls::SetPicture(Name name, const std::string& folder, const std::string& image, SkinStyle style,
                          int clipSize) const {
    const Ref<Image> picture = app::LoaderUtils::LoadImage(folder, image);
    PutImage(Get(name), picture, style, clipSize);
    return picture != nullptr;
}

void Controls::SetShown(std::initializer_list<Name> names, bool shown) const {
    for (const Name name : names) SetShown(name, shown);
}

void Controls::SetUsable(Name name, bool usable) const {
    const Ref<UICompment> control = Get(name);
    control->SetDisable(!usable);
    control->SetEnable(usable);
}

void Controls::Fill(Name canvas, const Ref<DisplayNode>& node) const {
    const Ref<UICompment> holder = Get(canvas);
    // The name marks what Fill added, so only that is removed next time and the layout's own
    // children stay.
    const std::string name = "content of " + std::string(canvas);
    holder->RemoveChild(name, true);
    if (!node) return;
    node->SetName(name);
    holder->AddChild(node);
}

// ---- Touch ----

void Controls::OnTap(std::initializer_list<Name> names, const Action& action) const {
    for (const Name name : names) OnTap(name, action);
}

void Controls::OnTap(const Ref<DisplayNode>& node, Action action) const {
    MakeTouchable(node);
    // Resting is checked at each tap, not when the handler is set, so a button that begins to rest
    // later ignores taps too.
    TapEvent(node).Set([action = Protected(std::move(action))](const Ref<DisplayNode>& control) {
        if (!IsResting(control)) action();
    });
}

void Controls::OnPress(Name name, const std::function<void(bool pressed)>& show) const {
    const Ref<UICompment> control = Get(name);
    MakeTouchable(control);
    WatchPress(*control, [down = Protected(std::bind_front(show, true)),
                          up = Protected(std::bind_front(show, false))](bool pressed) { pressed ? down() : up(); });
}

void Controls::Press(Name name) const {
    const Ref<UICompment> control = Get(name);
    if (As<UIToggleButton>(control)) return control->TouchBegin({});
    control->OnTouchClick(control);
}

// ---- TabBar ----

void TabBar::Bind(const Controls& controls, std::initializer_list<Controls::Name> toggles,
                  std::function<void(int index)> onSelect) {
    *this = {};
    onSelect_ = std::move(onSelect);
    for (const Controls::Name name : toggles) {
        // The index is taken before the toggle is added, so the first gets 0. The handler keeps a
        // pointer to this bar, which must therefore stay in place for as long as the toggles can
        // be tapped.
        controls.OnTap(name, [this, index = Count(toggles_)] { Select(index); });
        toggles_.push_back(controls.Get<UIToggleButton>(name));
        toggles_.back()->SetIsSelect(false);
        toggles_.back()->SetBtnLockState(UIToggleButton::LockState::eLockSelect);
    }
}

// current_ changes before the handler runs, so Current already gives the new tab there. Choosing
// tab 2 while it is current swaps 2 for 2, and nothing is reported.
void TabBar::Select(int index) {
    const Ref<UIToggleButton> chosen = At(toggles_, index);
    for (const auto& toggle : toggles_) toggle->SetIsSelect(toggle == chosen);
    // A copy, since the handler may bind the tabs anew.
    if (const auto onSelect = onSelect_; std::exchange(current_, index) != index) onSelect(index);
}

void TabBar::Step(int by) {
    const int count = Count(toggles_);
    // A remainder can be negative in C++, hence the added count: with 4 tabs, going back from 0
    // gives -1, then 3. Going forward from 3 gives 0.
    if (count > 0) Select(((current_ + by) % count + count) % count);
}

}  // namespace tarvex::ui
