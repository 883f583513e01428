#include "game/shell/application.h"

#include <unistd.h>

#include "app/app_config.h"
#include "core/io/file.h"
#include "core/io/file_lock.h"
#include "core/log/file_log.h"
#include "core/text/strings.h"
#include "core/util/singleton.h"
#include "game/shell/register.h"
#include "game/shell/wiring.h"
#include "platform/device/device.h"
#include "platform/device/device_keys.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/engine.h"
#include "platform/engine/scene/scene.h"
#include "platform/engine/services/network.h"
#include "platform/engine/services/preferences.h"
#include "platform/engine/window/window.h"
#include "platform/lua/script_cipher.h"

namespace tarvex::game {
namespace {

using device::Device;

constexpr const char* kBootScene = "boot";

/// Throws in one line that names the file, and the setting. Otherwise a damaged configuration would count as an empty
/// one, and the player would hear that the update server cannot be reached.
void CheckConfig(const std::string& file) {
    const std::string text = File::ReadAllText(file);
    try {
        if (!RequireJson(text).To<JsonMap>()) throw FormatException("It is no JSON object");
    } catch (const FormatException& error) {
        throw FormatException(file + ": " + error.what());
    }

    const DictParam config(text);
    const auto check = [&](const char* setting, const char* kind, auto read) {
        try {
            read();
        } catch (const Exception&) {
            const std::string value = config.data.Find(setting)->ToString();
            throw FormatException(fmt::format("{}: \"{}\" must be {}, not {}", file, setting, kind, value));
        }
    };
    for (const char* name : {"ScreenWidth", "ScreenHeight", "OpenCustomSplash", "WrapAtSpaces"})
        check(name, "a number", [&] { config.GetInt(name); });
    check("availableSd", "a number", [&] { config.GetInt64("availableSd"); });
    for (const char* name : {"EnableLog", "DevTools", "PlayPrologue", "CarrierNetwork", "IceEnableZip", "showLogo"})
        check(name, "true or false", [&] { config.GetBool(name); });
    // The login's may lack the scheme.
    for (const auto& [name, sign] : {std::pair{"UpdateUrl", "://"}, {"LoginUrl", "/"}}) {
        if (const std::string url = config.GetString(name); !Contains(url, sign))
            throw FormatException(fmt::format("{}: \"{}\" must be an address, not \"{}\"", file, name, url));
    }
    constexpr size_t kKeySize = lua::ScriptCipher::kKeyPrefixSize;
    if (const std::string key = config.GetString(app::AppConfig::kScriptKey); !key.empty() && key.size() != kKeySize)
        throw FormatException(fmt::format("{}: \"{}\" must have {} bytes", file, app::AppConfig::kScriptKey, kKeySize));
}

/// Otherwise each download would fail, and the player would hear that the update server cannot be reached.
void CheckDataFolder() {
    const std::string folder = Device::DataFolder();
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (!error && access(folder.c_str(), W_OK) != 0) error = {errno, std::generic_category()};
    if (error)
        throw IOException(fmt::format("Cannot write in {}: {}. Name a folder with --data.", folder, error.message()));
}

/// Two clients would write over each other's settings, and one could read what the other is downloading.
std::unique_ptr<FileLock> LockDataFolder() {
    const std::string folder = Device::DataFolder();
    return std::make_unique<FileLock>(
        folder + "/.lock", fmt::format("Another client is using {}. Name another folder with --data.", folder));
}

/// Gives the lock that keeps other clients out of the data folder.
std::unique_ptr<FileLock> OpenFolders(const ApplicationOptions& options) {
    const std::string assets = std::filesystem::absolute(options.assets);
    const std::string scene = fmt::format("resources/scenes/{}.scene", kBootScene);
    if (!std::filesystem::exists(assets + "/" + scene)) {
        throw IOException(fmt::format("There is no game in {}: it lacks {}. Name one with --assets.", assets, scene));
    }
    const std::string config = options.config.empty() ? assets + "/config.json" : options.config;
    Device::Configure({.dataFolder = options.data.empty() ? "" : std::filesystem::absolute(options.data).string(),
                       .assetsFolder = assets,
                       .configFile = config,
                       .arguments = options.arguments});
    CheckConfig(config);
    CheckDataFolder();
    std::unique_ptr<FileLock> dataLock = LockDataFolder();
    engine::Resources::Instance().SetFolder(assets + "/resources");
    engine::Preferences::Open(Device::DataFolder() + "/preferences.json");
    FileLog::SetCacheFolder(Device::DataFolder());
    return dataLock;
}

/// Such a server needs no network.
bool ServerIsOnThisMachine() {
    const std::string url = app::AppConfig::Instance().GetString("LoginUrl");
    return Contains(url, "://127.0.0.1") || Contains(url, "://localhost");
}

/// The stage, the forms and the scripts measure the screen once, as they would a phone's, so it must keep its size.
engine::WindowOptions WindowOptionsFor(const ApplicationOptions& options) {
    engine::WindowOptions window{.offscreen = options.offscreen, .fixedScreen = true};
    const app::AppConfig& config = app::AppConfig::Instance();
    if (const int width = config.GetInt("ScreenWidth"); width > 0) window.width = width;
    if (const int height = config.GetInt("ScreenHeight"); height > 0) window.height = height;
    return window;
}

}  // namespace

Application::Application(const ApplicationOptions& options) {
    RegisterShellTypes();
    dataLock_ = OpenFolders(options);
    if (ServerIsOnThisMachine()) engine::Network::ForceReachable(true);

    engine_ = std::make_unique<engine::Engine>();
    window_ = std::make_unique<engine::Window>(*engine_, WindowOptionsFor(options));
    device::ForwardKeys(*engine_);
    ConnectFloors();
    engine_->GetScene().Load(kBootScene);
}

Application::~Application() {
    engine_.reset();
    ResetSingletons();
}

}  // namespace tarvex::game
