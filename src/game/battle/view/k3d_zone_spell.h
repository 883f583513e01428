#pragma once

#include "game/data/battle/k3d_zone_unit.h"

namespace tarvex::zone {
class ZoneSpell;
}

namespace tarvex::battle {

/// The view of a mirrored spell: it flies at the height of its launch, or in an arc if it is a cannon shot.
class K3DZoneSpell final : public data::K3DZoneObject {
public:
    /// `sender` is empty when the spell comes from something that has no view.
    K3DZoneSpell(const Ref<zone::ZoneSpell>& zoneSpell, Ref<data::K3DZoneUnit> sender);
    ~K3DZoneSpell() override { Dispose(); }
    /// Stops listening to the spell.
    void Dispose();

    Vec3 Position() const override;
    Vec3 Rotate() const override;
    engine::Quat Rotation() const override;
    /// Where the zone has it.
    Vec3 currentPosition() const { return K3DZoneObject::Position(); }
    /// How far to the side it first appears.
    float XOffset() const { return xOffset_; }
    /// Whether its sender is in a close-up.
    bool IsInFeature() const { return unit_ && unit_->IsBigSkillInFeature; }

private:
    bool IsCannon() const;
    /// The share of a cannon shot's way that lies behind it.
    float Progress() const;
    Vec3 freshCannonPos() const;
    float CannonPitch() const;

    const Ref<zone::ZoneSpell> zoneSpell_;
    const Ref<data::K3DZoneUnit> unit_;
    const float launchHeight_;
    const Vec3 launchStartPosition_;
    /// From the start to a cannon's target.
    float range_ = 0;
    float heightOffset_ = 0;
    float widthOffset_ = 0;
    float xOffset_ = 2;
};

}  // namespace tarvex::battle
