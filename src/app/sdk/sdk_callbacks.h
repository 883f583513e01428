#pragma once

#include <functional>
#include <string>

#include "platform/engine/scene/component.h"
#include "platform/lua/lua_values.h"

// The receivers of the device's messages, on the entity "(singleton)". A message is the name of a method, and comes
// with one text. One that is malformed fails before it has changed or sent anything.
namespace tarvex::app {

/// Hears the channel SDK, and passes on what it says to the `VxSDKWrapper`, the screens or the scripts.
class VxSDKCallBack final : public engine::Component {
public:
    static void Describe();
    static VxSDKCallBack& GetInstance();

private:
    void OnLoginSuc(const std::string& json);
    void OnUserLogout();
    void OnUserSwitchAccountSuc(const std::string& json);
    void OnPayPay(const std::string& json);
    void OnCallbackLua(const std::string& text);
    void OnKeyDownAndroid(const std::string& keyName);
    void OnKeyUpAndroid(const std::string& keyName);
    void AppQuit();
    void CheckUpdateComplete(const std::string& result);
};

/// Hears the voice chat service.
class VoiceCallBack final : public engine::Component {
public:
    static void Describe();
    static VoiceCallBack& GetInstance();

    /// Kept for the scripts.
    static const std::string& getSubPlatformChannel();
    static void setSubPlatformChannel(std::string channelPlatform);

    /// Sends a recording to the chat. `result` is "address|length|channel", with "|receiver" for the channel "Private".
    void OnVoiceUploadSuc(const std::string& result);
    void OnVoicePlayComplete(const std::string& filename);
    void OnVoiceTips(const std::string& tips);

    Ref<lua::LuaFunction> showTip;
    Ref<lua::LuaFunction> stopPlay;
    /// Called first for each of the three messages.
    std::function<void()> voicePlayComplete;

private:
    void NotifyNative() const;
};

}  // namespace tarvex::app
