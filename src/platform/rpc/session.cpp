#include "platform/rpc/session.h"

#include <atomic>
#include <condition_variable>
#include <future>
#include <list>
#include <mutex>

#include <Glacier2/Router.h>
#include <Ice/Ice.h>

#include "platform/rpc/handles.h"

namespace tarvex::icemanager {

using std::chrono::seconds;
using std::chrono::steady_clock;

namespace {

constexpr const char* kConnectFailed = "Ice::ConnectFailedException";
constexpr const char* kConnectionLost = "Ice::ConnectionLostException";
constexpr const char* kTimeout = "Ice::TimeoutException";
constexpr const char* kCloseTimeoutMS = "500";
/// The longest message that either side may send. The runtime's own limit of 1 MiB is less than a rich player's record.
constexpr const char* kMessageSizeMaxKB = "16384";
constexpr std::int32_t kInfo = 0, kWarning = 1, kError = 2;
constexpr seconds kShortestRefreshPeriod(1), kLongestRefreshPeriod(30);

Failure ConnectionLost() {
    return {kConnectionLost, "the connection to the router was lost"};
}

/// The nearest of the names that the client has a class for.
std::string NameOf(const Ice::Exception& exception) {
    if (dynamic_cast<const Ice::CloseConnectionException*>(&exception)) return kConnectionLost;
    if (dynamic_cast<const Ice::InvocationTimeoutException*>(&exception)) return kTimeout;
    const std::string id = exception.ice_id();
    return id.starts_with("::") ? id.substr(2) : id;
}

}  // namespace

Failure Failure::From(std::exception_ptr exception) {
    try {
        std::rethrow_exception(exception);
    } catch (const Failure& failure) {
        return failure;
    } catch (const Ice::Exception& error) {
        const bool isUser = dynamic_cast<const Ice::UserException*>(&error) != nullptr;
        const char* file = error.ice_file();
        return {NameOf(error), error.what(), file ? file : "", error.ice_line(), error.ice_stackTrace(), isUser};
    } catch (const std::exception& error) {
        return {"Ice::UnknownException", error.what()};
    } catch (...) {
        return {"Ice::UnknownException", "unknown failure"};
    }
}

/// Carries work from any thread to a session's.
class Mailbox {
public:
    using Letter = std::function<void(Session&)>;

    /// Has the session call one of its methods with copies of the arguments.
    template <class Method, class... Arguments>
    void Post(Method method, Arguments... arguments) {
        const std::lock_guard lock(mutex_);
        if (closed_) return;
        letters_.push_back([method, ... arguments = std::move(arguments)](Session& session) mutable {
            std::invoke(method, session, std::move(arguments)...);
        });
        hasLetters_ = true;
    }

    std::vector<Letter> TakeAll() {
        if (!hasLetters_) return {};
        const std::lock_guard lock(mutex_);
        hasLetters_ = false;
        return std::exchange(letters_, {});
    }

    /// Letters may hold proxies, and so the runtime, which in turn holds the mailbox.
    void Close() {
        std::unique_lock lock(mutex_);
        closed_ = true;
        lock.unlock();
        TakeAll();
    }

private:
    std::mutex mutex_;
    std::vector<Letter> letters_;
    std::atomic<bool> hasLetters_ = false;
    bool closed_ = false;
};

namespace {

class MailboxLogger final : public Ice::Logger, public std::enable_shared_from_this<MailboxLogger> {
public:
    explicit MailboxLogger(std::shared_ptr<Mailbox> mailbox) : mailbox_(std::move(mailbox)) {}

    void print(const std::string& line) override { Post(line, kInfo); }
    void trace(const std::string& category, const std::string& line) override { print(category + ": " + line); }
    void warning(const std::string& line) override { Post(line, kWarning); }
    void error(const std::string& line) override { Post(line, kError); }
    std::string getPrefix() override { return {}; }
    std::shared_ptr<Ice::Logger> cloneWithPrefix(const std::string&) override { return shared_from_this(); }

private:
    void Post(const std::string& line, std::int32_t level) {
        mailbox_->Post([line, level](Session&) {
            if (logger) logger(line.c_str(), level);
        });
    }

    std::shared_ptr<Mailbox> mailbox_;
};

}  // namespace

/// All that blocks, on a thread of its own: logging in to the router, keeping the session alive, and shutting the
/// runtime down. It outlives its session for as long as that takes.
class Link : public std::enable_shared_from_this<Link> {
public:
    enum class Ending { Leave, HangUp };

