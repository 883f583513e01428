/*
 * Builds and transfers the messages that start a skill or move it to another action. The
 * constructors choose the action times through TimesToPlay and record in bitMask which optional
 * parts exist. The bodies send the mask early, and TransferActions and the tests after it then
 * follow its bits, so a writer and a reader take the same branches.
 */
#include "zone/model/messages/skill_events.h"

#include <fmt/format.h>

#include "zone/model/messages/message_body.h"
#include "zone/model/templates/skill_template.h"

namespace tarvex::zone {

namespace {

/// The one action time of a single-action skill, which travels without a count.
template <class T>
struct SingleTime {
    explicit SingleTime(T& times) : times(times) {}
    // Needs an array with at least one time, which TimesToPlay provides; any further times are not
    // sent.
    void WriteExternal(IOutputStream& output) const { output.Put(At(Require(times ? &*times : nullptr), 0)); }
    void ReadExternal(IInputStream& input) { times = Array<int32_t>{input.Read<int32_t>()}; }
    T& times;
};

// With times {300, 500, 200} and index 1, a single-action skill gets {500} and any other skill all
// three. A single-action skill without times gets {0}, so there is still one to send.
Array<int32_t> TimesToPlay(const SkillTemplate& skill, uint8_t actionIndex) {
    const std::vector<int> times = skill.ActionQueueTimeArray();
    if (!skill.IsSingleAction) return times;
    return {times.empty() ? 0 : At(times, actionIndex)};
}

// The caller must transfer bitMask first, since the branches read it. A speed of 1 is not sent,
// and a newly made reader keeps its default of 1.
void TransferActions(auto& m, auto fields) {
    if (m.IsSingleAction()) {
        fields(m.action_index, SingleTime(m.action_time_array));
    } else {
        fields(m.action_time_array);
    }
    if (m.IsActionSpeedUP()) fields(m.action_speed);
}

}  // namespace

SkillTiming::SkillTiming(const SkillTemplate& sk, uint8_t actionIndex, float actionSpeed)
    : skill_id(sk.ID),
      action_index(actionIndex),
      action_time_array(TimesToPlay(sk, actionIndex)),
      action_speed(actionSpeed) {}

std::string SkillTiming::TimingText() const {
    return fmt::format("LaunchSkill: {}@{}", skill_id, action_index);
}

// For a skill that plays its whole queue the index is not sent, so it is set to 0 here, which is
// also what a new reader holds.
UnitLaunchSkillEvent::UnitLaunchSkillEvent(int32_t unit_id, float actionSpeed, uint8_t actionIndex,
                                           const SkillTemplate& sk)
    : ObjectEvent(unit_id), SkillTiming(sk, sk.IsSingleAction ? actionIndex : 0, actionSpeed) {
    SetIsSingleAction(sk.IsSingleAction);
    SetIsActionSpeedUP(actionSpeed != 1);
}

TARVEX_CONDITIONAL_BODY(UnitLaunchSkillEvent) {
    fields(m.object_id, m.skill_id, m.bitMask);
    TransferActions(m, fields);
}

UnitLaunchSkillResponse::UnitLaunchSkillResponse(int32_t unit_id, const SkillTemplate& sk, uint8_t actionIndex,
                                                 float actionSpeed, bool isAutoFaceToTarget,
                                                 std::optional<Vector2> spellTargetPos, int32_t targetObjectID)
    : ActorResponse(unit_id),
      SkillTiming(sk, actionIndex, actionSpeed),
      spell_target_pos(spellTargetPos),
      target_object_id(targetObjectID) {
    SetIsSingleAction(sk.IsSingleAction);
    // Any speed other than 1 sets the flag, so a slowed skill at 0.5 sends its speed too.
    SetIsActionSpeedUP(actionSpeed != 1);
    SetIsAutoFocusNearTarget(isAutoFaceToTarget);
    SetIsSpellTargetPos(spellTargetPos.has_value());
    // An id of 0 means no target, and is then left out of the body.
    SetIsTargetObject(targetObjectID != 0);
}

TARVEX_CONDITIONAL_BODY(UnitLaunchSkillResponse) {
    // A mask of 50 has bits 1, 4 and 5 set: the skill id, action index, one time, target id and
    // position follow, without a speed. With bit 0 set, nothing follows.
    fields(m.object_id, wire::IdOf(m), m.bitMask);
    if (m.IsLaunchFailed()) return;
    fields(m.skill_id);
    TransferActions(m, fields);
    if (m.IsTargetObject()) fields(m.target_object_id);
    if (m.IsSpellTargetPos()) fields(wire::Point(m.spell_target_pos));
}

TARVEX_EXTERNAL_FIELDS(UnitSkillActionChangeEvent, object_id, ActionIndex)

}  // namespace tarvex::zone
