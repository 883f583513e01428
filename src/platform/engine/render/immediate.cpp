/*
 * Passes vertices to the Gpu together with a remembered placement and material values, both of
 * which a Scope can restore.
 */
#include "platform/engine/render/immediate.h"

#include "core/util/error.h"
#include "core/util/singleton.h"

namespace tarvex::engine {

Immediate::Scope::~Scope() {
    Instance().placement_ = placement_;
    Instance().shading_ = std::move(shading_);
}

Immediate& Immediate::Instance() {
    return Singleton<Immediate>::Get();
}

void Immediate::Draw(Topology topology, std::span<const Vertex> vertices) {
    if (!shading_.shader) throw InvalidOperationException("No material is applied");
    Gpu::Current().Draw(shading_, placement_, topology, vertices);
}

void Immediate::Begin(Topology topology) {
    topology_ = topology;
    // End leaves the vertices in place, so the next primitive has to drop them here.
    vertices_.clear();
}

}  // namespace tarvex::engine
