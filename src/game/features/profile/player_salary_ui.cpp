/*
 * Reads the rank's money and chest from the role as the form opens, shows them, and has the server
 * pay them on a tap. The reply books the salary through an action obtained from the profile.
 */
#include "game/features/profile/player_salary_ui.h"

#include "app/sound/music_mgr.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/props_tables.h"
#include "game/features/profile/player_ui.h"
#include "game/session/services/role_session.h"
#include "game/toolkit/icons/item_icons.h"

namespace tarvex::game {

PlayerSalaryUI::PlayerSalaryUI(PlayerUI& parent)
    : Form("tanchuang/ui_tanchuang_mengjiangli", kPopup | kDimmed | kClosesOnOutsideTap),
      bookSalary_(parent.SalaryBooking()) {}

void PlayerSalaryUI::OnInit() {
    moneyNum_ = data::CurrentRole().getRankMoney();
    chest_ = data::CurrentRole().getRankSalaryItem2();
    // A rank may have no chest; then its icon and count are left as the layout has them.
    if (chest_) {
        Put("cav_baoxiang", MakeRef<ui::VxUIShadowIcon64>())->SetItem(chest_);
        SetText("lbl_huodeshuzi2", fmt::format("×{}", chest_->num));
    }
    SetText("lbl_huodeshuzi1", fmt::format("×{}", moneyNum_));
    SetMarkup("tbh_wenzi", "<font size='22' color='ffffffff'>" + Msg(ROLE, "r_tip_9") + "</font>");
    OnTap("btn_quxiaoanniu", [this] { ReqGetSalary(); });
}

void PlayerSalaryUI::ReqGetSalary() {
    // Copies the action and the amounts, so booking and announcing use the values that were shown
    // and need nothing from the form.
    const auto receive = [book = bookSalary_, money = moneyNum_, chest = chest_] {
        book();
        app::MusicMgr::Instance().PlayUIEffectMusic("ui_maiwupin");
        const ui::Script tips = ui::Script::Global("BubbleItemTips");
        tips.Call("Show", "rmby", money);
        if (chest) tips.Call("Show", chest->ID, chest->num);
    };
    rpc::RoleSession::GetSalary(OnReply(receive, [this] { Close(); }));
}

}  // namespace tarvex::game
