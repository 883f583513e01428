#include "server/login/web_service.h"

#include <httplib.h>

#include "core/util/error.h"

namespace tarvex::server {

namespace {

constexpr const char* kJson = "application/json; charset=utf-8";
constexpr const char* kServerId = "1";
constexpr const char* kNotices = R"([{"title":"Welcome","content":"This server runs on your own machine."}])";

}  // namespace

WebService::WebService(const Settings& settings, Tokens& gameTokens)
    : routerPort_(settings.routerPort), gameTokens_(gameTokens), http_(std::make_unique<httplib::Server>()) {
    if (!settings.site.empty() && !http_->set_mount_point("/site", settings.site)) {
        throw IOException("There is no folder " + settings.site);
    }
    AddRoutes();
    // An idle connection holds up the server's end for this long.
    http_->set_keep_alive_timeout(1);
    // The library's default would let two servers share one port.
    http_->set_socket_options([](int socket) {
        const int on = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    });

    int port = settings.port;
    const bool bound = port ? http_->bind_to_port(kLoopback, port) : (port = http_->bind_to_any_port(kLoopback)) > 0;
    if (!bound) throw IOException(fmt::format("Cannot listen on port {}", settings.port));
    baseUrl_ = fmt::format("http://{}:{}/", kLoopback, port);

    listener_ = std::thread([this] { http_->listen_after_bind(); });
    // It cannot be stopped before it runs.
    while (!http_->is_running()) std::this_thread::yield();
}

WebService::~WebService() {
    http_->stop();
    listener_.join();
}

void WebService::AddRoutes() {
    http_->Get("/addr", [this](const auto&, auto& reply) { reply.set_content(baseUrl_, "text/plain"); });
    http_->Get("/announce", [](const auto&, auto& reply) { reply.set_content(kNotices, kJson); });
    http_->Post("/login", [this](const auto& request, auto& reply) { reply.set_content(LogIn(request), kJson); });
    http_->Post("/select", [this](const auto& request, auto& reply) { reply.set_content(Select(request), kJson); });
}

// No channel stands behind this server to vouch for a signature, so any name will do.
std::string WebService::LogIn(const httplib::Request& request) {
    if (request.get_param_value("userName").empty()) return R"({"errorMsg":"A user name is needed."})";
    const std::string servers =
        fmt::format(R"([{{"id":{0},"name":"Local","ip":"{1}","port":{2},"state":1,"isNew":true,"showId":{0}}}])",
                    kServerId, kLoopback, routerPort_);
    return fmt::format(R"({{"account":"{0}","sessionId":"{1}","announcement":"",)"
                       R"("serverList":{{"lastLogin":{2},"totalList":{2}}}}})",
                       kAccount, loginSessions_.Issue(), servers);
}

std::string WebService::Select(const httplib::Request& request) {
    const auto answer = [](bool success, std::string_view token) {
        return fmt::format(R"({{"success":{},"token":"{}"}})", success, token);
    };
    if (!loginSessions_.Accepts(request.get_param_value("sessionId"))) return answer(false, "timeout");
    if (request.get_param_value("serverId") != kServerId) return answer(false, "no such server");
    return answer(true, gameTokens_.Issue());
}

}  // namespace tarvex::server
