// The buttons of the duel's HUD, and their presses.

#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "core/text/number_text.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/texts.h"
#include "game/features/duel/duel.h"
#include "game/features/duel/full/duel_show.h"
#include "game/features/duel/full/one_vs_one_ui.h"
#include "game/features/duel/scene/duel_loader.h"
#include "game/toolkit/forms/tip.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/widgets/tweens.h"

namespace tarvex::game {
namespace {

using engine::Entity;
using ui::SceneCameras;
using ui::WidgetLayer;

constexpr std::array kStances = {SoloUtil::attID, SoloUtil::defID, SoloUtil::trickID};
constexpr float kSlideDistance = 1000;
constexpr float kDrawnStanceDelay = 1;

// `Press` treats a code that fails this test as the big skill, so its callers must let no other
// code through.
bool IsStance(int code) {
    return std::ranges::count(kStances, code) != 0;
}

void PlayClick() {
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_anniu");
}

// Each stance has its own battle sound, and any other code, such as that of the big skill, gets
// the ordinary click.
void PlaySoundOf(int code) {
    const auto play = [](const char* blow) { app::MusicMgr::Instance().PlayFightEffectMusic(blow); };
    switch (code) {
        case SoloUtil::attID: return play("guanyu_f_attack03");
        case SoloUtil::defID: return play("zhangfei_f_attack02");
        case SoloUtil::trickID: return play("zhaoyun_f_attack02");
        default: return PlayClick();
    }
}

/// Tells the player when he has not.
bool HasLevel(const char* levelKey, const char* refusalKey) {
    // The level needed is itself kept among the texts. If that text is not a number, the press is
    // refused without a toast; a level equal to the limit is enough.
    const std::optional<int16_t> level = TryParse<int16_t>(Msg(ROLE, levelKey));
    if (!level) return false;
    if (data::CurrentRole().roleView->level >= *level) return true;
    ui::Tip::Toast(Msg(ROLE, refusalKey, *level));
    return false;
}

void PlaceOver(const OneVsOneUI::Part& effect, const OneVsOneUI::Button& button) {
    if (!effect || !effect->ActiveSelf()) return;
    // The button's place is turned from a screen pixel into a position for the effects' camera,
    // since the effect is drawn by that camera and not with the widgets.
    const engine::Vec3 pixel = WidgetLayer::GetWgtScreen(button->GetEntity());
    effect->SetPosition(SceneCameras::ConvertToUIEffectCameraPos({pixel.x, pixel.y, 0}));
}

}  // namespace

void OneVsOneUI::starting() {
    WgtExtraPanel::starting();
    const auto onClick = [this](ui::WgtExtraButton& button, std::function<void()> handler) {
        // The test runs at each click, not when the handler is added, so a press outside a solo
        // does nothing and the handlers can use `show_` without testing it again.
        button.clickCallbacks.Add([this, handler](ui::WgtExtraControl*) {
            if (show_ && show_->GetDuel().isInSolo()) handler();
        });
    };
    onClick(*btnSkipDefy, [this] { onBtnSkipDefyClicked(); });
    onClick(*btnSkip, [this] { onBtnSkipClicked(); });
    for (const int code : {SoloUtil::attID, SoloUtil::defID, SoloUtil::trickID, kBigSkillCode})
        onClick(ButtonOf(code), [this, code] { OnActionButton(code); });
}

// An unknown code falls through to the attack button, so the result is always a button, never
// null.
ui::WgtExtraButton& OneVsOneUI::ButtonOf(int code) const {
    switch (code) {
        case SoloUtil::defID: return *btnDef;
        case SoloUtil::trickID: return *btnTrick;
        case kBigSkillCode: return *btnBigSkill;
        default: return *btnAtt;
    }
}

// ---- Showing them ----

void OneVsOneUI::OnLateUpdate() {
    // The buttons may still be sliding in.
    PlaceOver(btnEffect, markedBtn_);
    PlaceOver(btnEffectBig, btnBigSkill);
}

void OneVsOneUI::ShowControlBtns() {
    btns->SetActive(true);
    // `btnsPos` only marks where the bar comes to rest, and is read below for its position.
    btnsPos->SetActive(false);
    if (auto* slide = btns->GetInTree<widgets::PositionTween>()) {
        slide->To = btnsPos->LocalPosition();
        // The bar starts 1000 units to the left of its resting place: one that rests at x = 200
        // starts at x = -800.
        slide->From = slide->To - engine::kRight * kSlideDistance;
        slide->Restart();
    }
    // A stance disabled by a press in an earlier showing becomes available again. The big skill is
    // left to `CheckBigSkillBtn`.
    for (const int stance : kStances) ButtonOf(stance).SetEnable(true);
}

// Ends the slide at once by switching the tween off and putting the bar at its final position.
// Without a tween there is nothing to finish.
void OneVsOneUI::DoPosTweenOver() {
    auto* slide = btns->GetInTree<widgets::PositionTween>();
    if (!slide) return;
    slide->SetEnabled(false);
    slide->GetEntity().SetLocalPosition(slide->To);
}

void OneVsOneUI::HideControlBtns() {
    for (const Button& button : {btnAtt, btnDef, btnTrick, btnBigSkill}) button->SetEnable(false);
    for (const Part& part : {btns, btnEffect, btnEffectBig}) ShowPart(part, false);
}

void OneVsOneUI::CheckBigSkillBtn(bool show) {
    btnBigSkill->SetEnable(show);
    // The button and its effect are separate, so the effect must also wait for the bar: it shows
    // only while `btns` is active.
    ShowPart(btnEffectBig, show && btns->ActiveSelf());
}

void OneVsOneUI::LoadBtnEffect(const char* resName, const char* driver, Entity& root, Part& effect) {
    if (effect) return;
    // `root` and `effect` are captured by reference and used when the load completes, so both must
    // still exist then.
    LoadWithin(loads_, resName, [driver, &root, &effect](app::ObjectPoolData& entry) {
        effect = InstanceUnder(root, entry);
        effect->SetLayerOfTree(SceneCameras::GetUIEffectCameraLayer());
        // The child named by `driver` is brought to the effect's own position, as its place in the
        // prefab may be off to one side.
        if (Entity* middle = effect->FindDescendant(driver)) middle->SetPosition(effect->Position());
        effect->SetActive(false);
    });
}

void OneVsOneUI::ShowBtnEffect(int btnSkill) {
    // The button is remembered, not just its position, so that `OnLateUpdate` can keep the effect
    // over it while the bar moves.
    markedBtn_ = ButtonOf(btnSkill);
    ShowPart(btnEffect, btns->ActiveSelf());
}

void OneVsOneUI::ShowBtnEffectDir(int btnSkill) {
    CallLater(kDrawnStanceDelay, [this, btnSkill] { ShowBtnEffect(btnSkill); });
}

void OneVsOneUI::HideBigSkillEffect() {
    ShowPart(btnEffectBig, false);
}

// ---- Stances and the big skill ----

void OneVsOneUI::OnActionButton(int code) {
    // The order matters: between players a press gets a toast, and in a playback it is ignored
    // without a sound. During a pause the sound is still heard, but the press changes nothing.
    if (show_->IsBetweenPlayers()) return ui::Tip::Toast(Msg(PVP, "pvp_tip_83"));
    if (show_->GetDuel().IsPlayback()) return;
    PlaySoundOf(code);
    if (!show_->IsPaused()) Press(code, /*takesEffect=*/true);
}

void OneVsOneUI::PlayBtn(int code) {
    if (!IsStance(code) && code != kBigSkillCode) return;
    PlaySoundOf(code);
    // A replayed trick stance changes the buttons and the mark like a press by hand, but does not
    // call `DoSoloSkill`.
    Press(code, /*takesEffect=*/code != SoloUtil::trickID);
}

void OneVsOneUI::Press(int code, bool takesEffect) {
    Duel& duel = show_->GetDuel();
    if (IsStance(code)) {
        if (takesEffect) duel.DoSoloSkill(code);
        // The stance just taken cannot be pressed again until another is chosen: after `defID`,
        // the defence button is disabled and the other two are enabled.
        for (const int stance : kStances) ButtonOf(stance).SetEnable(stance != code);
        ShowBtnEffect(code);
    } else {
        duel.DoBigSkill();
        btnBigSkill->SetEnable(false);
        HideBigSkillEffect();
    }
    auto& presses = duel.soloReport.controlOrder;
    // The report holds one press for each value of `battle_time`, and the first one stays.
    // `ReplayPresses` looks it up by the same value.
    if (duel.RecordingRec() && !presses.ContainsKey(battle_time)) presses.Add(battle_time, code);
}

void OneVsOneUI::ReplayPresses() {
    Duel& duel = show_->GetDuel();
    // The clock adds up the same steps as when the report was made, so the times are equal to the last bit.
    auto& presses = duel.soloReport.controlOrder;
    // The press is removed as it is read, so it cannot be played a second time at the same clock
    // value.
    if (presses.ContainsKey(battle_time)) PlayBtn(presses.RemoveByKey(battle_time));

    // The exchange is reached only in the riding view, and sets the flag as it reads it. The
    // opening stance is therefore tried once, on the first call in that view.
    if (!show_->IsInRidingView() || std::exchange(duel.Left().initSoloSkill, true)) return;
    if (const Ref<DuelSkill> stance = duel.soloReport.GetPlayerSoloSkillId()) PlayBtn(stance->id);
}

// ---- Skipping ----

void OneVsOneUI::ShowRealSkipBtn() {
    btnSkipDefy->SetVisible(false);
    btnSkip->SetVisible(true);
    ShowPlayRecSkipBtn();
}

void OneVsOneUI::ShowPlayRecSkipBtn() {
    if (!show_->GetDuel().IsPlayback()) return;
    Debuger::Log("hide btn");
    btnSkipDefy->SetVisible(false);
    // In a playback the skip button follows `notSkipSoloReport`, which overrides what
    // `ShowRealSkipBtn` has just set.
    btnSkip->SetVisible(!DuelCues::Instance().notSkipSoloReport);
}

void OneVsOneUI::onBtnSkipDefyClicked() {
    PlayClick();
    Duel& duel = show_->GetDuel();
    // A report cannot say that the press came in the instant between two speeches, so it would not play back.
    const bool isSpeaking = duel.Left().HeroUnit().IsPerforming() || duel.Right().HeroUnit().IsPerforming();
    // `HasLevel` comes last because it may show a toast, which is wanted only when the level is
    // the one thing that stops the skip.
    if (isSpeaking && !duel.IsPlayback() && HasLevel("solo_tip_level_1", "solo_tip_1")) show_->PlaySkipDefy(duel);
}

void OneVsOneUI::onBtnSkipClicked() {
    PlayClick();
    Duel& duel = show_->GetDuel();
    // The click is heard even when the skip is refused here, in a pause or in a playback that may
    // not be skipped.
    if ((duel.IsPlayback() && DuelCues::Instance().notSkipSoloReport) || show_->IsPaused()) return;
    if (!HasLevel("solo_tip_level_2", "solo_tip_2")) return;
    duel.CombatOver(/*skip=*/true);
    HideControlBtns();
}

}  // namespace tarvex::game
