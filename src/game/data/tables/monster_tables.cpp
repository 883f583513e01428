/*
 * Turns rows of the monster tables into units for battle. A monster is linked to its template
 * first, since the template supplies the skills, the action interval and the unit's template id;
 * the skills learnt are then worked out once and feed the properties, which go into the unit.
 * Monsters come from the manager's maps, filled on the first lookup, or from a list of texts for a
 * boss that is in no map. Both ways end in GetUnitDimic.
 */
#include "game/data/tables/monster_tables.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/text/format.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/quality_map.h"
#include "ui/core/graphics/image.h"
#include "zone/rules/battle_basics.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::data {

namespace {

using battle::SkillLevelData;
using Templates = RowMap<int, HeroMonsterTemplateConfig>;

// The key is Resourc, because a monster's MTemID refers to that column and not to the template's
// own MTemID.
Templates QueryTemplates() {
    return IndexBy(QueryRows<HeroMonsterTemplateConfig>("select * from HeroMonsterTemplate"),
                   &HeroMonsterTemplateConfig::Resourc);
}

// The caller must drop the monster when this gives false: GetTarvexProp and GetUnitDimic read
// Template without a test.
bool LinkTemplate(HeroMonsterConfig& monster, const Templates& templates) {
    monster.Template = templates.Get(monster.MTemID);
    if (!monster.Template)
        EngineLog::Error(FormatText("monster template not found ID:{0} MTempID:{1}", monster.ID, monster.MTemID));
    return monster.Template != nullptr;
}

/// Takes the columns in the order of the description. Those up to `MTemID` may not be empty.
void FillFromTexts(HeroMonsterConfig& monster, std::span<const std::string> texts) {
    // Both numbers follow the TARVEX_ROW list of HeroMonsterConfig below: 28 names, of which
    // MTemID is the eighth. A column added or moved there must be matched here.
    constexpr size_t kColumns = 28, kRequired = 8;
    if (texts.size() != kColumns)
        throw ArgumentException(FormatText("A monster has {0} columns, not {1}", kColumns, texts.size()));
    const Value row(&monster);
    for (size_t i = 0; i < kColumns; ++i) {
        // The position alone joins a text to its field, so texts[7] goes to MTemID.
        const Member& field = *TypeOf<HeroMonsterConfig>().Fields()[i];
        if (field.ValueType() == &TypeOf<std::string>()) {
            field.Set(row, texts[i]);
        } else if (field.ValueType() == &TypeOf<uint8_t>()) {
            field.Set(row, Parse<uint8_t>(texts[i]));
        } else if (i < kRequired || !texts[i].empty()) {
            // An empty text after the eighth column is skipped and leaves the field at its default
            // of 0, whereas an empty required number reaches Parse.
            field.Set(row, Parse<int>(texts[i]));
        }
    }
}

}  // namespace

// With "[1203,20]" and lv 5 the result has skillID 1203, skillOpenLv 20 and skillLv 5. Whether the
// monster has reached the opening level is not decided here but in SkillDataDic.
Ref<SkillLevelData> HeroMonsterTemplateConfig::GetSkillData(int index, int lv) const {
    // The order sets the slot numbers, and SkillDataDic lists its levels in the same order.
    const std::string text = ElementOr(std::array{att_AS, skill1, skill2, skill3, skill4}, index);
    if (text.empty()) return {};
    const std::vector<std::string> parts = Split(WithoutBrackets(text), ',');
    const std::optional<int> id = TryParse<int>(parts.front());
    const std::optional<int> openLv = TryParse<int>(ElementOr(parts, 1));
    if (!id || !openLv) {
        EngineLog::Error(FormatText("Monster template {0}: not a skill text: {1}", Resourc, text));
        return {};
    }
    const auto skill = MakeRef<SkillLevelData>();
    skill->skillID = *id;
    skill->skillOpenLv = *openLv;
    skill->skillLv = lv;
    return skill;
}

Ref<HeroMonsterConfig> HeroMonsterConfig::QueryHeroMonsterByID(int id) {
    return GameConfigManager::Instance().monsterConfig->QueryHeroMonsterByID(id);
}

Ref<HeroMonsterConfig> HeroMonsterConfig::QueryHeroMonsterByTempID(int tempId) {
    return GameConfigManager::Instance().monsterConfig->QueryHeroMonsterByTempID(tempId);
}

// The templates are queried afresh and the manager's maps stay untouched. The monster itself lives
// only for this call; the unit takes over its values and holds properties of its own.
Ref<TarvexUnitDimic> HeroMonsterConfig::QueryHeroMonsterByBoss(std::span<const std::string> columns) {
    HeroMonsterConfig boss;
    FillFromTexts(boss, columns);
    return LinkTemplate(boss, QueryTemplates()) ? boss.GetUnitDimic() : nullptr;
}

