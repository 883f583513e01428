#include "ui/core/scroll/ui_dynamic_scroll_pan.h"

namespace tarvex::ui {

using enum UIDynamicScrollPan_Direction;

bool UIDynamicScrollPan::AddsAtStart() const {
    return direction_ == eAddToTop || direction_ == eAddToLeft;
}

bool UIDynamicScrollPan::AddsVertically() const {
    return direction_ == eAddToTop || direction_ == eAddToBottom;
}

void UIDynamicScrollPan::AddChild(const Ref<DisplayNode>& node) {
    if (!node || !node->Bounds()) throw ArgumentException("A record must be a node with bounds");
    if (!records_.empty() && std::ssize(records_) >= capacity_) DropOldest();
    records_.insert(AddsAtStart() ? records_.begin() : records_.end(), node);
    Stack(AddsVertically(), AddsAtStart() ? 0 : records_.size() - 1);
    UIScrollBase::AddChild(node);
    CalculateMinMaxXY();
    if (followsNewest_) ShowNewest();
}

void UIDynamicScrollPan::DropOldest() {
    const auto position = AddsAtStart() ? records_.end() - 1 : records_.begin();
    const Ref<DisplayNode> oldest = *position;
    records_.erase(position);
    oldest->RemoveFromParent(true);
    Stack(true, 0);
    Stack(false, 0);
}

void UIDynamicScrollPan::Stack(bool vertically, size_t first) {
    if (!(vertically ? EnableScrollV() : EnableScrollH())) return;
    Size2D content(ContentWidth(), ContentHeight());
    float& end = vertically ? content.height : content.width;
    if (first == 0) end = 0;
    for (size_t i = first; i < records_.size(); ++i) {
        DisplayNode& record = *records_[i];
        // A record that its owner has disposed meanwhile has no bounds any more.
        const Size2D size = record.Bounds() ? record.Bounds()->Size() : Size2D();
        vertically ? record.SetY(end + gap_) : record.SetX(end + gap_);
        end += (vertically ? size.height : size.width) + gap_;
    }
    SetContentSize(content);
}

void UIDynamicScrollPan::ShowNewest() {
    const Point2D end(Width() - ContentWidth(), Height() - ContentHeight());
    if (direction_ == eAddToBottom && end.y < 0) PlaceContent({ContentOffset().x, end.y});
    if (direction_ == eAddToRight && end.x < 0) PlaceContent({end.x, ContentOffset().y});
}

void UIDynamicScrollPan::ClearRecord() {
    records_.clear();
    GetmContainer()->RemoveAllChildren(true);
    SetContentSize({});
    Initialize();
}

void UIDynamicScrollPan::Dispose() {
    records_.clear();
    UIScrollBase::Dispose();
}

}  // namespace tarvex::ui