    Link(const std::shared_ptr<Ice::Properties>& properties, std::shared_ptr<Mailbox> mailbox)
        : mailbox_(std::move(mailbox)) {
        Ice::InitializationData setup;
        setup.properties = properties;
        setup.logger = std::make_shared<MailboxLogger>(mailbox_);
        runtime_ = Ice::initialize(setup);
        router_ = Ice::uncheckedCast<Glacier2::RouterPrx>(runtime_->getDefaultRouter());
        if (!router_ || router_->ice_getEndpoints().empty()) throw Failure{kConnectFailed, "no router"};
        const int timeoutMS = router_->ice_getEndpoints().front()->getInfo()->timeout;
        if (timeoutMS > 0) router_ = router_->ice_invocationTimeout(timeoutMS);
    }

    const std::shared_ptr<Ice::Communicator>& Runtime() const { return runtime_.communicator(); }
    /// Only once the session has heard that it is connected.
    std::shared_ptr<Proxy> ServantProxy(const std::string& name) const {
        return adapter_->createProxy({name, category_});
    }

    void Start(const std::string& account, const std::string& password) {
        if (std::exchange(started_, true)) return;
        // As a plain static it would be joined only after the runtime's younger statics, which the threads still use,
        // had been destroyed. A thread's own objects go before all of those.
        thread_local std::list<Thread> threads;
        threads.remove_if(
            [](const Thread& each) { return each.done.wait_for(seconds(0)) == std::future_status::ready; });
        threads.emplace_back(shared_from_this(), std::async(std::launch::async, &Link::Run, this, account, password));
    }

    void End(Ending ending) {
        const std::lock_guard lock(mutex_);
        if (!ending_) ending_ = ending;
        changed_.notify_one();
        // This also cuts short any call that the thread is waiting for.
        if (ending == Ending::HangUp && connection_) connection_->close(Ice::ConnectionClose::Forcefully);
    }

private:
    /// Nobody waits for a link's thread until the process ends.
    struct Thread {
        Thread(std::shared_ptr<Link> link, std::future<void> done) : link(std::move(link)), done(std::move(done)) {}
        ~Thread() { link->End(Ending::HangUp); }

        std::shared_ptr<Link> link;
        std::future<void> done;
    };

    /// Takes every push, and answers it at once: the server never waits for a frame.
    struct Inbox final : Ice::Blobject {
        explicit Inbox(std::shared_ptr<Mailbox> mailbox) : mailbox(std::move(mailbox)) {}

        bool ice_invoke(std::vector<Ice::Byte> arguments, std::vector<Ice::Byte>& results,
                        const Ice::Current& push) override {
            const auto answer = [&](const auto& value) {
                Ice::OutputStream stream(push.adapter->getCommunicator());
                stream.startEncapsulation(push.encoding, Ice::FormatType::DefaultFormat);
                stream.write(value);
                stream.endEncapsulation();
                stream.finished(results);
            };
            // A server may ask these of any object. The client's servants have no types: each is what it is taken for.
            if (push.operation == "ice_isA") {
                answer(true);
            } else if (push.operation == "ice_id") {
                answer(ice_id(push));
            } else if (push.operation == "ice_ids") {
                answer(ice_ids(push));
            } else if (push.operation != "ice_ping") {
                mailbox->Post(&Session::OnPush, push.id.name, push.facet, push.operation, std::move(arguments));
            }
            return true;
        }

        std::shared_ptr<Mailbox> mailbox;
    };

    void Run(const std::string& account, const std::string& password) {
        try {
            if (Dial()) KeepAlive(LogIn(account, password));
            TakeLeave();
        } catch (...) {
            mailbox_->Post(&Session::OnConnectFailed, Failure::From(std::current_exception()));
        }
        runtime_->destroy();
        const std::lock_guard lock(mutex_);
        connection_ = nullptr;
    }

    /// False as soon as the session ends. Destroying the runtime then breaks off the attempt.
    bool Dial() {
        router_->ice_getConnectionAsync([this](const auto& connection) { OnDialled(connection, nullptr); },
                                        [this](std::exception_ptr failure) { OnDialled(nullptr, failure); });
        std::unique_lock lock(mutex_);
        changed_.wait(lock, [this] { return connection_ || dialFailure_ || ending_; });
        if (dialFailure_) std::rethrow_exception(dialFailure_);
        return !ending_;
    }

