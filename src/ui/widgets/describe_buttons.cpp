/*
 * Registers the button, cursor and tooltip widgets with the reflection layer, so that their
 * members can be reached by name. Each function builds one chain per class: the class name, its
 * C++ base if it has one, and then entries that pair a string with a member pointer or a lambda.
 * DescribeButtons() runs them all and is the one function here that other code can link to. The
 * strings are separate from the C++ names, so renaming a member in C++ leaves the name seen
 * through reflection as it was, while editing a string changes it.
 */
#include "core/reflection/describe.h"
#include "platform/engine/render/texture.h"
#include "ui/widgets/register.h"
#include "ui/widgets/tooltip.h"

namespace tarvex::ui {
namespace {

using Text = const std::string&;
using Sheet = const Ref<Atlas>&;

// Where a method name is overloaded, a plain member pointer would be ambiguous, so Overload picks
// one by its parameter list. showFrame is therefore entered twice under one name, once with a bool
// and once with a bool and a colour, and showQuality likewise. Defaults(nullptr) names no method
// itself: its place right after SetFrame ties it to that entry, so a new entry must not be put
// between them.
void DescribeButton() {
    using T = WgtExtraButton;
    Class<T, WgtExtraControl>("WgtExtraButton")
        .Field("labText", &T::labText)
        .Field("sprBackground", &T::sprBackground)
        .Field("sprFrame", &T::sprFrame)
        .Field("sprSelect", &T::sprSelect)
        .Field("uiButton", &T::uiButton)
        .Field("texIcon", &T::texIcon)
        .Field("sprQuality", &T::sprQuality)
        .Field("sliPercent", &T::sliPercent)
        .Field("disableAtlas", &T::disableAtlas)
        .Field("disableSpriteName", &T::disableSpriteName)
        .Method("Click", &T::Click)
        .Method("showText", &T::showText)
        .Method("setText", &T::setText)
        .Method("showBackground", &T::showBackground)
        .Method("setBackground", &T::setBackground)
        .Method("showFrame", Overload<bool>(&T::showFrame))
        .Method("showFrame", Overload<bool, engine::Color>(&T::showFrame))
        .Method("SetFrame", &T::SetFrame)
        .Defaults(nullptr)
        .Method("showSelect", &T::showSelect)
        .Method("showTexture", &T::showTexture)
        .Method("setQualifyColor", &T::setQualifyColor)
        .Method("showQuality", Overload<bool>(&T::showQuality))
        .Method("showQuality", Overload<Text, bool>(&T::showQuality));
}

// Names WgtExtraButton as its base and adds what is particular to the icon button. setText and
// showText appear again here, although the base has entries of the same names, and through T they
// refer to the members that this class sees. The showFrame entry takes four arguments and the
// showBackground entry three, next to the shorter forms entered for the base. The types given to
// Overload must match the declaration exactly, references and const included, which is what the
// Sheet and Text aliases spell out.
void DescribeIconButton() {
    using T = WgtExtraIconButton;
    Class<T, WgtExtraButton>("WgtExtraIconButton")
        .Field("labPassive", &T::labPassive)
        .Field("labCount", &T::labCount)
        .Field("countBG", &T::countBG)
        .Field("countBGFX", &T::countBGFX)
        .Field("sprAniFrame", &T::sprAniFrame)
        .Field("sprAniOver", &T::sprAniOver)
        .Field("sprOver", &T::sprOver)
        .Field("sprIcon", &T::sprIcon)
        .Field("sprEquipmentTag", &T::sprEquipmentTag)
        .Field("sprBG", &T::sprBG)
        .Field("sprBGFX", &T::sprBGFX)
        .Method("isCountBackgroundShow", &T::isCountBackgroundShow)
        .Method("IsIconShow", &T::IsIconShow)
        .Method("getIconSprite", &T::getIconSprite)
        .Method("getBGSprite", &T::getBGSprite)
        .Method("getCountLabel", &T::getCountLabel)
        .Method("getOverSprite", &T::getOverSprite)
        .Method("getFrameSprite", &T::getFrameSprite)
        .Method("setCount", &T::setCount)
        .Method("setText", &T::setText)
        .Method("showText", &T::showText)
        .Method("setTextColor", &T::setTextColor)
        .Method("setFrameColor", &T::setFrameColor)
        .Method("setOverColor", &T::setOverColor)
        .Method("setBGColor", &T::setBGColor)
        .Method("showPassive", &T::showPassive)
        .Method("showEquipmentTag", &T::showEquipmentTag)
        .Method("setIcon", &T::setIcon)
        .Method("showFrame", Overload<bool, Sheet, Text, int>(&T::showFrame))
        .Method("showOver", &T::showOver)
        .Method("showBackground", Overload<bool, Sheet, Text>(&T::showBackground))
        .Method("showBackgroundFX", &T::showBackgroundFX)
        .Method("showCountBackground", &T::showCountBackground)
        .Method("showCountBackgroundFX", &T::showCountBackgroundFX);
}

void DescribeIconButton2() {
    using T = WgtExtraIconButton2;
    // A nested type gets an entry of its own, named after the outer class with a plus sign between
    // them, and here without a base. The plus sign is part of the registered name, so a lookup has
    // to use it and not the C++ double colon.
    Class<T::OverLayer>("WgtExtraIconButton2+OverLayer")
        .Field("spr", &T::OverLayer::spr)
        .Field("anim", &T::OverLayer::anim)
        .Field("isVisible", &T::OverLayer::isVisible);
    Class<T::TextLayer>("WgtExtraIconButton2+TextLayer")
        .Field("lab", &T::TextLayer::lab)
        .Field("isVisible", &T::TextLayer::isVisible);
    // The base is WgtExtraButton and not WgtExtraIconButton, so nothing entered for the icon
    // button, such as setIcon or setCount, comes along. showQualityAdvance has two entries, one
    // with a bool and one with a text before the bool.
    Class<T, WgtExtraButton>("WgtExtraIconButton2")
        .Field("texContent", &T::texContent)
        .Field("sprContent", &T::sprContent)
        .Field("sprDiWen", &T::sprDiWen)
        .Field("sprQualityAdvance", &T::sprQualityAdvance)
        .Field("headFrame", &T::headFrame)
        .Field("overLayers", &T::overLayers)
        .Field("txtLayers", &T::txtLayers)
        .Method("showTextureContent", &T::showTextureContent)
        .Method("showOverlayer", &T::showOverlayer)
        .Method("showTextlayer", &T::showTextlayer)
        .Method("showQualityAdvance", Overload<bool>(&T::showQualityAdvance))
        .Method("showQualityAdvance", Overload<Text, bool>(&T::showQualityAdvance))
        .Method("Selected", &T::Selected);
}

// Both setup() overloads share one name and differ in argument count: five with an atlas and a
// sprite name, four with a texture. UserData is entered as a property because it is a const
// accessor; the field behind it is private and cannot be named from here.
void DescribeCursor() {
    using T = WgtExtraCursor;
    Class<T, engine::Component>("WgtExtraCursor")
        .Field("sprIcon", &T::sprIcon)
        .Field("texIcon", &T::texIcon)
        .Field("goClicker", &T::goClicker)
        .Property("UserData", &T::UserData)
        .Method("getSprite", &T::getSprite)
        .Method("setup", Overload<Sheet, Text, const Value&, bool, T::EmptyDropCallback>(&T::setup))
        .Method("setup", Overload<const Ref<engine::Texture>&, const Value&, bool, T::EmptyDropCallback>(&T::setup))
        .Method("clear", &T::clear);
}

// Static and instance members are mixed, and case matters: Show is the static method, show the one
// called on an instance. Defaults(0.0f) belongs to Hide just before it, so the two must stay
// together. getTooltipBoard goes through a lambda, whose plain return type would turn a reference
// result into a copy.
void DescribeTooltip() {
    using T = WgtExtraTooltip;
    Class<T::TooltipBoard>("WgtExtraTooltip+TooltipBoard")
        .Field("cmp", &T::TooltipBoard::cmp)
        .Field("labText", &T::TooltipBoard::labText)
        .Field("sprBG", &T::TooltipBoard::sprBG)
        .Field("btnClose", &T::TooltipBoard::btnClose);
    Class<T, WgtExtraWidget>("WgtExtraTooltip")
        .StaticMethod("Show", &T::Show)
        .StaticMethod("Get", &T::Get)
        .StaticMethod("Hide", &T::Hide)
        .Defaults(0.0f)
        .StaticMethod("Toggle", &T::Toggle)
        .StaticProperty("IsInstance", &T::IsInstance)
        .Field("cursor", &T::cursor)
        .Field("tooltipBoards", &T::tooltipBoards)
        .Method("getTooltipBoard", [](T& self, int index) { return self.getTooltipBoard(index); })
        .Method("GetBGWidth", &T::GetBGWidth)
        .Method("GetBGHeight", &T::GetBGHeight)
        .Method("SetBGWidth", &T::SetBGWidth)
        .Method("SetBGHeight", &T::SetBGHeight)
        .Method("GetTextWidth", &T::GetTextWidth)
        .Method("GetTextHeight", &T::GetTextHeight)
        .Method("SetTextWidth", &T::SetTextWidth)
        .Method("SetTextHeight", &T::SetTextHeight)
        .Method("setText", &T::setText)
        .Method("setColor", &T::setColor)
        .Method("show", &T::show)
        .Method("showAt", &T::showAt)
        .Method("clear", &T::clear)
        .Method("showFrameOfSender", &T::showFrameOfSender);
}

}  // namespace

// The functions above have internal linkage, so a description that is not called here is never
// registered. The plain button comes first because the two icon buttons name it as their base.
void DescribeButtons() {
    DescribeButton();
    DescribeIconButton();
    DescribeIconButton2();
    DescribeCursor();
    DescribeTooltip();
}

}  // namespace tarvex::ui
