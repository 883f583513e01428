/*
 * A button that picks one of its skins by state and draws a text image over it. The touch handlers
 * only keep `touching_` up to date and pass the event on; `Draw` reads that flag at the next
 * drawing, after the disabled look, which comes first, and before selection. Size comes from the
 * bounds, which the constructor sets to 1 by 1. The button disposes its skins itself, so `Clone`
 * gives the copy skins of its own.
 */
#include "ui/core/components/ui_simple_button.h"

#include <utility>

#include "ui/core/graphics/graphics.h"

namespace tarvex::ui {
namespace {

constexpr const char* kNoBounds = "UISampleButton Bounds null";

Ref<UILayout> CopyOf(const Ref<UILayout>& skin) {
    return skin ? skin->Clone() : skin;
}

}  // namespace

UISimpleButton::UISimpleButton(Ref<UILayout> up, Ref<UILayout> down, Ref<UILayout> upText, Ref<UILayout> downText) {
    SetEnableChildren(false);
    SetBounds(Rectangle2D(1, 1));
    SetState(std::move(up), std::move(down), std::move(upText), std::move(downText));
}

void UISimpleButton::SetState(Ref<UILayout> up, Ref<UILayout> down, Ref<UILayout> upText, Ref<UILayout> downText) {
    upSkin_ = std::move(up);
    downSkin_ = std::move(down);
    upText_ = std::move(upText);
    downText_ = std::move(downText);
}

void UISimpleButton::SetDisable(bool disable) {
    // `showDisabled_` is changed only while there is a disabled skin for `Draw` to show; otherwise
    // the base class handles the call.
    if (disabledSkin_) {
        showDisabled_ = disable;
    } else {
        DisplayNode::SetDisable(disable);
    }
}

void UISimpleButton::SetTouchScale(float scale) {
    if (scale != 1 && !Bounds()) throw InvalidOperationException(kNoBounds);
    touchScale_ = scale;
}

void UISimpleButton::SetBounds(const Rectangle2D& rect) {
    // The rectangle is created once and then overwritten in place, so holders of the same
    // reference see the new values.
    if (!Bounds()) SetBounds(MakeRef<Rectangle2D>());
    *Bounds() = rect;
}

void UISimpleButton::SetWitdh(float w) {
    if (Bounds()) Bounds()->width = w;
}

void UISimpleButton::SetHeight(float h) {
    if (Bounds()) Bounds()->height = h;
}

Ref<DisplayNode> UISimpleButton::Clone() {
    // Sharing the skins would not do: disposing either button would empty the skins of the other.
    auto copy = MakeRef<UISimpleButton>(CopyOf(upSkin_), CopyOf(downSkin_), CopyOf(upText_), CopyOf(downText_));
    copy->SetDisableLayout(CopyOf(disabledSkin_));
    if (Bounds()) copy->SetBounds(*Bounds());
    return copy;
}

void UISimpleButton::TouchBegin(const VxTouch& touch) {
    touching_ = true;
    DisplayNode::TouchBegin(touch);
}

void UISimpleButton::TouchEnd(const VxTouch& touch) {
    touching_ = false;
    DisplayNode::TouchEnd(touch);
}

void UISimpleButton::TouchOut(const VxTouch& touch) {
    touching_ = false;
    DisplayNode::TouchOut(touch);
}

Size2D UISimpleButton::Size() const {
    const Ref<Rectangle2D> bounds = Bounds();
    return bounds ? bounds->Size() : Size2D();
}

void UISimpleButton::Draw(Graphics& g) {
    if (showDisabled_) {
        DrawFace(g, disabledSkin_, downText_);
    } else if (touching_) {
        DrawPressed(g);
    } else {
        // Selection changes only the background; the text image stays the one for the released
        // state.
        DrawFace(g, selected_ ? downSkin_ : upSkin_, upText_);
    }
}

void UISimpleButton::DrawFace(Graphics& g, const Ref<UILayout>& skin, const Ref<UILayout>& textImage) const {
    const auto [w, h] = Size();
    if (skin) skin->Render(g, w, h);
    // The box grows by twice the offset because a centred image moves by half the growth. With a
    // width of 100 and an offset of 5, the box is 110 wide and an image of 40 moves from 30 to 35.
    // A stretched style grows instead of moving.
    if (textImage)
        textImage->Render(g, w + static_cast<float>(2 * imageOffsetX_), h + static_cast<float>(2 * imageOffsetY_));
}

void UISimpleButton::DrawPressed(Graphics& g) const {
    const auto [w, h] = Size();
    const SavedTransform saved(g);
    // Moves the origin by half of what the scaling takes away, so the button shrinks towards its
    // centre: 100 wide at 0.9 is drawn from 5 to 95. The shift must come before the scaling, or it
    // would be scaled as well.
    g.translate((w - w * touchScale_) * 0.5f, (h - h * touchScale_) * 0.5f);
    g.scale(touchScale_, touchScale_);
    DrawFace(g, downSkin_, downText_);
}

void UISimpleButton::Dispose() {
    for (Ref<UILayout>* skin : {&upSkin_, &downSkin_, &disabledSkin_, &upText_, &downText_}) {
        // The member is emptied before its skin is disposed, so a repeated call finds nothing left
        // to dispose.
        if (*skin) std::exchange(*skin, {})->Dispose();
    }
    DisplayNode::Dispose();
}

}  // namespace tarvex::ui
