/*
 * Runs the life of an object in a zone, from its ID and first cell to its removal. TakePlace gives
 * it an ID and a position, and Enter announces it. In a tick, Step runs its update and its clock,
 * and updatePos then compares position, height and direction with the values of the last pass,
 * moves it to its new cell and says whether clients need to hear. Leave takes it out of the space
 * and its cast, and Dispose breaks remaining ties when the zone dies. The end of the file
 * describes these types to scripts.
 */
#include "zone/sim/instance_zone_object.h"

#include "core/reflection/describe.h"
#include "core/reflection/lifetimes.h"
#include "core/util/numbers.h"
#include "zone/model/geometry/math_vector.h"
#include "zone/model/geometry/move_helper.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/template_manager.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/support/spell_cast.h"

namespace tarvex::zone {

InstanceZoneObject::InstanceZoneObject(InstanceZone& zone)
    : zone_(zone), minStepSec_(zone.CFG().OBJECT_MOVE_TO_MIN_STEP_SEC) {
    // Counts from construction, so an object that has not entered a zone yet is included.
    ++activeObjectCount_;
}

InstanceZoneObject::~InstanceZoneObject() {
    --activeObjectCount_;
}

Random& InstanceZoneObject::RandomN() const {
    return zone_.RandomN();
}

TemplateManager& InstanceZoneObject::Templates() const {
    return zone_.Templates();
}

int InstanceZoneObject::PassTimeMS() const {
    return ToInt(passTimeMS_);
}

void InstanceZoneObject::SetDirection(float direction) {
    if (Facable) direction_ = direction;
}

// Must run before anything is queued for the object: IsInZone turns true with the ID, and
// queueObjectEvent drops events until then.
void InstanceZoneObject::TakePlace(float x, float y, float direction) {
    id_ = zone_.genObjectID();
    // Setting both keeps the first position pass from taking the arrival for a move.
    // prevDirection_ stays 0, so a starting direction of 1.5 does count as a change in that pass.
    pos_ = prevPos_ = {x, y};
    // Written directly, because SetDirection would ignore it for an object that is not Facable.
    direction_ = direction;
    // Passes true whatever IsAffectNearChange says, unlike the later moves in updatePos.
    zone_.swapSpace(*this, true);
}

void InstanceZoneObject::Join(Ref<SpellCast> cast) {
    // Leave has already run for a removed object, so nothing would take it out of the cast again.
    // The cast must not be null.
    if (removed_) return;
    cast_ = std::move(cast);
    cast_->Add(*this);
}

void InstanceZoneObject::Enter() {
    OnObjectAdded(*this);
    onAdded();
}

void InstanceZoneObject::Leave() {
    // Handlers run while the object still has its cell and Enable is still true; onRemoved sees
    // neither.
    OnObjectRemoved(*this);
    zone_.clearSpace(*this);
    removed_ = true;
    // cast_ itself is kept, so an update later in the same tick can still run under it.
    if (cast_) cast_->Remove(*this);
    onRemoved();
}

void InstanceZoneObject::Step() {
    // Held until Step returns, so that what onUpdate sets off is counted to the object's cast.
    const auto cast = zone_.ContinueCast(cast_);
    onUpdate();
    const int intervalMS = zone_.UpdateIntervalMS();
    // Pausing stops the clock but not onUpdate, which has to check for itself.
    if (!IsPaused()) passTimeMS_ += intervalMS;
    if (!Moveable()) return;
    // Set after onUpdate, so moves made there still use the step of the tick before, which is 1 at
    // first.
    minStep_ = MoveHelper::GetDistance(intervalMS, minStepSec_);
    // Whatever is stuck in a wall drifts forward until it is free.
    if (IntersectMap() && zone_.intersectMap(*this)) MathVector::movePolar(pos_, Direction(), minStep_);
}

bool InstanceZoneObject::updatePos(InstanceZone& zone) {
    // Leave has cleared the cell, and a swap here would put the removed object back into the
    // space.
    if (removed_) return false;
    const bool moved = pos_ != prevPos_;
    // With IsSyncZ off, a rise from 0 to 2 alone returns false. prevZ_ still becomes 2 below, so
    // turning the option on later does not report that old change.
    const bool changed = moved || direction_ != prevDirection_ || (zone.IsSyncZ() && z_ != prevZ_);
    // Needs the old cell only when the position differs; a turn or a change of height leaves the
    // space alone.
    if (moved) zone.swapSpace(*this, IsAffectNearChange);
    prevPos_ = pos_;
    prevZ_ = z_;
    prevDirection_ = direction_;
    return changed;
}

void InstanceZoneObject::Dispose() {
    // Attributes and handlers can hold a Ref back to an object, and reference counting never frees
    // such a cycle by itself.
    ClearAttributes();
    OnObjectAdded.Clear();
    OnObjectRemoved.Clear();
}

// Here because scripts get the sender as a zone object.
void BattleMessage::Describe() {
    Class<BattleMessage, IMessage>("VizireVA.Zone.BattleMessage")
        .Abstract()
        .Property("sender", [](const BattleMessage& self) { return self.sender; });
}

// Copies the pointers into a list of its own, so a script can go through it while objects change
// cells.
static std::vector<InstanceZoneObject*> ObjectsIn(const SpaceCellNode& cell) {
    std::vector<InstanceZoneObject*> objects;
    const auto add = [&](InstanceZoneObject& object, bool&) { objects.push_back(&object); };
    cell.ForEach(add);
    return objects;
}

void InstanceZoneObject::Describe() {
    using T = InstanceZoneObject;
    Class<MoveBlockResult>("VizireVA.Zone.Helper.MoveBlockResult")
        .Constant("MOVE_RESULT_ARRIVED", MoveBlockResult::MOVE_RESULT_ARRIVED)
        .Constant("MOVE_RESULT_BLOCK_OBJ", MoveBlockResult::MOVE_RESULT_BLOCK_OBJ)
        .Constant("MOVE_RESULT_BLOCK_MAP", MoveBlockResult::MOVE_RESULT_BLOCK_MAP)
        .Constant("MOVE_RESULT_MIN_STEP", MoveBlockResult::MOVE_RESULT_MIN_STEP)
        .Constant("MOVE_RESULT_TOUCH_MAP_X", MoveBlockResult::MOVE_RESULT_TOUCH_MAP_X)
        .Constant("MOVE_RESULT_TOUCH_MAP_Y", MoveBlockResult::MOVE_RESULT_TOUCH_MAP_Y)
        .Constant("MOVE_RESULT_TOUCH_MAP_ALL", MoveBlockResult::MOVE_RESULT_TOUCH_MAP_ALL)
        .Constant("MOVE_RESULT_HOLD", MoveBlockResult::MOVE_RESULT_HOLD)
        .Constant("MOVE_RESULT_NO_WAY", MoveBlockResult::MOVE_RESULT_NO_WAY)
        .Constant("MOVE_RESULT_BLOCK_ANY", MoveBlockResult::MOVE_RESULT_BLOCK_ANY)
        .Constant("MOVE_RESULT_MOVE_END", MoveBlockResult::MOVE_RESULT_MOVE_END)
        .Field("result", &MoveBlockResult::result)
        .Field("obj", &MoveBlockResult::obj);
    Class<SpaceCellNode>("VizireVA.Zone.Helper.SpaceCellNode")
        .Property("CX", &SpaceCellNode::CX)
        .Property("CY", &SpaceCellNode::CY)
        .Property("Count", &SpaceCellNode::Count)
        .Property("Objects", &ObjectsIn)
        .Property("IsNearChanged", &SpaceCellNode::IsNearChanged);
    // X and Y have no setter, so scripts must use setPos or one of the moves, whereas Z can be set
    // directly. Facable and IsAffectNearChange are plain fields. The two forms of moveBlockTo
    // differ in length: four arguments head for a point, three follow an angle.
    Class<T, GameObject>("VizireVA.Zone.Instance.InstanceZoneObject")
        .Mark(UnsafeWhenGone{})
        .StaticProperty("ActiveObjectCount", &T::ActiveObjectCount)
        .Field("OnObjectAdded", &T::OnObjectAdded)
        .Field("OnObjectRemoved", &T::OnObjectRemoved)
        .Field("Facable", &T::Facable)
        .Field("IsAffectNearChange", &T::IsAffectNearChange)
        .Property("ID", &T::ID)
        .Property("Parent", &T::Parent)
        .Property("RandomN", &T::RandomN)
        .Property("Templates", &T::Templates)
        .Property("IsInZone", &T::IsInZone)
        .Property("Enable", &T::Enable)
        .Property("PassTimeMS", &T::PassTimeMS)
        .Property("X", &T::X)
        .Property("Y", &T::Y)
        .Property("MinStep", &T::MinStep)
        .Property("MinStepSec", &T::MinStepSec)
        .Property("CurrentSpaceCellNode", &T::CurrentSpaceCellNode)
        .Property("IsPaused", &T::IsPaused)
        .Property("IntersectMap", &T::IntersectMap)
        .Property("IntersectObj", &T::IntersectObj)
        .Property("Moveable", &T::Moveable)
        .Property("BodyBlockSize", &T::BodyBlockSize)
        .Property("BodyHitSize", &T::BodyHitSize)
        .Property("BodyHeight", &T::BodyHeight)
        .Property("ClientVisible", &T::ClientVisible)
        .Property("SyncPos", &T::SyncPos)
        .Property("Z", &T::Z, &T::SetZ)
        .Property("Direction", &T::Direction, &T::SetDirection)
        .Property("UnitTag", &T::UnitTag, &T::SetUnitTag)
        .Method("Pause", &T::Pause)
        .Method("GenSyncInfo", &T::GenSyncInfo)
        .Method("faceTo", &T::faceTo)
        .Method("setPos", &T::setPos)
        .Method("flyTo", &T::flyTo)
        .Method("flyToTarget", &T::flyToTarget)
        .Method("flyToTargetTunning", &T::flyToTargetTunning)
        .Method("moveBlock", &T::moveBlock)
        .Method("moveImpactTo", &T::moveImpactTo)
        .Method("moveImpact", &T::moveImpact)
        .Method("moveImpactDistance", &T::moveImpactDistance)
        .Method("moveBypassTo", &T::moveBypassTo)
        .Method("moveBypass", &T::moveBypass)
        .Method("jumpTo", &T::jumpTo)
        .Method("moveBlockTo", Overload<float, float, float, int>(&T::moveBlockTo))
        .Method("moveBlockTo", Overload<float, float, int>(&T::moveBlockTo));
}

}  // namespace tarvex::zone
