/*
 * Gives the abilities of scenes and regions their three outer forms: a short text for designers, a
 * binary record and a reflected description. The field list of the record and the one in
 * `Describe` are kept separately, so a new field has to be entered in both. In the record the
 * order of the list is the format. The concrete abilities put their own fields after those of
 * `AbilityData`, so a change to the base list shifts their data as well.
 */
#include "zone/model/scene/ability_data.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "zone/model/scene/scene_object_data.h"
#include "zone/model/templates/absent_if_empty.h"
#include "zone/model/templates/item_template.h"
#include "zone/model/templates/marks.h"

namespace tarvex::zone {

// The call is qualified, so an unnamed ability gets the general object text. The concrete
// abilities below override this, and their phrases leave `Name` out.
std::string AbilityData::ToString() const {
    return Name.empty() ? Object::ToString() : Name;
}

// One list serves both `WriteExternal` and `ReadExternal`, so the two cannot drift apart in order.
TARVEX_EXTERNAL_FIELDS(AbilityData, wire::AbsentIfEmpty(Name))

void AbilityData::Describe() {
    using T = AbilityData;
    // Abstract and without a type id: the constructor is protected, and the concrete abilities
    // below have ids of their own.
    Class<T, IExternalizable>("VizireVA.Zone.ZoneEditor.AbilityData").Abstract().Field("Name", &T::Name);
}

// Force 2 shows as "玩家出生点: 2". The two test actor fields do not show.
std::string PlayerStartAbilityData::ToString() const {
    return FormatText("玩家出生点: {0}", START_Force);
}

TARVEX_EXTERNAL_FIELDS_AFTER(PlayerStartAbilityData, AbilityData, START_Force, TestActorTemplateID, TestActorLevel)

void PlayerStartAbilityData::Describe() {
    using T = PlayerStartAbilityData;
    // A mark applies to the field just before it, so a field inserted between
    // `TestActorTemplateID` and its mark would take that mark over. `TemplateID` also names the
    // class that the number refers to, here `UnitInfo`.
    Class<T, AbilityData>("VizireVA.Zone.ZoneEditor.PlayerStartAbilityData")
        .TypeId(0x4401)
        .Field("START_Force", &T::START_Force)
        .Field("TestActorTemplateID", &T::TestActorTemplateID)
        .Mark(marks::TemplateID{TypeOf<UnitInfo>()})
        .Field("TestActorLevel", &T::TestActorLevel)
        .Mark(marks::TemplateLevel{});
}

std::string SpawnUnitAbilityData::SpawnUnit::ToString() const {
    return std::to_string(UnitTemplateID);
}

// `SpawnUnit` derives from `IExternalizable` directly, so there are no ability fields to put in
// front of its own.
TARVEX_EXTERNAL_FIELDS(SpawnUnitAbilityData::SpawnUnit, UnitTemplateID, UnitLevel, Percent)

std::string SpawnUnitAbilityData::ToString() const {
    // Counts entries, not distinct units: 2 in `UnitTemplates` and 3 in `UnitTemplatesID` give
    // "怪物刷新点: 5种类型", even if both lists name the same unit.
    return FormatText("怪物刷新点: {0}种类型", UnitTemplatesID.size() + UnitTemplates.size());
}

// The stored order differs from the declared one.
TARVEX_EXTERNAL_FIELDS_AFTER(SpawnUnitAbilityData, AbilityData, UnitTemplates, UnitTemplatesID, UnitLevel,
                             StartTimeDelayMS, IntervalMS, OnceCount, TotalLimit, AliveLimit, WithoutAlive, Force,
                             wire::AbsentIfEmpty(UnitName), wire::AbsentIfEmpty(UnitTag),
                             wire::AbsentIfEmpty(StartPointName), SpawnEffect)

void SpawnUnitAbilityData::Describe() {
    using T = SpawnUnitAbilityData;
    // `SpawnUnit` has no `Describe` of its own, so its owner describes it. The plus sign in the
    // name is how .NET writes a nested class.
    Class<SpawnUnit, IExternalizable>("VizireVA.Zone.ZoneEditor.SpawnUnitAbilityData+SpawnUnit")
        .TypeId(0x4403)
        .Field("UnitTemplateID", &SpawnUnit::UnitTemplateID)
        .Mark(marks::TemplateID{TypeOf<UnitInfo>()})
        .Field("UnitLevel", &SpawnUnit::UnitLevel)
        .Mark(marks::TemplateLevel{})
        .Field("Percent", &SpawnUnit::Percent);
    // The tag precedes the name here, whereas the binary list has `UnitName` first. Both are
    // strings, so swapping them in that list would exchange the two values in records already
    // stored.
    Class<T, AbilityData>("VizireVA.Zone.ZoneEditor.SpawnUnitAbilityData")
        .TypeId(0x4402)
        .Field("UnitTemplates", &T::UnitTemplates)
        .Field("UnitTemplatesID", &T::UnitTemplatesID)
        .Mark(marks::TemplatesID{TypeOf<UnitInfo>()})
        .Field("UnitLevel", &T::UnitLevel)
        .Mark(marks::TemplateLevel{})
        .Field("StartTimeDelayMS", &T::StartTimeDelayMS)
        .Field("IntervalMS", &T::IntervalMS)
        .Field("OnceCount", &T::OnceCount)
        .Field("TotalLimit", &T::TotalLimit)
        .Field("AliveLimit", &T::AliveLimit)
        .Field("WithoutAlive", &T::WithoutAlive)
        .Field("Force", &T::Force)
        .Field("UnitTag", &T::UnitTag)
        .Field("UnitName", &T::UnitName)
        .Field("StartPointName", &T::StartPointName)
        .Mark(marks::SceneObjectID{TypeOf<PointData>()})
        .Field("SpawnEffect", &T::SpawnEffect);
}

std::string SpawnItemAbilityData::SpawnItem::ToString() const {
    return std::to_string(ItemTemplateID);
}

TARVEX_EXTERNAL_FIELDS(SpawnItemAbilityData::SpawnItem, ItemTemplateID, Percent)

std::string SpawnItemAbilityData::ToString() const {
    // There is a single list to count, as items have no counterpart to `UnitTemplatesID`: 3
    // entries give "物品刷新点: 3种类型".
    return FormatText("物品刷新点: {0}种类型", ItemTemplates.size());
}

// The stored order differs from the declared one.
TARVEX_EXTERNAL_FIELDS_AFTER(SpawnItemAbilityData, AbilityData, ItemTemplates, StartTimeDelayMS, IntervalMS, OnceCount,
                             TotalLimit, AliveLimit, WithoutAlive, Force, wire::AbsentIfEmpty(UnitName),
                             wire::AbsentIfEmpty(UnitTag), SpawnEffect)

void SpawnItemAbilityData::Describe() {
    using T = SpawnItemAbilityData;
    // Described by its owner like `SpawnUnit`, but the id refers to an `ItemTemplate` and there is
    // no level.
    Class<SpawnItem, IExternalizable>("VizireVA.Zone.ZoneEditor.SpawnItemAbilityData+SpawnItem")
        .TypeId(0x4407)
        .Field("ItemTemplateID", &SpawnItem::ItemTemplateID)
        .Mark(marks::TemplateID{TypeOf<ItemTemplate>()})
        .Field("Percent", &SpawnItem::Percent);
    // The wave settings repeat those of `SpawnUnitAbilityData` instead of coming from a common
    // base, so a setting meant for both has to be added to each by hand.
    Class<T, AbilityData>("VizireVA.Zone.ZoneEditor.SpawnItemAbilityData")
        .TypeId(0x4406)
        .Field("ItemTemplates", &T::ItemTemplates)
        .Field("StartTimeDelayMS", &T::StartTimeDelayMS)
        .Field("IntervalMS", &T::IntervalMS)
        .Field("OnceCount", &T::OnceCount)
        .Field("TotalLimit", &T::TotalLimit)
        .Field("AliveLimit", &T::AliveLimit)
        .Field("WithoutAlive", &T::WithoutAlive)
        .Field("Force", &T::Force)
        .Field("UnitTag", &T::UnitTag)
        .Field("UnitName", &T::UnitName)
        .Field("SpawnEffect", &T::SpawnEffect);
}

std::string UnitTransportAbilityData::ToString() const {
    return FormatText("传送到->{0}", NextPosition);
}

// `AcceptUnitType` goes in bare, without the `wire::Enum32` that `RegionType` gets in the scene
// objects. Adding the wrapper could change the stored form.
TARVEX_EXTERNAL_FIELDS_AFTER(UnitTransportAbilityData, AbilityData, wire::AbsentIfEmpty(NextPosition), AcceptUnitType,
                             AcceptUnitTypeForAll, AcceptForce, AcceptForceForAll, TransportEffect)

void UnitTransportAbilityData::Describe() {
    using T = UnitTransportAbilityData;
    // The mark on `NextPosition` names the base class `SceneObjectData`, so the target is not tied
    // to one kind of marker, while `StartPointName` of the unit spawner is marked as a
    // `PointData`.
    Class<T, AbilityData>("VizireVA.Zone.ZoneEditor.UnitTransportAbilityData")
        .TypeId(0x4404)
        .Field("NextPosition", &T::NextPosition)
        .Mark(marks::SceneObjectID{TypeOf<SceneObjectData>()})
        .Field("AcceptUnitType", &T::AcceptUnitType)
        .Field("AcceptUnitTypeForAll", &T::AcceptUnitTypeForAll)
        .Field("AcceptForce", &T::AcceptForce)
        .Field("AcceptForceForAll", &T::AcceptForceForAll)
        .Field("TransportEffect", &T::TransportEffect);
}

std::string SceneTransportAbilityData::ToString() const {
    // Scene 12 and position "gate" show as "传送到->场景:12位置:gate".
    return FormatText("传送到->场景:{0}位置:{1}", NextSceneID, NextScenePosition);
}

TARVEX_EXTERNAL_FIELDS_AFTER(SceneTransportAbilityData, AbilityData, NextSceneID,
                             wire::AbsentIfEmpty(NextScenePosition), TransportEffect)

void SceneTransportAbilityData::Describe() {
    using T = SceneTransportAbilityData;
    // `NextScenePosition` carries no `SceneObjectID` mark, unlike `NextPosition` above: it is a
    // place in the scene `NextSceneID`, not in the one that holds this gate.
    Class<T, AbilityData>("VizireVA.Zone.ZoneEditor.SceneTransportAbilityData")
        .TypeId(0x4405)
        .Field("NextSceneID", &T::NextSceneID)
        .Field("NextScenePosition", &T::NextScenePosition)
        .Field("TransportEffect", &T::TransportEffect);
}

}  // namespace tarvex::zone
