/*
 * Brings one unit of a battle on screen and drives its figure from two sources: the callbacks of
 * its own view, and the battle-wide bus. `show` creates the entity, which places itself and
 * subscribes before the model is loaded, so handlers must cope with having no model yet. Once
 * loaded, a model is equipped and then worn, which moves name and effects to it. Clips and
 * freezing go to the original and the avatar alike, and `isDead_` blocks new clips until a
 * rebirth.
 */
#include "game/battle/view/unit_mono.h"

#include <fmt/format.h>

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/kiln_local_battle.h"
#include "game/battle/view/name_panel.h"
#include "game/battle/view/pooled_model.h"
#include "game/battle/view/unit_effect_mono.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/devtools/devtools.h"
#include "game/toolkit/figures/mesh_render_mono.h"
#include "platform/engine/render/camera.h"
#include "platform/skeleton/skeleton.h"
#include "platform/tween/tween.h"
#include "ui/widgets/child_search.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/templates/skill_template.h"
#include "zone/model/templates/unit_info.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using engine::Entity;
using engine::Vec3;
using zone::UnitActionStatus;

constexpr const char* kBossEffect = "/res/tarvex/effect/monster_Boss.assetBundles";
/// A replay has no simulated unit to ask for its scale.
constexpr float kReplayBodyScale = 1.4f;

// Debug shapes
constexpr float kBodyOffset = 0.1f;
constexpr engine::Color kYellow{1, 1, 0}, kWhite, kRed{1, 0, 0};

}  // namespace

void UnitMono::Describe() {
    Class<UnitMono, engine::Component>("UnitMono").Method("AlphaEndDestroy", &UnitMono::AlphaEndDestroy);
}

// Without a root the unit is still counted as loaded, since the count would otherwise stay one
// short.
void UnitMono::show(const Ref<data::TarvexUnitDimic>& unitDimic, Entity* root) try {
    if (!root) {
        EngineLog::Error("unit root is null .");
        return BattleStage::isLoadedAll();
    }
    Entity::Create("unit", root).Add<UnitMono>(unitDimic).LoadModel();
} catch (...) {
    LogCurrentException("Showing a unit");
}

// `unit_` is read from the member and not from the parameter, which has been moved from by then.
// This relies on `unitDimic_` being declared first. A record without a view fails in `Require`,
// and `show` logs it.
UnitMono::UnitMono(Ref<data::TarvexUnitDimic> unitDimic)
    : unitDimic_(std::move(unitDimic)), unit_(RefTo(&Require(unitDimic_->unit.get()))) {}

void UnitMono::OnCreate() {
    unit_->Listen();
    GetEntity().SetLocalScale(unit_->Scale());
    // Places the entity at once, so that it does not wait at the origin for its first frame.
    OnUpdate();
    ListenDelegate();
    ListenEvent();
}

void UnitMono::OnUpdate() {
    GetEntity().SetPosition(unit_->Position());
    GetEntity().SetRotation(unit_->Rotation());
    DrawDebugShapes();
}

void UnitMono::DrawDebugShapes() {
    const BattleMgr& battles = BattleMgr::Instance();
    const Ref<TarvexUnit>& fighter = unitDimic_->XUnit;
    // Only a simulated unit has a current skill, so nothing is drawn here in a replay.
    if (battles.isDrawAttack && fighter && fighter->currentSkill) {
        const zone::SkillTemplate& skill = *fighter->currentSkill;
        game::DrawDebugArc(GetEntity(), skill.AttackRange, glm::degrees(skill.AttackAngle), kYellow);
    }
    if (battles.isDrawBody) {
        const zone::UnitInfo& info = *unit_->zoneUnit->Info;
        // The circles lie below the unit's position by a third of its height and a little more: a
        // height of 1.8 gives 0.6 + 0.1 = 0.7.
        const Vec3 centre = GetEntity().Position() - engine::kUp * (info.BodyHeight / 3 + kBodyOffset);
        game::DrawDebugCircle(centre, info.BodySize, kWhite);
        game::DrawDebugCircle(centre, info.BodyHitSize, kRed);
    }
}

void UnitMono::OnDestroy() {
    // The name panel has an entity of its own, which is destroyed explicitly here.
    if (namePanel_) namePanel_->GetEntity().Destroy();
    unit_->Dispose();
    UnListenEvent();
}

// The handle is tested before the handler runs, so a handler may capture `this` plainly: after the
// unit has gone, the call does nothing.
template <class Handler>
auto UnitMono::Guard(Handler handler) {
    return [self = engine::Handle<UnitMono>(this), handler](const auto&... args) {
        if (self) CatchAndLog(self->GetEntity().Name(), [&] { handler(args...); });
    };
}

