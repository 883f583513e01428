/*
 * Runs the life cycle, update and drawing of a node over the render list, a snapshot of its
 * children. Tree edits end in `ChildrenChanged`; while a `Walk` is alive the change waits, until
 * `OnUpdate` has finished its walk or a later edit finds none in progress. Applying it drops the
 * snapshot and then settles the queued removals, disposing the children that were removed for
 * good. The next reader builds the new snapshot.
 */
#include "ui/core/display/display_node.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include <fmt/format.h>

#include "core/log/engine_log.h"
#include "core/reflection/type.h"
#include "ui/core/graphics/graphics.h"
#include "ui/core/live_instances.h"

namespace tarvex::ui {

/// Holds changes to the children back from the render list for as long as it lives.
class DisplayNode::Walk {
public:
    // A count rather than a flag, so that the end of a nested walk does not release the changes
    // while an outer one still runs.
    explicit Walk(DisplayNode& node) : node_(node) { ++node_.walks_; }
    Walk(const Walk&) = delete;
    ~Walk() { --node_.walks_; }

private:
    DisplayNode& node_;
};

DisplayNode::DisplayNode(std::string name) : name_(std::move(name)) {
    LiveInstances<DisplayNode>::Add(this, UseReferenceCheck);
}

DisplayNode::~DisplayNode() {
    // `parent_` is a raw pointer, so a child that is also held elsewhere must not go on pointing
    // here.
    for (const Ref<DisplayNode>& child : children_) {
        if (child->parent_ == this) child->parent_ = nullptr;
    }
    // A child still queued here may outlive this node. Without the decrement `Visit` would go on
    // skipping it under its next parent.
    for (const Removal& removal : removals_) --removal.node->pendingRemovals_;
    if (!disposed_) LiveInstances<DisplayNode>::Remove(this);
}

void DisplayNode::Dispose() {
    // The handlers dropped below may hold the last references to this node.
    const Ref<DisplayNode> keepAlive = Self();
    // Set before any callback runs. A second call repeats the clean-up, but neither leaves the
    // live list nor raises `OnDisposed` again.
    const bool wasDisposed = std::exchange(disposed_, true);
    if (!wasDisposed) LiveInstances<DisplayNode>::Remove(this);
    for (TouchHandler* handler : {&OnTouchBegin, &OnTouchEnd, &OnTouchMove, &OnTouchOut, &OnTouchClick, &OnLongTouch}) {
        handler->Clear();
    }
    touchPoint_.reset();
    parent_ = nullptr;
    scrollRect_ = {};
    bounds_ = {};

    // Emptying the render list also ends a walk in progress.
    renderList_.clear();
    // The local list keeps the children alive while their own `Dispose` runs callbacks, and those
    // already find this node empty. All are detached before the first is disposed.
    const std::vector<Ref<DisplayNode>> children = std::exchange(children_, {});
    for (const Ref<DisplayNode>& child : children) child->parent_ = nullptr;
    for (const Ref<DisplayNode>& child : children | std::views::reverse) child->Dispose();
    // Children removed during a walk may still be queued, so they are settled here too.
    FinishRemovals();
    if (!wasDisposed) OnDisposed();
    OnDisposed.Clear();
}

Ref<DisplayNode> DisplayNode::Self() const {
    return std::static_pointer_cast<DisplayNode>(std::const_pointer_cast<Object>(weak_from_this().lock()));
}

std::string DisplayNode::Name() const {
    return name_.empty() ? GetType().Name() : name_;
}

void DisplayNode::SetAlpha(float alpha) {
    alpha_ = std::clamp(alpha, 0.0f, 1.0f);
}

bool DisplayNode::checkSubWindowsKeyUp(const Ref<DisplayNode>& subWindow, int keyNum) {
    if (keyNum == 0 || !subWindow->uiOpen) return false;
    subWindow->OnKeyUp(keyNum);
    return true;
}

// ---- The render list ----

void DisplayNode::ChildrenChanged() {
    changesWaiting_ = true;
    ApplyChanges();
}

void DisplayNode::ApplyChanges() {
    if (!changesWaiting_ || walks_ > 0) return;
    changesWaiting_ = false;
    // The snapshot is taken when next needed, so that adding n children costs one copy rather than n.
    renderList_.clear();
    renderListStale_ = true;
    FinishRemovals();
}

void DisplayNode::FinishRemovals() {
    // The queue is taken over first, because a handler raised by `Dispose` may remove more
    // children and append to it.
    const std::vector<Removal> removals = std::exchange(removals_, {});
    for (const Removal& removal : removals) --removal.node->pendingRemovals_;
    for (const Removal& removal : removals) {
        if (removal.dispose) removal.node->Dispose();
    }
}

const std::vector<Ref<DisplayNode>>& DisplayNode::RenderList() {
    // The passes call this in their loop condition, which brings `renderList_` up to date before
    // the body indexes it.
    if (std::exchange(renderListStale_, false)) renderList_ = children_;
    return renderList_;
}

// ---- Passes. Each holds the child it calls and reads the list afresh: a callback may dispose either node. A step that
// fails costs only itself. ----

void DisplayNode::LogFailure(std::string_view step) const {
    LogCurrentException(fmt::format("{} of the {} \"{}\"", step, GetType().Name(), NameForLog()));
}

void DisplayNode::OnUpdate(float deltaTime) {
    {
        // The block ends the walk before `ApplyChanges`, which does nothing while one is open.
        const Walk walk(*this);
        for (size_t i = 0; i < RenderList().size(); ++i) {
            const Ref<DisplayNode> child = renderList_[i];
            child->OnUpdate(deltaTime);
        }
    }
    try {
        ApplyChanges();
        // A callback of a child, or a disposal in `ApplyChanges`, may have disposed this node.
        if (!disposed_) Update(deltaTime);
    } catch (...) {
        LogFailure("The update");
    }
}

void DisplayNode::Visit(Graphics& g) {
    // A child moved during a walk can be in two render lists at once, the old parent's and the new
    // one's; skipping it until the old list lets go avoids drawing it twice.
    if (pendingRemovals_ > 0 || disposed_) return;
    const float outerAlpha = g.getAlpha();
    const Blend outerBlend = g.getBlend();
    // Alpha multiplies down the tree: a node at 0.5 under an outer alpha of 0.5 draws at 0.25.
    if (alpha_ != 1) g.setAlpha(outerAlpha * alpha_);
    if (disable_) RenderDisable(g);

    try {
        Draw(g);
    } catch (...) {
        LogFailure("The drawing");
        // The failed `Draw` may have left its own alpha and blend behind, so the children get back
        // the ones set before it.
        g.setAlpha(outerAlpha * alpha_);
        g.setBlend(outerBlend);
        if (disable_) RenderDisable(g);
    }
    {
        const Walk walk(*this);
        for (size_t i = 0; i < RenderList().size(); ++i) {
            const Ref<DisplayNode> child = renderList_[i];
            if (child->HasVisibleArea()) child->DrawInParent(g);
        }
    }
    try {
        if (!disposed_) DrawAfter(g);
    } catch (...) {
        LogFailure("The drawing");
    }

    g.setBlend(outerBlend);
    g.setAlpha(outerAlpha);
}

void DisplayNode::DrawInParent(Graphics& g) {
    // A copy, because a callback may move the child during `Visit`. Translated by 10, it must go
    // back by 10 even if its X is 30 by then.
    const AffineTransform2D at = transform_;
    if (UseQuadBatch && at.ScaleX == 1 && at.ScaleY == 1) {
        g.translate(at.X, at.Y);
        Visit(g);
        g.translate(-at.X, -at.Y);
        return;
    }
    const SavedTransform saved(g);
    g.translate(at.X, at.Y);
    g.scale(at.ScaleX, at.ScaleY);
    Visit(g);
}

void DisplayNode::VisitClipped(Graphics& g) {
    // The qualified call goes past any override of `Visit`, so such an override can call this
    // method without recursing.
    if (!scrollRect_) return DisplayNode::Visit(g);
    const SavedClip saved(g);
    g.SetClip(LocalToGlobal(*scrollRect_).value_or(*scrollRect_));
    DisplayNode::Visit(g);
}

void DisplayNode::RenderDisable(Graphics& g) {
    g.setBlend(Blend::BLEND_MODE_GRAY);
}

// ---- Diagnostics ----

int DisplayNode::GetDisplayNodeReferenceCount() {
    return LiveInstances<DisplayNode>::Count();
}

std::optional<std::vector<Ref<DisplayNode>>> DisplayNode::GetReferenceList() {
    if (!UseReferenceCheck) return std::nullopt;
    std::vector<Ref<DisplayNode>> nodes;
    for (const DisplayNode* node : LiveInstances<DisplayNode>::List()) nodes.push_back(node->Self());
    return nodes;
}

std::string DisplayNode::DumpAllDisplayNodeList() {
    if (!UseReferenceCheck) return "UseReferenceCheck == false";
    return LiveInstances<DisplayNode>::Dump([](const DisplayNode& node) { return node.Name(); });
}

}  // namespace tarvex::ui
