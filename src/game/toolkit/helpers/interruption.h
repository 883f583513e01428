#pragma once

namespace tarvex::ui {

/// Whether something lies over the whole game, so that nobody could steer a fight beneath it: the connection is being
/// mended, or a question waits for its answer.
bool IsInterrupted();

}  // namespace tarvex::ui
