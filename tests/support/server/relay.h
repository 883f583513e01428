#pragma once

#include <atomic>
#include <thread>

namespace tarvex::test {

/// Passes connections on to a port of this machine, and can cut them as a bad network would.
class Relay {
public:
    explicit Relay(int targetPort);
    ~Relay();

    int Port() const { return port_; }
    /// Returns once every connection is cut. New ones get through again.
    void Cut();
    /// From now on, swallows whatever is sent and leaves the connections open.
    void FallSilent() { silent_ = true; }
    /// How many pieces the target has sent back.
    int Answers() const { return answers_; }

private:
    void Run(std::stop_token stop);

    const int targetPort_;
    const int listener_;
    int port_ = 0;
    std::atomic<bool> cutting_ = false;
    std::atomic<bool> silent_ = false;
    std::atomic<int> answers_ = 0;
    std::jthread thread_;
};

}  // namespace tarvex::test
