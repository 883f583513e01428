#pragma once

#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/states/state.h"

namespace tarvex::battle {

/// A side's lord. It stands unseen at the centre of the field, cannot be attacked and never fights of its own accord:
/// it only launches the skills that it is asked for, each at the target that its script chooses.
class TarvexPlayerUnit : public TarvexUnit {
public:
    /// What a lord skill's script gets in the place of a guard state. It is never entered.
    class PlayerStateGuard : public zone::State {
    public:
        explicit PlayerStateGuard(TarvexUnit& unit) : State(unit), xunit_(WeakTo(&unit)) {}
        void UnitLaunchSkill(zone::InstanceUnit& target);
        bool onBlock(zone::State&) override { return false; }

    private:
        void onUpdate() override {}

        Weak<TarvexUnit> xunit_;
    };

    using TarvexUnit::TarvexUnit;

    /// False while another skill runs or starts, and when the skill or its script is missing or fails.
    bool PlayerLaunchSkill(int skillID);
    /// Lets the running script start another skill. Gives back its argument.
    bool SetUnLock(bool v);

    bool IsLord() const override { return true; }
    void onObjectEnterView(zone::ViewTrigger& src, zone::InstanceZoneObject& obj) override;
    void onObjectLeaveView(zone::ViewTrigger&, zone::InstanceZoneObject&) override {}
    bool select(zone::ViewTrigger& src, zone::InstanceZoneObject& obj) override;
    bool TryAddBuff(zone::InstanceUnit&, zone::InstanceUnit*, const Ref<zone::BuffTemplate>&) override { return true; }
    void ChangeToGuardState() override {}
    static void Describe();

protected:
    void OnTarvexUnitUpdate() override { LookAround(); }
    void onStateChanged(zone::State*, zone::State&) override {}
    void onUnitActivated() override {}
    void OnAttackHandler(zone::InstanceUnit&, zone::AttackSource&) override {}

private:
    bool RunLordScript(int skillID);

    bool isLock_ = false;
};

}  // namespace tarvex::battle
