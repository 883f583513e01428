/*
 * Builds the list of built-in shaders, pairing fragment snippets with the state they are drawn in.
 * Each snippet defines Shade() and relies on the surrounding shader for names such as Tinted(),
 * Light() and uv. Solid, Sheet and Flat choose blending, culling and depth testing, while Lit and
 * WithDefaults add to a finished source, so they can be nested around the others.
 */
#include "platform/engine/render/builtin_shaders.h"

#include "platform/engine/render/shader.h"

namespace tarvex::engine {
namespace {

constexpr const char* kTextured = "vec4 Shade() { return Tinted(); }";
constexpr const char* kTexturedGrey = "vec4 Shade() { return Grey(Tinted()); }";
constexpr const char* kPlain = "vec4 Shade() { return Tint(); }";
// Alpha is fixed at 1, so the texture's alpha has no effect.
constexpr const char* kSolid = "vec4 Shade() { return vec4(Tinted().rgb, 1.0); }";
constexpr const char* kLit = "vec4 Shade() { return vec4(Tinted().rgb * Light(normalize(worldNormal)), 1.0); }";

// A mask is a grey picture or an alpha-only one; red times alpha reads both.
const std::string kMasked = R"(
uniform sampler2D _MaskTex;
vec4 Masked() {
    vec4 mask = texture(_MaskTex, uv);
    return vec4(texture(mainTexture, uv).rgb, mask.r * mask.a) * Tint();
})";

// Pixels below half alpha are dropped and the rest are fully opaque, so no blending is needed.
// Back faces turn the normal round to be lit from their own side.
constexpr const char* kCutout = R"(
vec4 Shade() {
    vec4 c = Tinted();
    if (c.a < 0.5) discard;
    return vec4(c.rgb * Light(normalize(gl_FrontFacing ? worldNormal : -worldNormal)), 1.0);
})";

// Red, green and blue are the shares of layers 0 to 2, and layer 3 gets what is left: (0.5, 0.25,
// 0) leaves it 0.25. Shares that add up to more than 1 are scaled down, so (1, 1, 0) becomes half
// and half. As the sum is at least 1 for shares that are not negative, the division never meets
// zero.
constexpr const char* kTerrain = R"(
uniform sampler2D layer0, layer1, layer2, layer3;
uniform vec4 layerTiling;
vec4 Shade() {
    vec3 share = texture(mainTexture, meshUv).rgb * vertexColor.rgb;
    vec4 weight = vec4(share, max(1.0 - share.r - share.g - share.b, 0.0));
    weight /= dot(weight, vec4(1.0));
    vec3 ground = weight.x * texture(layer0, uv * layerTiling.x).rgb + weight.y * texture(layer1, uv * layerTiling.y).rgb +
                  weight.z * texture(layer2, uv * layerTiling.z).rgb + weight.w * texture(layer3, uv * layerTiling.w).rgb;
    return vec4(ground * color.rgb * u_tint.rgb * Light(normalize(worldNormal)), 1.0);
})";

// In `waves`, x scales the pattern, y sets its speed and z its steepness; w is not read. The cube
// in `grazing` keeps the sky's reflection for flat viewing angles: at a dot product of 0.5 it
// mixes in only 0.125, and edge-on it takes over fully.
constexpr const char* kWater = R"(
uniform vec4 waves;
vec4 Shade() {
    vec2 p = worldPosition.xz * waves.x;
    float t = seconds * waves.y;
    vec2 slope = vec2(cos(p.x + t + sin(p.y * 0.7)), cos(p.y * 1.3 - t + sin(p.x * 0.6)));
    slope += 0.5 * cos(vec2(p.x + p.y, p.y - p.x) * 1.9 + t * 1.7);
    vec3 normal = normalize(vec3(slope.x * waves.z, 1.0, slope.y * waves.z));
    vec3 toEye = normalize(eyePosition - worldPosition);
    float grazing = pow(1.0 - clamp(dot(normal, toEye), 0.0, 1.0), 3.0);
    float glint = pow(max(dot(normal, normalize(toEye + toLight)), 0.0), 96.0);
    vec4 body = texture(mainTexture, uv + slope * 0.01) * Tint();
    return vec4(mix(body.rgb * Light(normal), skyColor * 1.6, grazing) + lightColor * glint, 1.0);
})";

