#pragma once

namespace tarvex::engine {
class Engine;
}

namespace tarvex::device {

/// From now on the keyboard's navigation keys also arrive as a phone's do: as the messages "OnKeyDownAndroid" and
/// "OnKeyUpAndroid", with the key's name. A key that is pressed while text is being entered does not.
void ForwardKeys(engine::Engine& engine);

}  // namespace tarvex::device
