#pragma once

namespace tarvex::engine {

/// Owns one object on the GPU. It may outlive the Gpu that the object was made on; it is then empty again.
class GpuHandle {
public:
    enum class Kind { Texture, Buffer, Framebuffer, Renderbuffer, Program };

    explicit GpuHandle(Kind kind) : kind_(kind) {}
    GpuHandle(const GpuHandle&) = delete;
    GpuHandle& operator=(const GpuHandle&) = delete;
    ~GpuHandle() { Reset(); }

    bool Exists() const;
    /// The driver's name of the object, which is made if it does not exist. Throws if there is no Gpu.
    unsigned Get();
    void Reset();

private:
    Kind kind_;
    unsigned name_ = 0;
    unsigned generation_ = 0;
};

}  // namespace tarvex::engine
