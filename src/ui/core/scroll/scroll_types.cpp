#include "core/reflection/describe.h"
#include "core/reflection/lifetimes.h"
#include "ui/core/scroll/ui_dynamic_scroll_pan.h"
#include "ui/core/scroll/ui_scroll_pan.h"

namespace tarvex::ui {
namespace {

void DescribeBase() {
    using T = UIScrollBase;
    using enum T::ScrollPosition;
    Enum<T::ScrollPosition>("CommonUI.UI.UIScrollBase+ScrollPosition", {{"eTop", eTop},
                                                                        {"eBottom", eBottom},
                                                                        {"eLeft", eLeft},
                                                                        {"eRight", eRight},
                                                                        {"eMiddle", eMiddle},
                                                                        {"eNone", eNone}});
    Class<T, UICompment>("CommonUI.UI.UIScrollBase")
        .Constant("CHANGE_TO_NEXT_PAGE_FACTOR", T::CHANGE_TO_NEXT_PAGE_FACTOR)
        .Field("OnStart", &T::OnStart)
        .Field("OnStop", &T::OnStop)
        .Field("OnMove", &T::OnMove)
        .Property("EnableScrollH", &T::EnableScrollH, &T::SetEnableScrollH)
        .Property("EnableScrollV", &T::EnableScrollV, &T::SetEnableScrollV)
        .Property("EnablePage", &T::EnablePage, &T::SetEnablePage)
        .Property("EnableElasticity", &T::EnableElasticity, &T::SetEnableElasticity)
        .Property("BorderSize", &T::BorderSize, &T::SetBorderSize)
        .Property("ContentWidth", &T::ContentWidth, &T::SetContentWidth)
        .Property("ContentHeight", &T::ContentHeight, &T::SetContentHeight)
        .Property("AutoElasticityValue", &T::AutoElasticityValue, &T::SetAutoElasticityValue)
        .WriteOnly("ScrollMinTime", &T::SetScrollMinTime)
        .WriteOnly("ScrollMaxTime", &T::SetScrollMaxTime)
        .Property("PageIndex", [](T&) { return 0; })  // Only a grid has pages: see GetCurrentPage.
        .Method("GetmContainer", &T::GetmContainer)
        .Method("Initialize", &T::Initialize)
        .Method("GetContentsRealSize", &T::GetContentsRealSize)
        .Method("StopScroll", &T::StopScroll)
        .Method("GetScrollPosition", &T::GetScrollPosition);
}

void DescribeStack() {
    using T = UIDynamicScrollPan;
    using enum UIDynamicScrollPan_Direction;
    Enum<UIDynamicScrollPan_Direction>("CommonUI.UI.UIDynamicScrollPan_Direction", {{"eAddToTop", eAddToTop},
                                                                                    {"eAddToBottom", eAddToBottom},
                                                                                    {"eAddToLeft", eAddToLeft},
                                                                                    {"eAddToRight", eAddToRight}});
    Class<T, UIScrollBase>("CommonUI.UI.UIDynamicScrollPan")
        .Property("Gap", &T::Gap, &T::SetGap)
        .Property("CacheRecordNum", &T::CacheRecordNum, &T::SetCacheRecordNum)
        .Property("IsAutoScroll", &T::IsAutoScroll, &T::SetIsAutoScroll)
        .Method("SetDirection", &T::SetDirection)
        .Method("GetRecordList", [](T& self) { return Live(self.GetRecordList()); })
        .Method("ClearRecord", &T::ClearRecord);
}

/// A script's supplier answers by its result. It replaces the earlier ones; `VxUIEvents` adds to them.
void SetCellSupplier(UIScrollPan& pane, std::function<Ref<DisplayNode>(int, int)> supplier) {
    pane.OnChildEnterBounds.Clear();
    if (!supplier) return;
    pane.OnChildEnterBounds.Add([supplier](int gx, int gy, Ref<DisplayNode>& node) { node = supplier(gx, gy); });
}

void DescribeGrid() {
    using T = UIScrollPan;
    Class<T, UIScrollBase>("CommonUI.UI.UIScrollPan")
        .WriteOnly("OnChildEnterBounds", &SetCellSupplier)
        .Field("OnChildExitBounds", &T::OnChildExitBounds)
        .Property("PageBeginScrollValue", &T::PageBeginScrollValue, &T::SetPageBeginScrollValue)
        .Method("Initialize", Overload<>(&T::Initialize))
        .Method("Initialize", Overload<float, float, int, int>(&T::Initialize))
        .Method("SetRows", &T::SetRows)
        .Method("SetColumns", &T::SetColumns)
        .Method("GetRows", &T::GetRows)
        .Method("GetColumns", &T::GetColumns)
        .Method("RemoveRows", &T::RemoveRows)
        .Method("RemoveColumns", &T::RemoveColumns)
        .Method("ClearGrid", &T::ClearGrid)
        .Method("GetGridAt", &T::GetGridAt)
        .Method("GetRowIndexInView", &T::GetRowIndexInView)
        .Method("GetColumnsIndexInView", &T::GetColumnsIndexInView)
        .Method("GetCurrentPage", &T::GetCurrentPage)
        .Method("GetChildIndexInView", &T::GetChildIndexInView)
        .Method("ShowAt", &T::ShowAt)
        .Method("ShowTo", &T::ShowTo)
        .Method("UpdateScrollView", &T::UpdateScrollView);
}

}  // namespace

void DescribeScrollPanes() {
    DescribeBase();
    DescribeStack();
    DescribeGrid();
}

}  // namespace tarvex::ui
