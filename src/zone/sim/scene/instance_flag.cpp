/*
 * Switches a scene marker on and off and exposes it to scripts through reflection. The `Enable`
 * property and `set_enable` both end in `SetEnable`, so either way listeners hear of a change.
 */
#include "zone/sim/scene/instance_flag.h"

#include "core/reflection/describe.h"
#include "zone/model/messages/client_events.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/support/alias.h"

namespace tarvex::zone {

void InstanceFlag::SetEnable(bool enable) {
    // `enable_` starts out true. Without `everSet_`, a first `SetEnable(true)` would return here,
    // and a blockable decoration would not fill its terrain.
    if (everSet_ && enable == enable_) return;
    everSet_ = true;
    // Stored before the event fires, so a listener that reads `Enable()` sees the new value.
    enable_ = enable;
    (enable ? OnFlagEnabled : OnFlagDisabled)(*this);
}

bool InstanceFlag::set_enable(bool e) {
    SetEnable(e);
    return e;
}

void InstanceFlag::look_at_target(const std::string& target) {
    zone_.queueEvent(MakeRef<LookAtEvent>(target, 0.0f, 0.0f));
}

void InstanceFlag::Describe() {
    using T = InstanceFlag;
    Class<T, GameObject>("VizireVA.Zone.Instance.InstanceFlag")
        .Property("Parent", &T::Parent)
        .Property("Name", &T::Name)
        .Property("Pos", &T::Pos)
        .Property("X", &T::X)
        .Property("Y", &T::Y)
        .Property("Alias", &T::Alias, &ReplaceAlias<T>)
        .Property("Enable", &T::Enable, &T::SetEnable)
        .Method("get_enable", &T::get_enable)
        .Method("set_enable", &T::set_enable)
        .Method("get_name", &T::get_name)
        .Method("get_x", &T::get_x)
        .Method("get_y", &T::get_y)
        .Method("look_at_target", &T::look_at_target);
}

}  // namespace tarvex::zone
