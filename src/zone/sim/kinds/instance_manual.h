#pragma once

#include <functional>
#include <optional>

#include "zone/sim/instance_unit.h"
#include "zone/sim/states/state.h"

namespace tarvex::zone {

/// An actor that a scene directs step by step. Queued steps run in order, and only death cuts one short. A step's
/// `over`, which may be empty, is called when the step ends, for whatever reason.
class InstanceManual : public InstanceUnit {
public:
    using WaitTimeHandler = std::function<void()>;
    using StateStopHandler = State::StateStopHandler;

    InstanceManual(InstanceZone& zone, const UnitInfo& info, std::string name, std::uint8_t force, int level)
        : InstanceUnit(zone, info, std::move(name), force, level) {}

    std::string PlayerUUID() const;
    void SetPlayerUUID(std::string uuid);

    void queueIdle(float timeSEC, StateStopHandler over = {});
    void queueDoAction(float timeSEC, std::string actionName, StateStopHandler over = {});
    /// Ends within the unit's guard range of the point, and never if it cannot get there.
    void queueMoveTo(float x, float y, StateStopHandler over = {});
    /// Tries every tick until the skill launches, and ends with the skill. With `random`, any skill will do.
    void queueLaunchSkill(int skillID, bool random, StateStopHandler over = {});

    /// Goes for one blow at the target, past the queue.
    void focuseAttack(InstanceUnit& target);
    /// Runs beside the steps. There is one wait at a time: a running one ends now, and calls back.
    void wait(float timeSEC, WaitTimeHandler over);

protected:
    void onUpdate() override;
    void onAction(ObjectAction& action) override;
    void Dispose() override;

private:
    using Wait = TimeExpire<WaitTimeHandler>;

    void QueueStep(Ref<State> step, StateStopHandler over);
    void ReplaceWait(std::optional<Wait> next);

    std::optional<Wait> wait_;
};

}  // namespace tarvex::zone
