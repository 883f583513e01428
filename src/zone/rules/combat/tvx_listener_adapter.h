#pragma once

#include <string>
#include <vector>

#include "core/reflection/value.h"
#include "core/util/multicast.h"

namespace tarvex::zone {
class AttackSource;
class InstanceUnit;
class InstanceZone;
}  // namespace tarvex::zone

namespace tarvex::battle {

class TarvexUnit;
class TarvexVirtualUnit;

/// Calls a passive skill's script when something happens in the battle, a given number of times. It lives in a `Ref`,
/// and its subscription keeps it alive.
class TVXListenerAdapter : public Object {
public:
    enum class ListenerType {
        None,
        OnUnitDead,  ///< This and the next two ignore summons, and deaths with a rebirth to come.
        OnEnemyDead,
        OnAllianceDead,
        OnSelfUnitRebirth,
        OnRebirthBegion,  ///< The owner dies, and will be reborn.
        OnFatalDeadHit,
        OnRescueEnter,
    };
    static constexpr int kUnlimited = -1;

    /// Takes the place of an earlier subscription.
    void AddListener(zone::InstanceZone* zone, TarvexVirtualUnit* Owner, int type, int skillID);
    void RemoveListener();
    /// Forgets the owner, and so never reacts again.
    void Dispose() { owner_.reset(); }
    void SetEffectTimes(int times) { effectTimes_ = times; }
    int SkillID() const { return skillID_; }

    void OnFatalDeadHit(TarvexVirtualUnit& attacker, zone::AttackSource& source);
    void OnRescueEnter(TarvexUnit& unit);

    static void Describe();

private:
    template <class Event, class Handler>
    void Subscribe(Object& source, Event& event, Handler handler);
    void OnUnitDeadHandler(zone::InstanceUnit& dead);
    void OnRebirthHandler();
    void OnDeadHandler(zone::InstanceUnit& dead);
    /// Calls the script and counts the reaction.
    void React(TarvexVirtualUnit& owner, const std::string& function, const std::vector<Value>& arguments = {});
    void CheckEffectTimes();

    ListenerType type_ = ListenerType::None;
    Weak<TarvexVirtualUnit> owner_;
    int skillID_ = 0;
    int effectTimes_ = kUnlimited;
    /// The event subscribed to, for as long as the object that has it lives.
    Weak<MulticastBase> event_;
};

}  // namespace tarvex::battle
