#pragma once

#include <concepts>
#include <cstdint>
#include <type_traits>

namespace tarvex {

/// Single bits of an integer; bit 0 is the least significant. An index wraps at 64 for a 64-bit mask and at 32 for
/// the others, so it may miss a narrow mask altogether.
class BitMask {
public:
    /// A signed 16-bit mask is widened with its sign, so its bits 16 to 31 repeat bit 15.
    template <std::integral T>
    static constexpr bool BitGetMask(T mask, int i) {
        using Tested = std::conditional_t<sizeof(T) == 1, std::uint8_t, T>;
        return (static_cast<std::uint64_t>(static_cast<Tested>(mask)) & Bit<T>(i)) != 0;
    }

    template <std::integral T>
    static constexpr void BitSetMask(T& mask, int i, bool value) {
        const auto bits = static_cast<std::uint64_t>(mask);
        mask = static_cast<T>(value ? bits | Bit<T>(i) : bits & ~Bit<T>(i));
    }

private:
    template <class T>
    static constexpr std::uint64_t Bit(int i) {
        return std::uint64_t{1} << (i & (sizeof(T) == 8 ? 63 : 31));
    }
};

/// The flags that a message writes ahead of the fields they govern.
template <std::integral T>
class BitSet {
public:
    constexpr BitSet() = default;
    constexpr explicit BitSet(T mask) : mMask(mask) {}

    constexpr T Mask() const { return mMask; }
    constexpr void SetMask(T mask) { mMask = mask; }
    constexpr bool Get(int i) const { return BitMask::BitGetMask(mMask, i); }
    constexpr void Set(int i, bool value) { BitMask::BitSetMask(mMask, i, value); }

    void WriteExternal(auto& output) const { output.Put(mMask); }
    void ReadExternal(auto& input) { input.Get(mMask); }

    constexpr bool operator==(const BitSet&) const = default;

private:
    T mMask = 0;
};

using BitSet8 = BitSet<std::uint8_t>;
using BitSet64 = BitSet<std::int64_t>;

}  // namespace tarvex
