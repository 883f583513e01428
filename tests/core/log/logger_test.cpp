/*
 * Covers the loggers and the engine log beneath them: level thresholds, the choice of sink, output
 * shared by threads, a global switch and handlers that misbehave. LogCapture stands in as the sink
 * where lines are checked. A logger is bound to its sink when it is obtained, so the order of
 * GetLogger and LogCapture matters in these tests.
 */
#include <sstream>
#include <thread>

#include <gmock/gmock.h>

#include "core/log/loggers.h"
#include "core/util/error.h"
#include "support/log_capture.h"

namespace tarvex {
namespace {

using testing::ElementsAre;

TEST(Logger, PrintsFromItsThresholdUpwards) {
    using Case = std::pair<std::optional<int>, const char*>;
    // The threshold is inclusive: Error still prints at 400 but not at 401. Without a set level,
    // Fine and Trace are left out.
    for (const auto& [level, printed] : {Case{std::nullopt, "LIE"}, {0, "FTLIE"}, {250, "IE"}, {400, "E"}, {401, ""}}) {
        std::ostringstream out;
        TextWriterLogger log(out, "n");
        if (level) log.SetLevel(*level);
        log.Fine("F");
        log.Trace("T");
        log.Log("L");
        log.Info("I");
        log.Error("E");
        EXPECT_EQ(ReplaceAll(ReplaceAll(out.str(), "n - ", ""), "\n", ""), printed);
    }
}

TEST(Logger, KeepsItsSinkWhenTheFactoryChanges) {
    const auto console = LoggerFactory::GetLogger("Zone");
    const test::LogCapture captured;
    testing::internal::CaptureStdout();
    // This logger was obtained before the capture began, so it still prints to the console, while
    // a new one of the same name goes to the capture.
    console->Log("old");
    LoggerFactory::GetLogger("Zone")->Error("new", Exception("why"));
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "Zone - old\n");
    EXPECT_THAT(captured.Lines(), ElementsAre("new\r\nwhy : \r\nnew"));
}

TEST(Logger, LinesOfSeveralThreadsStayWholeInASharedStream) {
    const auto out = std::make_shared<std::ostringstream>();
    FileStreamLogFactory factory(out);
    const auto write = [&](const char* line) {
        // Each thread has its own logger on the same stream, so a lock within one logger would not
        // keep the lines whole.
        const auto log = factory.CreateLogger("unseen");
        for (int i = 0; i < 500; ++i) log->Log(line);
    };
    {
        // Both threads are joined at the end of this block, before the stream is read.
        const std::jthread a(write, "aaaa"), b(write, "bbbb");
    }
    const auto lines = SplitLines(out->str());
    EXPECT_EQ(std::ranges::count(lines, "aaaa"), 500);
    EXPECT_EQ(std::ranges::count(lines, "bbbb"), 500);
}

TEST(Debuger, WritesOnlyWhileSwitchedOn) {
    const test::LogCapture log;
    Debuger::LogWarning("seen", "Hero");
    Debuger::EnableLog = false;
    Debuger::LogError("unseen");
    // The second argument is shown in brackets behind the message.
    EXPECT_THAT(log.Warnings(), ElementsAre("seen (Hero)"));
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST(EngineLog, SurvivesAHandlerThatLogsLeavesAndThrows) {
    EngineLog::HandlerId id = 0;
    int calls = 0;
    // The id is captured by reference, because it is known only after AddHandler returns. The
    // handler runs on the first line logged after that.
    id = EngineLog::AddHandler([&](LogSeverity, std::string_view) {
        ++calls;
        EngineLog::Info("from inside");
        EngineLog::RemoveHandler(id);
        throw Exception("broken handler");
    });
    const test::LogCapture log;
    EXPECT_FALSE(CatchAndLog("Loop", [] { throw Exception("boom"); }));
    EXPECT_FALSE(CatchAndLog("Loop", [] { throw 7; }));
    EXPECT_TRUE(CatchAndLog("Loop", [] {}));
    // The line logged from inside does not call the handler again, and after removing itself it
    // gets no further lines. Its exception must not keep "Loop: boom" from the capture.
    EXPECT_EQ(calls, 1);
    EXPECT_THAT(log.Lines(), ElementsAre("Loop: boom", "Loop: unknown failure"));
}

}  // namespace
}  // namespace tarvex
