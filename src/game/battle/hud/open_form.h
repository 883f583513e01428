#pragma once

#include "core/util/ref.h"
#include "core/util/singleton.h"

namespace tarvex::battle {

/// Lets a form class `T` name the one of its forms that is open, to which the battle routes the keys.
template <class T>
class OpenForm {
public:
    /// Empty while none is open.
    static Ref<T> selfVxUI() {
        const Ref<T> form = Remembered().Lock();
        return form && form->IsOpen() ? form : nullptr;
    }
    static void ForgetOpenForm() { Remembered() = {}; }

protected:
    void MarkOpen() { Remembered() = WeakTo(static_cast<T*>(this)); }
    /// The newest, which may be closing.
    static Weak<T>& Remembered() { return Singleton<Slot>::Get().form; }

private:
    struct Slot {
        Weak<T> form;
    };
};

}  // namespace tarvex::battle
