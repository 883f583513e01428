#pragma once

#include <optional>
#include <span>
#include <string>
#include <variant>

#include "platform/engine/input/key.h"
#include "platform/engine/math.h"

namespace tarvex::engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

/// A finger on the screen, or one lifted in this frame.
struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vec2 position{0};
    Vec2 delta{0};            ///< Movement since the last frame.
    Vec2 start{0};            ///< Where it came down.
    bool hadStrayed = false;  ///< Before this frame.

    bool IsTouching() const { return phase != TouchPhase::Ended && phase != TouchPhase::Canceled; }
    /// Whether it has been farther from its start than a finger slips in a tap.
    bool HasStrayed() const;
};

/// The mouse counts as a finger while its left button is held; moved without the button it only moves the pointer.
struct PointerEvent {
    enum class Kind { Down, Move, Up, Cancel };
    static constexpr int kMouse = -1;

    Kind kind = Kind::Move;
    Vec2 position{0};
    int finger = kMouse;
};

/// The right or middle mouse button. These are no fingers: they only count as a press or release of anything.
struct SideButtonEvent {
    bool down = true;
};

struct KeyEvent {
    Key key = Key::None;
    bool down = true;  ///< Sent again while a held key repeats.
};

struct TextEvent {
    std::string text;
};

/// What an input method has gathered so far; empty when it has been given up. A `TextEvent` ends it too.
struct CompositionEvent {
    std::string text;
};

struct ScrollEvent {
    float notches = 0;  ///< Positive away from the user.
};

using InputEvent = std::variant<PointerEvent, SideButtonEvent, KeyEvent, TextEvent, CompositionEvent, ScrollEvent>;

/// What the player does in this frame. Positions are pixels from the bottom-left corner.
/// The window and anything that stands in for the player post events; they show from the next frame on. A press, a
/// drag's begin, the rest of it and the release never share a frame, so code that polls misses none of them. Frame
/// thread only.
class Input {
public:
    static void Post(InputEvent event);
    /// Posts a press and a release.
    static void PostTap(Vec2 position);
    static void PostKeyStroke(Key key);
    /// The earliest `Time::UnscaledNow` at which the player can have done what this frame shows. When frames are slow,
    /// quick taps wait long for their turn.
    static double MadeAt();

    /// The pointer is the mouse or the first finger down.
    static Vec2 PointerPosition();
    static bool PointerWentDown();
    static bool PointerWentUp();
    /// Its touch has ended without a release.
    static bool PointerWasCanceled();
    static bool IsPointerHeld();
    /// Any finger or mouse button. A cancelled touch is no release.
    static bool AnyPress();
    static bool AnyRelease();

    /// In the order in which the fingers came down.
    static std::span<const Touch> Touches();
    static int TouchCount();
    /// Throws when there is no such touch.
    static Touch TouchAt(int index);

    static bool KeyWentDown(Key key);
    static bool KeyWentUp(Key key);
    static bool IsKeyHeld(Key key);
    /// The keys that went down in this frame, in order.
    static std::span<const Key> KeysDown();

    /// The characters typed in this frame, with '\b' for backspace and '\n' for return.
    static const std::string& TypedText();
    /// The text that the input method is still putting together.
    static const std::string& Composition();
    /// Where the input method shows its candidates; nothing leaves that to the system.
    static std::optional<Vec2> CompositionPoint();
    static void SetCompositionPoint(std::optional<Vec2> point);
    static float Scroll();

private:
    friend class Engine;

    static void Reset();
    static void BeginFrame();
};

}  // namespace tarvex::engine
