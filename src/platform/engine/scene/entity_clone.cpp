/*
 * Implements Entity::Clone with a Cloner that serves a single call. CopyShape builds the new
 * entities and components inside an Assembly and records each original with its copy; CopyMembers
 * then transfers the described values, passing each through Remapped. Assembly::Finish comes last
 * and receives the requested parent, so members are filled in before that step.
 */
#include <unordered_map>

#include "core/reflection/containers.h"
#include "core/reflection/convert.h"
#include "core/reflection/member.h"
#include "platform/engine/scene/assembly.h"

namespace tarvex::engine {
namespace {

// A value has to be both read from the original and written to the copy, so members with just a
// getter are left out, as are events, functions and those marked NotCloned.
bool IsCloned(const Member& member) {
    if (member.IsMethod() || member.IsStatic() || !member.CanRead() || !member.CanWrite()) return false;
    const TypeKind kind = member.ValueType()->Kind();
    return kind != TypeKind::Event && kind != TypeKind::Function && !member.FindMark<NotCloned>();
}

/// Copies a subtree in two passes: its shape first, so that every reference finds its copy in the second.
class Cloner {
public:
    Entity& Run(const Entity& original, Entity* parent) {
        CopyShape(original, assembly_.Root());
        for (const auto& [from, to] : components_) CopyMembers(*from, *to);
        return assembly_.Finish(parent);
    }

private:
    void CopyShape(const Entity& from, Entity& to) {
        copies_[&from] = &to;
        to.SetName(from.Name());
        to.SetTag(from.Tag());
        to.SetLayer(from.Layer());
        to.SetActive(from.ActiveSelf());
        to.SetLocalPosition(from.LocalPosition());
        to.SetLocalRotation(from.LocalRotation());
        to.SetLocalScale(from.LocalScale());
        for (const Ref<Component>& component : from.Components()) {
            // A skipped component gets no entry in copies_, so references to it from within the
            // subtree keep pointing to the original.
            if (component->GetType().IsAbstract()) continue;
            Component& copy = assembly_.AddComponent(to, component->GetType());
            copies_[component.get()] = &copy;
            components_.emplace_back(component.get(), &copy);
        }
        for (const Ref<Entity>& child : from.Children()) CopyShape(*child, assembly_.AddChild(to));
    }

    void CopyMembers(const Component& from, Component& to) const {
        for (const Member* member : from.GetType().Members()) {
            if (IsCloned(*member)) member->Set(&to, Remapped(member->Get(&from)));
        }
    }

    /// `value` with the copies in place of the originals. Containers and records that hold any are copied first.
    Value Remapped(const Value& value) const {
        // A reference to something already destroyed becomes an empty value in the copy.
        if (value.IsNull() || value.IsGone()) return {};
        if (const Object* object = value.ToObject()) {
            // Objects are swapped by lookup and never descended into, so two components that refer
            // to each other cause no endless recursion. An object outside the subtree has no entry
            // and stays shared with the original.
            const auto copy = copies_.find(object);
            return copy == copies_.end() ? value : Value(copy->second);
        }
        const Type& type = value.GetType();
        if (type.Kind() == TypeKind::List) return RemappedList(value);
        if (type.Kind() == TypeKind::Map) return RemappedMap(value);
        return type.Kind() == TypeKind::Class ? RemappedRecord(value) : value;
    }

    // Builds a new list even if no element changes, so that adding to the clone's list leaves the
    // original's alone. Elements go through Remapped again, which handles lists within lists.
    Value RemappedList(const Value& list) const {
        const Value copy = list.GetType().Create();
        const SequenceView from(list), to(copy);
        for (size_t i = 0; i < from.Count(); ++i) to.Add(Remapped(from.At(i)));
        return copy;
    }

    Value RemappedMap(const Value& map) const {
        const Value copy = map.GetType().Create();
        const MapView from(map), to(copy);
        // Only the values are remapped. A key that refers to an object in the subtree still names
        // the original.
        for (const Value& key : from.Keys()) to.Set(key, Remapped(from.At(key)));
        return copy;
    }

    Value RemappedRecord(const Value& record) const {
        const Type& type = record.GetType();
        // Such records are passed on as they are; references inside a record that has no
        // description are therefore not redirected.
        if (type.GetShape().isPlain || !type.IsDescribed()) return record;
        const Value copy = type.Create();
        for (const Member* field : type.Fields()) {
            // Fields that fail IsCloned keep whatever Create gave them.
            if (IsCloned(*field)) field->Set(copy, Remapped(field->Get(record)));
        }
        return copy;
    }

    Assembly assembly_;
    std::unordered_map<const Object*, Object*> copies_;
    std::vector<std::pair<const Component*, Component*>> components_;
};

}  // namespace

Entity& Entity::Clone(Entity* parent) const {
    RequireAlive();
    return Cloner().Run(*this, parent);
}

}  // namespace tarvex::engine
