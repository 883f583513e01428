#pragma once

namespace tarvex::server {

/// Of a formation; those above are the reserve's.
inline constexpr int kFieldPositions = 9;

}  // namespace tarvex::server
