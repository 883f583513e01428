/*
 * Stateless helpers that read or change engine objects directly, each usable alone. The transform
 * helpers overwrite an entity's own scale, position or rotation, while GetLifeTime walks the whole
 * tree under its target and keeps the longest duration it meets. IsCanUnloadAsset builds on
 * IsGameObject, and both test IsNotNull first, so a null or destroyed object answers false before
 * its type is looked at.
 */
#include "app/util/transform_extensions.h"

#include "core/log/debuger.h"
#include "core/text/number_text.h"
#include "platform/engine/animation/clip_player.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/render/particles.h"
#include "platform/skeleton/skeleton.h"

namespace tarvex::app {
namespace {

constexpr float kFullTurn = 360;
constexpr float kFieldDepth = 20;

}  // namespace

void TransformExtensions::SetScaleSymbolX(engine::Entity& entity, bool isPlus) {
    engine::Vec3 scale = entity.LocalScale();
    // Taking the absolute value first makes the result independent of the current sign, so
    // repeated calls do not flip it back: from -2, plus gives 2 and minus gives -2.
    scale.x = isPlus ? std::abs(scale.x) : -std::abs(scale.x);
    entity.SetLocalScale(scale);
}

void TransformExtensions::NormalizeReferParent(engine::Entity& entity) {
    entity.SetLocalPosition(engine::Vec3(0));
    entity.SetLocalRotation(engine::kNoRotation);
    entity.SetLocalScale(engine::Vec3(1));
}

bool TransformExtensions::IsZInRange(engine::Vec3 angles, float min, float max) {
    float z = std::fmod(angles.z, kFullTurn);
    // fmod keeps the sign of its input, so -30 stays -30 and becomes 330 here. The limits are
    // compared as given, without this wrapping.
    if (z < 0) z += kFullTurn;
    return z >= std::min(min, max) && z <= std::max(min, max);
}

void TransformExtensions::ExtFreshPosition(engine::Entity& entity, float x, float y, float z) {
    entity.SetPosition({x, y, kFieldDepth - z});
}

void TransformExtensions::ChangeLayer(engine::Entity* target, int layer) {
    if (target) target->SetLayerOfTree(layer);
}

float TransformExtensions::GetLifeTime(engine::Entity& target) {
    // Stays 0 when nothing in the tree counts.
    float seconds = 0;
    for (const engine::Particles* particles : target.GetAllInTree<engine::Particles>()) {
        if (particles->IsPlaying()) seconds = std::max(seconds, particles->Duration + particles->StartDelay);
    }
    for (const engine::ClipPlayer* player : target.GetAllInTree<engine::ClipPlayer>()) {
        const Ref<engine::Clip> clip = player->DefaultClip();
        if (clip && player->IsPlaying()) seconds = std::max(seconds, clip->Length());
    }
    for (const skeleton::Skeleton* figure : target.GetAllInTree<skeleton::Skeleton>()) {
        const std::string clip = figure->CurrentClip();
        // There is no test for playing here: a current clip is enough for a skeleton to count.
        if (!clip.empty()) seconds = std::max(seconds, figure->ClipLength(clip));
    }
    Debuger::Log(target.Name() + "calcular lifeTime =" + NumberText(seconds));
    return seconds;
}

bool TransformExtensions::IsGameObject(const Object* object) {
    return IsNotNull(object) &&
           (dynamic_cast<const engine::Entity*>(object) || dynamic_cast<const engine::Prefab*>(object));
}

bool TransformExtensions::IsCanUnloadAsset(const Object* object) {
    return IsNotNull(object) && dynamic_cast<const engine::Asset*>(object) && !IsGameObject(object);
}

}  // namespace tarvex::app
