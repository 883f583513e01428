/*
 * Builds the city HUD, joins it to its Lua scripts and handles its buttons and its life cycle.
 * Init loads the layout, then the script menus, then the button handlers, and last slides the
 * activities in and registers the HUD as the current one. Calls into the scripts go through one
 * helper that supplies the receiver and catches errors. Answers that arrive later are wrapped by
 * shown_, which ends when the HUD closes or is disposed. Dispose also drops the script tables,
 * which refer back to the form.
 */
#include "game/shell/hud/main_ui.h"

#include "app/lua/tarvex_lua_engine.h"
#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/features/profile/profile.h"
#include "game/navigation/role_report.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/tutorial_steps.h"
#include "game/protocol/campaign_records.h"
#include "game/session/services/pve_session.h"
#include "game/toolkit/controls/layout_extensions.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/form_panel.h"
#include "game/toolkit/forms/purchase_dialogs.h"
#include "game/toolkit/forms/tip.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game {
namespace {

using namespace ui;
using data::GameDataManager;

constexpr const char* kLayout = "/ui_edit/xml/tarvex/main/ui_main_zhujiemian.gui.xml";
constexpr float kPressedHeadScale = 0.95f;
constexpr float kSlideSeconds = 1;

// The reference is weak, so being registered does not keep a closed HUD alive.
Weak<MainUI>& LastBuilt() {
    return Singleton<Weak<MainUI>>::Get();
}

Value CallIfPresent(const Ref<lua::LuaTable>& table, const std::string& name, const Value& self,
                    std::vector<Value> arguments) {
    Value result;
    if (const auto function = table ? table->GetFunction(name) : nullptr) {
        // The receiver goes in front, as a Lua method expects its self first: dealWithUIEffect
        // with {0, true} is invoked with the menu table, 0 and true.
        arguments.insert(arguments.begin(), self);
        // If the function throws, the assignment never happens and the result stays null.
        CatchAndLog(name, [&] { result = function->Invoke(arguments); });
    }
    return result;
}

void OpenVipScreen() {
    ScreenViewMgr::Instance().NavTo("StateVIP");
}

/// The day's purchases are used up, and a higher VIP level would allow more.
void SuggestVip() {
    const auto onAnswer = [](bool ok) {
        if (!ok) return;
        // The mark is set before the navigation, so it is already there when the VIP screen opens.
        // Without the table the screen opens all the same.
        if (const auto vip = app::TarvexLuaEngine::Lua()->GetTable("DataManager.vip")) vip->Set("changeToVip", true);
        OpenVipScreen();
    };
    ComfirmPop::Popup(Msg(PVE, "pve_tip_51"), Msg(PVE, "pve_tip_52"), onAnswer, false, false, Msg(PVE, "pve_tip_44"),
                      Msg(PVE, "pve_tip_43"));
}

float SlideDistance(int activities) {
    // The first entry needs no shift: 4 activities give 65 * 3 = 195, and a single one gives 0.
    return static_cast<float>(MainUI::kActivityWidth * (activities - 1));
}

}  // namespace

void MainUI::Describe() {
    using T = MainUI;
    // The strings are the names scripts use, so renaming one breaks its callers. Methods that take
    // a key are wrapped because scripts pass it as a plain number.
    Class<T, VxUIFormBase>("MainUI")
        .Field("listener", &T::listener)
        .Field("statusbar", &T::statusbar)
        .Field("eventDispose", &T::eventDispose)
        .StaticProperty("selfVxUI", &T::selfVxUI, &T::SetSelfVxUI)
        .StaticMethod("TouchScale", &T::TouchScale)
        .Method("initVip", &T::initVip)
        .Method("UpdateSalaryState", &T::UpdateSalaryState)
        .Method("OpenPlayerUI", &T::OpenPlayerUI)
        .Method("show_FirstChargeUI", &T::show_FirstChargeUI)
        .Method("dealWithUIEffect", &T::dealWithUIEffect)
        .Method("OnKeyUp_Guide", [](T& self, int keyNum) { return self.OnKeyUp_Guide(Key(keyNum)); })
        .Method("OnKeyUp_MainVip", [](T& self, int keyNum) { return self.OnKeyUp_MainVip(Key(keyNum)); })
        .Method("useUpUIKey", [](T& self, int keyNum) { return self.useUpUIKey(Key(keyNum)); })
        .Method("up_OnKeyUp", [](T& self, int keyNum) { self.up_OnKeyUp(Key(keyNum)); })
        .Method("down_OnKeyUp", [](T& self, int keyNum) { self.down_OnKeyUp(Key(keyNum)); })
        .Method("initMenuSelect", &T::initMenuSelect)
        .Method("initSelect", &T::initSelect)
        .Method("initUpSelect", &T::initUpSelect)
        .Method("getSelectArea", &T::getSelectArea)
        .Method("getDownSelectArea", &T::getDownSelectArea)
        .Method("useUpUIKeyDown", [](T& self, int keyNum) { return self.useUpUIKeyDown(Key(keyNum)); })
        .Method("up_OnKeyDown", [](T& self, int keyNum) { self.up_OnKeyDown(Key(keyNum)); })
        .Method("stopLongTouch", &T::stopLongTouch);
}

