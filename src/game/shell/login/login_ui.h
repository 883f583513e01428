#pragma once

#include "game/shell/login/login_http_agent.h"
#include "game/toolkit/forms/form.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::app {
struct LoginResultBrief;
}

namespace tarvex::game {

class StateLogin;

/// The login form. It signs in through the channel SDK and the login service, shows the notices, keeps the player's
/// consent, and hands the chosen server to its screen. Answers that come after it has closed are dropped.
class LoginUI final : public ui::Form {
public:
    /// The key of the last user name in the preferences.
    static constexpr const char* kLastLoginName = "LastLoginName";

    static void Describe();
    /// Shows the tile for a server's state. An unknown state leaves the image as it is.
    static void GetServerStateIcon(int state, ui::UIImageBox& image);

    // The channel SDK's own screens.
    static void OpenVxLogin();
    static void OpenChangeAccount();
    /// Content 1 is the user agreement and 2 the privacy policy. Any other is empty.
    static void ShowAgreement(int contentId);
    static void ShowAnnouncement(const std::string& announcement, std::function<void()> onClosed = {});

    /// The screen's arguments may be: whether the account was switched, and the new account's sign-in.
    explicit LoginUI(StateLogin& loginState);

    /// For the scripts' server list.
    void OnServerSelected(const Ref<rpc::ServerInfo>& server);
    void OnSDKLogout();
    void OnSDKSwitchAccount(const Ref<app::LoginResultBrief>& result);
    void UpdateNotice(const data::NoticeData& notice);

private:
    void OnInit() override;
    void OnShow() override;
    void OnClose() override;

    void ShowLogo();
    void AjustPos();
    void ResetUI();

    void InitVxSDK();
    void LoginAndSwitch();
    void OnVxSignSuc(const std::string& username, const std::string& sign, const std::string& time);
    /// Sends it once the address document has been asked for again, if need be.
    void WithGoodAddress(std::function<void()> request);
    void OnLoginSuc(const std::string& displayUserName, const LoginResponse& response);
    void OnSelectSuc(const std::string& token);
    void OnSessionCleared();

    void OnChangeServer();
    void OnBtnLogin();
    void OnAgreeChange();

    engine::Handle<StateLogin> loginState_;
    bool switchAccount_ = false;
    Ref<app::LoginResultBrief> loginResult_;
    std::string currAccount_;
    Ref<rpc::ServerInfo> currServer_;
    /// The elements that move out into the screen's margin, each with its x in the layout and its share of the margin.
    struct Placement {
        Ref<ui::UICompment> element;
        float x;
        float marginShare;
    };
    std::vector<Placement> placements_;
};

}  // namespace tarvex::game
