#pragma once

#include <optional>
#include <span>

#include "game/data/db/rows.h"
#include "game/protocol/enums.h"

namespace tarvex::battle {
class SkillLevelData;
class TarvexUnitProperties;
}  // namespace tarvex::battle
namespace tarvex::ui {
class Image;
}

namespace tarvex::data {

class TarvexUnitDimic;

/// The look and the skills that many enemies share. A skill text is "[id,opening level]".
class HeroMonsterTemplateConfig : public Object {
public:
    int MTemID = 0;  ///< Nothing refers to this.
    std::string Name;
    std::string Nick;
    int Type = 0;
    std::string icon;
    int Resourc = 0;  ///< The unit template, and what a monster's `MTemID` names.
    std::string Depict;
    int IsSolo = 0;
    std::string att_AS;
    std::string skill1, skill2, skill3, skill4;
    std::string SkillOrder;
    int ActSpace = 0;
    int SoloSkill = 0;
    int SoloPasSkill = 0;
    int Relationship = 0;
    std::string img;
    std::string Sex;

    // Not columns
    Ref<ui::Image> DialogHeroImage;

    /// Of slot 0, the normal attack, to 4. Empty for an empty slot, and for a malformed one, which is logged.
    Ref<battle::SkillLevelData> GetSkillData(int index, int lv) const;
};

/// One enemy, with its battle attributes.
class HeroMonsterConfig : public Object {
public:
    int ID = 0;
    int Class = 0;
    std::string Name;
    int Color = 0;
    int QLevel = 0;
    uint8_t Star = 0;
    int LV = 0;
    int MTemID = 0;
    int Enmity = 0;
    int IsSolo = 0;
    int Valor = 0;
    int Sober = 0;
    int HP = 0;
    int STR = 0;
    int INT = 0;
    int DEF = 0;
    int RES = 0;
    int REC = 0;
    int Crit = 0;
    int CritRes = 0;
    int Hit = 0;
    int EVD = 0;
    int att_AS = 0;  ///< The attack speed rate.
    std::string Buff;
    int SLv1 = 0, SLv2 = 0, SLv3 = 0, SLv4 = 0;

    // Not columns
    Ref<HeroMonsterTemplateConfig> Template;

    static Ref<HeroMonsterConfig> QueryHeroMonsterByID(int id);
    static Ref<HeroMonsterConfig> QueryHeroMonsterByTempID(int tempId);
    /// A unit from the texts of all 28 columns, in the order above. Empty, and logged, when its template is missing.
    static Ref<TarvexUnitDimic> QueryHeroMonsterByBoss(std::span<const std::string> columns);
    /// The units of "[monster,position];...", less unknown monsters. The last entry is the boss. Throws for a
    /// malformed one.
    static std::vector<Ref<TarvexUnitDimic>> GetUnitDimics(const std::string& monsterIDs);

    std::string icon() const { return Template ? Template->icon : ""; }
    std::string Depict() const { return Template ? Template->Depict : ""; }
    std::string GetQualitySpriteName() const;
    std::string GetQualityAdvanceSpriteName() const;

    /// The skills that it has learnt, by slot. Worked out once.
    const RowMap<int, battle::SkillLevelData>& SkillDataDic();
    /// Their ids between commas, by slot and in the order of launching.
    std::string ActiveSkill();
    std::string SkillQueue();
    int RebirthTimes();

    // Both are new each time. The unit is on the enemy's side.
    Ref<battle::TarvexUnitProperties> GetTarvexProp();
    Ref<TarvexUnitDimic> GetUnitDimic();

private:
    std::optional<RowMap<int, battle::SkillLevelData>> skills_;
};

/// An enemy in the preview of a stage or dungeon.
class EnemyHero : public Object {
public:
    protocol::QualityColor quality() const;

    Ref<HeroMonsterConfig> config;
    bool isBoss = false;
};

/// The enemies that have a template. The lookups load them.
class MonsterConfigManager : public Object {
public:
    void LoadMonsters();
    Ref<HeroMonsterConfig> QueryHeroMonsterByID(int id);
    /// The last one that uses the template.
    Ref<HeroMonsterConfig> QueryHeroMonsterByTempID(int tempId);

    RowMap<int, HeroMonsterConfig> monsters;
    RowMap<int, HeroMonsterConfig> monstersTemp;

private:
    bool loaded_ = false;
};

void DescribeMonsterTables();

}  // namespace tarvex::data
