/*
 * Receives the messages of the native SDK and voice layers and passes them on to screens, Lua
 * modules or stored handlers. The methods are registered by name in the two Describe functions, so
 * those names are the interface. Sign-in messages arrive as JSON and go through ParseObject and
 * ReadLogin, which also records the sign-in kind in VxSDKWrapper; voice results arrive as text
 * split at "|". Key names are translated to engine keys and broadcast to the screens.
 */
#include "app/sdk/sdk_callbacks.h"

#include "app/kiln_singleton.h"
#include "app/lua/lua_support.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "platform/engine/engine.h"
#include "platform/engine/input/key.h"

namespace tarvex::app {
namespace {

using engine::Key;

constexpr int kVoiceChatType = 4;

// Several Android names may share a key: the pad's centre and Enter both count as Space.
constexpr std::pair<std::string_view, Key> kKeyNames[] = {
    {"KEYCODE_DPAD_CENTER", Key::Space}, {"KEYCODE_ENTER", Key::Space},    {"KEYCODE_BACK", Key::Escape},
    {"KEYCODE_ESCAPE", Key::Escape},     {"KEYCODE_DPAD_UP", Key::Up},     {"KEYCODE_DPAD_DOWN", Key::Down},
    {"KEYCODE_DPAD_RIGHT", Key::Right},  {"KEYCODE_DPAD_LEFT", Key::Left}, {"KEYCODE_HOME", Key::Home},
};

struct SubChannel {
    std::string name;
};

void TellScreens(std::string_view message, const Value& argument = {}) {
    // Without an entity of this name the message is dropped silently.
    if (engine::Entity* screens = engine::Entity::Find("ScreenViewMgr")) screens->Broadcast(message, argument);
}

void OnKeyAndroid(const std::string& keyName, std::string_view message) {
    for (const auto& [name, key] : kKeyNames) {
        if (name == keyName) return TellScreens(message, static_cast<int32_t>(key));
    }
    // A name outside the table is reported to the screens by its text, whether the key went down
    // or up.
    TellScreens("errorShow", keyName);
}

/// None for a text that is not JSON. Throws for JSON that is no object.
std::optional<JsonMap> ParseObject(const std::string& json) {
    const std::optional<Value> parsed = ParseJson(json);
    if (!parsed) return std::nullopt;
    const JsonMap* object = parsed->To<JsonMap>();
    if (!object) throw FormatException("The SDK's message is not a JSON object");
    return *object;
}

std::string TextAt(const JsonMap& object, const std::string& key) {
    return object.At(key).ToString();
}

/// Also notes the kind of sign-in.
Ref<LoginResultBrief> ReadLogin(const JsonMap& login) {
    // Built before LoginType is touched, so a message that lacks one of these fields throws and
    // leaves the old kind in place.
    Ref<LoginResultBrief> result =
        MakeRef<LoginResultBrief>(TextAt(login, "username"), TextAt(login, "sign"), TextAt(login, "time"));
    VxSDKWrapper::Instance().LoginType = Parse<int32_t>(TextAt(login, "logintype"));
    return result;
}

std::string VoiceChatMessage(const std::string& content, const std::string& channel) {
    // Doubled braces stand for single ones in the format. ToJson supplies the quotes and escapes
    // for content and channel, which is why the pattern has none around them.
    return fmt::format(R"({{"attachs":[{{"id":0,"content":[1]}}],"type":{},"content":{},"channel":{}}})",
                       kVoiceChatType, ToJson(content), ToJson(channel));
}

}  // namespace

void VxSDKCallBack::Describe() {
    using T = VxSDKCallBack;
    // Two names lead to OnLoginSuc and two to OnUserLogout: an account switch without new sign-in
    // data is handled as a logout.
    Class<T, Component>("VxSDKCallBack")
        .Method("OnLoginSuc", &T::OnLoginSuc)
        .Method("OnVxPlatformLoginSuc", &T::OnLoginSuc)
        .Method("OnUserLogout", &T::OnUserLogout)
        .Method("OnUserSwitchAccount", &T::OnUserLogout)
        .Method("OnUserSwitchAccountSuc", &T::OnUserSwitchAccountSuc)
        .Method("OnPayPay", &T::OnPayPay)
        .Method("OnCallbackLua", &T::OnCallbackLua)
        .Method("OnKeyDownAndroid", &T::OnKeyDownAndroid)
        .Method("OnKeyUpAndroid", &T::OnKeyUpAndroid)
        .Method("AppQuit", &T::AppQuit)
        .Method("CheckUpdateComplete", &T::CheckUpdateComplete);
}

VxSDKCallBack& VxSDKCallBack::GetInstance() {
    return KilnSingleton::addSingleton<VxSDKCallBack>();
}

void VxSDKCallBack::OnLoginSuc(const std::string& json) {
    const std::optional<JsonMap> login = ParseObject(json);
    if (!login) return;
    const Ref<LoginResultBrief> result = ReadLogin(*login);
    VxSDKWrapper& sdk = VxSDKWrapper::Instance();
    // This field is optional. It is stored before the handler runs, so the handler already sees
    // the new name and sign-in kind.
    if (const Value* name = login->Find("channel_username")) sdk.channelUsername = name->ToString();
    // A copy, since the handler may replace itself.
    if (const auto onSuccess = sdk.onLoginSuccess) onSuccess(result->username, result->sign, result->time);
}

void VxSDKCallBack::OnUserLogout() {
    TellScreens("OnUserLogout");
}

void VxSDKCallBack::OnUserSwitchAccountSuc(const std::string& json) {
    // Ignores text that is not JSON, as OnLoginSuc does, but tells the screens instead of calling
    // onLoginSuccess, and leaves channelUsername alone.
    if (const std::optional<JsonMap> login = ParseObject(json))
        TellScreens("OnUserSwitchAccountSuc", ReadLogin(*login));
}

void VxSDKCallBack::OnPayPay(const std::string& json) {
    // Text that is not JSON becomes an empty object, so the first TextAt throws for its missing
    // key and Lua is not called.
    const JsonMap receipt = ParseObject(json).value_or(JsonMap());
    LuaSupport::CallLuaModuleMethod("VipSession", "validateReceipt",
                                    {TextAt(receipt, "productId"), TextAt(receipt, "transactionIdentifier"),
                                     TextAt(receipt, "transactionReceipt"), TextAt(receipt, "devId")});
}

void VxSDKCallBack::OnCallbackLua(const std::string& text) {
    LuaSupport::CallLuaModuleMethod("RoleSession", "OnSDKCallback", {text});
}

void VxSDKCallBack::OnKeyDownAndroid(const std::string& keyName) {
    OnKeyAndroid(keyName, "onKeyDownDeal");
}

void VxSDKCallBack::OnKeyUpAndroid(const std::string& keyName) {
    OnKeyAndroid(keyName, "onKeyUpDeal");
}

void VxSDKCallBack::AppQuit() {
    engine::Engine::Current().Quit();
}

void VxSDKCallBack::CheckUpdateComplete(const std::string& result) {
    Debuger::Log("The CheckUpdateComplete Returned:" + result);
    // Only kept here, for whoever reads it from the wrapper later.
    VxSDKWrapper::Instance().checkAppUpdateResult = result;
}

void VoiceCallBack::Describe() {
    using T = VoiceCallBack;
    // The channel accessors are static, so lambdas that ignore the instance offer them as ordinary
    // methods too.
    Class<T, Component>("VoiceCallBack")
        .StaticMethod("GetInstance", &T::GetInstance)
        .StaticProperty("subChannel", &T::getSubPlatformChannel, &T::setSubPlatformChannel)
        .Method("getSubPlatformChannel", [](T&) { return getSubPlatformChannel(); })
        .Method("setSubPlatformChannel", [](T&, std::string name) { setSubPlatformChannel(std::move(name)); })
        .Method("OnVoiceUploadSuc", &T::OnVoiceUploadSuc)
        .Method("OnVoicePlayComplete", &T::OnVoicePlayComplete)
        .Method("OnVoiceTips", &T::OnVoiceTips)
        .Field("showTip", &T::showTip)
        .Field("stopPlay", &T::stopPlay)
        .Field("voicePlayComplete", &T::voicePlayComplete);
}

VoiceCallBack& VoiceCallBack::GetInstance() {
    return KilnSingleton::addSingleton<VoiceCallBack>();
}

const std::string& VoiceCallBack::getSubPlatformChannel() {
    // Stored apart from the component, so the name can be set and read before a VoiceCallBack
    // exists.
    return Singleton<SubChannel>::Get().name;
}

void VoiceCallBack::setSubPlatformChannel(std::string channelPlatform) {
    Singleton<SubChannel>::Get().name = std::move(channelPlatform);
}

void VoiceCallBack::OnVoiceUploadSuc(const std::string& result) {
    NotifyNative();
    Debuger::Log(result);
    const std::vector<std::string> pieces = Split(result, '|');
    // Fetched through At before the plain indexing below, so a result with fewer than three pieces
    // fails here.
    const std::string& channel = At(pieces, 2);
    // "a|b|Private|42" gives the content "a|b" and goes to speakTo with "42" as its first
    // argument. For another channel the fourth piece is not needed, and speak gets the message
    // alone.
    const std::string message = VoiceChatMessage(pieces[0] + "|" + pieces[1], channel);
    Debuger::Log(message);
    if (channel == "Private") {
        LuaSupport::CallLuaModuleMethod("ChatSession", "speakTo", {At(pieces, 3), message});
    } else {
        LuaSupport::CallLuaModuleMethod("ChatSession", "speak", {message});
    }
}

void VoiceCallBack::OnVoicePlayComplete(const std::string& filename) {
    NotifyNative();
    Debuger::Log(filename);
    // The local reference keeps the function alive if the call replaces or clears stopPlay.
    if (const Ref<lua::LuaFunction> handler = stopPlay) handler->Call();
}

void VoiceCallBack::OnVoiceTips(const std::string& /*tips*/) {
    NotifyNative();
    if (const Ref<lua::LuaFunction> handler = showTip) handler->Call();
}

void VoiceCallBack::NotifyNative() const {
    // Runs at the start of all three voice callbacks, so upload results and tips trigger it as
    // well as the end of playback. It is copied first, since the handler may replace itself.
    if (const auto handler = voicePlayComplete) handler();
}

}  // namespace tarvex::app
