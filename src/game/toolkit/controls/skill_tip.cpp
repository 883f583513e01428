/*
 * Builds a tooltip out of markup: a rich text box laid on a bordered plate, both made during
 * construction. The text is measured first, because the plate may take its size from it, and the
 * node's bounds then follow the plate.
 */
#include "game/toolkit/controls/skill_tip.h"

#include "app/assets/loader_utils.h"
#include "core/reflection/describe.h"
#include "game/data/constants.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/helpers/ui_utils.h"

namespace tarvex::ui {
namespace {

/// What a fitted plate has more than its text.
constexpr float kExtraWidth = 20, kExtraHeight = 10;
constexpr int kPlateBorder = 16;

}  // namespace

void SkillTip::Describe() {
    Class<SkillTip, DisplayNode>("SkillTip")
        .Constructor<std::string, int, float, float, float, float>()
        .Method("Init", &SkillTip::Init);
}

SkillTip::SkillTip(std::string htmlTip, int lineWidth, float width, float height, float x, float y)
    : markup_(std::move(htmlTip)), lineWidth_(lineWidth), size_{width, height}, textOffset_(x, y) {
    Init();
}

void SkillTip::Init() {
    const auto box = MakeRef<UETextBoxHtml>();
    RichTextLayer& text = *box->RichTextLayer();
    // The width goes in ahead of the string, so that the content size read below belongs to text
    // wrapped at `lineWidth_`.
    text.SetWidth(static_cast<float>(lineWidth_));
    text.SetString(UIUtils::FormatHtmlText(markup_));
    box->SetLocation(textOffset_.x, textOffset_.y);

    const bool isSized = size_.width > 0 || size_.height > 0;
    // Text measuring 180 by 40 gets a plate of 200 by 50. One positive dimension is enough for the
    // given size to be used as it stands.
    const Size2D size =
        isSized ? size_ : Size2D{text.ContentWidth() + kExtraWidth, text.ContentHeight() + kExtraHeight};
    const auto plate = MakeRef<UECanvas>();
    plate->setSize(size.width, size.height);
    PutImage(plate, app::LoaderUtils::LoadImage(data::Constants::PATH_COMMON_TV, "ui_common_danchuang"),
             SkinStyle::IMAGE_STYLE_ALL_9, kPlateBorder);
    plate->AddChild(box);
    AddChild(plate);
    SetBounds(MakeRef<Rectangle2D>(size.width, size.height));
}

}  // namespace tarvex::ui
