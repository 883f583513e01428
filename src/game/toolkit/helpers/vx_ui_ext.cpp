/*
 * Finds, measures, clones and swaps the elements of loaded layouts, for C++ forms and for scripts.
 * The core is ReplaceUI, which moves an element's identity, skin and children to another object at
 * the same place in the tree; the script entry points create that object from a run-time type and
 * then go through it. Lookups that fail end in one of two shared reports, an exception or a
 * warning given once. Text measuring all runs through StringSize, and the label placement builds
 * on it.
 */
#include "game/toolkit/helpers/vx_ui_ext.h"

#include <limits>
#include <set>

#include <fmt/format.h>

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/util/singleton.h"
#include "ui/core/editor/elements.h"
#include "ui/core/graphics/driver.h"
#include "ui/render/stage/tarvex_ui_editor.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::ui {
namespace {

// The largest float as the line width, so that no text is long enough to be broken while it is
// measured.
constexpr float kAnyWidth = std::numeric_limits<float>::max();
constexpr float kFollowerGap = 14;
constexpr const char* kReplacedSuffix = "_origin";

// Initialize comes last, when all five settings are in place.
void CopyScrolling(const UEScrollPan& from, UEScrollPan& to) {
    to.SetEnableScrollH(from.EnableScrollH());
    to.SetEnableScrollV(from.EnableScrollV());
    to.SetBorderSize(from.BorderSize());
    to.SetContentWidth(from.ContentWidth());
    to.SetContentHeight(from.ContentHeight());
    to.Initialize();
}

// Scripts name the class at run time.

Ref<UICompment> ReplaceByNew(const Type& type, const Ref<UICompment>& old) {
    // Created before ReplaceUI touches the tree, so a type that cannot be created leaves the
    // layout as it was.
    auto replacement = type.Create().As<Ref<UICompment>>();
    VxUIExt::ReplaceUI(old, replacement);
    return replacement;
}

// The run-time counterpart of GetUICustom. An element of a derived class passes IsA and is kept,
// so asking twice for the same name replaces it only the first time.
Ref<UICompment> GetAs(const Type& type, const UICompment& container, const std::string& editName) {
    const Ref<UICompment> element = RequireUI(container, editName);
    return element->GetType().IsA(type) ? element : ReplaceByNew(type, element);
}

std::string OtherClass(const UICompment& container, const UICompment& element, const Type& wanted) {
    return fmt::format("The layout \"{}\" has \"{}\" as a {}, not as a {}", container.EditName(), element.EditName(),
                       element.GetType().Name(), wanted.Name());
}

}  // namespace

// Looks the name up once more to tell the two causes apart: an element that is there must have
// failed the cast, otherwise it is missing.
void ThrowMissingElement(const UICompment& container, std::string_view editName, const Type& wanted) {
    if (const auto element = container.GetUI(editName))
        throw NullReferenceException(OtherClass(container, *element, wanted));
    throw NullReferenceException(
        fmt::format("The layout \"{}\" has no element \"{}\"", container.EditName(), editName));
}

void WarnOfOtherClass(const UICompment& container, const UICompment& element, const Type& wanted) {
    const std::string problem = OtherClass(container, element, wanted);
    // The whole message is the key, so the same mismatch is logged once per run however often the
    // form opens, while another layout or class is still reported.
    if (Singleton<std::set<std::string>>::Get().insert(problem).second) EngineLog::Warning(problem);
}

void VxUIExt::Describe() {
    using T = VxUIExt;
    // Scripts pass a font size or style to the first two that has never counted, and expect 0 of the third.
    Class<T>("VxUIExt")
        .StaticMethod("StringWidth",
                      [](const std::string& text, int size, Arguments) { return StringWidth(text, size); })
        .StaticMethod("AjustLabelPos",
                      [](UILabel& label, DisplayNode& follower, Arguments) { AjustLabelPos(label, follower); })
        .StaticMethod("TestLabelTextSize", [](UILabel&) { return 0.0f; })
        .StaticMethod("StringSize", &T::StringSize)
        .StaticMethod("PlayAnimate",
                      [](UIImageBox& box, int anim, int times, UIImageBox::PlayAnimationCallBack callback) {
                          box.PlayAnimate(anim, times, std::move(callback));
                      })
        .StaticMethod("ReplaceUI", &T::ReplaceUI)
        .StaticMethod("CustomReplaceUI", &ReplaceByNew)
        .StaticMethod("GetUICustom", &GetAs)
        .StaticMethod("CloneUICompment", &T::CloneUICompment)
        .StaticMethod("CompareNodeDepth", &CompareNodeDepth);
}

