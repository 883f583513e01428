#include "core/text/csv_parser.h"

#include <fmt/format.h>

#include "core/log/logger.h"
#include "core/reflection/containers.h"
#include "core/reflection/member.h"
#include "core/text/csv_table.h"
#include "core/text/parser.h"
#include "core/text/strings.h"

namespace tarvex {

namespace {

const Member* FindField(const Type& type, std::string_view name) {
    const Member* member = type.FindMember(name);
    return member && member->IsField() ? member : nullptr;
}

/// Returns the value that was stored, if any.
Value StoreCell(std::string_view text, const Value& object, const Member& field, char fieldSplit, char objectSplit) {
    try {
        Value value = CsvParser::TextStreamToAny(text, *field.ValueType(), fieldSplit, objectSplit);
        if (!value.IsNull()) field.Set(object, value);
        return value;
    } catch (const Exception& error) {
        LoggerFactory::GetLogger("CsvParser")->Error(error.what(), error);
        return {};
    }
}

}  // namespace

bool CsvParser::IsTypePrimitive(const Type& type) {
    const TypeKind kind = type.Kind();
    return type.IsPrimitive() || kind == TypeKind::Enumeration || kind == TypeKind::Text || kind == TypeKind::Any;
}

Value CsvParser::TextStreamToAny(std::string_view text, const Type& type, char fieldSplit, char objectSplit) {
    if (type.IsSequence()) return TextStreamToList(text, type, fieldSplit, objectSplit);
    return type.Kind() == TypeKind::Map ? Value() : Parser::StringToObject(text, type);
}

Value CsvParser::TextStreamToList(std::string_view text, const Type& type, char fieldSplit, char objectSplit) {
    if (!type.IsSequence()) return {};
    const Type& itemType = type.ElementType();
    const std::vector<std::string> pieces = Split(text, IsTypePrimitive(itemType) ? fieldSplit : objectSplit);
    const bool isArray = type.Kind() == TypeKind::Array;
    const Value length = static_cast<std::int32_t>(pieces.size());
    Value sequence = isArray ? type.Create({&length, 1}) : type.Create();
    const SequenceView items(sequence);
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        const Value item = TextStreamToObject(pieces[i], itemType, ',');
        if (!isArray)
            items.Add(item);
        else if (!item.IsNull())
            items.Set(i, item);
    }
    return sequence;
}

Value CsvParser::TextStreamToObject(std::string_view text, const Type& type, char fieldSplit) {
    if (IsTypePrimitive(type)) return Parser::StringToObject(text, type);
    if (type.Kind() != TypeKind::Class) return {};
    Value record = type.Create();
    const std::vector<std::string> pieces = Split(text, fieldSplit);
    int next = 0;
    for (const Member* field : type.Fields()) {
        Parser::StoreParsed(*field, record, Parser::StringToObject(At(pieces, next++), *field->ValueType()));
    }
    return record;
}

const Member& CsvParser::KeyField(const Type& type, std::string_view name) {
    const Member* field = FindField(type, name);
    if (!field) throw ArgumentException(fmt::format("keyName[{}] not found !", name));
    return *field;
}

void CsvParser::LoadRows(std::string_view csv, const Type& type, const Member* keyField, const Layout& layout,
                         const RowHandler& onRow) {
    CsvTable table;
    table.LoadFromText(csv);
    for (int row = layout.headerRow + 1; row < table.MaxRow(); ++row) {
        if (table.IsEmptyRow(row)) continue;
        const Value object = type.Create();
        Value key;
        for (int column = layout.firstColumn; column < table.GetColumnCount(row); ++column) {
            const Member* field = FindField(type, table.GetCell(column, layout.headerRow).value_or(""));
            if (!field) continue;
            Value stored =
                StoreCell(*table.GetCell(column, row), object, *field, layout.fieldSplit, layout.objectSplit);
            if (field == keyField) key = std::move(stored);
        }
        onRow(object, key);
    }
}

}  // namespace tarvex
