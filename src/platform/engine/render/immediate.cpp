#include "platform/engine/render/immediate.h"

#include <glm/ext/matrix_clip_space.hpp>

#include "core/util/error.h"
#include "core/util/singleton.h"
#include "platform/engine/render/render_texture.h"

namespace tarvex::engine {

Immediate::Scope::Scope() : depth_(Instance().saved_.size()), shading_(Instance().shading_) {
    Instance().PushMatrices();
}

Immediate::Scope::~Scope() {
    Immediate& immediate = Instance();
    while (immediate.saved_.size() > depth_) immediate.PopMatrices();
    immediate.shading_ = std::move(shading_);
}

Immediate& Immediate::Instance() {
    return Singleton<Immediate>::Get();
}

void Immediate::PushMatrices() {
    saved_.push_back(placement_);
}

void Immediate::PopMatrices() {
    if (saved_.empty()) throw InvalidOperationException("No matrices are saved");
    placement_ = saved_.back();
    saved_.pop_back();
}

void Immediate::UsePixelProjection() {
    const RenderTexture& target = *Gpu::Current().Target();
    placement_.model = Mat4(1);
    placement_.viewProjection =
        glm::orthoLH_NO<float>(0, static_cast<float>(target.Width()), 0, static_cast<float>(target.Height()), -1, 1);
}

void Immediate::Draw(Topology topology, std::span<const Vertex> vertices) {
    if (!shading_.shader) throw InvalidOperationException("No material is applied");
    Gpu::Current().Draw(shading_, placement_, topology, vertices);
}

void Immediate::Begin(Topology topology) {
    topology_ = topology;
    vertices_.clear();
}

}  // namespace tarvex::engine
