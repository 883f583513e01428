/*
 * Turns the device's memory report, a JSON text, back into numbers, looking up each figure under
 * the key that Device::MemoryReport gives it.
 */
#include "platform/device/debug_tools.h"

#include "core/text/dict_param.h"
#include "core/text/number_text.h"
#include "platform/device/device.h"

namespace tarvex::device {

MemoryInfo DebugTools::GetMemoryInfo() {
    const DictParam report(Device::MemoryReport());
    const auto figure = [&](const char* key) { return Parse<std::int64_t>(report.data.At(key).ToString()); };
    return {figure("totalMemory"), figure("usedMemory"), figure("currAppMemory")};
}

}  // namespace tarvex::device
