/*
 * Stores a material's values as a flat list of named properties, with the shader's defaults behind
 * the vectors and colours. Setters go through Shading::Set, which adds a missing entry; getters go
 * through Find and add nothing.
 */
#include "platform/engine/render/material.h"

#include <algorithm>

#include "core/reflection/describe.h"
#include "platform/engine/render/shader.h"
#include "platform/engine/render/texture.h"

namespace tarvex::engine {

const Shading::Property* Shading::Find(std::string_view name) const {
    const auto found = std::ranges::find(properties, name, &Property::name);
    return found == properties.end() ? nullptr : &*found;
}

Shading::Property& Shading::Set(std::string_view name) {
    const auto found = std::ranges::find(properties, name, &Property::name);
    // The reference points into the vector, so adding another property can invalidate it. A new
    // entry starts with a value of all ones and no texture.
    return found == properties.end() ? properties.emplace_back(Property{std::string(name)}) : *found;
}

void Material::Describe() {
    using T = Material;
    Class<T, Asset>("Engine.Material")
        .Constructor<std::string>()
        .Property("ShaderName", &T::ShaderName, &T::SetShaderName)
        .Property("MainColor", &T::MainColor, &T::SetMainColor)
        .Property("MainTexture", &T::MainTexture, &T::SetMainTexture)
        .Property("Tiling", &T::Tiling, &T::SetTiling)
        .Method("Copy", &T::Copy)
        .Method("VectorOf", &T::VectorOf)
        .Method("SetVector", &T::SetVector)
        .Method("ColorOf", &T::ColorOf)
        .Method("SetColor", &T::SetColor)
        .Method("TextureOf", &T::TextureOf)
        .Method("SetTexture", &T::SetTexture);
}

Material::Material(std::string_view shaderName) : shading_{&Shader::Named(shaderName)} {}

Ref<Material> Material::Copy() const {
    Ref<Material> copy = MakeRef<Material>(ShaderName());
    copy->SetName(Name());
    // Brings over all properties, even those that the shader does not know. `isPrivate_` is not
    // copied and stays false in the copy.
    copy->shading_ = shading_;
    return copy;
}

const std::string& Material::ShaderName() const {
    return shading_.shader->Name();
}

void Material::SetShaderName(const std::string& name) {
    // If Named throws, nothing has been assigned yet and the old shader stays.
    shading_.shader = &Shader::Named(name);
}

Vec4 Material::VectorOf(std::string_view property) const {
    const Shading::Property* set = shading_.Find(property);
    // An entry in the material wins over the shader's default.
    return set ? set->value : shading_.shader->DefaultOf(property);
}

Color Material::ColorOf(std::string_view property) const {
    const Vec4 value = VectorOf(property);
    return {value.x, value.y, value.z, value.w};
}

Ref<Texture> Material::TextureOf(std::string_view property) const {
    const Shading::Property* set = shading_.Find(property);
    // Unlike a vector, a texture that was not set has no default here and comes back as null.
    return set ? set->texture : nullptr;
}

void Material::SetTexture(std::string_view property, Ref<Texture> texture) {
    shading_.Set(property).texture = std::move(texture);
}

}  // namespace tarvex::engine
