#include "core/text/format.h"

#include <fmt/core.h>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/error.h"

namespace tarvex {
namespace {

constexpr auto kNone = std::string_view::npos;

[[noreturn]] void Reject(std::string_view pattern, std::string_view reason) {
    throw FormatException(fmt::format("Invalid format text \"{}\": {}", pattern, reason));
}

/// Splits at the first `mark`: `text` keeps what is before it, and what follows is returned.
std::optional<std::string_view> CutAt(std::string_view& text, char mark) {
    const std::size_t at = text.find(mark);
    if (at == kNone) return std::nullopt;
    const std::string_view tail = text.substr(at + 1);
    text = text.substr(0, at);
    return tail;
}

std::string FillItem(std::string_view pattern, std::string_view item, std::span<const FormatArg> args) {
    const std::string_view format = CutAt(item, ':').value_or("");
    // 16 bits, so that a pattern from a data file cannot ask for gigabytes of padding.
    const auto width = TryParse<std::int16_t>(CutAt(item, ',').value_or("0"));
    const auto index = TryParse<std::uint32_t>(item);
    if (!index || !width) Reject(pattern, "an index or width is not a number");
    if (*index >= args.size()) Reject(pattern, fmt::format("there is no argument {}", *index));

    const std::string text = args[*index].Text(format);
    return *width < 0 ? PadRight(text, static_cast<std::size_t>(-*width))
                      : PadLeft(text, static_cast<std::size_t>(*width));
}

}  // namespace

std::string FormatArg::Text(std::string_view format) const {
    if (const auto* text = std::get_if<std::string>(&value_)) return *text;
    if (const auto* real = std::get_if<float>(&value_)) return NumberText(*real, format);
    if (const auto* real = std::get_if<double>(&value_)) return NumberText(*real, format);
    const auto& integer = std::get<Integer>(value_);
    return detail::IntegerText(integer.bits, integer.isSigned, integer.size, format);
}

std::string FormatTextWith(std::string_view pattern, std::span<const FormatArg> args) {
    std::string result;
    for (std::string_view rest = pattern;;) {
        const std::size_t brace = rest.find_first_of("{}");
        result += rest.substr(0, brace);
        if (brace == kNone) return result;
        rest.remove_prefix(brace);

        if (rest.starts_with("{{") || rest.starts_with("}}")) {
            result += rest[0];
            rest.remove_prefix(2);
            continue;
        }
        const std::size_t close = rest.find('}');
        if (close == 0 || close == kNone) Reject(pattern, "a brace is unmatched");
        result += FillItem(pattern, rest.substr(1, close - 1), args);
        rest.remove_prefix(close + 1);
    }
}

}  // namespace tarvex
