/*
 * Shows the role's name, level, rank and salary, and opens further windows from there. OnInit
 * binds taps, keys and the watchers that redraw a part when its value in the role's data changes;
 * OnShow then brings the salary state and the countdown up to date. What is drawn is read from the
 * role's shared data, so a paid salary or a new level changes that data first and the display
 * follows. Server replies can outlive the form, so their callbacks go through wrappers such as
 * WhileOpen or hold copies.
 */
#include "game/features/profile/player_ui.h"

#include "app/sdk/vx_sdk_wrapper.h"
#include "app/sound/music_mgr.h"
#include "core/reflection/describe.h"
#include "game/data/constants.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/props_tables.h"
#include "game/data/tables/role_tables.h"
#include "game/features/profile/broadcast_ui.h"
#include "game/features/profile/head_pickers.h"
#include "game/features/profile/level_cap.h"
#include "game/features/profile/player_rename_ui.h"
#include "game/features/profile/player_setting_ui.h"
#include "game/features/profile/profile.h"
#include "game/features/profile/rank_tip.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/tutorial_steps.h"
#include "game/protocol/campaign_records.h"
#include "game/session/game_session.h"
#include "game/session/screen_names.h"
#include "game/session/services/role_session.h"
#include "game/session/services/trade_sessions.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/script_windows.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/toolkit_events.h"
#include "platform/engine/engine.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

using namespace ui;
using data::CurrentRole;
using data::RoleData;

// OnShow offers this step and ReqLevelUp completes it, so both must use the same name.
constexpr const char* kManualLevelStep = "GUIDE_INDEX_LVL_UP_BY_HAND";
constexpr const char* kSalaryButton = "btn_lingqufenglu2";
constexpr const char* kRankIcon = "cav_guanyinkuang";
constexpr const char* kBonusHint = "tbh_eWaiJingYanTips";

// Fetched afresh on each call, so that a late reply works on the role's present view. The view
// must not be null here.
protocol::RoleView& Role() {
    return *CurrentRole().roleView;
}

std::vector<Ref<protocol::ItemView>> SalaryItems() {
    std::vector<Ref<protocol::ItemView>> items;
    const auto add = [&](const std::string& templateId, int count) {
        const auto item = items.emplace_back(MakeRef<protocol::ItemView>());
        item->templateId = templateId;
        item->num = count;
    };
    add("rmby", CurrentRole().getRankMoney());
    // The gift may be null, and the list then holds the money alone. With 500 in money and a gift
    // of 2, it has two entries whose num is 500 and 2.
    if (const auto gift = CurrentRole().getRankSalaryItem2()) add(gift->ID, gift->num);
    return items;
}

}  // namespace

void PlayerUI::Describe() {
    using T = PlayerUI;
    // These strings are the names by which members are looked up, so they must stay as they are
    // even if a C++ member is renamed.
    Class<T, VxUIFormBase>("PlayerUI")
        .Field("changeHead", &T::changeHead)
        .Field("changeSalaryStatus", &T::changeSalaryStatus)
        .Method("stopLongTouch", &T::stopLongTouch)
        .Method("UpdateSalaryBtnState", &T::UpdateSalaryBtnState)
        .Method("ReqGetSalary", &T::ReqGetSalary)
        .Method("UpdateSalaryState", &T::UpdateSalaryState)
        .Method("UpdateCD", &T::UpdateCD)
        .Method("OpenSettingsUI", &T::OpenSettingsUI);
}

PlayerUI::PlayerUI() : Form("zhugong/ui_zhugong_touxiangtankuang", kPopup | kDimmed | kAtOnce | kClosesOnOutsideTap) {}

void PlayerUI::OnInit() {
    root->SetTouchPassHere(true);
    BindButtons();
    BindKeys();
    Watch(&RoleData::OnNameChange, [this] { SetText("lbl_wanjiaming", Role().name); });
    Watch(&RoleData::OnRoleLevelChange, [this] { ShowLevel(); });
    // The experience line also shows what the next level needs, so a change of level or of
    // experience redraws all of it.
    Follow(&RoleData::OnExpChange, [this] { ShowLevel(); });
    Watch(&RoleData::OnRoleRankChange, [this] { ShowRank(); });
    Follow(ToolkitEvents::Instance().LevelUpShown, [this] { stopLongTouch(); });
    ShowHead();
    AskForCatchUpBonus();
}