Ref<UICompment> VxUIExt::LoadLayout(const std::string& path) {
    Ref<UICompment> tree = TarvexUIEditor::Instance().CreateFromFile(path);
    if (!tree) throw IOException("Cannot load the layout " + path);
    return tree;
}

std::array<float, 2> VxUIExt::StringWidth(const std::string& text, int fontSize) {
    const Rectangle2D size = StringSize(text, kAnyWidth, static_cast<float>(fontSize));
    return {size.width, size.height};
}

Rectangle2D VxUIExt::StringSize(const std::string& text, float expectWidth, float fontSize) {
    Rectangle2D size;
    Driver::Instance().testTextLineBreak(text, fontSize, FontStyle::STYLE_PLAIN, 0, expectWidth, size.width,
                                         size.height);
    return size;
}

// The follower's x is worked out from the label's x, so both should share a parent. A label at 10
// whose text is 50 wide puts the follower at 10 + 50 + 14 = 74.
void VxUIExt::AjustLabelPos(UILabel& label, DisplayNode& follower) {
    const float width = StringWidth(label.Text(), label.GetFontSize())[0];
    label.setSize(width, label.Height());
    follower.SetX(label.X() + width + kFollowerGap);
}

// The old element must have a layout and a parent, as both are used without a check.
void VxUIExt::ReplaceUI(const Ref<UICompment>& old, const Ref<UICompment>& replacement) {
    // Whatever can fail comes first, so that a failure leaves the tree as it was.
    const Ref<UILayout> skin = old->Layout()->Clone();
    const Ref<UEScrollPan> oldPane = As<UEScrollPan>(old);
    // A pane's replacement is cast here, before anything moves. For other elements newPane stays
    // null, and it is used only under the test of oldPane.
    const Ref<UEScrollPan> newPane = oldPane ? Cast<UEScrollPan>(replacement) : nullptr;
    const Ref<DisplayNode> parent = old->Parent();
    const int index = parent->GetChildIndex(old);

    replacement->setSize(old->Width(), old->Height());
    replacement->SetVisible(old->Visible());
    replacement->SetEditName(old->EditName());
    replacement->SetName(old->Name());
    replacement->SetLocation(old->X(), old->Y());
    replacement->SetUserData(old->UserData());
    replacement->SetUserTag(old->UserTag());
    replacement->SetLayout(skin);
    // A pane's only child is the container of its content.
    for (const Ref<DisplayNode>& child : (oldPane ? oldPane->GetmContainer() : old)->GetChildren())
        replacement->AddChild(child);
    // The index was taken while the old element held it. Inserting there moves the old one along:
    // from 2 to 3, with the replacement at 2.
    parent->AddChildAt(replacement, index);
    if (oldPane) CopyScrolling(*oldPane, *newPane);

    // Until here both elements bear the same names. The suffix leaves the plain name to the
    // replacement, while the old one can still be found, for example as "img_tujian_origin".
    old->SetVisible(false);
    old->SetName(old->Name() + kReplacedSuffix);
    old->SetEditName(old->EditName() + kReplacedSuffix);
}

// The skin is cloned too, so that changing the copy's skin does not alter the original's. An
// element without a skin is allowed.
Ref<UICompment> VxUIExt::CloneUICompment(const Ref<UICompment>& component) {
    const Ref<UICompment> copy = As<UICompment>(component->Clone());
    if (const Ref<UILayout> skin = component->Layout()) copy->SetLayout(skin->Clone());
    if (const auto label = As<UELabel>(component)) Cast<UELabel>(copy)->SetText(label->Text());
    return copy;
}

}  // namespace tarvex::ui
