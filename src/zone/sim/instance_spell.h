#pragma once

#include <optional>
#include <vector>

#include "zone/model/geometry/vector2.h"
#include "zone/model/templates/spell_template.h"
#include "zone/sim/instance_zone_object.h"
#include "zone/sim/support/popup_key_frames.h"
#include "zone/sim/support/timers.h"

namespace tarvex::zone {

class InstanceUnit;

/// A bolt, missile, shell, area or aura: carries attacks through space and time on behalf of its launcher. It removes
/// itself when its life is over, when it has exploded, or when what it is bound to is gone. Made by
/// `InstanceZone::AddSpell` and owned by the zone.
class InstanceSpell : public InstanceZoneObject {
public:
    InstanceSpell(InstanceZone& zone, Ref<SpellTemplate> data, Ref<LaunchSpell> launch, InstanceUnit& launcher,
                  InstanceZoneObject* sender, int chainLevel);

    const Ref<SpellTemplate>& Info() const { return info_; }
    /// The unit to which its attacks belong.
    InstanceUnit* Launcher() const { return &launcher_; }
    /// The unit or spell that emitted it.
    InstanceZoneObject* Sender() const { return sender_; }
    int SenderID() const { return sender_ ? sender_->ID() : 0; }
    InstanceUnit* Target() const { return target_; }
    int TargetID() const;
    float LaunchHeightZ() const;

    void setTarget(InstanceUnit* target) { target_ = target == ignored_ ? nullptr : target; }
    void setTargetPos(std::optional<Vector2> targetPos) { targetPos_ = targetPos; }
    /// The previous link of a chain, which this spell must not take as its target.
    void setIgnoreTarget(InstanceUnit* ignore);

    bool IsPaused() const override { return isPaused_; }
    void Pause(bool pause) override { isPaused_ = pause; }
    bool IntersectMap() const override { return false; }
    bool IntersectObj() const override { return false; }
    bool Moveable() const override { return true; }
    float BodyBlockSize() const override { return radius_; }
    float BodyHitSize() const override { return radius_; }
    float BodyHeight() const override { return info_->BodySize; }
    bool ClientVisible() const override { return info_->ClientVisible && !info_->FileName.empty(); }
    bool SyncPos() const override { return syncPos_; }
    Ref<SyncUnitInfo> GenSyncInfo() override;

    static void Describe();

    /// How many more times it may launch a spell of its own template.
    int ChainLevel() const { return chainLevel_; }
    void SetChainLevel(int level) { chainLevel_ = level; }

protected:
    void onAdded() override;
    void onUpdate() override;
    void onRemoved() override {}

private:
    using KeyFrame = SpellTemplate::KeyFrame;
    using Units = std::vector<InstanceUnit*>;

    Vector2 StartPoint() const;
    void PlaceAt(Vector2 point) { setPos(point.x, point.y, false); }
    void Remove();

    void updateMotion(int intervalMS);
    void FlyAtTarget(bool face, int intervalMS);
    void UpdateSeeker(int intervalMS);
    void updateBinding(const InstanceZoneObject& anchor, int intervalMS);

    bool MayStrike(InstanceUnit& unit) const;
    Units VictimsWithin(float radius) const;
    Units VictimsInFan() const;
    /// Those that the body touches now, thinned out by chance to `MaxAffectUnit`.
    Units getAttackable();
    InstanceUnit* seekAttackable(float range);

    void updateKeyFrames(int intervalMS);
    void StrikeOnContact();
    void ExplodeOnArrival();
    void StrikeArea(int intervalMS);
    /// Those not struck before, who count as struck from now on.
    Units TakeNewcomers(Units units);
    /// Plays a frame, if there is one. Returns the victims less those that its attack could not hit.
    Units Affect(Units victims, const Ref<KeyFrame>& frame, int nextTargetID = 0);
    void ShowEffect(const Ref<LaunchEffect>& effect, Vector2 at);

    Ref<SpellTemplate> info_;
    Ref<LaunchSpell> launch_;
    Ref<SyncUnitInfo> syncInfo_;
    InstanceUnit& launcher_;
    InstanceZoneObject* sender_;
    InstanceUnit* target_ = nullptr;
    InstanceUnit* ignored_ = nullptr;
    std::optional<Vector2> targetPos_;
    int chainLevel_;
    float launchDirection_ = 0;
    float radius_;
    PopupKeyFrames<KeyFrame> keyFrames_;
    TimeInterval<> hitInterval_;
    TimeExpire<> seekingDelay_;
    Units struck_;  // by a spell that strikes each unit once
    bool hasArrived_ = false;
    bool isPaused_ = false;
    bool syncPos_;
};

}  // namespace tarvex::zone
