/*
 * Keeps the scene's tree of entities: creation, lookup by path, reparenting, activity and
 * teardown. A parent owns its children through children_, and parent_ is the plain pointer back;
 * LinkTo and Unlink change both sides together. Entities at the top hang below a hidden root that
 * Parent() reports as null, so code that needs the real link reads parent_. Activity is cached in
 * active_ and refreshed down the tree whenever a flag, a parent or the life state changes.
 * Teardown has two steps, RunLastCallbacks and then Release.
 */
#include "platform/engine/scene/entity.h"

#include <algorithm>
#include <deque>

#include "platform/engine/scene/scene.h"

namespace tarvex::engine {

namespace {

/// Every walk of the tree recurses, so its depth is bounded.
constexpr int kMostLevels = 512;

// Counts the entity itself, so one at the top has depth 1. The hidden root also gives 1, since
// Parent() is null for both.
int DepthOf(const Entity& entity) {
    return entity.Parent() ? 1 + DepthOf(*entity.Parent()) : 1;
}

int HeightOf(const Entity& entity) {
    int below = 0;
    for (int i = 0; i < entity.ChildCount(); ++i) below = std::max(below, HeightOf(entity.Child(i)));
    return 1 + below;
}

}  // namespace

// The local reference keeps the entity alive until SetParent stores an owning one in the parent's
// list; after that the returned reference depends on the tree. Keep::Local leaves the fresh
// placement alone, which puts the entity at its parent's origin.
Entity& Entity::Create(std::string name, Entity* parent) {
    const auto entity = MakeRef<Entity>();
    entity->name_ = std::move(name);
    entity->SetParent(parent, Keep::Local);
    return *entity;
}

Entity* Entity::Find(std::string_view path) {
    const bool fromTop = path.starts_with('/');
    if (fromTop) path.remove_prefix(1);

    // Climbs from a candidate for the last name, so that namesakes on the way do not hide the match.
    const auto matches = [&](const Entity* entity) {
        // For "a/b" and a candidate named "b", the first turn leaves "a/" and then "a"; the parent
        // must then end that with its own name. With nothing left the match is complete, and a
        // leading slash also demands that the climb ended at the top.
        for (std::string_view rest = path; entity && rest.ends_with(entity->name_); entity = entity->Parent()) {
            rest.remove_suffix(entity->name_.size());
            if (rest.empty()) return !fromTop || !entity->Parent();
            // Without this, an entity "b" would go on matching the path "ab", whose remainder "a"
            // is no separate name.
            if (!rest.ends_with('/')) break;
            rest.remove_suffix(1);
        }
        return false;
    };

    Entity* found = nullptr;
    Scene::Current().Walk([&](Entity& entity) { found = !found && matches(&entity) ? &entity : found; });
    return found;
}

std::vector<Entity*> Entity::FindTagged(std::string_view tag) {
    std::vector<Entity*> found;
    Scene::Current().Walk([&](Entity& entity) {
        if (entity.tag_ == tag) found.push_back(&entity);
    });
    return found;
}

// IsInLayers shifts a 32-bit mask by this number, and a shift by 32 or more is undefined.
void Entity::SetLayer(int layer) {
    if (layer < 0 || layer >= kLayerCount) throw OutOfRangeException("There is no layer " + std::to_string(layer));
    layer_ = layer;
}

void Entity::SetLayerOfTree(int layer) {
    Walk(Search::All, [layer](Entity& entity) { entity.SetLayer(layer); });
}

void Entity::SetActive(bool active) {
    activeSelf_ = active;
    RefreshActivity();
}

std::string Entity::ToString() const {
    return (Parent() ? Parent()->ToString() : "") + "/" + name_;
}

void Entity::SetParent(Entity* parent, Keep keep) {
    Entity& target = parent ? *parent : *Scene::Current().root_;
    // Returns before anything is relinked, so naming the present parent again does not move the
    // entity to the end of its siblings.
    if (&target == parent_) return;
    RequireAlive();
    target.RequireAlive();
    // A cycle would make the recursive walks endless, so this is checked before any link changes.
    if (target.IsUnder(*this)) throw ArgumentException(ToString() + " cannot be moved inside itself");
    // Example: a subtree of 3 levels fits under a target at depth 509, giving 512, but not under
    // one at depth 510.
    if (DepthOf(target) + HeightOf(*this) > kMostLevels) throw ArgumentException("Entities are nested too deeply");

    // Must be a copy, because World returns a reference to a cache that is recomputed after the
    // move.
    const WorldPlacement before = World();
    LinkTo(target);
    if (keep == Keep::World) {
        SetPosition(Vec3(before.matrix[3]));
        SetRotation(before.rotation);
        const Vec3 above = target.WorldScale();
        // A world scale of 6 under a parent scaled by 2 becomes a local 3. Where the parent's
        // scale is 0 no local value could restore it, so the old one stays. No MarkMoved is
        // needed, as the move has already left the cached placement stale.
        for (int axis = 0; axis < 3; ++axis) {
            if (above[axis] != 0) localScale_[axis] = before.scale[axis] / above[axis];
        }
    }
    // Comes last, so that component callbacks find the entity in its final place.
    RefreshActivity();
}

std::vector<Entity*> Entity::ChildList() const {
    std::vector<Entity*> list;
    list.reserve(children_.size());
    for (const Ref<Entity>& child : children_) list.push_back(child.get());
    return list;
}

int Entity::SiblingIndex() const {
    const auto& siblings = Require(parent_).children_;
    const auto self = std::ranges::find(siblings, this, [](const Ref<Entity>& each) { return each.get(); });
    return static_cast<int>(self - siblings.begin());
}

void Entity::SetSiblingIndex(int index) {
    auto& siblings = Require(parent_).children_;
    // Erasing drops the parent's owning reference, so this one keeps the entity alive until it is
    // inserted again.
    const Ref<Entity> self = RefTo(this);
    siblings.erase(siblings.begin() + SiblingIndex());
    // The size is taken after the erase: with 3 siblings, index 9 is clamped to 2, the last place,
    // and a negative index becomes 0.
    siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), self);
}

