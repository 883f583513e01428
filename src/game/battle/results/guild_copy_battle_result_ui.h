#pragma once

#include "game/battle/results/result_form.h"

namespace tarvex::protocol {
struct FactionCopyResultView;
}

namespace tarvex::battle {

/// Ends a battle in the guild's dungeon with its loot and gold, always as a victory. Such a battle earns no stars, and
/// its heroes no experience.
class GuildCopyBattleResultUI final : public ResultForm {
public:
    /// The ordinary drops come only with a `state` of victory; the two flags add those for a kill and for damage.
    GuildCopyBattleResultUI(uint8_t state, const Ref<protocol::FactionCopyResultView>& lootItems, int stars,
                            Ref<data::Formation> formation, Units ourStatisticDic, Units enemyStatisticDic, bool isKill,
                            float getGold, bool isHurtBlood);

    void jiesuan() override;

private:
    void OnInit() override;
    void ShowGains();

    float getGold_;
};

}  // namespace tarvex::battle
