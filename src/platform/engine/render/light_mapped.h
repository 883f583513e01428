#pragma once

#include <vector>

#include "platform/engine/math.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {

class Texture;
struct Shading;

/// Has the mesh renderer beside it drawn with one of the scene's light maps, by the mesh's second texture coordinates.
class LightMapped : public Component {
public:
    static void Describe();

    /// Into `RenderSettings::lightMaps`. While there is no such map, the mesh is lit as any other.
    int Index = 0;
    /// Scale (x, y) and offset (z, w) of the mesh's share of the map.
    Vec4 Tiling{1, 1, 0, 0};

    /// `shading` with this light map in it.
    Shading AddedTo(Shading shading) const;
};

/// The light map textures that come with a prefab, which outlives its bundle. Whoever shows the prefab decides when
/// they become the scene's.
class BakedLight : public Component {
public:
    static void Describe();

    std::vector<Ref<Texture>> Textures;
};

}  // namespace tarvex::engine
