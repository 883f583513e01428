/*
 * Lets scripts use native lists, maps and events through reflection, by index, by property or by
 * method. ReadContainer and WriteContainer serve indexing; FindContainerMethod looks a name up in
 * the table for the container's type, and Call checks the argument count before it runs the body.
 * The views do the work on the container itself. Lists can also be walked through ListNode, which
 * finds its item again at each use. Item and Key convert what a script passes to the declared
 * types first.
 */
#include "platform/lua/container_members.h"

#include <algorithm>

#include <fmt/format.h>

#include "core/reflection/coercion.h"
#include "core/reflection/containers.h"
#include "core/reflection/describe.h"
#include "core/reflection/lifetimes.h"

namespace tarvex::lua {

namespace {

/// A negative index becomes a huge one, which the view then refuses.
size_t Position(const Value& index) {
    return static_cast<size_t>(index.As<int64_t>());
}

size_t CellPosition(const SequenceView& grid, Arguments indexes) {
    const size_t row = Position(indexes[0]);
    const size_t column = Position(indexes[1]);
    // Each index is checked by itself, because a column too large could still land inside the
    // array: with 3 rows of 4, (0, 5) would give 5, the cell (1, 1). A valid (2, 1) gives 2 * 4 +
    // 1 = 9.
    if (row >= grid.Length(0) || column >= grid.Length(1))
        throw OutOfRangeException("The indexes are outside the array");
    return row * grid.Length(1) + column;
}

bool IsText(const Value& value) {
    // Null is ruled out before the value is asked for its type.
    return !value.IsNull() && value.GetType().Kind() == TypeKind::Text;
}

using Self = const Value&;

/// Null for anything but a list or a map.
const Declared* ElementOf(const Type& container) {
    const detail::Shape& shape = container.GetShape();
    if (shape.map) return &shape.map->element;
    return shape.sequence ? &shape.sequence->element : nullptr;
}

// Prepares an item for storing: null is refused where the elements are plain pointers, and the
// rest is converted to the declared element type. A container without one takes the item as it is.
Value Item(Self container, const Value& item) {
    // Native code takes for granted that the plain pointers in a container lead somewhere.
    if (item.IsNull() && HoldsPointers(container.GetType()))
        throw NullReferenceException("A " + container.GetType().FullName() + " cannot hold null");
    const Declared* element = ElementOf(container.GetType());
    return element ? Coerced(item, *element) : item;
}

Value Key(Self container, const Value& key) {
    const detail::MapOps* map = container.GetType().GetShape().map;
    return map ? Coerced(key, map->key) : key;
}

/// A place in a list, for scripts that walk it as a linked one. It moves with its item when others are removed or
/// inserted. A record cannot be told from its copies, so there `item` is null and the place stays.
struct ListNode {
    Value list;
    // Where the item was when the node was made, or when the node removed it. PlaceOf starts its
    // search here but does not update it.
    size_t position;
    Value item;
    bool isRemoved = false;  ///< By this node, so an equal item in its place is the next one.
};

/// Null outside the list.
Value NodeAt(Self container, size_t position) {
    const SequenceView list(container);
    // Also catches a position of 0 - 1, which wraps round to the largest size_t. Callers rely on
    // this to step before the start or to ask an empty list for its last node.
    if (position >= list.Count()) return {};
    const Value item = list.At(position);
    // Reads the same place a second time and compares. If the two are not equal, the item could
    // never be found again by comparison, so the node is left to go by its position.
    return ToValue(ListNode{container, position, list.ViewAt(position) == item ? item : Value()});
}

/// None once the item has been removed.
std::optional<size_t> PlaceOf(const ListNode& node) {
    detail::RequireUsable(node.list);
    if (node.isRemoved) return std::nullopt;
    if (node.item.IsNull()) return node.position;
    // Looks at the old place first, then towards the front, where removals move an item, and last
    // behind it. From position 5 in a list of 8 that is 5, 4 down to 0, then 6 and 7. If the list
    // has shrunk to 3, the search starts at 2.
    const SequenceView list(node.list);
    // The nearest, since an equal number may stand elsewhere.
    for (size_t i = std::min(node.position + 1, list.Count()); i > 0; --i) {
        if (list.ViewAt(i - 1) == node.item) return i - 1;
    }
    for (size_t i = node.position + 1; i < list.Count(); ++i) {
        if (list.ViewAt(i) == node.item) return i;
    }
    return std::nullopt;
}

Value NextOf(const ListNode& node) {
    const auto place = PlaceOf(node);
    // What followed a removed item has taken its place.
    return NodeAt(node.list, place ? *place + 1 : node.position);
}

// Serves both Add and Enqueue. The empty Value stands for no result.
Value Append(Self self, Arguments item) {
    SequenceView(self).Add(Item(self, item[0]));
    return {};
}

Value Dequeue(Self self, Arguments) {
    const SequenceView queue(self);
    // Read before the removal, which puts the next item in this place.
    Value first = queue.At(0);
    queue.RemoveAt(0);
    return first;
}

Value ToArray(Self self, Arguments) {
    const SequenceView list(self);
    Array<Value> items;
    for (size_t i = 0; i < list.Count(); ++i) items.push_back(list.At(i));
    return ToValue(std::move(items));
}

Value Put(Self self, Arguments entry) {
    MapView(self).Set(Key(self, entry[0]), Item(self, entry[1]));
    return {};
}

Value Values(Self self, Arguments) {
    const MapView map(self);
    // The list of keys is reused: each key is replaced by its item, so the values come in the
    // order of Keys.
    std::vector<Value> items = map.Keys();
    for (Value& item : items) item = map.At(item);
    return ToValue(std::move(items));
}

// Takes either a node or an item, and returns whether something was removed. A node goes by its
// own place, so among equal items it need not be the first that goes.
Value RemoveItem(const Value& self, Arguments item) {
    const SequenceView list(self);
    auto* node = item[0].To<ListNode>();
    const auto position = node ? PlaceOf(*node) : list.IndexOf(item[0]);
    if (position) list.RemoveAt(*position);
    // Lets a script remove while it walks. In the list a, b, c, removing the node of b leaves it
    // at position 1: Next then gives c, which has moved to 1, and Previous gives a at 0. Removing
    // the same node again does nothing and returns false.
    if (node && position) std::tie(node->position, node->isRemoved) = std::pair(*position, true);
    return position.has_value();
}

// Counts from 0, with -1 for an item that is not there.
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

// Each entry has a name, the exact number of arguments and a body. Lists and queues share the
// table, hence two names for Append. The comma in a body runs a call for its effect and then
// returns an empty Value.
constexpr ContainerMethod kSequenceMethods[] = {
    {"Add", 1, &Append},
    {"Enqueue", 1, &Append},
    {"Dequeue", 0, &Dequeue},
    {"Peek", 0, [](Self self, Arguments) { return SequenceView(self).At(0); }},
    {"ToArray", 0, &ToArray},
    {"Insert", 2,
     [](Self self, Arguments a) { return SequenceView(self).Insert(Position(a[0]), Item(self, a[1])), Value(); }},
    {"Remove", 1, &RemoveItem},
    {"RemoveAt", 1, [](Self self, Arguments a) { return SequenceView(self).RemoveAt(Position(a[0])), Value(); }},
    {"Clear", 0, [](Self self, Arguments) { return SequenceView(self).Resize(0), Value(); }},
    {"Contains", 1, [](Self self, Arguments a) { return Value(SequenceView(self).IndexOf(a[0]).has_value()); }},
    {"IndexOf", 1, &IndexOfItem},
    {"GetLength", 1, [](Self self, Arguments a) { return ToValue(SequenceView(self).Length(a[0].As<int>())); }},
    {"GetCell", 2, &GetCell},
    {"SetCell", 3, &SetCell},
};

// Get reaches an entry whatever its key, even one called "Count", which ReadContainer answers with
// the size of the map.
constexpr ContainerMethod kMapMethods[] = {
    {"Get", 1, [](Self self, Arguments a) { return MapView(self).At(Key(self, a[0])); }},
    {"Put", 2, &Put},
    {"ContainsKey", 1, [](Self self, Arguments a) { return Value(MapView(self).Contains(Key(self, a[0]))); }},
    {"Remove", 1, [](Self self, Arguments a) { return Value(MapView(self).Remove(Key(self, a[0]))); }},
    {"Clear", 0, [](Self self, Arguments) { return MapView(self).Clear(), Value(); }},
    {"Keys", 0, [](Self self, Arguments) { return ToValue(MapView(self).Keys()); }},
    {"Values", 0, &Values},
};

// Add returns the callable it was given, so that a script can keep it and pass it to Remove later.
constexpr ContainerMethod kEventMethods[] = {
    {"Add", 1, [](Self self, Arguments a) { return EventView(self).Add(a[0].As<Ref<Callable>>()), a[0]; }},
    {"Remove", 1, [](Self self, Arguments a) { return EventView(self).Remove(*a[0].As<Ref<Callable>>()), Value(); }},
    {"Clear", 0, [](Self self, Arguments) { return EventView(self).Clear(), Value(); }},
};

std::span<const ContainerMethod> MethodsOf(const Type& type) {
    if (type.IsSequence()) return kSequenceMethods;
    if (type.Kind() == TypeKind::Map) return kMapMethods;
    if (type.Kind() == TypeKind::Event) return kEventMethods;
    // With no methods for other types, FindContainerMethod returns null for them.
    return {};
}

}  // namespace

// False for a container that has no declared element, such as an event.
bool HoldsPointers(const Type& container) {
    const Declared* element = ElementOf(container);
    return element && element->holding == Holding::Pointer;
}

void DescribeListNode() {
    using T = ListNode;
    Class<T>("Lua.ListNode")
        .Abstract()
        .Property("Value",
                  [](T& self) {
                      // A node whose item is gone still answers with the item it remembers, which
                      // is null for a record.
                      const auto place = PlaceOf(self);
                      return place ? SequenceView(self.list).At(*place) : self.item;
                  })
        .Property("Next", &NextOf)
        .Property("Previous", [](T& self) { return NodeAt(self.list, PlaceOf(self).value_or(self.position) - 1); });
}

Value ContainerMethod::Call(const Value& self, Arguments arguments) const {
    // The bodies index their arguments without looking at the count, so it must match exactly
    // here.
    if (arguments.size() != parameterCount)
        throw ArgumentException(fmt::format("{} does not take {} arguments", name, arguments.size()));
    return body(self, arguments);
}

const ContainerMethod* FindContainerMethod(const Type& type, const Value& key) {
    if (!IsText(key)) return nullptr;
    const auto methods = MethodsOf(type);
    const auto found = std::ranges::find(methods, key.Text(), &ContainerMethod::name);
    // The tables are static, so the pointer stays valid and the caller does not own it.
    return found == methods.end() ? nullptr : &*found;
}

Value CountOf(const Value& container) {
    const bool isMap = container.GetType().Kind() == TypeKind::Map;
    return ToValue(isMap ? MapView(container).Count() : SequenceView(container).Count());
}

// For a sequence, a key that is not text is an index from 0, and text must be one of the names
// below. A map treats "Count" alone as a name and looks up the rest as keys.
Value ReadContainer(const Value& container, const Value& key) {
    const Type& type = container.GetType();
    if (type.Kind() == TypeKind::Map)
        return IsText(key) && key.Text() == "Count" ? CountOf(container) : MapView(container).At(Key(container, key));
    if (!IsText(key)) return SequenceView(container).At(Position(key));
    if (key.Text() == "Count" || key.Text() == "Length") return CountOf(container);
    if (key.Text() == "First") return NodeAt(container, 0);
    // In an empty list 0 - 1 wraps round, and NodeAt answers with null.
    if (key.Text() == "Last") return NodeAt(container, SequenceView(container).Count() - 1);
    throw ArgumentException(type.FullName() + " has no member " + key.Text());
}

// Unlike reading, writing knows no special names: the key is a map's key or a position in the
// sequence.
void WriteContainer(const Value& container, const Value& key, const Value& item) {
    if (container.GetType().Kind() == TypeKind::Map)
        MapView(container).Set(Key(container, key), Item(container, item));
    else
        SequenceView(container).Set(Position(key), Item(container, item));
}

}  // namespace tarvex::lua
