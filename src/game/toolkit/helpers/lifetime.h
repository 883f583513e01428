#pragma once

#include <concepts>
#include <functional>
#include <memory>

#include "core/reflection/object.h"
#include "core/util/multicast.h"
#include "core/util/routine.h"

namespace tarvex::data {
class EquipData;
class FormationData;
class ItemData;
class PvEData;
class RoleData;
}  // namespace tarvex::data

namespace tarvex::ui {

/// The player's present store of that class, which is one of the five declared above; null while there is none.
template <class Store>
Store* CurrentStore();

/// Replies, subscriptions, timers and routines that end together: at `End`, or when the lifetime is destroyed. Make it
/// a member, `Lifetime life_{this}`, and its handlers may capture `this` plainly. Every handler may leave out all of
/// its arguments. Frame thread only.
class Lifetime {
public:
    using Action = std::function<void()>;

    /// An `owner` that lives in a `Ref` is kept alive while a handler or routine runs, so these may close it.
    explicit Lifetime(const Object* owner = nullptr);
    Lifetime(const Lifetime&) = delete;
    Lifetime& operator=(const Lifetime&) = delete;
    ~Lifetime();

    /// Whatever is begun after this does nothing, until `Restart`.
    void End();
    /// Ends all that has been begun, and takes new things.
    void Restart();
    bool HasEnded() const { return !state_; }

    /// A callback that calls `handler` only as long as this lasts.
    template <class Handler>
    auto Guard(Handler handler) const {
        return [link = Link(state_, owner_), handler = std::move(handler)](auto&&... args) -> void {
            link.IfAlive([&] { Call(handler, args...); });
        };
    }

    /// Subscribes to an event, which may die first.
    template <class... Args, class Handler>
    void Follow(Multicast<Args...>& event, Handler handler) {
        if (state_) Keep(event, event.Add(Guard(std::move(handler))));
    }
    /// Subscribes to an event of the player's data, `&ItemData::itemChanged`, and moves on to the new store after a
    /// reconnection.
    template <class Store, class... Args, class Handler>
    void Follow(Multicast<Args...> Store::* event, Handler handler) {
        const auto current = std::make_shared<Lifetime>(owner_);
        const auto subscribe = [current, event, guarded = Guard(std::move(handler))] {
            current->Restart();
            if (Store* store = CurrentStore<Store>()) current->Follow(store->*event, guarded);
        };
        subscribe();
        OnReload(subscribe);
    }
    /// Keeps a display true: calls `refresh` now, at each such event, and after a reconnection.
    template <class Store, class... Args>
    void Watch(Multicast<Args...> Store::* event, const Action& refresh) {
        Follow(event, refresh);
        OnReload(refresh);
        Guard(refresh)();
    }
    /// Calls `handler` when a reconnection has loaded the player's data anew.
    void OnReload(Action handler);

    // These count scaled time. The handle stops one early.
    RoutineHandle After(float seconds, Action action);
    /// First after that time; with 0, in every frame from the next on.
    RoutineHandle Every(float seconds, Action action);
    /// Runs it up to its first wait at once. It may be a member function of the owner, which it keeps alive.
    RoutineHandle Run(Routine routine);

    /// Calls a handler with all of the arguments, or with none if it takes none.
    template <class Handler, class... Args>
    static void Call(const Handler& handler, Args&... args) {
        if constexpr (std::invocable<const Handler&, Args&...>) {
            handler(args...);
        } else {
            handler();
        }
    }

private:
    struct State;

    class Link {
    public:
        Link(std::weak_ptr<State> state, const Object* owner) : state_(std::move(state)), owner_(owner) {}
        void IfAlive(const Action& action) const;

    private:
        std::weak_ptr<State> state_;
        const Object* owner_;
    };

    void Keep(MulticastBase& event, Subscription subscription);
    RoutineHandle Start(Routine routine);

    const Object* owner_;
    std::shared_ptr<State> state_;
};

}  // namespace tarvex::ui
