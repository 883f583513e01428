#pragma once

#include <string>

#include "ui/core/actions/action_base.h"
#include "ui/core/actions/transitions.h"
#include "ui/core/geometry/geometry.h"

namespace tarvex::ui {

/// An action that lasts a set time and applies its eased progress in every update. One whose duration is 0 does
/// nothing and never ends.
class TimedAction : public ActionBase {
public:
    /// Seconds.
    float Duration() const { return duration_; }
    void SetDuration(float seconds) { duration_ = seconds; }
    /// One of the `Transitions` curves.
    int TransitionsType() const { return curve_; }
    void SetTransitionsType(int curve) { curve_ = curve; }

    void onUpdate(ActionNode& unit, float deltaTime) override;

protected:
    /// `progress` runs from 0 to 1, and beyond both with some curves.
    virtual void Apply(ActionNode& unit, float progress) = 0;
    /// Called when the time is up. True means that the action has set itself up for another cycle.
    virtual bool Repeat(ActionNode& /*unit*/) { return false; }

private:
    float duration_ = 0;
    float elapsed_ = 0;
    int curve_ = Transitions::LINEAR;
};

/// Only waits.
class DelayAction : public TimedAction {
public:
    static constexpr const char* ACTIONTYPE = "DelayAction";
    std::string GetActionType() const override { return ACTIONTYPE; }

protected:
    void Apply(ActionNode& /*unit*/, float /*progress*/) override {}
};

/// Takes the node's alpha to a target.
class FadeAction : public TimedAction {
public:
    static constexpr const char* ACTIONTYPE = "FadeAction";
    std::string GetActionType() const override { return ACTIONTYPE; }

    float TargetAlpha() const { return target_; }
    /// Clamps to 0..1.
    void SetTargetAlpha(float alpha);
    /// Blink until removed.
    bool RepeatFlag() const { return repeat_; }
    void SetRepeatFlag(bool repeat) { repeat_ = repeat; }

    void onStart(ActionNode& unit) override;

protected:
    void Apply(ActionNode& unit, float progress) override;
    bool Repeat(ActionNode& unit) override;

private:
    float start_ = 1;
    float target_ = 1;
    bool repeat_ = false;
};

/// Takes the node to a position.
class MoveAction : public TimedAction {
public:
    static constexpr const char* ACTIONTYPE = "MoveAction";
    std::string GetActionType() const override { return ACTIONTYPE; }

    float TargetX() const { return target_.x; }
    void SetTargetX(float x) { target_.x = x; }
    float TargetY() const { return target_.y; }
    void SetTargetY(float y) { target_.y = y; }

    void onStart(ActionNode& unit) override;

protected:
    void Apply(ActionNode& unit, float progress) override;

private:
    Point2D start_;
    Point2D target_;
};

/// Takes the node to a scale.
class ScaleAction : public TimedAction {
public:
    static constexpr const char* ACTIONTYPE = "ScaleAction";
    std::string GetActionType() const override { return ACTIONTYPE; }

    float ScaleX() const { return target_.x; }
    void SetScaleX(float scale) { target_.x = scale; }
    float ScaleY() const { return target_.y; }
    void SetScaleY(float scale) { target_.y = scale; }
    /// Pulse between the two scales until removed.
    bool RepeatFlag() const { return repeat_; }
    void SetRepeatFlag(bool repeat) { repeat_ = repeat; }
    /// When set, the node also moves so that the centre of a box of this size stays in place.
    const Ref<Rectangle2D>& archorSize() const { return anchorBox_; }
    void SetArchorSize(const Ref<Rectangle2D>& box) { anchorBox_ = box; }

    void onStart(ActionNode& unit) override;

protected:
    void Apply(ActionNode& unit, float progress) override;
    bool Repeat(ActionNode& unit) override;

private:
    Point2D start_;
    Point2D target_;
    Point2D startPosition_;
    Ref<Rectangle2D> anchorBox_;
    bool repeat_ = false;
};

}  // namespace tarvex::ui
