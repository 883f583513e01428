/*
 * Steps a node's actions in the order in which they were started, and ends them. Every ending goes
 * through RemoveAction, which takes the action off the list before onStop may raise its callback.
 * UpdateAction ends with the callback; replacing an action and disposing of the node do so without
 * it.
 */
#include "ui/core/actions/action_node.h"

#include <algorithm>

#include "core/util/error.h"

namespace tarvex::ui {

void ActionNode::AddAction(const Ref<ActionBase>& action) {
    if (!action) throw ArgumentException("action can not be null");
    StartAction(ParseActionType(action), action);
}

// The new action joins the list only after onStart returns, so one that throws there is not left
// running.
void ActionNode::StartAction(const std::string& actionType, const Ref<ActionBase>& action) {
    if (IsDispose()) throw InvalidOperationException("A disposed node cannot run actions");
    RemoveAction(actionType, false);
    action->onStart(*this);
    actions_.push_back({actionType, action});
}

Ref<ActionBase> ActionNode::Find(std::string_view actionType) const {
    const auto found = std::ranges::find(actions_, actionType, &Running::type);
    return found == actions_.end() ? Ref<ActionBase>() : found->action;
}

// The action must not be null. Its onStop runs even if it is no longer on the list.
void ActionNode::RemoveAction(const Ref<ActionBase>& action, bool sendCallBack) {
    // The callback may drop the caller's reference.
    const Ref<ActionBase> stopped = action;
    std::erase_if(actions_, [&](const Running& running) { return running.action == stopped; });
    stopped->onStop(*this, sendCallBack);
}

void ActionNode::RemoveAction(std::string_view actionType, bool sendCallBack) {
    if (const Ref<ActionBase> action = Find(actionType)) RemoveAction(action, sendCallBack);
}

void ActionNode::RemoveAllAction(bool sendCallBack) {
    const Ref<DisplayNode> keepAlive = Self();
    // Walks a copy, because each removal changes the list.
    for (const Running& running : std::vector(actions_)) RemoveAction(running.action, sendCallBack);
}

void ActionNode::UpdateAction(float deltaTime) {
    // Callbacks wait until every action has stepped, so that one they start first moves in the next frame.
    std::vector<Ref<ActionBase>> ended;
    // Uses an index and a reference of its own, since onUpdate may add or remove actions and so
    // move the list's storage.
    for (size_t i = 0; i < actions_.size(); ++i) {
        const Ref<ActionBase> action = actions_[i].action;
        // Stays true if onUpdate throws, which ends the action.
        bool isOver = true;
        try {
            action->onUpdate(*this, deltaTime);
            isOver = action->IsEnd();
        } catch (...) {
            LogFailure("The " + action->GetActionType());
        }
        if (isOver) ended.push_back(action);
    }
    for (const Ref<ActionBase>& action : ended) RemoveAction(action, true);
}

void ActionNode::Dispose() {
    const Ref<DisplayNode> keepAlive = Self();
    RemoveAllAction(false);
    DisplayNode::Dispose();
}

}  // namespace tarvex::ui
