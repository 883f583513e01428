#pragma once

#include "core/reflection/value.h"

namespace tarvex::lua {

enum class Operation { Add, Subtract, Multiply, Divide, Negate, Equal, Less, LessOrEqual };

/// Applies the operator that the class of either operand describes, or works on boxed 64-bit integers. Equality without
/// an operator is identity.
Value Apply(Operation operation, Arguments operands);

}  // namespace tarvex::lua
