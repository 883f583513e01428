#pragma once

#include "game/battle/results/battle_result_ui.h"

namespace tarvex::protocol {
struct FactionCopyResultView;
}

namespace tarvex::battle {

/// Ends a battle in the guild's dungeon with its loot and gold. Such a battle earns no stars, and its heroes no
/// experience.
class GuildCopyBattleResultUI final : public ui::VxUIFormBase, public OpenForm<GuildCopyBattleResultUI> {
public:
    using Units = BattleResultUI::Units;

    GuildCopyBattleResultUI(uint8_t state, const Ref<protocol::FactionCopyResultView>& lootItems, int stars,
                            Ref<data::Formation> formation, Units ourStatisticDic, Units enemyStatisticDic, bool isKill,
                            float getGold, bool isHurtBlood);

    void OnKeyUp(engine::Key keyNum) override;
};

}  // namespace tarvex::battle
