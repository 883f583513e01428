/*
 * Keeps a chain of listeners for each thread, linked through `outer_`, and passes a report to the
 * newest, or to nobody when there is none.
 */
#include "core/reflection/handler_mistakes.h"

#include <utility>

namespace tarvex {
namespace {

thread_local HandlerMistakes* innermost = nullptr;

}  // namespace

HandlerMistakes::HandlerMistakes(Listener listener)
    : listener_(std::move(listener)), outer_(std::exchange(innermost, this)) {}

HandlerMistakes::~HandlerMistakes() {
    // Right only when listeners end in the reverse order of their making, on the same thread, as
    // scoped locals do.
    innermost = outer_;
}

void HandlerMistakes::Report(const std::string& reason) {
    if (innermost) innermost->listener_(reason);
}

}  // namespace tarvex
