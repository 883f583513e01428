/*
 * Binds one passive skill of one owner to one battle event at a time. AddListener subscribes a
 * handler to the zone, the unit or the virtual unit; when the event fires, the handler filters it
 * and React triggers the skill and counts down the allowed reactions. The handler holds a strong
 * reference to the adapter, while the adapter holds the owner and the event weakly, so each
 * handler first checks that the owner still exists. Removing the subscription may release the
 * adapter itself, which governs the order of several steps below.
 */
#include "zone/rules/combat/tvx_listener_adapter.h"

#include "core/reflection/describe.h"
#include "zone/rules/combat/tarvex_virtual_unit.h"
#include "zone/rules/tvx_logger.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::battle {
namespace {

/// The unit as one whose death matters: null for a summon.
const TarvexUnit* UnlessSummon(const zone::InstanceUnit& unit) {
    // Units that are not a TarvexUnit give null as well.
    const auto* fighter = dynamic_cast<const TarvexUnit*>(&unit);
    return fighter && !fighter->isSummon ? fighter : nullptr;
}

}  // namespace

template <class Event, class Handler>
void TVXListenerAdapter::Subscribe(Object& source, Event& event, Handler handler) {
    // The adapter's address is the key by which RemoveAll finds the handler again.
    event.Add(this, std::move(handler));
    // This reference points at the event but shares ownership with the object that contains it.
    // The weak event_ thus expires together with that object instead of dangling. The source must
    // already be owned by a Ref.
    event_ = Ref<MulticastBase>(source.shared_from_this(), &event);
}

void TVXListenerAdapter::AddListener(zone::InstanceZone* zone, TarvexVirtualUnit* Owner, int type, int skillID) {
    if (!zone || !Owner) {
        TVXLogger::GetInstance().Log("TVXListenerAdapter WARNING! zone or Owner can not be null");
        return;
    }
    // The old handler may hold the last reference to this adapter, so one is taken before
    // RemoveListener drops that handler. The remaining count of reactions is left as it is.
    const auto self = RefTo(this);
    RemoveListener();
    // The number is the position in ListenerType. None, or a number without a case below, leaves
    // the adapter unsubscribed, since the earlier subscription is already gone.
    type_ = static_cast<ListenerType>(type);
    skillID_ = skillID;
    owner_ = WeakTo(Owner);

    TarvexUnit& unit = *Owner->mUnit;
    switch (type_) {
        case ListenerType::OnUnitDead:
        case ListenerType::OnEnemyDead:
        case ListenerType::OnAllianceDead:
            // The three kinds share the zone's event, and OnUnitDeadHandler tells them apart by
            // type_.
            Subscribe(*zone, zone->OnUnitDead, [self](auto&, auto& dead, auto&) { self->OnUnitDeadHandler(dead); });
            break;
        case ListenerType::OnSelfUnitRebirth:
            Subscribe(unit, unit.OnRebirth, [self](auto&) { self->OnRebirthHandler(); });
            break;
        case ListenerType::OnRebirthBegion:
            Subscribe(unit, unit.OnDead, [self](auto& dead, auto&) { self->OnDeadHandler(dead); });
            break;
        case ListenerType::OnFatalDeadHit:
            Subscribe(*Owner, Owner->OnFatalDeadHit,
                      [self](auto& attacker, auto& source) { self->OnFatalDeadHit(attacker, source); });
            break;
        case ListenerType::OnRescueEnter:
            Subscribe(unit, unit.OnRescueEnter, [self](auto& newcomer) { self->OnRescueEnter(newcomer); });
            break;
        case ListenerType::None: break;
    }
}

void TVXListenerAdapter::RemoveListener() {
    // event_ is emptied first because RemoveAll may destroy this adapter along with its handler,
    // so no member may be used afterwards. A repeated call finds nothing to remove.
    if (const Ref<MulticastBase> event = std::exchange(event_, {}).Lock()) event->RemoveAll(this);
}

