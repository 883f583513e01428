#pragma once

#include "game/features/duel/full/one_vs_one_unit.h"
#include "game/features/duel/rules/duel.h"

namespace tarvex::game {

class OneVsOneUI;

/// One full duel on screen: it owns the rules' `Duel`, and passes what happens there on to the riders, the cameras and
/// the HUD, which outlast it. Frame thread only.
class DuelShow final : public DuelStage {
public:
    struct Cast {
        engine::Handle<OneVsOneUnit> left, right;
        engine::Handle<Scene_Effect> cameras;
        engine::Handle<OneVsOneUI> ui;
    };
    /// The engine's time scale during the player's big skill.
    static constexpr float SLOW_TIME_SCALE = 0.5f;

    /// `makeDuel` makes the duel on this stage and begins it. `onOver` is told whether it was skipped, and must not
    /// destroy this.
    DuelShow(Cast cast, const std::function<std::unique_ptr<Duel>(DuelStage&)>& makeDuel, bool isChallenge,
             std::function<void(bool)> onOver);
    ~DuelShow() override;

    Duel& GetDuel() const { return *duel_; }
    /// False once a change of scenes has taken some of the cast away.
    bool HasCast() const { return cast_.left && cast_.right && cast_.cameras && cast_.ui; }
    void Step(float seconds);

    /// A hint of the tutorial holds it, or what lies over the whole game.
    bool IsPaused() const;
    /// When the hint goes, the button that it pointed at is pressed for the player.
    void OnBattlePauseEvent(bool isPause);

    bool IsBetweenPlayers() const override;
    bool IsInRidingView() const override { return cast_.cameras->IsInRidingView(); }
    void PlaySkipDefy(Duel& duel) override;

private:
    void OnCombatOver(bool skipped) override;

    void StartAction(PlayerStruct& side, ActionStruct& action) override;
    void EndAction(PlayerStruct& side, const ActionStruct& action) override;
    void SetSlowMotion(bool on) override;
    void OnHitWhileBusy(PlayerStruct& side) override;
    void ShowHurt(PlayerStruct& side, const ActionStruct& answer) override { Unit(side).showHurtNum(answer); }
    void PlayStance(PlayerStruct& side, const DuelSkill& stance) override { Unit(side).DoSoloSkillEffect(stance); }
    void RideAway(PlayerStruct& side, float seconds) override { Unit(side).RideAway(seconds); }
    void DoIdle(PlayerStruct& side) override { Unit(side).Clips().DoIdle(); }
    void ShowZoomOut() override;

    void OnPlayerAngerSet(bool isFull) override;
    void RefreshAnger() override;
    void RefreshPower() override;
    void HideControlBtns() override;
    void HideBigSkillBtnEffect() override;
    void ShowBtnEffectDir(int stance) override;
    void ShowRealSkipBtn() override;

    OneVsOneUnit& Unit(const PlayerStruct& side) const { return side.Pos() == POS_LEFT ? *cast_.left : *cast_.right; }
    /// Lets all that moves stand still while it is paused.
    void FollowPause();
    void EnterTrack();
    /// The one close-up may follow on the other, so each lasts until something else begins.
    void EndCloseUp();

    // duel_show_tutorial.cpp
    bool ShowGuild(GUIDE_BTN_TYPE button) override;
    void ShowBigSkillGuide() override;
    bool ShowHint(const std::string& guideKey, int word, int buttonCode);
    void PressGuidedButton();
    static void CompleteTutorial();

    Cast cast_;
    bool isChallenge_;
    std::function<void(bool)> onOver_;
    std::unique_ptr<Duel> duel_;
    /// Whose close-up is over, but still shows.
    const PlayerStruct* closeUp_ = nullptr;

    bool isHinting_ = false;
    bool standsStill_ = false;
    /// The button that the tutorial pointed at last.
    GUIDE_BTN_TYPE guide_Btn = GUIDE_BTN_NONE;
    /// The trick has been shown as pressed, and is taken together with the big skill.
    bool playGuideTrick = false;
};

}  // namespace tarvex::game
