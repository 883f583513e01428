/*
 * Feeds a recorded battle to the layer: the constructor loads the recorded scene and then starts
 * the player, and each `BeginUpdate` advances it by the interval.
 */
#include "zone/client/hosts/battle_replay.h"

#include "zone/model/loader/editor_templates.h"

namespace tarvex::zone {

BattleReplay::BattleReplay(Ref<EditorTemplates> data_root, Ref<BattleRecordPlayer> player)
    : AbstractBattle(std::move(data_root)), player_(std::move(player)) {
    DataRoot()->LoadScene(player_->SceneID, /*cache=*/true, /*clientData=*/false);
    player_->Start(*this);
}

void BattleReplay::BeginUpdate(int intervalMS) {
    AbstractBattle::BeginUpdate(intervalMS);
    player_->Update(intervalMS);
}

}  // namespace tarvex::zone
