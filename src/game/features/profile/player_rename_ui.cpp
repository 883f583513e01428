/*
 * Opens with the present name in the input and requests a proposal to learn the price. The random
 * button requests another and takes its name as well, while confirming sends the typed text and,
 * on success, updates the role and closes the form.
 */
#include "game/features/profile/player_rename_ui.h"

#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/features/profile/name_input.h"
#include "game/session/services/role_session.h"

namespace tarvex::game {

using data::CurrentRole;
using rpc::RoleSession;

void PlayerRenameUI::OnInit() {
    InitNameInput(*this, "btn_namedi");
    SetText(kNameInput, CurrentRole().roleView->name);
    Get<ui::UETextButton>("btn_suiji")->SetTouchScale(0.9f);
    OnTap("btn_suiji", [this] { ReqRandomName(false); });
    OnTap("btn_queding", [this] { ReqRename(); });
    OnTap({"btn_guanbi", "btn_quxiao"}, [this] { Close(); });
    Focus().Row({"btn_namedi", "btn_suiji"}).Row({"btn_queding", "btn_quxiao"});
    Focus().Column({"btn_namedi", "btn_queding"}).Column({"btn_suiji", "btn_quxiao"}).MoveTo("btn_queding");
    ReqRandomName(true);
    OnReload([this] { ReqRandomName(true); });  // a rename whose answer was lost may have been done
}

void PlayerRenameUI::ReqRandomName(bool showOld) {
    const auto show = [this, showOld](const Ref<protocol::Property>& offer) {
        if (!showOld) SetText(kNameInput, offer->code);
        SetText("lbl_yuanbao1", offer->value == 0 ? Msg(MAIN, "renamefree") : ToText(offer->value));
        // Shown or hidden on each reply, because a free offer may be followed by one with a price.
        SetShown({"lbl_yuanbao2", "img_ybtu"}, offer->value != 0);
    };
    RoleSession::RandomName(CurrentRole().roleView->sex, WhileOpen(show));
}

void PlayerRenameUI::ReqRename() {
    const std::string name = TypedName(*this);
    // Holds a copy of the name and nothing of the form, so the role can be renamed without it.
    const auto rename = [name] {
        CurrentRole().Rename(name);
        ui::Toast(ROLE, "r_rename_0");
    };
    // For an empty name TypedName has already told the player, so nothing is sent.
    if (!name.empty()) RoleSession::Rename(name, OnReply(rename, [this] { Close(); }));
}

}  // namespace tarvex::game
