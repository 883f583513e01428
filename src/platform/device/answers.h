#pragma once

#include <string>

namespace tarvex::device {

/// The scene object that hears from the channel SDK and the voice service.
inline constexpr const char* kSdkReceiver = "(singleton)";

/// Sends a message to the scene object of that name in the next frame, as the phone's services do.
void Answer(std::string receiver, std::string message, std::string text = "");

}  // namespace tarvex::device
