#pragma once

#include <string_view>

#include "core/util/bytes.h"
#include "platform/engine/render/mesh.h"

namespace tarvex::engine {

/// Reads the triangles of a .glb file, or of a .gltf file with embedded buffers; no other file is ever opened.
///
/// The file's scene becomes one geometry with a part for each primitive. Node transforms are applied, z is mirrored
/// into scene space, base colours go into the vertex colours, and missing normals are worked out. A skinned mesh stands
/// as its joints do. Textures are left to the renderer's materials. `name` appears in the error for a broken file.
Geometry ReadGltf(ByteView file, std::string_view name);

}  // namespace tarvex::engine
