#pragma once

#include <thread>

#include <fmt/format.h>
#include <httplib.h>

namespace tarvex::test {

/// Serves on a free loopback port while it lives.
class Serving {
public:
    explicit Serving(httplib::Server& server)
        : server_(server), port_(Bind(server)), thread_([&server] { server.listen_after_bind(); }) {
        setenv("no_proxy", "*", true);
        while (!server.is_running()) std::this_thread::yield();
    }
    ~Serving() { server_.stop(); }

    std::string Url(std::string_view path, std::string_view scheme = "http") const {
        return fmt::format("{}://127.0.0.1:{}{}", scheme, port_, path);
    }

private:
    static int Bind(httplib::Server& server) {
        // The defaults are too short for a busy machine, and let another process share the port.
        server.set_read_timeout(60).set_write_timeout(60).set_socket_options([](auto) {});
        return server.bind_to_any_port("127.0.0.1");
    }

    httplib::Server& server_;
    int port_;
    std::jthread thread_;
};

}  // namespace tarvex::test
