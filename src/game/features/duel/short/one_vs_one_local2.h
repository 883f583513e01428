#pragma once

#include "game/features/duel/scene/duel_loader.h"
#include "game/features/duel/short/one_vs_one_unit2.h"

namespace tarvex::protocol {
struct DuelUnitView;
}

namespace tarvex::game {

/// Shows the short duel, which the server has decided: two heroes walk up and strike once each. It then hands back to
/// the running battle, or else reports the trader's challenge as won. It lives on the persistent entity "Systems".
/// Frame thread only.
class OneVsOneLocal2 final : public engine::Component {
public:
    static void Describe();
    static OneVsOneLocal2& Instance();

    /// Takes the place of one that is under way.
    void CombatBegin(const protocol::DuelUnitView& me, const protocol::DuelUnitView& enemy);
    /// Drops the duel without reporting it, and the scene too.
    void CleanScene();

    /// From a hero's or a monster's id.
    static OVOPlayerUnit parseUnit(int tempID);

private:
    enum class Phase { Idle, Loading, Fighting, Ending };

    void OnUpdate() override;
    void LoadHeroes(const OVOPlayerUnit& me, const OVOPlayerUnit& enemy);
    void onLoadHero(const OVOPlayerUnit& unit, engine::Entity* model);
    void loadNPCs();
    void ShowScene();
    void CombatOver();
    void Clean();

    Phase phase_ = Phase::Idle;
    DuelLoader loader_;
    /// The parent of the models.
    engine::Handle<engine::Entity> root_;
    engine::Handle<OneVsOneUnit2> myUnit_, enemyUnit_;
    ui::Lifetime report_{this};
};

}  // namespace tarvex::game
