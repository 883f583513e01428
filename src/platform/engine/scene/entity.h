#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/reflection/value.h"
#include "platform/engine/math.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {

/// Which placement an entity keeps when it gets another parent.
enum class Keep { World, Local };

/// Whether a search also looks at inactive entities.
enum class Search { Active, All };

/// A named node of the scene's tree, with a placement in space and the components that give it behaviour.
/// Its parent owns it, and destroying it destroys everything below. See `SceneObject` for lifetimes.
class Entity final : public SceneObject {
public:
    static constexpr int kLayerCount = 32;

    /// A new entity at the origin of `parent`, or at the top of the scene.
    static Entity& Create(std::string name, Entity* parent = nullptr);
    /// The first active entity of that name. "a/b" asks for a "b" under an "a", and "/a/b" wants "a" at the top.
    static Entity* Find(std::string_view path);
    static std::vector<Entity*> FindTagged(std::string_view tag);

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& Tag() const { return tag_; }
    void SetTag(std::string tag) { tag_ = std::move(tag); }
    int Layer() const { return layer_; }
    /// Throws outside 0..31.
    void SetLayer(int layer);
    void SetLayerOfTree(int layer);
    bool IsInLayers(int mask) const { return (static_cast<unsigned>(mask) >> layer_) & 1; }

    bool ActiveSelf() const { return activeSelf_; }
    /// Whether it and all its ancestors are active.
    bool IsActive() const { return active_; }
    void SetActive(bool active);

    /// While this is at the top of the scene, it and all below it survive the loading of another scene.
    void KeepAcrossScenes() { keptAcrossScenes_ = true; }

    /// A copy of this subtree under `parent`, with the same local placement. Described components are copied with
    /// their fields and properties, and references to things inside the subtree point to the copies.
    Entity& Clone(Entity* parent = nullptr) const;

    /// The path from the top, as "/a/b".
    std::string ToString() const override;

    // The tree

    /// Null at the top of the scene.
    Entity* Parent() const { return parent_ && !parent_->isSceneRoot_ ? parent_ : nullptr; }
    /// Makes this the last child of `parent`. Throws if that lies inside this subtree or is being destroyed.
    void SetParent(Entity* parent, Keep keep = Keep::World);
    /// Only good until the tree changes; `ChildList` makes a copy.
    std::span<const Ref<Entity>> Children() const { return children_; }
    std::vector<Entity*> ChildList() const;
    int ChildCount() const { return static_cast<int>(children_.size()); }
    Entity& Child(int index) const { return *At(children_, index); }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    /// True for `ancestor` itself too.
    bool IsUnder(const Entity& ancestor) const;
    /// By a path such as "a/b", active or not.
    Entity* FindChild(std::string_view path) const;
    /// The nearest of that name at any depth, active or not.
    Entity* FindDescendant(std::string_view name) const;

    /// Visits this and its descendants, parents first. `visit` must not change the tree.
    template <class Visit>
    void Walk(Search search, Visit&& visit) {
        visit(*this);
        for (const Ref<Entity>& child : children_) {
            if (search == Search::All || child->activeSelf_) child->Walk(search, visit);
        }
    }

    // Placement, relative to the parent and in the world

    Vec3 LocalPosition() const { return localPosition_; }
    void SetLocalPosition(Vec3 position);
    Quat LocalRotation() const { return localRotation_; }
    void SetLocalRotation(Quat rotation);
    Vec3 LocalAngles() const { return ToEuler(localRotation_); }
    void SetLocalAngles(Vec3 degrees) { SetLocalRotation(FromEuler(degrees)); }
    /// A negative scale mirrors.
    Vec3 LocalScale() const { return localScale_; }
    void SetLocalScale(Vec3 scale);

    Vec3 Position() const { return Vec3(WorldMatrix()[3]); }
    void SetPosition(Vec3 position);
    Quat Rotation() const { return World().rotation; }
    void SetRotation(Quat rotation);
    Vec3 Angles() const { return ToEuler(Rotation()); }
    void SetAngles(Vec3 degrees) { SetRotation(FromEuler(degrees)); }
    /// The product of the local scales; not exact under a parent that is both stretched and turned.
    Vec3 WorldScale() const { return World().scale; }
    const Mat4& WorldMatrix() const { return World().matrix; }

