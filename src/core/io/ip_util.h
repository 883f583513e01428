#pragma once

#include <string>
#include <string_view>

namespace tarvex {

/// An IP address in numeric form, and a port.
struct IPEndPoint {
    std::string Address;
    int Port = 0;

    bool IsIPv6() const { return Address.find(':') != std::string::npos; }
    /// "127.0.0.1:80" or "[::1]:80".
    std::string ToString() const;
    bool operator==(const IPEndPoint&) const = default;
};

/// Host names as end points. A look-up blocks; one that fails is an IOException.
class IPUtil {
public:
    /// The first address that the look-up gives, of whichever family.
    static IPEndPoint ToEndPoint(const std::string& host, int port);
    /// The same for "scheme://host:port/path". Only http and https may leave the port out.
    static IPEndPoint ToEndPoint(std::string_view uri);

    /// Any local address and any free port: the near side of an outgoing connection.
    static IPEndPoint CreateLocalConnectorEndPoint() { return CreateLocalListenEndPoint(0); }
    static IPEndPoint CreateLocalListenEndPoint(int port);
};

}  // namespace tarvex
