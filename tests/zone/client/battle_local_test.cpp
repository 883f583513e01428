/*
 * Runs a zone and its mirror in one process and follows an actor's input through both. The input
 * leaves the host, moves the unit in the zone and returns as events that move the mirror's actor.
 * A recorder listens along, so its event count can be held against the packages received.
 */
#include "zone/client/hosts/battle_local.h"

#include "core/text/xml_util.h"
#include "mirror_fixture.h"
#include "support/temp_folder.h"
#include "zone/model/records/battle_recorder.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/scene/editor_scene.h"

namespace tarvex::zone {
namespace {

using BattleLocalTest = MirrorTest;

TEST_F(BattleLocalTest, AnActorsInputMovesItsUnitInTheZoneAndComesBackToTheMirror) {
    content.Unit(1).UType = UnitInfo::UnitType::TYPE_PLAYER;
    const test::TempFolder folder;
    folder.Write("scenes/1.xml", XmlUtil::ObjectToXml(Value(content.Scene())).ToString());
    BattleLocalPlay host(DataRoot(folder.Path()), content.Scene(), 4, nullptr);
    const TemplateManager& templates = *host.Layer().Templates();
    const auto recorder = MakeRef<BattleRecorder>(templates, 1, "all");
    host.SetRecoder(recorder);
    // The zone runs between the host's two calls, so that it can answer input from BeginUpdate
    // before Update takes the answers in.
    const auto step = [&](int count) {
        for (int i = 0; i < count; ++i) {
            host.BeginUpdate(kStepMS);
            host.Zone().Update(kStepMS);
            host.Update(kStepMS);
        }
    };

    const InstanceUnit* player = host.Zone().AddUnit(1, "", 0, 1, 20, 20, 0);
    // Queued by hand: the lock makes the new unit the mirror's actor, which the input below needs.
    host.Zone().queueEvent(Lock(player->ID(), 20, 20));
    step(3);
    EXPECT_EQ(host.Layer().Data()->ID, 1);
    host.Actor()->SendUnitAxis(1, 0);
    step(5);
    EXPECT_GT(player->X(), 21);
    EXPECT_THAT(*host.Actor(), IsAt(player->X(), 20));
    EXPECT_EQ(Count(BattleRecordData::FromBinary(templates, *recorder->ToBinary())->Events), host.RecvPackages());
}

}  // namespace
}  // namespace tarvex::zone
