/*
 * Describes the action classes for reflection, so that they can be reached by the names given
 * here. DescribeActions runs one function per class, and each ties a quoted name to a member of
 * the C++ type. The timed actions name TimedAction as their base, which in turn names ActionBase.
 * The quoted names are what callers from outside depend on, so changing one breaks them even
 * though the C++ still compiles.
 */
#include "core/reflection/describe.h"
#include "ui/core/actions/action_node.h"
#include "ui/core/actions/timed_actions.h"

namespace tarvex::ui {
namespace {

void DescribeTransitions() {
    using T = Transitions;
    // Each curve's constant carries the same name as its C++ member, and its value can be passed
    // to GetTransitionValue.
    Class<T>("CommonUI.Action.Transitions")
        .Constant("LINEAR", T::LINEAR)
        .Constant("EASE_IN", T::EASE_IN)
        .Constant("EASE_OUT", T::EASE_OUT)
        .Constant("EASE_IN_OUT", T::EASE_IN_OUT)
        .Constant("EASE_OUT_IN", T::EASE_OUT_IN)
        .Constant("EASE_IN_BACK", T::EASE_IN_BACK)
        .Constant("EASE_OUT_BACK", T::EASE_OUT_BACK)
        .Constant("EASE_IN_OUT_BACK", T::EASE_IN_OUT_BACK)
        .Constant("EASE_OUT_IN_BACK", T::EASE_OUT_IN_BACK)
        .Constant("EASE_IN_ELASTIC", T::EASE_IN_ELASTIC)
        .Constant("EASE_OUT_ELASTIC", T::EASE_OUT_ELASTIC)
        .Constant("EASE_IN_OUT_ELASTIC", T::EASE_IN_OUT_ELASTIC)
        .Constant("EASE_OUT_IN_ELASTIC", T::EASE_OUT_IN_ELASTIC)
        .Constant("EASE_IN_BOUNCE", T::EASE_IN_BOUNCE)
        .Constant("EASE_OUT_BOUNCE", T::EASE_OUT_BOUNCE)
        .Constant("EASE_IN_OUT_BOUNCE", T::EASE_IN_OUT_BOUNCE)
        .Constant("EASE_OUT_IN_BOUNCE", T::EASE_OUT_IN_BOUNCE)
        .StaticMethod("GetTransitionValue", &T::GetTransitionValue);
}

void DescribeNode() {
    using T = ActionNode;
    // HasAction and RemoveAction each appear twice under one name, once for an action and once for
    // a type string. Overload picks the function by its parameters, as the bare member pointer
    // would be ambiguous.
    Class<T, DisplayNode>("CommonUI.Action.ActionNode")
        .Method("AddAction", &T::AddAction)
        .Method("StartAction", &T::StartAction)
        .Method("ParseActionType", &T::ParseActionType)
        .Method("HasAction", Overload<const Ref<ActionBase>&>(&T::HasAction))
        .Method("HasAction", Overload<std::string_view>(&T::HasAction))
        .Method("RemoveAction", Overload<const Ref<ActionBase>&, bool>(&T::RemoveAction))
        .Method("RemoveAction", Overload<std::string_view, bool>(&T::RemoveAction))
        .Method("RemoveAllAction", &T::RemoveAllAction)
        .Method("UpdateAction", &T::UpdateAction);
}

void DescribeBase() {
    using T = ActionBase;
    // The on... methods are virtual, so a call through these pointers reaches the override of the
    // actual action.
    Class<T>("CommonUI.Action.ActionBase")
        .Field("ActionFinishCallBack", &T::ActionFinishCallBack)
        .Method("GetActionType", &T::GetActionType)
        .Method("IsEnd", &T::IsEnd)
        .Method("onStart", &T::onStart)
        .Method("onUpdate", &T::onUpdate)
        .Method("onStop", &T::onStop);
}

void DescribeTimed() {
    using T = TimedAction;
    // Stated once here for the delay, fade, move and scale actions, which add only what is their
    // own.
    Class<T, ActionBase>("CommonUI.Action.TimedAction")
        .Property("Duration", &T::Duration, &T::SetDuration)
        .Property("TransitionsType", &T::TransitionsType, &T::SetTransitionsType);
}

void DescribeDelay() {
    using T = DelayAction;
    Class<T, TimedAction>("CommonUI.Action.DelayAction").Constant("ACTIONTYPE", T::ACTIONTYPE);
}

void DescribeFade() {
    using T = FadeAction;
    // Writes go through the setters: a TargetAlpha of 1.5 is stored as 1.
    Class<T, TimedAction>("CommonUI.Action.FadeAction")
        .Constant("ACTIONTYPE", T::ACTIONTYPE)
        .Property("TargetAlpha", &T::TargetAlpha, &T::SetTargetAlpha)
        .Property("RepeatFlag", &T::RepeatFlag, &T::SetRepeatFlag);
}

void DescribeMove() {
    using T = MoveAction;
    // The two axes are set separately.
    Class<T, TimedAction>("CommonUI.Action.MoveAction")
        .Constant("ACTIONTYPE", T::ACTIONTYPE)
        .Property("TargetX", &T::TargetX, &T::SetTargetX)
        .Property("TargetY", &T::TargetY, &T::SetTargetY);
}

void DescribeScale() {
    using T = ScaleAction;
    // The property is spelled archorSize, and lookups by name must use that spelling.
    Class<T, TimedAction>("CommonUI.Action.ScaleAction")
        .Constant("ACTIONTYPE", T::ACTIONTYPE)
        .Property("ScaleX", &T::ScaleX, &T::SetScaleX)
        .Property("ScaleY", &T::ScaleY, &T::SetScaleY)
        .Property("RepeatFlag", &T::RepeatFlag, &T::SetRepeatFlag)
        .Property("archorSize", &T::archorSize, &T::SetArchorSize);
}

}  // namespace

void DescribeActions() {
    DescribeTransitions();
    DescribeNode();
    DescribeBase();
    DescribeTimed();
    DescribeDelay();
    DescribeFade();
    DescribeMove();
    DescribeScale();
}

}  // namespace tarvex::ui