// These are assigned and not added, so the view reports to one picture at a time. They are not
// taken back in `OnDestroy`; the guard makes late calls harmless.
void UnitMono::ListenDelegate() {
    data::K3DZoneUnit& view = *unit_;
    view.OnActionChange = Guard([this] { OnActionChange(); });
    view.onHurt = Guard([this](const auto& hit) { OnHurt(*hit); });
    view.onEffect = Guard([this](const auto& event) { launchEffect(event->effect); });
    view.onSkill = Guard([this](const auto& skill) { OnSkill(*skill); });
    view.onBuffBegin = Guard([this](const auto& buff) { OnBuffBegion(buff->buffTemplateID); });
    view.onBuffEnd = Guard([this](const auto& buff) { OnBuffEnd(buff->buffTemplateID); });
    view.onDead = Guard([this](const auto& dead) { OnDead(*dead); });
    view.onDamage = Guard([this](const auto& damage) {
        // A missing name and an empty one both end in "hurt".
        const std::string action = damage->DamageActionName.value_or("");
        playCrossFade(action.empty() ? "hurt" : action, false);
    });
    view.OnRebirth = Guard([this] { OnRebirth(); });
    view.OnMPChange = Guard([this] { OnMPChange(); });
    view.OnModifyHP = Guard([this](int hp) { OnModifyHP(hp); });
    view.OnModifyMP = Guard([this](int mp) { OnModifyMP(mp); });
    view.OnFlyWordTips = Guard([this](const auto& words) { OnFlyWordTips(*words); });
    view.OnIntoNext = Guard([this] { GetEntity().Destroy(); });
}

// The bus outlives the unit and calls every listener, so handlers must sort out what concerns
// them. What is added here has to be removed in `UnListenEvent`.
void UnitMono::ListenEvent() {
    SignalSlot& bus = SignalSlot::Instance();
    bus.KillUnitEvent.Add(this, Guard([this](int killerID, auto...) { onKillUnitEvent(killerID); }));
    bus.TipsEvent.Add(this, Guard([this](const auto&... tip) { onTipsEvent(tip...); }));
    bus.BattleGameOverEvent.Add(this, Guard([this](bool isWin) { OnBattleGameOverEvent(isWin); }));
    bus.BattlePauseEvent.Add(this, Guard([this](bool isPause, bool isFrame) { OnBattlePauseEvent(isPause, isFrame); }));
    bus.FeatureStart.Add(this, [this](int ID) {
        for (ui::AnimaterMono* animator : Animators()) animator->FeatureStart(ID);
    });
    bus.FeatureOver.Add(this, [this] {
        for (ui::AnimaterMono* animator : Animators()) animator->FeatureOver();
    });
}

void UnitMono::UnListenEvent() {
    SignalSlot& bus = SignalSlot::Instance();
    // This list has to match `ListenEvent`. An event missing here would leave the bus with a
    // callback into a destroyed unit.
    for (MulticastBase* event :
         std::initializer_list<MulticastBase*>{&bus.KillUnitEvent, &bus.TipsEvent, &bus.BattleGameOverEvent,
                                               &bus.BattlePauseEvent, &bus.FeatureStart, &bus.FeatureOver})
        event->RemoveAll(this);
}

// ---- The model ----

void UnitMono::LoadModel() {
    const std::string& resName = unit_->zoneUnit->Info->FileName;
    if (resName.empty()) {
        EngineLog::Error("unit resName is null");
        return BattleStage::isLoadedAll();
    }
    LoadModelInto(GetEntity(), resName, [this](Entity* model) {
        // Errors are caught here so that the count below is reached even when the setup fails
        // halfway.
        if (model) CatchAndLog("Setting up a unit's model", [&] { OnModelLoaded(*model); });
        BattleStage::isLoadedAll();
    });
}

void UnitMono::OnModelLoaded(Entity& model) {
    // Set before the effects below, because `launchEffect` shows no picture while `original_` is
    // empty.
    original_ = unitDimic_->kilnGameObject = model;
    GetEntity().SetName(fmt::format("{}_{}_{}", Force(), UnitID(), model.Name()));
    const float bodyScale = unitDimic_->XUnit ? unitDimic_->XUnit->CustomBodyScale : kReplayBodyScale;
    // The three factors multiply: a body scale of 1, a model scale of 1.2 and the replay's 1.4
    // make 1.68.
    model.SetLocalScale(Vec3(unit_->BodyScle() * unitDimic_->ModelScale() * bodyScale));
    // The order matters: `Wear` looks up the animator that `Equip` adds.
    Equip(model);
    Wear(model);

    launchEffect(unit_->zoneUnit->Info->SpawnEffect);
    if (unitDimic_->isBoss)
        UnitEffectMono::show(kBossEffect, GetEntity(), unitDimic_, {.bindName = "Foot_Buff", .isLoop = true});
}

void UnitMono::Equip(Entity& model) {
    // The link back lets the animator reach its unit.
    model.Add<ui::AnimaterMono>().unitMono = this;
    model.Add<ui::MeshRenderMono>().setup(model);
}

void UnitMono::Wear(Entity& model) {
    animaterMono_ = model.Get<ui::AnimaterMono>();
    tranNameBuff_ = ui::getChildBone(model, "Name_Buff");
    // Effects already on the unit change over to the same bones of this model. They are searched
    // for below the whole unit, as they hang on the model worn before.
    for (UnitEffectMono* effect : GetEntity().GetAllInTree<UnitEffectMono>(engine::Search::All)) effect->MoveTo(model);
    if (BattleMgr::Instance().isShowHeadTips) StartRoutine(AsyncCreateName());
}

