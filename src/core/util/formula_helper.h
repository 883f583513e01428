#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <string>

namespace tarvex {

enum class NumericComparisonOP : std::int32_t {
    EQUAL,
    NOT_EQUAL,
    LESS_THAN,
    LESS_THAN_OR_EQUAL,
    GREATER_THAN,
    GREATER_THAN_OR_EQUAL
};
enum class ObjectComparisonOP : std::int32_t { EQUAL, NOT_EQUAL };
enum class BooleanOP : std::int32_t { EQUAL, NOT_EQUAL, AND, OR, XOR };
enum class NumericOP : std::int32_t { ADD, SUB, MUL, DIV, MOD };

/// The operators of rules that come from data files. One that its enumeration lacks throws `ArgumentException`.
class FormulaHelper {
public:
    /// Names the four enumerations for data files.
    static void Describe();

    /// NaN equals NaN and lies below every number.
    template <std::totally_ordered T>
    static bool Compare(const T& a, NumericComparisonOP op, const T& b) {
        if constexpr (std::floating_point<T>) {
            if (std::isnan(a) || std::isnan(b)) return OrderSatisfies(std::isnan(b) - std::isnan(a), op);
        }
        return OrderSatisfies((b < a) - (a < b), op);
    }

    template <class A, class B>
    static bool Compare(const A& a, ObjectComparisonOP op, const B& b) {
        return EqualitySatisfies(a == b, op);
    }

    static bool Calculate(bool a, BooleanOP op, bool b);
    /// Wraps around. Dividing by 0 gives 0 and leaves `a` as remainder.
    static std::int32_t Calculate(std::int32_t a, NumericOP op, std::int32_t b);
    static float Calculate(float a, NumericOP op, float b);

    /// As a rule's display text shows the operator.
    static std::string ToString(NumericComparisonOP op);
    static std::string ToString(ObjectComparisonOP op);
    static std::string ToString(BooleanOP op);
    static std::string ToString(NumericOP op);

private:
    static bool OrderSatisfies(int order, NumericComparisonOP op);
    static bool EqualitySatisfies(bool equal, ObjectComparisonOP op);
};

}  // namespace tarvex
