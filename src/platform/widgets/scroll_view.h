#pragma once

#include <deque>

#include "platform/widgets/element.h"

namespace tarvex::widgets {

/// Rows below each other, cut off at the box of the element beside it. The wheel moves them, and so does a drag on a
/// hit area. A panel beside it decides what they cover.
class ScrollView final : public engine::Component {
public:
    /// Holds the rows: a child, or else one that the view makes.
    Handle<Entity> Content;

    /// The row gets the view's width, and must have its pivot at the top left.
    void Append(Element& row);
    /// Destroys that many rows, and moves the others up.
    void RemoveFirst(int count);
    void Clear() { RemoveFirst(static_cast<int>(rows_.size())); }
    int RowCount() const { return static_cast<int>(rows_.size()); }

    bool IsAtEnd() const { return offset_ >= FurthestOffset(); }
    void ScrollToEnd() { ScrollTo(FurthestOffset()); }

    // The widget camera's messages.
    void OnScroll(float delta);
    void OnDrag(Vec2 delta);

private:
    void OnCreate() override;
    void OnLateUpdate() override;

    Rect Box() const;
    float FurthestOffset() const;
    void ScrollTo(float offset);

    std::deque<Handle<Element>> rows_;
    float height_ = 0;
    /// How much of the rows lies above the view.
    float offset_ = 0;
    bool moved_ = true;
};

}  // namespace tarvex::widgets
