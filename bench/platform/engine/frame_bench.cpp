#include "platform/engine/engine.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/time.h"
#include "support/bench.h"

namespace tarvex::engine {
namespace {

/// Is visited in every frame, and finds that it has nothing to do.
class Idler final : public Component {
    void OnUpdate() override {
        if (secondsLeft_ > 0) secondsLeft_ -= Time::Delta();
    }

    float secondsLeft_ = 0;
};

void AddIdlers(int count) {
    for (int i = 0; i < count; ++i) Entity::Create("idler").Add<Idler>();
}

void Yardstick() {
    for (int i = 0; i < 20000; ++i) bench::DoNotOptimize(i);
}

TARVEX_BENCH(IdleFrame) {
    Engine loop;
    const bench::Work frame = [&] { loop.Step(); };
    // There is only one scene, so the two sizes are timed one after the other against the same yardstick.
    AddIdlers(1000);
    const double small = bench::Ratio(frame, Yardstick);
    AddIdlers(9000);
    const double large = bench::Ratio(frame, Yardstick);
    bench::Report("engine: frame over 10,000 idle objects / over 1,000", large / small, 12);
    bench::Report("engine: allocations in an idle frame", static_cast<double>(bench::Allocations(frame)), 0);
}

}  // namespace
}  // namespace tarvex::engine