Ref<MainUI> MainUI::selfVxUI() {
    const Ref<MainUI> hud = LastBuilt().Lock();
    // A disposed form can still be referenced somewhere, so a successful lock is not enough.
    return hud && !hud->IsDispose() ? hud : nullptr;
}

void MainUI::SetSelfVxUI(const Ref<MainUI>& hud) {
    LastBuilt() = hud;
}

void MainUI::updateChargeBtn() {
    if (const Ref<MainUI> hud = selfVxUI()) hud->CallListener("updateChargeBtn");
}

void MainUI::TouchScale(const Ref<UICompment>& btn, float scale, const Ref<UEImageBoxEx>& target) {
    // The handler holds its target weakly; a strong reference to a button inside its own handler
    // would keep that button alive for good.
    WatchPress(*btn, [weak = Weak<UICompment>(target ? target : btn), scale](bool pressed) {
        const Ref<UICompment> shrinking = weak.Lock();
        if (!shrinking) return;
        const float next = pressed ? scale : 1;
        // It shrinks towards its centre.
        const float margin = (shrinking->ScaleX() - next) / 2;
        // The shift is worked out from the present scale. At a width of 100, a press from 1 to
        // 0.95 moves it by 2.5, the release moves it by -2.5, and a repeated event with no change
        // of scale moves it by 0.
        MoveBy(shrinking, shrinking->Width() * margin, shrinking->Height() * margin);
        ScaleEvenly(*shrinking, next);
    });
}

MainUI::MainUI() {
    SetTouchStopHere(false);
}

// ---- The scripts ----

Value MainUI::CallListener(const std::string& name, Arguments arguments) const {
    return CallIfPresent(listener, name, listener, std::move(arguments));
}

Value MainUI::CallMenu(const std::string& name, Arguments arguments) const {
    return CallIfPresent(mainMenuUI_, name, mainMenuUI_, std::move(arguments));
}

void MainUI::CallMenuHook(const std::string& name, Arguments arguments) const {
    CallIfPresent(mainMenuUI_, name, menu_new_, std::move(arguments));
}

// ---- Building ----

Ref<UILabel> MainUI::Label(std::string_view name) const {
    return RequireUI<UILabel>(*root, name);
}

void MainUI::Init() {
    // Everything below finds its controls by name, so the layout has to be loaded first.
    LoadFromFile(kLayout, false);
    if (GameDataManager::Instance().isIphoneX()) MoveBy(RequireUI(*root, "cav_changjing"), GameDataManager::xgap, 0);
    // The menus come before the buttons, whose wiring clears handlers the scripts may have added,
    // and before the slide, which asks the listener for the number of activities.
    InitMenus();
    InitButtons();
    ShowPart(root->GetUI("cav_kaifu"), false);
    VxUIFormBase::Init();

    // The role's view must be loaded by now, as it is read without a check.
    const protocol::RoleView& role = *data::CurrentRole().roleView;
    setMoneyText(Money::Coins, role.jinbi);
    setMoneyText(Money::Gold, role.yuanbao);
    // This has to be read before the first slide moves the list, because both slides work out
    // their targets from it.
    foldedActivitiesX_ = RequireUI(*root, "cav_right_move")->X();
    SlideActivitiesIn();
    // Registration comes last, so Init does not publish a HUD that still lacks its menus and
    // buttons.
    SetSelfVxUI(RefTo(this));
}

void MainUI::OnInit() {
    const Rectangle2D screen = UIStage::Instance().ScreenArea();
    root->SetLocation(screen.x, screen.y);
    root->setSize(screen.width, screen.height);
    SetTouchPassHere(true);
    root->SetTouchPassHere(true);
    // These areas would otherwise keep touches meant for the city behind them.
    for (const char* area : {"cav_changjing", "cav_dingbu", "cav_xinxi"})
        RequireUI(*root, area)->SetTouchPassHere(true);

    InitHead();
    UpdateSalaryState();
    AskForNameIfDue();
    VxUIFormBase::OnInit();
}

