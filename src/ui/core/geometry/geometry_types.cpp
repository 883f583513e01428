/*
 * Registers the three geometry value types for reflection under their "CommonUI.Gemo" names.
 * DescribeGeometry runs one function per type, and each binds constructors, fields and methods to
 * the C++ members. The registered strings are independent of the C++ names, so renaming a member
 * must leave its string alone if callers are to keep finding it.
 */
#include "core/reflection/describe.h"
#include "ui/core/geometry/geometry.h"

namespace tarvex::ui {
namespace {

// Takes a pointer so that a comparison with null gives false instead of needing a value.
template <class T>
bool Equals(T& self, const T* other) {
    return other && self == *other;
}

void DescribePoint() {
    using T = Point2D;
    // Length is registered as a property although it is computed from x and y at each read: (3, 4)
    // gives 5.
    Class<T>("CommonUI.Gemo.Point2D")
        .Constructor<float, float>()
        .Field("x", &T::x)
        .Field("y", &T::y)
        .Property("Length", &T::Length)
        .Method("swap", &T::swap)
        .Method("flip", &T::flip)
        .StaticMethod("Distance", &T::Distance);
}

void DescribeSize() {
    using T = Size2D;
    Class<T>("CommonUI.Gemo.Size2D")
        .Constructor<float, float>()
        .Field("width", &T::width)
        .Field("height", &T::height)
        .Method("swap", &T::swap)
        .Method("Equals", &Equals<T>);
}

void DescribeRectangle() {
    using T = Rectangle2D;
    // Several names lead to the same member: "union" and "createUnion" both call createUnion.
    // Overload picks one of the contains methods by its parameters, and the lambdas taking four
    // numbers build a rectangle first. "setBounds" assigns to the existing object, so whoever
    // shares it sees the change, while "Clone" returns a separate value.
    Class<T>("CommonUI.Gemo.Rectangle2D")
        .Constructor<const T&>()
        .Constructor<float, float>()
        .Constructor<float, float, float, float>()
        .Field("x", &T::x)
        .Field("y", &T::y)
        .Field("width", &T::width)
        .Field("height", &T::height)
        .Property("Right", &T::Right)
        .Property("Bottom", &T::Bottom)
        .Method("setBounds", [](T& self, const T& r) { self = r; })
        .Method("setBounds", [](T& self, float x, float y, float w, float h) { self = {x, y, w, h}; })
        .Method("contains", Overload<float, float>(&T::contains))
        .Method("contains", Overload<const T&>(&T::contains))
        .Method("contains", [](T& self, float x, float y, float w, float h) { return self.contains({x, y, w, h}); })
        .Method("inside", Overload<float, float>(&T::contains))
        .Method("floatersects", &T::floatersects)
        .Method("floatersection", &T::floatersection)
        .Method("floatersection",
                [](T& self, float x, float y, float w, float h) { return self.floatersection({x, y, w, h}); })
        .Method("createfloatersection", &T::floatersection)
        .Method("union", &T::createUnion)
        .Method("createUnion", &T::createUnion)
        .Method("isEmpty", &T::isEmpty)
        .Method("ToString", &T::ToString)
        .Method("Equals", &Equals<T>)
        .Method("Clone", [](T& self) { return self; })
        .StaticMethod("IntersectRectWH", &T::IntersectRectWH)
        .StaticMethod("IncludeRectPointWH", &T::IncludeRectPointWH);
}

}  // namespace

// The describers above are local to this file, so the types are registered only through this call.
void DescribeGeometry() {
    DescribePoint();
    DescribeSize();
    DescribeRectangle();
}

}  // namespace tarvex::ui
