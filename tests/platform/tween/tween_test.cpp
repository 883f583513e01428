/*
 * Runs tweens on an entity with a simulated clock and compares positions, scales and callbacks
 * with values worked out by hand. Most expectations rest on the defaults: a duration of one second
 * and a linear curve. The fixture counts completions through one shared callback, so a tween that
 * is replaced, stopped or orphaned shows up as a missing count.
 */
#include "platform/tween/tween.h"

#include "core/reflection/describe.h"
#include "support/engine/engine_test.h"

namespace tarvex::tween {
namespace {

using test::IsNear;

// Writes down the messages it receives in one string, so that their order and number can be
// compared at once.
struct Fader : engine::Component {
    void AlphaStart() { heard += "start "; }
    void AlphaUpdate(Color color) { heard += fmt::format("{} ", color.a); }
    void AlphaEnd() { heard += "end"; }

    std::string heard;
};

class Tweens : public test::EngineTest {
protected:
    Entity& entity = Entity::Create("unit");
    int completed = 0;
    std::function<void()> count = [this] { ++completed; };
};

TEST(Easing, FollowsTheNamedCurves) {
    // With t = 0.25, easeInQuad gives t * t = 0.0625, easeOutQuad 1 - 0.75 * 0.75 = 0.4375, and
    // easeOutExpo 1 - 2^-2.5 = 0.8232.
    const std::pair<const char*, float> atAQuarter[] = {{"linear", 0.25f},        {"easeInQuad", 0.0625f},
                                                        {"easeOutQuad", 0.4375f}, {"easeInOutQuad", 0.125f},
                                                        {"easeOutCirc", 0.6614f}, {"easeOutExpo", 0.8232f}};
    for (const auto& [name, share] : atAQuarter) EXPECT_NEAR(Eased(EaseNamed(name), 0.25f), share, 0.0001f) << name;
    EXPECT_THROW(EaseNamed("wobbly"), ArgumentException);
}

TEST_F(Tweens, MoveBySpeedFromWhereTheEntityIsAfterTheDelayAndPause) {
    MoveTo(entity, {10, 0, 0}, {.speed = 3, .delay = 0.5f, .onComplete = count});
    RotateTo(entity, {0, 340, 0}, {.time = 3});
    // The move reads its start after the delay, so it sets out from 4 and is at 4 + 3 * 1 = 7
    // after 1.5 seconds. The rotation takes the short way, 20 degrees backwards, and is halfway at
    // 350.
    entity.SetPosition({4, 0, 0});
    RunSeconds(1.5f);
    Pause(entity);
    RunSeconds(5);
    EXPECT_THAT(entity.Position(), IsNear(7, 0, 0));
    EXPECT_THAT(entity.Angles(), IsNear(0, 350, 0));
    Resume(entity);
    RunSeconds(1);
    EXPECT_EQ(entity.Position(), Vec3(10, 0, 0));
    EXPECT_EQ(completed, 1);
}

TEST_F(Tweens, PauseWithTheirChildrenOnlyWhenAskedTo) {
    Timer(Entity::Create("Child", &entity), {.time = 1, .onComplete = count});
    PauseTree(entity);
    RunSeconds(2);
    EXPECT_EQ(completed, 0);
    ResumeTree(entity);
    // Pausing the parent alone must leave the timer of the child running; ResumeTree has to come
    // first, since the child is still paused from before.
    Pause(entity);
    RunSeconds(1);
    EXPECT_EQ(completed, 1);
}

TEST_F(Tweens, ALaterTweenOfTheSameKindTakesOver) {
    ScaleFrom(entity, Vec3(0), {.onComplete = count});
    // The first tween runs on during this delay and has reached 0.5 when the second takes over.
    // Half a second later the scale is 0.5 + (2.5 - 0.5) / 2 = 1.5, and the replaced tween never
    // reports completion.
    ScaleTo(entity, Vec3(2.5f), {.delay = 0.5f});
    EXPECT_EQ(entity.LocalScale(), Vec3(0));
    RunSeconds(1);
    EXPECT_THAT(entity.LocalScale(), IsNear(1.5f, 1.5f, 1.5f));
    Stop(entity);
    RunSeconds(1);
    EXPECT_THAT(entity.LocalScale(), IsNear(1.5f, 1.5f, 1.5f));
    EXPECT_EQ(completed, 0);
}

TEST_F(Tweens, OneLongStepStartsAndCompletesEachOnce) {
    Class<Fader, engine::Component>("Test.Fader")
        .Method("AlphaStart", &Fader::AlphaStart)
        .Method("AlphaUpdate", &Fader::AlphaUpdate)
        .Method("AlphaEnd", &Fader::AlphaEnd);
    const Fader& fader = entity.Add<Fader>();
    ColorTo(
        entity, {}, {1, 1, 1, 0},
        {.delay = 0.5f, .startMessage = "AlphaStart", .updateMessage = "AlphaUpdate", .completeMessage = "AlphaEnd"});
    ScaleTo(entity, Vec3(3), {.delay = 0.3f, .onComplete = count});
    ScaleTo(entity, Vec3(2), {.time = 0.2f, .onComplete = count});
    Timer(entity, {.time = 0, .onComplete = count});
    // One step now covers 1.6 seconds, longer than the longest tween, which needs 0.5 + 1. The
    // scale to 2 ends at 0.2, before the scale to 3 starts at 0.3, so both complete although they
    // are of the same kind.
    engine::Time::SetScale(100);
    loop.Step(0.016f);
    EXPECT_EQ(completed, 3);
    loop.Step(0.016f);
    EXPECT_EQ(completed, 3);
    EXPECT_EQ(fader.heard, "start 0 end");
    EXPECT_EQ(entity.LocalScale(), Vec3(3));
    EXPECT_EQ(Count(entity), 0);

    Entity& listener = Entity::Create("listener");
    // The entity itself has a Fader that would understand this message, so a wrong delivery would
    // show in its text.
    Timer(entity, {.completeMessage = "AlphaEnd", .receiver = listener});
    listener.DestroyNow();
    loop.Step(0.016f);
    EXPECT_EQ(fader.heard, "start 0 end") << "a message for a receiver that has gone goes to nobody else";
}

TEST_F(Tweens, ShakesLeaveTheEntityWhereItWas) {
    entity.SetPosition({1, 2, 3});
    Shake(entity, {1, 1, 0}, {});
    RunFrames(5);
    EXPECT_NE(entity.Position(), Vec3(1, 2, 3));
    // The second shake begins while the entity is displaced, yet it must return to the place from
    // before the first. Stopping a shake midway also restores that place, whereas a stopped scale
    // stays where it is.
    Shake(entity, {1, 1, 0}, {});
    RunSeconds(1);
    EXPECT_EQ(entity.Position(), Vec3(1, 2, 3));
    Shake(entity, {1, 1, 0}, {});
    RunFrames(5);
    Stop(entity);
    EXPECT_EQ(entity.Position(), Vec3(1, 2, 3));
}

TEST_F(Tweens, ACallbackMayFailChainOrDestroyTheEntity) {
    const engine::Handle<Entity> handle = entity;
    Timer(entity, {.time = 0.1f, .onComplete = [] { throw Exception("boom"); }});
    // The first update of the value destroys the entity before the move of no duration can
    // complete, so neither is counted. The reference is dangling from then on, which is why the
    // handle is asked instead.
    const auto chain = [&] {
        ValueTo(entity, 0, 1, {.onComplete = count}, [&](float) { entity.DestroyNow(); });
        MoveTo(entity, Vec3(1), {.time = 0, .onComplete = count});
    };
    Timer(entity, {.time = 0.2f, .onComplete = chain});
    RunSeconds(2);
    EXPECT_FALSE(handle);
    EXPECT_EQ(completed, 0);
    EXPECT_EQ(log.Count("boom"), 1);
    log.Clear();
}

}  // namespace
}  // namespace tarvex::tween
