/*
 * Each shortcut sends a call to the server's probe and then waits in AwaitAnswers, which the
 * subclass supplies, so a test goes on with the client up to date.
 */
#include "support/setup/player_setup.h"

#include "game/data/campaign/pve_data.h"
#include "game/data/player/game_data_manager.h"
#include "support/setup/probe_call.h"

namespace tarvex::test {

void PlayerSetup::Grant(const std::string& templateId, int count) {
    ProbeCall("grant", templateId, count).Send();
    AwaitAnswers();
}

void PlayerSetup::SetLevel(int level) {
    ProbeCall("setLevel", level).Send();
    AwaitAnswers();
}

void PlayerSetup::SetHero(int templateId, int level, int star, int quality) {
    ProbeCall("setHero", templateId, level, star, quality).Send();
    AwaitAnswers();
}

void PlayerSetup::WinStages(int lastStageId, int stars) {
    ProbeCall("winStages", lastStageId, stars).Send();
    // Sent before the one wait below, which therefore covers both answers. The new progress must
    // be in place before LoadConfig runs.
    rpc::ServiceCall(&rpc::GameSession::copy, "getBigCopyView").Send([](const Ref<protocol::BigCopyView>& progress) {
        data::PvEData& campaign = data::CurrentCampaign();
        campaign.chapterInfo = progress;
        campaign.LoadConfig();
    });
    AwaitAnswers();
}

}  // namespace tarvex::test
