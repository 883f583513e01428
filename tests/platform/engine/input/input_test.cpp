#include "platform/engine/input/input.h"

#include "platform/engine/input/collider.h"
#include "platform/engine/input/pointer_router.h"
#include "platform/engine/input/text_entry.h"
#include "support/engine/engine_test.h"

namespace tarvex::engine {
namespace {

using Inputs = test::EngineTest;
using enum PointerEvent::Kind;

TEST_F(Inputs, QuickTapsAndKeyStrokesAreSpreadOverFrames) {
    Input::PostTap({1, 1});
    Input::PostTap({2, 2});
    Input::PostKeyStroke(Key::Escape);
    std::string seen;
    for (int frame = 0; frame < 6; ++frame) {
        RunFrames();
        if (Input::PointerWentDown()) seen += fmt::format("down{}", Input::PointerPosition().x);
        if (Input::PointerWentUp()) seen += fmt::format("up{}", Input::PointerPosition().x);
        if (Input::KeyWentDown(Key::Escape)) seen += "+key";
        if (Input::KeyWentUp(Key::Escape)) seen += "-key";
        seen += "|";
    }
    EXPECT_EQ(seen, "down1|up1|down2|up2+key|-key||");
}

TEST_F(Inputs, AFlickThatBeginsAndEndsBetweenTwoFramesIsSeenToBeginAndToGoOn) {
    const auto post = [](Vec2 position, PointerEvent::Kind kind = Move) { Input::Post(PointerEvent{kind, position}); };
    post({0, 0}, Down);
    for (const float x : {9, 40, 60, 10, 90}) post({x, 0});
    post({90, 0}, Up);
    RunFrames(2);
    EXPECT_EQ(Input::TouchAt(0).delta, Vec2(40, 0));
    RunFrames();
    EXPECT_TRUE(Input::IsPointerHeld());
    EXPECT_EQ(Input::TouchAt(0).delta, Vec2(50, 0)) << "it strays only once";
    RunFrames();
    EXPECT_TRUE(Input::PointerWentUp());

    for (const PointerEvent event : {PointerEvent{Down, {0, 0}}, {Move, {15, 0}}, {Up, {15, 0}}}) Input::Post(event);
    RunFrames(2);
    EXPECT_TRUE(Input::PointerWentUp()) << "a tap that slips is none";
}

TEST_F(Inputs, FingersHavePhasesAndOnlyTheFirstIsThePointer) {
    Input::Post(PointerEvent{Down, {10, 10}, 7});
    Input::Post(PointerEvent{Down, {50, 50}, 8});
    RunFrames();
    EXPECT_EQ(Input::TouchAt(1).phase, TouchPhase::Began);

    Input::Post(PointerEvent{Move, {52, 50}, 8});
    Input::Post(PointerEvent{Move, {55, 51}, 8});
    RunFrames();
    EXPECT_EQ(Input::TouchAt(0).phase, TouchPhase::Stationary);
    EXPECT_EQ(Input::TouchAt(1).phase, TouchPhase::Moved);
    EXPECT_EQ(Input::TouchAt(1).delta, Vec2(5, 1));
    EXPECT_EQ(Input::PointerPosition(), Vec2(10, 10));

    Input::Post(PointerEvent{Up, {55, 51}, 8});
    RunFrames();
    EXPECT_EQ(Input::TouchAt(1).phase, TouchPhase::Ended);
    EXPECT_TRUE(Input::IsPointerHeld());
    RunFrames();
    EXPECT_THROW(Input::TouchAt(1), OutOfRangeException);
}

TEST_F(Inputs, TypingEditsTheOpenEntry) {
    const Ref<TextEntry> name = TextEntry::Open("刘");
    Input::Post(TextEvent{"备德"});
    Input::PostKeyStroke(Key::Backspace);
    Input::PostKeyStroke(Key::Return);
    Input::Post(TextEvent{"late"});
    RunFrames(3);
    EXPECT_EQ(name->Text(), "刘备");
    EXPECT_FALSE(name->IsOpen() || name->WasCanceled());

    const Ref<TextEntry> amount = TextEntry::Open("1", TextEntry::Kind::Number);
    Input::Post(TextEvent{"2x三4"});
    RunFrames();
    EXPECT_EQ(amount->Text(), "124");
    Input::PostKeyStroke(Key::Escape);
    RunFrames();
    EXPECT_TRUE(amount->WasCanceled());
    EXPECT_EQ(amount->Text(), "1");
}

TEST_F(Inputs, RaysHitTheNearestRunningCollider) {
    // Turned and mirrored, the box is 2 wide and 8 deep: it fills x -1..1 and z 6..14.
    Entity& box = Entity::Create("box");
    box.SetPosition({0, 0, 10});
    box.SetAngles({0, 90, 0});
    box.SetLocalScale({-4, 1, 1});
    box.Add<BoxCollider>().Size = {2, 2, 2};
    Entity& ball = Entity::Create("ball");
    ball.SetPosition({0, 0, 30});
    ball.SetLocalScale({1, 10, 1});
    ball.SetLayer(3);
    ball.Add<SphereCollider>();
    Entity::Create("off").Add<BoxCollider>().SetEnabled(false);

    const struct {
        Vec3 origin;
        float maxDistance;
        int layers;
        float distance;
    } cases[] = {{{0, 0, -4}, 100, kAllLayers, 10}, {{3, 0, 0}, 100, kAllLayers, 26},
                 {{0, 0, 0}, 100, 1 << 3, 25},      {{0, 0, 10}, 100, kAllLayers, 15},
                 {{0, 0, 1}, 4.9f, kAllLayers, -1}, {{0, 0, 40}, 100, kAllLayers, -1}};
    for (const auto& c : cases) {
        const std::optional<RayHit> hit = Raycast({c.origin, kForward}, c.maxDistance, c.layers);
        EXPECT_NEAR(hit ? hit->distance : -1, c.distance, 0.001f) << testing::PrintToString(c.origin);
    }
}

struct Grip : Component, PointerListener {
    void OnPointerDown() override { heard += "down "; }
    void OnPointerDrag() override { heard += "drag "; }
    void OnPointerUp() override { heard += "up "; }

    std::string heard;
};

TEST_F(Inputs, DragAndReleaseGoToWhatWasPressed) {
    loop.screenRay = [](Vec2 point) { return Ray{Vec3(point, -10), kForward}; };
    const auto gripAt = [](float x) -> Grip& {
        Entity& entity = Entity::Create("grip");
        entity.SetPosition({x, 0, 0});
        entity.Add<BoxCollider>();
        return entity.Add<Grip>();
    };
    const Grip& first = gripAt(0);
    const Grip& second = gripAt(5);
    for (const PointerEvent event : {PointerEvent{Down, {0, 0}}, {Move, {5, 0}}, {Up, {5, 0}}}) {
        Input::Post(event);
        RunFrames();
    }
    Input::PostTap({99, 0});
    RunFrames(2);
    EXPECT_EQ(first.heard, "down drag up ");
    EXPECT_EQ(second.heard, "");
}

}  // namespace
}  // namespace tarvex::engine