    /// On any thread, and before the runtime is destroyed.
    void OnDialled(std::shared_ptr<Ice::Connection> connection, std::exception_ptr failure) {
        const std::lock_guard lock(mutex_);
        if (ending_) return;
        connection_ = std::move(connection);
        dialFailure_ = std::move(failure);
        changed_.notify_one();
    }

    /// Any other proxy would quietly connect again once the connection is closed.
    std::shared_ptr<Glacier2::RouterPrx> Router() const { return router_->ice_fixed(connection_); }

    /// Gives the router's time-out for sessions, 0 for none.
    seconds LogIn(const std::string& account, const std::string& password) {
        const auto session = Router()->createSession(account, password);
        const std::int64_t timeout = Router()->getSessionTimeout();
        OpenInbox();
        mailbox_->Post(&Session::OnConnected, session, timeout);
        connection_->setCloseCallback([mailbox = mailbox_](const auto&) { mailbox->Post(&Session::OnLinkLost); });
        return seconds(timeout);
    }

    /// By hand: an adapter that is given the router would question it over a connection that `End` cannot cut.
    void OpenInbox() {
        category_ = Router()->getCategoryForClient();
        const std::shared_ptr<Proxy> routerForServers = Router()->getServerProxy();
        if (!routerForServers) throw Failure{kConnectFailed, "the router takes no pushes"};
        adapter_ = runtime_->createObjectAdapter("");
        adapter_->setPublishedEndpoints(routerForServers->ice_getEndpoints());
        adapter_->addDefaultServant(std::make_shared<Inbox>(mailbox_), category_);
        adapter_->activate();
        connection_->setAdapter(adapter_);
    }

    /// After how long the router hangs up on a silent client, 0 for never. Nothing depends on the answer but the
    /// refresh period, so a router that has none is taken for a patient one.
    seconds IdleTimeout() const {
        try {
            return seconds(Router()->getACMTimeout());
        } catch (const Ice::Exception&) {
            return seconds(0);
        }
    }

    /// Often enough to keep the session and its connection, and to notice a silent link within twice the endpoint's
    /// time-out.
    seconds RefreshPeriod(seconds sessionTimeout) const {
        seconds period = kLongestRefreshPeriod;
        for (const seconds timeout : {sessionTimeout, IdleTimeout()}) {
            if (timeout > seconds(0)) period = std::min(period, timeout / 2);
        }
        if (const std::chrono::milliseconds patience(router_->ice_getInvocationTimeout()); patience.count() > 0) {
            period = std::min(period, std::chrono::ceil<seconds>(patience));
        }
        return std::max(period, kShortestRefreshPeriod);
    }

    void KeepAlive(seconds sessionTimeout) {
        const seconds period = RefreshPeriod(sessionTimeout);
        auto refreshed = steady_clock::now();
        while (!EndsWithin(period)) {
            try {
                Router()->refreshSession();
                refreshed = steady_clock::now();
            } catch (...) {
                const auto silence = static_cast<std::int32_t>((steady_clock::now() - refreshed) / seconds(1));
                mailbox_->Post(&Session::OnRefreshFailed, Failure::From(std::current_exception()), silence);
            }
        }
    }

    bool EndsWithin(seconds time) {
        std::unique_lock lock(mutex_);
        return changed_.wait_for(lock, time, [this] { return ending_.has_value(); });
    }

    /// `ending_` is set by now, so neither it nor `connection_` changes any more.
    void TakeLeave() {
        if (ending_ == Ending::HangUp) return;
        if (connection_) DestroySession();
        mailbox_->Post(&Session::OnDisconnected);
    }

    void DestroySession() {
        connection_->setCloseCallback(nullptr);
        try {
            Router()->destroySession();
        } catch (const Ice::Exception&) {
            // The router's usual answer is to hang up.
        }
    }

    const std::shared_ptr<Mailbox> mailbox_;
    Ice::CommunicatorHolder runtime_;
    std::shared_ptr<Glacier2::RouterPrx> router_;
    bool started_ = false;
    std::shared_ptr<Ice::ObjectAdapter> adapter_;
    std::string category_;

