/*
 * Adds a light map and its tiling to a copy of a mesh's shading, and registers the fields of both
 * components for reflection.
 */
#include "platform/engine/render/light_mapped.h"

#include "core/reflection/describe.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/render_settings.h"
#include "platform/engine/render/shader.h"
#include "platform/engine/render/texture.h"

namespace tarvex::engine {

void LightMapped::Describe() {
    Class<LightMapped, Component>("Engine.LightMapped")
        .Field("Index", &LightMapped::Index)
        .Field("Tiling", &LightMapped::Tiling);
}

Shading LightMapped::AddedTo(Shading shading) const {
    const LightMapSet& maps = RenderSettings::Instance().lightMaps;
    // With 2 maps only 0 and 1 pass. Any other index returns the shading as it came, and so does a
    // map that is null or gone.
    if (Index < 0 || Index >= std::ssize(maps)) return shading;
    const Ref<Texture>& map = maps[Index].color;
    if (!map || map->IsGone()) return shading;
    shading.Set(Shader::kLightMap).texture = map;
    shading.Set(Shader::kLightMapTiling).value = Tiling;
    return shading;
}

void BakedLight::Describe() {
    Class<BakedLight, Component>("Engine.BakedLight").Field("Textures", &BakedLight::Textures);
}

}  // namespace tarvex::engine
