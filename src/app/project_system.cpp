/*
 * Decides where resources, battle scripts, bundles and written files are found. `SetTestPath`
 * settles the mode, and the resource paths and the image redirection are then worked out from the
 * current settings at each call. The storage and bundle folders are kept apart from those settings
 * and stay as they are once chosen, unless the bundle folder is set anew. `ShowLog` is independent
 * of the paths and obeys `DebugFlag`.
 */
#include "app/project_system.h"

#include "app/app_host.h"
#include "core/log/debuger.h"
#include "core/text/strings.h"
#include "platform/device/device.h"

namespace tarvex::app {
namespace {

constexpr std::string_view kDeveloperFolder = "/sdcard/tarvex_res";
constexpr std::string_view kPreferredStorage = "/sdcard/tarvex";
constexpr const char* kDeveloperBattleScripts = "../../UIEdit/res/script/Battle/";
constexpr const char* kDeveloperBundles = "../../TarvexCommon/GameEditors/StreamingAssets/Android";
constexpr const char* kFileScheme = "file:///";

// An empty string means that the folder has not been chosen yet.
struct Folders {
    std::string storage;
    std::string bundles;
};

/// Where a folder of the phone lies here; empty when it does not exist.
std::string ExistingFolder(std::string_view phonePath) {
    std::string folder = device::Device::LocalPath(phonePath);
    std::error_code ignored;
    // With the error code passed in, a failed check counts as a missing folder instead of
    // throwing.
    return std::filesystem::is_directory(folder, ignored) ? folder : "";
}

}  // namespace

ProjectSystem::Settings& ProjectSystem::Current() {
    return Singleton<Settings>::Get();
}

void ProjectSystem::SetTestPath() {
    Settings& settings = Current();
    const std::string folder = ExistingFolder(kDeveloperFolder);
    // The flag is only ever turned on here, so one that was set beforehand survives a missing
    // folder.
    if (!folder.empty()) settings.useTestRes = true;
    if (!settings.useTestRes) {
        // Takes the defaults from a fresh `Settings`, which undoes the paths of an earlier call in
        // developer mode. The other settings are left alone.
        settings.PREFIX = Settings().PREFIX;
        settings.LOADPATH = Settings().LOADPATH;
        return;
    }
    settings.PREFIX = "file://";
    AppHost::Instance().SetTestDataPath(folder);
    settings.LOADPATH = std::filesystem::path(folder) / "ui_edit/res";
    Debuger::LogWarning("LOADPATH=" + settings.LOADPATH);
}

std::string ProjectSystem::GetRootPath() {
    return Current().PREFIX + Current().LOADPATH;
}

std::string ProjectSystem::GetBattleLuaPath() {
    return Current().useTestRes ? kDeveloperBattleScripts : Current().PREFIX + Current().BATTLELOADPATH;
}

const std::string& ProjectSystem::StorageDir() {
    // A reference, so that the choice is stored. A preferred folder that appears after the first
    // call is no longer noticed.
    std::string& storage = Singleton<Folders>::Get().storage;
    if (storage.empty()) storage = ExistingFolder(kPreferredStorage);
    if (storage.empty()) storage = device::Device::DataFolder();
    return storage;
}

const std::string& ProjectSystem::PathGamAssetsBundle() {
    const std::string& bundles = Singleton<Folders>::Get().bundles;
    // `bundles` refers to the very string that the setter fills, so the return below sees the new
    // value.
    if (bundles.empty()) SetPathGamAssetsBundle(std::filesystem::absolute(kDeveloperBundles).lexically_normal());
    return bundles;
}

void ProjectSystem::SetPathGamAssetsBundle(const std::string& folder) {
    Singleton<Folders>::Get().bundles = Contains(folder, kFileScheme) ? folder : kFileScheme + folder;
}

ProjectSystem::Redirection ProjectSystem::RedirectImage() {
    // The mode is read when the function is handed out, so a caller that keeps it does not follow
    // a later change. Developer images are stored under their own names.
    if (Current().useTestRes) return [](const std::string& resource) { return resource; };
    return &RedirectImageV3Z;
}

std::string ProjectSystem::RedirectImageV3Z(const std::string& resource) {
    // Only the last extension is replaced: "a/b.c.png" becomes "a/b.c.etc.g3z".
    const size_t point = resource.rfind('.');
    if (point == std::string::npos) throw ArgumentException("The image name has no extension: " + resource);
    return resource.substr(0, point) + ".etc.g3z";
}

void ProjectSystem::ShowLog(std::string_view msg, int type) {
    if (!Current().DebugFlag) return;
    switch (type) {
        case kLogInfo: return EngineLog::Info(msg);
        case kLogWarning: return EngineLog::Warning(msg);
        case kLogError: return EngineLog::Error(msg);
    }
}

void ProjectSystem::ShowLog(std::string_view msg, std::string_view context, int type) {
    ShowLog(fmt::format("{} ({})", msg, context), type);
}

}  // namespace tarvex::app
