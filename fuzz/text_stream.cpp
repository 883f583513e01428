/*
 * Reads the input as message text through GetExtAny, with the caravan types at hand for it.
 */
#include "core/io/text_stream.h"

#include "support/caravan.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const MessageFactoryGenerator types = test::CaravanTypes();
    try {
        TextInputStream(AsText({data, size}), &types).GetExtAny();
    } catch (const Exception&) {
    }
    return 0;
}
