/*
 * Shows a popup about one hero, with a centred hint whose links lead to the hero screens. A config
 * row is first turned into a preview hero, so both constructors end in the same form. `OnInit`
 * binds the buttons, fills the card and lays the hint over its place in the layout; a tap on a
 * link then goes through `FollowLink`, which navigates and closes the popup.
 */
#include "game/features/formation/prepare/battle_prepare_hero_brief_ui.h"

#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/preview_hero.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/controls/chat_rich_text_label.h"
#include "game/toolkit/helpers/ui_utils.h"

namespace tarvex::game {
namespace {

using data::HeroConfig;
using data::HeroData;

/// The card is this much smaller than its place.
constexpr float kCardMargin = 10;

}  // namespace

BattlePrepareHeroBriefUI::BattlePrepareHeroBriefUI(Ref<HeroData> hero)
    : HeroBriefForm("common/ui_common_wujiangjianjie", std::move(hero)) {}

BattlePrepareHeroBriefUI::BattlePrepareHeroBriefUI(const Ref<HeroConfig>& heroConfig, int /*level*/)
    : BattlePrepareHeroBriefUI(createHeroData(heroConfig)) {}

Ref<HeroData> BattlePrepareHeroBriefUI::createHeroData(const Ref<HeroConfig>& heroConfig) {
    return data::MakePreviewHero(heroConfig, 0);
}

void BattlePrepareHeroBriefUI::OnInit() {
    OnTap({"btn_queding", "btn_guanbi"}, [this] { Close(); });
    UpdateUI(kCardMargin);
    ShowHint();
}

void BattlePrepareHeroBriefUI::ShowHint() {
    // The layout's text box gives the label its position and size, so the hint follows the layout
    // when that changes.
    const auto place = Get<ui::UETextBoxHtml>("tbh_tishiwenzi");
    const auto hint = MakeRef<ui::ChatRichTextLabel>();
    hint->SetWidth(ToInt(place->Width()));
    hint->SetX(place->X());
    hint->SetY(place->Y());
    hint->SetBounds(MakeRef<ui::Rectangle2D>(place->Width(), place->Height()));
    hint->RichTextLayer()->SetAnchor(ui::RichTextAnchor::taCENTER);
    hint->RichTextLayer()->SetString(ui::UIUtils::FormatHtmlText(Msg(HERO, "hero_detail_tip"), {}, true));
    // The link is read at the moment of the tap, so one handler serves whatever links the text
    // contains.
    OnTap(hint, [this, label = hint.get()] { FollowLink(label->ClickedLink()); });
    const auto holder = Get("cav_huodewujiang");
    holder->SetEnableChildren(true);
    holder->AddChild(hint);
}

void BattlePrepareHeroBriefUI::FollowLink(const std::string& link) {
    // A tap beside the links gives an empty text and leaves the popup open; other texts close it
    // at the end.
    if (link.empty()) return;
    if (link == "StateHeroView") ScreenViewMgr::Instance().NavTo(link);
    if (link == "StateHeroAltas") {
        // This link is not itself a destination: it opens "StateHeroInfo". The arguments go into
        // the role's data before the navigation, so that they are there when the screen opens, and
        // they carry a new preview built from the hero's row, not the hero shown here.
        const Array<Value> heroInAtlas{createHeroData(hero_->heroConfig), true};
        data::CurrentRole().ExtendData()->Set("NavToArgs", ToValue(heroInAtlas));
        ScreenViewMgr::Instance().NavTo("StateHeroInfo");
    }
    Close();
}

void BattlePrepareHeroBriefUI::Describe() {
    Class<BattlePrepareHeroBriefUI, VxUIFormBase>("BattlePrepareHeroBriefUI")
        .Constructor<Ref<HeroData>>()
        .Constructor<const Ref<HeroConfig>&, int>();
}

}  // namespace tarvex::game
