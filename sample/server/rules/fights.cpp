#include "server/rules/fights.h"

#include "core/log/engine_log.h"
#include "server/rules/bag.h"
#include "server/rules/growth.h"
#include "server/rules/views.h"

namespace tarvex::server {

void GrantPrizes(Game& game, const Fight& fight) {
    // The loot first: a level that the lord gains lets the heroes grow further.
    Grant(game, fight.loot);
    for (const int hero : fight.heroes) AddHeroExp(game, game.player.heroes.at(hero), fight.heroExp);
}

wire::PropertySeq HeroExpsOf(const Fight& fight) {
    wire::PropertySeq exps;
    for (const int hero : fight.heroes) exps.push_back({HeroId(hero), fight.heroExp});
    return exps;
}

std::string RivalId(int id) {
    return fmt::format("r{}", id);
}

Rival FindRival(const Game& game, int id) {
    const Row& row = OrRefuse(game.tables->Find("select * from Rival where ID = ?", id), "There is no such lord.");
    Game theirs;
    theirs.tables = game.tables;
    for (const Row& place : game.tables->All("select * from RivalHero where RivalID = ?", id)) {
        CatchAndLog(fmt::format("The lord {} goes without hero {}", id, place.Int("HeroID")), [&] {
            Hero& hero = Recruit(theirs, place.Int("HeroID"));
            hero.level = row.Int("Level");
            hero.quality = row.Int("QLevel");
            theirs.player.formations.front().heroes[place.Int("Position")] = hero.id;
        });
    }

    // The player may have the same heroes, and ids must differ between the two sides of a battle.
    const wire::RoleView role = RoleViewOf(theirs);
    wire::PvpOpponentFormationView army{role.formations.front(), role.heroList};
    for (wire::HeroView& hero : army.heros) hero.id.insert(0, RivalId(id));
    for (wire::FormationPosView& place : army.view.postions) place.heroId.insert(0, RivalId(id));
    return {row, army};
}

}  // namespace tarvex::server
