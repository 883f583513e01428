#include "ui/core/actions/action_base.h"

#include <vector>

#include "ui/core/actions/action_node.h"

namespace tarvex::ui {

void ActionBase::onStop(ActionNode& unit, bool sendCallBack) {
    // The handlers leave the event before they run: one that stops this action again must not be called again.
    std::vector<FinishEvent::Handler> handlers;
    if (sendCallBack) ActionFinishCallBack.ForEach([&](const auto& handler) { handlers.push_back(handler); });
    ActionFinishCallBack.Clear();
    if (handlers.empty()) return;
    const Ref<ActionNode> node = RefTo(&unit);
    for (const auto& handler : handlers) handler(node);
}

}  // namespace tarvex::ui
