/*
 * Keeps one entity across scene loads as the host of the single components. The entity and its own
 * component are found or created on demand, until `OnDestroy` sets a flag that is stored outside
 * the component and so outlives it.
 */
#include "app/kiln_singleton.h"

#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "platform/device/answers.h"
#include "platform/engine/time.h"

namespace tarvex::app {
namespace {

constexpr double kFrameBudget = 1.0 / 30;

struct Lifetime {
    bool applicationQuit = false;
};

engine::Component& AddSingletonOfType(const Type& type) {
    engine::Entity& entity = Require(KilnSingleton::Instance()).GetEntity();
    engine::Component* found = entity.Get(type);
    // Takes the type at run time and searches the entity on each call, where the template
    // `addSingleton` remembers a handle.
    return found ? *found : entity.Add(type);
}

}  // namespace

engine::Entity& PersistentEntity(const std::string& name) {
    if (engine::Entity* found = engine::Entity::Find(name)) return *found;
    engine::Entity& entity = engine::Entity::Create(name);
    entity.KeepAcrossScenes();
    return entity;
}

void KilnSingleton::Describe() {
    using T = KilnSingleton;
    Class<T, Component>("KilnSingleton")
        .StaticProperty("Instance", &T::Instance)
        .StaticMethod("addSingleton", &AddSingletonOfType)
        .Method("needDeffer", &T::needDeffer)
        .Method("OnFixedUpdate", &T::OnFixedUpdate)
        .Method("OnDestroy", &T::OnDestroy);
}

KilnSingleton* KilnSingleton::Instance() {
    // Tested first, because the lookup below would otherwise create the entity anew during
    // shutdown.
    if (Singleton<Lifetime>::Get().applicationQuit) {
        Debuger::Log("The application is quit. ");
        return nullptr;
    }
    return &PersistentComponent<KilnSingleton>(device::kSdkReceiver);
}

bool KilnSingleton::needDeffer() const {
    // If the last fixed update was at 10.00, the answer at 10.02 is false and at 10.05 true, as
    // 0.05 exceeds the budget of about 0.033.
    return engine::Time::RealNow() - lastUpdate_ > kFrameBudget;
}

void KilnSingleton::OnFixedUpdate() {
    lastUpdate_ = engine::Time::RealNow();
}

void KilnSingleton::OnDestroy() {
    Singleton<Lifetime>::Get().applicationQuit = true;
}

}  // namespace tarvex::app
