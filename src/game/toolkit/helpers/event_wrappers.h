#pragma once

namespace tarvex::ui {

/// Gives scripts the classes "VxUIEvents.<event>", through which they subscribe to the interface's events, those that
/// want an answer too. An error in a handler is logged and counts as no answer.
///
///     local handler = VxUIEvents.OnTouchClick.Add(button, function(sender) ... end)
///     VxUIEvents.OnTouchClick.Remove(button, handler)  -- or the function
void DescribeEventWrappers();

}  // namespace tarvex::ui
