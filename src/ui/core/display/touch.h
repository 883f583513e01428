#pragma once

#include <optional>

#include "core/util/ref.h"
#include "ui/core/geometry/geometry.h"

namespace tarvex::ui {

class DisplayNode;

/// One pointer event on its way into the display tree, in stage coordinates.
struct TouchEvent {
    /// `eLongTouch` is sent in every frame in which the finger is held still.
    enum class TouchEnum { eTouchBegin, eTouchEnd, eTouchMove, eLongTouch };

    float GlobalX = 0;
    float GlobalY = 0;
    TouchEnum TouchType = TouchEnum::eTouchBegin;

    Point2D GlobalPoint() const { return {GlobalX, GlobalY}; }
};

/// A touch on its way from the stage to a node. It does not keep its nodes alive.
struct VxTouch {
    float GlobalX = 0;
    float GlobalY = 0;
    Weak<DisplayNode> Target;         ///< The node that was hit.
    Weak<DisplayNode> CurrentTarget;  ///< The node now handling the touch.
    int TouchIndex = 0;

    /// The position in the coordinates of either node; none when that node is in no tree.
    std::optional<Point2D> GetLocalePoint() const;
    std::optional<Point2D> GetCurrentLocalePoint() const;
};

}  // namespace tarvex::ui
