/*
 * Gives scene entities small behaviours: sliding along an axis under a finger, showing an effect
 * for its own length, turning with the main camera, and running the city's effects. The engine's
 * start and update calls drive them, and the start calls take the measurements and handles that
 * later calls rely on.
 */
#include "game/shell/city/scene_behaviours.h"

#include <algorithm>

#include "core/reflection/describe.h"
#include "core/util/restart.h"
#include "platform/engine/animation/clip_player.h"
#include "platform/engine/input/input.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/particles.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::game {

using engine::Component;
using engine::Vec2;
using engine::Vec3;

void DescribeSceneBehaviours() {
    using Direction = DragMono::Direction;
    Enum<Direction>("DragMono+Direction", {{"Horizontal", Direction::Horizontal}, {"Vertical", Direction::Vertical}});
    Class<DragMono, Component>("DragMono")
        .StaticField("isCanDrag", &DragMono::isCanDrag)
        .Field("isMain", &DragMono::isMain)
        .Field("length", &DragMono::length)
        .Field("min", &DragMono::min)
        .Field("max", &DragMono::max)
        .Field("direction", &DragMono::direction)
        .Field("useMouse", &DragMono::useMouse)
        .Field("useTouch", &DragMono::useTouch)
        .Field("dragSyncList", &DragMono::dragSyncList);
    Class<DisableEffectMono, Component>("DisableEffectMono")
        .Field("lifeTime", &DisableEffectMono::lifeTime)
        .Method("ShowEffect", &DisableEffectMono::ShowEffect)
        .Method("HideEffect", &DisableEffectMono::HideEffect);
    Class<LookAtCamara, Component>("LookAtCamara").Field("Lock", &LookAtCamara::Lock);
    ResetAtRestart<DragMono::isCanDrag>();
}

void DragMono::OnUpdate() {
    if (!isMain) return;
    for (const engine::Touch& touch : engine::Input::Touches()) {
        if (!(touch.finger == engine::PointerEvent::kMouse ? useMouse : useTouch)) continue;
        // `Slide` comes last because it moves the entity, which must not happen for a touch that
        // the UI does not let pass. When it reports a limit, the followers are left where they
        // are.
        if (touch.delta == Vec2(0) || !ui::VxUISystem::CanTouchPass() || !Slide(touch.delta)) continue;
        for (const engine::Handle<DragMono>& follower : dragSyncList) {
            if (follower) follower->Slide(touch.delta);
        }
    }
}

bool DragMono::Slide(Vec2 movement) {
    // With a length of 0.01, a movement of 50 pixels asks for 0.5 units; from 99.8 that makes
    // 100.3, which is cut to a `max` of 100, and the result is false.
    const float wanted = current_ + movement[Axis()] * length;
    current_ = std::min(std::max(wanted, min), max);
    // Going only half of the way smooths the motion.
    Vec3 position = GetEntity().LocalPosition();
    position[Axis()] = (position[Axis()] + current_) / 2;
    GetEntity().SetLocalPosition(position);
    return current_ == wanted;
}

void DisableEffectMono::OnStart() {
    // A value set by resources is overwritten. The result is the longest of the parts playing now,
    // or 0 if none is.
    lifeTime = 0;
    for (const auto* particles : GetEntity().GetAllInTree<engine::Particles>()) {
        if (particles->IsPlaying()) lifeTime = std::max(lifeTime, particles->Duration + particles->Lifetime);
    }
    for (const auto* player : GetEntity().GetAllInTree<engine::ClipPlayer>()) {
        const Ref<engine::Clip> clip = player->DefaultClip();
        if (clip && player->IsPlaying()) lifeTime = std::max(lifeTime, clip->Length());
    }
    // Hiding has to wait until the measuring is done, which counts only what is playing.
    HideEffect();
}

void DisableEffectMono::ShowEffect(float delayTime) {
    GetEntity().SetActive(true);
    CallLater(lifeTime + delayTime, [this] { HideEffect(); });
}

void LookAtCamara::OnStart() {
    if (const engine::Camera* camera = engine::Camera::Main()) camera_ = camera->GetEntity();
}

void LookAtCamara::OnFixedUpdate() {
    if (!camera_) return;
    const engine::Quat rotation = camera_->Rotation();
    // Dropping x and z leaves the turn about the vertical axis. A camera merely tilted by 30
    // degrees, about (0.97, 0.26, 0, 0), gives (0.97, 0, 0, 0), which normalizes to no rotation.
    GetEntity().SetRotation(Lock ? glm::normalize(engine::Quat(rotation.w, 0, rotation.y, 0)) : rotation);
}

void MainCityEffectMono::OnStart() {
    isAlwaysActive = false;
    mIsLoop = true;
    Init();
}

}  // namespace tarvex::game
