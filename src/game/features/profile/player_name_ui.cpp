/*
 * Asks for the lord's first name and carries the player on into the tutorial once the server has
 * it. OnInit wires the buttons and the focus and requests a first proposal, and ReqRename sends
 * what was typed. Success can show in two ways, as the reply to that request or as a changed name
 * after a reload, and both end in GoOnAs.
 */
#include "game/features/profile/player_name_ui.h"

#include "core/text/strings.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/role_tables.h"
#include "game/features/profile/name_input.h"
#include "game/navigation/role_report.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/services/role_session.h"
#include "ui/render/stage/loading.h"

namespace tarvex::game {
namespace {

using namespace ui;
using data::CurrentRole;
using rpc::RoleSession;

constexpr int kFemale = 0, kMale = 1;
constexpr uint32_t kOpaqueBlack = 255;
constexpr const char* kInviteInput = "ipt_sryaoqingma";

void NameTheLord(const std::string& name, const std::string& head) {
    CurrentRole().roleView->headImg = head;
    data::GameConfigManager::Instance().roleConfig->loadRoleHeadConfig(CurrentRole().roleView->sex);
    CurrentRole().Rename(name);
    Toast(ROLE, "r_rename_2");
}

// Only once the server has the name: a player who was refused, and restarts, must be asked again.
void GoOnWithTutorial() {
    CompleteStepIfDue("GUIDE_INDEX_GOTHERO");
    Script::Module("script.State.StateGuide.GuideHeroGot").CallOnNew("Show");
}

// The way to close is passed in because the callers differ: the reply may come after the form has
// gone and brings a guarded action, while the reload handler closes directly.
void GoOnAs(const std::string& name, const std::string& head, const std::function<void()>& closeForm) {
    NameTheLord(name, head);
    closeForm();
    ReportRole(app::UserExtraData::TYPE_CREATE_ROLE);
    GoOnWithTutorial();
}

}  // namespace

PlayerNameUI::PlayerNameUI() : Form("main/ui_main_qimingzi", kPopup | kAtOnce), sex_(kMale) {}

void PlayerNameUI::OnInit() {
    AddOpacity(kOpaqueBlack);
    InitNameInput(*this, "btn_sname");
    // The invitation's field is never shown, but the server still expects its text.
    SetShown({kInviteInput, "img_yaoqingmadi", "lbl_tishi3"}, false);
    Get<UETextButton>("btn_suiji")->SetSelectOffsetFlag(false);

    OnTap("btn_queding", [this] { ReqRename(); });
    OnTap("btn_suiji", [this] { ReqRandomName(); });
    OnTap("btn_man", [this] { ChooseSex(kMale); });
    OnTap("btn_nv", [this] { ChooseSex(kFemale); });
    // Adds exits that the rows and columns below do not give. Down from btn_nv leads to
    // btn_queding, though Up from there returns to btn_man, its neighbour in the column.
    Focus().Add({{.name = "btn_nv", .down = "btn_queding"}, {.name = "btn_sname", .up = "btn_suiji"}});
    Focus().Row({"btn_sname", "btn_suiji"}).Row({"btn_man", "btn_nv"});
    Focus().Column({"btn_suiji", "btn_nv"}).Column({"btn_sname", "btn_man", "btn_queding"});

    // The server may have accepted a name although its answer was lost.
    OnReload([this, formerName = CurrentRole().roleView->name] {
        const protocol::RoleView& role = *CurrentRole().roleView;
        // formerName was copied when the form opened. An unchanged name means that nothing was
        // accepted, and the form stays for another try.
        if (role.name != formerName) GoOnAs(role.name, role.headImg, [this] { CloseAtOnce(); });
    });
    // Comes after the focus stops are set up, because it also moves the focus to the button of the
    // chosen sex.
    ChooseSex(sex_);
    ReqRandomName();
}

void PlayerNameUI::OfferOwnName() {
    const std::string& name = CurrentRole().roleView->name;
    // Without a name of his own, the player keeps what he typed and can correct it.
    if (!name.empty()) SetText(kNameInput, name);
}

std::string PlayerNameUI::InviteCode() const {
    const std::string code(Trim(Get<UITextInput>(kInviteInput)->Text()));
    return code == Msg(STATE, "state_542") ? std::string() : code;
}

void PlayerNameUI::ChooseSex(int sex) {
    sex_ = sex;
    SetShown("img_nanxz", sex == kMale);
    SetShown("img_nvxz", sex != kMale);
    Focus().MoveTo(sex == kMale ? "btn_man" : "btn_nv");
}

void PlayerNameUI::ReqRandomName() {
    // Captures the indicator and not the form, so it does not need the form to be there.
    const auto stopWaiting = [loading = Loading::StartLoading()] {
        if (loading) loading->Stop();
    };
    RoleSession::RandomName(sex_,
                            OnReply(stopWaiting, [this](const auto& offer) { SetText(kNameInput, offer->code); }));
}

void PlayerNameUI::ReqRename() {
    // The wait indicator may go before the answer comes.
    if (!askedName_.expired()) return;
    const auto name = std::make_shared<const std::string>(TypedName(*this));
    if (name->empty()) return;
    // Only this method and the reply's callback own the name. The weak pointer expires when the
    // request drops that callback, which allows the next try with no flag to reset.
    askedName_ = name;
    const auto onNamed = [name, close = WhileOpen([this] { CloseAtOnce(); })](const std::string& head) {
        GoOnAs(*name, head, close);
    };
    RoleSession::SetName(*name, sex_, InviteCode(), onNamed, WhileOpen([this] { OfferOwnName(); }));
}

}  // namespace tarvex::game
