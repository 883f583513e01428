#include "core/text/number_text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include <fmt/core.h>

#include "core/text/strings.h"
#include "core/util/error.h"

namespace tarvex {
namespace {

constexpr int kFloatDigits = 7;
constexpr int kDoubleDigits = 15;
constexpr int kIntegerDigits = 20;
constexpr int kDefaultDecimals = 2;
constexpr int kSmallestPlainExponent = -4;
constexpr int kGroupSize = 3;
constexpr auto kNone = std::string_view::npos;

/// A number as 0.`digits` times ten to the power `point`. There are no trailing zeros, so zero has no digits.
struct Decimal {
    bool negative = false;
    std::string digits;
    int point = 0;

    char DigitAt(int index) const { return index >= 0 && index < std::ssize(digits) ? digits[index] : '0'; }

    void DropTrailingZeros() {
        digits.erase(digits.find_last_not_of('0') + 1);
        if (digits.empty()) *this = {};
    }

    /// Keeps `count` leading digits, rounding halves away from zero.
    void Round(int count) {
        const bool up = DigitAt(count) >= '5';
        digits.resize(static_cast<std::size_t>(std::clamp(count, 0, static_cast<int>(digits.size()))));
        if (up) {
            digits.erase(digits.find_last_not_of('9') + 1);
            if (digits.empty()) {
                digits = "0";
                ++point;
            }
            ++digits.back();
        }
        DropTrailingZeros();
    }
};

Decimal ToDecimal(double value, int significantDigits) {
    char buffer[128];
    const char* end =
        std::to_chars(buffer, std::end(buffer), std::fabs(value), std::chars_format::scientific, significantDigits - 1)
            .ptr;
    const std::string_view text(buffer, end);
    const std::size_t e = text.find('e');
    Decimal number{value < 0, std::string(text.substr(0, e)), Parse<int>(text.substr(e + 1)) + 1};
    std::erase(number.digits, '.');
    number.DropTrailingZeros();
    return number;
}

struct Layout {
    int minIntegerDigits = 1;
    int minDecimals = 0;
    int maxDecimals = 0;
    bool grouped = false;
    bool percent = false;
    std::string_view prefix = {};
    std::string_view suffix = {};
};

std::string PlainText(Decimal number, const Layout& layout) {
    if (layout.percent && !number.digits.empty()) number.point += 2;
    number.Round(number.point + layout.maxDecimals);

    std::string text = number.negative ? "-" : "";
    text += layout.prefix;
    for (int place = std::max(number.point, layout.minIntegerDigits); place > 0; --place) {
        text += number.DigitAt(number.point - place);
        if (layout.grouped && place > 1 && place % kGroupSize == 1) text += ',';
    }
    const int decimals = std::max(layout.minDecimals, static_cast<int>(number.digits.size()) - number.point);
    if (decimals > 0) text += '.';
    for (int i = 0; i < decimals; ++i) text += number.DigitAt(number.point + i);
    return text.append(layout.suffix);
}

std::string GeneralText(Decimal number, int significantDigits) {
    number.Round(significantDigits);
    const int exponent = number.point - 1;
    if (exponent >= kSmallestPlainExponent && exponent < significantDigits) {
        return PlainText(number, {.maxDecimals = significantDigits - number.point});
    }
    number.point = 1;
    return fmt::format("{}E{:+03}", PlainText(number, {.maxDecimals = significantDigits}), exponent);
}

std::string PictureText(const Decimal& number, std::string_view picture) {
    const std::size_t first = picture.find_first_of("0#.");
    const std::size_t last = picture.find_last_of("0#");
    if (last == kNone) return std::string(picture);

    const std::string_view places = picture.substr(first, last + 1 - first);
    const std::string_view whole = places.substr(0, places.find('.'));
    const std::string_view fraction = places.substr(std::min(whole.size() + 1, places.size()));
    const std::string_view required = whole.substr(std::min(whole.find('0'), whole.size()));
    return PlainText(number,
                     {.minIntegerDigits = static_cast<int>(std::ssize(required) - std::ranges::count(required, ',')),
                      .minDecimals = static_cast<int>(fraction.rfind('0') + 1),
                      .maxDecimals = static_cast<int>(fraction.size()),
                      .grouped = Contains(whole, ","),
                      .percent = Contains(picture, "%"),
                      .prefix = picture.substr(0, first),
                      .suffix = picture.substr(last + 1)});
}

/// A letter and up to two digits. Any other format is a picture.
struct LetterFormat {
    char letter = 'G';
    std::optional<int> precision;
};

std::optional<LetterFormat> ReadLetterFormat(std::string_view format) {
    if (format.empty()) return LetterFormat{};
    const char letter = ToUpper(format.substr(0, 1))[0];
    if (letter < 'A' || letter > 'Z' || format.size() > 3 || format.find_first_not_of("0123456789", 1) != kNone) {
        return std::nullopt;
    }
    return LetterFormat{letter, TryParse<int>(format.substr(1))};
}

std::string DecimalText(const Decimal& number, int naturalDigits, std::string_view format) {
    const std::optional<LetterFormat> standard = ReadLetterFormat(format);
    if (!standard) return PictureText(number, format);

    const int decimals = standard->precision.value_or(kDefaultDecimals);
    Layout layout{.minDecimals = decimals, .maxDecimals = decimals};
    switch (standard->letter) {
        case 'G': return GeneralText(number, standard->precision.value_or(0) > 0 ? decimals : naturalDigits);
        case 'F': break;
        case 'N': layout.grouped = true; break;
        case 'P':
            layout.grouped = layout.percent = true;
            layout.suffix = " %";
            break;
        default: throw FormatException(fmt::format("Invalid number format \"{}\"", format));
    }
    return PlainText(number, layout);
}

std::string RealText(double value, int significantDigits, std::string_view format) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    return DecimalText(ToDecimal(value, significantDigits), significantDigits, format);
}

}  // namespace

std::string NumberText(float value) {
    return RealText(value, kFloatDigits, {});
}
std::string NumberText(double value) {
    return RealText(value, kDoubleDigits, {});
}
std::string NumberText(float value, std::string_view format) {
    return RealText(value, kFloatDigits, format);
}
std::string NumberText(double value, std::string_view format) {
    return RealText(value, kDoubleDigits, format);
}

std::string detail::IntegerText(std::uint64_t bits, bool isSigned, std::size_t size, std::string_view format) {
    const LetterFormat standard = ReadLetterFormat(format).value_or(LetterFormat{});
    const int minDigits = std::max(standard.precision.value_or(1), 1);
    if (standard.letter == 'X') {
        const std::uint64_t mask = ~std::uint64_t{0} >> (64 - 8 * size);
        const std::string hex = fmt::format("{:0{}x}", bits & mask, minDigits);
        return format[0] == 'X' ? ToUpper(hex) : hex;
    }

    Decimal number;
    number.negative = isSigned && static_cast<std::int64_t>(bits) < 0;
    number.digits = std::to_string(number.negative ? 0 - bits : bits);
    number.point = static_cast<int>(number.digits.size());
    number.DropTrailingZeros();
    if (standard.letter == 'D') return PlainText(number, {.minIntegerDigits = minDigits});
    return DecimalText(number, kIntegerDigits, format);
}

}  // namespace tarvex
