/*
 * Picks the next point where a path branches, and finds where a path ends.
 */
#include "zone/sim/scene/zone_way_point.h"

#include <unordered_set>

#include "core/reflection/describe.h"
#include "core/util/cutils.h"

namespace tarvex::zone {

ZoneWayPoint* ZoneWayPoint::GetRandomNext(Random& random) const {
    return nexts_.empty() ? nullptr : CUtils::GetRandomInArray(nexts_, random);
}

ZoneWayPoint& ZoneWayPoint::GetTail() {
    ZoneWayPoint* tail = this;
    // The start counts as seen, so a loop A, B, C, A stops at C, and a point linked to itself is
    // its own tail.
    std::unordered_set<const ZoneWayPoint*> seen{tail};
    while (tail->GetNext() && seen.insert(tail->GetNext()).second) tail = tail->GetNext();
    return *tail;
}

void ZoneWayPoint::Describe() {
    Class<ZoneWayPoint, InstanceFlag>("VizireVA.Zone.Instance.ZoneWayPoint").Method("GetNext", &ZoneWayPoint::GetNext);
}

}  // namespace tarvex::zone
