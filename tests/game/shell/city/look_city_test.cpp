/*
 * Drives the city's camera with posted pointer events and checks where it ends up: dragged,
 * pinched, turned, gliding to a building, or handed from one of these to another. The fixture
 * builds a main camera and a LookCity whose child Eye gives the view, and Finger posts an event
 * and lets frames run so that it takes effect. The later tests use the same scene for what depends
 * on the camera or on touches, such as buildings, draggable objects, billboards and timed effects.
 */
#include "game/shell/city/look_city.h"

#include "game/shell/city/building_menu.h"
#include "game/shell/city/scene_behaviours.h"
#include "game/shell/register.h"
#include "platform/engine/input/input.h"
#include "support/engine/engine_test.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::test {
namespace {

using namespace game;
using engine::Entity;
using engine::Vec2;
using engine::Vec3;
using Kind = engine::PointerEvent::Kind;

/// A camera 10 straight ahead of, and above, the point that it looks at.
class CityCamera : public EngineTest {
protected:
    CityCamera() {
        RegisterShellTypes();
        PrefabOf(R"({"tag": "Main", "components": [{"type": "Engine.Camera"}]})")->Instantiate();
        look = PrefabOf(R"({"components": [{"type": "LookCity", "lookCamera": "Eye"}],
            "children": [{"name": "Eye", "position": [0, 10, -10], "components": [{"type": "Engine.Camera"}]}]})")
                   ->Instantiate()
                   .Get<LookCity>();
        look->UpdateCamera();
    }

    // Events have to be posted one by one with frames between them, as the tests check the state
    // after single moves.
    void Finger(Kind kind, Vec2 at, int finger = 0) {
        engine::Input::Post(engine::PointerEvent{kind, at, finger});
        RunFrames();
    }

    static Entity& At(Vec3 position, const char* name = "", Entity* parent = nullptr) {
        Entity& entity = Entity::Create(name, parent);
        entity.SetPosition(position);
        return entity;
    }

    Vec3 Point() const { return look->GetEntity().Position(); }

    LookCity* look;
};

TEST_F(CityCamera, DragsOnlySidewaysAndStopsAtTheLimit) {
    look->moveRange->Radius = 10;
    Finger(Kind::Down, {640, 360});
    // A purely vertical move must leave the point where it is.
    Finger(Kind::Move, {640, 100});
    EXPECT_THAT(Point(), IsNear(0, 0, 0));
    // Half of the screen's height spans tan(30) * sqrt(200) units.
    Finger(Kind::Move, {280, 360});
    // The finger went 360 pixels to the left, which is half of the height of 720, so the point
    // moves 0.57735 * 14.1421 = 8.16497 to the right.
    EXPECT_THAT(Point(), IsNear(8.16497f, 0, 0));
    // Another 280 pixels would bring the point to about 14.5, but the radius stops it at 10. The
    // main camera keeps its offset of (0, 10, -10) from the point.
    Finger(Kind::Move, {0, 360});
    EXPECT_THAT(engine::Camera::Main()->GetEntity().Position(), IsNear(10, 10, -10));
}

TEST_F(CityCamera, PinchesAndTurnsWithinItsLimits) {
    look->rotateMax = 45;
    look->rotateMin = -45;
    Finger(Kind::Down, {600, 300}, 0);
    Finger(Kind::Down, {700, 300}, 1);
    // The fingers go from 100 to 125 pixels apart, and the scale becomes 100 / 125 = 0.8.
    Finger(Kind::Move, {725, 300}, 1);
    EXPECT_THAT(look->GetEntity().LocalScale(), IsNear(0.8f, 0.8f, 0.8f));
    // The distance grows to 400, which would give 0.8 * 125 / 400 = 0.25, but the scale stops at
    // 0.5. The line between the fingers also turns by 90 degrees, of which rotateMax allows 45.
    Finger(Kind::Move, {600, 700}, 1);
    EXPECT_THAT(look->GetEntity().LocalScale(), IsNear(0.5f, 0.5f, 0.5f));
    EXPECT_THAT(look->GetEntity().Angles(), IsNear(0, 45, 0));
    // One pair of touches coincides and has no distance, so no ratio can be formed and the scale
    // must stay as it is.
    EXPECT_EQ(LookCity::GetScaleFactor({0, 0}, {5, 0}, {1, 1}, {1, 1}), 1);
}

