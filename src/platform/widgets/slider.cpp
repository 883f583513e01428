/*
 * Converts between a value from 0 to 1 and places along one axis, in the slider's own space. A
 * press is measured against the track and goes to SetValue, which limits it, shows it and raises
 * Changed. Show goes the other way and sets the fill and the thumb from the value. The scroll bar
 * sizes its thumb first, because the placement depends on the thumb's length.
 */
#include "platform/widgets/slider.h"

#include "core/util/numbers.h"
#include "platform/engine/scene/entity.h"
#include "platform/widgets/widget_camera.h"

namespace tarvex::widgets {
namespace {

/// What is no number counts as 0.
float Share(float value) {
    return value > 0 ? std::min(value, 1.0f) : 0;
}

}  // namespace

void Slider::SetValue(float value) {
    // The new value is stored before the comparison with the old one, so a drag that stays at one
    // value raises nothing.
    if (std::exchange(value_, Share(value)) == Share(value)) return;
    if (IsRunning()) Show();
    Changed(value_);
}

void Slider::OnPress(bool isDown) {
    const WidgetCamera* camera = WidgetCamera::Seeing(GetEntity());
    if (!isDown || !IsRunning() || !camera) return;
    const float pointer = camera->ScreenToLocal(WidgetCamera::EventPosition(), GetEntity())[Axis()];
    const Span track = Track();
    const float thumb = Thumb ? SpanOf(*Thumb).length : 0;
    // Puts the middle of the thumb under the pointer. On a track from 0 to 100 with a thumb of 20,
    // pointer 50 gives (50 - 10) / 80 = 0.5. A thumb as long as the track leaves no way to go, and
    // the check also avoids dividing by zero.
    if (track.length > thumb) SetValue(Oriented((pointer - track.low - thumb / 2) / (track.length - thumb)));
}

float Slider::Oriented(float share) const {
    return Direction == Fill::Leftward || Direction == Fill::Downward ? 1 - share : share;
}

Slider::Span Slider::Track() const {
    if (const auto* box = GetEntity().Get<engine::BoxCollider>()) {
        return {box->Center[Axis()] - box->Size[Axis()] / 2, box->Size[Axis()]};
    }
    const Element* element = Background ? Background.Get() : Foreground.Get();
    return element ? SpanOf(*element) : Span();
}

Slider::Span Slider::SpanOf(const Element& element) const {
    const Rect box = element.Box();
    Vec3 low(box.x, box.y, 0);
    Vec3 high(box.x + box.width, box.y + box.height, 0);
    // By local placements, which stay meaningful while an opening panel is scaled to nothing.
    for (const Entity* each = &element.GetEntity(); each && each != &GetEntity(); each = each->Parent()) {
        low = each->LocalPosition() + low * each->LocalScale();
        high = each->LocalPosition() + high * each->LocalScale();
    }
    // A negative scale swaps the two ends.
    return {std::min(low[Axis()], high[Axis()]), std::abs(high[Axis()] - low[Axis()])};
}

void Slider::Show() {
    if (Foreground) {
        Foreground->FillMode = Direction;
        Foreground->FillAmount = value_;
    }
    if (!Thumb) return;
    const Span track = Track();
    const Span thumb = SpanOf(*Thumb);
    Vec3 position = Thumb->GetEntity().LocalPosition();
    // Moves the thumb by the gap between its wanted and its present low end, so its pivot does not
    // matter and showing the same value again moves nothing.
    position[Axis()] += track.low + Oriented(value_) * (track.length - thumb.length) - thumb.low;
    Thumb->GetEntity().SetLocalPosition(position);
}

void ScrollBar::SetBarSize(float share) {
    barSize_ = Share(share);
    if (IsRunning()) Show();
}

void ScrollBar::SetAlpha(float alpha) {
    alpha_ = Share(alpha);
    if (IsRunning()) Show();
}

void ScrollBar::Show() {
    if (Background) Background->SetAlpha(alpha_);
    if (Thumb) {
        Thumb->SetAlpha(alpha_);
        // The size is in the thumb's own units, so its scale is divided out: track 100, share 0.2
        // and scale 2 give 10.
        const float scale = std::abs(Thumb->GetEntity().LocalScale()[Axis()]);
        (Axis() == 0 ? Thumb->Width : Thumb->Height) = DivideOrZero(Track().length * barSize_, scale);
    }
    Slider::Show();
}

}  // namespace tarvex::widgets
