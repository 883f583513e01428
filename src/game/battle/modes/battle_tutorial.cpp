/*
 * Asks the tutorial which steps are due and which step a stage completes. Both stage questions
 * look at the stage's ID first and then at LastStageID, which can stand for the pillage or arena
 * screen. Calls that check or complete a step go through CatchAndLog, so a failure there doesn't
 * reach the battle.
 */
#include "game/battle/modes/battle_tutorial.h"

#include <algorithm>

#include "core/log/engine_log.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/navigation/tutorial_steps.h"

namespace tarvex::battle {
namespace {

// Values of `PvEData::LastStageID` that stand for other screens.
constexpr int kPillageStage = -1;
constexpr int kArenaStage = -2;

bool IsPendingAfter(int lastStage, const char* step) {
    return data::CurrentCampaign().LastStageID == lastStage && IsGuidePending(step);
}

}  // namespace

bool IsGuidePending(const std::string& guideKey) {
    bool isPending = false;
    // The flag starts as false and is set only when the call returns, so a failure reads as not
    // due.
    CatchAndLog(guideKey, [&] { isPending = game::IsStepDue(guideKey); });
    return isPending;
}

void CompleteGuideStep(const std::string& guideKey) {
    CatchAndLog(guideKey, [&] { game::CompleteStep(guideKey); });
}

bool IsResultGuided(int stageID) {
    /// Each step with the stage on whose result it shows; null for any.
    constexpr std::pair<const char*, const char*> kSteps[] = {
        {"GUIDE_INDEX_PVE_1", nullptr}, {"GUIDE_INDEX_PVE_2", nullptr},    {"GUIDE_INDEX_PVE_3", nullptr},
        {"GUIDE_INDEX_PVE_4", nullptr}, {"GUIDE_INDEX_PVE_5", "stage_10"}, {"GUIDE_INDEX_PVE_6", "stage_11"}};
    return std::ranges::any_of(kSteps,
                               [&](const auto& entry) {
                                   const auto& [step, stage] = entry;
                                   // A null stage accepts any stageID, so the first four steps
                                   // need only be pending. The fifth also needs the stage to be
                                   // stage_10.
                                   return IsGuidePending(step) && (!stage || game::IsTutorialStage(stageID, stage));
                               }) ||
           IsPendingAfter(kPillageStage, "GUIDE_INDEX_PILLAGE");
}

const char* GuideStepOf(int stageID) {
    for (const auto& [step, stage] : game::kFightSteps) {
        // A match here wins even if its step is not pending, unlike the pillage and arena steps
        // below, which are returned only while they are due.
        if (game::IsTutorialStage(stageID, stage)) return step;
    }
    if (IsPendingAfter(kPillageStage, "GUIDE_INDEX_PILLAGE")) return "GUIDE_INDEX_PILLAGE";
    if (IsPendingAfter(kArenaStage, "GUIDE_INDEX_ARENA")) return "GUIDE_INDEX_ARENA";
    return nullptr;
}

}  // namespace tarvex::battle
