#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace tarvex {

/// One argument of `FormatText`: a number, a flag, a text, nothing, or a value with a `ToString()`.
class FormatArg {
public:
    FormatArg() = default;
    FormatArg(std::nullptr_t) {}
    FormatArg(std::nullopt_t) {}
    FormatArg(std::string text) : value_(std::move(text)) {}
    FormatArg(std::string_view text) : value_(std::string(text)) {}
    FormatArg(const char* text) : value_(std::string(text ? text : "")) {}
    FormatArg(float value) : value_(value) {}
    FormatArg(double value) : value_(value) {}

    template <std::integral T>
    FormatArg(T value) {
        if constexpr (std::same_as<T, bool>) {
            value_ = std::string(value ? "True" : "False");
        } else if constexpr (std::same_as<T, char>) {
            value_ = std::string(1, value);
        } else {
            value_ = Integer{static_cast<std::uint64_t>(value), std::is_signed_v<T>, sizeof(T)};
        }
    }

    template <class T>
    FormatArg(const std::optional<T>& value) : FormatArg(value ? FormatArg(*value) : FormatArg()) {}

    template <class T>
        requires requires(const T& value) { std::string(value.ToString()); }
    FormatArg(const T& value) : value_(std::string(value.ToString())) {}

    /// `format` is one of those of `NumberText`; texts ignore it.
    std::string Text(std::string_view format = {}) const;

private:
    struct Integer {
        std::uint64_t bits;
        bool isSigned;
        std::size_t size;
    };

    std::variant<std::string, Integer, float, double> value_;
};

/// Fills the placeholders of a display text, language entry or rule text: `{index[,width][:format]}`, with `{{` and
/// `}}` for single braces. A positive width pads on the left, a negative one on the right. Throws `FormatException`
/// when the pattern is malformed or names an argument that is not there.
std::string FormatTextWith(std::string_view pattern, std::span<const FormatArg> args);

/// `FormatText("{0} has {1:#,0} gold", name, gold)`
template <class... Args>
std::string FormatText(std::string_view pattern, const Args&... args) {
    return FormatTextWith(pattern, std::array<FormatArg, sizeof...(Args)>{FormatArg(args)...});
}

/// A value as `{0}` would show it.
inline std::string ToText(const FormatArg& value) {
    return value.Text();
}

}  // namespace tarvex
