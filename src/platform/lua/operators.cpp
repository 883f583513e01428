/*
 * Works out an operator that a script applies to native values. `Apply` tries 64-bit integer
 * arithmetic first, then an overload from either operand's class, and ends with plain comparison
 * for equality or an exception for the rest. Arithmetic on the integer path returns a value of the
 * integer operand's own type, while comparisons return a boolean.
 */
#include "platform/lua/operators.h"

#include <algorithm>

#include "core/reflection/member.h"
#include "core/util/numbers.h"

namespace tarvex::lua {

namespace {

/// In the order of `Operation`.
constexpr const char* kSymbols[] = {"+", "-", "*", "/", "-", "==", "<", "<="};

bool IsKind(const Value& value, TypeKind kind) {
    return !value.IsNull() && value.GetType().Kind() == kind;
}

template <class Int>
Value Calculate(Operation operation, const Type& type, Int a, Int b) {
    const auto integer = [&](Int result) { return Value::Integer(type, static_cast<int64_t>(result)); };
    switch (operation) {
        case Operation::Add: return integer(a + b);
        case Operation::Subtract: return integer(a - b);
        case Operation::Multiply: return integer(a * b);
        case Operation::Divide: return integer(DivideOrZero(a, b));
        case Operation::Negate: return integer(0 - a);
        case Operation::Equal: return a == b;
        case Operation::Less: return a < b;
        case Operation::LessOrEqual: return a <= b;
    }
    return {};
}

Value ApplyToIntegers(Operation operation, Arguments operands) {
    // The first integer operand decides the result's type and signedness, even when the other
    // operand is a real.
    const Type& type = (IsKind(operands.front(), TypeKind::Integer) ? operands.front() : operands.back()).GetType();
    const int64_t a = operands.front().Integer();
    const int64_t b = operands.back().Integer();
    // The 64 bits are the same either way, but order depends on sign: the largest unsigned value
    // arrives here as -1, and only as `uint64_t` is it not less than 1.
    return type.IsSigned() ? Calculate(operation, type, a, b) : Calculate<uint64_t>(operation, type, a, b);
}

}  // namespace

Value Apply(Operation operation, Arguments operands) {
    const auto isInteger = [](const Value& value) { return IsKind(value, TypeKind::Integer); };
    const auto isNumber = [&](const Value& value) { return isInteger(value) || IsKind(value, TypeKind::Real); };
    if (std::ranges::all_of(operands, isNumber) && std::ranges::any_of(operands, isInteger))
        return ApplyToIntegers(operation, operands);
    // Decided before the overload search, so a class's own "==" is not invoked with a gone
    // operand.
    if (operation == Operation::Equal && std::ranges::any_of(operands, &Value::IsGone))
        return operands.front() == operands.back();

    const std::string symbol = kSymbols[static_cast<int>(operation)];
    // The left operand's class is asked first. The right one matters for a number times an object,
    // where only the object's class may know the operator.
    for (const Value& operand : operands) {
        if (operand.IsNull()) continue;
        if (const Member* overload = Member::Choose(operand.GetType().FindMembers(symbol), operands))
            return overload->Invoke({}, operands);
    }
    if (operation == Operation::Equal) return operands.front() == operands.back();

    std::string types;
    for (const Value& operand : operands)
        types += (types.empty() ? "" : " and ") + (operand.IsNull() ? "nil" : operand.GetType().FullName());
    throw InvalidOperationException("There is no operator " + symbol + " for " + types);
}

}  // namespace tarvex::lua
