/*
 * Actions that move, turn, scale or shake a node or fill a gauge, and their description for
 * scripts. `onStart` records or sets the state from which the later steps are computed, so it must
 * come first. Some actions then advance `elapsed_` in `onUpdate` and decide in `mIsEnd` when they
 * are done. The others get a finished share of progress in `Apply` and only turn it into values.
 */
#include "game/toolkit/helpers/extra_actions.h"

#include <algorithm>
#include <cmath>

#include <fmt/format.h>

#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "game/toolkit/controls/layout_extensions.h"
#include "platform/engine/time.h"

namespace tarvex::ui {
namespace {

IRotateable* AsRotateable(ActionNode& unit) {
    return dynamic_cast<IRotateable*>(&unit);
}

/// For an action that would otherwise wait on the node for ever, without a word.
IRotateable* RequireRotateable(const ActionBase& action, ActionNode& unit) {
    // Called from `onStart`, so the mistake is logged at the start and not at every step. The
    // updates use the silent `AsRotateable`.
    IRotateable* widget = AsRotateable(unit);
    if (!widget) {
        // Only a `UICompment` has an edit name. Any other node is reported by its plain name.
        const auto* element = dynamic_cast<const UICompment*>(&unit);
        LogMistake(fmt::format("The {} does nothing to the {} \"{}\": only a UEImageBoxEx or UECanvasEx turns",
                               action.GetActionType(), unit.GetType().Name(),
                               element ? element->EditName() : unit.Name()));
    }
    return widget;
}

float Between(float from, float to, float share) {
    return from + (to - from) * share;
}

}  // namespace

void DescribeExtraActions() {
    Class<CurvedAction, ActionBase>("CommonUI.Action.CurvedAction")
        .Property("Duration", &CurvedAction::Duration, &CurvedAction::SetDuration)
        .Property("TransitionsType", &CurvedAction::TransitionsType, &CurvedAction::SetTransitionsType);
    Class<ProgressAction, TimedAction>("CommonUI.Action.ProgressAction")
        .Constant("ACTIONTYPE", ProgressAction::ACTIONTYPE)
        .Field("StartPercent", &ProgressAction::StartPercent)
        .Field("TargetPercent", &ProgressAction::TargetPercent)
        .Field("ShowText", &ProgressAction::ShowText);
    // Scripts reach the same `RepeatTimes` field under two names, so a write to either one counts.
    Class<RotateAction, CurvedAction>("CommonUI.Action.RotateAction")
        .Constant("ACTIONTYPE", RotateAction::ACTIONTYPE)
        .Field("Rotate", &RotateAction::Rotate)
        .Field("RepeatTimes", &RotateAction::RepeatTimes)
        .Field("mRepeatTimes", &RotateAction::RepeatTimes);
    Class<ScaleActionEx, TimedAction>("CommonUI.Action.ScaleActionEx")
        .Constant("ACTIONTYPE", ScaleActionEx::ACTIONTYPE)
        .Field("ScaleX", &ScaleActionEx::ScaleX)
        .Field("ScaleY", &ScaleActionEx::ScaleY);
    Class<ShakeAction, CurvedAction>("CommonUI.Action.ShakeAction")
        .Constant("ACTIONTYPE", ShakeAction::ACTIONTYPE)
        .Field("StartRotate", &ShakeAction::StartRotate)
        .Field("TargetRotate", &ShakeAction::TargetRotate)
        .Field("DelayTime", &ShakeAction::DelayTime)
        .Field("CurrentCycle", &ShakeAction::CurrentCycle)
        .Field("mRepeatTimes", &ShakeAction::mRepeatTimes)
        .Method("Delay", &ShakeAction::Delay);
    Class<MoveRoundAction, TimedAction>("CommonUI.Action.MoveRoundAction")
        .Constant("ACTIONTYPE", MoveRoundAction::ACTIONTYPE)
        .Field("TargetX", &MoveRoundAction::TargetX)
        .Field("TargetY", &MoveRoundAction::TargetY);
}

float CurvedAction::Eased(float from, float to) const {
    // From the end of the duration on, the share is exactly 1. This also keeps a duration of 0
    // from being a divisor.
    return Between(from, to, Transitions::GetTransitionValue(curve_, elapsed_ < duration_ ? elapsed_ / duration_ : 1));
}

// ---- MoveActionEx ----

void MoveActionEx::onStart(ActionNode& unit) {
    start_ = {unit.X(), unit.Y()};
}

void MoveActionEx::onUpdate(ActionNode& unit, float deltaTime) {
    // The duration grows with the time scale, so the move takes equally long for the player at any
    // speed. At scale 3, a move of 2 seconds lasts 6 scaled ones, which pass in 2 real seconds.
    duration_ = unscaledDuration_ * engine::Time::Scale();
    // A step of zero ends the move where the node is, without a jump to the target.
    mIsEnd = deltaTime == 0;
    if (mIsEnd) return;
    elapsed_ = std::min(duration_, elapsed_ + deltaTime);
    unit.SetX(Eased(start_.x, target_.x));
    unit.SetY(Eased(start_.y, target_.y));
    mIsEnd = elapsed_ >= duration_;
}

// ---- ProgressAction ----

void ProgressAction::Apply(ActionNode& unit, float progress) {
    auto* gauge = dynamic_cast<UIGauge*>(&unit);
    if (!gauge) throw InvalidCastException("A ProgressAction runs only on a gauge");
    // Some curves overshoot, which a gauge does not take.
    const float percent = std::clamp(Between(StartPercent, TargetPercent, progress), 0.0f, 1.0f);
    gauge->SetPercent(percent);
    // The text follows the clamped value, so an overshooting curve cannot show more than "100%".
    // Half full reads "50%".
    if (ShowText && gauge->HasTextField()) gauge->SetText(std::to_string(ToInt(percent * 100)) + "%");
}

// ---- RotateAction ----

void RotateAction::onStart(ActionNode& unit) {
    if (const IRotateable* widget = RequireRotateable(*this, unit)) start_ = widget->GetRotate();
}

void RotateAction::onUpdate(ActionNode& unit, float deltaTime) {
    IRotateable* widget = AsRotateable(unit);
    // Time does not advance on a node that cannot turn, so the action neither turns it nor ends.
    if (deltaTime == 0 || !widget) return;
    elapsed_ += deltaTime;
    if (elapsed_ >= duration_) {
        // The time beyond a full turn is carried into the next, which keeps the pace even: at 1.2
        // of 1 second, the new turn starts at 0.2.
        elapsed_ = duration_ > 0 ? std::fmod(elapsed_, duration_) : 0;
        // A `RepeatTimes` of 0 or less turns for ever.
        mIsEnd = ++turns_ >= RepeatTimes && RepeatTimes > 0;
    }
    // The last step sets the exact target, as `elapsed_` has already wrapped round and would give
    // an angle near the start.
    widget->SetRotate(mIsEnd ? Rotate : Eased(start_, Rotate));
}

// ---- ScaleActionEx ----

void ScaleActionEx::onStart(ActionNode& unit) {
    const IRotateable* widget = AsRotateable(unit);
    // `Apply` must write to the same pair of scales that is read here, the widget's own where it
    // has one, or else the node's.
    start_ = widget ? Point2D(widget->GetScaleX(), widget->GetScaleY()) : Point2D(unit.ScaleX(), unit.ScaleY());
}

void ScaleActionEx::Apply(ActionNode& unit, float progress) {
    const auto scale = [&](auto& target) {
        target.SetScaleX(Between(start_.x, ScaleX, progress));
        target.SetScaleY(Between(start_.y, ScaleY, progress));
    };
    IRotateable* widget = AsRotateable(unit);
    widget ? scale(*widget) : scale(unit);
}

// ---- ShakeAction ----

void ShakeAction::onStart(ActionNode& unit) {
    if (IRotateable* widget = RequireRotateable(*this, unit)) widget->SetRotate(StartRotate);
}

void ShakeAction::onUpdate(ActionNode& unit, float deltaTime) {
    // The two share the work through `inDelay_`: while it is set, `Rotate` returns at once and
    // only the pause advances.
    Rotate(unit, deltaTime);
    Delay(unit, deltaTime);
}

void ShakeAction::Reverse() {
    std::swap(StartRotate, TargetRotate);
    // The swap turns the next swing round, and the reset lets it run its full duration.
    elapsed_ = 0;
}

void ShakeAction::Rotate(ActionNode& unit, float deltaTime) {
    IRotateable* widget = AsRotateable(unit);
    if (inDelay_ || deltaTime <= 0 || !widget) return;
    // Arrival is handled only in the step that reaches the end. Afterwards `elapsed_` stays at the
    // duration until `Reverse`, and later steps must not count the same swing again.
    const bool wasSwinging = elapsed_ < duration_;
    elapsed_ = std::min(duration_, elapsed_ + deltaTime);
    widget->SetRotate(Eased(StartRotate, TargetRotate));
    if (!wasSwinging || elapsed_ < duration_) return;

    // `mRepeatTimes` counts finished swings. From 0 with a `CurrentCycle` of 1, three swings raise
    // it to 3, and the fourth ends the action because 1 < 2. A `CurrentCycle` below 1 never ends
    // it.
    if (CurrentCycle >= 1 && CurrentCycle < mRepeatTimes - 1) {
        widget->SetRotate(StartRotate);
        mIsEnd = true;
    } else if (++mRepeatTimes % 2 != 0) {
        Reverse();
    } else {
        // After every second swing the widget rests upright while the pause runs.
        widget->SetRotate(0);
        paused_ = 0;
        Delay(unit, deltaTime);
    }
}

void ShakeAction::Delay(ActionNode& unit, float deltaTime) {
    inDelay_ = deltaTime > 0 && paused_ < DelayTime;
    if (!inDelay_) return;
    paused_ = std::min(DelayTime, paused_ + deltaTime);
    if (paused_ < DelayTime) return;
    // Must be cleared before the call to `Rotate` below, which would otherwise return without
    // starting the next swing.
    inDelay_ = false;
    Reverse();
    Rotate(unit, deltaTime);
}

// ---- MoveRoundAction ----

void MoveRoundAction::onStart(ActionNode& unit) {
    start_ = {unit.X(), unit.Y()};
}

void MoveRoundAction::Apply(ActionNode& unit, float progress) {
    // On the way back the share runs from 1 to 0: a progress of 0.25 puts the node three quarters
    // of the way to the target.
    const float share = returning_ ? 1 - progress : progress;
    unit.SetX(Between(start_.x, TargetX, share));
    unit.SetY(Between(start_.y, TargetY, share));
}

bool MoveRoundAction::Repeat(ActionNode& /*unit*/) {
    // Start and target stay as they are. Only the direction flips, so the node keeps to the same
    // line on each round.
    returning_ = !returning_;
    return true;
}

}  // namespace tarvex::ui
