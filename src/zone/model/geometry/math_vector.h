#pragma once

#include "zone/model/geometry/vector2.h"

/// Moving, turning and measuring points of the zone's plane. Every `degree` is in radians, measured from the x axis
/// toward the y axis. Which steps are taken in float and which in double is deliberate: results must match to the bit.
namespace tarvex::zone::MathVector {

void move(Vector2& v, float dx, float dy);
void movePolar(Vector2& v, float degree, float distance);
void movePolar(float& x, float& y, float degree, float distance);
void movePolar(Vector2& v, float degree, float speed, int interval_ms);
void movePolar(float& x, float& y, float degree, float speed, int interval_ms);

/// Steps toward (x, y) and returns whether it is reached. The point snaps onto the target as soon as `distance`
/// exceeds the gap on each axis, although the straight gap may be longer.
bool moveTo(Vector2& v, float x, float y, float distance);
bool moveToX(Vector2& v, float x, float distance);
bool moveToY(Vector2& v, float y, float distance);

void scale(Vector2& v, float scale);
void scale(Vector2& v, float scale_x, float scale_y);

/// Rotates about the origin, or about the given point.
void rotate(Vector2& v, float degree);
void rotate(Vector2& v, Vector2 p0, float degree);
void rotate(Vector2& v, float px, float py, float degree);

/// The sign of `d`: 1, -1, or 0 for zero and not-a-number.
int getDirection(float d);

/// The distance covered in an interval at a speed per second.
float getDistance(float speed, int interval_ms);
float getDistance(Vector2 v);
float getDistance(float x1, float y1, float x2, float y2);
float getDistance(Vector2 v1, Vector2 v2);

float getDegree(float dx, float dy);
float getDegree(Vector2 v);

Vector2 vectorAdd(Vector2 a, Vector2 b);
Vector2 vectorSub(Vector2 a, Vector2 b);
Vector2 vectorAdd(Vector2 a, float degree, float distance);
/// `a` moved further away from the origin.
Vector2 vectorAdd(Vector2 a, float distance);
Vector2 vectorScale(Vector2 a, float scale);

}  // namespace tarvex::zone::MathVector
