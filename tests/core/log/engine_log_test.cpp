/*
 * Checks that repeated errors are thinned out instead of flooding the log. CatchAndLog turns
 * whatever a callback throws into one line under a name, and LogRecurring does the same for a
 * ready message with its caller. Repeats are counted per text and time, so the first test drives a
 * ManualClock frame by frame.
 */
#include <gmock/gmock.h>

#include "core/log/detailed_error.h"
#include "core/log/mistake.h"
#include "core/util/clock.h"
#include "core/util/error.h"
#include "support/log_capture.h"

namespace tarvex {
namespace {

using testing::ElementsAre;
using namespace std::chrono_literals;

TEST(EngineLog, CountsAnErrorThatComesInEachFrameAndForgetsItAfterAPause) {
    struct Traced : Exception, DetailedError {
        using Exception::Exception;
        std::string Details() const override { return "from here"; }
    };
    ManualClock clock;
    test::LogCapture log;
    const auto fail = [&](int frames) {
        for (int i = 0; i < frames; ++i, clock.Advance(16ms)) {
            // Details appear with the first report only. Of 99 failures just the first and the
            // tenth are logged.
            CatchAndLog("Unit 3", [] { throw Traced("no target"); });
            // Throws an int, which has no message, so a fixed text takes its place.
            if (i == 0) CatchAndLog("Unit 4", [] { throw 5; });
        }
    };
    fail(99);
    EXPECT_THAT(log.Errors(),
                ElementsAre("Unit 3: no target\nfrom here", "Unit 4: unknown failure", "Unit 3: no target (10 times)"));
    log.Clear();
    // After a quiet minute the count starts afresh, and the next failure is reported in full
    // again.
    clock.Advance(1min);
    fail(2);
    EXPECT_THAT(log.Errors(), ElementsAre("Unit 3: no target\nfrom here", "Unit 4: unknown failure"));
}

TEST(EngineLog, NamesEachCallerOfAHelperThatFails) {
    test::LogCapture log;
    // The caller is part of what identifies an error: the second "shop" is a repeat, while "bag"
    // is new despite the same message.
    for (const char* caller : {"shop", "bag", "shop"}) LogRecurring("helper:5: no item", caller);
    EXPECT_THAT(log.Errors(), ElementsAre("helper:5: no item\nshop", "helper:5: no item\nbag"));
}

}  // namespace
}  // namespace tarvex
