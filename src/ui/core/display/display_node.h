#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/reflection/object.h"
#include "core/util/multicast.h"
#include "core/util/ref.h"
#include "ui/core/display/touch.h"
#include "ui/core/geometry/geometry.h"

namespace tarvex::ui {

class Graphics;

/// A point p of a node lies at (p.x * ScaleX + X, p.y * ScaleY + Y) in its parent.
struct AffineTransform2D {
    float X = 0;
    float Y = 0;
    float ScaleX = 1;
    float ScaleY = 1;
};

/// A node of the display tree. Make nodes with `MakeRef`; a constructor may already add children.
///
/// A parent owns its children. Any callback may add, move, remove or dispose any node: the child list changes at
/// once, while the update and drawing passes walk a snapshot of it, the render list. A change made during such a walk
/// reaches the render list, and a removal disposes its child, only when the walk of the update pass ends.
/// Frame thread only.
class DisplayNode : public Object {
public:
    using TouchHandler = Multicast<const Ref<DisplayNode>&>;

    /// Draw unscaled children between two translations instead of saving the transform.
    static inline bool UseQuadBatch = false;
    /// Keep a list of the live nodes for `DumpAllDisplayNodeList`.
    static inline bool UseReferenceCheck = false;

    /// Each is raised with the node that raises it.
    TouchHandler OnTouchBegin, OnTouchEnd, OnTouchMove, OnTouchOut, OnTouchClick, OnLongTouch;
    /// Raised once, after the children have been disposed: for helpers that live as long as a node.
    Multicast<> OnDisposed;
    /// Set by a form while this node, used as its sub-window, is open.
    bool uiOpen = false;

    /// A node without a name is named after its class.
    explicit DisplayNode(std::string name = {});
    DisplayNode(const DisplayNode&) = delete;
    DisplayNode& operator=(const DisplayNode&) = delete;
    ~DisplayNode() override;

    /// Drops the handlers and disposes the children. It does not take the node out of its parent's list: use
    /// `RemoveFromParent(true)` for that. Twice is harmless. Overrides call this one last.
    virtual void Dispose();
    bool IsDispose() const { return disposed_; }
    /// Empty unless the class knows how to copy itself.
    virtual Ref<DisplayNode> Clone() { return {}; }

    // Look and placement

    std::string Name() const;
    void SetName(std::string name) { name_ = std::move(name); }
    virtual float X() const { return transform_.X; }
    virtual void SetX(float x) { transform_.X = x; }
    virtual float Y() const { return transform_.Y; }
    virtual void SetY(float y) { transform_.Y = y; }
    float ScaleX() const { return transform_.ScaleX; }
    void SetScaleX(float scale) { transform_.ScaleX = scale; }
    float ScaleY() const { return transform_.ScaleY; }
    void SetScaleY(float scale) { transform_.ScaleY = scale; }
    float Alpha() const { return alpha_; }
    /// Clamps to 0..1.
    void SetAlpha(float alpha);
    bool Visible() const { return visible_; }
    void SetVisible(bool visible) { visible_ = visible; }
    /// A disabled node is drawn grey. It still takes touches; see `Enable`.
    virtual bool Disable() const { return disable_; }
    virtual void SetDisable(bool disable) { disable_ = disable; }
    bool HasVisibleArea() const { return visible_ && alpha_ != 0 && ScaleX() != 0 && ScaleY() != 0; }

    /// The hit and layout rectangle in the node's own coordinates. May be empty; changing it changes the node.
    virtual Ref<Rectangle2D> Bounds() const { return bounds_; }
    virtual void SetBounds(const Ref<Rectangle2D>& bounds) { bounds_ = bounds; }
    /// The window of a node that clips, shared in the same way. It plays no part in the hit test.
    virtual Ref<Rectangle2D> ScrollRect() const { return scrollRect_; }
    virtual void SetScrollRect(const Ref<Rectangle2D>& rect) { scrollRect_ = rect; }

    // Tree

    Ref<DisplayNode> Parent() const;
    /// The topmost ancestor, or the node itself.
    Ref<DisplayNode> FindBase() const;
    /// The nodes from the top down to this one, without the stage.
    std::vector<Ref<DisplayNode>> SceneGraphTreePath() const;

