/*
 * Answers from the texture that the Gpu keeps for the screen. The size falls back to the default
 * window options while there is no Gpu; Capture has no such fallback.
 */
#include "platform/engine/render/screen.h"

#include "core/reflection/describe.h"
#include "platform/engine/render/gpu.h"
#include "platform/engine/render/render_texture.h"
#include "platform/engine/window/window.h"

namespace tarvex::engine {

void Screen::Describe() {
    Class<Screen>("Engine.Screen").Abstract().StaticProperty("Width", &Width).StaticProperty("Height", &Height);
}

int Screen::Width() {
    return Gpu::Find() ? Gpu::Current().ScreenTexture()->Width() : WindowOptions().width;
}

int Screen::Height() {
    return Gpu::Find() ? Gpu::Current().ScreenTexture()->Height() : WindowOptions().height;
}

Picture Screen::Capture() {
    return Gpu::Current().ScreenTexture()->Read();
}

}  // namespace tarvex::engine
