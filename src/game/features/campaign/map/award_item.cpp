/*
 * Draws one award as a cell with icon, name and number, and on a tap opens the window that suits
 * its kind. SetAward has to come before the first tap, since ShowItemUI reads `award_` without a
 * test. Which window opens depends on the award's type, and its content is looked up by the
 * award's ID at the time of the tap.
 */
#include "game/features/campaign/map/award_item.h"

#include "app/sound/music_mgr.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/props_tables.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/common_formation_buff_ui.h"
#include "game/toolkit/forms/common_item_info_ui.h"
#include "game/toolkit/icons/tip_cards.h"

namespace tarvex::game {

PvEAwardItem::PvEAwardItem()
    : VxUIClickableQualityBox({.layout = "guanka/ui_guanka_xuanze_tongguanjiangli_jiangli001",
                               .container = "cav_jiangli",
                               .shadow = "img_di",
                               .picture = "img_jiangli",
                               .frame = "img_kuang",
                               .marker = "img_suipian"},
                              "cav_suofang") {
    constexpr float kNameShift = 10;
    ui::MoveBy(GetUI("lbl_jiangli"), kNameShift, 0);
    SetIsClickScale(true);
    ClickableNode()->OnTouchClick.Add([this](const auto&) {
        app::MusicMgr::Instance().PlayUIEffectMusic("ui_anniu");
        ShowItemUI();
    });
}

void PvEAwardItem::SetAward(const Ref<data::DropItemInfo>& award) {
    award_ = award;
    SetItem(award);
    // A single thing shows its bare name; three of them read "name×3".
    const std::string name = award->num < 2 ? award->name : FormatText("{0}×{1}", award->name, award->num);
    // The colour is read from the box after SetItem has given it the award, so that call must stay
    // first.
    ui::Controls(Root()).SetText("lbl_jiangli", name, ui::QualityTextColor(Quality()));
}

void PvEAwardItem::ShowItemUI() const {
    const data::GameConfigManager& tables = data::GameConfigManager::Instance();
    const std::string& id = award_->ID;
    // Asked before the item types, so a chest opens the chest's window whatever its type says. It
    // goes to the script by ID, with no table row fetched here.
    if (award_->IsChest()) {
        ui::Script::Global("HeroCardDetailModule").Call("ShowChestInfoUI", Msg(PVE, "pve_tip_22"), id);
    } else if (award_->ItemType == protocol::ItemType::EquipItemType) {
        const auto row = tables.equipConfig->GetEquipById(id);
        if (row) ui::Script::Module("script.common.CommonEquipInfoView").CallOnNew("ShowEquipConfig", row);
    } else if (award_->ItemType == protocol::ItemType::FormationBuffItemType) {
        const auto row = data::FormationConfigManager::Instance().GetFormationBuffByID(id);
        if (row) MakeRef<ui::CommonFormationBuffUI>(row)->Show();
    } else if (const auto row = tables.propsConfig->QueryPropsById(id)) {
        MakeRef<ui::CommonItemInfoUI>(row, data::CurrentItems().GetItemNum(id), true)->Show();
    }
}

}  // namespace tarvex::game
