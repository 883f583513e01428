#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/reflection/object.h"

namespace tarvex::rpc {

/// A game server, as the login service lists it.
class ServerInfo : public Object {
public:
    static void Describe();

    ServerInfo();
    ServerInfo(int32_t area, std::string server, int32_t status) : ID(area), Name(std::move(server)), State(status) {}

    virtual Ref<ServerInfo> Clone() const { return MakeRef<ServerInfo>(*this); }

    /// The value of the property that names this server's router. Throws unless `IP` is a host name or an address:
    /// it comes from outside, and anything else could add options or endpoints.
    std::string RouterEndpoint(int32_t timeoutMS, bool compress) const;

    int32_t ID = 1;
    std::string Name;
    std::string IP;
    int32_t Port = 0;
    int32_t State = 1;
    bool IsNew = false;
    /// The number that the player sees.
    int32_t showId = 0;
};

/// The login service's answer to the choice of a server. Both parsers throw for what they cannot read.
struct SelectResponse {
    /// Takes any values whose texts will do.
    static SelectResponse ParseFromJsonMini(std::string_view json);
    /// Insists on a flag and a text.
    static SelectResponse ParseFromJson(std::string_view json);

    bool Success = false;
    /// After a refusal, its reason.
    std::optional<std::string> Token;
};

}  // namespace tarvex::rpc
