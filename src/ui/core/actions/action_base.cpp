#include "ui/core/actions/action_base.h"

#include <utility>

#include "ui/core/actions/action_node.h"

namespace tarvex::ui {

void ActionBase::onStop(ActionNode& unit, bool sendCallBack) {
    auto finish = std::exchange(ActionFinishCallBack, {});
    if (sendCallBack) finish(RefOf(&unit));
}

}  // namespace tarvex::ui
