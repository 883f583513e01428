#include "net/download/http/uri.h"

#include <algorithm>

#include <fmt/format.h>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/error.h"

namespace tarvex::net {
namespace {

constexpr std::string_view kAfterScheme = "://";
constexpr std::string_view kPunctuation = "-._~:/?#[]@!$&'()*+,;=";

bool MayStandInUri(char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
           kPunctuation.find(c) != std::string_view::npos;
}

int DefaultPort(std::string_view scheme) {
    return scheme == "https" ? 443 : 80;
}

/// Leaves alone what is escaped already.
std::string EscapeOnce(std::string_view text) {
    std::vector<std::string> pieces = Split(text, '%');
    for (std::string& piece : pieces) piece = Uri::Escape(piece);
    return Join(pieces, "%");
}

[[noreturn]] void ThrowInvalid(std::string_view text) {
    throw FormatException(fmt::format("Invalid URI: {}", text));
}

}  // namespace

Uri Uri::Parse(std::string_view text) {
    std::string_view rest = Trim(text.substr(0, text.find('#')));
    const std::size_t schemeEnd = rest.find(kAfterScheme);
    if (schemeEnd == 0 || schemeEnd == rest.npos || rest.find_first_of("/?") < schemeEnd) ThrowInvalid(text);
    Uri uri;
    uri.Scheme = ToLower(rest.substr(0, schemeEnd));
    uri.Port = DefaultPort(uri.Scheme);
    rest.remove_prefix(schemeEnd + kAfterScheme.size());

    std::string_view host = rest.substr(0, rest.find_first_of("/?"));
    rest.remove_prefix(host.size());
    if (const std::size_t userEnd = host.rfind('@'); userEnd != host.npos) host.remove_prefix(userEnd + 1);
    if (const std::size_t colon = host.rfind(':'); colon != host.npos && !host.ends_with(']')) {
        const auto port = TryParse<std::uint16_t>(host.substr(colon + 1));
        if (!port) ThrowInvalid(text);
        uri.Port = *port;
        host = host.substr(0, colon);
    }
    if (host.empty() || !std::ranges::all_of(host, MayStandInUri)) ThrowInvalid(text);
    uri.Host = ToLower(host);

    const std::string_view path = rest.substr(0, rest.find('?'));
    uri.Path = path.empty() ? "/" : EscapeOnce(path);
    uri.Query = EscapeOnce(rest.substr(path.size()));
    return uri;
}

std::string Uri::Escape(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        escaped += MayStandInUri(c) ? std::string(1, c) : fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
    return escaped;
}

std::string Uri::AbsoluteUri() const {
    const std::string port = Port == DefaultPort(Scheme) ? "" : fmt::format(":{}", Port);
    return fmt::format("{}://{}{}{}", Scheme, Host, port, PathAndQuery());
}

}  // namespace tarvex::net
