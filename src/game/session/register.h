#pragma once

namespace tarvex::rpc {

/// Describes the game session, the protocol and what they stand on. Call it before connecting. May be repeated.
void RegisterRpcTypes();

}  // namespace tarvex::rpc
