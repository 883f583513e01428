/*
 * Parses the input as a table of caravans with 64-bit keys and the separators ';' and '|'. Text
 * that does not fit may throw an Exception.
 */
#include "core/text/csv_parser.h"
#include "core/util/bytes.h"
#include "support/caravan.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const MessageFactoryGenerator types = test::CaravanTypes();
    try {
        CsvParser::LoadCSVObjectMap<std::int64_t, test::Caravan>(AsText({data, size}), "Gold", 0, 0, ';', '|');
    } catch (const Exception&) {
    }
    return 0;
}
