#pragma once

// The campaign: the chapter map, its stages and their rewards.
// The shell and the neighbours include only this header.

namespace tarvex::game {

void RegisterCampaign();

}  // namespace tarvex::game
