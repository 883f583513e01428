#include "game/toolkit/forms/player_level_up_ui.h"

#include "core/reflection/describe.h"
#include "game/toolkit/forms/level_up.h"
#include "game/toolkit/forms/script_windows.h"
#include "game/toolkit/lists/row_highlight.h"

namespace tarvex::ui {
namespace {

/// `UIName` would tell the lists' highlights apart, but each picture knows its own pulse, and the list its size.
void updateSelectImg(const Ref<UEImageBox>& img_select, const std::string& /*UIName*/,
                     const Ref<UEScrollPan>& targetScl, int /*ListCount*/, int /*viewSize*/, float itemWidth,
                     float offsetX, float offsetY, int targetSelect, bool value) {
    UEImageBox& highlight = Require(img_select.get());
    if (!value) return HideHighlight(highlight);
    if (!targetScl) throw ArgumentException("A highlight needs its list");
    HighlightRow(highlight, targetScl, {offsetX, offsetY}, itemWidth, targetSelect);
}

/// Hands the key to a sub-window if that is open, and says whether it did.
bool doubleCheckKeyUp(const Ref<DisplayNode>& targetUI, int keyNum) {
    if (!targetUI || !targetUI->isOpening()) return false;
    targetUI->OnKeyUp(keyNum);
    return true;
}

}  // namespace

void PlayerLevelUpUI::Describe() {
    Class<PlayerLevelUpUI>("PlayerLevelUpUI")
        .StaticMethod("ShowGuide", &LevelUp::ShowGuide)
        .StaticMethod("ShowLevelUp", &LevelUp::ShowLevelUp)
        .StaticMethod("updateSelectImg", &updateSelectImg)
        .StaticMethod("doubleCheckKeyUp", &doubleCheckKeyUp)
        .StaticMethod("showHelpUI", [](const std::string& res) { showHelpUI(res); });
}

}  // namespace tarvex::ui
