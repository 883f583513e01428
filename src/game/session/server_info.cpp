/*
 * Holds what is known of a game server and turns it into a Glacier2 router endpoint, and reads the
 * JSON reply to a server selection. The address is checked before it goes into the endpoint
 * string, whose syntax has options and separators of its own.
 */
#include "game/session/server_info.h"

#include <arpa/inet.h>

#include "app/lang_manager.h"
#include "core/log/debuger.h"
#include "core/reflection/describe_fields.h"
#include "core/text/json_value.h"
#include "core/text/number_text.h"

namespace tarvex::rpc {

namespace {

/// IPv4 addresses pass as well.
bool IsHostName(const std::string& text) {
    const auto allowed = [](unsigned char c) {
        // The limit to ASCII keeps the result independent of the locale.
        return (c < 0x80 && std::isalnum(c)) || c == '.' || c == '-' || c == '_';
    };
    // A leading dash could be read as an endpoint option such as -z.
    return !text.empty() && text.front() != '-' && std::ranges::all_of(text, allowed);
}

bool IsIPv6Address(const std::string& text) {
    in6_addr address;
    // inet_pton stops at the first null character, so without the search "::1" followed by one and
    // more text would pass whole.
    return text.find('\0') == std::string::npos && inet_pton(AF_INET6, text.c_str(), &address) == 1;
}

JsonMap ParseObject(std::string_view json) {
    const std::optional<Value> parsed = ParseJson(json);
    // The pointer leads into parsed, so the object is copied out before that ends.
    if (const JsonMap* object = parsed ? parsed->To<JsonMap>() : nullptr) return *object;
    throw FormatException("The reply is not a JSON object");
}

}  // namespace

ServerInfo::ServerInfo() : Name(app::LangManager::GetMsg(app::LangMsgType::DATA, "data_19")) {}

std::string ServerInfo::RouterEndpoint(int32_t timeoutMS, bool compress) const {
    if (!IsHostName(IP) && !IsIPv6Address(IP)) throw FormatException("The server's address is no host: " + IP);
    // Unquoted, a colon would begin the next endpoint.
    const std::string host = IsHostName(IP) ? IP : '"' + IP + '"';
    // Port 4000, host ::1, a timeout of 5000 and compression give: Glacier2/router:tcp -p 4000 -h
    // "::1" -t 5000 -z
    return FormatText("Glacier2/router:tcp -p {0} -h {1} -t {2}", Port, host, timeoutMS) + (compress ? " -z" : "");
}

void ServerInfo::Describe() {
    TARVEX_WITH_FIELDS(Class<ServerInfo>("ServerInfo"), ServerInfo, ID, Name, IP, Port, State, IsNew, showId)
        .Constructor<int32_t, std::string, int32_t>()
        .Method("Clone", &ServerInfo::Clone);
}

// Reads both values through their text, so a token sent as the number 123 becomes "123". A missing
// or null one leaves the response's default.
SelectResponse SelectResponse::ParseFromJsonMini(std::string_view json) {
    const JsonMap reply = ParseObject(json);
    SelectResponse response;
    if (const Value success = reply.Get("success"); !success.IsNull()) {
        Debuger::Log(success.ToString());
        response.Success = Parse<bool>(success.ToString());
    }
    if (const Value token = reply.Get("token"); !token.IsNull()) response.Token = token.ToString();
    return response;
}

SelectResponse SelectResponse::ParseFromJson(std::string_view json) {
    const JsonMap reply = ParseObject(json);
    return {reply.Get("success").As<std::optional<bool>>().value_or(false),
            reply.Get("token").As<std::optional<std::string>>()};
}

}  // namespace tarvex::rpc
