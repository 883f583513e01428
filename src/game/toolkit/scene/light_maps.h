#pragma once

#include <optional>
#include <string_view>

#include "platform/engine/render/render_settings.h"

namespace tarvex::engine {
class Entity;
}

namespace tarvex::ui {

/// Keeps the light maps of the city and of the duels' scene, and makes one set or the other the scene's. Scripts find
/// these functions in `Util`. Frame thread only.
class LightMaps {
public:
    using Set = std::optional<engine::LightMapSet>;

    /// A set of one map, from the `BakedLight` textures of an instance, by how their names begin. The last of each kind
    /// counts. None if there is neither.
    static Set FindIn(engine::Entity& instance, std::string_view colorPrefix, std::string_view directionPrefix);

    static void SetLightMap(const Set& set);
    /// Only if it is the set that the scene uses.
    static void ClearLightMap(const Set& set);

    static bool isHasManCityLightMap();
    /// Stores a set if one is given. Then the scene gets the stored one, or else has none.
    static void SetMainCityLightMap(const Set& set = {});
    static void ClearMainCityLightMap();

    static bool isHasSoloLightMap();
    /// The same, but with nothing stored the scene keeps what it has.
    static void SetSoloCityLightMap(const Set& set = {});
    static void ClearSoloCityLightMap();
};

}  // namespace tarvex::ui
