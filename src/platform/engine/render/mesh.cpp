/*
 * Checks geometry and keeps it in main memory, and sends it to the GPU only when a draw binds it.
 * Take marks the mesh as changed; Bind uploads if that mark is set or if the buffers went with an
 * earlier Gpu.
 */
#include "platform/engine/render/mesh.h"

#include <span>

#include <GLES3/gl3.h>

#include "core/reflection/describe.h"
#include "platform/engine/render/gpu.h"

namespace tarvex::engine {
namespace {

void Check(const Geometry& geometry) {
    for (const uint32_t index : geometry.indices)
        if (index >= geometry.vertices.size()) throw OutOfRangeException("A triangle has a corner that is no vertex");
    // Added as size_t, since in 32 bits a first index of 4294967295 and a count of 2 would wrap
    // round to 1.
    for (const Geometry::Part& part : geometry.parts)
        if (size_t{part.firstIndex} + part.indexCount > geometry.indices.size())
            throw OutOfRangeException("A part of a mesh reaches past its triangles");
    if (!geometry.lightMapUvs.empty() && geometry.lightMapUvs.size() != geometry.vertices.size())
        throw OutOfRangeException("A mesh has light map coordinates for only some of its vertices");
}

/// Gives the bound buffer `first`, and `second` behind that.
void Fill(GLenum buffer, std::span<const std::byte> first, std::span<const std::byte> second = {}) {
    const GLsizeiptr size = std::ssize(first) + std::ssize(second);
    // With two pieces, the null pointer only reserves room for both, and the calls below fill it.
    glBufferData(buffer, size, second.empty() ? first.data() : nullptr, GL_STATIC_DRAW);
    if (!second.empty()) {
        glBufferSubData(buffer, 0, std::ssize(first), first.data());
        glBufferSubData(buffer, std::ssize(first), std::ssize(second), second.data());
    }
    Gpu::Current().Counters().uploadedBytes += size;
}

}  // namespace

void Geometry::AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
    const auto first = static_cast<uint32_t>(vertices.size());
    vertices.insert(vertices.end(), {a, b, c, d});
    // With `first` at 4 this adds 4, 5, 6 and 4, 6, 7: two triangles that share the diagonal from
    // a to c.
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Geometry::EndPart() {
    // A part takes the indices added since the last one ended: after a part of 6, a total of 18
    // gives {6, 12}.
    const uint32_t first = parts.empty() ? 0 : parts.back().firstIndex + parts.back().indexCount;
    parts.push_back({first, static_cast<uint32_t>(indices.size()) - first});
}

void Mesh::Describe() {
    Class<Mesh, Asset>("Engine.Mesh").Property("Min", &Mesh::Min).Property("Max", &Mesh::Max);
}

Mesh::Mesh(Geometry geometry) {
    Take(std::move(geometry));
}

void Mesh::SetGeometry(const Geometry& geometry) {
    Take(geometry);
}

void Mesh::Take(auto&& geometry) {
    // Checked before anything is stored, so a throw leaves the mesh as it was.
    Check(geometry);
    geometry_ = std::forward<decltype(geometry)>(geometry);
    if (geometry_.parts.empty()) geometry_.EndPart();
    changed_ = true;

    // Starting from a real vertex keeps the origin out of the box unless the mesh reaches it.
    min_ = max_ = geometry_.vertices.empty() ? Vec3(0) : geometry_.vertices.front().position;
    for (const Vertex& vertex : geometry_.vertices) {
        min_ = glm::min(min_, vertex.position);
        max_ = glm::max(max_, vertex.position);
    }
}

void Mesh::Bind() {
    changed_ |= !vertexBuffer_.Exists();
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_.Get());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_.Get());
    // The buffers are bound above even if nothing has changed, as the draw reads from them.
    if (!std::exchange(changed_, false)) return;
    Fill(GL_ARRAY_BUFFER, std::as_bytes(std::span(geometry_.vertices)),
         std::as_bytes(std::span(geometry_.lightMapUvs)));
    Fill(GL_ELEMENT_ARRAY_BUFFER, std::as_bytes(std::span(geometry_.indices)));
    ++Gpu::Current().Counters().meshUploads;
}

}  // namespace tarvex::engine
