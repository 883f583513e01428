#pragma once

#include "core/util/singleton.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::widgets {
class WidgetCamera;
}

namespace tarvex::ui {

/// What only scripts set through `Util`.
struct ScriptChoices {
    /// Takes the place of "UI Root/Camera" while it lives.
    engine::Handle<widgets::WidgetCamera> uiCamera;

    static ScriptChoices& Instance() { return Singleton<ScriptChoices>::Get(); }
};

}  // namespace tarvex::ui
