/*
 * Describes the data a zone is started with and the reports it gives while running and at its end.
 * Most of the types are plain objects without a messageId_, so they have to be carried by
 * something else, such as the payload of a room message. The cost request, its answer and the
 * closing notice are messages in their own right.
 */
#pragma once

#include "core/reflection/array.h"
#include "core/util/bytes.h"
#include "zone/model/messages/message.h"

namespace tarvex::zone {

// What the room server tells a running zone (R2B), and what the zone reports back (B2R).

class CreateRoomInfoR2B final : public IExternalizable {
public:
    TARVEX_HAS_BODY;

    int32_t SceneID = 0;
    int32_t AverageLevel = 0;
};

/// The room server's description of a player's unit.
class CreateUnitInfoR2B final : public IExternalizable {
public:
    TARVEX_HAS_BODY;

    int32_t UnitTemplateID = 0;
    uint8_t Force = 0;
    WireText StartFlag;
    // Put straight into the stream, without the byte block that room messages use for Data, so a
    // reader must know its class to get past it.
    Ref<IExternalizable> UnitPropData;
};

/// The outcome of a battle.
class RoomFinishInfoB2R final : public IExternalizable {
public:
    // Does not derive from IExternalizable, so it declares its two serializing methods itself. It
    // is an element of PlayerResults and is not sent alone.
    struct PlayerResult {
        WireText PlayerUUID;
        int32_t ZoneObjectID = 0;
        bool IsWin = false;
        uint8_t Force = 0;
        int32_t TotalTakeMoney = 0;
        int32_t DeadCount = 0;
        int64_t SelfDamage = 0;
        // Like the other optional arrays of this record, it can be absent as well as empty.
        std::optional<Array<int32_t>> ItemTemplates;
        int32_t KillUnitCount = 0;
        int32_t KillEnemyCount = 0;
        int32_t KillNeutralityCount = 0;
        int32_t KillBuildingCount = 0;
        int32_t KillPlayerCount = 0;
        std::optional<Array<int32_t>> KilledEllitMonsters;
        std::optional<Array<std::string>> KillPlayers;
        int64_t MonsterDamage = 0;
        int64_t PlayerDamage = 0;

        void WriteExternal(IOutputStream& output) const;
        void ReadExternal(IInputStream& input);
    };

    TARVEX_HAS_BODY;

    int32_t SceneID = 0;
    uint8_t WinnerForce = 0;
    WireText Message;
    int32_t TotalTimeSEC = 0;
    // Not optional: without players it is an empty array, never an absent one.
    Array<PlayerResult> PlayerResults;
    std::optional<Bytes> BinLog;
};

class UnitKillMonsterB2R final : public IExternalizable {
public:
    TARVEX_HAS_BODY;

    WireText PlayerUUID;
    int32_t MonsterId = 0;
};

class UnitGotItemB2R final : public IExternalizable {
public:
    TARVEX_HAS_BODY;

    WireText PlayerUUID;
    int32_t ItemTemplateID = 0;
    int32_t Count = 0;
};

class UnitGotMoneyB2R final : public IExternalizable {
public:
    TARVEX_HAS_BODY;

    WireText PlayerUUID;
    int32_t Money = 0;
};

class UnitUseItemB2R final : public IExternalizable {
public:
    TARVEX_HAS_BODY;

    WireText PlayerUUID;
    int32_t ItemTemplateID = 0;
};

class ClientCostRequestB2R final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    WireText PlayerUUID;
    int32_t CostDiamond = 0;
    int32_t CostGold = 0;
    int32_t ItemTemplateID = 0;
};

// Holds no player, item or price, so the asker must remember what the request was for.
class ClientCostResponseR2B final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    static constexpr uint8_t RESULT_OK = 1;
    static constexpr uint8_t RESULT_FAILED = 2;

    // The initial 0 is neither code, so it must be set before sending.
    uint8_t Result = 0;
    WireText Reason = "";
};

class CloseRoomNotifyR2B final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    int32_t Result = 0;
    WireText Message;
    int32_t TimeDelayMS = 0;
};

}  // namespace tarvex::zone
