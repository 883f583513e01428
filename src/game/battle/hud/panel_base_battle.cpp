/*
 * Runs the head strip of a battle from the signals on the bus: `initialize` subscribes and opens
 * the label form, `starting` fills everything in, and `terminate` undoes both. Frame updates count
 * `battleTimeCD` down, and the time that has passed drives the queued tasks until zero is reported
 * to the battle. A unit's line borrows a lord's head and restarts an alpha tween, whose end puts
 * the lord back. The current battle is looked up afresh by the methods that need it, since it may
 * be gone while the panel still lives.
 */
#include "game/battle/hud/panel_base_battle.h"

#include <fmt/format.h>

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_fields.h"
#include "core/util/numbers.h"
#include "game/battle/hud/base_battle_ui.h"
#include "game/battle/hud/battle_pause_dialog.h"
#include "game/battle/hud/heads.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/toolkit/helpers/interruption.h"
#include "game/toolkit/scene/widget_layer.h"
#include "game/toolkit/scene/widget_pictures.h"
#include "platform/engine/time.h"
#include "platform/tween/tween.h"
#include "ui/widgets/effects.h"

namespace tarvex::battle {
namespace {

using engine::Vec3;
using ui::WidgetLayer;
using ui::WidgetPictures;

constexpr float kMillisecondsPerSecond = 1000;
/// How far from the main camera the chests that collect themselves arrive.
constexpr float kChestCounterDepth = 45;
constexpr const char* kRescueEffect = "/res/tarvex/effect/ui_yuanjunchuxian.assetBundles";
/// From the screen's side to that effect, in the widget camera's units.
constexpr float kRescueEffectInset = 0.2f;

/// Empty once the battle has been left, which the panel may outlast.
Ref<KilnBaseBattle> Battle() {
    return BattleMgr::Instance().clientBattle;
}

// Only the line for a death differs by side: force 0 takes the hero's, any other the monster's. A
// type outside the three gives an empty string, which the caller logs and drops.
std::string getVoice(const data::HeroVoiceLinesConfig& heroVoiceLine, TalkLineType type, uint8_t force) {
    switch (type) {
        case TalkLineType::Dead:
            return force == 0 ? heroVoiceLine.getHeroDeadLine() : heroVoiceLine.getMonsterDeadLine();
        case TalkLineType::Rescue: return heroVoiceLine.getRescueLine();
        case TalkLineType::BigSkill: return heroVoiceLine.getBigSkillLine();
    }
    return {};
}

// A monster id of 0 stands for a unit that is no monster, whose frames are then found by side and
// template. The picture goes by the template in both cases, and replaces the one that came with
// the frames.
HeadLook SpeakerLook(const KilnBaseBattle& battle, int templateID, int monsterID, uint8_t force) {
    HeadLook look = monsterID != 0 ? battle.MonsterFrames(monsterID) : battle.UnitFrames(force, templateID);
    look.picture = battle.GetTemplateImage(templateID);
    return look;
}

/// A privileged lord wears a frame of their own in place of those of a quality.
void ShowLord(int force, const engine::Handle<ui::WgtExtraIconButton2>& head,
              const engine::Handle<widgets::ImageBox>& privilege) {
    const auto battle = Battle();
    if (!battle) return;
    const BattleSide& side = battle->SideOf(force);
    const HeadLook look = battle->LordLook(force);
    ShowHead(*head, side.isPrivilege ? HeadLook{look.picture, {}, {}} : look);
    const Ref<ui::Image> frame = side.isPrivilege ? side.headFrame.Image() : nullptr;
    if (frame) WidgetPictures::SetWgtTexture(privilege.Get(), frame);
    // Runs on each call, so that a frame from an earlier call goes away when the lord has no
    // privilege, or has one but no frame image.
    ui::ShowPart(privilege, frame != nullptr);
}

/// The stage's name, and the countdown and the chests in battles that have them.
void ShowGroups(BaseBattleUI& labels, bool shown) {
    // Without a battle the stage's name may still show, but the countdown and the chests stay off.
    const auto battle = Battle();
    labels.ShowGroups(shown, shown && battle && battle->isShowTimeCD, shown && battle && battle->isShowTreasure);
}

}  // namespace

void PanelBaseBattle::Describe() {
    using T = PanelBaseBattle;
    TARVEX_WITH_FIELDS((Class<T, WgtExtraWidget>("PanelBaseBattle")), T, btnOurHero, btnEnemyHero, texOurPrivilege,
                       texEnemyPrivilege, btnTreasure, tweenAlphaLeftTalk, tweenAlphaRightTalk, battleTimeCD);
}

// ---- Life

void PanelBaseBattle::initialize() {
    WgtExtraPanel::initialize();
    // A throw while subscribing is logged and the label form below is still made, which later
    // methods use without a check.
    CatchAndLog("PanelBaseBattle.ListenEvent", [this] { ListenEvent(); });
    mBattleUI = MakeRef<BaseBattleUI>();
    mBattleUI->Show();
}

void PanelBaseBattle::starting() {
    WgtExtraPanel::starting();
    const auto battle = Battle();
    // Has to stay ahead of `OnStageStart`, which reads the battle's stage name and countdown
    // without a check of its own.
    if (!battle) return;
    ShowGroups(*mBattleUI, true);
    PanelUnitControl::Show();
    FreshTreasure();
    OnStageStart();
    PublishChestCounter();
    // No line has been spoken yet; ending both talks here closes their bubbles and puts the two
    // lords on their heads for the first time.
    LeftTalkFinish();
    RightTalkFinish();
    // The enemy's head doubles as the skip button, so it is enabled just where the manager allows
    // skipping.
    btnEnemyHero->SetEnable(BattleMgr::Instance().isShowSkip);
}

void PanelBaseBattle::terminate() {
    PanelUnitControl::Hide();
    UnListenEvent();
    mTimeTask.clear();
    if (mBattleUI) mBattleUI->Close();
    WgtExtraPanel::terminate();
}

void PanelBaseBattle::ListenEvent() {
    btnOurHero->clickCallbacks.Add([](ui::WgtExtraControl* sender) {
        if (const auto battle = Battle()) battle->OnBtnRetreatClicked(sender);
    });
    btnEnemyHero->clickCallbacks.Add([](ui::WgtExtraControl* sender) {
        if (const auto battle = Battle()) battle->OnBtnSkipClicked(sender);
    });
    // These two are its own children, and die with it.
    tweenAlphaLeftTalk->Finished.Add([this] { LeftTalkFinish(); });
    tweenAlphaRightTalk->Finished.Add([this] { RightTalkFinish(); });

    SignalSlot& bus = SignalSlot::Instance();
    bus.UnitTalkLineEvent.Add(this, std::bind_front(&PanelBaseBattle::OnUnitTalkLineEvent, this));
    bus.AddRescueUnitEvent.Add(this, [](int, uint8_t force) { onAddRescueEvent(force); });
    bus.CollectDropItem.Add(this, [this] { FreshTreasure(); });
    bus.LoadAllUnitFinishEvent.Add(this, [this] { CatchAndLog("OnStageStart", [this] { OnStageStart(); }); });
    bus.BattleStart.Add(this, [this] {
        // The countdown waits for this signal, although `OnStageStart` has already put the full
        // time on the label.
        isBattleStart_ = true;
        PublishChestCounter();  // The panel starts before the counter has its place in the screen's corner.
    });
    bus.BattlePauseEvent.Add(this, [this](bool isPause, bool) {
        OnStagePause(isPause);
        if (PanelUnitControl* controls = PanelUnitControl::Get())
            controls->btnPause->SetFrame(isPause ? "pause_active" : "pause_deactive");
    });
    bus.BattleStageWinEvent.Add(this, [this] { OnStageOver(); });
    bus.BattleGameOverEvent.Add(this, [this](bool) { OnStageOver(); });
}

void PanelBaseBattle::UnListenEvent() {
    // The bus is a singleton and its handlers hold a raw `this`, so a signal added in
    // `ListenEvent` has to be listed here too. Otherwise it would call into a panel that is gone.
    SignalSlot& bus = SignalSlot::Instance();
    for (MulticastBase* event : std::initializer_list<MulticastBase*>{
             &bus.UnitTalkLineEvent, &bus.AddRescueUnitEvent, &bus.CollectDropItem, &bus.LoadAllUnitFinishEvent,
             &bus.BattleStart, &bus.BattlePauseEvent, &bus.BattleStageWinEvent, &bus.BattleGameOverEvent}) {
        event->RemoveAll(this);
    }
}

void PanelBaseBattle::setVisible(bool flag) {
    SetVisible(flag);
    ShowGroups(*mBattleUI, flag);
    // No tween here closes the centre bubble, unlike those at the left and right, so it is closed
    // as the strip comes back.
    if (flag) mBattleUI->CloseOvOTalk(POS_TYPE::POS_CENTER);
}

bool PanelBaseBattle::OnKeyUp(engine::Key keyNum) {
    if (keyNum != engine::Key::Escape) return false;
    if (const auto battle = Battle()) battle->OnBtnRetreatClicked(btnOurHero.Get());
    // Escape counts as used even when the battle is gone and nothing was done.
    return true;
}

// ---- The stage and its countdown

void PanelBaseBattle::OnStageStart() {
    isPause_ = false;
    initCDTime();
    mBattleUI->ShowStageName(Battle()->GetStageName());
    recoverLordIcon();
}

void PanelBaseBattle::OnStagePause(bool isPause) {
    // The flag stops the countdown through `IsCanCoutTime`, while the call below deals with the
    // tweens under this panel. Both are needed for a pause.
    isPause_ = isPause;
    isPause ? tween::PauseTree(GetEntity()) : tween::ResumeTree(GetEntity());
}

void PanelBaseBattle::OnStageOver() {
    // Time then stands still until `BattleStart` sets this flag again and the pause flag is
    // cleared, as `OnStageStart` does for a new stage.
    isBattleStart_ = false;
    OnStagePause(true);
}

void PanelBaseBattle::HoldWhileInterrupted() {
    const auto battle = Battle();
    // The token from `Hold` is taken once and kept until the interruption ends. None is taken
    // while the controls are locked, but one already held survives a later lock.
    if (!battle || !ui::IsInterrupted()) {
        interruption_ = nullptr;
    } else if (!interruption_ && battle->isCanControlUI) {
        interruption_ = battle->Hold();
    }
}

void PanelBaseBattle::OnUpdate() {
    HoldWhileInterrupted();
    FreshTimeCD();
}

void PanelBaseBattle::initCDTime() {
    // `totalTime_` keeps the full length, from which the time that has passed is worked out later.
    totalTime_ = battleTimeCD = Battle()->BattleCD();
    mBattleUI->ShowTime(battleTimeCD);
}

void PanelBaseBattle::FreshTimeCD() {
    if (!IsCanCoutTime()) return;
    const auto battle = Battle();
    const float left = battleTimeCD - engine::Time::Delta();
    // Once either side has fallen the clock stops at its last value above zero, so that no
    // time-out is reported for a battle already decided.
    if (left <= 0 && battle && (battle->ourSide.HasFallen() || battle->enemySide.HasFallen())) return;
    battleTimeCD = left;
    mBattleUI->ShowTime(battleTimeCD);
    // With 90 seconds in total and 84.5 left, the tasks are told that 5500 ms have passed. The
    // frame that reaches zero does not come this way, so a task set for the full length does not
    // run in it.
    if (battleTimeCD > 0) return FreshScudTask((totalTime_ - battleTimeCD) * kMillisecondsPerSecond);
    // Cleared before the battle is told, so that a `BattleStart` raised inside that call is not
    // undone afterwards.
    isBattleStart_ = false;
    if (battle) battle->CountDownOver();
}

void PanelBaseBattle::AddScudTask(int TimeMS, Value data, std::function<void(const Value&)> callback) {
    // The time is measured from the start of the stage's countdown, not from this call: a task for
    // 5000 that is added after 8 seconds is already due at the next pass.
    mTimeTask.push_back(MakeRef<ui::TimeTask>(TimeMS, std::move(data), std::move(callback)));
}

void PanelBaseBattle::FreshScudTask(float passTime) {
    // Finished tasks are swept at the start of the next pass, and the loop walks a copy, so a
    // callback may add to the list without upsetting it.
    std::erase_if(mTimeTask, [](const auto& task) { return task->IsOver(); });
    // A task may add others, or end the battle.
    for (const auto& task : std::vector(mTimeTask)) {
        // Tested for each task, because an earlier one may have torn the panel down while the copy
        // still holds the rest.
        if (isInitialized) task->Pass(ToInt(passTime));
    }
}

// ---- Chests and reinforcements

void PanelBaseBattle::FreshTreasure() {
    // The count begins at -1 and the first call comes from `starting`, so the strip opens with 0
    // and a collected drop makes it 1.
    mBattleUI->ShowChests(++treasureCount_);
}

void PanelBaseBattle::PublishChestCounter() const {
    BattleStage::Instance().finalPosition = getWorldPosition(kChestCounterDepth);
    BattleStage::Instance().finalWgtPosition = getWgtPosition();
}

Vec3 PanelBaseBattle::getWorldPosition(float z) const {
    const engine::Entity& counter = btnTreasure->sprBackground->GetEntity();
    if (BattleMgr::Instance().isShowLog) {
        const Vec3 point = WidgetLayer::GetWgtScreen(counter);
        Debuger::Log(fmt::format("screenPosition=({}, {}) z={}", point.x, point.y, z));
    }
    return WidgetLayer::GetWorldPositionFromWgt(counter, z);
}

Vec3 PanelBaseBattle::getWgtPosition() const {
    return WidgetLayer::GetWgtPosition(btnTreasure->sprBackground->GetEntity());
}

void PanelBaseBattle::onAddRescueEvent(uint8_t force) {
    // With a scene width of 1.6 the effect stands at x = -1.4 for force 0 and at 1.4 for the other
    // side.
    const float reach = ui::WgtExtraMan::Instance().UISceneWidth() - kRescueEffectInset;
    ui::UIEffectMono::show(kRescueEffect, {force == 0 ? -reach : reach, 0, 0});
}

// ---- The heads and what they say

void PanelBaseBattle::OnUnitTalkLineEvent(int templateID, int monsterID, TalkLineType type, uint8_t force) {
    const BattleMgr& manager = BattleMgr::Instance();
    // The battle is dereferenced further down on the strength of `IsInBattle`, so this test has to
    // come first.
    if (!manager.isShowTalk || !manager.IsInBattle()) return;
    const auto lines = data::GameDataManager::Instance().getHeroVoiceLinesConfig(templateID);
    if (!lines) {
        if (manager.isShowLog)
            Debuger::Log(fmt::format("can't find HeroVoiceLinesConfig by TemplateID={}", templateID));
        return;
    }
    const std::string line = getVoice(*lines, type, force);
    if (line.empty()) return EngineLog::Error("OnUnitTalkLineEvent talkContent is null . ");

    const bool isOurs = force == 0;
    ShowHead(isOurs ? *btnOurHero : *btnEnemyHero, SpeakerLook(*Battle(), templateID, monsterID, force));
    // The frame is the lord's own and must not surround a unit; `ShowLord` brings it back. The
    // tween is restarted, so a second line on the same side gets its full time even if the first
    // was still up.
    ui::ShowPart(isOurs ? texOurPrivilege : texEnemyPrivilege, false);
    (isOurs ? tweenAlphaLeftTalk : tweenAlphaRightTalk)->Restart();
    isOurs ? mBattleUI->showLeftTalk(line) : mBattleUI->showRightTalk(line);
}

void PanelBaseBattle::LeftTalkFinish() {
    mBattleUI->CloseOvOTalk(POS_TYPE::POS_LEFT);
    recoverOurIcon();
}

void PanelBaseBattle::RightTalkFinish() {
    mBattleUI->CloseOvOTalk(POS_TYPE::POS_RIGHT);
    recoverLordIcon();
}

void PanelBaseBattle::recoverOurIcon() {
    ShowLord(kOurForce, btnOurHero, texOurPrivilege);
}

void PanelBaseBattle::recoverLordIcon() {
    ShowLord(kEnemyForce, btnEnemyHero, texEnemyPrivilege);
}

}  // namespace tarvex::battle
