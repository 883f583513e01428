#pragma once

namespace tarvex::engine {

/// Describes the drawing classes, and adds the loaders of ".png", ".jpg", ".jpeg", ".svg", ".gltf", ".glb" and
/// ".material" files. The last is JSON:
///
///     {"shader": "Lit", "mainTexture": "grass", "color": [1, 0.9, 0.8], "tiling": [8, 8],
///      "wrap": "Repeat", "filter": "Trilinear"}
///
/// "wrap" and "filter" are set on the textures named. Any other key is a property: a texture's name, or up to four
/// numbers, of which the missing ones keep the shader's default.
void RegisterDrawing();

}  // namespace tarvex::engine
