/*
 * Binds a loopback socket to port 0, for which the system picks a free port, and keeps it open
 * without listening until destruction. The open socket is what reserves the number.
 */
#include "support/server/own_port.h"

#include <arpa/inet.h>
#include <unistd.h>

#include "core/util/error.h"

namespace tarvex::test {

OwnPort::OwnPort() : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    const int on = 1;
    // Lets the server, with the same option, bind the port while this socket holds it.
    setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    auto* any = reinterpret_cast<sockaddr*>(&address);
    // `getsockname` overwrites `address` with the port that was picked.
    if (bind(socket_, any, size) || getsockname(socket_, any, &size)) throw IOException("There is no free port");
    number_ = ntohs(address.sin_port);
}

OwnPort::~OwnPort() {
    close(socket_);
}

}  // namespace tarvex::test
