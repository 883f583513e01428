/*
 * Applies the looser conversions that scripts are allowed, between numbers, texts and flags. What
 * comes out has the right kind but not always the declared type, so it still has to go through
 * `Convert`. An empty result means that no rule applied, and `Coerced` then hands the value on
 * unchanged.
 */
#include "core/reflection/coercion.h"

#include <charconv>

#include <fmt/format.h>

#include "core/text/number_text.h"

namespace tarvex {

namespace {

bool IsNumber(TypeKind kind) {
    return kind == TypeKind::Integer || kind == TypeKind::Real || kind == TypeKind::Enumeration;
}

/// As Lua's `tostring` writes it.
Value TextOfNumber(const Value& number) {
    return number.GetType().Kind() == TypeKind::Real ? fmt::format("{:.14g}", number.Real()) : number.ToString();
}

/// Such as "0xFF0000FF".
std::optional<Value> HexadecimalOfText(std::string_view text) {
    if (!text.starts_with("0x") && !text.starts_with("0X")) return std::nullopt;
    uint64_t number = 0;
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data() + 2, end, number, 16);
    // The digits must reach the end of the text: "0x1G" stops early and "0x" has none, so neither
    // counts as a number.
    if (error != std::errc() || rest != end) return std::nullopt;
    // All 64 bits may be used, so "0xFFFFFFFFFFFFFFFF" comes out as -1.
    return static_cast<int64_t>(number);
}

// Whole numbers are read as such, so that a long id keeps every digit.
std::optional<Value> NumberOfText(const std::string& text) {
    if (const auto whole = TryParse<int64_t>(text)) return *whole;
    if (const auto real = TryParse<double>(text)) return *real;
    return HexadecimalOfText(text);
}

}  // namespace

std::optional<Value> Coerce(const Value& value, const Declared& declared) {
    const TypeKind to = declared.type().Kind();
    if (value.IsNull()) {
        // An optional flag can stay null, so only one held directly turns null into false.
        const bool isFlag = to == TypeKind::Boolean && declared.holding == Holding::Direct;
        return isFlag ? std::optional<Value>(false) : std::nullopt;
    }
    const TypeKind from = value.GetType().Kind();
    // Zero and the empty text are true as well, as in Lua.
    if (to == TypeKind::Boolean && from != TypeKind::Boolean) return true;
    if (to == TypeKind::Text && IsNumber(from)) return TextOfNumber(value);
    if (from == TypeKind::Text && IsNumber(to)) return NumberOfText(value.Text());
    return std::nullopt;
}

Value Coerced(Value value, const Declared& declared) {
    if (std::optional<Value> coerced = Coerce(value, declared)) return std::move(*coerced);
    return value;
}

}  // namespace tarvex
