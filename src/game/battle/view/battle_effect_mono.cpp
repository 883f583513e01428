/*
 * Holds an effect still for two reasons, a frame pause of the battle and another unit's close-up,
 * and the close-up takes precedence. `FreezeForFeature` sets a flag that makes
 * `OnBattlePauseEvent` stand back, and `FeatureOver` clears it and lets the effect run on. `Begin`
 * reads the same flag, as the model can load after the freeze.
 */
#include "game/battle/view/battle_effect_mono.h"

#include "game/battle/modes/signal_slot.h"
#include "game/toolkit/scene/backgrounds.h"
#include "platform/skeleton/skeleton.h"

namespace tarvex::battle {

void BattleEffectMono::OnCreate() {
    SignalSlot& bus = SignalSlot::Instance();
    bus.FeatureStart.Add(this, [this](int ID) { FeatureStart(ID); });
    bus.FeatureOver.Add(this, [this] { FeatureOver(); });
    bus.BattlePauseEvent.Add(this, [this](bool isPause, bool isFrame) { OnBattlePauseEvent(isPause, isFrame); });
}

void BattleEffectMono::OnDestroy() {
    SignalSlot& bus = SignalSlot::Instance();
    bus.FeatureStart.RemoveAll(this);
    bus.FeatureOver.RemoveAll(this);
    bus.BattlePauseEvent.RemoveAll(this);
}

void BattleEffectMono::Begin(engine::Entity& model, bool isLoop, bool isAboveDimming) {
    if (isAboveDimming) GetEntity().SetLayerOfTree(ui::TransparentBlack::kLayer);
    // Before `Enter`, which measures the lifetime from what is playing.
    if (auto* figure = model.Get<skeleton::Skeleton>()) ui::PlayClip(*figure, "animation", isLoop);
    Enter(isLoop, 0, 0);
    // A close-up may have begun before the model came, and `Enter` has just started the effect.
    if (isFeaturePauseFrame_) Pause();
}

void BattleEffectMono::FreezeForFeature() {
    isFeaturePauseFrame_ = true;
    GetEntity().SetLayerOfTree(0);
    Pause();
}

void BattleEffectMono::FeatureOver() {
    isFeaturePauseFrame_ = false;
    GetEntity().SetLayerOfTree(0);
    if (IsPause()) Resume();
}

void BattleEffectMono::OnBattlePauseEvent(bool isPause, bool isPauseFrame) {
    // The battle's own resume must not wake an effect that a close-up holds.
    if (isPauseFrame && !isFeaturePauseFrame_) isPause ? Pause() : Resume();
}

}  // namespace tarvex::battle
