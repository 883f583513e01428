/*
 * Sets out the calls that the VxSDKWrapper forwards to a channel SDK, and implements them for the
 * device. The pure virtual methods depend on the channel, so each kind of channel has to supply
 * them, while the last three of the base class have a default that needs no channel. Questions are
 * answered at once by the return value; a request such as Login returns nothing.
 */
#pragma once

#include <string>

#include "app/sdk/sdk_records.h"

namespace tarvex::app {

/// What a distribution channel's SDK offers. Its answers come later, as messages to the `VxSDKCallBack`.
class SDKInterface : public Object {
public:
    static void Describe();

    virtual int getChannel() = 0;
    virtual std::string getChannelName() = 0;
    virtual std::string getCPChannelName() = 0;
    virtual int getAppId() = 0;
    virtual std::string getMacAddr() = 0;
    virtual bool isUseSDKExit() = 0;
    virtual void load() = 0;
    virtual void init() = 0;
    virtual void Login() = 0;
    virtual void LoginCustom(const std::string& customData) = 0;
    virtual void TouchPosition(int posx, int posy, bool fixFlag) = 0;
    virtual void SwitchAccount() = 0;
    virtual bool HasAccountCenter() = 0;
    virtual void ShowAccountCenter() = 0;
    // Null is allowed: the device's class logs it and sends nothing.
    virtual void SubmitExtraData(const UserExtraData* extraData) = 0;
    virtual bool supportShare(const std::string& platform) = 0;
    virtual void shareTo(const std::string& platform, const DictParam& param) = 0;
    virtual void share(const DictParam& param) = 0;
    virtual void Logout() = 0;
    // A null request is logged and not sent. The "sdkUserID" that goes out is the wrapper's
    // SDKUserID, whatever the record holds.
    virtual void Pay(const PayParams* param) = 0;
    virtual void Exit() = 0;
    virtual void SessionOpen() = 0;
    virtual void SessionClose() = 0;
    virtual void CompleteTransaction(const std::string& transactionId) = 0;
    virtual void startPush(const std::string& account) = 0;

    // Not pure, so a channel overrides it only where the engine's own browser will not do.
    virtual void OpenURL(const std::string& url);
    virtual void NativeLog(const std::string& msg);
    /// Only quits: the player has to start the game again.
    virtual void Reboot();
};

/// The device's SDK. A call that fails is logged, and gives 0, false or an empty text.
class SDKInterfaceAndroid : public SDKInterface {
public:
    // A 0 may be the SDK's answer or a failed call; only the log tells which.
    int getChannel() override;
    std::string getChannelName() override;
    std::string getCPChannelName() override;
    int getAppId() override;
    std::string getMacAddr() override;
    // Gives the SDK's isSupportExit, and false also when that call fails.
    bool isUseSDKExit() override;
    void init() override;
    void Login() override;
    void LoginCustom(const std::string& customData) override;
    // The SDK gets both numbers and the flag as text.
    void TouchPosition(int posx, int posy, bool fixFlag) override;
    void SwitchAccount() override;
    bool HasAccountCenter() override;
    void ShowAccountCenter() override;
    void SubmitExtraData(const UserExtraData* extraData) override;
    bool supportShare(const std::string& platform) override;
    void shareTo(const std::string& platform, const DictParam& param) override;
    void share(const DictParam& param) override;
    void Logout() override;
    void Pay(const PayParams* param) override;
    void Exit() override;
    void startPush(const std::string& account) override;

    // This kind of channel needs none of these.
    void load() override {}
    // The base declares these pure, so without the empty bodies the class could not be created.
    void SessionOpen() override {}
    void SessionClose() override {}
    void CompleteTransaction(const std::string& /*transactionId*/) override {}
};

}  // namespace tarvex::app
