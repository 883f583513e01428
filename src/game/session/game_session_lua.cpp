/*
 * Joins the session to the scripts, in both directions. SetLuaListener takes a script's table and
 * keeps three of its functions: the login calls one after the native services are set up and
 * another once the data is loaded, and the third hears of state changes through onStateChange. The
 * other way, scripts queue calls of their own as AsyncTaskLua components, and register functions
 * as servants that receive the server's pushes. Describe publishes the session, its events and
 * these entry points to the scripts.
 */
#include "app/lua/lua_event.h"
#include "app/lua/lua_support.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_events.h"
#include "game/session/game_session.h"
#include "game/session/servant.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::rpc {

// The function gets the stream's address, not a copy, so it must read the arguments before it
// returns. Its own result is dropped.
int ServantLua::dispatcher(const std::string& operation, Ice::BasicStream& stream) {
    detail::InvokeCallable(callback_, {operation, &stream});
    return 0;
}

void GameSession::SetLuaListener(const Value& listener) {
    // Read before the assignment below, so that replacing one table with another doesn't add a
    // second handler to onStateChange.
    const bool wasListening = luaListener != nullptr;
    luaListener = lua::AsTable(listener);
    // Without a listener all three lookups give null, so no function of the former table stays
    // behind.
    const auto function = [this](const char* name) { return luaListener ? luaListener->GetFunction(name) : nullptr; };
    luaOnStateChange = function("OnStateChange");
    luaSessionInit = function("SessionInit");
    luaSessionLoad = function("InitSession");

    // Null takes the listener away quietly. Any other value that is no table does the same and
    // then throws, so after the exception the session has no listener rather than the former one.
    if (!luaListener) {
        onStateChange.RemoveAll(this);
        if (!listener.IsNull()) throw InvalidCastException("The session's listener must be a table");
    } else if (!wasListening) {
        // Added once for however many tables follow: the handler looks up luaOnStateChange each
        // time it runs.
        onStateChange.Add(this, std::bind_front(&GameSession::LuaOnStateChange, this));
    }
}

// A script may replace the listener from within these, so each holds its function.

void GameSession::LuaOnStateChange(State oldState) {
    // The new state goes first, then the old one.
    if (const auto function = luaOnStateChange) function->CallOrLog({ToValue(_state), ToValue(oldState)});
}

// SessionInit is optional. What it throws passes through here to InitServices, which logs it and
// hands the text to the same expCallback.
void GameSession::LuaSessionInit(const InitExceptionCallback& expCallback) {
    if (const auto function = luaSessionInit) function->Call({this, ToValue(expCallback)});
}

void GameSession::LuaSessionLoad(const InitProgressCallback& progressCallback,
                                 const InitExceptionCallback& expCallback) {
    const auto function = luaSessionLoad;
    // Unlike SessionInit, this one is required, because the login ends well only when the script
    // reports a progress of 1. The exception travels through LoadScripts to ReportingFailure,
    // which fails the login.
    if (!function) throw InvalidOperationException("The session's listener has no function InitSession");
    function->Call({this, ToValue(progressCallback), ToValue(expCallback)});
}

void GameSession::luaQueueCall(Ref<Callable> action, Ref<Callable> callback, Ice::ExceptionCallback expCallback,
                               bool showWait) {
    // Without the wait display the flags are TASK_FLAG_NODROP alone, in place of the defaults and
    // not on top of them.
    const int32_t flags = showWait ? AsyncTask::kDefaultFlags : AsyncTask::TASK_FLAG_NODROP;
    luaQueueCall2(std::move(action), std::move(callback), std::move(expCallback), flags, 0);
}

void GameSession::luaQueueCall2(Ref<Callable> action, Ref<Callable> callback, Ice::ExceptionCallback expCallback,
                                int32_t flags, float) {
    // Each call gets an entity of its own to carry the task. Everything is filled in before
    // queueAsyncTask sees it.
    AsyncTaskLua& task = CreateTaskEntity("tasklua").Add<AsyncTaskLua>();
    task.operation = "A script's call";
    task.flags = flags;
    task.action = std::move(action);
    // Must come before the next line, which moves expCallback away. It is true exactly when the
    // script gave no handler for failures.
    task.reportsAllFailures = !expCallback;
    task.eventException = std::move(expCallback);
    // The handler shares ownership of the script's function, so that lasts at least as long as the
    // handler. The reply is passed by address and has to be read during the call.
    task.eventResponse = [callback](Ice::BasicStream& reply) { detail::InvokeCallable(callback, {&reply}); };
    queueAsyncTask(RefTo(&task));
}

