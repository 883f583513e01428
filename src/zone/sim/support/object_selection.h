#pragma once

#include <functional>

#include "zone/model/geometry/math_vector.h"

namespace tarvex::zone {

/// The filter of a range query: take this object?
template <class T>
using Select = std::function<bool(T* obj)>;

/// Orders zone objects (anything with `X()` and `Y()`) by their distance to a point, nearest first. Also serves as
/// the "less" of a sort.
template <class T>
struct NearObjectSorter {
    float X = 0;
    float Y = 0;

    int Compare(const T* a, const T* b) const { return MathVector::getDirection(DistanceTo(a) - DistanceTo(b)); }
    bool operator()(const T* a, const T* b) const { return Compare(a, b) < 0; }

private:
    float DistanceTo(const T* object) const { return MathVector::getDistance(X, Y, object->X(), object->Y()); }
};

}  // namespace tarvex::zone
