#include "game/features/campaign/campaign.h"

namespace tarvex::game {

void RegisterCampaign() {}

}  // namespace tarvex::game
