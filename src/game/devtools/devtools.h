#pragma once

// Consoles, overlays and test battles for content authors.
// The shell and the neighbours include only this header.
//
// All of them are components that only content brings into a scene. The sample's script `common/DevTools.lua` does, if
// the app configuration sets "DevTools".

#include "platform/engine/math.h"

namespace tarvex::engine {
class Entity;
}

namespace tarvex::game {

void RegisterDevtools();

// For the battles, which these panels start and steer.
void ShowRuntimePanel(bool isShow);
void ShowRuntimeControlPanel(bool isShow);

// Shapes that are drawn in this frame only; see `GLGizmos`.
void DrawDebugCircle(engine::Vec3 centre, float radius, engine::Color color);
void DrawDebugArc(engine::Entity& place, float radius, float degrees, engine::Color color);

}  // namespace tarvex::game
