#pragma once

#include "platform/engine/render/texture.h"

namespace tarvex::engine {

/// A texture that cameras and blits draw into. It starts out black and, if it has alpha, transparent.
class RenderTexture : public Texture {
public:
    struct Layout {
        bool depth = true;
        bool alpha = true;
    };

    static void Describe();

    RenderTexture(int width, int height) : RenderTexture(width, height, Layout{}) {}
    RenderTexture(int width, int height, Layout layout);

    Picture Read() override;
    void Dispose() override;

private:
    friend class Gpu;

    /// Throws if the texture was disposed.
    void BindAsTarget();
    void CreateFramebuffer();

    bool hasDepth_;
    GpuHandle framebuffer_{GpuHandle::Kind::Framebuffer};
    GpuHandle depth_{GpuHandle::Kind::Renderbuffer};
};

}  // namespace tarvex::engine
