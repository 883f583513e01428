#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/io/stream.h"

namespace tarvex {

namespace io_detail {

/// Moves `position` past `count` bytes and returns where they start. Throws if they lie outside the array.
std::size_t Advance(std::size_t arraySize, int& position, std::size_t count);
void ReadExactly(Stream& stream, std::span<std::uint8_t> buffer);
std::string DecodeText(ByteView bytes);
/// `size` as a 16-bit count, or the overflow error of `operation`.
std::uint16_t ShortCount(std::string_view operation, std::string_view what, std::size_t size);

}  // namespace io_detail

/// Primitives in a fixed byte order, in an array at a position that each call advances, or over a stream.
/// Leaving the array throws. Integers and booleans read past the end of a stream do not: missing bytes count as all
/// ones, which is how a frame reader sees a closed connection as length -1.
template <std::endian Order>
class ByteOrder {
public:
    using Span = std::span<std::uint8_t>;

#define TARVEX_BYTE_ORDER_INTEGER(Kind, T)                                                                  \
    static T Get##Kind(ByteView array, int& position) { return Load<T>(Take(array, position, sizeof(T))); } \
    static void Put##Kind(Span array, int& position, T value) { Put(array, position, Encode(value)); }      \
    static T Get##Kind(Stream& stream) { return ReadInteger<T>(stream); }                                   \
    static void Put##Kind(Stream& stream, T value) { stream.Write(Encode(value)); }

    TARVEX_BYTE_ORDER_INTEGER(U8, std::uint8_t)
    TARVEX_BYTE_ORDER_INTEGER(S8, std::int8_t)
    TARVEX_BYTE_ORDER_INTEGER(U16, std::uint16_t)
    TARVEX_BYTE_ORDER_INTEGER(S16, std::int16_t)
    TARVEX_BYTE_ORDER_INTEGER(U32, std::uint32_t)
    TARVEX_BYTE_ORDER_INTEGER(S32, std::int32_t)
    TARVEX_BYTE_ORDER_INTEGER(U64, std::uint64_t)
    TARVEX_BYTE_ORDER_INTEGER(S64, std::int64_t)
#undef TARVEX_BYTE_ORDER_INTEGER

    static bool GetBool(ByteView array, int& position) { return GetU8(array, position) != 0; }
    static void PutBool(Span array, int& position, bool value) { PutU8(array, position, value); }
    static bool GetBool(Stream& stream) { return GetU8(stream) != 0; }
    static void PutBool(Stream& stream, bool value) { PutU8(stream, value); }

    // Floats are little-endian in both orders: stored files depend on it.
    static float GetF32(Stream& stream) { return ReadFloat<float>(stream); }
    static void PutF32(Stream& stream, float value) { stream.Write(std::bit_cast<Raw<float>>(value)); }
    static double GetF64(Stream& stream) { return ReadFloat<double>(stream); }
    static void PutF64(Stream& stream, double value) { stream.Write(std::bit_cast<Raw<double>>(value)); }

    static void Get(ByteView array, int& position, Span destination) {
        std::ranges::copy(Take(array, position, destination.size()), destination.begin());
    }
    static void Put(Span array, int& position, ByteView source) {
        std::ranges::copy(source, array.data() + io_detail::Advance(array.size(), position, source.size()));
    }

    /// A block behind its 32-bit size.
    static Bytes GetBytes(ByteView array, int& position) {
        const std::uint32_t size = GetU32(array, position);
        const ByteView block = Take(array, position, size);
        return Bytes(block.begin(), block.end());
    }
    static void PutBytes(Span array, int& position, ByteView block) {
        PutU32(array, position, static_cast<std::uint32_t>(block.size()));
        Put(array, position, block);
    }

