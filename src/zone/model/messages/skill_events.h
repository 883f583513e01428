#pragma once

#include "core/reflection/array.h"
#include "zone/model/geometry/vector2.h"
#include "zone/model/messages/message.h"

namespace tarvex::zone {

class SkillTemplate;

/// Which actions a launched skill plays, and how fast.
struct SkillTiming {
    SkillTiming() = default;
    /// Throws when a single-action skill has actions, but none at `actionIndex`.
    SkillTiming(const SkillTemplate& sk, uint8_t actionIndex, float actionSpeed);

    /// "LaunchSkill: id@index".
    std::string TimingText() const;

    int32_t skill_id = 0;
    uint8_t action_index = 0;                         ///< Sent for single-action skills only.
    std::optional<Array<int32_t>> action_time_array;  ///< The milliseconds of each action to play.
    float action_speed = 1;
};

class UnitLaunchSkillEvent final : public ObjectEvent, public SkillTiming {
public:
    UnitLaunchSkillEvent() = default;
    UnitLaunchSkillEvent(int32_t unit_id, float actionSpeed, uint8_t actionIndex, const SkillTemplate& sk);
    TARVEX_HAS_BODY;
    std::string ToString() const override { return TimingText(); }

    TARVEX_MASK_FLAG(IsSingleAction, bitMask, 0)
    TARVEX_MASK_FLAG(IsActionSpeedUP, bitMask, 2)

    uint8_t bitMask = 0;
};

/// The zone's answer to a UnitLaunchSkillAction.
class UnitLaunchSkillResponse final : public ActorResponse, public SkillTiming {
public:
    UnitLaunchSkillResponse() = default;
    /// The answer that the skill failed to launch.
    explicit UnitLaunchSkillResponse(int32_t unit_id) : ActorResponse(unit_id) { SetIsLaunchFailed(true); }
    UnitLaunchSkillResponse(int32_t unit_id, const SkillTemplate& sk, uint8_t actionIndex, float actionSpeed,
                            bool isAutoFaceToTarget, std::optional<Vector2> spellTargetPos, int32_t targetObjectID);
    TARVEX_HAS_BODY;
    std::string ToString() const override { return TimingText(); }

    TARVEX_MASK_FLAG(IsLaunchFailed, bitMask, 0)
    TARVEX_MASK_FLAG(IsSingleAction, bitMask, 1)
    TARVEX_MASK_FLAG(IsActionSpeedUP, bitMask, 2)
    TARVEX_MASK_FLAG(IsAutoFocusNearTarget, bitMask, 3)
    TARVEX_MASK_FLAG(IsSpellTargetPos, bitMask, 4)
    TARVEX_MASK_FLAG(IsTargetObject, bitMask, 5)

    std::optional<Vector2> spell_target_pos;
    int32_t target_object_id = 0;
    uint8_t bitMask = 0;
};

/// The running skill moved on to another action of its queue.
class UnitSkillActionChangeEvent final : public ObjectEvent {
public:
    UnitSkillActionChangeEvent() = default;
    UnitSkillActionChangeEvent(int32_t unit_id, uint8_t actionIndex) : ObjectEvent(unit_id), ActionIndex(actionIndex) {}
    TARVEX_HAS_BODY;

    uint8_t ActionIndex = 0;
};

}  // namespace tarvex::zone
