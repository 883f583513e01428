/*
 * Runs a window with a column of tabs and one content at a time. A switch goes through `ShowTab`,
 * which leaves the tab in `shownTab_`, records the new one there and in the shared `CurrTabIndex`,
 * and enters it. Who has the keys is tracked apart from that, in `currentState`, so a tab can be
 * on show while the keys are elsewhere. `ClickTab` wraps `ShowTab` with an entry on the trail that
 * `goBackScene` retraces. The native tabs are made in `OnInit` and released in `OnDispose`, while
 * the scripted ones are created on entering.
 */
#include "game/features/formation/window/zhenfa_ui.h"

#include <algorithm>

#include "core/log/debuger.h"
#include "core/text/number_text.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/player/role_data.h"
#include "game/features/formation/army.h"
#include "game/features/formation/buffs/tab_ui_formation_buff.h"
#include "game/features/formation/deployment/tab_ui_buzhen4.h"
#include "game/features/formation/formation.h"
#include "game/features/formation/scene/formation_3d_manager.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/helpers/ui_utils.h"

namespace tarvex::game {
namespace {

using ui::Script;

// `TAB_ZHUGONGJI` has no button, so `tabs_` has no entry for it.
constexpr std::pair<int, const char*> kTabButtons[] = {{ZhenfaUI::TAB_BUZHEN, "tbn_buzhen"},
                                                       {ZhenfaUI::TAB_ZHENFA, "tbn_zhenfa"},
                                                       {ZhenfaUI::TAB_HUOBAN, "tbn_huoban"},
                                                       {ZhenfaUI::TAB_LIANZHEN, "tbn_lianzhen"}};
constexpr const char* kBuffStep = "GUIDE_INDEX_FORMATION";
constexpr const char* kBuffLevelStep = "GUIDE_INDEX_FORMATION_UP";

/// Whether the tutorial has done with the step `before`, and waits for the player on the way to the stage after `won`.
bool WaitsAtNextStage(const char* before, const char* step, const char* won) {
    const auto& campaign = data::GameDataManager::Instance().pveData;
    return !IsStepDue(before) && IsStepDue(step) && campaign && IsTutorialStage(campaign->LastStageID, won);
}

}  // namespace

ZhenfaUI::ZhenfaUI() : Form("buzhen/ui_buzhen_tongyong") {}

// ---- Opening and closing ----

void ZhenfaUI::Show() {
    // Has to come first, because `ShowTab` returns at once while the window is not open.
    Form::Show();
    ClickTab(OpeningTab());
    ShowOpeningStep();
    // The keys start at the grid whichever tab was opened, in line with the `Grid` that
    // `FormationScreen::Open` records.
    selectTab(TAB_BUZHEN);
}

void ZhenfaUI::ShowUI(int tabType) {
    openingTab_ = tabType;
    Show();
}

void ZhenfaUI::ShowWithCallback(DelegateHeroCallback callback, int tabType) {
    onBack_ = std::move(callback);
    ShowUI(tabType);
}

void ZhenfaUI::ShowWithSaveable(SaveCallback saveFormationCallback) {
    // Stored before the window is shown, as `OnInit` looks at `onSave_` to decide whether the
    // deployment tab gets a save action.
    onSave_ = std::move(saveFormationCallback);
    ShowUI(TAB_BUZHEN);
}

void ZhenfaUI::OnInit() {
    img_mask = Get<ui::UEImageBox>("img_mask");
    mTabContainer = Get<ui::UECanvas>("cav_neirong");
    OnTap({"btn_guanbi", "btn_fanhui"}, [this] { goBackScene(); });
    BindTabs();
    mUIFormation = MakeRef<TabUIBuzhen4>(*this, onSave_ ? Action([this] { TellSaver(true); }) : nullptr);
    buffTab_ = MakeRef<TabUIFormationBuff>(*this);
}

void ZhenfaUI::BindTabs() {
    for (const auto& [tab, name] : kTabButtons) {
        tabs_.Put(tab, Get<ui::UEToggleButton>(name));
        // `SteerTabColumn` raises this same event, so keys and touches switch tabs along one path.
        Follow(tabs_.Get(tab)->OnTouchBegin, [this, tab = tab] { ClickTab(tab); });
    }
    const bool hasPartners =
        data::CurrentRole().roleView->level >= GuideUtil::GetGuideConstantsInt("partner_open_level");
    tabs_.Get(TAB_HUOBAN)->SetVisible(hasPartners);
    // `ShowTab` reveals this button when the linked tab is asked for. The tab stays out of
    // `tabList_`, so the arrow keys pass it by.
    tabs_.Get(TAB_LIANZHEN)->SetVisible(false);
    tabList_ = {TAB_BUZHEN, TAB_ZHENFA};
    if (hasPartners) tabList_.push_back(TAB_HUOBAN);
}

int ZhenfaUI::OpeningTab() const {
    // The flag may come as a text.
    const std::string partners = data::CurrentRole().ExtendData()->Get("Partner").ToString();
    // A text that does not parse as a bool counts as false.
    if (TryParse<bool>(partners).value_or(false)) return TAB_HUOBAN;
    // Closing leaves the first tab there, which is no reason to refuse another.
    return data::CurrentFormations().CurrTabIndex > TAB_BUZHEN ? data::CurrentFormations().CurrTabIndex : openingTab_;
}

void ZhenfaUI::ShowOpeningStep() {
    // At most one hint appears: the way to stage 3 is tried first, then stage 2, and either one
    // keeps the buff step back.
    if (WaitsAtNextStage("GUIDE_INDEX_EQUIP_STRENGTH", "GUIDE_INDEX_PVE_3", "stage_3") ||
        WaitsAtNextStage("GUIDE_INDEX_SEE_HERO", "GUIDE_INDEX_PVE_2", "stage_2"))
        return GuideUtil::drawBtnBackGuide(root);
    if (!data::CurrentFormations().FormationBuffList.empty() &&
        ShowStepIfDue(kBuffStep, "pve_guide_prepare_formation", root))
        Formation3DManager::Instance().Clickable = false;
}

void ZhenfaUI::OnShow() {
    Form::OnShow();
    // Nothing has been shown yet on the first opening; `Show` picks the tab itself.
    if (shownTab_ == 0) return;
    // Another window may have changed the army, and has taken over its scene.
    data::CurrentFormations().CurrTabIndex = shownTab_;
    if (shownTab_ != TAB_BUZHEN) return;
    // Leaves and enters the same tab, so the deployment content is closed with false and shown
    // again.
    ShowTab(TAB_BUZHEN);
    ShowFormationScene();
}

void ZhenfaUI::OnClose() {
    Form::OnClose();
    SetFormationClickable(false);
    // The store may be gone by now, hence the check. The reset makes the next `OpeningTab` fall
    // back to `openingTab_`.
    if (const auto& store = data::GameDataManager::Instance().formationData) store->CurrTabIndex = TAB_BUZHEN;
}

void ZhenfaUI::OnClosed() {
    partnerTab_.Notify("OnExit");
    linkedTab_.Notify("Close");
}

void ZhenfaUI::OnDispose() {
    // The member is emptied before the call, so code that runs during `Close` finds no tab, which
    // `HasPopup` allows for.
    if (const auto tab = std::exchange(mUIFormation, nullptr)) tab->Close(true);
    if (const auto tab = std::exchange(buffTab_, nullptr)) tab->RemoveSelfDispose();
    // The scripts' tables and functions may hold the window in turn.
    partnerTab_ = linkedTab_ = {};
    onBack_ = nullptr;
    onSave_ = nullptr;
    Form::OnDispose();
}

void ZhenfaUI::goBackScene() {
    // Going back may release the last other reference to the window while this method still runs.
    const auto keepAlive = Self();
    if (!IsStepDue(kBuffStep) && IsStepDue("GUIDE_INDEX_PVE_5") && shownTab_ == TAB_ZHENFA)
        GuideUtil::drawBtnBackGuide(root);
    trail_.NavBack([this] { LeaveWindow(); });
}

void ZhenfaUI::LeaveWindow() {
    // Works on a copy, because the callback may dispose the window, and `OnDispose` empties
    // `onBack_`. If both callbacks are set, this one wins.
    if (const DelegateHeroCallback onBack = onBack_) {
        onBack();
        Close();
    } else if (onSave_) {
        TellSaver(false);
    } else {
        ScreenViewMgr::Instance().GoBackFrom(*this);
    }
}

void ZhenfaUI::TellSaver(bool save) {
    Formation3DManager::Instance().Clickable = false;
    if (const SaveCallback onSave = onSave_) onSave(save);
}

// ---- The tabs ----

Ref<data::Formation> ZhenfaUI::CurrSelectedFormation() const {
    return EditedArmy();
}

void ZhenfaUI::ClickTab(int tabType) {
    selectedFormation_ = nullptr;
    CurrFormationTabIndex = data::CurrentFormations().CurrFormationIndex;
    ShowTab(tabType);
    // The entry replays `ShowTab` and not `ClickTab`, which would start the trail afresh.
    trail_.LogNavWithClear(WhileOpen([this, tabType] { ShowTab(tabType); }));
}

void ZhenfaUI::ShowTab(int tabType) {
    if (!IsOpen()) return;
    // Turns the tab into its place in the column: with {1, 2, 4}, tab 4 gives 2. A tab outside the
    // list leaves the focus alone, so `focusedTab_` remains a valid index.
    if (const auto place = std::ranges::find(tabList_, tabType); place != tabList_.end())
        focusedTab_ = static_cast<int>(place - tabList_.begin());
    if (tabType == TAB_LIANZHEN) tabs_.Get(tabType)->SetVisible(true);
    Debuger::Log("ShowTab:" + NumberText(tabType));
    // Takes away the disabled look that `selectTab` may have left on a button.
    for (const auto& button : tabs_.Values()) button->SetDisable(false);
    ui::UIUtils::ChangeTab(tabs_, tabType);
    // Must run before `shownTab_` changes, as it closes the tab named there; `EnterTab` then reads
    // the new value.
    LeaveTab();
    shownTab_ = data::CurrentFormations().CurrTabIndex = tabType;
    EnterTab();
}

void ZhenfaUI::LeaveTab() {
    switch (shownTab_) {
        case TAB_BUZHEN: Require(mUIFormation.get()).Close(false); break;
        case TAB_ZHENFA: Require(buffTab_.get()).RemoveSelf(); break;
        case TAB_HUOBAN: partnerTab_.Notify("OnExit"); break;
        case TAB_LIANZHEN: linkedTab_.Notify("Close"); break;
        default: break;
    }
}

void ZhenfaUI::EnterTab() {
    switch (shownTab_) {
        case TAB_BUZHEN:
            HideBackground();
            img_mask->SetVisible(false);
            Require(mUIFormation.get()).Show(mTabContainer);
            break;
        case TAB_ZHENFA:
            ShowBackground();
            EnterBuffTab();
            break;
        case TAB_HUOBAN:
            ShowBackground();
            partnerTab_ = Script::Module("script.State.StatePartner.StatePartner").CallOnNew("OnInit", root);
            break;
        case TAB_LIANZHEN:
            ShowBackground();
            linkedTab_ = Script::Module("script.State.StateBuZhen.LianZhenUI").CallOnNew("Show", mTabContainer);
            break;
        default: break;
    }
}

void ZhenfaUI::EnterBuffTab() {
    mTabContainer->AddChild(buffTab_);
    buffTab_->UpdateUI();
    const Ref<ui::UICompment> content = buffTab_->root;
    const size_t owned = data::CurrentFormations().FormationBuffList.size();
    // Shows one step at most. With two buffs, the step for levelling up gets its turn only when
    // the first one is not shown.
    if (owned >= 1 && ShowStepIfDue(kBuffStep, "pve_guide_prepare_formation_use", content)) return;
    if (owned >= 2) ShowStepIfDue(kBuffLevelStep, "guide_formation_levelup", content, kBuffLevelStep);
}

void ZhenfaUI::HideBackground() {
    SetShown({"img_ditu", "cav_back"}, false);
    // The layers above the scene must let touches through as well, or they would not reach the 3D
    // formation.
    for (const auto& part : {Get("cav_neirong"), Get("cav_beijing"), root}) part->SetTouchPassHere(true);
    SetTouchPassHere(true);
    SetTouchStopHere(false);
    SetBackdrop({.scene = ui::Backdrop::DrillGround, .blurred = false});
}

void ZhenfaUI::ShowBackground() {
    SetShown({"img_ditu", "cav_back"}, true);
    SetBackdrop({});
}

// ---- The keys ----

void ZhenfaUI::selectTab(int tabType) {
    // The disabled look marks the tab whose content has the keys.
    for (const int tab : tabs_.Keys()) tabs_.Get(tab)->SetDisable(tab == tabType && tab == shownTab_);
    if (tabType == TAB_BUZHEN) {
        Formation3DManager& scene = Formation3DManager::Instance();
        // The window and the scene each hold a copy of this state, and `FormationScreen` reads the
        // scene's after steering the grid, so both are set together.
        currentState = scene.currentState = FormationControl::Grid;
        scene.setHeroPosFocus(Formation3DManager::kSelected, false);
    } else if (tabType == TAB_ZHENFA) {
        currentState = FormationControl::BuffTab;
        if (buffTab_) buffTab_->initCurrentBtn();
    } else if (tabType == TAB_HUOBAN && partnerTab_) {
        currentState = FormationControl::Partners;
        partnerTab_.Notify("SelectHuoBan");
    }
}

void ZhenfaUI::setBtnSelect(int index, bool flag) {
    // Relies on the order of `FormationControl`: the values below `Tabs` belong to the deployment
    // tab, which draws its own focus.
    if (currentState < FormationControl::Tabs) return Require(mUIFormation.get()).setBtnSelect(flag);
    if (currentState != FormationControl::Tabs) return;
    const int place = index == -1 ? focusedTab_ : index;
    // The focused button is enabled, since the disabled look stands for a tab whose content has
    // the keys.
    tabs_.Get(At(tabList_, place))->SetDisable(!flag);
    focusedTab_ = place;
}

bool ZhenfaUI::OnKey(Key key) {
    const int keyNum = static_cast<int>(key);
    if (currentState == FormationControl::Grid && key == Key::Escape && !HasPopup()) {
        // Only the formation screen steers the grid, and it keeps those keys. Elsewhere this one must still lead out.
        goBackScene();
    } else if (currentState < FormationControl::Tabs || HasPopup()) {
        // The temporary `Ref` keeps the tab alive through the call, as the key may dispose the
        // window and so empty the member.
        Ref(mUIFormation)->OnKeyUp(keyNum);
    } else if (currentState == FormationControl::BuffTab) {
        Ref(buffTab_)->OnKeyUp(keyNum);
    } else if (currentState == FormationControl::Partners) {
        SteerPartners(key);
    } else {
        SteerTabColumn(key);
    }
    return true;
}

bool ZhenfaUI::HasPopup() const {
    return mUIFormation && mUIFormation->HasOpenChild();
}

void ZhenfaUI::SteerPartners(Key key) {
    if (!partnerTab_) return;
    partnerTab_.Notify("OnKeyUp", static_cast<int>(key));
    // Tested again because the key may have disposed the window and emptied the script. Once the
    // partners' content no longer says that it is open, the keys return to the tab column.
    if (partnerTab_ && !ui::SaysItIsOpen(partnerTab_).value_or(false)) currentState = FormationControl::Tabs;
}

void ZhenfaUI::SteerTabColumn(Key key) {
    if (key == Key::Escape) return goBackScene();
    if (key == Key::Space || key == Key::Right) return selectTab(tabList_[focusedTab_]);
    // Down adds 1, Up takes 1 away, and other keys leave `next` equal to the focus. With three
    // tabs and the focus at 2, Down gives 3 and is ignored. `focusedTab_` itself moves in
    // `ShowTab`, which the touch leads to.
    const int next = focusedTab_ + (key == Key::Down) - (key == Key::Up);
    if (next != focusedTab_ && next >= 0 && next < Count(tabList_)) tabs_.Get(tabList_[next])->TouchBegin({});
}

}  // namespace tarvex::game
