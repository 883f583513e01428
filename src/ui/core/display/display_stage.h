#pragma once

#include "ui/core/display/display_node.h"

namespace tarvex::ui {

/// The root of a display tree. Each paint updates and then draws the tree; between paints it turns the events of one
/// finger into the nodes' touch operations. A click needs only that the touch ends on the node it began on: neither a
/// drag nor a long touch cancels it.
class DisplayStage : public DisplayNode {
public:
    enum class TouchType { eTouchNull, eTouchBegin, eTouchEnd, eTouchMove, eTouchClick, eTouchLong, eTouchOut };

    DisplayStage() : DisplayNode("DisplayStage") {}

    /// Returns whether a node was hit. A touch that hits nothing goes to the stage itself.
    bool SendTouchEvent(const TouchEvent& event);
    /// Ends the running touch as if the finger had left every node. False when there is none.
    bool CancelTouch();
    /// Makes the running touch count as having begun on `node`.
    void SetTouchBeginTarget(const Ref<DisplayNode>& node) { beginTarget_ = node; }
    /// Whether the running touch has moved.
    bool IsInMove() const { return moving_; }

    virtual void OnHandelTouchBegin(const Ref<DisplayNode>& node);
    virtual void OnHandelTouchMove(const Ref<DisplayNode>& node);
    virtual void OnHandelTouchEnd(const Ref<DisplayNode>& node);
    virtual void OnHandleLongTouch(const Ref<DisplayNode>& node);
    /// Asked before a touch is delivered; true swallows it. For a move, `node` is the one the touch began on, if any.
    virtual bool OutputResponseNode(const Ref<DisplayNode>& node, TouchType type, const VxTouch& touch);

    void Visit(Graphics& g) override;
    /// Runs the long-touch timer.
    void Update(float deltaTime) override;
    /// The position of the last event.
    std::optional<Point2D> GetGlobalPoint() const override { return Point2D{touch_.GlobalX, touch_.GlobalY}; }

protected:
    bool IsStage() const override { return true; }

private:
    enum class Hold { None, Counting, Raised };

    bool Allows(const Ref<DisplayNode>& node, TouchType type) { return !OutputResponseNode(node, type, touch_); }
    void SendOut(const Ref<DisplayNode>& node);
    void EndTouch(const Ref<DisplayNode>& node);

    VxTouch touch_;
    Weak<DisplayNode> beginTarget_;
    Weak<DisplayNode> lastNode_;  ///< Under the finger at the last move.
    bool touching_ = false;
    bool moving_ = false;
    Hold hold_ = Hold::None;
    float heldSeconds_ = 0;
};

}  // namespace tarvex::ui
