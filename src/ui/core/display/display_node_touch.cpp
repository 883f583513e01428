// Coordinate conversions, and the hit test and touch delivery that rest on them.
#include <algorithm>

#include "ui/core/display/display_node.h"

namespace tarvex::ui {
namespace {

Point2D TopLeft(const Rectangle2D& rect) {
    return {rect.x, rect.y};
}
Point2D BottomRight(const Rectangle2D& rect) {
    return {rect.Right(), rect.Bottom()};
}
Rectangle2D Between(const Point2D& a, const Point2D& b) {
    return {a.x, a.y, b.x - a.x, b.y - a.y};
}

// A corner without a position leaves the whole rectangle without one.
std::optional<Rectangle2D> Between(const std::optional<Point2D>& a, const std::optional<Point2D>& b) {
    if (!a || !b) return std::nullopt;
    return Between(*a, *b);
}

}  // namespace

// With ScaleX 2 and X 10, a local x of 5 lies at 20 in the parent; `ParentToLocal` turns 20 back
// into 5.
Point2D DisplayNode::LocalToParent(const Point2D& point) const {
    return {point.x * transform_.ScaleX + transform_.X, point.y * transform_.ScaleY + transform_.Y};
}

// Both scales must be other than 0. For touches, `AcceptsEvents` has already turned away a node
// scaled to 0.
Point2D DisplayNode::ParentToLocal(const Point2D& point) const {
    return {(point.x - transform_.X) / transform_.ScaleX, (point.y - transform_.Y) / transform_.ScaleY};
}

std::optional<Point2D> DisplayNode::LocalToGlobal(const Point2D& point) const {
    if (!parent_ && !IsStage()) return std::nullopt;
    Point2D global = point;
    // The climb stops below the stage, whose own transform is left out. In a tree without a stage
    // the top node's transform does count.
    for (const DisplayNode* node = this; node && !node->IsStage(); node = node->parent_) {
        global = node->LocalToParent(global);
    }
    return global;
}

std::optional<Point2D> DisplayNode::GlobalToLocal(const Point2D& point) const {
    if (!parent_ && !IsStage()) return std::nullopt;
    return RootToLocal(point);
}

// Undoes the transforms from the top down: the recursion climbs first and converts on its way
// back. With an unscaled parent at X 100 and this node at X 10 with ScaleX 2, a global x of 130
// becomes 30, then 10.
Point2D DisplayNode::RootToLocal(const Point2D& point) const {
    if (IsStage()) return point;
    return ParentToLocal(parent_ ? parent_->RootToLocal(point) : point);
}

// Without rotation two corners are enough. A negative scale gives a negative size: x 0 and width 4
// at ScaleX -1 become width -4.
Rectangle2D DisplayNode::LocalToParent(const Rectangle2D& rect) const {
    return Between(LocalToParent(TopLeft(rect)), LocalToParent(BottomRight(rect)));
}

Rectangle2D DisplayNode::ParentToLocal(const Rectangle2D& rect) const {
    return Between(ParentToLocal(TopLeft(rect)), ParentToLocal(BottomRight(rect)));
}

std::optional<Rectangle2D> DisplayNode::LocalToGlobal(const Rectangle2D& rect) const {
    return Between(LocalToGlobal(TopLeft(rect)), LocalToGlobal(BottomRight(rect)));
}

std::optional<Rectangle2D> DisplayNode::GlobalToLocal(const Rectangle2D& rect) const {
    return Between(GlobalToLocal(TopLeft(rect)), GlobalToLocal(BottomRight(rect)));
}

std::optional<Point2D> DisplayNode::GetGlobalPoint() const {
    // X and Y are already in the parent's coordinates, so the conversion starts there. The parent
    // must itself be a stage or have a parent.
    return parent_ ? parent_->LocalToGlobal(Point2D{X(), Y()}) : std::nullopt;
}

Ref<DisplayNode> DisplayNode::PushEvent(const TouchEvent& event, bool forTouch) {
    if (disposed_ || !AcceptsEvents(forTouch)) return {};
    // Later children are drawn on top, so the search runs from the end. If the list shrinks from 5
    // to 2 while index 4 is tested, `end` becomes 2 and index 1 is next.
    if (enableChildren_) {
        // A scroll pane raises handlers from its hit test, so the list may shrink on the way.
        for (size_t end = RenderList().size(); end > 0; end = std::min(end - 1, RenderList().size())) {
            const Ref<DisplayNode> child = renderList_[end - 1];
            if (Ref<DisplayNode> hit = child->PushEvent(event, forTouch)) return hit;
        }
    }
    return HitTest(event.GlobalPoint());
}

Ref<DisplayNode> DisplayNode::HitTest(const Point2D& globalPoint) {
    // Cleared first, so that a miss leaves no point from an earlier hit. A node that is returned
    // only because of `touchStopHere_` therefore has no touch point.
    touchPoint_.reset();
    if (touchPassHere_) return {};
    if (enable_ && bounds_) {
        const std::optional<Point2D> local = GlobalToLocal(globalPoint);
        if (local && bounds_->contains(local->x, local->y)) touchPoint_ = local;
    }
    return touchPoint_ || touchStopHere_ ? Self() : Ref<DisplayNode>();
}

void DisplayNode::Raise(TouchHandler DisplayNode::* handler, void (DisplayNode::*pass)(const VxTouch&),
                        const VxTouch& touch) {
    // A handler here ends the journey and receives this node, not the one that was hit. Otherwise
    // the parent's virtual method runs, so its override takes part; without `popUp_` the touch is
    // dropped.
    if (this->*handler) {
        (this->*handler)(Self());
    } else if (const Ref<DisplayNode> parent = Parent(); parent && popUp_) {
        (*parent.*pass)(touch);
    }
}

void DisplayNode::TouchBegin(const VxTouch& touch) {
    Raise(&DisplayNode::OnTouchBegin, &DisplayNode::TouchBegin, touch);
}
void DisplayNode::TouchEnd(const VxTouch& touch) {
    Raise(&DisplayNode::OnTouchEnd, &DisplayNode::TouchEnd, touch);
}
void DisplayNode::TouchMove(const VxTouch& touch) {
    Raise(&DisplayNode::OnTouchMove, &DisplayNode::TouchMove, touch);
}
void DisplayNode::TouchOut(const VxTouch& touch) {
    Raise(&DisplayNode::OnTouchOut, &DisplayNode::TouchOut, touch);
}
void DisplayNode::TouchClick(const VxTouch& touch) {
    Raise(&DisplayNode::OnTouchClick, &DisplayNode::TouchClick, touch);
}
void DisplayNode::LongTouch(const VxTouch& /*touch*/) {
    OnLongTouch(Self());
}

}  // namespace tarvex::ui
