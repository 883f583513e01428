/*
 * Gives reflection the fog modes by name and the two textures of a light map; the fog settings and
 * the list of light maps are not described here.
 */
#include "platform/engine/render/render_settings.h"

#include "core/reflection/describe.h"
#include "platform/engine/render/texture.h"

namespace tarvex::engine {

void RenderSettings::Describe() {
    Enum<FogMode>("Engine.FogMode", {{"Linear", FogMode::Linear},
                                     {"Exponential", FogMode::Exponential},
                                     {"ExponentialSquared", FogMode::ExponentialSquared}});
    Class<LightMap>("Engine.LightMap").Field("color", &LightMap::color).Field("direction", &LightMap::direction);
}

}  // namespace tarvex::engine
