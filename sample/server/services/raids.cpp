// The fights against monsters outside the campaign: timed stages, the guild's dungeon and the trader's champion.

#include <services.h>

#include "core/text/strings.h"
#include "server/game/service.h"
#include "server/rules/bag.h"
#include "server/rules/duels.h"
#include "server/rules/fights.h"
#include "server/rules/views.h"

namespace tarvex::server {
namespace {

/// So many of each item that a timed stage or the dungeon shows.
constexpr int kItemsOfARaid = 3;
constexpr int kHeroExpOfATimedStage = 100;

constexpr int kDungeonStage = 1;
constexpr int kDungeonAttacksADay = 3;
/// The dungeon pays a coin for each point of damage, up to this.
constexpr int kMostDungeonGold = 2000;
const Loot kDungeonKillLoot = {{"chest2", 1}};
const Loot kDungeonWoundLoot = {{kIngots, 10}};

constexpr int kTradersChampion = 2006;
const Loot kTradersWager = {{kGold, 1000}};

Loot ShownLoot(const Game& game, const Row& stage) {
    Loot loot;
    for (const std::string& id : SplitAny(stage.Text("ItemShow"), ",;", EmptyPieces::Drop))
        loot.push_back({id, kItemsOfARaid});
    return Existing(game, std::move(loot), stage.Text("ItemShow"));
}

// ---- Timed stages, which rest for a while after a win

wire::BattleChallengeResultView BeginTimed(Game& game, const std::string& formationId, int stageId,
                                           const std::string& movieId) {
    const Row& stage =
        OrRefuse(game.tables->Find("select * from TimePvEStage where ID = ?", stageId), "There is no such stage.");
    if (game.player.level < stage.Int("ReqLvl"))
        Refuse(fmt::format("That stage opens at level {}.", stage.Int("ReqLvl")));
    const std::int64_t rested = game.now.UnixSeconds() - game.player.timedStagesWonAt[stageId];
    // Below 0 once the clock has been set back.
    if (rested >= 0 && rested < stage.Int("CD")) {
        Refuse(fmt::format("Come back in {} seconds.", stage.Int("CD") - rested));
    }
    const Fight& fight = game.fight.emplace(
        Fight{Fight::Kind::Timed, stageId, ShownLoot(game, stage), game.Army(formationId), kHeroExpOfATimedStage});
    return {HeroExpsOf(fight), ViewOf(game, fight.loot), {}, movieId};
}

void EndTimed(Game& game, int survivors) {
    const Fight fight = game.EndFight(Fight::Kind::Timed);
    if (survivors < 1) return;
    game.player.timedStagesWonAt[fight.id] = game.now.UnixSeconds();
    GrantPrizes(game, fight);
}

class TimeBattleI final : public Servant<wire::TimeBattle> {
public:
    using Servant::Servant;

    wire::BattleChallengeResultView beginChallenge(std::string formationId, int stageId, Call) override {
        return world_.Change(BeginTimed, formationId, stageId, world_.NextMovieId());
    }

    void endChallenge(int survivors, Call) override { world_.Change(EndTimed, survivors); }
    void failChallenge(Call) override { world_.Change(std::mem_fn(&Game::AbandonFight), Fight::Kind::Timed); }
};

// ---- The dungeon, whose monsters keep their wounds until all have fallen

const Row& DungeonScene(const Game& game) {
    return game.tables->One("select * from copyScene where StageID = ?", kDungeonStage);
}

wire::DungeonView ShowDungeon(Game& game) {
    const int attacksLeft = kDungeonAttacksADay - game.player.today.dungeonAttacks;
    wire::DungeonView view{kDungeonStage, DungeonScene(game).Int("StageNum"), attacksLeft, kDungeonAttacksADay, {}};
    for (const auto& [position, health, rage] : game.player.dungeon) view.monsters.push_back({position, health, rage});
    return view;
}

wire::FactionCopyResultView BeginDungeon(Game& game) {
    const wire::DungeonView dungeon = ShowDungeon(game);
    if (dungeon.attacksLeft < 1) Refuse("You can attack the fort again tomorrow.");
    game.fight =
        Fight{Fight::Kind::Dungeon, kDungeonStage, ShownLoot(game, DungeonScene(game)), game.Army(FormationId(0))};
    wire::FactionCopyResultView view{};
    view.copyId = dungeon.copyId;
    view.stageNum = dungeon.stageNum;
    view.monsters = dungeon.monsters;
    view.items = ViewOf(game, game.fight->loot);
    view.killItems = ViewOf(game, kDungeonKillLoot);
    view.bloodItems = ViewOf(game, kDungeonWoundLoot);
    return view;
}

/// The client counts every attack as won, and shows its loot. So each pays, and there are only a few a day.
void EndDungeon(Game& game, const wire::MonsterViewSeq& survivors, bool hasKilled, bool hasWounded, int damage) {
    GrantPrizes(game, game.EndFight(Fight::Kind::Dungeon));
    ++game.player.today.dungeonAttacks;
    Grant(game, {{kGold, std::clamp(damage, 0, kMostDungeonGold)}});
    if (hasKilled) Grant(game, kDungeonKillLoot);
    if (hasWounded) Grant(game, kDungeonWoundLoot);
    game.player.dungeon.clear();
    for (const auto& [position, health, rage] : survivors) game.player.dungeon.push_back({position, health, rage});
}

class FactionI final : public Servant<wire::FactionBasics> {
public:
    using Servant::Servant;

    // A change, because the attacks may just have been renewed.
    wire::DungeonView getDungeon(Call) override { return world_.Change(ShowDungeon); }
    wire::FactionCopyResultView beginChallenge(Call) override { return world_.Change(BeginDungeon); }

    void endChallenge(wire::MonsterViewSeq survivors, bool hasKilled, bool hasWounded, int damage, Call) override {
        world_.Change(EndDungeon, survivors, hasKilled, hasWounded, damage);
    }
};

// ---- The trader's duel

wire::DuelReportView BeginDuel(Game& game, const std::string& heroId) {
    game.fight = Fight{Fight::Kind::Trader, kTradersChampion, kTradersWager};
    return {wire::DuelResult::DuelResultNoWinNoFail,
            {Challenger(game, game.OwnHero(heroId))},
            {Champion(game, kTradersChampion)},
            {},
            {}};
}

/// The champion wagers only once a day.
void EndDuel(Game& game, wire::DuelResult result) {
    const Fight fight = game.EndFight(Fight::Kind::Trader);
    if (result != wire::DuelResult::DuelResultWin) return;
    if (!std::exchange(game.player.today.isWagerWon, true)) GrantPrizes(game, fight);
}

class TraderI final : public Servant<wire::Trader> {
public:
    using Servant::Servant;

    wire::DuelReportView beginChallenge(std::string heroId, Call) override { return world_.Change(BeginDuel, heroId); }
    void endChallenge(wire::DuelResult result, Call) override { world_.Change(EndDuel, result); }
};

const Service<TimeBattleI> kTimeBattle("timeBattle");
const Service<FactionI> kFaction("faction");
const Service<TraderI> kTrader("trader");

}  // namespace
}  // namespace tarvex::server
