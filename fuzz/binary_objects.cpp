/*
 * Decodes the input as an object of the caravan types and clones the result, so that odd but
 * readable objects are copied too.
 */
#include "core/io/io_util.h"
#include "support/caravan.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const MessageFactoryGenerator types = test::CaravanTypes();
    try {
        IOUtil::Clone(&types, IOUtil::BinToObjectAny(&types, {data, size}).get());
    } catch (const Exception&) {
    }
    return 0;
}
