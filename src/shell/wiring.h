#pragma once

namespace tarvex::shell {

/// Answers every call that a lower floor makes upward. Call it once the engine exists, before the first frame.
void ConnectFloors();

}  // namespace tarvex::shell