void PlayerUI::BindButtons() {
    // The label has to match Quit, which opens the account center instead of leaving when there is
    // one.
    if (app::VxSDKWrapper::Instance().HasAccountCenter()) SetText("btn_tuichuyouxi", Msg(STATE, "state_544"));
    OnPress(kRankIcon, [this](bool pressed) { ShowRankTip(pressed); });
    OnTap("btn_guanbi2", [this] { Close(); });
    OnTap("btn_tuichuyouxi", [this] { Quit(); });
    OnTap("btn_qiehuanzhanghao", [] { ScreenViewMgr::Instance().Replace(kLoginScreen, {true}); });
    OnTap("btn_xitongshezhi", [this] { OpenSettingsUI(); });
    OnTap("btn_gaiming", [this] { rename_ = OpenChild<PlayerRenameUI>(); });
    OnTap("btn_gonggao", [this] { OpenBoard(); });
    OnTap("btn_shoudongshengji", [this] { ReqLevelUp(); });
    OnTap("btn_xiugaitouxiang", [this] { OpenPicker(MakeRef<PlayerChangeHeadUI>()); });
    OnTap("btn_xiugaibiankuang", [this] { OpenPicker(MakeRef<PlayerChangeHeadFrameUI>()); });
    // A tap on the head is passed on as a press of the button, so both ways open the same picker.
    OnTap("btn_touxiangquan", [this] {
        app::MusicMgr::Instance().PlayUIEffectMusic("ui_anniu", app::ObjectPoolType::CONSTANT);
        Press("btn_xiugaitouxiang");
    });
    // The window is kept in pills_ because stopLongTouch notifies its table and OnClose closes it.
    OnTap("btn_zengjiaweiwang",
          [this] { pills_ = Adopt(Script::Module("script.State.StateEatPills.RoleEatUI").Call("ShowByCSharp")); });
    OnTap(kSalaryButton, [this] {
        // With no salary left, the state is redrawn and a message explains it; no request is sent.
        if (Role().remainSalaryTimes > 0) return ReqGetSalary();
        UpdateSalaryState();
        Toast(ROLE, "f_salary_1");
    });
}

void PlayerUI::BindKeys() {
    // Grey, it still says why there is nothing to collect.
    Focus().Add({{.name = kSalaryButton, .press = [this] { Press(kSalaryButton); }}});
    // The column below runs through btn_zengjiaweiwang, so its two neighbours in the row need
    // their own ways up and down.
    Focus().Add({{.name = "btn_xiugaitouxiang", .up = "btn_gaiming", .down = kSalaryButton},
                 {.name = "btn_xiugaibiankuang", .up = "btn_gaiming", .down = kSalaryButton},
                 {.name = "btn_gonggao", .up = kSalaryButton, .left = "btn_qiehuanzhanghao"}});
    Focus().Row({"btn_xiugaitouxiang", "btn_xiugaibiankuang", "btn_zengjiaweiwang"});
    Focus().Row({"btn_gonggao", "btn_qiehuanzhanghao"});
    Focus().Column({"btn_gaiming", "btn_zengjiaweiwang", kSalaryButton, "btn_qiehuanzhanghao"}).MoveTo("btn_gaiming");
}

void PlayerUI::OnShow() {
    Form::OnShow();
    SetText("lbl_bianhao2", Role().supportId);
    UpdateSalaryState();
    // A new day can change how many salaries remain while the form stays open.
    Follow(rpc::GameSession::Instance().OnNewDay, [this] { UpdateSalaryState(); });
    OnReload([this] { UpdateSalaryState(); });
    // The first call draws the countdown at once. The timer is started only if there is a cap
    // still to come.
    if (!UpdateCD()) Every(1, [this] { UpdateCD(); });
    if (CanLevelUpByHand()) ShowStepIfDue(kManualLevelStep, "lvl_up_levelup", root);
}

