/*
 * Turns posted events into a picture of the input that holds still for a whole frame. `Post` only
 * queues; `BeginFrame` clears what belonged to the last frame and applies events from the front
 * until one refuses, which then waits with everything behind it, so the order is kept. The getters
 * read the shared `InputState`, which the engine resets when it starts. An `Apply` that returns
 * false must not have changed anything, because the same event is applied again in the next frame.
 */
#include "platform/engine/input/input.h"

#include <algorithm>
#include <deque>
#include <vector>

#include "core/util/error.h"
#include "core/util/singleton.h"
#include "platform/engine/time.h"

namespace tarvex::engine {
namespace {

/// The pixels that a finger may move in a tap.
constexpr float kLongestSlip = 20;

bool Has(const std::vector<Key>& keys, Key key) {
    return std::ranges::find(keys, key) != keys.end();
}

/// Each Apply returns false for an event that has to wait for the next frame.
struct InputState {
    struct Posted {
        InputEvent event;
        double madeAt = 0;
    };

    std::deque<Posted> queue;
    /// What is posted now has been made since then.
    double lastTaken = 0;
    // The time stamp of the event applied last, or the start of the frame if none was.
    double madeAt = 0;
    std::vector<Touch> touches;
    Vec2 pointer{0};
    // Set from the press to the release of the finger that moves the pointer. Other fingers change
    // only their own touch.
    std::optional<int> pointerFinger;
    bool pointerWentDown = false;
    /// In this frame.
    std::optional<TouchPhase> pointerEnd;
    bool sideButtonWentDown = false;
    bool sideButtonWentUp = false;
    std::vector<Key> held;
    std::vector<Key> wentDown;
    std::vector<Key> wentUp;
    std::string typed;
    std::string composition;
    std::optional<Vec2> compositionPoint;
    float scroll = 0;

    // What lasts longer than a frame stays: held keys, the composition and its point, the pointer
    // and the fingers still down. A lifted touch is dropped only now, so it was listed for the
    // whole frame of its release.
    void ForgetLastFrame() {
        std::erase_if(touches, [](const Touch& touch) { return !touch.IsTouching(); });
        for (Touch& touch : touches) {
            // Has to come before this frame's events, so that `Apply` can tell a drag that began
            // earlier from one that begins now.
            touch.hadStrayed = touch.HasStrayed();
            touch.phase = TouchPhase::Stationary;
            touch.delta = Vec2(0);
        }
        pointerWentDown = sideButtonWentDown = sideButtonWentUp = false;
        pointerEnd.reset();
        wentDown.clear();
        wentUp.clear();
        typed.clear();
        scroll = 0;
    }

    bool Apply(const PointerEvent& event) {
        const auto touch = std::ranges::find(touches, event.finger, &Touch::finger);
        if (touch == touches.end()) return ApplyWithoutTouch(event);
        // A press and a release are each seen where they happened.
        if (touch->phase == TouchPhase::Began || !touch->IsTouching()) return false;
        // A quick drag is seen to begin, and then to go on: a list that takes it over from a row moves only from there.
        const bool mayGoOn = touch->hadStrayed && event.kind == PointerEvent::Kind::Move;
        // Say a finger comes down at 0 and moves to 10, 30 and 60 before it lifts. After the
        // press, one frame takes 10 and 30, which passes the limit of 20, so 60 waits. The next
        // frame takes 60 and any further moves, and the release waits for the one after.
        if (touch->HasStrayed() && touch->phase == TouchPhase::Moved && !mayGoOn) return false;

        if (event.position != touch->position) touch->phase = TouchPhase::Moved;
        // Adds up, since several moves can be applied in one frame.
        touch->delta += event.position - touch->position;
        touch->position = event.position;
        if (event.kind == PointerEvent::Kind::Up) touch->phase = TouchPhase::Ended;
        if (event.kind == PointerEvent::Kind::Cancel) touch->phase = TouchPhase::Canceled;
        if (pointerFinger != event.finger) return true;

        pointer = event.position;
        // The pointer counts as no longer held in the very frame of its release; `pointerEnd`
        // keeps how it ended.
        if (!touch->IsTouching()) {
            pointerFinger.reset();
            pointerEnd = touch->phase;
        }
        return true;
    }

    bool ApplyWithoutTouch(const PointerEvent& event) {
        // Keeps the pointer where it was released until the next frame, for a hovering mouse as
        // well as for a new press.
        if (pointerEnd) return false;
        if (!pointerFinger) pointer = event.position;
        // A move without a press has already done its work above, and a stray release is used up
        // without effect.
        if (event.kind != PointerEvent::Kind::Down) return true;
        // Only a finger that comes down alone becomes the pointer. If the first of two lifts, the
        // other does not take over, and neither does a third that joins it.
        if (touches.empty()) {
            pointerFinger = event.finger;
            pointerWentDown = true;
        }
        touches.push_back({.finger = event.finger, .position = event.position, .start = event.position});
        return true;
    }

