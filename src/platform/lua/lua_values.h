#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "core/log/detailed_error.h"
#include "core/reflection/value.h"
#include "core/util/error.h"

namespace tarvex::lua {

class Runtime;

/// A script failed to compile or raised an error.
class LuaException : public Exception, public DetailedError {
public:
    explicit LuaException(const std::string& message, std::string stackTrace = {})
        : Exception(message), stackTrace_(std::move(stackTrace)) {}

    /// The script's calls at the moment of the error.
    const std::string& StackTrace() const { return stackTrace_; }
    std::string Details() const override { return stackTrace_; }

private:
    std::string stackTrace_;
};

/// Keeps one Lua value from being collected, without keeping its state open. Any thread may destroy it.
class Anchor {
public:
    Anchor(std::weak_ptr<Runtime> runtime, int slot, const void* identity)
        : runtime_(std::move(runtime)), slot_(slot), identity_(identity) {}
    Anchor(const Anchor&) = delete;
    Anchor& operator=(const Anchor&) = delete;
    ~Anchor();

    /// Null once the state has been closed.
    std::shared_ptr<Runtime> OpenRuntime() const;
    int Slot() const { return slot_; }

private:
    std::weak_ptr<Runtime> runtime_;
    int slot_;
    const void* identity_;
};

/// A Lua function held by native code, as a `Ref`. One function is always the same object, so it can be compared and
/// removed by identity. Once its state is closed, calling it does nothing and gives null. Frame thread only.
class LuaFunction : public Callable {
public:
    LuaFunction(std::weak_ptr<Runtime> runtime, int slot, const void* identity)
        : anchor_(std::move(runtime), slot, identity) {}

    /// The first result, or null. An error of the script is thrown as a `LuaException`.
    Value Invoke(Arguments arguments) override;
    Value Call(std::initializer_list<Value> arguments = {}) { return Invoke({arguments.begin(), arguments.size()}); }
    /// The same, but an error is logged, as that of a handler, and gives null.
    Value CallOrLog(std::initializer_list<Value> arguments = {});
    std::vector<Value> InvokeForAllResults(Arguments arguments);

    bool IsGone() const override { return !anchor_.OpenRuntime(); }
    const Anchor& GetAnchor() const { return anchor_; }

private:
    Anchor anchor_;
};

/// A Lua table held by native code, on the same terms. Once its state is closed it is empty and ignores writes.
class LuaTable : public ForeignTable {
public:
    LuaTable(std::weak_ptr<Runtime> runtime, int slot, const void* identity)
        : anchor_(std::move(runtime), slot, identity) {}

    /// These follow metatables, as a script would. But `Get` gives null for a class's own members, and for an error.
    Value Get(const Value& key) const;
    void Set(const Value& key, const Value& value) const;
    /// Empty when the field is of another kind.
    Ref<LuaFunction> GetFunction(const Value& key) const;
    Ref<LuaTable> GetTable(const Value& key) const;

    /// Calls the function in a field, as `table.name(...)` and as `table:name(...)`. Throws when there is none.
    Value CallFunction(const std::string& name, Arguments arguments = {}) const;
    Value CallMethod(const std::string& name, Arguments arguments = {}) const;

    int Length() const;
    /// The values under 1, 2, 3...
    std::vector<Value> Items() const override;
    /// In Lua's order, which is not fixed.
    std::vector<std::pair<Value, Value>> Entries() const override;

    bool IsGone() const override { return !anchor_.OpenRuntime(); }
    const Anchor& GetAnchor() const { return anchor_; }

private:
    Anchor anchor_;
};

/// Any other Lua value, such as a coroutine. Native code can only keep it and hand it back.
class LuaOpaque : public Object {
public:
    LuaOpaque(std::weak_ptr<Runtime> runtime, int slot, const void* identity)
        : anchor_(std::move(runtime), slot, identity) {}

    const Anchor& GetAnchor() const { return anchor_; }

private:
    Anchor anchor_;
};

/// The value as a function or table; empty when it is none.
Ref<LuaFunction> AsFunction(const Value& value);
Ref<LuaTable> AsTable(const Value& value);

}  // namespace tarvex::lua
