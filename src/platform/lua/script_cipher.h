#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "core/util/bytes.h"

namespace tarvex::lua {

/// The form in which script files ship: four bytes that complete the key, then the text and its padding as one XXTEA
/// block. The block's last byte is the length of the padding. It hides scripts from a glance; it does not protect them.
class ScriptCipher {
public:
    static constexpr size_t kKeyPrefixSize = 12;

    /// `keyPrefix` is the part of the key that all files share. Throws unless it has `kKeyPrefixSize` bytes.
    explicit ScriptCipher(std::string_view keyPrefix);

    /// The script text without its byte-order mark. Throws `IOException` for what cannot be a script file, which is
    /// usually, but not always, how a wrong key shows.
    Bytes Decipher(ByteView file) const;
    /// `keySuffix` becomes the file's first four bytes, lowest first.
    Bytes Encipher(ByteView text, uint32_t keySuffix) const;

private:
    /// The last word is each file's own.
    std::array<uint32_t, 4> key_{};
};

}  // namespace tarvex::lua