    // Unlike the object streams, these write null and empty text alike, and read both as null.
    static std::optional<std::string> GetUTF(ByteView array, int& position) {
        const std::uint16_t size = GetU16(array, position);
        return TextOrNull(Take(array, position, size));
    }
    static void PutUTF(Span array, int& position, std::optional<std::string_view> text) {
        PutU16(array, position, TextSize(text.value_or("")));
        Put(array, position, AsBytes(text.value_or("")));
    }
    static std::optional<std::string> GetUTF(Stream& stream) {
        Bytes bytes(GetU16(stream));
        io_detail::ReadExactly(stream, bytes);
        return TextOrNull(bytes);
    }
    static void PutUTF(Stream& stream, std::optional<std::string_view> text) {
        PutU16(stream, TextSize(text.value_or("")));
        stream.Write(AsBytes(text.value_or("")));
    }

    template <class E>
    static E GetEnum8(Stream& stream) {
        return static_cast<E>(stream.ReadByte());
    }
    template <class E>
    static void PutEnum8(Stream& stream, E value) {
        PutU8(stream, static_cast<std::uint8_t>(value));
    }

    /// At most 65535 items, each through `writer(stream, item)` or `reader(stream)`.
    template <class T, class Writer>
    static void PutList(Stream& stream, const std::vector<T>& items, Writer writer) {
        PutItems("PutList", stream, items, writer);
    }
    template <class T, class Writer>
    static void PutArray(Stream& stream, const std::vector<T>& items, Writer writer) {
        PutItems("PutArray", stream, items, writer);
    }
    template <class T, class Reader>
    static std::vector<T> GetList(Stream& stream, Reader reader) {
        std::vector<T> items;
        for (int left = GetU16(stream); left > 0; --left) items.push_back(reader(stream));
        return items;
    }
    template <class T, class Reader>
    static std::vector<T> GetArray(Stream& stream, Reader reader) {
        return GetList<T>(stream, reader);
    }

private:
    template <class T>
    using Raw = std::array<std::uint8_t, sizeof(T)>;

    static ByteView Take(ByteView array, int& position, std::size_t count) {
        return array.subspan(io_detail::Advance(array.size(), position, count), count);
    }

    template <class T>
    static Raw<T> Encode(T value) {
        auto raw = std::bit_cast<Raw<T>>(value);
        if constexpr (Order != std::endian::native) std::ranges::reverse(raw);
        return raw;
    }

    template <class T>
    static T Load(ByteView bytes) {
        Raw<T> raw;
        if constexpr (Order == std::endian::native)
            std::copy_n(bytes.data(), sizeof(T), raw.begin());
        else
            std::reverse_copy(bytes.data(), bytes.data() + sizeof(T), raw.begin());
        return std::bit_cast<T>(raw);
    }

    template <class T>
    static T ReadInteger(Stream& stream) {
        Raw<T> raw;
        for (std::uint8_t& byte : raw) {
            const int read = stream.ReadByte();
            // A missing byte counts as -1, whose ones also fill the bytes above it: in this order, all those before.
            if (read < 0 && Order == std::endian::big) return static_cast<T>(-1);
            byte = static_cast<std::uint8_t>(read);
        }
        return Load<T>(raw);
    }

    template <class T>
    static T ReadFloat(Stream& stream) {
        Raw<T> raw;
        io_detail::ReadExactly(stream, raw);
        return std::bit_cast<T>(raw);
    }

    static std::uint16_t TextSize(std::string_view text) { return io_detail::ShortCount("PutUTF", text, text.size()); }

    static std::optional<std::string> TextOrNull(ByteView bytes) {
        if (bytes.empty()) return std::nullopt;
        return io_detail::DecodeText(bytes);
    }

    template <class T, class Writer>
    static void PutItems(std::string_view operation, Stream& stream, const std::vector<T>& items, Writer& writer) {
        PutU16(stream, io_detail::ShortCount(operation, "items", items.size()));
        for (const T& item : items) writer(stream, item);
    }
};

using LittleEdian = ByteOrder<std::endian::little>;
using BigEdian = ByteOrder<std::endian::big>;

}  // namespace tarvex
