#include "app/async_dispatcher.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "game/session/game_session.h"
#include "game/session/servant.h"
#include "game/session/session_helper.h"

namespace tarvex::rpc {

namespace {

// How far the progress bar is after each stage. The scripts fill the rest.
constexpr float kRoleFetched = 0.2f;
constexpr float kServicesReady = 0.4f;
constexpr float kDataLoaded = 0.6f;
constexpr float kScriptsShare = 0.4f;

/// A stage that throws would otherwise leave the loading screen waiting for ever.
Routine ReportingFailure(Routine stage, InitExceptionCallback expCallback) {
    try {
        co_await stage;
    } catch (const LoadFailure& failure) {
        if (failure.tips) expCallback(*failure.tips);
    } catch (const std::exception& error) {
        LogCurrentException("Loading the session");
        expCallback(error.what());
    }
}

[[noreturn]] void ThrowWhyScriptsStopped(const std::optional<std::string>& unheardFailure) {
    if (unheardFailure) throw LoadFailure(unheardFailure);
    if (!LastScriptError().empty()) throw LoadFailure(LastScriptError());
    throw InvalidOperationException(
        "InitSession must call onProgress with 1, or onError. Nothing is left that could still do so.");
}

}  // namespace

/// One run of `initSession`. The callbacks that scripts get hold it, and may outlive the run.
struct GameSession::Login : Object {
    /// A login belongs to the connection on which it began.
    bool IsOver() const { return failed || !session || !connection.Lock() || connection.Lock() != session->_helper; }

    void PostProgress(float progress) const {
        if (screen)
            app::AsyncDispatcher::Dispatcher([screen = screen, progress] { screen->UpdateProgress(progress, ""); });
    }

    void TakeScriptProgress(float progress, const std::string& tips) {
        scriptProgress = progress;
        if (screen) screen->UpdateProgress(kDataLoaded + kScriptsShare * progress, tips);
    }

    void Fail(const std::string& tips) {
        failed = true;
        if (screen) return screen->OnException(tips);
        EngineLog::Info("Logging in again has failed: " + tips);
    }

    engine::Handle<GameSession> session;
    Weak<SessionHelper> connection;
    Ref<LoadingProgress> screen;
    float scriptProgress = 0;
    bool failed = false;
};

Routine GameSession::initSession(Ref<LoadingProgress> loadingProgress) {
    const auto login = MakeRef<Login>();
    login->session = this;
    login->connection = _helper;
    login->screen = loadingProgress;
    const InitExceptionCallback fail = [login](const std::string& tips) { login->Fail(tips); };
    auto unheardFailure = MakeRef<std::optional<std::string>>();
    loginFailure = unheardFailure;
    SetState(State::Loading);

    login->PostProgress(0);
    co_await InitGameSession(fail);
    if (login->IsOver()) co_return;

    login->PostProgress(kRoleFetched);
    InitServices(fail);
    if (login->IsOver()) co_return;

    login->PostProgress(kServicesReady);
    const std::vector<SessionServices::Load> loads = SessionServices::Instance().Loads();
    for (const SessionServices::Load& load : loads) {
        co_await ReportingFailure(load(*this, fail), fail);
        if (login->IsOver() || !SessionServices::Instance().HasRole()) co_return;
    }

    // The posted progress reaches the screen before that of the scripts.
    co_await NextStep();
    if (login->IsOver()) co_return;
    co_await ReportingFailure(LoadScripts(login, std::move(unheardFailure)), fail);
    if (login->IsOver()) co_return;
    SetState(State::Loaded);
    _requestQueue->DequeueAndRun();
}

Routine GameSession::InitGameSession(InitExceptionCallback expCallback) {
    Debuger::Log("InitGameSession");
    if (!_helper) {
        expCallback(GetExceptionTips(MakeRef<Ice::ConnectionLostException>()));
        co_return;
    }
    const IceHandle servant = AddServant(MakeRef<GameSessionCallbackI>(), "game");

    const Ref<AsyncTask> setCallback = CreateLoginTask("setCallback", expCallback);
    setCallback->prepare = [this, servant](Ice::OutputStream& stream) {
        stream.writeProxy(servant);
        return _session;
    };
    co_await AsyncTask::RunNow(setCallback);
    if (setCallback->status == AsyncTask::Status::Exception) co_return;

    const Ref<AsyncTask> getRole = CreateLoginTask("getRole", expCallback);
    getRole->prepare = [this](Ice::OutputStream&) { return _session; };
    getRole->eventResponse = [this](Ice::BasicStream& reply) { role = MakeRef<Ice::ObjectPrx>(reply.readProxy()); };
    co_await AsyncTask::RunNow(getRole);
}

Ref<AsyncTask> GameSession::CreateLoginTask(const std::string& operation, InitExceptionCallback expCallback) {
    const Ref<AsyncTask> task = CreateAsyncTask(operation, 0);
    task->eventException = [expCallback](const Ref<Ice::Exception>& e) { expCallback(Instance().GetExceptionTips(e)); };
    return task;
}

void GameSession::InitServices(const InitExceptionCallback& expCallback) {
    try {
        SessionServices::Instance().InitServices(*this);
        LuaSessionInit(expCallback);
    } catch (const std::exception& error) {
        LogCurrentException("Setting up the services");
        expCallback(error.what());
    }
}

Routine GameSession::LoadScripts(Ref<Login> login, Ref<std::optional<std::string>> unheardFailure) {
    LastScriptError().clear();
    const Weak<Ref<Login>> callbacks = StartScripts(login);
    while (login->scriptProgress < 1 && !login->IsOver() && !isLinkLost_) {
        // The player may be deciding whether a call that has failed is sent again.
        if (reconnector.state() != Reconnector::State::Asking) {
            // No other answer will make the scripts go on.
            if (_requestQueue->IsIdle() && (*unheardFailure || callbacks.expired()))
                ThrowWhyScriptsStopped(*unheardFailure);
            // What they ask the server for, or had asked for before, would otherwise wait for their own end.
            if (_requestQueue->HasWaitingTasks()) _requestQueue->DequeueAndRun();
        }
        co_await NextStep();
        // Until then the callbacks that scripts have dropped seem to be in use.
        if (const auto scripts = app::TarvexLuaEngine::Lua()) scripts->CollectSomeGarbage();
    }
    if (isLinkLost_) throw LoadFailure(GetExceptionTips(MakeRef<Ice::ConnectionLostException>()));
}

/// The result lasts as long as anybody could still call one of the two callbacks, and so end the login.
Weak<Ref<GameSession::Login>> GameSession::StartScripts(const Ref<Login>& login) {
    const auto shared = MakeRef<Ref<Login>>(login);
    LuaSessionLoad([shared](float progress, const std::string& tips) { (*shared)->TakeScriptProgress(progress, tips); },
                   [shared](const std::string& tips) { (*shared)->Fail(tips); });
    return shared;
}

}  // namespace tarvex::rpc
