/*
 * Plays the clips of a small rig and compares bones, skin and completion messages with values
 * worked out by hand. The rig is written as JSON in the test and loaded through a bundle, so its
 * parser is exercised as well. The fixture puts the rig on one entity and records the name of each
 * completed clip in order, which lets the tests check queueing, laps and handlers that interfere.
 */
#include "platform/skeleton/skeleton.h"

#include "platform/engine/render/mesh_renderer.h"
#include "support/engine/engine_test.h"
#include "support/throws.h"

namespace tarvex::skeleton {
namespace {

using namespace engine;
using namespace test;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

// At 10 pixels to a unit the hand rests at (0 + 20, 10) pixels, which is (2, 1). The raise clip
// turns the arm by 180 degrees in one second while the sleeve fades from alpha 1 to 0; idle has a
// length but no keys.
const std::string kArcher = R"({"pixelsPerUnit": 10,
    "bones": [{"name": "body", "position": [0, 10]}, {"name": "arm", "parent": "body"},
              {"name": "hand", "parent": "arm", "position": [20, 0]}],
    "pieces": [{"name": "sleeve", "bone": "arm", "size": [20, 2], "pivot": [0, 0.5]}],
    "clips": {"idle": {"length": 0.5},
              "raise": {"bones": {"arm": {"rotation": [[0, 0], [1, 180]]}},
                        "pieces": {"sleeve": [[0, 1, 1, 1, 1], [1, 1, 1, 1, 0]]}}}})";

class Skeletons : public EngineTest {
protected:
    Skeletons() {
        RegisterSkeletonTypes();
        figure = &Entity::Create("Archer").Add<Skeleton>();
        figure->SetRig(BundleOf({{"archer.skeleton", kArcher}})->Load<Rig>("archer"));
        figure->Completed.Add([this](const std::string& clip) { completed.push_back(clip); });
    }

    static Vec3 HandOf(Entity& entity) { return entity.FindDescendant("hand")->Position(); }

    Skeleton* figure;
    std::vector<std::string> completed;
};

TEST_F(Skeletons, MoveBonesAndSkinTogetherAndHoldTheLastPose) {
    EXPECT_THAT(HandOf(figure->GetEntity()), IsNear(2, 1, 0));
    figure->Play("raise", false);
    RunSeconds(0.5f);
    // Halfway the arm stands at 90 degrees, so the hand is 20 pixels above the body, at (0, 3).
    // The sleeve is 2 pixels wide around the arm and reaches 0.1 to the side.
    EXPECT_THAT(HandOf(figure->GetEntity()), IsNear(0, 3, 0));
    EXPECT_THAT(figure->Skin()->GetMesh()->Max(), IsNear(0.1f, 3, 0));
    EXPECT_NEAR(figure->Skin()->GetMesh()->Shape().vertices[0].color.a, 0.5f, 1e-3f);

    RunSeconds(2);
    EXPECT_THAT(HandOf(figure->GetEntity()), IsNear(-2, 1, 0));
    EXPECT_THAT(completed, ElementsAre("raise"));
    // The hand is checked without a frame in between, so Play has to apply the new pose at once.
    figure->Play("idle", true);
    EXPECT_THAT(HandOf(figure->GetEntity()), IsNear(2, 1, 0)) << "a clip without keys brings the rest pose back";
}

TEST_F(Skeletons, CompleteEveryQueuedClipAndLapInOneLongFrame) {
    figure->Speed = 10;
    figure->Play("idle", true);
    figure->Queue("raise", false, 0.25f);
    figure->Queue("idle", true);
    // At speed 10 the step covers 3 seconds of clip time. Idle completes at 0.5, raise at 1.75
    // after its wait of 0.25, and the last idle laps at 2.25 and 2.75; its next lap would end at
    // 3.25.
    loop.Step(0.3f);
    EXPECT_THAT(completed, ElementsAre("idle", "raise", "idle", "idle"));
}

TEST_F(Skeletons, LetAHandlerStartAnotherClipOrDestroyThem) {
    // Runs after the fixture's own handler has noted the name. Play discards the queued idle, and
    // the second call destroys the figure in the middle of its own update, after which the pointer
    // must not be used.
    figure->Completed.Add([this](const std::string& clip) {
        clip == "idle" ? figure->Play("raise", false) : figure->GetEntity().DestroyNow();
    });
    figure->Play("idle", false);
    figure->Queue("idle", true);
    RunSeconds(3);
    EXPECT_THAT(completed, ElementsAre("idle", "raise"));
    EXPECT_EQ(Entity::Find("Archer"), nullptr);
}

TEST_F(Skeletons, CloneWithBonesAndSkinOfTheirOwn) {
    Entity& copy = figure->GetEntity().Clone();
    // A clone that kept copies of the bones and skin besides building its own would have more
    // children.
    EXPECT_EQ(copy.ChildCount(), 2);
    copy.Get<Skeleton>()->Play("raise", false);
    RunSeconds(1.5f);
    EXPECT_THAT(HandOf(copy), IsNear(-2, 1, 0));
    // The original still rests: its sleeve ends at x 2 and reaches 1 pixel above the arm, to 1.1.
    EXPECT_THAT(figure->Skin()->GetMesh()->Max(), IsNear(2, 1.1f, 0));
}

TEST_F(Skeletons, RefuseUnknownClipsAndBrokenFiles) {
    figure->Play("idle", true);
    EXPECT_THAT(ErrorOf([&] { figure->Play("dance", true); }), HasSubstr("dance"));
    EXPECT_EQ(figure->CurrentClip(), "idle");

    // Each row replaces one piece of the good rig and names the words expected in the error. The
    // first one fails although a hand exists, because a parent has to be listed before its
    // children.
    const char* const faults[][3] = {{R"("parent": "body")", R"("parent": "hand")", "no bone \"hand\""},
                                     {R"("name": "hand")", R"("name": "body")", "two bones"},
                                     {"[1, 180]", "[-1, 180]", "order of time"},
                                     {R"({"sleeve":)", R"({"cape":)", "cape"},
                                     {"[20, 2]", R"(["wide"])", "number"}};
    for (const auto& [from, to, error] : faults) {
        EXPECT_THAT(ErrorOf([&] { BundleOf({{"a.skeleton", ReplaceAll(kArcher, from, to)}})->Load<Rig>("a"); }),
                    AllOf(HasSubstr("a.skeleton"), HasSubstr(error)));
    }
}

}  // namespace
}  // namespace tarvex::skeleton
