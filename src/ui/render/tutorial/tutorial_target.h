#pragma once

#include <optional>

#include "ui/core/components/ui_compment.h"

namespace tarvex::ui {

/// Whether the node is on the stage, and neither it nor what holds it is hidden.
bool IsShown(const Ref<DisplayNode>& node);

/// A control that a tutorial step points at. Its screen may move it, hide it, scroll it away, or make it anew under the
/// same name, as a list does that is filled again.
class TutoialTarget {
public:
    /// Without a `tree` to look for others of its name, only this very node is meant.
    explicit TutoialTarget(const Ref<DisplayNode>& node, const Ref<UICompment>& tree = {});

    /// Empty while there is none.
    Ref<DisplayNode> Node() const;
    /// The part of the screen where the player sees it, if he does.
    std::optional<Rectangle2D> SeenPart() const;
    /// Where a touch reaches it, while the player sees it.
    std::optional<Point2D> TouchPoint() const;
    /// The point of the screen that lies `offset` from its origin, in its parent's units, while it is on the stage.
    std::optional<Point2D> Beside(const Point2D& offset) const;

private:
    Weak<DisplayNode> node_;
    Weak<UICompment> tree_;
    std::string name_;
};

}  // namespace tarvex::ui
