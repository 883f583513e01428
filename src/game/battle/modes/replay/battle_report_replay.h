#pragma once

#include "game/battle/modes/replay/replay_battle.h"

namespace tarvex::data {
class FormationDetail;
}

namespace tarvex::battle {

class BattleReplayDialog;

/// Shows the player a recorded fight, with a report of both sides before and after it. A fight that the server has
/// played gets no report at its end: the callback must then lead away from the battle's screen.
class BattleReportReplay final : public ReplayBattle {
public:
    /// Called as the replay is left. `remainHeroNum` is 1 after a retreat, and otherwise 0.
    using Callback = std::function<void(int remainHeroNum, bool isWin)>;

    static void Describe();

    /// `won` is the result that came with the movie. Throws unless the stream begins as a recording does.
    void setup(const Ref<MemoryStream>& recording, const Array<Duel>& duels, bool won, bool showStartDialog,
               bool isServerReport, Callback onLeft);
    /// Plays it again from the start.
    void ReplayReport();

    void Dispose() override;
    void OnUpdate() override;
    bool IsBattleReplay() const override { return true; }
    bool isCanShowStartUI() const { return isShowStartDialog && replayTimes == 0; }

    std::string GetStageName() const override { return stageName; }
    HeadLook LordLook(int force) const override;
    HeadLook UnitFrames(int force, int templateID) const override { return SideOf(force).UnitFrames(templateID); }

    void OnBtnSkipClicked(ui::WgtExtraControl* sender) override;
    void OnBtnRetreatClicked(ui::WgtExtraControl* sender) override;
    void CountDownOver() override {}
    void OnAspectRatio(const TVXAspectRatioEvent& record) override;

private:
    void Layer_MessageReceived(zone::ZoneLayer& layer, IMessage& message) override;
    void OnReportFormation(const TVXReportFormationEvent& record) override;
    void OnReportSolo(const TVXReportSoloEvent& record) override;
    void OnReportBegin(const TVXReportBeginEvent& record) override;
    bool IsAlike(int recordTemplateID, int unitTemplateID) const override;

    BattleReplayDialog& MakeDialog();
    void OnViewChosen();
    void OnLoadAllUnitEvent() override;
    void EnterReportBattle();

    void OnCutShort() override;
    void BattleStop(bool won) override;
    void Leave(int remainHeroNum, bool won);

    Ref<MemoryStream> stream;
    Array<Duel> soloViews;
    Callback callback;
    std::string stageName;
    /// Both sides, as the recording's first record describes them.
    Ref<data::FormationDetail> ourFormation, enemyFormation;
    Ref<BattleReplayDialog> dialog;
    int replayTimes = 0;
    bool isShowStartDialog = true;
    bool isCloseStartUI = false;
    bool isLoadAll = false;
    /// Seconds of the fight since the recording's last event.
    float silence_ = 0;
};

}  // namespace tarvex::battle
