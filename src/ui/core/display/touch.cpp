/*
 * Converts a touch's stage position into the coordinates of the node that was hit or is handling
 * it, giving nothing once that node is gone.
 */
#include "ui/core/display/touch.h"

#include "ui/core/display/display_node.h"

namespace tarvex::ui {
namespace {

std::optional<Point2D> PointIn(const Ref<DisplayNode>& node, const VxTouch& touch) {
    return node ? node->GlobalToLocal(Point2D{touch.GlobalX, touch.GlobalY}) : std::nullopt;
}

}  // namespace

std::optional<Point2D> VxTouch::GetLocalePoint() const {
    return PointIn(Target.Lock(), *this);
}

std::optional<Point2D> VxTouch::GetCurrentLocalePoint() const {
    return PointIn(CurrentTarget.Lock(), *this);
}

}  // namespace tarvex::ui
