#pragma once

#include <string>

namespace tarvex::device {

/// Stands in for a distribution channel's SDK, under the names that the game calls it by.
///
/// Answers come a frame later, as messages to the object "(singleton)". Who signs in and which channel this is are
/// settings in the "Device" object of the app configuration: "Account", "Sign", "Channel", "ChannelName", "AppId" and
/// "MacAddr". There is no payment, sharing or user centre; asking for one throws NotSupportedException.
class ChannelSdk {
public:
    /// Answers "CheckUpdateComplete".
    static void init();
    /// Answers "OnLoginSuc".
    static void login();
    static void loginCustom(const std::string& customData);
    /// Answers "OnUserSwitchAccount", which sends the player back to sign in. Asked once more, it signs him in.
    static void switchAccount();
    /// Answers "OnUserLogout".
    static void logout();
    /// Answers "AppQuit".
    static void exitSDK();

    /// Taps the screen at a point given in decimal pixels from the top left corner. The flag has no meaning here.
    static void TouchPosition(const std::string& x, const std::string& y, const std::string& fixFlag);

    static int getAppId();
    static int getChannel();
    static std::string getChannelName();
    static std::string getCPChannelName() { return getChannelName(); }
    static std::string getMacAddr();

    static bool isSupportExit() { return false; }
    static bool isSupportUserCenter() { return false; }
    static bool supportShare(const std::string& /*platform*/) { return false; }

    static void enterUserCenter();
    static void showPayUI(const std::string& request);
    static void share(const std::string& content);
    static void shareTo(const std::string& platform, const std::string& content);

    /// The game makes these two calls unasked, so they are accepted, and go nowhere.
    static void submitExtraData(const std::string& /*report*/) {}
    static void startPush(const std::string& /*account*/) {}
};

}  // namespace tarvex::device
