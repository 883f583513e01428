/*
 * Runs a close-up on a tween timer of this panel's entity. `StartFeature` tells the battle and the
 * bus, then dims the scene and turns the camera on; `OverFeature` takes all that back when the
 * timer completes. The two times tell how much is left, and so whether a further request needs a
 * new timer.
 */
#include "game/battle/view/front_camera.h"

#include "core/reflection/describe.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/toolkit/scene/backgrounds.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "platform/tween/tween.h"

namespace tarvex::battle {

using ui::SceneCameras;

void FrontCamera::Describe() {
    Class<FrontCamera, WgtExtraWidget>("FrontCamera");
}

FrontCamera* FrontCamera::Show() {
    FrontCamera* panel = CreateShow(true, "FrontCamera", false);
    if (!panel) return nullptr;
    Require(panel->GetEntity().Get<engine::Camera>()).FieldOfView = SceneCameras::ajustDpi();
    panel->GetEntity().SetPosition(SceneCameras::Instance().battleCameraPiosition);
    return panel;
}

void FrontCamera::initialize() {
    WgtExtraPanel::initialize();
    // Off until the first close-up, or it would draw over the ordinary battle.
    Require(GetEntity().Get<engine::Camera>()).SetEnabled(false);
    SignalSlot::Instance().BattlePauseEvent.Add(this, [this](bool isPause, bool isPauseFrame) {
        // The countdown is a tween of this entity, so it stands still together with the battle.
        if (isPauseFrame) isPause ? tween::Pause(GetEntity()) : tween::Resume(GetEntity());
    });
}

void FrontCamera::terminate() {
    SignalSlot::Instance().BattlePauseEvent.RemoveAll(this);
    WgtExtraPanel::terminate();
}

void FrontCamera::Reset() {
    totalTime_ = currentTime_ = 0;
    tween::Stop(GetEntity());
}

void FrontCamera::StartFeature(int unitID, float featureTime) try {
    // It ends between frames. While skipping, it would freeze the units for seconds of the countdown, and flicker.
    if (featureTime <= 0 || KilnLocalBattle::IsSkippedFrame()) return;
    if (const auto battle = BattleMgr::Instance().clientBattle) battle->FeatureStart(unitID);
    SignalSlot::ExcFeatureStart(unitID);
    // With 2 s in all and 1.5 s gone, 0.5 s are left: a request for 0.4 s changes nothing, one for
    // 1 s restarts the timer at 1 s. Overlapping starts are each announced but share one end.
    if (featureTime <= totalTime_ - currentTime_) return;

    // The old timer has to stop first, or its completion would end the longer close-up too early.
    Reset();
    ShowCloseUp(true);
    totalTime_ = featureTime;
    tween::Timer(GetEntity(), {.time = featureTime, .onComplete = [this] { OverFeature(); }},
                 [this](float time) { currentTime_ = time; });
} catch (...) {
    LogCurrentException("Starting a close-up");
}

void FrontCamera::OverFeature() try {
    Reset();
    ShowCloseUp(false);
    SignalSlot::ExcFeatureOver();
    if (const auto battle = BattleMgr::Instance().clientBattle) battle->FeatureOver();
} catch (...) {
    LogCurrentException("Ending a close-up");
}

void FrontCamera::ShowCloseUp(bool show) {
    ui::TransparentBlack::Instance().SetVisible(show);
    Require(GetEntity().Get<engine::Camera>()).SetEnabled(show);
}

}  // namespace tarvex::battle
