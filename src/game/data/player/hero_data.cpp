/*
 * Answers questions about one hero by combining its table row with the server's record. Skill
 * levels are taken from the record when it is set, and decide which skills are open; the open
 * skills in turn feed the attributes handed to a battle. Fates come from the tables alone, and
 * their two lists are kept after the first request. Much of this dereferences `heroView`, so a
 * hero without a record can only be asked what its row or an explicit check can answer.
 */
#include "game/data/player/hero_data.h"

#include "app/lang_manager.h"
#include "app/util/string_utils.h"
#include "core/reflection/describe_members.h"
#include "core/text/number_text.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/battle/hero_attributes.h"
#include "game/data/constants.h"
#include "game/data/items/item_data.h"
#include "game/data/lists.h"
#include "game/data/player/hero_records.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/level_up_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/data/tables/role_tables.h"
#include "game/data/tables/skill_tables.h"
#include "game/protocol/ice_convert_helper.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::data {

HeroData::HeroData(Ref<HeroConfig> row, Ref<protocol::HeroView> view) : heroConfig(std::move(row)) {
    // Without a record, `heroView` stays null and the skill levels stay empty.
    if (view) SetView(std::move(view));
}

void HeroData::SetView(Ref<protocol::HeroView> view) {
    // Read before the next line moves `view` away.
    heroSkillLevels = protocol::IceConvertHelper::ConvertIntIntPairs(view->skills);
    heroView = std::move(view);
}

void HeroData::Wear(const Ref<EquipsItemData>& piece) {
    piece->heroID = heroConfig->ID;
    // `positionInt()` must lie below `kEquipSlots`, since the array's index is not checked.
    equips[piece->positionInt()] = piece;
}

void HeroData::TakeOffEquips() {
    for (const auto& piece : std::exchange(equips, {})) {
        // If hero 7 still has a piece in a slot that is now marked 9, the slot is emptied but the
        // mark stays 9. Only marks that still name this hero go back to 0.
        if (piece && piece->heroID == heroConfig->ID) piece->heroID = 0;
    }
}

bool HeroData::IsAwaken() const {
    return heroView && heroView->awakenState == Constants::CONST_AWAKESTATE_ED;
}

bool HeroData::CanDuel() const {
    return heroConfig->IsSolo == 1;
}

int HeroData::TemplateID() const {
    // An awakened hero whose row gives 0 as its awakened template keeps the template of the row's
    // `ID`.
    return IsAwaken() && AwakenTemID() != 0 ? AwakenTemID() : heroConfig->ID;
}

int HeroData::AwakenTemID() const {
    return heroConfig->Awaken3DID;
}

std::string HeroData::getVIPQuality() const {
    // `Color()` reads the record, so this and the two sprite names below need one.
    return QualityMapConfigManager::Instance().GetVIPQuality(static_cast<protocol::QualityColor>(Color()));
}

std::string HeroData::GetQualitySpriteName() const {
    return QualityMapConfigManager::Instance().GetQualityColorName(Color());
}

std::string HeroData::GetQualityAdvanceSpriteName() const {
    return QualityMapConfigManager::Instance().GetQualityPlusName(Color(), heroView->qualityLevel,
                                                                  heroView->breakLevel);
}

int HeroData::getNeedSoulNum() const {
    if (!heroView) return heroConfig->getNeedSoulNum();
    // The rows of all colours, as one list: the hero's own colour plays no part.
    const auto& rows = GameConfigManager::Instance().roleConfig->starupConfig;
    // The star count is the index, held to the last row: with six rows, 2 stars read row 2, and 6
    // or more read row 5.
    return At(rows, std::min<int>(heroView->star, Count(rows) - 1))->StarUp;
}

bool HeroData::isEnoughSoul() const {
    // Without an entry for its souls the answer is false, whatever the number needed.
    return soul && soul->itemView->num >= getNeedSoulNum();
}

