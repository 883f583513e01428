/*
 * Gives scripts the globals `print`, `Native`, `Timers` and `Routines`, and methods on plain
 * numbers, by compiling short Lua scripts that receive native functions as arguments. `Open` does
 * this for all three libraries, so the order of the natives its callers list must match the names
 * the script takes from `...`. A routine is a Lua coroutine on one side and the native coroutine
 * `Drive` on the other: the script yields a request, `Drive` awaits it through the host and then
 * resumes the script.
 */
#include "platform/lua/libraries.h"

#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "platform/lua/timers.h"

namespace tarvex::lua {

namespace {

// Setting a metatable on 0 through `debug` gives it to all numbers, which is how `mask:Get(i)`
// works. `Set` adds a difference: `Get(6, 1)` is floor(6 / 2) % 2 == 1, so true, and `Set(6, 0,
// true)` gives 6 + 1 = 7, while setting a bit that is already on adds 0. `Native.Items` counts
// from 0, so three items of a list come under 0, 1 and 2.
constexpr std::string_view kHelpers = R"(
local log, isGone, is, typeOf, isMap = ...

function print(...)
    local texts = {}
    for i = 1, select('#', ...) do texts[i] = tostring((select(i, ...))) end
    log(table.concat(texts, '\t'))
end

string.ToString = tostring

-- Flags are handed over as a number.
local flags = {}
function flags.Get(mask, i) return math.floor(mask / 2 ^ (i % 64)) % 2 == 1 end
function flags.Set(mask, i, on)
    local change = (on and 1 or 0) - (flags.Get(mask, i) and 1 or 0)
    return mask + change * 2 ^ (i % 64)
end
debug.setmetatable(0, {__index = function(mask, name)
    if name == 'Mask' then return mask end
    return flags[name] or error('attempt to index a number with ' .. tostring(name), 2)
end})

Native = {IsGone = isGone, Is = is, TypeOf = typeOf}

function Native.Items(container)
    if type(container) ~= 'userdata' then
        error('Native.Items walks a native list, array or map, not a ' .. type(container), 2)
    end
    local keys = isMap(container) and container:Keys()
    -- Copied, so that the loop may change the container.
    local items = keys and container:Values() or container:ToArray()
    local count, position = #items, -1
    return function()
        position = position + 1
        if position >= count then return nil end
        if keys then return keys[position], items[position] end
        return position, items[position]
    end
end)";

constexpr std::string_view kTimers = "Timers = {} Timers.After, Timers.Every, Timers.Cancel = ...";

// `select('#', ...)` counts nil arguments too, so `unpack` passes them on. The closure given to
// `start` answers in one of three ways: false after `Stop`, nil with an error and its traceback,
// or a boolean with the request. `Stop` does not cut a wait short; it takes effect at the next
// step.
constexpr std::string_view kRoutines = R"(
local start = ...
Routines = {}

function Routines.Wait(request)
    local failure = coroutine.yield(request)
    if failure then error(failure, 2) end
end

function Routines.Start(body, ...)
    local meta = debug.getmetatable(body)
    if type(body) ~= 'function' and not (meta and meta.__call) then error('A routine needs a function', 2) end
    local count, arguments = select('#', ...), {...}
    local thread = coroutine.create(function() body(unpack(arguments, 1, count)) end)
    local stopped = false
    start(function(failure)
        if stopped then return false end
        local ok, request = coroutine.resume(thread, failure)
        if not ok then return nil, tostring(request), debug.traceback(thread) end
        return coroutine.status(thread) ~= 'dead', request
    end)
    return {Stop = function() stopped = true end}
end)";

/// An argument that the script left out is null.
Value Given(Arguments arguments, size_t position) {
    return position < arguments.size() ? arguments[position] : Value();
}

/// Runs a library's script, which takes the native functions it builds on as its arguments.
void Open(LuaState& state, std::string_view script, std::initializer_list<std::function<Value(Arguments)>> natives) {
    // In a closed state `Compile` gives an empty `Ref`, which must not be called through.
    if (!state.IsOpen()) return;
    std::vector<Value> functions;
    for (const auto& native : natives) functions.push_back(state.NewFunction(native));
    state.Compile(script, "binding")->Invoke(functions);
}

Value Log(Arguments arguments) {
    EngineLog::Info(Given(arguments, 0).Text());
    return {};
}

Value IsGone(Arguments arguments) {
    const Value value = Given(arguments, 0);
    return value.IsNull() || value.IsGone();
}

Value Is(Arguments arguments) {
    const Value value = Given(arguments, 0);
    const Type& type = Require(Given(arguments, 1).As<const Type*>());
    return !value.IsNull() && value.GetType().IsA(type);
}

Value ClassOf(Arguments arguments) {
    return ToValue(&Given(arguments, 0).GetType());
}

Value IsMap(Arguments arguments) {
    return Given(arguments, 0).GetType().Kind() == TypeKind::Map;
}

/// `step` runs the script up to its next wait, and gives whether it goes on and what it waits for, or else null, an
/// error and the calls. In a closed state it gives nothing, which ends the routine. A wait that fails becomes an error
/// in the script, where it waits.
Routine Drive(Ref<LuaFunction> step, Weak<LuaRoutineHost> host) {
    Value failure;
    for (;;) {
        const std::vector<Value> results = step->InvokeForAllResults({&failure, 1});
        if (results.size() > 2) throw LuaException(results[1].Text(), results[2].Text());
        // The script may have destroyed the host during this step, so the check comes after the
        // run and before the host is used.
        if (!Given(results, 0).Boolean() || host.expired()) co_return;
        // Cleared, or an earlier failure would be raised again after the next wait that succeeds.
        failure = {};
        try {
            // The host is locked just for this statement, so a long wait does not keep it alive.
            Routine wait = host.Lock()->WaitFor(Given(results, 1));
            co_await wait;
        } catch (const std::exception& error) {
            failure = error.what();
        }
    }
}

}  // namespace

void OpenHelperLibrary(LuaState& state) {
    Open(state, kHelpers, {Log, IsGone, Is, ClassOf, IsMap});
}

void OpenTimerLibrary(LuaState& state, Ref<Timers> timers) {
    // Makes `After` with false and `Every` with true. The functions share ownership of the timers.
    const auto add = [timers](bool repeats) {
        return [timers, repeats](Arguments arguments) -> Value {
            return timers->Add(Given(arguments, 0).As<double>(), Given(arguments, 1).As<std::function<Value(int)>>(),
                               repeats);
        };
    };
    const auto cancel = [timers](Arguments arguments) -> Value {
        timers->Cancel(Given(arguments, 0).As<int>());
        return {};
    };
    Open(state, kTimers, {add(false), add(true), cancel});
}

void OpenRoutineLibrary(LuaState& state, Weak<LuaRoutineHost> host) {
    // Captured weakly, so the global `Routines` does not keep the host alive.
    const auto start = [host](Arguments arguments) -> Value {
        host.Lock()->Start(Drive(AsFunction(Given(arguments, 0)), host));
        return {};
    };
    Open(state, kRoutines, {start});
}

}  // namespace tarvex::lua
