#pragma once

#include <atomic>
#include <chrono>
#include <limits>
#include <thread>

namespace tarvex::test {

/// Passes connections on to a port of this machine, and can cut them as a bad network would.
class Relay {
public:
    explicit Relay(int targetPort);
    ~Relay();

    int Port() const { return port_; }
    /// Returns once every connection is cut, if need be so that what is still on its way is thrown away. New ones get
    /// through again.
    void Cut(bool byReset = false);
    /// For as long as it holds, nothing gets through either way, but nothing is lost. It holds from the return on.
    void SetStalled(bool stalled);
    /// Where new connections lead.
    void SetTarget(int port) { targetPort_ = port; }
    /// From now on each piece of an answer waits that long, and all that comes after it.
    void SetDelay(std::chrono::milliseconds delay) { delay_ = delay; }
    /// Passes on that many more of the target's answers, and then none, not even its hanging up.
    void FallSilent(int afterAnswers = 0) { lastAnswer_ = answers_ + afterAnswers; }
    void SpeakAgain() { lastAnswer_ = std::numeric_limits<int>::max(); }
    /// How many pieces the target has sent back.
    int Answers() const { return answers_; }
    bool HasSwallowedAnAnswer() const { return answers_ > lastAnswer_; }

private:
    void Run(std::stop_token stop);

    std::atomic<int> targetPort_;
    const int listener_;
    int port_ = 0;
    std::atomic<bool> cutting_ = false;
    std::atomic<bool> resetting_ = false;
    std::atomic<bool> stalled_ = false;
    /// Counts how often the thread has begun to look at its orders.
    std::atomic<int> turns_ = 0;
    std::atomic<std::chrono::milliseconds> delay_ = std::chrono::milliseconds(0);
    std::atomic<int> answers_ = 0;
    std::atomic<int> lastAnswer_ = std::numeric_limits<int>::max();
    std::jthread thread_;
};

}  // namespace tarvex::test
