#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/reflection/object.h"

namespace tarvex::battle {
class TVXFormationUnitInfo;
class TarvexUnitProperties;
}  // namespace tarvex::battle
namespace tarvex::protocol {
struct ItemView;
}

namespace tarvex::data {

class HeroData;

/// One hero, monster or summon of a battle, as it is prepared before the fight: what it is, where it stands, how it is
/// shown and what it drops. Frame thread only.
class TarvexUnitDimic final : public Object {
public:
    static void Describe();
    /// A hero on the player's side. Monsters come from `HeroMonsterConfig::GetUnitDimic`.
    static Ref<TarvexUnitDimic> OfHero(const HeroData& hero, int position);

    int TemplateID() const { return IsAwaken ? AwakenTemID : templateID; }
    bool inSoloPos() const;
    bool isShowSoloIcon() const { return isSolo && inSoloPos(); }
    int combateScore() const;
    float ModelScale() const { return modelScale > 0 ? modelScale : 1; }
    void SetModelScale(float scale) { modelScale = scale; }

    /// Read from `prop` when first asked for; empty while there is none.
    std::vector<int> ActiveSkillList();
    void SetActiveSkillList(std::vector<int> skills) { activeSkillList = std::move(skills); }
    /// -1 past the end.
    int GetIndexSkillID(int skillIndex);
    /// The order of launching, each skill once.
    std::vector<int> GetSkillIDQueue() const;

    std::string QualityColorName() const;
    std::string QualityPlusName() const;
    /// A unit without loot first asks the running battle for some.
    bool IsHasLoot();
    /// Its line in the head of a battle report.
    Ref<battle::TVXFormationUnitInfo> GetFormationUnitInfo() const;

    int templateID = 0;
    bool IsAwaken = false;
    int AwakenTemID = 0;
    int monsterID = 0;  ///< 0 for a player's hero.
    int level = 0;
    uint8_t force = 0;    ///< 0 is the player's side.
    int index = 0;        ///< Its position in the formation.
    int rescueIndex = 0;  ///< Its position as a reinforcement, or 0.
    bool isSolo = false;  ///< It can fight duels.
    bool isBoss = false;
    bool isEnterAddBuff = false;  ///< The battle script hears when it enters.

    Ref<battle::TarvexUnitProperties> prop;
    std::optional<std::vector<int>> activeSkillList;
    // 0 leaves these to the unit that fights.
    int InitHP = 0;
    int MaxHP = 0;
    float formateSpeed = 0;

    std::string name;
    std::string iconName;
    int qualityColor = 0;
    int qualityPlus = 0;
    uint8_t qualityBreakLevel = 0;
    uint8_t starCount = 0;
    int exp = 0;
    float modelScale = 0;

    std::vector<Ref<protocol::ItemView>> lootList;
};

}  // namespace tarvex::data