// Averages four samples. The offsets are in texels, hence the division by the texture's size, and
// each uniform holds two of them.
constexpr const char* kBlur = R"(
uniform vec4 taps01, taps23;
vec4 Tap(vec2 offset) { return texture(mainTexture, uv + offset / vec2(textureSize(mainTexture, 0))); }
vec4 Shade() { return (Tap(taps01.xy) + Tap(taps01.zw) + Tap(taps23.xy) + Tap(taps23.zw)) * 0.25; })";

// Leaves blending, sides and depth testing at the defaults of ShaderSource.
ShaderSource Solid(std::string_view name, std::string fragment) {
    return {std::string(name), std::move(fragment)};
}

/// Two-sided, and hidden by solid things in front of it.
ShaderSource Sheet(std::string_view name, std::string fragment, Blending blending = Blending::Alpha) {
    return {.name = std::string(name), .fragment = std::move(fragment), .blending = blending, .twoSided = true};
}

/// Two-sided, and never hidden.
ShaderSource Flat(std::string_view name, std::string fragment, Blending blending = Blending::Alpha) {
    ShaderSource source = Sheet(name, std::move(fragment), blending);
    source.depthTest = false;
    return source;
}

// Goes with the snippets that call Light().
ShaderSource Lit(ShaderSource source) {
    source.lit = true;
    return source;
}

ShaderSource WithDefaults(ShaderSource source, std::vector<ShaderSource::Default> defaults) {
    // Replaces the whole list, so a second call would drop the first one's values.
    source.defaults = std::move(defaults);
    return source;
}

}  // namespace

// The copy and blur shaders are opaque, so they replace what the target holds instead of mixing
// with it. The cutout is a sheet for its two sides, but opaque because its snippet discards pixels
// itself. The default blur taps are the four diagonal neighbours, one texel away.
std::vector<ShaderSource> BuiltinShaders() {
    return {
        Solid(shaders::kUnlit, kSolid),
        Lit(Solid(shaders::kLit, kLit)),
        Lit(Solid(shaders::kTerrain, kTerrain)),
        Lit(Sheet(shaders::kCutout, kCutout, Blending::Opaque)),
        Sheet(shaders::kBlended, kTextured),
        Sheet(shaders::kAdditive, kTextured, Blending::Additive),
        WithDefaults(Lit(Solid(shaders::kWater, kWater)),
                     {{"color", {0.15f, 0.42f, 0.55f, 1}}, {"waves", {2, 1.5f, 0.12f, 0}}}),
        Flat(shaders::kOverlay, kTextured),
        Flat(shaders::kCopy, kTextured, Blending::Opaque),
        WithDefaults(Flat(shaders::kBlur, kBlur, Blending::Opaque),
                     {{"taps01", {-1, -1, -1, 1}}, {"taps23", {1, 1, 1, -1}}}),

        Flat("iPhone/VxUI_Image", kTextured),
        Flat("iPhone/VxUI_ImageGray", kTexturedGrey),
        Flat("iPhone/VxUI_ImageMask", kMasked + "vec4 Shade() { return Masked(); }"),
        Flat("iPhone/VxUI_ImageMaskGray", kMasked + "vec4 Shade() { return Grey(Masked()); }"),
        Flat("iPhone/VxUI_Text", kTextured),
        Flat("iPhone/VxUI_TextGray", kTexturedGrey),
        Flat("iPhone/VxUI_Shape", kPlain),
        Sheet("iPhone/SimpleTransparent", kTextured),
        Sheet("Lines/Colored Blended", kPlain),
    };
}

}  // namespace tarvex::engine
