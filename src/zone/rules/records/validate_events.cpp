/*
 * Defines the bodies of the validation records and describes the records for reflection. Where a
 * record has optional fields, its mask or flag goes ahead of them and decides which ones follow.
 * The HP and MP records share two helpers driven by a table of member pointers, in which a cause's
 * position is also its bit. `SetMaskValue` sets such a bit and stores the value, and the body
 * later picks its fields by the same bits.
 */
#include "zone/rules/records/validate_events.h"

#include <bit>

#include "zone/model/messages/describe_fields.h"
#include "zone/model/messages/message_body.h"

namespace tarvex::battle {

using zone::ISNData;
using zone::ObjectEvent;
using zone::ZoneEvent;

namespace {

using HP = TVXValidateHPEvent;
using MP = TVXValidateMPEvent;

// The field of each cause, in the order of their bits.
constexpr std::array kHPFields{&HP::hitHP, &HP::absorbHP, &HP::reboundHP, &HP::lockHP, &HP::modifyHP, &HP::setHP};
// `MPChange::KillReward` is 3, so `killRewardMP` has to stand at position 3. A field moved within
// this table would travel under the bit of another cause.
constexpr std::array kMPFields{&MP::attackMP,  &MP::hitMP,   &MP::stealMP, &MP::killRewardMP,
                               &MP::recoverMP, &MP::skillMP, &MP::setMP};

// The mask goes first because the loop tests its bits. An HP record with mask 9 (bits 0 and 3) has
// `hitHP` and then `lockHP` after the mask, and nothing for the other causes.
void TransferChanges(auto& record, const auto& causes, auto fields) {
    fields(record.object_id, record.mask);
    for (int bit = 0; const auto cause : causes) {
        // The bit advances for each cause, whether or not its field is present, which keeps it in
        // step with the table.
        if (record.mask.Get(bit++)) fields(record.*cause);
    }
}

// On a fresh HP record, `Lock` with 5 gives mask 8, so the lowest bit is 3 and `lockHP` becomes 5.
// If `Hit` was already set, the mask becomes 9, the lowest bit is 0 and the 5 goes to `hitHP`.
void SetChange(auto& record, const auto& causes, int bit, int value) {
    record.mask.Set(bit, true);
    const std::size_t lowest = std::countr_zero(record.mask.Mask());
    // The mask has eight bits but there are only six HP and seven MP causes. A bit beyond the
    // table has no field, so its value is dropped instead of being stored past the table's end.
    if (lowest < causes.size()) record.*causes[lowest] = value;
}

}  // namespace

TARVEX_EXTERNAL_FIELDS_AFTER(TVXValidateUnitInfo, ISNData, templateID, index, level, star, combateScore, prop)
TARVEX_EXTERNAL_FIELDS(TVXValidateFormationEvent, copyBuff, ourValidateUnitList, enemyValidateUnitList)
TARVEX_EXTERNAL_FIELDS(TVXValidateAbsorbHPEvent, object_id, hp, damage, AbsorbHP)
TARVEX_EXTERNAL_FIELDS(TVXValidateReboundHPEvent, object_id, hp, damage, ReboundPhyAtt)
TARVEX_EXTERNAL_FIELDS(TVXValidateLockHPEvent, object_id, hp)
TARVEX_EXTERNAL_FIELDS(TVXValidateMirrorPropEvent, object_id, mirrorProp)
TARVEX_EXTERNAL_FIELDS(TVXValidateResultEvent, isWin)

TARVEX_CONDITIONAL_BODY(TVXValidateHitHPEvent) {
    // The mask has to precede the ids, as it tells which of them follow.
    fields(m.object_id, m.mask, m.damage, m.attackUnitID);
    // Bit 0 wins over the others. Without it, mask 2 brings the skill id, mask 4 the buff id, and
    // mask 6 both, skill first.
    if (m.IsNormal()) return;
    if (m.IsSkill()) fields(m.attackSkillID);
    if (m.IsBuff()) fields(m.attackBuffID);
}

TARVEX_CONDITIONAL_BODY(TVXValidateHPEvent) {
    TransferChanges(m, kHPFields, fields);
}

TARVEX_CONDITIONAL_BODY(TVXValidateMPEvent) {
    TransferChanges(m, kMPFields, fields);
}

TARVEX_CONDITIONAL_BODY(TVXValidateSoloEvent) {
    // `isSoloOver` comes before the remaining HP because it decides whether they are there at all.
    fields(m.ourTemplateID, m.enemyTemplateID, m.isSoloOver);
    if (m.isSoloOver) fields(m.ourRemainHP, m.enemyRemainHP);
}

TARVEX_CONDITIONAL_BODY(TVXValidateSkill) {
    using Skill = TVXValidateSkill::Skill;
    fields(m.object_id, m.mask);
    if (m.Has(Skill::Init)) fields(m.skillInfo);
    // One bit announces both lists, so they are present or absent together.
    if (m.Has(Skill::ActiveQueue)) fields(m.skillActiveList, m.skillQueueList);
    // These four kinds share a single field, which appears once even if several of their bits are
    // set.
    if (m.Has(Skill::Normal) || m.Has(Skill::Big) || m.Has(Skill::Recover) || m.Has(Skill::Next))
        fields(m.launchSkillID);
}

void TVXValidateHPEvent::SetMaskValue(HPChange maskIndex, int changeValue) {
    SetChange(*this, kHPFields, static_cast<int>(maskIndex), changeValue);
}

void TVXValidateMPEvent::SetMaskValue(MPChange maskIndex, int changeValue) {
    SetChange(*this, kMPFields, static_cast<int>(maskIndex), changeValue);
}

// Takes the type id, the class, its described base and then the fields to expose. The result can
// be chained with further properties.
#define RECORD(...) TARVEX_DESCRIBE_MESSAGE("TarvexCommon.Plugin", __VA_ARGS__)

namespace {

// The cause is a template argument, so each `IsMASK_` property gets a plain function of its own to
// point to.
template <class Record, auto cause>
bool HasCause(Record& record) {
    return record.Has(cause);
}

// Adds what the HP and MP records have in common. Assigning `mask` replaces all the bits at once
// and leaves the change fields as they are, whereas `SetMaskValue` adds a bit and stores a value.
template <class Record>
void DescribeMask(Class<Record, ObjectEvent>& type) {
    type.Method("SetMaskValue", &Record::SetMaskValue)
        .Property(
            "mask", [](Record& self) { return self.mask.Mask(); },
            [](Record& self, std::uint8_t bits) { self.mask.SetMask(bits); });
}

void DescribeHPRecord() {
    using enum HPChange;
    // In C++ the enumeration stands beside the record, but the `+` in its described name marks it
    // as nested in the record, as .NET writes it.
    Enum<HPChange>(
        "TarvexCommon.Plugin.TVXValidateHPEvent+HPChange",
        {{"Hit", Hit}, {"Absorb", Absorb}, {"Rebound", Rebound}, {"Lock", Lock}, {"Modify", Modify}, {"Set", Set}});
    // `mask` is missing from the field list because `DescribeMask` exposes it as a property.
    DescribeMask(RECORD(0xB1008, TVXValidateHPEvent, ObjectEvent, hitHP, absorbHP, reboundHP, lockHP, modifyHP, setHP)
                     .Property("IsMASK_Hit", &HasCause<HP, Hit>)
                     .Property("IsMASK_Absorb", &HasCause<HP, Absorb>)
                     .Property("IsMASK_Rebound", &HasCause<HP, Rebound>)
                     .Property("IsMASK_Lock", &HasCause<HP, Lock>)
                     .Property("IsMASK_Modify", &HasCause<HP, Modify>)
                     .Property("IsMASK_Set", &HasCause<HP, Set>));
}

void DescribeMPRecord() {
    using enum MPChange;
    Enum<MPChange>("TarvexCommon.Plugin.TVXValidateMPEvent+MPChange", {{"Attack", Attack},
                                                                       {"Hit", Hit},
                                                                       {"Steal", Steal},
                                                                       {"KillReward", KillReward},
                                                                       {"Recover", Recover},
                                                                       {"Skill", Skill},
                                                                       {"Set", Set}});
    DescribeMask(RECORD(0xB1009, TVXValidateMPEvent, ObjectEvent, attackMP, hitMP, stealMP, killRewardMP, recoverMP,
                        skillMP, setMP)
                     .Property("IsMASK_Attack", &HasCause<MP, Attack>)
                     .Property("IsMASK_Hit", &HasCause<MP, Hit>)
                     .Property("IsMASK_Steal", &HasCause<MP, Steal>)
                     .Property("IsMASK_KillReward", &HasCause<MP, KillReward>)
                     .Property("IsMASK_Recover", &HasCause<MP, Recover>)
                     .Property("IsMASK_Skill", &HasCause<MP, Skill>)
                     .Property("IsMASK_Set", &HasCause<MP, Set>));
}

void DescribeSkillRecord() {
    using enum TVXValidateSkill::Skill;
    Enum<TVXValidateSkill::Skill>("TarvexCommon.Plugin.TVXValidateSkill+Skill", {{"Init", Init},
                                                                                 {"ActiveQueue", ActiveQueue},
                                                                                 {"Normal", Normal},
                                                                                 {"Big", Big},
                                                                                 {"Recover", Recover},
                                                                                 {"Next", Next}});
    RECORD(0xB100C, TVXValidateSkill, ObjectEvent, skillInfo, skillActiveList, skillQueueList, launchSkillID);
}

}  // namespace

// A gap in the ids below is not a free id: 0xB1008, 0xB1009 and 0xB100C are used by the helpers
// called at the end, and 0xB1007 by `TVXValidatePropertyEvent`, which describes itself.
void DescribeValidateEvents() {
    RECORD(0xB1000, TVXValidateFormationEvent, ZoneEvent, copyBuff, ourValidateUnitList, enemyValidateUnitList);
    RECORD(0xB1001, TVXValidateUnitInfo, ISNData, templateID, index, level, star, combateScore, prop);
    // `object_id` is part of the body but not of this list, since the record inherits it.
    RECORD(0xB1002, TVXValidateAbsorbHPEvent, ObjectEvent, hp, damage, AbsorbHP);
    RECORD(0xB1003, TVXValidateReboundHPEvent, ObjectEvent, hp, damage, ReboundPhyAtt);
    RECORD(0xB1004, TVXValidateLockHPEvent, ObjectEvent, hp);
    RECORD(0xB1005, TVXValidateHitHPEvent, ObjectEvent, mask, damage, attackUnitID, attackSkillID, attackBuffID);
    RECORD(0xB1006, TVXValidateMirrorPropEvent, ObjectEvent, mirrorProp);
    RECORD(0xB100A, TVXValidateResultEvent, ZoneEvent, isWin);
    RECORD(0xB100B, TVXValidateSoloEvent, ZoneEvent, ourTemplateID, enemyTemplateID, isSoloOver, ourRemainHP,
           enemyRemainHP);
    DescribeHPRecord();
    DescribeMPRecord();
    DescribeSkillRecord();
}

}  // namespace tarvex::battle
