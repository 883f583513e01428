#pragma once

#include <functional>

#include "ui/core/editor/elements.h"

namespace tarvex::game {

/// A column of numbered dots, of which that of the page shown is lit. With more pages than dots the numbers slide.
class VxUIPvEPageIndexes final : public ui::DisplayNode {
public:
    /// Hears of a tap on a dot, with the page that its number stands for.
    std::function<void(int page)> OnIndexClicked;

    VxUIPvEPageIndexes(int currPageIndex, int totalPage, int maxShowNum);

    /// A page that does not exist is ignored.
    void UpdateIndex(int targetIndex);

    int LitDot() const { return lit_; }
    /// The page of the topmost dot.
    int FirstPage() const { return std::max(0, page_ - lit_); }
    float Width() const { return Bounds()->width; }
    float Height() const { return Bounds()->height; }

private:
    /// Which dot to light for a page, coming from a later and from an earlier one. A dot is kept free on the side where
    /// more pages lie.
    int UpdateIndexLeft(int targetIndex) const;
    int UpdateIndexRight(int targetIndex) const;
    void Redraw();

    int pages_;
    int page_ = 0;
    int lit_ = 0;
    std::vector<Ref<ui::UEImageBox>> dots_;
    std::vector<Ref<ui::UELabel>> numbers_;
};

}  // namespace tarvex::game
