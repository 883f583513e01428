#pragma once

#include <functional>
#include <string>

namespace tarvex {

/// A mistake in a script's handler without a result stops there, and only the log hears of it. Whoever waits for what
/// the handlers were to do makes one of these while it calls them. It hears of those that its thread calls meanwhile,
/// unless an inner one does.
class HandlerMistakes {
public:
    using Listener = std::function<void(const std::string& reason)>;

    explicit HandlerMistakes(Listener listener);
    HandlerMistakes(const HandlerMistakes&) = delete;
    HandlerMistakes& operator=(const HandlerMistakes&) = delete;
    ~HandlerMistakes();

    static void Report(const std::string& reason);

private:
    Listener listener_;
    HandlerMistakes* outer_;
};

}  // namespace tarvex
