#include "server/game/save_file.h"

#include <filesystem>

#include <fcntl.h>
#include <nlohmann/json.hpp>
#include <unistd.h>

#include "core/io/file.h"
#include "core/util/clock.h"
#include "core/util/error.h"

namespace tarvex::server {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Attendant, hero, special)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Hero, id, level, exp, star, quality, breakLevel, equips, skillLevelsBought,
                                   relationLevelsBought, attendants)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Item, id, templateId, count, level, exp, forging)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Formation, heroes, skills, buff)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(StageDay, challengesUsed, purchases, isLevied)
// Older files lack the last of these.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Day, date, isSalaryPaid, orderPurchases, skillPointPurchases, stages,
                                                arenaWins, isWagerWon)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Survivor, position, health, rage)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Player, name, sex, head, frame, level, exp, vip, rank, gold, ingots, heroes, items,
                                   itemsMade, formations, skillPoints, skillPointsCountedAt, stars, chapterChests,
                                   lineUpChests, completedGuides, readNotices, timedStagesWonAt, dungeon, draws,
                                   openedAt, today)

namespace {

void FlushToDisk(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isFlushed = file >= 0 && fsync(file) == 0;
    if (file >= 0) close(file);
    if (!isFlushed) throw IOException("Cannot write " + path);
}

}  // namespace

Player ReadPlayer(const std::string& path) {
    nlohmann::json save = nlohmann::json::parse(File::ReadAllText(path));
    // Older files lack it.
    save.emplace("openedAt", Clock::Now().UnixSeconds());
    return save.get<Player>();
}

void WritePlayer(const std::string& path, const Player& player) {
    const std::string draft = path + ".new";
    File::WriteAllText(draft, nlohmann::json(player).dump() + "\n");
    FlushToDisk(draft);
    std::filesystem::rename(draft, path);
}

}  // namespace tarvex::server
