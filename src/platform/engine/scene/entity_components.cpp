/*
 * Attaches components to an entity, finds them by reflected type and delivers messages to them by
 * method name. Send and Broadcast first collect their receivers into a list, then DeliverToAll
 * passes the message to each through Deliver, which picks an overload and guards the call.
 */
#include "core/reflection/convert.h"
#include "core/reflection/member.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/guarded.h"

namespace tarvex::engine {
namespace {

bool Deliver(Component& receiver, std::string_view method, const Value& argument) {
    // An earlier receiver of the same message may have destroyed this one.
    if (receiver.IsGone()) return false;
    const auto overloads = receiver.GetType().FindMembers(method);
    if (overloads.empty() || !overloads.front()->IsMethod()) return false;

    const Arguments one(&argument, 1);
    const bool fitsNone = Member::Choose(overloads, {}) != nullptr;
    // With just Hit(), an argument of 5 is dropped; with Hit(int) as well, it is passed. A null
    // argument is dropped if an overload without parameters exists.
    const bool dropArgument = fitsNone && (argument.IsNull() || !Member::Choose(overloads, one));
    Guarded(receiver, [&] { Member::InvokeBest(overloads, &receiver, dropArgument ? Arguments() : one); });
    // Also reached when the callback threw, since Guarded logs the error: the result tells that
    // there was a receiver, not that it succeeded.
    return true;
}

bool DeliverToAll(const std::vector<Component*>& receivers, std::string_view method, const Value& argument) {
    bool received = false;
    // The |= calls Deliver every time, where || would stop after the first receiver.
    for (Component* receiver : receivers) received |= Deliver(*receiver, method, argument);
    return received;
}

}  // namespace

Component& Entity::Add(const Type& type) {
    return Attach(NewComponent(type));
}

Component* Entity::Get(const Type& type) const {
    for (const Ref<Component>& component : components_) {
        if (component->GetType().IsA(type)) return component.get();
    }
    return nullptr;
}

bool Entity::Send(std::string_view method, const Value& argument) {
    return active_ && DeliverToAll(GetAll<Component>(), method, argument);
}

bool Entity::Broadcast(std::string_view method, const Value& argument) {
    return active_ && DeliverToAll(GetAllInTree<Component>(), method, argument);
}

void Entity::SendPostRender() {
    // Over a copy: a callback may add or destroy components.
    for (Component* component : GetAll<Component>()) {
        if (component->running_) Guarded(*component, [&] { component->OnPostRender(); });
    }
}

Ref<Component> Entity::NewComponent(const Type& type) {
    if (!type.IsA(TypeOf<Component>())) throw ArgumentException(type.FullName() + " is no component");
    return type.Create().As<Ref<Component>>();
}

// The component knows its entity and is in the list before Create runs, so its callbacks can
// already use both. Refresh follows Create, as it brings the component in line with the entity's
// activity.
Component& Entity::Attach(const Ref<Component>& component) {
    RequireAlive();
    component->entity_ = this;
    components_.push_back(component);
    component->Create();
    component->Refresh();
    return *component;
}

}  // namespace tarvex::engine
