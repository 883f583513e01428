/*
 * Applies experience, levels, posts, equipment and skills to the lord and the heroes. Lord
 * experience enters through AddLordExp, which calls RaiseLordLevel for each level gained, and that
 * refills the military orders. The lord's level in turn caps the heroes in AddHeroExp. Costs and
 * limits are read from the tables at each step, because they change with the level just reached.
 */
#include "server/rules/growth.h"

#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "server/rules/bag.h"

namespace tarvex::server {

namespace {

/// The level that the other lords of the realm are said to have.
constexpr int kRealmLevel = 12;
constexpr int kBonusPercentPerLevel = 10;
constexpr int kSkillsOfAHero = 4;

/// By the `EquipID` of a piece, from 1: head, weapon, clothes, shoes, decoration, treasure, horse.
constexpr std::array<size_t, 7> kSlotOfKind = {0, 4, 2, 3, 1, 5, 5};

void TopUpOrders(Game& game) {
    // Fills up to the level's maximum and takes nothing away: with a maximum of 30, holding 22
    // grants 8, while holding 35 changes nothing.
    const auto missing = static_cast<int>(game.LevelRow().Int("Med1Max") - CountOf(game, kMilitaryOrder));
    if (missing > 0) Grant(game, {{kMilitaryOrder, missing}});
}

}  // namespace

int LordExpBar(const Game& game) {
    // The cost of a level stands in the row of the level to be reached, so level 5 reads row 6.
    const Row* next = game.tables->Find("select * from RoleLevelUpConfig where RoleLv = ?", game.player.level + 1);
    return next ? next->Int("RoleExp") : 0;
}

int LordExpNeeded(const Game& game) {
    return game.player.level < game.tables->One("select * from LevelOpenDay").Int("MaxLvl") ? LordExpBar(game) : 0;
}

void AddLordExp(Game& game, int exp) {
    Player& player = game.player;
    // At the highest level the experience is dropped, not stored.
    if (LordExpNeeded(game) == 0) return;
    player.exp += exp;
    const int manualFrom = game.tables->One("select * from LevelOpenDay").Int("AutoMaxLvl");
    // From AutoMaxLvl on, experience piles up until RaiseLordLevel is called directly. Below it,
    // one gain can pass several levels: 270 against costs of 100 and 150 raises two and leaves 20,
    // if the third costs more. The test for more than 0 ends the loop at the highest level, where
    // RaiseLordLevel would refuse.
    while (player.level < manualFrom && LordExpNeeded(game) > 0 && player.exp >= LordExpNeeded(game)) {
        RaiseLordLevel(game);
    }
}

void RaiseLordLevel(Game& game) {
    const int needed = LordExpNeeded(game);
    if (needed == 0) Refuse("You have reached the highest level.");
    if (game.player.exp < needed) Refuse("You need more experience.");
    game.player.exp -= needed;
    ++game.player.level;
    // Must follow the level change, since the maximum is read from the new level's row.
    TopUpOrders(game);
}

wire::LevelWealView CatchUpBonus(const Game& game) {
    const int behind = std::max(0, kRealmLevel - game.player.level);
    // A lord of level 9 is 3 behind and gets 30 percent; from level 12 on both values are 0.
    return {behind, behind * kBonusPercentPerLevel};
}

void BeginDay(Game& game) {
    const std::string date = game.now.ToString("yyyy-MM-dd");
    if (game.player.today.date == date) return;
    // Replaces the whole day's record, including the tries used on stages, so the new date has to
    // be set after it.
    game.player.today = {};
    game.player.today.date = date;
    TopUpOrders(game);
}

Hero& Recruit(Game& game, int id) {
    const Row& row = game.HeroRow(id);
    const Row& posts = game.tables->One("select * from suicong where HeroId = ?", id);
    // Has to come before the index operator below, which would create the hero and make this test
    // true.
    if (game.player.heroes.contains(id)) Refuse(row.Text("Name") + " serves you already.");
    Hero& hero = game.player.heroes[id];
    hero.id = id;
    hero.star = row.Int("Star");
    int number = 0;
    for (Attendant& post : hero.attendants) post.special = posts.Int("ParID", ++number);
    return hero;
}

int HeroExpNeeded(const Game& game, const Hero& hero) {
    return OrRefuse(game.tables->Find("select * from heroExp where HeroLv = ?", hero.level + 1),
                    "No hero reaches such a level.")
        .Int("HeroExp");
}

int HighestHeroLevel(const Game& game) {
    return game.LevelRow().Int("HerolvMax");
}

void AddHeroExp(Game& game, Hero& hero, int exp) {
    hero.exp += exp;
    // The cost is looked up again for each level. A hero held back by the lord's level keeps at
    // most one level's worth: 500 against a cost of 200 is cut to 200. That hero then rises at the
    // next gain after the cap is lifted.
    while (hero.level < HighestHeroLevel(game) && hero.exp >= HeroExpNeeded(game, hero)) {
        hero.exp -= HeroExpNeeded(game, hero);
        ++hero.level;
    }
    hero.exp = std::min(hero.exp, HeroExpNeeded(game, hero));
}

void Relieve(Player& player, int hero) {
    for (Formation& formation : player.formations) {
        std::erase_if(formation.heroes, [&](const auto& place) { return place.second == hero; });
    }
    for (auto& [id, host] : player.heroes) {
        for (Attendant& post : host.attendants) {
            // Only the occupant is cleared; the post and its special value stay with the host.
            if (post.hero == hero) post.hero = 0;
        }
    }
}

void TakeOff(Player& player, const std::string& pieceId) {
    // The slot is blanked and not erased, because Wear addresses slots by index.
    for (auto& [id, hero] : player.heroes) std::ranges::replace(hero.equips, pieceId, std::string());
}

void Wear(Game& game, Hero& hero, const std::string& pieceId) {
    const int kind = RowOf(game, game.OwnItem(pieceId), wire::ItemType::EquipItemType).Int("EquipID");
    // Done before the piece is put on, or it would be removed from its new slot as well. It also
    // keeps one piece from being worn by two heroes.
    TakeOff(game.player, pieceId);
    // Kind 2 reads index 1 and lands in slot 4. Kinds 6 and 7 share slot 5, so one replaces the
    // other. The piece replaced stays among the player's items.
    hero.equips[kSlotOfKind.at(static_cast<size_t>(kind - 1))] = pieceId;
}

std::vector<Skill> SkillsOf(const Game& game, const Hero& hero) {
    const Row& firstLevel = game.tables->One("select * from SkillLevelUp where Lv1 = 1");
    std::vector<Skill> skills;
    for (int place = 1; place <= kSkillsOfAHero; ++place) {
        // Only the first number of the column's text is the skill's id, so "[12,3]" gives 12. An
        // id of 0 is skipped, and later skills still keep their own place.
        const int id = Parse<int>(SplitAny(game.HeroRow(hero.id).Text("skill", place), "[,]", EmptyPieces::Drop).at(0));
        if (id == 0) continue;
        const int bought = hero.skillLevelsBought.contains(id) ? hero.skillLevelsBought.at(id) : 0;
        // Two bought levels make level 3, but the result is 0 while the hero is below the level
        // that this place asks for.
        skills.push_back({id, place, hero.level >= firstLevel.Int("HeroLv", place) ? 1 + bought : 0});
    }
    return skills;
}

std::vector<int> RelationsOf(const Game& game, const Hero& hero) {
    const Row& row = game.HeroRow(hero.id);
    std::vector<int> relations;
    const auto add = [&](const std::string& id) {
        CatchAndLog(fmt::format("Hero {} goes without relation {}", hero.id, id),
                    [&] { relations.push_back(Parse<int>(id)); });
    };
    for (const std::string& id : Split(row.Text("Relationship"), ',', EmptyPieces::Drop)) add(id);
    // Each break level opens one more of these.
    int breakLevel = 0;
    for (const std::string& id : Split(row.Text("ExdRelation"), ',', EmptyPieces::Drop)) {
        // The counter moves on for entries still closed too, so break level 2 opens exactly the
        // first two.
        if (++breakLevel <= hero.breakLevel) add(id);
    }
    return relations;
}

const Row* RelationRow(const Game& game, int relation, int level) {
    const Row* row = level < 1 ? nullptr : game.tables->Find("select * from yuanfen where ID = ?", relation);
    // Follows Next once for each level above 1: level 3 is two steps from the starting row. A
    // broken chain ends in null.
    return row && level > 1 ? RelationRow(game, row->Int("Next"), level - 1) : row;
}

}  // namespace tarvex::server
