#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

// All that is saved of the player. Whatever follows from it, such as a hero's properties, is worked out in views.h.
// A new field needs a place in game/save_file.cpp.

namespace tarvex::server {

struct Attendant {
    int hero = 0;     ///< None when 0.
    int special = 0;  ///< The hero who gives more in this post.

    bool operator==(const Attendant&) const = default;
};

struct Hero {
    static constexpr size_t kEquipSlots = 6;
    static constexpr size_t kAttendantPosts = 2;

    int id = 0;  ///< That of the hero's row.
    int level = 1;
    int exp = 0;
    int star = 1;
    int quality = 1;  ///< One more with each advance.
    int breakLevel = 0;
    std::array<std::string, kEquipSlots> equips;  ///< Item ids.
    std::map<int, int> skillLevelsBought;         ///< By skill id.
    std::map<int, int> relationLevelsBought;      ///< By the id of the relation's first level.
    std::array<Attendant, kAttendantPosts> attendants;
};

/// A stack of items, a piece of equipment or a formation buff.
struct Item {
    std::string id;
    std::string templateId;
    int count = 1;
    int level = 1;
    int exp = 0;
    /// For each main property of a piece: where its growth lies in the range of the table, from 0 to 100.
    std::array<int, 2> forging = {};
};

struct Formation {
    std::map<int, int> heroes;  ///< By position.
    std::map<int, int> skills;  ///< The lord's, by slot.
    std::string buff;           ///< An item id.
};

struct StageDay {
    int challengesUsed = 0;  ///< Below 0 after a levy.
    int purchases = 0;
    bool isLevied = false;
};

/// What starts anew each day.
struct Day {
    std::string date;
    bool isSalaryPaid = false;
    int orderPurchases = 0;
    int skillPointPurchases = 0;
    std::map<int, StageDay> stages;
    std::map<int, int> arenaWins;  ///< By rival.
    bool isWagerWon = false;       ///< That of the tavern's guest.
    int dungeonAttacks = 0;
};

/// A monster of the guild dungeon, as the last attempt left it.
struct Survivor {
    std::string position;
    int health = 0;
    int rage = 0;
};

struct Player {
    static constexpr size_t kFormations = 3;

    std::string name;
    int sex = 1;
    std::string head;
    std::string frame;
    int level = 1;
    int exp = 0;
    int vip = 0;
    int rank = 1;
    std::int64_t gold = 0;
    int ingots = 0;

    std::map<int, Hero> heroes;
    std::vector<Item> items;
    std::map<std::string, int> itemsMade;  ///< By the letter with which their ids begin.
    std::array<Formation, kFormations> formations;
    int skillPoints = 0;
    std::int64_t skillPointsCountedAt = 0;  ///< In Unix seconds.

    std::map<int, int> stars;                     ///< Of the stages that are won.
    std::set<std::pair<int, int>> chapterChests;  ///< Those opened: the chapter, and the chest from 1.
    std::set<int> lineUpChests;
    std::set<int> completedGuides;
    std::set<int> readNotices;
    std::map<int, std::int64_t> timedStagesWonAt;
    std::vector<Survivor> dungeon;
    int draws = 0;              ///< Seeds the next draw of chance.
    std::int64_t openedAt = 0;  ///< When the server opened, in Unix seconds.
    Day today;
};

}  // namespace tarvex::server
