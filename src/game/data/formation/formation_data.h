#pragma once

#include <optional>

#include "app/lua/lua_event.h"
#include "game/data/formation/formation.h"
#include "game/data/formation/formation_buff_item.h"

namespace tarvex::data {

class FormationDetail;

/// The player's formations and the formation buffs that they own. What screens change here is only local: telling the
/// server is their business. Frame thread only.
class FormationData final : public Object {
public:
    using Buffs = std::vector<Ref<FormationBuffItem>>;

    static void Describe();

    /// Takes the role's buffs and formations. One that cannot be read is logged and left out. Entries that it has
    /// already are kept.
    void LoadConfig();
    /// Empties the store. Handlers stay.
    void Dispose();

    // ---- Formations. Those that search take the first formation that fits.

    /// Fills a formation from the server's record and lists it under its index. Tells nobody.
    void Store(const Ref<Formation>& formation, const protocol::FormationView& view);
    /// Applies a pushed formation, in place if its id is known.
    void UpdateFormation(const Ref<protocol::FormationView>& view);
    Ref<Formation> GetDefaultFormation() const { return GetFormationByIndex(Formation::ARMY_TYPE_1); }
    Ref<Formation> GetFormationByIndex(int index) const { return FormationList.Get(index); }
    Ref<Formation> GetFormationByID(const std::string& id) const;
    Ref<Formation> GetFormationByBuff(const std::string& formationBuffID) const;
    Ref<Formation> FormationWithHero(const std::string& heroId) const;
    Formation::Position GetFormationPosByHero(const std::string& heroId) const;
    Formation::Position RemoveFormationPosByHero(const std::string& heroId);
    void RemoveFormationPos(int pos);
    /// Takes the hero from wherever it stands, and displaces whoever stands there.
    void UpdateHeroPos(const Ref<Formation>& formation, const std::string& heroId, int pos);
    /// That of the default formation; 0 without one.
    int DefaultFightValue() const;
    int GetMaxFormationFightValue() const;
    /// The player's line-up, without heroes that they do not own.
    Ref<FormationDetail> GetMyFormationDetail(const Ref<Formation>& currSelectedFormation) const;

    // ---- Buffs

    /// Applies a pushed buff.
    void FormationChange(const Ref<FormationBuffView>& buffView);
    /// Tells nobody.
    void RemoveFormationBuffs(const Buffs& buffs);
    Ref<FormationBuffItem> GetFormationBuff(const std::string& id) const;
    Buffs GetFormationBuffsByTemplateID(const std::string& id) const;
    /// All but those with these item ids. A script that names none gets `FormationBuffList` itself.
    Buffs GetFormationBuffList(const std::vector<std::string>& exclusiveIDs) const;
    /// The same, without those that a formation uses.
    Buffs GetFormationBuffNotUsed(const std::vector<std::string>& exclusiveIDs) const;
    /// Those that have a row and are not of the highest quality.
    Buffs FormationLevelableList() const;
    /// What the fragments in the bag belong to: first what can be composed now, then the better.
    std::optional<std::vector<Ref<FormationBuffConfig>>> GetFormationBuffsInFragment() const;

    HashMap<int, Ref<Formation>> FormationList;  ///< By index.
    Buffs FormationBuffList;
    int FormationFight = 0;  ///< The combat power last heard of.
    // Kept for the formation window and the scripts.
    int CurrFormationIndex = 0;
    int CurrTabIndex = 0;
    float LastFightUpdateTime = 0;

    Multicast<Ref<FormationBuffItem>> OnFormationBuffChanged;
    Multicast<Ref<FormationBuffItem>> OnFormationBuffAdd;
    Multicast<Ref<FormationBuffItem>> OnFormationBuffRemoved;
    /// With whether its positions have changed.
    Multicast<Ref<Formation>, bool> OnFormationChange;
    Ref<app::LuaEvent> LuaOnFormationGot = MakeRef<app::LuaEvent>();     ///< With a buff's view and the gain.
    Ref<app::LuaEvent> LuaOnFormationChange = MakeRef<app::LuaEvent>();  ///< With the buff that a push was about.
    Ref<app::LuaEvent> LuaOnRoleFormationChange = MakeRef<app::LuaEvent>();
};

}  // namespace tarvex::data
