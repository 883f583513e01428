// What a unit tells the presentation and the validation recording.

#include <fmt/format.h>

#include "zone/model/messages/zone_events.h"
#include "zone/rules/records/tip_words.h"
#include "zone/rules/unit/tarvex_unit.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::battle {
namespace {

// Builds the record for a change of one value. SetMaskValue is overloaded or typed by the record
// class, so the cause must be of the enum that Record expects: HPChange, MPChange or BaseProperty
// in the three callers below.
template <class Record, class Cause>
Ref<Record> ChangeRecord(Cause cause, int value) {
    auto record = MakeRef<Record>();
    record->SetMaskValue(cause, value);
    return record;
}

}  // namespace

void TarvexUnit::SendSummon() {
    queueEvent(EventWith(&SummonEvent::IsSummon, isSummon));
}

void TarvexUnit::SendRebirth() {
    queueEvent(EventWith(&TVXRebirthEvent::IsCanRebirth, IsCanRebirth()));
}

// Copies the figures as they stand at the moment of the call, so the event does not follow later
// changes of Statistic. Both healing fields are filled from per-second figures, the damage fields
// from the damage figures.
void TarvexUnit::SendStatisticEvent() {
    const auto event = MakeRef<TVXStatisticEvent>();
    event->selfDamage = Statistic.SelfDamage();
    event->enemyDamage = Statistic.MonsterDamage();
    event->generateHealing = Statistic.SelfHealingPerSecond();
    event->receiveHealing = Statistic.MonsterHealingPerSecond();
    event->killUnitCount = Statistic.KillUnitCount();
    queueEvent(event);
}

void TarvexUnit::SendModifyHPEvent(int hp) {
    queueEvent(EventWith(&TVXModifyHPEvent::hp, hp));
}

void TarvexUnit::SendModifyMPEvent(int mp) {
    queueEvent(EventWith(&TVXModifyMPEvent::mp, mp));
}

void TarvexUnit::SendFlyWordTips(const std::string& tips, TVXFlyWordType type) {
    const auto event = EventWith(&TVXFlyWordTipsEvent::tips, tips);
    event->type = type;
    queueEvent(event);
}

void TarvexUnit::SendIntoNextEvent() {
    queueEvent(MakeRef<TVXIntoNextEvent>());
}

void TarvexUnit::SendSkillSpeed(int newSkillInterval) {
    const auto ownInterval = static_cast<float>(tarvexProp->LaunchSkillInterval);
    // The ratio grows as the interval shrinks: an own interval of 2000 against a new one of 1000
    // gives 2. An interval of 0 would divide by zero, so it stands for the normal speed of 1. The
    // casts keep the fraction, since 1000 / 1500 in integers would be 0.
    const float speed = newSkillInterval == 0 ? 1 : ownInterval / static_cast<float>(newSkillInterval);
    queueEvent(EventWith(&TVXSkillSpeedChangeEvent::speed, speed));
}

// Validation

void TarvexUnit::SendValidateAbsorbHPEvent(int hp, int damage, int AbsorbHP) {
    const auto record = EventWith(&TVXValidateAbsorbHPEvent::hp, hp);
    record->damage = damage;
    record->AbsorbHP = AbsorbHP;
    queueEvent(record);
}

void TarvexUnit::SendValidateReflectHPEvent(int hp, int damage, int ReboundPhyAtt) {
    const auto record = EventWith(&TVXValidateReboundHPEvent::hp, hp);
    record->damage = damage;
    record->ReboundPhyAtt = ReboundPhyAtt;
    queueEvent(record);
}

void TarvexUnit::SendValidateLockHPEvent(int hp) {
    queueEvent(EventWith(&TVXValidateLockHPEvent::hp, hp));
}

void TarvexUnit::SendValidateMirrorPropEvent(const Ref<TarvexUnitProperties>& mirrorProp) {
    queueEvent(EventWith(&TVXValidateMirrorPropEvent::mirrorProp, mirrorProp));
}

void TarvexUnit::SendValidateUniqueHPChangeEvent(HPChange maskIndex, int changeValue) {
    queueEvent(ChangeRecord<TVXValidateHPEvent>(maskIndex, changeValue));
}

