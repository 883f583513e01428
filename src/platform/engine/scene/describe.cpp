/*
 * Registers entities, components, the scene, the engine loop and the clock with the reflection
 * system, under names such as "Engine.Entity". DescribeScene is the entry point: it describes the
 * two base types itself, then hands over to DescribeEntity and DescribeLoop. Most entries bind a
 * C++ member directly, while lambdas adapt calls that need a type looked up by name or an object
 * fetched at the time of the call.
 */
#include "core/reflection/describe.h"

#include "core/reflection/reflection_util.h"
#include "platform/engine/engine.h"
#include "platform/engine/register.h"
#include "platform/engine/scene/scene.h"
#include "platform/engine/time.h"

namespace tarvex::engine {
namespace {

// Backs the described "GetAllInTree". The class arrives as a name, so the search gathers every
// component, inactive entities included, and then filters by reflected type; IsA lets derived
// classes through as well. The results are handles, which turn null when their target is
// destroyed, so a caller may keep the list across frames.
std::vector<Handle<Component>> ComponentsInTree(Entity& top, const std::string& className) {
    const Type& type = ReflectionUtil::RequireType(className);
    std::vector<Handle<Component>> found;
    for (Component* component : top.GetAllInTree<Component>(Search::All)) {
        if (component->GetType().IsA(type)) found.emplace_back(component);
    }
    return found;
}

// A pointer to a member function carries no default arguments, so each Defaults call restates
// those of the method just before it. Keep them equal to the defaults in the class declaration, or
// described calls and C++ calls will behave differently.
void DescribeEntity() {
    using T = Entity;
    Enum<Keep>("Engine.Keep", {{"World", Keep::World}, {"Local", Keep::Local}});
    // The factory passes a name and no parent, so an entity made through it starts at the top of
    // the scene.
    Class<T, SceneObject>("Engine.Entity")
        .Factory([](std::string name) { return RefTo(&T::Create(std::move(name))); })
        .StaticMethod("Find", &T::Find)
        .Property("Name", &T::Name, &T::SetName)
        .Property("Tag", &T::Tag, &T::SetTag)
        .Property("Layer", &T::Layer, &T::SetLayer)
        .Property("ActiveSelf", &T::ActiveSelf)
        .Property("IsActive", &T::IsActive)
        .Method("SetActive", &T::SetActive)
        .Method("SetLayerOfTree", &T::SetLayerOfTree)
        .Method("KeepAcrossScenes", &T::KeepAcrossScenes)
        .Method("Clone", &T::Clone)
        .Defaults(nullptr)
        .Property("Parent", &T::Parent)
        .Method("SetParent", &T::SetParent)
        .Defaults(Keep::World)
        .Property("ChildCount", &T::ChildCount)
        .Method("Child", &T::Child)
        .Property("SiblingIndex", &T::SiblingIndex, &T::SetSiblingIndex)
        .Method("FindChild", &T::FindChild)
        .Method("FindDescendant", &T::FindDescendant)
        .Property("LocalPosition", &T::LocalPosition, &T::SetLocalPosition)
        .Property("LocalRotation", &T::LocalRotation, &T::SetLocalRotation)
        .Property("LocalAngles", &T::LocalAngles, &T::SetLocalAngles)
        .Property("LocalScale", &T::LocalScale, &T::SetLocalScale)
        .Property("Position", &T::Position, &T::SetPosition)
        .Property("Rotation", &T::Rotation, &T::SetRotation)
        .Property("Angles", &T::Angles, &T::SetAngles)
        .Property("Forward", &T::Forward)
        .Method("LocalToWorld", &T::LocalToWorld)
        .Method("WorldToLocal", &T::WorldToLocal)
        .Method("Rotate", &T::Rotate)
        .Method("LookAt", &T::LookAt)
        .Method("Add", [](T& self, const std::string& name) { return &self.Add(ReflectionUtil::RequireType(name)); })
        .Method("Get", [](T& self, const std::string& name) { return self.Get(ReflectionUtil::RequireType(name)); })
        .Method("GetAllInTree", &ComponentsInTree)
        .Method("Send", &T::Send)
        .Defaults(nullptr)
        .Method("Broadcast", &T::Broadcast)
        .Defaults(nullptr);
}

// These types are reached through static members. The scene and engine lambdas call Current() on
// every use instead of capturing an object here, so a description made once still acts on
// whichever scene is current later.
void DescribeLoop() {
    Class<Engine>("Engine.Engine").Abstract().StaticMethod("Quit", [] { Engine::Current().Quit(); });
    Class<Scene>("Engine.Scene")
        .Abstract()
        .StaticProperty("Name", [] { return Scene::Current().Name(); })
        .StaticMethod("Load", [](const std::string& name) { Scene::Current().Load(name); })
        .StaticMethod("LoadAdditive", [](const std::string& name) { Scene::Current().LoadAdditive(name); })
        .StaticMethod("Reload", [] { Scene::Current().Reload(); });
    Class<Time>("Engine.Time")
        .StaticProperty("Delta", &Time::Delta)
        .StaticProperty("UnscaledDelta", &Time::UnscaledDelta)
        .StaticProperty("Now", &Time::Now)
        .StaticProperty("UnscaledNow", &Time::UnscaledNow)
        .StaticProperty("RealNow", &Time::RealNow)
        .StaticProperty("FrameCount", [] { return static_cast<double>(Time::FrameCount()); })
        .StaticProperty("Scale", &Time::Scale, &Time::SetScale)
        .StaticProperty("FixedDelta", &Time::FixedDelta, &Time::SetFixedDelta)
        .StaticProperty("FrameRate", &Time::FrameRate, &Time::SetFrameRate);
}

}  // namespace

void DescribeScene() {
    Class<SceneObject>("Engine.SceneObject")
        .Method("Destroy", &SceneObject::Destroy)
        .Defaults(0.0f)
        .Method("DestroyNow", &SceneObject::DestroyNow);
    // Abstract, so there is no factory for a bare component. "Entity" has a getter and no setter,
    // because a component gets its entity when it is attached.
    Class<Component, SceneObject>("Engine.Component")
        .Abstract()
        .Property("Entity", &Component::GetEntity)
        .Property("Enabled", &Component::Enabled, &Component::SetEnabled);
    DescribeEntity();
    DescribeLoop();
}

}  // namespace tarvex::engine
