#pragma once

#include <functional>
#include <initializer_list>

#include "core/reflection/value.h"
#include "core/util/multicast.h"

namespace tarvex::app {

/// A native function with an identity, by which it can be unsubscribed or cancelled.
Ref<Callable> MakeCallback(std::function<Value(Arguments)> body);
/// A new identity for a script's function, so that each use of one function can be ended by itself.
Ref<Callable> WrapCallback(Ref<Callable> function);
/// Whether `callback` is that very one, or wraps that function.
bool IsCallbackOf(const Ref<Callable>& callback, const Ref<Callable>& function);

/// An event that both native code and scripts subscribe to, with any arguments. Handlers may do what those of a
/// `Multicast` may. Those of a Lua state that has been closed drop out. Frame thread only.
class LuaEvent final : public Object {
public:
    using DelegateCallback = Ref<Callable>;

    static void Describe();

    LuaEvent& operator+=(const DelegateCallback& callback);
    LuaEvent& operator-=(const DelegateCallback& callback);

    // Each returns what to hand to `Remove`.
    DelegateCallback Add(const Ref<Callable>& luaHandler);
    DelegateCallback Add(std::function<void(Arguments)> handler);
    /// Ends the newest subscription of that callback, or of a function that was added, if there is one.
    void Remove(const DelegateCallback& callback);

    /// An error in a handler is logged, and the others still run.
    void Raise(std::initializer_list<Value> args = {}) const;
    /// An error in a handler ends the firing: for scripts, and callers who must know.
    void Invoke(Arguments args) const { handlers_(args); }
    void Invoke(std::initializer_list<Value> args) const { handlers_({args.begin(), args.size()}); }
    int Count() const { return handlers_.Count(); }

private:
    Multicast<Arguments> handlers_;
};

}  // namespace tarvex::app
