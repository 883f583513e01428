/*
 * Finds baked light maps in an entity's tree, and keeps one set for the city and one for the duel
 * in a shared store. The setters store a set and hand it to the render settings, which hold the
 * one in use. The clearing functions empty the store, but take the set from the scene only while
 * it is still the one in use.
 */
#include "game/toolkit/scene/light_maps.h"

#include "platform/engine/render/light_mapped.h"
#include "platform/engine/render/texture.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::ui {
namespace {

struct StoredLightMaps {
    LightMaps::Set city, duel;
};

StoredLightMaps& Stored() {
    return Singleton<StoredLightMaps>::Get();
}

}  // namespace

LightMaps::Set LightMaps::FindIn(engine::Entity& instance, std::string_view colorPrefix,
                                 std::string_view directionPrefix) {
    engine::LightMap map;
    for (const auto* baked : instance.GetAllInTree<engine::BakedLight>(engine::Search::All)) {
        for (const Ref<engine::Texture>& texture : baked->Textures) {
            if (!texture) continue;
            // One prefix may begin with the other.
            if (texture->Name().starts_with(directionPrefix)) {
                map.direction = texture;
            } else if (texture->Name().starts_with(colorPrefix)) {
                map.color = texture;
            }
        }
    }
    if (!map.color && !map.direction) return std::nullopt;
    return engine::LightMapSet{map};
}

void LightMaps::SetLightMap(const Set& set) {
    engine::RenderSettings::Instance().lightMaps = set.value_or(engine::LightMapSet());
}

void LightMaps::ClearLightMap(const Set& set) {
    // An empty `set` equals no light maps, so clearing with nothing stored changes nothing.
    if (set == engine::RenderSettings::Instance().lightMaps) SetLightMap(std::nullopt);
}

bool LightMaps::isHasManCityLightMap() {
    return Stored().city.has_value();
}

void LightMaps::SetMainCityLightMap(const Set& set) {
    if (set) Stored().city = set;
    SetLightMap(Stored().city);
}

void LightMaps::ClearMainCityLightMap() {
    // The store is emptied first and the old set is what gets compared, so a duel's set in use
    // stays.
    ClearLightMap(std::exchange(Stored().city, std::nullopt));
}

bool LightMaps::isHasSoloLightMap() {
    return Stored().duel.has_value();
}

void LightMaps::SetSoloCityLightMap(const Set& set) {
    if (set) Stored().duel = set;
    // Without this check an empty store would clear the scene's light maps, as it does for the
    // city.
    if (Stored().duel) SetLightMap(Stored().duel);
}

void LightMaps::ClearSoloCityLightMap() {
    ClearLightMap(std::exchange(Stored().duel, std::nullopt));
}

}  // namespace tarvex::ui
