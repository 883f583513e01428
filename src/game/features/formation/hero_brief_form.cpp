/*
 * Fills the parts that hero popups share, from a hero's data and his configuration. A derived
 * popup passes its layout to the constructor and calls UpdateUI, which writes the type image,
 * name, card and description and then hands over to UpdateHeroPro and ShowStars. The layout must
 * contain the controls named here, and the hero needs both his view and his config, which are read
 * without a check for null.
 */
#include "game/features/formation/hero_brief_form.h"

#include "app/assets/loader_utils.h"
#include "core/util/numbers.h"
#include "game/data/constants.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/hero_card.h"

namespace tarvex::game {
namespace {

constexpr int kMostStars = 5;

constexpr struct {
    const char *code, *caption;
} kAttributes[] = {{"hp", "f_effect_3"},    {"hp_rec", "f_effect_9"},   {"power", "f_effect_1"},
                   {"armor", "f_effect_8"}, {"magic", "f_effect_2"},    {"resist", "f_effect_10"},
                   {"crit", "f_effect_5"},  {"crit_res", "f_effect_11"}};

// Growth is added into the number shown: a value of 100 with a growth of 12 reads 112, in the
// format for grown values. Without growth the plain value is used, and a missing property reads 0.
std::string AttributeLine(const std::string& caption, const Ref<protocol::GrowableProperty>& property) {
    if (property && property->grow > 0)
        return Msg(FORMATION, "f_hero_format_0", caption, "",
                   ToInt(static_cast<float>(property->value) + property->grow));
    return Msg(FORMATION, "f_hero_format_1", caption, property ? property->value : 0);
}

}  // namespace

HeroBriefForm::HeroBriefForm(std::string_view layout, Ref<data::HeroData> hero)
    : Form(layout, kPopup | kDimmed | kClosesOnOutsideTap), hero_(std::move(hero)) {}

std::string HeroBriefForm::HeroName() const {
    const protocol::HeroView& view = *hero_->heroView;
    // After a break the view's own name is used as it is. Before that the configured name gets a
    // suffix, "+2" at quality level 2 and none at level 0.
    if (view.breakLevel != 0) return view.name;
    return hero_->heroConfig->Name + (view.qualityLevel > 0 ? FormatText("+{0}", view.qualityLevel) : "");
}

void HeroBriefForm::UpdateUI(float cardMargin) {
    const protocol::HeroView& view = *hero_->heroView;
    const data::HeroConfig& design = *hero_->heroConfig;
    ui::PutImage(Get("img_leixing"), data::GameConfigManager::Instance().heroConfig->GetHeroTypeImage(design.ProfType));
    SetText("lbl_wujiangming", FormatText("{0}（Lv.{1}）", HeroName(), int{view.level}),
            data::QualityMapConfigManager::Instance().GetQualityColorRGBA(protocol::QualityColor(hero_->Color())));
    const auto place = Get("cav_wujiangtujian");
    // The margin is taken once from each dimension: a place of 200 by 260 with a margin of 20
    // holds a card of 180 by 240.
    Put("cav_wujiangtujian", MakeRef<ui::VxUIHeroCard>(hero_))
        ->SetAllExpectedSize(place->Width() - cardMargin, place->Height() - cardMargin);
    SetText("tbx_jianjie", design.Depict);
    UpdateHeroPro();
    ShowStars();
}

void HeroBriefForm::UpdateHeroPro() {
    int line = 0;
    for (const auto& [code, caption] : kAttributes) {
        // Raised before use, so the names start at 01. The zero is part of the text, which suits
        // up to nine lines.
        SetMarkup(FormatText("tbh_zhandoushuxing0{0}", ++line),
                  AttributeLine(Msg(FORMATION, caption), hero_->getHeroProperty(code)));
    }
}

void HeroBriefForm::ShowStars() {
    const auto star = [](const char* name) { return app::LoaderUtils::LoadImage(data::Constants::PATH_COMMON, name); };
    const auto holder = Get("cav_xing");
    const auto stars =
        MakeRef<ui::VxUIStars>(hero_->heroView->star, kMostStars, 1.0f, 0, ui::VxUIStars::DIRECTION_HORIZONTAL);
    stars->SetStarImages(star("ui_common_liangxing"), star("ui_common_hexing"));
    stars->ShowAll(holder);
    // Centres the row once its images are set, since the sum needs its own size: a row 140 wide in
    // a holder of 200 starts at 30.
    stars->SetX((holder->Width() - stars->Width()) / 2);
    stars->SetY((holder->Height() - stars->Height()) / 2);
}

}  // namespace tarvex::game
