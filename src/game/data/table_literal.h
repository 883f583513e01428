#pragma once

#include <string>
#include <string_view>

#include "core/reflection/value.h"
#include "core/util/hash_map.h"

namespace tarvex::lua {
class LuaState;
}

namespace tarvex::data {

/// A table that the server sent as text in Lua's syntax: `{level = 3, gems = {{intValue = 1}}, ["a b"] = 'c'}`.
/// The text is only ever read as data. Values are flags, doubles, texts and further tables; a nil field is absent.
class TableLiteral final : public ForeignTable {
public:
    static constexpr int kMaxDepth = 64;

    /// Any one literal, null for `nil`. Throws `FormatException`, which quotes the text, for everything else.
    static Value ParseValue(std::string_view text);
    /// The same, but it must be a table.
    static Ref<TableLiteral> Parse(std::string_view text);
    /// Empty when the value is of another kind.
    static Ref<TableLiteral> From(const Value& value);
    /// A parsed value as scripts want it: tables become new Lua tables, the rest stays.
    static Value ToLua(const Value& value, lua::LuaState& state);

    /// Null when absent. A key is a text, a flag or a number of any type.
    Value Get(const Value& key) const;
    /// Empty when the field is of another kind.
    Ref<TableLiteral> GetTable(const Value& key) const { return From(Get(key)); }
    /// The text form of a field; empty when absent.
    std::string GetText(const Value& key) const;
    /// A number without a fraction, or a text of digits. Throws `FormatException`, which names the key, for anything
    /// else and beyond 32 bits.
    int32_t GetInt(const Value& key) const;
    /// The same, from 0 to 255.
    uint8_t GetByte(const Value& key) const;
    /// Null removes the field.
    void Set(const Value& key, const Value& value);

    /// How many of the keys 1, 2, 3... there are without a gap.
    int Length() const;
    std::vector<Value> Items() const override;
    /// In the order of the text.
    std::vector<std::pair<Value, Value>> Entries() const override;

    static void Describe();

private:
    struct KeyHash {
        size_t operator()(const Value& key) const;
    };

    HashMap<Value, Value, KeyHash> fields_;
};

}  // namespace tarvex::data
