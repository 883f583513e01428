#include "core/reflection/property_util.h"

#include "core/reflection/containers.h"

namespace tarvex {

namespace {

constexpr int kMaxGraphDepth = 400;

void WalkFrom(const Value& value, const Member* field, const Value& owner, const PropertyUtil::Visitor& visit,
              int depth) {
    if (value.IsNull() || !visit(value, field, owner)) return;
    CheckGraphDepth(depth);
    const Type& type = value.GetType();
    if (type.Kind() == TypeKind::Map) {
        const MapView map(value);
        for (const Value& key : map.Keys()) WalkFrom(map.ViewAt(key), nullptr, value, visit, depth + 1);
    } else if (type.IsSequence()) {
        const SequenceView items(value);
        for (size_t i = 0; i < items.Count(); ++i) WalkFrom(items.ViewAt(i), nullptr, value, visit, depth + 1);
    } else {
        for (const Member* member : type.Fields()) WalkFrom(member->View(value), member, value, visit, depth + 1);
    }
}

Value Copy(const Value& source, int depth);

Value CopyHeld(const Value& source, const Declared& declared, int depth) {
    return declared.holding == Holding::Pointer ? source : Copy(source, depth + 1);
}

Value CopySequence(const Value& source, int depth) {
    const Type& type = source.GetType();
    const SequenceView from(source);
    Value copy;
    if (type.Rank() == 2) {
        const Value lengths[] = {ToValue(from.Length(0)), ToValue(from.Length(1))};
        copy = type.Create(lengths);
    } else {
        copy = type.Create();
    }
    const SequenceView to(copy);
    to.Resize(from.Count());
    for (size_t i = 0; i < from.Count(); ++i)
        to.Set(i, CopyHeld(from.ViewAt(i), type.GetShape().sequence->element, depth));
    return copy;
}

Value CopyMap(const Value& source, int depth) {
    const Type& type = source.GetType();
    const Value copy = type.Create();
    const MapView from(source);
    const MapView to(copy);
    for (const Value& key : from.Keys()) to.Set(key, CopyHeld(from.ViewAt(key), type.GetShape().map->element, depth));
    return copy;
}

Value CopyObject(const Value& source, int depth) {
    const Value copy = source.GetType().Create();
    for (const Member* field : source.GetType().Fields()) {
        if (field->CanWrite()) field->Set(copy, CopyHeld(field->View(source), *field->GetDeclared(), depth));
    }
    return copy;
}

Value Copy(const Value& source, int depth) {
    if (source.IsNull()) return {};
    CheckGraphDepth(depth);
    switch (source.GetType().Kind()) {
        case TypeKind::Text: return source.Text();
        case TypeKind::Array:
        case TypeKind::List: return CopySequence(source, depth);
        case TypeKind::Map: return CopyMap(source, depth);
        case TypeKind::Class: return CopyObject(source, depth);
        default: return source;
    }
}

}  // namespace

void CheckGraphDepth(int depth) {
    if (depth > kMaxGraphDepth) throw InvalidOperationException("The object graph is not a tree");
}

std::string PropertyUtil::ToTypeDefineString(const Type& type) {
    if (type.Kind() == TypeKind::List) return "List<" + ToTypeDefineString(type.ElementType()) + ">";
    if (type.Kind() == TypeKind::Map)
        return "HashMap<" + ToTypeDefineString(type.KeyType()) + ", " + ToTypeDefineString(type.ElementType()) + ">";
    return type.Name();
}

void PropertyUtil::Walk(const Value& data, const Visitor& visit) {
    WalkFrom(data, nullptr, {}, visit, 0);
}

bool PropertyUtil::IsInstance(const Value& value, const Type& type) {
    return value.GetType().IsA(type) || value.AddressAs(type);
}

Value DeepCopy(const Value& source) {
    return Copy(source, 0);
}

}  // namespace tarvex
