/*
 * Exercises the helpers that threads share: atomic counters, an identifier source,
 * change-reporting state, a message queue and an executor with one worker. The threaded tests use
 * latches instead of sleeps to force the order they need. What the worker writes is checked once a
 * latch or the end of the executor's scope has put those writes in the past.
 */
#include <latch>
#include <thread>

#include <gmock/gmock.h>

#include "core/util/executor.h"
#include "core/util/state.h"
#include "core/util/sync_message_queue.h"
#include "support/log_capture.h"

namespace tarvex {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;

TEST(Atomics, CountAcrossThreadsAndWrap) {
    AtomicInteger counter(INT32_MAX - 19'999);
    const auto count = [&] {
        for (int i = 0; i < 10'000; ++i) counter.IncrementAndGet();
    };
    {
        const std::jthread a(count), b(count);
    }
    // Both threads joined when the block closed, so all 20000 steps are in. They pass INT32_MAX by
    // exactly one and wrap to INT32_MIN.
    EXPECT_EQ(counter.GetAndSet(2), INT32_MIN);
    EXPECT_FALSE(counter.CompareAndSet(3, 4));
    EXPECT_TRUE(counter.CompareAndSet(2, 5));
    EXPECT_EQ(counter.Value(), 5);
    EXPECT_EQ(AtomicUInt(0).DecrementAndGet(), UINT32_MAX);
}

TEST(IDGenerator, StepsOverRegisteredIdentifiers) {
    IDGenerator ids;
    EXPECT_EQ(ids.NextID(), 1u);
    ids.Regist(10);
    // A smaller identifier is accepted but does not pull the counter back, so the next one still
    // follows 10.
    EXPECT_EQ(ids.Regist(5), 5u);
    EXPECT_EQ(ids.NextID(), 11u);
}

TEST(State, TellsWhetherItChanged) {
    const auto check = [](auto&& state) {
        EXPECT_FALSE(state.ChangeState(1));
        EXPECT_TRUE(state.ChangeState(2));
        EXPECT_FALSE(state.CompareChangeState(1, 3));
        EXPECT_TRUE(state.CompareChangeState(2, 4));
        EXPECT_EQ(state.Value(), 4);
    };
    check(State<int>(1));
    check(AtomicState<int>(1));
}

TEST(SyncMessageQueue, ServesLateItemsAndKeepsThoseAfterAFailure) {
    SyncMessageQueue<int> queue;
    for (const int item : {1, 2}) queue.Enqueue(item);
    std::vector<int> served;
    // Serving 1 and 2 appends 3 and 4, which the same pass reaches. The 3 is already off the queue
    // when it throws, so only the 4 remains.
    const auto serve = [&](int item) {
        if (item == 3) throw Exception("boom");
        served.push_back(item);
        queue.Enqueue(item + 2);
    };
    EXPECT_THROW(queue.ProcessMessages(serve), Exception);
    EXPECT_THAT(served, ElementsAre(1, 2));
    int item = 0;
    EXPECT_TRUE(queue.TryDequeue(item));
    EXPECT_FALSE(queue.TryDequeue(item));
    EXPECT_EQ(item, 4);
}

TEST(SingleThreadExecutor, RunsInOrderPastFailuresUntilShutDown) {
    const test::LogCapture log;
    std::latch queued(1);
    std::latch reached(1);
    std::string trace;
    Ref<Future> first, dropped;
    {
        SingleThreadExecutor executor;
        // Keeps the worker busy until everything below is queued. Without it the second task could
        // run before its Cancel, or the shutdown could come before the dropped task is queued.
        first = executor.Execute([&] { queued.wait(); });
        executor.Execute([&] { trace += "cancelled"; })->Cancel();
        executor.Execute([] { throw Exception("boom"); });
        executor.Execute([&] { trace += "a"; });
        executor.Execute([&] {
            trace += "b";
            executor.Shutdown();
            reached.count_down();
        });
        dropped = executor.Execute([&] { trace += "dropped"; });
        queued.count_down();
        reached.wait();
        // The worker counts reached down after its Shutdown call, so this task surely arrives too
        // late.
        EXPECT_TRUE(executor.Execute([] {})->IsCancelled());
    }
    EXPECT_EQ(trace, "ab");
    EXPECT_TRUE(first->IsDone() && dropped->IsCancelled() && !dropped->IsDone());
    EXPECT_EQ(log.Count("boom"), 1);
}

TEST(SingleThreadExecutor, AScheduledTaskRepeatsDespiteFailures) {
    const test::LogCapture log;
    std::latch thrice(1);
    int runs = 0;
    Ref<Future> once, distant;
    {
        SingleThreadExecutor executor;
        distant = executor.Schedule([] {}, 1h);
        once = executor.Schedule([] {}, 0ms);
        executor.ScheduleAtFixedRate(
            [&] {
                // Tests for equality because later runs must not count the latch below zero.
                if (++runs == 3) thrice.count_down();
                throw Exception("boom");
            },
            0ms, 1ms);
        thrice.wait();
    }
    // The plain int may be read here because the executor, and with it the worker, is gone.
    EXPECT_EQ(log.Count("boom"), runs);
    EXPECT_TRUE(once->IsDone() && !distant->IsDone());
}

TEST(SingleThreadExecutor, NeverSleepsThroughItsShutdown) {
    // Shutdown may arrive just as the new worker is about to sleep. A lost wake-up would show as a
    // hang, hence the many rounds.
    for (int i = 0; i < 200; ++i) SingleThreadExecutor().Shutdown();
}

}  // namespace
}  // namespace tarvex
