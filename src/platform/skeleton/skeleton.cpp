/*
 * Plays clips from a current one and a queue, and poses the figure on the processor. OnUpdate
 * spends the frame's time through Advance, lap by lap, and then ShowPose moves the bone entities
 * and refills the one mesh that Skin draws. Playbacks point into the rig's clips, so they must be
 * dropped when the rig changes. Each change of clip goes through Start, whose counter tells
 * Advance whether a handler has stepped in.
 */
#include "platform/skeleton/skeleton.h"

#include "core/reflection/describe.h"
#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/register.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/mesh_renderer.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/guarded.h"
#include "platform/engine/time.h"

namespace tarvex::skeleton {

using namespace engine;

namespace {

constexpr const char* kSkinName = "Skin";

// Reuses a child of that name as it is, so assembling again adds no duplicates. Only a new child
// takes over the parent's layer.
Entity& ChildNamed(Entity& parent, const std::string& name) {
    if (Entity* found = parent.FindChild(name)) return *found;
    Entity& child = Entity::Create(name, &parent);
    child.SetLayer(parent.Layer());
    return child;
}

}  // namespace

void RegisterSkeletonTypes() {
    using T = Skeleton;
    RegisterEngine();
    Class<Rig, Asset>("Engine.Rig");
    Class<T, Component>("Engine.Skeleton")
        .Property("Rig", &T::GetRig, &T::SetRig)
        .Field("FirstClip", &T::FirstClip)
        .Field("FirstClipLoops", &T::FirstClipLoops)
        .Field("Speed", &T::Speed)
        .Field("Completed", &T::Completed)
        .Property("IsReady", &T::IsReady)
        .Property("Skin", &T::Skin)
        .Property("CurrentClip", &T::CurrentClip)
        .Method("Play", &T::Play)
        .Method("Queue", &T::Queue)
        .Defaults(0.0f)
        .Method("HasClip", &T::HasClip)
        .Method("ClipLength", &T::ClipLength);
    AssetLoaders::Add(".skeleton", [](const AssetFile& file) { return MakeRef<Rig>(file); });
}

void Skeleton::SetRig(Ref<Rig> rig) {
    rig_ = std::move(rig);
    // The queue and the current playback point into the old rig, so both go before Assemble shows
    // a pose. Before OnCreate the rig is merely stored.
    queue_.clear();
    Start({});
    if (created_) Assemble();
}

MeshRenderer* Skeleton::Skin() const {
    return skin_.Get();
}

void Skeleton::OnCreate() {
    created_ = true;
    Assemble();
    // A clip started before creation takes precedence over FirstClip.
    if (!FirstClip.empty() && !current_.clip) Play(FirstClip, FirstClipLoops);
}

void Skeleton::Assemble() {
    bones_.clear();
    if (skin_) skin_->SetMesh(nullptr);
    if (!rig_) return;
    for (const Rig::Bone& bone : rig_->Bones()) {
        // Parents precede their children in the rig, so the parent's entity is already in the
        // list.
        bones_.emplace_back(ChildNamed(bone.parent == Rig::kNoParent ? GetEntity() : *bones_[bone.parent], bone.name));
    }
    Entity& skin = ChildNamed(GetEntity(), kSkinName);
    // The shader is set only on a renderer added here; one that exists keeps its own.
    if (!skin.Get<MeshRenderer>())
        skin.Add<MeshRenderer>().OwnMaterial()->SetShaderName(std::string(shaders::kBlended));
    skin_ = skin.Get<MeshRenderer>();
    skin_->OwnMaterial()->SetMainTexture(rig_->GetTexture());
    mesh_ = MakeRef<Mesh>();
    skin_->SetMesh(mesh_);
    ShowPose();
}

const Rig::Clip& Skeleton::RequireClip(const std::string& name) const {
    const Rig::Clip* clip = rig_ ? rig_->FindClip(name) : nullptr;
    if (!clip) throw ArgumentException(ToString() + " has no clip \"" + name + "\"");
    return *clip;
}

void Skeleton::Play(const std::string& clip, bool loop) {
    // An unknown clip throws before anything changes, so the current clip and the queue survive a
    // failed call.
    Start({&RequireClip(clip), loop});
    queue_.clear();
    ShowPose();
}

void Skeleton::Queue(const std::string& clip, bool loop, float delay) {
    // The delay becomes a negative time: 0.5 starts the clip at -0.5.
    queue_.push_back({&RequireClip(clip), loop, -std::max(0.0f, delay)});
    // Starts the front of the queue, which need not be the clip just added: in a Completed
    // handler, others may already be waiting.
    if (!current_.clip || current_.ended) StartQueued();
}

void Skeleton::Start(Playback playback) {
    current_ = playback;
    ++starts_;
}

void Skeleton::StartQueued() {
    Start(queue_.front());
    queue_.pop_front();
}

void Skeleton::OnUpdate() {
    if (!current_.clip || current_.ended) return;
    float seconds = Time::Delta() * std::min(Speed, Time::kMaxScale);
    while (seconds > 0 && current_.clip && !current_.ended && !IsGone()) seconds = Advance(seconds);
    // During a delay the time is negative, and posing now would show the next clip's first key too
    // early.
    if (current_.time >= 0 && !IsGone()) ShowPose();
}

float Skeleton::Advance(float seconds) {
    // In a looping clip of 0.5 seconds at 0.4, a step of 0.25 has 0.1 to the end and returns 0.15
    // for the next lap. A delay counts as well: length 2 at -0.5 leaves 2.5.
    const float toEnd = current_.clip->length - current_.time;
    // Stopping within the slack counts as reaching the end. The time returned can then be slightly
    // negative, which ends the loop in OnUpdate.
    if (seconds < toEnd - Time::kSlack) {
        current_.time += seconds;
        return 0;
    }
    // The last pose stays on show through the delay of a queued clip.
    current_.time = current_.clip->length;
    // Before the event, so that handlers find the bones in the end pose even when a long frame
    // runs past it.
    ShowPose();
    current_.ended = !current_.loops;
    if (current_.loops) current_.time = 0;

    const unsigned startsBefore = starts_;
    // A copy, because a handler may change the rig and free the clip.
    const std::string name = current_.clip->name;
    Guarded(*this, [&] { Completed(name); });
    // If a handler has started a clip, even the same one again, that one stands and the queue
    // waits.
    if (starts_ == startsBefore && !queue_.empty()) StartQueued();
    return seconds - toEnd;
}

void Skeleton::ShowPose() {
    if (!rig_ || !mesh_) return;
    boneMatrices_.clear();
    for (size_t i = 0; i < bones_.size(); ++i) {
        const Rig::Pose pose = rig_->PoseOf(i, current_.clip, current_.time);
        const int parent = rig_->Bones()[i].parent;
        // Built from the rig's poses and not from the entities, so the figure is still drawn whole
        // if a bone's entity has been destroyed.
        boneMatrices_.push_back(parent == Rig::kNoParent ? pose.Matrix() : boneMatrices_[parent] * pose.Matrix());
        if (Entity* bone = bones_[i].Get()) {
            bone->SetLocalPosition({pose.position, 0});
            bone->SetLocalAngles({0, 0, pose.rotation});
            bone->SetLocalScale({pose.scale, 1});
        }
    }

    geometry_.vertices.clear();
    geometry_.indices.clear();
    for (size_t i = 0; i < rig_->Pieces().size(); ++i) {
        const Rig::Piece& piece = rig_->Pieces()[i];
        const Color color = rig_->ColorOf(i, current_.clip, current_.time);
        const auto posed = [&](const Vertex& corner) {
            // Corners go from the bone's space to the figure's, since a single mesh holds all
            // pieces.
            return Vertex{boneMatrices_[piece.bone] * Vec4(corner.position, 1), corner.uv, color};
        };
        const auto& [a, b, c, d] = piece.corners;
        geometry_.AddQuad(posed(a), posed(b), posed(c), posed(d));
    }
    mesh_->SetGeometry(geometry_);
}

}  // namespace tarvex::skeleton
