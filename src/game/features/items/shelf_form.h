#pragma once

#include "game/toolkit/forms/form.h"
#include "game/toolkit/forms/form_panel.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/lists/cell_pool.h"

namespace tarvex::ui {
class UEScrollPanEx;
}

namespace tarvex::game {

/// A cell of a `ShelfForm`: a card, "cav_jiangli", that takes the taps, with an icon on it.
class ShelfCell : public ui::FormPanelOn<ui::CellNode> {
protected:
    explicit ShelfCell(std::string_view layout);

    /// The icon, and the name in the colour of its quality.
    void ShowItem(const Ref<data::Item>& item, const std::string& name, int quality);

    Ref<ui::VxUIIcon88> icon_;

private:
    /// Found before the icon lies in the tree, which has a label of the same name.
    Ref<ui::UELabel> name_;
};

/// What the bag and the smithy share: a page with tabs down its side and a grid of two columns, which has cells only
/// for the entries in view. The keys are either on the tabs or, once they have entered it, in the grid.
class ShelfForm : public ui::Form {
public:
    void Dispose() override;

protected:
    static constexpr int kColumns = 2;

    explicit ShelfForm(std::string_view layout) : Form(layout) {}

    /// For `OnInit`. Selects the first tab.
    void BindShelf(std::string_view grid, std::initializer_list<std::string_view> tabs);
    /// Lists the entries anew in the next frame: once, however often it is asked until then.
    void RefreshScrolPan();
    /// -1 for none.
    void SelectCell(int index);
    float ColumnWidth() const;

    /// Finds the entries of a tab, and says how many there are.
    virtual int ListEntries(int tab) = 0;
    /// A cell of the pool, filled with that entry.
    virtual Ref<ShelfCell> CellFor(ui::CellPool& pool, int index) = 0;
    virtual void OpenEntry(int index) = 0;
    /// False when none was open.
    virtual bool CloseEntry() = 0;
    virtual void Leave();
    /// After each refresh.
    virtual void OnListed() {}

    bool OnKey(Key key) override;

private:
    void OnTabChanged();
    void LayOutGrid();
    Ref<ui::DisplayNode> OnChildEnterBounds(int column, int row);
    void PutHighlightOn(const Ref<ui::DisplayNode>& cell);

    bool OnTabKey(Key key);
    bool OnGridKey(Key key);
    bool KeysAreInGrid() const { return IsShown("bag_select"); }
    void EnterGrid();
    void LeaveGrid();
    void bagMove(int step);

    ui::TabBar tabs_;
    std::vector<Ref<ui::UICompment>> toggles_;
    Ref<ui::UEScrollPanEx> grid_;
    Ref<ui::CellPool> cellPool_;
    /// Moves from cell to cell as their child, and so scrolls with them.
    Ref<ui::UICompment> highlight_;
    Ref<ui::ActionBase> pulse_;
    int count_ = 0;
    int listedTab_ = -1;
    int bagIndex_ = 0;  ///< The cell that the keys are on.
    bool refreshing_ = false;
};

}  // namespace tarvex::game
