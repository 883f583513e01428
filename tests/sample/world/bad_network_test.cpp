// A player whom a bad network meets at any moment. TARVEX_ROUNDS says how often, and TARVEX_SEED with which luck.

#include "app/lua/tarvex_lua_engine.h"
#include "core/io/file.h"
#include "core/text/number_text.h"
#include "core/util/random.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/session/services/pve_session.h"
#include "game/session/services/pvp_session.h"
#include "game/session/services/rival_sessions.h"
#include "game/session/services/role_session.h"
#include "game/session/services/service_call.h"
#include "game/session/services/trade_sessions.h"
#include "platform/engine/scene/entity.h"
#include "support/server/relay.h"
#include "world_test.h"

namespace tarvex::rpc {
namespace {

using State = GameSession::State;

constexpr int kStage = 103, kMostStars = 5;
// What one rename costs and one won battle pays. PlayRound divides the change in the player's
// holdings by these to count how often the server really acted.
constexpr int kRenamePrice = 50, kPrizeMoney = 3000;

/// Two disturbances are so near that the second often meets what the first has set going.
constexpr int kMostAnswersBetween = 25;

int Setting(const char* name, int usual) {
    const char* text = std::getenv(name);
    return text ? Parse<int>(text) : usual;
}

/// What became of one call.
struct Fate {
    std::string name;
    int answers = 0;
    int failures = 0;
    /// Nobody hears of a call that a logout has ended.
    bool isForgotten = false;

    bool IsOpen() const { return !isForgotten && answers + failures == 0; }
};

// Puts a relay between client and server and plays the part of the screens and the player. Live is
// one step of that play, LiveUntil repeats it, and the relay is disturbed from inside these steps,
// so trouble can strike during any wait. PlayRound builds one random course of renames and battles
// from them and checks the accounts at the end.
class BadNetwork : public test::WorldTest {
protected:
    void SetUp() override {
        // The save file lets the player's state outlive the restarts that Disturb causes. The
        // relay needs the port of the running server and therefore comes next, and the session
        // must know the relay's port before the base class sets up the rest.
        RestartServer({"--save", folder.Path("player.json")});
        session.server->Port = relay.emplace(server.RouterPort()).Port();
        WorldTest::SetUp();
        // Plenty, so that a rename never fails for want of money.
        Grant("rmby", 10'000'000);
        Grant("med1", 10'000'000);
    }
    void TearDown() override { log.Clear(); }

    void PlayRound(int seed);

    std::optional<test::Relay> relay;

private:
    // What the screens do, and a player who answers every question.
    void Live();
    void VisitLogin();
    void Enter();
    /// Goes on until it holds, whatever the network does. False when the player was sent back to the login.
    bool LiveUntil(const std::function<bool()>& holds);
    bool IsSettled() const;

    void Disturb();

    // Notes a call before it is sent. The fate is shared because callbacks may still arrive when
    // the caller has stopped waiting, and the list keeps it for the count at the end of the round.
    std::shared_ptr<Fate> Expect(const std::string& name) {
        return calls_.emplace_back(std::make_shared<Fate>(Fate{name}));
    }
    // True only if the call was answered and no new login came in between. A failure and a logout
    // both give false.
    bool Await(const std::shared_ptr<Fate>& fate) {
        return LiveUntil([fate] { return !fate->IsOpen(); }) && fate->answers > 0;
    }
    std::shared_ptr<Fate> Send(ServiceCall call);
    bool WinBattle();

    int seed_ = 0;
    Random chance_{seed_};
    std::vector<std::shared_ptr<Fate>> calls_;
    RoutineHandle loading_;
    // The host's count as last seen, so that Live notices when it changes.
    int loginsRepeated_ = 0;
    // Counts the logins. LiveUntil compares it before and after to tell whether the player was
    // sent back.
    int visits_ = 0;

