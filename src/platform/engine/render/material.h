#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/engine/assets/asset.h"
#include "platform/engine/math.h"

namespace tarvex::engine {

class Shader;
class Texture;

/// A shader with the values of its properties: what a material holds, as a plain value.
struct Shading {
    struct Property {
        std::string name;
        Vec4 value{1};
        Ref<Texture> texture{};
    };

    const Property* Find(std::string_view name) const;
    /// Adds the property if it is not there yet.
    Property& Set(std::string_view name);

    const Shader* shader = nullptr;
    std::vector<Property> properties{};
};

/// How a surface looks: a shader, and colours, vectors and textures by name. Properties that the shader does not know
/// are kept, so they outlast a change of shader.
class Material : public Asset {
public:
    static constexpr std::string_view kMainTexture = "mainTexture";
    static constexpr std::string_view kColor = "color";
    /// Scale (x, y) and offset (z, w) of the texture coordinates.
    static constexpr std::string_view kTiling = "tiling";

    static void Describe();

    /// Throws if there is no shader of that name.
    explicit Material(std::string_view shaderName);
    Ref<Material> Copy() const;

    const Shading& Values() const { return shading_; }
    const std::string& ShaderName() const;
    /// Throws if there is no shader of that name.
    void SetShaderName(const std::string& name);

    Vec4 VectorOf(std::string_view property) const;
    void SetVector(std::string_view property, Vec4 value) { shading_.Set(property).value = value; }
    Color ColorOf(std::string_view property) const;
    void SetColor(std::string_view property, Color color) { SetVector(property, {color.r, color.g, color.b, color.a}); }
    Ref<Texture> TextureOf(std::string_view property) const;
    void SetTexture(std::string_view property, Ref<Texture> texture);

    Color MainColor() const { return ColorOf(kColor); }
    void SetMainColor(Color color) { SetColor(kColor, color); }
    Ref<Texture> MainTexture() const { return TextureOf(kMainTexture); }
    void SetMainTexture(Ref<Texture> texture) { SetTexture(kMainTexture, std::move(texture)); }
    Vec4 Tiling() const { return VectorOf(kTiling); }
    void SetTiling(Vec4 scaleAndOffset) { SetVector(kTiling, scaleAndOffset); }

private:
    friend class Renderer;

    Shading shading_;
    /// One renderer's own copy, which is never shared with another.
    bool isPrivate_ = false;
};

}  // namespace tarvex::engine
