#pragma once

#include "game/battle/modes/pvp/common_battle_settings.h"
#include "game/battle/modes/pvp/kiln_pvp_battle.h"

namespace tarvex::battle {

/// A fight whose every setting comes from a script, against a lord's line-up or against monsters with a boss.
class BattlePVPCommon final : public KilnPVPBattle {
public:
    void InitCommon(const LineUp& ours, const LineUp& theirs, const CommonBattleSettings& settings);
    void InitCommon(const LineUp& ours, const UnitDimics& monsters, const CommonBattleSettings& settings);

    std::string GetStageName() const override { return stageName; }
    HeadLook LordLook(int force) const override;
    void OnBtnRetreatClicked(ui::WgtExtraControl* sender) override;

private:
    void InitEnemy(const UnitDimics& monsters);
    void Begin(const LineUp& ours, const CommonBattleSettings& settings);

    void SetManualContol() override {}
    std::string AutoRefusal() const override;
    Ref<TVXReportFormationEvent> FormationEvent() const override;

    bool isCanBack = false;
    app::LuaEvent OnBackLua;
    /// In the caller's order. Empty against a line-up.
    UnitDimics enemyMonsterUnitDimicList;
};

}  // namespace tarvex::battle
