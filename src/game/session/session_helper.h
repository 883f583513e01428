#pragma once

#include <string>
#include <vector>

#include "core/util/multicast.h"
#include "net/ice/exceptions.h"
#include "platform/rpc/ice_manager.h"

namespace tarvex::rpc {

class ServantCallback;

/// Owns one session of the RPC library, good for one connection, and the servants registered with it. It lives in a
/// `Ref`. The events fire inside `Update`, and their handlers may drop the helper. Frame thread only.
class SessionHelper final : public Object {
public:
    explicit SessionHelper(IceHandle p) : _p(p) {}
    SessionHelper(const SessionHelper&) = delete;
    SessionHelper& operator=(const SessionHelper&) = delete;
    ~SessionHelper() override { destroy(); }

    void setProperty(const std::string& key, const std::string& value);
    void loadProperty(const std::string& path);
    void init();
    void connect(const std::string& account, const std::string& passwd);
    /// No event and no push follows a forced one.
    void disconnect(bool force);
    void destroy() { disconnect(true); }

    /// Delivers all that has arrived: the events below, replies and pushes.
    void Update();

    /// Both give the proxy to send to the server.
    IceHandle addServant(Ref<ServantCallback> cb, const std::string& name);
    IceHandle addServantFacet(Ref<ServantCallback> cb, IceHandle basePrx, const std::string& facet);

    const IceHandle _p;
    /// The seconds of silence after which the router ends the session.
    int64_t sessionTimeout = 0;

    Multicast<IceHandle> OnConnected;
    Multicast<const Ref<Ice::Exception>&> OnConnectFailed;
    Multicast<> OnDisconnected;
    /// With the seconds since the router last answered.
    Multicast<const Ref<Ice::Exception>&, int32_t> OnRefreshFailed;

private:
    /// Gives the value by which the library names the servant.
    IceHandle Keep(Ref<ServantCallback> servant);

    std::vector<Ref<ServantCallback>> servants_;
};

}  // namespace tarvex::rpc
