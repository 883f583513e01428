#pragma once

#include "game/toolkit/figures/base_effect_mono.h"

namespace tarvex::battle {

/// An effect in a battle. It freezes while the battle does, and during other units' close-ups.
///
/// It listens from its creation, not from its start: one frame may hold many ticks, and so an effect's whole life.
class BattleEffectMono : public ui::BaseEffectMono {
protected:
    void OnCreate() override;
    void OnDestroy() override;

    /// Starts the effect with its newly loaded model.
    void Begin(engine::Entity& model, bool isLoop, bool isAboveDimming);
    virtual void FeatureStart(int ID) = 0;
    void FreezeForFeature();

private:
    void FeatureOver();
    void OnBattlePauseEvent(bool isPause, bool isPauseFrame);

    bool isFeaturePauseFrame_ = false;
};

}  // namespace tarvex::battle
