/*
 * Describes the vector, rotation, colour and ray types to the reflection system. Vec2 and Vec3
 * share their arithmetic through one template, which carries on the description that its caller
 * has begun. The other types are described in place, with just the operators they need.
 */
#include "core/reflection/describe.h"
#include "platform/engine/math.h"
#include "platform/engine/register.h"

namespace tarvex::engine {
namespace {

template <class V>
void AddVectorArithmetic(Class<V>& vector) {
    // Normalized returns a zero vector as it is, since dividing by its length would give NaN. Lerp
    // does not clamp t: between 0 and 10, a t of 1.5 gives 15.
    vector.Property("Length", [](const V& v) { return glm::length(v); })
        .Property("Normalized", [](const V& v) { return v == V(0) ? v : glm::normalize(v); })
        .StaticMethod("Distance", [](const V& a, const V& b) { return glm::distance(a, b); })
        .StaticMethod("Dot", [](const V& a, const V& b) { return glm::dot(a, b); })
        .StaticMethod("Lerp", [](const V& a, const V& b, float t) { return glm::mix(a, b, t); })
        .Operator("+", [](const V& a, const V& b) { return a + b; })
        .Operator("-", [](const V& a, const V& b) { return a - b; })
        .Operator("*", [](const V& v, float factor) { return v * factor; })
        .Operator("/", [](const V& v, float divisor) { return v / divisor; })
        .Operator("==", [](const V& a, const V& b) { return a == b; });
}

}  // namespace

void DescribeMath() {
    // The temporary Class lives until the end of the statement, so the template can still add to
    // it.
    AddVectorArithmetic(
        Class<Vec2>("Engine.Vec2").Constructor<float, float>().Field("x", &Vec2::x).Field("y", &Vec2::y));
    AddVectorArithmetic(Class<Vec3>("Engine.Vec3")
                            .Constructor<float, float, float>()
                            .Field("x", &Vec3::x)
                            .Field("y", &Vec3::y)
                            .Field("z", &Vec3::z));
    Class<Vec4>("Engine.Vec4")
        .Constructor<float, float, float, float>()
        .Field("x", &Vec4::x)
        .Field("y", &Vec4::y)
        .Field("z", &Vec4::z)
        .Field("w", &Vec4::w);
    // The order of the fields matters to files: FieldReader fills a record from an array by
    // position. The two "*" operators differ in their right side: one joins rotations, with b
    // applied first, and the other turns a vector.
    Class<Quat>("Engine.Quat")
        .Field("x", &Quat::x)
        .Field("y", &Quat::y)
        .Field("z", &Quat::z)
        .Field("w", &Quat::w)
        .Property("Angles", [](const Quat& rotation) { return ToEuler(rotation); })
        .StaticMethod("FromEuler", &FromEuler)
        .StaticMethod("Slerp", &Slerp)
        .Operator("*", [](const Quat& a, const Quat& b) { return a * b; })
        .Operator("*", [](const Quat& rotation, const Vec3& v) { return rotation * v; });
    // Called without arguments, the factory gives opaque white.
    Class<Color>("Engine.Color")
        .Factory([](float r, float g, float b, float a) { return Color{r, g, b, a}; })
        .Defaults(1.0f, 1.0f, 1.0f, 1.0f)
        .Field("r", &Color::r)
        .Field("g", &Color::g)
        .Field("b", &Color::b)
        .Field("a", &Color::a)
        .Operator("==", [](const Color& a, const Color& b) { return a == b; });
    Class<Ray>("Engine.Ray")
        .Field("origin", &Ray::origin)
        .Field("direction", &Ray::direction)
        .Method("PointAt", &Ray::PointAt);
}

}  // namespace tarvex::engine
