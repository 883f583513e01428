/*
 * Sends the player's arena and tournament fights to the server through Ice proxies, and fetches
 * recordings of earlier ones. A fight takes one of two paths. If the client plays it, a begin call
 * turns the answer into line-ups and a matching end call later reports the result. If the server
 * plays it, a single call brings back the recording, which goes to `ReplayServerReport` together
 * with whether the player won. The `InitSession` methods put the proxies into `GameSession`, so
 * they come before any call that uses them.
 */
#include "game/session/services/pvp_session.h"

#include "app/lua/tarvex_lua_engine.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "game/data/formation/formation_detail.h"
#include "game/session/services/line_ups.h"

namespace tarvex::rpc {

using namespace protocol;

namespace {

// The kinds of arena.
constexpr int kLocalArena = 1;
constexpr int kCrossServerArena = 2;

// Asks the Lua scripts afresh on each call, so a change of arena there takes effect with the next
// fight. A nil `pvpType` counts as the local arena and gives "1". Any other value is returned as
// text unchecked, which leaves it to the caller to cope with text that is no number.
std::string ArenaKindText() {
    const Value kind = app::TarvexLuaEngine::Lua()->DoString("return DataManager.pvp.pvpType");
    return kind.IsNull() ? std::to_string(kLocalArena) : kind.ToString();
}

// The result refers to an object that the array's `Ref` owns, so it is good only while the answer
// holding the array is alive. An empty array throws here, before `front()` would be undefined.
const FightMovieByteView& FirstMovie(const Array<Ref<FightMovieByteView>>& movies) {
    if (movies.empty()) throw InvalidOperationException("The server sent a fight without its recording");
    return *movies.front();
}

void LetServerFight(const char* localOperation, const char* crossServerOperation, const std::string& roleID,
                    const std::string& formationID, ReplayCallback callback) {
    // Throws when the text is no number, before anything is sent.
    const int arena = Parse<int>(ArenaKindText());
    const char* operation = arena == kCrossServerArena ? crossServerOperation : localOperation;
    // The argument lists differ as well as the operations. Kind 1 sends `roleID` and `formationID`
    // to `localOperation`; kind 2 sends `roleID` alone to `crossServerOperation`.
    ServiceCall call = arena == kLocalArena ? ServiceCall(&GameSession::pvp, operation, roleID, formationID)
                                            : ServiceCall(&GameSession::pvp, operation, roleID);
    call.Send([callback](const Ref<FightResultView>& fight) {
        // The win is derived from the stars: 0 is a defeat, 1 or more a victory. If the recording
        // is missing, `FirstMovie` throws and no replay starts.
        ReplayServerReport(FirstMovie(fight->movie), fight->result->fightStar > 0, callback, {ToValue(fight)});
    });
}

}  // namespace

bool PvPSession::InitSession(GameSession& gameSession) {
    // `ice_facet` makes a new proxy for the same Ice object under another facet and sends nothing,
    // so a wrong name would not show here but at the first call. `role` must be set beforehand.
    gameSession.pvp = gameSession.role->ice_facet("arenaRank");
    gameSession.clientLog = gameSession.role->ice_facet("clientLog");
    gameSession.tournament = gameSession.role->ice_facet("tournament");
    return true;
}

void PvPSession::logReport(const std::string& type, int lvlId, const std::string& param) {
    ServiceCall(&GameSession::clientLog, "report", type, lvlId, param).Repeatable().Send();
}

void PvPSession::uploadBattleRecord(const std::string& targetID, const Ref<FightMovieView>& report) {
    // The log line already dereferences `report`, so it must not be null.
    Debuger::Log(fmt::format("uploadRecord :: The targetID is {};the reports {}", targetID, report->fightMovie.size()));
    ServiceCall(&GameSession::pvp, "uploadFightMovie", targetID, report).Repeatable().Send();
}

void PvPSession::getFightMovie(const std::string& targetID, MoviesCallback callback) {
    // Unlike the `Parse` in `LetServerFight`, an unreadable arena kind is no error here: it does
    // not equal 2, and so selects `getFightMovie`.
    const bool isCrossServer = TryParse<int>(ArenaKindText()) == kCrossServerArena;
    ServiceCall(&GameSession::pvp, isCrossServer ? "getCrossMovie" : "getFightMovie", targetID)
        .Repeatable()
        .Send(callback);
}

void PvPSession::beginChallenge(const std::string& formationID, const std::string& roleID, const std::string& roleName,
                                const std::string& roleHead, int vip, int sex, int level, LineUpCallback callback) {
    // The braces follow the field order of `Lord`, as in `beginTournament`. `vip`, `sex` and
    // `level` are all ints, so the compiler would not notice if two of them were swapped.
    BeginFight(&GameSession::pvp, "beginChallenge", formationID, {roleID, roleName, roleHead, vip, sex, level},
               callback);
}

void PvPSession::endChallenge(const std::string& targetID, int resFlag, int remainHero, TextCallback callback) {
    EndFight(&GameSession::pvp, "endChallenge", targetID, resFlag, remainHero, Optional(callback));
}

void PvPSession::beginRevenge(const std::string& formationID, const std::string& roleID, const std::string& roleName,
                              const std::string& roleHead, int vip, int sex, int level, LineUpCallback callback) {
    BeginFight(&GameSession::pvp, "beginRevenge", formationID, {roleID, roleName, roleHead, vip, sex, level}, callback);
}

void PvPSession::endRevenge(const std::string& targetID, int resFlag, int remainHero, TextCallback callback) {
    EndFight(&GameSession::pvp, "endRevenge", targetID, resFlag, remainHero, Optional(callback));
}

void PvPSession::beginTournament(const std::string& roleID, const std::string& roleName, const std::string& roleHead,
                                 int vip, int sex, int level, SidesCallback callback) {
    const Lord opponent{roleID, roleName, roleHead, vip, sex, level};
    // The lambda copies `opponent` and `callback`, because both are needed when the answer
    // arrives, after this method has returned. The answer brings only the formations; the
    // opponent's name, head and level come from the caller.
    ServiceCall(&GameSession::tournament, "beginFightWith", roleID).Send([=](const Ref<FightFormations>& fight) {
        const auto own = Lord::Player().Leading(fight->myFormation);
        if (callback) callback(own, opponent.Leading(fight->opponentFormation));
    });
}

void PvPSession::endTournament(const std::string& opponentId, int flag, int remainHeroCount, TextCallback callback,
                               int battlepower) {
    // `Optional` makes even an empty callback callable, which the handler below relies on when it
    // calls `answer` without a test.
    const auto answer = Optional(callback);
    ServiceCall(&GameSession::tournament, "endFightWith", opponentId, flag, remainHeroCount, battlepower)
        .Once([answer] { answer(""); })
        .Send(answer);
}

void PvPSession::challenge(const std::string& roleID, const std::string& formationID, ReplayCallback callback) {
    // Catches what `LetServerFight` throws over an unreadable arena kind. The caller then gets
    // neither an exception nor a callback, only a line in the log, whereas `revenge` lets the
    // exception through.
    CatchAndLog("Challenging", [&] { LetServerFight("challenge", "crossFight", roleID, formationID, callback); });
}

void PvPSession::challengeForPVP(const std::string& roleID, const std::string& formationID, bool /*isSneer*/,
                                 ReplayCallback callback) {
    challenge(roleID, formationID, callback);
}

void PvPSession::revenge(const std::string& roleID, const std::string& formationID, ReplayCallback callback) {
    LetServerFight("revenge", "crossRevenge", roleID, formationID, callback);
}

void PvPSession::Tournament(const std::string& roleID, const std::string& roleName, const std::string& roleHead,
                            int vip, int sex, int level, ReplayCallback callback) {
    const Lord opponent{roleID, roleName, roleHead, vip, sex, level};
    // One answer brings both formations and the recording, so no end call follows as it does after
    // `beginTournament`.
    ServiceCall(&GameSession::tournament, "fightWith", roleID).Send([=](const Ref<FightFormations>& fight) {
        const auto own = Lord::Player().Leading(fight->myFormation);
        const auto other = opponent.Leading(fight->opponentFormation);
        // Despite its name, `isWin` is 0 for a win.
        ReplayServerReport(FirstMovie(fight->movie), fight->isWin == 0, callback,
                           {ToValue(own), ToValue(other), ToValue(fight->isWin), ToValue(fight->winType)});
    });
}

void PvPSession::Describe() {
    using T = PvPSession;
    // The strings are the names under which reflection offers the methods. Renaming a C++ method
    // leaves them as they are; changing a string breaks whoever looks the method up by it.
    Class<T>("PvPSession")
        .Abstract()
        .StaticMethod("InitSession", &T::InitSession)
        .StaticMethod("logReport", &T::logReport)
        .StaticMethod("uploadBattleRecord", &T::uploadBattleRecord)
        .StaticMethod("getFightMovie", &T::getFightMovie)
        .StaticMethod("beginChallenge", &T::beginChallenge)
        .StaticMethod("endChallenge", &T::endChallenge)
        .StaticMethod("beginRevenge", &T::beginRevenge)
        .StaticMethod("endRevenge", &T::endRevenge)
        .StaticMethod("beginTournament", &T::beginTournament)
        .StaticMethod("endTournament", &T::endTournament)
        .StaticMethod("challenge", &T::challenge)
        .StaticMethod("challengeForPVP", &T::challengeForPVP)
        .StaticMethod("revenge", &T::revenge)
        .StaticMethod("Tournament", &T::Tournament);
}

bool CrossBattleSessionExt::InitSession(GameSession& gameSession, const InitExceptionCallback&) {
    // Sets the same field to the same facet as `PvPSession::InitSession`, so the order of the two
    // does not matter, nor does running both.
    gameSession.tournament = gameSession.role->ice_facet("tournament");
    return true;
}

void CrossBattleSessionExt::getKnockOutMovie(int id, int index, bool win, bool isCompress, ReplayCallback callback) {
    // Only `id` and `index` go to the server. `win` is the caller's word on the outcome and is
    // handed to `Watch` with `isCompress`.
    Watch(ServiceCall(&GameSession::tournament, "getKnockOutMovie", id, index).Repeatable(), win, isCompress, callback);
}

void CrossBattleSessionExt::Describe() {
    using T = CrossBattleSessionExt;
    Class<T>("CrossBattleSessionExt")
        .Abstract()
        .StaticMethod("InitSession", &T::InitSession)
        .StaticMethod("getKnockOutMovie", &T::getKnockOutMovie);
}

}  // namespace tarvex::rpc
