#pragma once

#include "game/data/campaign/pve_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/campaign_tables.h"
#include "game/toolkit/forms/form.h"

// What the campaign's map and its stage form both use.
namespace tarvex::game::campaign {

using Difficulty = data::Constants::PvEDifficultyType;
using Chapter = Ref<data::PvEChapterConfig>;
using Stage = Ref<data::PvEStageConfig>;

inline constexpr int kMostStars = 5;
inline constexpr const char* kSweepItem = "med2";

// Picture folders
inline constexpr const char* kPictures = "/guanka/";
inline constexpr const char* kStagePictures = "/icons/guanka/StagePNG/";
inline constexpr const char* kNamePictures = "/icons/guanka/NamePNG/";

inline data::PveConfigManager& Tables() {
    return data::PveConfigManager::Instance();
}

/// Tells the player that they now occupy a stage, if that is due, and says whether it does. While a dialog is open it
/// stays due. `onRead` is called when the player has closed the announcement.
bool AnnounceOccupation(bool& isDue, std::function<void()> onRead = {});
/// Whether the stage is the one that the tutorial's constant of that name stands for: "stage_3".
bool IsTutorialStage(const Stage& stage, const std::string& constant);
/// Whether the tutorial is waiting for the player to fight this stage.
bool IsFightStepDue(const Stage& stage);

/// An image box of the picture's own size.
Ref<ui::UEImageBox> MakePicture(const Ref<ui::Image>& image, float x = 0, float y = 0);

}  // namespace tarvex::game::campaign
