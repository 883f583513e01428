/*
 * Turns the rows of the hero table into usable heroes and answers questions about their skills,
 * growth, pictures and costs. LoadAllHeroConfig fills the manager's maps once, resolving each
 * hero's skill texts through SkillConfigManager on the way. The two map getters trigger that load,
 * while the cost lookups only read what it left behind, so they depend on it having run. Line-ups
 * are loaded separately on first need, and voice lines are drawn at random from a column's text.
 */
#include "game/data/tables/hero_tables.h"

#include "app/assets/loader_utils.h"
#include "app/util/string_utils.h"
#include "core/log/engine_log.h"
#include "core/reflection/lifetimes.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/constants.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/level_up_tables.h"
#include "game/data/tables/skill_tables.h"
#include "game/data/texts.h"
#include "platform/engine/services/chance.h"
#include "ui/core/graphics/image.h"

namespace tarvex::data {

namespace {

using app::LoaderUtils;

constexpr const char* kPortraitFolder = "/icons/hero/dia/";
constexpr const char* kFallbackPortrait = "default";

/// The awakened skill alone may also be a bare id.
int ParseSkillID(const std::string& text, bool mayBeBare) {
    // The opening bracket leaves an empty piece in front, so "[1101,1]" has its id at index 1. A
    // bare "1101" is a single piece and is read from index 0.
    const std::vector<std::string> parts = SplitAny(text, ",[]");
    if (parts.size() < 2 && !mayBeBare) throw FormatException("Not a skill text: " + text);
    return Parse<int>(parts[parts.size() < 2 ? 0 : 1]);
}

}  // namespace

// The result follows `order`, not the map. With order "1,0,2" and slots {0: 1001, 2: 1201}, slot 1
// is skipped silently and the result is "1001,1201". A slot named twice gives its skill twice.
std::string SkillQueueOf(const std::string& order, const HashMap<int, int>& slots) {
    std::vector<std::string> queue;
    for (const std::string& part : Split(order, ',', EmptyPieces::Drop)) {
        const std::optional<int> slot = TryParse<int>(part);
        if (!slot) {
            EngineLog::Error("Not a skill slot: " + part);
        } else if (const int* skill = slots.Find(*slot)) {
            queue.push_back(NumberText(*skill));
        }
    }
    return Join(queue, ",");
}

// Clearing first lets a row be parsed again without doubling its skills.
void HeroConfig::ParseHeroConfig(HeroConfig& config) {
    config.SkillParsed.clear();
    const auto append = [&config](int id) {
        // An id of 0 that finds no skill counts as an empty slot and is not logged. Nothing holds
        // the place of a skipped skill: if skill2 is missing, skill3 moves up to index 1.
        if (auto skill = SkillConfigManager::Instance().GetSkillConfigByID(id)) {
            config.SkillParsed.push_back(skill);
        } else if (id != 0) {
            EngineLog::Error(FormatText("Hero {0}: There is no skill {1}", config.ID, id));
        }
    };
    // One try covers all the texts, so a malformed skill2 keeps skill1 but drops skill3, skill4
    // and the awakened skill. The hero itself stays usable.
    try {
        for (const std::string* text : {&config.skill1, &config.skill2, &config.skill3, &config.skill4})
            append(ParseSkillID(*text, false));
        if (!config.AwakenSkill.empty()) append(ParseSkillID(config.AwakenSkill, true));
    } catch (const FormatException& error) {
        EngineLog::Error(FormatText("Hero {0}: {1}", config.ID, error.what()));
    }
}

// More lenient than ParseSkillID: "[1101,1]" and a bare "1101" both give 1101, and an unreadable
// id gives 0 instead of throwing. Taking front() relies on Split returning at least one piece,
// even for an empty text.
int HeroConfig::GetSkillID(const std::string& skills) const {
    return TryParse<int>(Split(WithoutBrackets(skills), ',').front()).value_or(0);
}

// The keys are the slot numbers that SkillOrder uses. A slot without a readable id is still
// present, with 0, so callers have to filter it out.
HashMap<int, int> HeroConfig::SkillDic() const {
    return {{0, GetSkillID(att_AS)},
            {1, GetSkillID(skill1)},
            {2, GetSkillID(skill2)},
            {3, GetSkillID(skill3)},
            {4, GetSkillID(skill4)}};
}

std::string HeroConfig::getSkillQueue(const std::string& activeSkill) const {
    const std::vector<std::string> active = Split(activeSkill, ',');
    HashMap<int, int> slots;
    for (const auto& [slot, id] : SkillDic()) {
        // Ids are compared as text, so an entry of `activeSkill` must be written just as
        // NumberText writes it. The test for a positive id keeps empty slots out even if the list
        // contains "0".
        if (id > 0 && std::ranges::count(active, NumberText(id)) > 0) slots.Put(slot, id);
    }
    return SkillQueueOf(SkillOrder, slots);
}

std::string HeroConfig::YuanfenAll() const {
    // A blank ExdRelation adds no comma either, so the joined list does not end in an empty id.
    return Trim(ExdRelation).empty() ? Relationship : Relationship + "," + ExdRelation;
}

std::optional<Array<std::string>> HeroConfig::ExdRealtionArray() const {
    if (Trim(ExdRelation).empty()) return std::nullopt;
    return Split(ExdRelation, ',');
}

std::optional<Array<double>> HeroConfig::GetGrowValue(int star) const {
    const std::array growths = {&Star1, &Star2, &Star3, &Star4, &Star5};
    // Star 3 reads index 2, which is Star3. The subtraction is done in long long so that even the
    // lowest int cannot overflow before At checks the range.
    return app::StringUtils::ParseNumberArray(*At(growths, star - 1LL));
}

int HeroConfig::getNeedSoulNum() const {
    // Asks the registry's manager, which does not load here: before LoadAllHeroConfig has run, the
    // answer is 0 as well. Only the first row of the hero's colour counts.
    const Rows<StarUpConfig> rows = GameConfigManager::Instance().heroConfig->QueryStarUpsByQColor(QColor);
    return rows.empty() ? 0 : rows.front()->StarUp;
}

std::string HeroConfig::GetCLevelName(int cLevel) const {
    // Reads the table directly instead of break_config, so it works before anything is loaded.
    const auto level = QueryFirst<YuanfenUnLock>("SELECT * FROM yuanfen_unlock WHERE CLevel = ?", {cLevel});
    return level ? level->RankName : "";
}

Ref<ui::Image> HeroConfig::DialogHeroImage() {
    // Only a picture that was found is kept. If the fallback fails too, the next call tries both
    // again.
    if (!dialogHeroImage_) dialogHeroImage_ = LoaderUtils::LoadImage(kPortraitFolder, img);
    if (!dialogHeroImage_) dialogHeroImage_ = LoaderUtils::LoadImage(kPortraitFolder, kFallbackPortrait);
    return dialogHeroImage_;
}

void HeroConfigManager::LoadAllHeroConfig() {
    if (loaded_) return;
    for (const auto& hero : QueryRows<HeroConfig>("SELECT * FROM hero")) {
        HeroConfig::ParseHeroConfig(*hero);
        allHeroConfigs.Put(hero->ID, hero);
        // Both maps share the same row object, so a change made through one shows in the other.
        if (hero->IsOpen > 0) openedHeroConfigs.Put(hero->ID, hero);
    }
    consumeConfigs = GroupBy(LevelUpConsumeConfig::GetBoeders(), &LevelUpConsumeConfig::QLevel);
    startUpConfigs = GroupBy(StarUpConfig::QueryStarUps(), &StarUpConfig::QColor);
    InitBreakConfig();
    // Set last, so that a load cut short by an exception is started over by the next call.
    loaded_ = true;
}

void HeroConfigManager::InitBreakConfig() {
    // Separate from the full load so that GetBreakMaxLv can fill this map without reading every
    // hero.
    break_config = IndexBy(YuanfenUnLock::QueryAll(), &YuanfenUnLock::CLevel);
}

const RowMap<int, HeroConfig>& HeroConfigManager::GetOpenedHeroConfig() {
    LoadAllHeroConfig();
    return openedHeroConfigs;
}

const RowMap<int, HeroConfig>& HeroConfigManager::GetAllHeroConfig() {
    LoadAllHeroConfig();
    return allHeroConfigs;
}

Ref<HeroConfig> HeroConfigManager::QueryHeroFromDB(int id) const {
    // Finds heroes that are not open too. Changes to this row do not reach the manager's maps.
    const auto hero = QueryFirst<HeroConfig>("SELECT * FROM hero WHERE ID = ?", {id});
    if (hero) HeroConfig::ParseHeroConfig(*hero);
    return hero;
}

int HeroConfigManager::GetBreakMaxLv() {
    if (!break_config) InitBreakConfig();
    // The count stands for the highest level, which holds as long as the levels run from 1 without
    // gaps: 1, 2 and 3 give 3.
    return break_config->Count();
}

Ref<YuanfenUnLock> HeroConfigManager::GetBreakLvUpConfigByBreakLv(int breakLv) const {
    // Being const, this cannot load the map itself. Callers must expect null both here and for an
    // unknown level; the two cases log different messages.
    if (!break_config) {
        EngineLog::Error(Msg(CONFIG, "config_117"));
        return {};
    }
    const Ref<YuanfenUnLock> level = break_config->Get(breakLv);
    if (!level) EngineLog::Error(Msg(CONFIG, "config_118") + NumberText(breakLv));
    return level;
}

Ref<ui::Image> HeroConfigManager::GetHeroTypeImage(int type) const {
    constexpr std::array kBadges = {"ui_common_roudun",         "ui_common_jinzhanshuchu", "ui_common_jinzhanfuzhu",
                                    "ui_common_yuanchengfuzhu", "ui_common_faxishuchu",    "ui_common_wulishuchu"};
    // Types count from 1, so type 2 takes index 1. A type outside 1 to 6 gets the first badge.
    return LoaderUtils::LoadImage(Constants::PATH_COMMON, ElementOr(kBadges, type - 1, kBadges.front()));
}

Rows<HeroGroupConfig> HeroGroupConfig::QueryHeroGroups() {
    return QueryRows<HeroGroupConfig>("SELECT * FROM hero_group");
}

void HeroGroupConfigManager::LoadHeroGoupConfigs() {
    // The optional tells "not read yet" from "read and empty", so an empty table is not queried
    // again.
    if (!groups_) groups_ = HeroGroupConfig::QueryHeroGroups();
}

const Rows<HeroGroupConfig>& HeroGroupConfigManager::list_herogroups() {
    LoadHeroGoupConfigs();
    return *groups_;
}

std::string HeroVoiceLinesConfig::getRandomLine(const std::string& lines) {
    if (lines.empty()) return lines;
    const std::vector<std::string> choices = Split(lines, '\n');
    // The upper bound must be exclusive: three lines allow the indices 0 to 2.
    return At(choices, engine::Chance::Range(0, static_cast<int>(choices.size())));
}

void DescribeHeroTables() {
    {
        using T = HeroConfig;
        TARVEX_WITH_FIELDS(
            TARVEX_ROW(HeroConfig, ID, Name, Country, sex, ProfType, Profession, Type, Star, QColor, Depict, Biography,
                       Joke, IsOpen, icon, img, CardOffsetX, CardOffsetY, CardScale, IsAwaken, AwakenLv, AwakenSkill,
                       AwakenIcon, AwakenImg, Awaken3DID, IsSolo, IsSoloType, Valor, Sober, SoloSkill, SoloDesc),
            HeroConfig, Relationship, ExdRelation, Star1, Star2, Star3, Star4, Star5, att_AS, skill1, skill2, skill3,
            skill4, SkillOrder, ActSpace, HP, Power, Magic, Crit, Hp_rec, Armor, Resist, CritRes)
            .Others()
            .Field("SkillParsed", &T::SkillParsed)
            .Property("SkillDic", &T::SkillDic)
            .Property("SkillAwaken", &T::SkillAwaken)
            .Property("OpenAwaken", &T::OpenAwaken)
            .Property("DialogHeroImage", &T::DialogHeroImage)
            .Property("YuanfenAll", &T::YuanfenAll)
            .Property("ExdRealtionArray", &T::ExdRealtionArray)
            .Method("GetSkillID", &T::GetSkillID)
            .Method("getSkillQueue", &T::getSkillQueue)
            .Method("GetGrowValue", &T::GetGrowValue)
            .Method("getNeedSoulNum", &T::getNeedSoulNum)
            .Method("GetCLevelName", &T::GetCLevelName)
            .StaticMethod("ParseHeroConfig", &T::ParseHeroConfig);
    }
    using T = HeroConfigManager;
    // The two map getters return references into the manager, so they are registered through
    // lambdas that wrap the result in Live.
    Class<T>("HeroConfigManager")
        .Constant("QUALITY_LEVEL_CANUP", T::QUALITY_LEVEL_CANUP)
        .Constant("QUALITY_LEVEL_MAX", T::QUALITY_LEVEL_MAX)
        .Constant("BREAK_LEVEL_MAX", T::BREAK_LEVEL_MAX)
        .Method("LoadAllHeroConfig", &T::LoadAllHeroConfig)
        .Method("GetBreakMaxLv", &T::GetBreakMaxLv)
        .Method("GetBreakLvUpConfigByBreakLv", &T::GetBreakLvUpConfigByBreakLv)
        .Method("GetLevelUpConsumeConfigByQLevel", &T::GetLevelUpConsumeConfigByQLevel)
        .Method("QueryStarUpsByQColor", &T::QueryStarUpsByQColor)
        .Method("GetOpenedHeroConfig", [](T& self) { return Live(self.GetOpenedHeroConfig()); })
        .Method("GetAllHeroConfig", [](T& self) { return Live(self.GetAllHeroConfig()); })
        .Method("QueryHeroById", &T::QueryHeroById)
        .Method("QueryAllHeroById", &T::QueryAllHeroById)
        .Method("QueryHeroFromDB", &T::QueryHeroFromDB)
        .Method("QueryHeros", &T::QueryHeros)
        .Method("GetHeroTypeImage", &T::GetHeroTypeImage);
    TARVEX_ROW(HeroGroupConfig, zrName, zrSynopsis, firstID, secondID1, secondID2, secondID3, thirdID1, thirdID2,
               thirdID3, reward);
    // Registered by name alone, without its methods; the registry's herogroupConfig field has this
    // type.
    Class<HeroGroupConfigManager>("HeroGroupConfigManager");
    TARVEX_ROW(HeroVoiceLinesConfig, ID, Profession, Name, words1, words2, words3, words4, words5, words6, words7,
               words8, words9, words10, words11, words12, words13, words14, words15, words16, words17, words18, words19,
               words20, words21, voice1);
}

}  // namespace tarvex::data
