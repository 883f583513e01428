// The hero list's frame: opening and leaving, the tabs, and the keys.

#include "game/features/heroes/list/hero_view_ui.h"

#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/features/heroes/list/hero_cells.h"
#include "game/features/heroes/list/hero_rules.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/screen_names.h"
#include "game/toolkit/controls/layout_extensions.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/tip.h"
#include "ui/core/graphics/color.h"

namespace tarvex::game {
namespace {

// Runs the life of the hero list and steers what its grid shows. The entry calls store what the
// caller wants and then call Show(); the first OnShow() loads the heroes and picks tab and
// section, later ones only filter again. A change of section or tab leads to ShowCurrentTab(),
// which empties heroIndexDisplay_, has the section's refresh method fill the grid and then sets
// the keys' focus. Keys and scripts address heroes by position in that listing, so a position
// holds only until the next refill. OnDispose() lets go of the cells and callbacks that the form
// still holds.
constexpr int kPickTab = static_cast<int>(HeroListKind::IdleOrRecruitable);

/// The player leaves of their own accord, so the next list reopens nothing.
void ForgetWayBack() {
    data::CurrentRole().ExtendData()->Set("intoAttendant", false);
    HeroSoulAcquireContext::Instance().uiFromHeroSoulAcquire = false;
}

}  // namespace

// The names are what scripts call, so renaming a method here breaks them. The two static helpers
// are wrapped because scripts call them on a form, which the wrappers ignore.
void HeroViewUI::Describe() {
    using T = HeroViewUI;
    Class<T, VxUIFormBase>("HeroViewUI")
        // Scripts may say which kind of callback a function is to be.
        .StaticMethod("DelegateHeroSelect", [](DelegateHeroSelect callback) { return callback; })
        .StaticMethod("DelegateHeroSelectWithJudge", [](DelegateHeroSelectWithJudge callback) { return callback; })
        .StaticMethod("DelegateHeroFilter", [](DelegateHeroFilter callback) { return callback; })
        .Constant("STATE_HEROVIEW", STATE_HEROVIEW)
        .Constant("STATE_HEROINFO", STATE_HEROINFO)
        .Field("heroGroup", &T::heroGroup)
        .Field("state", &T::state)
        .Field("hero_equip_more_guided", &T::hero_equip_more_guided)
        .Method("ShowSelect", &T::ShowSelect)
        .Method("ShowSelectWithJudge", &T::ShowSelectWithJudge)
        .Method("initForYuanfenUI", &T::initForYuanfenUI)
        .Method("ShowTab", &T::ShowTab)
        .Method("ShowTabInLua", &T::ShowTabInLua)
        .Method("showHeroSelect", &T::showHeroSelect)
        .Method("touchClickHero", &T::touchClickHero)
        .Method("logUI", &T::logUI)
        .Method("isHasAttendant", [](T&, const Hero& hero) { return isHasAttendant(hero); })
        .Method("getRecallMoney", [](T&, const Hero& hero) { return getRecallMoney(hero); })
        .Method("InitTuijian", &T::InitTuijian)
        .Method("tuijianBaoxiangClick", [](T& self, const Ref<DisplayNode>&) { self.tuijianBaoxiangClick(); });
}

HeroViewUI::HeroViewUI() : Form("wujiang/ui_wujiang_xuanze") {}

// ---- Opening ----

void HeroViewUI::ShowSelect(int heroID, DelegateHeroSelect callback, DelegateHeroFilter filter) {
    // All three are stored before Show(), because OnShow() asks IsPicking() to choose the tab and
    // to decide whether to resume an errand.
    selectedHeroID_ = heroID;
    eventHeroSelect_ = std::move(callback);
    filterDelegate_ = std::move(filter);
    Show();
}

void HeroViewUI::ShowSelectWithJudge(int heroID, DelegateHeroSelectWithJudge callback, DelegateHeroFilter filter) {
    eventHeroSelectWithJudge_ = std::move(callback);
    // The empty callback keeps eventHeroSelect_ unset, so the two kinds of picking stay
    // distinguishable; IsPicking() accepts either.
    ShowSelect(heroID, {}, std::move(filter));
}

void HeroViewUI::initForYuanfenUI() {
    isSubView_ = true;
    // If the form is not open yet, ShowCurrentTab() reads isSubView_ later and puts the focus on
    // position 0 itself.
    if (IsOpen()) MoveFocus(0);
}

void HeroViewUI::ShowTab(uint8_t typeHero) {
    Debuger::LogError(FormatText("showTab:{0}", int{typeHero}));
    // Too high a number is taken as the last tab: with five tabs, 9 becomes 4. Only the first
    // OnShow() reads the result.
    tabIndex_ = std::min<int>(typeHero, kTabs.size() - 1);
    Show();
}

void HeroViewUI::ShowTabInLua(uint8_t typeHero, Action onBack) {
    onBackCallback_ = std::move(onBack);
    ShowTab(typeHero);
}

void HeroViewUI::OnInit() {
    OnTap("btn_guanbi", [this] { CloseForCity(); });
    OnTap("btn_fanhui", [this] { GoBack(); });
    OnTap({"img_5xingbaoxiang", "cav_5xingbaoxiang"}, [this] { tuijianBaoxiangClick(); });
    sections_.Bind(*this, {"tbn_wjttd", "tbn_wjtj", "tbn_jxlb", "tbn_tjwj"}, [this](int) { ShowSection(); });
    tabs_.Bind(*this, {kTabs[0], kTabs[1], kTabs[2], kTabs[3], kTabs[4]}, [this](int) { ShowCurrentTab(); });
    const auto showLineUp = [this] {
        // The guard matters because this also runs on every reload, when another section may be in
        // front and the chest need not be asked about.
        if (sections_.Current() == kLineUps) InitTuijian();
    };
    lineUps_.Bind(*this, {"tbn_zhenrong1", "tbn_zhenrong2", "tbn_zhenrong3"}, [showLineUp](int) { showLineUp(); });
    lineUps_.Select(0);
    BindGrid();
    OnReload([this] { TakeInRecruits(); });
    OnReload(showLineUp);  // its chest may have been opened, though the answer was lost
    // Puts the detail form's tab back to its default, read from a freshly made context so that the
    // value is not repeated here.
    HeroInfoContext::Instance().mCurrTab = HeroInfoContext().mCurrTab;
}

void HeroViewUI::OnShow() {
    // What was asked for on a page above may be answered only when that has closed.
    Follow(&data::RoleData::OnCurrentHeroChange, [this](const auto& view) { ShowChange(view->templateId); });
    Follow(&data::ItemData::itemChanged, [this](const auto& stack) { ShowSouls(stack); });
    OnReload([this] { FilterAgain(); });
    if (loaded_) {
        FilterAgain();
    } else {
        LoadHeros();
        // Picking a hero overrides tabIndex_. The tab is chosen before the section, and loaded_ is
        // still false, so ShowSection() keeps it; with loaded_ set earlier it would jump back to
        // tab 0.
        tabs_.Select(IsPicking() ? kPickTab : tabIndex_);
        sections_.Select(kAllHeroes);
        loaded_ = true;
        // What has been noted down is for the list that the player returns to, not for one that picks a hero.
        if (!IsPicking()) ResumeErrand();
    }
    Form::OnShow();
    GuideOnShow();
}

// ---- Leaving ----

void HeroViewUI::GoBack() {
    // Copied first, since closing can lead to OnDispose(), which empties onBackCallback_.
    const Action onBack = onBackCallback_;
    ScreenViewMgr& screens = ScreenViewMgr::Instance();
    // Only the list that is itself the current screen navigates back. One opened over another
    // screen, or to pick a hero, just closes and leaves that screen as it is.
    if (screens.currentState() == kScreen && !IsPicking()) {
        screens.NavBack();
    } else {
        Close();
    }
    if (onBack) onBack();
    // Comes after the callback, so a way back that the callback notes down in these two flags is
    // wiped as well.
    ForgetWayBack();
}

void HeroViewUI::CloseForCity() {
    // Read before Close() for the same reason as in GoBack(): disposal clears the callback.
    const bool staysOnScreen = static_cast<bool>(eventHeroSelect_);
    Close();
    if (!staysOnScreen) ScreenViewMgr::Instance().NavTo(kCityScreen);
    ForgetWayBack();
}

void HeroViewUI::logUI(const Ref<VxUIFormBase>& form) {
    // logged_ holds weak references, so a form listed here may go away earlier; OnDispose() skips
    // those that are gone or closed.
    logged_.push_back(form);
}

void HeroViewUI::OnDispose() {
    EndAttendantGuide();
    Form::OnDispose();
    // The list is taken out before the loop, so closing a form cannot change the vector being
    // walked.
    for (const auto& entry : std::exchange(logged_, {})) {
        if (const auto form = entry.Lock(); form && !form->IsClosed()) form->Close();
    }

    // The cells that are out of view have no parent to dispose them.
    std::vector<Ref<DisplayNode>> cells = std::exchange(atalasHeroNode_, {});
    // The two templates go along with their clones. Entries whose hero never came into view are
    // empty, hence the check in the loop below.
    cells.insert(cells.end(), {ownedCell_, missingCell_});
    for (const HeroDataNode& entry : std::exchange(heroList_, {})) cells.push_back(entry.node);
    for (const Ref<DisplayNode>& cell : cells) {
        if (cell) cell->Dispose();
    }
    // The places point into the lists emptied above and would be out of range from here on.
    heroIndexDisplay_.clear();

    // Those of scripts may hold the form.
    eventHeroSelect_ = eventHeroSelectWithJudge_ = {};
    filterDelegate_ = {};
    onBackCallback_ = {};
    heroGroup = {};
}

// ---- Tabs ----

void HeroViewUI::ShowSection() {
    constexpr std::array kCaptionKeys = {"hero_view_tab_wj", "hero_view_tab_tj", "hero_view_tab_jxlb"};
    constexpr size_t kAwakeningTabs = 2;

    const int section = sections_.Current();
    SetShown("cav_tuijianwujiang", section == kLineUps);
    std::vector<std::string> captions;
    // The line-ups have no caption key: kLineUps is 3 and the array ends at 2, so the lookup must
    // stay behind this test.
    if (section != kLineUps) captions = Split(Msg(HERO, kCaptionKeys[section]), '~');
    // The size decides how many tabs show: none for the line-ups, two for the awakening list,
    // otherwise all. Missing captions become blank ones, so the tab still shows; surplus ones are
    // dropped.
    captions.resize(section == kLineUps ? 0 : section == kAwakening ? kAwakeningTabs : kTabs.size());
    for (size_t tab = 0; tab < kTabs.size(); ++tab) {
        SetShown(kTabs[tab], tab < captions.size());
        if (tab < captions.size()) SetText(kTabs[tab], captions[tab]);
    }
    // Only the section that the form opens on may start at another tab than its first.
    if (loaded_ && tabs_.Current() != 0) return tabs_.Select(0);
    // Needed when the tab stays as it is. In the case above, the callback bound to tabs_ makes
    // this call.
    ShowCurrentTab();
}

void HeroViewUI::ShowCurrentTab() {
    SetShown({"lbl_tishi", kRecruitMark}, false);
    ui::ShowPart(Find(kNobody), false);
    grid_->ClearGrid(false);
    grid_->SetVisible(sections_.Current() != kLineUps);
    // Must precede the refresh, since the atlas appends its places to whatever is there.
    heroIndexDisplay_.clear();

    if (IsListShown()) RefreshScrolPan();
    if (sections_.Current() == kAtlas) RefreshAtalasScrolPan();
    if (sections_.Current() == kLineUps) InitTuijian();
    // Comes last, because focusing position 0 needs the listing to be filled.
    MoveFocus(isSubView_ ? 0 : kFocusOnTabs);
}

// ---- Keys ----

bool HeroViewUI::OnKey(Key key) {
    if (currentSelect_ == kFocusOnTabs) {
        OnKeyAtTabs(key);
    } else if (key == Key::Space) {
        touchClickHero(currentSelect_);
    } else if (key == Key::Escape && isSubView_) {
        Close();
    } else {
        const int target = StepInHeroGrid(currentSelect_, key, Count(heroIndexDisplay_));
        // A step that goes nowhere is ignored, and a sub-view never hands the focus to the tabs.
        if (target != currentSelect_ && !(isSubView_ && target == kFocusOnTabs)) MoveFocus(target);
    }
    // Each key counts as handled, even one that did nothing.
    return true;
}

void HeroViewUI::OnKeyAtTabs(Key key) {
    constexpr int kBubbleFontSize = 26;
    if (key == Key::Escape) return GoBack();

    if (key == Key::Up || key == Key::Down) {
        const int tab = tabs_.Current() + (key == Key::Up ? -1 : 1);
        // Stops at both ends without wrapping: Up on tab 0 gives -1, Down on tab 4 gives 5, and
        // both are ignored.
        if (tab < 0 || tab >= std::ssize(kTabs)) return;
        // The section goes first, because ShowSection() may reset the column to tab 0; the reverse
        // order would lose the chosen tab. The target was worked out above, before that reset.
        sections_.Select(kAllHeroes);
        tabs_.Select(tab);
    } else if ((key == Key::Space || key == Key::Right) && IsListShown()) {
        if (!heroIndexDisplay_.empty()) return MoveFocus(0);
        ui::Tip::BubbleTips(Msg(EQUIP, "bag_noItem"), kBubbleFontSize, {}, ui::Color::COLOR_WHITE);
    }
}

void HeroViewUI::MoveFocus(int position) {
    currentSelect_ = position;
    // The selected tab is grey while a hero has the focus.
    for (int tab = 0; tab < std::ssize(kTabs); ++tab)
        Get(kTabs[tab])->SetDisable(position != kFocusOnTabs && tab == tabs_.Current());
    // Hidden first, because showHeroSelect() returns early when the position has no cell, as with
    // the tabs or an empty list, and the frame would stay on the old hero.
    focusFrame_->SetVisible(false);
    showHeroSelect(position);
}

void HeroViewUI::showHeroSelect(int position) {
    const Ref<HeroBaseCell> cell = CellAt(position);
    if (!cell) return;
    cell->OnSelected(*focusFrame_, grid_, position);
    grid_->ShowAt(0, position / kHeroColumns, true);
}

void HeroViewUI::touchClickHero(int position) {
    // Takes the same path as a touch on the cell; a position without a cell does nothing.
    if (const Ref<HeroBaseCell> cell = CellAt(position)) OnCellTap(cell);
}

}  // namespace tarvex::game
