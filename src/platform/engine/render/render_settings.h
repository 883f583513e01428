#pragma once

#include <vector>

#include "core/util/ref.h"
#include "core/util/singleton.h"
#include "platform/engine/math.h"

namespace tarvex::engine {

class Texture;

/// How much of a surface's own colour is left at the distance d from the camera.
enum class FogMode {
    Linear = 1,              ///< (end - d) / (end - start)
    Exponential = 2,         ///< e ^ -(density d)
    ExponentialSquared = 3,  ///< e ^ -(density d)^2
};

struct Fog {
    bool enabled = false;
    Color color{0, 0, 0, 1};
    FogMode mode = FogMode::Linear;
    float density = 0.01f;
    float start = 0;
    float end = 100;
};

/// Light that was worked out beforehand. It scales the light that falls on a surface: middle grey changes nothing,
/// black takes all of it away and white doubles it.
struct LightMap {
    Ref<Texture> color{};
    /// Kept for whoever asks, but not drawn: light maps here have no direction.
    Ref<Texture> direction{};

    bool operator==(const LightMap&) const = default;
};

using LightMapSet = std::vector<LightMap>;

/// What holds for everything that is drawn with a lit shader; unlit surfaces and the interface never change with it.
/// There is only one scene tree, so a setting outlasts the prefab that made it. Frame thread only.
struct RenderSettings {
    static void Describe();
    static RenderSettings& Instance() { return Singleton<RenderSettings>::Get(); }

    Fog fog;
    /// A `LightMapped` component picks one of these.
    LightMapSet lightMaps;
};

}  // namespace tarvex::engine
