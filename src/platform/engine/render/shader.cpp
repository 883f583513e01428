/*
 * Builds GPU programs from named shader sources and sets the GPU up to draw with them. A source
 * brings only its Shade() function, which is wrapped in a common vertex stage and fragment
 * prelude. For each draw, Use works out which features apply, links the program for that set if it
 * does not exist yet, and then sets pipeline state, material properties and the engine's own
 * uniforms. The programs are kept in the shader, one for each set of features.
 */
#include "platform/engine/render/shader.h"

#include <deque>

#include <GLES3/gl3.h>
#include <fmt/format.h>
#include <glm/mat3x3.hpp>
#include <glm/matrix.hpp>

#include "core/util/error.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/gpu.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/render_settings.h"
#include "platform/engine/render/texture.h"

namespace tarvex::engine {
namespace {

// The line break at the start matters: it ends the last #define of the head that Link puts in
// front.
constexpr const char* kVertexStage = R"(
layout(location = 0) in vec3 a_position;
layout(location = 1) in vec2 a_uv;
layout(location = 2) in vec4 a_color;
layout(location = 3) in vec3 a_normal;
uniform mat4 u_model, u_viewProjection;
uniform mat3 u_normalMatrix;
uniform vec4 tiling;
out vec2 uv, meshUv;
out vec4 vertexColor;
out vec3 worldPosition, worldNormal;
#if LIGHT_MAPPED
layout(location = 4) in vec2 a_lightMapUv;
uniform vec4 lightMapTiling;
out vec2 lightMapUv;
#endif
void main() {
#if LIGHT_MAPPED
    lightMapUv = a_lightMapUv * lightMapTiling.xy + lightMapTiling.zw;
#endif
    vec4 world = u_model * vec4(a_position, 1.0);
    gl_Position = u_viewProjection * world;
    worldPosition = world.xyz;
    worldNormal = u_normalMatrix * a_normal;
    meshUv = a_uv;
    uv = a_uv * tiling.xy + tiling.zw;
    vertexColor = a_color;
})";

// What every shader's Shade() may use.
constexpr const char* kFragmentPrelude = R"(
precision highp float;
in vec2 uv, meshUv;
in vec4 vertexColor;
in vec3 worldPosition, worldNormal;
uniform sampler2D mainTexture;
uniform vec4 color, _clrBase, u_tint;
uniform vec4 u_environment[5];
#define toLight u_environment[0].xyz
#define lightColor u_environment[1].rgb
#define skyColor u_environment[2].rgb
#define groundColor u_environment[3].rgb
#define eyePosition u_environment[4].xyz
#define seconds u_environment[4].w
out vec4 o_color;
vec4 Tint() { return vertexColor * color * _clrBase * u_tint; }
vec4 Tinted() { return texture(mainTexture, uv) * Tint(); }
vec4 Grey(vec4 c) { return vec4(vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), c.a); }
#if LIGHT_MAPPED
in vec2 lightMapUv;
uniform sampler2D lightMap;
vec3 BakedLight() { return 2.0 * texture(lightMap, lightMapUv).rgb; }
#else
vec3 BakedLight() { return vec3(1.0); }
#endif
vec3 Light(vec3 normal) {
    vec3 around = mix(groundColor, skyColor, normal.y * 0.5 + 0.5);
    return (around + lightColor * max(dot(normal, toLight), 0.0)) * BakedLight();
}
#if FOGGED
uniform vec4 u_fog[2];
vec4 Fogged(vec4 c) {
    float d = distance(eyePosition, worldPosition);
    vec4 k = u_fog[1];
    float left = clamp(k.x + k.y * d, 0.0, 1.0) * exp(-k.z * d - k.w * d * d);
    return vec4(mix(u_fog[0].rgb, clamp(c.rgb, 0.0, 1.0), min(left, 1.0)), c.a);
}
#else
vec4 Fogged(vec4 c) { return c; }
#endif
vec4 Shade();
void main() { o_color = Fogged(Shade()); }
#line 1
)";

