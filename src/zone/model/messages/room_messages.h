/*
 * Carries a battle room through its life: the room server asks for a room and announces players
 * with their tokens, and the battle server answers, then reports arrivals, departures, room state
 * and closing. A client presents its token in EnterRoomRequestC2B. RoomInfo is the snapshot that
 * the answers and notices share. The wire order is set by the field lists in the matching source
 * file, so adding a member here does not send it.
 */
#pragma once

#include <vector>

#include "zone/model/messages/message.h"

namespace tarvex::zone {

// The protocol of networked battles. A name ends in its direction, between the room server (R), which creates rooms
// and admits players, the battle server (B), which runs a zone, and the client (C).

class RoomInfo final : public IExternalizable {
public:
    TARVEX_HAS_BODY;

    int32_t GameServerID = 0;
    int32_t RoomID = 0;
    WireText NetDriverString;
    WireText ClientConnectString;
    int32_t Dummy = 0;
    int32_t Status = 0;
    int32_t PlayerCount = 0;
    int32_t PlayerMax = 0;
    int32_t TotalTimeSEC = 0;
    float Progress = 0;
};

class CreateRoomRequestR2B final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    int32_t GameServerID = 0;
    int32_t RoomID = 0;
    // Travels in a byte block of its own. An empty block reads as null, and nesting beyond four
    // blocks throws an IOException.
    Ref<IExternalizable> Data;
};

// The battle server's answer to CreateRoomRequestR2B.
class CreateRoomResponseB2R final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    static constexpr uint8_t RESULT_OK = 1;
    static constexpr uint8_t RESULT_ROOM_NORMAL = 2;
    static constexpr uint8_t RESULT_ROOM_EXISTS = 3;
    static constexpr uint8_t RESULT_ERROR = 4;

    int32_t GameServerID = 0;
    // Starts at 0, which is none of the codes above, so it must be set before sending. Left at 0,
    // the message goes out without Room, as a failure does.
    uint8_t Result = 0;
    Ref<RoomInfo> Room;  ///< Sent only with RESULT_OK.
};

/// Announces a player, and the token that will let them in.
class PlayerWillConnectRequestR2B final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    int32_t GameServerID = 0;
    WireText PlayerUUID;
    WireText PlayerDisplayName;
    WireText Token;
    int32_t TokenValidTimeSec = 0;
    int32_t RoomID = 0;
    Ref<IExternalizable> Data;
};

// Repeats PlayerUUID and Token from the announcement whatever the result, so the room server can
// tell which player is meant.
class PlayerWillConnectResponseB2R final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    static constexpr uint8_t RESULT_OK = 1;
    static constexpr uint8_t RESULT_ROOM_NOT_EXIST = 2;
    static constexpr uint8_t RESULT_ROOM_OVER_LOAD = 3;

    int32_t GameServerID = 0;
    uint8_t Result = 0;
    WireText PlayerUUID;
    WireText Token;
    Ref<RoomInfo> Room;  ///< Sent only with RESULT_OK.
};

class PlayerEnterRoomNotifyB2R final : public NetMessage {
public:
    PlayerEnterRoomNotifyB2R() = default;
    PlayerEnterRoomNotifyB2R(int32_t gameServerID, WireText playerUUID, int32_t roomID)
        : GameServerID(gameServerID), PlayerUUID(std::move(playerUUID)), RoomID(roomID) {}
    TARVEX_HAS_BODY;

    int32_t GameServerID = 0;
    WireText PlayerUUID;
    int32_t RoomID = 0;
};

class PlayerLeaveBattleNotifyB2R final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    int32_t GameServerID = 0;
    WireText PlayerUUID;
    int32_t RoomID = 0;
};

// Reports on the whole battle server rather than on one room, and is the one notice here that can
// list several rooms.
class ServerInfoNotifyB2R final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    WireText ClientConnectString;
    int32_t Dummy = 0;
    int32_t CurRoomCount = 0;
    int32_t MaxRoomCount = 0;
    // Absent until set, which is distinct from a list that is present but has no rooms.
    std::optional<std::vector<Ref<RoomInfo>>> AllRooms;
};

class RoomInfoNotifyB2R final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    Ref<RoomInfo> Room;
};

class DestroyRoomNotifyB2R final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    int32_t GameServerID = 0;
    int32_t RoomID = 0;
};

class RoomEventNotifyB2R final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    int32_t GameServerID = 0;
    int32_t RoomID = 0;
    // Packed into a byte block like the Data of CreateRoomRequestR2B, with the same handling of
    // empty and deeply nested blocks.
    Ref<IExternalizable> ExtData;
};

class RoomEventNotifyR2B final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    int32_t GameServerID = 0;
    int32_t RoomID = 0;
    Ref<IExternalizable> ExtData;
};

class KickPlayerR2B final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    int32_t GameServerID = 0;
    WireText PlayerUUID;
};

// Between client and battle server.

class EnterRoomRequestC2B final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    WireText PlayerUUID;
    WireText Token;
    int32_t RoomID = 0;
    // A whole announcement nested in the request, with its own messageId_, token and Data block.
    Ref<PlayerWillConnectRequestR2B> TestToken;
};

/// The room's and the player's data are sent only with RESULT_OK.
class EnterRoomResponseB2C final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    static constexpr uint8_t RESULT_OK = 1;
    static constexpr uint8_t RESULT_FAILE = 2;

    uint8_t Result = 0;
    Ref<IExternalizable> RoomData;
    Ref<IExternalizable> PlayerData;
};

/// Sends nothing, not even its MessageID.
class LeaveRoomRequestC2B final : public NetMessage {
public:
    TARVEX_HAS_BODY;
};

/// Does not send its MessageID.
class KickedByServerNotifyB2C final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    WireText message;
};

// For the tool that runs bots.

class RoomDesc final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    Ref<RoomInfo> Info;
    // The complete creation request, sent as an object in its own right; its inner Data is still
    // packed as a block.
    Ref<CreateRoomRequestR2B> Data;
};

class QueryAllRoomDesc final : public NetMessage {
public:
    TARVEX_HAS_BODY;
};

class AllRoomDesc final : public NetMessage {
public:
    TARVEX_HAS_BODY;

    // Starts as an empty list, not an absent one, so rooms can be appended without creating it
    // first.
    std::optional<std::vector<Ref<RoomDesc>>> Rooms{std::in_place};
};

class EchoTextCommand final : public NetMessage {
public:
    EchoTextCommand() = default;
    explicit EchoTextCommand(WireText command) : Command(std::move(command)) {}
    TARVEX_HAS_BODY;

    // A command that is absent gives an empty text here, so the result alone does not tell absent
    // from empty.
    std::string ToString() const override { return Command.value_or(""); }

    WireText Command;
};

}  // namespace tarvex::zone
