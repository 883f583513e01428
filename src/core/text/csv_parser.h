#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "core/reflection/convert.h"
#include "core/util/hash_map.h"

namespace tarvex {

/// Maps the rows of a CSV text onto described objects: the header row names the field that each column fills.
/// Within one cell `fieldSplit` parts simple values, `objectSplit` parts records, and commas part a record's fields.
class CsvParser {
public:
    /// Whether one piece of text is a whole value of this type.
    static bool IsTypePrimitive(const Type& type);
    /// A list, an array or a simple value. Null for a map.
    static Value TextStreamToAny(std::string_view text, const Type& type, char fieldSplit, char objectSplit);
    /// Null unless the type is a list or an array.
    static Value TextStreamToList(std::string_view text, const Type& type, char fieldSplit, char objectSplit);
    /// A simple value, or a record whose fields take the pieces in the order of their description.
    static Value TextStreamToObject(std::string_view text, const Type& type, char fieldSplit);

    /// One object for each row below the header that is not empty. A cell that does not convert is logged and skipped.
    template <class T>
    static std::vector<Ref<T>> LoadCSVObjectList(std::string_view csv, int headerRow, int firstColumn, char fieldSplit,
                                                 char objectSplit) {
        std::vector<Ref<T>> objects;
        LoadRows(csv, TypeOf<T>(), nullptr, {headerRow, firstColumn, fieldSplit, objectSplit},
                 [&](const Value& object, const Value&) { objects.push_back(object.As<Ref<T>>()); });
        return objects;
    }

    /// The same by the column `keyName`. A row without a key is left out; a repeated key throws.
    template <class K, class V>
    static HashMap<K, Ref<V>> LoadCSVObjectMap(std::string_view csv, std::string_view keyName, int headerRow,
                                               int firstColumn, char fieldSplit, char objectSplit) {
        HashMap<K, Ref<V>> objects;
        LoadRows(csv, TypeOf<V>(), &KeyField(TypeOf<V>(), keyName), {headerRow, firstColumn, fieldSplit, objectSplit},
                 [&](const Value& object, const Value& key) {
                     if (!key.IsNull()) objects.Add(key.As<K>(), object.As<Ref<V>>());
                 });
        return objects;
    }

private:
    struct Layout {
        int headerRow;
        int firstColumn;
        char fieldSplit;
        char objectSplit;
    };
    using RowHandler = std::function<void(const Value& object, const Value& key)>;

    static const Member& KeyField(const Type& type, std::string_view name);
    static void LoadRows(std::string_view csv, const Type& type, const Member* keyField, const Layout& layout,
                         const RowHandler& onRow);
};

}  // namespace tarvex
