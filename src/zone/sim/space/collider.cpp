/*
 * Hands an object's position and, for the body tests, one of its two body sizes to the matching
 * CMath routine. Round, fan and line tests treat the body as a circle, rectangle tests as a
 * square. The block and hit variants of a shape share a signature, so a query can take either
 * through the header's function pointer types.
 */
#include "zone/sim/space/collider.h"

#include "core/util/cmath.h"
#include "zone/sim/instance_zone_object.h"

namespace tarvex::zone::Collider {

namespace {

// The body size is half the side, so the square reaches beyond the body's circle at its corners. A
// body of size 2 at (10, 10) spans 8 to 12 and touches a rectangle starting at (11.5, 11.5),
// though that corner is about 2.12 away.
bool SquareTouchesRect(const InstanceZoneObject& o, float half, float x1, float y1, float x2, float y2) {
    return CMath::intersectRect(o.X() - half, o.Y() - half, o.X() + half, o.Y() + half, x1, y1, x2, y2);
}

}  // namespace

bool ObjectPosIncludeInRound(const InstanceZoneObject& o, float x, float y, float r) {
    return CMath::includeRoundPoint(x, y, r, o.X(), o.Y());
}

bool ObjectBlockBodyTouchRound(const InstanceZoneObject& o, float x, float y, float r) {
    return CMath::intersectRound(x, y, r, o.X(), o.Y(), o.BodyBlockSize());
}

bool ObjectHitBodyTouchRound(const InstanceZoneObject& o, float x, float y, float r) {
    return CMath::intersectRound(x, y, r, o.X(), o.Y(), o.BodyHitSize());
}

bool ObjectPosIncludeInFan(const InstanceZoneObject& o, float x, float y, float distance, float startAngle,
                           float endAngle) {
    return CMath::includeFanPoint(x, y, distance, o.X(), o.Y(), startAngle, endAngle);
}

bool ObjectBlockBodyTouchFan(const InstanceZoneObject& o, float x, float y, float distance, float startAngle,
                             float endAngle) {
    return CMath::intersectFanRound(x, y, distance, o.X(), o.Y(), o.BodyBlockSize(), startAngle, endAngle);
}

bool ObjectHitBodyTouchFan(const InstanceZoneObject& o, float x, float y, float distance, float startAngle,
                           float endAngle) {
    return CMath::intersectFanRound(x, y, distance, o.X(), o.Y(), o.BodyHitSize(), startAngle, endAngle);
}

// The object comes first here and the shape second, the reverse of the round and fan calls. With
// all floats, a swap would still compile.
bool ObjectBlockBodyTouchLine(const InstanceZoneObject& o, float x1, float y1, float x2, float y2) {
    return CMath::intersectRoundLine(o.X(), o.Y(), o.BodyBlockSize(), x1, y1, x2, y2);
}

bool ObjectHitBodyTouchLine(const InstanceZoneObject& o, float x1, float y1, float x2, float y2) {
    return CMath::intersectRoundLine(o.X(), o.Y(), o.BodyHitSize(), x1, y1, x2, y2);
}

bool ObjectPosIncludeInRect(const InstanceZoneObject& o, float x1, float y1, float x2, float y2) {
    return CMath::includeRectPoint(x1, y1, x2, y2, o.X(), o.Y());
}

bool ObjectBlockBodyTouchRect(const InstanceZoneObject& o, float x1, float y1, float x2, float y2) {
    return SquareTouchesRect(o, o.BodyBlockSize(), x1, y1, x2, y2);
}

bool ObjectHitBodyTouchRect(const InstanceZoneObject& o, float x1, float y1, float x2, float y2) {
    return SquareTouchesRect(o, o.BodyHitSize(), x1, y1, x2, y2);
}

}  // namespace tarvex::zone::Collider
