#pragma once

#include <map>

#include "game/data/texts.h"
#include "game/toolkit/forms/child_window.h"
#include "game/toolkit/forms/controls.h"
#include "game/toolkit/forms/key_focus.h"
#include "game/toolkit/helpers/lifetime.h"

namespace tarvex::ui {

enum class Currency { Gold, Ingots };

/// What `Form` and `FormPanel` share: their controls, their keys, their child windows, and a `Lifetime` that ends as
/// they close. Every handler given here may capture `this`, and may close the window. Frame thread only.
class FormLogic : public Controls {
public:
    using Key = engine::Key;

    FormLogic(const FormLogic&) = delete;
    FormLogic& operator=(const FormLogic&) = delete;

    virtual void Close() = 0;

    // ---- What ends with the window. `Lifetime` explains each. ----

    /// For a reply, or any other callback: it is dropped once the window has closed.
    template <class Handler>
    auto WhileOpen(Handler handler) {
        return Life().Guard(std::move(handler));
    }
    /// For a reply that changes the player's data: `always` runs in any case, so it must not capture `this`.
    template <class Always, class Handler>
    auto OnReply(Always always, Handler whileOpen) {
        return [always = std::move(always), then = WhileOpen(std::move(whileOpen))](auto&&... args) -> void {
            Lifetime::Call(always, args...);
            then(args...);
        };
    }
    template <class Event, class Handler>
    void Follow(Event&& event, Handler handler) {
        Life().Follow(event, std::move(handler));
    }
    template <class Event>
    void Watch(Event event, const Action& refresh) {
        Life().Watch(event, refresh);
    }
    void OnReload(Action handler) { Life().OnReload(std::move(handler)); }
    RoutineHandle After(float seconds, Action action) { return Life().After(seconds, std::move(action)); }
    RoutineHandle Every(float seconds, Action action) { return Life().Every(seconds, std::move(action)); }
    RoutineHandle Run(Routine routine) { return Life().Run(std::move(routine)); }

    /// Shows a price on a label, which is red whenever the player has less.
    void SetPrice(Name label, int64_t price, Currency currency, std::optional<uint32_t> plain = {});

    // ---- Child windows ----

    /// Hands the keys to a window that has been shown, for as long as it is open; of several, the newest gets them.
    /// `onClosed` runs within a frame of its closing. A script's may come up later, or never: `onClosed` then runs at
    /// once, and again if it has been open. It is not closed along with this one.
    ChildWindow Adopt(ChildWindow child, Action onClosed = {});
    /// Makes a form, shows it and adopts it.
    template <class T, class... Args>
    Ref<T> OpenChild(Args&&... args) {
        auto child = MakeRef<T>(std::forward<Args>(args)...);
        child->Show();
        Adopt(child);
        return child;
    }
    bool HasOpenChild() const { return NewestChild().IsOpen(); }
    /// The standard question, with OK and cancel. An empty title keeps the usual one.
    void Ask(const std::string& title, const std::string& markup, Action onOk);

    // ---- Keys ----

    KeyFocus& Focus() { return focus_; }
    /// To an open child window, or else to `OnKey`, `OnEscape` and the focus, until one takes it.
    void RouteKeyUp(Key key);
    /// To an open child window.
    void RouteKeyDown(Key key) { NewestChild().OnKeyDown(key); }

protected:
    explicit FormLogic(const Object* self) : self_(self), exists_(self), open_(self) {}

    /// For keys that the focus cannot express. True when it has taken the key.
    virtual bool OnKey(Key /*key*/) { return false; }
    virtual void OnEscape() { Close(); }

    /// Where new handlers belong.
    virtual Lifetime& Life() { return open_; }
    /// For the two bases, as the window opens and closes.
    void BeginLife();
    void EndLife();

private:
    struct Child {
        ChildWindow window;
        Action onClosed;
    };

    Action Protected(Action action) const override { return exists_.Guard(std::move(action)); }
    ChildWindow NewestChild() const;
    void FollowChildren();

    const Object* self_;
    Lifetime exists_, open_;
    KeyFocus focus_{*this};
    std::vector<Child> adopted_;
    /// Scripts' windows that have not come up yet.
    std::vector<Child> awaited_;
    RoutineHandle childWatch_;
    /// By label, so that a new price ends the watch over the old one.
    std::map<std::string, Lifetime> prices_;
};

/// A short notice with a display text: `Toast(PVE, "pve_tip_7")`.
void Toast(const std::string& text);
template <class... Args>
void Toast(app::LangMsgType group, const std::string& key, const Args&... args) {
    Toast(Msg(group, key, args...));
}

}  // namespace tarvex::ui
