// How a connection that breaks comes back, and what becomes of the calls under way.

#include "app/app_config.h"
#include "platform/engine/services/network.h"
#include "session_fixture.h"
#include "support/setup/probe_call.h"

namespace tarvex::rpc {

namespace {

using State = GameSession::State;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Gives the tests calls that differ in who hears of their failure and in whether they may be sent
// twice, and ways to lose the server and find it again. Operations whose text begins with "hold"
// stay unanswered at first, so that a cut catches them under way; Notes tells which calls the
// server has received, and in what order.
class Reconnection : public Session {
protected:
    /// Its failure is its own business: the session hears nothing.
    Ref<AsyncTask> ProbeOnItsOwn(const std::string& operation, std::vector<std::string> arguments = {}) {
        const auto task = Probe(operation, std::move(arguments));
        task->eventException = [this](const Ref<Ice::Exception>& e) { failures.push_back(e->ice_name()); };
        return task;
    }
    // A call that does no harm if the server carries it out twice, so a cut leads to another send
    // instead of a failure.
    Ref<AsyncTask> RepeatableProbe(const std::string& operation, std::vector<std::string> arguments = {}) {
        const auto task = Probe(operation, std::move(arguments));
        task->repeat = AsyncTask::Repeat::Always;
        return task;
    }
    /// Cuts the link, and lets the reconnection fail as it would without a route to the server.
    const ConfirmDialog& LoseTheServer() {
        // The address has to go before the link is cut, or the reconnection could start while the
        // server can still be found.
        session.server->IP = "";
        relay->Cut();
        return AwaitDialog();
    }
    void FindTheServer() { session.server->IP = "127.0.0.1"; }