TEST_F(CityCamera, IsDraggedOnByWhicheverFingerIsLeftOfAPinch) {
    look->UseVxTouch = true;
    Finger(Kind::Down, {640, 360}, 0);
    Finger(Kind::Down, {700, 360}, 1);
    Finger(Kind::Up, {640, 360}, 0);
    Finger(Kind::Move, {720, 360}, 1);
    // Measured after the remaining finger's first move, so that the check covers just the 360
    // pixels that follow.
    const float start = Point().x;
    Finger(Kind::Move, {360, 360}, 1);
    EXPECT_NEAR(Point().x - start, 8.16f, 0.01f);
    Finger(Kind::Up, {360, 360}, 1);
    EXPECT_EQ(look->GetState(), LookCity::State::Idle);
}

TEST_F(CityCamera, GlidesWithTheLayersThatThereAreAndAlwaysArrives) {
    Entity& models = At({0, 0, 0});
    // Two layers are enough here: a city need not have all that LookCity could move.
    const Entity& fog = At({0, 0, 0}, "fogLayer", &models);
    const Entity& far = At({0, 0, 0}, "farLayer", &models);
    look->initMoveBackLayer(models);
    const Entity& building = At({10, 0, 7});

    look->MoveToNew(&building);
    // The glide takes about one second: it still plays after 0.9 and is over after 1.1.
    RunSeconds(0.9f);
    EXPECT_EQ(look->GetState(), LookCity::State::PlayAnimation);
    RunSeconds(0.2f);
    // The building's z of 7 is not followed, as the point moves sideways. Of its 10 units the fog
    // layer takes 6 and the far layer 2.
    EXPECT_THAT(Point(), IsNear(10, 0, 0));
    EXPECT_THAT(fog.Position(), IsNear(6, 0, 0));
    EXPECT_THAT(far.Position(), IsNear(2, 0, 0));

    // The point is already there, so there is no way to go. The glide must still end, or the
    // camera would stay in PlayAnimation.
    look->MoveToNew(&building);
    RunFrames(2);
    EXPECT_EQ(look->GetState(), LookCity::State::Idle);

    look->MoveToNew(&models);
    look->reset();
    EXPECT_EQ(look->GetState(), LookCity::State::Idle) << "The next city can be dragged";
}

TEST_F(CityCamera, IsTakenUpByTheFingerWhereItsGlideEnds) {
    look->UseVxTouch = true;
    // The drag begins once before the glide and once in the middle of it, and both must end alike.
    for (const bool isHeldBefore : {true, false}) {
        SCOPED_TRACE(isHeldBefore);
        look->reset();
        Finger(Kind::Down, {640, 360});
        if (isHeldBefore) look->OnDragBegin();
        look->MoveToNew(&At({10, 0, 0}));
        RunSeconds(0.5f);
        if (!isHeldBefore) look->OnDragBegin();
        // These 40 pixels fall within the glide and must not be made up for afterwards, so the
        // point arrives at exactly 10.
        Finger(Kind::Move, {600, 360});
        RunSeconds(0.6f);
        look->OnDragMove();
        EXPECT_THAT(Point(), IsNear(10, 0, 0));
        Finger(Kind::Move, {240, 360});
        look->OnDragMove();
        // Counted from where the finger was at the end of the glide, 600 - 240 = 360 pixels add
        // 8.16 to the 10.
        EXPECT_NEAR(Point().x, 18.16f, 0.01f);
        Finger(Kind::Up, {240, 360});
        look->OnDragEnd();
    }
}

TEST_F(CityCamera, IsPinchedOnFromTheScaleInWhichItsGlideEnds) {
    Finger(Kind::Down, {600, 300}, 0);
    Finger(Kind::Down, {700, 300}, 1);
    Finger(Kind::Move, {725, 300}, 1);
    look->MoveToNew(&At({10, 0, 0}));
    RunSeconds(1.2f);
    // The glide has brought the scale from 0.8 back to 1. The fingers are still down and 125
    // pixels apart, and without a change in distance they must not bring the 0.8 back.
    EXPECT_THAT(look->GetEntity().LocalScale(), IsNear(1, 1, 1));
}

TEST_F(CityCamera, APressBecomesADragBeyondTenUnits) {
    // The name is too short to have titles, and the building has no light.
    Entity& model = At({0, 0, 0}, "menu_a");
    model.Add<engine::BoxCollider>();
    int clicks = 0;
    model.Add<BuildingMenu>().onClick.Add([&](BuildingMenu*) { ++clicks; });
    const auto region = MakeRef<RegionUIForm>();
    // The camera looks at the origin, so the middle of the screen hits the model's collider.
    Finger(Kind::Down, {640, 360});

    // Exactly 10 units still count as a press and give the one click. At 10.5 it is a drag, so the
    // count stays at 1 in the second round.
    for (const float distance : {10.0f, 10.5f}) {
        region->TouchBegin({.GlobalX = 0});
        region->TouchMove({.GlobalX = distance});
        region->TouchEnd({.GlobalX = distance});
        EXPECT_EQ(clicks, 1) << distance;
    }
}