    int disturbances_ = 0;
    // The number of answers through the relay at which the next disturbance strikes. Counting
    // answers instead of time puts it in the midst of the traffic.
    int disturbAt_ = 0;
    int calmAtFrame_ = 0;
    int frame_ = 0;
};

// Files the call under "rename", the one kind that PlayRound sends this way. Both outcomes are
// counted, so a call that reports twice is found out.
std::shared_ptr<Fate> BadNetwork::Send(ServiceCall call) {
    const auto fate = Expect("rename");
    call.ReportingAllFailures([fate](const auto&) { ++fate->failures; }).Send([fate] { ++fate->answers; });
    return fate;
}

// ---- The player

void BadNetwork::VisitLogin() {
    // Raised first, so that a LiveUntil already waiting further up the stack reports the
    // interruption to its caller.
    ++visits_;
    loading_.Stop();
    session.disconnect();
    // Comes after the disconnection: a call that fails because of it is no longer open and is not
    // counted a second time as forgotten.
    for (const auto& call : calls_) call->isForgotten |= call->IsOpen();
    const test::LocalServer::Credentials credentials = server.LogIn();
    session.uid = credentials.account;
    session.token = credentials.token;
    Enter();
}

void BadNetwork::Enter() {
    host->screen = "StateLogin";
    // Set again at each entry so that the connection goes through the relay and not straight to
    // the server.
    session.server->Port = relay->Port();
    session.connect();
}

// Lets one frame pass, gives the network its turn and then lets the player act on the screen
// shown. At most one move is made per step, and the caller repeats it until its condition holds.
void BadNetwork::Live() {
    RunFrames();
    ++frame_;
    // Gives the server and the relay, which run beside this thread, time to work.
    std::this_thread::sleep_for(std::chrono::microseconds(300));
    if (disturbances_ > 0 && relay->Answers() >= disturbAt_) Disturb();
    // Lifts a stall that Disturb has set to end at this frame.
    if (frame_ == calmAtFrame_) relay->SetStalled(false);

    // An open question is answered in about one frame of ten, so that more can happen while it
    // stands, and three times out of four with yes.
    if (host->OpenDialog() && chance_.Next(10) == 0) host->Answer(chance_.Next(4) > 0);
    if (host->screen == "StateLogin") {
        // The exchange stores the new count and returns the old one. A difference means that the
        // login was repeated since the last look, so the connection is made again.
        if (std::exchange(loginsRepeated_, host->loginsRepeated) != host->loginsRepeated) return Enter();
        // While a dialog is open the player answers that first; without one, nothing else would
        // lead on from a lost connection.
        if (session.state() == State::Disconnected && !host->OpenDialog()) return VisitLogin();
        if (session.state() != State::Connected) return;
        host->screen = "StateMainLoading";
        // Old data must not survive a login, or PlayRound's comparison of the data before and
        // after one would prove nothing. The new role data has to be there before the loading
        // begins.
        data::GameDataManager::Instance().Dispose();
        data::GameDataManager::Instance().roleData = MakeRef<data::RoleData>();
        loading_ = session.StartRoutine(session.initSession(nullptr));
    } else if (host->screen == "StateMainLoading" && !loading_.IsRunning()) {
        // The end of the routine does not mean success: only a loaded session opens the menu, and
        // anything else starts again at the login.
        host->screen = session.state() == State::Loaded ? "StateMainMenu" : "StateLogin";
        if (host->screen == "StateLogin") VisitLogin();
    } else if (session.state() == State::Disconnected && session.reconnector.state() == Reconnector::State::Idle) {
        // After "Cancel" it takes a tap to connect again.
        RoleSession::RandomName(0, test::kIgnore);
    }
}

// The condition is tested before the first step, so one that holds already costs no frame. After
// 60 seconds it throws with the screen, the states, the calls still open and the seed, which is
// what is needed to play the round again.
bool BadNetwork::LiveUntil(const std::function<bool()>& holds) {
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    const int visits = visits_;
    while (!holds()) {
        if (std::chrono::steady_clock::now() > deadline) {
            std::string open;
            for (const Ref<engine::Entity>& call : session.GetEntity().Children()) open += " " + call->Name();
            throw Exception(fmt::format("Stuck on {} in state {}/{} with{}. TARVEX_SEED={}\n{}", host->screen,
                                        static_cast<int>(session.state()),
                                        static_cast<int>(session.reconnector.state()), open, seed_, log.Text()));
        }
        Live();
    }
    return visits == visits_;
}

// Nothing is under way: no question is open, no call is queued and no reconnection is running.
// Only then can the next step begin or the accounts be compared.
bool BadNetwork::IsSettled() const {
    return host->screen == "StateMainMenu" && session.state() == State::Loaded && !host->OpenDialog() &&
           session._requestQueue->IsIdle() && session.reconnector.state() == Reconnector::State::Idle;
}

// Begins, rates and ends one battle, each call sent only after the one before was answered. The
// first that is not answered, or is cut short by a new login, makes it a battle not won, even if
// the server has carried it out.
bool BadNetwork::WinBattle() {
    const auto begun = Expect("beginChallenge");
    PvESession::StartChallenge(
        {}, "f0", kStage, [begun](const auto&) { ++begun->answers; }, [begun](const auto&) { ++begun->failures; });
    if (!Await(begun)) return false;
    const auto rated = Expect("calculateStar");
    PvESession::calculateStar(4, 1, 10, 20, [rated](int) { ++rated->answers; }, [rated] { ++rated->failures; });
    if (!Await(rated)) return false;
    const auto ended = Expect("endChallenge");
    const auto takeResult = [ended](const Ref<protocol::EndChallengeResultView>& view) {
        ++ended->answers;
        const auto stage = data::GameConfigManager::Instance().pveConfig->GetStage(kStage);
        // The stars are noted from the server's answer alone, so the client must agree with the
        // server after the next login.
        data::CurrentCampaign().UpdateStar(view->detail, stage, kMostStars);
    };
    PvESession::StopChallenge(takeResult, [ended] { ++ended->failures; });
    return Await(ended);
}

// ---- The network

void BadNetwork::Disturb() {
    --disturbances_;
    // One after the other.
    disturbAt_ = std::numeric_limits<int>::max();
    const int percent = chance_.Next(100);
    if (percent < 40) {
        relay->Cut(percent < 20);
    } else if (percent < 70) {
        relay->SetStalled(true);
        // Between 1 and 60 frames from now. Without the 1, the stall could be lifted again in the
        // same step.
        calmAtFrame_ = frame_ + 1 + chance_.Next(60);
    } else if (percent < 95) {
        // The server hears and does all, and its answers are lost.
        relay->FallSilent(chance_.Next(3));
        // Runs Live from within Live. The maximum in disturbAt_ keeps a second disturbance from
        // starting inside this one. The wait also ends when all is settled, since then no answer
        // is on its way that could be swallowed.
        LiveUntil([this] { return relay->HasSwallowedAnAnswer() || IsSettled(); });
        relay->SpeakAgain();
        // The swallowed answer never comes, so it takes a cut for the client to notice and ask
        // again.
        relay->Cut();
    } else {
        server.Restart();
        // The server may listen on another port after its restart. The relay must know it before
        // the cut makes the client connect again.
        relay->SetTarget(server.RouterPort());
        relay->Cut();
    }
    disturbAt_ = relay->Answers() + chance_.Next(kMostAnswersBetween);
}

// Plays four random steps under one to four disturbances, then restores calm and compares what the
// client believes with what the server has booked.
void BadNetwork::PlayRound(int seed) {
    SCOPED_TRACE(fmt::format("TARVEX_ROUNDS=1 TARVEX_SEED={}", seed));
    log.Clear();
    // One seed decides the choices of the player and of the network, so a failed round can be
    // repeated. The timing of the threads still varies.
    chance_ = Random(seed_ = seed);
    calls_.clear();
    // About one round in three begins with a fresh login, so that loading meets disturbances from
    // both starting points.
    if (chance_.Next(3) == 0) host->screen = "StateLogin", VisitLogin();
    LiveUntil([this] { return IsSettled(); });
    Probe("beginDay");
    // Noted after the round has settled and before the first disturbance, as the base for counting
    // payments.
    const int ingots = Held("rmby"), gold = Held("gold");

    disturbances_ = 1 + chance_.Next(4);
    disturbAt_ = relay->Answers() + chance_.Next(kMostAnswersBetween);
    int battles = 0, wins = 0, renames = 0, answeredRenames = 0;
    for (int step = 0; step < 4; ++step) {
        LiveUntil([this] { return IsSettled(); });
        if (chance_.Next(2) == 0) {
            ++renames;
            // The result is a bool and adds 0 or 1.
            answeredRenames += Await(Send(ServiceCall(&GameSession::role, "rename", fmt::format("Lord {}", step))));
        } else {
            ++battles;
            wins += WinBattle();
        }
    }

    // Disturbances not yet used are dropped, and a stall whose last frame has not come is lifted
    // by hand, so that everything still open can finish.
    disturbances_ = 0;
    relay->SetStalled(false);
    LiveUntil([this] { return IsSettled(); });
    for (const auto& call : calls_) {
        EXPECT_EQ(call->answers + call->failures + call->isForgotten, 1) << call->name;
        // These two may be given up, and the player simply tries again. Rating and ending a battle
        // have to get through, because otherwise a battle already fought would be lost.
        const bool mayBeLost = call->name == "rename" || call->name == "beginChallenge";
        EXPECT_TRUE(mayBeLost || call->failures == 0) << call->name;
    }
    const std::string known = Snapshot();
    const int stars = data::CurrentCampaign().GetStar({}, kStage);
    // 150 ingots less means three renames paid. A rename whose answer was lost may or may not have
    // been carried out, so the number lies between those answered and those sent. More would mean
    // that a repeated call was charged twice.
    const int paid = (ingots - Held("rmby")) / kRenamePrice;
    EXPECT_GE(paid, answeredRenames);
    EXPECT_LE(paid, renames);
    // The same bounds for prizes: at least one for each battle known to be won, at most one for
    // each begun.
    const int prizes = (Held("gold") - gold) / kPrizeMoney;
    EXPECT_GE(prizes, wins);
    EXPECT_LE(prizes, battles);
    host->screen = "StateLogin";
    // A new login fetches everything from the server again, so equal snapshots show that the
    // client had missed nothing and invented nothing.
    VisitLogin();
    LiveUntil([this] { return IsSettled(); });
    EXPECT_EQ(Snapshot(), known);
    EXPECT_EQ(data::CurrentCampaign().GetStar({}, kStage), stars);
    EXPECT_TRUE(wins == 0 || stars == kMostStars);
}

TEST_F(BadNetwork, EndsABattleOrATutorialStepOnceEvenIfTheAnswerWasLost) {
    int answers = 0;
    // Takes any arguments, as the answers of the five calls differ.
    const auto count = [&](const auto&...) { ++answers; };
    // How each kind of battle begins and ends. The tutorial has nothing to begin.
    const struct {
        const char* kind;
        std::function<void()> begin, end;
    } battles[] = {
        {"a stage", [] { PvESession::StartChallenge({}, "f0", kStage, test::kIgnore, {}); },
         [&] { PvESession::StopChallenge(count); }},
        {"the arena", [] { PvPSession::beginChallenge("f0", "r1", "", "", 0, 0, 1, {}); },
         [&] { PvPSession::endChallenge("r1", 1, 3, count); }},
        {"the dungeon", [] { FactionSession::StartChallenge(test::kIgnore, {}); },
         [&] { FactionSession::EndChallenge({}, false, false, 0, count, {}); }},
        {"the trader", [] { ShopSession::challenge("h1001", test::kIgnore); },
         [&] { ShopSession::endchallenge(protocol::DuelResult::DuelResultWin, count, {}); }},
        {"the tutorial", [] {}, [&] { RoleSession::completeGuide(1, count); }},
    };
    for (const auto& battle : battles) {
        SCOPED_TRACE(battle.kind);
        battle.begin();
        // The beginning must be over before the relay falls silent, so that the swallowed answer
        // is the one to the ending.
        Succeed();
        relay->FallSilent();
        battle.end();
        RunUntil([&] { return relay->HasSwallowedAnAnswer(); });
        // Speaking again lets the repeated call be answered, and the cut makes the client repeat
        // it.
        relay->SpeakAgain();
        relay->Cut();
        Succeed();
        // Exactly one: none would leave the screen waiting, and two would run its callback twice.
        // The exchange also resets the count for the next kind.
        EXPECT_EQ(std::exchange(answers, 0), 1);
    }
}

TEST_F(BadNetwork, GivesUpABattleWhoseResultTheServerFailsWhileTheScriptsOfAReconnectionLoad) {
    PvESession::StartChallenge({}, "f0", kStage, test::kIgnore, {});
    Succeed();
    // A folder that is not empty stands where the server would put its new save file, so the
    // result cannot be stored.
    std::filesystem::create_directories(folder.Path("player.json.new/in/the/way"));
    // The listener keeps the progress function and does not call it. The reconnection therefore
    // stays in the loading of the scripts until Finish is called below.
    Lua("function Listener.InitSession(_, progress) Finish = progress end "
        "GameSession.Instance:SetLuaListener(Listener)");
    relay->Cut();
    RunUntil([&] { return session.state() != State::Loaded; });
    bool isGivenUp = false;
    // Sent once the cut has been noticed, so the call falls into the reconnection and its failure
    // must arrive while that is still held up.
    PvESession::calculateStar(4, 1, 10, 20, test::kIgnore, [&] { isGivenUp = true; });
    RunUntil([&] { return isGivenUp; });
    // Giving up the battle must not put a question in front of a reconnection that is still
    // running.
    EXPECT_FALSE(host->OpenDialog());
    Lua("Finish(1, '')");
    RunUntilState(State::Loaded);
}

TEST_F(BadNetwork, GivesUpABattleWhoseRatingCannotBeRead) {
    PvESession::StartChallenge({}, "f0", kStage, test::kIgnore, {});
    Succeed();
    bool isGivenUp = false;
    // Stands for an answer that arrives but cannot be decoded. It must give up the battle like any
    // failure and tell the player.
    const auto read = [](int) { throw Ice::UnmarshalOutOfBoundsException(); };
    PvESession::calculateStar(4, 1, 10, 20, read, [&] { isGivenUp = true; });
    RunUntil([&] { return host->OpenDialog(); });
    EXPECT_TRUE(isGivenUp);
}

// Lets the sample's own script report battles while reports or their answers are lost, and checks
// that the prize is paid once and that no report is sent beyond those needed.
TEST_F(BadNetwork, PaysAScriptsBattleOnceWhereverItsReportsAreLost) {
    // With Report the server never hears of it; with Answer it has paid already, and only the
    // client does not know.
    enum class Loss { Report, Answer };
    const auto beginTimed = [](int stage) { PvESession::TimePvEChallenge("f0", stage, {}); };
    const auto beginCastle = [](int stage) { NorthBattleSession::beginChallenge(stage, "", "", "", 0, 0, 1, {}); };
    // Arguments for the script's finish function, written as Lua because they are pasted into a
    // chunk.
    constexpr const char* kTimed = "'timeBattle', 'endChallenge', {4}";
    constexpr const char* kCastle = "'attackCastle', 'endAttackCastle', {1, 4}";
    // The losses strike the reports one after another, and the report after the last of them gets
    // through.
    const struct {
        const char* what;
        std::function<void(int)> begin;
        int stage;
        const char* report;
        const char* prize;
        int count;
        std::vector<Loss> losses;
    } battles[] = {
        {"a timed battle before the server hears", beginTimed, 1, kTimed, "exp1", 3, {Loss::Report}},
        {"a timed battle after the server has paid", beginTimed, 2, kTimed, "med3", 3, {Loss::Answer}},
        {"a castle before the server hears", beginCastle, 1, kCastle, "med2", 2, {Loss::Report}},
        {"a castle after the server has paid", beginCastle, 1, kCastle, "med2", 2, {Loss::Answer}},
        {"a castle again and again", beginCastle, 1, kCastle, "med2", 2, {Loss::Report, Loss::Report, Loss::Answer}},
    };

    const std::string script = PROJECT_FOLDER "/sample/content/download/mpq/game.mpq/script/common/Rpc.lua";
    PutScript("Rpc", AsText(File::ReadAllBytes(script)));
    size_t reports = 0;
    std::vector<Loss> losses;
    bool isLinked = true;
    // Called whenever a report goes out.
    const auto disturb = [&] {
        // While the session has not yet noticed the cut, reports go nowhere. They are not counted,
        // or they would use up the losses meant for later ones.
        if (!isLinked) return;
        // Runs before the report leaves, so the relay is already silent or stalled when it
        // arrives.
        if (reports < losses.size()) losses[reports] == Loss::Answer ? relay->FallSilent() : relay->SetStalled(true);
        ++reports;
    };
    app::TarvexLuaEngine::Lua()->Set("Disturb", ToValue(std::function<void()>(disturb)));
    Lua(R"(
        local session = GameSession.Instance
        local function invoke(_, ...) Disturb() return session:Invoke(...) end
        GameSession = {Instance = setmetatable({Invoke = invoke}, {__index = function(_, name)
            local member = session[name]
            return type(member) == 'function' and function(_, ...) return member(session, ...) end or member
        end})})");
    for (const auto& battle : battles) {
        SCOPED_TRACE(battle.what);
        const int held = Held(battle.prize);
        battle.begin(battle.stage);
        Succeed();
        // Count and losses are set before the script runs, since its first report calls Disturb at
        // once.
        reports = 0;
        losses = battle.losses;
        Lua(fmt::format("require('Rpc').finish({})", battle.report));
        for (size_t lost = 0; lost < losses.size(); ++lost) {
            // A lost report need only have gone out. For a lost answer the server must have
            // answered, or the case would not differ from the other.
            RunUntil([&] { return reports > lost && (losses[lost] == Loss::Report || relay->HasSwallowedAnAnswer()); });
            // The cut must come before the stall is lifted, or the report held back would still
            // reach the server.
            relay->Cut();
            relay->SetStalled(false);
            relay->SpeakAgain();
            // Before the session notices, it sends the next report into the void.
            isLinked = false;
            RunUntil([&] { return session.state() != State::Loaded; });
            isLinked = true;
        }
        RunUntil([&] { return reports > losses.size(); });
        Succeed();
        EXPECT_EQ(Held(battle.prize), held + battle.count);
        // Three losses make four reports: one for each loss and the one that succeeds.
        EXPECT_EQ(reports, losses.size() + 1);
    }
}

TEST_F(BadNetwork, LeavesEachCallOneFateAndTakesNothingTwice) {
    const int first = Setting("TARVEX_SEED", 1);
    // Round n uses the first seed plus n, 1 to 30 unless set otherwise. It stops at the first
    // failing round, so that the trace names the seed to repeat.
    for (int round = 0; round < Setting("TARVEX_ROUNDS", 30) && !HasFailure(); ++round) PlayRound(first + round);
}

}  // namespace
}  // namespace tarvex::rpc
