#pragma once

#include "core/reflection/object.h"
#include "platform/engine/math.h"

namespace tarvex::zone {
class ZoneItem;
class ZoneObject;
}  // namespace tarvex::zone

namespace tarvex::data {

/// Something of a zone as the scene shows it. A zone is a plane with heights and radians; the scene has y up and
/// degrees. Frame thread only.
class K3DZoneNode : public Object {
public:
    using Vec3 = engine::Vec3;

    virtual Ref<zone::ZoneObject> ZoneObject() const = 0;
    virtual Vec3 Position() const = 0;
    /// `Rotation` as angles.
    virtual Vec3 Rotate() const = 0;
    virtual engine::Quat Rotation() const { return engine::FromEuler(Rotate()); }
    virtual Vec3 Scale() const { return Vec3(1); }

    virtual float X() const = 0;
    virtual float Y() const = 0;
    virtual float Z() const = 0;
    float EulerX() const { return 0; }
    virtual float EulerY() const = 0;
    float EulerZ() const { return 0; }
};

/// The view of one mirrored object, which may be absent.
class K3DZoneObject : public K3DZoneNode {
public:
    static void Describe();

    explicit K3DZoneObject(Ref<zone::ZoneObject> zoneObject) : zoneObject_(std::move(zoneObject)) {}

    Ref<zone::ZoneObject> ZoneObject() const final { return zoneObject_; }
    Vec3 Position() const override;
    Vec3 Rotate() const override;
    float X() const final;
    float Y() const final;
    float Z() const final;
    float EulerY() const final;

    /// By this factor the field is narrowed about its middle, to fit the screen.
    static float FitX();

protected:
    /// A flat figure of that force faces right or left, and leans back towards the camera's plane.
    Vec3 FacingOf(int force) const;
    static float DepthOf(float zoneY);

private:
    float Direction() const;

    Ref<zone::ZoneObject> zoneObject_;
};

class K3DZoneItem final : public K3DZoneObject {
public:
    explicit K3DZoneItem(const Ref<zone::ZoneItem>& zoneItem);
};

}  // namespace tarvex::data
