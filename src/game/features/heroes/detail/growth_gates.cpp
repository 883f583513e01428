/*
 * Answers, from the config tables and what the player holds, what a hero's next advance, star or
 * break costs and whether it is within reach. The cost lookups give an empty reference when there
 * is no further row, and the yes-or-no checks test for that before they read a price. Advances
 * come before breaks: a hero with advances left is not yet at a break stage. No request is sent
 * from here, but NextBreak writes into the row that it has looked up.
 */
#include "game/features/heroes/detail/growth_gates.h"

#include "core/log/engine_log.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/texts.h"
#include "game/features/heroes/list/hero_rules.h"

namespace tarvex::game {

using data::HeroData;

namespace {

constexpr const char* kBreakPill = "tdan";

data::GameConfigManager& Tables() {
    return data::GameConfigManager::Instance();
}

template <class Row>
Ref<Row> RowAt(const std::vector<Ref<Row>>& rows, int index) {
    // An index at or past the end gives null, so an empty list does too. Only the upper end is
    // tested, so the index must be 0 or more.
    return index < Count(rows) ? rows[index] : nullptr;
}

Ref<data::YuanfenUnLock> NextBreakCost(const HeroData& hero) {
    // The break rows are initialised before each lookup, so callers need no set-up of their own.
    Tables().heroConfig->InitBreakConfig();
    return Tables().heroConfig->GetBreakLvUpConfigByBreakLv(hero.heroView->breakLevel + 1);
}

/// Even what costs none of an item needs one to be held.
bool IsEnough(int held, int needed) {
    return held >= std::max(needed, 1);
}

}  // namespace

int HeldCount(const std::string& templateId) {
    const auto stack = data::CurrentItems().GetItemByTemplateId(templateId);
    return stack ? stack->itemView->num : 0;
}

int64_t HeldGold() {
    return data::CurrentRole().roleView->jinbi;
}

// ---- Advancing ----

bool HasAdvancesLeft(const HeroData& hero) {
    // A hero at quality level 3 with 4 rows has one advance left; at level 4 there is none.
    return hero.heroView->qualityLevel < Count(Tables().levelUpConfig->GetLevelUpsByHeroID(hero.heroConfig->ID));
}

Ref<data::LevelUpConfig> AdvanceGains(const HeroData& hero, int qualityLevel) {
    return RowAt(Tables().levelUpConfig->GetLevelUpsByQLevelHeroID(hero.heroConfig->ID, qualityLevel), 0);
}

Ref<data::LevelUpConsumeConfig> NextAdvanceCost(const HeroData& hero) {
    // The cost table is asked by level alone, not by hero, so without this test it could answer
    // for a level that this hero does not have.
    if (!HasAdvancesLeft(hero)) return {};
    return RowAt(Tables().heroConfig->GetLevelUpConsumeConfigByQLevel(hero.heroView->qualityLevel + 1), 0);
}

int ColourAfterAdvance(const HeroData& hero) {
    constexpr std::array kRisesAt = {"Hero.Upgrade.G2BLevel", "Hero.Upgrade.B2PLevel", "Hero.Upgrade.P2VLevel"};
    const int colour = hero.Color();
    // Colours 1 to 3 have an entry in the list, at colour - 1; others stay as they are.
    if (colour < 1 || colour > Count(kRisesAt)) return colour;

    bool rises = false;
    if (const std::string* level = Tables().GlobalConfigs.Find(kRisesAt[colour - 1])) {
        // With colour 2 and a hero at level 4, a "Hero.Upgrade.B2PLevel" of 5 gives colour 3. If
        // the parse throws, the flag stays false and so does the rise.
        CatchAndLog(kRisesAt[colour - 1], [&] { rises = Parse<int>(*level) == hero.heroView->qualityLevel + 1; });
    }
    return rises ? colour + 1 : colour;
}

bool CanAdvance(const HeroData& hero) {
    const auto cost = NextAdvanceCost(hero);
    return cost && IsEnough(HeldCount(kAdvanceItem), cost->Advanced) && HeldGold() >= cost->Spend &&
           hero.heroView->level >= cost->General_Lv;
}

// ---- Stars ----

Ref<data::StarUpConfig> NextStarCost(const HeroData& hero) {
    if (hero.heroView->star >= kMostStars) return {};
    // Rows count from 0, so the present star is the index of the next one: a hero with 2 stars
    // reads the third row.
    return RowAt(Tables().heroConfig->QueryStarUpsByQColor(hero.heroConfig->QColor), hero.heroView->star);
}

bool CanStarUp(const HeroData& hero) {
    const auto cost = NextStarCost(hero);
    return cost && IsEnough(SoulsHeld(hero), cost->StarUp) && HeldGold() >= cost->Spend;
}

std::array<int, 3> MainProperties(const HeroData& hero) {
    const auto total = [&](const char* code) {
        const auto property = hero.getHeroProperty(code);
        // A property that the hero lacks counts as 0. The growth is made an int on its own, before
        // it is added.
        return property ? property->value + ToInt(property->grow) : 0;
    };
    return {total("hp"), total("power"), total("magic")};
}

// ---- Breaks ----

BreakStage BreakStageOf(const HeroData& hero) {
    if (HasAdvancesLeft(hero)) return BreakStage::AdvancesLeft;
    const int id = hero.heroConfig->ID;
    const int breaks = Count(Tables().levelUpConfig->GetBreakLevelUpsByHeroID(id));
    // Having no rows is logged but does not stop the page: no break level of 0 or more is below 0,
    // so the hero counts as finished.
    if (breaks == 0) EngineLog::Error(FormatText("canBreak(){0}break config is null", id));
    return hero.heroView->breakLevel < breaks ? BreakStage::BreakNext : BreakStage::Finished;
}

Ref<data::BreakLevelUpConfig> NextBreak(const HeroData& hero) {
    const auto row =
        Tables().levelUpConfig->GetBreakLevelUpsByQLevelHeroID(hero.heroConfig->ID, hero.heroView->breakLevel + 1);
    const auto cost = NextBreakCost(hero);
    if (!row || !cost) return {};

    const std::vector<std::string> relations = Split(hero.heroConfig->ExdRelation, ',');
    // The relation is a position in the comma-separated list: 1 in "a,b,c" gives "b". Outside the
    // list, FateDes keeps what it had.
    if (cost->UnlockRelation >= 0 && cost->UnlockRelation < Count(relations)) {
        row->FateDes = relations[cost->UnlockRelation];
    }
    row->name_pre = cost->RankName;
    row->need_med = cost->ReqMed3;
    row->need_ted = cost->ReqTdan;
    row->need_money = cost->Spend;
    row->need_level = cost->ReqLevel;
    return row;
}

std::optional<std::string> BreakObstacle(const HeroData& hero) {
    const auto cost = NextBreakCost(hero);
    if (!cost) return Msg(HERO, "tip_break_noconfig");
    // The first lack found is the one told, so the order of these tests is the order of the
    // messages. Unlike IsEnough, they let a need of 0 pass with nothing held.
    if (HeldCount(kAdvanceItem) < cost->ReqMed3) return Msg(HERO, "tip_break_nomed");
    if (HeldCount(kBreakPill) < cost->ReqTdan) return Msg(HERO, "tip_break_nopill");
    if (HeldGold() < cost->Spend) return Msg(HERO, "tip_break_nomoney");
    if (hero.heroView->level < cost->ReqLevel) return Msg(HERO, "tip_break_nolevel", cost->ReqLevel);
    return std::nullopt;
}

}  // namespace tarvex::game
