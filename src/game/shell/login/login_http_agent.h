#pragma once

#include <functional>

#include "game/shell/login/login_session.h"

namespace tarvex::data {
struct NoticeData;
}

namespace tarvex::game {

/// The login service's answer to a login.
struct LoginResponse {
    /// Throws for a reply that it cannot read.
    static LoginResponse ParseFromJsonMini(std::string_view json);

    /// A refusal, for the player. With one, nothing else is read.
    std::string ErrorMsg;
    std::string Account;
    std::string SessionId;
    std::string Announcement;
    ServerInfos LastLoginedServers;
    ServerInfos TotalServerList;
};

/// The client of the account login service. Each request shows the wait indicator, outlives the screen that made it,
/// and calls one of its two handlers in a later frame. Nothing is retried, and no secret is logged. Frame thread only.
class LoginHttpAgent {
public:
    using NoticeHandler = std::function<void(const data::NoticeData& notices)>;
    using LoginSucHandler = std::function<void(const std::string& displayUserName, const LoginResponse& response)>;
    using SelectSucHandler = std::function<void(const std::string& token)>;
    /// Takes a text for the player.
    using ResponseFailHandler = std::function<void(const std::string& errMsg)>;

    /// The service's base address, to which the requests' names are appended. Empty until `GetNotices` has set it.
    static std::string& LoginUrl();
    /// Whether an address document has named it, and no request there has failed since.
    static bool HasGoodAddress();
    /// The address of the document that names the base address.
    static std::string GetAddrUrl();
    static std::string GetLoginUrl(const std::string& relpath) { return LoginUrl() + relpath; }
    static std::string getChannelVerifyStr(const std::string& username, int channel);

    /// Reads the address document first. Where that fails, the base address that an earlier one gave stays, and without
    /// one the document's own address serves.
    static void GetNotices(NoticeHandler onSuc, ResponseFailHandler onFail);
    /// With what the channel SDK's sign-in gave.
    static void Login(const std::string& username, const std::string& sign, const std::string& time,
                      LoginSucHandler onSuc, ResponseFailHandler onFail);
    /// For developers: without the SDK, by the settings "TestUserName", "TestSign" and "TestTime".
    static void TestLogin(LoginSucHandler onSuc, ResponseFailHandler onFail);
    static void Select(int serverID, const std::string& sessionID, SelectSucHandler onSuc, ResponseFailHandler onFail);

    /// Takes the base address and the tag from an address document. False, with nothing changed, unless it names an
    /// http or https address.
    static bool UseAddressDocument(std::string_view document);
    /// A reply as it may be logged: without the values of "sessionId" and "token", however broken it is.
    static std::string MaskSecrets(std::string reply);
};

}  // namespace tarvex::game