std::vector<Ref<TarvexUnitDimic>> HeroMonsterConfig::GetUnitDimics(const std::string& monsterIDs) {
    Debuger::Log("the monsterIDs is " + monsterIDs);
    const std::vector<std::string> entries = Split(monsterIDs, ';');
    std::vector<Ref<TarvexUnitDimic>> units;
    for (const std::string& entry : entries) {
        // The first and last characters are cut off as the brackets. The size test comes first
        // because substr(1) on an empty entry would throw std::out_of_range instead of the
        // FormatException below.
        const auto parts = Split(entry.size() < 2 ? "" : entry.substr(1, entry.size() - 2), ',');
        if (parts.size() < 2) throw FormatException("Not a list of monsters: " + monsterIDs);
        const Ref<HeroMonsterConfig> monster = QueryHeroMonsterByID(Parse<int>(parts[0]));
        if (!monster) {
            // A skipped monster makes the result shorter than the list, so a unit's place in the
            // vector need not match its entry. The position is in `index`.
            LogMistake(FormatText("{0} names monster {1}, which there is not", monsterIDs, parts[0]));
            continue;
        }
        const Ref<TarvexUnitDimic> unit = units.emplace_back(monster->GetUnitDimic());
        unit->index = Parse<int>(parts[1]);
        // Compares addresses, not texts, so an equal entry earlier in the list is not taken for
        // the boss. This needs `entry` to stay a reference. In "[101,2];[205,5]" monster 205 is
        // the boss, at position 5.
        unit->isBoss = &entry == &entries.back();
    }
    return units;
}

std::string HeroMonsterConfig::GetQualitySpriteName() const {
    return QualityMapConfigManager::Instance().GetQualityColorName(Color);
}

std::string HeroMonsterConfig::GetQualityAdvanceSpriteName() const {
    return QualityMapConfigManager::Instance().GetQualityPlusName(Color, QLevel, 0);
}

const RowMap<int, SkillLevelData>& HeroMonsterConfig::SkillDataDic() {
    if (skills_) return *skills_;
    // Filled before the template is tested, so a missing template is logged once and the empty map
    // is kept. Later changes to the template or the levels have no effect on the result.
    skills_.emplace();
    if (!Template) {
        EngineLog::Error(FormatText("Monster {0} has no template", ID));
        return *skills_;
    }
    // Slot 0, the normal attack, has no level column of its own and takes the monster's level.
    const std::array levels = {LV, SLv1, SLv2, SLv3, SLv4};
    for (int slot = 0; slot < std::ssize(levels); ++slot) {
        const Ref<SkillLevelData> skill = Template->GetSkillData(slot, At(levels, slot));
        // A skill needs a level above 0 and a monster at its opening level: at LV 30 a skill that
        // opens at 40 is left out, and so is one whose SLv is 0. The other skills keep their slot
        // numbers, so the map can have gaps.
        if (skill && skill->skillLv > 0 && LV >= skill->skillOpenLv) skills_->Put(slot, skill);
    }
    return *skills_;
}

std::string HeroMonsterConfig::ActiveSkill() {
    std::vector<std::string> ids;
    for (const auto& [slot, skill] : SkillDataDic()) ids.push_back(NumberText(skill->skillID));
    return Join(ids, ",");
}

std::string HeroMonsterConfig::SkillQueue() {
    HashMap<int, int> slots;
    for (const auto& [slot, skill] : SkillDataDic()) slots.Put(slot, skill->skillID);
    // The empty case also covers a monster without a template, whose skill map is empty, before
    // Template is read.
    return slots.empty() ? "" : SkillQueueOf(Template->SkillOrder, slots);
}

int HeroMonsterConfig::RebirthTimes() {
    // Rebirths are derived from the skills learnt, so a skill that is not yet open adds none.
    return BattleSetup::Instance().GetRebirthTimes(ActiveSkill());
}

// Needs a linked template.
Ref<battle::TarvexUnitProperties> HeroMonsterConfig::GetTarvexProp() {
    const auto prop = MakeRef<battle::TarvexUnitProperties>();
    // The unit enters battle with full health.
    prop->HP = prop->HPMax = HP;
    prop->PhysicsAttack = STR;
    prop->MagicAttack = INT;
    prop->PhysicsDefense = DEF;
    prop->MagicDefence = RES;
    prop->HPRecover = REC;
    prop->CriticalStrike = Crit;
    prop->CriticalStrikeDefense = CritRes;
    prop->HitRate = Hit;
    prop->DodgeRate = EVD;
    prop->AttackSpeedRate = att_AS;

    prop->LaunchSkillActive = ActiveSkill();
    prop->LaunchSkillQueue = SkillQueue();
    prop->LaunchSkillInterval = Template->ActSpace;
    prop->rebirthTimes = RebirthTimes();
    if (prop->rebirthTimes > 0) prop->rebirthTimeMS = BattleSetup::Instance().GetRebirthTimeMS(Template->Resourc);

    // Keyed by skill id, so a skill that fills two slots is listed once, with the data of the
    // later slot.
    RowMap<int, SkillLevelData> byId;
    // The cached entries are shared by all calls; the clones let each unit have its own.
    for (const auto& [slot, skill] : SkillDataDic()) byId.Put(skill->skillID, skill->Clone());
    prop->SkillInfo = byId.Values();
    prop->InitUnitPropertiesData();
    return prop;
}

