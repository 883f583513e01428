/*
 * Keeps the links between parents and children. An edit changes `children_` at once and ends in
 * `ChildrenChanged`, which updates the render list or, during a walk, leaves that for later. The
 * removing methods all go through `RemoveChildAt`, which queues the child, and adding a node takes
 * it from its old parent first, so that it has one parent at most. Ownership runs down through
 * `children_`, while `parent_` is a plain pointer back.
 */
#include <algorithm>
#include <ranges>

#include "core/util/error.h"
#include "ui/core/display/display_node.h"

namespace tarvex::ui {

/// Every pass over the tree recurses, so its depth is bounded.
constexpr int kMostLevels = 512;

Ref<DisplayNode> DisplayNode::Parent() const {
    return parent_ ? parent_->Self() : Ref<DisplayNode>();
}

Ref<DisplayNode> DisplayNode::FindBase() const {
    return parent_ ? parent_->FindBase() : Self();
}

std::vector<Ref<DisplayNode>> DisplayNode::SceneGraphTreePath() const {
    std::vector<Ref<DisplayNode>> path;
    for (const DisplayNode* node = this; node && !node->IsStage(); node = node->parent_) path.push_back(node->Self());
    std::ranges::reverse(path);
    return path;
}

Ref<DisplayNode> DisplayNode::GetChildAt(int index) const {
    if (index < 0 || index >= NumChildren()) throw OutOfRangeException("Invalid child index");
    return children_[index];
}

// Compares addresses. An empty reference gives -1, since `AddChildAt` lets no empty child in.
int DisplayNode::IndexOf(const DisplayNode* child) const {
    const auto found = std::ranges::find(children_, child, [](const Ref<DisplayNode>& node) { return node.get(); });
    return found == children_.end() ? -1 : static_cast<int>(found - children_.begin());
}

int DisplayNode::GetChildIndex(const Ref<DisplayNode>& child) const {
    return IndexOf(child.get());
}

// Climbs from the given node, so the cost is its depth and not the size of this subtree. Null
// gives false.
bool DisplayNode::IsAtOrAbove(const DisplayNode* node) const {
    while (node && node != this) node = node->parent_;
    return node != nullptr;
}

bool DisplayNode::ContainsChild(const Ref<DisplayNode>& child) const {
    return IsAtOrAbove(child.get());
}

Ref<DisplayNode> DisplayNode::FindChildByName(std::string_view name) const {
    for (const Ref<DisplayNode>& child : children_ | std::views::reverse) {
        if (child->Name() == name) return child;
    }
    for (const Ref<DisplayNode>& child : children_ | std::views::reverse) {
        if (Ref<DisplayNode> found = child->FindChildByName(name)) return found;
    }
    return {};
}

void DisplayNode::AddChild(const Ref<DisplayNode>& child) {
    // A node that is already a child moves to the top instead of being listed twice.
    AddChildAt(child, NumChildren());
}

void DisplayNode::AddChildAt(const Ref<DisplayNode>& child, int index) {
    if (!child || index < 0) return;
    if (child->parent_ == this) return SetChildIndex(child, index);
    if (child->IsAtOrAbove(this)) {
        throw ArgumentException(
            "An object cannot be added as a child to itself or one of its children (or children's children, etc.)");
    }
    // A disposed node is still listed by its old parent without knowing it, so the test above cannot see a cycle
    // through one. It has nothing to show anyway.
    if (child->disposed_) return;
    // The same holds when this node is the disposed one, so the levels below the child are searched for it as well.
    const auto fits = [this](const auto& self, const DisplayNode& node, int levels) -> bool {
        // `levels` counts the levels still allowed, the visited node's included. It falls with
        // each step down, so the search ends even if disposed nodes form a loop.
        const auto fitsBelow = [&](const Ref<DisplayNode>& below) { return self(self, *below, levels - 1); };
        return levels > 0 && &node != this && std::ranges::all_of(node.children_, fitsBelow);
    };
    int levelsLeft = kMostLevels;
    // This node counts too: below a root, 511 levels are left for the child and its descendants.
    for (const DisplayNode* above = this; above; above = above->parent_) --levelsLeft;
    if (!fits(fits, *child, levelsLeft)) throw ArgumentException("Nodes are nested too deeply");
    // Comes after every check, so a rejected child stays where it was, and before `parent_` is
    // set, because the removal clears that.
    child->RemoveFromParent(false);
    child->parent_ = this;
    children_.insert(children_.begin() + std::min(index, NumChildren()), child);
    ChildrenChanged();
}

void DisplayNode::SetChildIndex(const Ref<DisplayNode>& child, int index) {
    const int from = IndexOf(child.get());
    if (from < 0) return;
    // With the child taken out first, `index` counts places in the remaining list: moving A to 2
    // in A, B, C gives B, C, A.
    children_.erase(children_.begin() + from);
    children_.insert(children_.begin() + std::clamp(index, 0, NumChildren()), child);
    ChildrenChanged();
}

void DisplayNode::SwapChildren(const Ref<DisplayNode>& child1, const Ref<DisplayNode>& child2) {
    const int index1 = GetChildIndex(child1);
    const int index2 = GetChildIndex(child2);
    if (index1 < 0 || index2 < 0) throw ArgumentException("Not a child of this container");
    SwapChildrenAt(index1, index2);
}

void DisplayNode::SwapChildrenAt(int index1, int index2) {
    // Both lookups come before the first write, so a bad index throws with the order unchanged.
    const Ref<DisplayNode> child1 = GetChildAt(index1);
    const Ref<DisplayNode> child2 = GetChildAt(index2);
    children_[index1] = child2;
    children_[index2] = child1;
    ChildrenChanged();
}

void DisplayNode::RemoveChild(const Ref<DisplayNode>& child, bool dispose) {
    if (const int index = IndexOf(child.get()); index >= 0) RemoveChildAt(index, dispose);
}

void DisplayNode::RemoveChild(std::string_view name, bool dispose) {
    // Searches from the bottom, whereas `FindChildByName` prefers the topmost; with duplicate
    // names the two can pick different children.
    const auto found = std::ranges::find_if(children_, [name](const auto& child) { return child->Name() == name; });
    if (found != children_.end()) RemoveChildAt(static_cast<int>(found - children_.begin()), dispose);
}

void DisplayNode::RemoveChildAt(int index, bool dispose) {
    if (index < 0 || index >= NumChildren()) throw OutOfRangeException("RemoveChild Error :: mChildren Out of Bounds");
    Ref<DisplayNode> child = std::move(children_[index]);
    children_.erase(children_.begin() + index);
    child->parent_ = nullptr;
    // Raised before `ChildrenChanged`, which outside a walk settles the entry at once and lowers
    // the count again. The entry keeps the child alive until then.
    ++child->pendingRemovals_;
    removals_.push_back({std::move(child), dispose});
    ChildrenChanged();
}

void DisplayNode::RemoveChildren(int beginIndex, int endIndex, bool dispose) {
    // Each removal shifts the rest down, so the same index is removed repeatedly: 1 to 2 of A, B,
    // C, D removes index 1 twice and leaves A, D.
    if (endIndex < 0 || endIndex >= NumChildren()) endIndex = NumChildren() - 1;
    // Disposing one child may remove its siblings too.
    for (int i = beginIndex; i <= endIndex && beginIndex < NumChildren(); ++i) RemoveChildAt(beginIndex, dispose);
}

void DisplayNode::RemoveFromParent(bool dispose) {
    // Does nothing once the node is disposed, because `Dispose` clears `parent_`.
    if (parent_) parent_->RemoveChildAt(parent_->IndexOf(this), dispose);
}

}  // namespace tarvex::ui
