#pragma once

#include <cstdint>

#include "zone/sim/scene/instance_flag.h"

namespace tarvex::zone {

enum class RegionType : std::int32_t;

/// A flag that covers a rectangle or a circle around its position.
class ZoneArea : public InstanceFlag {
public:
    zone::RegionType RegionType() const { return type_; }
    float Width() const { return w_; }
    float Height() const { return h_; }
    float Radius() const { return r_; }

    /// Two draws. In a circle the points gather towards the centre.
    Vector2 getRandomPos(Random& random) const override;

    static void Describe();

protected:
    ZoneArea(InstanceZone& zone, std::string name, zone::RegionType type, Vector2 centre, float w, float h, float r)
        : InstanceFlag(zone, std::move(name), centre), type_(type), w_(w), h_(h), r_(r) {}

    float Left() const { return X() - w_ / 2; }
    float Top() const { return Y() - h_ / 2; }

private:
    zone::RegionType type_;
    float w_;
    float h_;
    float r_;
};

/// A piece of scenery such as a gate. A blockable one fills the terrain under its whole rectangle while it is enabled,
/// and tells the clients when it changes.
class ZoneDecoration : public ZoneArea {
public:
    ZoneDecoration(InstanceZone& zone, std::string name, zone::RegionType type, float centerX, float centerY, float w,
                   float h, bool blockable, int blockvalue);

    static void Describe();

private:
    void OnEnabled();
    void OnDisabled();

    int blockValue_;
};

}  // namespace tarvex::zone
