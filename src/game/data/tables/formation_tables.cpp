/*
 * Serves the formation tables: formation buffs with their level costs, hero positions and master
 * skills. Every query for buffs passes through `QueryBuffs`, which completes the rows, and the two
 * catalogue queries then go through `AsCatalogue` for ownership and order. Only the open
 * formations and the levels of positions are kept in the manager; the rest is read anew at each
 * call. Texts for display come from the language tables under numbered keys.
 */
#include "game/data/tables/formation_tables.h"

#include "app/lang_manager.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/property_compare.h"

namespace tarvex::data {

namespace {

using app::LangManager;
using app::LangMsgType;
using Buffs = Rows<FormationBuffConfig>;
using Lines = std::array<std::string, 4>;

// `QualityType` is no column, so it is derived here from `qColorId` for each row. A query that
// went round this function would leave it unset.
Buffs QueryBuffs(const std::string& statement, const SqlValues& values = {}) {
    Buffs buffs = QueryRows<FormationBuffConfig>(statement, values);
    for (const auto& buff : buffs) buff->QualityType = static_cast<protocol::QualityColor>(buff->qColorId);
    return buffs;
}

/// Marks those that the player has, and puts the best first.
Buffs AsCatalogue(Buffs buffs) {
    // A formation counts as owned if the player has at least one buff whose template is its
    // `Code`. Without formation data the flags stay as they are.
    if (const Ref<FormationData> owned = GameDataManager::Instance().formationData) {
        for (const auto& buff : buffs) buff->IsGot = !owned->GetFormationBuffsByTemplateID(buff->Code).empty();
    }
    // The stable sort keeps formations of equal colour in the order of the query.
    std::ranges::stable_sort(buffs, std::greater(), [](const auto& buff) { return buff->qColorId; });
    return buffs;
}

// The number completes the key: "f_effect_pos_" with 2 asks for "f_effect_pos_2".
std::string FormationText(const std::string& prefix, int number) {
    return LangManager::GetMsg(LangMsgType::FORMATION, prefix + NumberText(number));
}

Lines FormationTexts(const std::string& prefix) {
    return {FormationText(prefix, 1), FormationText(prefix, 2), FormationText(prefix, 3), FormationText(prefix, 4)};
}

}  // namespace

HashMap<Constants::HeroPositionType, bool> HeroPosConfig::Query() {
    HashMap<Constants::HeroPositionType, bool> shown;
    // Only an `IsShow` of exactly 1 counts as shown. A position without a row has no entry at all.
    for (const auto& row : QueryRows<HeroPosConfig>("select * from HeroPosConfig"))
        shown.Put(static_cast<Constants::HeroPositionType>(row->pos), row->IsShow == 1);
    return shown;
}

Ref<GuideHeroPosConfig> GuideHeroPosConfig::QueryConfigs() {
    return QueryFirst<GuideHeroPosConfig>("SELECT * FROM hero_pos");
}

// The manager belongs to `GameConfigManager`, whose `formationConfig` must be set before this is
// called.
FormationConfigManager& FormationConfigManager::Instance() {
    return *GameConfigManager::Instance().formationConfig;
}

// Queries again at each call and replaces the list, which is how the ownership flags in it are
// brought up to date.
void FormationConfigManager::LoadFormationBuffconfigs() {
    formationBuffConfigs = AsCatalogue(QueryBuffs("select * from formation where isOpen = 1"));
}

// Loads the list on first use. Only open formations are in it, so the `Code` of a closed one finds
// nothing, and `IsGot` is as old as the last load.
Ref<FormationBuffConfig> FormationConfigManager::GetFormationBuffByID(const std::string& ID) {
    if (!formationBuffConfigs) LoadFormationBuffconfigs();
    return FirstWhere(*formationBuffConfigs, &FormationBuffConfig::Code, ID);
}

std::optional<RowMap<std::string, FormationBuffConfig>> FormationConfigManager::GetFormationBuffMapByIDs(
    const std::vector<std::string>& IDs) const {
    // Without ids the statement would have nothing between its brackets, so this returns before
    // building it.
    if (IDs.empty()) return std::nullopt;
    // One placeholder for each id: three ids give "?,?,?". The ids themselves are bound as values
    // and do not enter the statement's text.
    const std::string places = Join(std::vector<std::string>(IDs.size(), "?"), ",");
    // Closed formations are found here too, and `IsGot` is not marked, as the rows do not pass
    // through `AsCatalogue`.
    const Buffs buffs =
        QueryBuffs("select * from formation where Code in (" + places + ")", SqlValues(IDs.begin(), IDs.end()));
    return NoneIfEmpty(IndexBy(buffs, &FormationBuffConfig::Code));
}

// Makes a catalogue of its own and leaves `formationBuffConfigs` untouched. Ownership is therefore
// that of the moment of the call.
Buffs FormationConfigManager::GetQualityFormationBuffs() const {
    const Buffs buffs = QueryBuffs("select * from formation where qColorId >= 2 and isOpen = 1");
    for (const auto& buff : buffs) EngineLog::Warning("The quality type is " + ToValue(buff->QualityType).ToString());
    return AsCatalogue(buffs);
}

// Adds two maps by level to the row so that callers can look up a cost by number instead of by
// column. The result is null for a colour without a row.
Ref<FormationBuffLevelUpConfig> FormationConfigManager::GetFormationBuffLevelUpConfig(int qColorId) const {
    const auto row =
        QueryFirst<FormationBuffLevelUpConfig>("select * from formation_levelup where qColorId = ?", {qColorId});
    if (!row) {
        Debuger::Log("The formation level up config is not exists . qColorId:" + NumberText(qColorId));
        return {};
    }
    row->LvExpParsed = {{1, row->Lv1Exp}, {2, row->Lv2Exp}, {3, row->Lv3Exp},
                        {4, row->Lv4Exp}, {5, row->Lv5Exp}, {6, row->Lv6Exp}};
    // Money starts at level 2, while experience has an entry for level 1 as well.
    row->LvMoneyParsed = {
        {2, row->Lv2Money}, {3, row->Lv3Money}, {4, row->Lv4Money}, {5, row->Lv5Money}, {6, row->Lv6Money}};
    return row;
}

// The four numbers stand in the same order as the texts of `GetFormationBuffType`, so equal
// indexes belong together. `config` must not be null. The result is none for a level out of range
// or a colour without a level row.
std::optional<std::array<int, 4>> FormationConfigManager::GetFormationBuffEffect(const Ref<FormationBuffConfig>& config,
                                                                                 int level) const {
    if (level < 0 || level > Constants::FORMATION_BUFF_MAX_LEVEL) return std::nullopt;
    const auto levelUp = GetFormationBuffLevelUpConfig(config->qColorId);
    if (!levelUp) {
        Debuger::Log("The formation level up config is not exists.qColorId:" + NumberText(config->qColorId));
        return std::nullopt;
    }
    std::array effects = {config->Value1, config->Value2, config->Value3, config->Value4};
    // The division drops the remainder before the steps are added. A value of 1250 with 3 for each
    // level gives 12 at level 1 and 12 + 3 * 3 = 21 at level 4.
    for (int& effect : effects) effect = effect / 100 + (level - 1) * levelUp->PropUpPerLvl;
    return effects;
}

Lines FormationConfigManager::GetFormationBuffType(const Ref<FormationBuffConfig>& config) const {
    Lines lines = {config->Prop1, config->Prop2, config->Prop3, config->Prop4};
    // Each element holds the property's key until it is replaced here by the text to show.
    for (std::string& line : lines) line = PropertyCompareUtil::Instance().GetShowTextWithName(line);
    return lines;
}

Lines FormationConfigManager::GetFormationBuffPos() const {
    return FormationTexts("f_effect_pos_");
}

Lines FormationConfigManager::GetFormationBuffPos2() const {
    return FormationTexts("f_effect_pos2_");
}

// Recognises a property by its name in the language tables and returns the effect text with the
// same number. The position in the list of keys is that number, so the order of the keys matters.
std::string FormationConfigManager::ParseHeroPro(const std::string& pro) const {
    int effect = 0;
    for (const char* key : {"config_108", "config_109", "config_110", "config_111", "config_112", "config_113",
                            "config_114", "config_115"}) {
        // Counted before the comparison, so the first key is effect 1. A match with "config_110",
        // the third, returns "f_effect_3".
        ++effect;
        if (pro == LangManager::GetMsg(LangMsgType::CONFIG, key)) return FormationText("f_effect_", effect);
    }
    // Number 0 is kept for a name that matches none of the keys.
    return FormationText("f_effect_", 0);
}

void FormationConfigManager::LoadPosLevelConfigs() {
    // Cleared first, so that a position no longer in the table does not keep its old level.
    posLevelConfigs.Clear();
    for (const auto& row : QueryRows<PosLevelConfig>("select * from formation_poslevel"))
        posLevelConfigs.Put(static_cast<Constants::HeroPositionType>(row->pos), row->level);
}

Ref<MasterSkillConfig> FormationConfigManager::GetMasterSkill(int ID) const {
    return QueryFirst<MasterSkillConfig>("select * from masterskill where ID = ?", {ID});
}

Rows<MasterSkillConfig> FormationConfigManager::GetAllMasterSkills() const {
    // Lists the skills that need the fewest stars first.
    return QueryRows<MasterSkillConfig>("select * from masterskill order by Star");
}

std::optional<Rows<MasterSkillConfig>> FormationConfigManager::GetOpenMasterSkills() const {
    const Ref<PvEData> campaign = GameDataManager::Instance().pveData;
    // None means that there is no campaign data yet, which differs from an empty list, where no
    // skill is within reach of the stars.
    if (!campaign) return std::nullopt;
    // A skill is open as soon as the total equals its `Star`: with 30 stars, one that needs 30 is
    // included. No order is asked for, unlike in `GetAllMasterSkills`.
    return QueryRows<MasterSkillConfig>("select * from masterskill where Star <= ?", {campaign->GetTotalStar()});
}

void DescribeFormationTables() {
    TARVEX_ROW(PosLevelConfig, pos, level);
    TARVEX_ROW(HeroPosConfig, pos, IsShow);
    {
        using T = FormationBuffConfig;
        // The members named after the columns are not read from the table by this list.
        // `QualityType` and `IsGot` are filled by `QueryBuffs` and `AsCatalogue`.
        TARVEX_ROW(FormationBuffConfig, Type, Code, Name, qColorId, isGroup, pieceCount, Price, RMB, Prop1, Prop2,
                   Prop3, Prop4, Value1, Value2, Value3, Value4, Desc, icon, pieceCtNo, IsAuction, isOpen, ReqExdItem,
                   Item1, Item2)
            .Others()
            .Field("QualityType", &T::QualityType)
            .Field("IsGot", &T::IsGot)
            .Field("bufferDesc", &T::bufferDesc)
            .Property("QualityTypeInt", &T::QualityTypeInt);
    }
    {
        using T = FormationBuffLevelUpConfig;
        // Both parsed maps are filled by `GetFormationBuffLevelUpConfig`, so a row obtained in
        // another way has them without those entries.
        TARVEX_ROW(FormationBuffLevelUpConfig, qColorId, PropUpPerLvl, Lv1Exp, Lv2Exp, Lv3Exp, Lv4Exp, Lv5Exp, Lv6Exp,
                   Lv2Money, Lv3Money, Lv4Money, Lv5Money, Lv6Money)
            .Others()
            .Field("LvExpParsed", &T::LvExpParsed)
            .Field("LvMoneyParsed", &T::LvMoneyParsed);
    }
    {
        using T = GuideHeroPosConfig;
        TARVEX_ROW(GuideHeroPosConfig, HeroID1, HeroID2, HeroID3, HeroName1, HeroName2, HeroName3, Pos1, Pos2, Pos3,
                   Words)
            .Others()
            .Field("Pos4", &T::Pos4)
            .StaticMethod("QueryConfigs", &T::QueryConfigs);
    }
    using T = FormationConfigManager;
    Class<T>("FormationConfigManager")
        .StaticProperty("Instance", &T::Instance)
        .Field("formationBuffConfigs", &T::formationBuffConfigs)
        .Method("LoadFormationBuffconfigs", &T::LoadFormationBuffconfigs)
        .Method("GetFormationBuffByID", &T::GetFormationBuffByID)
        .Method("GetFormationBuffMapByIDs", &T::GetFormationBuffMapByIDs)
        .Method("GetQualityFormationBuffs", &T::GetQualityFormationBuffs)
        .Method("GetFormationBuffLevelUpConfig", &T::GetFormationBuffLevelUpConfig)
        .Method("GetFormationBuffEffect", &T::GetFormationBuffEffect)
        .Method("GetFormationBuffType", &T::GetFormationBuffType)
        .Method("GetFormationBuffPos", &T::GetFormationBuffPos)
        .Method("GetFormationBuffPos2", &T::GetFormationBuffPos2)
        .Method("LoadPosLevelConfigs", &T::LoadPosLevelConfigs)
        .Method("GetPosNeedLevel", &T::GetPosNeedLevel)
        .Method("GetMasterSkill", &T::GetMasterSkill)
        .Method("GetAllMasterSkills", &T::GetAllMasterSkills)
        .Method("GetOpenMasterSkills", &T::GetOpenMasterSkills);
}

}  // namespace tarvex::data