    std::vector<std::string> failures;
};

TEST_F(Reconnection, RepeatsOnlyTheCutOffCallsThatMayBeAndReportsTheRest) {
    LogInThroughRelay();
    Queue(RepeatableProbe("note", {"hold 1"}));
    Queue(Probe("note", {"hold 2"}));
    Queue(ProbeOnItsOwn("note", {"hold 3"}));
    Queue(RepeatableProbe("note", {"hold 4"}));
    // All four have reached the server before the cut, so none of them can be taken for a call
    // that never left.
    ASSERT_THAT(Notes(), SizeIs(4));

    relay->Cut();
    // Leaving Loaded first makes sure that "later" is asked for during the reconnection and has to
    // wait for it.
    RunUntil([&] { return session.state() != State::Loaded; });
    Finish(Probe("note", {"later"}));
    EXPECT_THAT(replies, ElementsAre("hold 1", "hold 4", "later"));
    // Only 1 and 4 arrive twice, in their old order and ahead of the newer call. Sending 2 or 3
    // again could carry out an action twice.
    EXPECT_THAT(Notes(), ElementsAre("hold 1", "hold 2", "hold 3", "hold 4", "hold 1", "hold 4", "later"));
    // The session reports "hold 2" by a toast; "hold 3" has its own failure step and shows up only
    // in the list of failures.
    EXPECT_THAT(host->toasts, ElementsAre("nettips_exp_destroyed"));
    EXPECT_THAT(failures, ElementsAre("Ice::ConnectionLostException"));
    EXPECT_EQ(log.Count("InitGameSession"), 2);
    EXPECT_FALSE(host->OpenDialog());
    ExpectNothingLeft();
}

TEST_F(Reconnection, RepeatsACallThatNeverLeft) {
    // Compressed, a text of one repeated letter would shrink to almost nothing and fit into the
    // buffers.
    app::AppConfig::Instance().data.Put("IceEnableZip", false);
    LogInThroughRelay();
    // More than the buffers on the way take in.
    const std::string text(12'000'000, 'x');
    relay->SetStalled(true);
    const auto task = Queue(ProbeOnItsOwn("setLoginTexts", {text, ""}));
    RunFrames(10);
    // The cut comes while the relay is still stalled, so the rest of the request cannot slip
    // through. As the server never had the whole call, it is sent again although it is not marked
    // as repeatable.
    relay->Cut();
    relay->SetStalled(false);
    RunUntil([&] { return task->IsCompleted(); });
    EXPECT_THAT(failures, IsEmpty());
    EXPECT_EQ(log.Count("InitGameSession"), 2);
}

TEST_F(Reconnection, EndsCallsThatItCutsOffItself) {
    LogInThroughRelay();
    Queue(ProbeOnItsOwn("note", {"hold"}));
    // Asked for its round trip: once it returns, the held call is at the server and will be cut
    // off there.
    Notes();
    session.reconnector.reconnect();
    // The state is still Loaded just after the call to reconnect, so waiting for Loaded alone
    // would end at once.
    RunUntil([&] { return session.state() != State::Loaded; });
    RunUntilState(State::Loaded);
    EXPECT_THAT(failures, ElementsAre("Ice::ConnectionLostException"));
    ExpectNothingLeft();
}

TEST_F(Reconnection, RepeatsNothingAfterALogoutByAFailureStep) {
    LogInThroughRelay();
    // Logging out from within a failure step changes the session while it is still dealing with
    // the calls that were cut off.
    const auto logOut = [this](const auto&) { session.disconnect(); };
    Queue(Probe("note", {"hold 1"}))->eventException = logOut;
    Queue(RepeatableProbe("note", {"hold 2"}));
    Notes();
    session.HangUp();
    LogIn();
    // Had the logout not dropped it, the repeatable "hold 2" would appear a second time after the
    // new login.
    EXPECT_THAT(Notes(), ElementsAre("hold 1", "hold 2"));

    Queue(Probe("note", {"hold 3"}));
    Notes();
    LoseTheServer();
    host->Answer(false);
    // Now the step runs for a call made after the player declined to reconnect. Neither this call
    // nor the repeatable one behind it may reach the server after the next login, so the notes end
    // at "hold 3".
    Queue(Probe("note", {"again"}))->eventException = logOut;
    Queue(RepeatableProbe("note", {"step"}));
    RunFrames(2);
    FindTheServer();
    LogIn();
    EXPECT_THAT(Notes(), ElementsAre("hold 1", "hold 2", "hold 3"));
    ExpectNothingLeft();
}

TEST_F(Reconnection, ComesTwoSecondsAfterACutThatNobodyElseReactsTo) {
    LogInThroughRelay();
    // First with no call under way, then with one whose own failure step does nothing about the
    // connection. In both rounds the session has to act by itself.
    for (const bool isIdle : {true, false}) {
        if (!isIdle) Queue(ProbeOnItsOwn("note", {"hold"}));
        Notes();
        relay->Cut();
        RunUntilState(State::Disconnected);
        // 1.9 seconds is just short of the wait and the further 0.2 goes just past it, which pins
        // the reconnection to about two seconds after the cut.
        RunSeconds(1.9f);
        EXPECT_EQ(session.state(), State::Disconnected);
        EXPECT_EQ(host->WaitIndicators(), 1);
        RunSeconds(0.2f);
        EXPECT_NE(session.state(), State::Disconnected);
        RunUntilState(State::Loaded);
        ExpectNothingLeft();
    }
    // Only the second round had a call to lose.
    EXPECT_THAT(failures, SizeIs(1));

    // Disconnecting or closing calls off the reconnection that is due: three seconds later, well
    // past the two, the session is still disconnected. The plus signs turn the lambdas into plain
    // function pointers, without which the list would have no common type.
    for (void (*giveUp)(GameSession&) :
         {+[](GameSession& it) { it.disconnect(); }, +[](GameSession& it) { it.close("Logged in elsewhere"); }}) {
        relay->Cut();
        RunUntilState(State::Disconnected);
        giveUp(session);
        RunSeconds(3);
        EXPECT_EQ(session.state(), State::Disconnected);
        LogIn();
    }
}

TEST_F(Reconnection, CoversTheScreenEvenIfAFailureStepTakesEveryIndicatorAway) {
    LogInThroughRelay();
    const auto task = Queue(Probe("note", {"hold"}));
    // The step hands the failure to the session, which covers the screen, and then takes away all
    // indicators. One must be there again once the call has ended, or the player could tap during
    // the reconnection.
    task->eventException = [this](const Ref<Ice::Exception>& e) {
        session.onSessionException(e);
        host->StopWaitIndicators();
    };
    Notes();
    relay->Cut();
    RunUntil([&] { return task->IsCompleted(); });
    EXPECT_EQ(host->WaitIndicators(), 1);
}

TEST_F(Reconnection, CancelIsJudgedByWhatWaitsWhenThePlayerAnswers) {
    LogInThroughRelay();
    // Nothing waits for an answer, so the player may decline and stay on the main menu.
    EXPECT_TRUE(LoseTheServer().hasCloseCross);
    host->Answer(false);
    // Longer than the two seconds after which a cut would otherwise lead to a reconnection.
    RunSeconds(3);
    EXPECT_FALSE(host->OpenDialog()) << "nothing connects again by itself";
    EXPECT_EQ(host->screen, "StateMainMenu");

    const auto optional = ProbeOnItsOwn("echo");
    // Without flags a call can be dropped, so the dialog that it brings up can still be closed.
    optional->flags = 0;
    Queue(optional);
    EXPECT_TRUE(AwaitDialog().hasCloseCross);
    // This one is needed and joins while the dialog is open. Declining now leads to the login
    // screen and cancels both calls, although the dialog was opened when only the optional one
    // waited.
    Queue(ProbeOnItsOwn("echo"));
    host->Answer(false);
    EXPECT_EQ(host->screen, "StateLogin");
    EXPECT_THAT(failures, ElementsAre("TaskCanceledException", "TaskCanceledException"));
    ExpectNothingLeft();
}

TEST_F(Reconnection, AsksThePlayerWhenTheScriptsCanNoLongerFinishTheLogin) {
    LogInThroughRelay();
    // This InitSession takes no progress callback, so nothing could ever report the login as
    // finished.
    Lua("function Listener.InitSession() end GameSession.Instance:SetLuaListener(Listener)");
    relay->Cut();
    EXPECT_EQ(AwaitDialog().text, "network_13");
    EXPECT_TRUE(log.Contains("InitSession must call onProgress"));

    Lua(kAsk);
    // Here progress is kept and could still be called; what ends the login is the failed call that
    // the script hands to the session.
    Lua(R"(function Listener.InitSession(session, progress)
        Kept = progress
        Ask('raise', function() end, function(failure) session:onSessionException(failure) end, 'a bug')
    end
    GameSession.Instance:SetLuaListener(Listener))");
    host->Answer(true);
    EXPECT_EQ(AwaitDialog().text, "network_13");
}

TEST_F(Reconnection, ShowsWhatALostAnswerHasChangedBeforeThePlayerCanPayAgain) {
    LogInThroughRelay();
    Queue(Probe("note", {"hold"}));
    ASSERT_THAT(Notes(), SizeIs(1));
    LoseTheServer();
    host->Answer(false);

    FindTheServer();
    // The player asks for this before seeing what became of "hold", which the server did carry
    // out. It therefore fails instead of being sent, or the player might pay twice.
    Queue(ProbeOnItsOwn("note", {"again"}));
    // A repeatable call changes nothing that matters twice, so it goes through and can show the
    // new state.
    const auto look = Queue(RepeatableProbe("echo", {"a look"}));
    // Still the same tap, made before the look was answered, so it is refused as well.
    Queue(ProbeOnItsOwn("note", {"again, by the same tap"}));
    RunUntil([&] { return look->IsCompleted(); });
    EXPECT_THAT(failures, ElementsAre("Ice::ConnectionLostException", "Ice::ConnectionLostException"));
    EXPECT_THAT(host->toasts, ElementsAre("nettips_exp_destroyed"));
    // After the look has been answered the player knows the outcome, and the same kind of call is
    // sent again.
    Finish(Probe("note", {"decided anew"}));
    EXPECT_THAT(Notes(), ElementsAre("hold", "decided anew"));
    ExpectNothingLeft();
}

TEST_F(Reconnection, BeginsAnewWithTheNextCallAfterOneThatBrokeInItsLogin) {
    LogInThroughRelay();
    // Keeping progress without calling it holds the login in Loading, so that the second cut
    // surely falls within it. The working function is put aside in Ready.
    Lua("Ready = Listener.InitSession; function Listener.InitSession(_, progress) Kept = progress end "
        "GameSession.Instance:SetLuaListener(Listener)");
    relay->Cut();
    RunUntilState(State::Loading);
    relay->Cut();
    EXPECT_EQ(AwaitDialog().text, "network_13");
    host->Answer(false);

    Lua("Listener.InitSession = Ready; GameSession.Instance:SetLuaListener(Listener)");
    // No explicit login follows: the next call alone has to start a fresh connection, with nothing
    // left over from the broken login.
    Finish(Probe("echo", {"x"}));
    EXPECT_THAT(replies, ElementsAre("x"));
    ExpectNothingLeft();
}

TEST_F(Reconnection, LogsWhyTheScriptsCouldNotLoadAgain) {
    LogInThroughRelay();
    // The third argument lets a script give up with a reason. The reason goes to the log, while
    // the player sees only the general message.
    Lua("function Listener.InitSession(_, _, fail) fail('no luck') end GameSession.Instance:SetLuaListener(Listener)");
    relay->Cut();
    EXPECT_EQ(AwaitDialog().text, "network_13");
    EXPECT_TRUE(log.Contains("no luck")) << log.Text();
}

TEST_F(Reconnection, AtTheLoginScreenRepeatsTheLogin) {
    host->screen = "StateLogin";
    session.server->IP = "";
    session.connect();
    EXPECT_EQ(AwaitDialog().text, "nettips_connect_fail");
    host->Answer(true);
    // On the login screen a retry goes to the host, which repeats the whole login; the session
    // does not connect by itself and stays disconnected.
    EXPECT_EQ(host->loginsRepeated, 1);
    EXPECT_EQ(session.state(), State::Disconnected);
}

TEST_F(Reconnection, SendsThePlayerBackToTheLoginWhenTheRouterDiesDuringACall) {
    LogIn();
    const auto task = Queue(Probe("note", {"hold"}));
    Notes();
    server.KillRouter();
    // The player is asked to log in anew, and the held call ends with an exception rather than
    // waiting for a reply that cannot come.
    EXPECT_EQ(AwaitDialog().text, "nettips_require_relogin");
    EXPECT_EQ(task->status, AsyncTask::Status::Exception);
    EXPECT_THAT(replies, IsEmpty());
    ExpectNothingLeft();
}

TEST_F(Reconnection, LetsACallWaitUntilTheRouterItselfFallsSilent) {
    session.server->Port = relay.emplace(server.RouterPort()).Port();
    // The shortest time-out with which this machine gets through a login.
    for (int timeoutMS = 1000; session.state() != State::Loaded; timeoutMS *= 2) {
        // The time-out doubles from 1000, so 16,000 is the last one tried before the test gives
        // up.
        ASSERT_LT(timeoutMS, 30'000) << log.Text();
        Lua(fmt::format("SocketTimeout = {}", timeoutMS));
        // A failed login leaves its dialog open, which has to be answered before the next try.
        if (!CatchAndLog("Logging in", [&] { LogIn(); })) host->Answer(false);
    }
    log.Clear();

    // Two refreshes span the time-out. On a busy machine, one of them may fail before its time.
    Queue(Probe("note", {"hold"}));
    // The answer count is taken when the lambda is made. Two more answers show that the held call
    // has outlasted the time-out without failing, because the router still responds.
    RunUntil([&, before = relay->Answers()] { return relay->Answers() >= before + 2 || host->OpenDialog(); });
    relay->FallSilent();
    const ConfirmDialog& dialog = AwaitDialog();
    // The earlier place in the log shows that the refresh noticed the silence and that the held
    // call failed only as a result.
    EXPECT_LT(log.Text().find("TimeoutException"), log.Text().find("onException note")) << "a refresh fails first";
    EXPECT_EQ(dialog.title + " " + dialog.text, "network_10 nettips_connect_timeout");
    relay->SpeakAgain();
    host->Answer(true);
    RunUntil([&] { return !host->toasts.empty() || host->OpenDialog(); });
    // The server may have carried out the call, so it is reported to the player and not repeated.
    EXPECT_THAT(host->toasts, ElementsAre("nettips_exp_timeout"));
    ExpectNothingLeft();
}

TEST_F(Reconnection, OffersToRetryACallThatTheServerFailed) {
    LogIn();
    const auto task = Queue(Probe("raise", {"a bug"}));
    EXPECT_EQ(AwaitDialog().title, "network_12");
    // The retry sends this same task object, so with another operation it now succeeds and returns
    // its old argument.
    task->operation = "echo";
    host->Answer(true);
    RunUntil([&] { return task->IsCompleted(); });
    EXPECT_THAT(replies, ElementsAre("a bug"));
    ExpectNothingLeft();
}

TEST_F(Reconnection, DoesNotRepeatACallThatTheServerCouldNotRead) {
    LogIn();
    const auto task = ProbeOnItsOwn("echo");  // Its argument is missing.
    task->repeat = AsyncTask::Repeat::Always;
    Finish(task);
    EXPECT_THAT(failures, ElementsAre("Ice::UnknownLocalException"));
    Queue(RepeatableProbe("echo"));
    EXPECT_EQ(AwaitDialog().title, "network_10");
    // One entry for each of the two tasks: even when marked as repeatable, a call that the server
    // cannot read is not sent again, since it would fail in the same way.
    EXPECT_EQ(log.Count("onException echo"), 2);
    ExpectNothingLeft();
}

TEST_F(Reconnection, SendsWhatItsScriptsWaitForAlsoIfItWasAskedForBefore) {
    LogInThroughRelay();
    Lua(kAsk);
    // The request is queued by the first Load, before the connection is back. During the login
    // Load finds two waiting and sends nothing, so progress depends on that older request. If
    // older calls were held until the login was over, each would wait for the other.
    Lua(R"(-- All who need the answer share one request.
    local waiting = {}
    function Load(onEnd)
        table.insert(waiting, onEnd)
        if #waiting > 1 then return end
        Ask('raise', nil, function(failure)
            GameSession.Instance:onSessionException(failure)
            for _, goOn in ipairs(waiting) do goOn() end
        end, 'a bug')
    end
    function Listener.InitSession(_, progress)
        Ask('raise', function() end, nil, 'they can do without this')
        Load(function() progress(1, '') end)
    end
    GameSession.Instance:SetLuaListener(Listener))");
    LoseTheServer();
    Lua("Load(function() end)");
    FindTheServer();
    host->Answer(true);
    RunUntilState(State::Loaded);
    // Two calls fail during this login, yet the player sees a single toast.
    EXPECT_THAT(host->toasts, ElementsAre("nettips_exp"));
}

TEST_F(Reconnection, TellsOfACallThatTheServerFailedMeanwhile) {
    LogInThroughRelay();
    Lua(kAsk);
    // The globals refusal and fails are read at each login, so the test can switch cases without
    // installing the listener again.
    Lua(R"(function Listener.InitSession(_, progress)
        if refusal then Ask('raise', function() end, nil, refusal) end
        Ask('echo', function() if fails then error('no luck') end progress(1, '') end)
    end
    GameSession.Instance:SetLuaListener(Listener))");
    // Reconnects and hands over the toasts shown since the last time, leaving the list empty for
    // the next case. The two frames let a late toast arrive.
    const auto reconnect = [this] {
        FindTheServer();
        host->Answer(true);
        RunUntilState(State::Loaded);
        RunFrames(2);
        return std::exchange(host->toasts, {});
    };
    LoseTheServer();
    Queue(Probe("echo"));  // Its argument is missing.
    EXPECT_THAT(reconnect(), ElementsAre("nettips_exp"));

    Lua("refusal = 'NoteException'");
    LoseTheServer();
    // A refusal that carries its own text is shown with that text instead of the general message.
    EXPECT_THAT(reconnect(), ElementsAre("不行"));

    Queue(Probe("note", {"hold"}));
    Notes();
    LoseTheServer();
    EXPECT_THAT(reconnect(), ElementsAre("nettips_exp_destroyed")) << "He has paid, which matters more";

    // The login now breaks after the server has refused the call, so that refusal must not be
    // reported after the later login that succeeds.
    Lua("fails = true");
    LoseTheServer();
    FindTheServer();
    host->Answer(true);
    EXPECT_EQ(AwaitDialog().text, "network_13");
    Lua("refusal, fails = nil, nil");
    EXPECT_THAT(reconnect(), IsEmpty()) << "Another login was refused that call";
}

TEST_F(Reconnection, TellsTheCallerOfAFailureOnlyOnceThePlayerHasGivenUp) {
    LogIn();
    // Hides the fixture's list of the same name, since only the number matters here.
    int failures = 0;
    test::ProbeCall("raise", std::string("a bug")).ReportingAllFailures([&](const auto&) { ++failures; }).Send();
    AwaitDialog();
    // While the player can still choose to retry, the failure is not final and the caller hears
    // nothing; declining then reports it exactly once.
    EXPECT_EQ(failures, 0);
    host->Answer(false);
    EXPECT_EQ(failures, 1);
    EXPECT_EQ(host->screen, "StateLogin");
}

TEST_F(Reconnection, HasNothingToDoWithCallsThatWaitForTheFirstLogin) {
    session.connect();
    // The call is made before there is any login, so it simply waits for the first one and is
    // answered once, without a failure.
    const auto early = Queue(Probe("echo", {"early"}));
    LogIn();
    RunUntil([&] { return early->IsCompleted(); });
    EXPECT_THAT(replies, ElementsAre("early"));
}

TEST_F(Reconnection, WithoutANetworkDropsWhatItCanAndAsksAboutTheRest) {
    Lua("GameSession.Instance:SetLuaListener(Listener)");
    engine::Network::ForceReachable(false);
    const auto optional = Probe("echo", {"optional"});
    // Droppable, so it is cancelled as soon as it is queued, with a toast in place of a dialog.
    optional->flags = 0;
    std::vector<std::string> failures;
    optional->eventException = [&](const Ref<Ice::Exception>& e) { failures.push_back(e->ice_name()); };
    Queue(optional);
    EXPECT_THAT(host->toasts, ElementsAre("nettips_unreachable"));
    EXPECT_THAT(failures, ElementsAre("TaskCanceledException"));

    const auto needed = Queue(Probe("echo", {"needed"}));
    // Agreeing to retry while the network is still away only brings the same question back; the
    // needed call goes on waiting.
    host->Answer(true);
    EXPECT_EQ(AwaitDialog().text, "nettips_unreachable");
    // Once the network is back, the retry makes the connection and the login, and the waiting call
    // is answered without being queued again.
    engine::Network::ForceReachable(true);
    host->Answer(true);
    RunUntil([&] { return needed->IsCompleted(); });
    EXPECT_THAT(replies, ElementsAre("needed"));
    ExpectNothingLeft();
}

}  // namespace

}  // namespace tarvex::rpc
