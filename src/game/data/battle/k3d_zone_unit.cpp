/*
 * Presents a mirrored unit to the scene and passes its events on to callbacks. Listen subscribes
 * to the mirrored unit, and each event then goes through onDoEvent. PassOn first offers it whole
 * to the callback for its exact class; the remaining classes update a field, raise a simpler
 * callback or do both. Dispose ends the subscriptions, and the getters fall back to defaults when
 * there is no unit.
 */
#include "game/data/battle/k3d_zone_unit.h"

#include <fmt/format.h>

#include "core/reflection/describe_fields.h"
#include "core/util/numbers.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_events.h"
#include "zone/model/templates/unit_info.h"
#include "zone/rules/properties/unit_properties.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::data {
namespace {

using namespace battle;

/// Calls a copy, so that the callback may replace itself.
template <class Callback, class... Args>
void Raise(const Callback& callback, const Args&... args) {
    if (callback) Callback{callback}(args...);
}

/// Empty unless the event is of exactly that class.
template <class Event>
Ref<Event> Exactly(const Ref<zone::ObjectEvent>& event) {
    // A cast alone would also accept derived events, and a callback for a base class could then
    // take an event meant for another.
    const zone::ObjectEvent& actual = *event;
    return typeid(actual) == typeid(Event) ? std::static_pointer_cast<Event>(event) : nullptr;
}

/// Hands the event to the callback that takes its class, if there is one.
template <class... Events>
bool PassOn(const Ref<zone::ObjectEvent>& event, const K3DZoneUnit::Callback<Events>&... callbacks) {
    const auto offer = [&]<class Event>(const K3DZoneUnit::Callback<Event>& callback) {
        const Ref<Event> typed = Exactly<Event>(event);
        if (typed) Raise(callback, typed);
        return typed != nullptr;
    };
    // Stops at the first matching class. The result is true even if that callback is empty, so
    // such an event counts as handled.
    return (offer(callbacks) || ...);
}

float Ratio(int value, int max) {
    // A maximum of 0 gives 0; 30 of 120 gives 0.25.
    return DivideOrZero(static_cast<float>(value), static_cast<float>(max));
}

}  // namespace

void K3DZoneUnit::Describe() {
    using T = K3DZoneUnit;
    K3DZoneObject::Describe();
    TARVEX_WITH_FIELDS((Class<T, K3DZoneObject>("K3DZoneUnit")), T, onHurt, onEffect, onSkill, onBuffBegin, onBuffEnd,
                       onDead, onDamage, onFieldChangedEvent, zoneUnit, actionStatus, OnRebirth, OnMPChange,
                       OnMasterSkill, OnActionChange, OnBigSkillLaunchChange, OnModifyHP, OnModifyMP, OnStatistic,
                       OnIntoNext, OnSkillSpeedChange, OnFlyWordTips, XUnit, isWin, IsBeginBattle, IsBigSkillCanLaunch,
                       IsBigSkillInFeature, IsSummon, IsCanRebirth, skillSpeed)
        .Constructor<Ref<zone::ZoneUnit>, Ref<TarvexUnitProperties>, Ref<TarvexUnit>>()
        .Property("InitRotation", &T::InitRotation)
        .Property("ID", &T::ID)
        .Property("UnitName", &T::UnitName)
        .Property("HPPercent", &T::HPPercent)
        .Property("MPPercent", &T::MPPercent)
        .Property("Force", &T::Force)
        .Property("UnitTemlateID", &T::UnitTemlateID)
        .Property("BodyScle", &T::BodyScle)
        .Method("Dispose", &T::Dispose);
}

K3DZoneUnit::K3DZoneUnit(const Ref<zone::ZoneUnit>& mirrored, const Ref<TarvexUnitProperties>&, Ref<TarvexUnit> fighter)
    : K3DZoneObject(mirrored), zoneUnit(mirrored), XUnit(std::move(fighter)), heard_(mirrored) {
    Listen();
}

void K3DZoneUnit::Listen() {
    // Repeated calls subscribe only once. Without a unit the flag stays false, which also keeps
    // Dispose from touching a null heard_.
    if (!heard_ || std::exchange(isListening_, true)) return;
    // Read once here, because the subscription below reports only later changes.
    actionStatus = heard_->CurrentState();
    // The callbacks hold a plain this, so Dispose has to run before the view goes away.
    heard_->OnDoEvent.Add(this, [this](const Ref<zone::ObjectEvent>& event) { onDoEvent(event); });
    heard_->OnMPChanged.Add(this, [this](zone::ZoneUnit&, int, int) { Raise(OnMPChange); });
    heard_->OnActionChanged.Add(this, [this](zone::ZoneUnit&, zone::UnitActionStatus status) {
        // Stored before the callback is raised, so that a listener already reads the new status.
        actionStatus = status;
        Raise(OnActionChange);
    });
}

