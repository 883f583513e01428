/*
 * Forwards the game's calls to the device's channel SDK, one ChannelSdk function for each. They
 * pass through SDKCall, which logs an Exception and gives back an empty result, so a caller learns
 * of such a failure only from the log. Records and maps are turned into text before they are
 * handed over. Opening a page, logging and quitting need no channel, and are done with the
 * engine's own means in the base class.
 */
#include "app/sdk/sdk_interface.h"

#include "app/sdk/describe_sdk_calls.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "platform/device/channel_sdk.h"
#include "platform/engine/engine.h"
#include "platform/engine/services/browser.h"

namespace tarvex::app {
namespace {

using device::ChannelSdk;

// The parameter types come from the function pointer alone and the argument types from the call,
// so the two may differ as long as one converts to the other. Only Exception and what derives from
// it is caught; anything else goes on to the caller.
template <class Result, class... Parameters, class... Args>
Result SDKCall(Result (*method)(Parameters...), const Args&... args) {
    try {
        return method(args...);
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
        // For a function that returns void this is a plain return, so one template serves both
        // kinds.
        return Result();
    }
}

}  // namespace

void SDKInterface::Describe() {
    using T = SDKInterface;
    Class<T> type("SDKInterface");
    // The VxSDKWrapper offers these three to scripts as the properties AppId, MacAddr and
    // IsUseSDKExit, so they stand apart from DescribeSdkCalls, which both classes share.
    type.Method("getAppId", &T::getAppId).Method("getMacAddr", &T::getMacAddr).Method("isUseSDKExit", &T::isUseSDKExit);
    DescribeSdkCalls(type);
    Class<SDKInterfaceAndroid, T>("SDKInterfaceAndroid");
}

void SDKInterface::OpenURL(const std::string& url) {
    engine::OpenInBrowser(url);
}

void SDKInterface::NativeLog(const std::string& msg) {
    EngineLog::Info(msg);
}

void SDKInterface::Reboot() {
    EngineLog::Warning("Reboot not implemented");
    engine::Engine::Current().Quit();
}

int SDKInterfaceAndroid::getChannel() {
    return SDKCall(&ChannelSdk::getChannel);
}

std::string SDKInterfaceAndroid::getChannelName() {
    return SDKCall(&ChannelSdk::getChannelName);
}

std::string SDKInterfaceAndroid::getCPChannelName() {
    return SDKCall(&ChannelSdk::getCPChannelName);
}

int SDKInterfaceAndroid::getAppId() {
    return SDKCall(&ChannelSdk::getAppId);
}

std::string SDKInterfaceAndroid::getMacAddr() {
    return SDKCall(&ChannelSdk::getMacAddr);
}

bool SDKInterfaceAndroid::isUseSDKExit() {
    return SDKCall(&ChannelSdk::isSupportExit);
}

void SDKInterfaceAndroid::init() {
    SDKCall(&ChannelSdk::init);
}

void SDKInterfaceAndroid::Login() {
    SDKCall(&ChannelSdk::login);
}

void SDKInterfaceAndroid::LoginCustom(const std::string& customData) {
    SDKCall(&ChannelSdk::loginCustom, customData);
}

void SDKInterfaceAndroid::TouchPosition(int posx, int posy, bool fixFlag) {
    SDKCall(&ChannelSdk::TouchPosition, NumberText(posx), NumberText(posy), BoolText(fixFlag));
}

void SDKInterfaceAndroid::SwitchAccount() {
    SDKCall(&ChannelSdk::switchAccount);
}

bool SDKInterfaceAndroid::HasAccountCenter() {
    return SDKCall(&ChannelSdk::isSupportUserCenter);
}

void SDKInterfaceAndroid::ShowAccountCenter() {
    SDKCall(&ChannelSdk::enterUserCenter);
}

void SDKInterfaceAndroid::SubmitExtraData(const UserExtraData* extraData) {
    if (!extraData) return EngineLog::Error("The extraData params is null. submit extra data failed.");
    // The JSON text is made before SDKCall is entered, so an exception from toJsonString goes to
    // the caller and nothing reaches the SDK.
    SDKCall(&ChannelSdk::submitExtraData, extraData->toJsonString());
}

bool SDKInterfaceAndroid::supportShare(const std::string& platform) {
    return SDKCall(&ChannelSdk::supportShare, platform);
}

void SDKInterfaceAndroid::shareTo(const std::string& platform, const DictParam& param) {
    SDKCall(&ChannelSdk::shareTo, platform, param.ToString());
}

void SDKInterfaceAndroid::share(const DictParam& param) {
    SDKCall(&ChannelSdk::share, param.ToString());
}

void SDKInterfaceAndroid::Logout() {
    SDKCall(&ChannelSdk::logout);
}

void SDKInterfaceAndroid::Pay(const PayParams* param) {
    if (!param) return EngineLog::Error("The pay params is null. pay failed.");
    SDKCall(&ChannelSdk::showPayUI, param->toJsonString());
}

void SDKInterfaceAndroid::Exit() {
    SDKCall(&ChannelSdk::exitSDK);
}

void SDKInterfaceAndroid::startPush(const std::string& account) {
    SDKCall(&ChannelSdk::startPush, account);
}

}  // namespace tarvex::app
