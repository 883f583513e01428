#pragma once

#include <vector>

#include "core/util/singleton.h"

namespace tarvex::engine {

/// The running components of class `T`, in the order in which they began to run, so that no frame need walk the
/// scene for them. Each enters in OnEnable and leaves in OnDisable.
template <class T>
class Running {
public:
    static const std::vector<T*>& All() { return List(); }
    static void Enter(T* component) { List().push_back(component); }
    static void Leave(T* component) { std::erase(List(), component); }

private:
    static std::vector<T*>& List() { return Singleton<Running>::Get().components_; }

    std::vector<T*> components_;
};

}  // namespace tarvex::engine
