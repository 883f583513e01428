#pragma once

#include "ui/core/editor/elements.h"

namespace tarvex::ui {

/// Lies on a layer and keeps touches from the interface behind it, but leaves them to the scene.
class SceneOpening final : public UECanvas {};

}  // namespace tarvex::ui
