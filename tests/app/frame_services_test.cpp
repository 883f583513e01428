/*
 * Tests the services that hang on the frame loop: handing work from other threads to the frame
 * thread, logging from a worker, scheduling, pause events and the on-screen console. Most tests
 * queue something, step the loop by a known number of frames and compare a string that the
 * callbacks have built up, so that both order and frame can be read from it. Worker threads are
 * joined before anything is compared, which makes the outcome repeatable.
 */
#include <thread>

#include "app/async_dispatcher.h"
#include "app/kiln_singleton.h"
#include "app/safe_logger.h"
#include "app/scheduler.h"
#include "app/util/vx_kiln_debug.h"
#include "platform/engine/input/input.h"
#include "platform/engine/time.h"
#include "support/app/app_test.h"
#include "support/drawing/drawing_fixture.h"

namespace tarvex::app {
namespace {

using testing::ElementsAre;
using FrameServices = test::AppTest;

TEST_F(FrameServices, DispatchInOrderAFrameLaterAndSurviveAFailure) {
    AsyncDispatcher::CreateInstance();
    std::string ran;
    std::jthread([&] {
        AsyncDispatcher::RunInMainThread([&] { ran += "a"; });
        AsyncDispatcher::RunInMainThread([] { throw Exception("broken action"); });
        AsyncDispatcher::RunInMainThread([&] {
            ran += "b";
            AsyncDispatcher::Dispatcher([&] { ran += "c"; });
        });
    }).join();
    // Already on the frame thread, this action runs at once and so overtakes the queued ones.
    AsyncDispatcher::RunInMainThread([&] { ran += "!"; });
    EXPECT_EQ(ran, "!");
    RunFrames();
    // The action that throws costs only itself. What `b` dispatches while the queue is being
    // worked off waits for the next frame, although it comes from the frame thread.
    EXPECT_EQ(ran, "!ab");
    RunFrames();
    EXPECT_EQ(ran, "!abc");
    EXPECT_EQ(log.Count("broken action"), 1);
    log.Clear();
}

TEST_F(FrameServices, PrintAWorkersLogLinesOnTheFrameThread) {
    AsyncDispatcher::CreateInstance();
    const std::unique_ptr<Logger> logger = KilnLogFactory().CreateLogger("net");
    std::jthread([&] {
        logger->Log("heard");
        logger->Trace("too fine");
        // The switch is on again before the frame prints, so the omitted line shows that it is
        // consulted when a line is logged, not when it is printed.
        KilnLogFactory::KilnLogger::Enable = false;
        logger->Log("switched off");
        KilnLogFactory::KilnLogger::Enable = true;
    }).join();
    EXPECT_THAT(log.Lines(), ElementsAre());
    RunFrames();
    EXPECT_THAT(log.Lines(), ElementsAre("heard"));
}

TEST_F(FrameServices, TellALateFrameAndTheEndOfTheApplication) {
    KilnSingleton& singleton = *KilnSingleton::Instance();
    loop.Step(0.1f);
    EXPECT_FALSE(singleton.needDeffer());
    engine::Time::SetScale(0);
    // Both steps are equally long, but the answer turns true only after this one, taken with the
    // scaled clock stopped.
    loop.Step(0.1f);
    EXPECT_TRUE(singleton.needDeffer());

    singleton.GetEntity().DestroyNow();
    // Once its entity is destroyed, the singleton is not created again; callers get null and a log
    // line.
    EXPECT_EQ(KilnSingleton::Instance(), nullptr);
    EXPECT_TRUE(log.Contains("The application is quit. "));
}

TEST_F(FrameServices, ScheduleByElapsedIntervalsOfScaledTime) {
    const struct {
        float interval;
        uint32_t repeat;
        std::vector<float> frames;
        const char* fires;
        bool remains;
    } cases[] = {
        {1, 3, {0.5, 0.5, 0.5, 0.5, 0.5, 0.5, 1}, ".x.x.x.", false},
        {1, 3, {0.5, 3, 1}, ".x.", false},
        {1, 0, {2.5, 0.25, 0.25}, "x.x", true},
        {0, 0, {0, 0.5, 0.5}, ".xx", true},
    };
    constexpr float kScale = 16;
    engine::Time::SetScale(kScale);
    Scheduler& scheduler = Scheduler::Instance();
    for (const auto& c : cases) {
        std::string fires;
        // Returning false keeps the task going. The frame's dot is added before the step, so a run
        // overwrites exactly that dot.
        const auto task = scheduler.schedule([&] { return fires.back() = 'x', false; }, c.interval, c.repeat);
        for (const float seconds : c.frames) {
            fires += '.';
            // The loop takes real time, which the clock multiplies by 16. Dividing by a power of
            // two is exact, so no rounding shifts a due time.
            loop.Step(seconds / kScale);
        }
        EXPECT_EQ(fires, c.fires);
        EXPECT_EQ(!scheduler.Tasks().empty(), c.remains) << c.fires;
        scheduler.unschedule(task);
    }
}

TEST_F(FrameServices, LetScheduledScriptsAddAndCancelTasksInMidWalk) {
    StartLua();
    // The first task changes the list while it is being walked: it cancels a task that was due in
    // the same frame and adds enough others to make the list grow. The nil entry must not stop the
    // walk.
    Lua(R"(
        ran = ""
        local s = Scheduler.Instance
        local function note(letter, result) return function() ran = ran .. letter return result end end
        local victim
        s.schedulerTasks:Add(nil)
        s:scheduleLua(function()
            s:unschedule(victim)
            for i = 1, 50 do s:scheduleLua(note("", true), 0, 0) end
            s:scheduleLua(note("n", 0), 0, 0)
            return "TRUE"
        end, 0, 0)
        victim = s:scheduleLua(note("v"), 0, 0)
        s:scheduleLua(note("o", 1), 0, 0)
        slow = note("s")
        s:schedule(slow, 100, 0))");
    RunFrames();
    // The cancelled task never ran, and the added ones wait for the next frame.
    EXPECT_EQ(Lua("return ran").Text(), "o");
    RunFrames(2);
    // A task ends when its result counts as true, here true, 1 or "TRUE"; 0 lets it run on. Had
    // the first task been repeated, further letters would have appeared.
    EXPECT_EQ(Lua("return ran").Text(), "onn");
    // This cancels what `scheduleLua` added; the slow task came in through `schedule`, stays, and
    // is due at once with its new interval.
    Lua("Scheduler.Instance:unscheduleAllLua()  Scheduler.Instance:setInterval(slow, 0)");
    RunFrames();
    EXPECT_EQ(Lua("return ran").Text(), "onns");
    EXPECT_EQ(Lua("return #Scheduler.Instance.schedulerTasks").Integer(), 1);
}

TEST_F(FrameServices, GoOnAfterAScheduledScriptFailsAndForgetAFunctionThatIsTakenBack) {
    StartLua();
    Lua(R"(
        ran = ""
        local s = Scheduler.Instance
        function fail() ran = ran .. "f" error("broken task") end
        function note() ran = ran .. "n" end
        s.eventUpdate:Add(fail)
        s.eventUpdate:Add(note)
        s:scheduleLua(fail, 0, 2)
        s:scheduleLua(note, 0, 0))");
    RunFrames(4);
    // The first two frames give fnfn each, event before tasks. Then the failing task has used its
    // two repeats, failures included, and the last two frames give fnn.
    EXPECT_EQ(Lua("return ran").Text(), "fnfnfnfnfnnfnn");
    EXPECT_EQ(log.Count("broken task"), 2) << "once for the event and once for the task";
    log.Clear();

    // The function itself serves as the key. The event still holds `note`, so a single n remains.
    Lua("ran = '' Scheduler.Instance:unschedule(note) Scheduler.Instance.eventUpdate:Remove(fail)");
    RunFrames();
    EXPECT_EQ(Lua("return ran").Text(), "n");
    EXPECT_TRUE(Scheduler::Instance().Tasks().empty());
}

TEST_F(FrameServices, RelayPauses) {
    std::vector<bool> heard;
    const Subscription subscription =
        Scheduler::Instance().AddOnAppPause([&](bool paused) { heard.push_back(paused); });
    loop.SetPaused(true);
    loop.SetPaused(false);
    Scheduler::Instance().RemoveOnAppPause(subscription);
    loop.SetPaused(true);
    EXPECT_THAT(heard, ElementsAre(true, false));
}

TEST_F(FrameServices, TrimAndCollapseTheConsolesMessages) {
    VxKilnDebug& console = VxKilnDebug::GetInstance();
    for (int i = 0; i < 201; ++i) EngineLog::Info("same");
    EXPECT_EQ(console.VisibleMessages().size(), 201u);
    EngineLog::Warning("other");
    // The 202nd message pushes out the hundred oldest, which leaves 102.
    EXPECT_EQ(console.VisibleMessages().size(), 102u);
    EngineLog::Info("same");
    console.SetEnabled(false);
    EngineLog::Info("unheard");
    console.Collapse = true;
    // Only neighbouring repeats are merged: a run of "same", then "other", then "same" again. The
    // message sent while the console was off is not kept.
    EXPECT_EQ(console.VisibleMessages().size(), 3u);
}

class Console : public test::DrawingTest {
protected:
    Console() : DrawingTest(800, 600) {}
};

TEST_F(Console, OpensAtATapAndShowsErrorsInGreen) {
    // The error arrives while the console is closed, so no green may show until the tap opens it.
    VxKilnDebug::GetInstance().OnHandleLog("粮草不足", "at camp", LogSeverity::Error);
    RunFrames(2);
    EXPECT_EQ(test::BoundsOf(Frame(), test::IsColor(test::kGreen, 60)).width, 0);
    engine::Input::PostTap({60, 570});
    RunFrames(6);
    EXPECT_GT(test::BoundsOf(Frame(), test::IsColor(test::kGreen, 60)).width, 50);
}

}  // namespace
}  // namespace tarvex::app
