#include "platform/lua/container_members.h"

#include <algorithm>

#include <fmt/format.h>

#include "core/reflection/containers.h"
#include "core/reflection/convert.h"

namespace tarvex::lua {

namespace {

/// A negative index becomes a huge one, which the view then refuses.
size_t Position(const Value& index) {
    return static_cast<size_t>(index.As<int64_t>());
}

size_t CellPosition(const SequenceView& grid, Arguments indexes) {
    const size_t row = Position(indexes[0]);
    const size_t column = Position(indexes[1]);
    if (row >= grid.Length(0) || column >= grid.Length(1))
        throw OutOfRangeException("The indexes are outside the array");
    return row * grid.Length(1) + column;
}

bool IsText(const Value& value) {
    return !value.IsNull() && value.GetType().Kind() == TypeKind::Text;
}

Value RemoveItem(const Value& self, Arguments item) {
    const SequenceView list(self);
    const auto position = list.IndexOf(item[0]);
    if (position) list.RemoveAt(*position);
    return position.has_value();
}

Value IndexOfItem(const Value& self, Arguments item) {
    const auto position = SequenceView(self).IndexOf(item[0]);
    return position ? static_cast<int>(*position) : -1;
}

Value GetCell(const Value& self, Arguments indexes) {
    const SequenceView grid(self);
    return grid.At(CellPosition(grid, indexes));
}

Value SetCell(const Value& self, Arguments arguments) {
    const SequenceView grid(self);
    grid.Set(CellPosition(grid, arguments), arguments[2]);
    return {};
}

using Self = const Value&;

constexpr ContainerMethod kSequenceMethods[] = {
    {"Add", 1, [](Self self, Arguments a) { return SequenceView(self).Add(a[0]), Value(); }},
    {"Insert", 2, [](Self self, Arguments a) { return SequenceView(self).Insert(Position(a[0]), a[1]), Value(); }},
    {"Remove", 1, &RemoveItem},
    {"RemoveAt", 1, [](Self self, Arguments a) { return SequenceView(self).RemoveAt(Position(a[0])), Value(); }},
    {"Clear", 0, [](Self self, Arguments) { return SequenceView(self).Resize(0), Value(); }},
    {"Contains", 1, [](Self self, Arguments a) { return Value(SequenceView(self).IndexOf(a[0]).has_value()); }},
    {"IndexOf", 1, &IndexOfItem},
    {"GetLength", 1, [](Self self, Arguments a) { return ToValue(SequenceView(self).Length(a[0].As<int>())); }},
    {"GetCell", 2, &GetCell},
    {"SetCell", 3, &SetCell},
};

constexpr ContainerMethod kMapMethods[] = {
    {"Get", 1, [](Self self, Arguments a) { return MapView(self).At(a[0]); }},
    {"Put", 2, [](Self self, Arguments a) { return MapView(self).Set(a[0], a[1]), Value(); }},
    {"ContainsKey", 1, [](Self self, Arguments a) { return Value(MapView(self).Contains(a[0])); }},
    {"Remove", 1, [](Self self, Arguments a) { return Value(MapView(self).Remove(a[0])); }},
    {"Clear", 0, [](Self self, Arguments) { return MapView(self).Clear(), Value(); }},
    {"Keys", 0, [](Self self, Arguments) { return ToValue(MapView(self).Keys()); }},
};

constexpr ContainerMethod kEventMethods[] = {
    {"Add", 1, [](Self self, Arguments a) { return EventView(self).Add(a[0].As<Ref<Callable>>()), a[0]; }},
    {"Remove", 1, [](Self self, Arguments a) { return EventView(self).Remove(*a[0].As<Ref<Callable>>()), Value(); }},
    {"Clear", 0, [](Self self, Arguments) { return EventView(self).Clear(), Value(); }},
};

std::span<const ContainerMethod> MethodsOf(const Type& type) {
    if (type.IsSequence()) return kSequenceMethods;
    if (type.Kind() == TypeKind::Map) return kMapMethods;
    if (type.Kind() == TypeKind::Event) return kEventMethods;
    return {};
}

}  // namespace

Value ContainerMethod::Call(const Value& self, Arguments arguments) const {
    if (arguments.size() != parameterCount)
        throw ArgumentException(fmt::format("{} does not take {} arguments", name, arguments.size()));
    return body(self, arguments);
}

const ContainerMethod* FindContainerMethod(const Type& type, const Value& key) {
    if (!IsText(key)) return nullptr;
    const auto methods = MethodsOf(type);
    const auto found = std::ranges::find(methods, key.Text(), &ContainerMethod::name);
    return found == methods.end() ? nullptr : &*found;
}

Value ReadContainer(const Value& container, const Value& key) {
    const Type& type = container.GetType();
    if (type.Kind() == TypeKind::Map) {
        const MapView map(container);
        return IsText(key) && key.Text() == "Count" ? ToValue(map.Count()) : map.At(key);
    }
    if (!IsText(key)) return SequenceView(container).At(Position(key));
    if (key.Text() == "Count" || key.Text() == "Length") return ToValue(SequenceView(container).Count());
    throw ArgumentException(type.FullName() + " has no member " + key.Text());
}

void WriteContainer(const Value& container, const Value& key, const Value& item) {
    if (container.GetType().Kind() == TypeKind::Map)
        MapView(container).Set(key, item);
    else
        SequenceView(container).Set(Position(key), item);
}

}  // namespace tarvex::lua
