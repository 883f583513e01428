#pragma once

#include <functional>
#include <string>

#include "game/data/battle/k3d_zone_object.h"
#include "zone/model/messages/message_enums.h"

namespace tarvex::battle {
class TVXFlyWordTipsEvent;
class TVXStatisticEvent;
class TarvexUnit;
class TarvexUnitProperties;
}  // namespace tarvex::battle
namespace tarvex::zone {
class ObjectEvent;
class UnitDamageEvent;
class UnitDeadEvent;
class UnitEffectEvent;
class UnitFieldChangedEvent;
class UnitHitEvent;
class UnitLaunchBuffEvent;
class UnitLaunchSkillEvent;
class UnitStopBuffEvent;
class ZoneUnit;
}  // namespace tarvex::zone

namespace tarvex::data {

/// The view of a mirrored unit. It turns the unit's events into callbacks, and keeps the flags that they carry; a
/// callback already sees the new flag.
class K3DZoneUnit final : public K3DZoneObject {
public:
    template <class Event>
    using Callback = std::function<void(const Ref<Event>&)>;

    static void Describe();

    /// Any may be empty. Scripts pass the unit's attributes too, which are not used.
    K3DZoneUnit(const Ref<zone::ZoneUnit>& mirrored, const Ref<battle::TarvexUnitProperties>&,
                Ref<battle::TarvexUnit> fighter);
    ~K3DZoneUnit() override { Dispose(); }
    /// Stops listening. The values can still be read.
    void Dispose();
    bool IsListening() const { return isListening_; }
    /// It does from the start. This is for one that has been disposed.
    void Listen();

    Vec3 Rotate() const override { return FacingOf(Force()); }
    /// Mirrors the enemy.
    Vec3 Scale() const override { return {Force() == 0 ? 1 : -1, 1, 1}; }
    engine::Quat InitRotation() const { return engine::FromEuler({0, 180, 0}); }

    int ID() const;
    uint8_t Force() const;
    int UnitTemlateID() const;
    float BodyScle() const;
    /// For logs.
    std::string UnitName() const;
    // From 0 to 1. Without a mirrored unit they give what they gave last.
    float HPPercent();
    float MPPercent();

    Callback<zone::UnitHitEvent> onHurt;
    Callback<zone::UnitEffectEvent> onEffect;
    Callback<zone::UnitLaunchSkillEvent> onSkill;
    Callback<zone::UnitLaunchBuffEvent> onBuffBegin;
    Callback<zone::UnitStopBuffEvent> onBuffEnd;
    Callback<zone::UnitDeadEvent> onDead;
    Callback<zone::UnitDamageEvent> onDamage;
    Callback<zone::UnitFieldChangedEvent> onFieldChangedEvent;
    Callback<battle::TVXStatisticEvent> OnStatistic;
    Callback<battle::TVXFlyWordTipsEvent> OnFlyWordTips;
    std::function<void(int)> OnModifyHP, OnModifyMP;
    std::function<void()> OnRebirth, OnMPChange, OnActionChange, OnBigSkillLaunchChange, OnIntoNext, OnSkillSpeedChange;

    Ref<zone::ZoneUnit> zoneUnit;
    /// Empty in a replay.
    Ref<battle::TarvexUnit> XUnit;
    zone::UnitActionStatus actionStatus = zone::UnitActionStatus::Idle;
    bool isWin = false;
    bool IsBigSkillCanLaunch = false;
    bool IsBigSkillInFeature = false;
    bool IsSummon = false;
    bool IsCanRebirth = false;
    float skillSpeed = 0;

    // For the scripts' own use.
    bool IsBeginBattle = false;
    std::function<void()> OnMasterSkill;

private:
    void onDoEvent(const Ref<zone::ObjectEvent>& event);

    /// The one that it listens to, whatever a script has put into `zoneUnit` since.
    const Ref<zone::ZoneUnit> heard_;
    bool isListening_ = false;
    float hpPercent_ = 0;
    float mpPercent_ = 0;
};

}  // namespace tarvex::data
