#pragma once

#include "game/battle/modes/kiln_base_battle.h"

namespace tarvex::battle {

/// A developer's fight between two sides put together by hand. It needs no player and opens no screen, and the test
/// panel comes back when it ends.
class RunTimeBattle final : public KilnBaseBattle {
public:
    static void Describe();

    void setup(int scene, const UnitDimics& ourFormate, const UnitDimics& ourRescue, const UnitDimics& enemyFormate,
               const UnitDimics& enemyRescue, bool isReplayRecorder, bool isValidateRecorder);
    /// Of two records with one position the later counts.
    void InitDimic(const UnitDimics& formate, const UnitDimics& rescue, bool isOur);
    /// Plays the file "reports/Report_PVP" of the storage folder.
    void InitReportPlay();

    // These fill the rage of those on the field.
    void OurAddMaxMP();
    void EnemyAddMaxMP();

    void Dispose() override;
    bool IsRunTime() const override { return true; }
    void OnBtnAutoClicked(ui::WgtExtraControl*) override { ManualAutoChangge(); }

private:
    // Both sides' resources count as the enemy's, which the next battle drops.
    void InitOurResList() override {}
    void InitEnemyResList(bool isAll) override;
    void PreloadSkillsLua(const std::string&) override {}

    void OnLoadAllUnitEvent() override;
    void OnFormateReady() override;
    void OnBattleGameOverEvent(bool won) override;
};

}  // namespace tarvex::battle
