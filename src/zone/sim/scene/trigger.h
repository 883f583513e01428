#pragma once

#include "core/reflection/object.h"

namespace tarvex::zone {

class InstanceZone;

/// Something that watches a zone or acts in it without being one of its objects. It must not outlive the zone.
class Trigger : public Object {
public:
    InstanceZone& Zone() const { return zone_; }

protected:
    explicit Trigger(InstanceZone& zone) : zone_(zone) {}
    Trigger(const Trigger&) = delete;

private:
    InstanceZone& zone_;
};

}  // namespace tarvex::zone
