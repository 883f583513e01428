/*
 * Draws each new message's number from an atomic counter that wraps on overflow.
 */
#include "core/io/net_message.h"

#include <atomic>

namespace tarvex {

namespace {
constinit std::atomic<std::int32_t> nextMessageId{0};
}

NetMessage::NetMessage() : messageId_(nextMessageId.fetch_add(1, std::memory_order_relaxed)) {}

}  // namespace tarvex
