/*
 * Fills the widgets of a screen from the attributes and child elements of a layout file. Each
 * element's Read takes its values from the LayoutElement and passes them to the setters of the
 * widget it extends, with shared helpers for touch flags, outlines, skins and captions. Strict
 * reads throw on a bad value, while lenient ones fall back to a default. Labels and buttons read
 * inside ReportErrors, which turns such an exception into a driver assertion; in the other
 * elements it leaves Read.
 */
#include "ui/core/editor/elements.h"

#include <array>

#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "ui/core/components/ui_layout_manager.h"
#include "ui/core/editor/ui_editor.h"
#include "ui/core/graphics/driver.h"
#include "ui/core/graphics/text_layer.h"

namespace tarvex::ui {
namespace {

constexpr uint32_t kFallbackOutline = Color::COLOR_BLACK;
/// The designer's way of switching a text box's outline on.
constexpr float kOutlinedShadowAlpha = 0.5f;

template <class Read>
void ReportErrors(const LayoutElement& e, Read read) {
    // Only Exception and types derived from it are caught. Setters that ran before the throw keep
    // their effect and the remaining ones are skipped, so an element can end up partly read.
    try {
        read();
    } catch (const Exception& error) {
        Driver::Instance().Assert(false, e.Blame(error.what()));
    }
}

// ---- Forms of values. The lenient ones never throw. ----

float LenientFloat(const LayoutElement& e, std::string_view name) {
    // Unreadable text gives the same 0 as a real zero, so a caller to whom 0 means something has
    // to check IsFilled first.
    return TryParse<float>(e.GetAttribute(name)).value_or(0);
}

// The file's value is converted, but the fallback is returned as it is and must already be in the
// form that Color::toRGBA gives.
uint32_t LenientColor(const LayoutElement& e, std::string_view name, uint32_t fallback) {
    const std::optional<uint32_t> argb = TryParseHex(e.GetAttribute(name));
    return argb ? Color::toRGBA(*argb) : fallback;
}

// Only a missing attribute gives white. One that is present but unreadable throws from ParseHex,
// unlike in LenientColor.
uint32_t TextColor(const LayoutElement& e, std::string_view name) {
    return e.HasAttribute(name) ? Color::toRGBA(ParseHex(e.GetAttribute(name))) : Color::COLOR_WHITE;
}

int DefaultFontSize() {
    return UILayoutManager::Instance().DefaultFontSize;
}

/// A size for which 0 means the default.
int SizeOrDefault(const LayoutElement& e, std::string_view name) {
    // A missing, empty or zero attribute all end in the default size; "18" gives 18.
    const int size = e.IfFilled<int>(name).value_or(0);
    return size != 0 ? size : DefaultFontSize();
}

/// Of the font "face,size,style" only the size counts.
int FontSize(const LayoutElement& e, int fallback = DefaultFontSize()) {
    // "Sans,18,0" gives 18, and "Sans" alone gives the fallback. The attribute itself must be
    // present. A size of 0 is passed on here and not replaced as in SizeOrDefault.
    const std::vector<std::string> fields = Split(e.RequiredText("textFont"), ',');
    return fields.size() > 1 ? Parse<int>(fields[1]) : fallback;
}

Anchor TextAnchor(const LayoutElement& e) {
    return AnchorTool::FromString(e.RequiredText("text_anchor"));
}

Ref<UILayout> Skin(UIEditor& editor, const LayoutElement& e, std::string_view name) {
    // Without such a child the result is null, which callers either test for or hand on as "no
    // skin".
    const std::optional<LayoutElement> skin = e.FindChild(name);
    return skin ? editor.CreateLayout(*skin) : Ref<UILayout>();
}

// ---- Groups of attributes that several elements have ----

void ReadTouchFlags(const LayoutElement& e, DisplayNode& node) {
    node.SetEnable(e.Required<bool>("enable"));
    node.SetEnableChildren(e.Required<bool>("enable_childs"));
}

template <class Widget>
void ReadOutline(const LayoutElement& e, Widget& widget) {
    // An unreadable colour becomes black. The alpha is no transparency: 0 removes the outline, and
    // 0.5 or 1 leaves it as it is.
    if (e.IsFilled("textBorderColor")) widget.SetBorderColor(LenientColor(e, "textBorderColor", kFallbackOutline));
    if (e.IsFilled("textBorderAlpha") && LenientFloat(e, "textBorderAlpha") == 0) widget.SetBorderTimes(0);
}

void ReadButtonSkins(UIEditor& editor, const LayoutElement& e, UITextButton& button) {
    const auto textImage = [&](std::string_view name) {
        // The attribute has to exist, but it may be empty, which means there is no picture.
        const std::string file = e.RequiredText(name);
        return file.empty() ? Ref<UILayout>() : editor.CreateLayoutByImg(file);
    };
    const Ref<UILayout> down = Skin(editor, e, "layout_down");
    const Ref<UILayout> upText = textImage("imageTextUp");
    const Ref<UILayout> downText = textImage("imageTextDown");
    // The button's own layout becomes its first skin, so this must come before SetLayout empties
    // it. The other skins are loaded above, so a failure there leaves the button untouched.
    button.SetButtonLayout(button.Layout(), down, upText, downText);
    if (const Ref<UILayout> disabled = Skin(editor, e, "disable_layout")) button.SetDisableLayout(disabled);
    // The face draws the skin from now on.
    button.SetLayout({});
}

int ImageOffset(const LayoutElement& e, std::string_view name) {
    const std::string offset = e.RequiredText(name);
    return offset.empty() ? 0 : Parse<int>(offset);
}

void ReadCaption(const LayoutElement& e, UITextButton& button) {
    // The required values are all read before the first setter, so a missing one throws while the
    // button is still unchanged.
    const Anchor anchor = TextAnchor(e);
    const std::string text = e.RequiredText("text");
    const int size = FontSize(e);
    const uint32_t color = TextColor(e, "unfocusTextColor");
    button.SetButtonText(text);
    // Without a text there is no caption yet, and so the outline is not taken.
    ReadOutline(e, button);
    ParseTextOffset(button, e);
    button.SetButtonTextAnchor(anchor);
    button.SetButtonTextSize(size);
    button.SetFontColor(color);
}

}  // namespace

void ParseTextOffset(UITextButton& button, const LayoutElement& e) {
    // Each axis stands alone, and an absent attribute keeps the offset the button has.
    if (const auto x = e.IfPresent<int>("text_offset_x")) button.SetTextOffsetX(*x);
    if (const auto y = e.IfPresent<int>("text_offset_y")) button.SetTextOffsetY(*y);
}

// The copy is made by reading the stored XML again through the current editor, so changes made to
// the component since it was loaded are not carried over.
Ref<DisplayNode> ISavedComponent::ReadAgain() const {
    if (!xml_) throw InvalidOperationException("Only a component that was read from a layout can be cloned");
    return Require(UIEditor::Instance()).CreateFromXml(xml_);
}

// ---- Containers ----

void UERoot::Read(UIEditor& /*editor*/, const LayoutElement& e) {
    ReadTouchFlags(e, *this);
}

void UECanvas::Read(UIEditor& /*editor*/, const LayoutElement& e) {
    ReadTouchFlags(e, *this);
}

void UEFileNode::Read(UIEditor& /*editor*/, const LayoutElement& e) {
    fileName_ = e.RequiredText("fileName");
}

void UEFileNode::AddChild(const Ref<DisplayNode>& child) {
    // Follows the latest child added, so GetUERoot does not need to search the children.
    root_ = Cast<UERoot>(child);
    SavedWidget::AddChild(child);
}

void UEFileNode::Dispose() {
    fileName_.clear();
    root_ = {};
    SavedWidget::Dispose();
}

void UEScrollPan::Read(UIEditor& /*editor*/, const LayoutElement& e) {
    SetEnableScrollH(e.Required<bool>("EnableScrollH"));
    SetEnableScrollV(e.Required<bool>("EnableScrollV"));
    SetBorderSize(e.Required<float>("BorderSize"));
}

// ---- Pictures ----

void UEImageBox::Read(UIEditor& /*editor*/, const LayoutElement& e) {
    // Text in userData that is not a number gives a delay of 0 and no error.
    SetAnimDelay(LenientFloat(e, "userData"));
}

void UEGauge::Read(UIEditor& editor, const LayoutElement& e) {
    // In the order of the enumeration. The misspelling is the file format's.
    constexpr std::array<std::string_view, 4> kOrientations = {"LEFT_2_RIGHT", "RIGTH_2_LEFT", "TOP_2_BOTTOM",
                                                               "BOTTOM_2_TOP"};
    // The index is cast to the enumeration, so the array must keep its order: "RIGTH_2_LEFT" is at
    // 1 and gives value 1. A value that matches no entry leaves the orientation as it was.
    for (int i = 0; i < Count(kOrientations); ++i) {
        if (e.GetAttribute("render_orientation") == kOrientations[i]) SetOrientation(static_cast<GAUGE_ORIENTATION>(i));
    }
    if (const auto show = e.IfPresent<bool>("showPercent")) SetShowPercent(*show);
    if (const Ref<UILayout> progress = Skin(editor, e, "custom_layout_up")) SetPTLayer(progress);

    // The size in textFont wins, then textFontSize, then the default. "Sans,18" gives 18 whatever
    // textFontSize says.
    const int size = FontSize(e, SizeOrDefault(e, "textFontSize"));
    InitTextField(e.RequiredText("text"), size, FontStyle::STYLE_PLAIN);
    SetTextAnchor(TextAnchor(e));
    SetTextColor(TextColor(e, "textColor"));
    ReadOutline(e, *this);
}

// ---- Texts ----

void UELabel::Read(UIEditor& editor, const LayoutElement& e) {
    ReportErrors(e, [&] {
        if (e.HasAttribute("text_anchor")) {
            // Offsets count only together: with just one of them filled, or without text_anchor,
            // neither is applied.
            if (e.IsFilled("text_offset_x") && e.IsFilled("text_offset_y")) {
                setOffset(LenientFloat(e, "text_offset_x"), LenientFloat(e, "text_offset_y"));
            }
            SetTextAnchor(TextAnchor(e));
        }
        SetFontSize(FontSize(e));
        SetTextColor(LenientColor(e, "textColor", Color::COLOR_WHITE));
        if (e.IsFilled("ImageFont")) {
            // "^project|atlas"
            const std::vector<std::string> fields = Split(e.GetAttribute("ImageFont"), '|');
            // "^main|digits" splits into "^main" and "digits" and asks for the atlas "digits" of
            // "main".
            SetImageFont(editor.CreateAtlas(ReplaceAll(fields[0], "^", ""), At(fields, 1)));
        }
        ReadOutline(e, *this);
        SetText(std::string(e.GetAttribute("text")));
    });
}

void UETextBox::Read(UIEditor& /*editor*/, const LayoutElement& e) {
    // Takes the size the widget has at this moment, so it must have been sized before Read runs.
    SetExceptSize({Width(), Height()});
    SetFontSize(SizeOrDefault(e, "text_size"));
    // The attribute is "Text" with a capital here and in UETextInput, but "text" in labels, gauges
    // and buttons.
    SetText(std::string(e.GetAttribute("Text")));
    SetTextColor(TextColor(e, "textColor"));
    if (e.IsFilled("text_shadow_dcolor")) SetBorderColor(LenientColor(e, "text_shadow_dcolor", kFallbackOutline));
    if (const auto alpha = e.IfFilled<float>("text_shadow_alpha")) {
        // Exactly 0.5 turns the outline on, and another value such as 0.6 turns it off. The
        // comparison is exact, which works because 0.5 has an exact float form.
        SetBorderTimes(*alpha == kOutlinedShadowAlpha ? TextLayer::BORDER_8 : 0);
    }
}

void UETextBoxHtml::Read(UIEditor& /*editor*/, const LayoutElement& e) {
    // The outline is set even when the file gives no colour, in which case it is black. Its
    // strength comes from the layout manager and not from the file.
    RichTextLayer()->SetBorder(UILayoutManager::Instance().RichTextBorderTimes,
                               LenientColor(e, "textBorderColor", kFallbackOutline));
    RichTextLayer()->SetWidth(Width());
}

void UETextInput::Read(UIEditor& /*editor*/, const LayoutElement& e) {
    SetText(std::string(e.GetAttribute("Text")));
    if (const auto password = e.IfPresent<bool>("isPassword")) SetTextAsPassWord(*password);
    // A text field cannot have size 0, and that is no reason to lose the screen.
    SetTextSize(SizeOrDefault(e, "textFontSize"));
    SetFontColor(TextColor(e, "textColor"));
    SetBorderTimes(0, 0);
    SetExpectSize({Width(), Height()});
    // Fixed for every input; text_anchor is not read here.
    SetTextAnchor(Anchor::ANCHOR_LEFT | Anchor::ANCHOR_VCENTER);
}

// ---- Buttons ----

void UETextButton::Read(UIEditor& editor, const LayoutElement& e) {
    ReportErrors(e, [&] {
        // Skins come before the caption. If one fails to load, the exception skips the offsets and
        // the caption as well.
        ReadButtonSkins(editor, e, *this);
        SetImageOffsetX(ImageOffset(e, "imageOffsetX"));
        SetImageOffsetY(ImageOffset(e, "imageOffsetY"));
        ReadCaption(e, *this);
    });
}

void UETextButton::setFocus(bool focus) {
    focus_ = focus;
    updateSelectImg(focus);
}

void UEToggleButton::Read(UIEditor& editor, const LayoutElement& e) {
    ReportErrors(e, [&] {
        ReadButtonSkins(editor, e, *this);
        // Both state colours are handed over first; ReadCaption then sets the font colour to the
        // unfocused one.
        initFontColor(TextColor(e, "focusTextColor"), TextColor(e, "unfocusTextColor"));
        ReadCaption(e, *this);
        // Applied last, when skins and colours are in place. Only the exact text "true" selects
        // the button; "True" or "1" leaves it unselected.
        SetIsSelect(e.RequiredText("isChecked") == "true");
    });
}

}  // namespace tarvex::ui
