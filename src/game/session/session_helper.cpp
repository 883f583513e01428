/*
 * Links the RPC library's plain function callbacks to the helper's events and servants. `init`
 * registers the functions below with the helper's address as their user value. When `Update` polls
 * the library, they turn exception handles into C++ exceptions and raise the matching event.
 * Pushes take another path: `Dispatch` receives the address of a servant that `Keep` has stored.
 */
#include "game/session/session_helper.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/session/servant.h"
#include "net/ice/ice_dll.h"
#include "net/ice/unmanaged_exception.h"

namespace tarvex::rpc {

namespace {

using Ice::UnmanagedException;

constexpr int32_t kServantFailed = 1;

// The library knows helpers and servants by their addresses. That is safe because it calls back only within
// `Update`, which keeps the helper, and so its servants, alive.
SessionHelper& HelperAt(IceHandle user) {
    return *reinterpret_cast<SessionHelper*>(user);
}

void Connected(IceHandle session, int64_t sessionTimeout, IceHandle user) {
    Debuger::Log("_onConnected !!");
    SessionHelper& helper = HelperAt(user);
    // With no handler the timeout is not stored either, and `sessionTimeout` keeps its old value,
    // 0 on a new helper.
    if (!helper.OnConnected) return;
    CatchAndLog("Handling the connection", [&] { helper.OnConnected(session); });
    // A handler may just have dropped the last outside reference to the helper. The one held by
    // `Update` keeps this write valid.
    helper.sessionTimeout = sessionTimeout;
}

void ConnectFailed(IceHandle exception, IceHandle user) {
    CatchAndLog("Handling a failure to connect",
                [&] { HelperAt(user).OnConnectFailed(UnmanagedException::ConvertException(exception)); });
}

void Disconnected(IceHandle user) {
    Debuger::Log("_onDisconnected !!");
    CatchAndLog("Handling the disconnection", [&] { HelperAt(user).OnDisconnected(); });
}

void RefreshFailed(IceHandle exception, int32_t time, IceHandle user) {
    CatchAndLog("Handling a failure to keep the session",
                [&] { HelperAt(user).OnRefreshFailed(UnmanagedException::ConvertException(exception), time); });
}

// Here `user` is the address of a servant, not of the helper. The stream is built inside the
// `try`, so that a failure to open the request is also logged with the operation's name and
// becomes a result code, instead of an exception that unwinds into the library.
int32_t Dispatch(const char* operation, IceHandle request, IceHandle user) {
    try {
        Ice::BasicStream stream(request);
        return reinterpret_cast<ServantCallback*>(user)->dispatcher(operation, stream);
    } catch (const std::exception& error) {
        EngineLog::Error(fmt::format("{} {}", operation, error.what()));
        return kServantFailed;
    }
}

}  // namespace

void SessionHelper::setProperty(const std::string& key, const std::string& value) {
    IceDll::Session_setProperty(_p, key.c_str(), value.c_str());
}

void SessionHelper::loadProperty(const std::string& path) {
    IceDll::Session_loadProperty(_p, path.c_str());
}

void SessionHelper::init() {
    const auto self = reinterpret_cast<IceHandle>(this);
    IceDll::Session_setCallbacks(_p, &Connected, &ConnectFailed, &Disconnected, &RefreshFailed, self);
    IceDll::Session_init(_p);
}

void SessionHelper::connect(const std::string& account, const std::string& passwd) {
    IceDll::Session_connect(_p, account.c_str(), passwd.c_str());
}

void SessionHelper::disconnect(bool force) {
    // The callbacks go first, so that the disconnection cannot raise an event. The destructor
    // comes this way too, when the address given to `init` is about to become invalid. An unforced
    // call leaves them set, and `Disconnected` can still run.
    if (force) IceDll::Session_setCallbacks(_p, nullptr, nullptr, nullptr, nullptr, 0);
    IceDll::Session_disconnect(_p, force);
}

void SessionHelper::Update() {
    // If a handler lets go of the helper, its destructor, which disconnects the session, runs
    // after `Session_update` has returned and not in the middle of it.
    const Ref<SessionHelper> keepAlive = RefTo(this);
    IceDll::Session_update(_p);
}

IceHandle SessionHelper::addServant(Ref<ServantCallback> cb, const std::string& name) {
    return IceDll::Session_addServant(_p, &Dispatch, name.c_str(), Keep(std::move(cb)));
}

IceHandle SessionHelper::addServantFacet(Ref<ServantCallback> cb, IceHandle basePrx, const std::string& facet) {
    return IceDll::Session_addServantFacet(_p, &Dispatch, basePrx, facet.c_str(), Keep(std::move(cb)));
}

// The value is the address of the servant itself, not of its slot in the vector, so it stays good
// when the vector grows. Servants are not removed one by one: they go with the helper, after its
// destructor has disconnected.
IceHandle SessionHelper::Keep(Ref<ServantCallback> servant) {
    return reinterpret_cast<IceHandle>(&*servants_.emplace_back(std::move(servant)));
}

}  // namespace tarvex::rpc
