/*
 * Starts calls on server objects and brings their outcome back to the right listener.
 * `beginInvoke` files the listener under a fresh number and hands that number to the library,
 * which passes it to the callbacks. The static callbacks use it to find the listener again. The
 * notice that a call was sent leaves the entry in place, while a reply or a failure removes it.
 */
#include "net/ice/object_prx.h"

#include <map>

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/util/singleton.h"
#include "net/ice/ice_dll.h"
#include "net/ice/output_stream.h"

namespace tarvex::Ice {

namespace {

/// The listeners of the calls under way, under the numbers by which the library knows them.
class Listeners {
public:
    static Listeners& Instance() { return Singleton<Listeners>::Get(); }

    IceHandle Add(Weak<InvocationListener> listener) {
        // A call that was cut off gets no callback to remove it, so each new call sweeps out the
        // dead listeners. With entries 1 and 2, of which 1 has expired, the new one becomes 3:
        // freed numbers are not given out again.
        std::erase_if(listeners_, [](const auto& entry) { return entry.second.expired(); });
        listeners_.emplace(++lastKey_, std::move(listener));
        return lastKey_;
    }

    Ref<InvocationListener> Find(IceHandle key) const {
        const auto found = listeners_.find(key);
        return found == listeners_.end() ? nullptr : found->second.Lock();
    }

    Ref<InvocationListener> Take(IceHandle key) {
        Ref<InvocationListener> listener = Find(key);
        listeners_.erase(key);
        return listener;
    }

private:
    std::map<IceHandle, Weak<InvocationListener>> listeners_;
    IceHandle lastKey_ = 0;
};

}  // namespace

Ref<ObjectPrx> ObjectPrx::ice_facet(const std::string& facetname) const {
    return MakeRef<ObjectPrx>(IceDll::Proxy_iceFacet(_p, facetname.c_str()));
}

IceHandle ObjectPrx::beginInvoke(const std::string& operation, const OutputStream& stream,
                                 Weak<InvocationListener> task) const {
    // Filed first, so that a callback made from inside `Proxy_beginInvoke` already finds it. The
    // handle returned below is the library's, not this key.
    const IceHandle key = Listeners::Instance().Add(std::move(task));
    return IceDll::Proxy_beginInvoke(_p, operation.c_str(), stream._p, &_onResponse, &_onException, &_onSend, key);
}

void ObjectPrx::_onResponse(IceFlag ok, IceHandle stream, IceHandle handle) {
    // The entry is gone before the listener hears of it, so its handler may start another call,
    // which changes the map.
    if (const auto task = Listeners::Instance().Take(handle)) {
        CatchAndLog("Handling a reply", [&] { task->onResponse(ok != 0, stream); });
    }
}

void ObjectPrx::_onException(IceHandle exp, IceHandle handle) {
    if (const auto task = Listeners::Instance().Take(handle)) {
        CatchAndLog("Handling a failed call", [&] { task->onException(exp); });
    }
}

void ObjectPrx::_onSend(IceFlag sync, IceHandle handle) {
    if (const auto task = Listeners::Instance().Find(handle)) {
        // The library says whether the call was sent synchronously, and the listener wants the
        // opposite.
        CatchAndLog("Noting a sent call", [&] { task->onSend(sync == 0); });
    }
}

void ObjectPrx::Describe() {
    using T = ObjectPrx;
    Class<T>("Ice.ObjectPrx").Constructor<IceHandle>().Field("_p", &T::_p).Method("ice_facet", &T::ice_facet);
}

}  // namespace tarvex::Ice
