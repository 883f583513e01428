/*
 * Runs the managers of the design tables against the fixture's database and checks what they make
 * of its rows. Most tests first change rows through Sql, then load or query a manager taken from
 * GameConfigManager or from its own Instance(), and compare the parsed rows. The order matters: a
 * manager that has already loaded keeps its rows in memory, so changed rows show up after a fresh
 * load or a reset. Bad input is checked by its outcome, be it a log line, a null result, a skipped
 * entry or an exception. The last two tests reach the same managers from Lua.
 */
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/battle_tables.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/formation_break_config.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/level_up_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/data/tables/property_compare.h"
#include "game/data/tables/props_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/data/tables/role_tables.h"
#include "game/data/tables/skill_tables.h"
#include "game/protocol/role_records.h"
#include "support/data/tables_test.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::data {
namespace {

using protocol::QualityColor;
using testing::ElementsAre;
using DesignTables = test::TablesTest;

GameConfigManager& Tables() {
    return GameConfigManager::Instance();
}

// Copies one column out of the rows through a pointer to member, in row order, so that a whole
// list can be checked in one ElementsAre, order included. Each row is dereferenced without a
// check, so none may be null.
template <class T, class K>
std::vector<K> Each(const Rows<T>& rows, K T::* column) {
    std::vector<K> values;
    for (const auto& row : rows) values.push_back((*row).*column);
    return values;
}

TEST_F(DesignTables, AResetRenewsManagersButNotTableSingletons) {
    // Taken before the reset: this handle keeps the old manager and its rows usable after Dispose.
    const auto skills = Tables().skillConfig;
    ASSERT_TRUE(skills->GetSkillConfigByID(100101));
    Sql("insert into battle_hp_config (ID, HPRatio) values (1, 3)");
    PreloadSqlitData::InitInstance();
    EXPECT_TRUE(log.Contains("重复ID=1"));
    log.Clear();

    // The rows are deleted before the reset, so whatever still finds them must have them in
    // memory. The renewed skill manager reads an empty table and finds nothing, the old one still
    // finds 100101, and BattleHpConfig, which Dispose leaves alone, still answers 3.
    Sql("delete from skill; delete from battle_hp_config; insert into GlobalConfig values ('bagItemLimit', '5')");
    Tables().Dispose();
    EXPECT_FALSE(SkillConfigManager::Instance().GetSkillConfigByID(100101));
    EXPECT_TRUE(skills->GetSkillConfigByID(100101));
    EXPECT_EQ(Tables().GlobalConfigs.At("bagItemLimit"), "5");
    EXPECT_EQ(BattleHpConfig::Instance().GetData(BattleConfigType::PVPArena)->HPRatio, 3);
}

TEST_F(DesignTables, RoleTablesJoinRanksAndScheduleLevelCaps) {
    RoleConfigManager& role = *Tables().roleConfig;
    EXPECT_THAT(Each(role.LoadRanks().Values(), &RankConfig::Icon), ElementsAre("rank_soldier", "rank_captain", ""));
    role.loadRoleHeadConfig(1);
    role.loadRoleHeadConfig(0);
    EXPECT_THAT(Each(role.roleHeadConfig, &RoleHeadConfig::Headicon), ElementsAre("female001"));
    // An ID without a hero gives 0 souls instead of an error.
    EXPECT_EQ(role.GetHeroSoul(1002), 20);
    EXPECT_EQ(role.GetHeroSoul(1), 0);

    // Each entry is a level cap and the number of days it lasts, and the days add up: 40 holds
    // until day 7, 50 for 14 more until day 21, 60 for 30 more until day 51. Day 7 already belongs
    // to the second entry, so the end is exclusive. Day 99 lies past them all and stays with the
    // last, giving 60 and 51.
    Sql("update LevelOpenDay set LevelUpDays = '40-7,50-14,60-30'");
    role.LoadLevelOpenConfig();
    for (const auto& [day, cap, until] : {std::tuple{0, 40, 7}, {7, 50, 21}, {99, 60, 51}}) {
        EXPECT_THAT(role.levelOpenConfig->GetNextOpenLevel(day), ElementsAre(cap, until));
    }
    // The added row must not displace the one found under key 1, whose cost stays 20.
    Sql("insert into VitBuyConfig values (1, 999, 0)");
    EXPECT_EQ(VitBuyConfig::LoadAllConfigs().At(1)->Cost, 20);
}

TEST_F(DesignTables, HeroesParseTheirSkillsAndQueues) {
    // IsOpen = 0 hides the hero from QueryHeroById, while QueryAllHeroById still returns it. Its
    // skill1 now names skill 1, which does not exist: that entry is logged and left out of
    // SkillParsed, and the awakened skill 100202 comes last.
    Sql("update hero set IsOpen = 0, skill1 = '[1,1]', AwakenSkill = '100202', SkillOrder = '2,0,5,,3' where ID = "
        "1001");
    HeroConfigManager& heroes = *Tables().heroConfig;
    EXPECT_FALSE(heroes.QueryHeroById(1001));
    const auto hero = heroes.QueryAllHeroById(1001);
    EXPECT_THAT(Each(hero->SkillParsed, &SkillConfig::ID), ElementsAre(100102, 100104, 100202));
    EXPECT_TRUE(log.Contains("Hero 1001: There is no skill 1"));
    // The order has five entries, one of them empty, for a queue of two skills. The result holds
    // just those two, with 100102 moved to the front.
    EXPECT_EQ(hero->getSkillQueue("100101,100102"), "100102,100101");
    // A text without a number in its brackets gives 0 and does not throw.
    EXPECT_EQ(hero->GetSkillID("[x]"), 0);
    EXPECT_EQ(hero->YuanfenAll(), "101,201,103");
    EXPECT_THAT(*hero->GetGrowValue(2), ElementsAre(55, 5.5, 4));
    EXPECT_EQ(hero->getNeedSoulNum(), 30);
    EXPECT_EQ(Tables().herogroupConfig->list_herogroups().size(), 3u);
    EXPECT_EQ(Tables().levelUpConfig->GetBreakLevelUpsByQLevelHeroID(1002, 2)->Value1, 600);

    // An unknown break level is reported as well as answered with null, so the expected message is
    // cleared afterwards.
    EXPECT_FALSE(heroes.GetBreakLvUpConfigByBreakLv(9));
    EXPECT_TRUE(log.Contains("No level:9"));
    log.Clear();
}

TEST_F(DesignTables, EquipmentFatesTakeTurnsWithHeroFates) {
    // These rows go in before LoadAllYuanfen, which has to read them for the lookups below to find
    // 1, 3 and 6.
    Sql("insert into yuanfen (ID, Type, Class1) values (1, 'Wearing ', 'tiger_helm'), (3, 'Wearing ', 'tiger_mail'), "
        "(6, 'Wearing ', 'imperial_seal')");
    YuanfenConfigManager& fates = *Tables().yuanfenConfig;
    fates.LoadAllYuanfen();
    constexpr auto id = &YuanfenBuffConfig::ID;
    // 999 names no fate and drops out. The three equipment fates come out as 1, 3, 6 although the
    // text puts 6 first, while 102 and 101 keep the order of the text.
    EXPECT_THAT(Each(*fates.GetYuanfenByYuanfenIDOriginOrder("6,102,1,101,3,999"), id), ElementsAre(1, 102, 101, 3, 6));
    // When no ID in the text is known, the result is null, not an empty list.
    EXPECT_FALSE(fates.GetYuanfenByYuanfenID("999"));
    EXPECT_THAT(Each(*fates.GetYuanfenByID("1006"), id), ElementsAre(103, 106, 107));
    // IDs are compared whole: 100 is only the beginning of 1006 and must find nothing.
    EXPECT_FALSE(fates.GetYuanfenByID("100"));
    EXPECT_EQ(SuiCongConfigManager::Instance().GetSuiCongBySuiCongID("1002")->HeroId, 1002);
}

TEST_F(DesignTables, SkillTextsAndCostsFollowTheLevel) {
    PutResource("/lang/hero_cn.txt", "hero_skill_12=Next");
    // Worked through for level 3: x is 1250 + 2 * 50 = 1350, shown as 13.5%, because damage type 1
    // counts in hundredths of a percent. y has no growth and stays 30, type 2 leaves z empty, and
    // AP 12000 becomes 120%. Uptxt ends in a line break on purpose.
    Sql("insert into skill (ID, DescEffect, DamageTypeX, Damage_x, Damage_xup, Damage_y, DamageTypeZ, AP, Uptxt) "
        "values (1, '<x> <y> [<z>] <AP> $slv $sll', 1, 1250, 50, 30, 2, 12000, '+<a> +<b>\n')");
    SkillConfigManager& skills = SkillConfigManager::Instance();
    EXPECT_EQ(skills.ParseSkillEffect(skills.GetSkillConfigByID(1), 3, 10), "13.5% 30 [] 120% 3 12");
    // The heading comes from the language file written above. <a> is the growth of x, 50 or 0.5%,
    // and <b> the unset growth of y, 0. The line break at the end of Uptxt yields the empty last
    // element.
    EXPECT_THAT(skills.GetSkillConfigByID(1)->UpTxtParsed(), ElementsAre("Next", "+0.5% +0", ""));
    EXPECT_EQ(skills.GetSkillLevelUpConfig(2, 4)->Spend, 1000);
    // There is no row for level 5 of 2, nor for 99 at all; both give null.
    EXPECT_FALSE(skills.GetSkillLevelUpConfig(2, 5));
    EXPECT_FALSE(skills.GetSkillLevelUpConfig(99, 0));
}

TEST_F(DesignTables, MonstersBecomeUnitsWithTheSkillsTheyHaveLearnt) {
    // Prepares one monster for each way of failing: 9 points to a template that does not exist,
    // and skill4 of template 1302 lacks its second number. SLv2 = 0 stands for a skill not learnt.
    Sql("update HeroMonsterTemplate set skill3 = '[7,12]', skill4 = '[8]', SkillOrder = '2,0,1' where Resourc = 1302;"
        "update HeroMonster set LV = 9, HP = 2000, STR = 130, INT = 25, DEF = 25, RES = 15, SLv1 = 3, SLv2 = 0, "
        "SLv3 = 1, SLv4 = 1 where ID = 2006;"
        "insert into HeroMonster (ID, MTemID) values (9, 1)");
    // Each entry is a monster ID and a position. Of the four, 99 has no row and 9 has no template,
    // so both are logged and left out, and two units remain. The boss keeps position 4 from the
    // text although it is the second unit in the result.
    const auto units = HeroMonsterConfig::GetUnitDimics("[2001,1];[99,0];[9,2];[2006,4]");
    EXPECT_TRUE(log.Contains("[2001,1];[99,0];[9,2];[2006,4] names monster 99, which there is not"));
    EXPECT_TRUE(log.Contains("monster template not found ID:9 MTempID:1"));
    EXPECT_TRUE(log.Contains("not a skill text: [8]"));
    ASSERT_EQ(units.size(), 2u);
    EXPECT_FALSE(units[0]->isBoss);
    const TarvexUnitDimic& boss = *units[1];
    EXPECT_EQ(std::tie(boss.isBoss, boss.index, boss.templateID, boss.force, boss.MaxHP),
              std::tuple(true, 4, 1302, 1, 2000));
    const auto& p = *boss.prop;
    // STR, INT, DEF and RES of the updated row arrive here as 130, 25, 25 and 15.
    EXPECT_EQ(std::tie(p.PhysicsAttack, p.MagicAttack, p.PhysicsDefense, p.MagicDefence, p.HPRecover, p.RecoverHPStage),
              std::tuple(130, 25, 25, 15, 20, 100));
    EXPECT_EQ(p.LaunchSkillQueue, "130201,130203");
    // 9 is the LV given to the monster above, whereas the 3 of the next skill is its SLv1.
    EXPECT_EQ(p.GetUnitSkillLv(130201), 9);
    EXPECT_EQ(p.GetUnitSkillLv(130203), 3);
    // A semicolon at the end leaves an empty entry, which is a format error here.
    // PropsConfig::ParseItemShow, in contrast, passes over empty entries.
    EXPECT_THROW(HeroMonsterConfig::GetUnitDimics("[2001,1];"), FormatException);
    log.Clear();
}

TEST_F(DesignTables, EquipmentIsListedAndGradedByQuality) {
    EquipConfigManager& equipment = *Tables().equipConfig;
    EXPECT_THAT(Each(equipment.GetEquipsByTypes(1), &EquipConfig::ID),
                ElementsAre("crescent_blade", "dragon_blade", "steel_sabre", "feather_fan"));
    EXPECT_THAT(Each(equipment.GetEquipsByTypes(2), &EquipConfig::ID),
                ElementsAre("tiger_helm", "tiger_mail", "tiger_boots"));
    equipment.LoadTypeCompareConfig();
    EXPECT_THAT(equipment.equiptypeConfigs.At(3), ElementsAre(5, 6, 7));
    // Type 0 counts as the same as 2, while 1 and 2 stay apart.
    EXPECT_TRUE(equipment.isSameType(0, 2));
    EXPECT_FALSE(equipment.isSameType(1, 2));
    EXPECT_EQ(EquipsSuiteConfig::QueryByTempleteId("tiger_mail")->Two_part_value1, 300);

    const auto piece = MakeRef<EquipsItemData>(equipment.GetEquipById("iron_sword"), MakeRef<EquipView>());
    piece->equipView->star = 2;  // Grows by 4 to 6.
    // With a range of 4 to 6, the four values stand for the top, a point three quarters of the way
    // up, the bottom and a value below the range. Each has a colour of its own, and 3 ends up
    // white.
    for (const auto& [grow, colour] :
         {std::pair{6.f, "FFFFBB04"}, {5.5f, "FFF601FF"}, {4.f, "FF3CFF00"}, {3.f, "FFFFFFFF"}}) {
        EXPECT_EQ(equipment.GetGrowColor(piece, grow, 1), colour);
    }
    // Here the added row stops the load with an exception, whereas a repeated ID in
    // battle_hp_config is only logged.
    Sql("insert into rebuild (qColor) values (1)");
    EXPECT_THROW(equipment.LoadChongzhuConfig(), ArgumentException);
}

TEST_F(DesignTables, PreviewsAndDropsSkipOnlyWhatIsUnknown) {
    // A faulty entry costs only itself: the unknown ID, the count that is no number, the unclosed
    // bracket and the empty entry are passed over, and the wedge and the horse behind them are
    // still read.
    const auto shown =
        PropsConfig::ParseItemShow("[ruby1,3]; [med1,1];[nothing,1];[med1,x];[med1;[wedge,10];;[red_hare,1]").value();
    EXPECT_THAT(Each(shown, &DropItemInfo::name), ElementsAre("Chipped Ruby", "Wedge", "Red Hare"));
    EXPECT_THAT(Each(shown, &DropItemInfo::num), ElementsAre(3, 10, 1));
    EXPECT_EQ(Tables().propsConfig->QueryPropsById("med1")->IsGroup, 1);

    // ParseDropItems is given no target and writes to the bag of the GameDataManager. A fresh one
    // is installed here, and its handle kept, so that the bag holds nothing but these drops.
    const auto bag = GameDataManager::Instance().itemData = MakeRef<ItemData>();
    const std::vector items = {MakeRef<protocol::ItemView>(), MakeRef<protocol::ItemView>()};
    items[0]->templateId = "nothing";
    items[1]->templateId = "med1";
    DropUtils::ParseDropItems(items);
    // The item with an unknown template is left out, and the other keeps the view that was passed
    // in.
    EXPECT_THAT(Each(bag->items, &PropsItemData::itemView), ElementsAre(items[1]));
}

TEST_F(DesignTables, FormationBuffsGrowWithTheirLevel) {
    FormationConfigManager& formations = FormationConfigManager::Instance();
    const auto wedge = formations.GetFormationBuffByID("wedge");
    // Four values for the four buffs of the formation, in the same order as the types checked
    // below. Level 7 has no values and gives null.
    EXPECT_THAT(*formations.GetFormationBuffEffect(wedge, 3), ElementsAre(9, 6, 7, 6));
    EXPECT_FALSE(formations.GetFormationBuffEffect(wedge, 7));
    EXPECT_THAT(formations.GetFormationBuffType(wedge), ElementsAre("Armour", "Attack", "Attack", "Health"));
    EXPECT_FALSE(formations.GetFormationBuffByID("eight_trigrams"));
    // The second ID contains quotes and a piece of SQL. It has to count as a plain ID that matches
    // no row, or it would widen the query to further formations.
    EXPECT_THAT(formations.GetFormationBuffMapByIDs({"eight_trigrams", "') or ('1"})->Keys(),
                ElementsAre("eight_trigrams"));
    EXPECT_EQ(formations.GetMasterSkill(2)->Name, "Fire Attack");
    EXPECT_FALSE(formations.GetOpenMasterSkills());
}

TEST_F(DesignTables, AFormationBreakMarksTheReinforcements) {
    EXPECT_EQ(FormationBreakConfig::GetDataStatic(1, 2)->Name, "Rapid March II");
    // The two floats are what ExtraData1 and ExtraData2 must hold afterwards. Direction 1 takes
    // its value from the second number of Relief1, so "10000,2" gives 1 and 2, while a missing
    // second number or a leading 0 marks nothing. Direction 2 gives 2 and 1, again unless Relief1
    // is 0. Direction 7 passes the 150 on as it is.
    const struct {
        int direction;
        const char* relief1;
        float order, value;
    } cases[] = {{1, "10000,2", 1, 2}, {1, "10000", 0, 0}, {1, "0,2", 0, 0},
                 {2, "10000", 2, 1},   {2, "0", 0, 0},     {7, "150", 3, 150}};
    for (const auto& c : cases) {
        // A new unit for each case, so that no mark carries over from the one before. It needs its
        // properties before Parse, which writes the marks there.
        const auto unit = MakeRef<TarvexUnitDimic>();
        unit->prop = MakeRef<battle::TarvexUnitProperties>();
        FormationBreakConfig row;
        row.Direction = c.direction;
        row.Relief1 = c.relief1;
        row.Relief3 = "1";
        row.Parse({{11, unit}});
        EXPECT_EQ(std::tie(unit->prop->ExtraData1, unit->prop->ExtraData2), std::tie(c.order, c.value)) << c.relief1;
    }
    log.Clear();
}

TEST_F(DesignTables, QualitiesAndPropertiesHaveTheirLooks) {
    Tables().heroConfig->LoadAllHeroConfig();
    const QualityMapConfigManager& map = QualityMapConfigManager::Instance();
    // Red stands in the highest byte and alpha in the lowest.
    EXPECT_EQ(map.GetQualityColorRGBA(QualityColor::Blue), 0x01DEFFFFu);
    EXPECT_EQ(map.GetQualityColorByQLevel(6), QualityColor::Violet);
    EXPECT_EQ(map.GetQualityPlusName(3, 7, 2), "ui_guanka_zisekuang_gui");
    EXPECT_EQ(map.GetQualityPlusName(4, 7, 6), "ui_guanka_chengsekuang");
    EXPECT_EQ(map.GetQualityPlusName(2, 5, 3), "ui_guanka_lansekuang_jia3");
    // Even numbers this far out get the name of a frame, not an empty text.
    EXPECT_EQ(map.GetQualityPlusName(0, 99, 0), "ui_guanka_chengsekuang_jia");

    const PropertyCompareUtil& properties = PropertyCompareUtil::Instance();
    // A property known as a percentage counts in hundredths of a percent, so 5 becomes 0.05%. A
    // name that is not known prints the number unchanged.
    EXPECT_EQ(properties.GetNumIsPer(5, "crit%"), "0.05%");
    EXPECT_EQ(properties.GetNumIsPer(1250, "unknown"), "1250");
    EXPECT_EQ(properties.GetSort("hp_rec"), 200);
    EXPECT_EQ(SoloActionConfig::GetSoloActionConfig(1001)->getTime("p_attack03"), 1.25f);
    EXPECT_EQ(SoloActionConfig2::GetSoloActionConfig(1003)->attack_range, "6");
}

TEST_F(DesignTables, StagesAreLinkedToTheirOpenChapters) {
    constexpr auto simple = Constants::PvEDifficultyType::SIMPLE;
    KeepThreeStagesAChapter();
    // Chapter 9 does not exist, so stage 900 must be reported and dropped. Its items merely
    // resemble tiger_helm, by a longer end, by case or by a prefix, and the item lookup below must
    // still return 201 alone.
    Sql("insert into Stage (ID, ChapterID, ItemShow) values (900, 9, 'tiger_helm0;TIGER_HELM;xtiger_helm')");
    PveConfigManager& campaign = PveConfigManager::Instance();
    campaign.LoadChapter();
    // Loaded twice to show that a reload replaces the chapters: the first one still has three
    // stages, not six. The message about stage 900, logged twice, proves that the second load did
    // run.
    campaign.LoadChapter();
    EXPECT_FALSE(campaign.GetStage(900));
    EXPECT_EQ(log.Count("The Chapter 9 of stage 900 is not exists"), 2);

    const auto chapter = campaign.GetFirstChapter(simple);
    EXPECT_THAT(Each(chapter->Stages, &PvEStageConfig::ID), ElementsAre(101, 102, 103));
    EXPECT_THAT(Each(*chapter->AwardItems2, &DropItemInfo::num), ElementsAre(5, 2));
    EXPECT_THAT(chapter->Story(), testing::StartsWith("The empire"));
    EXPECT_EQ(chapter->GetStage(101)->LocationParsed, ui::Point2D(200, 370));
    EXPECT_EQ(campaign.GetTotalStar(simple, 1), 10);
    EXPECT_EQ(campaign.GetChapterConfigs(simple, 103)->size(), 1u);
    // After the last stage of a chapter comes the first of the next. 5 is lower than all the stage
    // IDs here and leads to 101, and after 203 nothing follows.
    EXPECT_EQ(campaign.GetNextStage(simple, 103)->ID, 201);
    EXPECT_EQ(campaign.GetNextStage(simple, 5)->ID, 101);
    EXPECT_FALSE(campaign.GetNextStage(simple, 203));
    EXPECT_FALSE(campaign.GetFirstStage(Constants::PvEDifficultyType{7}));
    EXPECT_THAT(Each(*campaign.GetStageByItemID("tiger_helm"), &PvEStageConfig::ID), ElementsAre(201));
    // In an SQL LIKE pattern the underscore matches any one character, so med_ would find med1.
    // Here it must be taken literally, just as iron must not match a longer ID that begins with
    // it.
    EXPECT_FALSE(campaign.GetStageByItemID("med_"));
    EXPECT_FALSE(campaign.GetBigStageByItemID("iron"));
}

TEST_F(DesignTables, ScriptsReachThemThroughTheRegistry) {
    StartLua();
    // Lists from C++ are indexed from 0 here, unlike Lua's own tables. The texts passed for the
    // boss go by position, and the thirteenth, 777, becomes MaxHP. If the help text were empty,
    // the last element would be false, and table.concat would raise an error.
    EXPECT_EQ(Lua(R"(
        local tables = GameConfigManager.Instance
        tables.pveConfig:LoadChapter()
        local boss = HeroMonsterConfig.QueryHeroMonsterByBoss('1', '0', 'Boss', '0', '0', '5', '9', '1302', '', '', '', '',
            '777', '', '', '', '', '', '', '', '', '', '', '', '', '', '', '')
        return table.concat({tables.heroConfig:QueryHeroById(1004).Name, tables.GlobalConfigs['Lianzhenkaiqi'],
            tables.pveConfig:GetPvEChapter(Constants.PvEDifficultyType.SIMPLE, 2).Stages[0].MonsterParsed[0],
            tables.propsConfig:QueryPropsById('chest1').ItemShowParsed[1].ItemTypeInt, boss.MaxHP,
            QualityMapConfigManager.Instance:GetQualityColor(5).r, HelperConfig.GetHelperAttributedString(1).Length > 0 and 'help'}, '|'))")
                  .Text(),
              "Hua Tuo|30|2005|2|777|163|help");
}

TEST_F(DesignTables, ScriptsListTheRowsOfTheRegistrysManagers) {
    GameConfigManager::Instance().yuanfenConfig->LoadAllYuanfen();
    StartLua();
    // Each question is pasted behind the registry's Instance and run as a script of its own. The
    // indices count from 0, so [4] is the fifth row.
    const std::pair<const char*, const char*> answers[] = {
        {"equipConfig:GetEquipsByType(2)[4].ID", "crescent_blade"},
        {"yuanfenConfig:GetAllYuanfen()[0].Name", "Peach Garden Oath"},
        {"suiCongConfig:GetAllSuiCong()[0].Prop1", "HP"},
    };
    for (const auto& [question, answer] : answers)
        EXPECT_EQ(Lua(fmt::format("return GameConfigManager.Instance.{}", question)).Text(), answer);
}

}  // namespace
}  // namespace tarvex::data
