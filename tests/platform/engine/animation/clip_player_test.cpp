#include "platform/engine/animation/clip_player.h"

#include "core/reflection/describe.h"
#include "platform/engine/input/collider.h"
#include "support/engine/engine_test.h"

namespace tarvex::engine {
namespace {

using test::IsNear;

struct Ear : Component {
    void Hear(const std::string& what) {
        heard += what + " ";
        if (what == fatal) GetEntity().DestroyNow();
    }

    std::string heard;
    std::string fatal;
};

Entity& MakeModel() {
    Class<Ear, Component>("Test.Ear").Method("Hear", &Ear::Hear);
    const auto bundle = test::BundleOf({
        {"model.prefab", R"({"components": [{"type": "Engine.ClipPlayer", "Clips": ["idle", "attack"]},
                                            {"type": "Test.Ear"}],
                             "children": [{"name": "Arm", "components": [{"type": "Engine.SphereCollider"}]}]})"},
        {"idle.clip", R"({"length": 0.5, "loop": true, "events": [{"time": 0, "method": "Hear", "argument": "idle"}],
                          "tracks": [{"path": "Arm", "property": "position", "keys": [[0, [0, 10, 0]]]}]})"},
        {"attack.clip", R"({"tracks": [
            {"path": "Arm", "property": "position", "keys": [[0, [0, 0, 0]], [1, [10, 0, 0]]]},
            {"path": "Arm", "property": "active", "keys": [[0, true], [0.9, false]]},
            {"path": "Arm", "component": "Engine.SphereCollider", "property": "Radius", "keys": [[0, 1], [0.5, 2]]},
            {"path": "Tail", "property": "scale", "keys": [[0, [1, 1, 1]]]}],
          "events": [{"time": 1, "method": "Hear", "argument": "end"},
                     {"time": 0.5, "method": "Hear", "argument": "hit"}]})"},
    });
    return Cast<Prefab>(bundle->MainAsset())->Instantiate();
}

class Clips : public test::EngineTest {
protected:
    Entity& model = MakeModel();
    Entity& arm = model.Child(0);
    ClipPlayer& player = *model.Get<ClipPlayer>();
    Ear& ear = *model.Get<Ear>();
};

TEST_F(Clips, PlayAtTheirSpeedPauseAndHoldTheLastPose) {
    EXPECT_FALSE(player.Play("dance"));
    ASSERT_TRUE(player.Play("attack"));
    player.State("attack")->Speed = 2;
    loop.Step(0.125f);
    player.SetEnabled(false);
    loop.Step(0.125f);
    EXPECT_THAT(arm.LocalPosition(), IsNear(2.5f, 0, 0));
    EXPECT_FLOAT_EQ(arm.Get<SphereCollider>()->Radius, 1.5f);
    EXPECT_TRUE(arm.IsActive());

    player.SetEnabled(true);
    for (int i = 0; i < 5; ++i) loop.Step(0.125f);
    EXPECT_THAT(arm.LocalPosition(), IsNear(10, 0, 0));
    EXPECT_FALSE(arm.IsActive() || player.IsPlaying());
    EXPECT_EQ(ear.heard, "hit end ");
}

TEST_F(Clips, CrossFadeFromTheClipThatPlaysByItself) {
    RunFrames();
    EXPECT_TRUE(player.IsPlaying("idle"));
    player.CrossFade("attack", 0.4f);
    loop.Step(0.1f);
    EXPECT_THAT(arm.LocalPosition(), IsNear(0.25f, 7.5f, 0));
    loop.Step(0.3f);
    EXPECT_THAT(arm.LocalPosition(), IsNear(4, 0, 0));
}

TEST_F(Clips, OneLongStepSendsEveryEventOnceAndRunsIntoTheQueue) {
    player.Play("attack");
    player.Queue("idle");
    Time::SetScale(100);
    loop.Step(0.016f);
    EXPECT_EQ(ear.heard, "hit end idle idle ");
    EXPECT_NEAR(player.State("idle")->Time, 0.1f, 0.001f);
}

TEST_F(Clips, AnEventMayDestroyTheModel) {
    const Ref<Ear> witness = RefTo(&ear);
    ear.fatal = "hit";
    player.Play("attack");
    Time::SetScale(100);
    RunFrames(2);
    EXPECT_EQ(witness->heard, "hit ");
}

}  // namespace
}  // namespace tarvex::engine
