#pragma once

namespace tarvex {

/// Throws when this thread's stack is nearly used up. A function that calls itself along links which scripts or files
/// can make calls this first, so that a cycle ends in an error instead of a crash.
void RequireStackRoom();

}  // namespace tarvex
