#pragma once

#include <algorithm>
#include <cstdint>
#include <type_traits>

#include "core/util/numbers.h"

namespace tarvex::zone {

/// A number that stays between a minimum and a maximum, such as a unit's HP.
template <class T>
class BasicRangeValue {
public:
    /// The bounds may come in either order.
    BasicRangeValue(T value, T min, T max)
        : min_(std::min(min, max)), max_(std::max(min, max)), value_(std::clamp(value, min_, max_)) {}

    T Min() const { return min_; }
    T Max() const { return max_; }
    T Value() const { return value_; }

    /// SetValue and Add return whether the stored value changed.
    bool SetValue(T value) { return Store(value); }
    bool Add(T add) { return Store(static_cast<Wide>(value_) + add); }

    /// SetMin and SetMax return whether the bound changed; a bound beyond the other one is refused.
    bool SetMin(T min) {
        if (min == min_ || min > max_) return false;
        min_ = min;
        Store(value_);
        return true;
    }

    /// With `autoGenValue` the value grows or shrinks in proportion to the maximum.
    bool SetMax(T max, bool autoGenValue = false) {
        if (max == max_ || max < min_) return false;
        const T growth = autoGenValue ? GrowthFor(max) : T{};
        max_ = max;
        Add(growth);
        return true;
    }

private:
    /// Holds the sum of any two values.
    using Wide = std::conditional_t<std::is_integral_v<T>, int64_t, T>;

    bool Store(Wide value) {
        const T before = value_;
        value_ = static_cast<T>(std::clamp<Wide>(value, min_, max_));
        return value_ != before;
    }

    T GrowthFor(T newMax) const {
        if (max_ == 0) return 0;
        const float growth = (static_cast<float>(newMax) / static_cast<float>(max_) - 1) * static_cast<float>(value_);
        if constexpr (std::is_integral_v<T>) {
            return ToInt(growth);
        } else {
            return growth;
        }
    }

    T min_;
    T max_;
    T value_;
};

using RangeValue = BasicRangeValue<int32_t>;
using RangeValueF = BasicRangeValue<float>;

}  // namespace tarvex::zone
