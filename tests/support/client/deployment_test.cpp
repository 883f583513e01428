/*
 * Edits a formation by finger and reads the result back from two sides. HoldFirstHero, MoveFinger
 * and LiftFinger run in that order, as DeployFirstHero does it, since the finger stays down
 * between them. AwaitEdit then holds the test until the models match the army in number. Stored
 * reads the army's data and Standing the scene, both as template IDs by position, so the two maps
 * can be compared.
 */
#include "support/client/deployment_test.h"

#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/formation/army.h"
#include "game/features/formation/scene/formation_mouse_script.h"
#include "platform/engine/render/camera.h"

namespace tarvex::test {
namespace {

using engine::Input;
using engine::PointerEvent;
using engine::Vec2;

constexpr Vec2 kFirstCell{1105, 130};
constexpr Vec2 kFeetToBody{0, 40};

// Positions count from 0 and anchor names from 1, so position 4 asks for the anchor name of 5.
const engine::Entity& AnchorOf(int pos) {
    const engine::Entity& root = game::Formation3DManager::Instance().GetEntity();
    return Require(root.FindDescendant(game::FormationMouseScript::AnchorName(pos + 1)));
}

}  // namespace

void DeploymentTest::OpenArmy() {
    Tap("menu_formation");
    AwaitEdit();
}

void DeploymentTest::AwaitEdit() {
    // These frames let the edit begin, as the waits below could otherwise be met by the state
    // before it.
    RunFrames(2);
    WaitForScreen("StateZhenfa");
    WaitFor("the models", [] { return Scene().FormationHeroCount() == game::EditedArmy()->TotalHeroNum(); });
    RunFrames(2);
    WaitForScreen("StateZhenfa");
}

Vec2 DeploymentTest::PixelOfPlace(int pos) {
    return Vec2(Require(engine::Camera::Main()).WorldToScreen(AnchorOf(pos).Position())) + kFeetToBody;
}

void DeploymentTest::HoldFirstHero() {
    Input::Post(PointerEvent{PointerEvent::Kind::Down, kFirstCell});
    WaitFor("the drag", [] { return Scene().VxMoving(); });
}

void DeploymentTest::MoveFinger(Vec2 to) {
    Input::Post(PointerEvent{PointerEvent::Kind::Move, to});
    RunFrames(3);
}

void DeploymentTest::LiftFinger() {
    // The finger lifts where the pointer was last, so the drop lands where MoveFinger left it.
    Input::Post(PointerEvent{PointerEvent::Kind::Up, Input::PointerPosition()});
    AwaitEdit();
}

void DeploymentTest::DeployFirstHero(int pos) {
    HoldFirstHero();
    MoveFinger(PixelOfPlace(pos));
    LiftFinger();
}

void DeploymentTest::DragModel(int pos, Vec2 to) {
    Drag(PixelOfPlace(pos), to);
    AwaitEdit();
}

DeploymentTest::Places DeploymentTest::Stored() {
    Places places;
    for (const auto& entry : game::EditedArmy()->GetFormationPosList())
        places[entry->index] = data::CurrentRole().GetHeroByID(entry->heroId)->heroConfig->ID;
    return places;
}

DeploymentTest::Places DeploymentTest::Standing() {
    Places places;
    for (const Ref<game::FormationHero>& record : Scene().Heros()) {
        // A failed check does not end the loop, so the map also holds models that are hidden or
        // misplaced.
        EXPECT_TRUE(record->UnitObj->IsActive()) << record->Pos;
        EXPECT_LT(glm::distance(record->UnitObj->Position(), AnchorOf(record->Pos).Position()), 0.001f) << record->Pos;
        places[record->Pos] = record->Hero->heroConfig->ID;
    }
    return places;
}

}  // namespace tarvex::test