// Uniforms with this prefix are set by the engine; FindProperties takes the others for material
// properties.
constexpr std::string_view kEnginePrefix = "u_";
constexpr int kMaxLogLength = 1024;
constexpr int kMaxNameLength = 128;

// A deque does not move its elements when it grows at the end, so the pointers and references that
// Find and Add hand out stay valid.
std::deque<Shader>& Shaders() {
    static std::deque<Shader> shaders = [] {
        std::deque<Shader> builtin;
        for (ShaderSource& source : BuiltinShaders()) builtin.emplace_back(std::move(source));
        return builtin;
    }();
    return shaders;
}

/// Returns the compiler's complaints, if it failed.
std::string AttachStage(GLuint program, GLenum kind, const std::string& source) {
    const GLuint stage = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(stage, 1, &text, nullptr);
    glCompileShader(stage);
    GLint compiled = GL_FALSE;
    glGetShaderiv(stage, GL_COMPILE_STATUS, &compiled);
    // Stays empty when the stage compiles, so an empty result means success. Longer logs are cut
    // to fit.
    char log[kMaxLogLength] = "";
    if (!compiled) glGetShaderInfoLog(stage, kMaxLogLength, nullptr, log);
    glAttachShader(program, stage);
    // GL only marks an attached stage for deletion and frees it once no program holds it.
    glDeleteShader(stage);
    return log;
}

void Switch(GLenum feature, bool on) {
    on ? glEnable(feature) : glDisable(feature);
}

/// Turns normals as the inverse transpose does, but stays finite for a transform that flattens.
glm::mat3 NormalMatrix(const glm::mat3& m, bool mirrored) {
    // The cofactors are the inverse transpose times the determinant, found without a division.
    // Scaling x by 2 gives the diagonal (1, 2, 2), which is (0.5, 1, 1) doubled. Directions are
    // right but lengths are not kept. A mirroring transform has a negative determinant, so the
    // sign is turned back to keep normals from pointing inwards.
    const glm::mat3 cofactors(glm::cross(m[1], m[2]), glm::cross(m[2], m[0]), glm::cross(m[0], m[1]));
    return mirrored ? -cofactors : cofactors;
}

Vec4 Rgb(Color color) {
    return {color.r, color.g, color.b, 0};
}

/// One formula serves all modes: (x + y d) e ^ -(z d + w d^2) of a surface's colour is left at the distance d.
Vec4 CoefficientsOf(const Fog& fog) {
    // Keeps the division below finite when the end is at or before the start; the fog then closes
    // within this distance.
    constexpr float kThinnestLayer = 1e-3f;
    if (fog.mode == FogMode::Exponential) return {1, 0, fog.density, 0};
    if (fog.mode == FogMode::ExponentialSquared) return {1, 0, 0, fog.density * fog.density};
    // A start of 20 and an end of 100 give x = 1.25 and y = -0.0125: all of the colour is left at
    // 20, half at 60 and none at 100. Nearer than the start the result exceeds 1, and the fragment
    // stage clamps it.
    const float depth = std::max(fog.end - fog.start, kThinnestLayer);
    return {fog.end / depth, -1 / depth, 0, 0};
}

}  // namespace

const Shader* Shader::Find(std::string_view name) {
    for (const Shader& shader : Shaders())
        if (shader.Name() == name) return &shader;
    return nullptr;
}

const Shader& Shader::Named(std::string_view name) {
    if (const Shader* shader = Find(name)) return *shader;
    throw ArgumentException(fmt::format("There is no shader named {}", name));
}

const Shader& Shader::Add(ShaderSource source) {
    // If the name is taken, the new source is dropped even when it differs.
    const Shader* existing = Find(source.name);
    return existing ? *existing : Shaders().emplace_back(std::move(source));
}

