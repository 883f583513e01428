// Makes an image of the input, as a plain and as a compressed texture container.

#include "core/util/error.h"
#include "ui/render/graphics/kiln_image.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    for (const char* name : {"input.v3z", "input.g3z"}) {
        try {
            const ui::KilnImage image(ByteView(data, size), name);
        } catch (const Exception&) {
        }
    }
    return 0;
}
