#pragma once

#include "game/battle/modes/kiln_base_battle.h"

namespace tarvex {
class MemoryStream;
}

namespace tarvex::battle {

/// What the two replays share. Nothing is simulated: a recording drives the same views and HUD as a live fight, and
/// states its own result.
class ReplayBattle : public KilnBaseBattle {
public:
    void OnUpdate() override;
    /// The first record of that template that no unit has taken yet, or else a new one that is stored nowhere.
    UnitDimic GetUnitDimicByTemplateID(uint8_t force, int templateID) const;

    void OnBtnAutoClicked(ui::WgtExtraControl* sender) override;
    /// The recording has the duel's outcome.
    void OnOneVsOneOver(const Duel& duel, int resultType, bool isOurWin) override;

protected:
    bool HasSavedSpeed() const override { return false; }
    /// From the stream's position, into the stage root of that number.
    void Play(const Ref<Stream>& stream, int rootNumber);
    void OpenScreen();
    bool HasOpenedScreen() const { return hasOpenedScreen_; }

    /// Whether a record may stand for a unit of another template than its own.
    virtual bool IsAlike(int /*recordTemplateID*/, int /*unitTemplateID*/) const { return false; }
    /// The recording has ended, or has become unreadable, before it stated a result.
    virtual void OnCutShort() = 0;
    /// The winners have cheered.
    virtual void BattleStop(bool won) = 0;

    void OnReportFormation(const TVXReportFormationEvent& record) override;
    void OnReportBegin(const TVXReportBeginEvent& record) override;
    void Layer_MessageReceived(zone::ZoneLayer& layer, IMessage& message) override;

private:
    void OnReportOver(const TVXReportOverEvent& record) override;
    void OnZoneUnitEnter(zone::ZoneUnit& zoneUnit) override;
    void OnZoneUnitLeave(zone::ZoneUnit&) override {}
    void OnUnitUnloadedEvent(zone::ZoneUnit&) override {}
    void OnBattleGameOverEvent(bool won) override;

    UnitDimics taken_;
    /// From here on a unit that enters is a reinforcement, unless it is a summon.
    bool isBegin = false;
    bool hasOpenedScreen_ = false;
};

}  // namespace tarvex::battle
