/*
 * Shows a list of heroes as one horizontal row of cells, seven to a page, with two buttons that
 * move it by a column. ParseData sorts the heroes and builds a cell for each up front; the scroll
 * pan then asks showHeroItem for the node of a column as it comes into view. cells_ and heroes_
 * run parallel, so both are replaced together and read with the same index. Taps and long presses
 * leave through OnTapped and OnHeld.
 */
#include "game/features/formation/editors/hero_grid.h"

#include <cmath>

#include "game/data/player/hero_data.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/hero_drag_item_ui.h"

namespace tarvex::game {
namespace {

using data::HeroData;
using ui::HeroDragItemUI;

constexpr const char* kPrevious = "btn_shangyiye";
constexpr const char* kNext = "btn_xiayiye";
constexpr float kCellScale = 0.78f, kPressedScale = 0.9f;
constexpr float kHoldSeconds = 0.1f;

}  // namespace

HeroGrid::HeroGrid(ui::Controls tab, Order order)
    : tab_(std::move(tab)), order_(order), pane_(tab_.Get<ui::UEScrollPan>("scl_shangpin")) {
    pane_->SetVisible(true);
    pane_->SetEnableElasticity(true);
    pane_->SetEnableScrollH(true);
    pane_->SetEnableScrollV(false);
    pane_->OnChildEnterBounds.Add([this](int column, int, Ref<ui::DisplayNode>& node) { node = showHeroItem(column); });
    pane_->OnStop.Add([this](const auto&...) { updateNavButtons(); });
    for (const auto& [button, by] : {std::pair(kPrevious, -PAGE_STEP), {kNext, PAGE_STEP}}) {
        tab_.Get<ui::UETextButton>(button)->SetTouchScale(kPressedScale);
        tab_.OnTap(button, [this, by = by] { Turn(by); });
    }
}

void HeroGrid::ParseData(Heroes heroes) {
    pane_->ClearGrid(false);
    DisposeCells();
    heroes_ = std::move(heroes);
    // Sorts by a pair, descending: whoever is not an attendant comes first, then the higher power.
    // An attendant of 9000 thus stands behind another hero of 100.
    std::ranges::stable_sort(heroes_, std::greater(), [](const Ref<HeroData>& hero) {
        return std::pair(hero->heroView->state != protocol::HeroState::Attendant, hero->heroView->compositeCombat);
    });
    if (order_ == Order::StrongestLast) std::ranges::reverse(heroes_);
    for (const Ref<HeroData>& hero : heroes_) cells_.push_back(MakeCell(hero));
    RefreshScrollPan();
}

void HeroGrid::DisposeCells() {
    // The list is emptied before the first cell goes, so showHeroItem finds no cell from then on.
    // heroes_ stays, and IsEmpty with it.
    for (const auto& cell : std::exchange(cells_, {})) {
        cell->RemoveFromParent(false);
        cell->Dispose();
    }
}

Ref<HeroDragItemUI> HeroGrid::MakeCell(const Ref<HeroData>& hero) {
    const auto cell = MakeRef<HeroDragItemUI>();
    ui::ScaleEvenly(*cell, kCellScale);
    const auto button = cell->ClickableNode();
    button->SetLongTouchTime(kHoldSeconds);
    button->OnTouchBegin.Add([this](const Ref<ui::DisplayNode>& pressed) {
        // Clears the touch state of the other cells, so that one press at a time counts.
        for (const auto& other : cells_) {
            if (other->ClickableNode() != pressed) other->ClickableNode()->GetBaseButton()->SetIsTouching(false);
        }
    });
    button->OnTouchClick.Add([this, hero](const auto&) { OnTapped(hero); });
    // The cell is captured as a plain pointer: a Ref held by its own button's handler would keep
    // the cell alive.
    button->OnLongTouch.Add([this, hero, cell = cell.get()](const auto&) { OnHeld(RefTo(cell), hero); });
    return cell;
}

void HeroGrid::RefreshScrollPan() {
    // Ten heroes give 3 + 7 = 10 columns, four give 0 + 7 = 7, so a short row still fills the
    // page.
    pane_->Initialize(pane_->Width() / PAGE_SIZE, pane_->Height(), 1, LastIndex() + PAGE_SIZE);
    if (order_ == Order::StrongestLast) pane_->ShowAt(LastIndex(), 0, false);
    updateNavButtons();
}

Ref<ui::DisplayNode> HeroGrid::showHeroItem(int column) {
    // With four heroes and StrongestLast there are three blanks: columns 0 to 2 stay empty and
    // column 3 shows index 0.
    const int blanks = order_ == Order::StrongestLast ? std::max(PAGE_SIZE - Count(cells_), 0) : 0;
    const int index = column - blanks;
    if (index < 0 || index >= Count(cells_)) return {};
    cells_[index]->Show(heroes_[index]);
    return cells_[index];
}

int HeroGrid::CurrIndex() const {
    // Rounds to the nearest column, so a pan resting at 2.6 cells counts as 3.
    return ToInt(std::round(pane_->GetViewPort().x / pane_->CellSize().width));
}

void HeroGrid::Turn(int by) {
    // The buttons are not updated here but by OnStop, once the animated move has ended.
    pane_->ShowAt(std::clamp(CurrIndex() + by, 0, LastIndex()), 0, true);
}

void HeroGrid::updateNavButtons() {
    tab_.SetShown(kPrevious, CurrIndex() > 0);
    tab_.SetShown(kNext, CurrIndex() < LastIndex());
}

}  // namespace tarvex::game
