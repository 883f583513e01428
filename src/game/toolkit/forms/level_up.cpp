#include "game/toolkit/forms/level_up.h"

#include "app/lua/lua_support.h"
#include "game/toolkit/forms/script_windows.h"
#include "game/toolkit/toolkit_events.h"

namespace tarvex::ui {
namespace {

using Table = Ref<lua::LuaTable>;

struct LevelUpWindows {
    int mOldLevel = 0;
    int mNewLevel = 0;
    Table guideUI;
    Table playerUI;
};

LevelUpWindows& Live() {
    LevelUpWindows& windows = Singleton<LevelUpWindows>::Get();
    if (windows.guideUI && windows.guideUI->IsGone()) windows.guideUI = {};
    // A popup that a touch has closed must not swallow the next back key.
    if (windows.playerUI && (windows.playerUI->IsGone() || !IsWindowOpen(windows.playerUI))) windows.playerUI = {};
    return windows;
}

}  // namespace

void LevelUp::ShowGuide(int oldLevel, int newLevel) {
    LevelUpWindows& windows = Live();
    windows.mOldLevel = oldLevel;
    windows.mNewLevel = newLevel;
    if (windows.guideUI) {
        CallIfPresent(windows.guideUI, "UpdataUI", {oldLevel, newLevel});
    } else {
        windows.guideUI = lua::AsTable(
            app::LuaSupport::CallLuaClassStaticMethod("script.common.RoleLevelUpGuide", "Show", {oldLevel, newLevel}));
    }
    if (windows.guideUI && !windows.guideUI->Get("showSelf").Boolean()) ShowLevelUp();
    ToolkitEvents::Instance().LevelUpShown();
}

void LevelUp::ShowLevelUp() {
    LevelUpWindows& windows = Live();
    const Table guide = std::exchange(windows.guideUI, nullptr);

    if (!windows.playerUI && guide && guide->GetFunction("ShowLevelUp"))
        windows.playerUI = lua::AsTable(guide->CallMethod("ShowLevelUp"));
    if (!windows.playerUI) return;
    CallIfPresent(windows.playerUI, "ShowUpdate", {windows.mOldLevel, windows.mNewLevel});
    if (guide) CallIfPresent(guide, "Close");
}

bool LevelUp::IsOpen() {
    return Live().guideUI || Live().playerUI;
}

bool LevelUp::OnKeyUp(engine::Key keyNum) {
    if (const Table guide = Live().guideUI) {
        if (!SendKey(guide, keyNum)) return false;
        if (Live().guideUI) ShowLevelUp();
        return true;
    }
    if (!Live().playerUI || !SendKey(Live().playerUI, keyNum)) return false;
    if (keyNum == engine::Key::Escape) Live().playerUI = {};
    return true;
}

}  // namespace tarvex::ui
