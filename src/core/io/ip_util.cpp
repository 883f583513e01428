/*
 * Turns host names and URIs into numeric end points. The URI form cuts out the authority,
 * separates host and port, and hands both to the host form, which checks the port before the
 * blocking look-up. The system resolver then finds an address and formats it as text.
 */
#include "core/io/ip_util.h"

#include <memory>

#include <fmt/format.h>
#include <netdb.h>

#include "core/text/number_text.h"
#include "core/util/error.h"

namespace tarvex {

namespace {

constexpr int kHighestPort = 65535;

// Port 0 passes, since CreateLocalConnectorEndPoint uses it to ask for any free port.
int CheckPort(int port) {
    if (port < 0 || port > kHighestPort) throw ArgumentException(fmt::format("Not a port: {}", port));
    return port;
}

void CheckLookUp(int result, const std::string& host) {
    if (result != 0) throw IOException(fmt::format("Can not resolve {}: {}", host, gai_strerror(result)));
}

int DefaultPort(std::string_view uri) {
    if (uri.starts_with("http://")) return 80;
    if (uri.starts_with("https://")) return 443;
    throw FormatException("The URI names no port");
}

/// "host:port" of "scheme://user@host:port/path".
std::string_view HostAndPort(std::string_view uri) {
    constexpr std::string_view kSchemeEnd = "://";
    const std::size_t schemeEnd = uri.find(kSchemeEnd);
    if (schemeEnd == std::string_view::npos) throw FormatException("The URI names no scheme");
    std::string_view authority = uri.substr(schemeEnd + kSchemeEnd.size());
    authority = authority.substr(0, authority.find_first_of("/?#"));
    // Without an '@', rfind gives npos, and adding 1 wraps to 0, which keeps the whole authority.
    return authority.substr(authority.rfind('@') + 1);
}

}  // namespace

std::string IPEndPoint::ToString() const {
    // Without brackets, ::1 with port 80 would read ::1:80, which is itself a valid address.
    return IsIPv6() ? fmt::format("[{}]:{}", Address, Port) : fmt::format("{}:{}", Address, Port);
}

IPEndPoint IPUtil::ToEndPoint(const std::string& host, int port) {
    CheckPort(port);
    addrinfo hints{};
    // Naming one socket type avoids a separate result for each type an address supports.
    hints.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    CheckLookUp(getaddrinfo(host.c_str(), nullptr, &hints, &found), host);
    const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> owner(found, freeaddrinfo);

    char address[NI_MAXHOST];
    // NI_NUMERICHOST formats the address as digits instead of looking up a name for it.
    CheckLookUp(getnameinfo(found->ai_addr, found->ai_addrlen, address, sizeof address, nullptr, 0, NI_NUMERICHOST),
                host);
    return {address, port};
}

IPEndPoint IPUtil::ToEndPoint(std::string_view uri) {
    std::string_view host = HostAndPort(uri);
    // A closing bracket at the end means that the colons belong to an IPv6 address: "[::1]" gets
    // the default port, while "[::1]:8080" splits at its last colon.
    const std::size_t colon = host.ends_with(']') ? std::string_view::npos : host.rfind(':');
    const int port = colon == std::string_view::npos ? DefaultPort(uri) : Parse<int>(host.substr(colon + 1));
    host = host.substr(0, colon);
    if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
    return ToEndPoint(std::string(host), port);
}

IPEndPoint IPUtil::CreateLocalListenEndPoint(int port) {
    return {"0.0.0.0", CheckPort(port)};
}

}  // namespace tarvex
