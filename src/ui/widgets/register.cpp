/*
 * Puts the widget classes and enums into the reflection registry under string names, each class
 * with its base where it has one and the fields, properties and methods that outside callers may
 * use. RegisterWidgetExtensions is the way in: it registers the application and platform types
 * first, then runs the Describe steps one after another. In that order a widget base such as
 * WgtExtraControl is described before the classes that name it. Most entries bind a member pointer
 * directly; a few go through a small function that turns a script's arguments into what the C++
 * method takes. A modifier such as Mark or Defaults belongs to the entry right before it, so
 * moving an entry means moving its modifiers too.
 */
#include "ui/widgets/register.h"

#include "app/register.h"
#include "core/reflection/describe.h"
#include "core/text/unicode.h"
#include "platform/widgets/register.h"
#include "platform/widgets/text_controls.h"
#include "platform/widgets/widget_camera.h"
#include "ui/core/components/ui_compment.h"
#include "ui/widgets/animated_labels.h"
#include "ui/widgets/diagnostics.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/input.h"
#include "ui/widgets/lists.h"
#include "ui/widgets/manager.h"

namespace tarvex::ui {
namespace {

using engine::Component;

// Holds the roots that the later steps build on. An entry added to WgtExtraComponent here concerns
// every class that is described with it as a direct or indirect base, from controls to notice
// boards.
void DescribeBases() {
    using Part = WgtExtraSubWidget;
    // The registered string is separate from the C++ name: MatchPattern goes by
    // "Util+MatchPattern". Renaming the C++ enum leaves lookups by that string intact, while
    // editing the string breaks them.
    Enum<MatchPattern>("Util+MatchPattern", {{"Include", MatchPattern::Include},
                                             {"Prefix", MatchPattern::Prefix},
                                             {"Suffix", MatchPattern::Suffix},
                                             {"Whole", MatchPattern::Whole},
                                             {"Path", MatchPattern::Path}});
    // CachedTr and CachedGo both read GetEntity, so either name yields the same entity. Visibility
    // is split over two names: IsVisible can only be read and Visible can only be written, so code
    // that toggles a component reads the one and assigns the other.
    Class<WgtExtraComponent, Component>("WgtExtraComponent")
        .Property("CachedTr", &Component::GetEntity)
        .Property("CachedGo", &Component::GetEntity)
        .Property("IsVisible", &WgtExtraComponent::IsVisible)
        .WriteOnly("Visible", &WgtExtraComponent::SetVisible);
    // Two methods need a wrapper. C++ callers of getChildControl can name the wanted type as a
    // template argument, which a script cannot do, so this one passes it as a Type value; the
    // trailing root may be left out and is then null. The result of delayVisible has to be handed
    // to StartRoutine, which the wrapper does on the same object. It returns nothing, so a script
    // gets no hold on the routine it started.
    Class<Part, WgtExtraComponent>("WgtExtraSubWidget")
        .Property("Enable", &Part::Enable, &Part::SetEnable)
        .Mark(engine::NotCloned{})
        .Method("getChildControl", [](Part& self, const Type& type, std::string_view name, MatchPattern mode,
                                      Entity* root) { return self.getChildControl(type, name, mode, root); })
        .Defaults(nullptr)
        .Method("delayVisible",
                [](Part& self, bool show, float time) { self.StartRoutine(self.delayVisible(show, time)); });
    // No entries of its own: what can be used on a WgtExtraWidget comes from WgtExtraSubWidget and
    // WgtExtraComponent. The type still has to be known by name, because the manager's
    // destroyWidget takes one.
    Class<WgtExtraWidget, Part>("WgtExtraWidget");
}

// Offers each kind of event in two forms: a callback list to which handlers are added, and an On
// method that can be called directly. valueChangeCallbacks is the exception, a list with no On
// method beside it. A new kind of event needs an entry in both groups to be usable in both ways.
void DescribeControl() {
    using T = WgtExtraControl;
    Class<WgtExtraCallbackAttribute>("WgtExtraCallbackAttribute")
        .Field("UserData", &WgtExtraCallbackAttribute::UserData);
    // Assigning the property Enable and calling the method SetEnabled both end in T::SetEnable, so
    // a change there affects both. UserData and Enable carry NotCloned, while the callback lists
    // do not. Only OnDropTo has a default, a null last argument; the other On methods need all of
    // theirs.
    Class<T, WgtExtraComponent>("WgtExtraControl")
        .Field("hoverCallbacks", &T::hoverCallbacks)
        .Field("pressCallbacks", &T::pressCallbacks)
        .Field("selectCallbacks", &T::selectCallbacks)
        .Field("clickCallbacks", &T::clickCallbacks)
        .Field("doubleClickCallbacks", &T::doubleClickCallbacks)
        .Field("dragCallbacks", &T::dragCallbacks)
        .Field("dropCallbacks", &T::dropCallbacks)
        .Field("dropToCallbacks", &T::dropToCallbacks)
        .Field("inputCallbacks", &T::inputCallbacks)
        .Field("tooltipCallbacks", &T::tooltipCallbacks)
        .Field("scrollCallbacks", &T::scrollCallbacks)
        .Field("keyCallbacks", &T::keyCallbacks)
        .Field("inputChangeCallbacks", &T::inputChangeCallbacks)
        .Field("valueChangeCallbacks", &T::valueChangeCallbacks)
        .Field("UserData", &T::UserData)
        .Mark(engine::NotCloned{})
        .Property("Enable", &T::Enable, &T::SetEnable)
        .Mark(engine::NotCloned{})
        .Method("SetEnabled", &T::SetEnable)
        .Method("canHandleEvent", &T::canHandleEvent)
        .Method("OnHover", &T::OnHover)
        .Method("OnPress", &T::OnPress)
        .Method("OnSelect", &T::OnSelect)
        .Method("OnClick", &T::OnClick)
        .Method("OnDoubleClick", &T::OnDoubleClick)
        .Method("OnDrag", &T::OnDrag)
        .Method("OnDrop", &T::OnDrop)
        .Method("OnDropTo", &T::OnDropTo)
        .Defaults(nullptr)
        .Method("OnInput", &T::OnInput)
        .Method("OnTooltip", &T::OnTooltip)
        .Method("OnScroll", &T::OnScroll)
        .Method("OnKey", &T::OnKey)
        .Method("OnInputChanged", &T::OnInputChanged);
}

// Instance is a static property, so a script can start from the class name and reach the other
// entries through the object it returns. The two colours are passed as values instead of member
// pointers, which makes them constants of the class.
void DescribeManager() {
    using T = WgtExtraMan;
    // destroyWidget is listed twice under one name, once for a widget pointer and once for a
    // string, each with a float. Overload picks the C++ signature, since the bare address of an
    // overloaded method would be ambiguous. A further overload needs its own line here.
    Class<T>("WgtExtraMan")
        .Abstract()
        .StaticProperty("Instance", &T::Instance)
        .Constant("TextLightColor", T::TextLightColor)
        .Constant("TextGrayColor", T::TextGrayColor)
        .Field("isEnable", &T::isEnable)
        .Field("callbackAttributeCallbacks", &T::callbackAttributeCallbacks)
        .Property("UICamera", &T::UICamera)
        .Property("UISceneWidth", &T::UISceneWidth)
        .Method("showWidget", &T::showWidget)
        .Method("destroyWidget", Overload<WgtExtraWidget*, float>(&T::destroyWidget))
        .Method("destroyWidget", Overload<const std::string&, float>(&T::destroyWidget))
        .Method("toggleWidget", &T::toggleWidget)
        .Method("checkWidgetDisplay", &T::checkWidgetDisplay)
        .Method("getWidget", &T::getWidget)
        .Method("closeAllWidgetsByGroup", &T::closeAllWidgetsByGroup)
        .Method("updateI18nString", &T::updateI18nString);
}

/// To a script a character is a text, and an empty one or nil drops it.
void SetScriptValidator(WgtExtraInput& input, std::function<std::string(std::string, std::string)> validate) {
    // Clearing comes first, so that assigning an empty function removes the old validator.
    // Wrapping an empty function instead would give a validator that looks set and throws
    // std::bad_function_call at the first typed character.
    input.validator = nullptr;
    if (!validate) return;
    // The lambda keeps its own copy of the script's function, because it is called long after this
    // setter has returned. The view covers just the one char32_t parameter and is converted before
    // the call ends.
    input.validator = [validate](const std::string& text, char32_t next) {
        // Only the first character of the answer counts. For a typed U+00E9 the script receives
        // the two UTF-8 bytes C3 A9; if it answers "E1", the input gets E and the 1 is lost. An
        // answer without characters becomes U'\0'.
        const std::u32string accepted = ToUtf32(validate(text, ToUtf8(std::u32string_view(&next, 1))));
        return accepted.empty() ? U'\0' : accepted.front();
    };
}

// Describes each enum ahead of the input class that goes with it. An enumerator added in C++ stays
// unknown by name until it gets a pair in these lists.
void DescribeInputs() {
    using T = WgtExtraInput;
    using Keyboard = T::KeyboardType;
    using Validation = WgtExtraInputValidator::Validation;
    Enum<Keyboard>("WgtExtraInput+KeyboardType", {{"Default", Keyboard::Default},
                                                  {"ASCIICapable", Keyboard::ASCIICapable},
                                                  {"NumbersAndPunctuation", Keyboard::NumbersAndPunctuation},
                                                  {"URL", Keyboard::URL},
                                                  {"NumberPad", Keyboard::NumberPad},
                                                  {"PhonePad", Keyboard::PhonePad},
                                                  {"NamePhonePad", Keyboard::NamePhonePad},
                                                  {"EmailAddress", Keyboard::EmailAddress}});
    // validator is write-only and set through SetScriptValidator, so a script can replace it but
    // not read it back. inputChangeCallbacks and OnInputChanged also appear under WgtExtraControl;
    // taken through &T:: they are those of WgtExtraInput if it declares its own, and the inherited
    // ones otherwise. The three properties with setters are marked NotCloned, unlike plain fields
    // such as maxChars.
    Class<T, WgtExtraControl>("WgtExtraInput")
        .StaticProperty("current", &T::current)
        .Field("inputChangeCallbacks", &T::inputChangeCallbacks)
        .Field("submitCallbacks", &T::submitCallbacks)
        .Field("onSubmit", &T::onSubmit)
        .WriteOnly("validator", &SetScriptValidator)
        .Field("label", &T::label)
        .Field("maxChars", &T::maxChars)
        .Field("caratChar", &T::caratChar)
        .Field("type", &T::type)
        .Field("isPassword", &T::isPassword)
        .Field("activeColor", &T::activeColor)
        .Field("multiline", &T::multiline)
        .Field("maxLines", &T::maxLines)
        .Field("functionName", &T::functionName)
        .Property("text", &T::text, &T::SetText)
        .Mark(engine::NotCloned{})
        .Property("defaultText", &T::defaultText, &T::SetDefaultText)
        .Mark(engine::NotCloned{})
        .Property("selected", &T::selected, &T::SetSelected)
        .Mark(engine::NotCloned{})
        .Method("Init", &T::Init)
        .Method("UpdateLabel", &T::UpdateLabel)
        .Method("RestoreLabel", &T::RestoreLabel)
        .Method("OnInputChanged", &T::OnInputChanged)
        .Method("OnSubmit", &T::OnSubmit);
    Enum<Validation>("WgtExtraInputValidator+Validation", {{"None", Validation::None},
                                                           {"Integer", Validation::Integer},
                                                           {"Float", Validation::Float},
                                                           {"Alphanumeric", Validation::Alphanumeric},
                                                           {"Username", Validation::Username},
                                                           {"Name", Validation::Name}});
    Class<WgtExtraInputValidator, Component>("WgtExtraInputValidator").Field("logic", &WgtExtraInputValidator::logic);
    Class<WgtExtraLabel, Component>("WgtExtraLabel").Field("i18n", &WgtExtraLabel::i18n);
}

// The classes here have different bases, which decides what a script finds on them: the scroll bar
// and the popup list inherit the control's callback lists, the hyper list only the visibility
// entries.
void DescribeLists() {
    using T = WgtExtraHyperList;
    using Direction = T::FILL_DIRECTION;
    Enum<Direction>("WgtExtraHyperList+FILL_DIRECTION",
                    {{"HORIZONTAL", Direction::HORIZONTAL}, {"VERTICAL", Direction::VERTICAL}});
    Class<T, WgtExtraComponent>("WgtExtraHyperList")
        .Field("fillDirection", &T::fillDirection)
        .Field("rowCount", &T::rowCount)
        .Field("columnCount", &T::columnCount)
        .Field("cellWidth", &T::cellWidth)
        .Field("cellHeight", &T::cellHeight)
        .Field("cell", &T::cell)
        .Field("cells", &T::cells)
        .Method("createCells", &T::createCells)
        .Method("clearCells", &T::clearCells);
    Class<WgtExtraScrollBarControl, WgtExtraControl>("WgtExtraScrollBarControl");
    // Derives from Component directly, so it has neither the callback lists nor Enable. Its
    // OnScroll is a separate method and not the one described for WgtExtraControl.
    Class<WgtExtraSliderScrollControl, Component>("WgtExtraSliderScrollControl")
        .Field("scrollWheelFactor", &WgtExtraSliderScrollControl::scrollWheelFactor)
        .Method("OnScroll", &WgtExtraSliderScrollControl::OnScroll);
    // The last argument of OnSelectionChange may be left out. Its default is a std::string,
    // because a null pointer is no valid value for a string.
    Class<WgtExtraPopupList, WgtExtraControl>("WgtExtraPopupList")
        .Field("selectionChangeCallbacks", &WgtExtraPopupList::selectionChangeCallbacks)
        .Method("OnSelectionChange", &WgtExtraPopupList::OnSelectionChange)
        .Defaults(std::string());
}

// Covers number labels, text effects and notice boards. WgtExtraAnimColor and
// WgtExtraTypeWriterEffect are bare components without the visibility entries, while the number
// label and the boards have them through their bases.
void DescribeAnimatedLabels() {
    using T = WgtExtraAnimNumLabel;
    Class<T, WgtExtraComponent>("WgtExtraAnimNumLabel")
        .Field("label", &T::label)
        .Field("animLabel", &T::animLabel)
        .Field("sprGoldAnimBackground", &T::sprGoldAnimBackground)
        .Field("formatString", &T::formatString)
        .Field("isFixedUpdateLabel", &T::isFixedUpdateLabel)
        .Method("getAnimSource", &T::getAnimSource)
        .Method("getAnimTarget", &T::getAnimTarget)
        .Method("getTargetValue", &T::getTargetValue)
        .Method("setValue", &T::setValue)
        .Method("setAnimSourceValue", &T::setAnimSourceValue)
        .Method("setAnimTargetValue", &T::setAnimTargetValue)
        .Method("setDelayAnimTargetValue", &T::setDelayAnimTargetValue)
        .Method("showBackgroundOnAnimLabelTrigger", &T::showBackgroundOnAnimLabelTrigger);
    Class<WgtExtraAnimColor, Component>("WgtExtraAnimColor").Field("color", &WgtExtraAnimColor::color);
    Class<WgtExtraTypeWriterEffect, Component>("WgtExtraTypeWriterEffect")
        .Field("charsPerSecond", &WgtExtraTypeWriterEffect::charsPerSecond)
        .Method("setup", &WgtExtraTypeWriterEffect::setup)
        .Defaults(nullptr);
    // Carries the whole interface of the boards. The two classes after it add nothing, so a method
    // meant for both is listed here, and one meant for a single board goes to that board's own
    // description.
    Class<NoticeBoard, WgtExtraSubWidget>("NoticeBoard")
        .Abstract()
        .Property("PanelTr", &NoticeBoard::PanelTr)
        .Method("setup", &NoticeBoard::setup)
        .Method("setText", &NoticeBoard::setText)
        .Method("getText", &NoticeBoard::getText)
        .Method("setTextColor", &NoticeBoard::setTextColor)
        .Method("setBackgroundColor", &NoticeBoard::setBackgroundColor);
    Class<WgtExtraQuestNoticeBoard, NoticeBoard>("WgtExtraQuestNoticeBoard");
    Class<WgtExtraSystemBroadcastBoard, NoticeBoard>("WgtExtraSystemBroadcastBoard");
}

void DescribeDiagnostics() {
    using T = WgtExtraFontPreBuilder;
    using Style = T::FontStyle;
    Enum<Style>("WgtExtraFontPreBuilder+FontStyle", {{"Normal", Style::Normal},
                                                     {"Bold", Style::Bold},
                                                     {"Italic", Style::Italic},
                                                     {"BoldAndItalic", Style::BoldAndItalic}});
    Class<T, Component>("WgtExtraFontPreBuilder")
        .Field("fonts", &T::fonts)
        .Field("textSmall", &T::textSmall)
        .Field("sizeSmall", &T::sizeSmall)
        .Field("styleSmall", &T::styleSmall);
    // labText and updateInterval are described once here and inherited by both labels that follow.
    // Of those two, only the FPS label adds a field.
    Class<DiagnosticsLabel, Component>("DiagnosticsLabel")
        .Field("labText", &DiagnosticsLabel::labText)
        .Field("updateInterval", &DiagnosticsLabel::updateInterval);
    Class<WgtExtraFPSLabel, DiagnosticsLabel>("WgtExtraFPSLabel").Field("FPSOnly", &WgtExtraFPSLabel::FPSOnly);
    Class<WgtExtraDetectLeaksLabel, DiagnosticsLabel>("WgtExtraDetectLeaksLabel");
}

void DescribeEffects() {
    // show is called on the class and oncomplete on an object, hence StaticMethod for one and
    // Method for the other.
    Class<UIEffectMono, Component>("UIEffectMono")
        .StaticMethod("show", &UIEffectMono::show)
        .Method("oncomplete", &UIEffectMono::oncomplete);
    Class<UIEffects>("UIEffects").StaticMethod("ZoomInOut", &UIEffects::ZoomInOut);
}

}  // namespace

// Registration from the ground up. A new Describe step takes effect only once it is called from
// here.
void RegisterWidgetExtensions() {
    app::RegisterAppTypes();
    widgets::RegisterWidgetTypes();
    // Later steps rely on this one and the next for their bases: inputs and lists name
    // WgtExtraControl, and NoticeBoard names WgtExtraSubWidget.
    DescribeBases();
    DescribeControl();
    DescribeManager();
    DescribeButtons();
    DescribeInputs();
    DescribeLists();
    DescribeAnimatedLabels();
    DescribeDiagnostics();
    DescribeEffects();
    DescribeHyperText();
}

}  // namespace tarvex::ui
