/*
 * Checks when components get their callbacks, messages, timers and routines, and what happens when
 * they are destroyed in the middle of it. Probe adds a word to a string for each callback, and
 * Take empties that string, so an expected text holds all that happened since the last Take.
 * Destroy leaves its work to the coming frame while DestroyNow acts at once, and the order of the
 * words depends on this.
 */
#include "core/reflection/describe.h"
#include "core/util/scope_exit.h"
#include "platform/engine/waits.h"
#include "support/engine/engine_test.h"

namespace tarvex::engine {
namespace {

using testing::ElementsAre;

/// Writes each callback into a shared trace, and runs the test's action for one of them.
class Probe : public Component {
public:
    Probe(std::string& trace, std::string mark = "") : trace_(trace), mark_(std::move(mark)) {}

    // Writes before it acts, so callbacks that the action sets off come later in the trace. It
    // acts each time the name comes up, not just once.
    void Note(const std::string& what) {
        trace_ += mark_ + what + " ";
        if (what == when) action();
    }

    std::string when;
    std::function<void()> action;

private:
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnUpdate() override { Note("update"); }
    void OnLateUpdate() override { Note("late"); }
    void OnPause(bool paused) override { Note(paused ? "pause" : "resume"); }
    void OnQuit() override { Note("quit"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }

    std::string& trace_;
    std::string mark_;
};

struct Listener : Component {
    void Ping() { heard.push_back("ping"); }
    void Say(const std::string& text) { heard.push_back(text); }
    void OnFixedUpdate() override { fixedSeconds += Time::Delta(); }

    std::vector<std::string> heard;
    float fixedSeconds = 0;
};

struct Trace {
    std::string trace;
    std::string Take() { return std::exchange(trace, ""); }
};

// The trace comes first so that it outlives the scene.
class Components : protected Trace, public test::EngineTest {
protected:
    // Messages find these methods by the names given here.
    Components() {
        Class<Listener, Component>("Test.Listener").Method("Ping", &Listener::Ping).Method("Say", &Listener::Say);
    }

