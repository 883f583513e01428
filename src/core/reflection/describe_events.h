#pragma once

#include "core/reflection/describe_fields.h"

/// Appends up to 40 events to a description. Native code relies on hearing these, so a script that assigns to one
/// replaces only what scripts have subscribed.
#define TARVEX_SHARED_EVENTS(Name, ...) TARVEX_RESCAN(TARVEX_RESCAN(TARVEX_EVENT_STEP(Name, __VA_ARGS__)))
#define TARVEX_EVENT_STEP(Name, event, ...)                              \
    .Property(#event, &::tarvex::detail::SharedEvent<&Name::event>::Get, \
              &::tarvex::detail::SharedEvent<&Name::event>::Assign)      \
        __VA_OPT__(TARVEX_NEXT_EVENT TARVEX_NO_ARGUMENTS(Name, __VA_ARGS__))
#define TARVEX_NEXT_EVENT() TARVEX_EVENT_STEP

namespace tarvex::detail {

template <auto Event>
struct SharedEvent;

template <class T, class... A, Multicast<A...> T::* Event>
struct SharedEvent<Event> {
    static Multicast<A...>& Get(T& self) { return self.*Event; }

    static void Assign(T& self, const Ref<Callable>& handler) {
        Multicast<A...>& event = self.*Event;
        event.ForEach([&event](const auto& each) {
            const auto* script = each.template target<CallableAdapter<void, A...>>();
            if (script) event.RemoveAll(script->callable.get());
        });
        if (handler) Traits<Multicast<A...>>::Add(&event, handler);
    }
};

}  // namespace tarvex::detail
