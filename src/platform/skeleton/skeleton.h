#pragma once

#include <deque>
#include <string>
#include <vector>

#include "core/util/multicast.h"
#include "platform/engine/render/mesh.h"
#include "platform/engine/scene/component.h"
#include "platform/skeleton/rig.h"

namespace tarvex::engine {
class MeshRenderer;
}

namespace tarvex::skeleton {

/// Shows a rig in its entity's x-y plane and plays its clips by scaled time, one at a time. Disabling it pauses.
///
/// Each bone is a descendant entity of that name, for effects to hang on, and the figure is drawn by the mesh renderer
/// of the child "Skin". Where a prefab or a clone already has these entities, they are used.
class Skeleton final : public engine::Component {
public:
    /// The clip that plays from the start, if any.
    std::string FirstClip;
    bool FirstClipLoops = true;
    /// 0 or less holds the pose.
    float Speed = 1;
    /// Raised with a clip's name at its end and at the end of every lap, however long the frame. A handler may start
    /// another clip or destroy the figure.
    Multicast<const std::string&> Completed;

    const Ref<Rig>& GetRig() const { return rig_; }
    /// Stops playing.
    void SetRig(Ref<Rig> rig);
    /// Whether it has a rig. The calls below that take a clip throw without one, and for an unknown clip.
    bool IsReady() const { return rig_ != nullptr; }
    /// Null until it has a rig.
    engine::MeshRenderer* Skin() const;

    /// Replaces the current clip and the queue. A clip that does not loop stays on its last pose.
    void Play(const std::string& clip, bool loop);
    /// Starts the clip `delay` seconds after those before it have ended, or a looping one has finished its lap.
    void Queue(const std::string& clip, bool loop, float delay = 0);

    bool HasClip(const std::string& clip) const { return rig_ && rig_->FindClip(clip); }
    float ClipLength(const std::string& clip) const { return RequireClip(clip).length; }
    /// Empty before the first clip.
    std::string CurrentClip() const { return current_.clip ? current_.clip->name : ""; }

private:
    struct Playback {
        const Rig::Clip* clip = nullptr;
        bool loops = false;
        /// Negative during the delay.
        float time = 0;
        bool ended = false;
    };

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override { Completed.Clear(); }

    const Rig::Clip& RequireClip(const std::string& name) const;
    void Assemble();
    void Start(Playback playback);
    void StartQueued();
    /// Plays on for `seconds`, but not past the end of the lap. Returns the time left over.
    float Advance(float seconds);
    void ShowPose();

    Ref<Rig> rig_;
    bool created_ = false;
    Playback current_;
    std::deque<Playback> queue_;
    unsigned starts_ = 0;

    std::vector<engine::Handle<engine::Entity>> bones_;
    engine::Handle<engine::MeshRenderer> skin_;
    Ref<engine::Mesh> mesh_;
    // Kept from frame to frame, so that posing allocates nothing.
    std::vector<engine::Mat4> boneMatrices_;
    engine::Geometry geometry_;
};

/// Describes the above as "Engine.Skeleton" and "Engine.Rig", and adds the loader of ".skeleton" files.
void RegisterSkeletonTypes();

}  // namespace tarvex::skeleton
