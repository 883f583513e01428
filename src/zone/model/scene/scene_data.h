#pragma once

#include <string>
#include <vector>

#include "core/util/hash_map.h"
#include "zone/model/plugin/rule_properties.h"
#include "zone/model/scene/scene_event.h"
#include "zone/model/scene/scene_object_data.h"
#include "zone/model/scene/terrain_data.h"
#include "zone/model/scene/zone_var.h"

namespace tarvex::zone {

/// One battle map as its designer made it. The loader hands out private copies, so a zone may change its own.
/// Elements of the lists may be null.
class SceneData : public ITemplateData {
public:
    int ID = 0;
    std::string FileName;
    std::string BGM;
    int TotalTimeLimitSEC = 0;
    std::string ResourceProperty;
    std::string Name;
    std::string Desc;
    Array<std::string> Attributes;  ///< "key=value" lines for the zone.
    Ref<TerrainData> Terrain = MakeRef<TerrainData>();
    int MaxPlayer = 10;
    int MaxUnit = 10000;
    bool RemoveUnitOnDisconnect = false;
    int DefaultUnitLevel = 0;  ///< When above 0, replaces every level of 0 in the scene.

    std::vector<Ref<PointData>> Points;
    std::vector<Ref<RegionData>> Regions;
    std::vector<Ref<DecorationData>> Decorations;
    std::vector<Ref<UnitData>> Units;
    std::vector<Ref<ItemData>> Items;

    std::vector<Ref<AbilityData>> Abilities;
    std::string Script;
    std::vector<Ref<editor::ZoneEvent>> Events;
    std::vector<Ref<ZoneVar>> EnvironmentVars;
    Ref<ISceneProperties> Properties = ISceneProperties::Create();

    /// A new grid on every call.
    Ref<ZoneInfo> ZoneData() const { return Terrain->ZoneData(); }
    void SetTerrain(const ZoneInfo& grid) { Terrain->SetTerrain(grid); }

    /// Where the players of each force start; of several regions the last counts.
    HashMap<int, Ref<RegionData>> GetStartRegions() const;
    /// Each region once for every start it offers.
    std::vector<Ref<RegionData>> GetStartRegionsList() const;

    int TemplateID() const override { return ID; }
    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    /// Reads what a client needs to show the map, and stops short of `Abilities`, `Script`, `Events` and
    /// `EnvironmentVars`.
    void ReadExternalByClient(IInputStream& input);
    static void Describe();
};

}  // namespace tarvex::zone
