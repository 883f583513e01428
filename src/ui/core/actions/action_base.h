#pragma once

#include <string>

#include "core/reflection/object.h"
#include "core/util/multicast.h"
#include "core/util/ref.h"

namespace tarvex::ui {

class ActionNode;

/// Something that a node does over time. An action runs once, on one node.
class ActionBase : public Object {
public:
    using FinishEvent = Multicast<const Ref<ActionNode>&>;

    /// Raised at most once, with the node, when the action ends or is removed with its callback.
    FinishEvent ActionFinishCallBack;

    /// A node runs one action of each type at a time.
    virtual std::string GetActionType() const = 0;
    virtual bool IsEnd() const { return mIsEnd; }

    virtual void onStart(ActionNode& /*unit*/) {}
    virtual void onUpdate(ActionNode& /*unit*/, float /*deltaTime*/) {}
    virtual void onStop(ActionNode& unit, bool sendCallBack);

protected:
    bool mIsEnd = false;
};

}  // namespace tarvex::ui
