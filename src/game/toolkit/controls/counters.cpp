/*
 * Draws counts as pictures: a row or column of stars, and numbers put together from digit images.
 * The stars get their images and total size first, and the nodes are made only when they are
 * shown, inside a container that then joins the parent. Numbers keep no nodes: each call adds its
 * boxes straight to the parent it is given.
 */
#include "game/toolkit/controls/counters.h"

#include <algorithm>

#include "app/assets/loader_utils.h"
#include "core/reflection/describe.h"
#include "game/toolkit/controls/skinning.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {

using app::LoaderUtils;

/// Far more than fit on a screen. The count may come from a script or the server.
constexpr int kMostStars = 100;

// slots_ must stay declared before lit_, which is clamped to it: 5 lit of 3 gives 3, and -1 gives
// 0. A direction other than DIRECTION_HORIZONTAL makes a column.
VxUIStars::VxUIStars(int currStarCount, int maxStarCount, float scale, int padding, int dir)
    : slots_(std::clamp(maxStarCount, 0, kMostStars)),
      lit_(std::clamp(currStarCount, 0, slots_)),
      scale_(scale),
      padding_(static_cast<float>(padding)),
      horizontal_(dir == DIRECTION_HORIZONTAL),
      container_(MakeRef<UECanvas>()) {
    AddChild(container_);
    // Empty images load the usual ones. The call also sets size_, so Width and Height can be used
    // before a star is made.
    SetStarImages({}, {});
}

void VxUIStars::SetStarImages(const Ref<Image>& imgLight, const Ref<Image>& imgGray) {
    litImage_ = imgLight ? imgLight : LoaderUtils::LoadImage("/commontv/", "ui_gguanqia_xq_xing");
    greyImage_ = imgGray ? imgGray : LoaderUtils::LoadImage("/commontv/", "ui_gguanqia_xq_xing0");
    size_ = CalTotalSize();
}

Size2D VxUIStars::CalTotalSize() const {
    Size2D size = SizeOf(litImage_);
    float& extent = horizontal_ ? size.width : size.height;
    // Five slots of a 40 wide star at scale 0.5 with padding 4 take 5 * (40 * 0.5 + 4) = 120. Only
    // the chosen direction is changed, through the reference.
    extent = static_cast<float>(slots_) * (extent * scale_ + padding_);
    return size;
}

float VxUIStars::ShowStars(int count, const Ref<DisplayNode>& parent) {
    imgStars.clear();
    float extent = 0;
    for (int i = 0; i < std::min(count, kMostStars); ++i) {
        const Ref<Image>& image = i < lit_ ? litImage_ : greyImage_;
        const auto star = MakeRef<UEImageBox>();
        if (image) star->SetImage(image);
        ScaleEvenly(*star, scale_);
        star->setSize(SizeOf(image).width * scale_, SizeOf(image).height * scale_);

        const float step = (horizontal_ ? star->Width() : star->Height()) + padding_;
        // The place is counted in steps of this star's own size, so the lit and grey images should
        // be equally large. With a step of 24 the third star sits at 48 and the extent becomes 72.
        const float position = static_cast<float>(i) * step;
        star->SetLocation(horizontal_ ? position : 0, horizontal_ ? 0 : position);
        extent = position + step;
        container_->AddChild(star);
        imgStars.push_back(star);
    }
    // The padding after the last star is taken off here, 120 - 4 = 116, but stays in the extent
    // that is returned. The size covers all slots even when only the lit stars are shown.
    container_->setSize(size_.width - (horizontal_ ? padding_ : 0), size_.height - (horizontal_ ? 0 : padding_));
    if (parent) parent->AddChild(Self());
    return extent;
}

Rectangle2D VxUIImageNum::Show(const Ref<DisplayNode>& parent, int num, const std::string& imgPath,
                               const std::string& imgPrefix) const {
    Rectangle2D drawn;
    float place = 0;
    for (const char digit : NumberText(num)) {
        const Ref<Image> image = digit == '-' ? nullptr : LoaderUtils::LoadImage(imgPath, imgPrefix + digit);
        if (!image) continue;
        const Size2D size = SizeOf(image);
        // For 105, with digits 20 wide, PaddingX 3 and CuttingX -2, this gives 3, 21 and 39. The
        // first digit is still placed at 0, and 39 is returned.
        drawn = {PaddingX + place * (size.width + CuttingX), size.height + CuttingY + PaddingY};

        const auto box = MakeRef<UEImageBox>();
        box->setSize(size.width, size.height);
        box->Layout()->SetImage(image, SkinStyle::IMAGE_STYLE_BACK_4, 1);
        box->SetLocation(place == 0 ? 0 : drawn.width, PaddingY);
        parent->AddChild(box);
        // Only drawn digits advance the place, so one that is left out leaves no gap.
        ++place;
    }
    return drawn;
}

void DrawPower(const Ref<DisplayNode>& canvas, int power, float digitScale) {
    // Show only adds boxes, so without this the new number would lie over the old one.
    canvas->RemoveAllChildren(true);
    ScaleEvenly(*canvas, digitScale);
    VxUIImageNum().Show(canvas, power, "/numtv/", "ui_common_big_");
}

void DescribeCounters() {
    Class<VxUIStars, DisplayNode>("VxUIStars")
        .Constructor<int, int, float, int, int>()
        .Constant("DIRECTION_HORIZONTAL", VxUIStars::DIRECTION_HORIZONTAL)
        .Constant("DIRECTION_VERTICAL", VxUIStars::DIRECTION_VERTICAL)
        .Field("imgStars", &VxUIStars::imgStars)
        .Property("Width", &VxUIStars::Width)
        .Property("Height", &VxUIStars::Height)
        .Method("SetStarImages", &VxUIStars::SetStarImages)
        .Method("ShowAll", &VxUIStars::ShowAll)
        .Method("ShowLight", &VxUIStars::ShowLight);
    Class<VxUIImageNum>("VxUIImageNum")
        .Field("PaddingX", &VxUIImageNum::PaddingX)
        .Field("PaddingY", &VxUIImageNum::PaddingY)
        .Field("CuttingX", &VxUIImageNum::CuttingX)
        .Field("CuttingY", &VxUIImageNum::CuttingY)
        .Method("Show", &VxUIImageNum::Show);
}

}  // namespace tarvex::ui
