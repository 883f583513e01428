/*
 * Turns one SQLite column into a field's type. `Column::ReadAs` calls `ReadValue` with the typed
 * field, so overload resolution picks the conversion, and a field type that fits no overload fails
 * to compile.
 */
#include "game/data/db/row_class.h"

namespace tarvex::data {

using Reader = app::SqliteDataReader;

void ReadValue(const Reader& reader, int column, std::string& value) {
    value = reader.GetText(column);
}

void ReadValue(const Reader& reader, int column, int32_t& value) {
    value = reader.GetInt32(column);
}

void ReadValue(const Reader& reader, int column, int64_t& value) {
    value = reader.GetInt64(column);
}

// Only the low eight bits are kept: 300 becomes 44.
void ReadValue(const Reader& reader, int column, uint8_t& value) {
    value = static_cast<uint8_t>(reader.GetInt32(column));
}

void ReadValue(const Reader& reader, int column, bool& value) {
    value = reader.GetInt32(column) != 0;
}

void ReadValue(const Reader& reader, int column, float& value) {
    value = static_cast<float>(reader.GetDouble(column));
}

void ReadValue(const Reader& reader, int column, double& value) {
    value = reader.GetDouble(column);
}

}  // namespace tarvex::data
