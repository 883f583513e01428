/*
 * Turns skill and buff events into what the unit's figure does. A skill leads to playAction,
 * either at once or through PlayBigSkill, which adds the camera, the swelling and an optional
 * delay. A buff can bind an effect, lock the figure in an action or replace it with an avatar that
 * is loaded asynchronously. The original figure stays hidden beneath an avatar until RecoverAvator
 * brings it back, and avatarChanges_ decides whether a load that finishes late still counts.
 */
#include <fmt/format.h>

#include "app/assets/object_pool_mgr.h"
#include "app/util/scene_roots.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/battle/view/front_camera.h"
#include "game/battle/view/unit_effect_mono.h"
#include "game/battle/view/unit_mono.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/toolkit/scene/scene_tree.h"
#include "platform/tween/tween.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/buff_template.h"
#include "zone/model/templates/skill_template.h"
#include "zone/model/templates/unit_action_data.h"
#include "zone/rules/properties/template_properties.h"

namespace tarvex::battle {
namespace {

using engine::Entity;

/// A unit swells while it casts a big skill.
constexpr float kMagnification = 1.3f;
// Used for swelling when a skill gives no time of its own, and for shrinking back in every case.
constexpr int kUsualSwellMS = 300;

/// `fallbackMS` stands in for a time that a skill leaves open.
float Seconds(int ms, int fallbackMS = 0) {
    // Zero and negative times count as open: Seconds(450, 300) gives 0.45 and Seconds(0, 300)
    // gives 0.3.
    return static_cast<float>(ms > 0 ? ms : fallbackMS) / 1000;
}

bool StunsOrLulls(const zone::BuffTemplate& buff) {
    // Properties of another class give an empty rule, and the buff then counts as neither.
    const auto rule = As<TarvexBuffProperties>(buff.Properties);
    return rule && (rule->BuffType == TarvexBuffType::eVERTIGO || rule->BuffType == TarvexBuffType::eSLEEP);
}

}  // namespace

// ---- Skills ----

void UnitMono::OnSkill(const zone::UnitLaunchSkillEvent& skill) {
    const Ref<zone::SkillTemplate> launched = Templates().getSkill(skill.skill_id);
    if (!launched) return EngineLog::Error(fmt::format("SkillTemplate is null by skillID={}", skill.skill_id));
    const auto timing = As<TarvexSkillProperties>(launched->Properties);
    // A skill whose properties are of another class has no timing and is played as an ordinary
    // action.
    if (timing && timing->SkillType == TarvexSkillType::BigSkill)
        PlayBigSkill(launched, *timing, skill.action_index);
    else
        playAction(*launched, skill.action_index);
}

void UnitMono::PlayBigSkill(const Ref<zone::SkillTemplate>& skill, const TarvexSkillProperties& timing, int index) {
    Entity& entity = GetEntity();
    const int actionMS = skill->ActionQueueTimeMS();
    // The figure stands idle until its action starts, which matters when the skill sets a delay.
    playCrossFade("idle", true);
    // Only units of force 0 get the camera feature, and only while it is enabled for them.
    if (unitDimic_->force == 0 && unitDimic_->isEnableFeature) {
        if (FrontCamera* camera = FrontCamera::Show())
            camera->StartFeature(UnitID(), Seconds(timing.BuilletTime, actionMS));
        if (original_) UnitEffectMono::ShowFeature(entity, unitDimic_);
    }

    const auto scaleTo = [this](float factor, float seconds) {
        // The factor is relative to the unit's own scale, so scaling to 1 brings back its usual
        // size whatever that is.
        tween::ScaleTo(GetEntity(), unit_->Scale() * factor, {.time = seconds, .ease = tween::Ease::OutQuad});
    };
    // Has to come before the new tweens, which sit on the same entity. Otherwise an earlier big
    // skill could still shrink the unit in the middle of this one.
    tween::Stop(entity);
    scaleTo(kMagnification, Seconds(timing.magnifyTimeMS, kUsualSwellMS));

    // The copied Ref keeps the template alive until the timer fires.
    const auto act = [this, skill, index] { playAction(*skill, index); };
    if (timing.delayActionTimeMS > 0)
        tween::Timer(entity, {.time = Seconds(timing.delayActionTimeMS), .onComplete = act});
    else
        act();

    // Without a total time, the unit shrinks once delay and action are over: with an action of
    // 2000 ms and a delay of 500 ms, the action starts at 0.5 s and the shrinking at 2.5 s.
    tween::Timer(entity, {.time = Seconds(timing.totalTimeMS, actionMS + timing.delayActionTimeMS),
                          .onComplete = [scaleTo] { scaleTo(1, Seconds(kUsualSwellMS)); }});
}

void UnitMono::playAction(const zone::SkillTemplate& skill, int index) {
    // The delayed call from PlayBigSkill may come after the unit has died, so death is checked
    // here and not by the callers. An empty queue ends here as well.
    if (!original_ || isDead_ || index >= std::ssize(skill.ActionQueue)) return;
    const std::vector<skeleton::Skeleton*> figures = Figures();
    if (figures.empty()) return EngineLog::Error(GetEntity().Name() + " has no skeleton to play an action on .");
    // Such a skill plays its whole queue on each figure, and the index picks nothing. A single
    // action plays just the entry at the index.
    if (!skill.IsSingleAction) {
        for (skeleton::Skeleton* figure : figures) ui::PlayActions(*figure, skill.ActionQueue);
        return;
    }
    const std::string& action = Require(skill.ActionQueue[index].get()).ActionName;
    Debuger::Log(fmt::format("playAction action name:{};{}", action, skill.ID));
    playCrossFade(action, false);
}

// ---- Buffs ----

void UnitMono::OnBuffBegion(int buffID) {
    // A buff that is already running is not started again, so its effect and avatar are not
    // doubled.
    if (std::ranges::count(buffList_, buffID) > 0) return;
    buffList_.push_back(buffID);
    const Ref<zone::BuffTemplate> buff = Templates().getBuff(buffID);
    if (!buff) return;

    // Comes before the lock action, which may then replace the idle pose.
    if (StunsOrLulls(*buff)) playCrossFade("idle", true);
    launchEffect(buff->BindingEffect, buffID);
    // With an avatar the lock action is passed along, to be played by the new figure once it is
    // loaded.
    if (buff->MakeAvatar)
        MakeAvator(buff->UnitFileName, buff->LockStateAction);
    else if (!buff->LockStateAction.empty())
        playCrossFade(buff->LockStateAction, false);
}

void UnitMono::OnBuffEnd(int buffID) {
    std::erase(buffList_, buffID);
    const Ref<zone::BuffTemplate> buff = Templates().getBuff(buffID);
    if (!buff) return;
    if (buff->MakeAvatar) RecoverAvator();
    if (buff->BindingEffect) unitDimic_->ExcBuffEnd(buffID);
}

void UnitMono::MakeAvator(const std::string& resName, const std::string& actionName) {
    if (resName.empty() && actionName.empty()) return Debuger::Log("make avator action name is null or empty .");
    if (resName.empty()) return playCrossFade(actionName, false);

    // Each request takes a new number. If A takes 1 and B takes 2 before A has loaded, A finds 2
    // on arrival and is destroyed, whichever of them finishes first. The handle covers a unit that
    // is gone by then.
    const auto onLoaded = [self = engine::Handle<UnitMono>(this), change = ++avatarChanges_, actionName](
                              const app::LoadError& error, const Ref<Object>& target) {
        if (error) return EngineLog::Error(*error);
        Entity& avatar = *Cast<Entity>(target);
        if (self && self->original_ && self->avatarChanges_ == change && self->unitDimic_->IsActive())
            return self->PutOnAvatar(avatar, actionName);
        Debuger::Log(" parent is null !");
        avatar.Destroy();
    };
    app::ObjectPoolMgr::Instance().Load(resName, onLoaded);
}

void UnitMono::PutOnAvatar(Entity& avatar, const std::string& actionName) {
    // The earlier avatar is destroyed only after the new one is worn, so the unit is not left
    // without a figure in between.
    const auto earlier = std::exchange(makeAvatar_, avatar);
    ui::SceneTree::Normalize(&avatar, &GetEntity(), false);
    Equip(avatar);
    Wear(avatar);
    // Only switched off, since RecoverAvator needs it again.
    original_->SetActive(false);
    if (earlier) earlier->Destroy();
    if (!actionName.empty()) animaterMono_->PlaySignalAction(actionName);
}

void UnitMono::RecoverAvator() {
    // Raised even when no avatar is worn, so that one still loading is thrown away when it
    // arrives.
    ++avatarChanges_;
    Entity* const avatar = std::exchange(makeAvatar_, nullptr).Get();
    if (!avatar) return;
    original_->SetActive(true);
    Wear(*original_);
    avatar->Destroy();
    // The avatar takes its fade with it, and that is what would have removed the corpse.
    if (isDead_) animaterMono_->PlayDead(unitDimic_->isRealDead);
}

void UnitMono::ClearOneBuff(const std::string& bone, float delay) {
    Entity* const mount = animaterMono_ ? ui::getChildBone(animaterMono_->GetEntity(), bone) : nullptr;
    // Without an animator or without that bone there is nothing to clear.
    if (!mount) return;
    for (Entity* effect : mount->ChildList()) effect->Destroy(delay);
    // Also tells the objects under the mount root which mount was cleared, as they are not
    // children of the bone.
    app::SceneRoots::GetRoot(UnitEffectMono::kMountRoot).Broadcast("ClearMount", ToValue(mount));
}

void UnitMono::ClearDimicBuff() {
    for (const char* bone : {"Head_Buff", "Chest_Buff", "L_Hand_Buff", "R_Hand_Buff", "Extra_Buff"})
        ClearOneBuff(bone, 0);
}

}  // namespace tarvex::battle
