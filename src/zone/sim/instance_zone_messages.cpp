/*
 * Moves messages into and out of a zone. Incoming actions are sorted by type and go to the system
 * handling, to one unit or to the zone's handlers. Outgoing events wait in a queue until
 * updateEvents hands them to the listener, while responses skip the queue and leave at once. The
 * rest builds the snapshots from which clients learn positions, objects and closed decorations.
 */
#include "core/log/logger.h"
#include "zone/model/messages/position_messages.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/system_messages.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/plugin/formula.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/instance_zone_listener.h"
#include "zone/sim/scene/zone_area.h"

namespace tarvex::zone {

namespace {

/// Packed coordinates reach no further.
constexpr int kMaxHalfSyncSize = 255;

// The sender is held weakly, so a message that is kept for long does not keep its object alive.
void Stamp(ObjectEvent& evt, InstanceZoneObject& obj) {
    evt.object_id = obj.ID();
    evt.sender = WeakTo(&obj);
}

}  // namespace

void InstanceZone::HandleAction(Action& action) {
    // Tested first, so a system message reaches neither a unit nor the handlers below.
    if (dynamic_cast<SystemMessage*>(&action)) {
        processSystemMessage(action);
    } else if (auto* addressed = dynamic_cast<ObjectAction*>(&action)) {
        HandleObjectAction(*addressed);
    } else {
        OnHandleAction(*this, action);
        formula_->OnZoneHandleNetMessage(*this, action);
    }
}

void InstanceZone::HandleObjectAction(ObjectAction& action) {
    const Ref<InstanceUnit> sender = As<InstanceUnit>(action.sender.Lock());
    // The sender the message carries saves a lookup, but it may have expired or belong to a zone
    // that has died. The object's ID is then looked up in this zone.
    InstanceUnit* unit = sender && !sender->IsGone() ? sender.get() : getUnit(action.object_id);
    if (!unit) {
        log_->Info("Drop message : " + action.ToString());
        return;
    }
    unit->doAction(action);
    OnHandleObjectAction(*unit, action);
    formula_->OnUnitHandleNetMessage(*unit, action);
}

void InstanceZone::processSystemMessage(Action& msg) {
    if (const auto* ping = dynamic_cast<const Ping*>(&msg)) queueEvent(MakeRef<Pong>(*ping));
}

void InstanceZone::queueObjectEvent(InstanceZoneObject& obj, const Ref<ObjectEvent>& evt) {
    // Before it enters the zone an object has ID 0, which would tell clients nothing. A removed
    // object still passes, as IsInZone stays true.
    if (!obj.IsInZone()) return;
    Stamp(*evt, obj);
    queueEvent(evt);
}

void InstanceZone::sendActorResponse(InstanceZoneObject& obj, const ActorRequest& req, const Ref<ActorResponse>& rsp) {
    if (!obj.IsInZone()) return;
    // Carries the request's ID back, so the asker can match the answer to it.
    rsp->SetMessageID(req.MessageID());
    Stamp(*rsp, obj);
    listener_.onResponseHandler(obj, req, rsp);
}

void InstanceZone::updateEvents() {
    // Queued last, so the positions follow the events already waiting from this tick.
    if (syncPos_) queueEvent(PositionsOf(movedObjects_));
    // Handlers may queue further events while this runs; these go out in the same pass.
    while (!events_.empty()) {
        // Taken off the queue before anyone is called, so handlers can add to the queue while the
        // local Ref keeps the event alive.
        const Ref<Event> evt = std::move(events_.front());
        events_.pop_front();
        listener_.onEventHandler(evt);
        OnPostEvent(*this, *evt);
        // Compares the exact type, so an event derived from GameOverEvent does not raise
        // OnGameOver.
        if (typeid(*evt) == typeid(GameOverEvent)) OnGameOver(*this, static_cast<GameOverEvent&>(*evt));
    }
}

void InstanceZone::SetIsHalfSync(bool half) {
    // The request is dropped silently for larger zones: 255 by 255 can be packed, 256 by 100
    // cannot. The size is checked here and not again later.
    halfSync_ = half && TotalWidth() <= kMaxHalfSyncSize && TotalHeight() <= kMaxHalfSyncSize;
}

Ref<SyncPosEvent> InstanceZone::PositionsOf(const std::vector<InstanceZoneObject*>& objects) const {
    auto evt = MakeRef<SyncPosEvent>(halfSync_, syncZ_, static_cast<std::uint32_t>(passTimeMS_));
    evt->units.reserve(objects.size());
    for (InstanceZoneObject* object : objects) {
        const InstanceUnit* unit = object->AsUnit();
        // Objects that are not units report the default status.
        const auto status = static_cast<std::uint8_t>(unit ? unit->CurrentActionStatus() : UnitActionStatus{});
        evt->units.push_back({object->ID(), status, object->Direction(), object->X(), object->Y(), object->Z()});
    }
    return evt;
}

// Returns null when nothing nearby has moved, so callers must check before sending.
Ref<SyncPosEvent> InstanceZone::GetNearSyncPosEvent(float x, float y, float range) const {
    std::vector<InstanceZoneObject*> moved = getNearObjects(x, y, range);
    std::erase_if(moved, [](const InstanceZoneObject* object) {
        return !object->ClientVisible() || !object->SyncPos() || !object->cellNode_.PosDirty();
    });
    return moved.empty() ? nullptr : PositionsOf(moved);
}

// A null `exclude` leaves nobody out.
Ref<SyncUnitsEvent> InstanceZone::GetSyncUnitsEvent(const InstanceUnit* exclude) {
    objects_.Refresh();
    auto evt = MakeRef<SyncUnitsEvent>(allObjsCount());
    for (InstanceZoneObject* object : allObjs()) {
        if (object == exclude || !object->ClientVisible()) continue;
        const Ref<SyncUnitInfo> info = object->GenSyncInfo();
        if (InstanceUnit* unit = object->AsUnit()) info->CurrentBuffStatus = unit->GetCurrentBuffStatus();
        evt->Units.push_back(info);
    }
    for (const auto& [name, flag] : flags_) {
        // Lists just the decorations that are switched off; enabled ones and other kinds of flag
        // are left out.
        if (!flag->Enable() && dynamic_cast<ZoneDecoration*>(flag.get())) evt->ClosedDecorations->push_back(name);
    }
    return evt;
}

}  // namespace tarvex::zone
