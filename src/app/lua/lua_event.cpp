/*
 * Gives native and script functions one callable form and builds an event on it. `Add` puts the
 * function in a new wrapper, and `+=` stores that as a `Subscriber` under the wrapper's address.
 * Firing runs each `Subscriber`, which invokes its callback or, once the function behind it is
 * gone, removes it. `Remove` works back from a function or wrapper to the newest matching handler.
 */
#include "app/lua/lua_event.h"

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"

namespace tarvex::app {
namespace {

class NativeCallback final : public Callable {
public:
    explicit NativeCallback(std::function<Value(Arguments)> body) : body_(std::move(body)) {}

    Value Invoke(Arguments arguments) override { return body_(arguments); }

private:
    std::function<Value(Arguments)> body_;
};

// A separate object around a shared function, so that its address can serve as the key of one
// subscription. `IsGone` is passed through, or a function lost with its Lua state would go
// unnoticed behind the wrapper.
class CallbackWrapper final : public Callable {
public:
    explicit CallbackWrapper(Ref<Callable> function) : function_(std::move(function)) {}

    Value Invoke(Arguments arguments) override { return function_->Invoke(arguments); }
    bool IsGone() const override { return function_->IsGone(); }
    const Ref<Callable>& Function() const { return function_; }

private:
    Ref<Callable> function_;
};

/// Passes an event on to one callback.
struct Subscriber {
    // Points back, without owning, at the event whose list holds this subscriber, so the two have
    // to stay together.
    LuaEvent* event;
    LuaEvent::DelegateCallback callback;

    void operator()(Arguments args) const {
        if (callback->IsGone()) {
            // Runs in the midst of a firing, so `handlers_` has to allow a removal then. Until a
            // firing gets here, a gone function still counts in `Count`.
            event->Remove(callback);
        } else {
            callback->Invoke(args);
        }
    }
};

}  // namespace

Ref<Callable> MakeCallback(std::function<Value(Arguments)> body) {
    return MakeRef<NativeCallback>(std::move(body));
}

Ref<Callable> WrapCallback(Ref<Callable> function) {
    if (!function) throw ArgumentException("A function is needed");
    return MakeRef<CallbackWrapper>(std::move(function));
}

bool IsCallbackOf(const Ref<Callable>& callback, const Ref<Callable>& function) {
    const auto wrapper = As<CallbackWrapper>(callback);
    // Unwraps one layer at a time: if w2 wraps w1 and w1 wraps f, then w2 matches w2, w1 and f.
    // Two separate wrappers of f do not match each other.
    return callback == function || (wrapper && IsCallbackOf(wrapper->Function(), function));
}

void LuaEvent::Describe() {
    using T = LuaEvent;
    Class<T>("LuaEvent")
        .Operator("+", [](T& event, const DelegateCallback& callback) { return &(event += callback); })
        .Operator("-", [](T& event, const DelegateCallback& callback) { return &(event -= callback); })
        .Method("Add", Overload<const Ref<Callable>&>(&T::Add))
        .Method("Remove", &T::Remove)
        .Method("Invoke", Overload<Arguments>(&T::Invoke));
}

LuaEvent& LuaEvent::operator+=(const DelegateCallback& callback) {
    // The key is a bare address. The reference inside the `Subscriber` keeps the callback alive,
    // so that address cannot be reused while the entry exists. A null callback is ignored.
    if (callback) handlers_.Add(callback.get(), Subscriber{this, callback});
    return *this;
}

LuaEvent& LuaEvent::operator-=(const DelegateCallback& callback) {
    Remove(callback);
    return *this;
}

void LuaEvent::Remove(const DelegateCallback& callback) {
    DelegateCallback newest;
    handlers_.ForEach([&](const auto& handler) {
        // The target can be dereferenced unchecked because `+=` is the one place that fills
        // `handlers_`, and it stores nothing but a `Subscriber`.
        const DelegateCallback& added = handler.template target<Subscriber>()->callback;
        // There is no early exit, so the last match stands. With f added as w1 and then as w2,
        // `Remove(f)` ends w2, while `Remove(w1)` ends w1.
        if (IsCallbackOf(added, callback)) newest = added;
    });
    if (newest) handlers_.RemoveLast(newest.get());
}

void LuaEvent::Raise(std::initializer_list<Value> args) const {
    handlers_.ForEach(
        [&](const auto& handler) { CatchAndLog("A script's handler", [&] { handler({args.begin(), args.size()}); }); });
}

LuaEvent::DelegateCallback LuaEvent::Add(const Ref<Callable>& luaHandler) {
    DelegateCallback callback = WrapCallback(luaHandler);
    *this += callback;
    return callback;
}

LuaEvent::DelegateCallback LuaEvent::Add(std::function<void(Arguments)> handler) {
    // A `Callable` must return a value, so a native handler without a result is made to yield an
    // empty one.
    return Add(MakeCallback([handler = std::move(handler)](Arguments args) {
        handler(args);
        return Value();
    }));
}

}  // namespace tarvex::app
