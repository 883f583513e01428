/*
 * Converts the place and direction of a mirrored zone object into scene coordinates. The zone's x
 * is narrowed about the middle of the field, its height becomes the scene's y, and its y is turned
 * round into depth. Values are computed on each call, so they follow the object as it moves.
 */
#include "game/data/battle/k3d_zone_object.h"

#include <glm/trigonometric.hpp>

#include "core/reflection/describe.h"
#include "game/data/battle/battle_setup.h"
#include "zone/client/mirror/zone_object.h"

namespace tarvex::data {
namespace {

constexpr float kFieldMiddle = 15;
constexpr float kFieldDepth = 20;
constexpr float kLean = 25;

}  // namespace

void K3DZoneObject::Describe() {
    using T = K3DZoneNode;
    // The base class is registered first, as the registration of K3DZoneObject below names it.
    Class<T>("K3DZoneNode")
        .Property("ZoneObject", &T::ZoneObject)
        .Property("Position", &T::Position)
        .Property("Rotate", &T::Rotate)
        .Property("Rotation", &T::Rotation)
        .Property("Scale", &T::Scale)
        .Property("X", &T::X)
        .Property("Y", &T::Y)
        .Property("Z", &T::Z)
        .Property("EulerX", &T::EulerX)
        .Property("EulerY", &T::EulerY)
        .Property("EulerZ", &T::EulerZ);
    Class<K3DZoneObject, T>("K3DZoneObject");
}

float K3DZoneObject::FitX() {
    return BattleSetup::Instance().aspectRatioFit;
}

float K3DZoneObject::DepthOf(float zoneY) {
    // Depth runs against the zone's y: 5 becomes 15, and 20 becomes 0.
    return kFieldDepth - zoneY;
}

float K3DZoneObject::X() const {
    // With a factor of 0.8, an x of 25 lies 10 from the middle and becomes 15 + 8 = 23.
    return zoneObject_ ? glm::mix(kFieldMiddle, zoneObject_->X(), FitX()) : 0;
}

float K3DZoneObject::Y() const {
    return zoneObject_ ? zoneObject_->Z() : 0;
}

float K3DZoneObject::Z() const {
    return zoneObject_ ? DepthOf(zoneObject_->Y()) : 0;
}

engine::Vec3 K3DZoneObject::Position() const {
    return zoneObject_ ? Vec3(X(), Y(), Z()) : Vec3(1);
}

float K3DZoneObject::Direction() const {
    return zoneObject_ ? zoneObject_->Direction() : 0;
}

float K3DZoneObject::EulerY() const {
    return glm::degrees(Direction()) + 90;
}

engine::Vec3 K3DZoneObject::Rotate() const {
    return {-kLean, std::abs(Direction()) <= 1 ? 180 : -180, 0};
}

engine::Vec3 K3DZoneObject::FacingOf(int force) const {
    const float degrees = glm::degrees(Direction());
    // Force 0 is judged half a turn round: at direction 0 it gets 180 and the turned pose, while
    // another force gets 0 and the unturned one. The absolute value lets negative angles pass the
    // same test.
    const float turn = std::abs(force == 0 ? std::fmod(degrees + 180, 360.0f) : degrees);
    return turn <= 90 || turn >= 270 ? Vec3(kLean, 0, 0) : Vec3(-kLean, 180, 0);
}

K3DZoneItem::K3DZoneItem(const Ref<zone::ZoneItem>& zoneItem) : K3DZoneObject(zoneItem) {}

}  // namespace tarvex::data