Ref<protocol::GrowableProperty> HeroData::getHeroProperty(const std::string& code) const {
    if (code.empty()) return {};
    // The first match wins, and empty entries in the list are skipped. A record is needed unless
    // `code` is empty.
    return FirstThat(heroView->properties, [&](const auto& property) { return property && property->code == code; });
}

// ---- Skills

int HeroData::GetSkillIndex(int skillID) const {
    // The position in the row's list, not the ID, is what the level-up table is asked with.
    const auto& skills = heroConfig->SkillParsed;
    const auto found = std::ranges::find_if(skills, [&](const auto& skill) { return skill->ID == skillID; });
    return found == skills.end() ? -1 : static_cast<int>(found - skills.begin());
}

int HeroData::GetOpenLevel(int skillID) const {
    const int level = heroSkillLevels.Get(skillID);
    const auto step = SkillConfigManager::Instance().GetSkillLevelUpConfig(level, GetSkillIndex(skillID));
    // The hero level demanded by the skill's current level. A skill at level 0 counts as lacking,
    // even if the table has a row for it.
    return step && level >= 1 ? step->HeroLv : -1;
}

bool HeroData::IsSkillOpen(int skillID) const {
    const int openLevel = GetOpenLevel(skillID);
    // The -1 of a lacking skill must be ruled out first, or each hero level would pass the
    // comparison. With an open level of 10, a hero of level 9 fails and one of level 10 passes.
    return openLevel >= 0 && heroView->level >= openLevel;
}

std::vector<int> HeroData::GetActiveSkillIDList() const {
    std::vector<int> active;
    // The normal attack leads the list and is not tested for an open level; an entry of 0 or less
    // means there is none to add.
    if (const int normalAttack = heroConfig->SkillDic().Get(0); normalAttack > 0) active.push_back(normalAttack);
    for (const auto& [skillID, level] : heroSkillLevels) {
        if (IsSkillOpen(skillID)) active.push_back(skillID);
    }
    // Added without a level test: being awakened is enough.
    if (IsAwaken()) active.push_back(heroConfig->SkillAwaken());
    return active;
}

std::string HeroData::getActiveSkill() const {
    return app::StringUtils::FormatIntArray(GetActiveSkillIDList());
}

std::vector<Ref<battle::SkillLevelData>> HeroData::getSkillInfoList() const {
    std::vector<Ref<battle::SkillLevelData>> skills;
    // Closed skills are listed too, each with its open level, unlike in `GetActiveSkillIDList`.
    for (const auto& [skillID, level] : heroSkillLevels) {
        auto& skill = skills.emplace_back(MakeRef<battle::SkillLevelData>());
        skill->skillID = skillID;
        skill->skillLv = level;
        skill->skillOpenLv = GetOpenLevel(skillID);
    }
    return skills;
}

int HeroData::getRebirthTimes(const std::string& activeSkill) const {
    return BattleSetup::Instance().GetRebirthTimes(activeSkill);
}

Ref<battle::TarvexUnitProperties> HeroData::getTarvexHeroProp() const {
    auto prop = HeroAttributes(*this, FightKind::Battle);
    // Comes first because the rebirths and the skill queue are both worked out from this text.
    prop->LaunchSkillActive = getActiveSkill();
    prop->rebirthTimes = getRebirthTimes(prop->LaunchSkillActive);
    // Set only for a hero that can be reborn; otherwise the field keeps what `HeroAttributes` gave
    // it.
    if (prop->rebirthTimes > 0) prop->rebirthTimeMS = BattleSetup::Instance().GetRebirthTimeMS(heroConfig->ID);
    prop->LaunchSkillQueue = heroConfig->getSkillQueue(prop->LaunchSkillActive);
    prop->SkillInfo = getSkillInfoList();
    // Runs last, when the fields above have been filled in.
    prop->InitUnitPropertiesData();
    return prop;
}

// ---- Fates

