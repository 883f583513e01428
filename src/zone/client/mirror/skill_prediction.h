#pragma once

#include <deque>

#include "zone/client/mirror/zone_actor.h"
#include "zone/model/templates/unit_action_data.h"
#include "zone/sim/support/popup_key_frames.h"

namespace tarvex::zone {

/// A dash or a jump of the actor, worked out on the client. A jump lasts until it lands; where the zone sends the
/// heights it counts as a dash.
class ZoneActor::PreSkillStartMove {
public:
    /// `moveSpeedAcc` is in percent of the speed, per second.
    PreSkillStartMove(ZoneActor& owner, float direction, float rotateSpeedSEC, int expectTimeMS, float moveSpeedSEC,
                      float moveSpeedAdd, float moveSpeedAcc, float moveZSpeed, float zLimit);

    bool IsEnd() const { return isEnd_; }
    int TotalTimeMS() const { return fall_ ? fall_->TotalTimeMS() : moveTime_.TotalTimeMS; }

    /// Returns whether the move has ended.
    bool Update(ZoneActor& owner, int intervalMS);
    void Stop() { isEnd_ = true; }

    /// Passes through units.
    bool IsNoneTouch = false;

private:
    const float startDirection_;
    const float rotateSpeedSEC_;
    float moveSpeedSEC_;
    const float moveSpeedAdd_;
    const float moveSpeedAcc_;
    const Ref<FallingDown> fall_;
    TimeExpire<> moveTime_;
    bool isEnd_ = false;
};

/// A skill that the zone has accepted, played on the client without waiting for the zone's positions. It belongs to
/// its actor, which alone steps it.
class ZoneActor::PreSkillByClient {
public:
    /// Starts the first action.
    PreSkillByClient(ZoneActor& owner, Ref<SkillTemplate> skill, Ref<UnitLaunchSkillAction> request,
                     Ref<UnitLaunchSkillResponse> response);

    bool IsDone() const { return isDone_; }
    int TotalTimeMS() const;
    int MessageID() const;
    float ActionSpeed() const;
    int ActionStepIndex() const;

    // The flags of the current action, as its key frames have left them.
    bool IsCancelable = false;
    bool IsCancelableBySkill = false;
    bool IsNoneBlock = false;
    bool IsNoneTouch = false;
    bool IsFaceToTarget = false;

private:
    friend class ZoneActor;

    void onUpdate(int intervalMS);
    /// Takes the joystick's direction, which cancels a cancelable skill and steers any other as far as it allows.
    void setMoveTo(std::optional<float> angle);
    void onStop();

    void nextAction();
    void Aim();
    void doKeyFrame(const UnitActionData::KeyFrame& frame);
    template <class Flags>
    void TakeFlags(const Flags& flags);

    ZoneActor& owner_;
    const Ref<SkillTemplate> skill_;
    const Ref<UnitLaunchSkillAction> request_;
    const Ref<UnitLaunchSkillResponse> response_;
    Weak<ZoneUnit> target_;  // may be the owner itself

    std::deque<Ref<UnitActionData>> actionQueue_;
    Ref<UnitActionData> currentAction_;
    PopupKeyFrames<UnitActionData::KeyFrame> currentFrames_;
    int passTimeMS_ = 0;
    std::optional<Vector2> moveTo_;
    std::optional<Vector2> stopFaceTo_;
    bool isDone_ = false;
};

}  // namespace tarvex::zone
