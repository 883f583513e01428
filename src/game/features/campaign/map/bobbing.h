#pragma once

#include "game/toolkit/helpers/extra_actions.h"
#include "ui/core/actions/action_node.h"

namespace tarvex::game::campaign {

/// Moves a node that far down from where it is and back, for ever. It replaces an earlier such move.
inline void StartBobbing(ui::ActionNode& node, float distance = 20, float secondsEachWay = 0.5f) {
    const auto move = MakeRef<ui::MoveRoundAction>();
    move->TargetX = node.X();
    move->TargetY = node.Y() + distance;
    move->SetDuration(secondsEachWay);
    node.RemoveAction(ui::MoveRoundAction::ACTIONTYPE, false);
    node.AddAction(move);
}

}  // namespace tarvex::game::campaign
