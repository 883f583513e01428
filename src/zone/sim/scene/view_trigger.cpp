/*
 * Tracks which objects are inside a shape and reports the differences to a listener. Each
 * `onLookUpdate` decides whether a look is due; `Check` then drops what is no longer seen and
 * afterwards adds what is new. Subclasses supply the shape through `IsStale`, `Contains` and
 * `ForEachCandidate`, while the base class keeps the list.
 */
#include "zone/sim/scene/view_trigger.h"

#include <algorithm>

#include "core/util/cutils.h"
#include "zone/model/templates/config.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::zone {

ViewTrigger::ViewTrigger(InstanceZone& zone) : Trigger(zone), checkRate_(zone.CFG().AI_VIEW_TRIGGER_CHECK_TIME_MS) {}

void ViewTrigger::onLookUpdate(InstanceZone& zone, float x, float y) {
    // The timer stands first in the condition below, so it advances on every enabled call.
    // `IsStale` is asked only when the period has not run out.
    if (!enable_) {
        DropUnless([](InstanceZoneObject&) { return false; });
    } else if (checkRate_.Update(zone.UpdateIntervalMS()) || IsStale(zone, x, y)) {
        Check(zone, x, y);
    }
}

void ViewTrigger::Check(const InstanceZone& zone, float x, float y) {
    const auto isSeen = [&](InstanceZoneObject& obj) {
        // The listener is asked last, and only about enabled objects inside the shape.
        return obj.Enable() && Contains(obj, x, y) && Require(listener_).select(*this, obj);
    };
    DropUnless(isSeen);
    ForEachCandidate(zone, x, y, [&](InstanceZoneObject& obj, bool&) {
        // `IsViewed` passes over those who stayed and those put in by `addViewed`, so neither
        // raises an enter event.
        if (!isSeen(obj) || IsViewed(obj)) return;
        // Listed before the call, so a listener that reads `InViewed()` finds the newcomer there.
        viewed_.push_back(&obj);
        listener_->onObjectEnterView(*this, obj);
    });
}

// Walks from the back, so erasing shifts only entries already checked. Dropping index 4 of 5
// leaves 4 entries, and the next index is min(4, 4) - 1 = 3. If the listener's call shrinks the
// list to 2, it is min(4, 2) - 1 = 1.
void ViewTrigger::DropUnless(const std::function<bool(InstanceZoneObject&)>& stays) {
    // The listener may change the list, so the index is checked against it at every step.
    for (int i = Count(viewed_) - 1; i >= 0; i = std::min(i, Count(viewed_)) - 1) {
        InstanceZoneObject& obj = *viewed_[i];
        if (stays(obj)) continue;
        viewed_.erase(viewed_.begin() + i);
        // A disabled trigger comes here without `Check`, so the listener may still be unset.
        if (listener_) listener_->onObjectLeaveView(*this, obj);
    }
}

bool ViewTrigger::IsViewed(const InstanceZoneObject& obj) const {
    return std::ranges::find(viewed_, &obj) != viewed_.end();
}

void ViewTrigger::addViewed(InstanceZoneObject& obj) {
    if (!IsViewed(obj)) viewed_.push_back(&obj);
}

InstanceZoneObject* ViewTrigger::getRandomViewed(Random& random) const {
    return viewed_.empty() ? nullptr : CUtils::GetRandomInArray(viewed_, random);
}

std::vector<InstanceZoneObject*> ViewTrigger::getRandomViewedList(Random& random) const {
    // Shuffles a copy, because `viewed_` must keep its order of entry.
    std::vector<InstanceZoneObject*> shuffled = viewed_;
    CUtils::RandomList(random, shuffled);
    return shuffled;
}

bool ViewTriggerRoundCenter::IsStale(const InstanceZone& zone, float x, float y) const {
    return zone.IsNearChanged(x, y, lookRange_);
}

bool ViewTriggerRoundCenter::Contains(const InstanceZoneObject& obj, float x, float y) const {
    return Collider::ObjectPosIncludeInRound(obj, x, y, lookRange_);
}

void ViewTriggerRoundCenter::ForEachCandidate(const InstanceZone& zone, float x, float y, const Visitor& visit) const {
    // `std::cref` passes the visitor on without copying the `std::function`.
    zone.ForEachNearObjects(x, y, lookRange_, std::cref(visit));
}

bool ViewTriggerRoundBody::Contains(const InstanceZoneObject& obj, float x, float y) const {
    return Collider::ObjectBlockBodyTouchRound(obj, x, y, LookRange());
}

bool ViewTriggerFanCenter::Contains(const InstanceZoneObject& obj, float x, float y) const {
    // The angle counts to each side, so it is half the opening: direction 1 and angle 0.5 cover
    // 0.5 to 1.5. Turning alone can change the result, which is why the fan looks on every call.
    return Collider::ObjectPosIncludeInFan(obj, x, y, LookRange(), Direction - angleRange_, Direction + angleRange_);
}

bool ViewTriggerRectCenter::IsStale(const InstanceZone& zone, float x, float y) const {
    // This call takes a corner and a size, while the two below take opposite corners. For a 4 by 2
    // shape at (10, 10) it passes 8, 9, 4, 2, and they pass 8, 9, 12, 11.
    return zone.IsNearChanged(x - halfW_, y - halfH_, 2 * halfW_, 2 * halfH_);
}

bool ViewTriggerRectCenter::Contains(const InstanceZoneObject& obj, float x, float y) const {
    return Collider::ObjectPosIncludeInRect(obj, x - halfW_, y - halfH_, x + halfW_, y + halfH_);
}

void ViewTriggerRectCenter::ForEachCandidate(const InstanceZone& zone, float x, float y, const Visitor& visit) const {
    zone.ForEachNearObjectsRect(x - halfW_, y - halfH_, x + halfW_, y + halfH_, std::cref(visit));
}

}  // namespace tarvex::zone
