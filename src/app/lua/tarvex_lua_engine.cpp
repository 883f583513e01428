/*
 * Takes the scripts' Lua state through its life. `Init` describes the native types and builds the
 * state with its timers and routines, and `Launch` then runs the entry module in it, so `Init` has
 * to come first. Each frame `OnUpdate` checks the stack, releases queued references and advances
 * the timers. `Dispose` and destruction both end in `DropState`, which lets go of the state and
 * its routine host together.
 */
#include "app/lua/tarvex_lua_engine.h"

#include "app/app_config.h"
#include "app/kiln_singleton.h"
#include "app/lua/lua_support.h"
#include "app/project_system.h"
#include "app/register.h"
#include "app/scripts/quill_statics.h"
#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "core/text/unicode.h"
#include "platform/engine/waits.h"

namespace tarvex::app {
namespace {

constexpr const char* kEntryModule = "script.main";
// Counted in UTF-16 units, not in bytes.
constexpr size_t kLongestTrace = 1300;

/// Runs the scripts' routines on a component. They may wait for a frame, seconds, a request or a native routine.
class ScriptRoutines final : public lua::LuaRoutineHost {
public:
    explicit ScriptRoutines(engine::Component& host) : host_(host) {}

    void Start(Routine routine) override { host_->StartRoutine(std::move(routine)); }

    // What a script yields decides the wait: a null waits for one frame, and 0.5 for half a
    // second. The request is taken by value because the frame must keep its object alive while the
    // raw pointers to it are in use.
    Routine WaitFor(Value request) override {
        Object* const object = request.ToObject();
        if (auto* const pending = dynamic_cast<engine::Request*>(object)) {
            co_await engine::WaitFor(RefTo(pending));
        } else if (auto* const native = dynamic_cast<NativeRoutine*>(object)) {
            co_await native->Take();
        } else if (request.IsNull()) {
            co_await engine::NextFrame();
        } else {
            co_await engine::WaitSeconds(request.As<float>());
        }
    }

private:
    engine::Handle<engine::Component> host_;
};

void RunEntryModule(lua::LuaState& state) {
    // `require` returns the stored result of a module that is already loaded. Clearing the entry
    // makes the module's code run again on a second launch.
    state.GetTable("package.loaded")->Set(kEntryModule, nullptr);
    state.Require(kEntryModule);
    const Ref<lua::LuaFunction> main = state.GetFunction("main");
    if (!main) throw lua::LuaException("The global main is not a function");
    main->Call();
}

void LogLaunchFailure(std::string_view message, std::string_view kind, std::string trace) {
    if (Utf16Length(trace) > kLongestTrace) {
        trace = Utf16Substring(trace, 0, kLongestTrace) + " [...] (traceback cut short)";
    }
    EngineLog::Error(fmt::format("{}\n{} raised a {}\n{}", message, kEntryModule, kind, trace));
}

}  // namespace

TarvexLuaEngine& TarvexLuaEngine::Instance() {
    return PersistentComponent<TarvexLuaEngine>("TarvexLuaEngine");
}

void TarvexLuaEngine::Init() {
    // With a state present, this test itself calls `Shutdown`. An error inside `Shutdown` still
    // counts as true, so the state is replaced all the same.
    if (lua_ && !CallShutdown()) return;
    DropState();

    // Has to precede `BindClasses`, which gives the new state the classes described up to that
    // point.
    RegisterAppTypes();
    QuillStatics::SetKey(AppConfig::Instance().GetString(AppConfig::kScriptKey));
    QuillStatics::SetDeveloperMode(ProjectSystem::Current().useTestRes);

    lua_ = MakeRef<lua::LuaState>();
    routineHost_ = MakeRef<ScriptRoutines>(*this);
    QuillStatics::Register(lua_);
    lua_->BindClasses();
    lua_->OpenTimers();
    lua_->OpenRoutines(routineHost_);
    CheckStack();
}

void TarvexLuaEngine::Launch() {
    try {
        // This reference keeps the state object alive even if a script causes `lua_` to be
        // replaced or emptied during the call. `OnUpdate` holds one for the same reason.
        const Ref<lua::LuaState> state = lua_;
        RunEntryModule(*state);
    } catch (const lua::LuaException& error) {
        LogLaunchFailure(error.what(), "LuaException", error.StackTrace());
    } catch (const Exception& error) {
        // Only a `LuaException` brings a script trace, so other exceptions are logged with an
        // empty one.
        LogLaunchFailure(error.what(), "Exception", "");
    }
}

void TarvexLuaEngine::Dispose() {
    if (!lua_) return;
    // The result is ignored, since the state is closed here whether or not the scripts define
    // `Shutdown`.
    CallShutdown();
    DropState();
}

void TarvexLuaEngine::OnUpdate() {
    const Ref<lua::LuaState> state = lua_;
    if (!state) return;
    CheckStack();
    state->ReleaseQueued();
    state->UpdateTimers(engine::Time::Delta());
}

bool TarvexLuaEngine::CallShutdown() {
    const Ref<lua::LuaFunction> shutdown = lua_->GetFunction("Shutdown");
    if (shutdown) shutdown->CallOrLog();
    return shutdown != nullptr;
}

void TarvexLuaEngine::DropState() {
    // The scripts' routines run on this component and resume into the state, so they are stopped
    // before it closes.
    StopRoutines();
    routineHost_ = nullptr;
    // `lua_` is emptied before `Close`, so code that runs during the closing and asks for `Lua()`
    // finds none. It also makes a repeated call harmless, as when destruction follows `Dispose`.
    if (const Ref<lua::LuaState> state = std::exchange(lua_, nullptr)) state->Close();
}

void TarvexLuaEngine::CheckStack() {
    const int height = lua_->StackHeight();
    // `errorReported_` holds the height seen last, so a change is logged once and not in every
    // frame. Heights 0, 2, 2, 3 log twice, at the first 2 and at the 3; a fall counts as a change
    // too.
    if (std::exchange(errorReported_, height) != height) {
        EngineLog::Error("Some function not remove temp value from lua stack. You should fix it.");
    }
}

}  // namespace tarvex::app