std::vector<ui::AnimaterMono*> UnitMono::Animators() const {
    std::vector<ui::AnimaterMono*> animators;
    // Either handle may be empty: the original before loading, the avatar outside a
    // transformation. A model listed here must have been through `Equip`, as callers use the
    // animator without a test.
    for (const Entity* model : {original_.Get(), makeAvatar_.Get()}) {
        if (model) animators.push_back(model->Get<ui::AnimaterMono>());
    }
    return animators;
}

const zone::TemplateManager& UnitMono::Templates() const {
    return unit_->zoneUnit->Templates();
}

// ---- Its moves ----

std::vector<skeleton::Skeleton*> UnitMono::Figures() const {
    std::vector<skeleton::Skeleton*> figures;
    for (const ui::AnimaterMono* animator : Animators()) {
        // A model without a skeleton is left out, so clips and freezing pass it by.
        if (auto* figure = animator->GetEntity().Get<skeleton::Skeleton>()) figures.push_back(figure);
    }
    return figures;
}

void UnitMono::playCrossFade(const std::string& clipName, bool loop) {
    // A corpse stays down, whatever pauses the battle.
    if (isDead_) return;
    for (skeleton::Skeleton* figure : Figures()) ui::PlayClip(*figure, clipName, loop);
}

// With effects switched off, the sound and the shaking are dropped too. `isSelfKill` silences only
// the sound.
void UnitMono::launchEffect(const Ref<zone::LaunchEffect>& effect, int buffTemID, bool isSelfKill) {
    if (!effect || !BattleMgr::Instance().isShowEffect) return;
    if (!isSelfKill) KilnLocalBattle::PlaySound(effect->SoundName);
    // A record without a name can still sound and shake the camera. One with a name stops here
    // while there is no model, and then does not shake either.
    if (!effect->Name.empty()) {
        if (!original_) return;
        UnitEffectMono::show(*effect, GetEntity(), buffTemID, unitDimic_);
    }
    if (const engine::Camera* camera = effect->EarthQuakeMS > 0 ? engine::Camera::Main() : nullptr) {
        // Converted before dividing, so that fractions survive: 250 ms become 0.25 s and not 0.
        const float seconds = static_cast<float>(effect->EarthQuakeMS) / 1000;
        tween::Shake(camera->GetEntity(), Vec3(effect->EarthQuakeXYZ), {.time = seconds});
    }
}

// Other states leave the running clip alone. Since the state is read from the view, this can also
// be called to restore the right clip after a pause.
void UnitMono::OnActionChange() {
    const UnitActionStatus status = unit_->actionStatus;
    if (status == UnitActionStatus::Idle || status == UnitActionStatus::Stun) playCrossFade("idle", true);
    if (status == UnitActionStatus::Move) playCrossFade("run", true);
}

void UnitMono::OnRebirth() {
    // Cleared first, because `playCrossFade` refuses every clip while it is set.
    isDead_ = false;
    unitDimic_->isRealDead = false;  // Another unit's skill may undo even a final death.
    if (unitDimic_->isStageWin) unitDimic_->AddStageWinData();
    playCrossFade("idle", true);
    if (animaterMono_) animaterMono_->OnRebirth();
}

// The two flags give four cases. A pause with `isPauseFrame` freezes the pose, and without it lets
// the unit idle. A resume always unfreezes, and without the flag it also picks the clip for the
// unit's present state.
void UnitMono::OnBattlePauseEvent(bool isPause, bool isPauseFrame) {
    // The march of a new stage goes on without the flag, whatever has stopped it.
    if (isPauseFrame || !isPause) Freeze(isPause);
    if (!isPauseFrame) isPause ? playCrossFade("idle", true) : OnActionChange();
}

// Tweens and skeletons run separately, so both have to be stopped. `Figures` includes the avatar,
// which keeps the two models in step.
void UnitMono::Freeze(bool freeze) {
    freeze ? tween::PauseTree(GetEntity()) : tween::ResumeTree(GetEntity());
    for (skeleton::Skeleton* figure : Figures()) figure->SetEnabled(!freeze);
}

void UnitMono::OnBattleGameOverEvent(bool isWin) {
    // A replay can be skipped while it is paused.
    Freeze(false);
    // `ClearDimicBuff` spares the foot bone, so that one is cleared separately, without delay.
    ClearDimicBuff();
    ClearFootEffect(0);
    // `isWin` is told from the side of force 0, so the comparison finds the winners: on true force
    // 0 cheers and the others idle, on false it is the reverse. Inactive units play neither, and
    // dead ones are held back in `playCrossFade`.
    if (unitDimic_->IsActive()) playCrossFade(isWin == (Force() == 0) ? "win" : "idle", true);
    unit_->isWin = true;
}

}  // namespace tarvex::battle
