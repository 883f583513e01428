#pragma once

#include <string>

#include "core/reflection/object.h"
#include "platform/rpc/ice_manager.h"

namespace tarvex::Ice {

class OutputStream;

/// Hears how a call goes. The handles last as long as the callback.
class InvocationListener {
public:
    virtual void onSend(bool async) = 0;
    virtual void onResponse(bool ok, IceHandle stream) = 0;
    virtual void onException(IceHandle exp) = 0;

protected:
    ~InvocationListener() = default;
};

/// An object on the server. It is of use only for as long as the session that it came from. Frame thread only.
class ObjectPrx final : public Object {
public:
    static void Describe();

    explicit ObjectPrx(IceHandle p) : _p(p) {}

    Ref<ObjectPrx> ice_facet(const std::string& facetname) const;

    /// Sends a request whose encapsulation is closed; 0 when the call was not started. A call that is cut off by
    /// disconnecting never ends, so it does not keep its listener alive.
    IceHandle beginInvoke(const std::string& operation, const OutputStream& stream,
                          Weak<InvocationListener> task) const;

    IceHandle _p;

private:
    static void _onResponse(IceFlag ok, IceHandle stream, IceHandle handle);
    static void _onException(IceHandle exp, IceHandle handle);
    static void _onSend(IceFlag sync, IceHandle handle);
};

}  // namespace tarvex::Ice
