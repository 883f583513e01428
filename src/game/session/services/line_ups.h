#pragma once

#include "game/session/services/service_call.h"
#include "game/session/services/service_types.h"

// What the stubs of all fights between players share.

namespace tarvex::rpc {

/// Who leads one side of a fight.
struct Lord {
    static Lord Player();

    Ref<data::FormationDetail> Leading(const Ref<protocol::PvpOpponentFormationView>& formation) const;

    std::string id;
    std::string name;
    std::string head;
    int vip = 0;
    int sex = 0;
    int level = 0;
};

/// Begins a fight that the client plays: asks for the opponent's line-up.
void BeginFight(ServiceCall::Facet facet, const char* operation, const std::string& formationID, const Lord& opponent,
                LineUpCallback callback);
/// Tells how it ended.
void EndFight(ServiceCall::Facet facet, const char* operation, const std::string& targetID, int resFlag, int remainHero,
              TextCallback callback);

/// Sends a call whose result is a fight between others, and replays that.
void Watch(ServiceCall call, bool win, bool isCompress, ReplayCallback callback);

/// Replays a fight that the server has played for the player. `Movie` is any record with both recordings.
template <class Movie>
void ReplayServerReport(const Movie& movie, bool isWin, ReplayCallback callback, Array<Value> arguments,
                        bool isCompressed = true) {
    SessionHost::Instance().ReplayBattle({.fightMovie = movie.fightMovie,
                                          .soloMovie = movie.soloMovie,
                                          .isWin = isWin,
                                          .isCompressed = isCompressed,
                                          .isServerReport = true,
                                          .callback = std::move(callback),
                                          .arguments = std::move(arguments)});
}

}  // namespace tarvex::rpc
