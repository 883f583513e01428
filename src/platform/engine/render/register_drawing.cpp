/*
 * Makes the drawing classes known to reflection and ties file suffixes to the loaders that turn
 * bytes into textures, meshes and materials. RegisterDrawing does both in one call. A material
 * file is read by walking its JSON keys: a string names a texture that is fetched as a dependency
 * of the file, and a list of numbers is laid over the vector the material already has. Errors from
 * the JSON library leave LoadMaterial as FormatException.
 */
#include "platform/engine/render/register_drawing.h"

#include <nlohmann/json.hpp>

#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/assets/fields.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/gltf.h"
#include "platform/engine/render/light.h"
#include "platform/engine/render/light_mapped.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/mesh_renderer.h"
#include "platform/engine/render/particles.h"
#include "platform/engine/render/render_settings.h"
#include "platform/engine/render/render_texture.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/render/sprite_renderer.h"
#include "platform/engine/render/trail.h"

namespace tarvex::engine {
namespace {

Ref<Asset> LoadTexture(const AssetFile& file) {
    return Texture::Decode(file.bytes, file.path);
}

Ref<Asset> LoadMesh(const AssetFile& file) {
    return MakeRef<Mesh>(ReadGltf(file.bytes, file.path));
}

template <class E>
E EnumeratorNamed(const Json& name) {
    // A value that is not a string makes get() throw a JSON exception, which LoadMaterial turns
    // into a FormatException.
    const Type::Enumerator* found = TypeOf<E>().FindEnumerator(name.get<std::string>());
    if (!found) throw FormatException(name.dump() + " is no " + TypeOf<E>().FullName());
    return static_cast<E>(found->value);
}

Ref<Texture> SampledTexture(const AssetFile& file, const Json& material, const std::string& name) {
    Ref<Texture> texture = file.Dependency<Texture>(name);
    // Both settings come from the top level of the material, so every texture it names gets the
    // same wrap and filter.
    if (material.contains("wrap")) texture->SetWrap(EnumeratorNamed<TextureWrap>(material["wrap"]));
    if (material.contains("filter")) texture->SetFilter(EnumeratorNamed<TextureFilter>(material["filter"]));
    return texture;
}

// Replaces the leading components and keeps the rest: [8, 8] over (1, 1, 0, 0) gives (8, 8, 0, 0),
// and an empty list changes nothing.
Vec4 Overwritten(Vec4 vector, const std::vector<float>& numbers) {
    // Must come before the loop, which would otherwise write past the vector's fourth component.
    if (Count(numbers) > Vec4::length()) throw FormatException("A property has more than four numbers");
    for (int i = 0; i < Count(numbers); ++i) vector[i] = numbers[i];
    return vector;
}

// The try block spans the whole body, so malformed text and values of the wrong type end in the
// same handler.
Ref<Asset> LoadMaterial(const AssetFile& file) try {
    const Json json = ParseJson(file.bytes);
    Ref<Material> material = MakeRef<Material>(json.value("shader", std::string(shaders::kLit)));
    for (const auto& [key, value] : json.items()) {
        // These keys are not properties: the shader was chosen above, and SampledTexture reads the
        // other two for each texture.
        if (key == "shader" || key == "wrap" || key == "filter") continue;
        if (value.is_string())
            material->SetTexture(key, SampledTexture(file, json, value.get<std::string>()));
        else
            material->SetVector(key, Overwritten(material->VectorOf(key), value.get<std::vector<float>>()));
    }
    return material;
} catch (const Json::exception& error) {
    throw FormatException(error.what());
}

void DescribeRect() {
    Class<Rect>("Engine.Rect")
        .Constructor<float, float, float, float>()
        .Field("x", &Rect::x)
        .Field("y", &Rect::y)
        .Field("width", &Rect::width)
        .Field("height", &Rect::height);
}

}  // namespace

void RegisterDrawing() {
    DescribeRect();
    Screen::Describe();
    // Texture goes before RenderTexture, whose description names it as its base.
    Texture::Describe();
    RenderTexture::Describe();
    Material::Describe();
    Mesh::Describe();
    Camera::Describe();
    Light::Describe();
    RenderSettings::Describe();
    LightMapped::Describe();
    BakedLight::Describe();
    Renderer::Describe();
    MeshRenderer::Describe();
    SpriteRenderer::Describe();
    Particles::Describe();
    Trail::Describe();

    for (const char* suffix : {".png", ".jpg", ".jpeg", ".svg"}) AssetLoaders::Add(suffix, LoadTexture);
    for (const char* suffix : {".gltf", ".glb"}) AssetLoaders::Add(suffix, LoadMesh);
    AssetLoaders::Add(".material", LoadMaterial);
}

}  // namespace tarvex::engine
