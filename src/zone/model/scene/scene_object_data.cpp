/*
 * Stores and describes the objects that a designer places on a map. The five concrete kinds store
 * the shared fields of `SceneObjectData` first and their own after them, so a change to the shared
 * list moves the data of all five. `Describe` lists the same fields by name, with marks that say
 * what a number or string refers to. A new field has to go into both lists.
 */
#include "zone/model/scene/scene_object_data.h"

#include "core/reflection/describe.h"
#include "zone/model/templates/absent_if_empty.h"
#include "zone/model/templates/item_template.h"
#include "zone/model/templates/marks.h"
#include "zone/model/templates/unit_info.h"

namespace tarvex::zone {

std::string SceneObjectData::ToString() const {
    return Name;
}

// `Abilities` holds various classes behind an abstract base, so it goes through `ListAny`, and the
// concrete abilities need type ids.
TARVEX_EXTERNAL_FIELDS(SceneObjectData, wire::AbsentIfEmpty(Name), wire::AbsentIfEmpty(Alias), X, Y,
                       wire::AbsentIfEmpty(SavePath), Color, wire::ListAny(Abilities), wire::AbsentIfEmpty(Attributes),
                       Enable, wire::AbsentIfEmpty(Script))

void SceneObjectData::Describe() {
    using T = SceneObjectData;
    // In this class the name still means the enumeration. In `RegionData` and `DecorationData` a
    // member called `RegionType` hides it, so this call would need a qualified name there.
    Enum<RegionType>("VizireVA.Zone.ZoneEditor.RegionType",
                     {{"RECTANGLE", RegionType::RECTANGLE}, {"ROUND", RegionType::ROUND}});
    // Abstract and without a type id. The kinds below take 0x4301 to 0x4305, next to 0x4300 for
    // `SceneData`, so a new kind needs an id outside that range.
    Class<T, IExternalizable>("VizireVA.Zone.ZoneEditor.SceneObjectData")
        .Abstract()
        .Field("Name", &T::Name)
        .Field("Alias", &T::Alias)
        .Field("X", &T::X)
        .Field("Y", &T::Y)
        .Field("SavePath", &T::SavePath)
        .Field("Color", &T::Color)
        .Mark(marks::ColorValue{})
        .Field("Abilities", &T::Abilities)
        .Field("Attributes", &T::Attributes)
        .Field("Enable", &T::Enable)
        .Field("Script", &T::Script);
}

// `UnitTag` and `StartPointName` are neighbouring strings, so swapping them would exchange their
// values in records already stored.
TARVEX_EXTERNAL_FIELDS_AFTER(UnitData, SceneObjectData, UnitTemplateID, UnitLevel, Force, Direction, Scale,
                             wire::AbsentIfEmpty(UnitTag), wire::AbsentIfEmpty(StartPointName))

void UnitData::Describe() {
    using T = UnitData;
    // A `UnitLevel` of 0 is replaced by the scene's `DefaultUnitLevel` when that is above 0.
    Class<T, SceneObjectData>("VizireVA.Zone.ZoneEditor.UnitData")
        .TypeId(0x4304)
        .Field("UnitTemplateID", &T::UnitTemplateID)
        .Mark(marks::TemplateID{TypeOf<UnitInfo>()})
        .Field("UnitLevel", &T::UnitLevel)
        .Mark(marks::TemplateLevel{})
        .Field("Force", &T::Force)
        .Field("Direction", &T::Direction)
        .Field("Scale", &T::Scale)
        .Field("UnitTag", &T::UnitTag)
        .Field("StartPointName", &T::StartPointName)
        .Mark(marks::SceneObjectID{TypeOf<PointData>()});
}

// An item has a force and a direction like a unit, but no level, scale, tag or start point.
TARVEX_EXTERNAL_FIELDS_AFTER(ItemData, SceneObjectData, ItemTemplateID, Force, Direction)

void ItemData::Describe() {
    using T = ItemData;
    Class<T, SceneObjectData>("VizireVA.Zone.ZoneEditor.ItemData")
        .TypeId(0x4305)
        .Field("ItemTemplateID", &T::ItemTemplateID)
        .Mark(marks::TemplateID{TypeOf<ItemTemplate>()})
        .Field("Force", &T::Force)
        .Field("Direction", &T::Direction);
}

TARVEX_EXTERNAL_FIELDS_AFTER(PointData, SceneObjectData, NextNames)

void PointData::Describe() {
    using T = PointData;
    // `NextNames` has no `SceneObjectID` mark, unlike the `StartPointName` of a unit.
    Class<T, SceneObjectData>("VizireVA.Zone.ZoneEditor.PointData").TypeId(0x4302).Field("NextNames", &T::NextNames);
}

// The wrapper is given the member `RegionType`, not the enumeration of the same name.
TARVEX_EXTERNAL_FIELDS_AFTER(RegionData, SceneObjectData, wire::Enum32(RegionType), W, H)

void RegionData::Describe() {
    using T = RegionData;
    Class<T, SceneObjectData>("VizireVA.Zone.ZoneEditor.RegionData")
        .TypeId(0x4301)
        .Field("RegionType", &T::RegionType)
        .Field("W", &T::W)
        .Field("H", &T::H);
}

// Starts with the same `RegionType`, `W` and `H` as a region but does not derive from
// `RegionData`, so a change to one list does not reach the other.
TARVEX_EXTERNAL_FIELDS_AFTER(DecorationData, SceneObjectData, wire::Enum32(RegionType), W, H, Height, Blockable,
                             BlockValue, GridSizeW, GridSizeH, wire::AbsentIfEmpty(ResourceID),
                             wire::AbsentIfEmpty(ResourceID_Enabled), wire::AbsentIfEmpty(ResourceID_Disabled),
                             wire::AbsentIfEmpty(AnimName), Direction, Scale, wire::AbsentIfEmpty(SoundAmbient))

void DecorationData::Describe() {
    using T = DecorationData;
    // `BlockValue` has the same `ColorValue` mark as `Color` in the base. The three resource ids
    // and `SoundAmbient` are marked as resources, but `AnimName` is not, so keep each mark
    // directly behind its field when adding one.
    Class<T, SceneObjectData>("VizireVA.Zone.ZoneEditor.DecorationData")
        .TypeId(0x4303)
        .Field("RegionType", &T::RegionType)
        .Field("W", &T::W)
        .Field("H", &T::H)
        .Field("Height", &T::Height)
        .Field("Blockable", &T::Blockable)
        .Field("BlockValue", &T::BlockValue)
        .Mark(marks::ColorValue{})
        .Field("GridSizeW", &T::GridSizeW)
        .Field("GridSizeH", &T::GridSizeH)
        .Field("ResourceID", &T::ResourceID)
        .Mark(marks::ResourceID{})
        .Field("ResourceID_Enabled", &T::ResourceID_Enabled)
        .Mark(marks::ResourceID{})
        .Field("ResourceID_Disabled", &T::ResourceID_Disabled)
        .Mark(marks::ResourceID{})
        .Field("AnimName", &T::AnimName)
        .Field("Direction", &T::Direction)
        .Field("Scale", &T::Scale)
        .Field("SoundAmbient", &T::SoundAmbient)
        .Mark(marks::ResourceID{});
}

}  // namespace tarvex::zone
