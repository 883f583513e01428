/*
 * Attaches effects to a bone of a unit's visible model, or leaves them standing in the scene.
 * `show` finds the bone, makes the holder, subscribes to the unit's record and then loads the
 * model into the holder. From there the record's events end the effect, and `MoveTo` carries it to
 * another model when the unit changes its figure.
 */
#include "game/battle/view/unit_effect_mono.h"

#include <fmt/format.h>

#include "app/util/scene_roots.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "game/battle/view/pooled_model.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/constants.h"
#include "game/toolkit/scene/backgrounds.h"
#include "game/toolkit/scene/scene_tree.h"
#include "zone/model/templates/launch_records.h"

namespace tarvex::battle {
namespace {

using app::SceneRoots;
using engine::Entity;
using ui::SceneTree;
using ui::TransparentBlack;

constexpr const char* kFeatureEffect = "/res/tarvex/effect/juji.assetBundles";

/// In whichever of the unit's models is showing.
Entity* FindBone(const Entity& unit, const std::string& name) {
    // A transformed unit can have two models below it. Hidden ones are passed over, so that the
    // effect does not vanish with them.
    for (const Ref<Entity>& model : unit.Children()) {
        if (Entity* bone = model->ActiveSelf() ? ui::getChildBone(*model, name) : nullptr) return bone;
    }
    return nullptr;
}

/// Turned and mirrored like the unit.
Entity& MakeHolder(const std::string& resName, Entity& unit, Entity* bone) {
    // It is created below the unit first to take over its turn and mirroring, and only then moved
    // to the bone or to the scene root, where it no longer follows the unit.
    Entity& holder = Entity::Create(resName, &unit);
    if (bone) holder.SetPosition(bone->Position());
    holder.SetParent(bone ? bone : &SceneRoots::GetRoot("Root_Effect_Scene"));
    if (!bone) SceneTree::NormalizeScale(&holder);
    return holder;
}

}  // namespace

void UnitEffectMono::Describe() {
    Class<UnitEffectMono, engine::Component>("UnitEffectMono").Method("ClearMount", &UnitEffectMono::ClearMount);
}

void UnitEffectMono::show(const zone::LaunchEffect& launchEffect, Entity& parentUnit, int buffTemID,
                          const UnitDimic& unitDimic) {
    if (launchEffect.Name.empty())
        return EngineLog::Error("LaunchEffect is null or launchEffect.Name is NullOrEmpty .");
    show(launchEffect.Name, parentUnit, unitDimic, {.bindName = launchEffect.BindPartName, .buffTemID = buffTemID});
}

void UnitEffectMono::ShowFeature(Entity& parentUnit, const UnitDimic& unitDimic) {
    show(kFeatureEffect, parentUnit, unitDimic, {.bindName = "Chest_Buff", .isFeature = true});
}

void UnitEffectMono::show(const std::string& resName, Entity& parentUnit, const UnitDimic& unitDimic,
                          const Options& options) try {
    // An empty name asks for a standing effect. A name that no visible model has is an error and
    // shows nothing; it does not fall back to standing.
    Entity* const bone = options.bindName.empty() ? nullptr : FindBone(parentUnit, options.bindName);
    if (!bone && !options.bindName.empty()) {
        return EngineLog::Error(fmt::format("can't find bone name {} from {} launchEffect.Name={}", options.bindName,
                                            parentUnit.Name(), resName));
    }
    Entity& holder = MakeHolder(resName, parentUnit, bone);
    auto& effect = holder.Add<UnitEffectMono>();
    effect.parentFollow_ = bone;
    // This comes before `FaceCamera`, which reads the unit's force from the record stored here.
    effect.Follow(unitDimic, options.buffTemID);
    if (!bone && Contains(resName, "_camera")) effect.FaceCamera(resName);

    // A buff's effect must loop, as the end of the buff and not the end of the clip removes it.
    // With `buffTemID` 7 it loops whatever its name; with 0 it needs the option or "_loop" in the
    // name.
    const bool isLoop = options.isLoop || options.buffTemID > 0 || Contains(resName, "_loop");
    Debuger::Log(" effect resName = " + resName);
    // The flags are copied, because `options` may be gone when the load ends. The close-up is
    // checked on arrival, so an effect that arrives after the dimming has gone is not lifted above
    // it.
    LoadModelInto(holder, resName, [&effect, isLoop, isFeature = options.isFeature](Entity* model) {
        if (!model) return effect.GetEntity().Destroy();
        effect.Begin(*model, isLoop, (isFeature || effect.IsUnitInFeature()) && TransparentBlack::Instance().Visible());
    });
} catch (...) {
    LogCurrentException("Showing an effect on a unit");
}

// Without a record nothing is subscribed, and only the clip, its holder or `ClearMount` can end
// the effect.
void UnitEffectMono::Follow(const UnitDimic& unitDimic, int buffTemID) {
    unitDimic_ = unitDimic;
    if (!unitDimic) return;
    unitDimic->OnClearAllEffect.Add(this, [this] { OnLifeOver(); });
    unitDimic->OnBuffEnd.Add(this, [this, buffTemID](int buffEnd) {
        if (buffEnd == buffTemID) OnLifeOver();
    });
}

void UnitEffectMono::OnDestroy() {
    BattleEffectMono::OnDestroy();
    // The record can outlive the effect, so its callbacks to this object must go here. The
    // exchange also empties the member.
    if (const UnitDimic unitDimic = std::exchange(unitDimic_, nullptr)) {
        unitDimic->OnClearAllEffect.RemoveAll(this);
        unitDimic->OnBuffEnd.RemoveAll(this);
    }
}

void UnitEffectMono::FaceCamera(const std::string& resName) {
    // Writing must read the same way on both sides.
    const bool asOurs = Contains(resName, "_word") || (unitDimic_ && unitDimic_->force == 0);
    GetEntity().SetAngles({0, asOurs ? data::Constants::ROTATION_FORCE_0 : data::Constants::ROTATION_FORCE_1, 0});
}

bool UnitEffectMono::IsUnitInFeature() const {
    return unitDimic_ && unitDimic_->IsInFeature();
}

void UnitEffectMono::FeatureStart(int ID) {
    // The unit is matched by ID as well, in case its own flag is not yet set when the event
    // arrives. Effects of other units, or of none, freeze.
    if (IsUnitInFeature() || (unitDimic_ && unitDimic_->ID() == ID))
        GetEntity().SetLayerOfTree(TransparentBlack::kLayer);
    else
        FreezeForFeature();
}

void UnitEffectMono::MoveTo(Entity& model) {
    // The bone is looked up by the name of the present one. A standing effect has none, and an
    // effect whose bone the new model lacks stays where it is.
    Entity* const bone = parentFollow_ ? ui::getChildBone(model, parentFollow_->Name()) : nullptr;
    if (!bone) return;
    parentFollow_ = bone;
    GetEntity().SetPosition(bone->Position());
    GetEntity().SetParent(bone);
}

void UnitEffectMono::ClearMount(Entity* traMount) {
    // The first test keeps a null `traMount` from matching standing effects, whose handle is empty
    // as well.
    if (parentFollow_ && parentFollow_.Get() == traMount) GetEntity().Destroy();
}

}  // namespace tarvex::battle
