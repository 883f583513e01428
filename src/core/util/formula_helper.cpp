/*
 * Evaluates operators that are chosen at run time, as values of four enumerations. Comparisons
 * take a result that the caller has already worked out, an order or an equality, and only judge
 * it; the Calculate overloads combine two operands themselves. Describe passes the names and
 * values of the enumerators to Enum, and ToString gives texts for display. A value outside its
 * enumeration throws when evaluated, but has a filler text when shown.
 */
#include "core/util/formula_helper.h"

#include <fmt/core.h>

#include "core/reflection/describe.h"
#include "core/util/cmath.h"
#include "core/util/numbers.h"

namespace tarvex {
namespace {

template <class Operator>
[[noreturn]] void ThrowUnknown(const char* enumeration, Operator op) {
    throw ArgumentException(fmt::format("{}未识别的操作数: {}", enumeration, static_cast<std::int32_t>(op)));
}

// The texts are picked by the operator's number, so they must stand in the order of the
// enumerators' values, starting at 0. A negative value becomes a huge index and gets the filler,
// like one past the end.
template <class Operator>
std::string DisplayText(Operator op, std::initializer_list<const char*> texts) {
    const auto index = static_cast<std::size_t>(op);
    return index < texts.size() ? texts.begin()[index] : " nop ";
}

}  // namespace

void FormulaHelper::Describe() {
    using N = NumericComparisonOP;
    Enum<N>("CommonLang.NumericComparisonOP", {{"EQUAL", N::EQUAL},
                                               {"NOT_EQUAL", N::NOT_EQUAL},
                                               {"LESS_THAN", N::LESS_THAN},
                                               {"LESS_THAN_OR_EQUAL", N::LESS_THAN_OR_EQUAL},
                                               {"GREATER_THAN", N::GREATER_THAN},
                                               {"GREATER_THAN_OR_EQUAL", N::GREATER_THAN_OR_EQUAL}});
    using O = ObjectComparisonOP;
    Enum<O>("CommonLang.ObjectComparisonOP", {{"EQUAL", O::EQUAL}, {"NOT_EQUAL", O::NOT_EQUAL}});
    using B = BooleanOP;
    Enum<B>("CommonLang.BooleanOP",
            {{"EQUAL", B::EQUAL}, {"NOT_EQUAL", B::NOT_EQUAL}, {"AND", B::AND}, {"OR", B::OR}, {"XOR", B::XOR}});
    using A = NumericOP;
    Enum<A>("CommonLang.NumericOP",
            {{"ADD", A::ADD}, {"SUB", A::SUB}, {"MUL", A::MUL}, {"DIV", A::DIV}, {"MOD", A::MOD}});
}

// Only the sign of the order counts, so -1 and -5 both satisfy LESS_THAN, and any order but 0
// satisfies NOT_EQUAL.
bool FormulaHelper::OrderSatisfies(int order, NumericComparisonOP op) {
    switch (op) {
        case NumericComparisonOP::EQUAL: return order == 0;
        case NumericComparisonOP::NOT_EQUAL: return order != 0;
        case NumericComparisonOP::LESS_THAN: return order < 0;
        case NumericComparisonOP::LESS_THAN_OR_EQUAL: return order <= 0;
        case NumericComparisonOP::GREATER_THAN: return order > 0;
        case NumericComparisonOP::GREATER_THAN_OR_EQUAL: return order >= 0;
    }
    // Lies outside the switch because an enumeration can hold a number that none of its
    // enumerators has, for instance after a cast.
    ThrowUnknown("NumericComparisonOP", op);
}

bool FormulaHelper::EqualitySatisfies(bool equal, ObjectComparisonOP op) {
    switch (op) {
        case ObjectComparisonOP::EQUAL: return equal;
        case ObjectComparisonOP::NOT_EQUAL: return !equal;
    }
    ThrowUnknown("ObjectComparisonOP", op);
}

bool FormulaHelper::Calculate(bool a, BooleanOP op, bool b) {
    switch (op) {
        case BooleanOP::EQUAL: return a == b;
        case BooleanOP::NOT_EQUAL:
        // For two truth values, exclusive or and inequality are the same: true only when exactly
        // one operand is true.
        case BooleanOP::XOR: return a != b;
        case BooleanOP::AND: return a && b;
        case BooleanOP::OR: return a || b;
    }
    ThrowUnknown("BooleanOP", op);
}

std::int32_t FormulaHelper::Calculate(std::int32_t a, NumericOP op, std::int32_t b) {
    switch (op) {
        case NumericOP::ADD: return a + b;
        case NumericOP::SUB: return a - b;
        case NumericOP::MUL: return a * b;
        // Division and remainder go through helpers, since a plain / or % on integers is undefined
        // for a divisor of 0, and for the smallest integer with -1.
        case NumericOP::DIV: return DivideOrZero(a, b);
        case NumericOP::MOD: return CMath::Remainder(a, b);
    }
    ThrowUnknown("NumericOP", op);
}

float FormulaHelper::Calculate(float a, NumericOP op, float b) {
    switch (op) {
        case NumericOP::ADD: return a + b;
        case NumericOP::SUB: return a - b;
        case NumericOP::MUL: return a * b;
        // No helper here: with IEEE floats, dividing by 0 gives an infinity or NaN instead of
        // failing.
        case NumericOP::DIV: return a / b;
        // The result has the sign of a: 7.5 and 2 give 1.5, -7 and 3 give -1.
        case NumericOP::MOD: return std::fmod(a, b);
    }
    ThrowUnknown("NumericOP", op);
}

std::string FormulaHelper::ToString(NumericComparisonOP op) {
    return DisplayText(op, {"等于", "不等于", "小于", "小于或等于", "大于", "大于或等于"});
}
std::string FormulaHelper::ToString(ObjectComparisonOP op) {
    return DisplayText(op, {"等于", "不等于"});
}
std::string FormulaHelper::ToString(BooleanOP op) {
    // A new enumerator needs its text here at the matching position, as well as a case in
    // Calculate and an entry in Describe.
    return DisplayText(op, {"等于", "不等于", "并且", "或者", "异或"});
}
std::string FormulaHelper::ToString(NumericOP op) {
    return DisplayText(op, {"+", "-", "*", "/", "%"});
}

}  // namespace tarvex
