/*
 * Registers the hypertext labels, their link controls and the scrolling panels with the reflection
 * layer. DescribeHyperText() is the entry point and runs one function for the labels and one for
 * the controls. In both, a shared base class is described first and the derived ones then name it
 * as their base and list what they add. Some members are entered under more than one name, so a
 * change to such a member shows up under each of them.
 */
#include "core/reflection/describe.h"

#include "ui/widgets/hypertext/hyper_text_label.h"
#include "ui/widgets/hypertext/panel_control.h"
#include "ui/widgets/register.h"

namespace tarvex::ui {
namespace {

using engine::Component;

void DescribeLabels() {
    using T = HyperTextLabel;
    Class<T, Component>("HyperTextLabel")
        .Field("linkClickedCallbacks", &T::linkClickedCallbacks)
        .Field("linkHoveredCallbacks", &T::linkHoveredCallbacks)
        .Field("hyperImageAtlas", &T::hyperImageAtlas)
        .Field("font", &T::font)
        .Field("fontColor", &T::fontColor)
        .Field("fontEffect", &T::fontEffect)
        .Field("effectColor", &T::effectColor)
        .Field("wordSpacing", &T::wordSpacing)
        .Field("maxLineNum", &T::maxLineNum)
        .Field("positon", &T::positon)
        .Field("totalHeight", &T::totalHeight)
        .Method("setText", &T::setText)
        .Method("appendText", &T::appendText);
    // TotalHeight is the same member as totalHeight in the base entry, so the value can be read
    // under either spelling. The fields from dialogbox on are entered here and not for
    // HyperTextLabel, so through reflection they do not belong to the base.
    Class<WgtExtraHyperText, T>("WgtExtraHyperText")
        .Field("fontSize", &WgtExtraHyperText::fontSize)
        .Field("dialogbox", &WgtExtraHyperText::dialogbox)
        .Field("remainingWidth", &WgtExtraHyperText::remainingWidth)
        .Field("TotalHeight", &T::totalHeight)
        .Field("sliderButtonAtlas", &WgtExtraHyperText::sliderButtonAtlas)
        .Field("sliderButtonName", &WgtExtraHyperText::sliderButtonName)
        .Field("sliderBackgroundName", &WgtExtraHyperText::sliderBackgroundName)
        .Field("sliderWidth", &WgtExtraHyperText::sliderWidth)
        .Field("sliderHeight", &WgtExtraHyperText::sliderHeight)
        .Field("sliderButtonColor", &WgtExtraHyperText::sliderButtonColor)
        .Field("sliderBackgroundColor", &WgtExtraHyperText::sliderBackgroundColor)
        .Field("enabledHypertextColorOnHover", &WgtExtraHyperText::enabledHypertextColorOnHover)
        .Field("hypertextColorOnHover", &WgtExtraHyperText::hypertextColorOnHover)
        .Method("CreateHyperText", &WgtExtraHyperText::CreateHyperText);
    // Gives members reached through HyperTextLabel a second set of names: panelBox is dialogbox,
    // lineWidth is remainingWidth, and the scrollbar names stand for the slider fields. Whoever
    // renames or retypes one of these members has to update both this chain and the one above.
    // parentPanelControl has no field behind it: each read searches the parents again, so the
    // result follows the entity when it is moved to another panel.
    Class<WgtExtraHyperText2, T>("WgtExtraHyperText2")
        .Field("panelBox", &T::dialogbox)
        .Field("lineWidth", &T::remainingWidth)
        .Field("scrollbarButtonAtlas", &T::sliderButtonAtlas)
        .Field("scrollbarButtonName", &T::sliderButtonName)
        .Field("scrollbarBackgroundName", &T::sliderBackgroundName)
        .Field("scrollbarWidth", &T::sliderWidth)
        .Field("scrollbarHeight", &T::sliderHeight)
        .Field("scrollbarButtonColor", &T::sliderButtonColor)
        .Field("scrollbarBackgroundColor", &T::sliderBackgroundColor)
        .Field("changeColorOnHovered", &T::enabledHypertextColorOnHover)
        .Field("hoveredColor", &T::hypertextColorOnHover)
        .Property("parentPanelControl",
                  [](WgtExtraHyperText2& self) { return self.GetEntity().GetInParents<WgtExtraPanelControl2>(); });
}

void DescribeControls() {
    using Link = WgtExtraHyperTextControl;
    Class<Link, Component>("WgtExtraHyperTextControl")
        .Field("linkClickedCallbacks", &Link::linkClickedCallbacks)
        .Field("linkHoveredCallbacks", &Link::linkHoveredCallbacks)
        .Method("OnHover", &Link::OnHover)
        .Method("OnPress", &Link::OnPress);
    // With Link as its base, this entry lists just the two image methods; the callbacks, OnHover
    // and OnPress are entered once, for Link.
    Class<WgtExtraHyperTextControl2, Link>("WgtExtraHyperTextControl2")
        .Method("onImageHovered", &WgtExtraHyperTextControl2::onImageHovered)
        .Method("onImageActived", &WgtExtraHyperTextControl2::onImageActived);

    using T = HyperTextViewport;
    // Marked abstract because it is there to be derived from: the sliders, the alignment and the
    // scrolling are entered here once for both panel controls.
    Class<T, Component>("HyperTextViewport")
        .Abstract()
        .Field("scrollWheelFactor", &T::scrollWheelFactor)
        .Property("sliderH", &T::sliderH)
        .Property("sliderV", &T::sliderV)
        .Method("AlignmentTable", &T::AlignmentTable)
        .Method("CreateHorizontalSlider", &T::CreateHorizontalSlider)
        .Method("CreateVerticalSlider", &T::CreateVerticalSlider)
        .Method("OnScroll", &T::OnScroll);
    // Has no entries of its own, but still has to be registered for its name and its base to be
    // known.
    Class<WgtExtraPanelControl, T>("WgtExtraPanelControl");
    Class<WgtExtraPanelControl2, T>("WgtExtraPanelControl2")
        .Method("addScrollValue", &WgtExtraPanelControl2::addScrollValue);
}

}  // namespace

// The two functions it calls have internal linkage, so a class described in a new function needs a
// call here as well.
void DescribeHyperText() {
    DescribeLabels();
    DescribeControls();
}

}  // namespace tarvex::ui
