// The hero list's entries, and the grid that shows those of the selected tab.

#include "core/util/numbers.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/list/hero_cells.h"
#include "game/features/heroes/list/hero_rules.h"
#include "game/features/heroes/list/hero_view_ui.h"
#include "game/toolkit/controls/scroll_bars.h"
#include "game/toolkit/controls/skinning.h"

namespace tarvex::game {
namespace {

/// The player's own hero, or else one without a record.
Ref<data::HeroData> HeroOf(const Ref<data::HeroConfig>& row) {
    // The role or the items may be absent. Without the role every hero counts as missing, and
    // without the items the soul stones stay unset. An owned hero is the role's own object, not a
    // copy.
    const data::GameDataManager& player = data::GameDataManager::Instance();
    if (const auto owned = player.roleData ? player.roleData->GetHeroByTemplateId(row->ID) : nullptr) return owned;

    const auto hero = MakeRef<data::HeroData>();
    hero->heroConfig = row;
    if (player.itemData) hero->soul = player.itemData->souls.Get(row->ID);
    return hero;
}

}  // namespace

// Has to run before the list is filled: RefreshScrolPan measures the owned model, and
// CreateHeroCell clones both models.
void HeroViewUI::BindGrid() {
    focusFrame_ = Get("img_xuanzhong");
    ownedCell_ = MakeRef<HeroViewCell>();
    missingCell_ = MakeRef<HeroViewCellInactive>();
    grid_ = ui::VxUIExt::GetUICustom<ui::UEScrollPanEx>(root, "scl_wujiang");
    // The grid takes its cell through the reference parameter; a null one leaves the place empty.
    grid_->OnChildEnterBounds.Add(
        [this](int column, int row, Ref<DisplayNode>& node) { node = OnChildEnterBounds(column, row); });
    MakeRef<ui::ScrollEdgeBar>()->Initialize(grid_, Get("img_zhezhao1"), Get("img_zhezhao2"));
}

void HeroViewUI::LoadHeros() {
    for (const auto& row : data::GameConfigManager::Instance().heroConfig->QueryHeros()) {
        const Hero hero = HeroOf(row);
        // For a plain pick, heroes with neither a record nor a stack of soul stones are left out
        // altogether. In the other cases every row of the table gets an entry, still without a
        // cell.
        if (!eventHeroSelect_ || hero->heroView || hero->soul) heroList_.push_back({hero, {}});
    }
    SortHeros();
}

// Sorting moves the entries, so the places in heroIndexDisplay_ and pointers from NodeOf no longer
// fit afterwards. Both have to be obtained again. Heroes that rank equal keep their order.
void HeroViewUI::SortHeros() {
    std::ranges::stable_sort(heroList_, [](const auto& a, const auto& b) { return PrecedesInList(*a.data, *b.data); });
}

// The result points into heroList_ and holds only until the list is next sorted or extended. It is
// null for an unknown template id.
HeroViewUI::HeroDataNode* HeroViewUI::NodeOf(int templateID) {
    const auto found =
        std::ranges::find(heroList_, templateID, [](const auto& entry) { return entry.data->heroConfig->ID; });
    return found == heroList_.end() ? nullptr : &*found;
}

// The delegate answers true for a hero to hide. It is called through a copy, which lasts through
// the call even if the member is replaced meanwhile. A judged pick offers owned heroes only.
bool HeroViewUI::IsOffered(const Hero& hero) const {
    if (hero->heroConfig->ID == selectedHeroID_) return false;
    if (const DelegateHeroFilter hides = filterDelegate_; hides && hides(hero)) return false;
    return hero->heroView || !eventHeroSelectWithJudge_;
}

// Appends to heroIndexDisplay_ without emptying it, so the caller has to clear it first, as
// FilterAgain does.
void HeroViewUI::FilterHeros() {
    const bool awakening = sections_.Current() == kAwakening;
    // The tab's index is used as the enum's value, so the order of HeroListKind has to follow the
    // order of the tabs. In the awakening section the count starts at MayAwaken: tab 1 there is
    // MayAwaken + 1.
    const auto kind = HeroListKind(tabs_.Current() + (awakening ? static_cast<int>(HeroListKind::MayAwaken) : 0));
    bool recallRedDot = false;
    for (size_t place = 0; place < heroList_.size(); ++place) {
        const Hero hero = heroList_[place].data;
        // Checked ahead of the filter, so the mark speaks for the whole list and not just for the
        // selected tab.
        recallRedDot |= IsRecruitable(*hero);
        if (IsOfKind(*hero, kind) && IsOffered(hero)) heroIndexDisplay_.push_back(place);
    }
    SetShown(kRecruitMark, recallRedDot && !awakening);
    const bool wantsPartners = kind == HeroListKind::Partners;
    SetShown("lbl_tishi", wantsPartners && heroIndexDisplay_.empty());
    ui::ShowPart(Find(kNobody), !wantsPartners && heroIndexDisplay_.empty());
}

// Refreshes the list without sorting it, so that the heroes stay where the player sees them and
// the scroll position can be kept.
void HeroViewUI::FilterAgain() {
    ReloadHeros();
    for (const HeroDataNode& entry : heroList_) {
        // Cells outside the current tab are updated too, because CellAt hands out a cell again
        // once it has been made.
        if (entry.node) entry.node->SetData(entry.data);
    }
    if (!IsListShown()) return;
    // Has to be read before the grid is cleared and laid out anew.
    const float scrolledTo = grid_->GetViewPort().y;
    grid_->ClearGrid(false);
    heroIndexDisplay_.clear();
    RefreshScrolPan();
    // The new content may be shorter, so the old offset is capped. With 900 of content, a view 600
    // high and an old offset of 500, the grid shows from 300.
    grid_->ShowTo({0, std::min(scrolledTo, grid_->ContentHeight() - grid_->GetViewPort().height)}, false);
    const int last = Count(heroIndexDisplay_) - 1;
    // If position 7 had the focus and five heroes are left, it goes to position 4. In an empty tab
    // it goes back to the tabs.
    if (currentSelect_ > last) MoveFocus(last < 0 ? kFocusOnTabs : last);
}

void HeroViewUI::ShowChange(int templateID) {
    const HeroDataNode* entry = NodeOf(templateID);
    if (entry && entry->node) entry->node->SetData(entry->data);
}

// Only a hero without a record shows its soul stones here, so a stack that belongs to an owned
// hero, or to none, changes nothing. The reload fetches the new stack before the cell is redrawn.
void HeroViewUI::ShowSouls(const Ref<data::PropsItemData>& stack) {
    if (!stack) return;
    for (const HeroDataNode& entry : heroList_) {
        if (entry.data->heroView || SoulItemOf(*entry.data) != stack->itemView->templateId) continue;
        ReloadHeros();
        return ShowChange(entry.data->heroConfig->ID);
    }
}

// The owned model's height serves for both kinds of cell, as the grid has a single row height.
void HeroViewUI::RefreshScrolPan() {
    FilterHeros();
    grid_->Initialize(grid_->Width() / kHeroColumns, ownedCell_->Height(),
                      RowsFor(Count(heroIndexDisplay_), kHeroColumns), kHeroColumns);
}

// Turns the grid's column and row into a position, counted row by row; the atlas has a column
// count of its own. The tutorial is served here because a cell's place is known once it comes into
// view.
Ref<ui::DisplayNode> HeroViewUI::OnChildEnterBounds(int column, int row) {
    if (sections_.Current() == kAtlas) return AtlasCellAt(column + row * kAtlasColumns);
    const Ref<HeroBaseCell> cell = CellAt(column + row * kHeroColumns);
    if (cell && sections_.Current() == kAllHeroes) GuideAtCell(*cell->Hero(), column, row);
    return cell;
}

// A cell is made when its place first comes into view, and is then kept in the entry. Positions
// past the end, as in a last row that is not full, give null.
Ref<HeroBaseCell> HeroViewUI::CellAt(int position) {
    if (!IsListShown() || position < 0 || position >= Count(heroIndexDisplay_)) return {};
    HeroDataNode& entry = heroList_[heroIndexDisplay_[position]];
    if (!entry.node) entry.node = CreateHeroCell(entry.data);
    return entry.node;
}

// The model is chosen once, by whether the hero has a record at this moment. A hero who gains one
// later needs a new cell, which UpadateRecallHero sees to.
Ref<HeroBaseCell> HeroViewUI::CreateHeroCell(const Hero& hero) {
    const auto cloneFor = [&hero]<class Cell>(Cell& model) -> Ref<HeroBaseCell> {
        const Ref<Cell> cell = Cast<Cell>(model.Clone());
        cell->SetData(hero);
        return cell;
    };
    const Ref<HeroBaseCell> cell = hero->heroView ? cloneFor(*ownedCell_) : cloneFor(*missingCell_);

    // A cell's handlers end with it, and it ends with the form.
    HeroBaseCell* const touched = cell.get();
    cell->Parts().OnPress(HeroBaseCell::kBody, [this, touched](bool pressed) {
        // Letting go clears the highlight, except on the cell that was tapped last.
        touched->ShowTouched(pressed || previousSelectedNode_.Lock().get() == touched);
    });
    OnTap(cell->Parts().Get(HeroBaseCell::kBody), [this, touched] { OnCellTap(RefTo(touched)); });
    return cell;
}

// The previous cell is held weakly and may have been disposed of since, as happens after a
// recruit. Tapping the same cell again turns its highlight off and straight back on.
void HeroViewUI::OnCellTap(const Ref<HeroBaseCell>& cell) {
    if (const Ref<HeroBaseCell> previous = std::exchange(previousSelectedNode_, cell).Lock();
        previous && !previous->IsDispose())
        previous->ShowTouched(false);
    cell->ShowTouched(true);

    // The delayed call below carries the template id and not the cell, since the cell may have
    // been replaced by the time it runs.
    const int templateID = cell->Hero()->heroConfig->ID;
    if (!cell->Hero()->heroView) return OnHeroClick(templateID);
    // The highlight is painted once before the detail form, which takes a while, is built.
    After(0, [this, templateID] { OnHeroClick(templateID); });
}

}  // namespace tarvex::game
