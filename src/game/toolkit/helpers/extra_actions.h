#pragma once

#include "ui/core/actions/timed_actions.h"

// The game's own node actions. Those that turn a node do nothing, and never end, unless it is an `IRotateable`.
namespace tarvex::ui {

void DescribeExtraActions();

/// The base of actions that keep their own time.
class CurvedAction : public ActionBase {
public:
    /// Seconds.
    virtual float Duration() const { return duration_; }
    virtual void SetDuration(float seconds) { duration_ = seconds; }
    /// One of the `Transitions` curves.
    int TransitionsType() const { return curve_; }
    void SetTransitionsType(int curve) { curve_ = curve; }

protected:
    /// The value that lies as far between the two as the curve says for the elapsed time.
    float Eased(float from, float to) const;

    float duration_ = 0;
    float elapsed_ = 0;

private:
    int curve_ = Transitions::LINEAR;
};

/// Takes the node to a position in real time, whatever the engine's time scale. It ends at once when time stands still.
class MoveActionEx final : public CurvedAction {
public:
    static constexpr const char* ACTIONTYPE = "MoveActionEx";
    std::string GetActionType() const override { return ACTIONTYPE; }

    /// `Duration` reads back scaled once the action runs.
    void SetDuration(float seconds) override { duration_ = unscaledDuration_ = seconds; }
    float TargetX() const { return target_.x; }
    void SetTargetX(float x) { target_.x = x; }
    float TargetY() const { return target_.y; }
    void SetTargetY(float y) { target_.y = y; }

    void onStart(ActionNode& unit) override;
    void onUpdate(ActionNode& unit, float deltaTime) override;

private:
    Point2D start_;
    Point2D target_;
    float unscaledDuration_ = 0;
};

/// Fills a gauge from one share to another. On any other node it fails, and so ends, at once.
class ProgressAction final : public TimedAction {
public:
    static constexpr const char* ACTIONTYPE = "ProgressAction";
    std::string GetActionType() const override { return ACTIONTYPE; }

    float StartPercent = 0;
    float TargetPercent = 0;
    /// Whether the gauge's text, if it has one, shows the percentage.
    bool ShowText = true;

private:
    void Apply(ActionNode& unit, float progress) override;
};

/// Turns the node to an angle, jumping back for each further turn.
class RotateAction final : public CurvedAction {
public:
    static constexpr const char* ACTIONTYPE = "RotateAction";
    std::string GetActionType() const override { return ACTIONTYPE; }

    float Rotate = 0;
    /// 0 or less is endless.
    int RepeatTimes = 1;

    void onStart(ActionNode& unit) override;
    void onUpdate(ActionNode& unit, float deltaTime) override;

private:
    float start_ = 0;
    int turns_ = 0;
};

/// Takes the node to a scale: about its anchor if it is an `IRotateable`.
class ScaleActionEx final : public TimedAction {
public:
    static constexpr const char* ACTIONTYPE = "ScaleActionEx";
    std::string GetActionType() const override { return ACTIONTYPE; }

    float ScaleX = 0;
    float ScaleY = 0;

    void onStart(ActionNode& unit) override;

private:
    void Apply(ActionNode& unit, float progress) override;

    Point2D start_;
};

/// Swings the node there and back between two angles, and rests it upright in between. It begins with a pause.
class ShakeAction final : public CurvedAction {
public:
    static constexpr const char* ACTIONTYPE = "ShakeAction";
    std::string GetActionType() const override { return ACTIONTYPE; }

    /// The ends of the present swing.
    float StartRotate = 0;
    float TargetRotate = 0;
    /// The seconds of a pause.
    float DelayTime = 1;
    /// It ends after two swings more than this; with 0, never.
    int CurrentCycle = 0;
    /// The number of the present swing.
    int mRepeatTimes = 1;

    void onStart(ActionNode& unit) override;
    void onUpdate(ActionNode& unit, float deltaTime) override;

    /// Starts a swing the other way.
    void Reverse();
    // The two steps of an update.
    void Rotate(ActionNode& unit, float deltaTime);
    void Delay(ActionNode& unit, float deltaTime);

private:
    float paused_ = 0;
    bool inDelay_ = false;
};

/// Moves the node to a position and back, until it is removed.
class MoveRoundAction final : public TimedAction {
public:
    static constexpr const char* ACTIONTYPE = "MoveRoundAction";
    std::string GetActionType() const override { return ACTIONTYPE; }

    float TargetX = 0;
    float TargetY = 0;

    void onStart(ActionNode& unit) override;

private:
    void Apply(ActionNode& unit, float progress) override;
    bool Repeat(ActionNode& unit) override;

    Point2D start_;
    bool returning_ = false;
};

}  // namespace tarvex::ui