    Entity& entity = Entity::Create("host");
};

TEST_F(Components, GetTheirCallbacksInOrder) {
    Handle<Probe> probe = entity.Add<Probe>(trace);
    EXPECT_EQ(Take(), "create enable ");
    RunFrames(2);
    EXPECT_EQ(Take(), "start update late update late ");

    Entity& parent = Entity::Create("parent");
    parent.SetActive(false);
    entity.SetParent(&parent);
    // No update comes while the parent is inactive, and no second start after it is active again.
    RunFrames();
    parent.SetActive(true);
    RunFrames();
    EXPECT_EQ(Take(), "disable enable update late ");

    loop.SetPaused(true);
    loop.SetPaused(false);
    // Three requests end in one disable and one destroy, and only after the frame's update and
    // late.
    parent.Destroy();
    entity.Destroy();
    entity.Destroy();
    EXPECT_TRUE(probe);
    RunFrames();
    EXPECT_EQ(Take(), "pause resume update late disable destroy ");
    EXPECT_FALSE(probe);
    EXPECT_THROW(probe->Enabled(), NullReferenceException);
}

TEST(EngineLoop, TellsComponentsBeforeItEnds) {
    std::string trace;
    {
        Engine loop;
        Probe& probe = Entity::Create("host").Add<Probe>(trace);
        probe.when = "update";
        // Quit lets the frame finish, so late still comes before quit. The trace stands outside
        // the block because the probe writes to it until the engine has ended.
        probe.action = [&] { loop.Quit(); };
        loop.Run();
    }
    EXPECT_EQ(trace, "create enable start update late quit disable destroy ");
    EXPECT_THROW(Entity::Create("too late"), InvalidOperationException);
}

TEST_F(Components, MayFailAddAndDestroyInTheMiddleOfAFrame) {
    Probe& a = entity.Add<Probe>(trace, "a.");
    Probe& b = entity.Add<Probe>(trace, "b.");
    RunFrames();
    Take();
    a.when = "update";
    a.action = [&] {
        b.DestroyNow();
        entity.Add<Probe>(trace, "c.");
        a.DestroyNow();
        throw Exception("boom");
    };
    RunFrames(2);
    // b goes before its turn and gets no update. c comes too late for the first frame's update,
    // but starts and gets late in it. The exception is logged and does not stop the frame.
    EXPECT_EQ(Take(),
              "a.update b.disable b.destroy c.create c.enable a.disable a.destroy c.start c.late c.update c.late ");
    EXPECT_EQ(log.Count("boom"), 1);
    log.Clear();
}

TEST_F(Components, LastCallbacksMayRescueChildrenAndDestroyAncestors) {
    Entity& middle = Entity::Create("middle", &entity);
    const Handle<Entity> rescued = Entity::Create("rescued", &middle);
    const Handle<Entity> lost = Entity::Create("lost", &middle);
    lost->Add<Probe>(trace, "lost.");
    Probe& probe = middle.Add<Probe>(trace);
    probe.when = "destroy";
    // By now the whole tree is disabled, parent first. The action takes one child out and destroys
    // the entity above, which must not bring a second destroy to middle or to lost.
    probe.action = [&] {
        rescued->SetParent(nullptr);
        entity.DestroyNow();
    };
    Take();
    middle.DestroyNow();
    EXPECT_EQ(Take(), "disable lost.disable destroy lost.destroy ");
    EXPECT_FALSE(lost);
    EXPECT_TRUE(rescued->IsActive());
    EXPECT_EQ(Scene::Current().TopEntities().size(), 1u);
}

TEST_F(Components, CanBeDestroyedWithoutEverHavingHadAnEntity) {
    std::string calls;
    const auto stray = MakeRef<Probe>(calls);
    // It never got create, so it gets neither disable nor destroy.
    stray->DestroyNow();
    EXPECT_TRUE(stray->IsGone());
    EXPECT_EQ(calls, "");
}

TEST_F(Components, ReceiveMessagesByNameWhileActive) {
    Listener& own = entity.Add<Listener>();
    Listener& below = Entity::Create("child", &entity).Add<Listener>();
    Listener& hidden = Entity::Create("hidden", &entity).Add<Listener>();
    hidden.GetEntity().SetActive(false);

    EXPECT_TRUE(entity.Send("Say", "one"));
    // Send stays on the entity, while Broadcast also goes below it. The 5 is dropped, as Ping
    // takes no argument.
    EXPECT_TRUE(entity.Broadcast("Ping", 5));
    EXPECT_FALSE(entity.Broadcast("Unknown"));
    EXPECT_THAT(own.heard, ElementsAre("one", "ping"));
    EXPECT_THAT(below.heard, ElementsAre("ping"));
    EXPECT_THAT(hidden.heard, ElementsAre());
}

TEST_F(Components, OneLongStepFiresEveryTimerOnceAndInOrder) {
    Listener& listener = entity.Add<Listener>();
    listener.CallLater(1.5f, [&] { listener.Say("1.5"); });
    listener.CallLater(0.5f, "Ping");
    listener.CallLater(1.7f, [&] { listener.Say("1.7"); });
    listener.CallLater(0.1f, [&] { listener.CallLater(0, [&] { listener.Say("chained"); }); });
    listener.CallLater(0.2f, "Canceled");
    listener.CancelCalls("Canceled");
    const Handle<Listener> doomed = Entity::Create("doomed").Add<Listener>();
    doomed->Destroy(1);
    doomed->CallLater(2, [&] { listener.Say("from the grave"); });

    // One step now takes 0.016 * 100 = 1.6 seconds. The calls at 0.5 and 1.5 are due, in order of
    // time and not of adding, and 1.7 is not. The chained call waits for the next step in spite of
    // its delay of 0. By 3.2 seconds the doomed one is gone, and its call with it.
    Time::SetScale(100);
    loop.Step(0.016f);
    EXPECT_THAT(listener.heard, ElementsAre("ping", "1.5"));
    EXPECT_NEAR(listener.fixedSeconds, 1.6f, 0.001f);
    EXPECT_FALSE(doomed);
    loop.Step(0.016f);
    EXPECT_THAT(listener.heard, ElementsAre("ping", "1.5", "chained", "1.7"));
    EXPECT_NEAR(Time::UnscaledNow(), 0.032, 1e-6);
}

Routine Steps(std::vector<int64_t>* frames, bool* ended) {
    // Runs when the coroutine's frame is destroyed, so it also tells of a routine dropped while it
    // waits.
    ScopeExit end([ended] { *ended = true; });
    frames->push_back(Time::FrameCount());
    co_await NextFrame();
    frames->push_back(Time::FrameCount());
    co_await WaitSeconds(0.5f);
    frames->push_back(Time::FrameCount());
    co_await NextFixedStep();
    frames->push_back(Time::Delta() == Time::FixedDelta() ? Time::FrameCount() : -1);
    co_await WaitSeconds(100);
}

TEST_F(Components, RoutinesWaitAndDieWithTheirHost) {
    std::vector<int64_t> frames;
    bool ended = false;
    Probe& probe = entity.Add<Probe>(trace);
    probe.when = "start";
    probe.action = [&] { probe.StartRoutine(Steps(&frames, &ended)); };
    for (int i = 0; i < 10; ++i) loop.Step(0.1f);
    // Started in frame 1, the routine goes on in frame 2, waits 0.5 / 0.1 = 5 frames until 7, and
    // meets a fixed step in that same frame. The wait of 100 seconds then holds it until its host
    // goes.
    EXPECT_THAT(frames, ElementsAre(1, 2, 7, 7));
    EXPECT_FALSE(ended);
    entity.DestroyNow();
    EXPECT_TRUE(ended);
}

}  // namespace
}  // namespace tarvex::engine
