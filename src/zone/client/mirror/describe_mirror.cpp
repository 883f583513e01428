/*
 * Tells the reflection system which members of the layer, its objects, its units and the actor can
 * be reached by name. `DescribeMirror` runs the four parts, and each base class is described
 * before the classes that name it. The strings are the names that callers use, so they have to
 * stay the same when a C++ member is renamed. Lambdas stand in where a C++ signature does not fit
 * such a call: for results handed back through references, and for a pointer to an entry that may
 * go away.
 */
#include "zone/client/mirror/describe_mirror.h"

#include "core/reflection/describe.h"
#include "core/reflection/results.h"
#include "zone/client/mirror/skill_prediction.h"
#include "zone/client/mirror/zone_layer.h"
#include "zone/client/mirror/zone_spell.h"
#include "zone/client/mirror/zone_unit_tables.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/scene/scene_data.h"
#include "zone/model/scene/zone_info.h"

namespace tarvex::zone {

namespace {

/// The ground as it is now, decorations included. Later changes do not reach this copy.
Ref<ZoneInfo> CopyTerrain(ZoneLayer& layer) {
    // Only the cells are taken from the live terrain; the rest of the result comes from the
    // scene's data. The matrix must cover `XCount` by `YCount` cells, since each of them is
    // written by its index.
    const ZoneTerrainData& terrain = layer.Terrain();
    const Ref<ZoneInfo> copy = layer.Data()->ZoneData();
    for (int bx = 0; bx < terrain.XCount(); ++bx) {
        for (int by = 0; by < terrain.YCount(); ++by) copy->TerrainMatrix().At(bx, by) = terrain.getValue(bx, by);
    }
    return copy;
}

// The layer's own `Terrain()` gives a reference to the live ground, so the property goes through
// `CopyTerrain` instead. Reading it walks the whole grid, 20,000 cells for a terrain of 200 by
// 100, so a caller that looks at many cells should hold on to one result.
void DescribeLayer() {
    using T = ZoneLayer;
    Class<T>("VizireVA.ZoneClient.ZoneLayer")
        .Field("LayerInit", &T::LayerInit)
        .Field("ObjectEnter", &T::ObjectEnter)
        .Field("ObjectLeave", &T::ObjectLeave)
        .Field("ActorAdded", &T::ActorAdded)
        .Field("GameOver", &T::GameOver)
        .Field("DecorationChanged", &T::DecorationChanged)
        .Field("MessageReceived", &T::MessageReceived)
        .Field("ObjectMessageReceived", &T::ObjectMessageReceived)
        .Field("ActorSyncMode", &T::ActorSyncMode)
        .Field("AsyncUnitPosModifyMaxRange", &T::AsyncUnitPosModifyMaxRange)
        .Field("CurrentIntervalMS", &T::CurrentIntervalMS)
        .Property("DataRoot", &T::DataRoot)
        .Property("Templates", &T::Templates)
        .Property("Data", &T::Data)
        .Property("Terrain", &CopyTerrain)
        .Property("ClientResourceVersion", &T::ClientResourceVersion)
        .Property("ServerResourceVersion", &T::ServerResourceVersion)
        .Property("ServerTimeMS", &T::ServerTimeMS)
        .Property("IsHalfSync", &T::IsHalfSync)
        .Property("IsSyncZ", &T::IsSyncZ)
        .Property("Actor", &T::Actor)
        .Property("ActorID", &T::ActorID)
        .Property("Objects", &T::Objects)
        .Property("ObjectsCount", &T::ObjectsCount)
        .Property("Flags", &T::Flags)
        .Method("GetObject", &T::GetObject)
        .Method("GetUnit", &T::GetUnit)
        .Method("GetFlag", &T::GetFlag)
        .Method("GetEnvironmentVar", &T::GetEnvironmentVar)
        .Method("ListEnvironmentVars", &T::ListEnvironmentVars)
        .Method("GetNearUnit", &T::GetNearUnit)
        .Method("GetNearTarget", &T::GetNearTarget)
        .Method("GetNearPickableItem", &T::GetNearPickableItem)
        .Method("IsPickableItem", &T::IsPickableItem)
        .Method("IsAttackable", &T::IsAttackable)
        .Method("GetSkillAttackableUnits", &T::GetSkillAttackableUnits)
        .Method("TouchMap", &T::TouchMap)
        .Method("TouchUnit", &T::TouchUnit)
        .Method("TouchBuilding", &T::TouchBuilding)
        .Method("TouchAny", [](T& self, const ZoneUnit& unit, float addX, float addY) {
            // `TouchAny` takes the two offsets by reference and may change them. The lambda's
            // parameters are copies, so the changes would be lost to the caller if they were not
            // returned after the answer.
            const bool touches = self.TouchAny(unit, addX, addY);
            return Results{{touches, addX, addY}};
        });
}

// The second class given to `Class` is the base, so `ObjectID` is described once for items, spells
// and units. A decoration names `ZoneNode` and not `ZoneObject` as its base, so it has a position
// but no `ObjectID` or `Direction`.
void DescribeObjects() {
    // `X` and `Y` have a getter only, while `Z` has a setter too: a caller can lift or lower a
    // node through these properties, but not move it across the ground.
    Class<ZoneNode>("VizireVA.ZoneClient.ZoneNode")
        .Property("Parent", &ZoneNode::Parent)
        .Property("Templates", &ZoneNode::Templates)
        .Property("X", &ZoneNode::X)
        .Property("Y", &ZoneNode::Y)
        .Property("Z", &ZoneNode::Z, &ZoneNode::SetZ)
        .Method("GetAttribute", &ZoneNode::GetAttribute)
        .Method("SetAttribute", &ZoneNode::SetAttribute);

    Class<ZoneObject, ZoneNode>("VizireVA.ZoneClient.ZoneObject")
        .Field("OnDoEvent", &ZoneObject::OnDoEvent)
        .Property("ObjectID", &ZoneObject::ObjectID)
        .Property("Name", &ZoneObject::Name)
        .Property("DisplayName", &ZoneObject::DisplayName)
        .Property("TouchObj", &ZoneObject::TouchObj)
        .Property("TouchMap", &ZoneObject::TouchMap)
        .Property("Direction", &ZoneObject::Direction, &ZoneObject::SetDirection);

    Class<ZoneItem, ZoneObject>("VizireVA.ZoneClient.ZoneItem")
        .Field("Info", &ZoneItem::Info)
        .Property("Force", &ZoneItem::Force);

    Class<ZoneEditorDecoration, ZoneNode>("VizireVA.ZoneClient.ZoneEditorDecoration")
        .Field("Data", &ZoneEditorDecoration::Data)
        .Field("Name", &ZoneEditorDecoration::Name)
        .Field("Enable", &ZoneEditorDecoration::Enable)
        .Field("W", &ZoneEditorDecoration::W)
        .Field("H", &ZoneEditorDecoration::H)
        .Method("DecorationChanged", &ZoneEditorDecoration::DecorationChanged);

    Class<ZoneSpell, ZoneObject>("VizireVA.ZoneClient.ZoneSpell")
        .Field("Info", &ZoneSpell::Info)
        .Field("Sender", &ZoneSpell::Sender)
        .Field("Launcher", &ZoneSpell::Launcher)
        .Field("Target", &ZoneSpell::Target)
        .Field("TargetPos", &ZoneSpell::TargetPos)
        .Property("LaunchHeight", &ZoneSpell::LaunchHeight, &ZoneSpell::SetLaunchHeight);
}

// The three nested classes name no base, and their properties have getters only. The plus sign in
// the names joins a nested class to its outer class, as in .NET type names.
void DescribeUnitTables() {
    using Skill = ZoneUnit::SkillState;
    Class<Skill>("VizireVA.ZoneClient.ZoneUnit+SkillState")
        .Field("Data", &Skill::Data)
        .Property("CDPercent", &Skill::CDPercent)
        .Property("IsCD", &Skill::IsCD)
        .Property("ActionSpeed", &Skill::ActionSpeed)
        .Property("CurrentActionID", &Skill::CurrentActionID)
        .Property("PassTimeMS", &Skill::PassTimeMS)
        .Property("StopTimeMS", &Skill::StopTimeMS)
        .Property("FullCDTimeMS", &Skill::FullCDTimeMS)
        .Method("ClearCD", &Skill::ClearCD)
        .Method("DecreaseCD", &Skill::DecreaseCD)
        .Method("DecreaseCD_Pct", &Skill::DecreaseCD_Pct);

    using Buff = ZoneUnit::BuffState;
    Class<Buff>("VizireVA.ZoneClient.ZoneUnit+BuffState")
        .Field("Data", &Buff::Data)
        .Property("IsDone", &Buff::IsDone)
        .Property("CDPercent", &Buff::CDPercent)
        .Property("OverlayLevel", &Buff::OverlayLevel);

    using Slot = ZoneUnit::ItemSlot;
    Class<Slot>("VizireVA.ZoneClient.ZoneUnit+ItemSlot")
        .Property("Data", &Slot::Data)
        .Property("Count", &Slot::Count)
        .Property("IsEmpty", &Slot::IsEmpty);
}

// One description for two classes. Each must have all five members under these names, with the
// first three fit to be bound as fields, or the instantiation does not compile.
template <class Countdown>
void DescribeCountdown(std::string_view name) {
    Class<Countdown>(name)
        .Field("Tag", &Countdown::Tag)
        .Field("TotalTimeMS", &Countdown::TotalTimeMS)
        .Field("PassTimeMS", &Countdown::PassTimeMS)
        .Property("IsEnd", &Countdown::IsEnd)
        .Property("Percent", &Countdown::Percent);
}

void DescribeUnit() {
    using T = ZoneUnit;
    DescribeUnitTables();
    DescribeCountdown<T::PickCountdown>("VizireVA.ZoneClient.ZoneUnit+PickCountdown");
    DescribeCountdown<T::ItemCoolDown>("VizireVA.ZoneClient.ZoneUnit+ItemCoolDown");
    // `DescribeCountdown` does not fit this class: it binds `TotalTimeMS` as a field, and here
    // that is a property.
    Class<T::FallingDown>("VizireVA.ZoneClient.ZoneUnit+FallingDown")
        .Property("ZSpeedSEC", &T::FallingDown::ZSpeedSEC)
        .Property("IsEnd", &T::FallingDown::IsEnd)
        .Property("TotalTimeMS", &T::FallingDown::TotalTimeMS);

    // `SetDirection` is overloaded, and `Overload` picks the form with a flag, the one that
    // `PreFaceTo` passes as `smooth`. The `Direction` property from `ZoneObject` goes through that
    // class's own setter instead. Of the properties added here, only `CurrentState` and
    // `BaseSkillID` can be set.
    Class<T, ZoneObject>("VizireVA.ZoneClient.ZoneUnit")
        .Field("SyncInfo", &T::SyncInfo)
        .Field("Info", &T::Info)
        .Field("OnHPChanged", &T::OnHPChanged)
        .Field("OnMPChanged", &T::OnMPChanged)
        .Field("OnMoneyChanged", &T::OnMoneyChanged)
        .Field("OnActionChanged", &T::OnActionChanged)
        .Field("OnSkillChanged", &T::OnSkillChanged)
        .Field("OnLaunchSkill", &T::OnLaunchSkill)
        .Field("OnSkillActionChanged", &T::OnSkillActionChanged)
        .Field("OnStartPickObject", &T::OnStartPickObject)
        .Field("OnStopPickObject", &T::OnStopPickObject)
        .Property("PlayerUUID", &T::PlayerUUID)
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
        .Property("CurrentState", &T::CurrentState, &T::SetCurrentState)
        .Property("BaseSkillID", &T::BaseSkillID, &T::SetBaseSkillID)
        .Property("PickEvent", &T::PickEvent)
        .Method("SetDirection", Overload<float, bool>(&T::SetDirection))
        .Method("StartFly", &T::StartFly)
        .Method("GetDeadTimeCD", &T::GetDeadTimeCD)
        .Method("GetEnvironmentVar", &T::GetEnvironmentVar)
        .Method("ListEnvironmentVars", &T::ListEnvironmentVars)
        .Method("GetSkillState", &T::GetSkillState)
        .Method("GetSkillStatus", &T::GetSkillStatus)
        .Method("GetBuff", &T::GetBuff)
        .Method("GetBuffStatus", &T::GetBuffStatus)
        .Method("GetItem", &T::GetItem)
        .Method("GetItemSlots", &T::GetItemSlots)
        .Method("GetItemByTemplateID", &T::GetItemByTemplateID)
        .Method("GetCoolDownItem", [](const T& self, int id) {
            // A copy, because the unit drops the entry at its end.
            const auto* coolDown = self.GetCoolDownItem(id);
            // The lookup gives null for an id without an entry, which must not be dereferenced and
            // becomes an empty optional.
            return coolDown ? std::optional(*coolDown) : std::nullopt;
        });
}

void DescribeActor() {
    using T = ZoneActor;
    using Move = T::PreSkillStartMove;
    // `Update` is left out, so a caller can stop a start move or change `IsNoneTouch`, but cannot
    // step it. The flag may be changed while the move runs, because `Update` looks at it anew:
    // while it is set, units do not block the move, though buildings still do.
    Class<Move>("VizireVA.ZoneClient.ZoneActor+PreSkillStartMove")
        .Field("IsNoneTouch", &Move::IsNoneTouch)
        .Property("IsEnd", &Move::IsEnd)
        .Property("TotalTimeMS", &Move::TotalTimeMS)
        .Method("Stop", &Move::Stop);

    // Several names stand for more than one function. `PreMoveTo` with three arguments takes an
    // angle, and with four a point, each followed by speed and interval. `SendUnitLaunchSkill` has
    // two forms with one argument, an action or an `int`, so the number of arguments alone does
    // not tell them apart.
    Class<T, ZoneUnit>("VizireVA.ZoneClient.ZoneActor")
        .Field("LoginData", &T::LoginData)
        .Field("IsSkillAutoFocusTarget", &T::IsSkillAutoFocusTarget)
        .Property("IsGuard", &T::IsGuard)
        .Property("TargetUnitID", &T::TargetUnitID)
        .Method("SendUnitAxis", Overload<float>(&T::SendUnitAxis))
        .Method("SendUnitAxis", Overload<float, float>(&T::SendUnitAxis))
        .Method("SendUnitStopMove", &T::SendUnitStopMove)
        .Method("SendUnitMove", &T::SendUnitMove)
        .Method("SendUnitFaceTo", Overload<float>(&T::SendUnitFaceTo))
        .Method("SendUnitFaceTo", Overload<float, float>(&T::SendUnitFaceTo))
        .Method("SendUnitSlip", &T::SendUnitSlip)
        .Method("SendUnitLaunchSkill", Overload<const Ref<UnitLaunchSkillAction>&>(&T::SendUnitLaunchSkill))
        .Method("SendUnitLaunchSkill", Overload<int>(&T::SendUnitLaunchSkill))
        .Method("SendUnitLaunchSkill", Overload<int, float, float>(&T::SendUnitLaunchSkill))
        .Method("SendUnitLaunchNormalAttack", &T::SendUnitLaunchNormalAttack)
        .Method("SendUnitGuard", &T::SendUnitGuard)
        .Method("SendUnitFocuseTarget", &T::SendUnitFocuseTarget)
        .Method("SendUnitUseItem", &T::SendUnitUseItem)
        .Method("SendUnitPickObject", &T::SendUnitPickObject)
        .Method("PreFaceTo", &T::PreFaceTo)
        .Method("PreTurnTo", &T::PreTurnTo)
        .Method("PreMoveTo", Overload<float, float, int>(&T::PreMoveTo))
        .Method("PreMoveTo", Overload<float, float, float, int>(&T::PreMoveTo))
        .Method("PreJumpTo", &T::PreJumpTo)
        .Method("PreSkillMove", &T::PreSkillMove)
        .Method("PreGetSkillAttackableFirstTarget", [](const T& self, const SkillTemplate& skill) {
            // An output of the call below, which sets it whether or not it finds a target.
            bool needsTurn = false;
            const Ref<ZoneUnit> target = self.PreGetSkillAttackableFirstTarget(skill, needsTurn);
            // The target comes first and may be null. If it is, the second value is true, because
            // no unit was found straight ahead either.
            return Results{{ToValue(target), needsTurn}};
        });
}

}  // namespace

// The tables and countdowns of a unit are described inside `DescribeUnit`, ahead of the unit
// itself. The rest follows the bases: `ZoneActor` names `ZoneUnit`, and that names `ZoneObject`.
void DescribeMirror() {
    DescribeLayer();
    DescribeObjects();
    DescribeUnit();
    DescribeActor();
}

}  // namespace tarvex::zone
