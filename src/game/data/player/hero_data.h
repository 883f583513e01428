#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "core/util/hash_map.h"
#include "game/data/items/equips_item_data.h"

namespace tarvex::battle {
class SkillLevelData;
class TarvexUnitProperties;
}  // namespace tarvex::battle

namespace tarvex::data {

class HeroConfig;
class PropsItemData;
class YuanfenBuffConfig;

/// A hero: its row, the server's record of it, and what follows from the two. All but the fate lists is worked out
/// when asked. Screens also make ones without a record, for heroes that nobody owns yet. Frame thread only.
class HeroData final : public Object {
public:
    static void Describe();

    HeroData() = default;
    HeroData(Ref<HeroConfig> row, Ref<protocol::HeroView> view);

    /// Takes a new record, and the skill levels in it.
    void SetView(Ref<protocol::HeroView> view);
    /// Puts a piece into its slot, and marks it as this hero's.
    void Wear(const Ref<EquipsItemData>& piece);
    /// Empties the slots. A piece that another hero has taken meanwhile stays that hero's.
    void TakeOffEquips();

    bool IsAwaken() const;
    bool CanDuel() const;
    /// The unit template of its model.
    int TemplateID() const;
    int AwakenTemID() const;
    int Color() const { return heroView->qColor; }
    int HeroColorInt() const { return Color(); }
    std::string getVIPQuality() const;
    std::string GetQualitySpriteName() const;
    std::string GetQualityAdvanceSpriteName() const;

    /// For the next star or, without a record, for recruiting it.
    int getNeedSoulNum() const;
    bool isEnoughSoul() const;
    Ref<protocol::GrowableProperty> getHeroProperty(const std::string& code) const;

    // Both give -1 for a skill that it lacks.
    int GetSkillIndex(int skillID) const;
    int GetOpenLevel(int skillID) const;
    bool IsSkillOpen(int skillID) const;
    /// The normal attack, the open skills and, once awakened, that skill.
    std::vector<int> GetActiveSkillIDList() const;
    /// The same between commas.
    std::string getActiveSkill() const;
    std::vector<Ref<battle::SkillLevelData>> getSkillInfoList() const;
    int getRebirthTimes(const std::string& activeSkill) const;
    /// New attributes for the kind of battle that is being set up.
    Ref<battle::TarvexUnitProperties> getTarvexHeroProp() const;

    /// The templates of its fate equipment, those of higher fate levels included.
    std::vector<std::string>& GetRelationEquip();
    /// Its other fates, likewise.
    std::vector<Ref<YuanfenBuffConfig>>& GetRelationHeros();
    bool isYuanfenEquip(const Ref<EquipsItemData>& equip);
    /// With an empty entry for each empty slot.
    std::vector<Ref<EquipsItemData>> GetHeroEquips() const { return {equips.begin(), equips.end()}; }

    Ref<HeroConfig> heroConfig;
    Ref<protocol::HeroView> heroView;
    HashMap<int, int> heroSkillLevels;  ///< By skill, in the server's order, which battles depend on.
    Ref<PropsItemData> soul;
    std::array<Ref<EquipsItemData>, kEquipSlots> equips;
    // None until first asked for.
    std::optional<std::vector<std::string>> list_relation_equips;
    std::optional<std::vector<Ref<YuanfenBuffConfig>>> list_relation_heros;

private:
    std::vector<Ref<YuanfenBuffConfig>> Fates(bool ofEquipment) const;
};

}  // namespace tarvex::data
