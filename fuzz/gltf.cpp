/*
 * Reads the input as glTF and builds a mesh from it, so the geometry is used too.
 */
#include "platform/engine/render/gltf.h"

#include "core/util/error.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        const tarvex::engine::Mesh mesh(tarvex::engine::ReadGltf({data, size}, "input"));
    } catch (const tarvex::Exception&) {
    }
    return 0;
}
