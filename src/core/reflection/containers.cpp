/*
 * Reads, changes and calls containers, events and functions whose C++ types are known only at run
 * time. Each view keeps its value together with the table of function pointers from the type's
 * shape, and its constructor throws when that table is absent. Positions are checked and items
 * converted here, before a table function runs, because those functions cast and index without
 * checks of their own. A null entry in a table marks a change that the container does not support.
 */
#include "core/reflection/containers.h"

#include <fmt/format.h>

#include "core/reflection/convert.h"
#include "core/reflection/value_buffer.h"

namespace tarvex {

namespace {

template <class Ops>
const Ops* Require(const Ops* ops, const Value& value, const char* kind) {
    if (!ops) throw InvalidCastException(value.GetType().FullName() + " is not " + kind);
    return ops;
}

bool HoldsNumber(const Value& value) {
    if (value.IsNull()) return false;
    const TypeKind kind = value.GetType().Kind();
    return kind == TypeKind::Integer || kind == TypeKind::Real || kind == TypeKind::Enumeration;
}

[[noreturn]] void RefuseChange(const Value& container) {
    throw InvalidOperationException("This " + container.GetType().FullName() + " cannot be changed in that way");
}

}  // namespace

bool Matches(const Value& a, const Value& b) {
    // Two numbers of the same type are left to `==`; those of different types are compared as
    // reals, so the integer 3 matches the real 3.0.
    return a == b || (HoldsNumber(a) && HoldsNumber(b) && &a.GetType() != &b.GetType() && a.Real() == b.Real());
}

// `sequence_` is declared before `ops_` and so is filled first; `ops_` must read the member,
// because the parameter has been moved from.
SequenceView::SequenceView(Value sequence)
    : sequence_(std::move(sequence)), ops_(Require(sequence_.GetType().GetShape().sequence, sequence_, "a list")) {}

size_t SequenceView::Count() const {
    return Length(0) * (ops_->rank == 2 ? Length(1) : 1);
}

size_t SequenceView::Length(int dimension) const {
    // A negative dimension becomes a huge `size_t` and is refused by the same test.
    CheckPosition(static_cast<size_t>(dimension), static_cast<size_t>(ops_->rank));
    return ops_->length(sequence_.Address(), dimension);
}

void SequenceView::CheckPosition(size_t position, size_t limit) const {
    if (position < limit) return;
    // Cast back to signed, so that a position of -1 is reported as -1.
    throw OutOfRangeException(fmt::format("Index {} is out of range in a {}", static_cast<ptrdiff_t>(position),
                                          sequence_.GetType().FullName()));
}

Value SequenceView::At(size_t position) const {
    CheckPosition(position, Count());
    // A null holder makes `Load` choose `Wrap` over `Refer`.
    return ops_->get(sequence_.Address(), position, nullptr);
}

Value SequenceView::ViewAt(size_t position) const {
    CheckPosition(position, Count());
    return ops_->get(sequence_.Address(), position, &sequence_);
}

void SequenceView::Set(size_t position, const Value& item) const {
    Store(position, Convert(item, ops_->element));
}

// Expects an item that has already been through `Convert`, since the setter unwraps it unchecked.
void SequenceView::Store(size_t position, const Value& converted) const {
    CheckPosition(position, Count());
    if (!ops_->set) RefuseChange(sequence_);
    ops_->set(sequence_.Address(), position, converted);
}

std::optional<size_t> SequenceView::IndexOf(const Value& item) const {
    // Asking for the cost first keeps `Convert` from throwing: a text is simply not found in a
    // list of integers.
    if (!ConversionCost(item, ops_->element)) return std::nullopt;
    // Objects are read back as their most derived class, so they are compared as they came.
    const Value wanted = ops_->element.type().Kind() == TypeKind::Class ? item : Convert(item, ops_->element);
    for (size_t i = 0; i < Count(); ++i) {
        if (Matches(ViewAt(i), wanted)) return i;
    }
    return std::nullopt;
}

void SequenceView::Insert(size_t position, const Value& item) const {
    const size_t count = Count();
    // One past the end is allowed, which is how `Add` appends.
    CheckPosition(position, count + 1);
    // Converted before the resize, so that an item that doesn't fit leaves the sequence as it was.
    const Value converted = Convert(item, ops_->element);
    Resize(count + 1);
    // Goes from the back, so that nothing is overwritten before it has moved: inserting at 1 into
    // three items copies 2 to 3, then 1 to 2, and leaves 1 free.
    for (size_t i = count; i > position; --i) Set(i, ViewAt(i - 1));
    Store(position, converted);
}

void SequenceView::RemoveAt(size_t position) const {
    const size_t count = Count();
    CheckPosition(position, count);
    // Checked before the shift, or a fixed array would already have its items moved when `Resize`
    // refuses.
    if (!ops_->resize || ops_->rank != 1) RefuseChange(sequence_);
    for (size_t i = position + 1; i < count; ++i) Set(i - 1, ViewAt(i));
    Resize(count - 1);
}

void SequenceView::Resize(size_t count) const {
    // Asking for the present length works even for a fixed array, which `ToSequence` needs when it
    // fills one.
    if (count == Count()) return;
    if (!ops_->resize || ops_->rank != 1 || count > INT32_MAX) RefuseChange(sequence_);
    const int length = static_cast<int>(count);
    ops_->resize(sequence_.Address(), &length);
}

MapView::MapView(Value map) : map_(std::move(map)), ops_(Require(map_.GetType().GetShape().map, map_, "a map")) {}

size_t MapView::Count() const {
    return ops_->count(map_.Address());
}

std::vector<Value> MapView::Keys() const {
    std::vector<Value> keys;
    ops_->keys(map_.Address(), keys);
    return keys;
}

bool MapView::Contains(const Value& key) const {
    Value found;
    return ops_->get(map_.Address(), Convert(key, ops_->key), &map_, found);
}

Value MapView::At(const Value& key) const {
    Value found;
    // The result can be ignored, as `found` stays null for an absent key. A stored null looks the
    // same; `Contains` tells the two apart.
    ops_->get(map_.Address(), Convert(key, ops_->key), nullptr, found);
    return found;
}

Value MapView::ViewAt(const Value& key) const {
    Value found;
    ops_->get(map_.Address(), Convert(key, ops_->key), &map_, found);
    return found;
}

void MapView::Set(const Value& key, const Value& item) const {
    if (!ops_->set) RefuseChange(map_);
    const Value convertedKey = Convert(key, ops_->key);
    const Value convertedItem = Convert(item, ops_->element);
    ops_->set(map_.Address(), convertedKey, convertedItem);
}

bool MapView::Remove(const Value& key) const {
    // The table's `remove` reports nothing, so the key is looked up first.
    if (!Contains(key)) return false;
    const Value converted = Convert(key, ops_->key);
    ops_->remove(map_.Address(), &converted);
    return true;
}

void MapView::Clear() const {
    ops_->remove(map_.Address(), nullptr);
}

EventView::EventView(Value event)
    : event_(std::move(event)), ops_(Require(event_.GetType().GetShape().event, event_, "an event")) {}

void EventView::Add(const Ref<Callable>& handler) const {
    // `NotifyCallable` would dereference it once the event fires.
    if (!handler) throw ArgumentException("An event handler cannot be null");
    ops_->add(event_.Address(), handler);
}

void EventView::Remove(const Callable& handler) const {
    ops_->remove(event_.Address(), &handler);
}

void EventView::Clear() const {
    ops_->remove(event_.Address(), nullptr);
}

Value CallFunction(const Value& function, Arguments arguments) {
    // A `Callable` gets the arguments as they are; neither their count nor their types are checked
    // here.
    if (auto* callable = function.To<Callable>()) return callable->Invoke(arguments);
    const detail::FunctionOps& ops = *Require(function.GetType().GetShape().function, function, "a function");
    // The invoker reads one value per parameter without being told how many there are, so the
    // count must match exactly.
    if (arguments.size() != ops.parameters.size())
        throw ArgumentException(fmt::format("This callback takes {} arguments", ops.parameters.size()));
    // The converted values must last through the call, since unwrapped parameters may refer into
    // them.
    ValueBuffer converted(arguments.size());
    for (size_t i = 0; i < arguments.size(); ++i)
        converted.Emplace([&] { return Convert(arguments[i], ops.parameters[i]); });
    return ops.invoke(function.Address(), converted.All().data());
}

}  // namespace tarvex
