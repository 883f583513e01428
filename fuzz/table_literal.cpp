/*
 * Parses the input as a table literal, then reads it as items, as entries by key, and as a number
 * under a fixed key.
 */
#include "game/data/table_literal.h"

#include "core/reflection/convert.h"
#include "core/util/bytes.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* input, std::size_t size) {
    data::TableLiteral::Describe();
    try {
        const Ref<data::TableLiteral> table = data::TableLiteral::Parse(AsText({input, size}));
        table->Items();
        for (const auto& [key, value] : table->Entries()) table->GetText(key);
        table->GetInt("level");
    } catch (const Exception&) {
    }
    return 0;
}