std::vector<Ref<YuanfenBuffConfig>> HeroData::Fates(bool ofEquipment) const {
    constexpr int kFateLevels = 4;
    const auto table = GameConfigManager::Instance().yuanfenConfig;
    // The table marks equipment fates by a word in the game's language, so the word to compare
    // with comes from the language texts.
    const std::string equipment = app::LangManager::GetMsg(app::LangMsgType::EQUIP, "equip_equip");
    Rows<YuanfenBuffConfig> fates;
    for (auto fate : table->GetYuanfenByYuanfenID(heroConfig->YuanfenAll()).value_or(Rows<YuanfenBuffConfig>())) {
        // Tests the first fate of a chain only; those that follow it are taken along untested.
        if ((fate->Type == equipment) != ofEquipment) continue;
        fates.push_back(fate);
        // Follows `Next` from each fate to the one above it, up to three times, so a fate adds at
        // most four entries. The chain ends early when nothing is found. `fate` is a copy because
        // it moves along the chain.
        for (int level = 2; level <= kFateLevels; ++level) {
            const auto next = table->GetYuanfenByUniID(NumberText(fate->Next));
            if (next.empty()) break;
            fates.push_back(fate = next.front());
        }
    }
    return fates;
}

std::vector<std::string>& HeroData::GetRelationEquip() {
    if (!list_relation_equips) {
        // Set before the loop, so that a hero without such fates keeps an empty list and the
        // tables are not searched again.
        auto& templates = list_relation_equips.emplace();
        for (const auto& fate : Fates(true)) templates.push_back(fate->Class1);
    }
    return *list_relation_equips;
}

std::vector<Ref<YuanfenBuffConfig>>& HeroData::GetRelationHeros() {
    if (!list_relation_heros) list_relation_heros = Fates(false);
    return *list_relation_heros;
}

bool HeroData::isYuanfenEquip(const Ref<EquipsItemData>& equip) {
    // The piece itself must not be null; one without a table row belongs to no fate.
    return equip->equipsConfig && Holds(GetRelationEquip(), equip->equipsConfig->ID);
}

void HeroData::Describe() {
    using T = HeroData;
    // The two list fields have to stay described here, since the getters below fetch them by name.
    TARVEX_WITH_FIELDS(Class<T>("HeroData"), T, heroConfig, heroView, heroSkillLevels, soul, equips,
                       list_relation_equips, list_relation_heros)
    TARVEX_GETTERS(T, IsAwaken, TemplateID, AwakenTemID, Color, HeroColorInt, isEnoughSoul)
    TARVEX_METHODS(T, getNeedSoulNum, getHeroProperty, IsSkillOpen, isYuanfenEquip, GetHeroEquips, getSkillInfoList,
                   getActiveSkill, GetActiveSkillIDList, getRebirthTimes, getTarvexHeroProp, getVIPQuality,
                   GetQualitySpriteName, GetQualityAdvanceSpriteName)
        // By way of the fields, whose lists notice when a script drops them.
        .Method("GetRelationEquip",
                [](T& hero) { return hero.GetRelationEquip(), Value(&hero).Get("list_relation_equips"); })
        .Method("GetRelationHeros",
                [](T& hero) { return hero.GetRelationHeros(), Value(&hero).Get("list_relation_heros"); });
}

void DescribeHeroRecords() {
    // These records are described by their fields alone; a new field has to be named here before
    // scripts can reach it by name.
    TARVEX_WITH_FIELDS(Class<HeroSimpleInfo>("HeroSimpleInfo"), HeroSimpleInfo, ID, templateID, level, exp, levelupExp);
    TARVEX_WITH_FIELDS(Class<HeroDialogData>("HeroDialogData"), HeroDialogData, img, name, colorInt, dialog, pos);
    TARVEX_WITH_FIELDS(Class<HeroSkillPointConfig>("HeroSkillPointConfig"), HeroSkillPointConfig, maxPoint, cdSeconds);
    TARVEX_WITH_FIELDS(Class<HeroSkillData>("HeroSkillData"), HeroSkillData, InitSkillPoint, LeftTimeSecs, SkillPoint,
                       LeftTimeSecsNow, AlreadyBuyCount, LastRefreshTime);
}

}  // namespace tarvex::data
