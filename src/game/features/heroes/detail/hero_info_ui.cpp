/*
 * Sets up, opens and closes the form that shows one hero in detail. The constructors store the
 * hero and the mode, and some put the tab into the shared `HeroInfoContext`; `Show` opens the page
 * of that tab through `InitBigTab`. `ShareMode` keeps the role's atlas flag in step with the
 * topmost open form. `StepHero` moves along `heroList` but leaves redrawing to its caller. Closing
 * goes through `Close`, which may pop the screen and then calls `baseClose_`, while `OnClosed`
 * gives up the page, the card, the script pages and the logged forms.
 */
#include "game/features/heroes/detail/hero_info_ui.h"

#include <ranges>

#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/features/heroes/detail/hero_guides.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/screen_names.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/script_windows.h"
#include "game/toolkit/icons/hero_card.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {

using data::CurrentRole;

namespace {

constexpr const char* kLayout = "wujiang/ui_wujiang_xinxi_tongyong";

/// That of the detail form on top, if there is one.
bool SharedMode() {
    const Ref<data::RoleData>& role = data::GameDataManager::Instance().roleData;
    return role && role->isAtlas;
}

}  // namespace

HeroInfoUI::HeroInfoUI() : Form(kLayout), isAtlas_(SharedMode()) {}

// Sets no tab, so the form opens on whatever `mCurrTab` holds when it is shown.
HeroInfoUI::HeroInfoUI(Ref<data::HeroData> shown, BaseClose onClose, bool atlas)
    : Form(kLayout), hero(std::move(shown)), isAtlas_(atlas), baseClose_(std::move(onClose)) {}

HeroInfoUI::HeroInfoUI(Ref<data::HeroData> shown, int tab) : HeroInfoUI({}, std::move(shown), tab, false) {}

HeroInfoUI::HeroInfoUI(const Ref<VxUIFormBase>& parent, Ref<data::HeroData> shown, int tab, bool dimmed)
    : Form(kLayout, dimmed ? kDimmed | kClosesOnOutsideTap : kPage),
      hero(std::move(shown)),
      parentForm(parent),
      opacity(dimmed),
      isAtlas_(SharedMode()) {
    // The tab lives in the shared context, not in the form: whoever writes `mCurrTab` between here
    // and `Show` decides which page opens.
    HeroInfoContext::Instance().mCurrTab = tab;
}

// ---- Opening ----

void HeroInfoUI::OnInit() {
    OnTap("btn_guanbi", [this] { LeaveForCity(); });
    OnTap("btn_fanhui", [this] { GoBack(); });
    OnTap("btn_bangzhu", [this] { ShowHelpTab(); });
    OnTap("tbn_property", [this] { ShowBigTab(TAB_BIG_HERO); });
    mTabContainer = Get("cav_neirong");
    cav_nr = Get("cav_nr");
    cav_WakeUp = Get("cav_juexing");
    btn_WakeUp_Warn = Get("img_jxtixing");
    for (const auto& area : {cav_nr, mTabContainer, Get("cav_practice"), Get("cav_xl01"), cav_WakeUp}) {
        area->SetTouchPassHere(true);
    }
    const Ref<ui::UICompment> sparkle = Get("img_shengxingtx"), stars = Get("cav_star");
    startX = sparkle->X();
    startY = sparkle->Y();
    startXCanvas = stars->X();
    startYCanvas = stars->Y();
}

void HeroInfoUI::Show() {
    // Checked before `Form::Show`, so that a form without a hero fails before it opens.
    if (!hero) throw InvalidOperationException("The hero detail form has no hero to show");
    Form::Show();
    InitBigTab();
    // Has to follow `InitBigTab`, which sets this button by the role's level and would show it
    // again.
    if (isAtlas_) SetShown("tbn_xiulian", false);
    // A frame later, when the opener has finished with the form.
    After(0, [this] {
        if (!isAtlas_) ShowOpeningGuide(*this);
    });
}

void HeroInfoUI::OnShow() {
    ShareMode();
    Form::OnShow();
}

/// The role's flag, by which scripts go, is the mode of the topmost of these forms.
void HeroInfoUI::ShareMode() {
    const Ref<data::RoleData>& role = data::GameDataManager::Instance().roleData;
    if (!role) return;
    // Stays false when the walk finds no open detail form. With an atlas form over an ordinary one
    // the flag is true; once the upper one has closed, the walk reaches the ordinary one and the
    // flag turns false.
    role->isAtlas = false;
    for (const Ref<VxUIFormBase>& page : *ui::VxUIFormManager::Instance().mHUDStack | std::views::reverse) {
        const auto detail = As<HeroInfoUI>(page);
        if (!detail || !detail->IsOpen()) continue;
        role->isAtlas = detail->isAtlas_;
        return;
    }
}

void HeroInfoUI::Show(Ref<data::HeroData> shown, int tab) {
    hero = std::move(shown);
    HeroInfoContext::Instance().mCurrTab = tab;
    Show();
}

void HeroInfoUI::ShowWithEvent(DelegateClose onBack) {
    eventCloseCurrent_ = std::move(onBack);
    Show();
    // Only after `Show`, because it works on the page that `Show` has just opened.
    ReopenOnPage();
}

void HeroInfoUI::ShowWithHeroCallBack(DelegateHeroCallback onBack) {
    heroCallback_ = std::move(onBack);
    Show();
}

