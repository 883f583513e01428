#pragma once

#include <vector>

#include "core/reflection/value.h"
#include "zone/model/messages/message.h"

namespace tarvex::zone {

class SkillTemplate;

/// Shortens or ends the cool-down of one skill, or of all.
class PlayerCDEvent final : public PlayerEvent {
public:
    PlayerCDEvent() = default;
    explicit PlayerCDEvent(int32_t unit_id) : PlayerEvent(unit_id) {}
    TARVEX_HAS_BODY;

    TARVEX_MASK_FLAG(is_all, mask, 0)
    TARVEX_MASK_FLAG(is_decrease_time, mask, 1)
    TARVEX_MASK_FLAG(is_decrease_pct, mask, 2)
    TARVEX_MASK_FLAG(is_clear, mask, 3)

    int32_t mask = 0;
    int32_t decrease_timeMS = 0;
    float decrease_pct = 0;  ///< A fraction of the whole cool-down: 0.5 is half of it.
    int32_t skill_template_id = 0;
};

/// The unit has a new set of skills. The templates travel whole.
class PlayerSkillChangedEvent final : public PlayerEvent {
public:
    PlayerSkillChangedEvent() = default;
    explicit PlayerSkillChangedEvent(int32_t unit_id) : PlayerEvent(unit_id) {}
    TARVEX_HAS_BODY;

    Ref<SkillTemplate> baseSkill;
    std::optional<std::vector<Ref<SkillTemplate>>> skills{std::in_place};
    float unitFastCastRate = 0;
};

/// One of the player's own variables changed.
class PlayerSyncEnvironmentVarEvent final : public PlayerEvent {
public:
    PlayerSyncEnvironmentVarEvent() = default;
    PlayerSyncEnvironmentVarEvent(int32_t unit_id, WireText key, tarvex::Value value)
        : PlayerEvent(unit_id), Key(std::move(key)), Value(std::move(value)) {}
    TARVEX_HAS_BODY;

    WireText Key;
    tarvex::Value Value;  ///< Only numbers, texts and objects with a type id survive encoding.
};

class PlayerSkillStopEvent final : public PlayerEvent {
public:
    PlayerSkillStopEvent() = default;
    PlayerSkillStopEvent(int32_t unit_id, int32_t skillID) : PlayerEvent(unit_id), SkillID(skillID) {}
    TARVEX_HAS_BODY;

    int32_t SkillID = 0;
};

}  // namespace tarvex::zone
