#pragma once

#include "game/session/services/service_types.h"

namespace tarvex::rpc {

/// The arena, the tournament, recorded battles and error reports. What is said of an opponent beyond the id only
/// completes their line-up, and is not sent. Handlers are optional, but for that of `getFightMovie`.
class PvPSession {
public:
    using MoviesCallback = std::function<void(const Array<Ref<protocol::FightMovieView>>&)>;
    using SidesCallback =
        std::function<void(const Ref<data::FormationDetail>& own, const Ref<data::FormationDetail>& opponent)>;

    static void Describe();
    static bool InitSession(GameSession& gameSession);

    static void logReport(const std::string& type, int lvlId, const std::string& param);
    static void uploadBattleRecord(const std::string& targetID, const Ref<protocol::FightMovieView>& report);
    static void getFightMovie(const std::string& targetID, MoviesCallback callback);

    // ---- Fights that the client plays. Only the low byte of `remainHero` is sent. The answer to the end of one is the
    // id for its recording, or empty if that was lost with the connection.

    static void beginChallenge(const std::string& formationID, const std::string& roleID, const std::string& roleName,
                               const std::string& roleHead, int vip, int sex, int level, LineUpCallback callback);
    static void endChallenge(const std::string& targetID, int resFlag, int remainHero, TextCallback callback);
    static void beginRevenge(const std::string& formationID, const std::string& roleID, const std::string& roleName,
                             const std::string& roleHead, int vip, int sex, int level, LineUpCallback callback);
    static void endRevenge(const std::string& targetID, int resFlag, int remainHero, TextCallback callback);
    static void beginTournament(const std::string& roleID, const std::string& roleName, const std::string& roleHead,
                                int vip, int sex, int level, SidesCallback callback);
    static void endTournament(const std::string& opponentId, int flag, int remainHeroCount, TextCallback callback,
                              int battlepower);

    // ---- Fights that the server plays and the client replays. The scripts' `DataManager.pvp.pvpType` says in which
    // arena. When that cannot be read, `revenge` throws and the others log it.

    static void challenge(const std::string& roleID, const std::string& formationID, ReplayCallback callback);
    /// `isSneer` is not sent.
    static void challengeForPVP(const std::string& roleID, const std::string& formationID, bool isSneer,
                                ReplayCallback callback);
    static void revenge(const std::string& roleID, const std::string& formationID, ReplayCallback callback);
    static void Tournament(const std::string& roleID, const std::string& roleName, const std::string& roleHead, int vip,
                           int sex, int level, ReplayCallback callback);
};

/// The knock-out rounds of the tournament.
class CrossBattleSessionExt {
public:
    static void Describe();
    /// The login does not need it: `PvPSession` takes the same facet.
    static bool InitSession(GameSession& gameSession, const InitExceptionCallback& expCallback);

    static void getKnockOutMovie(int id, int index, bool win, bool isCompress, ReplayCallback callback);
};

}  // namespace tarvex::rpc
