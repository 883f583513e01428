/*
 * Lists the fields of each room message in the order they travel, and one list serves both writing
 * and reading. Where a body depends on a result, the result goes first, so a reader knows it
 * before it has to choose. The open-ended payloads go through Blob, which packs them with
 * WriteBlob and unpacks them with ReadBlob.
 */
#include "zone/model/messages/room_messages.h"

#include "core/io/binary_stream.h"
#include "core/util/scope_exit.h"
#include "zone/model/messages/message_body.h"

namespace tarvex::zone {

namespace {

constexpr int kMaxBlobDepth = 4;

// Completes the object in a buffer of its own before the output sees it, so an exception while
// serializing leaves no partial block there.
void WriteBlob(IOutputStream& output, const Ref<IExternalizable>& object) {
    MemoryStream block;
    OutputStream(block, output.Factory()).PutExt(object);
    output.PutBytes(block.View());
}

Ref<IExternalizable> ReadBlob(IInputStream& input) {
    MemoryStream block(input.Read<Bytes>());
    // An empty block stands for no object, and returns before the depth is looked at.
    if (block.Length() == 0) return nullptr;

    // A blob has a reader of its own, whose nesting limit starts afresh, so blobs within blobs are counted here.
    thread_local int depth = 0;
    // The outermost blob finds depth 0 and the fourth finds 3; a fifth finds 4 and is refused.
    // Throwing before the increment keeps the count balanced.
    if (depth == kMaxBlobDepth) throw IOException("Blobs are nested too deeply");
    ++depth;
    const ScopeExit leave([] { --depth; });
    return InputStream(block, input.Factory()).GetExtAny();
}

/// An object of any class inside a byte block, which a relay can pass on without knowing the class.
template <class T>
struct Blob {
    // Only refers to the message's field, so the message must outlive it. T may be a const type
    // when writing, since ReadExternal is compiled only if it is used.
    explicit Blob(T& object) : object(object) {}
    void WriteExternal(IOutputStream& output) const { WriteBlob(output, object); }
    void ReadExternal(IInputStream& input) { object = ReadBlob(input); }
    T& object;
};

}  // namespace

TARVEX_EXTERNAL_FIELDS(RoomInfo, GameServerID, RoomID, NetDriverString, ClientConnectString, Dummy, Status, PlayerCount,
                       PlayerMax, TotalTimeSEC, Progress)
TARVEX_EXTERNAL_FIELDS(CreateRoomRequestR2B, messageId_, GameServerID, RoomID, Blob(Data))

TARVEX_CONDITIONAL_BODY(CreateRoomResponseB2R) {
    // Result has to be transferred before the test below, which on reading relies on the value
    // just received. With 1 the room follows; with 3 the body ends here and Room is left as it
    // was.
    fields(wire::IdOf(m), m.GameServerID, m.Result);
    if (m.Result == m.RESULT_OK) fields(m.Room);
}

TARVEX_EXTERNAL_FIELDS(PlayerWillConnectRequestR2B, messageId_, GameServerID, PlayerUUID, PlayerDisplayName, Token,
                       TokenValidTimeSec, RoomID, Blob(Data))

TARVEX_CONDITIONAL_BODY(PlayerWillConnectResponseB2R) {
    // The player and token go out with every result, so a refusal also tells whom it concerns.
    fields(wire::IdOf(m), m.GameServerID, m.Result, m.PlayerUUID, m.Token);
    if (m.Result == m.RESULT_OK) fields(m.Room);
}

TARVEX_EXTERNAL_FIELDS(PlayerEnterRoomNotifyB2R, messageId_, GameServerID, PlayerUUID, RoomID)
TARVEX_EXTERNAL_FIELDS(PlayerLeaveBattleNotifyB2R, messageId_, GameServerID, PlayerUUID, RoomID)
TARVEX_EXTERNAL_FIELDS(ServerInfoNotifyB2R, messageId_, ClientConnectString, Dummy, CurRoomCount, MaxRoomCount,
                       AllRooms)
TARVEX_EXTERNAL_FIELDS(RoomInfoNotifyB2R, messageId_, Room)
TARVEX_EXTERNAL_FIELDS(DestroyRoomNotifyB2R, messageId_, GameServerID, RoomID)
TARVEX_EXTERNAL_FIELDS(RoomEventNotifyB2R, messageId_, GameServerID, RoomID, Blob(ExtData))
TARVEX_EXTERNAL_FIELDS(RoomEventNotifyR2B, messageId_, GameServerID, RoomID, Blob(ExtData))
TARVEX_EXTERNAL_FIELDS(KickPlayerR2B, messageId_, GameServerID, PlayerUUID)

TARVEX_EXTERNAL_FIELDS(EnterRoomRequestC2B, messageId_, PlayerUUID, Token, RoomID, TestToken)

TARVEX_CONDITIONAL_BODY(EnterRoomResponseB2C) {
    // The same rule as above: Result first, then both data objects or neither.
    fields(wire::IdOf(m), m.Result);
    if (m.Result == m.RESULT_OK) fields(m.RoomData, m.PlayerData);
}

TARVEX_EXTERNAL_FIELDS(LeaveRoomRequestC2B)
TARVEX_EXTERNAL_FIELDS(KickedByServerNotifyB2C, message)

TARVEX_EXTERNAL_FIELDS(RoomDesc, messageId_, Info, Data)
TARVEX_EXTERNAL_FIELDS(QueryAllRoomDesc, messageId_)
TARVEX_EXTERNAL_FIELDS(AllRoomDesc, messageId_, Rooms)
TARVEX_EXTERNAL_FIELDS(EchoTextCommand, messageId_, Command)

}  // namespace tarvex::zone
