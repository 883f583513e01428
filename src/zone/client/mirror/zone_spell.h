#pragma once

#include <optional>

#include "zone/client/mirror/zone_object.h"

namespace tarvex::zone {

class SpellTemplate;
class ZoneUnit;

/// A spell in flight or in place. The client always works out its height; unless the zone moves everything
/// (`SyncMode::ForceByServer`), it also flies the spell by itself.
class ZoneSpell final : public ZoneObject {
public:
    ZoneSpell(Ref<SpellTemplate> info, int objectID, ZoneLayer& parent, float x, float y, float direction);

    float X() const override { return localPos_.x; }
    float Y() const override { return localPos_.y; }
    float Z() const override { return localZ_; }
    std::string DisplayName() const override;

    float LaunchHeight() const { return startHeight_; }
    void SetLaunchHeight(float height) { startHeight_ = localZ_ = height; }

    void UpdateAI(int intervalMS) override;
    void DoEvent(const ObjectEvent& e) override;
    void Update(int intervalMS) override { passTimeMS_ += intervalMS; }
    void Place(Vector2 position, float direction) override;

    // Steps of the shown position.
    void PreFaceTo(float x, float y);
    void PreTurnTo(float add) { direction_ += add; }
    void PreFlyTo(float x, float y, float speedSEC, int intervalMS);
    void PreFlyTo(float direction, float speedSEC, int intervalMS);
    void FlyToTargetTunning(float x, float y, float speedSEC, float tunningSpeedSEC, int intervalMS);

    const Ref<SpellTemplate> Info;
    // Each may be none, and stays when the layer removes it.
    Ref<ZoneObject> Sender;
    Ref<ZoneUnit> Launcher;
    Ref<ZoneUnit> Target;
    std::optional<Vector2> TargetPos;

private:
    void updateMotion(int intervalMS);
    void UpdateMissile(int intervalMS);
    void UpdateSeeker(int intervalMS);
    void updateBinding(const ZoneObject* holder, int intervalMS);
    /// Closes in on the zone's position, for lack of anything better to follow.
    void adjustPos(int intervalMS);

    void updateZPos();
    void updateTargetZ(Vector2 targetPos, float targetZ);
    /// The height at `rate` of the way from the launch to `targetZ`.
    float HeightAt(float rate, float targetZ) const;

    Vector2 localPos_;
    float localZ_ = 0;
    const Vector2 startPos_;
    const float startDirection_;
    float startHeight_ = 0;
    int passTimeMS_ = 0;
};

}  // namespace tarvex::zone
