#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/reflection/object.h"
#include "core/util/multicast.h"
#include "platform/engine/scene/handle.h"

namespace tarvex::battle {
class TVXFormationUnitInfo;
class TVXStatisticEvent;
class TarvexUnit;
class TarvexUnitProperties;
}  // namespace tarvex::battle
namespace tarvex::engine {
class Entity;
}
namespace tarvex::protocol {
struct ItemView;
}
namespace tarvex::ui {
class Image;
}
namespace tarvex::zone {
class ZoneUnit;
}

namespace tarvex::data {

class HeroData;
class K3DZoneUnit;

/// One hero, monster or summon of a battle, as it is prepared before the fight: what it is, where it stands, how it is
/// shown and what it drops. In the battle it joins the simulation's unit to the view of that unit's mirror; what needs
/// either has a harmless answer without it. Frame thread only.
class TarvexUnitDimic final : public Object {
public:
    static void Describe();
    /// A hero on the player's side. Monsters come from `HeroMonsterConfig::GetUnitDimic`.
    static Ref<TarvexUnitDimic> OfHero(const HeroData& hero, int position);

    int TemplateID() const { return IsAwaken && AwakenTemID != 0 ? AwakenTemID : templateID; }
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

    /// Whether the battle templates have its unit; logs when not.
    bool isValidateTemplateID() const;
    /// Empty when the file is missing.
    Ref<ui::Image> IconImage();
    /// Also looks up `iconName`, if there is none yet.
    void PreLoadHeadIcon();

    // ---- Binding

    /// HP that the record has brought along is imposed on the unit; otherwise the record takes the unit's.
    void AddUnit(battle::TarvexUnit* fighter, bool isAutoLaunchBigSkill, bool enableFeature);
    /// Makes the view.
    void SetZoneUnit(zone::ZoneUnit& zoneUnit);
    /// Drops `XUnit` and `unit`.
    void Reset();
    void SetAutoLaunchSkill(bool isAuto);
    /// Leaves `isEnableFeature` as it is.
    void SetEnableFeature(bool isEnable);
    void SetFormateOffsetSpeed();

    // ---- State

    /// In the zone; -1 before it has joined one.
    int ID() const;
    bool isHasTVXUnit() const { return XUnit != nullptr; }
    /// A waiting reinforcement that will charge in.
    bool IsScudRescue() const;
    /// In milliseconds.
    float SkillInterval() const;
    // From 0 to 1. Without a view they give what they gave last.
    float HPPercent();
    float MPercent();
    int RemainHP() const;
    int RemainMP() const;
    bool IsDead() const { return (isFormate && RemainHP() < 1) || (isBoss && isBossDead); }
    bool IsActive() const;
    bool IsInFeature() const;
    bool IsCanRebirth() const;
    bool IsCanFormate() const { return isCanControl && isCanFormate; }
    bool IsCanLaunchBigSkill() const;

    void AddMaxMP();
    /// The recovery that a won stage brings.
    void AddStageWinData();
    /// Keeps HP, rage and rebirths for the next stage's unit.
    void SaveSyncData();

    // ---- Notifications. Those with a value store it, and tell only of a change.

    void ExcOnDead();
    void ExcOnCanFormate(bool value);
    void ExcOnCanLaunchBigSkill(bool value);
    void ExcOnCanControlChanggeEvent(bool value);
    void ExcBuffEnd(int buffID) { OnBuffEnd(buffID); }
    void ExcClearAllEffect() { OnClearAllEffect(); }

    // ---- Results

    /// Notes what remains, and asks the unit for its figures, which arrive with the zone's next tick.
    void FreshUnitStatistic();
    static int GetPercent(int hp, int max);
    /// Whether a boss's HP has fallen to or through one of these percentages in this fight.
    bool IsContentBossPercent(const std::vector<int>& percentArray) const;
    bool IsMeetRewardCondition() const { return IsContentBossPercent(rewardCondition); }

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

    /// The simulation's unit; empty in a replay. Once its zone has died it only holds its last values.
    Ref<battle::TarvexUnit> XUnit;
    Ref<K3DZoneUnit> unit;
    /// Its model, once that has loaded.
    engine::Handle<engine::Entity> kilnGameObject;

    bool isFormate = false;        ///< It has been put on the field.
    bool isEnableFeature = false;  ///< Its big skill gets a close-up.
    bool isStageWin = false;       ///< From a stage's win until the next begins.
    bool isRealDead = false;       ///< Its last death was final.
    bool isCanFormate = false;     ///< A reinforcement that may be called now.
    bool isCanLaunchBigSkill = false;
    bool isCanControl = false;
    bool isBossDead = false;
    std::vector<int> rewardCondition;

    std::function<void()> OnDead, OnCanFormate, OnCanLaunchBigSkill, OnCanControlChangge;
    /// With the buff's template id.
    Multicast<int> OnBuffEnd;
    Multicast<> OnClearAllEffect;

    int remainHP = 0;
    int remainMP = 0;
    float remainPercent = 0;
    int64_t selfDamage = 0;       ///< Taken.
    int64_t enemyDamage = 0;      ///< Dealt.
    int64_t generateHealing = 0;  ///< Received.
    int64_t receiveHealing = 0;   ///< Given.
    int killUnitCount = 0;

private:
    /// `XUnit` while its zone lives.
    battle::TarvexUnit* Fighter() const;
    std::string IconNameFromTables() const;
    void OnBigSkillLaunchChange();
    void OnStatistic(const battle::TVXStatisticEvent& evt);

    float hpPercent_ = 0;
    float mpPercent_ = 0;
    Ref<ui::Image> iconImage_;
};

}  // namespace tarvex::data
