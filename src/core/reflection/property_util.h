#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/reflection/attributes.h"
#include "core/reflection/convert.h"
#include "core/reflection/member.h"

namespace tarvex {

/// A field that carries the mark `A`, with what it holds and the object that holds it.
template <class T, class A>
struct FieldAttributeValue {
    const A* Attribute;
    const Member* Field;
    /// Refers into the graph that was walked.
    Value FieldOwner;
    T FieldValue;
};

/// Look-ups of marks, and walks over object graphs. A walk goes through the values of maps, the items of lists and
/// arrays and the fields of objects, own fields before inherited ones. The graph must be a tree; a cycle throws.
class PropertyUtil {
public:
    template <class A>
    static const A* GetAttribute(const Member& member) {
        return member.FindMark<A>();
    }
    template <class A>
    static const A* GetAttribute(const Type& type) {
        return type.FindMark<A>();
    }
    static const DescAttribute* GetDesc(const Type& type) { return type.FindMark<DescAttribute>(); }
    static const DescAttribute* GetDesc(const Member& field) { return field.FindMark<DescAttribute>(); }
    static const ListAttribute* GetListDesc(const Member& field) { return field.FindMark<ListAttribute>(); }

    /// "HashMap<Int32, List<Hero>>".
    static std::string ToTypeDefineString(const Type& type);

    /// Adds every field that is marked with `A` and holds a T, without going into those.
    template <class T, class A>
    static void CollectFieldAttributeValues(const Value& data, std::vector<FieldAttributeValue<T, A>>& collection) {
        Walk(data, [&](const Value& value, const Member* field, const Value& owner) {
            const A* mark = field ? field->FindMark<A>() : nullptr;
            if (!mark || !IsInstance(value, TypeOf<T>())) return true;
            collection.push_back({mark, field, owner, value.As<T>()});
            return false;
        });
    }

    /// Adds every T in the graph, `data` included. T is spelled as it is collected: `Ref<X>`, `X*` or a plain value.
    template <class T>
    static void CollectFieldTypeValues(const Value& data, std::vector<T>& collection) {
        Walk(data, [&](const Value& value, const Member*, const Value&) {
            if (IsInstance(value, TypeOf<T>())) collection.push_back(value.As<T>());
            return true;
        });
    }

    /// Sees each present value before its contents, and says whether to go into it. `field` is null for the root and
    /// for the elements of containers.
    using Visitor = std::function<bool(const Value& value, const Member* field, const Value& owner)>;
    static void Walk(const Value& data, const Visitor& visit);

private:
    static bool IsInstance(const Value& value, const Type& type);
};

/// An exact copy of the tree under `source`, field by field, each object as its own class. Plain pointers are copied as
/// they are; properties, events and callbacks keep what the constructor gave them.
Value DeepCopy(const Value& source);

template <class T>
Ref<T> DeepCopy(const Ref<T>& source) {
    return DeepCopy(Value(source)).As<Ref<T>>();
}

/// Throws once a walk is so deep that the graph can only be a cycle.
void CheckGraphDepth(int depth);

}  // namespace tarvex
