#pragma once

namespace tarvex::zone {
class InstanceZoneObject;
}

/// Tests of one object against one shape, for the zone's range queries. Each comes in three strengths: the object's
/// position lies in the shape, its block body touches it, or its hit body does. Touching the boundary counts.
namespace tarvex::zone::Collider {

using ObjectBodyTouchRound = bool (*)(const InstanceZoneObject& o, float x, float y, float r);
using ObjectBodyTouchFan = bool (*)(const InstanceZoneObject& o, float x, float y, float r, float startAngle,
                                    float endAngle);
using ObjectBodyTouchLine = bool (*)(const InstanceZoneObject& o, float x1, float y1, float x2, float y2);
using ObjectBodyTouchRect = ObjectBodyTouchLine;

bool ObjectPosIncludeInRound(const InstanceZoneObject& o, float x, float y, float r);
bool ObjectBlockBodyTouchRound(const InstanceZoneObject& o, float x, float y, float r);
bool ObjectHitBodyTouchRound(const InstanceZoneObject& o, float x, float y, float r);

bool ObjectPosIncludeInFan(const InstanceZoneObject& o, float x, float y, float distance, float startAngle,
                           float endAngle);
bool ObjectBlockBodyTouchFan(const InstanceZoneObject& o, float x, float y, float distance, float startAngle,
                             float endAngle);
bool ObjectHitBodyTouchFan(const InstanceZoneObject& o, float x, float y, float distance, float startAngle,
                           float endAngle);

bool ObjectBlockBodyTouchLine(const InstanceZoneObject& o, float x1, float y1, float x2, float y2);
bool ObjectHitBodyTouchLine(const InstanceZoneObject& o, float x1, float y1, float x2, float y2);

// The lesser corner comes first, and a body counts as a square.
bool ObjectPosIncludeInRect(const InstanceZoneObject& o, float x1, float y1, float x2, float y2);
bool ObjectBlockBodyTouchRect(const InstanceZoneObject& o, float x1, float y1, float x2, float y2);
bool ObjectHitBodyTouchRect(const InstanceZoneObject& o, float x1, float y1, float x2, float y2);

}  // namespace tarvex::zone::Collider
