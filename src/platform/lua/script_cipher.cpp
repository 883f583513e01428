/*
 * Turns script text into its shipped form and back. Both directions pass through 32-bit words and
 * run the rounds over the whole text at once. The constructor fills the first three key words; the
 * fourth travels at the front of the file, so each call completes a copy of the key and leaves the
 * object unchanged.
 */
#include "platform/lua/script_cipher.h"

#include <algorithm>

#include "core/text/unicode.h"
#include "core/util/error.h"

namespace tarvex::lua {

namespace {

using Words = std::vector<uint32_t>;
using Key = std::array<uint32_t, 4>;

constexpr size_t kWordSize = 4;
constexpr size_t kMinBlockSize = 2 * kWordSize;
constexpr uint32_t kDelta = 0x9E3779B9;

Words ToWords(ByteView bytes) {
    Words words(bytes.size() / kWordSize);
    // Lowest byte first: 01 02 03 04 becomes 0x04030201. The size must be a multiple of four, or
    // the last bytes would land past the end of `words`.
    for (size_t i = 0; i < bytes.size(); ++i) words[i / kWordSize] |= uint32_t{bytes[i]} << (8 * (i % kWordSize));
    return words;
}

Bytes FromWords(const Words& words) {
    Bytes bytes(words.size() * kWordSize);
    for (size_t i = 0; i < bytes.size(); ++i)
        bytes[i] = static_cast<uint8_t>(words[i / kWordSize] >> (8 * (i % kWordSize)));
    return bytes;
}

uint32_t Rounds(const Words& block) {
    // Short blocks get more rounds: 2 words give 32, 53 or more give 6. An empty block would
    // divide by zero.
    return static_cast<uint32_t>(6 + 52 / block.size());
}

/// What one round adds to the word at `position`, from its two neighbours.
uint32_t Mix(const Words& block, size_t position, uint32_t sum, const Key& key) {
    const uint32_t before = position == 0 ? block.back() : block[position - 1];
    const uint32_t after = position + 1 == block.size() ? block.front() : block[position + 1];
    return (((before >> 5) ^ (after << 2)) + ((after >> 3) ^ (before << 4))) ^
           ((sum ^ after) + (key[(position ^ (sum >> 2)) & 3] ^ before));
}

void EncipherBlock(Words& block, const Key& key) {
    for (uint32_t round = 1; round <= Rounds(block); ++round) {
        // Words change in place, so Mix sees the new word before and the old word after. The last
        // word already sees the new first one.
        for (size_t i = 0; i < block.size(); ++i) block[i] += Mix(block, i, round * kDelta, key);
    }
}

void DecipherBlock(Words& block, const Key& key) {
    for (uint32_t round = Rounds(block); round > 0; --round) {
        // Rounds and words run backwards, so that Mix meets the same neighbours as when the word
        // was enciphered.
        for (size_t i = block.size(); i-- > 0;) block[i] -= Mix(block, i, round * kDelta, key);
    }
}

}  // namespace

ScriptCipher::ScriptCipher(std::string_view keyPrefix) {
    if (keyPrefix.size() != kKeyPrefixSize) throw ArgumentException("The script key must have 12 bytes");
    std::ranges::copy(ToWords(AsBytes(keyPrefix)), key_.begin());
}

Bytes ScriptCipher::Decipher(ByteView file) const {
    if (file.size() < kWordSize + kMinBlockSize || file.size() % kWordSize != 0)
        throw IOException("The script file is cut short");
    Key key = key_;
    key.back() = ToWords(file.first(kWordSize)).front();
    Words words = ToWords(file.subspan(kWordSize));
    DecipherBlock(words, key);

    const Bytes block = FromWords(words);
    const size_t start = AsText(block).starts_with(kByteOrderMark) ? kByteOrderMark.size() : 0;
    const size_t padding = block.back();
    // Checked before the subtraction below, which would wrap. A block of 8 ending in 5 leaves 3
    // characters.
    if (start + padding > block.size()) throw IOException("The script file is damaged, or the script key is wrong");
    return ToBytes(AsText(block).substr(start, block.size() - padding - start));
}

Bytes ScriptCipher::Encipher(ByteView text, uint32_t keySuffix) const {
    // At least one byte of padding is added, since the last byte must hold its length: 3
    // characters get 5, and 8 get 4.
    const size_t size = std::max(kMinBlockSize, (text.size() / kWordSize + 1) * kWordSize);
    Bytes block(text.begin(), text.end());
    block.resize(size, static_cast<uint8_t>(size - text.size()));

    Key key = key_;
    key.back() = keySuffix;
    Words words = ToWords(block);
    EncipherBlock(words, key);
    words.insert(words.begin(), keySuffix);
    return FromWords(words);
}

}  // namespace tarvex::lua
