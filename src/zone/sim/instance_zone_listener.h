#pragma once

#include "core/util/ref.h"

namespace tarvex::zone {

class ActorRequest;
class ActorResponse;
class Event;
class InstanceZoneObject;

/// Receives all that a zone puts out, on the zone's thread. It must outlive the zone.
class InstanceZoneListener {
public:
    virtual ~InstanceZoneListener() = default;

    /// Once for each event, at the end of a tick.
    virtual void onEventHandler(const Ref<Event>& e) = 0;
    /// At once, when an object answers a request.
    virtual void onResponseHandler(InstanceZoneObject& obj, const ActorRequest& req, const Ref<ActorResponse>& rsp) = 0;
};

}  // namespace tarvex::zone
