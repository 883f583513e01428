#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <thread>

#include "server/login/tokens.h"

namespace httplib {
class Server;
struct Request;
}  // namespace httplib

namespace tarvex::server {

inline constexpr const char* kLoopback = "127.0.0.1";

/// The login service and the update site, served on threads of their own for as long as this lives.
class WebService {
public:
    struct Settings {
        /// 0 for a free one.
        int port = 0;
        /// The folder of the update site; empty for none.
        std::string site;
        /// Kilobytes a second for each of its files; 0 for no limit.
        int siteRate = 0;
        /// Where the one game server in the list is reached.
        int routerPort = 0;
    };

    WebService(const Settings& settings, Tokens& gameTokens);
    ~WebService();

    std::string LoginUrl() const { return baseUrl_ + "addr"; }
    std::string UpdateUrl() const { return baseUrl_ + "site/"; }

private:
    void AddRoutes();
    std::string LogIn(const httplib::Request& request);
    std::string Select(const httplib::Request& request);
    /// Stands in for the service that fights recorded battles again. It only looks whether that may be one.
    static std::string Validate(const httplib::Request& request);

    const int routerPort_;
    Tokens& gameTokens_;
    Tokens loginSessions_;
    /// The one that was entered last.
    std::atomic<int> lastServer_ = 1;
    std::string baseUrl_;
    std::unique_ptr<httplib::Server> http_;
    std::thread listener_;
};

}  // namespace tarvex::server
