/*
 * Runs coroutines on a host and records their progress as letters in one trace. Start runs a
 * routine up to its first wait, and each Step resumes those waiting in the given phase. The tests
 * then compare the trace since the last look, which shows resumption order, cleanup and failures
 * alike.
 */
#include "core/util/routine.h"

#include <gmock/gmock.h>

#include "core/util/error.h"
#include "core/util/scope_exit.h"
#include "support/log_capture.h"

namespace tarvex {
namespace {

class Routines : public testing::Test {
protected:
    /// Notes each letter, with one step between them, and "~" when its locals die.
    Routine Spell(std::string letters, RoutinePhase phase = kDefaultRoutinePhase) {
        // Lives in the coroutine's frame, so it writes its mark on a normal end, on an exception
        // and when a stopped routine is destroyed.
        const ScopeExit cleanUp([this] { trace += '~'; });
        for (std::size_t i = 0; i < letters.size(); ++i) {
            if (i > 0) co_await NextStep(phase);
            if (letters[i] == '!') throw Exception("boom");
            trace += letters[i];
        }
    }

    Routine Around(Routine inner) {
        try {
            co_await inner;
        } catch (const Exception&) {
            trace += "caught";
        }
        trace += '.';
    }

    Routine DoNextStep(std::function<void()> action) {
        co_await NextStep();
        action();
        co_await Spell("xy");
    }

    Routine After(RoutineHandle other, const bool* gate) {
        co_await other;
        trace += '>';
        co_await WaitUntil([&] { return *gate; });
        trace += '.';
    }

    Routine CallOften(int times) {
        while (times-- > 0) co_await Spell("");
    }

    /// What has happened since the last look.
    std::string Seen() { return std::exchange(trace, {}); }
    std::string Step(RoutinePhase phase = kDefaultRoutinePhase) {
        // The host may be destroyed during this call, so nothing after it may use the host.
        host->Step(phase);
        return Seen();
    }

    // Declared before the host and so destroyed after it: routines still alive at the end write
    // their last mark here.
    std::string trace;
    std::unique_ptr<RoutineHost> host = std::make_unique<RoutineHost>();
};

TEST_F(Routines, StartAtOnceAndGoOnInOrderInTheirPhase) {
    host->Start(Spell("abc"));
    host->Start(Around(Spell("AB")));
    host->Start(Spell("12", 1));
    EXPECT_EQ(Seen(), "aA1");
    // The second routine's call finishes within this step, and its caller goes on at once without
    // waiting for another. The phase 1 routine stays where it is.
    EXPECT_EQ(Step(), "bB~.");
    EXPECT_EQ(Step(1), "2~");
    EXPECT_FALSE(host->IsEmpty());
    EXPECT_EQ(Step(), "c~");
    EXPECT_TRUE(host->IsEmpty());
}

TEST_F(Routines, AFailureReachesTheCallerOrElseTheLog) {
    const test::LogCapture log;
    const RoutineHandle failing = host->Start(Spell("a!"));
    host->Start(Around(Spell("b!")));
    // Starting left "ab" in the trace. Both routines then throw in the same step, but only the one
    // without a catching caller reaches the log.
    EXPECT_EQ(Step(), "ab~~caught.");
    EXPECT_FALSE(failing.IsRunning());
    EXPECT_THAT(log.Errors(), testing::ElementsAre("Routine: boom"));
}

TEST_F(Routines, WaitForAnotherRoutineAndForACondition) {
    bool gate = false;
    const RoutineHandle other = host->Start(Around(Spell("abc")));
    host->Start(After(other, &gate));
    EXPECT_EQ(Step(), "ab");
    other.Stop();
    // Stopping destroys the frames at once without resuming the outer routine, so its '.' never
    // appears. The waiting routine treats this as an end and goes on in the next step.
    EXPECT_EQ(Seen(), "~");
    EXPECT_EQ(Step(), ">");
    EXPECT_EQ(Step(), "");
    gate = true;
    EXPECT_EQ(Step(), ".");
}

TEST_F(Routines, OneMayStopItselfAndStartOthers) {
    RoutineHandle self;
    // Assigned before the action runs, because DoNextStep first waits for a step.
    self = host->Start(DoNextStep([&] {
        self.Stop();
        host->Start(Spell("ab"));
    }));
    EXPECT_EQ(Step(), "a");
    EXPECT_EQ(Step(), "b~");
}

TEST_F(Routines, OneMayDestroyItsHost) {
    const RoutineHandle handle = host->Start(DoNextStep([&] { host.reset(); }));
    host->Start(Spell("ab"));
    // The 'a' dates from the start and the '~' from the host's destruction. No 'x' follows, as the
    // running routine ends there too.
    EXPECT_EQ(Step(), "a~");
    EXPECT_FALSE(handle.IsRunning());
    handle.Stop();
}

TEST_F(Routines, ManyCallsWithoutAWaitDoNotExhaustTheStack) {
    // Each call ends without waiting. If every return resumed the caller one level deeper, the
    // stack would run out.
    EXPECT_FALSE(host->Start(CallOften(200'000)).IsRunning());
    EXPECT_EQ(trace.size(), 200'000u);
}

}  // namespace
}  // namespace tarvex
