/*
 * Carries out clears, copies and draw calls on an OpenGL ES 3 context. SetTarget and SetViewport
 * only record where drawing goes; BindTarget passes that to the driver ahead of a clear or a draw.
 * The Draw overloads run Prepare first, then take vertices either from a mesh's own buffers or
 * from one stream buffer, which Send refills and DrawSent draws from. Both kinds share the
 * driver's vertex attributes, so `streamIsDescribed_` records whether these still fit the stream.
 */
#include "platform/engine/render/gpu.h"

#include <algorithm>
#include <bit>

#include <GLES3/gl3.h>
#include <fmt/format.h>

#include "core/util/error.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/mesh.h"
#include "platform/engine/render/render_texture.h"
#include "platform/engine/render/shader.h"

namespace tarvex::engine {
namespace {

unsigned generations = 0;

constexpr size_t kQuadCorners = 4, kQuadIndices = 6;

/// Points the attributes, in the order of their locations, into the bound vertex buffer.
void DescribeVertices() {
    // An entry's place is its location, 0 to 4. The texture coordinates appear twice: location 4
    // falls back to them unless DescribeLightMapUvs points it elsewhere.
    constexpr struct {
        int floats;
        size_t offset;
    } kAttributes[] = {{3, offsetof(Vertex, position)},
                       {2, offsetof(Vertex, uv)},
                       {4, offsetof(Vertex, color)},
                       {3, offsetof(Vertex, normal)},
                       {2, offsetof(Vertex, uv)}};
    GLuint location = 0;
    for (const auto& [floats, offset] : kAttributes) {
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location++, floats, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<void*>(offset));
    }
}

/// A mesh's own light map coordinates lie behind its vertices, and take the place of the last attribute.
void DescribeLightMapUvs(const Geometry& geometry) {
    constexpr GLuint kLocation = 4;
    if (geometry.lightMapUvs.empty()) return;
    // Mesh::Bind puts these coordinates right behind the vertices, so with 100 vertices they start
    // at byte 100 * sizeof(Vertex).
    glVertexAttribPointer(kLocation, 2, GL_FLOAT, GL_FALSE, sizeof(Vec2),
                          reinterpret_cast<void*>(geometry.vertices.size() * sizeof(Vertex)));
}

GLenum ModeOf(Topology topology) {
    if (topology == Topology::Lines) return GL_LINES;
    return topology == Topology::TriangleStrip ? GL_TRIANGLE_STRIP : GL_TRIANGLES;
}

}  // namespace

Gpu::TargetScope::TargetScope(const Ref<RenderTexture>& target)
    : target_(Current().target_), viewport_(Current().viewport_) {
    Current().SetTarget(target);
}

Gpu::TargetScope::~TargetScope() {
    // Set directly, since SetTarget would widen the viewport to the whole target. The driver hears
    // of it at the next BindTarget.
    current_->target_ = target_;
    current_->viewport_ = viewport_;
}

Gpu& Gpu::Current() {
    if (!current_) throw InvalidOperationException("Nothing can be drawn while no window is open");
    return *current_;
}

Gpu::Gpu(int screenWidth, int screenHeight) : generation_(++generations) {
    // The spaces at both ends let HasExtension find whole names, the first and last included, and
    // not just the beginning of a longer one.
    extensions_ = fmt::format(" {} ", reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS)));
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &maxTextureSide_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glDepthFunc(GL_LEQUAL);
    glDisable(GL_DITHER);
    ResizeScreen(screenWidth, screenHeight);
    current_ = this;
}

Gpu::~Gpu() {
    // Cleared before the members are destroyed: their GpuHandles then find no Gpu and make no
    // driver calls.
    current_ = nullptr;
}  // What is left on the GPU goes with the context.

bool Gpu::HasExtension(std::string_view name) const {
    return extensions_.find(fmt::format(" {} ", name)) != std::string::npos;
}

Texture& Gpu::White() {
    if (!white_) white_ = MakeRef<Texture>(Picture(1, 1, 0xFFFFFFFF));
    return *white_;
}

void Gpu::ResizeScreen(int width, int height) {
    screen_ = MakeRef<RenderTexture>(width, height, RenderTexture::Layout{.depth = true, .alpha = false});
    SetTarget(screen_);
}

