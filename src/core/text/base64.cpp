#include "core/text/base64.h"

#include <openssl/evp.h>

#include "core/util/error.h"

namespace tarvex {

std::string ToBase64(ByteView bytes) {
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(reinterpret_cast<std::uint8_t*>(text.data()), bytes.data(), static_cast<int>(bytes.size()));
    return text;
}

Bytes FromBase64(std::string_view text) {
    std::string digits(text);
    std::erase_if(digits, [](char c) { return std::string_view(" \t\r\n").find(c) != std::string_view::npos; });
    const std::size_t padding = digits.ends_with("==") ? 2 : digits.ends_with('=') ? 1 : 0;
    Bytes bytes(digits.size() / 4 * 3);
    // It would take padding anywhere, and leave out foreign characters at the end.
    const int count = EVP_DecodeBlock(bytes.data(), AsBytes(digits).data(), static_cast<int>(digits.size()));
    if (digits.size() % 4 != 0 || digits.find('=') < digits.size() - padding || count != static_cast<int>(bytes.size()))
        throw FormatException("Not a Base64 text");
    bytes.resize(bytes.size() - padding);
    return bytes;
}

}  // namespace tarvex
