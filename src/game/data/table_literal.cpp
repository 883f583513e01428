#include "game/data/table_literal.h"

#include <charconv>
#include <cmath>

#include <fmt/format.h>

#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/util/numbers.h"
#include "platform/lua/lua_state.h"

namespace tarvex::data {

namespace {

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

bool IsNameCharacter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' || IsDigit(c);
}

bool Is(const Value& value, TypeKind kind) {
    return !value.IsNull() && value.GetType().Kind() == kind;
}

/// As in Lua, 1 and 1.0 are one key.
Value NormalKey(const Value& key) {
    return Is(key, TypeKind::Integer) || Is(key, TypeKind::Real) ? Value(key.Real() + 0.0) : key;
}

class LiteralReader {
public:
    explicit LiteralReader(std::string_view text) : text_(text) {}

    Value ReadWhole() {
        const Value value = ReadValue(0);
        SkipSpace();
        if (at_ < text_.size()) Fail("the end");
        return value;
    }

    [[noreturn]] void Fail(std::string_view expected) const {
        constexpr size_t kMaxQuoted = 200;
        throw FormatException(
            fmt::format("Malformed table literal, expected {} at {}: {}", expected, at_, text_.substr(0, kMaxQuoted)));
    }

private:
    char Peek() const { return at_ < text_.size() ? text_[at_] : '\0'; }

    void SkipSpace() { at_ = std::min(text_.find_first_not_of(" \t\r\n\f\v", at_), text_.size()); }

    bool Accept(char symbol) {
        SkipSpace();
        if (Peek() != symbol) return false;
        ++at_;
        return true;
    }

    void Expect(char symbol) {
        if (!Accept(symbol)) Fail(fmt::format("'{}'", symbol));
    }

    std::string_view ReadWord() {
        const size_t start = at_;
        while (IsNameCharacter(Peek())) ++at_;
        return text_.substr(start, at_ - start);
    }

    Value ReadValue(int depth) {
        if (Accept('{')) return ReadTable(depth + 1);
        if (Peek() == '"' || Peek() == '\'') return ReadText();
        if (Accept('-')) return -ReadNumber();
        if (Accept('+') || IsDigit(Peek()) || Peek() == '.') return ReadNumber();
        const std::string_view word = ReadWord();
        if (word == "true" || word == "false") return word == "true";
        if (word != "nil") Fail("a value");
        return {};
    }

    Ref<TableLiteral> ReadTable(int depth) {
        if (depth > TableLiteral::kMaxDepth) Fail("less nesting");
        const auto table = MakeRef<TableLiteral>();
        int position = 0;
        while (!Accept('}')) {
            Value key = ReadKey(depth);
            if (key.IsNull()) key = ++position;
            table->Set(key, ReadValue(depth));
            if (!Accept(',') && !Accept(';') && Peek() != '}') Fail("',' or '}'");
        }
        return table;
    }

    /// With its "="; null where a positional value follows.
    Value ReadKey(int depth) {
        if (Accept('[')) {
            const Value key = ReadValue(depth);
            if (key.IsNull() || TableLiteral::From(key)) Fail("a key");
            Expect(']');
            Expect('=');
            return key;
        }
        const size_t start = at_;
        const std::string_view name = ReadWord();
        if (!name.empty() && !IsDigit(name.front()) && Accept('=')) return std::string(name);
        at_ = start;
        return {};
    }

    double ReadNumber() {
        SkipSpace();
        if (!IsDigit(Peek()) && Peek() != '.') Fail("a number");
        const bool isHex = text_.substr(at_, 2) == "0x" || text_.substr(at_, 2) == "0X";
        const char* first = text_.data() + at_ + (isHex ? 2 : 0);
        double number = 0;
        const auto [end, error] = std::from_chars(first, text_.data() + text_.size(), number,
                                                  isHex ? std::chars_format::hex : std::chars_format::general);
        if (error != std::errc() || !std::isfinite(number) || number < 0) Fail("a number");
        at_ = static_cast<size_t>(end - text_.data());
        return number;
    }

