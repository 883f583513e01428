/*
 * Runs a tabbed page whose two-column grid has cells only for the entries in view. A tab change or
 * a reload calls RefreshScrolPan, which lays the grid out in the next frame: the derived form
 * counts the entries, then fills cells as they scroll in. Taps and keys both go through
 * SelectCell, which keeps the key position, the pool's selection and the highlight in step.
 * BindShelf must run first, as it finds the grid and makes the pool.
 */
#include "game/features/items/shelf_form.h"

#include <algorithm>

#include "game/features/items/common.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/controls/scroll_bars.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/tip_cards.h"

namespace tarvex::game {
namespace {

constexpr float kCellHeight = 127;
constexpr int kFewestRows = 4;
constexpr ui::Point2D kIconPlace{15, 9};
constexpr float kIconScale = 0.85f;
constexpr ui::Point2D kPulseScale{1.015f, 1.085f};

}  // namespace

ShelfCell::ShelfCell(std::string_view layout)
    : FormPanelOn(layout), icon_(MakeRef<ui::VxUIIcon88>()), name_(Get<ui::UELabel>("lbl_name")) {
    icon_->SetLocation(kIconPlace.x, kIconPlace.y);
    ui::ScaleEvenly(*icon_, kIconScale);
    icon_->SetEnable(false);
    root->AddChild(icon_);
    SetClickableNode(Get("cav_jiangli"));
    // Only an empty cell would hide these, and there are none.
    SetShown("cav_jiangli", true);
    icon_->ChangeBaseVisible(true);
    ui::ShowPart(icon_->mImgDisplay, true);
    ui::ShowPart(icon_->mImgQuality, true);
}

void ShelfCell::ShowItem(const Ref<data::Item>& item, const std::string& name, int quality) {
    icon_->SetItem(item);
    icon_->SetHeadQualityImg(quality, 0, 0);
    icon_->SetNumText("");
    icon_->ShowStar(false);
    name_->SetText(name);
    name_->SetTextColor(ui::QualityTextColor(quality));
}

void ShelfForm::BindShelf(std::string_view grid, std::initializer_list<std::string_view> tabs) {
    OnTap("btn_guanbi", [this] {
        CloseEntry();
        Leave();
    });
    // Goes back one step at a time: an open entry is closed first, and only a press with none open
    // leaves the page.
    OnTap("btn_fanhui", [this] {
        if (!CloseEntry()) Leave();
    });
    highlight_ = Get("img_select");
    SetShown({"img_select", "img_mask", "bag_select"}, false);
    ui::ShowPart(Find("lbl_noitem"), false);

    grid_ = ui::VxUIExt::GetUICustom<ui::UEScrollPanEx>(root, grid);
    grid_->OnChildEnterBounds.Add(
        [this](int column, int row, Ref<DisplayNode>& cell) { cell = OnChildEnterBounds(column, row); });
    cellPool_ = MakeRef<ui::CellPool>(grid_);
    MakeRef<ui::ScrollEdgeBar>()->Initialize(grid_, Get("img_zhezhao1"), Get("img_zhezhao2"));

    for (const std::string_view tab : tabs) toggles_.push_back(Get(tab));
    tabs_.Bind(*this, tabs, [this](int) { OnTabChanged(); });
    tabs_.Select(0);
    OnReload([this] {
        CloseEntry();
        RefreshScrolPan();
    });
}

void ShelfForm::Dispose() {
    // Form::Dispose may let go of the last other reference to this form, and cellPool_ is still
    // read after it.
    const auto keepAlive = Self();
    Form::Dispose();
    if (cellPool_) cellPool_->Dispose();
}

void ShelfForm::Leave() {
    ScreenViewMgr::Instance().GoBackFrom(*this);
}

// ---- The grid ----

void ShelfForm::OnTabChanged() {
    CloseEntry();
    LeaveGrid();
    bagIndex_ = 0;
    RefreshScrolPan();
}

void ShelfForm::RefreshScrolPan() {
    if (std::exchange(refreshing_, true)) return;
    After(0, [this] {
        // Cleared before the layout, so that a refresh asked for by ListEntries or OnListed is
        // scheduled for another frame instead of being lost.
        refreshing_ = false;
        LayOutGrid();
        OnListed();
    });
}

float ShelfForm::ColumnWidth() const {
    return grid_->Width() / kColumns;
}

void ShelfForm::LayOutGrid() {
    const bool sameTab = std::exchange(listedTab_, tabs_.Current()) == tabs_.Current();
    const float scrolled = sameTab ? grid_->GetViewPort().y : 0;
    grid_->ClearGrid(false);

    count_ = ListEntries(listedTab_);
    ui::ShowPart(Find("lbl_noitem"), count_ == 0);
    // Rounds up to whole rows and pads a short list: 9 entries give (9 + 1) / 2 = 5 rows, while 3
    // give 2, raised to 4. OnChildEnterBounds leaves the spare places empty.
    const int rows = std::max((count_ + kColumns - 1) / kColumns, kFewestRows);
    const float overhang = static_cast<float>(rows) * kCellHeight - grid_->Height();
    grid_->SetEnableScrollV(overhang > 0);
    grid_->Initialize(ColumnWidth(), kCellHeight, rows, kColumns);
    // Only a refresh of the same tab keeps its place. The list may have shrunk, so the old
    // position is cut to the overhang: 5 rows are 635 high, and in a grid of 500 that allows 135.
    if (scrolled > 0 && overhang > 0) grid_->ShowTo({0, std::min(scrolled, overhang)}, false);
    // The entry under the keys may be gone: a step of 0 brings them to the last one left, and an
    // empty list sends them back to the tabs.
    if (KeysAreInGrid()) count_ == 0 ? LeaveGrid() : bagMove(0);
}

Ref<ui::DisplayNode> ShelfForm::OnChildEnterBounds(int column, int row) {
    const int index = column + row * kColumns;
    if (index >= count_) return {};
    const Ref<ShelfCell> cell = CellFor(*cellPool_, index);
    cell->OnTouchClick.Set(WhileOpen([this, index] {
        PlayInterfaceSound("ui_anniu");
        SelectCell(index);
        OpenEntry(index);
    }));
    if (index == cellPool_->selectedIndex()) {
        PutHighlightOn(cell);
    } else if (highlight_->Parent() == cell) {
        // The cell comes from a pool and may still carry the highlight from the entry it showed
        // before.
        PutHighlightOn({});
    }
    return cell;
}

// A negative index clears the selection but leaves bagIndex_ alone, so that EnterGrid returns to
// the cell the keys left. If the selected cell is out of view, OnChildEnterBounds puts the
// highlight on it later.
void ShelfForm::SelectCell(int index) {
    if (index >= 0) bagIndex_ = index;
    cellPool_->SetSelectedIndex(index);
    PutHighlightOn(cellPool_->GetCellAt(index));
}

void ShelfForm::PutHighlightOn(const Ref<DisplayNode>& cell) {
    // The old pulse is stopped before the next one starts. It may stop halfway, so the scale is
    // set back to 1 below.
    if (pulse_) highlight_->RemoveAction(std::exchange(pulse_, nullptr), false);
    highlight_->SetVisible(cell != nullptr);
    if (!cell) return;
    cell->AddChild(highlight_);
    highlight_->SetLocation(0, 0);
    ui::ScaleEvenly(*highlight_, 1);
    pulse_ = ui::StartPulse(*highlight_, kPulseScale);
}

// ---- Keys ----

bool ShelfForm::OnKey(Key key) {
    return KeysAreInGrid() ? OnGridKey(key) : OnTabKey(key);
}

bool ShelfForm::OnTabKey(Key key) {
    if (key == Key::Escape) Press("btn_guanbi");
    if (key == Key::Space || key == Key::Right) EnterGrid();
    if (key == Key::Up) tabs_.Step(-1);
    if (key == Key::Down) tabs_.Step(1);
    return true;
}

bool ShelfForm::OnGridKey(Key key) {
    const bool inLeftColumn = bagIndex_ % kColumns == 0;
    if (key == Key::Escape || (key == Key::Left && inLeftColumn)) LeaveGrid();
    if (key == Key::Space) OpenEntry(bagIndex_);
    if (key == Key::Up) bagMove(-kColumns);
    if (key == Key::Down) bagMove(kColumns);
    if (key == Key::Left && !inLeftColumn) bagMove(-1);
    if (key == Key::Right && inLeftColumn) bagMove(1);
    return true;
}

void ShelfForm::EnterGrid() {
    if (count_ == 0) return ShowBubble(Msg(EQUIP, "bag_noItem"));
    SetShown("bag_select", true);
    toggles_[static_cast<size_t>(tabs_.Current())]->SetDisable(true);
    bagMove(0);
}

void ShelfForm::LeaveGrid() {
    SetShown("bag_select", false);
    for (const auto& toggle : toggles_) toggle->SetDisable(false);
    SelectCell(-1);
}

void ShelfForm::bagMove(int step) {
    const int wanted = bagIndex_ + step;
    // A step past either end leaves the keys where they are: with 5 entries, down from 3 wants 5
    // and stays at 3. The std::min matters once the list has shrunk: from 6, with 5 entries left,
    // a step of 0 gives 4.
    SelectCell(wanted >= 0 && wanted < count_ ? wanted : std::min(bagIndex_, count_ - 1));
    grid_->ShowAt(0, bagIndex_ / kColumns, true);
}

}  // namespace tarvex::game
