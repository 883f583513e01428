/*
 * Plays a unit's clips, either the default clip of a clip player through `AnimationControl` or
 * skeleton clips through `AnimaterMono`. The latter's single clips pass through `PlayCrossFade` to
 * `PlayClip`, and its action queues through `PlayActions`. Its flags decide what may interrupt
 * what: death clears `isActive_`, which shuts out hurt clips and queued actions until `OnRebirth`
 * sets it again. A final death also starts a tween that drives the `MeshRenderMono` on the same
 * entity.
 */
#include "game/toolkit/figures/model_animation.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/toolkit/figures/mesh_render_mono.h"
#include "game/toolkit/scene/backgrounds.h"
#include "game/toolkit/scene/scene_tree.h"
#include "platform/engine/scene/entity.h"
#include "platform/skeleton/skeleton.h"
#include "platform/tween/tween.h"
#include "zone/model/templates/unit_action_data.h"

namespace tarvex::ui {
namespace {

using engine::ClipState;

constexpr const char* kTailName = "tuowei";
/// Only the duel shows these.
constexpr const char* kDuelTailName = "p_tuowei";
constexpr float kCheerSeconds = 4;
constexpr float kCorpseSeconds = 1.5f;
constexpr float kFadeSeconds = 1;

}  // namespace

// Looked up afresh on each call. A result that isn't null also proves that the player still
// exists, which is why the callers then use `animation_` without a test.
ClipState* AnimationControl::DefaultState() const {
    const Ref<engine::Clip> clip = animation_ ? animation_->DefaultClip() : nullptr;
    return clip ? animation_->State(clip->Name()) : nullptr;
}

void AnimationControl::Play() {
    // Forgets an earlier pause, so that a `Resume` without a new `Pause` starts from 0.
    pauseTime_ = 0;
    ClipState* state = DefaultState();
    if (!state) return;
    // `Pause` leaves the speed at 0, and the clip would stand still without this.
    state->Speed = 1;
    animation_->PlayDefault();
}

void AnimationControl::Stop() {
    pauseTime_ = 0;
    if (DefaultState()) animation_->Stop();
}

void AnimationControl::Pause(bool isAlwaysActive) {
    ClipState* state = DefaultState();
    if (!state) return;
    if (!isAlwaysActive) pauseTime_ = state->Time;
    state->Speed = 0;
}

void AnimationControl::Resume(bool isAlwaysActive) {
    ClipState* state = DefaultState();
    if (!state) return;
    state->Speed = 1;
    // A player that stayed active still has its time, so restoring the speed is enough. Otherwise
    // the time kept by `Pause` is written back, and the clip is started again.
    if (isAlwaysActive) return;
    state->Time = pauseTime_;
    animation_->PlayDefault();
}

bool PlayClip(skeleton::Skeleton& figure, const std::string& clip, bool loop) {
    return CatchAndLog("Playing a clip", [&] { figure.Play(clip, loop); });
}

void PlayActions(skeleton::Skeleton& figure, const ActionQueue& actions) {
    // Becomes true with the first clip that starts, not with the first action. If the clips are a,
    // b and c and the figure lacks a, then b replaces the current clip and c is queued behind it.
    bool isPlaying = false;
    for (const Ref<zone::UnitActionData>& action : actions) {
        if (!action) continue;
        if (isPlaying) {
            Debuger::Log("PlayQueueAction action name:" + action->ActionName);
            // Guarded one by one, so that a missing clip doesn't cost the actions after it.
            CatchAndLog("Queueing a clip", [&] { figure.Queue(action->ActionName, false); });
        } else {
            isPlaying = PlayClip(figure, action->ActionName, false);
        }
    }
}

void AnimaterMono::OnCreate() {
    // With a clip player present `animater_` stays empty, and `PlayCrossFade` then only logs.
    if (!GetEntity().Get<engine::ClipPlayer>()) animater_ = GetEntity().Get<skeleton::Skeleton>();
}

void AnimaterMono::OnStart() {
    // Weapon trails belong to attacks.
    std::vector<engine::Entity*> trails;
    // The trails are hidden after the walk, since switching parts off during it would change what
    // is being walked.
    GetEntity().Walk(engine::Search::Active, [&](engine::Entity& part) {
        // A duel trail is hidden below but not kept in the list, so `ShowOrHideTail` doesn't bring
        // it back.
        if (part.Name() == kTailName) tailList_.emplace_back(part);
        if (part.Name() == kTailName || part.Name() == kDuelTailName) trails.push_back(&part);
    });
    for (engine::Entity* trail : trails) trail->SetActive(false);

    // An action may have been asked for before the start, and idling must not cut it short. The
    // same goes for a unit that has already died.
    if (unitMono && isActive_ && !isAlreadyPlayAction_) unitMono->IsMoving() ? PlayRun() : PlayIdle();
}

void AnimaterMono::PlayCrossFade(const std::string& clipName, engine::Wrap wrapMode, bool isAfterIdle) {
    if (!animater_) return Debuger::Log("animater is null");
    if (clipName.empty()) return Debuger::Log("action clipName is null . ");
    const bool started = PlayClip(*animater_, clipName, wrapMode == engine::Wrap::Loop);
    // "idle" is queued only behind a clip that has started. After a failed one, the clip that was
    // playing goes on undisturbed.
    if (started && isAfterIdle && animater_->HasClip("idle")) animater_->Queue("idle", true);
}

void AnimaterMono::PlayHurt(const std::string& clipName) {
    if (!isLock_ && isActive_) PlayCrossFade(clipName, engine::Wrap::Once, true);
}

void AnimaterMono::PlayWin(const std::string& clipName) {
    isLock_ = false;
    PlayCrossFade(clipName, engine::Wrap::Loop, false);
    // The cheer loops, so it would not give way to "idle" by itself.
    CallLater(kCheerSeconds, [this] { PlayIdle(); });
}

void AnimaterMono::PlaySignalAction(const std::string& clipName) {
    isAlreadyPlayAction_ = true;
    ShowOrHideTail(true);
    PlayCrossFade(clipName, engine::Wrap::Once, true);
    const auto* clips = GetEntity().Get<engine::ClipPlayer>();
    if (const ClipState* state = clips ? clips->State(clipName) : nullptr)
        CallLater(state->Length(), [this] { ShowOrHideTail(false); });
}

void AnimaterMono::PlayQueueAction(const ActionQueue& actions) {
    if (!isActive_) return Debuger::Log("animater isActive is false .");
    isAlreadyPlayAction_ = true;
    if (animater_) PlayActions(*animater_, actions);
}

void AnimaterMono::PlayDead(bool isRealDead, const std::string& clipName) {
    // Cleared before the clip is played, which still works because `PlayCrossFade` doesn't look at
    // these flags.
    isActive_ = isLock_ = false;
    PlayCrossFade(clipName, engine::Wrap::Once, false);
    if (!isRealDead) return Debuger::Log("PlayDead. isRealDead:false");
    FadeOut();
}

void AnimaterMono::FadeOut() {
    // The callbacks run later and keep a handle rather than a pointer, so each can check whether
    // the skin still exists.
    const engine::Handle<MeshRenderMono> skin = GetEntity().Get<MeshRenderMono>();
    // The body lies for 1.5 seconds and then fades for 1, so the model's parent gets its message
    // about 2.5 seconds after the death.
    tween::Options fade{.time = kFadeSeconds, .delay = kCorpseSeconds};
    fade.onStart = [this, skin] {
        if (unitMono) unitMono->ClearFootEffect(0);
        if (skin) skin->AlphaStart();
    };
    fade.onComplete = [skin] {
        if (skin) skin->AlphaEnd();
    };
    tween::ColorTo(GetEntity(), {1, 1, 1, 1}, {1, 1, 1, 0}, std::move(fade), [skin](engine::Color color) {
        if (skin) skin->AlphaUpdate(color);
    });
}

void AnimaterMono::OnRebirth() {
    isActive_ = true;
    tween::Stop(GetEntity());  // It may have begun to fade.
    // A stopped fade leaves the model at whatever alpha it had reached, say 0.4. This comes after
    // the stop, or a further step of the tween could overwrite it.
    if (auto* skin = GetEntity().Get<MeshRenderMono>()) skin->AlphaUpdate({1, 1, 1, 1});
    PlayIdle();
}

void AnimaterMono::ShowOrHideTail(bool isShow) {
    for (const engine::Handle<engine::Entity>& tail : tailList_) {
        if (tail) tail->SetActive(isShow);
    }
}

void AnimaterMono::FeatureStart(int ID) {
    if (!unitMono) return;
    // There are three cases: the close-up's own unit is lifted, a unit that is in a close-up of
    // its own stays where it is, and the rest go back to layer 0.
    if (unitMono->UnitID() == ID)
        SceneTree::setLayer(&GetEntity(), TransparentBlack::kLayer, false);
    else if (!unitMono->IsInFeature())
        FeatureOver();
}

void AnimaterMono::FeatureOver() {
    if (unitMono) SceneTree::setLayer(&GetEntity(), 0, false);
}

}  // namespace tarvex::ui
