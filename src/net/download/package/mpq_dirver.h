#pragma once

#include <cstdint>
#include <string>

#include "core/util/ref.h"
#include "core/util/singleton.h"
#include "platform/device/device.h"

namespace tarvex::net {

/// Measures, in bytes, the volume that holds a path. Any thread may ask.
class MPQDirver {
public:
    virtual ~MPQDirver() = default;
    virtual std::int64_t GetAvaliableSpace(const std::string& path) = 0;
    virtual std::int64_t GetTotalSpace(const std::string& path) = 0;
};

/// Holds the driver of the process. Choose it, or use it first, before any worker does.
class MPQDirverFactory {
public:
    class DefaultMPQDirver final : public MPQDirver {
    public:
        std::int64_t GetAvaliableSpace(const std::string& path) override { return device::Device::FreeBytes(path); }
        std::int64_t GetTotalSpace(const std::string& path) override { return device::Device::TotalBytes(path); }
    };

    static MPQDirver& Driver() { return Singleton<MPQDirver>::Peek() ? *Singleton<MPQDirver>::Peek() : Create(); }

    /// Makes a driver, which takes the place of the one before.
    template <class T = DefaultMPQDirver>
    static T& Create() {
        const Ref<T> driver = MakeRef<T>();
        Singleton<MPQDirver>::Set(driver);
        return *driver;
    }
};

}  // namespace tarvex::net
