#pragma once

#include "game/session/services/service_call.h"

namespace tarvex::test {

/// A call of the server's probe, which borrows the one facet field that no stub uses.
template <class... Values>
rpc::ServiceCall ProbeCall(const char* operation, const Values&... arguments) {
    rpc::GameSession& session = rpc::GameSession::Instance();
    session.sns = session.role->ice_facet("probe");
    return rpc::ServiceCall(&rpc::GameSession::sns, operation, arguments...);
}

}  // namespace tarvex::test
