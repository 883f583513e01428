#pragma once

#include <vector>

#include "core/reflection/value.h"
#include "zone/model/messages/message.h"
#include "zone/model/messages/message_enums.h"
#include "zone/model/messages/unit_events.h"

namespace tarvex::zone {

class CreateUnitInfoR2B;
class IUnitProperties;
class PlayerSkillChangedEvent;

/// Small records without type ids, which travel only in arrays.
namespace ClientStruct {

struct UnitBuffStatus {
    int32_t BuffTemplateID = 0;
    bool IsEquip = false;  ///< Granted by equipment, so it does not run out.
    int32_t TotalTime = 0;
    int32_t PassTime = 0;
    uint8_t OverlayLevel = 0;

    void WriteExternal(IOutputStream& output) const;
    void ReadExternal(IInputStream& input);
};

struct UnitSkillStatus {
    int32_t SkillTemplateID = 0;
    int32_t PassTime = 0;  ///< Milliseconds since the last launch.

    void WriteExternal(IOutputStream& output) const;
    void ReadExternal(IInputStream& input);
};

struct UnitItemStatus {
    int32_t ItemTemplateID = 0;
    int32_t Count = 0;

    void WriteExternal(IOutputStream& output) const;
    void ReadExternal(IInputStream& input);
};

struct ZoneEnvironmentVar {
    WireText Key;
    tarvex::Value Value;

    void WriteExternal(IOutputStream& output) const;
    void ReadExternal(IInputStream& input);
};

}  // namespace ClientStruct

/// The full state of a unit, spell or item for a client. A spell sends only its ids, name and placement; an item
/// adds its force.
class SyncUnitInfo final : public IExternalizable {
public:
    TARVEX_HAS_BODY;

    int32_t ObjectID = 0;
    SyncUnitType ObjectType = SyncUnitType::Unit;
    int32_t TemplateID = 0;
    WireText Name;
    uint8_t Force = 0;
    int32_t Level = 0;
    float x = 0;
    float y = 0;
    uint8_t direction8 = 0;  ///< Packed by MoveHelper::ToDirectionD8.
    WireText PlayerUUID;
    Ref<UnitFieldChangedEvent> fields = MakeRef<UnitFieldChangedEvent>();
    std::vector<ClientStruct::UnitBuffStatus> CurrentBuffStatus;
    Ref<CreateUnitInfoR2B> PlayerInfo;
};

/// Up to 65535 objects that come into a client's view, and the decorations that are switched off.
class SyncUnitsEvent final : public ZoneEvent {
public:
    SyncUnitsEvent() = default;
    /// Makes room for `count` units and starts an empty list of decorations.
    explicit SyncUnitsEvent(int count);
    TARVEX_HAS_BODY;
    void BeforeWrite(const TemplateManager& templates) override;

    std::vector<Ref<SyncUnitInfo>> Units;
    std::optional<std::vector<std::string>> ClosedDecorations;
};

/// Gives a client its own unit.
class LockActorEvent final : public ZoneEvent {
public:
    TARVEX_HAS_BODY;

    Ref<SyncUnitInfo> UnitData;
    Ref<IUnitProperties> GameServerProp;  ///< An object of another kind reads as none.
    int32_t ServerUpdateInterval = 0;
    int32_t ClientSyncObjectRange = 0;
    Ref<PlayerSkillChangedEvent> Skills;
    std::vector<ClientStruct::UnitSkillStatus> CurrentSkillStatus;
    std::vector<ClientStruct::UnitItemStatus> CurrentItemStatus;
    std::vector<ClientStruct::ZoneEnvironmentVar> CurrentZoneVars;
    std::vector<ClientStruct::ZoneEnvironmentVar> CurrentPlayerVars;
};

/// Asks a proxy to connect the client to the battle server at an address.
class ConnectToProxy final : public ZoneEvent {
public:
    ConnectToProxy() = default;
    explicit ConnectToProxy(WireText connect_string) : ConnectString(std::move(connect_string)) {}
    TARVEX_HAS_BODY;

    WireText ConnectString;
};

/// A proxy reports that the connection behind it has ended.
class DisconnectFromProxy final : public ZoneEvent {};

/// Tells a client which scene to load, and the version of the zone's data.
class ClientEnterScene final : public ZoneEvent {
public:
    ClientEnterScene() = default;
    ClientEnterScene(int32_t sceneID, WireText resVer) : sceneID(sceneID), resVersion(std::move(resVer)) {}
    TARVEX_HAS_BODY;

    int32_t sceneID = 0;
    WireText resVersion;
};

}  // namespace tarvex::zone