bool Entity::IsUnder(const Entity& ancestor) const {
    return this == &ancestor || (parent_ && parent_->IsUnder(ancestor));
}

Entity* Entity::FindChild(std::string_view path) const {
    const size_t slash = path.find('/');
    for (const Ref<Entity>& child : children_) {
        if (child->name_ != path.substr(0, slash)) continue;
        if (slash == path.npos) return child.get();
        // A namesake without the rest of the path does not end the search; the next child of that
        // name is tried.
        if (Entity* found = child->FindChild(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

Entity* Entity::FindDescendant(std::string_view name) const {
    // A queue makes the search go level by level, which is why the nearest match wins.
    for (std::deque<const Entity*> open{this}; !open.empty(); open.pop_front()) {
        for (const Ref<Entity>& child : open.front()->children_) {
            if (child->name_ == name) return child.get();
            open.push_back(child.get());
        }
    }
    return nullptr;
}

void Entity::RequireAlive() const {
    if (IsEnding()) throw InvalidOperationException(ToString() + " has been destroyed");
}

void Entity::LinkTo(Entity& parent) {
    Ref<Entity> self = RefTo(this);
    Unlink();
    parent_ = &parent;
    parent.children_.push_back(std::move(self));
    MarkMoved();
}

void Entity::Unlink() {
    if (!parent_) return;
    // From the back: that is where new entities are, and where a subtree is taken apart.
    auto& siblings = parent_->children_;
    const auto self =
        std::find_if(siblings.rbegin(), siblings.rend(), [this](auto& each) { return each.get() == this; });
    // Cleared before the erase, which may drop the last reference and destroy this entity. Nothing
    // may touch a member afterwards.
    parent_ = nullptr;
    siblings.erase(std::next(self).base());
}

void Entity::RefreshActivity() {
    // Flags first, so that each callback sees the whole subtree in its new state.
    std::vector<Component*> affected;
    UpdateActiveFlags(affected);
    for (Component* component : affected) component->Refresh();
}

void Entity::UpdateActiveFlags(std::vector<Component*>& affected) {
    const bool active = activeSelf_ && !IsEnding() && parent_ && parent_->active_;
    // Children depend on this flag and their own state, so if it has not changed the subtree below
    // needs no visit.
    if (active == active_) return;
    active_ = active;
    AppendAll(affected);
    for (const Ref<Entity>& child : children_) child->UpdateActiveFlags(affected);
}

void Entity::RunLastCallbacks() {
    if (IsGone()) return;
    // Set before RefreshActivity, which then computes the entity as inactive whatever its own flag
    // says.
    life_ = Life::Ending;
    RefreshActivity();
    for (Component* component : GetAll<Component>()) component->RunLastCallbacks();
    for (Entity* child : ChildList()) {
        // A callback may have moved the child to safety.
        if (child->parent_ == this) child->RunLastCallbacks();
    }
}

void Entity::Release() {
    if (IsGone()) return;
    // Set first, so that a nested call returns at once. Each child's Release ends in Unlink, which
    // shortens children_ and lets the loop below finish.
    life_ = Life::Gone;
    Scene::Current().Bury(*this);
    while (!components_.empty()) components_.back()->Release();
    while (!children_.empty()) children_.back()->Release();
    Unlink();
}

}  // namespace tarvex::engine
