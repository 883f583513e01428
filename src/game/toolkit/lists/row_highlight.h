#pragma once

#include "ui/core/editor/elements.h"

// The pulsing picture that marks the selected cell of a scrolled list.
namespace tarvex::ui {

/// Lets the highlight pulse over a cell, and go with it as the list scrolls. It lies beside the list, not in it: at
/// `origin` it covers the first cell of a list that shows its start.
void HighlightCell(UICompment& highlight, const Ref<UEScrollPan>& list, const Point2D& origin, const Point2D& cell,
                   const Point2D& pulse);
/// Moves the highlight to the selected row, and scrolls until that is the second in view, where the list's ends allow.
void HighlightRow(UEImageBox& highlight, const Ref<UEScrollPan>& list, const Point2D& origin, float rowHeight,
                  int selected);
void HideHighlight(UEImageBox& highlight);

}  // namespace tarvex::ui
