/*
 * Links and unlinks nodes without searching: a node's list_ tells which list holds it, and its
 * neighbours are patched directly.
 */
#include "core/util/fast_link_list.h"

#include "core/util/error.h"

namespace tarvex {

FastLinkNode::~FastLinkNode() {
    if (list_) list_->Remove(*this);
}

void FastLinkListBase::Append(FastLinkNode& node) {
    if (node.list_) throw InvalidOperationException("Node is already in a List !");
    node.list_ = this;
    node.prev_ = last_;
    (last_ ? last_->next_ : head_) = &node;
    last_ = &node;
    ++count_;
}

void FastLinkListBase::Remove(FastLinkNode& node) {
    if (!Contains(node)) throw InvalidOperationException("Node is not contains in this list !");
    (node.prev_ ? node.prev_->next_ : head_) = node.next_;
    (node.next_ ? node.next_->prev_ : last_) = node.prev_;
    // Lets the node join a list again, and keeps its destructor from removing it twice.
    node.list_ = nullptr;
    node.prev_ = node.next_ = nullptr;
    --count_;
}

// Leaves no node pointing at a list that is gone.
void FastLinkListBase::Clear() {
    while (head_) Remove(*head_);
}

}  // namespace tarvex
