#pragma once

namespace tarvex::device {

/// Describes the device and its stand-in services for scripts, under "Device.". May be repeated.
void RegisterDeviceTypes();

}  // namespace tarvex::device