    int NumChildren() const { return static_cast<int>(children_.size()); }
    /// A snapshot, bottom child first.
    std::vector<Ref<DisplayNode>> GetChildren() const { return children_; }
    Ref<DisplayNode> GetChildAt(int index) const;
    /// -1 for a node that is not a child.
    virtual int GetChildIndex(const Ref<DisplayNode>& child) const;
    /// True for this node and everything below it.
    bool ContainsChild(const Ref<DisplayNode>& child) const;
    /// Direct children win over deeper nodes, later ones over earlier ones.
    Ref<DisplayNode> FindChildByName(std::string_view name) const;

    virtual void AddChild(const Ref<DisplayNode>& child);
    /// Takes the child from its old parent. An empty child or a negative index does nothing; an index past the end
    /// means the end.
    virtual void AddChildAt(const Ref<DisplayNode>& child, int index);
    virtual void SetChildIndex(const Ref<DisplayNode>& child, int index);
    void SwapChildren(const Ref<DisplayNode>& child1, const Ref<DisplayNode>& child2);
    void SwapChildrenAt(int index1, int index2);

    void RemoveChild(const Ref<DisplayNode>& child, bool dispose);
    /// Removes the first child of that name.
    void RemoveChild(std::string_view name, bool dispose);
    void RemoveChildAt(int index, bool dispose);
    /// Both ends are included. An `endIndex` outside the list means the last child.
    void RemoveChildren(int beginIndex, int endIndex, bool dispose);
    void RemoveAllChildren(bool dispose) { RemoveChildren(0, -1, dispose); }
    void RemoveFromParent(bool dispose);

    // Coordinates. The global forms give none for a node that is neither a stage nor has a parent.

    Point2D LocalToParent(const Point2D& point) const;
    Point2D ParentToLocal(const Point2D& point) const;
    std::optional<Point2D> LocalToGlobal(const Point2D& point) const;
    std::optional<Point2D> GlobalToLocal(const Point2D& point) const;
    Rectangle2D LocalToParent(const Rectangle2D& rect) const;
    Rectangle2D ParentToLocal(const Rectangle2D& rect) const;
    std::optional<Rectangle2D> LocalToGlobal(const Rectangle2D& rect) const;
    std::optional<Rectangle2D> GlobalToLocal(const Rectangle2D& rect) const;
    /// The node's origin in stage coordinates.
    virtual std::optional<Point2D> GetGlobalPoint() const;

    // Passes. What fails in one of a node's own steps is logged, and costs that step only.

    /// The update pass: the children, visible or not, then this node's `Update`.
    void OnUpdate(float deltaTime);
    virtual void Update(float /*deltaTime*/) {}
    /// The drawing pass: `Draw`, the children, `DrawAfter`.
    virtual void Visit(Graphics& g);
    virtual void Draw(Graphics& /*g*/) {}
    virtual void DrawAfter(Graphics& /*g*/) {}
    virtual void RenderDisable(Graphics& g);

    // Touch

    /// Whether the node and everything below it take touches.
    bool Enable() const { return enable_; }
    void SetEnable(bool enable) { enable_ = enable; }
    bool EnableChildren() const { return enableChildren_; }
    void SetEnableChildren(bool enable) { enableChildren_ = enable; }
    /// Take every touch that no child takes, wherever it falls.
    bool TouchStopHere() const { return touchStopHere_; }
    void SetTouchStopHere(bool stop) { touchStopHere_ = stop; }
    /// Never be hit; the children still are.
    bool TouchPassHere() const { return touchPassHere_; }
    void SetTouchPassHere(bool pass) { touchPassHere_ = pass; }
    /// Pass touches that have no handler here, other than long ones, on to the parent.
    bool PopUp() const { return popUp_; }
    void SetPopUp(bool popUp) { popUp_ = popUp; }
    /// Seconds that a still touch must be held to raise `OnLongTouch`.
    float LongTouchTime() const { return longTouchTime_; }
    void SetLongTouchTime(float seconds) { longTouchTime_ = seconds; }
    /// Where, in its own coordinates, the last hit test hit this node.
    const std::optional<Point2D>& GetTouchPoint() const { return touchPoint_; }
    /// The stage sends such a node `TouchOut` when the next touch begins, which ends the entry.
    virtual bool TakesTextEntry() const { return false; }

