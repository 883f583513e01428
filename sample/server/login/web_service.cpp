/*
 * Answers the client's HTTP requests before it reaches the game server. It learns the base address
 * from /addr, gets a session and the server list from /login, and trades the session at /select
 * for a token, issued from the store that is shared with the game server. The constructor sets up
 * routes and port before it starts the listening thread, and the destructor stops and joins it.
 */
#include "server/login/web_service.h"

#include <filesystem>

#include <fmt/format.h>
#include <httplib.h>

#include "core/text/number_text.h"
#include "core/util/error.h"

namespace tarvex::server {

namespace {

constexpr const char* kJson = "application/json; charset=utf-8";
/// Numbered from 1. All of them are the one game server.
constexpr std::array kServerNames = {"Peach Garden", "Red Cliffs"};
constexpr const char* kNotices =
    R"([{"title":"<f size='20' color='FFF2DB96'>Welcome</f>",)"
    R"("content":"<f size='17' color='FFEFE2C2'>This server runs on your own machine, and you are its only )"
    R"(player.</f>"},)"
    R"({"title":"<f size='20' color='FFF2DB96'>A new realm</f>",)"
    R"("content":"<f size='17' color='FFEFE2C2'>Red Cliffs has opened its gates.</f>"}])";
// LogIn puts this into a JSON string as it stands, so it must not contain a double quote, a
// backslash or a line break.
constexpr const char* kAnnouncement =
    "<f size='22' color='FF2A211C'>The realm is divided.<br/><br/>Three brothers have sworn an oath in the "
    "peach garden, and a city awaits its master.<br/><br/>Accept the agreement, and ride in.</f>";

/// Has the reply's body go out in small pieces, at about that many kilobytes a second.
void SendSlowly(httplib::Response& reply, int rate) {
    if (reply.body.empty()) return;
    const std::string type = reply.get_header_value("Content-Type");
    // set_content_provider adds a type of its own, and the headers may hold a name twice, so the
    // old one has to go first.
    reply.headers.erase("Content-Type");
    // The provider runs after this function has returned, so it shares ownership of the bytes. The
    // exchange leaves the reply's own body empty.
    const auto body = std::make_shared<std::string>(std::exchange(reply.body, {}));
    reply.set_content_provider(body->size(), type.empty() ? "application/octet-stream" : type,
                               [body, rate](size_t offset, size_t wanted, httplib::DataSink& sink) {
                                   constexpr size_t kPieceBytes = 16'000;
                                   const size_t size = std::min(wanted, kPieceBytes);
                                   // A full piece at a rate of 100 waits 16,000 * 1000 / 100
                                   // microseconds, or 160 ms, which makes 100,000 bytes a second.
                                   // The rate must not be 0.
                                   std::this_thread::sleep_for(std::chrono::microseconds(1000) * size / rate);
                                   return sink.write(body->data() + offset, size);
                               });
}

}  // namespace

WebService::WebService(const Settings& settings, Tokens& gameTokens)
    : routerPort_(settings.routerPort), gameTokens_(gameTokens), http_(std::make_unique<httplib::Server>()) {
    if (!settings.site.empty()) {
        // Checked at the start, so that a wrong folder is reported here and not as failed
        // downloads later.
        if (const char* version = "Android/version.json"; !std::filesystem::exists(settings.site + "/" + version))
            throw IOException(fmt::format("There is no update site in {}: it lacks {}", settings.site, version));
        http_->set_mount_point("/site", settings.site);
    }
    if (const int rate = settings.siteRate; rate > 0) {
        // This handler concerns files from the mounted folder; the routes below answer at full
        // speed.
        http_->set_file_request_handler([rate](const auto&, httplib::Response& reply) { SendSlowly(reply, rate); });
    }
    AddRoutes();
    // An idle connection holds up the server's end for this long.
    http_->set_keep_alive_timeout(1);

    int port = settings.port;
    // By default the port could be shared with another server, which would then get some of our clients.
    http_->set_socket_options([](int listener) {
        // Replaces the library's default options, so it must be set before binding. It still lets
        // a restarted server take its port while old connections linger.
        const int on = 1;
        setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    });
    // For port 0 the system's choice is stored in `port`, or a negative number on failure, which
    // is why the message below names the setting instead.
    const bool bound = port ? http_->bind_to_port(kLoopback, port) : (port = http_->bind_to_any_port(kLoopback)) > 0;
    if (!bound) throw IOException(fmt::format("Cannot listen on port {}", settings.port));
    // Must be complete before the thread starts, since /addr reads it without a lock. The URLs in
    // the header rely on the final slash.
    baseUrl_ = fmt::format("http://{}:{}/", kLoopback, port);

    listener_ = std::thread([this] { http_->listen_after_bind(); });
    // It cannot be stopped before it runs.
    while (!http_->is_running()) std::this_thread::yield();
}

