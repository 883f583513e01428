// The fights against other lords: the arena with its movies, the ladder and the castles.

#include <deque>

#include <services.h>

#include "core/text/number_text.h"
#include "server/game/service.h"
#include "server/rules/bag.h"
#include "server/rules/fights.h"

namespace tarvex::server {
namespace {

constexpr int kWon = 1;
/// In the arena, where a fight can be skipped. Castles must be fought for.
constexpr int kArenaWinsADay = 10;
constexpr size_t kMoviesKept = 20;

/// 0, which no lord has, for what is no id.
int RivalNumber(const std::string& roleId) {
    return roleId.starts_with('r') ? TryParse<int>(roleId.substr(1)).value_or(0) : 0;
}

wire::PvpOpponentFormationView BeginFight(Game& game, Fight::Kind kind, int rivalId, const std::string& formationId) {
    const Rival rival = FindRival(game, rivalId);
    game.fight = Fight{kind, rivalId, ParseLoot(game, rival.row.Text("Prize")), game.Army(formationId)};
    return rival.army;
}

void EndFight(Game& game, Fight::Kind kind, int rivalId, bool isWon) {
    const Fight fight = game.EndFight(kind);
    if (fight.id != rivalId) Refuse("You are not fighting that lord.");
    if (isWon) GrantPrizes(game, fight);
}

wire::PvpOpponentFormationView EnterArena(Game& game, int rivalId, const std::string& formationId) {
    if (game.player.today.arenaWins[rivalId] >= kArenaWinsADay)
        Refuse(FindRival(game, rivalId).row.Text("Name") + " has lost enough for today.");
    return BeginFight(game, Fight::Kind::Arena, rivalId, formationId);
}

void LeaveArena(Game& game, int rivalId, bool isWon) {
    EndFight(game, Fight::Kind::Arena, rivalId, isWon);
    game.player.today.arenaWins[rivalId] += isWon;
}

class ArenaI final : public Servant<wire::ArenaRankBasics> {
public:
    using Servant::Servant;

    wire::PvpOpponentFormationView beginChallenge(std::string roleId, std::string formationId, Call) override {
        return world_.Change(EnterArena, RivalNumber(roleId), formationId);
    }

    std::string endChallenge(std::string roleId, int result, Ice::Byte, Call) override {
        world_.Change(LeaveArena, RivalNumber(roleId), result == kWon);
        ended_ = {RivalNumber(roleId), world_.NextMovieId()};
        return ended_.strValue;
    }

    wire::PvpOpponentFormationView beginRevenge(std::string roleId, std::string formationId, Call call) override {
        return beginChallenge(roleId, formationId, call);
    }

    std::string endRevenge(std::string roleId, int result, Ice::Byte survivors, Call call) override {
        return endChallenge(roleId, result, survivors, call);
    }

    void uploadFightMovie(std::string movieId, wire::FightMovieView movie, Call) override {
        if (movieId == ended_.strValue) lastFight_ = ended_;
        movies_.emplace_front(std::move(movieId), std::move(movie));
        if (movies_.size() > kMoviesKept) movies_.pop_back();
    }

    wire::FightMovieViewSeq getFightMovie(std::string movieId, Call) override {
        for (const auto& [id, movie] : movies_) {
            if (id == movieId) return {movie};
        }
        Refuse("There is no record of that battle.");
    }

    wire::IntString getLastFight(Call) override { return lastFight_; }

private:
    /// The newest first. They are not saved.
    std::deque<std::pair<std::string, wire::FightMovieView>> movies_;
    /// The fight that has ended last, and the last one whose movie has come.
    wire::IntString ended_{}, lastFight_{};
};

class LadderI final : public Servant<wire::LadderBasics> {
public:
    using Servant::Servant;

    /// Against the lord whose level is nearest. Nobody reports how it went.
    wire::LadderPvpView beginFight(std::string formationId, Call) override {
        const Game& game = world_.Current();
        game.Army(formationId);
        const int id = game.tables->One("select ID from Rival order by abs(Level - ?)", game.player.level).Int("ID");
        const auto [row, army] = FindRival(game, id);
        return {RivalId(id), row.Text("Name"), row.Text("Head"), 0, row.Int("Sex"), row.Int("Level"), army};
    }
};

/// Each rival holds the castle of the same number, which the player's first army attacks.
class CastleI final : public Servant<wire::AttackCastle> {
public:
    using Servant::Servant;

    wire::CastleNodeView beginAttackCastle(int id, Call) override {
        return {id, {}, {}, world_.Change(BeginFight, Fight::Kind::Castle, id, FormationId(0)), world_.NextMovieId()};
    }

    void endAttackCastle(int id, int survivors, Call) override {
        world_.Change(EndFight, Fight::Kind::Castle, id, survivors > 0);
    }
    void exitAttackCastle(int, Call) override { world_.Change(std::mem_fn(&Game::AbandonFight), Fight::Kind::Castle); }
};

/// Where the client reports a battle that went wrong.
class ClientLogI final : public Servant<wire::ClientLog> {
public:
    using Servant::Servant;

    void report(std::string battleClass, int sceneId, std::string error, Call) override {
        EngineLog::Warning(fmt::format("The client reports of {} in scene {}: {}", battleClass, sceneId, error));
    }
};

const Service<ArenaI> kArena("arenaRank");
const Service<LadderI> kLadder("ladder");
const Service<CastleI> kCastle("attackCastle");
const Service<ClientLogI> kClientLog("clientLog");

}  // namespace
}  // namespace tarvex::server
