/*
 * Draws the column of dots and works out which one to light. UpdateIndex picks the dot by the
 * direction of travel, stores page and dot together, and redraws. The topmost page is derived as
 * page_ minus lit_, so changing one without the other would put wrong numbers on the dots and send
 * taps to wrong pages.
 */
#include "game/features/campaign/map/page_indexes.h"

#include "app/assets/loader_utils.h"
#include "core/util/numbers.h"
#include "game/features/campaign/common.h"
#include "game/toolkit/controls/skinning.h"

namespace tarvex::game {
namespace {

constexpr float kGap = 20;
constexpr int kFontSize = 20, kLitFontSize = 40;

Ref<ui::Image> DotImage(bool lit) {
    return app::LoaderUtils::LoadImage(data::Constants::PATH_COMMON_TV, lit ? "ui_gguanqia_ts1" : "ui_gguanqia_ts0");
}

Ref<ui::UELabel> MakeNumber(const ui::Size2D& dotSize) {
    constexpr uint32_t kWhite = 0xFFFFFFFF;
    const auto label = MakeRef<ui::UELabel>();
    label->setSize(dotSize.width, dotSize.height);
    label->SetTextAnchor(ui::Anchor::ANCHOR_HCENTER | ui::Anchor::ANCHOR_VCENTER);
    label->SetTextColor(kWhite);
    label->SetEnable(false);
    return label;
}

}  // namespace

VxUIPvEPageIndexes::VxUIPvEPageIndexes(int currPageIndex, int totalPage, int maxShowNum) : pages_(totalPage) {
    const ui::Size2D size = ui::SizeOf(DotImage(false));
    for (int i = 0; i < maxShowNum; ++i) {
        const auto dot = dots_.emplace_back(campaign::MakePicture(DotImage(false)));
        dot->SetY(static_cast<float>(i) * (size.height + kGap));
        dot->SetName("dot" + ToText(i));
        AddChild(dot);
        // Dots beyond the last page get no number and no tap handler, and Redraw passes them over.
        if (i >= pages_) continue;
        dot->AddChild(numbers_.emplace_back(MakeNumber(size)));
        dot->SetEnable(true);
        dot->OnTouchClick.Add([this, i](const auto&) {
            // The first page is worked out at the tap, since the numbers may have slid after the
            // dot was made.
            if (const auto handler = OnIndexClicked) handler(FirstPage() + i);
        });
    }
    SetBounds(MakeRef<ui::Rectangle2D>(size.width, static_cast<float>(maxShowNum) * (size.height + kGap) - kGap));
    SetTouchPassHere(true);
    // With no pages the inner minimum is -1 and the result 0, which UpdateIndex then ignores.
    UpdateIndex(std::max(0, std::min(currPageIndex, pages_ - 1)));
}

void VxUIPvEPageIndexes::UpdateIndex(int targetIndex) {
    if (targetIndex < 0 || targetIndex >= pages_) return;
    if (pages_ < Count(dots_)) {
        lit_ = targetIndex;
    } else {
        lit_ = targetIndex < page_ ? UpdateIndexLeft(targetIndex) : UpdateIndexRight(targetIndex);
    }
    page_ = targetIndex;
    Redraw();
}

int VxUIPvEPageIndexes::UpdateIndexLeft(int targetIndex) const {
    const int dots = Count(dots_);
    if (targetIndex == 0) return 0;
    // With 10 pages and 5 dots, coming back to page 7 lights dot 2 (7 + 5 - 10), so the column
    // starts at page 5. Page 6 lights dot 1, with page 5 above it.
    return pages_ <= dots || pages_ - targetIndex < dots - 1 ? targetIndex + dots - pages_ : 1;
}

int VxUIPvEPageIndexes::UpdateIndexRight(int targetIndex) const {
    const int dots = Count(dots_);
    // With 10 pages and 5 dots, page 7 lights dot 3 and has page 8 below it. Pages 8 and 9 light
    // dots 3 and 4, and the column stays at page 5.
    const bool nearTheEnd = targetIndex >= std::max({3, dots - 2, pages_ - 2});
    return nearTheEnd ? targetIndex + dots - pages_ : std::min(dots - 2, targetIndex);
}

void VxUIPvEPageIndexes::Redraw() {
    for (int i = 0; i < Count(numbers_); ++i) {
        ui::PutImage(At(dots_, i), DotImage(i == lit_));
        At(numbers_, i)->SetFontSize(i == lit_ ? kLitFontSize : kFontSize);
        At(numbers_, i)->SetText(ToText(FirstPage() + i + 1));
    }
}

}  // namespace tarvex::game
