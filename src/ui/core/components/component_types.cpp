/*
 * Registers the skin, the widgets and their enums with the reflection layer, under the CommonUI
 * names by which scripts know them. DescribeComponents is the single entry point and runs one
 * function per type or family, each chaining the constructors, properties and methods that scripts
 * may use. The strings are what scripts see, so a C++ member can be renamed freely while its
 * string stays. Where a plain member would suit scripts badly, a small adapter is registered
 * instead: nil text is ignored, and a failed element lookup is logged.
 */
#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "ui/core/cell/cpj_atlas.h"
#include "ui/core/cell/sprite_meta.h"
#include "ui/core/components/ui_gauge.h"
#include "ui/core/components/ui_label.h"
#include "ui/core/components/ui_toggle_button.h"
#include "ui/core/graphics/graphics.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {
namespace {

/// A script's nil leaves the text as it is.
template <class Widget>
void SetTextIfGiven(Widget& widget, std::optional<std::string> text) {
    // Only nil is skipped. An empty string is a value and still reaches SetText. Labels and gauges
    // both use this as the setter of their Text property.
    if (text) widget.SetText(*text);
}

/// A script that goes on with the answer would fail without naming what is missing.
Ref<UICompment> GetUIForScript(const UICompment& container, std::string_view name) {
    // The lookup runs whatever state the container is in; the checks below only choose a warning
    // and do not change the result.
    Ref<UICompment> element = container.GetUI(name);
    // This case is tested first because disposing a component clears its EditName. The warning
    // therefore names the container's type, and the one below, which would print an empty name, is
    // skipped.
    if (container.IsDispose()) {
        EngineLog::Warning(WithScriptLine(
            fmt::format("\"{}\" was looked for in a {} that is gone", name, container.GetType().Name())));
    } else if (!element) {
        EngineLog::Warning(WithScriptLine(fmt::format("\"{}\" has no element \"{}\"", container.EditName(), name)));
    }
    // May be empty. The script gets nothing back after the warning, and no exception is thrown
    // here.
    return element;
}

// Each script name matches its enumerator except NULL, which is a macro in C++ and cannot name an
// enumerator, so NULL_STYLE stands behind it.
void DescribeStyle() {
    using T = UILayoutStyle;
    using enum T::Style;
    // The plus sign joins a nested type to its outer type, as .NET reflection names do. The other
    // nested enums follow the same form.
    Enum<T::Style>("CommonUI.Layout.UILayoutStyle+Style", {{"NULL", NULL_STYLE},
                                                           {"COLOR", COLOR},
                                                           {"IMAGE_STYLE_ALL_8", IMAGE_STYLE_ALL_8},
                                                           {"IMAGE_STYLE_ALL_9", IMAGE_STYLE_ALL_9},
                                                           {"IMAGE_STYLE_H_012", IMAGE_STYLE_H_012},
                                                           {"IMAGE_STYLE_V_036", IMAGE_STYLE_V_036},
                                                           {"HLM", HLM},
                                                           {"VTM", VTM},
                                                           {"IMAGE_STYLE_BACK_4", IMAGE_STYLE_BACK_4},
                                                           {"IMAGE_STYLE_BACK_4_CENTER", IMAGE_STYLE_BACK_4_CENTER},
                                                           {"SPRITE", SPRITE}});
    Class<T>("CommonUI.Layout.UILayoutStyle").StaticMethod("FromString", &T::FromString);
}

void DescribeSkin() {
    using T = UILayout;
    // A property given only a getter, such as ImageRegion or IsEndFrame, offers scripts no setter.
    // PlayAnimate and SetCurrentAnimate each exist for an index and for a name. Overload picks one
    // of them by its parameter types, since the bare member address would be ambiguous, and both
    // are registered under one script name.
    Class<T>("CommonUI.Layout.UILayout")
        .Constructor<SkinStyle>()
        .StaticField("IsVertexBuffer", &T::IsVertexBuffer)
        .Field("animDelay", &T::animDelay)
        .Field("IsAutoPlay", &T::IsAutoPlay)
        .Property("Style", &T::Style, &T::SetStyle)
        .Property("Color", &T::Color, &T::SetColor)
        .Property("ClipSize", &T::ClipSize, &T::SetClipSize)
        .Property("ImageRegion", &T::ImageRegion)
        .Property("IsEndFrame", &T::IsEndFrame)
        .Method("SetImage", &T::SetImage)
        .Method("SetAtlasTile", &T::SetAtlasTile)
        .Method("InitFromImage", &T::InitFromImage)
        .Method("InitFromAtlas", &T::InitFromAtlas)
        .Method("InitFromSprite", &T::InitFromSprite)
        .Method("SetInfo",
                [](T& self, const T& other) {
                    // Returns the skin that was called, not the one copied from, so a script can
                    // go on using the result.
                    self.SetInfo(other);
                    return &self;
                })
        .Method("Render", &T::Render)
        .Method("RenderCircle", &T::RenderCircle)
        .Method("RenderRegion", [](T& self, Graphics& g, float sx, float sy, float sw, float sh, float dx, float dy,
                                   float dw, float dh) { self.RenderRegion(g, {sx, sy, sw, sh}, {dx, dy, dw, dh}); })
        .Method("PlayAnimate", Overload<int>(&T::PlayAnimate))
        .Method("PlayAnimate", Overload<std::string_view>(&T::PlayAnimate))
        .Method("SetCurrentAnimate", Overload<int>(&T::SetCurrentAnimate))
        .Method("SetCurrentAnimate", Overload<std::string_view>(&T::SetCurrentAnimate))
        .Method("StopAnimate", &T::StopAnimate)
        .Method("SetCurrentFrame", &T::SetCurrentFrame)
        .Method("GetCurrentFrame", &T::GetCurrentFrame)
        .Method("Update", &T::Update)
        .Method("Dispose", &T::Dispose);
}

void DescribeBase() {
    using T = UICompment;
    // GetUI is bound to the logging adapter above, so script lookups warn on failure while C++
    // callers of UICompment::GetUI get an empty result silently. Width and Height have no setters
    // here; a script changes the size through setSize, or through SetImage with bounds.
    Class<T, ActionNode>("CommonUI.UI.UICompment")
        .Constructor<Ref<UILayout>>()
        .Property("UserTag", &T::UserTag, &T::SetUserTag)
        .Property("EditName", &T::EditName, &T::SetEditName)
        .Property("UserData", &T::UserData, &T::SetUserData)
        .Property("Layout", &T::Layout, &T::SetLayout)
        .Property("Width", &T::Width)
        .Property("Height", &T::Height)
        .Method("setSize", &T::setSize)
        .Method("SetLocation", &T::SetLocation)
        .Method("SetImage", &T::SetImage)
        .Method("GetUI", &GetUIForScript);
}

void DescribeLabel() {
    using T = UILabel;
    // Text takes the nil-tolerant setter, so assigning nil keeps the present text.
    Class<T, UICompment>("CommonUI.UI.UILabel")
        .Property("Text", &T::Text, &SetTextIfGiven<T>)
        .Method("setOffset", &T::setOffset)
        .Method("SetTextAnchor", &T::SetTextAnchor)
        .Method("SetFontSize", &T::SetFontSize)
        .Method("GetFontSize", &T::GetFontSize)
        .Method("SetFontStyle", &T::SetFontStyle)
        .Method("SetTextColor", &T::SetTextColor)
        .Method("SetBorderColor", &T::SetBorderColor)
        .Method("SetBorderTimes", &T::SetBorderTimes)
        .Method("GetContentWidth", &T::GetContentWidth)
        .Method("GetContentHeight", &T::GetContentHeight)
        .Method("ParseTextToImage", [](T& self, std::optional<std::string> content) {
            // Nil content skips the parse and leaves the label as it was, in line with the Text
            // property.
            if (content) self.ParseTextToImage(*content);
        });
}

void DescribeImageBox() {
    using T = UIImageBox;
    // The two three-argument forms of PlayAnimate differ only in the first argument, an animation
    // index or a name. The five-argument form exists for an index only and takes a further number
    // and a second callback. The two callbacks at the top are fields, so scripts assign them
    // directly.
    Class<T, UICompment>("CommonUI.UI.UIImageBox")
        .Field("OnAnimationCallBack", &T::OnAnimationCallBack)
        .Field("OnAppointFrameCallBack", &T::OnAppointFrameCallBack)
        .Method("SetImg", &T::SetImg)
        .Method("SetAnimDelay", &T::SetAnimDelay)
        .Method("IsPlayAnimation", &T::IsPlayAnimation)
        .Method("StopAnimate", &T::StopAnimate)
        .Method("PlayAnimate", Overload<int, int, T::PlayAnimationCallBack>(&T::PlayAnimate))
        .Method("PlayAnimate", Overload<std::string_view, int, T::PlayAnimationCallBack>(&T::PlayAnimate))
        .Method("PlayAnimate",
                Overload<int, int, T::PlayAnimationCallBack, int, T::PlayAnimationCallBack>(&T::PlayAnimate));
}

// Both using enum lines bring their enumerators into this one function scope, so a name shared by
// the two enums would not compile.
void DescribeGauge() {
    using T = UIGauge;
    using enum T::GAUGE_TYPE;
    Enum<T::GAUGE_TYPE>("CommonUI.UI.UIGauge+GAUGE_TYPE", {{"eRectange", eRectange}, {"eCircle", eCircle}});
    using enum T::GAUGE_ORIENTATION;
    Enum<T::GAUGE_ORIENTATION>("CommonUI.UI.UIGauge+GAUGE_ORIENTATION", {{"eLEFT_2_RIGHT", eLEFT_2_RIGHT},
                                                                         {"eRIGHT_2_LEFT", eRIGHT_2_LEFT},
                                                                         {"eTOP_2_BOTTOM", eTOP_2_BOTTOM},
                                                                         {"eBOTTOM_2_TOP", eBOTTOM_2_TOP}});
    // Text goes through the same nil-tolerant setter as the label's. Percent, ShowPercent and
    // ShowText are bound straight to their members.
    Class<T, UICompment>("CommonUI.UI.UIGauge")
        .Property("Percent", &T::Percent, &T::SetPercent)
        .Property("GaugeType", &T::GaugeType, &T::SetGaugeType)
        .Property("Orientation", &T::Orientation, &T::SetOrientation)
        .Property("ShowPercent", &T::ShowPercent, &T::SetShowPercent)
        .Property("Text", &T::Text, &SetTextIfGiven<T>)
        .Property("ShowText", &T::ShowText, &T::SetShowText)
        .Method("SetPTLayer", &T::SetPTLayer)
        .Method("InitTextField", &T::InitTextField)
        .Method("SetTextAnchor", &T::SetTextAnchor)
        .Method("SetFontSize", &T::SetFontSize)
        .Method("SetTextColor", &T::SetTextColor)
        .Method("SetBorderColor", &T::SetBorderColor)
        .Method("SetBorderTimes", &T::SetBorderTimes);
}

void DescribeTextButton() {
    using T = UITextButton;
    // Select state, touch scale and offsets are properties with a getter and a setter, whereas
    // captions, fonts, layouts and sound are set through methods. The toggle button names this
    // type as its base.
    Class<T, UICompment>("CommonUI.UI.UITextButton")
        .Property("btnSelect", &T::btnSelect, &T::SetBtnSelect)
        .Property("TouchScale", &T::TouchScale, &T::SetTouchScale)
        .Property("ImageOffsetX", &T::ImageOffsetX, &T::SetImageOffsetX)
        .Property("ImageOffsetY", &T::ImageOffsetY, &T::SetImageOffsetY)
        .Property("TextOffsetX", &T::TextOffsetX, &T::SetTextOffsetX)
        .Property("TextOffsetY", &T::TextOffsetY, &T::SetTextOffsetY)
        .Property("ShowSelectFlag", &T::ShowSelectFlag, &T::SetShowSelectFlag)
        .Property("SelectNoChange", &T::SelectNoChange, &T::SetSelectNoChange)
        .Property("SelectOffsetFlag", &T::SelectOffsetFlag, &T::SetSelectOffsetFlag)
        .Method("GetBaseButton", &T::GetBaseButton)
        .Method("SetButtonLayout", &T::SetButtonLayout)
        .Method("SetDisableLayout", &T::SetDisableLayout)
        .Method("SetButtonBounds", &T::SetButtonBounds)
        .Method("forceSetGray", &T::forceSetGray)
        .Method("SetButtonText", &T::SetButtonText)
        .Method("SetButtonTextSize", &T::SetButtonTextSize)
        .Method("SetButtonTextAnchor", &T::SetButtonTextAnchor)
        .Method("SetFontColor", &T::SetFontColor)
        .Method("SetBorderColor", &T::SetBorderColor)
        .Method("SetBorderTimes", &T::SetBorderTimes)
        .Method("setSelectImgTexture", &T::setSelectImgTexture)
        .Method("setSelectImgSize", &T::setSelectImgSize)
        .Method("SetSound", &T::SetSound)
        .Method("setTag", &T::setTag)
        .Method("getTag", &T::getTag);
}

void DescribeToggleButton() {
    using T = UIToggleButton;
    using enum T::LockState;
    Enum<T::LockState>("CommonUI.UI.UIToggleButton+LockState",
                       {{"eNone", eNone}, {"eLockSelect", eLockSelect}, {"eLockUnSelect", eLockUnSelect}});
    // The base given here is UITextButton rather than UICompment, so only what a toggle adds is
    // listed: its selection, its lock state and initFontColor.
    Class<T, UITextButton>("CommonUI.UI.UIToggleButton")
        .Property("IsSelect", &T::IsSelect, &T::SetIsSelect)
        .Method("initFontColor", &T::initFontColor)
        .Method("SetBtnLockState", &T::SetBtnLockState);
}

}  // namespace

// Bases come before the types that name them: UICompment before the widgets, and UITextButton
// before UIToggleButton. Put a new component after its base, and add its call here, since the
// functions above are local to this source and run from nowhere else.
void DescribeComponents() {
    DescribeStyle();
    DescribeSkin();
    DescribeBase();
    DescribeLabel();
    DescribeImageBox();
    DescribeGauge();
    DescribeTextButton();
    DescribeToggleButton();
    // This type and the next two list no members of their own; registering them gives each its own
    // script name on top of UICompment.
    Class<UICanvas, UICompment>("CommonUI.UI.UICanvas");
    Class<UIRoot, UICompment>("CommonUI.UI.UIRoot");
    Class<UIFileNode, UICompment>("CommonUI.UI.UIFileNode");
    // This type and the next are marked abstract and sit under DisplayNode, not UICompment, so the
    // component members described above, such as EditName, Layout and GetUI, are not part of their
    // description.
    Class<UISimpleButton, DisplayNode>("CommonUI.UI.UISimpleButton").Abstract();
    Class<UITextField, DisplayNode>("CommonUI.UI.UITextField").Abstract();
}

}  // namespace tarvex::ui
