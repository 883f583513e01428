/*
 * Runs the game session against a local server and router, and follows it through login, calls,
 * pushes, refusals, lost connections and logout. The session advances by frames, so tests queue
 * work and then run frames until a state, a dialog or a reply appears. The host object records the
 * toasts, dialogs and screens that a player would see, and a script table named Listener takes the
 * scripts' part in loading. The last fixture tests count threads and descriptors to see that
 * closed connections leave nothing behind.
 */
#include <filesystem>
#include <thread>

#include "app/project_system.h"
#include "core/log/mistake.h"
#include "game/protocol/role_records.h"
#include "game/session/servant.h"
#include "game/session/session_helper.h"
#include "net/ice/ice_dll.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/waits.h"
#include "session_fixture.h"
#include "support/tcp_peer.h"

namespace tarvex::rpc {

namespace {

using State = GameSession::State;
using testing::ElementsAre;
using testing::IsEmpty;

// Keeps each report of the loading in order. Tests that log in several times empty the failures
// after each round.
struct LoadingScreen : LoadingProgress {
    void UpdateProgress(float progress, const std::string&) override { steps.push_back(progress); }
    void OnException(const std::string& tips) override { failures.push_back(tips); }

    std::vector<float> steps;
    std::vector<std::string> failures;
};

// Linux lists one entry for each thread of the process here.
std::ptrdiff_t CountThreads() {
    return std::ranges::distance(std::filesystem::directory_iterator("/proc/self/task"));
}

// Listing the folder opens a descriptor of its own, which is counted too. It is there in each
// count, so two counts can still be compared.
std::ptrdiff_t CountDescriptors() {
    return std::ranges::distance(std::filesystem::directory_iterator("/proc/self/fd"));
}

TEST_F(Session, LogsInCallsAndReceivesPushesOnTheFrameThread) {
    // Each change is written down as old>new, so the comparison below finds skipped or repeated
    // states as well as a wrong order.
    Lua("States = ''; function Listener.OnStateChange(new, old) States = States .. old .. '>' .. new .. ' ' end");
    const auto screen = MakeRef<LoadingScreen>();
    LogIn(screen);
    EXPECT_EQ(Lua("return States").ToString(), "0>1 1>2 2>3 3>4 ");
    EXPECT_THAT(screen->steps, ElementsAre(0, 0.2f, 0.4f, 1));
    EXPECT_EQ(session.getSessionTimeout(), 60);

    // Longer than the runtime's own limit.
    const std::string text = "关羽" + std::string(3 << 20, 'x');
    // Queued without waiting, so that the wait indicator can be seen while the call is still open.
    const auto echo = Queue(Probe("echo", {text}));
    EXPECT_EQ(host->WaitIndicators(), 1);
    Finish(Probe("pushTips", {"", "hello"}));
    // The echo was queued before the push was asked for, so it has been answered by the time that
    // the later call is finished.
    EXPECT_EQ(echo->status, AsyncTask::Status::Response);
    EXPECT_THAT(replies, ElementsAre(text));
    EXPECT_THAT(As<RoleHost>(host)->servant->pushes, ElementsAre("showTips hello"));
    ExpectNothingLeft();
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Session, KeepsTheConnectionOfAnIdlePlayerAtARouterThatHangsUpOnSilentClients) {
    // The variable is set just while the server restarts, so that the router gets the short limit
    // and the client does not.
    setenv("ICE_CONFIG", folder.Write("router.config", "Glacier2.Client.ACM.Timeout=4").c_str(), true);
    RestartServer();
    unsetenv("ICE_CONFIG");
    LogInThroughRelay();
    // The player makes no calls here, so three more answers can only belong to what the session
    // sends to stay connected. The wait also ends when the session drops, and the check below then
    // reports it at once.
    RunUntil(
        [&, before = relay->Answers()] { return relay->Answers() >= before + 3 || session.state() != State::Loaded; });
    EXPECT_EQ(session.state(), State::Loaded);
}

TEST_F(Session, AScriptThatTakesAnEventSilencesOnlyOtherScripts) {
    std::string heard;
    session.OnNewDay.Add([&] { heard += "day "; });
    session.OnJumpToVIP.Add([&] { heard += "shop "; });
    session.onStateChange.Add([&](State) { heard += "state"; });
    // Assigning a function to an event from a script replaces what scripts had put there. The
    // handlers added from C++ have to stay.
    Lua("for _, event in ipairs {'OnNewDay', 'OnJumpToVIP', 'onStateChange'} do "
        "GameSession.Instance[event] = function() end end");
    session.OnNewDay();
    session.OnJumpToVIP();
    session.onStateChange(State::Loaded);
    EXPECT_EQ(heard, "day shop state");
}

TEST_F(Session, TellsOfARefusedTokenAsSuitsTheScreen) {
    session.token = "forged";
    // On the login screen a toast is enough. On any other screen the player must be asked to log
    // in again, which the second half checks with a call that fails for the same reason.
    host->screen = "StateLogin";
    session.connect();
    RunUntilState(State::Disconnected);
    EXPECT_THAT(host->toasts, ElementsAre("nettips_connect_denied"));
    EXPECT_TRUE(host->loginCleared);
    // A refused token must not turn up in the log either.
    EXPECT_FALSE(log.Contains("forged"));

    host->screen = "StateMainMenu";
    const auto task = Queue(Probe("echo", {"x"}));
    EXPECT_EQ(AwaitDialog().text, "nettips_require_relogin");
    EXPECT_EQ(task->status, AsyncTask::Status::Exception);
    host->Answer(true);
    EXPECT_EQ(host->screen, "StateLogin");
    ExpectNothingLeft();
}

TEST_F(Session, AcceptsOnlyAHostAsTheServersAddress) {
    ServerInfo info(1, "", 1);
    info.Port = 9;
    info.IP = "game-1.example.org";
    // Compression adds -z. An IPv6 address is quoted, because a bare colon separates endpoints in
    // this notation.
    EXPECT_EQ(info.RouterEndpoint(8000, true), "Glacier2/router:tcp -p 9 -h game-1.example.org -t 8000 -z");
    info.IP = "::1";
    EXPECT_EQ(info.RouterEndpoint(15000, false), "Glacier2/router:tcp -p 9 -h \"::1\" -t 15000");

    // The address becomes part of an endpoint text, where a space, a colon or a leading dash has a
    // meaning. Each of these must fail within connect, before the router is tried.
    for (const char* address : {"", "-z", "127.0.0.1 -p 1", "a:tcp", "a@b"}) {
        session.server->IP = address;
        session.connect();
        EXPECT_EQ(session.state(), State::Disconnected) << address;
        EXPECT_EQ(AwaitDialog().text, "nettips_connect_fail");
        host->Answer(false);
    }
}

TEST_F(Session, LetsThePropertyFileOverrideTheRouter) {
    File::WriteAllText(app::ProjectSystem::StorageDir() + "/ice.config",
                       fmt::format("Ice.Default.Router=Glacier2/router:tcp -h 127.0.0.1 -p {}", server.RouterPort()));
    // Nothing is expected to answer at port 1, so the login can succeed only through the port
    // given in the file.
    session.server->Port = 1;
    LogIn();
    EXPECT_EQ(session.state(), State::Loaded);
}

TEST_F(Session, StaysLoadingWhenTheScriptsFail) {
    const auto screen = MakeRef<LoadingScreen>();
    // The scripts can fail by reporting it, by an error in InitSession, or by an error in the
    // later SessionInit. Each must reach the loading screen with its reason and leave the session
    // short of Loaded.
    for (const char* fault : {"function Listener.InitSession(s, progress, fail) fail('no luck') end",
                              "function Listener.InitSession() error('no luck') end",
                              "function Listener.SessionInit() error('no luck') end"}) {
        Lua(fault);
        LogIn(screen);
        EXPECT_EQ(session.state(), State::Loading);
        // Taking the list away leaves it empty, so each round sees its own failure alone.
        EXPECT_THAT(std::exchange(screen->failures, {}), ElementsAre(testing::HasSubstr("no luck")));
    }
}

TEST_F(Session, LetsTheScriptsAskTheServerForWhatTheyLoad) {
    // The loading ends when the reply calls progress with 1, so a login that reaches Loaded proves
    // that scripts can make calls before loading is complete.
    Lua(R"(function Listener.InitSession(session, progress)
        local function request()
            local copy = session:GetFacetProxy(session.role, 'copy')
            return session:Invoke(copy, 'getBigCopyView', session:createOutStream())
        end
        session:luaQueueCall(request, function() progress(1, '') end, nil, false)
    end)");
    LogIn();
    EXPECT_EQ(session.state(), State::Loaded);
    EXPECT_EQ(log.Count("DequeueAndRun"), 2) << "Not in each frame until the answer comes";
}

TEST_F(Session, DoesNotWaitForScriptsWhoseCallHasFailedUnheard) {
    Lua(kAsk);
    const auto screen = MakeRef<LoadingScreen>();
    // In these cases no call is left that could still report progress. They cover an error in the
    // reply's handler, a refusal without a failure handler, a request function that fails or
    // returns nothing, and a failure handler that just passes the failure on.
    const std::pair<const char*, const char*> faults[] = {
        {"Ask('echo', function() error('a mistake') end)", "a mistake"},
        {"Ask('raise', function() end)", "不行"},
        {"GameSession.Instance:luaQueueCall(function() error('no request') end, function() end, nil, false)",
         "no request"},
        {"GameSession.Instance:luaQueueCall(function() end, function() end, nil, false)", "A required object"},
        {"Ask('raise', function() end, function(failure) GameSession.Instance:onSessionException(failure) end)",
         "不行"},
    };
    for (const auto& [fault, reason] : faults) {
        // The scripts hold on to progress in a global, which must not count as a reason to go on
        // waiting.
        Lua(fmt::format("function Listener.InitSession(session, progress) Kept = progress {} end", fault));
        LogIn(screen);
        EXPECT_EQ(session.state(), State::Loading) << fault;
        EXPECT_THAT(std::exchange(screen->failures, {}), ElementsAre(testing::HasSubstr(reason))) << fault;
    }

    // What the scripts can do without, or have heard of, is no reason to end.
    for (const char* sound :
         {"Ask('raise', function() end) Ask('echo', function() progress(1, '') end)",
          "Ask('raise', function() end, function() progress(1, '') end)",
          "Ask('raise', function() end, function(e) session:onSessionException(e) progress(1, '') end)"}) {
        Lua(fmt::format("function Listener.InitSession(session, progress) {} end", sound));
        LogIn(screen);
        EXPECT_EQ(session.state(), State::Loaded) << sound;
    }
}

TEST_F(Session, ACallLeavesTheLastScriptErrorToWhoeverWaitsForScripts) {
    LogIn();
    // Stands for an error that someone else is still waiting to see. A call that succeeds must not
    // wipe it out.
    LastScriptError() = "a mistake";
    Finish(Probe("echo", {"x"}));
    EXPECT_EQ(LastScriptError(), "a mistake");
    // As a battle does that begins with the reply.
    const auto task = Probe("echo", {"x"});
    // Clearing the error within the reply is deliberate, so the call must not put the old value
    // back afterwards.
    task->eventResponse = [](Ice::BasicStream&) { LastScriptError().clear(); };
    Finish(task);
    EXPECT_EQ(LastScriptError(), "");
}

/// Stands for a tap: scripts hear of it through an event.
Routine RaiseEventLater(GameSession& session) {
    co_await engine::WaitSeconds(5);
    session.OnJumpToVIP();
}

TEST_F(Session, WaitsForScriptsAsLongAsAnythingIsLeftThatCouldFinishTheLogin) {
    Lua(kAsk);
    // A repeating timer from before the login runs all the while. It must not count as something
    // that could finish the loading, or the cases that stop halfway would never be given up.
    Lua("Timers.Every(0.1, function() end)");
    const auto screen = MakeRef<LoadingScreen>();
    const auto logIn = [&](const char* scripts) {
        Lua(fmt::format("function Listener.InitSession(session, progress, fail) {} end", scripts));
        LogIn(screen);
        return std::exchange(screen->failures, {});
    };
    // The errors stand before the call to progress, so that call is never reached. Where nothing
    // fails but nothing is left to run either, as after progress(0.5), the session itself says
    // that onProgress must be called.
    const std::pair<const char*, const char*> faults[] = {
        {"Routines.Start(function() Routines.Wait(1) error('in a routine') progress(1, '') end)", "in a routine"},
        {"Timers.After(1, function() error('in a timer') progress(1, '') end)", "in a timer"},
        {"Ask('echo', function() Routines.Start(function() Routines.Wait(1) error('after a reply') fail('') end) end)",
         "after a reply"},
        {"Ask('echo', function(reply) if not reply then progress(1, '') end end)", "must call onProgress"},
        {"progress(0.5, '')", "must call onProgress"},
        {"Timers.After(5, function() fail('no luck') end)", "no luck"},
    };
    for (const auto& [fault, reason] : faults) {
        EXPECT_THAT(logIn(fault), ElementsAre(testing::HasSubstr(reason))) << fault;
        EXPECT_EQ(session.state(), State::Loading) << fault;
    }

    // Each of these finishes late: by a timer, a routine, a call made from a timer, an event, or
    // in steps. The repeating timer reports 1/5, 2/5 and so on, and reaches 1 in its fifth round.
    for (const char* sound : {
             "Timers.After(5, function() progress(1, '') end)",
             "Routines.Start(function() Routines.Wait(5) progress(1, '') end)",
             "Timers.After(5, function() Ask('echo', function() progress(1, '') end) end)",
             "session.OnJumpToVIP = function() progress(1, '') end",
             "local rounds = 0 Timers.Every(1, function() rounds = rounds + 1 progress(rounds / 5, '') end)",
             "Kept = progress Timers.After(5, function() Kept(1, '') end)",
         }) {
        // The event is raised in every round, though just one of the scripts listens for it.
        session.StartRoutine(RaiseEventLater(session));
        // The error after one second is not the end, because something else can still finish the
        // loading.
        EXPECT_THAT(logIn(fmt::format("Timers.After(1, function() error('of no weight') end) {}", sound).c_str()),
                    IsEmpty())
            << sound;
        EXPECT_EQ(session.state(), State::Loaded) << sound;
    }
}

TEST_F(Session, RepeatsAFailedCallOfTheLoadingScriptsOnlyWhenThePlayerAgrees) {
    Lua(kAsk);
    Lua(R"(function Listener.InitSession(session)
        Ask('raise', function() end, function(failure) session:onSessionException(failure) end, 'a bug')
    end
    GameSession.Instance:SetLuaListener(Listener))");
    session.connect();
    // The login is taken step by step, since here it stops at a question and does not reach
    // Loaded.
    RunUntilState(State::Connected);
    session.StartRoutine(session.initSession(nullptr));
    AwaitDialog();
    const auto failures = [&] { return log.Count("IceException"); };
    // The question stays unanswered for 20 frames, and the count must remain 1, since a retry
    // without consent would raise it.
    RunFrames(20);
    EXPECT_EQ(failures(), 1);
    host->Answer(true);
    RunUntil([&] { return failures() == 2; });
    // Declining gives up the loading and leads back to the login screen.
    host->Answer(false);
    EXPECT_EQ(host->screen, "StateLogin");
}

TEST_F(Session, ReactsToEachRefusal) {
    LogIn();
    // An empty toast or question means that nothing of the kind may appear. NotEnoughException has
    // neither, and is seen in the log alone.
    const struct {
        const char* raised;
        const char* toast;
        const char* question;
    } cases[] = {{"NoteException", "不行", ""},
                 {"NotEnoughMoneyException", "", "r_ask_gold2money"},
                 {"NotEnoughYuanBaoException", "", "r_ask_charge"},
                 {"NotEnoughException", "", ""},
                 {"NoFactionException", "nettips_exp", ""},
                 {"NoGroupException", "nettips_exp", ""},
                 {"StrangeException", "nettips_exp", ""}};
    for (const auto& c : cases) {
        Finish(Probe("raise", {c.raised}));
        // Joining the toasts makes an unexpected second one show up as a difference.
        EXPECT_EQ(Join(std::exchange(host->toasts, {}), "|"), c.toast) << c.raised;
        EXPECT_EQ(host->OpenDialog() ? host->OpenDialog()->text : "", c.question) << c.raised;
        EXPECT_TRUE(log.Contains(std::string("Protocol::") + c.raised) ||
                    log.Contains(std::string("] com.Tarvex.Protocol.") + c.raised));
        // An open question would otherwise be taken for that of the next case.
        if (host->OpenDialog()) host->Answer(false);
    }
    // StrangeException is the one name here that the client does not know. All the others must
    // arrive as their own types.
    EXPECT_EQ(log.Count("IceException [UnknownUserException]"), 1);
    EXPECT_TRUE(log.Contains("Protocol::NoteException, raise: 不行"));

    Finish(Probe("fly"));
    EXPECT_THAT(host->toasts, ElementsAre("The local server does not offer fly."));

    // The scripts' VIP data is stubbed, because agreeing to the question opens StateVIP and sets a
    // flag there.
    Lua("DataManager = {vip = {}}");
    Finish(Probe("raise", {"NotEnoughYuanBaoException"}));
    host->Answer(true);
    EXPECT_EQ(host->screen, "StateVIP");
    EXPECT_TRUE(Lua("return DataManager.vip.vipNoneState").Boolean());
    ExpectNothingLeft();
}

TEST_F(Session, TakesLeaveOfTheRouterUnlessForcedToHangUp) {
    const auto helper = MakeRef<SessionHelper>(IceDll::Session_create());
    std::vector<std::string> events;
    // The helper is told to disconnect from within its own connected handler, so it has to bear
    // being closed during a callback.
    helper->OnConnected.Add([&](IceHandle) { events.push_back("connected"), helper->disconnect(false); });
    helper->OnDisconnected.Add([&] { events.push_back("disconnected"); });
    helper->OnConnectFailed.Add([&](const auto& e) { events.push_back(e->ice_name()); });
    helper->OnRefreshFailed.Add([&](const auto& e, int32_t) { events.push_back(e->ice_name()); });
    helper->setProperty("Ice.Default.Router", session.server->RouterEndpoint(60'000, false));
    helper->init();
    helper->connect(session.uid, session.token);
    // No session drives this helper, so its Update is called here in each frame; without that no
    // event would be delivered.
    RunUntil([&] { return helper->Update(), events.size() >= 2; });
    // A deliberate leave gives these two events and no failure.
    EXPECT_THAT(events, ElementsAre("connected", "disconnected"));
}

TEST_F(Session, LetsScriptsUseNilForAMissingTextOrSequence) {
    // The size is read through a second stream object on the same handle, and before Dispose,
    // after which the handle can no longer be used.
    const Value bytes = Lua(fmt::format(R"(
        local handle = {}
        local out, movie = Ice.OutputStream(handle), com.Tarvex.Protocol.FightMovieView()
        movie.soloMovie, movie.fightMovie = nil, nil
        com.Tarvex.Protocol.ItemView().id = nil
        out:writeObject(movie)
        out:writeString(nil)
        out:writeStringSeq(nil)
        out:writeSeq(nil)
        local size = Ice.BasicStream(handle):size()
        out:Dispose(true)
        return size)",
                                        IceDll::OutStream_create(0)));
    EXPECT_EQ(bytes.ToString(), "14");
}

TEST_F(Session, HandsAReplyThatDoesNotFitToTheFailureStep) {
    LogIn();
    std::string failure;
    const auto task = Probe("echo", {"not a hero"});
    // The reply is a text and is read as an object. The error arises in the response step, and
    // must go to the task's failure step instead of escaping into the frame.
    task->eventResponse = [](Ice::BasicStream& in) { in.readObject<protocol::HeroView>(); };
    task->eventException = [&](const Ref<Ice::Exception>& e) { failure = session.GetExceptionTips(e); };
    Finish(task);
    EXPECT_EQ(failure, "nettips_exp_protocol");
    ExpectNothingLeft();
}

TEST_F(Session, EndsCallsThatCanNeverBeAnswered) {
    LogIn();
    // A proxy of the first connection, kept for the stale call at the end, when later logins have
    // replaced that connection.
    const Ref<Ice::ObjectPrx> oldRole = session.role;
    for (const bool forGood : {true, false}) {
        int failures = 0;
        const auto forgotten = Probe("note", {forGood ? "hold a" : "hold b"});
        forgotten->eventException = [&](const auto&) { ++failures; };
        Queue(forgotten);
        // Both ways end the old connection with the call still open. A logout drops the call
        // silently, while a new connect reports it as failed, once.
        forGood ? session.disconnect() : session.connect();
        EXPECT_TRUE(forgotten->IsCompleted());
        EXPECT_EQ(failures, forGood ? 0 : 1) << "After a logout nobody is left to hear of it";
        ExpectNothingLeft();
        // The next round, and the stale call after the loop, need a live session again.
        LogIn();
    }

    bool failed = false;
    const auto stale = Probe("echo");
    stale->prepare = [&](Ice::OutputStream&) { return oldRole; };
    stale->eventException = [&](const auto&) { failed = true; };
    Queue(stale);
    // The failure is known as soon as Queue returns, with no answer from the server to wait for.
    EXPECT_TRUE(failed);
    ExpectNothingLeft();
}

TEST_F(Session, ClosesWhenTheServerSaysSo) {
    LogIn();
    Queue(Probe("kick", {"Logged in elsewhere"}));
    EXPECT_EQ(AwaitDialog().text, "Logged in elsewhere");
    // The dialog disappears without an answer, so the session is still closed and the next call
    // must bring the same reason back.
    host->CloseDialogs();
    Queue(Probe("echo"));
    EXPECT_EQ(AwaitDialog().text, "Logged in elsewhere") << "Also when a change of screens has taken it away";
    EXPECT_EQ(session.state(), State::Disconnected);
    host->Answer(true);
    EXPECT_EQ(host->screen, "StateLogin");
    session.disconnect();  // As that screen does.
    ExpectNothingLeft();
}

/// Another client of the same player. It moves on without a frame of the session's own.
class OtherClient {
public:
    explicit OtherClient(const test::LocalServer& server) {
        // Once connected, it registers a callback object of its own with the server, as a game
        // client does, and counts as in after that request is sent. The handlers capture this, so
        // the object must stay where it was built.
        client_->OnConnected.Add([this](IceHandle connected) {
            Ice::OutputStream request(IceDll::OutStream_create(client_->_p));
            request.startEncapsulation();
            request.writeProxy(client_->addServant(MakeRef<GameSessionCallbackI>(), "game"));
            request.endEncapsulation();
            Ice::ObjectPrx(connected).beginInvoke("setCallback", request, {});
            isIn_ = true;
        });
        client_->OnDisconnected.Add([this] { isIn_ = false; });
        ServerInfo router(1, "Local", 1);
        router.IP = "127.0.0.1";
        router.Port = server.RouterPort();
        client_->setProperty("Ice.Default.Router", router.RouterEndpoint(60'000, false));
        client_->init();
        const test::LocalServer::Credentials player = server.LogIn();
        client_->connect(player.account, player.token);
    }

    // Each call also advances the client, so it gets no further unless someone keeps asking.
    bool IsIn() { return client_->Update(), isIn_; }

private:
    const Ref<SessionHelper> client_ = MakeRef<SessionHelper>(IceDll::Session_create());
    bool isIn_ = false;
};

TEST_F(Session, ClosesWhenTheSamePlayerLogsInFromAnotherClient) {
    LogIn();
    OtherClient other(server);
    // IsIn stands first because it drives the other client. Behind the dialog it would not be
    // called until the dialog opened, which needs that client to be in.
    RunUntil([&] { return other.IsIn() && host->OpenDialog(); });
    EXPECT_EQ(host->OpenDialog()->text, "You have logged in elsewhere.");
    EXPECT_EQ(session.state(), State::Disconnected);
}

TEST_F(Session, DoesNotComeBackFromASleepDuringWhichThePlayerHasLoggedInElsewhere) {
    LogInThroughRelay();
    // No frame of the session runs from the cut until the other client is in, so the session
    // learns of both at once, as after a sleep.
    relay->Cut();
    OtherClient other(server);
    while (!other.IsIn()) std::this_thread::yield();

    EXPECT_EQ(AwaitDialog().text, "nettips_require_relogin");
    // Had the session reconnected, it would have pushed the other client out.
    EXPECT_TRUE(other.IsIn());
}

TEST_F(Session, LetsScriptsCallAndServe) {
    LogIn();
    // The script wraps queued calls in one helper and serves a facet named mail itself. The first
    // push makes that servant fail and the second must still arrive. The last reply keeps its
    // stream and the raw handle in globals for the checks below.
    Lua(R"(
        local session = GameSession.Instance
        Heard = {}
        local function call(facet, operation, arguments, onReply)
            session:luaQueueCall(function()
                local stream = session:createOutStream()
                for _, text in ipairs(arguments) do stream:writeString(text) end
                return session:Invoke(session:GetFacetProxy(session.role, facet), operation, stream)
            end, onReply, function(e) table.insert(Heard, e.reason) end, true)
        end
        session:AddCallbackFacet('mail', function(operation, stream)
            local text = stream:readString()
            assert(text ~= 'bad', 'a script fails')
            table.insert(Heard, operation .. ' ' .. text)
        end)
        call('probe', 'pushTips', {'mail', 'bad'}, function() end)
        call('probe', 'pushTips', {'mail', 'good'}, function() end)
        call('probe', 'raise', {'NoteException'})
        call('', 'getRoleViewList', {}, function(stream)
            local role = com.Tarvex.Protocol.RoleView()
            stream:readSize()
            role:__read(stream)
            table.insert(Heard, role.name)
            Kept, KeptHandle = stream, stream._p
        end))");
    // The call that sets Kept was queued last, so the entries of the earlier ones are in Heard by
    // then.
    RunUntil([&] { return !Lua("return Kept").IsNull(); });
    EXPECT_EQ(Lua("return table.concat(Heard, '|')").ToString(), "showTips good|不行|Liu Bei");
    EXPECT_TRUE(log.Contains("a script fails"));
    // A reply's stream ends with its handler. Reading it later must raise an error, through the
    // kept object as well as through a new one on the same handle.
    EXPECT_THROW(Lua("Kept:readInt()"), Exception);
    EXPECT_THROW(Lua("Ice.BasicStream(KeptHandle):readInt()"), Exception);
    // The first function has to return a started request, and the number 5 is refused at once.
    EXPECT_THROW(Lua("GameSession.Instance:luaQueueCall(function() return 5 end, nil, nil, true)"), Exception);
    ExpectNothingLeft();
}

TEST_F(Session, LeavesNoThreadOrDescriptorBehindInAHundredConnections) {
    std::thread([] {}).join();  // With the first thread, ThreadSanitizer starts one of its own, which stays.
    const auto threads = CountThreads();
    // At its first login the runtime opens the system's source of chance, which it keeps until the process ends.
    LogIn();
    session.disconnect();
    // The threads end in the background after disconnect, so the count is waited for. Descriptors
    // are counted after that, when no ending thread still holds one.
    RunUntil([&] { return CountThreads() <= threads; });
    const auto descriptors = CountDescriptors();

    for (int round = 0; round < 100; ++round) {
        // Every other one is given up half way, each a little later than the last.
        round % 2 ? LogIn() : session.connect();
        // The pause grows from 0 to 9.9 ms over the rounds, so disconnect meets the connection at
        // many different stages.
        std::this_thread::sleep_for(std::chrono::microseconds(100) * round);
        session.disconnect();
    }
    RunUntil([&] { return CountThreads() <= threads && CountDescriptors() <= descriptors; });
}

// The process waits for these threads before it ends.
TEST_F(Session, EndsItsThreadsWithoutWaitingForARouterThatFellSilentAtAnyStepOfTheLogin) {
    // An hour, given in milliseconds, so that no timeout can end the threads in place of
    // disconnect.
    Lua("SocketTimeout = 3600000; GameSession.Instance:SetLuaListener(Listener)");
    bool loaded = false;
    // The router answers once more in each round before it falls silent, until the login gets
    // through. This covers each step without knowing how many there are.
    for (int answers = 0; !loaded; ++answers) {
        SCOPED_TRACE(answers);
        session.server->Port = relay.emplace(server.RouterPort()).Port();
        relay->FallSilent(answers);
        // Counted after the relay has started, so that threads of its own belong to the starting
        // count.
        const auto threads = CountThreads();

        session.connect();
        RunUntil([&] {
            if (session.state() == State::Connected) session.StartRoutine(session.initSession(nullptr));
            loaded = session.state() == State::Loaded;
            // A swallowed answer means that the client is now waiting for something that will not
            // come, which is the moment to disconnect.
            return loaded || relay->HasSwallowedAnAnswer();
        });
        session.disconnect();
        RunUntil([&] { return CountThreads() <= threads; });
    }
}

TEST_F(Session, EndsItsThreadsWithoutWaitingForAConnectionThatTheRuntimeMadeByItself) {
    Lua("SocketTimeout = 3600000");
    session.server->Port = relay.emplace(server.RouterPort()).Port();
    const auto threads = CountThreads();
    LogIn();

    // Until the next frame the session has not heard of the cut, so a call connects again. It gets only the greeting.
    relay->Cut();
    relay->FallSilent(1);
    // The call is repeated until one of them has made the runtime connect again. No frame runs in
    // between, so the session still takes itself for connected.
    ASSERT_TRUE(test::Eventually([&] { return Queue(Probe("echo", {"x"})), relay->HasSwallowedAnAnswer(); }));
    session.disconnect();
    RunUntil([&] { return CountThreads() <= threads; });
}

TEST(SelectReplies, AreReadLeniently) {
    // A reply without a token is accepted, as are a truth value written as text in capitals and a
    // token given as a number, which becomes "12".
    EXPECT_TRUE(SelectResponse::ParseFromJsonMini(R"({"success": true})").Success);
    EXPECT_EQ(SelectResponse::ParseFromJsonMini(R"({"success": "FALSE"})").Token, std::nullopt);
    EXPECT_EQ(SelectResponse::ParseFromJsonMini(R"({"token": 12})").Token, "12");
    EXPECT_EQ(SelectResponse::ParseFromJson(R"({"success": true, "token": "t"})").Token, "t");
    // What is not an object, or has a success that is neither true nor false, is refused with an
    // exception.
    for (const char* reply : {"", "[]", R"({"success": "yes"})"}) {
        EXPECT_THROW(SelectResponse::ParseFromJsonMini(reply), Exception) << reply;
    }
}

}  // namespace

}  // namespace tarvex::rpc
