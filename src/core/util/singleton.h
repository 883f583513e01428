#pragma once

#include "core/util/ref.h"

namespace tarvex {

/// Drops every single instance, newest first, so that one process can start the client again.
/// Call it on the frame thread, once the worker threads have ended.
void ResetSingletons();

/// Has the next `ResetSingletons` call `reset` once. For process-wide state that is no `Singleton`.
void OnResetSingletons(void (*reset)());

/// The one `T` of the process, made on first use. A class offers it as
/// `static T& Instance() { return Singleton<T>::Get(); }`; static state goes into a struct held the same way.
/// The first use must not race with another thread's.
template <class T>
class Singleton {
public:
    static T& Get() { return *Shared().get(); }

    static const Ref<T>& Shared() {
        if (!Slot()) Set(MakeRef<T>());
        return Slot();
    }

    /// The instance if it has been made.
    static T* Peek() { return Slot().get(); }

    /// Installs an instance that was made elsewhere.
    static void Set(Ref<T> instance) {
        Slot().swap(instance);
        OnResetSingletons(&Reset);
    }

    /// The slot is empty before the destructor runs; the next `Get` makes a new instance.
    static void Reset() { Ref<T>().swap(Slot()); }

private:
    // Never destroyed: the order of static destructors at exit is not ours to choose.
    static Ref<T>& Slot() {
        static auto* slot = new Ref<T>();
        return *slot;
    }
};

}  // namespace tarvex