    bool Apply(const SideButtonEvent& event) {
        if (sideButtonWentDown || sideButtonWentUp) return false;
        (event.down ? sideButtonWentDown : sideButtonWentUp) = true;
        return true;
    }

    bool Apply(const KeyEvent& event) {
        // A key that went down in this frame goes up in a later one, and the other way round, so a
        // quick stroke shows as both.
        if (Has(event.down ? wentUp : wentDown, event.key)) return false;
        if (!event.down) {
            if (std::erase(held, event.key) > 0) wentUp.push_back(event.key);
            return true;
        }
        // A repeat is no new press but still types: Backspace with two repeats in one frame goes
        // down once and adds '\b' three times.
        if (!Has(held, event.key)) {
            held.push_back(event.key);
            wentDown.push_back(event.key);
        }
        if (event.key == Key::Backspace) typed += '\b';
        if (event.key == Key::Return || event.key == Key::KeypadEnter) typed += '\n';
        return true;
    }

    bool Apply(const TextEvent& event) {
        typed += event.text;
        composition.clear();
        return true;
    }

    bool Apply(const CompositionEvent& event) {
        composition = event.text;
        return true;
    }

    bool Apply(const ScrollEvent& event) {
        scroll += event.notches;
        return true;
    }
};

InputState& State() {
    return Singleton<InputState>::Get();
}

bool AnyTouch(TouchPhase phase) {
    return std::ranges::count(State().touches, phase, &Touch::phase) > 0;
}

}  // namespace

// Stays true once the finger has strayed, even if it returns to its start. Exactly 20 pixels is
// still a tap.
bool Touch::HasStrayed() const {
    return hadStrayed || glm::distance(position, start) > kLongestSlip;
}

void Input::Post(InputEvent event) {
    // The exact moment is unknown, so the event gets the earliest possible one, the last time the
    // queue was taken. If that was at 1.0, an event posted at 1.02 is stamped 1.0.
    State().queue.push_back({std::move(event), State().lastTaken});
}

// The release refuses to share a frame with the press, so a tap takes at least two frames to show.
void Input::PostTap(Vec2 position) {
    Post(PointerEvent{PointerEvent::Kind::Down, position});
    Post(PointerEvent{PointerEvent::Kind::Up, position});
}

void Input::PostKeyStroke(Key key) {
    Post(KeyEvent{key, true});
    Post(KeyEvent{key, false});
}

double Input::MadeAt() {
    return State().madeAt;
}

Vec2 Input::PointerPosition() {
    return State().pointer;
}
bool Input::PointerWentDown() {
    return State().pointerWentDown;
}
bool Input::PointerWentUp() {
    return State().pointerEnd == TouchPhase::Ended;
}
bool Input::PointerWasCanceled() {
    return State().pointerEnd == TouchPhase::Canceled;
}
bool Input::IsPointerHeld() {
    return State().pointerFinger.has_value();
}
bool Input::AnyPress() {
    return State().sideButtonWentDown || AnyTouch(TouchPhase::Began);
}

bool Input::AnyRelease() {
    return State().sideButtonWentUp || AnyTouch(TouchPhase::Ended);
}

// A view into the state, not a copy: the next `BeginFrame` changes or removes what it shows.
std::span<const Touch> Input::Touches() {
    return State().touches;
}
int Input::TouchCount() {
    return static_cast<int>(State().touches.size());
}

Touch Input::TouchAt(int index) {
    return At(State().touches, index);
}

bool Input::KeyWentDown(Key key) {
    return Has(State().wentDown, key);
}
bool Input::KeyWentUp(Key key) {
    return Has(State().wentUp, key);
}
bool Input::IsKeyHeld(Key key) {
    return Has(State().held, key);
}
std::span<const Key> Input::KeysDown() {
    return State().wentDown;
}
const std::string& Input::TypedText() {
    return State().typed;
}
const std::string& Input::Composition() {
    return State().composition;
}

std::optional<Vec2> Input::CompositionPoint() {
    return State().compositionPoint;
}

void Input::SetCompositionPoint(std::optional<Vec2> point) {
    State().compositionPoint = point;
}

float Input::Scroll() {
    return State().scroll;
}

// Drops queued events too, so nothing posted before an engine starts reaches its first frame.
void Input::Reset() {
    State() = {};
}

void Input::BeginFrame() {
    InputState& state = State();
    state.ForgetLastFrame();
    state.madeAt = state.lastTaken = Time::UnscaledNow();
    const auto apply = [&](const auto& event) { return state.Apply(event); };
    // Only the front is tried, so a waiting release also holds back a key stroke posted after it.
    while (!state.queue.empty() && std::visit(apply, state.queue.front().event)) {
        state.madeAt = state.queue.front().madeAt;
        state.queue.pop_front();
    }
}

}  // namespace tarvex::engine
