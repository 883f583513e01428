#pragma once

#include <cstdint>

namespace tarvex::device {

/// In kilobytes: the machine's memory, how much of it is in use, and this process's share.
struct MemoryInfo {
    std::int64_t totalMemory = 0;
    std::int64_t usedMemory = 0;
    std::int64_t currAppMemory = 0;
};

/// Figures for the developer overlays.
class DebugTools {
public:
    /// Throws when the device's report lacks a figure.
    static MemoryInfo GetMemoryInfo();
};

}  // namespace tarvex::device
