/*
 * Fits a value to a declared type and ranks how well it fits. `ConversionCost` judges by the types
 * and, for numbers, by the value itself, and gives nothing when no conversion exists. `Convert`
 * has short cuts for the common cases and otherwise asks for that cost before it builds the
 * result. Lists and maps are built anew through `SequenceView` and `MapView`, whose setters call
 * `Convert` for each item, so nested containers are converted along with the outer one.
 */
#include "core/reflection/convert.h"

#include <cmath>

#include "core/log/engine_log.h"
#include "core/reflection/coercion.h"
#include "core/reflection/containers.h"
#include "core/reflection/lifetimes.h"

namespace tarvex {

namespace {

// Costs of conversions, from the closest fit to the loosest. Each step up a class tree costs `kRelated`.
constexpr int kExact = 0;
constexpr int kRelated = 1;
// The gap above `kRelated` lets up to 15 steps up a class tree rank ahead of a change of kind.
constexpr int kChangesKind = 16;
constexpr int kLosesFraction = 32;
// Dearest of all, so that a typed target that fits ranks ahead of one that takes anything.
constexpr int kUntyped = 64;

bool IsNumber(TypeKind kind) {
    return kind == TypeKind::Integer || kind == TypeKind::Real;
}

std::optional<int> NullCost(const Declared& declared) {
    if (declared.holding != Holding::Direct) return kRelated;
    const Type& type = declared.type();
    // Null can become an empty text, function, list or map. A number, a flag or a class held
    // directly has no such form, so null is refused.
    const bool hasEmptyForm =
        type.Kind() == TypeKind::Text || type.Kind() == TypeKind::Function || type.IsSequence() || type.GetShape().map;
    return hasEmptyForm ? std::optional(kChangesKind) : std::nullopt;
}

// Scripts have one kind of number, so a whole real fits an integer better than it fits a float.
std::optional<int> NumberCost(const Value& value, const Type& target) {
    // As a double, 5.0 costs 1 for `int32_t`, 2 for other integers that can hold it and 3 for
    // `float`, while 2.5 costs 3 for `float` but 32 for an integer.
    const TypeKind from = value.GetType().Kind();
    if (from == TypeKind::Enumeration) return IsNumber(target.Kind()) ? std::optional(kChangesKind) : std::nullopt;
    if (!IsNumber(from)) return std::nullopt;
    if (target.Kind() == TypeKind::Real) return from == TypeKind::Real ? 3 * kRelated : kChangesKind;
    if (value.Real() != std::trunc(value.Real())) return kLosesFraction;
    if (target.Kind() == TypeKind::Enumeration) return kChangesKind;
    // The number is put into the target type and read back. One that comes back different still
    // converts, but ranks below integers that can hold it.
    if (Value::Integer(target, value.Integer()).Integer() != value.Integer()) return kChangesKind;
    return &target == &TypeOf<int32_t>() ? kRelated : 2 * kRelated;
}

std::optional<int> ClassCost(const Value& value, const Type& target) {
    // `AddressAs` decides whether the cast works; the loop below only counts how many base steps
    // it takes.
    if (!value.AddressAs(target)) return std::nullopt;
    int steps = 0;
    for (const Type* type = &value.GetType(); type; type = type->Base(), ++steps) {
        if (type == &target) return steps * kRelated;
    }
    // The cast works although the target is not on the chain of `Base`, so it ranks as a loose
    // fit.
    return kChangesKind;
}

bool IsBytesFromText(const Value& value, const Type& target) {
    return value.GetType().Kind() == TypeKind::Text && &target == &TypeOf<std::vector<uint8_t>>();
}

Value EmptyOf(const Type& type) {
    if (type.Kind() == TypeKind::Text) return "";
    // Wrapping a null callable gives an empty `std::function` instead of null, since unwrapping
    // needs an instance to refer to.
    return type.Kind() == TypeKind::Function ? type.GetShape().function->wrap({}) : type.Create();
}

Value ToSequence(const Value& value, const Type& target) {
    if (IsBytesFromText(value, target)) return ToValue(std::vector<uint8_t>(value.Text().begin(), value.Text().end()));
    std::vector<Value> items;
    if (const auto* table = value.To<ForeignTable>()) {
        items = table->Items();
        // Items of a script's table get the looser script rules first, so the number 5 can enter a
        // list of texts as "5".
        for (Value& item : items) item = Coerced(item, target.GetShape().sequence->element);
    } else {
        const SequenceView source(value);
        for (size_t i = 0; i < source.Count(); ++i) items.push_back(source.At(i));
    }
    const Value result = target.Create();
    const SequenceView sequence(result);
    // A fixed array gets past this only if the number of items equals its length.
    sequence.Resize(items.size());
    for (size_t i = 0; i < items.size(); ++i) sequence.Set(i, items[i]);
    return result;
}

Value ToMap(const Value& value, const Type& target) {
    const Value result = target.Create();
    const MapView map(result);
    if (const auto* table = value.To<ForeignTable>()) {
        const detail::MapOps& ops = *target.GetShape().map;
        for (const auto& [key, item] : table->Entries()) map.Set(Coerced(key, ops.key), Coerced(item, ops.element));
    } else {
        const MapView source(value);
        for (const Value& key : source.Keys()) map.Set(key, source.At(key));
    }
    return result;
}

Value ToNumber(const Value& value, const Type& target) {
    if (target.Kind() != TypeKind::Real) return Value::Integer(target, value.Integer());
    // The size tells `float` from `double`, as both are of kind `Real`.
    return target.Size() == sizeof(float) ? Value(static_cast<float>(value.Real())) : Value(value.Real());
}

/// Only for a value that has a `ConversionCost`.
Value ConvertFitting(const Value& value, const Declared& declared) {
    const Type& target = declared.type();
    // Comes before the null test, because an untyped target keeps null as null.
    if (target.Kind() == TypeKind::Any) return value;
    if (value.IsNull()) return declared.holding == Holding::Direct ? EmptyOf(target) : Value();
    switch (target.Kind()) {
        case TypeKind::Class: return value.CastTo(target);
        case TypeKind::Array:
        case TypeKind::List: return ToSequence(value, target);
        case TypeKind::Map: return ToMap(value, target);
        case TypeKind::Function: return target.GetShape().function->wrap(value.As<Ref<Callable>>());
        default: return ToNumber(value, target);
    }
}

[[noreturn]] void Refuse(const Value& value, const Type& target) {
    throw InvalidCastException("Cannot convert " + (value.IsNull() ? "null" : value.GetType().FullName()) + " to " +
                               target.FullName());
}

}  // namespace

std::optional<int> ConversionCost(const Value& value, const Declared& declared) {
    const Type& target = declared.type();
    if (target.Kind() == TypeKind::Any) return kUntyped;
    if (value.IsNull()) return NullCost(declared);
    const Type& source = value.GetType();
    const auto looseIf = [](bool fits) { return fits ? std::optional(kChangesKind) : std::nullopt; };
    if (&source == &target) return kExact;
    switch (target.Kind()) {
        case TypeKind::Integer:
        case TypeKind::Real:
        case TypeKind::Enumeration: return NumberCost(value, target);
        case TypeKind::Class: return ClassCost(value, target);
        case TypeKind::Array:
        case TypeKind::List:
            // Only the container is judged, not its items: a list of texts passes for a list of
            // integers and is refused later, when its first item is set.
            return looseIf(target.Rank() == 1 &&
                           (source.Rank() == 1 || value.To<ForeignTable>() || IsBytesFromText(value, target)));
        case TypeKind::Map: return looseIf(source.Kind() == TypeKind::Map || value.To<ForeignTable>());
        case TypeKind::Function: return looseIf(value.To<Callable>());
        default: return std::nullopt;
    }
}

Value Convert(const Value& value, const Declared& declared) {
    const Type& target = declared.type();
    // Has to come before the short cuts below, which would otherwise let the value through
    // untested.
    if (target.Kind() != TypeKind::Any) detail::RequireUsable(value);
    // What nearly every call passes skips the ranking.
    if (!value.IsNull()) {
        if (&value.GetType() == &target) return value;
        // Any plain number converts to any other, so no cost is needed to know that this works.
        if (IsNumber(value.GetType().Kind()) && IsNumber(target.Kind())) return ToNumber(value, target);
    }
    if (!ConversionCost(value, declared)) Refuse(value, target);
    return ConvertFitting(value, declared);
}

Value detail::InvokeCallable(Ref<Callable> callable, std::initializer_list<Value> arguments) {
    return callable->Invoke(Arguments(arguments.begin(), arguments.size()));
}

void detail::NotifyCallable(Ref<Callable> callable, std::initializer_list<Value> arguments) {
    CatchAndLog("A script's handler", [&] { InvokeCallable(callable, arguments); });
}

}  // namespace tarvex
