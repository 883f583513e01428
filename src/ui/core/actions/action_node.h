#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ui/core/actions/action_base.h"
#include "ui/core/display/display_node.h"

namespace tarvex::ui {

/// A display node that advances timed actions in its update, at most one of each type. An action has already left
/// the node when its finish callback runs, so the callback may start another of the same type. One that fails has
/// ended.
class ActionNode : public DisplayNode {
public:
    ActionNode() : DisplayNode("ActionNode") {}

    /// Replaces a running action of the same type, without that one's callback. Throws on a disposed node.
    virtual void AddAction(const Ref<ActionBase>& action);
    virtual void StartAction(const std::string& actionType, const Ref<ActionBase>& action);
    virtual std::string ParseActionType(const Ref<ActionBase>& action) const { return action->GetActionType(); }

    /// Whether an action of this action's type is running.
    bool HasAction(const Ref<ActionBase>& action) const { return HasAction(ParseActionType(action)); }
    bool HasAction(std::string_view actionType) const { return static_cast<bool>(Find(actionType)); }

    /// Stops that very action; another one of its type keeps running.
    void RemoveAction(const Ref<ActionBase>& action, bool sendCallBack);
    void RemoveAction(std::string_view actionType, bool sendCallBack);
    void RemoveAllAction(bool sendCallBack);

    virtual void UpdateAction(float deltaTime);
    void Update(float deltaTime) override { UpdateAction(deltaTime); }
    void Dispose() override;

private:
    struct Running {
        std::string type;
        Ref<ActionBase> action;
    };

    Ref<ActionBase> Find(std::string_view actionType) const;

    std::vector<Running> actions_;
};

}  // namespace tarvex::ui
