#include "platform/device/device_keys.h"

#include <set>

#include "platform/device/answers.h"
#include "platform/engine/engine.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/input_focus.h"

namespace tarvex::device {
namespace {

using engine::Input;
using engine::Key;

// Without Home: on a phone, that key ends the game.
constexpr std::pair<Key, const char*> kKeyNames[] = {
    {Key::Escape, "KEYCODE_ESCAPE"},    {Key::Return, "KEYCODE_ENTER"},   {Key::Space, "KEYCODE_DPAD_CENTER"},
    {Key::Up, "KEYCODE_DPAD_UP"},       {Key::Down, "KEYCODE_DPAD_DOWN"}, {Key::Left, "KEYCODE_DPAD_LEFT"},
    {Key::Right, "KEYCODE_DPAD_RIGHT"},
};

class KeyForwarder {
public:
    /// Runs before a frame's input is taken, so it sees that of the frame before.
    void operator()() {
        for (const auto& [key, name] : kKeyNames) {
            if (Input::KeyWentDown(key) && !wasTyping_ && held_.insert(key).second)
                Answer(kSdkReceiver, "OnKeyDownAndroid", name);
            if (Input::KeyWentUp(key) && held_.erase(key) > 0) Answer(kSdkReceiver, "OnKeyUpAndroid", name);
        }
        wasTyping_ = engine::InputFocus::IsTyping();
    }

private:
    std::set<Key> held_;
    bool wasTyping_ = false;
};

}  // namespace

void ForwardKeys(engine::Engine& engine) {
    engine.onPollEvents.Add(KeyForwarder());
}

}  // namespace tarvex::device
