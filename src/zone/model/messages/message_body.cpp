/*
 * Throws for NarrowCount, so the header needs neither fmt nor the message text.
 */
#include "zone/model/messages/message_body.h"

#include <fmt/format.h>

namespace tarvex::zone {

void ThrowCountOverflow(std::string_view what, size_t size) {
    throw OverflowException(fmt::format("{} overflow : Size={}", what, size));
}

}  // namespace tarvex::zone
