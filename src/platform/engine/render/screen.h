#pragma once

#include <string>

#include "platform/engine/math.h"
#include "platform/engine/render/picture.h"

namespace tarvex::engine {

/// What the window shows. Without a window it has the size that one would have by default.
class Screen {
public:
    static void Describe();

    /// In pixels.
    static int Width();
    static int Height();
    static Vec2 Size() { return Vec2(Width(), Height()); }

    /// Between frames, the last frame as the player saw it. Throws without a window.
    static Picture Capture();
    static void SavePng(const std::string& path) { Capture().SavePng(path); }
};

}  // namespace tarvex::engine
