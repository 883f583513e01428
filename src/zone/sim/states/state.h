#pragma once

#include "core/util/multicast.h"
#include "zone/sim/unit/unit_part.h"

namespace tarvex::zone {

class InstanceUnit;
class InstanceZone;

/// One activity of a unit. The unit has one current state and at most one pending, and both must admit a third.
///
/// A state is held in a `Ref` and belongs to one unit for good. It may be started again after it has stopped, and a
/// pending state that is replaced is stopped without ever having started. Zone thread only.
class State : public UnitPart {
public:
    using StateStartHandler = Multicast<InstanceUnit&, State&>::Handler;
    using StateStopHandler = Multicast<InstanceUnit&, State&>::Handler;

    InstanceUnit& unit() const { return unit_; }
    InstanceZone& zone() const;

    /// Whether it is of one of these classes, or derived from one.
    template <class... Kinds>
    bool Is() const {
        return (... || (dynamic_cast<const Kinds*>(this) != nullptr));
    }

    /// True admits `newState` in this state's place.
    virtual bool onBlock(State& newState) = 0;

    // For the unit's state machine.
    void init();
    void start();
    void update() { onUpdate(); }
    void stop();

    Multicast<InstanceUnit&, State&> OnStart;
    Multicast<InstanceUnit&, State&> OnStop;

protected:
    explicit State(InstanceUnit& unit) : UnitPart(unit), unit_(unit) {}

    /// When the state is first requested, admitted or not.
    virtual void onInit() {}
    virtual void onStart() {}
    /// Every tick from the one after the start.
    virtual void onUpdate() = 0;
    virtual void onStop() {}

    /// The length of the running tick.
    int IntervalMS() const;

private:
    InstanceUnit& unit_;
    bool isInitialised_ = false;
};

/// Describes the engine's states, and the motions that they start.
void DescribeStates();

}  // namespace tarvex::zone
