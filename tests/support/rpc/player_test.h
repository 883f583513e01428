#pragma once

#include "support/rpc/session_test.h"
#include "support/setup/player_setup.h"
#include "support/setup/probe_call.h"

namespace tarvex::test {

/// A session test with the sample's tables, ready to load the local server's player as the loading screen would.
class PlayerTest : public SessionTest, public PlayerSetup {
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
    void AwaitAnswers() override { Settle(); }

    std::ptrdiff_t callsSeen_ = 0;
};

}  // namespace tarvex::test
