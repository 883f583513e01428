#pragma once

#include "core/util/numbers.h"

namespace tarvex::battle {

// The rules compute in single precision from integer operands, and the server repeats their arithmetic.

constexpr float Single(int value) {
    return static_cast<float>(value);
}

/// A rate in 1/10000 as a factor.
constexpr float Factor(int rate) {
    return Single(rate) / 10000;
}

/// That share of an amount, truncated.
constexpr int ShareOf(int amount, int rate) {
    return ToInt(Single(amount) * Factor(rate));
}

}  // namespace tarvex::battle