void PlayerUI::OnClose() {
    Form::OnClose();
    pills_.Close();
    rename_.Close();
}

// ---- What it shows ----

void PlayerUI::ShowLevel() {
    SetText("lbl_dengji2", Role().level);
    SetText("lbl_weiwang2", fmt::format("{}/{}", Role().exp, CurrentRole().GetLevelupNeedExp()));
    SetShown("btn_shoudongshengji", !CurrentRole().IsAutoLevelUp());
    // Stricter than the button above, which is shown even while experience is lacking. The
    // highlight waits until a level can really be taken.
    SetShown("img_levelup_tx", CanLevelUpByHand());
}

void PlayerUI::ShowRank() {
    PutImage(Get(kRankIcon), CurrentRole().getRankIcon());
    const std::string rank = CurrentRole().getRankName();
    SetText("lbl_guanjie2", rank);
    SetText("lbl_fenglu2", Msg(ROLE, "f_salary_2", CurrentRole().getRankMoney()));
    const Value color = Script::Module("script.State.StateMonthBattle.MonthBattleMainUI").Call("GetNameColor", rank);
    // The script may have no colour for this rank, and the label then keeps the one it has.
    if (!color.IsNull()) SetColor("lbl_guanjie2", UIUtils::ParseColorRGBAFromHtml(color.ToString()));
}

void PlayerUI::ShowHead() {
    const auto holder = Get<UECanvas>("cav_touxiangquan");
    UIUtils::setHeadImg96(holder);
    holder->SetEnableChildren(false);
}

void PlayerUI::ShowRankTip(bool shown) {
    constexpr float kOverlap = 20, kGap = 10;
    // The old tip is taken out first in either case, so a second press without a release never
    // leaves two tips.
    if (const Ref<DisplayNode> old = std::exchange(rankTip_, {})) old->RemoveFromParent(true);
    if (!shown) return;
    const auto icon = Get(kRankIcon);
    rankTip_ = MakeRef<RankTip>(Msg(ROLE, "r_tip_0"));
    // With an icon at x 100 and y 200 that is 60 wide, and a tip 50 high, the tip lands at x 140
    // and y 140: it overlaps the icon's right edge by 20 and ends 10 above it.
    rankTip_->SetX(icon->X() + icon->Width() - kOverlap);
    rankTip_->SetY(icon->Y() - rankTip_->Bounds()->height - kGap);
    // The position was worked out from the icon's own coordinates, so the tip must share the
    // icon's parent.
    icon->Parent()->AddChild(rankTip_);
}

void PlayerUI::AskForCatchUpBonus() {
    // Hidden until the reply arrives, and it stays hidden if the role is less than one level
    // behind.
    SetShown(kBonusHint, false);
    rpc::EventsSession::levelWealInfo(WhileOpen([this](const Ref<protocol::LevelWealView>& bonus) {
        if (bonus->levelDiffer < 1) return;
        SetShown(kBonusHint, true);
        SetMarkup(kBonusHint, Msg(ROLE, "r_tip_23", bonus->levelDiffer, bonus->wealNum), RichTextAnchor::taCENTER);
    }));
}

// A missing or empty schedule hides the countdown and counts as over, so OnShow starts no timer
// for it.
bool PlayerUI::UpdateCD() {
    const auto& caps = data::GameConfigManager::Instance().roleConfig->levelOpenConfig;
    const bool hasSchedule = caps && !caps->LevelUpDays.empty();
    SetShown("tbh_daojishi", hasSchedule);
    if (!hasSchedule) return true;
    const data::GameDataManager& player = data::GameDataManager::Instance();
    // The schedule is measured from the opening of the server, so the time passed since then is
    // handed over, not the time of day.
    const LevelCapNotice notice = NoticeOfLevelCap(*caps, player.serverTime() - player.serverOpenTime);
    SetMarkup("tbh_daojishi", "<font size='24' face='Helvetica' color='ffffffff'>" + notice.text + "</font>",
              RichTextAnchor::taCENTER);
    return notice.isOver;
}

// ---- Level and salary ----

