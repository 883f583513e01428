/*
 * Fills a new scene from its scene data. `Build` first places flags, items and units, and then
 * links points, binds triggers, sets up variables and starts the rules, since these later steps
 * look things up by name. Placing and linking go through virtual steps that a derived scene can
 * override, and flags, units and spawners are also shown to the script factory. A duplicate flag
 * name or a missing next point throws and ends the build, while a unit without a template is
 * passed over.
 */
#include "core/log/logger.h"
#include "core/reflection/property_util.h"
#include "core/text/format.h"
#include "core/text/strings.h"
#include "zone/model/named_template.h"
#include "zone/model/scene/scene_data.h"
#include "zone/model/templates/marks.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/kinds/instance_guard.h"
#include "zone/sim/scene/editor_scene.h"
#include "zone/sim/scene/scene_script_factory.h"
#include "zone/sim/scene/spawn_triggers.h"
#include "zone/sim/scene/transport_unit_trigger.h"
#include "zone/sim/scene/zone_region.h"

namespace tarvex::zone {

namespace {

/// Gives every level of 0, anywhere in the scene, the scene's default.
void SyncSceneLevel(const Ref<SceneData>& scene) {
    const int level = scene->DefaultUnitLevel;
    // A default below 1 counts as none, and levels of 0 then stay 0.
    if (level < 1) return;
    std::vector<FieldAttributeValue<int, marks::TemplateLevel>> levels;
    // Reflection finds the fields by their `TemplateLevel` mark, so a new level field is covered
    // once it carries the mark.
    PropertyUtil::CollectFieldAttributeValues(Value(scene), levels);

    const auto log = LoggerFactory::GetLogger("EditorScene");
    for (const auto& found : levels) {
        // With a default of 5, levels 0, 3, 0 become 5, 3, 5.
        if (found.FieldValue != 0) continue;
        found.FieldOwner.Set(found.Field->Name(), level);
        log->Info(FormatText("配平单位等级: {0} {1} {2}", found.FieldOwner.ToString(), found.Field->Name(), level));
    }
}

/// From "key=value" lines. Whatever follows a second "=" is dropped.
void BindAttributes(const std::vector<std::string>& attributes, GameObject& target) {
    for (const std::string& line : attributes) {
        const std::vector<std::string> parts = Split(line, '=');
        // "speed = 5=6" sets `speed` to "5". A line without "=" yields a single part and is
        // ignored.
        if (parts.size() >= 2) target.SetAttribute(std::string(Trim(parts[0])), std::string(Trim(parts[1])));
    }
}

/// For messages.
std::string NameIn(const SceneData& scene, const SceneObjectData& data) {
    return FormatText("\"{0}\" in scene {1}", data.Name, scene);
}

/// Sends the guard on its way the first time it becomes active.
void StartWhenActive(InstanceGuard& guard, InstanceFlag& start) {
    guard.OnActivated.Add(&start, [&guard, &start](InstanceUnit&) {
        guard.OnActivated.RemoveAll(&start);
        // A start flag that is not a way point, such as a region, arrives here as null.
        guard.attackTo(dynamic_cast<ZoneWayPoint*>(&start));
    });
}

template <class T>
auto Present(const std::vector<Ref<T>>& list) {
    // Leaves out null entries. The view refers to `list` without copying it, so a build step must
    // not add to or remove from the list it is called for.
    return list | std::views::filter([](const Ref<T>& entry) { return entry != nullptr; });
}

}  // namespace

void EditorScene::Build() {
    // Comes first because `AddEditUnit` and the spawners read the levels that this fills in. It
    // writes to the scene data itself.
    SyncSceneLevel(data_);
    BindAttributes(data_->Attributes, *this);
    script_->BindBegin(*this);

    for (const auto& region : Present(data_->Regions)) AddEditRegion(*region);
    for (const auto& point : Present(data_->Points)) AddEditPoint(*point);
    for (const auto& decoration : Present(data_->Decorations)) AddEditDecoration(*decoration);
    for (const auto& item : Present(data_->Items)) AddEditItem(*item);
    for (const auto& unit : Present(data_->Units)) AddEditUnit(*unit);
    refreshUnits();

    // From here on, everything placed can be found by name.
    for (const auto& point : Present(data_->Points)) LinkEditPoint(*point);
    for (const auto& region : Present(data_->Regions)) BindEditRegionTrigger(*region);
    BindZoneVars();
    // Comes after the spawners and variables are bound, so that the rules start in a scene that
    // has both.
    StartEvents();
    script_->BindZone(*this);
}

template <class Flag, class... Args>
Flag& EditorScene::PlaceFlag(const SceneObjectData& data, Args... args) {
    auto owned = std::make_unique<Flag>(*this, data.Name, args...);
    Flag& flag = *owned;
    // The zone takes over ownership here. `flag` was taken before the move and stays valid only if
    // the zone accepts it, so a refusal has to throw.
    if (!addFlag(std::move(owned))) throw Exception("Already Have Flag : " + data.Name);
    BindAttributes(data.Attributes, flag);
    flag.SetEnable(data.Enable);
    flag.SetAlias(data.Alias);
    return flag;
}

void EditorScene::AddEditRegion(const RegionData& data) {
    script_->BindRegion(PlaceFlag<ZoneRegion>(data, data.RegionType, data.X, data.Y, data.W, data.H));
}

void EditorScene::AddEditPoint(const PointData& data) {
    script_->BindFlag(PlaceFlag<ZoneWayPoint>(data, data.X, data.Y));
}

void EditorScene::AddEditDecoration(const DecorationData& data) {
    script_->BindFlag(PlaceFlag<ZoneDecoration>(data, data.RegionType, data.X, data.Y, data.W, data.H, data.Blockable,
                                                data.BlockValue));
}

void EditorScene::AddEditItem(const ItemData& data) {
    const auto info = NamedTemplate<ItemTemplate>(Templates(), data.ItemTemplateID, NameIn(*data_, data));
    InstanceItem* item = AddItem(info, data.Name, data.X, data.Y, data.Direction, data.Force, nullptr);
    if (!item) return;
    item->SetAlias(data.Alias);
    BindAttributes(data.Attributes, *item);
}

void EditorScene::AddEditUnit(const UnitData& data) {
    const auto info = NamedTemplate<UnitInfo>(Templates(), data.UnitTemplateID, NameIn(*data_, data));
    if (!info) return;
    InstanceUnit* unit = AddUnit(*info, data.Name, data.Force, data.UnitLevel, data.X, data.Y, data.Direction);
    if (!unit) return;
    BindAttributes(data.Attributes, *unit);
    // Stores the address of the record, not a copy. It holds good as long as `data_` keeps that
    // record.
    unit->SetAttribute("UnitData", &data);
    unit->SetAlias(data.Alias);
    unit->SetUnitTag(data.UnitTag);
    // A disabled unit is still placed, only paused.
    unit->Pause(!data.Enable);

    auto* guard = dynamic_cast<InstanceGuard*>(unit);
    // Flags are placed before units, so the lookup already works. An empty or unknown name, or a
    // unit that is not a guard, just means no start order.
    InstanceFlag* start = data.StartPointName.empty() ? nullptr : getFlag(data.StartPointName);
    if (guard && start) StartWhenActive(*guard, *start);
    script_->BindUnit(*unit);
}

void EditorScene::LinkEditPoint(const PointData& data) {
    auto* point = dynamic_cast<ZoneWayPoint*>(getFlag(data.Name));
    // An override of `AddEditPoint` may have placed no way point under this name.
    if (!point) return;
    for (const std::string& name : data.NextNames) {
        auto* next = dynamic_cast<ZoneWayPoint*>(getFlag(name));
        // The cast also gives null for a flag of another kind, so naming a region throws just as
        // an unknown name does.
        if (!next) throw Exception("can not find next point : " + data.Name + " -> " + name);
        point->AddNext(*next);
    }
}

void EditorScene::BindEditRegionTrigger(const RegionData& data) {
    auto* region = dynamic_cast<ZoneRegion*>(getFlag(data.Name));
    if (!region) return;
    const auto bindSpawner = [&](const Ref<AbstractSpawnTrigger>& spawner) {
        // Bound before the script factory sees it, so `BindingRegion` is already set there.
        spawner->bindToRegion(*region);
        script_->BindRegionSpawner(*region, *spawner);
    };
    // A region can have several abilities, and they are handled in list order. One of a type not
    // named below is ignored.
    for (const auto& ability : data.Abilities) {
        if (const auto units = As<SpawnUnitAbilityData>(ability)) {
            bindSpawner(units->CreateTrigger(*this));
        } else if (const auto items = As<SpawnItemAbilityData>(ability)) {
            bindSpawner(items->CreateTrigger(*this));
        } else if (const auto start = As<PlayerStartAbilityData>(ability)) {
            startRegions_.Put(start->START_Force, region);
        } else if (const auto transport = As<UnitTransportAbilityData>(ability)) {
            // Unlike the spawners, a transporter is not shown to the script factory.
            transport->CreateTrigger(*this)->bindToRegion(*region);
        }
    }
}

}  // namespace tarvex::zone
