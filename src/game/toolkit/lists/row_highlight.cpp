#include "game/toolkit/lists/row_highlight.h"

#include <algorithm>

#include "game/toolkit/controls/skinning.h"
#include "ui/core/actions/timed_actions.h"

namespace tarvex::ui {

void HighlightRow(UEImageBox& highlight, UEScrollPan& list, const HighlightedRows& rows, int selected) {
    constexpr Point2D kPulseScale{1.02f, 1.05f};
    HideHighlight(highlight);
    // The selection is the second row in view, but for the first row of the list and its last two.
    const int firstRow = std::max(0, selected - 1);
    const bool isNearEnd = selected >= rows.count - 2;
    const int rowsAboveView = rows.count <= rows.inView ? 0 : isNearEnd ? rows.count - rows.inView : firstRow;
    highlight.SetLocation(rows.origin.x, static_cast<float>(selected - rowsAboveView) * rows.height + rows.origin.y);
    highlight.SetVisible(true);
    StartPulse(highlight, kPulseScale);
    list.ShowAt(0, firstRow, true);
}

void HideHighlight(UEImageBox& highlight) {
    highlight.RemoveAction(ScaleAction::ACTIONTYPE, false);
    ScaleEvenly(highlight, 1);
    highlight.SetVisible(false);
}

}  // namespace tarvex::ui
