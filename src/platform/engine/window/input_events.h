#pragma once

#include "platform/engine/window/screen_placement.h"

union SDL_Event;

namespace tarvex::engine {

/// Posts a mouse, finger, key or text event of the window system to Input. Other events are ignored.
void PostInputEvent(const SDL_Event& event, const ScreenPlacement& placement);

}  // namespace tarvex::engine