void PlayerUI::ReqLevelUp() {
    const auto nextLevel = MakeRef<protocol::Property>();
    nextLevel->code = data::Constants::V_LEVEL;
    nextLevel->value = Role().level + 1;
    // The level changes only in the reply: at level 29 the property carries 30, and the role's
    // data stays at 29 until the callback applies it.
    rpc::RoleSession::LevelUp([nextLevel] { CurrentRole().rolePropertyChange(nextLevel); });
    CompleteStepIfDue(kManualLevelStep);
}

void PlayerUI::ReqGetSalary() {
    // The booking must happen even if the form has closed meanwhile, while the chest needs an open
    // form.
    rpc::RoleSession::GetSalary(OnReply(SalaryBooking(), [this] { ShowSalaryChest(); }));
}

PlayerUI::Action PlayerUI::SalaryBooking() {
    // Captures no bare pointer to the form: the redraw is guarded by WhileOpen and the opener's
    // handler is copied.
    return [redraw = WhileOpen([this] { UpdateSalaryState(); }), tellOpener = changeSalaryStatus] {
        // Comes before the redraw, which reads this count. Going from 1 to 0 hides the mark and
        // disables the button.
        --Role().remainSalaryTimes;
        redraw();
        if (tellOpener) tellOpener();
    };
}

void PlayerUI::ShowSalaryChest() {
    const ChildWindow chest(Value(showChestInfo(ToValue(SalaryItems()))));
    // Without a chest window there would be nothing whose closing brings the form back, so it is
    // not hidden.
    if (!chest) return;
    SetVisible(false);
    Adopt(chest, [this] { SetVisible(true); });
}

void PlayerUI::UpdateSalaryState() {
    SetShown("img_lingqufenglu3", Role().remainSalaryTimes > 0);
    UpdateSalaryBtnState();
}

void PlayerUI::UpdateSalaryBtnState() {
    // The exact opposite of the condition for the mark in UpdateSalaryState, so mark and button
    // cannot disagree.
    Get(kSalaryButton)->SetDisable(Role().remainSalaryTimes <= 0);
}

// ---- Other windows ----

void PlayerUI::OpenSettingsUI() {
    OpenChild<PlayerSettingUI>();
}

void PlayerUI::OpenPicker(const Ref<HeadPicker>& picker) {
    // Both handlers are set before the picker is shown. Closing it brings back the profile, which
    // is hidden below.
    picker->closeHandler = WhileOpen([this] { SetVisible(true); });
    // The opener is told of a new head even when the profile has closed; only the redraw here
    // depends on the form.
    picker->setHeadHandler = OnReply(
        [tellOpener = changeHead] {
            if (tellOpener) tellOpener();
        },
        [this] { ShowHead(); });
    picker->Show();
    Adopt(picker);
    SetVisible(false);
}

void PlayerUI::OpenBoard() {
    const auto board = MakeRef<BroadcastUI>();
    // The board is adopted when it reports that it has been shown, not right after the call to
    // Show.
    board->onShown = WhileOpen([this](const Ref<BroadcastUI>& shown) { Adopt(shown); });
    board->Show();
}

void PlayerUI::Quit() {
    const app::VxSDKWrapper& sdk = app::VxSDKWrapper::Instance();
    // The order matters: the account center comes first, then the SDK's own exit, and only without
    // both does the form ask for itself.
    if (sdk.HasAccountCenter()) return sdk.ShowAccountCenter();
    if (sdk.IsUseSDKExit()) return sdk.Exit();
    // A second press while the question is open takes it away instead of stacking another.
    if (quitDialog_) return quitDialog_.Close();

    // The tutorial's overlay lets touches through to an alert.
    const bool hadAlert = std::exchange(UETutoialSystem::GetInstance().HasAlertUI, true);
    quitDialog_ = ComfirmPop::Popup(Msg(ROLE, "r_quit"), Msg(ROLE, "r_quit_confirm"), [hadAlert](bool ok) {
        if (ok) return engine::Engine::Current().Quit();
        // After a refusal the mark is cleared only if this dialog had set it. If another alert was
        // already up, it stays true.
        if (!hadAlert) UETutoialSystem::GetInstance().HasAlertUI = false;
    });
}

}  // namespace tarvex::game
