#include "zone/model/messages/message.h"

#include <atomic>

#include "core/util/singleton.h"
#include "zone/model/messages/message_body.h"

namespace tarvex::zone {

namespace {

// Atomic because a session's read thread creates actions too.
constinit std::atomic<int32_t> Inxexer{0};

int32_t NextActionId() {
    const int32_t id = Inxexer.fetch_add(1, std::memory_order_relaxed);
    if (id == 0) OnResetSingletons([] { Inxexer = 0; });
    return id;
}

}  // namespace

Action::Action() : BattleMessage(NextActionId()) {}

TARVEX_EXTERNAL_FIELDS(ObjectEvent, object_id)

}  // namespace tarvex::zone
