#pragma once

#include <optional>
#include <string>

#include "core/util/date_time.h"
#include "core/util/multicast.h"
#include "game/session/async_request_queue.h"
#include "game/session/async_task.h"
#include "game/session/reconnector.h"
#include "game/session/server_info.h"
#include "game/session/session_services.h"

namespace tarvex::lua {
class LuaFunction;
class LuaTable;
}  // namespace tarvex::lua

namespace tarvex::rpc {

class ServantCallback;
class SessionHelper;

/// The client's one session with the game server. Set `server`, `uid` and `token`, `connect`, and once it is connected
/// run `initSession`; from then on it gets the link back by itself, or asks the player. Every reply, failure and push
/// is delivered inside its update. It reaches screens only through `SessionHost`, and the stubs through
/// `SessionServices`. Frame thread only.
class GameSession final : public engine::Component {
public:
    enum class State { Disconnected, Connecting, Connected, Loading, Loaded };

    static void Describe();
    static GameSession& Instance();

    // The connection: game_session.cpp

    State state() const { return _state; }
    /// Begins a new series of attempts.
    void connect();
    /// Drops the connection, if any, and makes another unless `server` is missing. Failures of `background` attempts
    /// after the first are not shown.
    void doconnect(bool background);
    /// Drops the connection as if it had been cut.
    void HangUp();
    /// Ends the session and every call, without their steps.
    void disconnect();
    /// Also drops whoever listens to the state or the date.
    void Dispose();

    int32_t getSessionTimeout() const;
    static bool networkUnreachable();
    /// Throws: the session keeps no clock.
    void syncTime();

    /// Servants last as long as the connection. Both give the proxy to send to the server.
    IceHandle AddServant(Ref<ServantCallback> servant, const std::string& name);
    IceHandle AddServantFacet(const std::string& facet, Ref<ServantCallback> servant, IceHandle baseServant);

    static Ref<AsyncTask> CreateAsyncTask(const std::string& operation, int32_t flags);
    /// Runs the task at once if the session is loaded, and in the next frame while the scripts of a login load.
    /// Otherwise it waits until they do, after a reconnection if need be, which this may start.
    /// When an answer was lost and the player gave up the connection, it starts that too, but then fails unless it may
    /// always be repeated.
    void queueAsyncTask(const Ref<AsyncTask>& task);
    /// With its encapsulation open. Throws while there is no connection.
    Ref<Ice::OutputStream> createOutStream() const;

    // Logging in: game_session_login.cpp

    /// From Connected to Loaded. After a failure, which goes to the screen if there is one, the state stays Loading.
    Routine initSession(Ref<LoadingProgress> loadingProgress);
    /// Its first step: registers the servant "game" and fetches `role`.
    Routine InitGameSession(InitExceptionCallback expCallback);
    /// A task for a step of the login, which reports its failure as a text. Run it with `AsyncTask::RunNow`.
    static Ref<AsyncTask> CreateLoginTask(const std::string& operation, InitExceptionCallback expCallback);

    // Failures: game_session_failures.cpp

    /// Chooses between reconnecting, a dialog and a toast, or ends the login whose scripts have handed it the failure.
    void onSessionException(const Ref<Ice::Exception>& e, bool force_disconnect = false);
    /// What to tell the player.
    std::string GetExceptionTips(const Ref<Ice::Exception>& e) const;
    /// With the operation that failed, and the reason.
    void LogFailure(const Ref<Ice::Exception>& e) const;
    /// The server has ended the session, for this reason.
    void close(const std::string& note);

    // For scripts: game_session_lua.cpp

    /// A table with the functions "OnStateChange", "SessionInit" and "InitSession", or null. A login waits until the
    /// last of these reports progress 1 or an error through its callbacks, or until no script holds them any more.
    /// That one also runs after each reconnection, which replaces the player's items, equipment and formations. So it
    /// is where scripts subscribe to their events.
    void SetLuaListener(const Value& listener);
    void luaQueueCall(Ref<Callable> action, Ref<Callable> callback, Ice::ExceptionCallback expCallback, bool showWait);
    /// `timeout` is ignored.
    void luaQueueCall2(Ref<Callable> action, Ref<Callable> callback, Ice::ExceptionCallback expCallback, int32_t flags,
                       float timeout);
    /// Only bundles its arguments, for an action to return.
    Ref<AsyncTaskLua::TaskParams> Invoke(Ref<Ice::ObjectPrx> prx, std::string operation,
                                         Ref<Ice::OutputStream> stream) const;
    Ref<Ice::ObjectPrx> GetFacetProxy(const Ref<Ice::ObjectPrx>& prx, const std::string& facetname) const;
    IceHandle AddCallback(Ref<Callable> callback, const std::string& name);
    /// As a facet of `roleCallback`.
    IceHandle AddCallbackFacet(const std::string& facet, Ref<Callable> callback);

    Ref<ServerInfo> server;
    std::string uid;
    std::string token;

    /// With the old state, once the new one is stored.
    Multicast<State> onStateChange;
    /// Once for each new day of the server, even if it began without a connection: what is counted by the day begins
    /// anew.
    Multicast<> OnNewDay;
    /// The server's date at the login, or at the last of these events.
    DateTime loadedDate;
    /// Before the player is offered a purchase.
    Multicast<> OnJumpToVIP;

    engine::Handle<AsyncRequestQueue> _requestQueue;
    Reconnector reconnector{*this};

    Ref<Ice::ObjectPrx> role;
    /// Facets of `role`, which the service stubs set at each login.
    Ref<Ice::ObjectPrx> copy, timePvE, northBattle, pvp, pillage, item, equip, formation, sns, trader, chat, ladder,
        faction, auction, hero, clientLog, events, tournament;
    /// The servant "role".
    IceHandle roleCallback = 0;
    /// Whether the client itself ended the last connection. For scripts.
    bool disconnectInitiative = false;

    /// Lasts until the scripts of a login have loaded. Holds why a call has failed that was made meanwhile, if its
    /// caller has not heard of it, or has left it to the session.
    Weak<std::optional<std::string>> loginFailure;

private:
    struct Login;

    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnLateUpdate() override { reconnector.CoverScreen(); }
    void OnDisable() override;
    void OnDestroy() override;

    void SetState(State state);
    void FollowDate();
    void OpenConnection(bool background);
    void StartConnection(bool background);
    void DropConnection();
    void ForgetRole();
    void onConnected(IceHandle session);
    static engine::Entity& CreateTaskEntity(const std::string& name);

    void InitServices(const InitExceptionCallback& expCallback);
    Routine LoadScripts(Ref<Login> login, Ref<std::optional<std::string>> unheardFailure);
    Weak<Ref<Login>> StartScripts(const Ref<Login>& login);

    void onConnectFailed(bool background, const Ref<Ice::Exception>& e);
    void onRefreshFailed(const Ref<Ice::Exception>& ex, int32_t time);
    void RefuseLogin();
    void SuggestGold();
    void SuggestIngots();

    void LuaOnStateChange(State oldState);
    void LuaSessionInit(const InitExceptionCallback& expCallback);
    void LuaSessionLoad(const InitProgressCallback& progressCallback, const InitExceptionCallback& expCallback);

    State _state = State::Disconnected;
    Ref<SessionHelper> _helper;
    bool isLinkLost_ = false;
    Ref<Ice::ObjectPrx> _session;

    Ref<lua::LuaTable> luaListener;
    Ref<lua::LuaFunction> luaOnStateChange;
    Ref<lua::LuaFunction> luaSessionInit;
    Ref<lua::LuaFunction> luaSessionLoad;
};

}  // namespace tarvex::rpc
