/*
 * Shows how the time of a zone's tick grows when the number of units doubles: a ratio of 2 would
 * be linear growth, 4 quadratic. Each benchmark deploys a large and a small Field from the same
 * content, lets both settle by turns and then compares them. A Field is the listener of its own
 * scene and ignores what it is told, so the time goes to the simulation.
 */
#include "support/bench.h"
#include "support/zone/zone_content.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone_listener.h"
#include "zone/sim/scene/editor_scene.h"

namespace tarvex::zone {
namespace {

// At 31 ticks a call, one call moves the zone on by 1,023 ms.
constexpr int kTickMS = 33;
/// Each measured call spans a whole period of the slowest timers, so that all calls do the same work.
constexpr int kTicksPerCall = 31;
constexpr int kWarmUpCalls = 5;
constexpr float kCentre = 64;

/// A field that is a single space cell, as in the game, so every query meets every unit.
class Field : private InstanceZoneListener {
public:
    // The scene is given this object as its listener, so a Field must stay in place while the
    // scene uses it. The base is private, hence the cast is made here, where it is accessible.
    explicit Field(test::ZoneContent& content)
        : scene_(EditorScene::Create(content.Templates(), static_cast<InstanceZoneListener&>(*this), content.Scene(),
                                     nullptr, 1024)) {}

    /// In ranks of `width`, a little apart.
    void Deploy(int templateID, int count, int width, int forces) {
        constexpr float kSpacing = 2.5f;
        for (int i = 0; i < count; ++i) {
            // For 96 units in ranks of 8, unit 9 stands in column 1 of rank 1: x = 64 + 2.5 * (1 -
            // 4) = 56.5 and y = 64 + 2.5 * (1 - 6) = 51.5. The divisions are whole on purpose, as
            // they give the rank.
            const float x = kCentre + kSpacing * static_cast<float>(i % width - width / 2);
            const float y = kCentre + kSpacing * static_cast<float>(i / width - count / width / 2);
            units_.push_back(scene_->AddUnit(templateID, "", static_cast<std::uint8_t>(i % forces), 1, x, y, 0));
        }
    }

    void Fight() {
        for (int i = 0; i < kTicksPerCall; ++i) scene_->Update(kTickMS);
    }

    void PushToCentre() {
        for (int i = 0; i < kTicksPerCall; ++i) {
            for (InstanceUnit* unit : units_) unit->moveImpactTo(kCentre, kCentre, unit->MoveSpeedSEC(), kTickMS);
            scene_->Update(kTickMS);
        }
    }

private:
    void onEventHandler(const Ref<Event>&) override {}
    void onResponseHandler(InstanceZoneObject&, const ActorRequest&, const Ref<ActorResponse>&) override {}

    Ref<EditorScene> scene_;
    // Plain pointers, which keep no unit alive: PushToCentre relies on the units staying in the
    // scene.
    std::vector<InstanceUnit*> units_;
};

// Both sides get the same five calls, about five seconds of zone time, before the clock counts.
// Otherwise the ratio would include the units still closing in.
double SettledRatio(const bench::Work& work, const bench::Work& baseline) {
    for (int i = 0; i < kWarmUpCalls; ++i) {
        work();
        baseline();
    }
    return bench::Ratio(work, baseline);
}

TARVEX_BENCH(FightingUnits) {
    test::ZoneContent content;
    content.Strike(10, /*attack=*/1);
    // Health this large against an attack of 1 keeps the units from dying, so their number stays
    // the same while they are measured.
    content.Unit(1, /*baseSkill=*/10).HealthPoint = 1'000'000'000;
    Field large(content);
    Field small(content);
    large.Deploy(1, 96, 8, 2);
    small.Deploy(1, 48, 8, 2);
    bench::Report("zone: tick with 96 fighting units / 48",
                  SettledRatio([&] { large.Fight(); }, [&] { small.Fight(); }), 5);
}

TARVEX_BENCH(PushingCrowd) {
    test::ZoneContent content;
    // No base skill, and below one force for all, so the units just push and do not fight.
    content.Unit(1, 0, UnitInfo::UnitType::TYPE_MANUAL);
    Field large(content);
    Field small(content);
    large.Deploy(1, 100, 10, 1);
    // Seven to a rank keeps 50 units roughly square, like the ten by ten of the large crowd.
    small.Deploy(1, 50, 7, 1);
    bench::Report("zone: crowd of 100 pushing units / 50",
                  SettledRatio([&] { large.PushToCentre(); }, [&] { small.PushToCentre(); }), 6);
}

}  // namespace
}  // namespace tarvex::zone
