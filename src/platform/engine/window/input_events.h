#pragma once

#include "platform/engine/math.h"

union SDL_Event;

namespace tarvex::engine {

/// Posts a mouse, finger, key or text event of the window system to Input. Other events are ignored.
void PostInputEvent(const SDL_Event& event, Vec2 screenSize);

}  // namespace tarvex::engine
