#pragma once

#include "ui/core/display/display_node.h"

namespace tarvex::ui {

/// For a moment, taps on the button do nothing. Call it when its deed is done and the same button still lies there: the
/// second half of a double tap would do it once more. For buttons that are bound with `Controls::OnTap`.
void LetRest(const Ref<DisplayNode>& button);
bool IsResting(const Ref<DisplayNode>& button);

}  // namespace tarvex::ui
