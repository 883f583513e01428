#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "core/util/ref.h"
#include "platform/engine/render/gpu_handle.h"
#include "platform/engine/render/picture.h"
#include "platform/engine/render/vertex.h"

namespace tarvex::engine {

class Material;
class Mesh;
class RenderTexture;
class Texture;
struct Shading;

/// One sun, and light from all around that fades from `sky` above to `ground` below.
struct Lighting {
    Vec3 direction{0.48f, -0.8f, 0.36f};  ///< The way the sunlight travels; of length 1.
    Color color{0.68f, 0.64f, 0.56f};
    Color sky{0.50f, 0.53f, 0.60f};
    Color ground{0.36f, 0.33f, 0.30f};
};

/// Where geometry stands and how it is seen.
struct Placement {
    Mat4 model{1};
    Mat4 viewProjection{1};
    Color tint{};  ///< Multiplies the material's colours.
    Vec3 eye{0};
    float seconds = 0;  ///< Drives animated shaders.
    Lighting lighting{};
};

/// The main texture of the vertices from `first` to where the next run starts.
struct TextureRun {
    Ref<Texture> texture;
    size_t first = 0;
};

/// Running totals of the work handed to the GPU.
struct GpuCounters {
    int64_t drawCalls = 0;
    int64_t vertices = 0;
    int64_t textureUploads = 0;
    int64_t meshUploads = 0;
    int64_t uploadedBytes = 0;
};

/// The graphics device: where drawing goes, and the draw calls themselves. The Window owns it, so there is at most one.
///
/// The screen is a render texture too, which the window shows when the frame is done. Textures and meshes can be made
/// without a Gpu; they are sent to it when they are first drawn. Frame thread only.
class Gpu {
public:
    /// Puts target and viewport back when it ends.
    class TargetScope {
    public:
        explicit TargetScope(const Ref<RenderTexture>& target);
        TargetScope(const TargetScope&) = delete;
        ~TargetScope();

    private:
        Ref<RenderTexture> target_;
        PixelRect viewport_;
    };

    /// Throws if no window is open.
    static Gpu& Current();
    /// Null if no window is open.
    static Gpu* Find() { return current_; }

    /// Needs a current OpenGL ES 3 context for as long as it lives.
    Gpu(int screenWidth, int screenHeight);
    ~Gpu();

    /// Tells this Gpu from the earlier ones of the process.
    unsigned Generation() const { return generation_; }
    bool HasExtension(std::string_view name) const;
    int MaxTextureSide() const { return maxTextureSide_; }
    GpuCounters& Counters() { return counters_; }
    /// Stands in for a texture that is missing or disposed.
    Texture& White();

    const Ref<RenderTexture>& ScreenTexture() const { return screen_; }
    void ResizeScreen(int width, int height);
    /// Stretches the screen texture over that part of the window's own surface, and blackens the rest.
    void Present(const PixelRect& area);
    /// Ends a frame that is not presented: has the GPU start on it, and waits until the one before is drawn. A driver
    /// that lags would otherwise keep many frames in memory.
    void Flush();

    const Ref<RenderTexture>& Target() const { return target_; }
    /// Empty means the screen. The viewport becomes the whole target.
    void SetTarget(const Ref<RenderTexture>& target);
    const PixelRect& Viewport() const { return viewport_; }
    /// The part of the target that the projection fills; nothing is drawn outside it.
    void SetViewport(const PixelRect& viewport);

    /// Clears the viewport's depth, and its colour too if one is given.
    void Clear(std::optional<Color> color);
    /// Stretches `source` over all of `target` (empty: the screen), as the main texture of `material` if there is one.
    void Blit(const Ref<Texture>& source, const Ref<RenderTexture>& target, const Material* material = nullptr);

    void Draw(const Shading& shading, const Placement& placement, Mesh& mesh, size_t part);
    void Draw(const Shading& shading, const Placement& placement, Topology topology, std::span<const Vertex> vertices);
    /// The same with a texture for each run of the vertices. All else is set up only once, so this is much cheaper than
    /// a call for each.
    void Draw(const Shading& shading, const Placement& placement, Topology topology, std::span<const Vertex> vertices,
              std::span<const TextureRun> runs);

private:
    /// False if nothing can be seen of the draw call.
    bool Prepare(const Shading& shading, const Placement& placement);
    void BindTarget();
    void Send(std::span<const Vertex> vertices);
    /// Draws some of the vertices that were sent last.
    void DrawSent(Topology topology, size_t first, size_t count);
    /// Has the buffer of the quads' triangles reach that far, and binds it.
    void BindQuadIndices(size_t quads);

    static inline Gpu* current_ = nullptr;

    unsigned generation_;
    int maxTextureSide_ = 0;
    std::string extensions_;
    GpuCounters counters_;
    Ref<Texture> white_;
    Ref<RenderTexture> screen_;
    Ref<RenderTexture> target_;
    PixelRect viewport_;
    GpuHandle stream_{GpuHandle::Kind::Buffer};
    /// The vertex attributes still point into the stream.
    bool streamIsDescribed_ = false;
    /// The triangles of any quads, for as many as have been drawn at once.
    GpuHandle quadIndices_{GpuHandle::Kind::Buffer};
    size_t indexedQuads_ = 0;
    /// The driver's mark behind the last frame that was flushed.
    void* flushedFrame_ = nullptr;
};

}  // namespace tarvex::engine
