/*
 * Picks random points inside an area and keeps the terrain under a decoration in step with its
 * enabled state. For a blockable decoration, `SetEnable` fires a flag event, whose handler changes
 * the terrain and then queues a message for the clients.
 */
#include "zone/sim/scene/zone_area.h"

#include "core/reflection/describe.h"
#include "core/util/cmath.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/scene/scene_object_data.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::zone {

Vector2 ZoneArea::getRandomPos(Random& random) const {
    Vector2 pos;
    if (type_ == zone::RegionType::ROUND) {
        CMath::RandomPosInRound(random, X(), Y(), r_, pos.x, pos.y);
    } else {
        // With centre 12 and width 4, `Left()` is 10, and a draw of 0.25 gives 11. Drawing y
        // before x would turn the same random sequence into other points.
        pos.x = static_cast<float>(Left() + random.NextDouble() * w_);
        pos.y = static_cast<float>(Top() + random.NextDouble() * h_);
    }
    return pos;
}

void ZoneArea::Describe() {
    using T = ZoneArea;
    Class<T, InstanceFlag>("VizireVA.Zone.Instance.ZoneArea")
        .Property("Width", &T::Width)
        .Property("Height", &T::Height)
        .Property("Radius", &T::Radius);
}

// The radius is half the width whatever the height: 6 by 10 gives 3.
ZoneDecoration::ZoneDecoration(InstanceZone& zone, std::string name, zone::RegionType type, float centerX,
                               float centerY, float w, float h, bool blockable, int blockvalue)
    : ZoneArea(zone, std::move(name), type, {centerX, centerY}, w, h, w / 2), blockValue_(blockvalue) {
    // Without handlers, switching the decoration neither touches the terrain nor queues a
    // `DecorationChangedEvent`.
    if (!blockable) return;
    // The constructor fills nothing itself. The terrain changes at the first `SetEnable`, which
    // fires even if the value is the initial one.
    OnFlagEnabled.Add([this](InstanceFlag&) { OnEnabled(); });
    OnFlagDisabled.Add([this](InstanceFlag&) { OnDisabled(); });
}

void ZoneDecoration::OnEnabled() {
    Parent().FillTerrain(Left(), Top(), Width(), Height(), blockValue_);
    Parent().queueEvent(MakeRef<DecorationChangedEvent>(Name(), true));
}

void ZoneDecoration::OnDisabled() {
    // The same rectangle that `OnEnabled` filled, since position and size stay fixed after
    // construction.
    Parent().ResetTerrain(Left(), Top(), Width(), Height());
    Parent().queueEvent(MakeRef<DecorationChangedEvent>(Name(), false));
}

void ZoneDecoration::Describe() {
    Class<ZoneDecoration, ZoneArea>("VizireVA.Zone.Instance.ZoneDecoration");
}

}  // namespace tarvex::zone
