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

private:
    void Run(std::stop_token stop);

    const int targetPort_;
    const int listener_;
    int port_ = 0;
    std::atomic<bool> cutting_ = false;
    std::jthread thread_;
};

}  // namespace tarvex::test
