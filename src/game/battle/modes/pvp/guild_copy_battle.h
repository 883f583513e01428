#pragma once

#include "game/battle/modes/pvp/kiln_pvp_battle.h"

namespace tarvex::data {
class Formation;
class GuildCopySceneConfig;
}  // namespace tarvex::data
namespace tarvex::protocol {
struct FactionCopyResultView;
}

namespace tarvex::battle {

/// A stage of the guild's dungeon, whose monsters keep their wounds from one attempt to the next. It cannot be left and
/// always counts as won: the server is told of the damage, and pays by that.
class GuildCopyBattle final : public KilnPVPBattle {
public:
    /// `reply` is the server's answer to the challenge.
    void init(const Ref<protocol::FactionCopyResultView>& reply, const Ref<data::GuildCopySceneConfig>& scene);

    std::string GetStageName() const override { return stageName; }
    HeadLook LordLook(int force) const override {
        return force == kOurForce ? KilnPVPBattle::LordLook(force) : enemySide.LordLook();
    }

    void OnBtnRetreatClicked(ui::WgtExtraControl* sender) override;
    void CountDownOver() override { ShowResult(true); }

private:
    void InitEnemyFormate();
    void AddMonster(const std::string& entry);
    /// Gives it the HP and rage that the server remembers. False when it has fallen in an earlier attempt.
    bool RestoreWounds(data::TarvexUnitDimic& monster) const;
    void AllotLoot();

    void SetManualContol() override { isCanManualControlAuto = true; }
    void OnBattleGameOverEvent(bool won) override;
    void showResultUI();

    Ref<protocol::FactionCopyResultView> items;
    Ref<data::GuildCopySceneConfig> config;
    Ref<data::Formation> formation;
};

}  // namespace tarvex::battle
