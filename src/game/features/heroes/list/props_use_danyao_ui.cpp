/*
 * Shows the role's heroes in a grid, filtered by country, from which an experience pill is fed by
 * touch or key. The first showing sorts the heroes, has the scripts make a cell for each and keeps
 * hero, cell and node together in an entry. Each change of tab rebuilds a list of places in those
 * entries, and both the grid and the keys go through it to turn a position into an entry. The
 * entries therefore have to be loaded before a tab is selected. Changes to a hero come back
 * through the role's event and are passed on to the matching cell.
 */
#include "game/features/heroes/list/props_use_danyao_ui.h"

#include "core/util/numbers.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/list/hero_rules.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/tutorial_steps.h"

namespace tarvex::game {
namespace {

constexpr const char* kGrid = "scl_wujiang";
constexpr float kRowHeight = 127;
// The order is shared with kCountries, shifted by one: tab 1 belongs to kCountries[0], and tab 4
// to kCountries[3].
constexpr std::array kTabs = {"tbn_quanbuheng", "tbn_weiguo", "tbn_shuguo", "tbn_wuguo", "tbn_qunying"};
/// The keys of the countries' names, for the tabs after the first.
constexpr std::array kCountries = {"state_584", "state_575", "state_576", "state_577"};
constexpr int kLastTab = kTabs.size() - 1;

/// The first tab lists all heroes, and the last also those of no country.
bool IsOnTab(const data::HeroConfig& hero, int tab) {
    // The test for tab 0 has to come first, as it keeps the index tab - 1 from becoming -1. A hero
    // with an empty country fails the comparison with a name and is let in by the last condition,
    // on tab 4 only.
    return tab == 0 || hero.Country == Msg(STATE, kCountries[tab - 1]) || (tab == kLastTab && hero.Country.empty());
}

}  // namespace

PropsUseDanyaoUI::PropsUseDanyaoUI(Ref<data::PropsItemData> pill)
    : Form("wujiang/ui_wujiang_chijingyan001"), props_(std::move(pill)) {}

void PropsUseDanyaoUI::OnInit() {
    OnTap("btn_fanhui", [this] { Close(); });
    OnTap("btn_guanbi", [this] {
        Close();
        ScreenViewMgr::Instance().NavBack();
    });
    tabs_.Bind(*this, {kTabs[0], kTabs[1], kTabs[2], kTabs[3], kTabs[4]}, [this](int) { RefreshScrolPan(); });
    Get<ui::UEScrollPan>(kGrid)->OnChildEnterBounds.Add([this](int column, int row, Ref<DisplayNode>& node) {
        // Past the last hero the grid's node is left untouched.
        if (const Entry* entry = EntryAt(column + row * kHeroColumns)) node = entry->node;
    });
    Follow(&data::RoleData::OnCurrentHeroChange, [this](const Ref<protocol::HeroView>& view) { heroChange(view); });
    // Pills whose answer was lost may have been eaten.
    OnReload([this] {
        for (const Entry& entry : entries_) cells_.Call("RefreshHeroExp", entry.cell, entry.hero->heroView);
    });
}

void PropsUseDanyaoUI::OnShow() {
    constexpr const char* kStep = "GUIDE_INDEX_ITEM_USE";
    Form::OnShow();
    // The scripts' module doubles as the sign that the heroes are loaded. A later showing stops
    // here and so adds no second set of entries.
    if (cells_) return;
    LoadHeros();
    // Comes after the loading, since the tab's handler fills the grid from the entries.
    tabs_.Select(0);
    if (IsStepDue(kStep)) ShowHint("pve_guide_bag_item_use", 0, 0, root, root, std::string(kStep));
}

void PropsUseDanyaoUI::OnDispose() {
    Form::OnDispose();
    // The places go before the entries they point to, so that EntryAt finds nothing from here on.
    heroIndexDisplay_.clear();
    // The member is emptied before the first node is disposed of, so nothing that runs meanwhile
    // can reach an entry that is half gone.
    for (const Entry& entry : std::exchange(entries_, {})) {
        if (entry.node) entry.node->Dispose();
    }
}

void PropsUseDanyaoUI::LoadHeros() {
    auto& heroes = data::CurrentRole().heroList;
    std::ranges::stable_sort(heroes, [](const auto& a, const auto& b) { return PrecedesInPicker(*a, *b); });
    cells_ = ui::Script::Module("script.State.StateEquip.PropsUseDanyaoUI");
    // A copy, since the scripts can reach the list.
    for (const Ref<data::HeroData>& hero : std::vector(heroes)) {
        // The module's functions take the instance as their first argument. What Show returns is
        // kept as the cell's node if it is a display node, and otherwise the entry has none.
        const Value cell = cells_.Call("new"), node = cells_.Call("Show", cell, hero, props_);
        entries_.push_back({hero, cell, node.To<DisplayNode>() ? node.As<Ref<DisplayNode>>() : nullptr});
        cells_.Call("SetData", cell, hero);
    }
}

void PropsUseDanyaoUI::RefreshScrolPan() {
    // Has to happen while the old places still stand: MoveFocus uses them to find the cell that
    // loses its mark.
    MoveFocus(kFocusOnTabs);
    const auto grid = Get<ui::UEScrollPan>(kGrid);
    grid->ClearGrid(false);
    heroIndexDisplay_.clear();
    for (size_t place = 0; place < entries_.size(); ++place) {
        if (IsOnTab(*entries_[place].hero->heroConfig, tabs_.Current())) heroIndexDisplay_.push_back(place);
    }
    grid->Initialize(grid->Width() / kHeroColumns, kRowHeight, RowsFor(Count(heroIndexDisplay_), kHeroColumns),
                     kHeroColumns);
}

// The event's own record is passed on, so the cell shows the new values whether or not the entry's
// hero has them yet. A hero without an entry, such as one who joined after the loading, is
// ignored.
void PropsUseDanyaoUI::heroChange(const Ref<protocol::HeroView>& view) const {
    const auto entry = std::ranges::find(entries_, view->id, [](const Entry& each) { return each.hero->heroView->id; });
    if (entry == entries_.end()) return;
    cells_.Call("RefreshHeroExp", entry->cell, view);
}

// The focus value for the tabs, -1, also gives null, so callers need no check of their own. The
// pointer leads into entries_, which does not change between loading and disposal.
const PropsUseDanyaoUI::Entry* PropsUseDanyaoUI::EntryAt(int position) const {
    return position >= 0 && position < Count(heroIndexDisplay_) ? &entries_[heroIndexDisplay_[position]] : nullptr;
}

// ---- Keys ----

bool PropsUseDanyaoUI::OnKey(Key key) {
    if (selectIndex_ == kFocusOnTabs) {
        OnKeyAtTabs(key);
    } else if (key != Key::Space) {
        // The step is bounded by the number of heroes on the tab, not by all the entries.
        MoveFocus(StepInHeroGrid(selectIndex_, key, Count(heroIndexDisplay_)));
    } else if (const Entry* entry = EntryAt(selectIndex_)) {
        cells_.Call("TouchSingle", entry->cell);
    }
    return true;
}

// Up and Down stop at the ends and do not wrap: Down on tab 4 gives min(5, 4), which is 4 again.
void PropsUseDanyaoUI::OnKeyAtTabs(Key key) {
    switch (key) {
        case Key::Escape: return Close();
        case Key::Up: return tabs_.Select(std::max(tabs_.Current() - 1, 0));
        case Key::Down: return tabs_.Select(std::min(tabs_.Current() + 1, kLastTab));
        case Key::Space:
        case Key::Right: return MoveFocus(0);
        default: return;
    }
}

void PropsUseDanyaoUI::MoveFocus(int position) {
    if (position == selectIndex_) return;
    // The exchange yields the old position for the lookup while the new one is stored. Coming from
    // the tabs, the old position is -1, and no cell has to lose its mark.
    if (const Entry* left = EntryAt(std::exchange(selectIndex_, position)))
        cells_.Call("showSelectPic", left->cell, false);
    // The selected tab is grey while a hero has the focus.
    for (int tab = 0; tab <= kLastTab; ++tab)
        Get(kTabs[tab])->SetDisable(position != kFocusOnTabs && tab == tabs_.Current());
    if (const Entry* reached = EntryAt(position)) {
        cells_.Call("showSelectPic", reached->cell, true);
        // Scrolls to the row of the cell, so that a hero reached by key is in view.
        Get<ui::UEScrollPan>(kGrid)->ShowAt(0, position / kHeroColumns, true);
    }
}

}  // namespace tarvex::game