void K3DZoneUnit::Dispose() {
    // A second call does nothing, and Listen could subscribe again afterwards.
    if (!std::exchange(isListening_, false)) return;
    heard_->OnDoEvent.RemoveAll(this);
    heard_->OnMPChanged.RemoveAll(this);
    heard_->OnActionChanged.RemoveAll(this);
}

int K3DZoneUnit::ID() const {
    return zoneUnit ? zoneUnit->ObjectID() : 0;
}

uint8_t K3DZoneUnit::Force() const {
    return zoneUnit ? zoneUnit->Force() : 0;
}

int K3DZoneUnit::UnitTemlateID() const {
    return zoneUnit ? zoneUnit->Info->ID : 0;
}

float K3DZoneUnit::BodyScle() const {
    // The default is 1, so a view without a unit keeps its normal size.
    return zoneUnit ? zoneUnit->Info->BodyScale : 1;
}

std::string K3DZoneUnit::UnitName() const {
    // Prefixes the name with the words for our side or the enemy's: a unit of force 0 named Bob
    // with ID 7 becomes "我方Bob_7".
    return fmt::format("{}{}_{}", Force() == 0 ? "我方" : "敌方", zoneUnit ? zoneUnit->Info->Name : "", ID());
}

float K3DZoneUnit::HPPercent() {
    // Without a unit the last known ratio is returned.
    if (zoneUnit) hpPercent_ = Ratio(zoneUnit->HP(), zoneUnit->MaxHP());
    return hpPercent_;
}

float K3DZoneUnit::MPPercent() {
    // An inactive unit shows no rage, whatever it still holds.
    if (zoneUnit) mpPercent_ = zoneUnit->IsActive() ? Ratio(zoneUnit->MP(), zoneUnit->MaxMP()) : 0;
    return mpPercent_;
}

void K3DZoneUnit::onDoEvent(const Ref<zone::ObjectEvent>& event) {
    // A script may have given or taken a rebirth without a word.
    if (const auto death = Exactly<zone::UnitDeadEvent>(event)) IsCanRebirth = !IsSummon && death->RebirthTimeMS > 0;
    // A death has already updated IsCanRebirth at this point, so an onDead listener reads the
    // value for this very death. A summoned unit gets false there even if a rebirth time is given.
    if (PassOn(event, onFieldChangedEvent, onHurt, onEffect, onSkill, onBuffBegin, onBuffEnd, onDead, onDamage,
               OnStatistic, OnFlyWordTips))
        return;

    if (Exactly<zone::UnitRebirthEvent>(event)) {
        isWin = false;
        Raise(OnRebirth);
    } else if (const auto launch = Exactly<TVXBigSkillLaunchEvent>(event)) {
        // As with the speed below, the field is written before the callback, which carries no
        // arguments and leaves the listener to read it.
        IsBigSkillCanLaunch = launch->IsCanLaunch;
        Raise(OnBigSkillLaunchChange);
    } else if (const auto feature = Exactly<TVXBigSkillFeatureEvent>(event)) {
        // This and the next two events change only a field and raise nothing, so interested code
        // has to read it when needed.
        IsBigSkillInFeature = feature->IsInFeature;
    } else if (const auto summon = Exactly<SummonEvent>(event)) {
        IsSummon = summon->IsSummon;
    } else if (const auto rebirth = Exactly<TVXRebirthEvent>(event)) {
        IsCanRebirth = rebirth->IsCanRebirth;
    } else if (const auto health = Exactly<TVXModifyHPEvent>(event)) {
        // Only the amount is passed on, not the event itself.
        Raise(OnModifyHP, health->hp);
    } else if (const auto rage = Exactly<TVXModifyMPEvent>(event)) {
        Raise(OnModifyMP, rage->mp);
    } else if (Exactly<TVXIntoNextEvent>(event)) {
        Raise(OnIntoNext);
    } else if (const auto pace = Exactly<TVXSkillSpeedChangeEvent>(event)) {
        skillSpeed = pace->speed;
        Raise(OnSkillSpeedChange);
    }
}

}  // namespace tarvex::data
