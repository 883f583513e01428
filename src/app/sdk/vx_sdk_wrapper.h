#pragma once

#include <functional>

#include "app/sdk/sdk_interface.h"

namespace tarvex::app {

/// The game's and the scripts' way to the channel SDK, and what it has last heard from there. Frame thread only.
class VxSDKWrapper final : public Object {
public:
    static void Describe();
    static VxSDKWrapper& Instance();
    static VxSDKWrapper& CreateInstance() { return Instance(); }

    int AppId() const { return sdkInterface->getAppId(); }
    int Channel() const { return sdkInterface->getChannel(); }
    std::string MacAddr() const { return sdkInterface->getMacAddr(); }
    bool IsUseSDKExit() const { return sdkInterface->isUseSDKExit(); }
    /// Whether a payment must first get an order number from the game server.
    bool IsNeedOrderID() const;

    int getChannel() const { return sdkInterface->getChannel(); }
    std::string getChannelName() const { return sdkInterface->getChannelName(); }
    std::string getCPChannelName() const { return sdkInterface->getCPChannelName(); }
    void load() const { sdkInterface->load(); }
    void init() const { sdkInterface->init(); }
    void Login() const { sdkInterface->Login(); }
    void LoginCustom(const std::string& customData) const { sdkInterface->LoginCustom(customData); }
    void TouchPosition(int posx, int posy, bool fixFlag) const { sdkInterface->TouchPosition(posx, posy, fixFlag); }
    void SwitchAccount() const { sdkInterface->SwitchAccount(); }
    bool HasAccountCenter() const { return sdkInterface->HasAccountCenter(); }
    void ShowAccountCenter() const { sdkInterface->ShowAccountCenter(); }
    void SubmitExtraData(const UserExtraData* extraData) const { sdkInterface->SubmitExtraData(extraData); }
    bool supportShare(const std::string& platform) const { return sdkInterface->supportShare(platform); }
    void shareTo(const std::string& platform, const DictParam& param) const { sdkInterface->shareTo(platform, param); }
    void share(const DictParam& param) const { sdkInterface->share(param); }
    void Logout() const { sdkInterface->Logout(); }
    void Pay(const PayParams* param) const { sdkInterface->Pay(param); }
    void Exit() const { sdkInterface->Exit(); }
    void SessionOpen() const { sdkInterface->SessionOpen(); }
    void SessionClose() const { sdkInterface->SessionClose(); }
    void CompleteTransaction(const std::string& transactionId) const {
        sdkInterface->CompleteTransaction(transactionId);
    }
    void startPush(const std::string& account) const { sdkInterface->startPush(account); }
    void OpenURL(const std::string& url) const { sdkInterface->OpenURL(url); }
    void NativeLog(const std::string& msg) const { sdkInterface->NativeLog(msg); }
    void Reboot() const { sdkInterface->Reboot(); }

    Ref<SDKInterface> sdkInterface = MakeRef<SDKInterfaceAndroid>();

    /// The only one of these four that native code calls.
    std::function<void(const std::string& username, const std::string& sign, const std::string& time)> onLoginSuccess;
    std::function<void(const std::string& error)> onLoginFailed;
    std::function<void()> onInitSuccess;
    std::function<void(const std::string& error)> onInitFailed;

    /// None until the SDK has looked for a newer application.
    SdkText checkAppUpdateResult;
    // Of the last sign-in.
    SdkText channelUsername;
    int32_t LoginType = 0;
    // Set by scripts.
    SdkText sdkChannelId;
    SdkText SDKUserID;
};

}  // namespace tarvex::app
