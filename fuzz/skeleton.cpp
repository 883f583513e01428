/*
 * Builds a rig from the input, then asks for the pose of each bone and the color of each piece at
 * 0.25 in the clip "idle". An input that the rig refuses by an exception ends there.
 */
#include "platform/engine/assets/asset_loaders.h"
#include "platform/engine/assets/resources.h"
#include "platform/skeleton/rig.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        const skeleton::Rig rig(engine::AssetFile{engine::Resources::Instance(), "a.skeleton", {data, size}});
        const skeleton::Rig::Clip* clip = rig.FindClip("idle");
        for (size_t bone = 0; bone < rig.Bones().size(); ++bone) rig.PoseOf(bone, clip, 0.25f);
        for (size_t piece = 0; piece < rig.Pieces().size(); ++piece) rig.ColorOf(piece, clip, 0.25f);
    } catch (const Exception&) {
    }
    return 0;
}
