#pragma once

#include <string>
#include <vector>

#include "core/reflection/value.h"
#include "core/util/ref.h"

// The campaign: the chapter map, its stages and their rewards.
// The shell and the neighbours include only this header.

namespace tarvex::ui {
class VxUIFormBase;
}

namespace tarvex::game {

void RegisterCampaign();
/// The form of the guild's dungeon, which these texts describe.
void ShowGuildCopyInfo(const std::vector<std::string>& texts);

// The forms of the two screens, not yet shown. `isFirstOccupy` says that the player has just taken a stage.

/// With a difficulty of -1 it opens on the choice of difficulty, and otherwise on the map.
Ref<ui::VxUIFormBase> MakeChapterMap(bool isFirstOccupy, int difficulty);
/// The same for a navigation to its screen, "StatePvE".
std::vector<Value> ChapterMapArgs(bool isFirstOccupy, int difficulty);
/// Of the campaign's `LastStage`.
Ref<ui::VxUIFormBase> MakeStageDetail(bool isFirstOccupy);

}  // namespace tarvex::game
