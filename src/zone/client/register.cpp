#include "zone/client/register.h"

#include "core/reflection/describe.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/templates/unit_info.h"
#include "zone/rules/register.h"

namespace tarvex::zone {

void RegisterZoneClientTypes() {
    battle::RegisterBattleRules();

    Class<ZoneNode>("VizireVA.ZoneClient.ZoneNode")
        .Property("X", &ZoneNode::X)
        .Property("Y", &ZoneNode::Y)
        .Property("Z", &ZoneNode::Z)
        .Method("GetAttribute", &ZoneNode::GetAttribute)
        .Method("SetAttribute", &ZoneNode::SetAttribute);

    Class<ZoneObject, ZoneNode>("VizireVA.ZoneClient.ZoneObject")
        .Property("ObjectID", &ZoneObject::ObjectID)
        .Property("Name", &ZoneObject::Name)
        .Property("DisplayName", &ZoneObject::DisplayName)
        .Property("Direction", &ZoneObject::Direction);

    using T = ZoneUnit;
    Class<T, ZoneObject>("VizireVA.ZoneClient.ZoneUnit")
        .Field("Info", &T::Info)
        .Property("Force", &T::Force)
        .Property("HP", &T::HP)
        .Property("MP", &T::MP)
        .Property("SP", &T::SP)
        .Property("MaxHP", &T::MaxHP)
        .Property("MaxMP", &T::MaxMP)
        .Property("Money", &T::Money)
        .Property("MoveSpeedSEC", &T::MoveSpeedSEC)
        .Property("FastCastRate", &T::FastCastRate)
        .Property("IsActive", &T::IsActive)
        .Property("CurrentState", &T::CurrentState)
        .Property("BaseSkillID", &T::BaseSkillID)
        .Method("GetDeadTimeCD", &T::GetDeadTimeCD)
        .Method("GetEnvironmentVar", &T::GetEnvironmentVar);
}

}  // namespace tarvex::zone
