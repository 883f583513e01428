#include "core/util/error.h"
#include "platform/engine/render/picture.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        tarvex::engine::Picture::Decode({data, size}, "input");
    } catch (const tarvex::Exception&) {
    }
    return 0;
}