void TarvexUnit::SendValidateUniqueMPChangeEvent(MPChange maskIndex, int changeValue) {
    queueEvent(ChangeRecord<TVXValidateMPEvent>(maskIndex, changeValue));
}

// Reports the single change at once and also marks the property, so that
// TriggerValidatePropertyChange can later sum up which properties have changed since its last
// call.
void TarvexUnit::SendValidateUniquePropertyEvent(BaseProperty maskIndex, int changeValue) {
    changedProperties_.Set(static_cast<int>(maskIndex), true);
    queueEvent(ChangeRecord<TVXValidatePropertyEvent>(maskIndex, changeValue));
}

void TarvexUnit::TriggerValidatePropertyChange() {
    // Empties the set while reading it, so a mark is reported in one summary. Several changes of
    // the same property in between share one bit. LastMaskProperty is overwritten even when
    // nothing has changed, and is then empty.
    LastMaskProperty = std::exchange(changedProperties_, {});
    if (LastMaskProperty.Mask() == 0) return;
    const auto record = MakeRef<TVXValidatePropertyEvent>();
    // The record gets Mirror() as it is now, after the marked changes, whereas the single events
    // carry the value passed with each change.
    record->SetChangeProperty(LastMaskProperty.Mask(), Mirror());
    queueEvent(record);
}

// The list is taken by value and moved into the record, so a caller that no longer needs its own
// can move it in without a copy.
void TarvexUnit::SendValidateSkillInfo(std::vector<Ref<SkillLevelData>> skillInfo) {
    const auto record = MakeRef<TVXValidateSkill>(TVXValidateSkill::Skill::Init);
    record->skillInfo = std::move(skillInfo);
    queueEvent(record);
}

void TarvexUnit::SendValidateSkillActiveQueue(std::vector<int> active, std::vector<int> queue) {
    const auto record = MakeRef<TVXValidateSkill>(TVXValidateSkill::Skill::ActiveQueue);
    record->skillActiveList = std::move(active);
    record->skillQueueList = std::move(queue);
    queueEvent(record);
}

void TarvexUnit::SendValidateSkillLaunch(TVXValidateSkill::Skill kind) {
    // Without a current skill there is no ID to report. getNextQueueSkill relies on this, because
    // it calls here before it has checked whether its lookup found a skill. Callers must set
    // currentSkill first, as the record takes its ID from there.
    if (!currentSkill) return;
    const auto record = MakeRef<TVXValidateSkill>(kind);
    record->launchSkillID = currentSkill->ID;
    queueEvent(record);
}

// Script commands

void TarvexUnit::QueueTVXEvent(const Ref<zone::Event>& evt) {
    // Goes to the queue of the parent, not through the unit's own queueEvent as the records above
    // do. A null event is dropped.
    if (evt) Parent().queueEvent(evt);
}

void TarvexUnit::QueueScriptCommand(int kind, const std::string& value) {
    // Argument 0 is the separator and is used twice, which is why the placeholders are numbered.
    // With S for the sign, kind 3, unit 17 and value "50" become "3S17S50".
    QueueTVXEvent(
        MakeRef<zone::ScriptCommandEvent>(fmt::format("{1}{0}{2}{0}{3}", TVXEvent::TVXEventSign, kind, ID(), value)));
}

void TarvexUnit::QueueTVXTipsEvent(const std::string& content) {
    QueueScriptCommand(TVXEvent::EVENT_TYPE_TIPS, content);
}

void TarvexUnit::QueueTVXFloatingNumberEvent(int number) {
    // A change of 0 would show nothing, so no command is queued. Negative numbers pass with their
    // sign. The two methods below treat 0 the same way.
    if (number != 0) QueueScriptCommand(TVXEvent::EVENT_TYPE_FLOATINGNUMBER, std::to_string(number));
}

void TarvexUnit::QueueTVXMPChangeEvent(int value) {
    if (value != 0) QueueScriptCommand(TVXEvent::EVENT_TYPE_MP, std::to_string(value));
}

void TarvexUnit::QueueTVXATKSpeedChange(int value) {
    if (value != 0) QueueScriptCommand(TVXEvent::EVENT_TYPE_ATK_SPEED_CHANGE, std::to_string(value));
}

}  // namespace tarvex::battle
