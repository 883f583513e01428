#pragma once

#include "game/data/db/rows.h"

// The four ways in which a hero grows: experience, stars, advancement (its quality level) and break levels.

namespace tarvex::data {

class HeroExpConfig : public Object {
public:
    int HeroLv = 0;
    int HeroExp = 0;  ///< To get here from the level below.
    int GetExp = 0;
};

/// What a star costs a hero of one quality colour.
class StarUpConfig : public Object {
public:
    int QColor = 0;
    int Star = 0;
    int IsOpen = 0;
    int StarUp = 0;  ///< Soul stones.
    int Spend = 0;   ///< Gold.

    static Rows<StarUpConfig> QueryStarUps();
    std::string ToString() const override;
};

/// Only a name that scripts know: the hero and role managers keep the star-up rows.
class StarUpConfigManager : public Object {
public:
    static StarUpConfigManager& Instance();
};

/// What one advancement level gives one hero.
class LevelUpConfig : public Object {
public:
    int ID = 0;  ///< The hero's.
    std::string Name;
    int BorderId = 0;
    int ProfType = 0;
    int QLevel = 0;
    int ColorId = 0;
    std::string PreFix;
    int IsOpen = 0;
    int Advanced = 0;
    int Spend = 0;
    int RefundGold = 0;
    int General_Lv = 0;
    int PropCount = 0;  ///< How many of the pairs below count.
    std::string Prop1, Prop2, Prop3, Prop4, Prop5, Prop6, Prop7, Prop8;
    int Value1 = 0, Value2 = 0, Value3 = 0, Value4 = 0, Value5 = 0, Value6 = 0, Value7 = 0, Value8 = 0;

    static Rows<LevelUpConfig> QueryLevelUps();
    std::string PreFixWithDot() const { return PreFix.empty() ? "" : PreFix + "·"; }
};

/// What an advancement level costs.
class LevelUpConsumeConfig : public Object {
public:
    int QColor = 0;
    int QLevel = 0;
    int BorderId = 0;
    int Spend = 0;       ///< Gold.
    int Advanced = 0;    ///< Advancement items.
    int General_Lv = 0;  ///< The hero's level.
    std::string Lv;

    static Rows<LevelUpConsumeConfig> QueryLevelUpConsumes();
    static Rows<LevelUpConsumeConfig> GetBoeders() { return QueryLevelUpConsumes(); }
    static Rows<LevelUpConsumeConfig> GetLevelUpsByQLevelHeroID(int heroID, int qLevel);
};

/// What one break level gives one hero.
class BreakLevelUpConfig : public Object {
public:
    int ID = 0;  ///< The hero's.
    std::string Name;
    int ProfType = 0;
    int CLevel = 0;
    int PropCount = 0;
    std::string Prop1, Prop2, Prop3, Prop4, Prop5, Prop6, Prop7, Prop8;
    int Value1 = 0, Value2 = 0, Value3 = 0, Value4 = 0, Value5 = 0, Value6 = 0, Value7 = 0, Value8 = 0;

    // Not columns: the hero screen notes here what the next level takes.
    std::string FateDes;
    std::string name_pre;
    int need_med = 0;
    int need_ted = 0;
    int need_money = 0;
    int need_level = 0;

    static Rows<BreakLevelUpConfig> GetLevelUps();
};

/// What a break level costs, for every hero.
class YuanfenUnLock : public Object {
public:
    int CLevel = 0;
    std::string RankName;
    int Spend = 0;
    int ReqMed3 = 0;
    int ReqTdan = 0;
    int ReqLevel = 0;
    int UnlockRelation = 0;  ///< The place in `HeroConfig::ExdRelation` of the fate it opens; negative for none.

    static Rows<YuanfenUnLock> QueryAll();
};

/// The gains of advancement and break levels. The lookups load what they need.
class LevelUpConfigManager : public Object {
public:
    void LoadLevelUpConfigs();
    void LoadBreakPropsConfigs();

    Rows<LevelUpConfig> GetLevelUpsByHeroID(int heroID);
    Rows<LevelUpConfig> GetLevelUpsByQLevelHeroID(int heroID, int qLevel);
    Rows<BreakLevelUpConfig> GetBreakLevelUpsByHeroID(int heroID);
    Ref<BreakLevelUpConfig> GetBreakLevelUpsByQLevelHeroID(int heroID, int qLevel);

    Rows<LevelUpConfig> list_levelups;
    Rows<BreakLevelUpConfig> list_break_props;
};

void DescribeLevelUpTables();

}  // namespace tarvex::data
