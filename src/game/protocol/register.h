#pragma once

namespace tarvex::protocol {

/// Describes the streams, exceptions and records. No exception is recognised before this. May be repeated.
void RegisterProtocolTypes();

}  // namespace tarvex::protocol
