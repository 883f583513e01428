#pragma once

#include "game/features/duel/rules/action_struct.h"

namespace tarvex::game {

/// What the rules of a duel ask of whoever shows it. The defaults are those of a duel that nobody watches.
/// Any of these may call back into the `Duel`, but none may destroy it.
class DuelStage {
public:
    virtual ~DuelStage() = default;

    // ---- The battle that hosts the duel ----

    /// In a fight between players nobody steers, so the left side draws a stance as the right one does.
    virtual bool IsBetweenPlayers() const { return false; }
    /// The rules have ended it, and the `Duel` has its outcome.
    virtual void OnCombatOver(bool /*skipped*/) {}

    // ---- The fighters; `side` is the one that performs ----

    /// Places and moves the model, plays the clips, sounds and effects, and tells the HUD and the camera. It may
    /// shorten the action.
    virtual void StartAction(PlayerStruct& /*side*/, ActionStruct& /*action*/) {}
    virtual void EndAction(PlayerStruct& /*side*/, const ActionStruct& /*action*/) {}
    /// Slow motion lasts until it is switched off; it is switched off far more often than on.
    virtual void SetSlowMotion(bool /*on*/) {}
    /// A big skill has hit a busy fighter: his HP and both sides' anger have changed.
    virtual void OnHitWhileBusy(PlayerStruct& /*side*/) {}
    /// Shows the number of such a hit, which he takes without breaking off his action.
    virtual void ShowHurt(PlayerStruct& /*side*/, const ActionStruct& /*answer*/) {}
    /// Plays the stance's effect, and then applies it with `RealGenSoloSkillBuff`.
    virtual void PlayStance(PlayerStruct& side, const DuelSkill& stance);
    /// The runaway rides out of sight.
    virtual void RideAway(PlayerStruct& /*side*/, float /*seconds*/) {}
    virtual void DoIdle(PlayerStruct& /*side*/) {}

    // ---- The camera ----

    /// The clash is over, and the exchange of attacks begins.
    virtual void ShowZoomOut() {}
    /// Whether the riding view of that exchange has been taken.
    virtual bool IsInRidingView() const { return false; }

    // ---- The HUD ----

    virtual void OnPlayerAngerSet(bool /*isFull*/) {}
    virtual void RefreshAnger() {}
    virtual void RefreshPower() {}
    virtual void HideControlBtns() {}
    virtual void HideBigSkillBtnEffect() {}
    /// Marks the button of the stance that the left side has drawn.
    virtual void ShowBtnEffectDir(int /*stance*/) {}
    /// The defiance is over, so that the whole duel can be skipped.
    virtual void ShowRealSkipBtn() {}
    /// A playback has reached the moment at which the player cut the defiance short. Must call `SkipDefyTalk`.
    virtual void PlaySkipDefy(Duel& duel);

    // ---- The tutorial ----

    /// Shows its step for that button if that is due, and says whether it has.
    virtual bool ShowGuild(GUIDE_BTN_TYPE /*button*/) { return false; }
    /// The player's anger has filled for the first time in this duel.
    virtual void ShowBigSkillGuide() {}
};

}  // namespace tarvex::game