    std::mutex mutex_;
    std::condition_variable changed_;
    std::optional<Ending> ending_;
    std::shared_ptr<Ice::Connection> connection_;
    std::exception_ptr dialFailure_;
};

// ---- The connection ----

IceHandle Session::Create() {
    const auto session = std::make_shared<Session>();
    return session->handle_ = Handles<Session>::Add(session);
}

Session::Session() : properties_(Ice::createProperties()), mailbox_(std::make_shared<Mailbox>()) {
    // Whether to try again is the client's decision, and only the router may close an idle connection.
    properties_->setProperty("Ice.RetryIntervals", "-1");
    properties_->setProperty("Ice.ACM.Client.Timeout", "0");
    // A call can connect again just as the link ends. Closing that connection must not hold up the end of the process.
    properties_->setProperty("Ice.Override.CloseTimeout", kCloseTimeoutMS);
    properties_->setProperty("Ice.MessageSizeMax", kMessageSizeMaxKB);
}

template <class Step>
void Session::SetUp(Step step) {
    try {
        if (!setUpFailure_) step();
    } catch (...) {
        setUpFailure_ = Failure::From(std::current_exception());
    }
}

void Session::SetProperty(const std::string& key, const std::string& value) {
    SetUp([&] { properties_->setProperty(key, value); });
}

void Session::LoadProperties(const std::string& path) {
    SetUp([&] { properties_->load(path); });
}

void Session::Init() {
    if (!link_) SetUp([&] { link_ = std::make_shared<Link>(properties_, mailbox_); });
}

void Session::Connect(const std::string& account, const std::string& password) {
    Init();
    SetUp([&] { link_->Start(account, password); });
    if (setUpFailure_) mailbox_->Post(&Session::OnConnectFailed, *setUpFailure_);
}

void Session::Leave() {
    if (link_) link_->End(Link::Ending::Leave);
}

void Session::Close() {
    callbacks_ = {};
    servants_.clear();
    connected_ = false;
    mailbox_->Close();
    CancelCalls();
    Handles<Proxy>::RemoveAllOf(handle_);
    Handles<Stream>::RemoveAllOf(handle_);
    Handles<Session>::Remove(handle_);
    if (link_) link_->End(Link::Ending::HangUp);
}

void Session::Update() {
    for (const Mailbox::Letter& letter : mailbox_->TakeAll()) letter(*this);
}

void Session::OnConnected(const std::shared_ptr<Proxy>& session, std::int64_t timeoutSeconds) {
    if (!Handles<Session>::Find(handle_)) return;
    connected_ = true;
    if (callbacks_.connected) callbacks_.connected(HandleFor(session), timeoutSeconds, callbacks_.user);
}

void Session::OnConnectFailed(const Failure& failure) {
    if (callbacks_.connectFailed) callbacks_.connectFailed(Lent(failure), callbacks_.user);
}

void Session::OnDisconnected() {
    linkLost_ = true;
    if (callbacks_.disconnected) callbacks_.disconnected(callbacks_.user);
}

void Session::OnRefreshFailed(const Failure& failure, std::int32_t seconds) {
    if (callbacks_.refreshFailed) callbacks_.refreshFailed(Lent(failure), seconds, callbacks_.user);
    // Calls have no time-out of their own, so nothing else would end them on a link that has fallen silent.
    if (failure.name == kTimeout) FailAllCalls(failure);
}

void Session::OnLinkLost() {
    const bool isNews = !std::exchange(linkLost_, true);
    FailAllCalls(ConnectionLost());
    if (isNews) OnRefreshFailed(ConnectionLost(), 0);
}

void Session::FailAllCalls(const Failure& failure) {
    CancelCalls();
    for (const auto& [id, call] : std::exchange(calls_, {})) Fail(call, failure);
}

/// The client must first hear whether the request had left, even if that letter lies behind the one of the failure.
void Session::Fail(Call call, const Failure& failure) {
    if (*call.hasLeft) ReportSent(call, false);
    if (call.exception) call.exception(Lent(failure), call.user);
}

void Session::ReportSent(Call& call, bool synchronously) {
    if (const auto sent = std::exchange(call.sent, nullptr)) sent(synchronously, call.user);
}

// ---- Proxies ----

IceHandle Session::HandleFor(const std::shared_ptr<Proxy>& proxy) {
    if (!proxy || !connected_) return 0;
    IceHandle& handle = proxies_[proxy->ice_toString()];
    if (!Handles<Proxy>::Find(handle)) handle = Handles<Proxy>::Add(proxy, handle_);
    return handle;
}

IceHandle Session::Facet(const Proxy& proxy, const std::string& facet) {
    return HandleFor(proxy.ice_facet(facet));
}

IceHandle Session::ReadProxy(Stream& stream) {
    if (!connected_) throw ConnectionLost();
    const Stream::ByteView bytes = stream.Unread();
    Ice::InputStream input(link_->Runtime(), Ice::Encoding_1_1, std::pair(bytes.data(), bytes.data() + bytes.size()));
    std::shared_ptr<Proxy> proxy;
    input.read(proxy);
    stream.ReadBlob(static_cast<std::int64_t>(input.pos()));
    return HandleFor(proxy);
}

void Session::WriteProxy(Stream& stream, const std::shared_ptr<Proxy>& proxy) {
    Ice::OutputStream output(link_->Runtime(), Ice::Encoding_1_1);
    output.write(proxy);
    const auto [begin, end] = output.finished();
    stream.WriteBlob({begin, end});
}

// ---- Calls ----

IceHandle Session::BeginInvoke(Proxy& proxy, const std::string& operation, const Stream& request, Call call) {
    if (!request.IsRequest()) return 0;
    const IceHandle id = NextHandle();
    const auto mailbox = mailbox_;
    const auto hasLeft = call.hasLeft = std::make_shared<std::atomic<bool>>(false);
    if (linkLost_) {
        mailbox->Post(&Session::OnLinkLost);
    } else {
        const std::pair arguments(request.Bytes().data(), request.Bytes().data() + request.Bytes().size());
        call.cancel = proxy.ice_invokeAsync(
            operation, Ice::OperationMode::Normal, arguments,
            [=](bool ok, std::pair<const Ice::Byte*, const Ice::Byte*> results) {
                mailbox->Post(&Session::OnReply, id, ok, std::vector(results.first, results.second));
            },
            [=](std::exception_ptr error) { mailbox->Post(&Session::OnCallFailed, id, Failure::From(error)); },
            [=](bool synchronously) {
                *hasLeft = true;
                mailbox->Post(&Session::OnSent, id, synchronously);
            });
    }
    calls_.emplace(id, std::move(call));
    return id;
}

std::optional<Session::Call> Session::TakeCall(IceHandle id) {
    const auto entry = calls_.extract(id);
    return entry ? std::optional(entry.mapped()) : std::nullopt;
}

/// A runtime that is destroyed before a call has left may keep that call, and so itself, for good.
void Session::CancelCalls() {
    for (const auto& [id, call] : calls_) {
        try {
            if (call.cancel) call.cancel();
        } catch (const Ice::CommunicatorDestroyedException&) {
            // The link has taken its leave. The call is let go of all the same.
        }
    }
}

void Session::OnSent(IceHandle id, bool synchronously) {
    const auto found = calls_.find(id);
    if (found != calls_.end()) ReportSent(found->second, synchronously);
}

void Session::OnReply(IceHandle id, bool ok, std::vector<std::uint8_t> results) {
    const auto call = TakeCall(id);
    if (call && call->response) call->response(ok, Lent(Stream::Unwrap(handle_, std::move(results))), call->user);
}

void Session::OnCallFailed(IceHandle id, const Failure& failure) {
    if (failure.name == kConnectionLost) return OnLinkLost();
    if (const auto call = TakeCall(id)) Fail(*call, failure);
}

// ---- Pushes ----

IceHandle Session::AddServant(const Servant& servant, const std::string& name) {
    return connected_ ? Serve(servant, link_->ServantProxy(name)) : 0;
}

IceHandle Session::AddServantFacet(const Servant& servant, const Proxy& base, const std::string& facet) {
    return Serve(servant, base.ice_facet(facet));
}

IceHandle Session::Serve(const Servant& servant, const std::shared_ptr<Proxy>& proxy) {
    servants_[{proxy->ice_getIdentity().name, proxy->ice_getFacet()}] = servant;
    return HandleFor(proxy);
}

void Session::OnPush(const std::string& name, const std::string& facet, const std::string& operation,
                     std::vector<std::uint8_t> arguments) {
    const auto found = servants_.find({name, facet});
    const Servant servant = found == servants_.end() ? Servant{} : found->second;
    const Lent stream(Stream::Unwrap(handle_, std::move(arguments)));
    const bool handled = servant.dispatcher && servant.dispatcher(operation.c_str(), stream, servant.user) == 0;
    if (!handled && logger) logger(("The push " + operation + " was not handled").c_str(), kWarning);
}

}  // namespace tarvex::icemanager