bool Shader::Equals(const Shader& other) const {
    // The name is left out, so shaders with different names can be equal. Defaults are compared in
    // order; the same ones listed differently count as unequal.
    const auto looks = [](const ShaderSource& s) {
        return std::tie(s.fragment, s.blending, s.twoSided, s.depthTest, s.defaults, s.lit);
    };
    return looks(source_) == looks(other.source_);
}

Vec4 Shader::DefaultOf(std::string_view property) const {
    for (const auto& entry : source_.defaults)
        if (entry.property == property) return entry.value;
    // Tiling holds a scale in xy and an offset in zw, so its neutral value is not white.
    return property == Material::kTiling ? Vec4(1, 1, 0, 0) : Vec4(1);
}

unsigned Shader::FeaturesFor(const Shading& shading) const {
    // An unlit shader thus only ever needs the program at index 0.
    if (!source_.lit) return 0;
    unsigned features = 0;
    if (RenderSettings::Instance().fog.enabled) features |= kFogged;
    if (shading.Find(kLightMap)) features |= kLightMapped;
    return features;
}

void Shader::Link(Program& program, unsigned features) const {
    const GLuint id = program.handle.Get();
    // GLSL ES wants #version on the very first line. The masked bits are written as they are, so
    // LIGHT_MAPPED becomes 0 or 2, which serves because #if accepts any value but zero.
    const std::string head = fmt::format("#version 300 es\n#define FOGGED {}\n#define LIGHT_MAPPED {}",
                                         features & kFogged, features & kLightMapped);
    // A failed stage is not handled here: it makes the link fail, and the complaints of both
    // stages are then reported together.
    std::string complaints = AttachStage(id, GL_VERTEX_SHADER, head + kVertexStage);
    complaints += AttachStage(id, GL_FRAGMENT_SHADER, head + kFragmentPrelude + source_.fragment);
    glLinkProgram(id);
    GLint linked = GL_FALSE;
    glGetProgramiv(id, GL_LINK_STATUS, &linked);
    if (!linked) {
        char log[kMaxLogLength] = "";
        glGetProgramInfoLog(id, kMaxLogLength, nullptr, log);
        // Drops the failed program, so that the next Use links again instead of drawing with it.
        program.handle.Reset();
        throw FormatException(fmt::format("The shader {} does not compile: {}{}", Name(), complaints, log));
    }
    // A uniform that the linked program does not use has the location -1. GL ignores values sent
    // there, and Use checks for it where that saves work.
    program.model = glGetUniformLocation(id, "u_model");
    program.viewProjection = glGetUniformLocation(id, "u_viewProjection");
    program.normalMatrix = glGetUniformLocation(id, "u_normalMatrix");
    program.tint = glGetUniformLocation(id, "u_tint");
    program.environment = glGetUniformLocation(id, "u_environment");
    program.fog = glGetUniformLocation(id, "u_fog");
    FindProperties(program);
}

void Shader::FindProperties(Program& program) const {
    const GLuint id = program.handle.Get();
    program.properties.clear();
    GLint count = 0;
    glGetProgramiv(id, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        char name[kMaxNameLength] = "";
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(id, i, kMaxNameLength, nullptr, &size, &type, name);
        if (std::string_view(name).starts_with(kEnginePrefix)) continue;
        // Whatever is not a sampler2D is later set as a vec4. The default is looked up once, here,
        // and kept with the program.
        program.properties.push_back({name, glGetUniformLocation(id, name), type == GL_SAMPLER_2D, DefaultOf(name)});
    }
}

