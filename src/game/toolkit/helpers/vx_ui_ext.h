#pragma once

#include <array>

#include "core/reflection/convert.h"
#include "ui/core/components/ui_compment.h"

namespace tarvex::ui {

class UILabel;

/// Throws the error that names an element which a layout lacks, or has as another class than `wanted`.
[[noreturn]] void ThrowMissingElement(const UICompment& container, std::string_view editName, const Type& wanted);
void WarnOfOtherClass(const UICompment& container, const UICompment& element, const Type& wanted);

/// The element of that name if it is a `T`, else nothing. The log names an element of another class, once.
template <class T>
Ref<T> FindUI(const UICompment& container, std::string_view editName) {
    const Ref<UICompment> element = container.GetUI(editName);
    Ref<T> fitting = As<T>(element);
    if (element && !fitting) WarnOfOtherClass(container, *element, TypeOf<T>());
    return fitting;
}

/// The same for an element that has to be there: the error names it.
template <class T = UICompment>
Ref<T> RequireUI(const UICompment& container, std::string_view editName) {
    Ref<T> element = As<T>(container.GetUI(editName));
    if (!element) ThrowMissingElement(container, editName, TypeOf<T>());
    return element;
}

/// What forms need while they build their screens. Texts are measured in the plain style, without an outline.
class VxUIExt {
public:
    static void Describe();

    /// A new tree of a layout file. Throws, with the path, when there is none.
    static Ref<UICompment> LoadLayout(const std::string& path);

    /// The width and the height of one line.
    static std::array<float, 2> StringWidth(const std::string& text, int fontSize);
    /// The size that the driver measures for a line of at most that width.
    static Rectangle2D StringSize(const std::string& text, float expectWidth, float fontSize);
    /// Makes the label as wide as its text, and puts `follower` after it.
    static void AjustLabelPos(UILabel& label, DisplayNode& follower);

    /// Puts `replacement` in the place of a layout's element, with its size, names, skin and children. The old one
    /// stays behind it, hidden, with "_origin" after its names. A scroll pane needs a scroll pane.
    static void ReplaceUI(const Ref<UICompment>& old, const Ref<UICompment>& replacement);

    template <class T>
    static Ref<T> CustomReplaceUI(const Ref<UICompment>& old) {
        auto replacement = MakeRef<T>();
        ReplaceUI(old, replacement);
        return replacement;
    }

    /// The element of that name, which is first replaced by a new `T` unless it is one.
    template <class T>
    static Ref<T> GetUICustom(const Ref<UICompment>& container, std::string_view editName) {
        const Ref<UICompment> element = RequireUI(*container, editName);
        const Ref<T> fitting = As<T>(element);
        return fitting ? fitting : CustomReplaceUI<T>(element);
    }

    /// The element as its layout file has it, but with its present skin and, for a label, text.
    static Ref<UICompment> CloneUICompment(const Ref<UICompment>& component);
};

}  // namespace tarvex::ui
