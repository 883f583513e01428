/*
 * Lets a texture be drawn into through a framebuffer that is made the first time it is bound as a
 * target, with a depth buffer if the layout asks for one. Read uses the same binding and therefore
 * leaves this framebuffer bound. After Dispose, both drawing and reading throw.
 */
#include "platform/engine/render/render_texture.h"

#include <GLES3/gl3.h>

#include "core/reflection/describe.h"

namespace tarvex::engine {

void RenderTexture::Describe() {
    Class<RenderTexture, Texture>("Engine.RenderTexture").Constructor<int, int>();
}

RenderTexture::RenderTexture(int width, int height, Layout layout)
    : Texture(width, height, layout.alpha), hasDepth_(layout.depth) {}

Picture RenderTexture::Read() {
    BindAsTarget();
    // The cast comes first so that the whole product is worked out in size_t and not in int.
    Bytes pixels(static_cast<size_t>(Width()) * Height() * Picture::kBytesPerPixel);
    glReadPixels(0, 0, Width(), Height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return Picture(Width(), Height(), std::move(pixels));
}

void RenderTexture::Dispose() {
    // The framebuffer goes before the depth buffer and the colour texture that are attached to it.
    framebuffer_.Reset();
    depth_.Reset();
    Texture::Dispose();
}

void RenderTexture::BindAsTarget() {
    if (IsGone()) throw NullReferenceException("The render texture " + Name() + " was disposed");
    if (framebuffer_.Exists())
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Get());
    else
        CreateFramebuffer();
    NotePixelsChanged();
}

void RenderTexture::CreateFramebuffer() {
    const GLuint colors = Bind();
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Get());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, colors, 0);
    if (hasDepth_) {
        glBindRenderbuffer(GL_RENDERBUFFER, depth_.Get());
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, Width(), Height());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth_.Get());
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        // Without this, the next bind would find the incomplete framebuffer and use it; now it
        // tries to build one again.
        framebuffer_.Reset();
        throw NotSupportedException("This GPU cannot draw into the render texture " + Name());
    }
    // glClear obeys the depth mask, which a blended shader leaves off, so without this line the
    // new depth buffer might stay uncleared.
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
}

}  // namespace tarvex::engine