// Needs a linked template, which LinkTemplate ensures for the monsters in the manager's maps.
Ref<TarvexUnitDimic> HeroMonsterConfig::GetUnitDimic() {
    const auto unit = MakeRef<TarvexUnitDimic>();
    unit->monsterID = ID;
    unit->templateID = Template->Resourc;
    unit->force = battle::kEnemyForce;
    unit->level = LV;
    unit->starCount = Star;
    unit->qualityColor = Color;
    unit->qualityPlus = QLevel;
    unit->isSolo = IsSolo == 1;
    unit->prop = GetTarvexProp();
    // Has to follow the line above, as it takes the health from the finished properties.
    unit->MaxHP = unit->prop->HP;
    unit->iconName = icon();
    unit->name = Name;
    return unit;
}

protocol::QualityColor EnemyHero::quality() const {
    // Needs `config` to be set.
    return QualityMapConfigManager::Instance().GetQualityColorByQLevel(config->Color);
}

void MonsterConfigManager::LoadMonsters() {
    // A flag rather than a test for empty maps, so a table without usable rows is read only once.
    // It is set at the end: a query that throws leaves it false and the next lookup tries again.
    if (loaded_) return;
    const Templates templates = QueryTemplates();
    for (const auto& monster : StaticDatabase::Instance().queryTable<HeroMonsterConfig>("HeroMonster")) {
        // Monsters without a template enter neither map, so a lookup gives a linked monster or
        // nothing.
        if (!LinkTemplate(*monster, templates)) continue;
        monsters.Put(monster->ID, monster);
        // Many monsters can share a template and each replaces the one before: if 11 and then 12
        // use template 5, a lookup of 5 gives 12.
        monstersTemp.Put(monster->MTemID, monster);
    }
    loaded_ = true;
}

Ref<HeroMonsterConfig> MonsterConfigManager::QueryHeroMonsterByID(int id) {
    LoadMonsters();
    return monsters.Get(id);
}

Ref<HeroMonsterConfig> MonsterConfigManager::QueryHeroMonsterByTempID(int tempId) {
    LoadMonsters();
    return monstersTemp.Get(tempId);
}

void DescribeMonsterTables() {
    TARVEX_ROW(HeroMonsterTemplateConfig, MTemID, Name, Nick, Type, icon, Resourc, Depict, IsSolo, att_AS, skill1,
               skill2, skill3, skill4, SkillOrder, ActSpace, SoloSkill, SoloPasSkill, Relationship, img, Sex)
        .Others()
        .Field("DialogHeroImage", &HeroMonsterTemplateConfig::DialogHeroImage)
        .Method("GetSkillData", &HeroMonsterTemplateConfig::GetSkillData);

    using T = HeroMonsterConfig;
    // Scripts pass a boss's columns in this order.
    TARVEX_ROW(HeroMonsterConfig, ID, Class, Name, Color, QLevel, Star, LV, MTemID, Enmity, IsSolo, Valor, Sober, HP,
               STR, INT, DEF, RES, REC, Crit, CritRes, Hit, EVD, att_AS, Buff, SLv1, SLv2, SLv3, SLv4)
        .Others()
        .Field("Template", &T::Template)
        .Property("icon", &T::icon)
        .Property("Depict", &T::Depict)
        .Method("GetUnitDimic", &T::GetUnitDimic)
        .Method("GetTarvexProp", &T::GetTarvexProp)
        .Method("GetQualitySpriteName", &T::GetQualitySpriteName)
        .Method("GetQualityAdvanceSpriteName", &T::GetQualityAdvanceSpriteName)
        .StaticMethod("QueryHeroMonsterByID", &T::QueryHeroMonsterByID)
        .StaticMethod("QueryHeroMonsterByTempID", &T::QueryHeroMonsterByTempID)
        .StaticMethod("GetUnitDimics", &T::GetUnitDimics)
        .StaticMethod("QueryHeroMonsterByBoss", [](Arguments columns) {
            std::vector<std::string> texts;
            // A null column becomes an empty text, which FillFromTexts accepts for the numbers
            // after MTemID.
            for (const Value& column : columns) texts.push_back(column.IsNull() ? "" : column.ToString());
            return T::QueryHeroMonsterByBoss(texts);
        });
    Class<MonsterConfigManager>("MonsterConfigManager");
}

}  // namespace tarvex::data
