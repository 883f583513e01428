/*
 * Hides from the rules what the tables cannot describe, and puts it back when the player is saved.
 * The constructor keeps one copy of the player as loaded, then lowers numbers, removes entries and
 * clears what pointed to them, and keeps a second copy of the result. Restore compares the current
 * player with that second copy: what has not changed since gets its loaded value back, and what
 * play has changed stays.
 */
#include "server/rules/left_out.h"

#include "core/log/engine_log.h"
#include "server/rules/bag.h"
#include "server/rules/campaign.h"
#include "server/rules/views.h"

namespace tarvex::server {

namespace {

/// Whether `look` finds in the tables what the client must know. If not, the log says what is missing.
template <class Look>
bool Exists(const std::string& name, Look look) {
    return CatchAndLog(name + " is left out", look);
}

/// The view of a hero who has nothing and nobody, which fails only for what is his own.
void ViewAlone(const Game& game, Hero hero) {
    Game alone;
    alone.tables = game.tables;
    hero.equips = {};
    for (Attendant& post : hero.attendants) post.hero = 0;
    ViewOf(alone, hero);
}

/// Lowers what is above the highest number of a column.
void Limit(const Game& game, int& number, const char* column, const char* table) {
    // Names cannot be bound to a statement, so they are put into its text. An empty table gives
    // NULL, which reads as 0.
    const int highest =
        game.tables->One(fmt::format("select max({}) as Highest from {}", column, table)).Int("Highest");
    if (number <= highest) return;
    EngineLog::Warning(fmt::format("{} of {} ends at {}, so {} is left out", column, table, highest, number));
    number = highest;
}

void ForgetAbsentees(Player& player) {
    const auto hasItem = [&](const std::string& id) { return std::ranges::count(player.items, id, &Item::id) > 0; };
    for (auto& [id, hero] : player.heroes) {
        for (std::string& piece : hero.equips) piece = hasItem(piece) ? piece : "";
        for (Attendant& post : hero.attendants) post.hero = player.heroes.contains(post.hero) ? post.hero : 0;
    }
    for (Formation& formation : player.formations) {
        std::erase_if(formation.heroes, [&](const auto& place) { return !player.heroes.contains(place.second); });
        if (!hasItem(formation.buff)) formation.buff.clear();
    }
}

// insert() does not replace, so an entry won anew in the meantime keeps its present state.
template <class Entries>
void BringBack(Entries& entries, const Entries& shown, const Entries& saved) {
    for (const auto& entry : saved) {
        if (!shown.contains(entry.first)) entries.insert(entry);
    }
}

/// Gives the fields that are as they were shown the values that they had before.
template <class Record, class... Fields>
void BringBackUnchanged(Record& record, const Record& shown, const Record& saved, Fields Record::*... fields) {
    ((record.*fields == shown.*fields ? void(record.*fields = saved.*fields) : void()), ...);
}

/// What he had may meanwhile serve others.
void GiveUpWhatOthersHave(Hero& hero, const Player& others) {
    for (std::string& piece : hero.equips) {
        if (std::ranges::count(others.items, piece, &Item::id) == 0 || IsInUse(others, piece)) piece.clear();
    }
    for (Attendant& post : hero.attendants) {
        if (StateOf(others, post.hero) != wire::HeroState::Default) post.hero = 0;
    }
}

}  // namespace

LeftOut::LeftOut(Game& game) : saved_(game.player) {
    Player& player = game.player;
    // The join pairs the rows of both tables, so this is the lower of the two maxima: 80 and 60
    // give 60.
    Limit(game, player.level, "min(RoleLv, MaxLvl)", "RoleLevelUpConfig, LevelOpenDay");
    Limit(game, player.vip, "VIPLv", "VipConfig");
    std::erase_if(player.items,
                  [&](const Item& item) { return !Exists("Item " + item.templateId, [&] { ViewOf(game, item); }); });
    for (auto& [id, hero] : player.heroes) {
        Limit(game, hero.level, "HeroLv - 1", "heroExp");
        // Lowered before the check below, since ViewOf needs the quality's row: the hero then
        // stays, instead of being taken out.
        Limit(game, hero.quality, "QLevel", "jinjiexiaohao");
    }
    std::erase_if(player.heroes, [&](const auto& entry) {
        return !Exists(fmt::format("Hero {}", entry.first), [&] { ViewAlone(game, entry.second); });
    });
    std::erase_if(player.stars, [&](const auto& entry) {
        return !Exists(fmt::format("Stage {}", entry.first), [&] { StageRow(game, entry.first); });
    });
    for (Formation& formation : player.formations) {
        std::erase_if(formation.skills, [&](const auto& held) {
            return !Exists(fmt::format("The lord's skill {}", held.second),
                           [&] { game.tables->One("select ID from masterskill where ID = ?", held.second); });
        });
    }
    // Runs once items and heroes are gone, and before the copy, so that the cleared places count
    // as shown.
    ForgetAbsentees(player);
    shown_ = player;
}

Player LeftOut::Restore(Player player) const {
    // Loaded at level 90 and shown at 80, he is saved as 90 while he is still at 80, but as 81
    // once he has risen.
    BringBackUnchanged(player, shown_, saved_, &Player::level, &Player::vip);
    for (const Item& item : saved_.items) {
        if (std::ranges::count(shown_.items, item.id, &Item::id) == 0) player.items.push_back(item);
    }
    // Taken after the items are back, since GiveUpWhatOthersHave looks for pieces among them, and
    // before the heroes are, so that a returning hero's own claims do not count as another's.
    const Player others = player;
    BringBack(player.heroes, shown_.heroes, saved_.heroes);
    for (auto& [id, hero] : player.heroes) {
        if (const auto shown = shown_.heroes.find(id); shown != shown_.heroes.end()) {
            // Equipment and attendants are compared as whole arrays, so one changed slot keeps all
            // the present ones.
            BringBackUnchanged(hero, shown->second, saved_.heroes.at(id), &Hero::level, &Hero::quality, &Hero::equips,
                               &Hero::attendants);
        } else if (!others.heroes.contains(id)) {
            // Only for heroes brought back just now; one who was recruited anew is left as he is.
            GiveUpWhatOthersHave(hero, others);
        }
    }
    for (size_t i = 0; i < player.formations.size(); ++i) {
        BringBackUnchanged(player.formations[i], shown_.formations[i], saved_.formations[i], &Formation::heroes,
                           &Formation::skills, &Formation::buff);
    }
    BringBack(player.stars, shown_.stars, saved_.stars);
    return player;
}

}  // namespace tarvex::server
