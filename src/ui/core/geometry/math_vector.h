#pragma once

#include "ui/core/geometry/geometry.h"

/// Vector arithmetic on stage points. Angles are radians, speeds are per second.
namespace tarvex::ui::MathVector {

void move(Point2D& v, float dx, float dy);
void movePolar(Point2D& v, float angle, float distance);
void movePolar(Point2D& v, float angle, float speed, float intervalMS);

/// Each steps towards the target and returns true once `v` has snapped onto it.
bool moveTo(Point2D& v, float x, float y, float distance);
bool moveToX(Point2D& v, float x, float distance);
bool moveToY(Point2D& v, float y, float distance);

void scale(Point2D& v, float s);
void scale(Point2D& v, float sx, float sy);
void rotate(Point2D& v, float angle);
void rotate(Point2D& v, const Point2D& pivot, float angle);
void rotate(Point2D& v, float px, float py, float angle);

float getDistance(float speed, float intervalMS);
float getDistance(const Point2D& v);
float getDistance(float x1, float y1, float x2, float y2);
float getDegree(float dx, float dy);
float getDegree(const Point2D& v);

Point2D vectorAdd(const Point2D& a, const Point2D& b);
Point2D vectorAdd(const Point2D& a, float angle, float distance);
/// Lengthens `a` along its own direction.
Point2D vectorAdd(const Point2D& a, float distance);
Point2D vectorSub(const Point2D& a, const Point2D& b);
Point2D vectorScale(const Point2D& a, float s);

}  // namespace tarvex::ui::MathVector
