/*
 * Pushes hand-made SDL events into the queue and checks what Input, an open TextEntry, the
 * entities and the loop make of them. Send queues one event and runs frames at once, so the
 * expectation after it sees that event already handled. A button or finger stays down from one
 * Send to the next, so the order of the calls matters.
 */
#include <SDL_events.h>

#include "platform/engine/input/input.h"
#include "platform/engine/input/text_entry.h"
#include "platform/engine/scene/entity.h"
#include "support/drawing/drawing_fixture.h"

namespace tarvex::engine {
namespace {

struct Sleeper : Component {
    void OnPause(bool paused) override { asleep = paused; }

    bool asleep = false;
};

/// What a virtual desktop cannot send.
class SystemEvents : public test::DrawingTest {
protected:
    SystemEvents() : DrawingTest(200, 100) {}

    void Send(SDL_Event event) {
        SDL_PushEvent(&event);
        RunFrames();
    }
};

TEST_F(SystemEvents, BecomeTouchesButtonsAndCompositions) {
    // SDL gives finger positions as fractions from the top left corner, while Input counts pixels
    // from the bottom left: 0.25 * 200 = 50 and (1 - 0.25) * 100 = 75.
    Send({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 3, .x = 0.25f, .y = 0.25f}});
    EXPECT_EQ(Input::TouchAt(0).position, Vec2(50, 75));
    Send({.tfinger = {.type = SDL_FINGERUP, .fingerId = 3, .x = 0.5f, .y = 0.25f}});
    EXPECT_TRUE(Input::AnyRelease() && Input::TouchAt(0).delta == Vec2(50, 0));

    Send({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_RIGHT, .state = SDL_PRESSED}});
    EXPECT_TRUE(Input::AnyPress() && !Input::AnyRelease() && !Input::IsPointerHeld());

    Send({.edit = {.type = SDL_TEXTEDITING, .text = {'s', 'h', 'u'}}});
    EXPECT_EQ(Input::Composition(), "shu");
}

TEST_F(SystemEvents, PasteOnOneLine) {
    const Ref<TextEntry> code = TextEntry::Open("蜀");
    Window::SetClipboardText(" 7F\t3A\n");
    // Only the press with Ctrl may paste; the bare V must add nothing. The entry has one line, so
    // the outer blanks go and the tab becomes a space.
    for (const Uint16 modifier : {KMOD_LCTRL, KMOD_NONE})
        Send({.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED, .keysym = {.sym = SDLK_v, .mod = modifier}}});
    EXPECT_EQ(code->Text(), "蜀7F 3A");
    EXPECT_TRUE(code->IsOpen());
}

TEST_F(SystemEvents, LetGoOfTheMouseAsItsWindowVanishes) {
    for (const Uint8 vanishing : {SDL_WINDOWEVENT_HIDDEN, SDL_WINDOWEVENT_MINIMIZED}) {
        Send({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .state = SDL_PRESSED}});
        EXPECT_TRUE(Input::IsPointerHeld());
        Send({.window = {.type = SDL_WINDOWEVENT, .event = vanishing}});
        // The held button must be dropped without counting as a release, or code that waits for
        // one would take it for a finished click.
        EXPECT_FALSE(Input::IsPointerHeld() || Input::PointerWentUp() || Input::AnyRelease());
    }
}

TEST_F(SystemEvents, PauseResumeAndQuit) {
    const Sleeper& sleeper = Entity::Create("Sleeper").Add<Sleeper>();
    Send({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_MINIMIZED}});
    EXPECT_TRUE(sleeper.asleep);
    Send({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_RESTORED}});
    EXPECT_FALSE(sleeper.asleep || loop.WantsToQuit());
    Send({.type = SDL_QUIT});
    EXPECT_TRUE(loop.WantsToQuit());
}

}  // namespace
}  // namespace tarvex::engine
