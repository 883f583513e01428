#pragma once

#include "zone/client/hosts/abstract_battle.h"
#include "zone/model/records/battle_record_player.h"

namespace tarvex::zone {

/// Plays a recorded battle into the layer, from its construction on. Actions go nowhere.
class BattleReplay final : public AbstractBattle, private IBattleRecordListener {
public:
    /// `player` must not have been started.
    BattleReplay(Ref<EditorTemplates> data_root, Ref<BattleRecordPlayer> player);

    const BattleRecordPlayer& Player() const { return *player_; }

    void SendAction(const Ref<Action>&) override {}
    void BeginUpdate(int intervalMS) override;

private:
    void onEventHandler(const Ref<Event>& event) override { Layer().ProcessMessage(event); }

    const Ref<BattleRecordPlayer> player_;
};

}  // namespace tarvex::zone
