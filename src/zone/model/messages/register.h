#pragma once

namespace tarvex::zone {

/// Describes the messages between a zone and its clients, and the plane geometry they use.
void RegisterZoneMessages();
/// Describes the messages of the room and battle servers.
void RegisterRoomMessages();

}  // namespace tarvex::zone