void MainUI::InitHead() {
    const auto head = VxUIExt::GetUICustom<UEImageBoxEx>(root, "img_touxiang");
    head->SetVisible(true);
    head->SetEnable(true);
    VxUIExt::GetUICustom<UEImageBoxEx>(root, "img_touxiangkuang");
    const auto border = RequireUI<UEImageBox>(*root, "img_txkuang");
    border->SetEnable(true);
    // Pressing the frame shrinks the portrait, not the frame itself.
    TouchScale(border, kPressedHeadScale, head);
    const auto plus = RequireUI<UEImageBox>(*root, "img_txjia");
    plus->SetEnable(false);
    TouchScale(plus, kPressedHeadScale, head);
}

void MainUI::AskForNameIfDue() {
    GameDataManager& player = GameDataManager::Instance();
    // The flag is written either way, so an old true is cleared once the step is no longer due.
    player.showRename = IsStepDue("GUIDE_INDEX_GOTHERO");
    if (!player.showRename) return;
    Debuger::Log("############fix guide miss");
    data::CurrentRole().showRenameUI();
    ReportRole(app::UserExtraData::TYPE_CREATE_ROLE);
}

void MainUI::InitMenus() {
    const Script menuClass = Script::Module("script.State.StateMain.MainMenuUI");
    // The instance is kept apart from the table that Init returns: functions are looked up in the
    // table, while the menu hooks get the instance as self.
    menu_new_ = menuClass.Call("new");
    mainMenuUI_ = lua::AsTable(menuClass.Call("Init", menu_new_));
    const auto menu = mainMenuUI_->Get("root").As<Ref<DisplayNode>>();
    const bool notched = GameDataManager::Instance().isIphoneX();
    // The menu is set against the bottom right corner: a root 1280 wide and a menu 600 wide give x
    // = 680, less the gap on a notched screen.
    menu->SetX(root->Width() - menu->Bounds()->width - (notched ? GameDataManager::xgap : 0));
    menu->SetY(root->Height() - menu->Bounds()->height - (notched ? GameDataManager::ygap : 0));
    root->AddChild(menu);

    listener = Script::Module("script.State.StateMain.MainUI").Table();
    // This makes a cycle, since the form holds the listener and the table now holds the form.
    // Dispose breaks it.
    listener->Set("base", ToValue(this));
    SetLuaListener(listener);
}

void MainUI::InitButtons() {
    // The buttons die with the form, so their handlers may hold it plainly.
    const auto add = [this](const char* name, std::function<void()> onClick) {
        const auto button = RequireUI<UETextButton>(*root, name);
        button->OnTouchClick.Add([onClick = std::move(onClick)](const Ref<DisplayNode>&) { onClick(); });
        return button;
    };
    // Scripts may have given the buttons handlers already. Only the head and the charge button keep those.
    const auto wire = [&](const char* name, std::function<void()> onClick) {
        RequireUI(*root, name)->OnTouchClick.Clear();
        return add(name, std::move(onClick));
    };
    // Each slot matches an UpButton value, so the order of that enum and these assignments belong
    // together. The charge button below has no slot.
    buttonListUp_[kHead] = add("btn_touxiang", [this] {
        app::MusicMgr::Instance().PlayUIEffectMusic("ui_anniu");
        OpenPlayerUI();
    });
    buttonListUp_[kVitalityPlus] = wire("btn_tianjiatili", [this] { ReqBuyVit(); });
    buttonListUp_[kCoinPlus] = wire("btn_tianjiajinbi", [this] { CallListener("GoldExchange"); });
    buttonListUp_[kGoldPlus] = wire("btn_tianjiayuanbao", OpenVipScreen);
    add("btn_chongzhi", OpenVipScreen);

    const auto pills = wire("btn_wwtianjia", [this] { OpenPills(); });
    WatchPress(*pills, [face = pills->GetBaseButton()](bool pressed) { face->SetIsTouching(pressed); });

    wire("btn_suo_new", [this] { CollapseActivities(); });
    wire("btn_shen_new", [this] {
        // Only the collapsed state, kNone, may unfold. The 0 set next means unfolded with no entry
        // chosen, as entries count from 1, and it makes a second tap do nothing.
        if (currentActSelect_ != kNone) return;
        currentActSelect_ = 0;
        SlideActivitiesIn();
        RequireUI<UETextButton>(*root, "btn_suo_new")->setFocus(true);
    });
}

void MainUI::SlideActivitiesIn() {
    // The count is kept because CollapseActivities and the tutorial's activity hint work from the
    // same number.
    actListCount_ = Parse<int>(listener->CallMethod("getCountForList").ToString());
    const auto list = RequireUI(*root, "cav_right_move");
    RequireUI(*root, "cav_suo")->SetVisible(false);
    list->SetVisible(true);
    // The target is measured from the folded position and not from where the list is now, so
    // repeated slides do not add up. From 1200, 4 activities lead to 1005.
    SlideTo(*list, {foldedActivitiesX_ - SlideDistance(actListCount_), list->Y()}, Transitions::EASE_IN, {},
            kSlideSeconds);
}

