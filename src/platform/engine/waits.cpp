/*
 * Each wait holds a condition that tells when it is over; end moments are fixed at the call, not
 * at the first test.
 */
#include "platform/engine/waits.h"

namespace tarvex::engine {

Wait WaitSeconds(float seconds) {
    return Wait([end = Time::Now() + seconds] { return Time::HasReached(end); });
}

Wait WaitUnscaledSeconds(float seconds) {
    return Wait([end = Time::UnscaledNow() + seconds] { return Time::UnscaledNow() + Time::kSlack >= end; });
}

Wait WaitFor(const Ref<Request>& request) {
    return Wait([request] { return !request || request->IsDone(); });
}

}  // namespace tarvex::engine
