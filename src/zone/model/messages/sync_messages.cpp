/*
 * Transfers the snapshots that bring a client up to date: units in view, its own unit, and the
 * scene to load. SyncUnitInfo varies its body by object type, and SyncUnitsEvent writes a 16-bit
 * count followed by that many of them. LockActorEvent adds the state that only the owning player's
 * client is given.
 */
#include "zone/model/messages/sync_messages.h"

#include "zone/model/messages/message_body.h"
#include "zone/model/messages/player_events.h"
#include "zone/model/messages/room_reports.h"
#include "zone/model/plugin/rule_properties.h"

namespace tarvex::zone {

TARVEX_EXTERNAL_FIELDS(ClientStruct::UnitBuffStatus, BuffTemplateID, IsEquip, TotalTime, PassTime, OverlayLevel)
TARVEX_EXTERNAL_FIELDS(ClientStruct::UnitSkillStatus, SkillTemplateID, PassTime)
TARVEX_EXTERNAL_FIELDS(ClientStruct::UnitItemStatus, ItemTemplateID, Count)
TARVEX_EXTERNAL_FIELDS(ClientStruct::ZoneEnvironmentVar, Key, wire::Data(Value))

TARVEX_CONDITIONAL_BODY(SyncUnitInfo) {
    // The type goes first because the tests below depend on it. The unit's changed fields are
    // transferred in place, so the fields pointer must not be null even when reading.
    fields(wire::Byte(m.ObjectType), m.ObjectID, m.TemplateID, m.Name, m.x, m.y, m.direction8);
    if (m.ObjectType == SyncUnitType::Item) fields(m.Force);
    if (m.ObjectType == SyncUnitType::Unit) {
        fields(m.Force, m.Level, m.PlayerUUID, m.PlayerInfo, wire::StructArray(m.CurrentBuffStatus), *m.fields);
    }
}

SyncUnitsEvent::SyncUnitsEvent(int count) : ClosedDecorations(std::in_place) {
    // A negative count is raised to 0, since as an unsigned size it would ask for an enormous
    // allocation.
    Units.reserve(std::max(count, 0));
}

// Shared by the early check and the writer, so both apply one limit: 65535 units fit in the count,
// 65536 do not.
static uint16_t CountOf(const SyncUnitsEvent& batch) {
    return NarrowCount<uint16_t>(batch.Units, "SyncUnitsEvent");
}

void SyncUnitsEvent::BeforeWrite(const TemplateManager&) {
    // The result is dropped on purpose: the call is here to check the size before any of the batch
    // is written.
    CountOf(*this);
}

void SyncUnitsEvent::WriteExternal(IOutputStream& output) const {
    output.Put(CountOf(*this));
    // Units are written by value, so the list must hold no null entries.
    for (const auto& unit : Units) output.Put(*unit);
    output.Put(ClosedDecorations);
}

void SyncUnitsEvent::ReadExternal(IInputStream& input) {
    // Clearing first keeps a reused event from adding to its old units.
    Units.clear();
    for (int left = input.Read<uint16_t>(); left > 0; --left) input.Get(*Units.emplace_back(MakeRef<SyncUnitInfo>()));
    input.Get(ClosedDecorations);
}

namespace {

/// An object of any class, kept only if it is a unit's rule properties.
template <class T>
struct PropertiesOrNone {
    explicit PropertiesOrNone(T& object) : object(object) {}
    void WriteExternal(IOutputStream& output) const { output.PutExt(object); }
    // The object is read in full before its kind is checked, so the stream stands at the next
    // field even when the result is null.
    void ReadExternal(IInputStream& input) { object = As<IUnitProperties>(input.GetExtAny()); }
    T& object;
};

}  // namespace

TARVEX_EXTERNAL_FIELDS(LockActorEvent, UnitData, PropertiesOrNone(GameServerProp), ServerUpdateInterval,
                       ClientSyncObjectRange, Skills, wire::StructArray(CurrentSkillStatus),
                       wire::StructArray(CurrentItemStatus), wire::StructArray(CurrentZoneVars),
                       wire::StructArray(CurrentPlayerVars))
TARVEX_EXTERNAL_FIELDS(ConnectToProxy, ConnectString)
TARVEX_EXTERNAL_FIELDS(ClientEnterScene, sceneID, resVersion)

}  // namespace tarvex::zone
