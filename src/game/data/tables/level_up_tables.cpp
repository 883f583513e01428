/*
 * Reads the hero growth tables with one SELECT per row type and answers lookups by hero and level.
 * The static queries go to the database on every call, while LevelUpConfigManager keeps the
 * advancement and break level rows in two lists that its lookups fill on first use and then filter
 * in memory. DescribeLevelUpTables names the row fields for reflection.
 */
#include "game/data/tables/level_up_tables.h"

#include "core/text/format.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/tables/game_config_manager.h"

namespace tarvex::data {

Rows<StarUpConfig> StarUpConfig::QueryStarUps() {
    return QueryRows<StarUpConfig>("SELECT * FROM shengxingpeizhi");
}

std::string StarUpConfig::ToString() const {
    // QColor is left out, so the rows of two quality colours can give the same text.
    return FormatText("star={0};isopen={1};starup={2};spend={3}", Star, IsOpen, StarUp, Spend);
}

StarUpConfigManager& StarUpConfigManager::Instance() {
    // Nothing is created here: GameConfigManager must have set startUpConfig before the first
    // call.
    return *GameConfigManager::Instance().startUpConfig;
}

Rows<LevelUpConfig> LevelUpConfig::QueryLevelUps() {
    return QueryRows<LevelUpConfig>("SELECT * FROM jinjiepeizhi");
}

Rows<LevelUpConsumeConfig> LevelUpConsumeConfig::QueryLevelUpConsumes() {
    return QueryRows<LevelUpConsumeConfig>("SELECT * FROM jinjiexiaohao");
}

Rows<LevelUpConsumeConfig> LevelUpConsumeConfig::GetLevelUpsByQLevelHeroID(int heroID, int qLevel) {
    // The values fill the question marks from left to right, so their order must follow the WHERE
    // clause.
    return QueryRows<LevelUpConsumeConfig>("SELECT * FROM jinjiexiaohao WHERE ID = ? AND QLevel = ?", {heroID, qLevel});
}

Rows<BreakLevelUpConfig> BreakLevelUpConfig::GetLevelUps() {
    return QueryRows<BreakLevelUpConfig>("SELECT * FROM break_props");
}

Rows<YuanfenUnLock> YuanfenUnLock::QueryAll() {
    return QueryRows<YuanfenUnLock>("SELECT * FROM yuanfen_unlock");
}

void LevelUpConfigManager::LoadLevelUpConfigs() {
    // An empty list stands for "not loaded yet", so a table without rows is queried again on each
    // call.
    if (list_levelups.empty()) list_levelups = LevelUpConfig::QueryLevelUps();
}

void LevelUpConfigManager::LoadBreakPropsConfigs() {
    if (list_break_props.empty()) list_break_props = BreakLevelUpConfig::GetLevelUps();
}

Rows<LevelUpConfig> LevelUpConfigManager::GetLevelUpsByHeroID(int heroID) {
    LoadLevelUpConfigs();
    // Loading has to come first, as the filter sees only what the list holds at that moment.
    return Where(list_levelups, &LevelUpConfig::ID, heroID);
}

Rows<LevelUpConfig> LevelUpConfigManager::GetLevelUpsByQLevelHeroID(int heroID, int qLevel) {
    // Filters twice, first by hero and then by level, and so inherits the loading from the lookup
    // by hero.
    return Where(GetLevelUpsByHeroID(heroID), &LevelUpConfig::QLevel, qLevel);
}

Rows<BreakLevelUpConfig> LevelUpConfigManager::GetBreakLevelUpsByHeroID(int heroID) {
    LoadBreakPropsConfigs();
    return Where(list_break_props, &BreakLevelUpConfig::ID, heroID);
}

Ref<BreakLevelUpConfig> LevelUpConfigManager::GetBreakLevelUpsByQLevelHeroID(int heroID, int qLevel) {
    // The level is compared with CLevel, not with a QLevel as in the advancement lookup. The
    // result is an empty Ref when the hero has no such row.
    return FirstWhere(GetBreakLevelUpsByHeroID(heroID), &BreakLevelUpConfig::CLevel, qLevel);
}

void DescribeLevelUpTables() {
    TARVEX_ROW(HeroExpConfig, HeroLv, HeroExp, GetExp);
    TARVEX_ROW(StarUpConfig, QColor, Star, IsOpen, StarUp, Spend);
    TARVEX_ROW(LevelUpConfig, ID, Name, BorderId, ProfType, QLevel, ColorId, PreFix, IsOpen, Advanced, Spend,
               RefundGold, General_Lv, PropCount, Prop1, Prop2, Prop3, Prop4, Prop5, Prop6, Prop7, Prop8, Value1,
               Value2, Value3, Value4, Value5, Value6, Value7, Value8);
    TARVEX_ROW(LevelUpConsumeConfig, QColor, QLevel, BorderId, Spend, Advanced, General_Lv, Lv);
    // The fields after Others() are not columns of break_props, so a new column belongs in the
    // list before it.
    TARVEX_ROW(BreakLevelUpConfig, ID, Name, ProfType, CLevel, PropCount, Prop1, Prop2, Prop3, Prop4, Prop5, Prop6,
               Prop7, Prop8, Value1, Value2, Value3, Value4, Value5, Value6, Value7, Value8)
        .Others()
        .Field("FateDes", &BreakLevelUpConfig::FateDes)
        .Field("name_pre", &BreakLevelUpConfig::name_pre)
        .Field("need_med", &BreakLevelUpConfig::need_med)
        .Field("need_ted", &BreakLevelUpConfig::need_ted)
        .Field("need_money", &BreakLevelUpConfig::need_money)
        .Field("need_level", &BreakLevelUpConfig::need_level);
    TARVEX_ROW(YuanfenUnLock, CLevel, RankName, Spend, ReqMed3, ReqTdan, ReqLevel, UnlockRelation);
    Class<StarUpConfigManager>("StarUpConfigManager");
    Class<LevelUpConfigManager>("LevelUpConfigManager");
}

}  // namespace tarvex::data