    Vec3 Up() const { return Rotation() * kUp; }
    Vec3 Forward() const { return Rotation() * kForward; }
    Vec3 LocalToWorld(Vec3 point) const { return Vec3(WorldMatrix() * Vec4(point, 1)); }
    Vec3 WorldToLocal(Vec3 point) const;

    /// Turns about its own axes.
    void Rotate(Vec3 degrees) { SetLocalRotation(localRotation_ * FromEuler(degrees)); }
    void LookAt(Vec3 point) { SetRotation(LookRotation(point - Position())); }

    // Components. `T` may be a base class or an interface.

    template <class T, class... Args>
    T& Add(Args&&... args) {
        // Not `MakeRef`, which would bypass the components' own memory.
        return static_cast<T&>(Attach(Ref<Component>(new T(std::forward<Args>(args)...))));
    }
    Component& Add(const Type& type);

    template <class T>
    T* Get() const {
        for (const Ref<Component>& component : components_) {
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        }
        return nullptr;
    }
    Component* Get(const Type& type) const;

    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }

    template <class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> found;
        AppendAll(found);
        return found;
    }

    /// On this or the nearest ancestor that has one.
    template <class T>
    T* GetInParents() const {
        T* found = Get<T>();
        return found || !parent_ ? found : parent_->GetInParents<T>();
    }

    /// On this or the first descendant that has one, depth first.
    template <class T>
    T* GetInTree(Search search = Search::Active) {
        T* found = nullptr;
        Walk(search, [&](Entity& entity) { found = found ? found : entity.Get<T>(); });
        return found;
    }

    template <class T>
    std::vector<T*> GetAllInTree(Search search = Search::Active) {
        std::vector<T*> found;
        Walk(search, [&](Entity& entity) { entity.AppendAll(found); });
        return found;
    }

    /// Only good until a component is added or destroyed.
    std::span<const Ref<Component>> Components() const { return components_; }

    // Messages. Only active entities receive them, and an error in a receiver is logged.

    /// Calls the described method `method` of each component that has one, with the argument if it takes one.
    /// False when there is no receiver.
    bool Send(std::string_view method, const Value& argument = {});
    /// The same for this and all descendants.
    bool Broadcast(std::string_view method, const Value& argument = {});
    /// Calls `OnPostRender` of the running components; for the camera on this entity.
    void SendPostRender();

private:
    friend class Assembly;
    friend class Component;
    friend class Scene;

    struct WorldPlacement {
        Mat4 matrix{1};
        Quat rotation = kNoRotation;
        Vec3 scale{1};
    };

    template <class T>
    void AppendAll(std::vector<T*>& found) const {
        for (const Ref<Component>& component : components_) {
            if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
        }
    }

    static Ref<Component> NewComponent(const Type& type);
    Component& Attach(const Ref<Component>& component);
    void RequireAlive() const;
    void LinkTo(Entity& parent);
    void Unlink();
    void RefreshActivity();
    void UpdateActiveFlags(std::vector<Component*>& affected);
    const WorldPlacement& World() const;
    void MarkMoved();
    void RunLastCallbacks() override;
    void Release() override;

    std::string name_;
    std::string tag_;
    int layer_ = 0;
    bool activeSelf_ = true;
    bool active_ = false;
    bool keptAcrossScenes_ = false;
    /// The unseen parent of the entities at the top.
    bool isSceneRoot_ = false;
    Entity* parent_ = nullptr;
    std::vector<Ref<Entity>> children_;
    std::vector<Ref<Component>> components_;

    Vec3 localPosition_{0};
    Quat localRotation_ = kNoRotation;
    Vec3 localScale_{1};
    mutable WorldPlacement world_;
    /// When set, it is set for all descendants too.
    mutable bool worldIsStale_ = true;
};

}  // namespace tarvex::engine
