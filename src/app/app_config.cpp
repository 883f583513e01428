/*
 * Builds the shared configuration by passing the device's text straight to the `DictParam` base.
 */
#include "app/app_config.h"

#include "core/util/singleton.h"
#include "platform/device/device.h"

namespace tarvex::app {

AppConfig& AppConfig::Instance() {
    return Singleton<AppConfig>::Get();
}

AppConfig::AppConfig() : DictParam(device::Device::ConfigText()) {}

}  // namespace tarvex::app
