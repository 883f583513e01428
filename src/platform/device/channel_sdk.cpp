#include "platform/device/channel_sdk.h"

#include <nlohmann/json.hpp>

#include "core/text/number_text.h"
#include "core/util/clock.h"
#include "core/util/error.h"
#include "core/util/singleton.h"
#include "platform/device/answers.h"
#include "platform/device/device.h"
#include "platform/engine/input/input.h"
#include "platform/engine/render/screen.h"

namespace tarvex::device {
namespace {

using Json = nlohmann::ordered_json;

constexpr int kPlainLogin = 0;

struct Account {
    bool isLeft = false;
};

template <class T>
T Setting(const char* name, const T& fallback) {
    try {
        return Json::parse(Device::ConfigText()).value("Device", Json::object()).value(name, fallback);
    } catch (const Json::exception& error) {
        throw FormatException(std::string("Cannot read the device setting ") + name + ": " + error.what());
    }
}

[[noreturn]] void Unavailable(const std::string& service) {
    throw NotSupportedException(service + " is not available on this device");
}

}  // namespace

void ChannelSdk::init() {
    Answer(kSdkReceiver, "CheckUpdateComplete", "no update");
}

void ChannelSdk::login() {
    Singleton<Account>::Get().isLeft = false;
    const auto account = Setting<std::string>("Account", "player");
    const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(Clock::UtcNow() - DateTime(1970, 1, 1));
    const Json result = {{"logintype", kPlainLogin},
                         {"username", account},
                         {"channel_username", account},
                         {"sign", Setting<std::string>("Sign", "")},
                         {"time", NumberText(seconds.count())}};
    Answer(kSdkReceiver, "OnLoginSuc", result.dump());
}

void ChannelSdk::loginCustom(const std::string& /*customData*/) {
    login();
}

void ChannelSdk::switchAccount() {
    if (std::exchange(Singleton<Account>::Get().isLeft, true)) return login();
    Answer(kSdkReceiver, "OnUserSwitchAccount");
}

void ChannelSdk::logout() {
    Answer(kSdkReceiver, "OnUserLogout");
}

void ChannelSdk::exitSDK() {
    Answer(kSdkReceiver, "AppQuit");
}

void ChannelSdk::TouchPosition(const std::string& x, const std::string& y, const std::string& /*fixFlag*/) {
    engine::Input::PostTap({Parse<int>(x), engine::Screen::Height() - Parse<int>(y)});
}

int ChannelSdk::getAppId() {
    return Setting("AppId", 0);
}

int ChannelSdk::getChannel() {
    return Setting("Channel", 0);
}

std::string ChannelSdk::getChannelName() {
    return Setting<std::string>("ChannelName", "desktop");
}

std::string ChannelSdk::getMacAddr() {
    return Setting<std::string>("MacAddr", "02:00:00:00:00:00");
}

void ChannelSdk::enterUserCenter() {
    Unavailable("The user centre");
}

void ChannelSdk::showPayUI(const std::string& /*request*/) {
    Unavailable("Payment");
}

void ChannelSdk::share(const std::string& /*content*/) {
    Unavailable("Sharing");
}

void ChannelSdk::shareTo(const std::string& platform, const std::string& /*content*/) {
    Unavailable("Sharing to " + platform);
}

}  // namespace tarvex::device