    /// Finds the topmost node under the event. `forTouch` skips nodes that cannot be seen.
    virtual Ref<DisplayNode> PushEvent(const TouchEvent& event, bool forTouch);
    /// Tests this node alone.
    virtual Ref<DisplayNode> HitTest(const Point2D& globalPoint);

    virtual void TouchBegin(const VxTouch& touch);
    virtual void TouchEnd(const VxTouch& touch);
    virtual void TouchMove(const VxTouch& touch);
    virtual void TouchOut(const VxTouch& touch);
    virtual void TouchClick(const VxTouch& touch);
    virtual void LongTouch(const VxTouch& touch);

    // Hooks for forms

    bool isOpening() const { return uiOpen; }
    virtual void OnShow(bool /*show*/) {}
    virtual void OnKeyUp(int /*keyNum*/) {}
    virtual void OnKeyUpLua(int /*keyNum*/) {}
    /// Hands a key to the sub-window if that is open, and says whether it did. Key 0 is no key.
    bool checkSubWindowsKeyUp(const Ref<DisplayNode>& subWindow, int keyNum);

    // Diagnostics

    /// The number of nodes that are not yet disposed.
    static int GetDisplayNodeReferenceCount();
    static std::optional<std::vector<Ref<DisplayNode>>> GetReferenceList();
    static std::string DumpAllDisplayNodeList();

protected:
    /// Empty until the constructor has returned.
    Ref<DisplayNode> Self() const;
    /// A stage's coordinates are the global ones.
    virtual bool IsStage() const { return false; }
    /// Whether an event may reach this node or its children at all.
    bool AcceptsEvents(bool forTouch) const { return enable_ && (!forTouch || HasVisibleArea()); }
    /// Makes this node and its children ignore touches.
    void IgnoreTouches() { enable_ = enableChildren_ = false; }
    /// The drawing pass, cut off at the scroll rectangle if there is one.
    void VisitClipped(Graphics& g);
    /// Logs the exception being handled, which has cost this node the `step`: "The drawing".
    void LogFailure(std::string_view step) const;
    virtual std::string NameForLog() const { return Name(); }

private:
    class Walk;
    struct Removal {
        Ref<DisplayNode> node;
        bool dispose;
    };

    int IndexOf(const DisplayNode* child) const;
    bool IsAtOrAbove(const DisplayNode* node) const;
    void ChildrenChanged();
    void ApplyChanges();
    void FinishRemovals();
    const std::vector<Ref<DisplayNode>>& RenderList();
    void DrawInParent(Graphics& g);
    Point2D RootToLocal(const Point2D& point) const;
    void Raise(TouchHandler DisplayNode::* handler, void (DisplayNode::*pass)(const VxTouch&), const VxTouch& touch);

    AffineTransform2D transform_;
    float alpha_ = 1;
    float longTouchTime_ = -1;
    bool visible_ = true;
    bool disable_ = false;
    bool enable_ = true;
    bool enableChildren_ = true;
    bool touchStopHere_ = false;
    bool touchPassHere_ = false;
    bool popUp_ = false;
    bool disposed_ = false;
    std::string name_;
    Ref<Rectangle2D> bounds_;
    Ref<Rectangle2D> scrollRect_;
    std::optional<Point2D> touchPoint_;

    DisplayNode* parent_ = nullptr;  ///< Cleared by the parent when it lets go of this node or dies.
    std::vector<Ref<DisplayNode>> children_;
    std::vector<Ref<DisplayNode>> renderList_;
    std::vector<Removal> removals_;  ///< Children that have left but are still in the render list.
    int walks_ = 0;                  ///< Walks of the render list in progress.
    int pendingRemovals_ = 0;        ///< Entries for this node in former parents' `removals_`; not drawn meanwhile.
    bool changesWaiting_ = false;    ///< The children changed during a walk.
    bool renderListStale_ = false;   ///< The next reader takes a new snapshot.
};

}  // namespace tarvex::ui
