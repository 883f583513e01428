#pragma once

#include <functional>
#include <string>

#include "platform/engine/scene/entity.h"

namespace tarvex::battle {

/// Hangs an instance of a pooled resource below `holder`, which takes the resource's name. `onLoaded` gets it, maybe
/// at once, or null after a failure, which the pool has logged. It is not called when the holder has gone meanwhile,
/// so it may capture the holder's components.
void LoadModelInto(engine::Entity& holder, const std::string& resName, std::function<void(engine::Entity*)> onLoaded);

}  // namespace tarvex::battle
