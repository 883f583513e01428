/*
 * Implements the measuring, hashing, text form, reflection and streaming of the plane's value
 * types. Magnitude works in float while DistanceTo works in double, so the length of a difference
 * and the distance between the same points may differ in the last bits.
 */
#include "zone/model/geometry/vector2.h"

#include <bit>
#include <cmath>

#include "core/io/external_fields.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/text/xml_form.h"
#include "core/util/numbers.h"

namespace tarvex::zone {

void Vector2::Describe() {
    using T = Vector2;
    // The fields x and y and the properties X and Y reach the same two values. Defaults(false)
    // repeats the default of ToString's argument, which a member pointer does not carry.
    Class<T>("VizireVA.RTS.Vector2")
        .Mark(xml_form::WrittenAsObject{})
        .Constructor<float, float>()
        .Field("x", &T::x)
        .Field("y", &T::y)
        .Property(
            "X", [](const T& v) { return v.x; }, [](T& v, float value) { v.x = value; })
        .Property(
            "Y", [](const T& v) { return v.y; }, [](T& v, float value) { v.y = value; })
        .Method("Clone", [](const T& v) { return v; })
        .Method("Equals", [](const T& v, const T* other) { return other && v == *other; })
        .Method("GetHashCode", &T::GetHashCode)
        .Method("ToString", &T::ToString)
        .Defaults(false)
        .Method("WriteExternal", &T::WriteExternal)
        .Method("ReadExternal", &T::ReadExternal);
}

float Vector2::Magnitude() const {
    return std::sqrt(x * x + y * y);
}

Vector2 Vector2::GetNormalized() const {
    const float magnitude = Magnitude();
    return {x / magnitude, y / magnitude};
}

float Vector2::DistanceTo(Vector2 vector) const {
    // One operand is widened before the subtraction, so the difference is not rounded to float.
    const double dx = static_cast<double>(vector.x) - x;
    const double dy = static_cast<double>(vector.y) - y;
    return static_cast<float>(std::sqrt(dx * dx + dy * dy));
}

int32_t Vector2::GetHashCode() const {
    // (1, 2) and (2, 1) share a hash, and equal coordinates give 0, so a match still needs a
    // comparison.
    return std::bit_cast<int32_t>(x) ^ std::bit_cast<int32_t>(y);
}

std::string Vector2::ToString(bool rounded) const {
    // Rounded, (2.5, 3.5) prints as "2, 4".
    const auto text = [rounded](float value) { return rounded ? NumberText(RoundToInt(value)) : NumberText(value); };
    return text(x) + ", " + text(y);
}

// These lines supply the WriteExternal and ReadExternal that the header declares; a Line2 is
// covered by its two end points.
TARVEX_EXTERNAL_FIELDS(Vector2, x, y)
TARVEX_EXTERNAL_FIELDS(Line2, p, q)
TARVEX_EXTERNAL_FIELDS(Polar2, direction, distance)

}  // namespace tarvex::zone
