/*
 * Answers questions about files, storage, memory and the clipboard from one shared settings
 * object, the file system and the kernel's tables. Device::Configure replaces the settings without
 * a lock, which is why it has to come before other threads ask. Asset paths pass through Inside,
 * which refuses those that climb out of their folder, and storage queries first pass through
 * LocalPath, which maps the phone's card into the data folder.
 */
#include "platform/device/device.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include <fmt/format.h>

#include "core/io/file.h"
#include "core/text/number_text.h"
#include "core/util/singleton.h"
#include "platform/device/answers.h"
#include "platform/engine/window/window.h"

namespace tarvex::device {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view kStorageCard = "/sdcard";

const DeviceSettings& Settings() {
    return Singleton<DeviceSettings>::Get();
}

std::string DefaultDataFolder() {
    // An empty variable counts as unset. Without HOME as well, the folder is relative to the
    // working directory.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/tarvex";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/tarvex";
}

/// A leading slash means the folder itself.
fs::path Inside(const fs::path& folder, const std::string& path) {
    // Dropping the root and folding inner dots leaves ".." in front only if the path climbs out:
    // "/a/../b" becomes "b", but "a/../../b" becomes "../b" and throws.
    const fs::path relative = fs::path(path).relative_path().lexically_normal();
    if (!relative.empty() && *relative.begin() == "..") throw IOException(path + " leads out of " + folder.string());
    return folder / relative;
}

// Only an existing path can be measured, so this climbs to the nearest parent that exists.
fs::space_info SpaceAt(std::string_view path) {
    std::error_code error;
    fs::path existing = fs::absolute(Device::LocalPath(path), error);
    while (existing.has_relative_path() && !fs::exists(existing, error)) existing = existing.parent_path();
    // Success clears the error, so a failure left by the steps above does not count unless this
    // call fails too.
    const fs::space_info space = fs::space(existing, error);
    if (error) throw IOException(fmt::format("Cannot measure the storage at {}: {}", path, error.message()));
    return space;
}

/// From one of the kernel's tables, whose lines read "Name:   123 kB".
int64_t Kilobytes(const char* table, std::string_view name) {
    // A table that cannot be opened yields no words and ends in the same exception as a missing
    // name.
    std::ifstream lines(table);
    for (std::string word; lines >> word;)
        if (int64_t value = 0; word == name && lines >> value) return value;
    throw IOException(fmt::format("{} does not give {}", table, name));
}

}  // namespace

void Device::Configure(DeviceSettings settings) {
    Singleton<DeviceSettings>::Get() = std::move(settings);
}

std::string Device::ConfigText() {
    return Settings().configFile.empty() ? "{}" : File::ReadAllText(Settings().configFile);
}

std::string Device::DataFolder() {
    return Settings().dataFolder.empty() ? DefaultDataFolder() : Settings().dataFolder;
}

std::string Device::Model() {
    return Settings().model;
}

std::vector<std::string> Device::Arguments() {
    return Settings().arguments;
}

std::string Device::AssetsFolder() {
    return Settings().assetsFolder;
}

std::string Device::LocalPath(std::string_view path) {
    // The character after the prefix decides: "/sdcard/a" is on the card, "/sdcardio/a" is not.
    // Equality is tested first, because the bare prefix has no such character to read.
    const bool onCard = path.starts_with(kStorageCard) && (path == kStorageCard || path[kStorageCard.size()] == '/');
    return (onCard ? DataFolder() : "") + std::string(path);
}

bool Device::HasAsset(const std::string& path) {
    return File::Exists(Inside(AssetsFolder(), path));
}

Bytes Device::AssetBytes(const std::string& path) {
    return File::ReadAllBytes(Inside(AssetsFolder(), path));
}

void Device::CopyAsset(const std::string& folder, const std::string& path, const std::string& receiver) {
    size_t copied = 0;
    try {
        // The asset is read in full before the target is written, so an unreadable asset leaves
        // the target as it was.
        const Bytes content = AssetBytes(path);
        File::WriteAllBytes(Inside(LocalPath(folder), path), content);
        copied = content.size();
    } catch (const Exception& error) {
        return Answer(receiver, "OnError", error.what());
    }
    Answer(receiver, "OnCopyBytes", NumberText(copied));
    Answer(receiver, "FileExported", path);
}

int64_t Device::FreeBytes(std::string_view path) {
    return static_cast<int64_t>(SpaceAt(path).available);
}

int64_t Device::TotalBytes(std::string_view path) {
    return static_cast<int64_t>(SpaceAt(path).capacity);
}

std::string Device::MemoryReport() {
    const int64_t total = Kilobytes("/proc/meminfo", "MemTotal:");
    // Doubled braces print as single ones. Used memory is the total less the available: 16000 and
    // 6000 give 10000.
    return fmt::format(R"({{"totalMemory":{},"usedMemory":{},"currAppMemory":{}}})", total,
                       total - Kilobytes("/proc/meminfo", "MemAvailable:"), Kilobytes("/proc/self/status", "VmRSS:"));
}

std::string Device::ClipboardText() {
    return engine::Window::ClipboardText();
}

void Device::SetClipboardText(const std::string& text) {
    engine::Window::SetClipboardText(text);
}

}  // namespace tarvex::device
