#pragma once

// What battles ask of the tutorial. A battle never stops for it: a failure is logged, and the step is not due.

#include <string>

namespace tarvex::battle {

bool IsGuidePending(const std::string& guideKey);
void CompleteGuideStep(const std::string& guideKey);

/// Whether the tutorial goes with the player from the result of that stage.
bool IsResultGuided(int stageID);
/// The step that a win of that stage completes, or null.
const char* GuideStepOf(int stageID);

}  // namespace tarvex::battle
