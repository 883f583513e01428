#pragma once

#include "platform/engine/render/gpu.h"

namespace tarvex::engine {

/// How one camera sees the scene.
struct SceneView {
    /// With the identity as its model matrix.
    Placement placement;
    Quat rotation = kNoRotation;
    int layerMask = -1;
};

/// Draws the running renderers of the view's layers into the Gpu's viewport: the opaque ones first, then the others by
/// sorting order and, within one order, from far to near. A renderer that fails is logged and the rest go on.
void DrawScene(const SceneView& view);

}  // namespace tarvex::engine
