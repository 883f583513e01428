/*
 * Plays battles generated from numbered seeds and checks after each tick that events, hooks and
 * the state of the objects agree. A WatchedBattle runs the whole battle in its constructor: the
 * generator meddles with the scene, the scene updates and calls back, and the callbacks raise
 * tallies kept by object ID, which are then checked. Afterwards the encoded events and the totals
 * remain, which the tests compare between two plays of a seed or hold against a minimum.
 */
#include <map>
#include <set>

#include <gtest/gtest.h>

#include "core/text/xml_util.h"
#include "support/zone/battle_generator.h"
#include "zone/model/messages/battle_codec.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone_listener.h"
#include "zone/sim/scene/editor_scene.h"

namespace tarvex::zone {
namespace {

/// Plays one generated battle, and checks after every tick that what was announced is what happened.
class WatchedBattle : private InstanceZoneListener {
public:
    /// Leaves the content and the caller's generator as they were, ready to play again.
    WatchedBattle(test::ZoneContent& content, test::BattleGenerator generator) : codec_(*content.Templates()) {
        // The generator came by value and the scene data is cloned, so a second play starts from
        // the same state.
        const auto scene = EditorScene::Create(content.Templates(), static_cast<InstanceZoneListener&>(*this),
                                               XmlUtil::CloneObject(content.Scene()), nullptr, kSpaceDiv);
        scene->OnUnitDead.Add([this](auto&, InstanceUnit& unit, auto&) { ++tallies_[unit.ID()].deathHooks; });
        scene->OnUnitRemoved.Add([this](auto&, InstanceUnit& unit) { ++tallies_[unit.ID()].removalHooks; });
        for (int tick = 0; tick < kTicks && !testing::Test::HasFailure(); ++tick) {
            generator.Meddle(*scene);
            scene->Update(generator.NextTickMS());
            // Done after the update, so that an object which has just appeared has its pointer
            // before the checks.
            for (InstanceZoneObject* object : scene->allObjs()) tallies_[object->ID()].object = object;
            for (auto& [id, tally] : tallies_) Check(tally);
        }
    }

    Bytes eventBytes;
    int deaths = 0;
    int rebirths = 0;

private:
    static constexpr int kTicks = 120;
    static constexpr int kSpaceDiv = 16;

    struct Tally {
        InstanceZoneObject* object = nullptr;
        int deathEvents = 0;
        int deathHooks = 0;
        int rebirthEvents = 0;
        int removalEvents = 0;
        int removalHooks = 0;
        // Counts ticks in a row, and falls back to 0 as soon as the death is announced or the unit
        // is excused.
        int ticksDeadUnannounced = 0;
    };

    void onEventHandler(const Ref<Event>& event) override {
        Bytes bytes;
        // Encoding at once fixes the event as it is now and in the order sent, so two plays can be
        // compared byte by byte.
        EXPECT_TRUE(codec_.doEncodeBin(bytes, event)) << event->ToString();
        eventBytes.insert(eventBytes.end(), bytes.begin(), bytes.end());
        if (const auto death = As<UnitDeadEvent>(event)) ++deaths, ++tallies_[death->object_id].deathEvents;
        if (const auto birth = As<UnitRebirthEvent>(event)) ++rebirths, ++tallies_[birth->object_id].rebirthEvents;
        if (const auto removal = As<RemoveObjectEvent>(event)) ++tallies_[removal->object_id].removalEvents;
    }

    void onResponseHandler(InstanceZoneObject&, const ActorRequest&, const Ref<ActorResponse>&) override {}

    static void Check(Tally& tally) {
        EXPECT_LE(tally.removalEvents, 1);
        if (!tally.object) return;  // it came and went between two ticks
        const InstanceZoneObject& object = *tally.object;
        // The negation counts as 1 or 0: a disabled object needs exactly one removal event, an
        // enabled one none.
        EXPECT_EQ(tally.removalEvents, !object.Enable()) << object.ToString() << object.ID();
        // An infinity or NaN in one coordinate carries over into the sum, so one test covers all
        // three.
        EXPECT_TRUE(std::isfinite(object.X() + object.Y() + object.Z())) << object.ToString() << object.ID();
        if (const auto* unit = dynamic_cast<const InstanceUnit*>(&object)) CheckUnit(*unit, tally);
    }

    static void CheckUnit(const InstanceUnit& unit, Tally& tally) {
        const int id = unit.ID();
        EXPECT_TRUE(unit.CurrentHP() >= 0 && unit.CurrentHP() <= unit.MaxHP()) << id;
        EXPECT_EQ(tally.removalHooks, tally.removalEvents) << id;
        EXPECT_EQ(tally.deathHooks, tally.deathEvents) << id;

        // Deaths and rebirths alternate. A death by a mere change of HP waits for the unit's next state step.
        const int announcedDead = tally.deathEvents - tally.rebirthEvents;
        // Two deaths and one rebirth leave 1, which needs a dead unit. A second death with no
        // rebirth between would leave 2, a rebirth without a death -1, and both fail.
        EXPECT_TRUE(announcedDead == 0 || (announcedDead == 1 && unit.IsDead())) << id << ": " << announcedDead;
        // Paused and removed units are excused, so their wait is not held against them.
        const bool isOverdue = unit.IsDead() && announcedDead == 0 && unit.Enable() && !unit.IsPaused();
        tally.ticksDeadUnannounced = isOverdue ? tally.ticksDeadUnannounced + 1 : 0;
        EXPECT_LE(tally.ticksDeadUnannounced, 1) << id;
    }

    SynchronizedBattleCodec codec_;
    std::map<int, Tally> tallies_;
};

constexpr int kBatches = 8;
constexpr int kBattlesInABatch = 25;

class GeneratedBattles : public testing::TestWithParam<int> {};

TEST_P(GeneratedBattles, AnnounceEveryDeathAndRemovalOnceAndKeepHPInRange) {
    int deaths = 0;
    int rebirths = 0;
    for (int i = 0; i < kBattlesInABatch && !HasFailure(); ++i) {
        // Batch 3, for example, plays seeds 75 to 99; the eight batches cover 0 to 199 without
        // overlap.
        const int seed = GetParam() * kBattlesInABatch + i;
        SCOPED_TRACE("seed " + std::to_string(seed));
        test::ZoneContent content;
        const WatchedBattle battle(content, test::BattleGenerator(content, seed));
        deaths += battle.deaths;
        rebirths += battle.rebirths;
    }
    // Or the battles were too tame to show anything.
    EXPECT_GT(deaths, 10 * kBattlesInABatch);
    // More than one rebirth a battle on average, as the line above asks for more than ten deaths.
    EXPECT_GT(rebirths, kBattlesInABatch);
}

INSTANTIATE_TEST_SUITE_P(Batch, GeneratedBattles, testing::Range(0, kBatches));

TEST(GeneratedBattle, GivesTheSameEventBytesWhenPlayedAgain) {
    std::set<Bytes> outcomes;
    for (const int seed : {1, 2, 3, 4, 5}) {
        test::ZoneContent content;
        const test::BattleGenerator generator(content, seed);
        const auto play = [&] { return WatchedBattle(content, generator).eventBytes; };
        const Bytes first = play();
        EXPECT_TRUE(play() == first) << "seed " << seed;
        outcomes.insert(first);
    }
    // Five different streams show that the seed matters, and that the plays did not match merely
    // because nothing was sent.
    EXPECT_EQ(outcomes.size(), 5);
}

}  // namespace
}  // namespace tarvex::zone
