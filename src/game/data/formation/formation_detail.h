#pragma once

#include "game/data/formation/formation.h"

namespace tarvex::battle {
class TarvexUnitProperties;
}
namespace tarvex::protocol {
struct DuelUnitView;
struct PvpOpponentFormationView;
}  // namespace tarvex::protocol

namespace tarvex::data {

/// One side of a battle, replay or report: its lord, its formation and the heroes in it. Frame thread only.
class FormationDetail final : public Object {
public:
    using Heroes = Formation::Heroes;

    static void Describe();

    /// The player's own. Throws unless each hero of the formation is theirs, and placed once.
    static Ref<FormationDetail> GenerateMyDetailInfo(const Ref<Formation>& f);
    /// Another player's. It has no formation buff: the server tells only the item's id.
    static Ref<FormationDetail> FromPvpOpponentFormationView(const Ref<protocol::PvpOpponentFormationView>& v,
                                                             const std::string& roleID, const std::string& roleName,
                                                             const std::string& roleHead, int vip, int sex, int lv);
    /// The player as its lord, but for their sex, and no heroes yet. The combat power is the default formation's.
    static Ref<FormationDetail> LedByPlayer(const Ref<Formation>& f, int fightValue);

    Heroes heroList() const { return heros.Values(); }
    /// Those on the field. Throws when one of them is missing from `heros`.
    Heroes formationHeroList() const;
    // Both log a hero that is missing.
    Ref<HeroData> GetHeroDataByHeroId(const std::string& heroId) const;
    Ref<HeroData> GetHeroData(int templeteID) const;

    // ---- Duels

    bool inSoloPos(const std::string& id) const;
    /// A random one of the duellists that stand in a duel position.
    Ref<HeroData> GetSoloHero() const;
    /// The templates of all of them.
    std::vector<int> GetSoloHeroIDs() const;
    /// A duellist of that template, wherever it stands.
    Ref<HeroData> GetSoloHeroByID(int id) const;
    Ref<protocol::DuelUnitView> GetOneSoloHeroUnit(int identity, const Ref<HeroData>& soloHero) const;
    Ref<battle::TarvexUnitProperties> getSoloHeroProp(const Ref<HeroData>& hero) const;

    std::string roleID;
    std::string roleName;
    std::string roleHead;
    std::string roleHeadFrame;
    int roleVip = 0;
    int roleSex = 0;
    int roleLevel = 0;
    int roleFightVal = 0;
    int roleServerShowID = 0;
    std::string roleServerName;
    std::string roleGuildName;
    Ref<Formation> formation;
    HashMap<std::string, Ref<HeroData>> heros;  ///< By hero id.

private:
    Heroes SoloHeroes() const;
};

}  // namespace tarvex::data