TEST_F(CityCamera, DraggedObjectsLeadTheirFollowersOnlyWithinTheirLimitsAndLieStillBehindADialog) {
    const Entity& top = PrefabOf(R"({"children": [
        {"position": [98, 0, 0], "components": [{"type": "DragMono", "isMain": true, "dragSyncList": ["Follower"]}]},
        {"name": "Follower", "components": [{"type": "DragMono", "direction": "Vertical"}]}]})")
                            ->Instantiate();
    Finger(Kind::Down, {100, 300});
    Finger(Kind::Move, {200, 250});
    // 100 pixels move the leader by 0.5, which is 0.005 for each pixel.
    EXPECT_THAT(top.Child(0).LocalPosition(), IsNear(98.5f, 0, 0));
    Finger(Kind::Move, {400, 200});
    // 200 pixels would add 1 and reach 99.5, but near its limit the leader gets 0.75. The follower
    // has gone down by 0.25, the worth of one of the finger's two falls of 50 pixels.
    EXPECT_THAT(top.Child(0).LocalPosition(), IsNear(99.25f, 0, 0));
    EXPECT_THAT(top.Child(1).LocalPosition(), IsNear(0, -0.25f, 0));

    Finger(Kind::Down, {800, 600}, 1);
    RunFrames(3);
    EXPECT_THAT(top.Child(0).LocalPosition(), IsNear(99.25f, 0, 0)) << "no finger moves";

    const auto dialog = MakeRef<ui::DisplayNode>();
    // The dialog stops touches, so the 300 pixels that the finger now goes back must not reach the
    // objects behind it.
    dialog->SetTouchStopHere(true);
    ui::UIStage::Instance().UILayerAddChild(dialog);
    Finger(Kind::Move, {100, 200});
    EXPECT_THAT(top.Child(0).LocalPosition(), IsNear(99.25f, 0, 0));
}

TEST_F(CityCamera, BillboardsTurnAsTheCameraDoesAndLockedOnesStayUpright) {
    engine::Camera::Main()->GetEntity().SetAngles({40, 30, 0});
    // Both boards take the camera's turn of 30, but the locked one leaves out its pitch of 40.
    for (const auto& [lock, pitch] : {std::pair(false, 40.0f), {true, 0.0f}}) {
        Entity& board = Entity::Create("board");
        board.Add<LookAtCamara>().Lock = lock;
        RunSeconds(0.1f);
        EXPECT_THAT(board.Angles(), IsNear(pitch, 30, 0)) << lock;
    }
}

TEST_F(CityCamera, EffectsLastAsLongAsTheyShould) {
    Entity& flash =
        PrefabOf(
            R"({"components": [{"type": "Engine.Particles", "Duration": 1.5, "Lifetime": 0.5}, {"type": "DisableEffectMono"}]})")
            ->Instantiate();
    RunFrames();
    EXPECT_FALSE(flash.IsActive());
    flash.Get<DisableEffectMono>()->ShowEffect(0.5f);
    // The delay of 0.5, the duration of 1.5 and the lifetime of 0.5 add up to 2.5 seconds, so the
    // effect is still there at 2.4 and gone at 2.6.
    RunSeconds(2.4f);
    EXPECT_TRUE(flash.IsActive());
    RunSeconds(0.2f);
    EXPECT_FALSE(flash.IsActive());

    // A handle is kept because the effect removes itself, and the test has to ask afterwards
    // whether it still exists.
    const engine::Handle<ui::BaseEffectMono> effect = Entity::Create("effect").Add<ui::BaseEffectMono>();
    effect->Enter(false, 1, 2);
    effect->Pause();
    // These 5 seconds would outlast the effect if the pause did not stop its clock. After resuming
    // it still has its full 1 + 2 = 3 seconds.
    RunSeconds(5);
    effect->Resume();
    RunSeconds(2.9f);
    EXPECT_TRUE(effect);
    RunSeconds(0.2f);
    EXPECT_FALSE(effect);
}

}  // namespace
}  // namespace tarvex::test
