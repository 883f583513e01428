#pragma once

namespace tarvex::protocol {

/// Describes the streams, exceptions and records. No exception is recognised before this; again is harmless.
void RegisterProtocolTypes();

}  // namespace tarvex::protocol
