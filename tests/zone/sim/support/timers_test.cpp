/*
 * Feeds timers, a task queue and a key frame list with hand-picked time steps, so no real clock is
 * involved. Most expectations are strings with one character per update, built by Pattern. The
 * task tests share one queue and one string of calls in their fixture, and a task that is still
 * running there would add to later patterns.
 */
#include "zone/sim/support/timers.h"

#include <gtest/gtest.h>

#include "core/util/error.h"
#include "zone/sim/support/popup_key_frames.h"
#include "zone/sim/support/time_task.h"

namespace tarvex::zone {
namespace {

/// One character per update: 'x' where `update` reported true.
std::string Pattern(const std::vector<int>& intervals, const std::function<bool(int)>& update) {
    std::string pattern;
    for (const int interval : intervals) pattern += update(interval) ? 'x' : '.';
    return pattern;
}

TEST(TimeInterval, FiresAtOnceAndThenOneUpdateAfterEachPeriod) {
    const struct {
        // An update reports on the time collected before it, one period at a time. In the second
        // case 100 and 1700 leave 1800 behind the silent update, which is then worked off as 1400,
        // 1000, 600 and 200, so four updates in a row fire. A period of 0 does not fire.
        int period;
        std::vector<int> updates;
        const char* expected;
    } cases[] = {{500, std::vector(11, 100), "x....x....x"},
                 {500, {100, 1700, 100, 100, 100, 100, 100}, "x.xxxx."},
                 {100, {100, 100, 100}, "xxx"},
                 {0, {100, 100}, ".."}};
    for (const auto& c : cases) {
        TimeInterval timer(c.period);
        EXPECT_EQ(Pattern(c.updates, [&](int ms) { return timer.Update(ms); }), c.expected);
    }
}

TEST(TimeExpire, ReportsTheEndOneUpdateAfterReachingIt) {
    TimeExpire countdown(200);
    EXPECT_FALSE(countdown.Update(50));
    EXPECT_EQ(countdown.Percent(), 0.25f);
    // The step overshoots 200, yet the end is reported by the next update, even one of 0 ms. The
    // share done stays capped at 1.
    EXPECT_FALSE(countdown.Update(500));
    EXPECT_TRUE(countdown.IsEnd());
    EXPECT_EQ(countdown.Percent(), 1);
    EXPECT_TRUE(countdown.Update(0));
    EXPECT_EQ(TimeExpire(0).Percent(), 1);
}

class TimeTasks : public testing::Test {
protected:
    TickHandler Noting(char name) {
        return [this, name](TimeTaskMS&) { calls += name; };
    }

    std::string Firings(const std::vector<int>& intervals) {
        return Pattern(intervals, [&](int ms) {
            // Cleared before the update, so that an 'x' stands for a call made in this very step.
            calls.clear();
            queue.Update(ms);
            return !calls.empty();
        });
    }

    TimeTaskQueue queue;
    std::string calls;
};

TEST_F(TimeTasks, FireAfterDelayPlusIntervalAndAtMostOncePerUpdate) {
    const struct {
        // The first call is due after delay plus interval: 500 + 1000 ms is the third step of 500.
        // A repeat of 0 or -1 sets no limit. In the third case 350 ms hold three periods of 100,
        // handed out one per update even when no more time passes.
        int interval, delay, repeat;
        std::vector<int> updates;
        const char* expected;
    } cases[] = {{0, 500, 1, std::vector(5, 200), "..x.."},
                 {1000, 500, 2, std::vector(8, 500), "..x.x..."},
                 {100, 0, 0, {350, 0, 0, 0}, "xxx."},
                 {0, 20, -1, {10, 10, 0, 0}, ".xxx"}};
    for (const auto& c : cases) {
        const auto task = queue.AddTimeTask(c.interval, c.delay, c.repeat, Noting('a'));
        EXPECT_EQ(Firings(c.updates), c.expected);
        // The tasks without a limit would otherwise go on firing in the next case.
        task->Stop();
    }
}

TEST_F(TimeTasks, ResumeKeepsCollectedTimeStartDropsItAndResetRestoresTheDelay) {
    const auto task = queue.AddTimeTask(30, 10, 0, Noting('a'));
    // 30 of the 40 ms are collected. The 100 ms during the pause do not count, so 10 more after
    // Resume are enough.
    EXPECT_EQ(Firings({10, 20}), "..");
    task->Pause();
    EXPECT_EQ(Firings({100}), ".");
    task->Resume();
    EXPECT_EQ(Firings({10, 20}), "x.");
    task->Start();
    // Start has dropped the 20 ms left over, and the delay is not waited for again: 20 is too
    // little, 30 fires. After Reset the full 40 ms are needed once more.
    EXPECT_EQ(Firings({20, 10}), ".x");
    task->Reset();
    EXPECT_EQ(Firings({30, 10}), ".x");
}

TEST_F(TimeTasks, HandlersRunNewestFirstAndTheirChangesWaitForTheNextUpdate) {
    const auto older = queue.AddTimePeriodicMS(10, Noting('a'));
    queue.AddTimeDelayMS(10, [&](TimeTaskMS&) {
        calls += 'b';
        older->Stop();
        queue.AddTimeDelayMS(0, Noting('c'));
    });
    queue.Update(10);
    // The newer task runs first and stops the older one, which still gets its call in this update.
    // The task added by the handler waits until the next.
    EXPECT_EQ(calls, "ba");
    queue.Update(10);
    EXPECT_EQ(calls, "bac");
}

TEST_F(TimeTasks, AFailingHandlerIsNotCalledAgain) {
    queue.AddTimeDelayMS(0, [](TimeTaskMS&) { throw Exception("broken rule"); });
    EXPECT_THROW(queue.Update(1), Exception);
    EXPECT_NO_THROW(queue.Update(1));
}

TEST(PopupKeyFrames, HandsOutEachDueFrameOnceEarliestFirst) {
    struct Frame {
        int FrameMS;
    };
    const auto at = [](int ms) { return MakeRef<Frame>(Frame{ms}); };
    const std::vector<Ref<Frame>> all{at(100), at(150), nullptr, at(0), at(100)};
    PopupKeyFrames<Frame> frames(all);
    // Null entries are skipped, and the two frames at 100 ms keep the order in which they were
    // given.
    EXPECT_EQ(frames.PopKeyFrames(100), (std::vector{all[3], all[0], all[4]}));
    EXPECT_TRUE(frames.PopKeyFrames(149).empty());
    EXPECT_EQ(frames.PopKeyFrames(999), std::vector{all[1]});
}

}  // namespace
}  // namespace tarvex::zone
