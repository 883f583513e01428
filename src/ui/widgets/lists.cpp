/*
 * Holds the behaviour of scroll bar buttons, wheel-driven sliders, popup lists and grids of cloned
 * cells. For a scroll bar, the button callbacks only set flags, and the fixed update turns these
 * into movement, so a held button keeps scrolling. A grid is built from its counts on
 * initialization, and each later `createCells` replaces the copies that `cells` remembers.
 */
#include "ui/widgets/lists.h"

#include <fmt/format.h>

#include "ui/widgets/buttons.h"
#include "ui/widgets/manager.h"

namespace tarvex::ui {
namespace {

// Applied once per fixed update, so a button held for 50 updates moves the value by 1.
constexpr float kScrollPerStep = 0.02f;
/// Every cell is an entity, whether or not it is in view.
constexpr int kMostCells = 10000;

}  // namespace

void WgtExtraScrollBarControl::initialize() {
    WgtExtraControl::initialize();
    btnUp_ = Connect("btn_up", &WgtExtraScrollBarControl::onBtnUpPressed);
    btnDown_ = Connect("btn_down", &WgtExtraScrollBarControl::onBtnDownPressed);
    scrollBar_ = GetEntity().Get<widgets::ScrollBar>();
}

// Gives null when the child or its button is missing, and `OnFixedUpdate` then leaves the bar
// alone. The callback holds a handle because the button may outlive this control.
WgtExtraButton* WgtExtraScrollBarControl::Connect(const char* name, PressHandler handler) {
    const Entity* child = getChildBone(GetEntity(), name);
    auto* button = child ? child->Get<WgtExtraButton>() : nullptr;
    if (!button) return nullptr;
    button->pressCallbacks.Add(
        [self = Handle<WgtExtraScrollBarControl>(this), handler](WgtExtraControl* sender, bool down) {
            if (self) (*self.*handler)(sender, down);
        });
    return button;
}

void WgtExtraScrollBarControl::starting() {
    WgtExtraControl::starting();
    if (scrollBar_ && scrollBar_->Alpha() == 0) ShowButtons(false);
}

void WgtExtraScrollBarControl::ShowButtons(bool show) {
    // A hidden button never hears of its release.
    if (!show) isUp_ = isDown_ = false;
    btnUp_->SetVisible(show);
    btnDown_->SetVisible(show);
}

void WgtExtraScrollBarControl::OnFixedUpdate() {
    if (!scrollBar_ || !btnUp_ || !btnDown_) return;
    const bool barShows = scrollBar_->Alpha() > 0;
    if (btnUp_->IsVisible() != barShows && btnDown_->IsVisible() != barShows) ShowButtons(barShows);
    // Holding both buttons moves nothing, just like holding neither.
    if (isUp_ != isDown_) scrollBar_->SetValue(scrollBar_->Value() + (isUp_ ? -kScrollPerStep : kScrollPerStep));
}

void WgtExtraSliderScrollControl::OnScroll(float delta) {
    auto* slider = GetEntity().Get<widgets::Slider>();
    // A positive delta lowers the value: with factor 1 and delta 0.1, a slider at 0.5 goes to 0.4.
    if (slider && GetEntity().IsActive()) slider->SetValue(slider->Value() - scrollWheelFactor * delta);
}

void WgtExtraPopupList::terminate() {
    selectionChangeCallbacks.Clear();
    WgtExtraControl::terminate();
}

void WgtExtraPopupList::OnClick() {
    Entity* parent = GetEntity().Parent();
    // The opened list is searched for from the parent, not below this entity, and by part of its
    // name.
    Entity* list = parent ? getChildBone(*parent, widgets::PopupList::kListName, MatchPattern::Include) : nullptr;
    if (list) WgtExtraMan::Instance().updateI18nString(*list);
    WgtExtraControl::OnClick();
}

void WgtExtraPopupList::OnSelectionChange(const std::string& selectedItem) {
    if (canHandleEvent()) selectionChangeCallbacks(this, selectedItem);
}

void WgtExtraHyperList::initialize() {
    WgtExtraComponent::initialize();
    createCells();
}

void WgtExtraHyperList::createCells() {
    // The product is taken in 64 bits so that large counts cannot overflow, and counts below 1 are
    // taken as 1. Thus 100 by 100 passes and 100 by 101 throws, before the old cells are cleared.
    if (int64_t{std::max(rowCount, 1)} * std::max(columnCount, 1) > kMostCells)
        throw ArgumentException(fmt::format("A list of {} by {} cells is too large", rowCount, columnCount));
    clearCells();
    // The direction decides the index in `cells` and in the name, not the place. In 2 rows of 3
    // columns, row 1, column 0 has index 3 when filled horizontally and 1 vertically.
    if (fillDirection == FILL_DIRECTION::HORIZONTAL) {
        for (int row = 0; row < rowCount; ++row) {
            for (int column = 0; column < columnCount; ++column) AddCell(row, column);
        }
    } else if (fillDirection == FILL_DIRECTION::VERTICAL) {
        for (int column = 0; column < columnCount; ++column) {
            for (int row = 0; row < rowCount; ++row) AddCell(row, column);
        }
    }
}

void WgtExtraHyperList::AddCell(int row, int column) {
    if (GetEntity().IsUnder(*cell)) throw InvalidOperationException("A list cannot lie inside its own cell");
    Entity& copy = cell->Clone(&GetEntity());
    // Rows go down as y falls: with cells of 50 by 30, row 2, column 1 lies at (50, -60).
    copy.SetLocalPosition({static_cast<float>(column) * cellWidth, static_cast<float>(-row) * cellHeight, 0});
    copy.SetLocalScale(Vec3(1));
    copy.SetName(fmt::format("{}_{}", cell->Name(), cells.size()));
    cells.emplace_back(copy);
}

void WgtExtraHyperList::clearCells() {
    // `cells` is emptied before anything is destroyed, and copies that are already gone are
    // skipped.
    for (const Handle<Entity>& old : std::exchange(cells, {})) {
        if (old) old->Destroy();
    }
}

}  // namespace tarvex::ui
