#pragma once

namespace tarvex::ui {

/// The scripts' class of this name. Native code uses what lies behind it: `LevelUp`, `showHelpUI` and `HighlightRow`.
struct PlayerLevelUpUI {
    static void Describe();
};

}  // namespace tarvex::ui
