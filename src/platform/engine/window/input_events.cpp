/*
 * Turns the events of SDL into those of the engine and posts them to Input. PostInputEvent picks a
 * helper by the event's type. Pointer positions pass through the placement, from window to screen
 * coordinates, and key codes through KeyOf. Nothing is remembered from one event to the next.
 */
#include "platform/engine/window/input_events.h"

#include <algorithm>

#include <SDL_events.h>

#include "core/text/strings.h"
#include "platform/engine/input/input.h"
#include "platform/engine/window/window.h"

namespace tarvex::engine {
namespace {

using Kind = PointerEvent::Kind;

// SDL gives a key that has an ASCII character the code of that character, so KeyOf takes codes up
// to here over unchanged. The values of Key must agree with ASCII in this range.
constexpr SDL_Keycode kLastAscii = 127;

constexpr struct {
    SDL_Keycode native;
    Key key;
} kNamedKeys[] = {
    {SDLK_AC_BACK, Key::Escape},
    {SDLK_KP_ENTER, Key::KeypadEnter},
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_RIGHT, Key::Right},
    {SDLK_LEFT, Key::Left},
    {SDLK_INSERT, Key::Insert},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::PageDown},
    {SDLK_RSHIFT, Key::RightShift},
    {SDLK_LSHIFT, Key::LeftShift},
    {SDLK_RCTRL, Key::RightControl},
    {SDLK_LCTRL, Key::LeftControl},
    {SDLK_RALT, Key::RightAlt},
    {SDLK_LALT, Key::LeftAlt},
    {SDLK_APPLICATION, Key::Menu},
};

Key KeyOf(SDL_Keycode native) {
    if (native <= kLastAscii) return static_cast<Key>(native);
    // Both enumerations must number F1 to F12 without gaps: SDLK_F3 lies 2 after SDLK_F1 and so
    // becomes Key::F1 + 2.
    if (native >= SDLK_F1 && native <= SDLK_F12) return static_cast<Key>(static_cast<int>(Key::F1) + native - SDLK_F1);
    for (const auto& named : kNamedKeys)
        if (named.native == native) return named.key;
    return Key::None;
}

/// On one line, since a line break is the return key, which would end most entries.
void PostClipboard() {
    std::string text(Trim(Window::ClipboardText()));
    // The cast matters where char is signed: the bytes of a UTF-8 character beyond ASCII would be
    // negative there, count as less than a space and be wiped out.
    std::ranges::replace_if(text, [](char byte) { return static_cast<uint8_t>(byte) < ' '; }, ' ');
    Input::Post(TextEvent{text});
}

void PostKey(const SDL_KeyboardEvent& event) {
    const bool isDown = event.state == SDL_PRESSED;
    const Key key = KeyOf(event.keysym.sym);
    // SDL repeats the press of a key that is held, and the repeats are posted as well. With Ctrl+V
    // the key goes out first and the pasted text after it.
    if (key != Key::None) Input::Post(KeyEvent{key, isDown});
    if (isDown && event.keysym.sym == SDLK_v && event.keysym.mod & KMOD_CTRL) PostClipboard();
}

void PostMouse(Kind kind, int x, int y, const ScreenPlacement& placement) {
    Input::Post(PointerEvent{kind, placement.ToScreen(Vec2(x, y))});
}

void PostButton(const SDL_MouseButtonEvent& event, const ScreenPlacement& placement) {
    const bool down = event.state == SDL_PRESSED;
    if (event.button == SDL_BUTTON_LEFT) PostMouse(down ? Kind::Down : Kind::Up, event.x, event.y, placement);
    if (event.button == SDL_BUTTON_RIGHT || event.button == SDL_BUTTON_MIDDLE) Input::Post(SideButtonEvent{down});
}

void PostFinger(Kind kind, const SDL_TouchFingerEvent& event, const ScreenPlacement& placement) {
    // SDL's finger ids have 64 bits. The mask keeps the low 31, so the result fits an int and is
    // not negative.
    const int finger = static_cast<int>(event.fingerId & INT32_MAX);
    // SDL gives a finger's place as a fraction of the window: 0.25 in a window 800 wide is 200,
    // which ToScreen can then convert like a mouse position.
    Input::Post(PointerEvent{kind, placement.ToScreen(Vec2(event.x, event.y) * placement.windowSize), finger});
}

}  // namespace

void PostInputEvent(const SDL_Event& event, const ScreenPlacement& placement) {
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: return PostButton(event.button, placement);
        case SDL_MOUSEMOTION: return PostMouse(Kind::Move, event.motion.x, event.motion.y, placement);
        case SDL_MOUSEWHEEL: return Input::Post(ScrollEvent{event.wheel.preciseY});
        case SDL_FINGERDOWN: return PostFinger(Kind::Down, event.tfinger, placement);
        case SDL_FINGERMOTION: return PostFinger(Kind::Move, event.tfinger, placement);
        case SDL_FINGERUP: return PostFinger(Kind::Up, event.tfinger, placement);
        case SDL_KEYDOWN:
        case SDL_KEYUP: return PostKey(event.key);
        case SDL_TEXTEDITING: return Input::Post(CompositionEvent{event.edit.text});
        case SDL_TEXTINPUT: return Input::Post(TextEvent{event.text.text});
    }
}

}  // namespace tarvex::engine
