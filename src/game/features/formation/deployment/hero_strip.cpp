/*
 * Shows the heroes to choose from as a paged strip, with arrows for the pages and a selection for
 * players who use the keys. The heroes are sorted once on arrival, and the pages and the selection
 * both work on that sorted list. The selection is an index into it, and the raised cell is tracked
 * apart, since the selected hero need not be on the page that shows.
 */
#include "game/features/formation/deployment/hero_strip.h"

#include "game/data/player/hero_data.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/hero_drag_item_ui.h"

namespace tarvex::game {
namespace {

using data::HeroData;
using ui::DisplayNode;
using ui::HeroDragItemUI;

constexpr float kCellScale = 0.7f;
/// The list goes by the cells' full size, so the gaps take back what the scale has saved.
constexpr float kGapX = -35, kGapY = -22;
/// A shorter press is a tap.
constexpr float kHoldSeconds = 0.2f;
constexpr float kPressedScale = 0.9f;

class FormationHeroAdapter final : public ui::VxUICollectionAdapter<Ref<HeroData>> {
public:
    using Node = const Ref<DisplayNode>&;

    Ref<DisplayNode> CreateItem() override {
        const auto cell = MakeRef<HeroDragItemUI>();
        ui::ScaleEvenly(*cell, kCellScale);
        cell->ClickableNode()->SetLongTouchTime(kHoldSeconds);
        return cell;
    }
    void ParseData(Node item, const Ref<HeroData>& hero, int) override { Cast<HeroDragItemUI>(item)->Show(hero); }
    Ref<DisplayNode> GetClickableNode(Node item) override { return Cast<HeroDragItemUI>(item)->ClickableNode(); }
    // Clears the button's touch state, so that a cell does not stay pressed after it has lost the
    // selection.
    void OnUnSelect(Node item, int) override {
        Cast<HeroDragItemUI>(item)->ClickableNode()->GetBaseButton()->SetIsTouching(false);
    }
};

HeroStrip::Heroes Sorted(HeroStrip::Heroes heroes) {
    std::ranges::stable_sort(heroes, {}, [](const Ref<HeroData>& hero) {
        const protocol::HeroView& view = *hero->heroView;
        // False sorts before true, so attendants come last, and the negated strength puts the
        // strongest first: free heroes of 900 and 1200 and an attendant of 5000 give 1200, 900,
        // 5000. Equals keep their order. The wider type keeps the negation from overflowing.
        return std::pair(view.state == protocol::HeroState::Attendant, -int64_t{view.compositeCombat});
    });
    return heroes;
}

}  // namespace

HeroStrip::HeroStrip(ui::Controls tab, Heroes heroes)
    : tab_(std::move(tab)),
      heroes_(Sorted(std::move(heroes))),
      pages_(MakeRef<PageList>(tab_.Get("cav_shangpin"), heroes_, MakeRef<FormationHeroAdapter>(), HERO_PAGE_SIZE)) {
    pages_->XPadding = kGapX;
    pages_->YPadding = kGapY;
    pages_->OnItemTouchBegin.Add([this](const Ref<DisplayNode>& cell, const auto&) { pages_->ResetNodeStates(cell); });
    tab_.OnTap("btn_shangyiye", [this] { navLeft(); });
    tab_.OnTap("btn_xiayiye", [this] { navRight(); });
    for (const char* button : {"btn_shangyiye", "btn_xiayiye"})
        tab_.Get<ui::UETextButton>(button)->SetTouchScale(kPressedScale);
}

void HeroStrip::Show() {
    selected_ = 0;
    pages_->Show();
    updateNavButtons();
}

// The index stays as it was, so it may now mean another hero, or lie past the end of a shorter
// list.
void HeroStrip::Refresh(Heroes heroes) {
    heroes_ = Sorted(std::move(heroes));
    pages_->Refresh(heroes_);
    updateNavButtons();
}

void HeroStrip::navLeft() {
    pages_->ShowLastPage();
    updateNavButtons();
}

void HeroStrip::navRight() {
    pages_->ShowNextPage();
    updateNavButtons();
}

// Asks the page list where it stands, so it has to run after each change of page or content.
void HeroStrip::updateNavButtons() {
    tab_.SetShown("btn_shangyiye", pages_->HasLastPage());
    tab_.SetShown("btn_xiayiye", pages_->HasNextPage());
}

Ref<HeroData> HeroStrip::Selected() const {
    // Covers an empty list, and an index left over from a longer one.
    return selected_ < Count(heroes_) ? heroes_[selected_] : nullptr;
}

void HeroStrip::MoveSelection(int by) {
    // Stays within the list: from index 4 in a list cut to 3, a step of 1 gives 2. An empty list
    // gives 0.
    const int next = std::max(0, std::min(selected_ + by, Count(heroes_) - 1));
    // At either end nothing moves, and the raised cell is left alone.
    if (std::exchange(selected_, next) == next) return;
    if (!pages_->GetDisplayNode(next)) by > 0 ? navLeft() : navRight();
    RaiseSelected(true);
}

void HeroStrip::RaiseSelected(bool raised) {
    // The former cell is lowered first. It may be gone by now, in which case the lock gives
    // nothing.
    if (const auto before = std::exchange(raised_, {}).Lock()) before->runRootAction(false);
    const auto cell = raised ? As<HeroDragItemUI>(pages_->GetDisplayNode(selected_)) : nullptr;
    if (cell) cell->runRootAction(true);
    // A selected hero who is not on the page has no cell, and then none counts as raised.
    raised_ = cell;
}

}  // namespace tarvex::game
