#pragma once

#include <optional>

#include "core/reflection/array.h"
#include "game/data/db/rows.h"

namespace tarvex::ui {
class Image;
}

namespace tarvex::data {

class LevelUpConsumeConfig;
class SkillConfig;
class StarUpConfig;
class YuanfenUnLock;

/// The design of one hero. A skill text is a list in brackets that begins with the skill's id: "[1101,1]".
class HeroConfig : public Object {
public:
    int ID = 0;  ///< Also that of its unit template.
    std::string Name;
    std::string Country;
    std::string sex;
    int ProfType = 0;
    std::string Profession;
    int Type = 0;
    int Star = 0;  ///< When recruited.
    int QColor = 0;
    std::string Depict;
    std::string Biography;
    std::string Joke;
    int IsOpen = 0;
    std::string icon;  ///< Becomes that of `HeadIcon` once the player's hero has awakened.
    std::string img;
    float CardOffsetX = 0;
    float CardOffsetY = 0;
    float CardScale = 0;

    int IsAwaken = 0;
    int AwakenLv = 0;
    std::string AwakenSkill;
    std::string AwakenIcon;
    std::string AwakenImg;
    int Awaken3DID = 0;

    int IsSolo = 0;
    int IsSoloType = 0;
    float Valor = 0;
    float Sober = 0;
    int SoloSkill = 0;
    std::string SoloDesc;

    std::string Relationship;                       ///< Fate ids between commas.
    std::string ExdRelation;                        ///< Those that break levels unlock.
    std::string Star1, Star2, Star3, Star4, Star5;  ///< Growth of HP, power and intelligence at each star.
    std::string att_AS;                             ///< The normal attack.
    std::string skill1, skill2, skill3, skill4;
    std::string SkillOrder;  ///< Slots between commas; 0 is the normal attack.
    int ActSpace = 0;        ///< Milliseconds between launches.
    int HP = 0;
    int Power = 0;
    int Magic = 0;
    int Crit = 0;
    int Hp_rec = 0;
    int Armor = 0;
    int Resist = 0;
    int CritRes = 0;

    // Not columns
    /// The four skills and the awakened one, less those that the skill table lacks. A skill's place here chooses its
    /// level-up costs.
    Rows<SkillConfig> SkillParsed;

    /// The picture of his head. Not every hero has another one once he has awakened.
    const std::string& HeadIcon(bool isAwakened) const { return isAwakened && !AwakenIcon.empty() ? AwakenIcon : icon; }

    /// Fills `SkillParsed`. A malformed skill text is logged and ends the list.
    static void ParseHeroConfig(HeroConfig& config);

    /// 0 when the text holds none.
    int GetSkillID(const std::string& skills) const;
    /// Skill ids by slot.
    HashMap<int, int> SkillDic() const;
    int SkillAwaken() const { return GetSkillID(AwakenSkill); }
    bool OpenAwaken() const { return IsAwaken == 1; }
    /// The ids of `SkillOrder`'s slots that are among `activeSkill`; both lists are between commas.
    std::string getSkillQueue(const std::string& activeSkill) const;

    std::string YuanfenAll() const;
    std::optional<Array<std::string>> ExdRealtionArray() const;
    /// None for an empty text. Throws for a star outside 1 to 5.
    std::optional<Array<double>> GetGrowValue(int star) const;
    /// What recruiting costs; 0 when the tables do not say.
    int getNeedSoulNum() const;
    std::string GetCLevelName(int cLevel) const;
    Ref<ui::Image> DialogHeroImage();

private:
    Ref<ui::Image> dialogHeroImage_;
};

/// Whose id that is. An awakened hero also has one that is his own with four more digits.
inline int BaseHeroOf(int id) {
    constexpr int kAwakenedIds = 10000;
    return id >= kAwakenedIds ? id / kAwakenedIds : id;
}

/// The heroes, and what it costs to advance them. Lookups give an empty row or list when there is none.
class HeroConfigManager : public Object {
public:
    // What the hero screens find when they check for an advance
    static constexpr int QUALITY_LEVEL_CANUP = 0;
    static constexpr int QUALITY_LEVEL_MAX = 1;
    static constexpr int BREAK_LEVEL_MAX = 2;

