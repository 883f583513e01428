#pragma once

#include <string>
#include <string_view>

namespace tarvex::net {

/// An absolute address. Its path and query are escaped, so they are safe in a request line.
struct Uri {
    /// Throws `FormatException` for a relative or malformed address.
    static Uri Parse(std::string_view text);
    /// Percent-encodes the bytes that cannot stand anywhere in an address.
    static std::string Escape(std::string_view text);

    std::string PathAndQuery() const { return Path + Query; }
    std::string AbsoluteUri() const;

    /// In lower case, as is the host.
    std::string Scheme;
    /// An IPv6 address keeps its brackets.
    std::string Host;
    int Port = 0;
    std::string Path;
    /// With its "?", or empty.
    std::string Query;
};

}  // namespace tarvex::net
