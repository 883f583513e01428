/*
 * Builds and throws the errors for failed pointer and index checks; the latter names index and
 * size.
 */
#include "core/util/error.h"

#include <fmt/format.h>

namespace tarvex {

void ThrowNullReference() {
    throw NullReferenceException("A required object is missing");
}

void ThrowIndexOutOfRange(long long index, std::size_t size) {
    throw OutOfRangeException(fmt::format("Index {} is outside a collection of {}", index, size));
}

}  // namespace tarvex
