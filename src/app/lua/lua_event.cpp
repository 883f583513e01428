#include "app/lua/lua_event.h"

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

class CallbackWrapper final : public Callable {
public:
    explicit CallbackWrapper(Ref<Callable> function) : function_(std::move(function)) {}

    Value Invoke(Arguments arguments) override { return function_->Invoke(arguments); }
    bool IsGone() const override { return function_->IsGone(); }

private:
    Ref<Callable> function_;
};

}  // namespace

Ref<Callable> MakeCallback(std::function<Value(Arguments)> body) {
    return MakeRef<NativeCallback>(std::move(body));
}

Ref<Callable> WrapCallback(Ref<Callable> function) {
    if (!function) throw ArgumentException("A function is needed");
    return MakeRef<CallbackWrapper>(std::move(function));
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
    if (!callback) return *this;
    handlers_.Add(callback.get(), [this, callback](Arguments args) {
        if (callback->IsGone()) {
            Remove(callback);
        } else {
            callback->Invoke(args);
        }
    });
    return *this;
}

LuaEvent& LuaEvent::operator-=(const DelegateCallback& callback) {
    Remove(callback);
    return *this;
}

LuaEvent::DelegateCallback LuaEvent::Add(const Ref<Callable>& luaHandler) {
    DelegateCallback callback = WrapCallback(luaHandler);
    *this += callback;
    return callback;
}

LuaEvent::DelegateCallback LuaEvent::Add(std::function<void(Arguments)> handler) {
    return Add(MakeCallback([handler = std::move(handler)](Arguments args) {
        handler(args);
        return Value();
    }));
}

}  // namespace tarvex::app
