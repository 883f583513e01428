/*
 * Shows a hero's stars and growth values now and after one more star, with the cost in souls and
 * gold, and sends the request for that star. Before sending, StarUp leaves the main properties
 * with the page as previousPropValues. When the answer comes, HandOver hides the popup instead of
 * closing it and lets the page play the effect from the old star count. The page is held weakly;
 * if it has gone, the popup just closes.
 */
#include "game/features/heroes/detail/sheng_xing_content.h"

#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/features/heroes/detail/growth_gates.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/features/heroes/list/hero_rules.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/game_session.h"
#include "game/session/services/hero_session.h"

namespace tarvex::game {
namespace {

constexpr const char* kConfirmButton = "btn_quedingshengxing";
constexpr const char* kStarStep = "GUIDE_INDEX_HERO_STAR";
constexpr uint32_t kEnoughColor = 0x5F3A31FF;
constexpr size_t kGrowthValues = 3;

/// Those of health, power and magic. Any count of stars that has none of its own gets the highest.
std::vector<std::string> GrowthAt(const data::HeroConfig& row, int stars) {
    const std::array columns = {row.Star1, row.Star2, row.Star3, row.Star4, row.Star5};
    // Counts from 1 to one below the maximum pick their own column, so 2 reads Star2.
    std::vector<std::string> values = Split(columns[(stars >= 1 && stars < kMostStars ? stars : kMostStars) - 1], ',');
    // Callers index three values without a check, so a shorter column is filled up with empty
    // texts and a longer one is cut.
    values.resize(kGrowthValues);
    return values;
}

}  // namespace

ShengXingContent::ShengXingContent(TabUIHeroValue& page, Ref<data::HeroData> hero)
    : Form("wujiang/ui_wujiang_wujiangshengxing", kPopup | kDimmed | kAtOnce | kClosesOnOutsideTap),
      page_(WeakTo(&page)),
      hero_(std::move(hero)) {}

void ShengXingContent::OnInit() {
    OnTap(kConfirmButton, [this] { StarUp(); });
    OnTap("btn_guanbi", [this] { Close(); });
    Focus().MoveTo(kConfirmButton);
    Follow(rpc::GameSession::Instance().OnJumpToVIP, [this] { Close(); });
    // A star whose answer was lost may have been given.
    OnReload([this] { update(); });
    update();
    if (CanStarUp(*hero_)) ShowStepIfDue(kStarStep, "pve_guide_hero_star_up", root, kStarStep);
}

void ShengXingContent::update() {
    const protocol::HeroView& view = *hero_->heroView;
    ShowStars();
    ShowGrowth();
    SetText("lbl_wenzi2", view.name,
            data::QualityMapConfigManager::Instance().GetQualityColorRGBA(protocol::QualityColor(view.qColor)));
    // Without a further star there is no cost, and the labels keep what they showed.
    if (const auto cost = NextStarCost(*hero_)) {
        const int souls = SoulsHeld(*hero_);
        SetText("lbl_shuzi7", FormatText("{0}/{1}", souls, cost->StarUp));
        MarkLacking("lbl_shuzi7", souls < cost->StarUp, kEnoughColor);
        SetPrice("lbl_shuzi8", cost->Spend, ui::Currency::Gold);
    }
}

void ShengXingContent::ShowStars() const {
    // The present stars count leftwards from the fifth image, and those to come rightwards from it.
    for (int image = 1; image < 2 * kMostStars; ++image) {
        // With 3 stars, images 2 to 8 are shown: 2 to 4 for the present three, 5 to 8 for the four
        // to come. Image 5 has distance 0, so it is shown at any count.
        SetShown(FormatText("img_xingxing{0}", image), hero_->heroView->star >= std::abs(image - kMostStars));
    }
}

void ShengXingContent::ShowGrowth() const {
    const int stars = hero_->heroView->star;
    const auto now = GrowthAt(*hero_->heroConfig, stars),
               next = GrowthAt(*hero_->heroConfig, stars < 1 ? stars : stars + 1);
    for (int i = 0; i < Count(now); ++i) {
        // Present values take labels 1, 3 and 5, the next ones 2, 4 and 6; labels 7 and 8 belong
        // to the cost.
        SetText(FormatText("lbl_shuzi{0}", 2 * i + 1), now[i]);
        SetText(FormatText("lbl_shuzi{0}", 2 * i + 2), next[i]);
    }
}

void ShengXingContent::StarUp() {
    CompleteStepIfDue(kStarStep);
    if (!NextStarCost(*hero_)) {
        ui::Toast(STATE, "state_482");
        return Close();
    }
    if (const Ref<TabUIHeroValue> page = page_.Lock()) page->previousPropValues = MainProperties(*hero_);
    // The star count is captured at sending, because the hero may already carry the new one when
    // the answer arrives.
    rpc::HeroSession::heroStarUp(hero_->heroView->id,
                                 WhileOpen([this, stars = hero_->heroView->star] { HandOver(stars); }));
}

void ShengXingContent::HandOver(int starsBefore) {
    const Ref<TabUIHeroValue> page = page_.Lock();
    if (!page) return Close();
    hasSucceeded_ = true;
    // The popup stays open but unseen, so a tap outside it must no longer close it.
    SetIsClickClose(false);
    root->SetVisible(false);
    maskLayer->SetVisible(false);
    page->showStatUpEffect(starsBefore);
}

}  // namespace tarvex::game
