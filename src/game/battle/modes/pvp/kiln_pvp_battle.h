#pragma once

#include "app/lua/lua_event.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/protocol/enums.h"

namespace tarvex::data {
class FormationDetail;
}

namespace tarvex::battle {

/// A fight of one stage between two lords' line-ups. It opens with a duel if both have a duellist, and shows no result:
/// the script that has started it gets that, with the recordings, and must then lead away from the battle's screen.
class KilnPVPBattle : public KilnBaseBattle {
public:
    using LineUp = Ref<data::FormationDetail>;
    using LuaCallback = Ref<Callable>;

    static void Describe();

    /// The callback gets our survivors, 1 for a win or 0, and the `FightMovieView`. A fight that records nothing gives
    /// only the survivors and 0, even after a win.
    virtual void setup(const LineUp& ours, const LineUp& theirs, const LuaCallback& luaCallback, bool inPlayRec,
                       bool inRecordRec);

    bool IsPVP() const override { return true; }

    std::string GetStageName() const override;
    HeadLook LordLook(int force) const override;
    HeadLook UnitFrames(int force, int templateID) const override;

    void OnBtnAutoClicked(ui::WgtExtraControl* sender) override;
    void OnBtnRetreatClicked(ui::WgtExtraControl* sender) override;
    void OnOneVsOneOver(const Duel& duel, int resultType, bool isOurWin) override;

    /// For the kinds that take their title from the caller.
    std::string stageName;
    // For the duel's panel
    bool isPlayRec = false;
    bool isRecordRec = false;

protected:
    // The steps of a set-up
    void RecordBoth() { recordings.isReplayRecorder = recordings.isValidateRecorder = true; }
    /// Our heroes of the kingdom `addType` deal `addPer` percent more damage.
    void TakeOurs(const LineUp& lineUp, protocol::AdditionType addType = {}, int addPer = 0);
    void TakeEnemy(const LineUp& lineUp);
    void ReportTo(const LuaCallback& luaCallback);
    /// No close-ups and no chests.
    void FightPlainly(bool isAuto);

    void SetManualContol() override { isCanManualControlAuto = false; }
    /// Why the player may not switch the automatic fight.
    virtual std::string AutoRefusal() const;
    virtual bool isPKable() const;
    /// The record that heads the replay.
    virtual Ref<TVXReportFormationEvent> FormationEvent() const;

    void OnFormateReady() override;
    void OnBattleGameOverEvent(bool won) override;

    /// `enemy` stays empty against monsters.
    LineUp our, enemy;

private:
    void InitEnemyResList(bool isAll) override;
    void InitReplayReportFormation() override;
    void OnLoadAllUnitEvent() override;

    Duel GenerateSoloReport() const;
    void BattleStop(bool won);

    int ourVIPLv = 0, enemyVIPLv = 0;
    app::LuaEvent OnPVPResultLua;
    Duel lastSoloReport;
};

}  // namespace tarvex::battle
