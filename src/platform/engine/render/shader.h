#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "platform/engine/math.h"
#include "platform/engine/render/gpu_handle.h"

namespace tarvex::engine {

class Texture;
struct Placement;
struct Shading;

/// How a shader's colour meets what is already drawn.
enum class Blending {
    Opaque,    ///< Replaces it and writes depth. Drawn before all the others.
    Alpha,     ///< Covers it by its alpha.
    Additive,  ///< Brightens it.
};

struct ShaderSource {
    struct Default {
        std::string property;
        Vec4 value;

        bool operator==(const Default&) const = default;
    };

    std::string name;
    /// GLSL that defines `vec4 Shade()`; shader.cpp lists what it may use. Each `uniform vec4` and `uniform sampler2D`
    /// is a material property of that name, and white unless the material or `defaults` says otherwise.
    std::string fragment;
    Blending blending = Blending::Opaque;
    bool twoSided = false;
    bool depthTest = true;
    std::vector<Default> defaults{};
    /// Whether the scene's fog and light maps act on it.
    bool lit = false;
};

/// A named way to shade surfaces. Shaders last as long as the process and compile on first use. Frame thread only.
class Shader {
public:
    /// The properties by which a lit shader is given a light map.
    static constexpr std::string_view kLightMap = "lightMap", kLightMapTiling = "lightMapTiling";

    /// Null for an unknown name.
    static const Shader* Find(std::string_view name);
    /// Throws for an unknown name.
    static const Shader& Named(std::string_view name);
    /// Adds a shader to the built-in ones. If the name is taken, the first keeps it and is returned.
    static const Shader& Add(ShaderSource source);

    explicit Shader(ShaderSource source) : source_(std::move(source)) {}

    const std::string& Name() const { return source_.name; }
    bool IsOpaque() const { return source_.blending == Blending::Opaque; }
    /// Whether it shades everything just as the other does, so that either can stand in for both.
    bool Equals(const Shader& other) const;
    /// What a colour or vector property is while no material sets it.
    Vec4 DefaultOf(std::string_view property) const;

private:
    friend class Gpu;

    struct Property {
        std::string name;
        int location;
        bool isTexture;
        Vec4 fallback;
    };
    struct Program {
        GpuHandle handle{GpuHandle::Kind::Program};
        std::vector<Property> properties;
        int model = -1, viewProjection = -1, normalMatrix = -1, tint = -1, environment = -1, fog = -1;
    };
    /// Each set of these is a program of its own, so that a surface pays only for what it uses.
    enum Feature : unsigned { kFogged = 1 << 0, kLightMapped = 1 << 1, kAllFeatures = kFogged | kLightMapped };

    /// Sets up the GPU for the next draw call.
    void Use(const Shading& shading, const Placement& placement) const;
    /// Until the next `Use`, has `Bind` replace the main texture.
    void SelectMainTexture(const Shading& shading) const;
    static void Bind(Texture& texture);
    unsigned FeaturesFor(const Shading& shading) const;
    void Link(Program& program, unsigned features) const;
    void FindProperties(Program& program) const;
    void SetPipelineState(bool mirrored) const;
    static void SetProperties(const Program& program, const Shading& shading);

    ShaderSource source_;
    mutable std::array<Program, kAllFeatures + 1> programs_;
};

}  // namespace tarvex::engine
