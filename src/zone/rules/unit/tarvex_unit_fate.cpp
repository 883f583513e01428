// What befalls a unit apart from hits: fear, direct changes of HP and rage, and the outcome of a duel.

#include "zone/model/geometry/math_vector.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/stage_states.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/state_damage.h"

namespace tarvex::battle {

using namespace zone;

namespace {

/// How far inside the edge a frightened unit stays.
constexpr float kEdgeMargin = 0.01f;

// Draws come from the one shared generator, so adding or dropping a call shifts the numbers that
// later users get.
float Draw() {
    return static_cast<float>(TarvexUnit::SharedRandom().NextDouble());
}

}  // namespace

void TarvexUnit::ChangeToFear(int fearMSTime, float fearMaxX, float fearMaxY, float fearMinDistance) {
    RandomTarget();  // still within the limits of the last fear
    Facable = true;  // It may be changing lane, which it does sideways.
    // Keeps the goal just drawn, so the new limits take effect from the next draw on.
    fear_ = {fearMSTime, fearMaxX, fearMaxY, fearMinDistance, fear_.goal};
}

bool TarvexUnit::IsCanFearMove() const {
    if (Virtual().hasStunBuff || IsStun() || IsInState<StateDead, StateGameOver, StateGotoNext>()) return false;
    // A stagger holds fear back only while its own speed is moving the unit.
    const auto stagger = As<StateDamage>(CurrentState());
    return !stagger || !stagger->IsInMoveSpeed();
}

void TarvexUnit::FearMove() {
    const int intervalMS = Parent().UpdateIntervalMS();
    if (IsCanFearMove()) {
        // A new goal is drawn before the direction is set, so the unit turns toward the goal it
        // will walk to.
        if (MathVector::getDistance(Pos(), fear_.goal) < fear_.minDistance) RandomTarget();
        SetDirection(MathVector::getDegree(fear_.goal - Pos()));
        SendMove();
        // Running into an object gives up the goal; the new one is used from the next call.
        if (moveBypassTo(fear_.goal.x, fear_.goal.y, MoveSpeedSEC(), intervalMS).obj) RandomTarget();
    }
    // Time runs down even while the unit cannot move, so a stun does not prolong the fear.
    fear_.timeMS -= intervalMS;
}

void TarvexUnit::RandomTarget() {
    // Our units flee toward smaller x, the others toward larger. With maxX 4 and a draw of 0.25,
    // one of ours at x 10 heads for x 9.
    const float back = (IsOurs() ? -fear_.maxX : fear_.maxX) * Draw();
    const float reachY = Draw() < 0.5f ? -fear_.maxY : fear_.maxY;
    Vector2 goal(X() + back, Y() + reachY * Draw());

    const TarvexScene& field = *TVXScene();
    // Only the side a unit flees to needs a check in x. With the left edge at 2, a goal of 1.5
    // becomes 2.01.
    if (IsOurs() && goal.x < field.InsideLeftX()) goal.x = field.InsideLeftX() + kEdgeMargin;
    if (!IsOurs() && goal.x > field.InsideRightX()) goal.x = field.InsideRightX() - kEdgeMargin;
    if (goal.y > field.InsideBottomY()) goal.y = field.InsideBottomY() - kEdgeMargin;
    if (goal.y < field.InsideTopY()) goal.y = field.InsideTopY() + kEdgeMargin;
    fear_.goal = goal;
}

// HP and rage

void TarvexUnit::ModifyHP(int hp) {
    AddHP(hp);
    // The record carries the amount asked for, not what AddHP made of it.
    SendModifyHPEvent(hp);
    SendValidateUniqueHPChangeEvent(HPChange::Modify, hp);
}

void TarvexUnit::ModifyMP(int mp) {
    AddMP(mp);
    SendModifyMPEvent(mp);
    SendValidateUniqueMPChangeEvent(MPChange::Recover, mp);
}

void TarvexUnit::AddStageHP() {
    ModifyHP(Mirror().RecoverHPStage);
}

void TarvexUnit::AddStageMP() {
    ModifyMP(Mirror().RecoverMPStage);
}

void TarvexUnit::Kill(bool isFlyWords) {
    SendValidateUniqueHPChangeEvent(HPChange::Set, 0);
    // Must precede kill(), while the HP is still there to read: a unit with 120 HP shows -120.
    if (isFlyWords) SendModifyHPEvent(-CurrentHP());
    kill();
}

// Duels

void TarvexUnit::OnSoloOver(int remainHP) {
    if (remainHP > 0) {
        SetCurrentHP(remainHP);
        SendValidateUniqueHPChangeEvent(HPChange::Set, remainHP);
        AddStageHP();
    } else {
        // The loser's rebirths are taken away before Kill, so that the lost duel is final.
        Virtual().SetRebirthTimes(0, 0);
        SendRebirth();
        SendValidateUniqueHPChangeEvent(HPChange::Set, 0);
        Kill(true);
    }
}

void TarvexUnit::OnSoloAddMaxHP(int HP) {
    SetMaxHP(MaxHP() + HP);
    SendModifyHPEvent(HP);
}

void TarvexUnit::OnSoloReduceHP(int HP) {
    SetCurrentHP(CurrentHP() - HP);
    SendModifyHPEvent(-HP);
}

}  // namespace tarvex::battle
