#include "game/features/formation/deployment/formation_hero_brief_ui.h"

#include "app/assets/loader_utils.h"
#include "core/util/numbers.h"
#include "game/data/constants.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/hero_card.h"

namespace tarvex::game {
namespace {

constexpr int kMostStars = 5;
/// How far left the details button moves when it is the only one.
constexpr float kLoneButtonShift = 205;

/// The card's model: its size, and how far down the card its middle lies.
constexpr float kModelSize = 0.25f, kModelHeightShare = 0.42f;
constexpr float kPixelsPerModelUnit = 167;

constexpr struct {
    const char *code, *caption;
} kAttributes[] = {{"hp", "f_effect_3"},    {"hp_rec", "f_effect_9"},   {"power", "f_effect_1"},
                   {"armor", "f_effect_8"}, {"magic", "f_effect_2"},    {"resist", "f_effect_10"},
                   {"crit", "f_effect_5"},  {"crit_res", "f_effect_11"}};

std::string AttributeLine(const std::string& caption, const Ref<protocol::GrowableProperty>& property) {
    if (property && property->grow > 0)
        return Msg(FORMATION, "f_hero_format_0", caption, "",
                   ToInt(static_cast<float>(property->value) + property->grow));
    return Msg(FORMATION, "f_hero_format_1", caption, property ? property->value : 0);
}

}  // namespace

FormationHeroBriefUI::FormationHeroBriefUI(Ref<data::HeroData> hero)
    : Form("buzhen/ui_buzhen_wujiangjianjie", kPopup | kDimmed | kClosesOnOutsideTap), hero_(std::move(hero)) {}

void FormationHeroBriefUI::ShowUI(HeroSelect selectCallback, Action closeCallback, Action downCallback) {
    onSelect_ = std::move(selectCallback);
    onClose_ = std::move(closeCallback);
    onDown_ = std::move(downCallback);
    Show();
    SetShown("btn_xiazhen", true);
    ShowDueStep();
}

void FormationHeroBriefUI::ShowUIDetail(Action closeCallback) {
    onClose_ = std::move(closeCallback);
    Show();
    SetShown("btn_xiazhen", false);
    ui::MoveBy(Get("btn_xiangqing"), -kLoneButtonShift, 0);
    ShowDueStep();
}

void FormationHeroBriefUI::OnClose() {
    Form::OnClose();
    if (const Action onClose = std::exchange(onClose_, {})) onClose();
}

void FormationHeroBriefUI::OnInit() {
    OnTap("btn_guanbi", [this] { Close(); });
    OnTap("btn_xiangqing", [this] {
        Close();
        if (onSelect_) onSelect_(hero_);
    });
    OnTap("btn_xiazhen", [this] {
        if (onDown_) onDown_();
    });
    Focus().Row({"btn_xiazhen", "btn_xiangqing"}).MoveTo("btn_xiangqing");
    UpdateUI();
}

void FormationHeroBriefUI::UpdateUI() {
    const protocol::HeroView& view = *hero_->heroView;
    const data::HeroConfig& design = *hero_->heroConfig;
    ui::PutImage(Get("img_leixing"), data::GameConfigManager::Instance().heroConfig->GetHeroTypeImage(design.ProfType));
    SetText("lbl_wujiangming", FormatText("{0}（Lv.{1}）", view.name, int{view.level}),
            data::QualityMapConfigManager::Instance().GetQualityColorRGBA(protocol::QualityColor(hero_->Color())));
    ShowCard();
    SetText("tbx_jianjie", design.Depict);
    UpdateHeroPro();
    ShowStars();
}

void FormationHeroBriefUI::ShowCard() {
    const auto holder = Get("cav_wujiangtujian");
    // A card's model stands in the middle of the screen, and so of this popup, unless it is moved.
    ui::Point2D spot(holder->Width() / 2, holder->Height() * kModelHeightShare);
    for (Ref<DisplayNode> node = holder; node != root; node = node->Parent()) spot = node->LocalToParent(spot);
    const engine::Vec2 offset(spot.x - root->Width() / 2, root->Height() / 2 - spot.y);
    Put("cav_wujiangtujian", MakeRef<ui::VxUIHeroCard>(hero_, kModelSize, offset / kPixelsPerModelUnit))
        ->SetAllExpectedSize(holder->Width(), holder->Height());
}

void FormationHeroBriefUI::UpdateHeroPro() {
    int line = 0;
    for (const auto& [code, caption] : kAttributes) {
        SetMarkup(FormatText("tbh_zhandoushuxing0{0}", ++line),
                  AttributeLine(Msg(FORMATION, caption), hero_->getHeroProperty(code)));
    }
}

void FormationHeroBriefUI::ShowStars() {
    const auto star = [](const char* name) { return app::LoaderUtils::LoadImage(data::Constants::PATH_COMMON, name); };
    const auto holder = Get("cav_xing");
    const auto stars =
        MakeRef<ui::VxUIStars>(hero_->heroView->star, kMostStars, 1.0f, 0, ui::VxUIStars::DIRECTION_HORIZONTAL);
    stars->SetStarImages(star("ui_common_liangxing"), star("ui_common_hexing"));
    stars->ShowAll(holder);
    stars->SetX((holder->Width() - stars->Width()) / 2);
    stars->SetY((holder->Height() - stars->Height()) / 2);
}

void FormationHeroBriefUI::ShowDueStep() {
    if (IsStepDue("GUIDE_INDEX_EQUIP_STRENGTH") || (IsStepDue("GUIDE_INDEX_SEE_HERO") && GuideUtil::HasEquip(hero_)))
        ui::Script::Global("GuideUtil").Call("pve_guide_see_hero_detail", root, root);
}

}  // namespace tarvex::game