    std::string ReadText() {
        const char quote = text_[at_++];
        std::string result;
        for (char c = NextInText(); c != quote; c = NextInText()) {
            if (c == '\n' || c == '\r') Fail("the closing quote");
            result += c == '\\' ? ReadEscape() : c;
        }
        return result;
    }

    char NextInText() {
        if (at_ == text_.size()) Fail("the closing quote");
        return text_[at_++];
    }

    char ReadEscape() {
        constexpr std::string_view kLetters = "abfnrtv", kControls = "\a\b\f\n\r\t\v";
        if (!IsDigit(Peek())) {
            const char c = NextInText();
            const size_t letter = kLetters.find(c);
            return letter == std::string_view::npos ? c : kControls[letter];
        }
        int code = 0;
        for (int digits = 0; digits < 3 && IsDigit(Peek()); ++digits) code = 10 * code + (text_[at_++] - '0');
        if (code > UINT8_MAX) Fail("a byte");
        return static_cast<char>(code);
    }

    std::string_view text_;
    size_t at_ = 0;
};

}  // namespace

Value TableLiteral::ParseValue(std::string_view text) {
    return LiteralReader(text).ReadWhole();
}

Ref<TableLiteral> TableLiteral::Parse(std::string_view text) {
    Ref<TableLiteral> table = From(ParseValue(text));
    if (!table) LiteralReader(text).Fail("a table");
    return table;
}

Ref<TableLiteral> TableLiteral::From(const Value& value) {
    return RefTo(value.To<TableLiteral>());
}

Value TableLiteral::ToLua(const Value& value, lua::LuaState& state) {
    const Ref<TableLiteral> literal = From(value);
    if (!literal) return value;
    const Ref<lua::LuaTable> table = state.NewTable();
    for (const auto& [key, field] : literal->fields_) table->Set(key, ToLua(field, state));
    return table;
}

size_t TableLiteral::KeyHash::operator()(const Value& key) const {
    return Is(key, TypeKind::Text) ? std::hash<std::string>()(key.Text()) : std::hash<double>()(key.Real());
}

Value TableLiteral::Get(const Value& key) const {
    return fields_.Get(NormalKey(key));
}

std::string TableLiteral::GetText(const Value& key) const {
    const Value field = Get(key);
    return field.IsNull() ? "" : field.ToString();
}

int32_t TableLiteral::GetInt(const Value& key) const {
    const Value field = Get(key);
    if (Is(field, TypeKind::Text)) {
        if (const auto number = TryParse<int32_t>(field.Text())) return *number;
    } else if ((Is(field, TypeKind::Real) || Is(field, TypeKind::Integer)) && ToInt(field.Real()) == field.Real()) {
        return ToInt(field.Real());
    }
    throw FormatException("The table literal has no integer under " + key.ToString());
}

uint8_t TableLiteral::GetByte(const Value& key) const {
    const int32_t number = GetInt(key);
    if (!std::in_range<uint8_t>(number)) throw FormatException("The table literal has no byte under " + key.ToString());
    return static_cast<uint8_t>(number);
}

void TableLiteral::Set(const Value& key, const Value& value) {
    if (value.IsNull()) {
        fields_.Remove(NormalKey(key));
    } else {
        fields_.Put(NormalKey(key), value);
    }
}

int TableLiteral::Length() const {
    int length = 0;
    while (fields_.ContainsKey(length + 1.0)) ++length;
    return length;
}

std::vector<Value> TableLiteral::Items() const {
    std::vector<Value> items;
    while (const Value* item = fields_.Find(static_cast<double>(items.size() + 1))) items.push_back(*item);
    return items;
}

std::vector<std::pair<Value, Value>> TableLiteral::Entries() const {
    return {fields_.begin(), fields_.end()};
}

void TableLiteral::Describe() {
    using T = TableLiteral;
    Class<T, ForeignTable>("TableLiteral").Method("Get", &T::Get).Property("Length", &T::Length);
}

}  // namespace tarvex::data