void Shader::Use(const Shading& shading, const Placement& placement) const {
    const unsigned features = FeaturesFor(shading);
    // The feature bits are the index: 0 is plain, 1 fogged, 2 light mapped and 3 both.
    Program& program = programs_[features];
    if (!program.handle.Exists()) Link(program, features);
    // Has to precede the uniform calls, which act on the program in use.
    glUseProgram(program.handle.Get());

    const glm::mat3 linear(placement.model);
    // A negative determinant means that the transform mirrors, which reverses the winding of
    // triangles and the sign of the cofactors.
    const bool mirrored = glm::determinant(linear) < 0;
    SetPipelineState(mirrored);
    SetProperties(program, shading);

    glUniformMatrix4fv(program.model, 1, GL_FALSE, &placement.model[0][0]);
    glUniformMatrix4fv(program.viewProjection, 1, GL_FALSE, &placement.viewProjection[0][0]);
    glUniform4f(program.tint, placement.tint.r, placement.tint.g, placement.tint.b, placement.tint.a);
    if (program.normalMatrix >= 0) {
        const glm::mat3 normalMatrix = NormalMatrix(linear, mirrored);
        glUniformMatrix3fv(program.normalMatrix, 1, GL_FALSE, &normalMatrix[0][0]);
    }
    if (program.environment >= 0) {
        const Lighting& light = placement.lighting;
        // The order must match the u_environment defines in the fragment prelude. The direction is
        // negated because toLight points from the surface to the light, and the time travels in
        // the spare fourth component of the eye position.
        const Vec4 environment[] = {Vec4(-light.direction, 0), Rgb(light.color), Rgb(light.sky), Rgb(light.ground),
                                    Vec4(placement.eye, placement.seconds)};
        glUniform4fv(program.environment, std::size(environment), &environment[0].x);
    }
    if (program.fog >= 0) {
        const Fog& fog = RenderSettings::Instance().fog;
        // Fogged() reads the colour from the first entry and the coefficients from the second.
        const Vec4 values[] = {Rgb(fog.color), CoefficientsOf(fog)};
        glUniform4fv(program.fog, std::size(values), &values[0].x);
    }
}

// Counts the textures that come before the main one, just as SetProperties numbers its units; the
// two must stay in step. With the properties color, lightMap and mainTexture the unit is 1. The
// shading has to lead to the same features as in the last Use. A program without a main texture
// ends on the unit after its last one.
void Shader::SelectMainTexture(const Shading& shading) const {
    int unit = 0;
    for (const Property& property : programs_[FeaturesFor(shading)].properties) {
        if (property.name == Material::kMainTexture) break;
        unit += property.isTexture;
    }
    glActiveTexture(GL_TEXTURE0 + unit);
}

void Shader::Bind(Texture& texture) {
    texture.Bind();
}

void Shader::SetPipelineState(bool mirrored) const {
    Switch(GL_DEPTH_TEST, source_.depthTest);
    // Blended surfaces are still tested against depth but do not write it, so they do not hide
    // what is drawn after them.
    glDepthMask(IsOpaque());
    Switch(GL_CULL_FACE, !source_.twoSided);
    // Mirrored triangles wind the other way; without the switch, culling would remove their front
    // sides.
    glFrontFace(mirrored ? GL_CW : GL_CCW);
    Switch(GL_BLEND, !IsOpaque());
    // Colour is weighted by its alpha and laid over or added to what is there. The alpha channel
    // has its own factors, so that coverage builds up: 0.5 over 0.5 gives 0.5 + 0.5 * 0.5 = 0.75.
    glBlendFuncSeparate(GL_SRC_ALPHA, source_.blending == Blending::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
                        GL_ONE_MINUS_SRC_ALPHA);
}

void Shader::SetProperties(const Program& program, const Shading& shading) {
    int unit = 0;
    for (const Property& property : program.properties) {
        const Shading::Property* set = shading.Find(property.name);
        if (!property.isTexture) {
            // A property that the shading lacks is sent its default, since a uniform otherwise
            // keeps the value from the previous draw.
            glUniform4fv(property.location, 1, set ? &set->value.x : &property.fallback.x);
            continue;
        }
        // The unit is chosen first because binding acts on the active one. A texture that is not
        // set is replaced by white, which leaves a colour multiplied by it unchanged.
        glActiveTexture(GL_TEXTURE0 + unit);
        (set && set->texture ? *set->texture : Gpu::Current().White()).Bind();
        // Only textures advance the unit; vectors take none.
        glUniform1i(property.location, unit++);
    }
}

}  // namespace tarvex::engine
