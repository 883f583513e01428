/*
 * Builds the record of a battle unit before the fight and answers what the screens ask about it. A
 * hero's record is filled in one go from its table row, its server view and its computed
 * properties. Skill lists, loot and the icon are fetched when first asked for and then kept in the
 * record, so later calls work on the kept value. Lookups that find nothing give an empty or zero
 * answer instead of failing. The description at the end decides which members can be reached by
 * name.
 */
#include "game/data/battle/tarvex_unit_dimic.h"

#include "app/assets/loader_utils.h"
#include "app/util/string_utils.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_fields.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/battle/k3d_zone_unit.h"
#include "game/data/constants.h"
#include "game/data/formation/formation.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/data/tables/quality_map.h"
#include "platform/engine/scene/entity.h"
#include "ui/core/graphics/image.h"
#include "zone/rules/properties/unit_properties.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::data {

Ref<TarvexUnitDimic> TarvexUnitDimic::OfHero(const HeroData& hero, int position) {
    const HeroConfig& row = *hero.heroConfig;
    const protocol::HeroView& view = *hero.heroView;
    auto unit = MakeRef<TarvexUnitDimic>();
    unit->templateID = row.ID;
    unit->IsAwaken = hero.IsAwaken();
    unit->AwakenTemID = hero.AwakenTemID();
    unit->index = position;
    // Positions from `kFieldPositions` on belong to reinforcements and are kept as they are; a
    // unit on the field gets 0.
    unit->rescueIndex = position >= Formation::kFieldPositions ? position : 0;
    unit->level = view.level;
    unit->starCount = view.star;
    unit->qualityColor = view.qColor;
    unit->qualityPlus = view.qualityLevel;
    unit->qualityBreakLevel = view.breakLevel;
    unit->iconName = row.HeadIcon(hero.IsAwaken());
    unit->isSolo = hero.CanDuel();
    unit->prop = hero.getTarvexHeroProp();
    return unit;
}

bool TarvexUnitDimic::inSoloPos() const {
    return Formation::IsSoloPos(index);
}

int TarvexUnitDimic::combateScore() const {
    return prop ? prop->combatValue : 0;
}

std::vector<int> TarvexUnitDimic::ActiveSkillList() {
    // Parsed once and then kept. Without `prop` nothing is stored, so a `prop` that is set later
    // is still read. A list from `SetActiveSkillList` is never overwritten here.
    if (!activeSkillList && prop) activeSkillList = app::StringUtils::ParseIntList(prop->LaunchSkillActive);
    return activeSkillList.value_or(std::vector<int>());
}

int TarvexUnitDimic::GetIndexSkillID(int skillIndex) {
    const std::vector<int> skills = ActiveSkillList();
    // With three skills, index 2 gives the last one and index 3 gives -1.
    return skillIndex < std::ssize(skills) ? At(skills, skillIndex) : -1;
}

std::vector<int> TarvexUnitDimic::GetSkillIDQueue() const {
    return prop ? app::StringUtils::ParseIntList(prop->LaunchSkillQueue, /*isUnique=*/true) : std::vector<int>();
}

std::string TarvexUnitDimic::QualityColorName() const {
    return QualityMapConfigManager::Instance().GetQualityColorName(qualityColor);
}

std::string TarvexUnitDimic::QualityPlusName() const {
    return QualityMapConfigManager::Instance().GetQualityPlusName(qualityColor, qualityPlus, qualityBreakLevel);
}

bool TarvexUnitDimic::IsHasLoot() {
    const auto& source = BattleSetup::Instance().lootSource;
    // The source is asked only while the list is empty, so loot already given is never replaced.
    // If it has nothing to give, the next call asks again.
    if (lootList.empty() && source) lootList = source();
    return !lootList.empty();
}

Ref<battle::TVXFormationUnitInfo> TarvexUnitDimic::GetFormationUnitInfo() const {
    auto info = MakeRef<battle::TVXFormationUnitInfo>();
    info->templateID = templateID;
    info->index = index;
    info->qualityColor = qualityColor;
    info->qualityPlus = qualityPlus;
    info->qualityBreakLevel = 1;  // Whatever the unit has.
    info->iconName = iconName;
    info->starCount = starCount;
    info->level = static_cast<int16_t>(level);
    info->isSolo = isSolo;
    info->activeSkillList = activeSkillList.value_or(std::vector<int>());
    return info;
}

bool TarvexUnitDimic::isValidateTemplateID() const {
    return BattleSetup::Instance().GetUnitProp(templateID) != nullptr;
}

Ref<ui::Image> TarvexUnitDimic::IconImage() {
    // The kept image can have been disposed elsewhere, in which case it is loaded afresh. A load
    // that gave nothing is also tried again on the next call.
    if (!iconImage_ || iconImage_->IsDisposed()) {
        EngineLog::Warning("load icon image:" + iconName);
        iconImage_ = app::LoaderUtils::LoadImage(Constants::PATH_ICON_ITEM, iconName);
    }
    return iconImage_;
}

void TarvexUnitDimic::PreLoadHeadIcon() {
    // While a battle runs nothing is loaded ahead; the icon then waits for the first call of
    // `IconImage`.
    if (BattleSetup::Instance().isRunTimeBattle) return;
    CatchAndLog("Loading a unit's icon", [&] {
        // The name has to be found first, because `IconImage` loads by it. A failure in either
        // step is logged and does not reach the caller.
        if (iconName.empty()) iconName = IconNameFromTables();
        IconImage();
    });
}

std::string TarvexUnitDimic::IconNameFromTables() const {
    // `monsterID` alone chooses the table: above 0 the monster's row counts and `templateID` is
    // ignored. An unknown id gives an empty name, which the next preload looks up again.
    if (monsterID > 0) {
        const auto monster = HeroMonsterConfig::QueryHeroMonsterByID(monsterID);
        return monster ? monster->icon() : "";
    }
    const auto hero = Require(GameConfigManager::Instance().heroConfig.get()).QueryHeroById(templateID);
    return hero ? hero->icon : "";
}

void TarvexUnitDimic::Describe() {
    using T = TarvexUnitDimic;
    // The view's class is described here too, since `unit` exposes it.
    K3DZoneUnit::Describe();
    TARVEX_WITH_FIELDS(Class<T>("TarvexUnitDimic"), T, templateID, IsAwaken, AwakenTemID, monsterID, level, force,
                       index, rescueIndex, isSolo, isBoss, isEnterAddBuff, prop, InitHP, MaxHP, name, iconName,
                       qualityColor, qualityPlus, qualityBreakLevel, starCount, exp, kilnGameObject, XUnit, unit,
                       isEnableFeature, selfDamage, enemyDamage, generateHealing, receiveHealing, killUnitCount,
                       remainPercent)
        .Property("ID", &T::ID)
        .Property("IsScudRescue", &T::IsScudRescue)
        .Property("IsFormate", [](const T& self) { return self.isFormate; })
        .Property("SkillInterval", &T::SkillInterval)
        .Property("RemainHP", &T::RemainHP)
        .Method("RemainMP", &T::RemainMP)
        .Method("Reset", &T::Reset)
        .Property("TemplateID", &T::TemplateID)
        .Property("ModelScale", &T::ModelScale, &T::SetModelScale);
}

}  // namespace tarvex::data
