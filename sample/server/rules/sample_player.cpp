/*
 * Builds the game that a player starts with. SampleGame sets the tables and the time, then the
 * player's numbers, and grants the goods in the lists. RaiseArmy comes last: it recruits heroes,
 * dresses them and sets up the first formation.
 */
#include "server/rules/sample_player.h"

#include "core/log/engine_log.h"
#include "server/rules/bag.h"
#include "server/rules/growth.h"

namespace tarvex::server {

namespace {

constexpr int kNamingGuide = 1, kPrologueGuide = 2, kDeploymentGuide = 3;
constexpr int kGuanYu = 1001, kZhangFei = 1002, kHuangZhong = 1003, kHuaTuo = 1004, kZhugeLiang = 1005;

// Stacks get the ids "i1", "i2" and so on in this order, pieces "e1" and buffs "b1".
constexpr const char* kStacks =
    "med1:70; exp1:12; ref:8; chest1:1; dragon_blade-1:2; s1001:14; s1006:30; s1004:20; med2:10;"
    "med3:25; tally:2; scroll:2; iron:8";
constexpr const char* kPieces =
    "iron_sword:1; tiger_helm:1; tiger_mail:1; feather_fan:1; steel_sabre:1; straw_sandals:1";
// "wedge" stands twice; IdOf takes the first that it finds.
constexpr const char* kBuffs = "wedge:1; crane_wing:1; wedge:2";

/// Empty for one that the tables do not have.
std::string IdOf(const Player& player, const std::string& templateId) {
    const auto item = std::ranges::find(player.items, templateId, &Item::templateId);
    return item == player.items.end() ? "" : item->id;
}

void RaiseArmy(Game& game) {
    constexpr std::pair<int, int> kLevels[] = {
        {kGuanYu, 10}, {kZhangFei, 9}, {kHuangZhong, 8}, {kHuaTuo, 7}, {kZhugeLiang, 1}};
    for (const auto& [id, level] : kLevels) {
        // Each hero is tried by himself, so one that the tables lack does not keep out the next.
        CatchAndLog(fmt::format("A new player goes without hero {}", id), [&] { Recruit(game, id).level = level; });
    }
    Player& player = game.player;
    constexpr std::pair<int, const char*> kOutfits[] = {
        {kGuanYu, "iron_sword"}, {kGuanYu, "tiger_helm"}, {kZhangFei, "tiger_mail"}};
    for (const auto& [hero, templateId] : kOutfits) {
        const std::string piece = IdOf(player, templateId);
        // Skipped when the hero or the piece is missing; at() would throw for an absent hero.
        if (player.heroes.contains(hero) && !piece.empty()) Wear(game, player.heroes.at(hero), piece);
    }
    // Divided by three, the positions give one hero in front, one in the centre and two in the
    // rear. kZhugeLiang gets no place here.
    player.formations.front() = {.heroes = {{1, kZhangFei}, {4, kGuanYu}, {6, kHuaTuo}, {7, kHuangZhong}},
                                 .skills = {{0, 1}},
                                 .buff = IdOf(player, "wedge")};
}

}  // namespace

Game SampleGame(const Tables& tables, DateTime now, bool newRole) {
    Game game;
    // The game keeps only a pointer, so `tables` must outlive it.
    game.tables = &tables;
    game.now = now;
    Player& player = game.player;
    if (!newRole) {
        player.name = "Liu Bei";
        player.completedGuides = {kNamingGuide, kPrologueGuide, kDeploymentGuide};
        player.stars = {{101, 3}, {102, 2}};
    }
    player.openedAt = now.UnixSeconds();
    player.head = "male001";
    player.level = 10;
    player.exp = 120;
    player.vip = 1;
    player.gold = 25'000;
    player.ingots = 300;
    player.skillPoints = 10;
    player.skillPointsCountedAt = now.UnixSeconds();
    // Goods come before the army, because outfits and the formation's buff are looked up among the
    // items.
    for (const char* goods : {kStacks, kPieces, kBuffs}) Grant(game, ParseLoot(game, goods));
    RaiseArmy(game);
    return game;
}

}  // namespace tarvex::server
