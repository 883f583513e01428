#pragma once

namespace tarvex::game {

/// Answers every call that a lower floor makes upward. Call it once the engine exists, before the first frame.
void ConnectFloors();

}  // namespace tarvex::game
