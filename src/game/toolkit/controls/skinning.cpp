/*
 * Helpers that controls use to load a layout and then fill, show, scale and place its parts. Those
 * that take a part by reference-counted pointer do nothing when it is empty, so a layout may lack
 * optional parts without checks at the call.
 */
#include "game/toolkit/controls/skinning.h"

#include "game/toolkit/helpers/vx_ui_ext.h"
#include "ui/core/actions/timed_actions.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {

Ref<UERoot> LoadRoot(const std::string& path) {
    const Ref<UERoot> root = As<UERoot>(VxUIExt::LoadLayout(path));
    if (!root) throw InvalidCastException("The layout " + path + " does not begin with a root element");
    return root;
}

Size2D SizeOf(const Ref<Image>& image) {
    return image ? Size2D(static_cast<float>(image->Width()), static_cast<float>(image->Height())) : Size2D();
}

void PutImage(const Ref<UICompment>& part, const Ref<Image>& image, SkinStyle style, int clipSize) {
    if (!part || !image) return;
    // A part without a layout gets a new one, as the image is set on the layout and not on the
    // part.
    if (!part->Layout()) part->SetLayout(MakeRef<UILayout>());
    part->Layout()->SetImage(image, style, clipSize);
}

void ShowImage(const Ref<UICompment>& part, const Ref<Image>& image, SkinStyle style) {
    PutImage(part, image, style);
    // An empty image changes nothing: a part that is already visible stays so, with its earlier
    // skin.
    if (image) ShowPart(part, true);
}

void ShowPart(const Ref<DisplayNode>& part, bool show) {
    if (part) part->SetVisible(show);
}

void PutText(const Ref<UILabel>& label, const std::string& text) {
    if (label) label->SetText(text);
}

void ScaleEvenly(DisplayNode& node, float scale) {
    node.SetScaleX(scale);
    node.SetScaleY(scale);
}

Ref<ActionBase> StartPulse(UICompment& highlight, const Point2D& scale) {
    constexpr float kSwellSeconds = 0.8f;
    const auto pulse = MakeRef<ScaleAction>();
    pulse->SetScaleX(scale.x);
    pulse->SetScaleY(scale.y);
    pulse->SetDuration(kSwellSeconds);
    // Repeats until removed, so the caller needs the returned action or its type to end it.
    pulse->SetRepeatFlag(true);
    pulse->SetArchorSize(highlight.Bounds());
    highlight.AddAction(pulse);
    return pulse;
}

void Stretch(const Ref<UICompment>& part, float wRatio, float hRatio) {
    if (part) part->setSize(part->Width() * wRatio, part->Height() * hRatio);
}

void MoveBy(const Ref<DisplayNode>& part, float dx, float dy) {
    if (!part) return;
    part->SetX(part->X() + dx);
    part->SetY(part->Y() + dy);
}

Point2D PlaceIn(const DisplayNode& whole, const DisplayNode& part) {
    Point2D place(part.X(), part.Y());
    // `whole` must be an ancestor of `part`, for the walk up ends only there. A part at (5, 5) on
    // an unscaled canvas at (10, 20) stands at (15, 25).
    for (Ref<DisplayNode> canvas = part.Parent(); canvas.get() != &whole; canvas = canvas->Parent()) {
        place = canvas->LocalToParent(place);
    }
    return place;
}

void WatchPress(DisplayNode& node, const std::function<void(bool pressed)>& show) {
    // Each handler keeps its own copy of `show`, so whatever that captures must stay valid as long
    // as the node can be touched.
    node.OnTouchBegin.Add([show](const Ref<DisplayNode>&) { show(true); });
    node.OnTouchEnd.Add([show](const Ref<DisplayNode>&) { show(false); });
    node.OnTouchOut.Add([show](const Ref<DisplayNode>&) { show(false); });
}

}  // namespace tarvex::ui
