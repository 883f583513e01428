#pragma once

#include <string>
#include <vector>

#include "core/util/hash_map.h"
#include "game/data/player/hero_records.h"
#include "game/protocol/role_records.h"

namespace tarvex::data {

class FormationBreakConfig;
class FormationBuffItem;
class HeroData;
class MasterSkillConfig;

/// One army: who stands where, the lord skills, the buff and the break levels. Positions are the numbers of
/// `HeroPositionType`. Heroes are looked up among the player's own, and those that are not there are passed over.
/// Frame thread only.
class Formation final : public Object {
public:
    using Position = Ref<protocol::FormationPosView>;
    using Heroes = std::vector<Ref<HeroData>>;

    static constexpr int ARMY_TYPE_1 = 0;
    static constexpr int ARMY_TYPE_2 = 1;
    static constexpr int ARMY_TYPE_3 = 2;
    static constexpr int MASTER_SKILL_POS_1 = 0;
    static constexpr int MASTER_SKILL_POS_2 = 1;
    static constexpr int MASTER_SKILL_POS_3 = 2;
    static constexpr int MASTER_SKILL_POS_4 = 3;
    /// Positions below this are the field; the rest are reinforcements, which join later.
    static constexpr int kFieldPositions = 9;
    static constexpr int kPositions = 12;
    static constexpr int kFieldHeroes = 5;

    static void Describe();
    /// Duels are fought from the centre row.
    static bool IsSoloPos(int pos) { return pos >= 3 && pos <= 5; }
    /// Reinforcement positions open with the player's level.
    static bool IsPosOpened(int pos);

    /// Takes all from the server's record but the buff. Skill slots that it does not name keep their skills.
    void Load(const protocol::FormationView& view);
    /// Takes only what another player may see: id, index, break row and positions.
    void LoadLayout(const protocol::FormationView& view);

    // ---- Room

    /// Heroes on the field.
    int GetHeroPosNum() const;
    int TotalHeroNum() const { return PosInfo.Count(); }
    bool IsFullHeros() const { return GetHeroPosNum() >= CurrMaxHeroNum; }
    bool IsNoneHeros() const { return GetHeroPosNum() < 1; }
    /// Does not follow `CurrMaxHeroNum`.
    int ValidPosNum() const;
    /// There is room for another hero, and a hero to spare.
    bool IsPosValid() const;
    bool IsSoloFormation() const { return TotalHeroNum() == 1 && GetHeroPosNum() == 1; }
    bool IsSoloHero() const;

    // ---- Positions

    Position GetFormationPos(int pos) const { return PosInfo.Get(pos); }
    void RemoveFormationPos(int pos) { PosInfo.Remove(pos); }
    Position GetFormationPosByHeroID(const std::string& heroID) const;
    /// In the order in which they were filled.
    std::vector<Position> FieldPositions() const;
    // Both in order of position.
    std::vector<Position> GetFormationPosList() const;
    Heroes GetFormationHeroList() const;
    Heroes GetHelpHeros() const;
    /// The weakest on the field.
    Ref<HeroData> GetLastFightHero() const;
    /// One on the field.
    Position GetRandomHeroPos() const;
    bool IsPosChange(const Ref<protocol::FormationView>& view) const;

    // ---- Lord skills, listed in the order in which they were put in

    Ref<MasterSkillConfig> GetMasterSkillByPos(int pos) const { return MasterSkillConfigs.Get(pos); }
    /// Moves a skill into the slot `config->Pos`, if there is such a slot.
    void UpdateMasterSkill(const Ref<MasterSkillConfig>& config);
    std::vector<Ref<MasterSkillConfig>> MasterSkillList() const { return MasterSkillConfigs.Values(); }
    /// Between commas.
    std::string FormateMasterSkillIDs() const;
    std::vector<int> MasterSkillTemplateIDList() const;

    int GetBreakLevel(int direction) const { return BreakLevels.Get(direction); }
    /// Fills `HerosBeforeFight`.
    void RecordHeroInfo();

    std::string id;
    int index = 0;
    int CompositeCombat = 0;
    HashMap<int, int> BreakLevels;  ///< By direction.
    int currBreakType = 0;
    Ref<FormationBreakConfig> formationBreak;
    HashMap<int, Position> PosInfo;
    HashMap<int, Ref<MasterSkillConfig>> MasterSkillConfigs;  ///< By slot.
    int CurrMaxHeroNum = kFieldHeroes;
    Ref<FormationBuffItem> currFormationBuff;
    HashMap<std::string, Ref<HeroSimpleInfo>> HerosBeforeFight;  ///< By hero id.
};

}  // namespace tarvex::data
