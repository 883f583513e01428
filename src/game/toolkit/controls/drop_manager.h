#pragma once

#include <optional>
#include <vector>

#include "ui/core/components/ui_compment.h"

namespace tarvex::ui {

/// The screen's side of a drag.
class VxUIIDrop {
public:
    virtual ~VxUIIDrop() = default;

    /// The node that the dragged copy is drawn in, and the area of it that the drag may cover.
    virtual Ref<DisplayNode> GetStage() = 0;
    virtual Rectangle2D GetBounds() = 0;
    /// The targets. Where they overlap, the first wins.
    virtual std::vector<Ref<DisplayNode>> GetGridList() = 0;
    /// Called once, with the target and the global point; with neither when the drag ended on no target.
    virtual void ChildDrop(const Ref<DisplayNode>& target, const std::optional<Point2D>& mousePos) = 0;
};

/// The unseen sheet that takes the finger during a drag, and keeps its one child under it.
class DropCanvas final : public UICanvas {
public:
    DropCanvas() { SetEnableChildren(false); }

    void AddChild(const Ref<DisplayNode>& child) override;
    void TouchMove(const VxTouch& touch) override { UpdateObjectPosition(touch.GlobalX, touch.GlobalY); }
    void UpdateObjectPosition(float gx, float gy);
    /// The global point by which the child is held.
    std::optional<Point2D> GripPoint() const;

private:
    Ref<DisplayNode> Mirror() const { return NumChildren() > 0 ? GetChildAt(NumChildren() - 1) : nullptr; }

    Point2D grip_;  ///< From the child's origin.
};

/// Carries a copy of a node under the finger, and tells the screen where it was let go. One drag at a time; it also
/// ends when the screen's node is disposed. Frame thread only.
class VxUIDropManager : public Object {
public:
    static VxUIDropManager& GetInstance();

    /// Call it from a touch handler. The node must be able to `Clone` itself.
    void BeginDrop(const Ref<VxUIIDrop>& context, const Ref<DisplayNode>& node);
    /// Ends the drag without a drop.
    void EndDrop();
    /// The next `GetInstance` makes a new manager.
    void Dispose();

private:
    Ref<DisplayNode> CreateMirrorObject(const Ref<DisplayNode>& node) const;
    void OnCanvasMouseLeave();
    Ref<DisplayNode> FindGridByPosition(const Point2D& point) const;

    Ref<DropCanvas> canvas_;  ///< Present during a drag.
    Weak<VxUIIDrop> context_;
    std::vector<Ref<DisplayNode>> targets_;
};

}  // namespace tarvex::ui
