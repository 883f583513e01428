#pragma once

#include <algorithm>
#include <vector>

#include "ui/core/scroll/ui_scroll_base.h"

namespace tarvex::ui {

enum class UIDynamicScrollPan_Direction { eAddToTop, eAddToBottom, eAddToLeft, eAddToRight };

/// A pane that stacks records of different sizes, keeps only the latest and follows the newest: a chat list.
class UIDynamicScrollPan : public UIScrollBase {
public:
    /// The space before each record.
    float Gap() const { return gap_; }
    void SetGap(float gap) { gap_ = gap; }
    /// The most records kept. Older ones are disposed.
    int CacheRecordNum() const { return capacity_; }
    void SetCacheRecordNum(int count) { capacity_ = std::max(count, 0); }
    bool IsAutoScroll() const { return followsNewest_; }
    void SetIsAutoScroll(bool follow) { followsNewest_ = follow; }
    /// Where later records go. They are placed only if the pane scrolls along that axis.
    void SetDirection(UIDynamicScrollPan_Direction direction) { direction_ = direction; }

    /// In layout order.
    const std::vector<Ref<DisplayNode>>& GetRecordList() const { return records_; }
    /// Adds a record, which must have bounds.
    void AddChild(const Ref<DisplayNode>& node) override;
    void ClearRecord();
    void Dispose() override;

private:
    bool AddsAtStart() const;
    bool AddsVertically() const;
    void DropOldest();
    /// Places the records from `first` on, after the content so far or, for the first of all, from the start.
    void Stack(bool vertically, size_t first);
    void ShowNewest();

    std::vector<Ref<DisplayNode>> records_;
    UIDynamicScrollPan_Direction direction_ = UIDynamicScrollPan_Direction::eAddToBottom;
    float gap_ = 0;
    int capacity_ = 30;
    bool followsNewest_ = true;
};

}  // namespace tarvex::ui
