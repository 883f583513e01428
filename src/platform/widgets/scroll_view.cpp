/*
 * Appending, removing and scrolling only update the row list, the total height and the offset, and
 * mark the view as moved. The late update then places the content once a frame and switches off
 * the rows outside the box. Wheel, drag and removal all go through ScrollTo, which keeps the
 * offset between 0 and the furthest one.
 */
#include "platform/widgets/scroll_view.h"

#include "platform/engine/scene/entity.h"
#include "platform/widgets/widget_camera.h"

namespace tarvex::widgets {
namespace {

constexpr float kUnitsPerScroll = 600;

}  // namespace

void ScrollView::OnCreate() {
    if (!Content) Content = AddChild(GetEntity(), "Content");
    Panel& panel = GetEntity().GetOrAdd<Panel>();
    panel.Clips = true;
    panel.Region = Box();
}

void ScrollView::Append(Element& row) {
    row.Width = Box().width;
    row.GetEntity().SetParent(Content.Get(), engine::Keep::Local);
    // Rows hang downwards from y 0, so the sum of the heights so far is where the next one starts.
    row.GetEntity().SetLocalPosition({0, -height_, 0});
    height_ += row.Height;
    rows_.push_back(row);
    moved_ = true;
}

void ScrollView::RemoveFirst(int count) {
    float removed = 0;
    for (; count > 0 && !rows_.empty(); --count) {
        if (const Handle<Element> row = rows_.front()) {
            removed += row->Height;
            row->GetEntity().Destroy();
        }
        rows_.pop_front();
    }
    for (const Handle<Element>& row : rows_) {
        if (row) row->GetEntity().SetLocalPosition(row->GetEntity().LocalPosition() + Vec3(0, removed, 0));
    }
    // The height must shrink before ScrollTo, which limits the offset by it. With offset 50,
    // removing a row of height 20 gives offset 30.
    height_ -= removed;
    // What shows stays where it is.
    ScrollTo(offset_ - removed);
}

void ScrollView::OnScroll(float delta) {
    ScrollTo(offset_ - delta * kUnitsPerScroll);
}

void ScrollView::OnDrag(Vec2 delta) {
    const WidgetCamera* camera = WidgetCamera::Seeing(GetEntity());
    if (!camera) return;
    const Vec2 now = WidgetCamera::EventPosition();
    // Both points are converted before subtracting, so the content follows the pointer at whatever
    // scale the view is shown.
    ScrollTo(offset_ + camera->ScreenToLocal(now, GetEntity()).y - camera->ScreenToLocal(now - delta, GetEntity()).y);
    WidgetCamera::CancelClick();
}

void ScrollView::OnLateUpdate() {
    if (!std::exchange(moved_, false)) return;
    const Rect box = Box();
    Content->SetLocalPosition({box.x, box.y + box.height + offset_, 0});
    // Rows that cannot be seen cost nothing.
    for (const Handle<Element>& row : rows_) {
        if (!row) continue;
        // Distance from the view's top edge down to the row's. A row of height 20 at y 0 with
        // offset 30 gives -30, ends at -10 and is switched off.
        const float top = -row->GetEntity().LocalPosition().y - offset_;
        row->GetEntity().SetActive(top < box.height && top + row->Height > 0);
    }
}

Rect ScrollView::Box() const {
    return Require(GetEntity().Get<Element>()).Box();
}

float ScrollView::FurthestOffset() const {
    return std::max(height_ - Box().height, 0.0f);
}

void ScrollView::ScrollTo(float offset) {
    offset_ = std::clamp(offset, 0.0f, FurthestOffset());
    moved_ = true;
}

}  // namespace tarvex::widgets