void TVXListenerAdapter::OnUnitDeadHandler(zone::InstanceUnit& dead) {
    const auto owner = owner_.Lock();
    const TarvexUnit* fighter = UnlessSummon(dead);
    if (!owner || !fighter || fighter->IsCanRebirth()) return;
    // The owner's own force counts as allied, and the owner itself is not excluded.
    const bool isAlly = dead.Force() == owner->mUnit->Force();
    const auto concerned = isAlly ? ListenerType::OnAllianceDead : ListenerType::OnEnemyDead;
    if (type_ == ListenerType::OnUnitDead || type_ == concerned) React(*owner, "");
}

void TVXListenerAdapter::OnRebirthHandler() {
    const auto owner = owner_.Lock();
    if (!owner) return;
    React(*owner, "");
    // The skill is triggered before the rebirth is sent. This line uses the local reference, not a
    // member, because React may have ended the subscription and released the adapter.
    owner->mUnit->SendRebirth();
}

void TVXListenerAdapter::OnDeadHandler(zone::InstanceUnit& dead) {
    const auto owner = owner_.Lock();
    const TarvexUnit* fighter = UnlessSummon(dead);
    // This is the reverse of the test in OnUnitDeadHandler: here a death counts if a rebirth will
    // follow.
    if (owner && fighter && fighter->IsCanRebirth()) React(*owner, "OnRebirthBegion");
}

void TVXListenerAdapter::OnFatalDeadHit(TarvexVirtualUnit& attacker, zone::AttackSource& source) {
    if (const auto owner = owner_.Lock()) React(*owner, "OnFatalDeadHit", {owner.get(), &attacker, &source});
}

void TVXListenerAdapter::OnRescueEnter(TarvexUnit& unit) {
    if (const auto owner = owner_.Lock()) React(*owner, "OnRescueEnter", {owner.get(), unit.GetVirtual()});
}

void TVXListenerAdapter::React(TarvexVirtualUnit& owner, const std::string& function,
                               const std::vector<Value>& arguments) {
    // An event that passed the filters uses up a reaction whatever the skill makes of it.
    owner.mUnit->ConditionPassiveSkillTrigger(skillID_, function, arguments);
    CheckEffectTimes();
}

void TVXListenerAdapter::CheckEffectTimes() {
    // With 2 times, the first reaction leaves 1 and the second reaches 0 and unsubscribes.
    // kUnlimited is tested first so that it is not counted down.
    if (effectTimes_ != kUnlimited && --effectTimes_ <= 0) RemoveListener();
}

void TVXListenerAdapter::Describe() {
    using T = TVXListenerAdapter;
    Enum<ListenerType>("TarvexCommon.Plugin.TVXListenerAdapter+ListenerType",
                       {{"None", ListenerType::None},
                        {"OnUnitDead", ListenerType::OnUnitDead},
                        {"OnEnemyDead", ListenerType::OnEnemyDead},
                        {"OnAllianceDead", ListenerType::OnAllianceDead},
                        {"OnSelfUnitRebirth", ListenerType::OnSelfUnitRebirth},
                        {"OnRebirthBegion", ListenerType::OnRebirthBegion},
                        {"OnFatalDeadHit", ListenerType::OnFatalDeadHit},
                        {"OnRescueEnter", ListenerType::OnRescueEnter}});
    Class<T>("TarvexCommon.Plugin.TVXListenerAdapter")
        .Property("SkillID", &T::SkillID)
        .Method("SetEffectTimes", &T::SetEffectTimes)
        .Method("AddListener", &T::AddListener)
        .Method("RemoveListener", &T::RemoveListener)
        .Method("Dispose", &T::Dispose)
        .Method("OnFatalDeadHit", &T::OnFatalDeadHit)
        .Method("OnRescueEnter", &T::OnRescueEnter);
}

}  // namespace tarvex::battle
