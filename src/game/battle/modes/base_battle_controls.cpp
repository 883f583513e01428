// What the HUD's buttons do.

#include "app/sound/music_mgr.h"
#include "core/text/number_text.h"
#include "game/battle/hud/battle_pause_dialog.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_screens.h"
#include "game/battle/modes/battle_scripts.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/modes/story_manager.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/setting_data.h"
#include "game/data/texts.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/services/pve_session.h"
#include "game/toolkit/forms/tip.h"
#include "platform/engine/time.h"
#include "zone/rules/scene/tarvex_scene.h"

namespace tarvex::battle {
namespace {

using data::SettingData;
using game::ScreenViewMgr;

// Scripts may answer nothing at all. A null answer, or text that does not parse as a bool, counts
// as no.
bool IsTrue(const Value& answer) {
    return !answer.IsNull() && TryParse<bool>(answer.ToString()).value_or(false);
}

void Refuse(const char* reasonKey) {
    ui::Tip::Toast(Msg(BATTLE, reasonKey));
}

/// The callback may replace itself.
void Notify(const std::function<void()> callback) {
    if (callback) callback();
}

// Ends the story and the battle first, then picks the way out by the current screen. The troops
// screen reports a failed challenge and goes to the chapter map, and a story goes to the city. The
// others go back one screen, the timed one after reporting its own failure.
void Retreat() {
    StoryManager::Instance().Dispose();
    BattleMgr::Instance().BattleExit();
    ScreenViewMgr& screens = ScreenViewMgr::Instance();
    const std::string screen = screens.currentState();
    if (screen == kTroopsScreen) {
        rpc::PvESession::FailPvEChallenge();
        return ReturnToChapterMap();
    }
    if (screen == kStoryScreen) return screens.Replace(kCityScreen);
    if (screen == "StateTimePvE") rpc::PvESession::FailTimePvEChallenge();
    screens.NavBack();
}

}  // namespace

// ---- What is allowed

bool KilnBaseBattle::IsAuto() const {
    // Without manual control the fight is automatic and the saved setting is ignored. IsAddSpeed()
    // goes the other way: without manual control there is no extra speed.
    return !isCanManualControlAuto || SettingData::Instance().IsBattleAuto();
}

bool KilnBaseBattle::IsAddSpeed() const {
    return isCanManualControlAddSpeed && SettingData::Instance().IsBattleAddSpeed();
}

bool KilnBaseBattle::IsCanBattleAuto() const {
    return IsTrue(CallGameScript("IsCanBattleAuto"));
}

bool KilnBaseBattle::IsCanBattleSkip() const {
    // A run-time battle may be skipped without asking the script. The same goes for its speed
    // below, but not for automatic fighting above.
    return IsRunTime() || IsTrue(CallGameScript("IsCanBattleSkip"));
}

bool KilnBaseBattle::IsCanBattleAddSpeed() const {
    return IsRunTime() || IsTrue(CallGameScript("IsCanBattleAddSpeed"));
}

bool KilnBaseBattle::IsServerReportAuto() const {
    return IsTrue(CallClientBattle("IsServerReportAuto"));
}

bool KilnBaseBattle::IsServerReportSkip() const {
    return IsTrue(CallClientBattle("IsServerReportSkip"));
}

// Brings the fight in line with the saved settings. It can be called again in mid-battle, as
// ShowBattleAgain() does after a duel.
void KilnBaseBattle::SetPrefs() {
    // Skipping makes the units automatic, whatever the player has chosen.
    const bool wasAuto = std::exchange(ourSide.isAuto, IsAuto());
    // The units are told only when the value has changed.
    if (ourSide.isAuto != wasAuto) SetOurAutoFight();
    // Without a saved speed the current factor stays as it is, and the next line merely applies it
    // to the engine's clock again.
    if (HasSavedSpeed()) curAddSpeedTimes = IsAddSpeed() ? maxAddSpeedTimes : defaultAddSpeedTimes;
    engine::Time::SetScale(curAddSpeedTimes);
}

// ---- Automatic fight

void KilnBaseBattle::OnBtnAutoClicked(ui::WgtExtraControl*) {
    if (!isCanControlUI) return;
    IsCanBattleAuto() ? ManualAutoChangge() : Refuse("BtnAuto_Open_Level");
}

void KilnBaseBattle::ManualAutoChangge() {
    // The setting is written before SetOurAuto() because both read the old ourSide.isAuto. From
    // false, the setting and the side both become true. In the other order the side would be true
    // and the setting false.
    SettingData::Instance().SetIsBattleAuto(!ourSide.isAuto);
    SetOurAuto(!ourSide.isAuto);
}

// Changes this fight only. The saved setting is left to ManualAutoChangge(), so that a skip does
// not overwrite the player's choice.
void KilnBaseBattle::SetOurAuto(bool on) {
    ourSide.isAuto = on;
    // Switching on lets the heads try their big skills at once, before the units are told. With no
    // panel or when switching off, this step is left out.
    if (PanelUnitControl* heads = PanelUnitControl::Get(); heads && on) heads->TryAutoLaunchBigSkill();
    SetOurAutoFight();
    Notify(OnAutoChange);
}

void KilnBaseBattle::SetOurAutoFight() {
    for (const UnitDimic& unit : ourSide.Units()) unit->SetAutoLaunchSkill(ourSide.isAuto);
}

// ---- Speed and skipping

void KilnBaseBattle::OnBtnAddSpeedClicked(ui::WgtExtraControl*) {
    if (!isCanControlUI) return;
    // Two refusals with different reasons: the battle itself may forbid a change of speed, or the
    // script may not allow it yet.
    if (!isCanManualControlAddSpeed) return Refuse("NoControlAddSpeed");
    IsCanBattleAddSpeed() ? SetNextSpeed() : Refuse("BtnAddSpeedTips");
}

void KilnBaseBattle::SetNextSpeed() {
    // Any speed other than the default goes back to the default, so the button is a plain switch
    // between two factors.
    SetSpeed(curAddSpeedTimes == defaultAddSpeedTimes ? maxAddSpeedTimes : defaultAddSpeedTimes);
}

void KilnBaseBattle::SetSpeed(float times) {
    curAddSpeedTimes = times;
    engine::Time::SetScale(times);
    // The setting keeps only whether the speed is above the default, not the factor. SetPrefs()
    // turns it back into the maximum or the default.
    if (HasSavedSpeed()) SettingData::Instance().SetIsBattleAddSpeed(times > defaultAddSpeedTimes);
    Notify(OnAddSpeedTimesChange);
}

void KilnBaseBattle::OnBtnSkipClicked(ui::WgtExtraControl*) {
    if (!isCanControlUI) return;
    // A replay goes straight to its result. The delay is set to zero first so that the result does
    // not wait.
    if (IsBattleReplay()) {
        delayShowResult = 0;
        return ShowResult(true);
    }
    if (!IsCanBattleSkip()) return Refuse("BtnAddSkipTips");
    // Skipping a live battle does not jump to its end. The fight is played out automatically at
    // the skipping speed.
    SetOurAuto(true);
    SetSpeed(skipSpeedTimes);
}

// ---- Pause and retreat

std::shared_ptr<void> KilnBaseBattle::Hold() {
    // hold_ is weak. A strong member would keep the battle paused for good.
    if (auto held = hold_.lock()) return held;
    const auto goOn = life_.Guard([] { SignalSlot::ExcBattlePauseEvent(false, true); });
    // The pointer does not own the battle: its deleter ignores the address and merely sends the
    // event that ends the pause.
    const std::shared_ptr<void> hold(this, [goOn](void*) { goOn(); });
    // Stored before the event goes out, so that a listener who calls Hold() in response gets this
    // same hold instead of starting another.
    hold_ = hold;
    SignalSlot::ExcBattlePauseEvent(true, true);
    return hold;
}

bool KilnBaseBattle::TryPause() {
    // A second call drops the player's hold. The fight still stands if someone else, such as the
    // retreat dialog, has a hold too. With the controls locked nothing changes, and the current
    // state is returned.
    if (isCanControlUI) playersHold_ = playersHold_ ? nullptr : Hold();
    return playersHold_ != nullptr;
}

void KilnBaseBattle::OnBtnPauseClicked(ui::WgtExtraControl*) {
    // Unlike TryPause(), pressing this again does not resume: Hold() returns the hold that the
    // player already has.
    if (isCanControlUI) playersHold_ = Hold();
}

void KilnBaseBattle::OnBtnRetreatClicked(ui::WgtExtraControl*) {
    if (!isCanControlUI || ScreenViewMgr::Instance().currentState() == kStoryScreen) return;
    app::MusicMgr::Instance().PlayEffectMusic(kClickSound);
    AskToRetreat(Retreat);
}

void KilnBaseBattle::AskToRetreat(std::function<void()> onRetreat) {
    // Checked before Hold() is called, so that a request during quitting does not pause the
    // battle.
    if (BattlePauseDialog::IsQuitting()) return;
    // "Fight on" also ends the player's own pause.
    MakeRef<BattlePauseDialog>(Hold())->Show(WhileRunning(std::move(onRetreat)),
                                             WhileRunning([this] { playersHold_ = nullptr; }));
}

// ---- Close-ups

void KilnBaseBattle::FeatureStart(int unitID) {
    // A battle can be without a scene, for instance after DropScene(). A close-up is then simply
    // left out.
    if (Scene()) Scene()->FeatureStart(unitID);
}

void KilnBaseBattle::FeatureOver() {
    if (Scene()) Scene()->FeatureOver();
}

}  // namespace tarvex::battle
