/*
 * Turns a player into JSON text and back. The macros make the conversions from lists of fields,
 * whose names are also the keys in the file, so renaming a field changes the format.
 */
#include "server/game/save_file.h"

#include <nlohmann/json.hpp>

#include "core/io/file.h"
#include "core/util/clock.h"

namespace tarvex::server {

// With this macro, reading throws if a listed key is absent. A new field therefore needs a
// default, as in Day, or a value put in by ParsePlayer, or else existing saves no longer load.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Attendant, hero, special)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Hero, id, level, exp, star, quality, breakLevel, equips, skillLevelsBought,
                                   relationLevelsBought, attendants)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Item, id, templateId, count, level, exp, forging)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Formation, heroes, skills, buff)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(StageDay, challengesUsed, purchases, isLevied)
// Older files lack the last of these.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Day, date, isSalaryPaid, orderPurchases, skillPointPurchases, stages,
                                                arenaWins, isWagerWon, dungeonAttacks)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Survivor, position, health, rage)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Player, name, sex, head, frame, level, exp, vip, rank, gold, ingots, heroes, items,
                                   itemsMade, formations, skillPoints, skillPointsCountedAt, stars, chapterChests,
                                   lineUpChests, completedGuides, readNotices, timedStagesWonAt, dungeon, draws,
                                   openedAt, today)

Player ParsePlayer(const std::string& text) {
    // Throws if the text is not JSON. The emplace below adds its key only where there is none, so
    // a saved time is kept.
    nlohmann::json save = nlohmann::json::parse(text);
    // Older files lack it.
    save.emplace("openedAt", Clock::Now().UnixSeconds());
    return save.get<Player>();
}

void WritePlayer(const std::string& path, const Player& player) {
    // Uses a second file beside the save, so that name has to stay free for it.
    File::ReplaceText(path, nlohmann::json(player).dump() + "\n", path + ".new");
}

}  // namespace tarvex::server
