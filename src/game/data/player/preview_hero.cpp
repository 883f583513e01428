/*
 * Builds a server-style record from a hero's table row, then wraps it in a `HeroData`, so that
 * screens can treat an unowned hero like an owned one. Values not set here keep the record's
 * defaults.
 */
#include "game/data/player/preview_hero.h"

#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/level_up_tables.h"
#include "game/data/tables/role_tables.h"

namespace tarvex::data {
namespace {

constexpr int kNominalPower = 5;
constexpr size_t kAttendantSlots = 2;
constexpr size_t kGrowthValues = 3;

Array<Ref<protocol::GrowableProperty>> StartingProperties(const HeroConfig& row) {
    // The codes are the keys by which `HeroData::getHeroProperty` finds these values.
    const std::pair<const char*, int> values[] = {
        {"hp", row.HP},       {"hp_rec", row.Hp_rec}, {"power", row.Power}, {"armor", row.Armor},
        {"magic", row.Magic}, {"resist", row.Resist}, {"crit", row.Crit},   {"crit_res", row.CritRes}};
    Array<Ref<protocol::GrowableProperty>> properties;
    for (const auto& [code, value] : values)
        properties.push_back(MakeRef<protocol::GrowableProperty>(code, value, 0.0f));
    return properties;
}

}  // namespace

Ref<HeroData> MakePreviewHero(const Ref<HeroConfig>& row, int qualityLevel) {
    const auto view = MakeRef<protocol::HeroView>();
    view->templateId = row->ID;
    view->name = row->Name;
    view->compositeCombat = kNominalPower;
    view->level = 1;
    // The row of level 2 gives the experience needed to leave level 1. Without such a row the
    // default stays.
    if (const auto next = GameConfigManager::Instance().roleConfig->HeroLvUpExpMap.Get(view->level + 1))
        view->levelupExp = next->HeroExp;
    view->star = static_cast<uint8_t>(row->Star);
    view->qColor = row->QColor;
    view->qualityLevel = qualityLevel;
    // Gives each slot an empty entry, so the list has its full length though nothing is worn.
    view->equips.resize(kEquipSlots);
    view->attendants.resize(kAttendantSlots);
    view->state = protocol::HeroState::Default;
    // All three growth values are taken or none: a shorter list leaves the defaults.
    if (const auto growth = row->GetGrowValue(1); growth && growth->size() >= kGrowthValues) {
        view->hpGrow = static_cast<float>((*growth)[0]);
        view->powerGrow = static_cast<float>((*growth)[1]);
        view->intelGrow = static_cast<float>((*growth)[2]);
    }
    view->properties = StartingProperties(*row);
    const auto hero = MakeRef<HeroData>(row, view);
    // Before the bag is loaded, `soul` stays empty and `isEnoughSoul` gives false.
    if (const auto bag = GameDataManager::Instance().itemData) hero->soul = bag->souls.Get(row->ID);
    return hero;
}

}  // namespace tarvex::data
