#pragma once

#include <functional>

#include "platform/engine/render/picture.h"

namespace tarvex::movie {

/// An Ogg Theora file of the pictures that `frame` gives for 0, 1 and so on. They must all have one size, and their
/// alpha is ignored. The same pictures always give the same bytes.
Bytes WriteMovie(int frameCount, int frameRate, const std::function<engine::Picture(int index)>& frame);

}  // namespace tarvex::movie
