#pragma once

#include "ui/core/editor/elements.h"

// The pulsing picture that marks the selected row of a scrolled list.
namespace tarvex::ui {

struct HighlightedRows {
    int count;
    int inView;
    float height;
    /// Where the picture lies over the first row in view.
    Point2D origin{};
};

/// Moves the highlight to the selected row, and scrolls there.
void HighlightRow(UEImageBox& highlight, UEScrollPan& list, const HighlightedRows& rows, int selected);
void HideHighlight(UEImageBox& highlight);

}  // namespace tarvex::ui
