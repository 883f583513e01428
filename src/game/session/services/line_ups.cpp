/*
 * Holds the steps that fights between players have in common: fetching the opponent's line-up,
 * reporting the end, and replaying a fight from its recordings. The caller supplies the facet and
 * the operation, so different kinds of fight can share them.
 */
#include "game/session/services/line_ups.h"

#include "game/data/formation/formation_detail.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"

namespace tarvex::rpc {

using namespace protocol;

// Copies the fields, so later changes to the role do not show. The role's record must have
// arrived, as it is dereferenced unchecked.
Lord Lord::Player() {
    const RoleView& role = *data::CurrentRole().roleView;
    return {role.id, role.name, role.headImg, role.vip, role.sex, role.level};
}

Ref<data::FormationDetail> Lord::Leading(const Ref<PvpOpponentFormationView>& formation) const {
    return data::FormationDetail::FromPvpOpponentFormationView(formation, id, name, head, vip, sex, level);
}

void BeginFight(ServiceCall::Facet facet, const char* operation, const std::string& formationID, const Lord& opponent,
                LineUpCallback callback) {
    // Captured by value, because the reply comes after this function and its references are gone.
    ServiceCall(facet, operation, opponent.id, formationID).Send([=](const Ref<PvpOpponentFormationView>& formation) {
        if (callback) callback(opponent.Leading(formation));
    });
}

void EndFight(ServiceCall::Facet facet, const char* operation, const std::string& targetID, int resFlag, int remainHero,
              TextCallback callback) {
    // The number of heroes left is sent as one byte, 0 to 255. The callback must be set and must
    // accept an empty text, which Once may give it.
    ServiceCall(facet, operation, targetID, resFlag, static_cast<uint8_t>(remainHero))
        .Once([callback] { callback(""); })
        .Send(callback);
}

// The reply brings only the recordings. Who won and whether they are compressed must be known to
// the caller beforehand.
void Watch(ServiceCall call, bool win, bool isCompress, ReplayCallback callback) {
    call.Send([=](const Ref<CrossMovieView>& movie) {
        SessionHost::Instance().ReplayBattle({.fightMovie = movie->fightMovie,
                                              .soloMovie = movie->soloMovie,
                                              .isWin = win,
                                              .isCompressed = isCompress,
                                              .isServerReport = false,
                                              .callback = callback,
                                              .arguments = {}});
    });
}

}  // namespace tarvex::rpc
