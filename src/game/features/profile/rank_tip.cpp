/*
 * Builds a text box on a bubble image and sizes both the bubble and the node to fit the laid-out
 * text.
 */
#include "game/features/profile/rank_tip.h"

#include "app/assets/loader_utils.h"
#include "game/data/texts.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "ui/core/editor/elements.h"

namespace tarvex::game {
namespace {

using namespace ui;

constexpr float kLineWidth = 300;
constexpr float kTextX = 9, kTextY = 5;
constexpr int kClipSize = 16;

}  // namespace

RankTip::RankTip(const std::string& description) {
    const auto box = MakeRef<UETextBoxHtml>();
    RichTextLayer& text = *box->RichTextLayer();
    // Set before the text, and the content is measured only after both.
    text.SetWidth(kLineWidth);
    text.SetString(UIUtils::FormatHtmlText(Msg(HERO, "hero_format_0", description + "\n", "")));
    box->SetLocation(kTextX, kTextY);

    const auto bubble = MakeRef<UECanvas>();
    // The margin counts on both sides: text of 200 by 40 gives a bubble of 218 by 50.
    bubble->setSize(text.ContentWidth() + 2 * kTextX, text.ContentHeight() + 2 * kTextY);
    bubble->Layout()->SetImage(app::LoaderUtils::LoadImage("/common/", "ui_guanka_tongyongbantouming85"),
                               SkinStyle::IMAGE_STYLE_ALL_9, kClipSize);
    bubble->AddChild(box);
    AddChild(bubble);
    // PlayerUI reads the height from these bounds to place the tip above the icon.
    SetBounds(MakeRef<Rectangle2D>(bubble->Width(), bubble->Height()));
}

}  // namespace tarvex::game
