#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <type_traits>

namespace tarvex {

/// Truncates towards zero. Saturates at the ends of the range, and NaN gives 0, where a cast would be undefined.
template <std::integral Int = std::int32_t, std::floating_point Real>
constexpr Int ToInt(Real value) {
    using Limits = std::numeric_limits<Int>;
    if (value != value) return 0;
    if (value <= static_cast<Real>(Limits::min())) return Limits::min();
    if (value >= static_cast<Real>(Limits::max())) return Limits::max();
    return static_cast<Int>(value);
}

/// The nearest integer; halves go to the even one.
template <std::integral Int = std::int32_t, std::floating_point Real>
Int RoundToInt(Real value) {
    return ToInt<Int>(std::nearbyint(value));
}

template <std::integral Int = std::int32_t, std::floating_point Real>
Int FloorToInt(Real value) {
    return ToInt<Int>(std::floor(value));
}

template <std::integral Int = std::int32_t, std::floating_point Real>
Int CeilToInt(Real value) {
    return ToInt<Int>(std::ceil(value));
}

/// Division that may meet a divisor of 0, which gives 0. The lowest integer over -1 wraps instead of trapping.
template <class A, class B>
constexpr auto DivideOrZero(A dividend, B divisor) -> decltype(dividend / divisor) {
    using Result = decltype(dividend / divisor);
    if (divisor == 0) return 0;
    if constexpr (std::signed_integral<Result> && std::is_signed_v<B>) {
        if (divisor == -1) return static_cast<Result>(0 - static_cast<std::make_unsigned_t<Result>>(dividend));
    }
    return dividend / divisor;
}

/// The remainder that goes with `DivideOrZero`: 0 for a divisor of 0.
template <std::integral A, std::integral B>
constexpr auto RemainderOrZero(A dividend, B divisor) -> decltype(dividend % divisor) {
    if constexpr (std::is_signed_v<B>) {
        if (divisor == -1) return 0;
    }
    return divisor == 0 ? 0 : dividend % divisor;
}

/// The size of a container as the signed 32-bit count that files, messages and scripts use.
template <class Container>
constexpr int Count(const Container& container) {
    return static_cast<int>(container.size());
}

}  // namespace tarvex