void MainUI::CollapseActivities() {
    currentActSelect_ = kNone;
    const auto list = RequireUI(*root, "cav_right_move");
    const float unfoldedX = foldedActivitiesX_ - SlideDistance(actListCount_);
    // The list moves right by its own width, but not past its starting place. Unfolded at 1005
    // with a start of 1200, a width of 150 gives 1155 and a width of 300 gives 1200.
    const float x = std::min(foldedActivitiesX_, unfoldedX + list->Width());
    // The swap is passed to the slide instead of done here, so the list stays visible while it
    // moves.
    const auto hide = [this] {
        RequireUI(*root, "cav_suo")->SetVisible(true);
        RequireUI(*root, "cav_right_move")->SetVisible(false);
    };
    SlideTo(*list, {x, list->Y()}, Transitions::EASE_IN, hide, kSlideSeconds);
}

// ---- Life ----

void MainUI::Show() {
    VxUIFormBase::Show();
    dealWithUIEffect(true);
}

void MainUI::OnShow() {
    for (const char* group : {"cav_jinbi", "cav_tili", "cav_yuanbao"}) RequireUI(*root, group)->SetVisible(true);
    GameDataManager& player = GameDataManager::Instance();
    // Without role data there are no values to show, so only the base class's part runs.
    if (!player.roleData) return VxUIFormBase::OnShow();

    ShowValues();
    CallMenuHook("OnShow");
    UpdateVip();
    VxUIFormBase::OnShow();
    // Showing may have disposed of the form, and subscribing then would tie a dead HUD to the
    // player's data.
    if (IsDispose()) return;

    Subscribe();
    initVip();
    initGuide();
    // The text is taken out as it is shown, so the same tip does not come back at the next
    // showing.
    Tip::Toast(std::exchange(player.factionTip, {}));
    show_FirstChargeUI();
}

void MainUI::OnClose() {
    // Ending this first keeps late answers from reaching a HUD that is closing.
    shown_.End();
    VxUIFormBase::OnClose();
    CallMenuHook("OnClose");
    // It is no page, and would stay above the next screen.
    if (const auto profile = playerUI_.As<VxUIFormBase>()) profile->Close(false);
}

void MainUI::OnDispose() {
    // Subscribers are told before the base class takes the form down.
    eventDispose(RefTo(this));
    VxUIFormBase::OnDispose();
    CallMenuHook("OnDispose");
}

void MainUI::Dispose() {
    // Clearing the script tables below can release the last outside reference, so the form holds
    // itself until this method returns.
    const auto keepAlive = Self();
    // This is repeated from OnClose for a form that is disposed without having been closed.
    shown_.End();
    VxUIFormBase::Dispose();
    // The scripts' tables hold this form.
    listener = mainMenuUI_ = {};
    pillWindows_.clear();
    menu_new_ = {};
    eventDispose.Clear();
}

// ---- Buttons ----

void MainUI::OpenPlayerUI() {
    // One profile at a time: a further tap on the head is ignored while playerUI_ still has its
    // window.
    if (playerUI_) return;
    playerUI_ = OpenProfile(shown_.Guard([this] { setHeadImg(); }), shown_.Guard([this] { UpdateSalaryState(); }));
}

void MainUI::stopLongTouch() {
    if (const auto profile = playerUI_.As<VxUIFormBase>()) StopLongTouch(*profile);
}

void MainUI::ReqBuyVit() {
    // The offer is fetched anew for each request, and the guard drops an answer that comes after
    // the HUD was hidden.
    rpc::PvESession::GetBuyMilitaryOrderView(shown_.Guard([this](const Ref<protocol::BuyMilitaryOrderView>& offer) {
        // With 2 of 3 purchases used the offer opens; with 3 of 3 the player is pointed to VIP
        // instead.
        if (offer->alreadyCount < offer->maxCount) return OfferVitality(*offer);
        SuggestVip();
    }));
}

void MainUI::OfferVitality(const protocol::BuyMilitaryOrderView& offer) {
    vitConfirmUI_ = MakeRef<VitConfirmUI>(offer.militaryOrder, offer.yuanbao, offer.alreadyCount, offer.maxCount);
    // The handler captures nothing of the HUD, so it needs no guard. The toast waits for the
    // purchase call to report back.
    vitConfirmUI_->comfirmHandler = [](bool ok) {
        if (ok) rpc::PvESession::BuyMilitaryOrder([] { Tip::Toast(Msg(PVE, "pve_txt_49")); });
    };
    vitConfirmUI_->Show();
}

bool MainUI::IsOfferingVitality() const {
    // The pointer stays set after the dialog closes, so it alone does not tell whether an offer is
    // open.
    return vitConfirmUI_ && vitConfirmUI_->IsOpen();
}

}  // namespace tarvex::game
