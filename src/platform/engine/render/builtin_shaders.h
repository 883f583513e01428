#pragma once

#include <string_view>
#include <vector>

namespace tarvex::engine {

struct ShaderSource;

/// The names of the general shaders. All but the last three multiply "mainTexture" by the vertex colour, "color" and
/// "_clrBase". builtin_shaders.cpp also holds those that the interface and the models ask for by their own names.
namespace shaders {
inline constexpr std::string_view kUnlit = "Unlit";
inline constexpr std::string_view kLit = "Lit";
inline constexpr std::string_view kCutout = "Cutout";    ///< Lit and two-sided, with holes where alpha is under a half.
inline constexpr std::string_view kBlended = "Blended";  ///< Unlit and two-sided.
inline constexpr std::string_view kAdditive = "Additive";  ///< Unlit and two-sided.
inline constexpr std::string_view kOverlay = "Overlay";    ///< Blended, in front of whatever is drawn.
inline constexpr std::string_view kCopy = "Copy";          ///< Replaces whatever is drawn, alpha included.
/// Lit ground: "layer0" to "layer3", each repeated by its component of "layerTiling" and weighted by the red, green,
/// blue and remainder of "mainTexture" times the vertex colour.
inline constexpr std::string_view kTerrain = "Terrain";
/// Moving ripples on "color"; "waves" is their density, speed and steepness.
inline constexpr std::string_view kWater = "Water";
/// The mean of four samples, whose offsets in texels are the pairs in "taps01" and "taps23".
inline constexpr std::string_view kBlur = "Blur";
}  // namespace shaders

std::vector<ShaderSource> BuiltinShaders();

}  // namespace tarvex::engine
