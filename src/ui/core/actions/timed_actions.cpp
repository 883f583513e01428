/*
 * Moves a node's alpha, position or scale from a start value to a target over time. The start is
 * read from the node in onStart, so it is whatever the node shows at that moment.
 * TimedAction::onUpdate turns elapsed time into curved progress, hands it to Apply, and at the end
 * asks Repeat whether to go round again.
 */
#include "ui/core/actions/timed_actions.h"

#include <algorithm>

#include "ui/core/actions/action_node.h"

namespace tarvex::ui {

void TimedAction::onUpdate(ActionNode& unit, float deltaTime) {
    if (deltaTime == 0 || elapsed_ == duration_) return;
    const bool wasRunning = elapsed_ < duration_;
    elapsed_ = std::min(duration_, elapsed_ + deltaTime);
    const bool timeIsUp = elapsed_ >= duration_;
    // After 0.5 of 2 seconds the curve is read at 0.25. The last step passes exactly 1.
    Apply(unit, Transitions::GetTransitionValue(curve_, timeIsUp ? 1 : elapsed_ / duration_));
    if (!wasRunning || !timeIsUp) return;
    if (Repeat(unit)) {
        // Time beyond the end is not carried into the next round.
        elapsed_ = 0;
    } else {
        mIsEnd = true;
    }
}

void FadeAction::SetTargetAlpha(float alpha) {
    target_ = std::clamp(alpha, 0.0f, 1.0f);
}

void FadeAction::onStart(ActionNode& unit) {
    start_ = unit.Alpha();
}

void FadeAction::Apply(ActionNode& unit, float progress) {
    unit.SetAlpha(start_ + (target_ - start_) * progress);
}

bool FadeAction::Repeat(ActionNode& /*unit*/) {
    if (!repeat_) return false;
    // A fade from 1 to 0 next runs from 0 to 1, and then from 1 to 0 again.
    target_ = start_;
    start_ = 1 - start_;
    return true;
}

void MoveAction::onStart(ActionNode& unit) {
    start_ = {unit.X(), unit.Y()};
}

void MoveAction::Apply(ActionNode& unit, float progress) {
    unit.SetX(start_.x + (target_.x - start_.x) * progress);
    unit.SetY(start_.y + (target_.y - start_.y) * progress);
}

void ScaleAction::onStart(ActionNode& unit) {
    start_ = {unit.ScaleX(), unit.ScaleY()};
    startPosition_ = {unit.X(), unit.Y()};
}

void ScaleAction::Apply(ActionNode& unit, float progress) {
    const float growthX = (target_.x - start_.x) * progress;
    const float growthY = (target_.y - start_.y) * progress;
    unit.SetScaleX(start_.x + growthX);
    unit.SetScaleY(start_.y + growthY);
    if (!anchorBox_) return;
    // Moves back by half the growth: from scale 1 to 1.5 with a width of 100, X ends 25 lower.
    unit.SetX(startPosition_.x - 0.5f * growthX * anchorBox_->width);
    unit.SetY(startPosition_.y - 0.5f * growthY * anchorBox_->height);
}

bool ScaleAction::Repeat(ActionNode& unit) {
    if (!repeat_) return false;
    target_ = start_;
    // Apply has just left the node at the old target, so reading it again swaps the two ends.
    onStart(unit);
    return true;
}

}  // namespace tarvex::ui
