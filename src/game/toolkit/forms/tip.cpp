/*
 * Shows short notices in two ways. `Toast` builds a native widget and puts it on the alert layer,
 * while the bubble tips pass their arguments on to script functions. The newest toast is
 * remembered so that the next one can take its place.
 */
#include "game/toolkit/forms/tip.h"

#include "app/lua/tarvex_lua_engine.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/util/singleton.h"
#include "game/toolkit/forms/toasts.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::ui {
namespace {

// The reference is weak, so it does not keep a toast alive that has removed itself. `Lock` then
// gives null and there is nothing to replace.
Weak<VxUICacheToast>& CurrentToast() {
    return Singleton<Weak<VxUICacheToast>>::Get();
}

void CallScript(std::string_view path, const std::string& msg, int fontsize, std::optional<Point2D> pos,
                uint32_t color) {
    app::TarvexLuaEngine::Lua()->GetFunction(path)->Call({msg, fontsize, ToValue(pos), ToValue(color)});
}

}  // namespace

void Tip::Describe() {
    Class<Tip>("Tip")
        .StaticMethod("Toast", &Tip::Toast)
        .Defaults(DELAY_SECS, 0.0f, 0.0f)
        .StaticMethod("Dispose", &Tip::Dispose)
        .StaticMethod("BubbleTips", &Tip::BubbleTips)
        .StaticMethod("BubbleTipsSpecial", &Tip::BubbleTipsSpecial);
}

void Tip::Toast(const std::string& msg, float delay, float x, float y) {
    // Returns before the old notice is touched, so an empty text leaves it on the screen.
    if (msg.empty()) return;
    try {
        if (const auto last = CurrentToast().Lock()) last->RemoveFromParent(true);
        const auto toast = MakeRef<VxUICacheToast>();
        // Remembered before `Show`, so that a toast which fails there can still be removed by the
        // next call.
        CurrentToast() = toast;
        VxUISystem::AddToAlertLayer(toast);
        toast->Show(msg, delay, x, y);
    } catch (const Exception& error) {
        EngineLog::Error(error.what());
    }
}

void Tip::Dispose() {
    CurrentToast() = {};
}

void Tip::BubbleTips(const std::string& msg, int fontsize, std::optional<Point2D> pos, uint32_t color) {
    CallScript("BubbleTips.ShowText", msg, fontsize, pos, color);
}

void Tip::BubbleTipsSpecial(const std::string& msg, int fontsize, std::optional<Point2D> pos, uint32_t color) {
    CallScript("BubbleTips.SpecialShowText", msg, fontsize, pos, color);
}

}  // namespace tarvex::ui