Ref<AsyncTaskLua::TaskParams> GameSession::Invoke(Ref<Ice::ObjectPrx> prx, std::string operation,
                                                  Ref<Ice::OutputStream> stream) const {
    // Sends nothing. It only bundles the operation, the proxy and the written arguments into one
    // object for the script to pass on.
    const auto params = MakeRef<AsyncTaskLua::TaskParams>();
    params->operation = std::move(operation);
    params->proxy = std::move(prx);
    params->stream = std::move(stream);
    return params;
}

// The proxy must not be null. It stays as it is: Ice returns another one for the same object with
// the given facet.
Ref<Ice::ObjectPrx> GameSession::GetFacetProxy(const Ref<Ice::ObjectPrx>& prx, const std::string& facetname) const {
    return prx->ice_facet(facetname);
}

IceHandle GameSession::AddCallback(Ref<Callable> callback, const std::string& name) {
    return AddServant(MakeRef<ServantLua>(std::move(callback)), name);
}

// Adds the function as a facet to roleCallback, where AddCallback registers it under a name of its
// own.
IceHandle GameSession::AddCallbackFacet(const std::string& facet, Ref<Callable> callback) {
    return AddServantFacet(facet, MakeRef<ServantLua>(std::move(callback)), roleCallback);
}

void GameSession::Describe() {
    using T = GameSession;
    // Scripts know the states by these names, so a new State needs an entry here too.
    Enum<State>("GameSession+State", {{"Disconnected", State::Disconnected},
                                      {"Connecting", State::Connecting},
                                      {"Connected", State::Connected},
                                      {"Loading", State::Loading},
                                      {"Loaded", State::Loaded}});
    // Scripts only pass these on.
    Class<AsyncTask, engine::Component>("AsyncTask").Abstract();
    Class<AsyncTaskLua::TaskParams>("AsyncTaskLua+TaskParams");
    Class<AsyncRequestQueue, engine::Component>("AsyncRequestQueue").Abstract();
    Class<LoadingProgress>("LoadingProgress");

    TARVEX_WITH_FIELDS((Class<T, engine::Component>("GameSession")), T, server, uid, token, _requestQueue, role, copy,
                       timePvE, northBattle, pvp, pillage, item, equip, formation, sns, trader, chat, ladder, faction,
                       auction, hero, clientLog, events, tournament, roleCallback, disconnectInitiative)
    TARVEX_SHARED_EVENTS(T, onStateChange, OnNewDay, OnJumpToVIP)
        .StaticProperty("Instance", &T::Instance)
        .Property("state", &T::state)
        .StaticMethod("CreateAsyncTask", &T::CreateAsyncTask)
        .Method("onSessionException", &T::onSessionException)
        .Defaults(false)
        .Method("InitGameSession",
                [](T& self, InitExceptionCallback expCallback) {
                    // The coroutine is wrapped in an object that a script can hold, since it can't
                    // co_await a Routine itself.
                    return MakeRef<app::NativeRoutine>(self.InitGameSession(std::move(expCallback)));
                })
        .Method("initSession",
                [](T& self, Ref<LoadingProgress> screen) {
                    return MakeRef<app::NativeRoutine>(self.initSession(std::move(screen)));
                })
        .Method("connect", &T::connect)
        .Method("doconnect", &T::doconnect)
        .Method("disconnect", &T::disconnect)
        .Method("Dispose", &T::Dispose)
        .Method("close", &T::close)
        .Method("GetExceptionTips", &T::GetExceptionTips)
        .Method("queueAsyncTask", &T::queueAsyncTask)
        .Method("getSessionTimeout", &T::getSessionTimeout)
        .Method("SetLuaListener", &T::SetLuaListener)
        .Method("luaQueueCall", &T::luaQueueCall)
        .Method("luaQueueCall2", &T::luaQueueCall2)
        .Method("Invoke", &T::Invoke)
        .Method("GetFacetProxy", &T::GetFacetProxy)
        .Method("createOutStream", &T::createOutStream)
        .Method("AddCallback", &T::AddCallback)
        .Method("AddCallbackFacet", &T::AddCallbackFacet);
}

}  // namespace tarvex::rpc
