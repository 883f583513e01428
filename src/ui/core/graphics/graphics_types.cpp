/*
 * Registers the drawing types with the reflection layer under their CommonUI.Display names. The
 * helpers are local to this translation unit, so their registrations happen only when
 * DescribeGraphics runs.
 */
#include "core/reflection/describe.h"
#include "ui/core/graphics/graphics.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {
namespace {

// The names are string literals kept apart from the C++ enumerators: renaming an enumerator leaves
// its string as it was, and a new one has to be added to this list by hand.
void DescribeAnchor() {
    using enum Anchor;
    Enum<Anchor>("CommonUI.Display.Anchor", {{"NONE", NONE},
                                             {"ANCHOR_LEFT", ANCHOR_LEFT},
                                             {"ANCHOR_HCENTER", ANCHOR_HCENTER},
                                             {"ANCHOR_RIGHT", ANCHOR_RIGHT},
                                             {"ANCHOR_TOP", ANCHOR_TOP},
                                             {"ANCHOR_VCENTER", ANCHOR_VCENTER},
                                             {"ANCHOR_BOTTOM", ANCHOR_BOTTOM}});
}

// Each combination needs its own entry because the values do not combine as bits: bold | italic
// would be 3, which is no style.
void DescribeFontStyle() {
    using enum FontStyle;
    Enum<FontStyle>("CommonUI.Display.FontStyle", {{"STYLE_PLAIN", STYLE_PLAIN},
                                                   {"STYLE_BOLD", STYLE_BOLD},
                                                   {"STYLE_ITALIC", STYLE_ITALIC},
                                                   {"STYLE_UNDERLINED", STYLE_UNDERLINED},
                                                   {"STYLE_BOLD_UNDERLINED", STYLE_BOLD_UNDERLINED},
                                                   {"STYLE_ITALIC_UNDERLINED", STYLE_ITALIC_UNDERLINED},
                                                   {"STYLE_BOLD_ITALIC", STYLE_BOLD_ITALIC},
                                                   {"STYLE_BOLD_ITALIC_UNDERLINED", STYLE_BOLD_ITALIC_UNDERLINED}});
}

void DescribeImage() {
    using T = Image;
    // Width and Height are registered with a getter alone. Both are virtual, so calling through
    // these member pointers reaches the override of the actual image.
    Class<T>("CommonUI.Display.Image")
        .Field("name", &T::name)
        .Property("Width", &T::Width)
        .Property("Height", &T::Height)
        .StaticField("ReferenceCheck", &T::ReferenceCheck)
        .StaticMethod("GetImageReference", &T::GetImageReference)
        .StaticMethod("DumpImageList", &T::DumpImageList);
}

}  // namespace

void DescribeGraphics() {
    DescribeAnchor();
    DescribeFontStyle();
    DescribeImage();
    // Scripts only pass it on.
    Class<Graphics>("CommonUI.Display.Graphics");
}

}  // namespace tarvex::ui
