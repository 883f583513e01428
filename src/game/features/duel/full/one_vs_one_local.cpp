/*
 * Takes one full duel from loading to its outcome. During loading the frame update polls until the
 * scene, the skill settings and both riders are there; then the duel is put on screen, and the
 * fixed update steps it until the rules report the end. The outcome is written into the record
 * before the duel is dropped, and then goes to the challenge or to the battle. If loading fails,
 * the duel is worked out on an empty stage and ends by that same path. Stop leaves the models for
 * the next duel, while CleanRes destroys them and restores the fixed step.
 */
#include "game/features/duel/full/one_vs_one_local.h"

#include "app/kiln_singleton.h"
#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "game/battle/battle.h"
#include "game/data/texts.h"
#include "game/features/duel/duel.h"
#include "game/features/duel/full/one_vs_one_ui.h"
#include "game/features/duel/scene/script_host.h"
#include "game/navigation/guide_util.h"
#include "game/toolkit/scene/light_maps.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "platform/engine/time.h"

namespace tarvex::game {
namespace {

using T = OneVsOneLocal;

constexpr const char* musicName = "music_dantiao";
/// For how long the result shows.
constexpr float kResultSeconds = 1;

// The field is a template argument, so the accessors can use it without capturing anything.
// Reading a member of a temporary through `.*` gives a reference type, which is stripped here so
// that the setter takes a plain value.
template <auto Field>
void ShareSwitch(Class<T, engine::Component>& type, const char* name) {
    using FieldType = std::remove_reference_t<decltype(DuelSwitches{}.*Field)>;
    type.Property(
        name, [](T& self) { return self.switches.*Field; },
        [](T& self, FieldType value) { self.switches.*Field = value; });
}

/// Reports hold times, so every client must step its duels alike.
void SetDuelStep() {
    const std::string text = Msg(ROLE, "solo_tip_3");
    const std::optional<float> seconds = TryParse<float>(text);
    // Written as a negated `> 0` so that NaN is refused as well, which `<= 0` would let through.
    // On failure the fixed step stays as it was.
    if (!seconds || !(*seconds > 0)) return EngineLog::Error("The duel's step is no time: " + text);
    Debuger::Log(fmt::format("{}///get interval time === {}", text, *seconds));
    engine::Time::SetFixedDelta(*seconds);
}

}  // namespace

void OneVsOneLocal::Describe() {
    Class<T, Component> type("OneVsOneLocal");
    type.Method("CombatBegin", &T::CombatBegin)
        .Method("TriggerVisitFamousHero", &T::TriggerVisitFamousHero)
        .Method("CombatOver", &T::CombatOver)
        .Method("CleanRes", &T::CleanRes)
        .Method("CleanScene", &T::CleanScene)
        .Method("CleanSceneInMainCity", &T::CleanSceneInMainCity)
        .Property("isInSolo", &T::isInSolo)
        .Property("result", [](T& self) { return static_cast<int>(self.outcome_.result); })
        .Field("testSerReportTest", &T::testSerReportTest);
    using S = DuelSwitches;
    ShareSwitch<&S::random_type>(type, "random_type");
    ShareSwitch<&S::mustSneak>(type, "mustSneak");
    ShareSwitch<&S::mustNotSneak>(type, "mustNotSneak");
    ShareSwitch<&S::mustSec>(type, "mustSec");
    ShareSwitch<&S::mustNotSec>(type, "mustNotSec");
    ShareSwitch<&S::mustEsc>(type, "mustEsc");
    ShareSwitch<&S::mustNotEsc>(type, "mustNotEsc");
    ShareSwitch<&S::mustRun>(type, "mustRun");
    ShareSwitch<&S::mustNotRun>(type, "mustNotRun");
    ShareSwitch<&S::runType>(type, "runType");
}

OneVsOneLocal& OneVsOneLocal::Instance() {
    return app::PersistentComponent<OneVsOneLocal>("Systems");
}

void OneVsOneLocal::OnCreate() {
    // Read before any duel has changed the step, since CleanRes restores this value.
    defaultTimeInterval_ = engine::Time::FixedDelta();
    life_.Follow(DuelCues::Instance().BattlePauseEvent, [this](bool isPause, bool isPauseFrame) {
        // Only matching flags are passed on, both true for a pause or both false for its end. A
        // mixed pair is ignored.
        if (show_ && isPause == isPauseFrame) show_->OnBattlePauseEvent(isPause);
    });
}

void OneVsOneLocal::OnDestroy() {
    life_.End();
    report_.End();
    show_.reset();
}

engine::Entity& OneVsOneLocal::Root() {
    if (!root_) root_ = NewDuelRoot();
    return *root_;
}

// ---- Its course ----

void OneVsOneLocal::OnUpdate() {
    if (phase_ != Phase::Loading) return;
    if (loader_.HasFailed()) return SettleUnseen();
    // The skill settings come from a call that PreLoadRes may have started, and a side also waits
    // for the lengths of its two voice lines, so models alone do not start the duel.
    const bool isReady =
        loader_.SceneEffect() && SoloUtil::hasSoloSkill() && std::ranges::all_of(heros_, &Side::IsLoaded);
    if (isReady) ShowScene();
}

void OneVsOneLocal::OnFixedUpdate() {
    if (phase_ != Phase::Running) return;
    // A duel that has lost its cast is dropped without an outcome. The pointer is set here,
    // because ShowScene enters Running and makes the show within one call.
    if (!show_->HasCast()) return CleanRes();
    show_->Step(engine::Time::Delta());
}

std::unique_ptr<Duel> OneVsOneLocal::MakeDuel(DuelStage& stage) {
    const Duellist& left = heros_[POS_LEFT].duellist;
    const Duellist& right = heros_[POS_RIGHT].duellist;
    if (mode_ == Mode::Generated) {
        DuelStage nobody;
        // The whole duel is first worked out on an empty stage and its report stored. The mode
        // then becomes Playback, so the branch below replays that report, and a further call would
        // not generate another.
        Duel generated(nobody, switches, defy_pos_, left, right);
        generated.genSerReportActions();
        StoreReport(generated);
        mode_ = Mode::Playback;
    }
    auto duel = std::make_unique<Duel>(stage, switches, defy_pos_, left, right);
    if (mode_ == Mode::Playback) {
        // The front report exists: CombatBegin has checked it for Playback, and StoreReport has
        // just written it for Generated.
        duel->BeginPlayback(*items_->report->soloReport.front());
    } else {
        duel->Begin(mode_ == Mode::Recorded);
    }
    return duel;
}

void OneVsOneLocal::StoreReport(Duel& duel) {
    if (battle::IsBattleBetweenPlayers()) duel.soloReport.addActionIndex = -1;
    // The list is replaced, not extended, because playback reads only its front entry.
    items_->report->soloReport = {SoloReport::LConvertToN(duel.soloReport)};
}

void OneVsOneLocal::ShowScene() {
    OneVsOneUI* const hud = OneVsOneUI::Show();
    // The phase is still Loading here, so the next frame update finds the failure and settles the
    // duel unseen.
    if (!hud) return loader_.Fail("it has no HUD");
    loader_.End();
    phase_ = Phase::Running;
    SetDuelStep();
    // A challenge does not ask the battle to pause. Otherwise a false answer means that no battle
    // hosts the duel, and the script's screen is hidden instead.
    if (visitFamousHero_ || !battle::PauseForDuel()) HideScriptScreen();
    // The script may have thought better of it.
    if (phase_ != Phase::Running) return;

    loader_.ShowScene(true);
    Root().SetActive(true);
    const auto onOver = [this](bool skipped) {
        // Leaving Running stops the fixed steps and makes isInSolo false at once, while the show
        // itself stays until RealCombatOver, 1 second later or after a delay of 0 when skipped.
        phase_ = Phase::Ending;
        // Never from inside the duel, which its host may drop.
        CallLater(skipped ? 0 : kResultSeconds, [this] { RealCombatOver(); });
    };
    const DuelShow::Cast cast{heros_[POS_LEFT].unit, heros_[POS_RIGHT].unit, loader_.SceneEffect(), hud};
    // The show is given a way to make the duel, because a duel needs its stage from the start.
    // InitUi reads both players from that duel, so it has to come after this.
    show_ = std::make_unique<DuelShow>(
        cast, [this](DuelStage& stage) { return MakeDuel(stage); }, visitFamousHero_, onOver);
    hud->InitUi(*show_, Root());
    for (const POS_TYPE pos : {POS_LEFT, POS_RIGHT})
        hud->ShowGeneral(pos, *heros_[pos].duellist.view, heros_[pos].headIcon);
    app::MusicMgr::Instance().PlayBackgroundMusic(musicName);
    // The first close-up takes two steps to begin, and until then the wide field would flash up.
    for (int step = 0; step < 2; ++step) show_->Step(0);
}

void OneVsOneLocal::CombatOver(bool skip) {
    // A shown duel ends through its own rules and onOver. One that is still loading is settled on
    // the spot, and with none under way nothing happens.
    if (show_)
        show_->GetDuel().CombatOver(skip);
    else if (isInSolo())
        SettleUnseen();
}

/// A duel that cannot be shown counts as skipped, so that its host gets an outcome all the same.
void OneVsOneLocal::SettleUnseen() {
    // Declared before the duel, so that it is destroyed after the duel that refers to it.
    DuelStage nobody;
    const std::unique_ptr<Duel> duel = MakeDuel(nobody);
    duel->CombatOver(/*skip=*/true);
    // RealCombatOver takes the outcome only from a show, and there is none here.
    TakeOutcome(*duel);
    RealCombatOver();
}

void OneVsOneLocal::TakeOutcome(Duel& duel) {
    outcome_ = duel.Outcome();
    items_->report->first->lastHp = outcome_.leftHp;
    items_->report->second->lastHp = outcome_.rightHp;
    if (duel.RecordingRec()) StoreReport(duel);
}

void OneVsOneLocal::RealCombatOver() {
    if (show_) TakeOutcome(show_->GetDuel());
    // Stop clears items_, so the record is held here for the host, and the outcome has to be taken
    // before that too.
    const Ref<protocol::SceneDuelView> items = items_;
    Stop();
    const auto leave = [this] {
        CleanRes();
        RestoreScriptScreen();
    };
    if (std::exchange(visitFamousHero_, false)) return EndChallenge(outcome_.result, report_, leave);
    // Only when no battle takes the outcome does the clean-up run from here.
    if (!battle::ResumeAfterDuel(items, outcome_.kind, outcome_.leftWon)) leave();
}

// ---- Cleaning up ----

/// Takes the duel off the screen, and keeps what the next one can use.
void OneVsOneLocal::Stop() {
    phase_ = Phase::Idle;
    // Drops a RealCombatOver that onOver may have scheduled, which would otherwise end the next
    // duel.
    CancelCalls();
    report_.Restart();
    show_.reset();
    items_ = nullptr;
    loader_.End();
    loader_.ShowScene(false);
    if (root_) root_->SetActive(false);
}

void OneVsOneLocal::CleanRes() {
    // Tested before Stop sets the phase to Idle. It undoes the RestControls(true) of CombatBegin
    // for a duel that is dropped midway.
    if (phase_ != Phase::Idle) battle::RestControls(false);
    Stop();
    visitFamousHero_ = false;
    engine::Time::SetFixedDelta(defaultTimeInterval_);
    if (OneVsOneUI::IsInstance()) OneVsOneUI::Hide();
    heros_ = {};
    // The models are children of the root and go with it. Emptying root_ makes the next call of
    // Root build a new one.
    if (const auto root = std::exchange(root_, nullptr)) root->Destroy();
}

void OneVsOneLocal::CleanScene() {
    CleanRes();
    loader_.DestroyScene();
    // That camera draws the duel's effects, and has nothing to do until there is one.
    if (ui::SceneCameras::UIEffectCamera()) ui::SceneCameras::ShowUIEffectCamera(false);
}

void OneVsOneLocal::CleanSceneInMainCity() {
    // With no scene kept, the light map is left alone as well.
    if (!loader_.Scene() || GuideUtil::GetGuideConstantsInt("clean_solo_scend") != 0) return;
    loader_.DestroyScene();
    ui::LightMaps::ClearSoloCityLightMap();
}

}  // namespace tarvex::game
