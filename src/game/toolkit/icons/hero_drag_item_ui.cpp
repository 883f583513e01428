/*
 * Fills a hero's strip card from its record and slides the card up and down. `Show` stores the
 * hero first, because the head and the mark are then drawn from `hero_` rather than from an
 * argument. The head built by the latest `Show` is also the one that `Clone` copies, so a card
 * that has shown no hero gives null.
 */
#include "game/toolkit/icons/hero_drag_item_ui.h"

#include "game/data/constants.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/form_panel.h"
#include "game/toolkit/icons/hero_icons.h"

namespace tarvex::ui {
namespace {

using protocol::HeroState;

/// The head takes this share of its holder's width.
constexpr float kHeadShare = 0.8f;
constexpr float kHeadX = 12;
constexpr float kRaisedY = -20;
constexpr float kRaiseSeconds = 0.4f;

}  // namespace

HeroDragItemUI::HeroDragItemUI() : card_(Controls::Load("buzhen/ui_buzhen_buzhenxiangqing_wujiang001")) {
    AddChild(card_.Root());
    SetBounds(MakeRef<Rectangle2D>(Width(), Height()));
}

void HeroDragItemUI::Show(const Ref<data::HeroData>& hero) {
    const protocol::HeroView& view = Require(Require(hero.get()).heroView.get());
    hero_ = hero;
    const bool onField = view.state == HeroState::InTheFormation;
    ClickableNode()->setSelectImgTexture(onField ? "ui_common_xuanzhongkuang_xiazhen" : "ui_common_xuanzhongkuang");
    ShowHead();
    PutImage(card_.Get("img_leixing"),
             data::GameConfigManager::Instance().heroConfig->GetHeroTypeImage(hero->heroConfig->ProfType));
    card_.Get("lbl_dengji")->SetTouchPassHere(true);
    card_.SetText("lbl_dengji", view.name,
                  data::QualityMapConfigManager::Instance().GetQualityColorRGBA(protocol::QualityColor(view.qColor)));
    ShowDutyMark();
}

void HeroDragItemUI::ShowHead() {
    const Ref<UICompment> holder = card_.Get("cav_touxiang");
    holder->SetEnable(false);
    holder->SetX(kHeadX);
    head_ = card_.Put("cav_touxiang", MakeRef<VxUIHeroIcon>());
    head_->SetHero(hero_);
    // The clickable node's width decides the scale: in a holder 100 wide, a node 80 wide gets 0.8
    // * 100 / 80 = 1.
    head_->setBaseScale(kHeadShare * holder->Width() / head_->ClickableNode()->Width());
    head_->SetNumText(FormatText("Lv.{0}", int{hero_->heroView->level}));
}

void HeroDragItemUI::ShowDutyMark() {
    const HeroState state = hero_->heroView->state;
    // Other states, `InTheFormation` included, hide the mark and leave its picture as it was.
    const bool marked = state == HeroState::Attendant || state == HeroState::PartnerShip;
    card_.SetShown("img_jiaobiao", marked);
    if (!marked) return;
    card_.SetPicture("img_jiaobiao", data::Constants::PATH_COMMON,
                     state == HeroState::Attendant ? "ui_common_suicong" : "ui_common_huoban");
}

void HeroDragItemUI::runRootAction(bool isUp) {
    UICompment& root = *card_.Root();
    // Each move starts from a fixed end, so it covers the full 20 units even when it cuts another
    // short: up runs from 0 to -20, down from -20 to 0.
    root.SetY(isUp ? 0 : kRaisedY);
    // A move replaces the one before, so only the last call's end is heard.
    const auto showFocus = [button = Weak<UETextButton>(ClickableNode()), isUp] {
        // The weak reference lets the button go away during the 0.4 seconds; then there is no
        // focus to change.
        if (const auto alive = button.Lock()) alive->setFocus(isUp);
    };
    SlideTo(root, {root.X(), isUp ? kRaisedY : 0}, Transitions::EASE_IN, showFocus, kRaiseSeconds);
}

Ref<DisplayNode> HeroDragItemUI::Clone() {
    return head_ ? head_->Clone() : nullptr;
}

}  // namespace tarvex::ui