WebService::~WebService() {
    // Makes listen_after_bind return; without it the join would wait forever.
    http_->stop();
    listener_.join();
}

void WebService::AddRoutes() {
    http_->Get("/addr", [this](const auto&, auto& reply) { reply.set_content(baseUrl_, "text/plain"); });
    http_->Get("/announce", [](const auto&, auto& reply) { reply.set_content(kNotices, kJson); });
    http_->Post("/login", [this](const auto& request, auto& reply) { reply.set_content(LogIn(request), kJson); });
    http_->Post("/select", [this](const auto& request, auto& reply) { reply.set_content(Select(request), kJson); });
    http_->Post("/validate", [](const auto& request, auto& reply) { reply.set_content(Validate(request), kJson); });
}

// No channel stands behind this server to vouch for a signature, so any name will do.
std::string WebService::LogIn(const httplib::Request& request) {
    if (request.get_param_value("userName").empty()) return R"({"errorMsg":"A user name is needed."})";
    // Ids count from 1 and the names from 0. The last name is the one marked as new, so with two
    // names that is server 2.
    const auto server = [this](size_t id) {
        return fmt::format(R"({{"id":{0},"name":"{1}","ip":"{2}","port":{3},"state":1,"isNew":{4},"showId":{0}}})", id,
                           kServerNames[id - 1], kLoopback, routerPort_, id == kServerNames.size());
    };
    // Written for exactly two servers: a third name needs another placeholder and argument here.
    return fmt::format(R"({{"account":"{0}","sessionId":"{1}","announcement":"{2}",)"
                       R"("serverList":{{"lastLogin":[{3}],"totalList":[{4},{5}]}}}})",
                       kAccount, loginSessions_.Issue(), kAnnouncement, server(lastServer_), server(1), server(2));
}

std::string WebService::Select(const httplib::Request& request) {
    const auto answer = [](bool success, std::string_view token) {
        return fmt::format(R"({{"success":{},"token":"{}"}})", success, token);
    };
    // The session is not used up, so a client may select again with it.
    if (!loginSessions_.Accepts(request.get_param_value("sessionId"))) return answer(false, "timeout");
    // A missing or unreadable id becomes 0, which the range check refuses just as it does 3.
    const int id = TryParse<int>(request.get_param_value("serverId")).value_or(0);
    if (id < 1 || id > std::ssize(kServerNames)) return answer(false, "There is no such server.");
    // Atomic, because requests are handled on several threads. The next login lists this server as
    // the last one.
    lastServer_ = id;
    return answer(true, gameTokens_.Issue());
}

std::string WebService::Validate(const httplib::Request& request) {
    // Looks at the first two bytes and nothing else; a shorter body is refused.
    const bool isPacked = request.body.starts_with("\x1F\x8B");
    return isPacked ? R"({"result":"accepted","reason":""})" : R"({"result":"refused","reason":"This is no report."})";
}

}  // namespace tarvex::server
