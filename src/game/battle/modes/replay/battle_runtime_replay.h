#pragma once

#include "game/battle/modes/replay/replay_battle.h"

namespace tarvex::battle {

/// Plays a recording of either kind for a developer, and then brings the test panel back. Of a validation recording it
/// plays the first stage.
class BattleRuntimeReplay final : public ReplayBattle {
public:
    /// Throws for a malformed recording.
    void setup(const Ref<MemoryStream>& stream, bool isValidate);
    void Dispose() override;
    bool IsRunTime() const override { return true; }

private:
    void OnReportFormation(const TVXReportFormationEvent& record) override;
    void OnLoadAllUnitEvent() override;
    void OnReportSolo(const TVXReportSoloEvent&) override { isCanControlUI = false; }
    void OnValidateResult(const TVXValidateResultEvent& record) override;
    void OnCutShort() override;
    void BattleStop(bool won) override;
};

}  // namespace tarvex::battle
