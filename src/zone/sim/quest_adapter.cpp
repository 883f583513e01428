/*
 * Passes each answer of the quest system, arguments unchanged, to the matching `gs_` operation of
 * the zone. The adapter keeps no quest state, so an override that still wants the zone to hear of
 * a change must call the base version.
 */
#include "zone/sim/quest_adapter.h"

#include "zone/sim/instance_zone.h"

namespace tarvex::zone {

void IQuestAdapter::OnQuestAcceptedHandler(const std::string& playerUUID, const std::string& quest) {
    zone_.gs_OnQuestAccepted(playerUUID, quest);
}

void IQuestAdapter::OnQuestCommittedHandler(const std::string& playerUUID, const std::string& quest) {
    zone_.gs_OnQuestCommitted(playerUUID, quest);
}

void IQuestAdapter::OnQuestDroppedHandler(const std::string& playerUUID, const std::string& quest) {
    zone_.gs_OnQuestDropped(playerUUID, quest);
}

void IQuestAdapter::OnQuestStatusChangedHandler(const std::string& playerUUID, const std::string& quest,
                                                const std::string& key, const std::string& value) {
    zone_.gs_OnQuestStatusChanged(playerUUID, quest, key, value);
}

}  // namespace tarvex::zone
