#pragma once

#include "game/toolkit/forms/controls.h"
#include "game/toolkit/lists/recycling_grids.h"

namespace tarvex::data {
class FormationBuffItem;
}

namespace tarvex::game {

using BuffList = ui::VxUIVCoolScrollList<Ref<data::FormationBuffItem>>;

/// The name of a buff list in a `KeyFocus`.
inline constexpr const char* kListStop = "list";

/// The pulsing frame with which the keys point at a row of a buff list.
class RowCursor {
public:
    /// `panel` has the frame and the list's pane. `origin` is where the frame lies over the top row.
    RowCursor(ui::Controls panel, ui::Point2D origin) : panel_(std::move(panel)), origin_(origin) {}

    /// Goes up or down, within `rows`. Says whether it has moved.
    bool Move(int by, int rows);
    /// Also scrolls the row into view.
    void Show(int rows);
    void Hide();

    int row = 0;

private:
    ui::Controls panel_;
    ui::Point2D origin_;
};

/// The click of a tapped row.
void PlayRowSound();

}  // namespace tarvex::game
