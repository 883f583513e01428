/*
 * Ties a value's validity to a test that is asked anew at each check. `Tether` puts the test into
 * a shared pointer's deleter, and `IsTether` and `IsCut` find it there by the deleter's type.
 * `Pointees` and `RequireUsable` work on whole values: one collects what they point to, the other
 * refuses those that are gone.
 */
#include "core/reflection/lifetimes.h"

#include "core/reflection/containers.h"
#include "core/reflection/member.h"

namespace tarvex::detail {

namespace {

/// Travels as the deleter of a shared pointer, where `IsCut` finds it again.
struct TetherEnd {
    std::shared_ptr<const void> kept;
    std::function<bool()> isGone;

    // Weak pointers can keep the deleter alive after the last owner; emptying it lets go of `kept`
    // at that moment.
    void operator()(const void*) { *this = {}; }
};

bool PointsToObject(const Declared& declared) {
    return declared.holding == Holding::Pointer && declared.type().GetShape().toObject;
}

}  // namespace

std::shared_ptr<const void> Tether(std::shared_ptr<const void> kept, std::function<bool()> isGone) {
    // The pointer is null, yet a shared pointer made with a deleter still owns it, so the deleter
    // is stored and later runs.
    return std::shared_ptr<const void>(nullptr, TetherEnd{std::move(kept), std::move(isGone)});
}

bool IsTether(const std::shared_ptr<const void>& owner) {
    return std::get_deleter<TetherEnd>(owner) != nullptr;
}

bool IsCut(const std::shared_ptr<const void>& owner) {
    const auto* end = std::get_deleter<TetherEnd>(owner);
    return end && end->isGone();
}

std::vector<Value> Pointees(const Value& value) {
    std::vector<Value> found;
    const Shape& shape = value.GetType().GetShape();
    if (shape.sequence && PointsToObject(shape.sequence->element)) {
        const SequenceView list(value);
        for (size_t i = 0; i < list.Count(); ++i) found.push_back(list.At(i));
    } else if (shape.map && PointsToObject(shape.map->element)) {
        const MapView map(value);
        for (const Value& key : map.Keys()) found.push_back(map.At(key));
    }
    for (const Member* field : value.GetType().Fields()) {
        if (PointsToObject(*field->GetDeclared())) found.push_back(field->Get(value));
    }
    return found;
}

void RequireUsable(const Value& value) {
    if (value.IsNull() || value.GetType().Kind() < TypeKind::Class || !value.IsGone()) return;
    // A gone object passes unless its class is marked; a gone value that is no object is refused
    // in any case.
    if (value.ToObject() && !value.GetType().FindMark<UnsafeWhenGone>()) return;
    throw InvalidOperationException("This " + value.GetType().FullName() + " no longer exists");
}

}  // namespace tarvex::detail
