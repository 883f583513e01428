#include "platform/engine/input/input_focus.h"

#include "core/util/singleton.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/text_entry.h"
#include "platform/engine/panels/panel_canvas.h"

namespace tarvex::engine {

InputFocus& InputFocus::Instance() {
    return Singleton<InputFocus>::Get();
}

bool InputFocus::IsTyping() {
    bool typing = TextEntry::IsAnyOpen() || PanelCanvas::Instance().TakesKeys();
    Instance().TakesKeys(typing);
    return typing;
}

void InputFocus::FollowPointer() {
    if (!Input::PointerWentDown()) {
        onTool_ = onTool_ && (Input::IsPointerHeld() || Input::PointerWentUp());
        return;
    }
    onTool_ = PanelCanvas::Instance().Covers(Input::PointerPosition());
    CoversPoint(Input::PointerPosition(), onTool_);
    // What is typed next is for the tool.
    if (onTool_) TextEntry::CloseOpen();
}

}  // namespace tarvex::engine
