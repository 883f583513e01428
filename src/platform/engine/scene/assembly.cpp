/*
 * Links entities and components without running their callbacks, then moves the finished tree into
 * the scene and only after that creates and refreshes its components.
 */
#include "platform/engine/scene/assembly.h"

namespace tarvex::engine {

Entity& Assembly::AddChild(Entity& parent) {
    const auto child = MakeRef<Entity>();
    child->LinkTo(parent);
    return *child;
}

Component& Assembly::AddComponent(Entity& entity, const Type& type) {
    const Ref<Component> component = Entity::NewComponent(type);
    component->entity_ = &entity;
    entity.components_.push_back(component);
    return *component;
}

Entity& Assembly::Finish(Entity* parent) {
    Wake({root_.get()}, parent);
    return *root_;
}

void Assembly::FinishAsScene() {
    Wake(root_->ChildList(), nullptr);
}

void Assembly::Wake(const std::vector<Entity*>& tops, Entity* parent) {
    std::vector<Component*> components;
    for (Entity* top : tops) {
        top->SetParent(parent, Keep::Local);
        top->Walk(Search::All, [&](Entity& entity) { entity.AppendAll(components); });
    }
    // In two passes, A and B are both created before either is refreshed, so an OnEnable finds its
    // neighbours set up.
    for (Component* component : components) component->Create();
    for (Component* component : components) component->Refresh();
}

}  // namespace tarvex::engine
