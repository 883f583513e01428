/*
 * Describes the widget types to reflection, each under a "Widgets." name, and tells the asset
 * loaders how to build atlases and fonts. A description pairs strings with member pointers: the
 * compiler checks the pointers, while a misspelt string still builds. Data members are given as
 * fields; values behind functions are properties, which can be written only where a setter is
 * named. RegisterWidgetTypes runs the groups in an order that describes Align before the elements
 * that use it, and Tween comes before its kinds.
 */
#include "platform/widgets/register.h"

#include "core/reflection/describe.h"
#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/register.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/texture.h"
#include "platform/engine/scene/entity.h"
#include "platform/widgets/buttons.h"
#include "platform/widgets/scroll_view.h"
#include "platform/widgets/slider.h"
#include "platform/widgets/sprite.h"
#include "platform/widgets/text_controls.h"
#include "platform/widgets/tweens.h"
#include "platform/widgets/widget_camera.h"
#include "platform/widgets/window_parts.h"

namespace tarvex::widgets {
namespace {

using engine::Component;

void DescribeLayout() {
    // Each string stands beside its enumerator, so the order of this list is free, unlike that of
    // the enum itself, on which SharesOf relies.
    Enum<Align>("Widgets.Align", {{"TopLeft", Align::TopLeft},
                                  {"Left", Align::Left},
                                  {"BottomLeft", Align::BottomLeft},
                                  {"Top", Align::Top},
                                  {"Center", Align::Center},
                                  {"Bottom", Align::Bottom},
                                  {"TopRight", Align::TopRight},
                                  {"Right", Align::Right},
                                  {"BottomRight", Align::BottomRight}});
    // DesignHeight goes through its setter, which keeps the value at 1 or more and rescales the
    // entity; as a bare field it would change the number and leave the scale behind. UnitsPerPixel
    // is worked out from the screen's height at each reading and has no setter.
    Class<Root, Component>("Widgets.Root")
        .Property("DesignHeight", &Root::DesignHeight, &Root::SetDesignHeight)
        .Property("UnitsPerPixel", &Root::UnitsPerPixel);
    // Bare fields are enough, because a panel stores nothing derived from them: Shows reads Clips
    // and Region afresh on every call.
    Class<Panel, Component>("Widgets.Panel")
        .Field("Depth", &Panel::Depth)
        .Field("Alpha", &Panel::Alpha)
        .Field("Clips", &Panel::Clips)
        .Field("Region", &Panel::Region);
    // A new Side or Offset takes effect at the next late update, when the anchor places its entity
    // again.
    Class<Anchor, Component>("Widgets.Anchor").Field("Side", &Anchor::Side).Field("Offset", &Anchor::Offset);
    // Hovered, Selected and EntityAt belong to the class and need no particular camera, while
    // ForTools and View belong to one. Hovered and View can only be read; Selected is written
    // through Select.
    Class<WidgetCamera, Component>("Widgets.WidgetCamera")
        .Field("ForTools", &WidgetCamera::ForTools)
        .StaticProperty("Hovered", &WidgetCamera::Hovered)
        .StaticProperty("Selected", &WidgetCamera::Selected, &WidgetCamera::Select)
        .StaticMethod("EntityAt", &WidgetCamera::EntityAt)
        .Property("View", &WidgetCamera::View);
}

void DescribeElements() {
    Enum<Fill>("Widgets.Fill", {{"Rightward", Fill::Rightward},
                                {"Leftward", Fill::Leftward},
                                {"Upward", Fill::Upward},
                                {"Downward", Fill::Downward},
                                {"Clockwise", Fill::Clockwise}});
    Enum<TextEffect>("Widgets.TextEffect", {{"None", TextEffect::None},
                                            {"Shadow", TextEffect::Shadow},
                                            {"Outline", TextEffect::Outline},
                                            {"FullOutline", TextEffect::FullOutline}});
    // Atlas is described by its type alone, and Font shows just its default size; their other
    // members are reached from C++ only.
    Class<Atlas, engine::Asset>("Widgets.Atlas");
    Class<Font, engine::Asset>("Widgets.Font").Property("DefaultSize", &Font::DefaultSize);
    // Element cannot be created itself, since AddShapes is pure. It is described as the base that
    // carries the shared members, which the element classes below do not list again. Alpha is a
    // part of Tint behind a getter and a setter, not a field of its own.
    Class<Element, engine::Renderer>("Widgets.Element")
        .Field("Width", &Element::Width)
        .Field("Height", &Element::Height)
        .Field("Pivot", &Element::Pivot)
        .Field("Depth", &Element::Depth)
        .Field("FillMode", &Element::FillMode)
        .Field("FillAmount", &Element::FillAmount)
        .Property("Alpha", &Element::Alpha, &Element::SetAlpha)
        .Method("FitContent", &Element::FitContent);
    Class<Area, Element>("Widgets.Area");
    Class<ColorBox, Element>("Widgets.ColorBox");
    // A collider and not an element, so it shares none of the members above.
    Class<HitArea, engine::Collider>("Widgets.HitArea");
    // The fields need no setters to refresh the label, because Letters compares its inputs with
    // those of the last layout at each use. Measure does not wrap by itself: to size another text
    // as PrintedSize does the label's own, pass it through Wrapped first.
    Class<Label, Element>("Widgets.Label")
        .Field("Text", &Label::Text)
        .Field("Typeface", &Label::Typeface)
        .Field("FontSize", &Label::FontSize)
        .Field("MultiLine", &Label::MultiLine)
        .Field("Markup", &Label::Markup)
        .Field("Effect", &Label::Effect)
        .Field("EffectColor", &Label::EffectColor)
        .Property("PrintedSize", &Label::PrintedSize)
        .Method("Wrapped", &Label::Wrapped)
        .Method("Measure", &Label::Measure);
    Class<Sprite, Element>("Widgets.Sprite").Field("Sheet", &Sprite::Sheet).Field("SpriteName", &Sprite::SpriteName);
    Class<Flipbook, Component>("Widgets.Flipbook")
        .Property("Prefix", &Flipbook::Prefix, &Flipbook::SetPrefix)
        .Field("FramesPerSecond", &Flipbook::FramesPerSecond)
        .Field("Loops", &Flipbook::Loops);
    Class<ImageBox, Element>("Widgets.ImageBox")
        .Field("Image", &ImageBox::Image)
        .Field("Mask", &ImageBox::Mask)
        .Field("Region", &ImageBox::Region);
}

void DescribeControls() {
    // The handlers OnHover, OnPress and OnClick are described like any other method, so they can
    // be found by name. Interactive is written through SetInteractive.
    Class<Button, Component>("Widgets.Button")
        .Field("Target", &Button::Target)
        .Field("HoverShade", &Button::HoverShade)
        .Field("PressedShade", &Button::PressedShade)
        .Field("DisabledShade", &Button::DisabledShade)
        .Field("Receiver", &Button::Receiver)
        .Field("Message", &Button::Message)
        .Field("Clicked", &Button::Clicked)
        .Property("Interactive", &Button::Interactive, &Button::SetInteractive)
        .Method("OnHover", &Button::OnHover)
        .Method("OnPress", &Button::OnPress)
        .Method("OnClick", &Button::OnClick);
    Class<Closer, Component>("Widgets.Closer").Field("Window", &Closer::Window).Method("OnClick", &Closer::OnClick);
    Class<Toggle, Component>("Widgets.Toggle")
        .Field("Mark", &Toggle::Mark)
        .Field("Changed", &Toggle::Changed)
        .Property("IsOn", &Toggle::IsOn, &Toggle::SetOn)
        .Method("OnClick", &Toggle::OnClick);
    Class<PopupList, Component>("Widgets.PopupList")
        .Field("Items", &PopupList::Items)
        .Field("Caption", &PopupList::Caption)
        .Field("ListColor", &PopupList::ListColor)
        .Field("Changed", &PopupList::Changed)
        .Property("Selection", &PopupList::Selection, &PopupList::SetSelection)
        .Property("IsOpen", &PopupList::IsOpen)
        .Method("OnClick", &PopupList::OnClick);
    Class<Slider, Component>("Widgets.Slider")
        .Field("Background", &Slider::Background)
        .Field("Foreground", &Slider::Foreground)
        .Field("Thumb", &Slider::Thumb)
        .Field("Direction", &Slider::Direction)
        .Field("Changed", &Slider::Changed)
        .Property("Value", &Slider::Value, &Slider::SetValue)
        .Method("OnPress", &Slider::OnPress)
        .Method("OnDrag", &Slider::OnDrag);
    // The base is Slider, whose description has no Alpha; the one here is the bar's own and not
    // that of Element.
    Class<ScrollBar, Slider>("Widgets.ScrollBar")
        .Property("BarSize", &ScrollBar::BarSize, &ScrollBar::SetBarSize)
        .Property("Alpha", &ScrollBar::Alpha, &ScrollBar::SetAlpha);
    // Text is written through SetText, unlike the bare field of the same name in Label.
    Class<TextField, Component>("Widgets.TextField")
        .Field("Display", &TextField::Display)
        .Field("Placeholder", &TextField::Placeholder)
        .Field("MaxLength", &TextField::MaxLength)
        .Field("Changed", &TextField::Changed)
        .Field("Submitted", &TextField::Submitted)
        .Property("Text", &TextField::Text, &TextField::SetText)
        .Method("OnSelect", &TextField::OnSelect)
        .Method("OnInput", &TextField::OnInput);
    Class<ScrollView, Component>("Widgets.ScrollView")
        .Field("Content", &ScrollView::Content)
        .Property("IsAtEnd", &ScrollView::IsAtEnd)
        .Method("Append", &ScrollView::Append)
        .Method("RemoveFirst", &ScrollView::RemoveFirst)
        .Method("Clear", &ScrollView::Clear)
        .Method("ScrollToEnd", &ScrollView::ScrollToEnd)
        .Method("OnScroll", &ScrollView::OnScroll)
        .Method("OnDrag", &ScrollView::OnDrag);
    Class<TextList, Component>("Widgets.TextList")
        .Field("Display", &TextList::Display)
        .Field("MaxParagraphs", &TextList::MaxParagraphs)
        .Method("Add", &TextList::Add)
        .Method("Clear", &TextList::Clear)
        .Method("Scroll", &TextList::Scroll)
        .Method("OnScroll", &TextList::OnScroll);
}

// T needs Tween as its base and public From and To. These are described for each kind, as the
// description of Tween lists neither, and they keep whatever type T gives them.
template <class T>
void DescribeTween(std::string_view name) {
    Class<T, Tween>(name).Field("From", &T::From).Field("To", &T::To);
}

void DescribeTweens() {
    using tween::Ease;
    Enum<Ease>("Widgets.Ease", {{"Linear", Ease::Linear},
                                {"InQuad", Ease::InQuad},
                                {"OutQuad", Ease::OutQuad},
                                {"InOutQuad", Ease::InOutQuad},
                                {"InCirc", Ease::InCirc},
                                {"OutCirc", Ease::OutCirc},
                                {"InOutCirc", Ease::InOutCirc},
                                {"InExpo", Ease::InExpo},
                                {"OutExpo", Ease::OutExpo},
                                {"InOutExpo", Ease::InOutExpo}});
    Enum<Repeat>("Widgets.Repeat",
                 {{"Once", Repeat::Once}, {"Loop", Repeat::Loop}, {"BackAndForth", Repeat::BackAndForth}});
    Class<Tween, Component>("Widgets.Tween")
        .Field("Duration", &Tween::Duration)
        .Field("Delay", &Tween::Delay)
        .Field("Easing", &Tween::Easing)
        .Field("Repeats", &Tween::Repeats)
        .Field("IgnoresTimeScale", &Tween::IgnoresTimeScale)
        .Field("Finished", &Tween::Finished)
        .Method("PlayForward", &Tween::PlayForward)
        .Method("PlayBackward", &Tween::PlayBackward)
        .Method("Toggle", &Tween::Toggle)
        .Method("Restart", &Tween::Restart)
        .StaticMethod("RestartAll", &Tween::RestartAll);
    // A further kind of tween needs a line of its own here to be known by name.
    DescribeTween<AlphaTween>("Widgets.AlphaTween");
    DescribeTween<PositionTween>("Widgets.PositionTween");
    DescribeTween<ScaleTween>("Widgets.ScaleTween");
}

}  // namespace

void RegisterWidgetTypes() {
    // Comes first, because the classes described below name the engine's Component, Asset,
    // Renderer and Collider as their bases.
    engine::RegisterEngine();
    DescribeLayout();
    DescribeElements();
    DescribeControls();
    DescribeTweens();
    // The loaders capture nothing, so they can be kept after this function returns. Each builds a
    // new asset from the file it is handed.
    engine::AssetLoaders::Add(".atlas", [](const engine::AssetFile& file) { return MakeRef<Atlas>(file); });
    engine::AssetLoaders::Add(".font", [](const engine::AssetFile& file) { return MakeRef<Font>(file); });
}

}  // namespace tarvex::widgets
