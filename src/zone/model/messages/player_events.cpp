/*
 * Gives the player events their binary bodies, each starting with object_id.
 */
#include "zone/model/messages/player_events.h"

#include "zone/model/messages/message_body.h"
#include "zone/model/templates/skill_template.h"

namespace tarvex::zone {

TARVEX_CONDITIONAL_BODY(PlayerCDEvent) {
    fields(m.object_id, m.mask);
    // The mask goes ahead of these so that the reader takes the writer's branches: mask 5 sets
    // bits 0 and 2, so only decrease_pct follows.
    if (!m.is_all()) fields(m.skill_template_id);
    if (m.is_decrease_pct()) fields(m.decrease_pct);
    if (m.is_decrease_time()) fields(m.decrease_timeMS);
}

TARVEX_EXTERNAL_FIELDS(PlayerSkillChangedEvent, object_id, unitFastCastRate, baseSkill, skills)
TARVEX_EXTERNAL_FIELDS(PlayerSyncEnvironmentVarEvent, object_id, Key, wire::Data(Value))
TARVEX_EXTERNAL_FIELDS(PlayerSkillStopEvent, object_id, SkillID)

}  // namespace tarvex::zone