void Gpu::Present(const PixelRect& area) {
    screen_->BindAsTarget();
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glBlitFramebuffer(0, 0, screen_->Width(), screen_->Height(), area.x, area.y, area.x + area.width,
                      area.y + area.height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

void Gpu::Flush() {
    const auto frameBefore = static_cast<GLsync>(flushedFrame_);
    // The new mark goes in and is flushed before the wait, so the GPU can work on this frame
    // meanwhile. The first call has no earlier mark and does not wait.
    flushedFrame_ = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    glFlush();
    if (!frameBefore) return;
    glClientWaitSync(frameBefore, 0, GL_TIMEOUT_IGNORED);
    glDeleteSync(frameBefore);
}

void Gpu::SetTarget(const Ref<RenderTexture>& target) {
    target_ = target ? target : screen_;
    viewport_ = {0, 0, target_->Width(), target_->Height()};
}

void Gpu::SetViewport(const PixelRect& viewport) {
    // A width of -5 becomes 0, which glViewport accepts and Prepare takes as nothing to draw.
    viewport_ = {viewport.x, viewport.y, std::max(viewport.width, 0), std::max(viewport.height, 0)};
}

void Gpu::BindTarget() {
    target_->BindAsTarget();
    glViewport(viewport_.x, viewport_.y, viewport_.width, viewport_.height);
}

void Gpu::Clear(std::optional<Color> color) {
    BindTarget();
    // glClear ignores the viewport but heeds the scissor and the depth mask, so both are set here.
    // The scissor goes off again, or it would also cut later draws and Present.
    glEnable(GL_SCISSOR_TEST);
    glScissor(viewport_.x, viewport_.y, viewport_.width, viewport_.height);
    glDepthMask(GL_TRUE);
    if (color) glClearColor(color->r, color->g, color->b, color->a);
    glClear(GL_DEPTH_BUFFER_BIT | (color ? GL_COLOR_BUFFER_BIT : 0));
    glDisable(GL_SCISSOR_TEST);
}

void Gpu::Blit(const Ref<Texture>& source, const Ref<RenderTexture>& target, const Material* material) {
    const TargetScope scope(target);
    // Compared after the scope has set the target, so that an empty `target` counts as the screen.
    // The throw still puts the old target back.
    if (source == target_) throw ArgumentException("A texture cannot be copied onto itself");

    Shading shading = material ? material->Values() : Shading{&Shader::Named(shaders::kCopy)};
    shading.Set(Material::kMainTexture).texture = source;
    const Vertex corners[] = {
        {{-1, -1, -1}, {0, 0}}, {{1, -1, -1}, {1, 0}}, {{-1, 1, -1}, {0, 1}}, {{1, 1, -1}, {1, 1}}};
    Draw(shading, {}, Topology::TriangleStrip, corners);
}

bool Gpu::Prepare(const Shading& shading, const Placement& placement) {
    if (viewport_.width == 0 || viewport_.height == 0) return false;
    // The target comes first: making it on first use disturbs the bound textures.
    BindTarget();
    shading.shader->Use(shading, placement);
    return true;
}

void Gpu::Draw(const Shading& shading, const Placement& placement, Mesh& mesh, size_t part) {
    const Geometry::Part range = At(mesh.Shape().parts, static_cast<long long>(part));
    if (range.indexCount == 0 || !Prepare(shading, placement)) return;
    mesh.Bind();
    // The attributes are about to point into the mesh's buffer, so the next Send has to describe
    // the stream anew.
    streamIsDescribed_ = false;
    DescribeVertices();
    DescribeLightMapUvs(mesh.Shape());
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(range.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(range.firstIndex * sizeof(uint32_t)));
    ++counters_.drawCalls;
    counters_.vertices += range.indexCount;
}

void Gpu::Draw(const Shading& shading, const Placement& placement, Topology topology,
               std::span<const Vertex> vertices) {
    if (vertices.empty() || !Prepare(shading, placement)) return;
    Send(vertices);
    DrawSent(topology, 0, vertices.size());
}

void Gpu::Draw(const Shading& shading, const Placement& placement, Topology topology, std::span<const Vertex> vertices,
               std::span<const TextureRun> runs) {
    if (vertices.empty() || !Prepare(shading, placement)) return;
    Send(vertices);
    shading.shader->SelectMainTexture(shading);
    for (size_t i = 0; i < runs.size(); ++i) {
        // A run ends where the next begins: with 12 vertices and runs at 0 and 8, the draws take 8
        // and 4. The runs must therefore ascend.
        const size_t end = i + 1 < runs.size() ? runs[i + 1].first : vertices.size();
        Shader::Bind(*runs[i].texture);
        DrawSent(topology, runs[i].first, end - runs[i].first);
    }
}

void Gpu::Send(std::span<const Vertex> vertices) {
    glBindBuffer(GL_ARRAY_BUFFER, stream_.Get());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
    // Attributes point at the buffer object, not at its storage, so they stay valid when it is
    // refilled. Only the first use or a mesh draw in between calls for a new description.
    if (!std::exchange(streamIsDescribed_, true)) DescribeVertices();
}

void Gpu::DrawSent(Topology topology, size_t first, size_t count) {
    ++counters_.drawCalls;
    if (topology == Topology::Quads) {
        // Four corners become six indices: 8 vertices from vertex 8 on need a buffer for 4 quads,
        // and draw 12 indices from index 12 on.
        BindQuadIndices((first + count) / kQuadCorners);
        first = first / kQuadCorners * kQuadIndices;
        count = count / kQuadCorners * kQuadIndices;
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_INT,
                       reinterpret_cast<void*>(first * sizeof(uint32_t)));
    } else {
        glDrawArrays(ModeOf(topology), static_cast<GLint>(first), static_cast<GLsizei>(count));
    }
    counters_.vertices += static_cast<int64_t>(count);
}

void Gpu::BindQuadIndices(size_t quads) {
    // Asked before Get makes the buffer, as a new one is empty and must be filled whatever the
    // count.
    const bool exists = quadIndices_.Exists();
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, quadIndices_.Get());
    if (exists && quads <= indexedQuads_) return;
    // Rounding up to a power of two, such as 5 quads to 8, spares a refill for each slightly
    // larger draw.
    indexedQuads_ = std::bit_ceil(quads);
    std::vector<uint32_t> indices;
    for (uint32_t first = 0; first < indexedQuads_ * kQuadCorners; first += kQuadCorners)
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(std::span(indices).size_bytes()), indices.data(),
                 GL_STATIC_DRAW);
}

}  // namespace tarvex::engine