// ---- The heroes to page through ----

void HeroInfoUI::PageThroughOwnHeroes() {
    heroList = CurrentRole().heroList;
    const auto shown = std::ranges::find(heroList, hero);
    heroIndex = shown == heroList.end() ? 0 : static_cast<int>(shown - heroList.begin());
}

bool HeroInfoUI::HasNeighbour(int by) const {
    // Widened so that the sum cannot overflow. `heroIndex` is tested by itself as well: from -1 a
    // step of 1 gives 0, which would pass for a place in the list. In a list of three, a step of 1
    // from index 2 gives 3 and is refused. An empty entry counts as no neighbour.
    const int64_t index = int64_t{heroIndex} + by;
    return heroIndex >= 0 && index >= 0 && index < std::ssize(heroList) && heroList[static_cast<size_t>(index)];
}

bool HeroInfoUI::StepHero(int by) {
    if (!HasNeighbour(by)) return false;
    heroIndex += by;
    hero = heroList[heroIndex];
    return true;
}

void HeroInfoUI::ShowCover(bool show) const {
    if (IsOpen()) SetShown("img_zhe", show);
}

Ref<TabUIHeroValue> HeroInfoUI::AttributesPage() const {
    return As<TabUIHeroValue>(page_);
}

void HeroInfoUI::ShowHelpTab() const {
    constexpr std::array kTopics = {"", ",PRACTICE", ",PRACTICE", ",WAKEUP"};
    // `currBigTab_` is 0 until a big tab has been shown, and would give the index -1 below.
    if (currBigTab_ < TAB_BIG_HERO || currBigTab_ > TAB_WAKE_UP) return;
    ShowHelp(kTopics[currBigTab_ - TAB_BIG_HERO]);
}

void HeroInfoUI::ShowHelp(const std::string& topic) {
    ui::showHelpUI(ui::LayoutPath(kLayout) + topic);
}

void HeroInfoUI::ShowTab(int tab) {
    if (tab != TAB_HEROVALUE) {
        auto& errand = HeroSoulAcquireContext::Instance();
        errand.uiFromHeroSoulAcquire = false;
        errand.ForgetEquipment();
    }
    HeroInfoContext::Instance().mCurrTab = tab;
    ClosePage();
    // Before `OpenPage`, since a change of tab resets `tabSelect`, which the new page is told
    // about.
    SelectTabButton(tab);
    OpenPage(tab);
}

// ---- Closing ----

void HeroInfoUI::GoBack() {
    if (HeroInfoContext::Instance().mCurrTab == TAB_DESTINY) return ShowTab(TAB_HEROVALUE);

    // Both callbacks are called from locals, so they may replace or clear the members meanwhile.
    // `heroCallback_` is emptied first and so runs once at most. `LeaveForCity` calls neither of
    // the two.
    if (const DelegateClose onBack = eventCloseCurrent_) onBack();
    if (const DelegateHeroCallback onBack = std::exchange(heroCallback_, {})) onBack(hero);
    Close();
}

void HeroInfoUI::LeaveForCity() {
    ClosePage();
    if (const Ref<VxUIFormBase> parent = std::exchange(parentForm, {}).Lock()) parent->Close();
    Close();
    ScreenViewMgr::Instance().NavTo(kCityScreen);
}

void HeroInfoUI::Close() {
    if (IsClosed()) return;
    // Closing may give up the last reference to the form, which is still needed below and by
    // `onClose`. The callback is copied for a like reason: `OnDispose` empties the member.
    const auto keepAlive = Self();
    const BaseClose onClose = baseClose_;
    Form::Close();

    // A screen that has only this form goes with it, unless the player is on the way from there already.
    ScreenViewMgr& screens = ScreenViewMgr::Instance();
    const bool isLast = ui::VxUIFormManager::Instance().mHUDStack->empty();
    if (screens.currentState() == "StateHeroInfo" && isLast && !screens.IsNavigating()) screens.Pop();
    if (onClose) onClose(keepAlive);
}

void HeroInfoUI::CloseWithHeroViewUI() {
    // Locked before `Close`, after which this object may be gone and its members with it.
    const Ref<VxUIFormBase> list = parentUI.Lock();
    Close();
    if (list) list->Close();
}

void HeroInfoUI::OnClosed() {
    // Goes first, while the context still holds what the player was about to fetch.
    NoteWayBack();
    ShareMode();
    // Cleared however the form is left, because the next one would take it for its own.
    if (const auto role = data::GameDataManager::Instance().roleData) ForgetBattleResultHints(*role);
    ui::UETutoialSystem::GetInstance().GuidingIndex = ui::GuidingIndexType::DEFAULT;
    if (const Ref<HeroInfoPage> page = std::exchange(page_, {})) page->Close();
    DropCard();
    ReleaseScriptPages();
    // The list is moved out before the walk, so a form that calls `logUI` while it closes cannot
    // upset the iteration.
    for (const Weak<VxUIFormBase>& entry : std::exchange(logged_, {})) {
        if (const Ref<VxUIFormBase> form = entry.Lock(); form && form->IsOpen()) form->Close();
    }
}

void HeroInfoUI::OnDispose() {
    // Those of scripts may hold the form.
    baseClose_ = {};
    eventCloseCurrent_ = {};
    heroCallback_ = {};
    Form::OnDispose();
}

}  // namespace tarvex::game
