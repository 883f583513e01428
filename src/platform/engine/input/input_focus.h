#pragma once

#include "core/util/multicast.h"
#include "platform/engine/math.h"

namespace tarvex::engine {

/// Keeps from the game what the player does to a tool in front of it, and what he types into a field. The game asks
/// before it takes a press or a key. Whatever shows tools or fields of its own answers through the events. Frame thread
/// only.
class InputFocus {
public:
    static InputFocus& Instance();

    /// Sets the flag if a tool covers that point of the screen.
    Multicast<Vec2, bool&> CoversPoint;
    /// Sets the flag if the player is typing.
    Multicast<bool&> TakesKeys;

    /// Whether the pointer was pressed on a tool, from the press to the release.
    static bool IsOnTool() { return Instance().onTool_; }
    static bool IsTyping();

private:
    friend class PointerRouter;

    void FollowPointer();

    bool onTool_ = false;
};

}  // namespace tarvex::engine
