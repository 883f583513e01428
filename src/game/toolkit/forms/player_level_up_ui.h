#pragma once

#include <string>

#include "core/reflection/value.h"
#include "platform/engine/input/key.h"

namespace tarvex::lua {
class LuaTable;
}

namespace tarvex::ui {

class DisplayNode;
class UEImageBox;
class UEScrollPan;

/// The windows that lie above every screen and hear the back key before it: the level-up guide, the popup that follows
/// the guide, and then whichever window registered last. Tables of a Lua state that has been replaced drop out by
/// themselves. Frame thread only.
class PlayerLevelUpUI {
public:
    using Table = Ref<lua::LuaTable>;
    using Name = const std::string&;

    static void Describe();

    // Windows

    /// Puts a script's window on top. Its table has "uiOpen", and may have "OnKeyUp" and "Close".
    static void setUITarget(const Table& luafunc, Name luakey);
    /// Puts a native dialog on top, by a key "<class>-…". The key stays until a release finds the dialog closed.
    static void setUITarget_CS(Name cskey);
    /// Closes and forgets a script's window.
    static void closeUITarget(Name luaKey);

    /// Whether a window took the release. One that turns out to be closed is forgotten, and lets this release through.
    static bool checkGlobalUIUp(engine::Key keyNum);
    /// Whether any window is registered, so that the press goes no further.
    static bool checkGlobalUIDown(engine::Key keyNum);
    /// Hands the key to a sub-window if that is open, and says whether it did.
    static bool doubleCheckKeyUp(const Ref<DisplayNode>& targetUI, engine::Key keyNum);

    // The tables of main forms, for code that calls them by name.
    static void setMainUITarget(const Table& luafunc, Name luakey);
    static void removeMainUITarget(Name luaKey);
    static Table getMainUITarget(Name luakey);

    // Level-ups

    /// For a new VIP level, `oldLevel` is -1.
    static void ShowGuide(int oldLevel, int newLevel);
    /// Goes on from the guide to the popup, or updates the popup.
    static void ShowLevelUp();

    /// Moves the pulsing highlight of a list of `ListCount` rows, of which `viewSize` show, to the row `targetSelect`
    /// and scrolls there. Without `value` it hides the highlight.
    static void updateSelectImg(const Ref<UEImageBox>& img_select, Name UIName, const Ref<UEScrollPan>& targetScl,
                                int ListCount, int viewSize, float itemWidth, float offsetX, float offsetY,
                                int targetSelect, bool value);

    // Windows of the scripts

    /// The help for the layout file `res`.
    static void showHelpUI(Name res);
    /// `items` is a list of `ItemView`.
    static Table showChestInfo(const Value& items);
    /// Both are lists of `TarvexUnitDimic`.
    static Table showBattleCal(const Value& ourUnitDimicList, const Value& enemyUnitDimicList);

private:
    static bool OnKeyUp_guideUI(engine::Key keyNum);
    static bool OnKeyUp_playerUI(engine::Key keyNum);
    static bool OnKeyUp_GlobalUI(Name luakey, engine::Key keyNum);
    static bool OnKeyUp_GlobalUI_CS(Name luakey, engine::Key keyNum);
};

}  // namespace tarvex::ui
