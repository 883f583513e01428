#pragma once

#include <cstdint>

#include "zone/model/templates/buff_template.h"
#include "zone/sim/support/popup_key_frames.h"
#include "zone/sim/support/timers.h"
#include "zone/sim/unit/unit_part.h"

namespace tarvex::zone {

class InstanceUnit;
class SpellCast;

/// One application of a buff on a unit, held in a `Ref`. Applying the buff again ends this record and starts another.
/// The owner starts, updates and ends it; everybody else goes through `InstanceUnit::addBuff` and `removeBuff`.
class BuffState : public UnitPart {
public:
    BuffState(Ref<BuffTemplate> data, InstanceUnit& owner, std::uint8_t overlayLevel, bool equip);

    const Ref<BuffTemplate>& Data() const { return data_; }
    int ID() const { return data_->ID; }
    /// Null when nobody gave it.
    InstanceUnit* Sender() const { return sender_; }
    /// 0 for a first application.
    std::uint8_t OverlayLevel() const { return overlayLevel_; }
    int PassTimeMS() const { return passTime_; }
    int LifeTimeMS() const { return totalTime_; }
    /// The greatest number for one that never runs out.
    int TimeLeftMS() const;
    void AddLifeTimeMS(int timeMS);
    /// A buff from equipment never runs out.
    bool IsEquip() const { return isEquip_; }
    void SetIsEquip(bool equip) { isEquip_ = equip; }
    /// Its time has run out.
    bool IsEnd() const { return !isEquip_ && passTime_ >= totalTime_; }
    /// `OnEnd` has been called, for whatever reason.
    bool HasEnded() const { return hasEnded_; }

    // A key frame or a hook may end the record in the middle of these; what is left of the call is then dropped.
    void OnStart(InstanceUnit* sender);
    void OnUpdate(int intervalMS);
    void OnEnd();

    static void Describe();

private:
    void PlayPeriodicHit();
    void doKeyFrame(const Ref<BuffTemplate::KeyFrame>& frame);

    Ref<BuffTemplate> data_;
    InstanceUnit& owner_;
    InstanceUnit* sender_ = nullptr;
    TimeInterval<> hitInterval_;
    PopupKeyFrames<BuffTemplate::KeyFrame> keyFrames_;
    Ref<SpellCast> cast_;  // that has brought the buff, if one has
    int totalTime_;
    int passTime_ = 0;
    std::uint8_t overlayLevel_;
    bool isEquip_;
    bool hasEnded_ = false;
};

}  // namespace tarvex::zone
