#pragma once

namespace tarvex::device {

/// Describes the device and its stand-in services for scripts, under "Device.". Again is harmless.
void RegisterDeviceTypes();

}  // namespace tarvex::device
