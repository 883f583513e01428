#pragma once

#include <vector>

#include "zone/sim/scene/instance_flag.h"

namespace tarvex::zone {

/// A point with links to the next ones. Together they make the paths that guards walk, which may branch and loop.
class ZoneWayPoint : public InstanceFlag {
public:
    ZoneWayPoint(InstanceZone& zone, std::string name, float x, float y)
        : InstanceFlag(zone, std::move(name), {x, y}) {}

    void AddNext(ZoneWayPoint& next) { nexts_.push_back(&next); }
    /// The first link, or none.
    ZoneWayPoint* GetNext() const { return nexts_.empty() ? nullptr : nexts_.front(); }
    /// One draw, unless there is no link.
    ZoneWayPoint* GetRandomNext(Random& random) const;
    /// Where following first links ends; on a loop, the last point before one would repeat.
    ZoneWayPoint& GetTail();

    Vector2 getRandomPos(Random&) const override { return Pos(); }

    static void Describe();

private:
    std::vector<ZoneWayPoint*> nexts_;
};

}  // namespace tarvex::zone
