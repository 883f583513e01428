/*
 * Runs two naming dialogs on a base that owns the name input and a table of buttons for the
 * keyboard focus. Once the layout is loaded, InitControls binds the input and marks the form open.
 * Requests go to RoleSession with callbacks that hold the form weakly and reach it through IfOpen.
 * What the server has agreed to is written to the current role in those callbacks, whether or not
 * the form is still there.
 */
#include "game/features/profile/naming_forms.h"

#include "app/lang_manager.h"
#include "app/lua/lua_support.h"
#include "core/text/strings.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/role_tables.h"
#include "game/navigation/guide_util.h"
#include "game/navigation/role_report.h"
#include "game/navigation/screen_view.h"
#include "game/session/services/role_session.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/tip.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "ui/render/stage/loading.h"

namespace tarvex::game {
namespace {

using namespace ui;
using app::LangManager;
using app::LangMsgType;
using data::CurrentRole;
using engine::Key;
using rpc::RoleSession;

constexpr int kFemale = 0, kMale = 1;
constexpr int kLongestName = 8;
constexpr int kLongestInviteCode = 10;
constexpr uint32_t kOpaqueBlack = 255;
constexpr float kPressedScale = 0.9f;
constexpr const char* kNamingStep = "GUIDE_INDEX_GOTHERO";

void ToastRoleText(const char* key) {
    Tip::Toast(LangManager::GetMsg(LangMsgType::ROLE, key));
}

Ref<UITextInput> NameInput(const UICompment& root, const char* name, int longest) {
    const auto input = RequireUI<UITextInput>(root, name);
    input->SetInputType(UITextInput::KeyBoardType::NamePhonePad);
    input->SetMaxLength(longest);
    return input;
}

/// Replies may come after a change of screens has disposed the form.
template <class Form>
Ref<Form> IfOpen(const Weak<Form>& weak) {
    // A closed or disposed form can still be referenced elsewhere, so a successful lock is not
    // enough to go on.
    const Ref<Form> form = weak.Lock();
    return form && form->uiOpen && !form->IsDispose() ? form : nullptr;
}

// Held weakly, so this entry does not keep a closed form alive. The next PlayerNameUI to be set up
// replaces it.
Weak<PlayerNameUI>& LastNamingForm() {
    return Singleton<Weak<PlayerNameUI>>::Get();
}

// Takes the name and sex as they were when the request was sent, so a choice made while waiting
// does not end up in the role.
void NameTheLord(const std::string& name, int sex, const std::string& head) {
    CurrentRole().roleView->headImg = head;
    CurrentRole().roleView->sex = sex;
    data::GameConfigManager::Instance().roleConfig->loadRoleHeadConfig(sex);
    CurrentRole().Rename(name);
    ToastRoleText("r_rename_2");
}

// Only once the server has the name: a player who was refused, and restarts, must be asked again.
void GoOnWithTutorial() {
    // The step is completed only while it is still due, but the next part of the tutorial is shown
    // in either case.
    if (GuideUtil::need_guide(kNamingStep)) {
        app::LuaSupport::CallLuaModuleMethod("GuideUtil", "completeGuide",
                                             {GuideUtil::GetGuideConstantsInt(kNamingStep)});
    }
    app::LuaSupport::CallLuaClassMethod("script.State.StateGuide.GuideHeroGot", "Show");
}

}  // namespace

// ---- NamingForm ----

void NamingForm::InitControls(const char* keyboardButton) {
    // The lookups start from root, so the layout must be loaded. uiOpen is set last, after the
    // input and the first focus are ready, because OnKeyUp ignores keys until then.
    txtName = NameInput(*root, "ipt_srname", kLongestName);
    OnTap(keyboardButton, [this] { txtName->TouchClick({}); });
    selectTargetBtn(currentSelect_, true);
    uiOpen = true;
}

void NamingForm::OnTap(const char* button, std::function<void()> action) {
    RequireUI(*root, button)->OnTouchClick.Set([action = std::move(action)](const Ref<DisplayNode>&) { action(); });
}

std::optional<std::string> NamingForm::TypedName() const {
    std::string name(Trim(txtName->Text()));
    if (!name.empty()) return name;
    ToastRoleText("r_rename_1");
    return std::nullopt;
}

void NamingForm::selectTargetBtn(int targetId, bool flag) {
    RequireUI<UETextButton>(*root, buttons_[targetId].name)->setFocus(flag);
}

void NamingForm::OnKeyUp(Key keyNum) {
    // Escape or a button's handler may close the form while this method runs. The extra reference
    // keeps it alive until the return.
    const auto keepAlive = Self();
    if (!uiOpen || IsDispose()) return;
    if (keyNum == Key::Escape) return OnEscape();
    if (keyNum == Key::Space) {
        const auto button = RequireUI(*root, buttons_[currentSelect_].name);
        // Space runs the same handler as a tap, with the button itself as the sender.
        return button->OnTouchClick(button);
    }
    if (keyNum < Key::Up || keyNum > Key::Left) return;
    // Relies on the key codes for Up, Down, Right and Left following each other in that order, as
    // the table's entries do. With the focus on btn_man (1), Right has offset 2 and leads to 2,
    // btn_nv.
    const int next = buttons_[currentSelect_].neighbours[static_cast<int>(keyNum) - static_cast<int>(Key::Up)];
    if (next == currentSelect_) return;
    // The exchange stores the new index and hands back the old one, so the old button loses its
    // focus before the new one gets it.
    selectTargetBtn(std::exchange(currentSelect_, next), false);
    selectTargetBtn(next, true);
}

void NamingForm::Close() {
    // Cleared before the base closes, so that a reply or key arriving from here on already finds
    // the form shut.
    uiOpen = false;
    VxUIFormBase::Close();
}

// ---- PlayerNameUI ----

namespace {

// An index that points to its own entry leaves the focus where it is: from btn_queding (3) only Up
// leads away, to btn_man (1). The form keeps a span over this table and no copy, so the table must
// outlive it. Reordering the entries means renumbering the neighbours and kManButton.
constexpr NamingForm::Button kNamingButtons[] = {{"btn_suiji", {0, 2, 0, 4}},
                                                 {"btn_man", {4, 3, 2, 1}},
                                                 {"btn_nv", {0, 3, 2, 1}},
                                                 {"btn_queding", {1, 3, 3, 3}},
                                                 {"btn_sname", {0, 1, 0, 4}}};
constexpr int kManButton = 1;

std::string InviteHint() {
    return LangManager::GetMsg(LangMsgType::STATE, "state_542");
}

}  // namespace

// Null when no such form has been set up, or when the last one is closed or disposed.
Ref<PlayerNameUI> PlayerNameUI::selfVxUI() {
    return IfOpen(LastNamingForm());
}

PlayerNameUI::PlayerNameUI() : NamingForm(kNamingButtons, kManButton), sex_(kMale) {}

void PlayerNameUI::Init() {
    LoadFromFile("/ui_edit/xml/tarvex/main/ui_main_qimingzi.gui.xml", true);
    SetIsFullScreen(false);
    AddOpacity(kOpaqueBlack);
    RequireUI<UETextButton>(*root, "btn_suiji")->SetSelectOffsetFlag(false);
    InitControls("btn_sname");
    txtName->SetText({});
    InitInviteCode();

    OnTap("btn_queding", [this] { ReqRename(); });
    OnTap("btn_suiji", [this] { ReqRandomName(); });
    OnTap("btn_man", [this] { ChooseSex(kMale); });
    OnTap("btn_nv", [this] { ChooseSex(kFemale); });
    // Goes through the same path as a tap, so the marker agrees with sex_ before the first name is
    // requested for that sex.
    ChooseSex(sex_);
    LastNamingForm() = WeakTo(this);
    ScreenView::GiveKeysFirstTo(WeakTo(this));
    ReqRandomName();
}

// The field is never shown, but the server still expects its text.
void PlayerNameUI::InitInviteCode() {
    txtInviteCode_ = NameInput(*root, "ipt_sryaoqingma", kLongestInviteCode);
    for (const char* part : {"ipt_sryaoqingma", "img_yaoqingmadi", "lbl_tishi3"}) ShowPart(root->GetUI(part), false);
}

std::string PlayerNameUI::InviteCode() const {
    const std::string code(Trim(txtInviteCode_->Text()));
    // Text equal to the hint counts as no code, so the hint is not sent as if the player had typed
    // it.
    return code == InviteHint() ? std::string() : code;
}

// Affects later requests only. A name already proposed for the other sex stays in the input until
// a new one is asked for.
void PlayerNameUI::ChooseSex(int sex) {
    sex_ = sex;
    ShowPart(root->GetUI("img_nanxz"), sex == kMale);
    ShowPart(root->GetUI("img_nvxz"), sex != kMale);
}

void PlayerNameUI::ReqRandomName() {
    const engine::Handle<Loading> loading = Loading::StartLoading();
    RoleSession::RandomName(sex_, [weak = WeakTo(this), loading](const Ref<protocol::Property>& proposal) {
        // Stopped before the form is looked up, so that the indicator also goes away when the form
        // has been closed in the meantime.
        if (loading) loading->Stop();
        if (const auto form = IfOpen(weak)) form->txtName->SetText(proposal->code);
    });
}

void PlayerNameUI::ReqRename() {
    const std::optional<std::string> name = TypedName();
    if (!name) return;
    RoleSession::SetName(*name, sex_, InviteCode(),
                         [weak = WeakTo(this), name = *name, sex = sex_](const std::string& head) {
                             // Only the closing depends on the form; the other steps also run when
                             // it has gone. The role gets its new name before it is reported and
                             // before the tutorial goes on.
                             NameTheLord(name, sex, head);
                             if (const auto form = IfOpen(weak)) form->Close();
                             ReportRole(app::UserExtraData::TYPE_CREATE_ROLE);
                             GoOnWithTutorial();
                         });
}

// ---- PlayerRenameUI ----

namespace {

// Forms a square: btn_namedi and btn_suiji above, btn_queding and btn_quxiao below. Down from
// btn_suiji (1) therefore leads to 3, btn_quxiao. Here too the indexes, including kConfirmButton,
// follow the order of the entries.
constexpr NamingForm::Button kRenameButtons[] = {{"btn_namedi", {0, 2, 1, 0}},
                                                 {"btn_suiji", {1, 3, 1, 0}},
                                                 {"btn_queding", {0, 2, 3, 2}},
                                                 {"btn_quxiao", {1, 3, 3, 2}}};
constexpr int kConfirmButton = 2;

}  // namespace

PlayerRenameUI::PlayerRenameUI() : NamingForm(kRenameButtons, kConfirmButton) {}

void PlayerRenameUI::Init() {
    LoadFromFile("/ui_edit/xml/tarvex/main/ui_main_gaimingzi.gui.xml", true);
    SetIsFullScreen(false);
    SetIsClickClose(true);
    AddOpacity();
}

void PlayerRenameUI::OnInit() {
    InitControls("btn_namedi");
    for (const char* button : {"btn_guanbi", "btn_quxiao"}) OnTap(button, [this] { Close(); });
    OnTap("btn_queding", [this] { ReqRename(); });
    OnTap("btn_suiji", [this] { ReqRandomName(false); });
    RequireUI<UETextButton>(*root, "btn_suiji")->SetTouchScale(kPressedScale);
    // This first request is made for the price; the name that comes with it is dropped in favour
    // of the present one.
    ReqRandomName(true);
}

void PlayerRenameUI::ReqRandomName(bool showOld) {
    RoleSession::RandomName(
        CurrentRole().roleView->sex, [weak = WeakTo(this), showOld](const Ref<protocol::Property>& proposal) {
            // The present name is read when the reply arrives, so a change made while waiting is
            // shown.
            if (const auto form = IfOpen(weak))
                form->UpdateUI(showOld ? CurrentRole().roleView->name : proposal->code, proposal->value);
        });
}

void PlayerRenameUI::UpdateUI(const std::string& name, int price) {
    txtName->SetText(name);
    RequireUI<UILabel>(*root, "lbl_yuanbao1")
        ->SetText(price == 0 ? LangManager::GetMsg(LangMsgType::MAIN, "renamefree") : std::to_string(price));
    // Set on each update, not just hidden once, because a free proposal may be followed by one
    // that has a price.
    for (const char* part : {"lbl_yuanbao2", "img_ybtu"}) ShowPart(root->GetUI(part), price != 0);
}

void PlayerRenameUI::ReqRename() {
    const std::optional<std::string> name = TypedName();
    if (!name) return;
    RoleSession::Rename(*name, [weak = WeakTo(this), name = *name] {
        // The server has already done the rename, so the role is updated even if the form was
        // closed while waiting.
        CurrentRole().Rename(name);
        if (const auto form = IfOpen(weak)) form->Close();
        ToastRoleText("r_rename_0");
    });
}

}  // namespace tarvex::game
