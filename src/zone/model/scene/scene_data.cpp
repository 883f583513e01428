/*
 * Stores, loads and describes a battle map. The binary record is a client part followed by a rule
 * part, and each part lists its fields once, in a template that serves both directions. A full
 * read takes both parts, while a client's read ends after the first. One walk over the abilities
 * of the regions stands behind both queries for start regions.
 */
#include "zone/model/scene/scene_data.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "zone/model/templates/absent_if_empty.h"

namespace tarvex::zone {

namespace {

// The binary form, in its two parts. `transfer` writes or reads the fields that it is given.
void ClientPart(auto& scene, auto transfer) {
    // `auto&` lets `scene` be const for writing and mutable for reading. The order is the format,
    // so a change here alters what clients read too. `DefaultUnitLevel` comes before
    // `RemoveUnitOnDisconnect`, unlike in `Describe`.
    transfer(scene.ID, wire::AbsentIfEmpty(scene.FileName), wire::AbsentIfEmpty(scene.BGM), scene.TotalTimeLimitSEC,
             wire::AbsentIfEmpty(scene.ResourceProperty), wire::AbsentIfEmpty(scene.Name),
             wire::AbsentIfEmpty(scene.Desc), wire::AbsentIfEmpty(scene.Attributes), scene.Terrain, scene.MaxPlayer,
             scene.MaxUnit, scene.DefaultUnitLevel, scene.RemoveUnitOnDisconnect, scene.Points, scene.Regions,
             scene.Decorations, scene.Units, scene.Items, wire::InPlace(scene.Properties));
}

// Has to stay behind the client part, or a client could not stop before it. `Abilities` goes
// through `ListAny`, as its entries are of different classes.
void RulePart(auto& scene, auto transfer) {
    transfer(wire::ListAny(scene.Abilities), wire::AbsentIfEmpty(scene.Script), scene.Events, scene.EnvironmentVars);
}

// Calls `visit` once per start ability, in list order, and not once per region. Null regions and
// abilities of other kinds are passed over.
void ForEachStart(const SceneData& scene, auto visit) {
    for (const auto& region : scene.Regions) {
        if (!region) continue;
        for (const auto& ability : region->Abilities) {
            if (const auto start = As<PlayerStartAbilityData>(ability)) visit(start->START_Force, region);
        }
    }
}

}  // namespace

// If region A offers starts for forces 1 and 2, and a later region B one for force 2, the map
// holds 1 to A and 2 to B, while `GetStartRegionsList` gives A, A, B.
HashMap<int, Ref<RegionData>> SceneData::GetStartRegions() const {
    HashMap<int, Ref<RegionData>> starts;
    ForEachStart(*this, [&](int force, const auto& region) { starts.Put(force, region); });
    return starts;
}

std::vector<Ref<RegionData>> SceneData::GetStartRegionsList() const {
    std::vector<Ref<RegionData>> starts;
    ForEachStart(*this, [&](int, const auto& region) { starts.push_back(region); });
    return starts;
}

std::string SceneData::ToString() const {
    return FormatText("{0}({1})", Name, ID);
}

void SceneData::WriteExternal(IOutputStream& output) const {
    const auto write = [&](const auto&... fields) { output.Put(fields...); };
    ClientPart(*this, write);
    RulePart(*this, write);
}

void SceneData::ReadExternal(IInputStream& input) {
    ReadExternalByClient(input);
    // `auto&&` is needed because the wrappers are temporaries, while the plain fields must be
    // changed in place.
    RulePart(*this, [&](auto&&... fields) { input.Get(fields...); });
}

// Leaves the rule fields as they were and the stream at the start of the rule part, so the caller
// cannot go straight on to data stored behind the scene.
void SceneData::ReadExternalByClient(IInputStream& input) {
    ClientPart(*this, [&](auto&&... fields) { input.Get(fields...); });
}

void SceneData::Describe() {
    using T = SceneData;
    // The lambdas for `ZoneData` and `SetTerrain` pass `Terrain` through `Require` first, as it is
    // a public field that can be set to null.
    Class<T, ITemplateData>("VizireVA.Zone.ZoneEditor.SceneData")
        .TypeId(0x4300)
        .Field("ID", &T::ID)
        .Field("FileName", &T::FileName)
        .Field("BGM", &T::BGM)
        .Field("TotalTimeLimitSEC", &T::TotalTimeLimitSEC)
        .Field("ResourceProperty", &T::ResourceProperty)
        .Field("Name", &T::Name)
        .Field("Desc", &T::Desc)
        .Field("Attributes", &T::Attributes)
        .Field("Terrain", &T::Terrain)
        .Field("MaxPlayer", &T::MaxPlayer)
        .Field("MaxUnit", &T::MaxUnit)
        .Field("RemoveUnitOnDisconnect", &T::RemoveUnitOnDisconnect)
        .Field("DefaultUnitLevel", &T::DefaultUnitLevel)
        .Field("Points", &T::Points)
        .Field("Regions", &T::Regions)
        .Field("Decorations", &T::Decorations)
        .Field("Units", &T::Units)
        .Field("Items", &T::Items)
        .Field("Abilities", &T::Abilities)
        .Field("Script", &T::Script)
        .Field("Events", &T::Events)
        .Field("EnvironmentVars", &T::EnvironmentVars)
        .Field("Properties", &T::Properties)
        .Property("ZoneData", [](const T& self) { return Require(self.Terrain.get()).ZoneData(); })
        .Method("SetTerrain", [](T& self, const ZoneInfo& grid) { Require(self.Terrain.get()).SetTerrain(grid); })
        .Method("GetStartRegions", &T::GetStartRegions)
        .Method("GetStartRegionsList", &T::GetStartRegionsList);
}

}  // namespace tarvex::zone
