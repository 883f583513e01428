#include "core/util/error.h"
#include "platform/engine/render/picture.h"

/// The library that draws SVG forgets the gradients of a broken one.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libSDL2";
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        tarvex::engine::Picture::Decode({data, size}, "input");
    } catch (const tarvex::Exception&) {
    }
    return 0;
}
