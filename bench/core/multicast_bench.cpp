/*
 * Counts allocations while an event with three handlers fires; the handlers are added beforehand,
 * so their storage stays uncounted.
 */
#include "core/util/multicast.h"
#include "support/bench.h"

namespace tarvex {

TARVEX_BENCH(Multicast) {
    Multicast<int> event;
    int sum = 0;
    for (int i = 0; i < 3; ++i) event.Add([&sum](int value) { sum += value; });
    bench::Report("core: allocations when firing an event with 3 handlers", bench::Allocations([&] { event(1); }), 0);
    bench::DoNotOptimize(sum);
}

}  // namespace tarvex
