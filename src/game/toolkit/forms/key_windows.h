#pragma once

#include <string>
#include <vector>

#include "game/toolkit/forms/child_window.h"

namespace tarvex::ui {

/// The open windows that hear the back key by themselves: each native form on the stage, and the tables that scripts
/// register. A release goes to the global windows, to the running step of the tutorial, to the forms above the screen,
/// and at last to the screen. Frame thread only.
class KeyWindows {
public:
    /// Of several windows of a rank, the newest gets the key.
    enum class Rank {
        /// A screen's own page, which gets what the screen passes on.
        Screen,
        /// A page that lies over another.
        Page,
        Popup,
        /// While one of these is open, the screens do not hear the key being pressed either.
        Global,
    };

    /// Puts a window on top of its rank. Of windows with one name, only the last stays.
    static void Add(const ChildWindow& window, Rank rank, const std::string& name = {});
    static void Remove(const ChildWindow& window);
    /// Closes and removes the window of that name.
    static void Close(const std::string& name);

    // Both say whether a window took the key.
    static bool SendToGlobal(engine::Key key);
    /// To the topmost form whose rank is at least `lowest`.
    static bool SendToForms(engine::Key key, Rank lowest = Rank::Page);
    static bool IsGlobalOpen();

    /// The form of a class that was shown last, while it is open.
    template <class T>
    static Ref<T> Newest() {
        for (const ChildWindow& window : NewestFirst()) {
            if (Ref<T> form = window.As<T>()) return form;
        }
        return nullptr;
    }
    /// Scripts see `Newest` as a property, and this is its setter: the form gets the keys. With null, all open forms of
    /// the class lose them.
    template <class T>
    static void SetNewest(const Ref<T>& form) {
        if (form) return form->TakeKeys();
        while (const Ref<T> open = Newest<T>()) Remove(open);
    }

private:
    static std::vector<ChildWindow> NewestFirst();
};

}  // namespace tarvex::ui
