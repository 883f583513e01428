#pragma once

#include <functional>
#include <string>

#include "game/protocol/callbacks.h"
#include "game/session/session_host.h"
#include "net/ice/exceptions.h"

// What the service stubs have in common. A stub is a set of static functions, for the frame thread, each of which
// queues one request and returns at once. Its handler gets the result; a failure goes to the session and the handler is
// not called. A handler must be given unless a comment says that it is optional. `InitSession` and `Load` are steps of
// the login.

namespace tarvex::data {
class FormationDetail;
}

namespace tarvex::rpc {

/// Gets one side of a fight. Always optional.
using LineUpCallback = std::function<void(const Ref<data::FormationDetail>& side)>;
using TextCallback = std::function<void(const std::string& text)>;
/// A script's function, which the replay of a battle calls when it ends.
using ReplayCallback = Ref<Callable>;

}  // namespace tarvex::rpc
