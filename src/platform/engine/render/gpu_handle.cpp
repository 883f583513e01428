/*
 * Makes GPU objects on first use and ties each name to the generation of the Gpu it was made on.
 * Exists decides for the other two: a name from an earlier Gpu counts as gone, so Get replaces it
 * and Reset forgets it without a driver call.
 */
#include "platform/engine/render/gpu_handle.h"

#include <GLES3/gl3.h>

#include "platform/engine/render/gpu.h"

namespace tarvex::engine {

bool GpuHandle::Exists() const {
    const Gpu* gpu = Gpu::Find();
    // The driver may give the same number out again under a later Gpu, so the name alone proves
    // nothing.
    return name_ != 0 && gpu && gpu->Generation() == generation_;
}

unsigned GpuHandle::Get() {
    if (Exists()) return name_;
    generation_ = Gpu::Current().Generation();
    switch (kind_) {
        case Kind::Texture: glGenTextures(1, &name_); break;
        case Kind::Buffer: glGenBuffers(1, &name_); break;
        case Kind::Framebuffer: glGenFramebuffers(1, &name_); break;
        case Kind::Renderbuffer: glGenRenderbuffers(1, &name_); break;
        case Kind::Program: name_ = glCreateProgram(); break;
    }
    return name_;
}

void GpuHandle::Reset() {
    if (Exists()) {
        switch (kind_) {
            case Kind::Texture: glDeleteTextures(1, &name_); break;
            case Kind::Buffer: glDeleteBuffers(1, &name_); break;
            case Kind::Framebuffer: glDeleteFramebuffers(1, &name_); break;
            case Kind::Renderbuffer: glDeleteRenderbuffers(1, &name_); break;
            case Kind::Program: glDeleteProgram(name_); break;
        }
    }
    name_ = 0;
}

}  // namespace tarvex::engine
