#pragma once

#include "game/session/services/service_call.h"
#include "support/rpc/session_test.h"

namespace tarvex::test {

/// A session test with the sample's tables, ready to load the local server's player as the loading screen would.
class PlayerTest : public SessionTest {
protected:
    explicit PlayerTest(bool newRole = false);

    /// Logs in, and gives what the loading screen was told of failures.
    std::vector<std::string> LoadPlayer();
    /// Runs frames until every call has been answered, also those that the answers start.
    void Settle();

    /// Calls the server's probe and waits for it, and so for whatever it pushes.
    template <class... Values>
    void Probe(const char* operation, const Values&... arguments) {
        ProbeCall(operation, arguments...).Send();
        Settle();
    }
    /// The calls that the server's stand-ins have had since this was last asked.
    std::vector<std::string> NewCalls();

private:
    /// The probe borrows the one facet field that no stub uses.
    template <class... Values>
    rpc::ServiceCall ProbeCall(const char* operation, const Values&... arguments) {
        session.sns = session.role->ice_facet("probe");
        return rpc::ServiceCall(&rpc::GameSession::sns, operation, arguments...);
    }

    std::ptrdiff_t callsSeen_ = 0;
};

}  // namespace tarvex::test
