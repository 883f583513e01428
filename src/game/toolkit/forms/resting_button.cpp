#include "game/toolkit/forms/resting_button.h"

#include "core/util/singleton.h"
#include "platform/engine/input/input.h"
#include "platform/engine/time.h"

namespace tarvex::ui {
namespace {

using engine::Time;

constexpr double kRestSeconds = 0.4;

/// The latest is enough, since both halves of a double tap hit the same button.
struct RestingButton {
    Weak<DisplayNode> button;
    double wakesAt = 0;
};

}  // namespace

void LetRest(const Ref<DisplayNode>& button) {
    Singleton<RestingButton>::Get() = {button, Time::UnscaledNow() + kRestSeconds};
}

bool IsResting(const Ref<DisplayNode>& button) {
    const auto& latest = Singleton<RestingButton>::Get();
    return latest.button.Lock() == button && engine::Input::MadeAt() < latest.wakesAt;
}

}  // namespace tarvex::ui
