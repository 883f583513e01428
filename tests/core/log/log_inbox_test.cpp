/*
 * Checks that an inbox with a fixed capacity keeps the newest engine log lines, whichever thread
 * wrote them, and that Take hands them over and empties it.
 */
#include "core/log/log_inbox.h"

#include <thread>

#include "support/log_capture.h"

namespace tarvex {
namespace {

TEST(LogInbox, KeepsTheNewestLinesOfAllThreads) {
    test::LogCapture quiet;
    LogInbox inbox(3);
    EngineLog::Warning("first");
    EXPECT_EQ(inbox.Take().at(0).severity, LogSeverity::Warning);

    std::vector<std::thread> writers;
    for (int i = 0; i < 4; ++i) {
        writers.emplace_back([] {
            for (int line = 0; line < 1000; ++line) EngineLog::Info(std::to_string(line));
        });
    }
    // Takes while the writers are still running, so the limit of three must hold at any moment.
    for (int i = 0; i < 100; ++i) EXPECT_LE(inbox.Take().size(), 3);
    // Without the join, a late number could push out one of the letters below.
    for (std::thread& writer : writers) writer.join();
    // Four lines into three places: "a" is dropped, and the rest come out oldest first.
    for (const char* text : {"a", "b", "c", "d"}) EngineLog::Info(text);
    std::string taken;
    for (const LogInbox::Line& line : inbox.Take()) taken += line.text;
    EXPECT_EQ(taken, "bcd");
    EXPECT_EQ(inbox.Take().size(), 0);
}

}  // namespace
}  // namespace tarvex
