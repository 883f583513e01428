/*
 * Offers the same four events to two kinds of recorder and reads back which were kept. Events are
 * told apart by their times alone, so a list of times is enough to compare. Each record read back
 * must also carry the version and the scene in its head.
 */
#include "zone/client/hosts/tvx_recorder.h"

#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/template_manager.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/records/validate_events.h"
#include "zone/rules/tarvex_zone_factory.h"

namespace tarvex::zone {
namespace {

using testing::ElementsAre;

class RecorderTest : public testing::Test {
protected:
    RecorderTest() {
        // The factory is set before the templates are made, because the cast below needs their
        // ExtConfig to be the factory's own type.
        TemplateManager::setFactory(MakeRef<battle::TarvexZoneFactory>());
        templates = MakeRef<TemplateManager>();
        Cast<battle::TarvexConfig>(templates->ExtConfig())->Version = "7.1";
    }

    /// Offers one event of each sort, at the times 1 to 4, and returns the times that a new output keeps.
    std::vector<std::int64_t> TimesKeptBy(TVXRecorder& recorder) {
        const auto out = MakeRef<MemoryStream>();
        // A recorder that has already written elsewhere must start this output with a head too, or
        // the decoding below would fail.
        recorder.SetOut(out);
        recorder.Record(MakeRef<UnitStunEvent>(1), 1);
        recorder.Record(MakeRef<RemoveObjectEvent>(1), 2);
        recorder.Record(MakeRef<battle::TVXValidateResultEvent>(), 3);
        recorder.Record(MakeRef<battle::TVXReportOverEvent>(), 4);

        std::vector<std::int64_t> times;
        // An output without a single byte holds no record to decode, which is a valid outcome for
        // a paused recorder.
        if (out->Length() == 0) return times;
        const BattleRecordData record = BattleRecordData::FromBinary(*templates, out->View()).value();
        EXPECT_EQ(record.Version, "7.1");
        EXPECT_EQ(record.SceneID, 5);
        for (const auto& entry : record.Events) times.push_back(entry.PassTimeMS);
        return times;
    }

    Ref<TemplateManager> templates;
};

TEST_F(RecorderTest, EachKeepsItsOwnSortOfEventsAndStartsEveryOutputWithAHead) {
    TVXValidateRecorder validate(templates, 5, "ValidateRecorder");
    // Both recorders keep the removal at time 2; the other three events each belong to just one of
    // them.
    EXPECT_THAT(TimesKeptBy(validate), ElementsAre(2, 3));

    TVXReplayRecorder replay(templates, 5, "ReplayRecorder");
    EXPECT_THAT(TimesKeptBy(replay), ElementsAre(1, 2, 4));
    // The filter goes by the full class name and takes out the stun at time 1.
    replay.IgnoreMessages = {"VizireVA.Zone.UnitStunEvent"};
    EXPECT_THAT(TimesKeptBy(replay), ElementsAre(2, 4));
    replay.SetPause(true);
    EXPECT_THAT(TimesKeptBy(replay), ElementsAre());
}

}  // namespace
}  // namespace tarvex::zone
