/*
 * Holds the last pair of levels, a guide and a popup, both windows of scripts, and leads from the
 * one to the other. ShowGuide opens or updates the guide, and goes straight on to the popup if the
 * guide does not show itself; otherwise a key release can do so. While a guide is held, the popup
 * hears no keys.
 */
#include "game/toolkit/forms/level_up.h"

#include "core/util/singleton.h"
#include "game/toolkit/forms/child_window.h"
#include "game/toolkit/toolkit_events.h"

namespace tarvex::ui {
namespace {

struct LevelUpWindows {
    int mOldLevel = 0;
    int mNewLevel = 0;
    Script guideUI;
    ChildWindow playerUI;
};

LevelUpWindows& Live() {
    LevelUpWindows& windows = Singleton<LevelUpWindows>::Get();
    if (windows.guideUI && windows.guideUI.Table()->IsGone()) windows.guideUI = {};
    return windows;
}

}  // namespace

void LevelUp::ShowGuide(int oldLevel, int newLevel) {
    LevelUpWindows& windows = Live();
    windows.mOldLevel = oldLevel;
    windows.mNewLevel = newLevel;
    if (windows.guideUI) {
        windows.guideUI.Notify("UpdataUI", oldLevel, newLevel);
    } else {
        windows.guideUI = Script::Module("script.common.RoleLevelUpGuide").Call("Show", oldLevel, newLevel);
    }
    if (windows.guideUI && !windows.guideUI.Get("showSelf").Boolean()) ShowLevelUp();
    ToolkitEvents::Instance().LevelUpShown();
}

void LevelUp::ShowLevelUp() {
    LevelUpWindows& windows = Live();
    // Taken out first, so that IsOpen and OnKeyUp no longer see a guide while its script runs.
    const Script guide = std::exchange(windows.guideUI, {});

    Script popup = windows.playerUI.Table();
    if (!popup) popup = guide.Notify("ShowLevelUp");
    if (popup) {
        windows.playerUI = Value(popup.Table());
        popup.Notify("ShowUpdate", windows.mOldLevel, windows.mNewLevel);
    }
    guide.Notify("Close");
}

bool LevelUp::IsOpen() {
    return Live().guideUI || Live().playerUI;
}

bool LevelUp::OnKeyUp(engine::Key keyNum) {
    if (const Script guide = Live().guideUI) {
        if (!guide.Table()->GetFunction("OnKeyUp")) return false;
        guide.Notify("OnKeyUp", static_cast<int>(keyNum));
        // The guide's handler may have gone on to the popup itself, which leaves guideUI empty.
        if (Live().guideUI) ShowLevelUp();
        return true;
    }
    const ChildWindow popup = Live().playerUI;
    if (!popup.HearsKeys() || !popup.OnKeyUp(keyNum)) return false;
    // Let go on Escape, so the next level-up asks the guide for a new popup.
    if (keyNum == engine::Key::Escape) Live().playerUI = {};
    return true;
}

}  // namespace tarvex::ui
