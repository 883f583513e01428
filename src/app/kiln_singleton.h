#pragma once

#include <string>

#include "core/util/singleton.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::app {

/// The active entity of that name, or else a new one that survives scene loads.
engine::Entity& PersistentEntity(const std::string& name);

/// The one `T` of the scene, which lives on the persistent entity of that name and is added when it is missing.
template <class T>
T& PersistentComponent(const char* entityName) {
    engine::Handle<T>& instance = Singleton<engine::Handle<T>>::Get();
    if (!instance) instance = PersistentEntity(entityName).GetOrAdd<T>();
    return *instance;
}

/// The component of the persistent entity "(singleton)". It runs the routines that belong to no screen, and its entity
/// carries the small single components and gets the device's messages. Frame thread only.
class KilnSingleton final : public engine::Component {
public:
    static void Describe();

    /// Null once the application is quitting.
    static KilnSingleton* Instance();

    /// The `T` on the entity, added when it is missing. Throws once it has been destroyed by quitting.
    template <class T>
    static T& addSingleton() {
        engine::Handle<T>& instance = Singleton<engine::Handle<T>>::Get();
        if (!instance) instance = Require(Instance()).GetEntity().GetOrAdd<T>();
        return *instance;
    }

    /// Whether the frame is running late, so that work which can wait should.
    bool needDeffer() const;

private:
    void OnStart() override { OnFixedUpdate(); }
    void OnFixedUpdate() override;
    void OnDestroy() override;

    double lastUpdate_ = 0;
};

}  // namespace tarvex::app
