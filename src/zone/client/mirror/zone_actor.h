#pragma once

#include "zone/client/mirror/zone_unit.h"

namespace tarvex::zone {

class Action;
class UnitAxisAction;
class UnitLaunchSkillAction;
class UnitLaunchSkillResponse;
class UnitUpdatePosAction;

/// The player's own unit. It turns input into actions for the zone and, as far as the layer's `ActorSyncMode` allows,
/// walks and plays its skills ahead of the zone. In guard mode the zone fights for it and input is ignored.
class ZoneActor final : public ZoneUnit {
public:
    // In skill_prediction.h.
    class PreSkillByClient;
    class PreSkillStartMove;

    ZoneActor(const UnitInfo& info, Ref<LockActorEvent> login, ZoneLayer& parent, float x, float y);

    bool TouchObj() const override;
    bool IsGuard() const { return isGuard_; }
    /// Whom it fights in guard mode; 0 for nobody.
    int TargetUnitID() const { return targetUnitID_; }
    /// The skill that is being played ahead of the zone, if any.
    const Ref<PreSkillByClient>& CurrentSkillAction() const { return currentSkill_; }

    // Input

    /// Holds the joystick in a direction, until it is changed. The updates act on it.
    void SendUnitAxis(float angle);
    /// (0, 0) lets go.
    void SendUnitAxis(float dx, float dy);
    void SendUnitStopMove();
    /// For guard mode only.
    void SendUnitMove(float x, float y);
    void SendUnitFaceTo(float direction);
    void SendUnitFaceTo(float wx, float wy);
    void SendUnitSlip(float x, float y);
    void SendUnitLaunchSkill(const Ref<UnitLaunchSkillAction>& action);
    void SendUnitLaunchSkill(int skillID) { SendUnitLaunchSkill(skillID, X(), Y()); }
    void SendUnitLaunchSkill(int skillID, float x, float y);
    void SendUnitLaunchNormalAttack(float x, float y) { SendUnitLaunchSkill(BaseSkillID(), x, y); }
    void SendUnitGuard(bool on);
    /// For guard mode only.
    void SendUnitFocuseTarget(int targetID);
    void SendUnitUseItem(int index, int count);
    void SendUnitPickObject(int pickableID);

    // Steps of the shown position. Those that return something tell whether the step was blocked.

    void PreFaceTo(float x, float y);
    void PreTurnTo(float add) { SetDirection(direction_ + add, /*smooth=*/false); }
    bool PreMoveTo(float x, float y, float speedSEC, int intervalMS);
    bool PreMoveTo(float angle, float speedSEC, int intervalMS);
    /// Only terrain and buildings stop a jump.
    void PreJumpTo(float direction, float speedSEC, int intervalMS);
    /// Prefers a unit in the skill's fan, then one ahead, then the nearest. `needsTurn` is false only for the first.
    Ref<ZoneUnit> PreGetSkillAttackableFirstTarget(const SkillTemplate& skill, bool& needsTurn) const;
    /// Starts a dash or a jump, which the updates carry out.
    Ref<PreSkillStartMove> PreSkillMove(float direction, float rotateSpeedSEC, int expectTimeMS, float moveSpeedSEC,
                                        float moveSpeedAdd, float moveSpeedAcc, float moveZSpeed, float zLimit);

    void UpdateAI(int intervalMS) override;
    void DoEvent(const ObjectEvent& e) override;
    void SyncPos(std::uint8_t state, float x, float y, float z, float direction) override;

    const Ref<LockActorEvent> LoginData;
    /// Launch requests ask the zone to aim at the nearest target.
    bool IsSkillAutoFocusTarget = false;

private:
    static constexpr int kGuardPeriodMS = 1000;

    void OnInit() override;
    template <class T, class... Args>
    void Send(Args... args);
    bool IsMovedByClient() const;
    /// The joystick's direction while it is held.
    std::optional<float> AxisAngle() const;
    void SendAxis();
    void AnnounceSyncMode();

    void UpdateGuard(int intervalMS);
    void UpdatePreMove(int intervalMS);
    void UpdateMoveByClient(int intervalMS);
    void Steer(int intervalMS);
    void Walk(float angle, int intervalMS);
    void UpdateSkillMove(int intervalMS);
    void StopSkillIfDone();
    void SendUpdatePos();

    void SnapToZone(float direction);
    void SyncMoveByClient(float direction);
    void doUnitLaunchSkillEvent(const Ref<UnitLaunchSkillAction>& request,
                                const Ref<UnitLaunchSkillResponse>& response);

    bool IsTooSlow(float speedSEC, int intervalMS) const;
    /// Slides along the terrain, and stays where it was if that meets a unit in the way.
    bool PreMoveToInner(float angle, float distance, bool blockedByUnits);

    bool isGuard_ = false;
    int targetUnitID_ = 0;
    TimeInterval<> checkGuard_{kGuardPeriodMS};
    SyncMode announcedMode_ = SyncMode::ForceByServer;
    UnitActionStatus remoteStatus_ = UnitActionStatus::Idle;
    Ref<UnitAxisAction> axis_;
    Ref<UnitUpdatePosAction> lastSendPos_;
    Ref<PreSkillByClient> currentSkill_;
    Ref<PreSkillStartMove> skillMove_;
};

}  // namespace tarvex::zone
