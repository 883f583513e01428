/*
 * Opens and drops the connection, moves the state along with it and sends calls on their way. A
 * connection is the `SessionHelper` in `_helper`: `doconnect` replaces it, `StartConnection` hooks
 * up its events, and `OnUpdate` pumps it. `disconnect` ends all calls for good, while `HangUp` and
 * `doconnect` hand those under way to `LoseRunningTasks`, which may have them repeated. What uses
 * `_helper` directly, such as `createOutStream` or `AddServant`, needs a connection first.
 */
#include "game/session/game_session.h"

#include "app/app_config.h"
#include "app/kiln_singleton.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/project_system.h"
#include "core/io/file.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/util/numbers.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/login_scope.h"
#include "game/data/player/game_data_manager.h"
#include "game/session/logger.h"
#include "game/session/servant.h"
#include "game/session/session_helper.h"
#include "net/ice/ice_dll.h"
#include "platform/engine/services/network.h"

namespace tarvex::rpc {

namespace {

constexpr int32_t kDefaultTimeoutMS = 15000;

int32_t SocketTimeout() {
    const Ref<lua::LuaState> lua = app::TarvexLuaEngine::Lua();
    const Value setting = lua ? lua->Get("SocketTimeout") : Value();
    // No Lua state, no setting and a setting of 0 all give 15000 in the end; "20000" gives 20000.
    const int32_t timeout = setting.IsNull() ? 0 : ToInt(Parse<double>(setting.ToString()));
    return timeout == 0 ? kDefaultTimeoutMS : timeout;
}

}  // namespace

GameSession& GameSession::Instance() {
    return app::PersistentComponent<GameSession>("GameSession");
}

void GameSession::OnCreate() {
    _requestQueue = GetEntity().Add<AsyncRequestQueue>();
}

void GameSession::OnEnable() {
    IceDll::Ice_setLogger(&Logger::IceLog);
}

void GameSession::OnUpdate() {
    if (_helper) CatchAndLog("Pumping the game session", [this] { _helper->Update(); });
    if (_state == State::Loaded) FollowDate();
}

void GameSession::FollowDate() {
    const auto& player = data::GameDataManager::Instance();
    const DateTime today = player.serverTime().Date();
    // The new date is stored before anyone hears of it, so a handler that throws does not bring
    // the event back in the next frame. If the date has moved on by two days meanwhile, the
    // handlers still run once.
    if (std::exchange(loadedDate, today) == today) return;
    if (player.pveData) player.pveData->BeginDay();
    OnNewDay.ForEach([](const auto& handler) { CatchAndLog("Following the date", handler); });
}

void GameSession::OnDisable() {
    if (_requestQueue) _requestQueue->Clear();
    DropConnection();
    // Last, so that what the library logs while the connection is destroyed still has its logger.
    IceDll::Ice_setLogger(nullptr);
}

void GameSession::OnDestroy() {
    reconnector.Stop();
}

void GameSession::SetState(State state) {
    if (state == _state) return;
    onStateChange(std::exchange(_state, state));
    if (state != State::Loaded) return;
    data::PlayerLoaded().ForEach([](const auto& handler) { CatchAndLog("Following the player's data", handler); });
}

void GameSession::connect() {
    reconnector.Reset();
    doconnect(false);
}

void GameSession::doconnect(bool background) {
    disconnectInitiative = false;
    if (_helper) ForgetRole();
    DropConnection();
    if (server) OpenConnection(background);
    // Last, because failure steps may run in here: with a `server` set, they find the new attempt
    // already made.
    _requestQueue->LoseRunningTasks();
}

void GameSession::OpenConnection(bool background) {
    isLinkLost_ = false;
    // A set-up that throws ends like an attempt that fails later: both go to `onConnectFailed`.
    if (CatchAndLog("Connecting", [&] { StartConnection(background); })) return SetState(State::Connecting);
    DropConnection();
    onConnectFailed(background, MakeRef<Ice::ConnectFailedException>());
}

void GameSession::StartConnection(bool background) {
    const bool compress = app::AppConfig::Instance().GetBool("IceEnableZip", true);
    const std::string endpoint = server->RouterEndpoint(SocketTimeout(), compress);
    _helper = MakeRef<SessionHelper>(IceDll::Session_create());
    // The handlers are in place before `connect`, so that no event of the new connection is
    // missed.
    _helper->OnConnected.Add(std::bind_front(&GameSession::onConnected, this));
    _helper->OnConnectFailed.Add(std::bind_front(&GameSession::onConnectFailed, this, background));
    _helper->OnDisconnected.Add(std::bind_front(&GameSession::HangUp, this));
    _helper->OnRefreshFailed.Add(std::bind_front(&GameSession::onRefreshFailed, this));

    _helper->setProperty("Ice.Default.Router", endpoint);
    const std::string overrides = app::ProjectSystem::StorageDir() + "/ice.config";
    if (File::Exists(overrides)) _helper->loadProperty(overrides);
    _helper->init();
    _helper->connect(uid, token);
}

void GameSession::DropConnection() {
    // `_helper` is empty before `destroy` runs, so whatever that calls finds no connection, and a
    // second drop does nothing.
    if (const auto former = std::exchange(_helper, nullptr)) former->destroy();
}

void GameSession::ForgetRole() {
    role = copy = northBattle = item = equip = formation = sns = trader = chat = auction = events = nullptr;
}

void GameSession::disconnect() {
    disconnectInitiative = true;
    reconnector.Stop();
    // Cleared while the connection still stands, so that no call is left to be repeated or
    // reported when it goes.
    _requestQueue->Clear();
    DropConnection();
    SetState(State::Disconnected);
}

void GameSession::Dispose() {
    // The listeners go first, so that none of them hears of the change to Disconnected that
    // `disconnect` makes.
    luaListener = nullptr;
    onStateChange.Clear();
    OnNewDay.Clear();
    disconnect();
}

void GameSession::onConnected(IceHandle session) {
    _session = MakeRef<Ice::ObjectPrx>(session);
    SetState(State::Connected);
}

void GameSession::HangUp() {
    ForgetRole();
    DropConnection();
    // Before the running calls are lost: a step that starts another call must find Disconnected,
    // or `beginInvoke` would go on to build a request without a connection.
    SetState(State::Disconnected);
    _requestQueue->LoseRunningTasks();
}

int32_t GameSession::getSessionTimeout() const {
    return static_cast<int32_t>(_helper->sessionTimeout);
}

bool GameSession::networkUnreachable() {
    return !engine::Network::IsReachable();
}

void GameSession::syncTime() {
    throw NotSupportedException("The session does not keep the server's time");
}

IceHandle GameSession::AddServant(Ref<ServantCallback> servant, const std::string& name) {
    return _helper->addServant(std::move(servant), name);
}

IceHandle GameSession::AddServantFacet(const std::string& facet, Ref<ServantCallback> servant, IceHandle baseServant) {
    return _helper->addServantFacet(std::move(servant), baseServant, facet);
}

int GameSessionCallbackI::dispatcher(const std::string& operation, Ice::BasicStream& stream) {
    // Other operations are passed over with their arguments unread.
    if (operation == "close") GameSession::Instance().close(stream.readString());
    return 0;
}

engine::Entity& GameSession::CreateTaskEntity(const std::string& name) {
    return engine::Entity::Create(name, &Instance().GetEntity());
}

Ref<AsyncTask> GameSession::CreateAsyncTask(const std::string& operation, int32_t flags) {
    AsyncTask& task = CreateTaskEntity(operation).Add<AsyncTask>();
    task.operation = operation;
    task.flags = flags;
    return RefTo(&task);
}

void GameSession::queueAsyncTask(const Ref<AsyncTask>& task) {
    if (_state == State::Loaded) return _requestQueue->RunTask(task);
    // Queued first, so that the reconnector finds it waiting.
    _requestQueue->Enqueue(task);
    reconnector.retryQueuedTask();
}

Ref<Ice::OutputStream> GameSession::createOutStream() const {
    const auto stream = MakeRef<Ice::OutputStream>(IceDll::OutStream_create(_helper->_p));
    // `AsyncTask::beginInvoke` closes it once the arguments are written.
    stream->startEncapsulation();
    return stream;
}

}  // namespace tarvex::rpc
