#include "core/text/base64.h"

#include "core/util/error.h"

namespace tarvex {

namespace {

constexpr std::string_view kAlphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::string_view kWhiteSpace = " \t\r\n";
constexpr char kPadding = '=';

}  // namespace

std::string ToBase64(ByteView bytes) {
    std::string text;
    std::uint32_t bits = 0;
    int pending = 0;
    for (const std::uint8_t byte : bytes) {
        bits = bits << 8 | byte;
        for (pending += 8; pending >= 6; pending -= 6) text += kAlphabet[bits >> (pending - 6) & 63];
    }
    if (pending > 0) text += kAlphabet[bits << (6 - pending) & 63];
    while (text.size() % 4 != 0) text += kPadding;
    return text;
}

Bytes FromBase64(std::string_view text) {
    std::string digits(text);
    std::erase_if(digits, [](char c) { return kWhiteSpace.find(c) != kWhiteSpace.npos; });
    if (digits.size() % 4 != 0) throw FormatException("Base64 text has an impossible length");
    for (int i = 0; i < 2 && digits.ends_with(kPadding); ++i) digits.pop_back();

    Bytes bytes;
    std::uint32_t bits = 0;
    int pending = 0;
    for (const char digit : digits) {
        const auto value = kAlphabet.find(digit);
        if (value == kAlphabet.npos) throw FormatException("Base64 text holds a foreign character");
        bits = bits << 6 | static_cast<std::uint32_t>(value);
        pending += 6;
        if (pending >= 8) {
            pending -= 8;
            bytes.push_back(static_cast<std::uint8_t>(bits >> pending));
        }
    }
    return bytes;
}

}  // namespace tarvex
