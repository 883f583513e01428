#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/util/bytes.h"

namespace tarvex::device {

struct DeviceSettings {
    /// Holds everything that the game writes. If empty, "tarvex" in the user's XDG data folder.
    std::string dataFolder{};
    /// The read-only files that ship with the application.
    std::string assetsFolder{};
    /// The app configuration, a JSON object. If empty, the configuration is empty too.
    std::string configFile{};
    /// The kind of phone to pass for. Some screens lay themselves out by it.
    std::string model{};
    /// What the program was started with, its own name first.
    std::vector<std::string> arguments{};
};

/// What the phone and the application's own shell offer the game, for a desktop.
/// Configure it before the game starts; after that any thread may ask about files and storage.
class Device {
public:
    static void Configure(DeviceSettings settings);

    /// Throws if the file cannot be read.
    static std::string ConfigText();

    static std::string Model();
    static std::vector<std::string> Arguments();
    static std::string DataFolder();
    static std::string AssetsFolder();
    /// Where a path of the phone lies here: "/sdcard" is a folder in the data folder. Other paths stay as they are.
    static std::string LocalPath(std::string_view path);

    // The paths of assets are relative to the assets folder, and may not lead out of it.

    static bool HasAsset(const std::string& path);
    static Bytes AssetBytes(const std::string& path);
    /// Copies an asset to the same path under `folder`. A frame later the scene object named `receiver` gets the
    /// message "OnCopyBytes" with the count and then "FileExported" with the path, or else "OnError". Frame thread
    /// only.
    static void CopyAsset(const std::string& folder, const std::string& path, const std::string& receiver);

    /// Of the volume that holds the path, or would hold it.
    static int64_t FreeBytes(std::string_view path);
    static int64_t TotalBytes(std::string_view path);

    /// A JSON object with the machine's "totalMemory" and "usedMemory" and this process's "currAppMemory", in
    /// kilobytes.
    static std::string MemoryReport();

    // Frame thread only.
    static std::string ClipboardText();
    static void SetClipboardText(const std::string& text);
};

}  // namespace tarvex::device
