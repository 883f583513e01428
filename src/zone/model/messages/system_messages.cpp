/*
 * Carries the clock values of ping and pong, and bundles events into one message that passes its
 * hooks on to them.
 */
#include "zone/model/messages/system_messages.h"

#include "core/util/cutils.h"
#include "zone/model/messages/message_body.h"

namespace tarvex::zone {

TARVEX_EXTERNAL_FIELDS(Ping, DayOfMS)
TARVEX_EXTERNAL_FIELDS(Pong, ClientTimeDayOfMS)

void Ping::Begin() {
    // Milliseconds cut to 32 bits start over about every 49.7 days.
    DayOfMS = static_cast<uint32_t>(CUtils::CurrentTimeMS());
}

TARVEX_EXTERNAL_FIELDS(PackEvent, wire::StructArray(events))

void PackEvent::BeforeWrite(const TemplateManager& templates) {
    for (const auto& event : events) {
        if (const auto message = As<BattleMessage>(event)) message->BeforeWrite(templates);
    }
}

// Entries that are not a BattleMessage have no hook and are skipped.
void PackEvent::EndRead(const TemplateManager& templates) {
    for (const auto& event : events) {
        if (const auto message = As<BattleMessage>(event)) message->EndRead(templates);
    }
}

}  // namespace tarvex::zone
