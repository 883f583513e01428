#pragma once

namespace tarvex::net {

/// Describes the components that receive messages by name, and what they stand on. May be repeated.
void RegisterDownloadTypes();

}  // namespace tarvex::net