    /// Only the first call does anything.
    void LoadAllHeroConfig();
    void InitBreakConfig();

    const RowMap<int, HeroConfig>& GetOpenedHeroConfig();
    const RowMap<int, HeroConfig>& GetAllHeroConfig();
    /// Among those in play.
    Ref<HeroConfig> QueryHeroById(int id) { return GetOpenedHeroConfig().Get(id); }
    Rows<HeroConfig> QueryHeros() { return GetOpenedHeroConfig().Values(); }
    Ref<HeroConfig> QueryAllHeroById(int id) { return GetAllHeroConfig().Get(id); }
    /// A row of the caller's own.
    Ref<HeroConfig> QueryHeroFromDB(int id) const;
    int GetBreakMaxLv();
    Ref<ui::Image> GetHeroTypeImage(int type) const;

    // These do not load.
    Ref<YuanfenUnLock> GetBreakLvUpConfigByBreakLv(int breakLv) const;
    Rows<LevelUpConsumeConfig> GetLevelUpConsumeConfigByQLevel(int QLevel) const { return consumeConfigs.Get(QLevel); }
    Rows<StarUpConfig> QueryStarUpsByQColor(int QColor) const { return startUpConfigs.Get(QColor); }

    RowMap<int, HeroConfig> openedHeroConfigs;
    RowMap<int, HeroConfig> allHeroConfigs;
    HashMap<int, Rows<LevelUpConsumeConfig>> consumeConfigs;
    HashMap<int, Rows<StarUpConfig>> startUpConfigs;
    std::optional<RowMap<int, YuanfenUnLock>> break_config;

private:
    bool loaded_ = false;
};

/// A recommended line-up.
class HeroGroupConfig : public Object {
public:
    std::string zrName;
    std::string zrSynopsis;
    std::string firstID;
    std::string secondID1, secondID2, secondID3;
    std::string thirdID1, thirdID2, thirdID3;
    std::string reward;

    static Rows<HeroGroupConfig> QueryHeroGroups();
};

class HeroGroupConfigManager : public Object {
public:
    void LoadHeroGoupConfigs();
    /// Loads them if need be.
    const Rows<HeroGroupConfig>& list_herogroups();

private:
    std::optional<Rows<HeroGroupConfig>> groups_;
};

/// What a hero says in battles and duels. Each column holds lines, of which one is drawn.
class HeroVoiceLinesConfig : public Object {
public:
    int ID = 0;
    std::string Profession;
    std::string Name;
    std::string words1, words2, words3, words4, words5, words6, words7, words8, words9, words10, words11, words12,
        words13, words14, words15, words16, words17, words18, words19, words20, words21;
    std::string voice1;  ///< The sound of being placed in a formation.

    static std::string getRandomLine(const std::string& lines);

    std::string getBigSkillLine() const { return getRandomLine(words1); }
    std::string getRescueLine() const { return getRandomLine(words2); }
    std::string getHeroDeadLine() const { return getRandomLine(words3); }
    std::string getMonsterDeadLine() const { return getRandomLine(words4); }
    std::string getOneVsOneTalk(bool isLauncher) const { return getRandomLine(isLauncher ? words5 : words6); }
    std::string getOneVsOneBigSkillTalk() const { return getRandomLine(words7); }
    std::string getWinTalk() const { return getRandomLine(words8); }
    std::string getLoseTalk() const { return getRandomLine(words9); }
    std::string getBeSneakedTalk() const { return getRandomLine(words10); }
    std::string getEscapeTalk() const { return getRandomLine(words11); }
    std::string getShotEscapeTalk() const { return getRandomLine(words12); }
};

/// The skill ids that `slots` has for the slot numbers of `order`, between commas. What is no number is logged.
std::string SkillQueueOf(const std::string& order, const HashMap<int, int>& slots);

void DescribeHeroTables();

}  // namespace tarvex::data
