#pragma once

#include <vector>

#include "game/battle/hud/open_form.h"
#include "game/toolkit/forms/form_base.h"

namespace tarvex::data {
class Formation;
class PvEStageData;
class TarvexUnitDimic;
}  // namespace tarvex::data

namespace tarvex::protocol {
struct CopyChallengeResultView;
}

namespace tarvex::battle {

/// Ends a campaign battle: the stars, loot and experience of a victory, or the advice after a defeat.
class BattleResultUI final : public ui::VxUIFormBase, public OpenForm<BattleResultUI> {
public:
    using Units = std::vector<Ref<data::TarvexUnitDimic>>;

    /// Values of `state`.
    static constexpr uint8_t kVictory = 0, kDefeat = 1;

    BattleResultUI(uint8_t state, Ref<protocol::CopyChallengeResultView> lootItems, int stars,
                   Ref<data::Formation> formation, Ref<data::PvEStageData> stage, Units ourStatisticDic,
                   Units enemyStatisticDic, bool isShowFirstTip, int levelWeal, bool isFirstOccupy);

    void OnKeyUp(engine::Key keyNum) override;
};

}  // namespace tarvex::battle
