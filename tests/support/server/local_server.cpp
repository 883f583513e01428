/*
 * Runs `tarvex-server` as a child process and talks to its login service over HTTP. On each launch
 * the server prints one line of JSON when it is ready, from which the URLs, the router's port and
 * its process id are taken. The server's own port is reserved once and kept in the command line,
 * so a restart reuses it, while the router's details are read anew. Credentials come from two
 * requests, the second of which uses the session id from the first.
 */
#include "support/server/local_server.h"

#include <csignal>
#include <filesystem>

#include <httplib.h>
#include <sys/wait.h>

#include "core/reflection/convert.h"
#include "core/text/json_value.h"
#include "core/util/install_folder.h"

namespace tarvex::test {

namespace {

constexpr std::chrono::seconds kPatience(60);

std::vector<std::string> Command(int port, const std::string& site, bool newRole) {
    // Test and benchmark programs lie in folders beside bin/.
    std::vector<std::string> command = {InstallFolder() / "bin" / "tarvex-server", "--port", std::to_string(port)};
    if (!site.empty()) command.insert(command.end(), {"--site", site});
    if (newRole) command.push_back("--new-role");
    return command;
}

std::string MemberOf(const std::string& json, const std::string& name) {
    return ParseJson(json).value().As<JsonMap>().At(name).ToString();
}

}  // namespace

// `port_` is declared before `command_`, so its number is known here.
LocalServer::LocalServer(const std::string& site, bool newRole) : command_(Command(port_.Number(), site, newRole)) {
    Launch();
}

void LocalServer::Restart(const std::vector<std::string>& options) {
    // Options that already stand in the command in this order are not added again, so repeated
    // restarts with the same ones do not lengthen it. An empty list changes nothing.
    if (std::ranges::search(command_, options).empty()) command_.insert(command_.end(), options.begin(), options.end());
    // The old process has to go first, because the new one listens on the same port.
    process_.reset();
    Launch();
}

void LocalServer::Launch() {
    // Blocks until the server reports itself ready; no line means that it gave up before that.
    const std::optional<std::string> ready = process_.emplace(command_).ReadLine();
    if (!ready) throw IOException("tarvex-server does not start");
    loginUrl_ = MemberOf(*ready, "LoginUrl");
    updateUrl_ = MemberOf(*ready, "UpdateUrl");
    routerPort_ = std::stoi(MemberOf(*ready, "RouterPort"));
    routerPid_ = std::stoi(MemberOf(*ready, "RouterPid"));
}

LocalServer::Credentials LocalServer::LogIn() const {
    const std::string login = Fetch("/login", "userName=tester");
    const std::string select = Fetch("/select", "serverId=1&sessionId=" + MemberOf(login, "sessionId"));
    return {MemberOf(login, "account"), MemberOf(select, "token")};
}

std::string LocalServer::Fetch(const std::string& path, const std::string& form) const {
    // The client wants only scheme, host and port, so the login URL is cut at its last slash and
    // `path` takes the place of the rest.
    httplib::Client client(loginUrl_.substr(0, loginUrl_.rfind('/')));
    client.set_read_timeout(kPatience);
    const auto reply = form.empty() ? client.Get(path) : client.Post(path, form, "application/x-www-form-urlencoded");
    if (!reply || reply->status != 200) throw IOException("The server does not answer " + path);
    return reply->body;
}

bool LocalServer::RouterListens() const {
    // Only a failed connection counts as not listening. The router need not understand HTTP: any
    // other error shows that something accepted the connection.
    return httplib::Client("127.0.0.1", routerPort_).Get("/").error() != httplib::Error::Connection;
}

void LocalServer::KillRouter() const {
    // The signal is only sent here, and the port may stay open for a moment, hence the loop that
    // follows.
    kill(routerPid_, SIGKILL);
    while (RouterListens()) std::this_thread::yield();
}

void LocalServer::Interrupt() {
    kill(process_->Pid(), SIGINT);
    // The process is left for its owner to collect.
    siginfo_t end{};
    waitid(P_PID, static_cast<id_t>(process_->Pid()), &end, WEXITED | WNOWAIT);
    // Death by a signal counts as a failure here, as does an exit status other than 0.
    if (end.si_code != CLD_EXITED || end.si_status != 0) throw IOException("tarvex-server did not end cleanly");
}

}  // namespace tarvex::test
