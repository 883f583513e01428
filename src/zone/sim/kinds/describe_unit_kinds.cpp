/*
 * Registers the unit kinds with the reflection layer: each call gives a class its base, its public
 * name and the members that can be reached by name. The names are plain strings, so renaming a C++
 * member does not change them, and whoever looks a member up by name depends on them.
 */
#include "zone/sim/kinds/describe_unit_kinds.h"

#include "core/reflection/describe.h"
#include "zone/model/messages/message.h"
#include "zone/sim/ai/hate_system.h"
#include "zone/sim/kinds/instance_building.h"
#include "zone/sim/kinds/instance_guard.h"
#include "zone/sim/kinds/instance_manual.h"
#include "zone/sim/kinds/instance_nature.h"
#include "zone/sim/kinds/instance_pet.h"
#include "zone/sim/kinds/instance_player.h"
#include "zone/sim/kinds/instance_zone_trigger.h"
#include "zone/sim/scene/zone_way_point.h"

namespace tarvex::zone {

void DescribeUnitKinds() {
    DescribeStates();
    HateSystem::Describe();
    // TracingTarget has a getter and no setter, so it can be read here but not assigned.
    Class<InstanceGuard, InstanceUnit>("VizireVA.Zone.Instance.InstanceGuard")
        .Property("TracingTarget", &InstanceGuard::TracingTarget)
        .Method("attackTo", &InstanceGuard::attackTo)
        .Method("followAndAttack", &InstanceGuard::followAndAttack)
        .Method("guard", &InstanceGuard::guard)
        .Method("onAddEnemy", &InstanceGuard::onAddEnemy);
    // Names InstanceGuard as its base and adds no member of its own.
    Class<InstanceHero, InstanceGuard>("VizireVA.Zone.Instance.InstanceHero");
    // PlayerUUID goes through its getter and setter, while the two fields are bound directly, so
    // writing them runs no code of the class.
    Class<InstancePlayer, InstanceUnit>("VizireVA.Zone.Instance.InstancePlayer")
        .Property("PlayerUUID", &InstancePlayer::PlayerUUID, &InstancePlayer::SetPlayerUUID)
        .Field("ClientID", &InstancePlayer::ClientID)
        .Field("IsGuard", &InstancePlayer::IsGuard)
        .Property("KilledPlayersID", &InstancePlayer::KilledPlayersID)
        .Method("doRequest", &InstancePlayer::doRequest);
    Class<InstanceManual, InstanceUnit>("VizireVA.Zone.Instance.InstanceManual")
        .Property("PlayerUUID", &InstanceManual::PlayerUUID, &InstanceManual::SetPlayerUUID);
    Class<InstancePet, InstanceUnit>("VizireVA.Zone.Instance.InstancePet")
        .Property("Master", &InstancePet::Master, &InstancePet::SetMaster);
    // This kind and the two after it register just their name and base.
    Class<InstanceNature, InstanceUnit>("VizireVA.Zone.Instance.InstanceNature");
    Class<InstanceBuilding, InstanceUnit>("VizireVA.Zone.Instance.InstanceBuilding");
    Class<InstanceZoneTrigger, InstanceUnit>("VizireVA.Zone.Instance.InstanceZoneTrigger");
}

}  // namespace tarvex::zone
